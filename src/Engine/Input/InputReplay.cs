using System.Globalization;

namespace Engine;

/// <summary>
/// Plays input from a text file, one timed line for each thing that a person does:
/// <code>
/// # seconds since the start, then what happens; places in pixels from the bottom left, or in per cent of the picture
/// 0.5  tap 270 480
/// 1    press 50% 10%         also: press X Y right, press X Y middle, press X Y finger 1
/// 1.2  move 60% 30%
/// 1.4  release 60% 30%
/// 2    drag 100 200 400 200 0.5    from, to, and how many seconds it takes
/// 3    key Escape            also: keydown W, keyup W
/// 4    wheel 0 -1
/// 5    type 你好              a text runs to the end of its line; what an input method composes before: compose 2 ni
/// 6    shake on
/// </code>
/// </summary>
public sealed class InputReplay
{
    const double TapSeconds = 0.1, DragStep = 1.0 / 60;

    readonly List<(double Time, Func<InputEvent> Make)> steps = [];
    double now;
    int next;

    /// <param name="name">The file's name, for messages.</param>
    /// <exception cref="FormatException">Names the line and what was expected.</exception>
    public InputReplay(string text, string name = "input")
    {
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            string[] words = line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0) continue;
            try { Read(words, line); }
            catch (FormatException e) { throw new FormatException($"{name}, line {number}: {e.Message}"); }
        }
        steps = [.. steps.OrderBy(s => s.Time)];
    }

    public static InputReplay Load(string file) => new(GameFiles.ReadText(file), file);

    public bool Finished => next == steps.Count;

    /// <summary>Posts what falls into the coming frame of that length.</summary>
    public void Advance(double seconds)
    {
        now += seconds;
        while (next < steps.Count && steps[next].Time <= now + Clock.Slack) Input.Post(steps[next++].Make());
    }

    void Read(string[] words, string line)
    {
        double time = Number(words, 0, "the time in seconds");
        if (words.Length < 2) throw new FormatException("after the time stands what happens, as in \"0.5 tap 270 480\"");
        switch (words[1])
        {
            case "move":
                (int _, int movingFinger) = Pointer(words, 4);
                Add(time, Place(words, 2), p => InputEvent.Move(p, movingFinger));
                break;
            case "press" or "release" or "tap":
                (int button, int finger) = Pointer(words, 4);
                Func<Vector2> place = Place(words, 2);
                if (words[1] != "release") Add(time, place, p => InputEvent.Press(p, button, finger));
                if (words[1] != "press")
                    Add(words[1] == "tap" ? time + TapSeconds : time, place, p => InputEvent.Release(p, button, finger));
                break;
            case "drag":
                Func<Vector2> from = Place(words, 2), to = Place(words, 4);
                double length = words.Length > 6 ? Number(words, 6, "how many seconds the drag takes") : 0.5;
                Add(time, from, p => InputEvent.Press(p));
                for (double t = DragStep; t < length; t += DragStep)
                {
                    float part = (float)(t / length);
                    Add(time + t, () => Vector2.Lerp(from(), to(), part), p => InputEvent.Move(p));
                }
                Add(time + length, to, p => InputEvent.Move(p));
                Add(time + length, to, p => InputEvent.Release(p));
                break;
            case "wheel":
                Vector2 wheel = new((float)Number(words, 2, "steps to the right"), (float)Number(words, 3, "steps upwards"));
                steps.Add((time, () => InputEvent.Wheel(wheel)));
                break;
            case "key" or "keydown" or "keyup":
                KeyCode key = words.Length > 2 && Enum.TryParse(words[2], true, out KeyCode k) && !char.IsDigit(words[2][0]) ? k
                    : throw new FormatException($"a key by its name is expected, as in \"key Escape\"; digits are Alpha0 to Alpha9");
                if (words[1] != "keyup") steps.Add((time, () => InputEvent.KeyDown(key)));
                if (words[1] != "keydown") steps.Add((words[1] == "key" ? time + TapSeconds : time, () => InputEvent.KeyUp(key)));
                break;
            case "type":
                string typed = Rest(line, 2);
                steps.Add((time, () => InputEvent.Type(typed)));
                break;
            case "compose":
                int caret = (int)Number(words, 2, "where the caret stands");
                string composed = Rest(line, 3);
                steps.Add((time, () => InputEvent.Compose(composed, caret)));
                break;
            case "shake" when words.Length > 2 && words[2] is "on" or "off":
                bool on = words[2] == "on";
                steps.Add((time, () => InputEvent.Shake(on)));
                break;
            default:
                throw new FormatException(
                    $"\"{string.Join(' ', words.Skip(1))}\" is not known; there are move, press, release, tap, drag, wheel, key, keydown, keyup, type, compose, shake on, shake off");
        }
    }

    void Add(double time, Func<Vector2> place, Func<Vector2, InputEvent> make) => steps.Add((time, () => make(place())));

    static double Number(string[] words, int at, string what) =>
        at < words.Length && double.TryParse(words[at], NumberStyles.Float, CultureInfo.InvariantCulture, out double d)
            && double.IsFinite(d) ? d
        : throw new FormatException($"{what} is expected{(at < words.Length ? $" in place of \"{words[at]}\"" : "")}");

    static Func<Vector2> Place(string[] words, int at)
    {
        (float x, bool xShare) = Coordinate(at, "x");
        (float y, bool yShare) = Coordinate(at + 1, "y");
        return () => new(xShare ? x * Screen.Width : x, yShare ? y * Screen.Height : y);

        (float, bool) Coordinate(int i, string name)
        {
            if (i >= words.Length || !words[i].EndsWith('%')) return ((float)Number(words, i, name), false);
            return ((float)Number([words[i][..^1]], 0, name) / 100, true);
        }
    }

    static (int Button, int Finger) Pointer(string[] words, int at) => words.Length <= at ? (0, 0) : words[at] switch
    {
        "left" => (0, 0),
        "right" => (1, 0),
        "middle" => (2, 0),
        "finger" => (0, (int)Number(words, at + 1, "the finger's number")),
        _ => throw new FormatException($"left, right, middle or finger N is expected in place of \"{words[at]}\""),
    };

    /// <summary>The text behind the first words, blanks inside it included.</summary>
    static string Rest(string line, int words)
    {
        ReadOnlySpan<char> rest = line.AsSpan().TrimStart();
        for (int i = 0; i < words; i++)
        {
            int end = rest.IndexOfAny(' ', '\t');
            rest = end < 0 ? default : rest[end..].TrimStart();
        }
        return rest.TrimEnd('\r').ToString();
    }
}
