using Zorvo.Desktop;

public delegate void LogcatCallbackDelegate(string info);

/// <summary>Hears what the phone's system writes into its log, and passes on the lines in which one of the patterns occurs.</summary>
public class LogcatManager
{
    /// <summary>Called by the phone's reader, on its thread.</summary>
    public class LogcatCallback : ILogcatCallback
    {
        static LogcatCallbackDelegate? logMessageReceivedThreaded;

        public LogcatCallback(LogcatCallbackDelegate callback) => logMessageReceivedThreaded = callback;

        public void onReceiveLog(string info) => logMessageReceivedThreaded?.Invoke(info);
    }

    const string ClassName = "com.zorvo.sample.logcat.LogcatManager", OffKey = "LogcatMgrOff";

    static LogcatManager? instance;

    /// <summary>Gets each line, on the reader's thread.</summary>
    public LogcatCallbackDelegate? logMessageReceivedThreaded;

    volatile string[] patternList = []; // replaced, never changed: the reader's thread walks it
    PhoneObject? reader;

    public static LogcatManager Instance => instance ??= new();

    /// <summary>A preference of the player can switch it off.</summary>
    public bool isEnable => Preferences.GetInt(OffKey) == 0 && Try(() => SdkClasses.Find(ClassName).Dispose());

    /// <summary>While it runs already, this changes nothing.</summary>
    public void Start() => Try(() =>
    {
        if (reader != null) return;
        reader = SdkClasses.Find(ClassName).Call<PhoneObject>("getInstance");
        reader?.Call("start", new LogcatCallback(LogCallback));
    });

    public void Destroy() => Try(() =>
    {
        reader?.Call("destroy");
        reader = null;
    });

    static bool Try(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception e)
        {
            Log.Error(e.ToString());
            return false;
        }
    }

    /// <summary>Without patterns every line is passed on.</summary>
    public void AddPattern(string p)
    {
        if (patternList.Contains(p)) return;
        patternList = [.. patternList, p];
        Log.Info("AddPattern:" + p);
    }

    public void RemovePattern(string p)
    {
        patternList = [.. patternList.Where(pattern => pattern != p)];
        Log.Info("RemovePattern:" + p);
    }

    public void ClearPattern()
    {
        patternList = [];
        Log.Info("ClearPattern");
    }

    public void LogCallback(string info)
    {
        string[] patterns = patternList;
        if (patterns.Length == 0 || Array.Exists(patterns, info.Contains)) logMessageReceivedThreaded?.Invoke(info);
    }
}
