using Ostra.Base;

namespace Zorvo;

/// <summary>The publisher's services on a desktop, where there are none: answered from this machine, reported to nobody.</summary>
public class ZorvoSDK_Android : IZorvoSDK
{
    /// <summary>The preference that holds the answer to the question for consent: 0 while it is open, then 1.</summary>
    public const string ConsentKey = "privacy_consent";
    const string DeviceKey = "device_uuid";

    /// <summary>Update servers that a developer chose for this run, in place of those that the content names.</summary>
    public static string[] UpdateAddresses = [];

    public bool GetIsAgreePri() => Preferences.GetInt(ConsentKey, 1) != 0;

    public void GetExtParams(Action<string> callback)
    {
        if (UpdateAddresses.Length == 0)
        {
            callback("not support");
            return;
        }
        string update = Json.Write(new Dictionary<string, object?>
        {
            ["update_url"] = UpdateAddresses[0],
            ["update_urls"] = UpdateAddresses,
        }, JsonModule.Compact);
        callback(Json.Write(new Dictionary<string, object?>
        {
            ["extConfig"] = new[] { new Dictionary<string, object?> { ["Key"] = "update", ["Value"] = update } },
        }, JsonModule.Compact));
    }

    public void StartEvent(string action, string msg) => Log.Warning($"startEvent: {action} {msg}");

    public void TrackEvent(string eventName, string properties)
    {
    }

    public void SetSuperProperties(string json)
    {
    }

    public void ChannelSDKReport(string name)
    {
    }

    public void TrackUpdateBegin() => Log.Warning("overseas 不支持");
    public void TrackUpdateEnd() => Log.Warning("overseas 不支持");
    public void TrackUpdateError(string error) => Log.Warning("overseas 不支持");

    /// <summary>The same for as long as the player's folder lives.</summary>
    public string GetUUID()
    {
        if (!Preferences.Has(DeviceKey)) Preferences.SetText(DeviceKey, Guid.NewGuid().ToString("N"));
        return Preferences.GetText(DeviceKey);
    }

    public string GetImeiMD5() => "";
    public string GetInstallId() => "";
    public string GetSourceId() => "";
}
