namespace Ostra.Base;

/// <summary>Milestones and failures for the analytics, which whoever runs them takes from <see cref="Handler"/>.</summary>
public static class Analytics
{
    const string FirstTimeKey = "utc0_timestamp";
    const string ClassifyKey = "random_classify";

    /// <summary>Gets each event's name and properties as JSON.</summary>
    public static Action<string, string>? Handler;

    /// <summary>Added to every event.</summary>
    public static Dictionary<string, object?> Properties = [];

    /// <summary>Also writes the added properties into <paramref name="dic"/>.</summary>
    public static void Track(string ev, Dictionary<string, object?>? dic, JsonModule form)
    {
        if (dic != null)
        {
            dic["since_start_time"] = Clock.ExactRealTime;
            if (Properties.Count == 0)
            {
                Properties[FirstTimeKey] = GetFirstTimeStamp();
                Properties["random_ver"] = GetUserRandomClassify();
            }
            foreach ((string key, object? value) in Properties)
                dic[key] = value;
        }

        string json = Json.Write(dic, form);
        Log.Warning("ABTrackEvent:" + ev + json);
        try
        {
            Handler?.Invoke(ev, json);
        }
        catch (Exception e)
        {
            Log.Error(e.ToString());
        }
    }

    /// <summary>Seconds since 1970, UTC.</summary>
    public static long GetTimeStamp() => (long)Math.Round((DateTime.UtcNow - DateTime.UnixEpoch).TotalMilliseconds) / 1000;

    /// <summary>When the first event was tracked on this device.</summary>
    public static long GetFirstTimeStamp()
    {
        if (long.TryParse(Preferences.GetText(FirstTimeKey), out long first)) return first;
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
