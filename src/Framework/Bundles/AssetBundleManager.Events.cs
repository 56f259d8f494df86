namespace Ostra.Base;

// What others hear of the manager. Scripts reach the analytics and JSON through it, too.
public partial class AssetBundleManager
{
    public delegate void TrackEventHandler(string eventName, string properties);

    static TrackEventHandler? tracking;

    public static TrackEventHandler? trackEvent
    {
        get => tracking;
        set
        {
            tracking = value;
            Analytics.Handler = value == null ? null : value.Invoke;
        }
    }

    /// <summary>Added to every event.</summary>
    public static Dictionary<string, object?> userUniformProperties
    {
        get => Analytics.Properties;
        set => Analytics.Properties = value;
    }

    /// <summary>Handlers come and go from any thread.</summary>
    public static event Action? OnDestroyAction;

    /// <summary>Each of them runs, whatever the others do, and only once.</summary>
    static void RunDestroyActions()
    {
        foreach (Delegate action in Interlocked.Exchange(ref OnDestroyAction, null)?.GetInvocationList() ?? [])
        {
            try
            {
                ((Action)action)();
            }
            catch (Exception e)
            {
                Log.Error(e.ToString());
            }
        }
    }

    public static void TrackEvent(string ev, Dictionary<string, object?>? dic, JsonModule jsonModule) =>
        Analytics.Track(ev, dic, jsonModule);
    public static void SetUserUniformProperty(string key, object? value) => userUniformProperties[key] = value;
    public static long GetTimeStamp() => Analytics.GetTimeStamp();
    public static long GetFirstTimeStamp() => Analytics.GetFirstTimeStamp();
    public static int GetUserRandomClassify() => Analytics.GetUserRandomClassify();

    public static string ToJson(object? obj) => ToJson(obj, JsonModule.Indented);
    public static string ToJson(object? obj, JsonModule jsonModule) => Json.Write(obj, jsonModule);
    public static T? ToObj<T>(string s) => Json.Read<T>(s);
}
