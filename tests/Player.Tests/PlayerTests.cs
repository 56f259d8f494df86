/*
 * Checks the whole program from outside: each test starts it as a process of its own in a
 * Playground folder and judges it by exit code, output, saved files and screenshots. Run waits for
 * the end and returns everything that was said; Start hands out the live process to tests that
 * send signals or close its display. Such tests first read a line that the script prints, so they
 * act only once the program has got that far. Time in the tests with --step is counted in frames:
 * 300 frames of 0.02 are 6 seconds, however fast the machine is.
 */
using System.Diagnostics;
using SkiaSharp;

namespace Player.Tests;

/// <summary>Starts the program and looks at what it says, draws and answers.</summary>
public sealed class PlayerTests : IDisposable
{
    /// <summary>
    /// Built into the test assembly as metadata; Known throws if the entry is missing.
    /// </summary>
    static readonly string examples = Playground.Known("Examples");

    /// <summary>
    /// xUnit makes a new instance for each test and each row of a theory, so none sees another's
    /// files. Several runs within one test do share the folder.
    /// </summary>
    readonly Playground player = new();
    readonly string folder;

    public PlayerTests() => folder = player.Folder;

    public void Dispose() => player.Dispose();

    Process Start(string arguments) => player.Start(arguments);

    (int Code, string Out, string Error) Run(string arguments)
    {
        using Process p = Start(arguments);
        // Both pipes have to be emptied at the same time: if only one were read, the program could
        // fill the other and wait for ever.
        Task<string> error = p.StandardError.ReadToEndAsync();
        string output = p.StandardOutput.ReadToEnd();
        if (!p.WaitForExit(60_000)) p.Kill();
        // Line endings are made alike so that the expected texts hold on Windows too.
        return (p.ExitCode, output.ReplaceLineEndings("\n"), error.Result.ReplaceLineEndings("\n"));
    }

    void Write(string name, string text) => player.Write(name, text);

    [Fact]
    public void Wrong_switches_are_explained_in_one_line()
    {
        (string Arguments, string Error)[] table =
        [
            ("--fast", "There is no switch --fast; --help lists them."),
            ("--size 12", "--size needs a width and a height, as in 540x960."),
            ("--frames", "--frames needs a number of frames."),
            ("--play army", "--play needs a game and a level, as in army:3."),
            ("--server here", "--server needs the address of a release's update.json."),
            ("--script none.lua", "--script: there is no file none.lua."),
            ("--offscreen --scene Nowhere", "There is no scene Nowhere; there are "),
        ];
        // Some rows give only the start of the message, since a list of names follows.
        foreach ((string arguments, string error) in table)
        {
            (int code, string output, string said) = Run(arguments);
            Assert.Equal((1, ""), (code, output));
            Assert.StartsWith(error, said);
            // The first line break is also the last character, so there is exactly one line.
            Assert.Equal(said.Length - 1, said.IndexOf('\n'));
        }
        // Help that was asked for is no error: the code is 0 and the error stream stays empty.
        Assert.Equal((0, ""), (Run("--help").Code, Run("--help").Error));
    }

    [Fact]
    public void An_endless_loop_of_a_script_ends_with_the_program()
    {
        if (OperatingSystem.IsWindows()) return; // which has no such signals
        // The listener makes each message of the log call back into Lua, so the program must be
        // able to end while the script never gives control back, whatever it still logs.
        Write("loop.lua", "native.Engine.Log.add_Message(function() end) print 'round and round' while true do end");
        using Process p = Start("--offscreen --script loop.lua");
        // Waits until the script is about to enter its loop; an earlier signal would test only the
        // start.
        Assert.Equal("round and round", p.StandardOutput.ReadLine());
        // Without an option, kill sends TERM.
        Process.Start("kill", [$"{p.Id}"]).WaitForExit();
        bool ended = p.WaitForExit(60_000);
        // Disposing a Process doesn't end it, so a program that hangs has to be killed before its
        // folder is deleted.
        if (!ended) p.Kill();
        Assert.True(ended, "the loop outlives the request to end");
    }

