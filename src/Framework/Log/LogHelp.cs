using System.Globalization;
using System.Text;
using Scripting.Replacement;

namespace Ostra.Base;

/// <summary>Logs when each step was reached, by the local clock, and remembers the steps.</summary>
[Replaceable(false)]
public class LogHelp
{
    const int MostLines = 10_000;

    static LogHelp? _instance;

    readonly Queue<string> cache = [];
    DateTime? startTime;
    DateTime last;

    public static LogHelp Instance => _instance ??= new LogHelp();

    /// <summary>The text of the system's clipboard.</summary>
    public static string clipboard
    {
        get => Device.Clipboard;
        set => Device.Clipboard = value;
    }

    public void Log(string title)
    {
        DateTime now = DateTime.Now;
        startTime ??= now;
        string text = string.Format(CultureInfo.InvariantCulture, "LogHelp:{3}==now:{0:t} lastItvl:{1} since_start:{2}",
            now, (now - last).TotalSeconds, (now - startTime.Value).TotalSeconds, title);
        if (cache.Count > MostLines) cache.Dequeue();
        cache.Enqueue(text);
        Engine.Log.Info(text);
        last = now;
    }

    public void Reset()
    {
        last = DateTime.Now;
        startTime = last;
    }

    /// <summary>Newest step first, as one warning and in a new file beside the logs, which the frame doesn't wait for.</summary>
    public void PrintAll()
    {
        string text = string.Join('\n', cache.Reverse());
        Engine.Log.Warning(text);
        string path = $"{LogDebug.Instance.GetLogFileRootPath()}LogHelp/{DateTime.UtcNow.Ticks}_Fightlog.txt";
        SavedFile.Save(path, Encoding.UTF8.GetBytes(text));
    }

    /// <summary>The file is there when this returns.</summary>
    public static void SaveText(string path, string content) => SavedFile.Write(path, content);
}
