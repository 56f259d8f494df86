using System.Globalization;
using System.Text.Json;

namespace Zorvo.Desktop;

/// <summary>
/// Writes a report of each error that nobody caught, for whoever looks into it, with what the log said last. It stays on this machine.
/// </summary>
static class CrashReporter
{
    const int LastLines = 40, MostReports = 20, MostKept = 50;

    static readonly Lock gate = new();
    static readonly Queue<string> lines = [];
    static readonly HashSet<string> reported = []; // an error that comes every frame, or to many objects, is one report
    static readonly JsonSerializerOptions format = new()
    {
        WriteIndented = true, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };
    /// <summary>By it the publisher knows the game.</summary>
    public static string App { get; private set; } = "";

    /// <summary>What the game is about, as a number of the game's own.</summary>
    public static int Scene { get; set; }

    static string Folder => EventFile.Folder + "/Crashes";

    /// <summary>Doing it again only changes the number.</summary>
    public static void Init(string appId)
    {
        App = appId;
        Log.Message -= Hear;
        Log.Message += Hear;
        AppDomain.CurrentDomain.UnhandledException -= Die;
        AppDomain.CurrentDomain.UnhandledException += Die;
    }

    /// <summary>Hears nothing more. The next <see cref="Init"/> begins anew.</summary>
    public static void End()
    {
        Log.Message -= Hear;
        AppDomain.CurrentDomain.UnhandledException -= Die;
        lock (gate)
        {
            lines.Clear();
            reported.Clear();
        }
    }

    public static void Note(LogLevel level, string text)
    {
        lock (gate)
        {
            lines.Enqueue($"{level}: {text}");
            if (lines.Count > LastLines) lines.Dequeue();
        }
    }

    static void Die(object sender, UnhandledExceptionEventArgs e)
    {
        if (e.ExceptionObject is not Exception error) return;
        Write(new(LogLevel.Exception, $"{error.GetType().Name}: {error.Message}", error.StackTrace));
    }

    // Log listeners must not log: what can't be written here is lost.
    static void Hear(LogMessage message)
    {
        if (message.Level == LogLevel.Exception) Write(message);
        else Note(message.Level, message.Text);
    }

    static void Write(LogMessage message)
    {
        string[] before;
        lock (gate)
        {
            if (reported.Count >= MostReports || !reported.Add(message.What + message.Stack)) return;
            before = [.. lines];
        }
        try
        {
            foreach (string old in GameFiles.List(Folder).Order().SkipLast(MostKept - 1)) GameFiles.Delete(old);
            string name = DateTime.Now.ToString("yyyy-MM-dd.HH-mm-ss-fffffff", CultureInfo.InvariantCulture);
            WholeFile.Write($"{Folder}/{name}.json", JsonSerializer.Serialize(new
            {
                app = App, scene = Scene, program = Ostra.Common.BuildSettings.ProgramVersion, system = Environment.OSVersion.VersionString,
                error = message.Text, stack = message.Stack?.ReplaceLineEndings("\n").Split('\n'), log = before,
            }, format));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
        }
    }
}
