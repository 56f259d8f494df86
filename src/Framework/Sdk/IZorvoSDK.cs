namespace Zorvo;

/// <summary>What the game asks of the publisher's services.</summary>
public interface IZorvoSDK
{
    /// <summary>False only while the player is being asked for his consent.</summary>
    bool GetIsAgreePri();

    /// <summary>Calls back at once, with settings that the publisher keeps for this player or with "not support".</summary>
    void GetExtParams(Action<string> callback);

    void StartEvent(string action, string msg);
    void TrackEvent(string eventName, string properties);
    void SetSuperProperties(string json);
    void ChannelSDKReport(string name);

    void TrackUpdateBegin();
    void TrackUpdateEnd();
    void TrackUpdateError(string error);

    string GetUUID();
    string GetImeiMD5();
    string GetInstallId();
    string GetSourceId();
}
