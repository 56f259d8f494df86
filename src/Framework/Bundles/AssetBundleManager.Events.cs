using System.Globalization;
using Newtonsoft.Json;

namespace Ostra.Base;

public enum JsonModule
{
    Compact,
    Indented,
}

// Milestones and failures for the analytics, and the JSON that they are written in.
public partial class AssetBundleManager
{
    public delegate void TrackEventHandler(string eventName, string properties);

    const string FirstTimeKey = "utc0_timestamp";
    const string ClassifyKey = "random_classify";

    public static TrackEventHandler? trackEvent;

    /// <summary>Added to every event.</summary>
    public static Dictionary<string, object?> userUniformProperties = [];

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

    /// <summary>Also writes the added properties into <paramref name="dic"/>.</summary>
    public static void TrackEvent(string ev, Dictionary<string, object?>? dic, JsonModule jsonModule)
    {
        if (dic != null)
        {
            dic["since_start_time"] = Clock.ExactRealTime;
            if (userUniformProperties.Count == 0)
            {
                userUniformProperties[FirstTimeKey] = GetFirstTimeStamp();
                userUniformProperties["random_ver"] = GetUserRandomClassify();
            }
            foreach ((string key, object? value) in userUniformProperties)
                dic[key] = value;
        }

        string json = ToJson(dic, jsonModule);
        Log.Warning("ABTrackEvent:" + ev + json);
        try
        {
            trackEvent?.Invoke(ev, json);
        }
        catch (Exception e)
        {
            Log.Error(e.ToString());
        }
    }

    public static void SetUserUniformProperty(string key, object? value) => userUniformProperties[key] = value;

    public static string ToJson(object? obj) => ToJson(obj, JsonModule.Indented);

    public static string ToJson(object? obj, JsonModule jsonModule)
    {
        if (jsonModule is not (JsonModule.Compact or JsonModule.Indented)) Log.Error($"不支持的 Json 库:{jsonModule} {JsonModule.Indented}");
        using StringWriter text = new(CultureInfo.InvariantCulture) { NewLine = "\n" };
        using JsonTextWriter writer = new(text);
        writer.Formatting = jsonModule == JsonModule.Compact ? Formatting.None : Formatting.Indented;
        JsonSerializer.CreateDefault().Serialize(writer, obj);
        return text.ToString();
    }

    public static T? ToObj<T>(string s) => JsonConvert.DeserializeObject<T>(s);

    /// <summary>Seconds since 1970, UTC.</summary>
    public static long GetTimeStamp() => (long)Math.Round((DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds) / 1000;

    /// <summary>When the first event was tracked on this device.</summary>
    public static long GetFirstTimeStamp()
    {
        string stored = Preferences.GetText(FirstTimeKey);
        if (stored != "") return long.Parse(stored);
        long now = GetTimeStamp();
        Preferences.SetText(FirstTimeKey, now.ToString());
        return now;
    }

    /// <summary>0 to 999, the same for ever: splits the players into groups.</summary>
    public static int GetUserRandomClassify()
    {
        int group = Preferences.GetInt(ClassifyKey, -1);
        if (group == -1)
        {
            group = (int)(GetFirstTimeStamp() % 1000);
            Preferences.SetInt(ClassifyKey, group);
        }
        return group;
    }
}
