using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine;
using Ostra.Base;
using ryxTessolin.Plugins.Corvane.VemCore.Manager;
using Scripting;

namespace Ostra.Player;

/// <summary>One run of the program, from the window's opening to its end.</summary>
static class Session
{
    const int PatienceSeconds = 5; // with a frame that doesn't end

    static readonly List<PosixSignalRegistration> signals = []; // heard to the very end: it may wait for the disk
    static volatile bool interrupted, over;

    /// <summary>What it has changed is saved when this returns.</summary>
    /// <returns>Whether it is to start anew.</returns>
    public static bool Run(Options options)
    {
        Background.CatchAll();
        foreach (PosixSignal signal in (ReadOnlySpan<PosixSignal>)
            [PosixSignal.SIGINT, PosixSignal.SIGQUIT, PosixSignal.SIGTERM, PosixSignal.SIGHUP])
            signals.Add(PosixSignalRegistration.Create(signal, Interrupt));
        bool again;
        try { again = Play(options); }
        finally { Finish(); }
        return again && !interrupted;
    }

    /// <summary>Only the disk has something to do yet.</summary>
    static void Finish()
    {
        over = true;
        if (!SavedFile.Finish()) Log.Error("What changed last can't be saved");
    }

    /// <returns>Whether it asks to start anew.</returns>
    static bool Play(Options options)
    {
        InputReplay? replay = options.Input is { } input ? InputReplay.Load(input) : null;
        using InputRecorder? recorder = options.Record is { } record
            ? new(new StreamWriter(GameFiles.Open(record, FileMode.Create, FileAccess.Write)))
            : null;

        using Stream? sound = options.Sound is { } wave ? GameFiles.Open(wave, FileMode.Create, FileAccess.Write) : null;

        System.Threading.Tasks.Task prepared = System.Threading.Tasks.Task.Run(() => Prepare(options)); // opening the window takes as long
        using Window window = new("Ostra", options.Size.Width, options.Size.Height, options.Offscreen)
        {
            Paced = !options.Offscreen || options.Step is null, // a test that gives the time needn't wait for it
        };
        bool paced = window.Paced;
        window.Fill(Game.Dusk);
        prepared.GetAwaiter().GetResult();
        using World world = new(followRealTime: options.Step is null);
        if (options.Step is not null) RandomSource.Shared.Seed(1); // what was recorded happens again
        using Graphics graphics = new(window.Gl, window.Width, window.Height);
        world.Graphics = graphics;
        using SoundRecorder? ear = sound is not null ? new(world.Sound, sound) : null;
        if (!options.Offscreen && options.Step is null && ear is null) world.Sound.OpenDevice(); // a run by given times is no music
        Frames frames = new(); // before the first script
        window.Lost += () =>
        {
            EndSoon();
            Log.Error("The display is gone");
            frames.Begin();
            world.Dispose();
            Finish();
        };
        Game.AddParts();
        PushService.Start();
        UrlManager.Servers = options.Servers;
        if (options.Script is { } script) Opening.RunScript(script);
        else if (options.Scene is { } scene) Opening.LoadScene(scene);
        else
        {
            if (options.Offscreen || replay is not null) Preferences.SetInt(Zorvo.ZorvoSDK_Android.ConsentKey, 1); // there is nobody to ask
            Game.Start(options.Play, options.Page, options.Servers);
        }

        FrameTimes times = new();
        bool focused = true, minimised = false;
        double last = Clock.ExactRealTime;
        for (int frame = 1; ; frame++)
        {
            window.Poll();
            frames.Begin();
            if (window.Minimised != minimised) world.Pause(minimised = window.Minimised);
            graphics.Resize(window.Width, window.Height, window.Left, window.Bottom);
            if (window.Focused != focused) world.Focus(focused = window.Focused);

            times.Begin();
            double now = Clock.ExactRealTime, seconds = options.Step ?? now - last;
            last = now;
            replay?.Advance(seconds);
            world.Step(seconds);
            recorder?.Advance(seconds);
            ear?.Advance();
            frames.End();

            bool end = frame >= options.Frames || window.CloseRequested || world.QuitRequested || interrupted;
            if (end && options.Screenshot is { } picture) window.SavePicture(picture);
            bool starting = Game.Starting;
            times.End(starting);
            window.Paced = paced && !starting;
            window.Present(keep: graphics.Unready);
            if (end) break;
        }
        frames.Begin(); // nobody changes a world that comes to its end
        if (options.Stats) Console.WriteLine(times);
        window.Poll(); // who closes the program wants it closed, whatever a script has asked for meanwhile
        return world.RestartRequested && !window.CloseRequested && options.Frames == int.MaxValue;
    }