    /// <summary>A terminal that closes is followed by its shell's own signal, and players press Ctrl+C until something happens.</summary>
    [Fact]
    public void What_was_won_is_saved_however_often_the_program_is_asked_to_end()
    {
        if (OperatingSystem.IsWindows()) return; // which has no such signals
        Write("win.lua", "native.Engine.Preferences.SetInt('level', 7) print 'won'");
        string saved = Directory.CreateDirectory(Path.Combine(folder, "Ostra")) + "/preferences.json";
        // As long as this lock is held, the program can't finish its save, so all the signals
        // below arrive while it is still ending.
        FileStream turn = File.Open(saved + ".lock", FileMode.Create, FileAccess.ReadWrite, FileShare.None); // saving takes its time
        using Process p = Start("--offscreen --script win.lua");
        // Printed after SetInt, so by now there is something to lose.
        Assert.Equal("won", p.StandardOutput.ReadLine());
        foreach (string signal in (string[])["HUP", "TERM", "INT", "QUIT", "HUP", "TERM"])
        {
            Process.Start("kill", [$"-{signal}", $"{p.Id}"]).WaitForExit();
            // Equal signals that are still pending merge into one; the pause lets each arrive by
            // itself.
            Thread.Sleep(300);
        }
        // Only now can the save go through; the program must still be there to do it.
        turn.Dispose();
        Assert.True(p.WaitForExit(60_000));
        Assert.Equal(0, p.ExitCode);
        Assert.Contains("\"level\": 7", File.ReadAllText(saved));
    }

    /// <summary>The disk takes longer for one text than a frame may take that hangs, and the next one is still to come.</summary>
    [Fact]
    public void What_a_script_saves_at_the_end_is_there_however_long_that_takes()
    {
        if (OperatingSystem.IsWindows()) return; // which has no such signals
        // The handler runs when the world ends. It saves an archive, then two texts, the first of
        // them to the file that the test has locked.
        Write("save.lua", """
            native.Engine.World.Current:add_Ending(function()
                native.Olmeth.ArchiveLocalRWTool.AsyncSaveArchive() -- waits for its turn, and so does who saves the same file
                local folder = native.Ostra.Script.Utility.GetPersistentDataPath() .. "/"
                for _, name in ipairs {"save.dat", "last"} do native.Ostra.Base.LogHelp.SaveText(folder .. name, name) end
            end)
            print 'ready'
            """);
        string saved = Directory.CreateDirectory(Path.Combine(folder, "Ostra/persistent")) + "/";
        // Holds up save.dat, so "last" can be written only after the wait.
        FileStream turn = File.Open(saved + "save.dat.lock", FileMode.Create, FileAccess.ReadWrite, FileShare.None);
        using Process p = Start("--offscreen --script save.lua");
        Assert.Equal("ready", p.StandardOutput.ReadLine());
        Process.Start("kill", [$"{p.Id}"]).WaitForExit();
        // Must stay longer than the program allows a hanging frame, or the test would pass without
        // showing that the ending is spared from that limit.
        Thread.Sleep(7000);
        turn.Dispose();
        Assert.True(p.WaitForExit(60_000));
        // Each file holds its own name. "last" shows that the program didn't stop after the text
        // that was held up.
        Assert.Equal((0, "save.dat", "last"), (p.ExitCode, File.ReadAllText(saved + "save.dat"), File.ReadAllText(saved + "last")));
    }

