namespace ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;

/// <summary>Messages that the device shows later.</summary>
public class PushCenter : BaseCenter<PushCenter>
{
    public void LocalPush(string key, string content, string time, int pushType, int repeatUnit) =>
        Each(adapter => (adapter as PushSDK)?.LocalPush(key, content, time, pushType, repeatUnit));

    public void CancelPush(string key) => Each(adapter => (adapter as PushSDK)?.CancelPush(key));
}
