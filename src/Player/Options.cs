/*
 * Turns the command line into one Options object, from which Session learns what to open, how long
 * to run and what to write. Parse walks the arguments once; its local functions fetch and check
 * the value of a switch and move the same index as the loop. The first wrong argument throws a
 * UsageException, whose message Program shows before it ends with exit code 1.
 */
using System.Globalization;

namespace Ostra.Player;

/// <summary>What the command line asks for.</summary>
sealed record Options
{
    /// <summary>
    /// Parse doesn't read this text: a new switch has to be added both here and among its cases.
    /// </summary>
    public const string Help = """
        Ostra opens the game in a window. For people who develop and test there are:

          --scene NAME        start this scene of the content in place of the game
          --script FILE       run this Lua file in place of the game
          --play GAME:LEVEL   open a game of the home screen at this level, for example army:3
          --page NAME         open another page than home: workshop, which leads to all others, or one of them, for example armies
          --server URL        take the newest content from this release, or from several: URL,URL
          --size WxH          the picture's size, for example 540x960
          --frames N          stop after N frames
          --screenshot FILE   save the last frame as PNG
          --input FILE        replay timed pointer and key input from a text file
          --record FILE       write the input of this run as such a file
          --sound FILE        write what would be heard as a WAV file, and play nothing
          --step SECONDS      give every frame that time in place of the clock's
          --stats             print frame times at the end
          --offscreen         draw without a display
          --help              print this

        While the left shift key is held, a second finger rests where the pointer stood; the tab key shakes the device;
        Escape is the phone's back key. The exit code is 0 when no error was logged.
        """;

    public bool ShowHelp { get; private set; }
    /// <summary>
    /// Session looks at Script first, then at Scene, and at Play and Page only when both are null.
    /// </summary>
    public string? Scene { get; private set; }
    public string? Script { get; private set; }
    public (string Game, int Level)? Play { get; private set; }
    public string? Page { get; private set; }
    public string[] Servers { get; private set; } = [];
    public (int Width, int Height) Size { get; private set; }
    /// <summary>
    /// The largest int stands for no limit: Session lets the program start anew only while it has
    /// this value.
    /// </summary>
    public int Frames { get; private set; } = int.MaxValue;
    public string? Screenshot { get; private set; }
    public string? Input { get; private set; }
    public string? Record { get; private set; }
    public string? Sound { get; private set; }
    /// <summary>
    /// Null leaves the time to the clock. With a value, Session also seeds the shared random
    /// numbers and leaves the sound device closed.
    /// </summary>
    public double? Step { get; private set; }
    public bool Stats { get; private set; }
    public bool Offscreen { get; private set; }

    /// <exception cref="UsageException">Says which switch is wrong and what it needs.</exception>
    public static Options Parse(string[] arguments)
    {
        Options o = new();
        int at = 0;
        while (at < arguments.Length)
        {
            string name = arguments[at++];
            switch (name)
            {
                // Parsing goes on after it, so a wrong switch behind --help is still an error.
                case "--help" or "-h": o.ShowHelp = true; break;
                case "--scene": o.Scene = Value("the name of a scene"); break;
                case "--script": o.Script = File("a Lua file"); break;
                case "--play": o.Play = Play(Value("a game and a level, as in army:3")); break;
                case "--page": o.Page = Value("the name of a page, as in workshop"); break;
                case "--server": o.Servers = Addresses(Value("the address of a release's update.json")); break;
                case "--size": o.Size = Size(Value("a width and a height, as in 540x960")); break;
                // The range is checked before the cast, so that can't overflow; a fraction is cut
                // off, 2.9 becoming 2.
                case "--frames": o.Frames = (int)Number("a number of frames", 1, int.MaxValue); break;
                case "--screenshot": o.Screenshot = Value("the PNG file to write"); break;
                case "--input": o.Input = File("a file of timed input"); break;
                case "--record": o.Record = Value("the file to write"); break;
                case "--sound": o.Sound = Value("the WAV file to write"); break;
                case "--step": o.Step = Number("a time in seconds, as in 0.0167", 1e-4, 10); break;
                case "--stats": o.Stats = true; break;
                case "--offscreen": o.Offscreen = true; break;
                default: throw new UsageException($"There is no switch {name}; --help lists them.");
            }

            // Steps past the argument it takes, so that the loop goes on with the next switch.
            // Behind the last argument there is nothing to take, and it throws.
            string Value(string what) => at < arguments.Length ? arguments[at++] : throw Wrong(what);
            // Files to be read are looked for here, before a window opens; the paths of files to
            // be written aren't checked in Parse.
            string File(string what)
            {
                string file = Value(what);
                return System.IO.File.Exists(file) ? file : throw new UsageException($"{name}: there is no file {file}.");
            }
            // One bad entry refuses the whole list, and so does an empty one, such as a trailing
            // comma leaves.
            string[] Addresses(string text) =>
                text.Split(',') is var all && Array.TrueForAll(all, static one => one.StartsWith("http://") || one.StartsWith("https://"))
                    ? all
                    : throw Wrong("the address of a release's update.json");
            // NaN fails the comparisons and is refused like a number out of range. The invariant
            // culture reads 0.0167 the same way under any regional setting.
            double Number(string what, double least, double most) =>
                double.TryParse(Value(what), CultureInfo.InvariantCulture, out double d) && d >= least && d <= most ? d : throw Wrong(what);
            (int, int) Size(string text) =>
                text.Split('x') is [var w, var h] && int.TryParse(w, out int width) && int.TryParse(h, out int height)
                    && width is > 0 and <= 16384 && height is > 0 and <= 16384
                    ? (width, height)
                    : throw Wrong("a width and a height, as in 540x960");
            (string, int) Play(string text) =>
                text.Split(':') is [{ Length: > 0 } game, var l] && int.TryParse(l, out int level) && level > 0
                    ? (game, level)
                    : throw Wrong("a game and a level, as in army:3");
            // Returns the exception, so that callers can throw it inside an expression. A bad
            // --size gives "--size needs a width and a height, as in 540x960."
            UsageException Wrong(string what) => new($"{name} needs {what}.");
        }
        return o;
    }
}

sealed class UsageException(string message) : Exception(message);
