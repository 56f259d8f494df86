using System.Globalization;
using System.Text;
using Ostra.Base;
using EngineLog = Engine.Log;

/// <summary>
/// Remembers when each step of a long start-up was reached and writes the list on request. Also log lines stamped with
/// the milliseconds since the first use, which can be silenced together.
/// </summary>
public class LogHelpBase
{
    const int MostLines = 10_000, MostKept = 5;
    const string FileName = "Fightlog.txt";

    static LogHelpBase? _instance;
    static DateTime? startTick;

    /// <summary>Free for scripts.</summary>
    public static long startTime;
    /// <summary>Milliseconds at which the previous step was reached.</summary>
    public static long last;
    public static bool bPrintT = true;

    readonly Queue<string> cache = [];

    public static LogHelpBase Instance => _instance ??= new LogHelpBase();

    /// <summary>The text of the system's clipboard.</summary>
    public static string clipboard
    {
        get => Engine.Device.Clipboard;
        set => Engine.Device.Clipboard = value;
    }

    /// <summary>The next step's interval begins now.</summary>
    public void Reset() => last = MillisecondsSinceStart();

    public void Log(string title)
    {
        long now = MillisecondsSinceStart();
        if (cache.Count > MostLines) cache.Dequeue();
        cache.Enqueue($"LogHelp:{title}==now:{Stamp(DateTime.UtcNow)} lastItvl:{(now - last) / 1000f} since_start:{now / 1000f}");
        last = now;
    }

    /// <summary>Newest step first, as one warning and in a file of a new folder. Each start makes one, so only some are kept.</summary>
    public void PrintAll()
    {
        string text = string.Join('\n', cache.Reverse());
        EngineLog.Warning(text);
        string bundles = ContentFolders.Current.SavedBundles;
        SavedFile.Save($"{bundles}{DateTime.UtcNow.Ticks}/{FileName}", Encoding.UTF8.GetBytes(text)).ContinueWith(_ => DeleteOld(bundles));
    }

    static void DeleteOld(string bundles)
    {
        try
        {
            IEnumerable<string> all = GameFiles.ListFolders(bundles)
                .Where(static folder => long.TryParse(Path.GetFileName(folder), out _) && GameFiles.Exists($"{folder}/{FileName}"));
            foreach (string old in all.Order(StringComparer.Ordinal).SkipLast(MostKept)) GameFiles.DeleteFolder(old);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"The steps of earlier starts can't be deleted: {e.Message}");
        }
    }

    public static void LogMessage(object? message)
    {
        if (bPrintT) EngineLog.Info(Stamped(message));
    }

    public static void LogError(object? message)
    {
        if (bPrintT) EngineLog.Error(Stamped(message));
    }

    /// <summary>A text whose braces are no places for values is logged as it stands.</summary>
    public static void LogErrorFormat(string message, params object?[] ps)
    {
        if (!bPrintT) return;
        try
        {
            message = string.Format(message, ps);
        }
        catch (FormatException)
        {
        }
        EngineLog.Error(Stamped(message));
    }

    static string Stamped(object? message) => MillisecondsSinceStart() + "-" + (message ?? "null");

    static long MillisecondsSinceStart()
    {
        DateTime now = DateTime.UtcNow;
        if (startTick == null)
        {
            startTick = now;
            EngineLog.Info("mStartTick:" + Stamp(now));
        }
        return (long)(now - startTick.Value).TotalMilliseconds;
    }

    static string Stamp(DateTime time) => time.ToString(LogDebug.TimeFormat, CultureInfo.InvariantCulture);
}