    /// <summary>As it may when the player's session ends. A game tells at the world's end what it still cheers over.</summary>
    [Fact]
    public void A_display_that_goes_first_takes_no_win_along()
    {
        if (!File.Exists("/usr/bin/Xvfb")) return; // a virtual screen
        // Prints from Update, so the line proves that frames are running on the display. The win
        // is set only at the world's end, after the display has gone.
        Write("win.lua", """
            native.Engine.World.Current:add_Ending(function() native.Engine.Preferences.SetInt('level', 7) end)
            function Update() if not shown then print 'won' shown = true end end
            """);
        using Process screen = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1")
            { RedirectStandardOutput = true, RedirectStandardError = true })!;
        using Process p = player.Start("--script win.lua --size 90x160", ("DISPLAY", $":{screen.StandardOutput.ReadLine()}"));
        Assert.Equal("won", p.StandardOutput.ReadLine());
        screen.Kill();
        Assert.True(p.WaitForExit(60_000));
        // Losing the display counts as an error, but the ending is still run and saved.
        Assert.Equal(1, p.ExitCode);
        Assert.Contains("\"level\": 7", File.ReadAllText(Path.Combine(folder, "Ostra/preferences.json")));
    }

    /// <summary>The terminal was closed, or the disk that takes the words is full.</summary>
    [Fact]
    public void Words_that_nobody_takes_are_no_fault()
    {
        // Every write to this device fails as if the disk were full.
        if (!File.Exists("/dev/full")) return; // only Linux has it
        Write("talk.lua", "print 'a word' native.Engine.Log.Warning 'a warning'");
        (string, int)[] table = [("--offscreen --step 0.02 --frames 2 --stats --script talk.lua", 0), ("--fast", 1)];
        foreach ((string arguments, int code) in table)
        {
            // Redirecting to a device needs a shell, and exec puts the program in the shell's
            // place, so the exit code is its own. Error output goes the same way.
            string command = $"exec dotnet exec '{Playground.Program}' {arguments} >/dev/full 2>&1";
            using Process p = Process.Start(new ProcessStartInfo("sh", ["-c", command])
                { WorkingDirectory = folder, Environment = { ["XDG_DATA_HOME"] = folder } })!;
            Assert.True(p.WaitForExit(60_000));
            Assert.Equal(code, p.ExitCode);
        }
    }

    /// <summary>Whoever calls the script there: .NET itself, the games' jobs, or ours.</summary>
    [Fact]
    public void Errors_of_scripts_on_other_threads_are_told_and_end_nothing()
    {
        // Three ways to get a Lua function called on another thread. The pcall covers only the
        // call of BeginWrite; the error in its callback is raised later, where no pcall is around
        // it.
        Write("errors.lua", """
            local file = native.System.IO.FileStream(native.Ostra.Script.Utility.GetPersistentDataPath() .. "/file", 2)
            pcall(function() file:BeginWrite("abc", 0, 3, function() error("in a stream") end, nil) end)
            native.ryxTessolin.Plugins.Corvane.VemCore.Manager.LoomManager.RunAsync(function() error("in a game") end)
            native.Ostra.Common.SmartThreadPool(1):QueueUserWorkItem(function() error("in a pool") end, nil)
            """);
        (int code, _, string error) = Run("--offscreen --size 90x160 --step 0.02 --frames 100 --script errors.lua");
        // The errors count towards the exit code, as those of the main script do.
        Assert.Equal(1, code);
        // Each error has to name the script and its own text, so none may be lost behind another.
        Assert.All(["in a stream", "in a game", "in a pool"], place => Assert.Matches($"error: LuaException: errors.lua:.*{place}", error));
    }

    /// <summary>In the middle of a step, the physics would trip over a body that is gone.</summary>
    [Fact]
    public void Scripts_of_other_threads_change_the_world_between_frames()
    {
        // Each job replaces 20 of the 300 balls and queues the next job, so the changes go on
        // during the physics steps. The first change() runs in the script itself and makes the
        // count 1; "true" therefore needs at least one job from the pool. The 1.5 seconds fit into
        // the run of 100 times 0.02, which is 2.
        Write("change.lua", """
            local E, balls, changes = native.Engine, {}, 0
            local function replace(i)
                if balls[i] then E.EngineObject.DestroyNow(balls[i]) end
                balls[i] = E.SceneObject("ball")
                balls[i].Transform.Position = native.System.Numerics.Vector3(i % 20, i, 0)
                balls[i]:Add(E.Body2D)
                balls[i]:Add(E.CircleCollider2D)
            end
            for i = 1, 300 do replace(i) end
            local pool = native.Ostra.Common.SmartThreadPool(2)
            local function change()
                for _ = 1, 20 do replace(math.random(300)) end
                changes = changes + 1
                pool:QueueUserWorkItem(change, nil)
            end
            change()
            E.Tween.After(1.5, function() print(changes > 1) end)
            """);
        Assert.Equal((0, "true\n", ""), Run("--offscreen --size 90x160 --step 0.02 --frames 100 --script change.lua"));
    }

    [Fact]
    public void A_machine_without_a_display_is_told_so()
    {
        if (!OperatingSystem.IsLinux()) return; // elsewhere there always is one
        (int code, string output, string error) = Run("--frames 1");
        Assert.Equal((1, ""), (code, output));
        Assert.StartsWith("No window can be opened: there is no display", error);
    }

    [Fact]
    public void A_scene_is_drawn_and_saved_and_input_reaches_it()
    {
        // Half of the width of 270 is 135, the number that the recording below has to show: it
        // keeps pixels, not percentages.
        Write("touch.txt", "0.1 tap 50% 86%   # a button that changes a text");
        (int, string, string) still = Run("--offscreen --scene Widgets --size 270x480 --step 0.02 --frames 30 --screenshot still.png");
        (int code, string output, string error) =
            Run(
                "--offscreen --scene Widgets --size 270x480 --step 0.02 --frames 30 --screenshot touched.png --input touch.txt --record again.txt --stats");
        Assert.Equal((0, "", ""), still);
        Assert.Equal((0, ""), (code, error));
        // The statistics count one frame fewer than the 30 that were asked for.
        Assert.Matches("^29 frames in .*; the start took ", output);
        Assert.StartsWith("0.1 press 135 ", File.ReadAllText(Path.Combine(folder, "again.txt")));

        Assert.Equal((0, "", ""), Run("--offscreen --scene Showcase --size 90x160 --step 0.02 --frames 10 --sound heard.wav"));
        // 960 moments in a frame of 0.02 seconds are 48,000 a second; with 8 bytes each, ten
        // frames and the head make 76,844 bytes.
        Assert.Equal(44 + 10 * 960 * 8, new FileInfo(Path.Combine(folder, "heard.wav")).Length); // a head, and two floats for each moment

        using SKBitmap before = SKBitmap.Decode(Path.Combine(folder, "still.png")),
            after = SKBitmap.Decode(Path.Combine(folder, "touched.png"));
        Assert.Equal((270, 480), (before.Width, before.Height));
        // A blank or single-coloured picture would pass the check of the size, so many colours are
        // asked for.
        Assert.True(before.Pixels.Distinct().Count() > 50, "the picture is empty");
        // Both runs have the same scene, size and number of frames, so the tap makes the
        // difference.
        Assert.NotEqual(before.Pixels, after.Pixels);
    }

    [Fact]
    public void The_game_starts_from_its_packed_content()
    {
        (int code, _, string error) = Run("--offscreen --size 270x480 --step 0.02 --frames 300 --screenshot home.png");
        // No scene, page or script is named here, so the program takes its usual start.
        Assert.Equal(0, code);
        Assert.DoesNotContain("error: ", error);
        using SKBitmap home = SKBitmap.Decode(Path.Combine(folder, "home.png"));
        Assert.Equal(new SKColor(0xff, 0xf4, 0xe0), home.GetPixel(12, 250)); // the paper of a game's card
    }

    [Theory]
    [InlineData("en", "\"language_chosen\": 0")] // the game took it by itself
    [InlineData("zh", "\"language_chosen\": 1")]
    public void The_start_knows_whether_the_language_was_chosen(string earlier, string known)
    {
        // Preferences from an earlier run, without language_chosen: the start has to work that out
        // from the language alone.
        Directory.CreateDirectory(Path.Combine(folder, "Ostra"));
        Write("Ostra/preferences.json", $$"""{ "Ints": {}, "Floats": {}, "Texts": { "language": "{{earlier}}" } }""");
        using Process p = player.Start("--offscreen --size 90x160 --step 0.02 --frames 200", ("LANG", "ko_KR.UTF-8"), ("LANGUAGE", ""));
        Assert.True(p.WaitForExit(60_000));
        string saved = File.ReadAllText(Path.Combine(folder, "Ostra", "preferences.json"));
        Assert.Contains(known, saved);
        Assert.Contains($"\"language\": \"{earlier}\"", saved);
    }

    [Fact]
    public void The_riddles_are_a_program_of_their_own()
    {
        (int code, _, string error) = Run("--offscreen --size 270x480 --step 0.02 --frames 250 --scene Riddles --screenshot riddles.png");
        Assert.Equal(0, code);
        Assert.DoesNotContain("error: ", error);
        using SKBitmap start = SKBitmap.Decode(Path.Combine(folder, "riddles.png"));
        // Looks at the middle of the upper edge, as the picture is 270 wide.
        Assert.True(start.GetPixel(135, 4) is { Blue: > 150, Green: > 100 }, "the sky of the start is dark, whatever the game shows isn't");
    }

    [Fact]
    public void A_game_is_opened_at_any_level_that_it_has()
    {
        (int code, _, string error) = Run("--offscreen --size 270x480 --step 0.02 --frames 400 --play army:6 --screenshot level.png");
        // Level 6 is the last one, so this also tests the upper end of the range.
        Assert.Equal(0, code);
        Assert.DoesNotContain("error: ", error);
        using SKBitmap level = SKBitmap.Decode(Path.Combine(folder, "level.png"));
        // Width and height are swapped against --size, as the game is played in landscape.
        Assert.Equal((480, 270), (level.Width, level.Height)); // this game lies

        (string Play, string Error)[] table =
        [
            ("army:7", "error: --play: army has no level 7; its last one is 6."),
            ("chess:1", "error: --play: there is no game chess; there are army, "),
        ];
        // Well formed but unknown, these values are refused only by the running game. They are
        // therefore logged as errors, unlike the switch without a level above.
        foreach ((string play, string said) in table)
        {
            (code, _, error) = Run($"--offscreen --size 270x480 --step 0.02 --frames 300 --play {play}");
            Assert.Equal(1, code);
            Assert.Contains(said, error);
        }
    }

    [Fact]
    public void A_page_of_the_workshop_can_be_left_and_entered_again()
    {
        // Times are seconds of the stepped clock. 470 frames end at 9.4, which leaves the second
        // visit 1.4 seconds to open before the picture is taken.
        Write("visit.txt", """
            5.5  tap 50% 48%     # the yard
            6.5  tap 18% 15.3%   # many parcels at once
            7    tap 50% 15.3%   # the lantern goes
            7.5  key Escape
            8    tap 50% 48%
            """);
        (int code, _, string error) = Run(
            "--offscreen --size 135x240 --step 0.02 --frames 470 --page workshop --input visit.txt --screenshot yard.png");
        Assert.Equal(0, code);
        Assert.DoesNotContain("error: ", error);
        using SKBitmap yard = SKBitmap.Decode(Path.Combine(folder, "yard.png"));
        // paper, and a button
        Assert.Equal((new SKColor(0xff, 0xf4, 0xe0), new SKColor(0xff, 0xc8, 0x4a)), (yard.GetPixel(2, 200), yard.GetPixel(12, 203)));
    }

    [Fact]
    public void A_page_whose_bundle_holds_a_scene_alone_opens_each_time()
    {
        // Opens the page, leaves it and opens it again. The run ends at 8.6 seconds, 1.1 after the
        // second tap.
        Write("visit.txt", """
            5.5  tap 50% 57%     # the store room
            6.5  key Escape
            7.5  tap 50% 57%
            """);
        (int code, _, string error) = Run(
            "--offscreen --size 135x240 --step 0.02 --frames 430 --page workshop --input visit.txt --screenshot room.png");
        Assert.Equal(0, code);
        Assert.DoesNotContain("error: ", error);
        using SKBitmap room = SKBitmap.Decode(Path.Combine(folder, "room.png"));
        // This button belongs to the opened page, so the second visit must have succeeded.
        Assert.Equal(new SKColor(0xff, 0xc8, 0x4a), room.GetPixel(12, 13)); // its way back
    }

    [Fact]
    public void Two_buttons_pressed_at_once_open_one_page()
    {
        // Two fingers press and release at the same moments, then Escape is pressed once. Had both
        // pages opened, that one key would leave the other in the picture.
        Write("fingers.txt", """
            6    press 50% 66%           # the market
            6    press 50% 48% finger 1  # and the yard
            6.1  release 50% 66%
            6.1  release 50% 48% finger 1
            7.5  key Escape
            """);
        (int code, _, string error) = Run(
            "--offscreen --size 135x240 --step 0.02 --frames 430 --page workshop --input fingers.txt --screenshot back.png");
        Assert.Equal(0, code);
        Assert.DoesNotContain("error: ", error);
        using SKBitmap back = SKBitmap.Decode(Path.Combine(folder, "back.png"));
        // The yard's paper has a red of 255, far outside this range.
        Assert.InRange(back.GetPixel(2, 200).Red, 0, 60); // the workshop is dark, the yard's paper isn't
    }

    [Fact]
    public void A_script_runs_each_frame_and_its_errors_count()
    {
        // Lies beside main.lua, where require has to find it.
        Write("part.lua", "return { greeting = 'hello' }");
        // stop isn't set in the first run, so it is nil and never equals frames: the same script
        // runs once without and once with the error.
        Write("main.lua", """
            local part, frames = require("part"), 0
            function Update(dt)
                frames = frames + 1
                if frames == 3 then print(part.greeting, string.format("%.2f", dt)) end
                if frames == stop then error("too\nmuch") end
            end
            """);
        (int code, string output, string error) = Run("--offscreen --step 0.02 --frames 6 --script main.lua");
        // print puts a tab between its values, and dt is the step that was asked for.
        Assert.Equal((0, "hello\t0.02\n"), (code, output));
        Assert.DoesNotContain("error", error);

        Write("main.lua", "stop = 4\n" + File.ReadAllText(Path.Combine(folder, "main.lua")));
        (code, _, error) = Run("--offscreen --step 0.02 --frames 6 --script main.lua");
        Assert.Equal(1, code);
        // The line break inside the message becomes a space, so an error stays on one line.
        Assert.Contains("main.lua:6: too much\n", error);
    }

    [Fact]
    public void Scripts_reach_the_device_and_the_log_file_keeps_every_message()
    {
        // One tap for each of the three messages, far enough apart for one to finish before the
        // next.
        Write("touch.txt", """
            0.1 tap 25% 56%   # the cut-out
            0.3 tap 25% 26%   # zip
            0.6 tap 75% 26%   # unzip
            """);
        (int code, string output, string error) =
            Run($"--offscreen --step 0.02 --frames 50 --input touch.txt --script \"{examples}/device.lua\"");
        Assert.Equal(0, code);
        Assert.DoesNotContain("error", error);

        // Unzipping makes a second copy of the log, which has to be left out to find the one that
        // is being written.
        string file = Assert.Single(Directory.GetFiles(folder, "*.log", SearchOption.AllDirectories), f => !f.Contains("unpacked"));
        string[] said = output.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        Assert.Equal(3, said.Length);
        Assert.Equal("The page keeps clear of the cut-out", said[0]);
        // Each of these lines in the file begins with "Log" and goes on with the message; without
        // those three letters it must equal the output, in the same order.
        Assert.Equal(said, File.ReadLines(file).Where(line => line.StartsWith("Log")).Select(line => line[3..]));
        // The third message ends with the target folder, which must hold the copy of the log that
        // went through the archive.
        Assert.True(File.Exists(Path.Combine(said[2]["Unpacked into ".Length..], Path.GetFileName(file))));
    }

    [Fact]
    public void An_interrupted_program_ends_cleanly()
    {
        if (OperatingSystem.IsWindows()) return; // has no such signal for a child
        Write("main.lua", "print('started')");
        using Process p = Start("--offscreen --script main.lua");
        Assert.Equal("started", p.StandardOutput.ReadLine());
        Process.Start("kill", $"-TERM {p.Id}").WaitForExit();
        // The plain case without a lock or a loop, so half the usual time is enough.
        Assert.True(p.WaitForExit(30_000));
        Assert.Equal(0, p.ExitCode);
    }
}