    /// <summary>All that the game finds in place when it starts, and that needs no window.</summary>
    static void Prepare(Options options)
    {
        string device = Path.Combine(AppContext.BaseDirectory, "device.json");
        if (File.Exists(device)) Device.Profile = DeviceProfile.Load(device);
        GameFiles.Confine(UserFolder(), AppContext.BaseDirectory, meminfo.Table);
        if (options.Script is { } script) GameFiles.Choose(Path.GetDirectoryName(Path.GetFullPath(script))!);
        if (options.Screenshot is { } picture) GameFiles.Choose(picture, write: true);
        Preferences.Open(Path.Combine(UserFolder(), "preferences.json"));
        ContentFolders.Current = ContentFolders.Current with { Persistent = UserFolder().Replace('\\', '/') + "/persistent" };
        GameFiles.ClaimFolder(ContentFolders.Current.Persistent); // scripts write there from their first line on
        Background.Start("Leftovers", static () => WholeFile.DeleteLeftovers(UserFolder()), ThreadPriority.BelowNormal);
        LogDebug.Instance.EnableLogFile = true;
        LogDebug.Instance.CHECK_LOG_INTERVAL_TIME = 50; // all that is lost when the system kills the program
        LogDebug.Instance.AttachToEngine();
        foreach (FontStyle style in (ReadOnlySpan<FontStyle>)[FontStyle.Normal, FontStyle.Bold]) Font.Standard.GetAdvance('a', 1, style);
    }

    /// <summary>More signals change nothing: a session's end often sends several, and what was won last is yet to be written.</summary>
    static void Interrupt(PosixSignalContext signal)
    {
        signal.Cancel = true;
        EndSoon();
        // Windows ends the program as soon as it has heard that its console closes; while it listens, it has some seconds.
        if (OperatingSystem.IsWindows() && signal.Signal is PosixSignal.SIGTERM or PosixSignal.SIGHUP) Thread.Sleep(Timeout.Infinite);
    }

    /// <summary>After the frame. If that hangs, in an endless loop perhaps, some seconds end the program.</summary>
    static void EndSoon()
    {
        if (!Interlocked.Exchange(ref interrupted, true)) Background.Start("Impatience", End);
    }

    /// <summary>What hangs may hold Lua or any lock, and so whoever logs or saves: nobody is waited for without a limit.</summary>
    static void End()
    {
        TimeSpan tick = TimeSpan.FromSeconds(0.1), frame = TimeSpan.FromSeconds(PatienceSeconds), disk = SavedFile.LastPatience;
        while (!over && frame > TimeSpan.Zero && disk > TimeSpan.Zero)
        {
            Thread.Sleep(tick);
            if (SavedFile.IsAwaited) disk -= tick; // a script is saving something
            else frame -= tick;
        }
        if (!over)
        {
            Thread words = Background.Start("Last words", static () =>
                Log.Error($"The program was asked to end, but its frame goes on since {PatienceSeconds} seconds"));
            words.Join(TimeSpan.FromSeconds(1));
            Background.Start("End", static () => Environment.Exit(1));
        }
        Thread.Sleep(disk + TimeSpan.FromSeconds(PatienceSeconds)); // who only waits for the disk ends by himself
        Process.GetCurrentProcess().Kill();
    }

    /// <summary>Linux knows the setting for another place; with it tests spare what the player has, on any system.</summary>
    static string UserFolder()
    {
        string? place = Environment.GetEnvironmentVariable("XDG_DATA_HOME");
        if (!Path.IsPathFullyQualified(place ?? ""))
            place = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
        return Path.Combine(place!, "Ostra");
    }
}
