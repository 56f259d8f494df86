/// <summary>What the attribution service is started with, for each channel of the game.</summary>
[Authored]
public class AttributionCfg
{
    public enum LogLevel { Verbose = 1, Debug, Info, Warn, Error, Assert, Suppress }

    public enum Environment { Sandbox, Production }

    [Authored]
    public class AttributionChannelCfg
    {
        public string channelTag = "";
        /// <summary>By it the service knows the channel.</summary>
        public string appToken = "";
        public bool startManually = true;
        public bool eventBuffering;
        public bool sendInBackground = true;
        public bool launchDeferredDeeplink = true;
        public LogLevel logLevel = LogLevel.Verbose;
        public Environment environment;
    }

    public List<AttributionChannelCfg> channelCfgLst = [];

    /// <summary>A channel that isn't there is an error of the content, and none.</summary>
    public AttributionChannelCfg? GetAttributionChannelCfg(int channelTag)
    {
        if (channelTag >= 0 && channelTag < channelCfgLst.Count) return channelCfgLst[channelTag];
        Log.Error(channelCfgLst.Count == 0 ? "未配置 Attribution token" : $"AttributionCfg channelTag 配置错误:{channelTag}");
        return null;
    }
}

public class AttributionChannelAsset : DataAsset
{
    public AttributionCfg attributionCfg = new();

    public AttributionCfg.AttributionChannelCfg? GetAttributionChannelCfg(int channelTag) =>
        attributionCfg.GetAttributionChannelCfg(channelTag);
}

/// <summary>Says which channel this program is made for. Whoever starts the attribution service reads it.</summary>
public class AttributionCfgBehaviour : Component
{
    public AttributionChannelAsset? attributionChannelAsset;
    /// <summary>Its place in the asset.</summary>
    public int channelTag;

    public AttributionCfg.AttributionChannelCfg? AttributionConfig
    {
        get
        {
            if (attributionChannelAsset) return attributionChannelAsset!.GetAttributionChannelCfg(channelTag);
            Log.Error("Attribution can not find config asset");
            return null;
        }
    }
}
