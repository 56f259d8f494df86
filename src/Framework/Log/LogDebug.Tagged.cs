using System.Diagnostics;
using System.Globalization;

namespace Ostra.Base;

// Lines under a tag with the local time, and stopwatches by name.
public partial class LogDebug
{
    static readonly Dictionary<string, Stopwatch> watchDic = [];

    public static void LogError(string message, string? tag) => Log.Error(Tagged(message, tag));

    public static void LogWarning(string message, string? tag) => Log.Warning(Tagged(message, tag));

    static string Tagged(string message, string? tag) =>
        $"{tag ?? nameof(LogDebug)} {DateTime.Now.ToString(TimeFormat, CultureInfo.InvariantCulture)} :{message}";

    /// <summary>Starts the stopwatch of this name anew, or stops it and logs its milliseconds. Main thread.</summary>
    public static void StopwatchTime(string key, bool start)
    {
        if (start)
        {
            if (!watchDic.TryGetValue(key, out Stopwatch? watch)) watchDic[key] = watch = new Stopwatch();
            watch.Restart();
        }
        else if (watchDic.TryGetValue(key, out Stopwatch? watch))
        {
            watch.Stop();
            Log.Info(key + ": " + watch.ElapsedMilliseconds);
        }
        else Log.Error("No key exists; key: " + key);
    }
}
