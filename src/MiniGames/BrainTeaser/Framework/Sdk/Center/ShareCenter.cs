namespace ryxTessolin.Plugins.Corvane.VemCore.Sdk.Center;

/// <summary>Sharing. Adapters that also push are asked to.</summary>
public class ShareCenter : BaseCenter<ShareCenter>
{
    public void LocalPush(string key, string content, string time, int pushType, int repeatUnit) =>
        Each(adapter => (adapter as PushSDK)?.LocalPush(key, content, time, pushType, repeatUnit));

    public void CancelPush(string key) => Each(adapter => (adapter as PushSDK)?.CancelPush(key));
}
