/// <summary>What the crash reporter is started with, for each channel of the game.</summary>
[Authored]
public class CrashReportCfg
{
    [Authored]
    public class CrashReportChannelCfg
    {
        /// <summary>The channel's package.</summary>
        public string channelTag = "";
        public string appID = "", appKey = "", debugAppID = "", debugAppKey = "";
        /// <summary>11 for Android, 8 for iOS.</summary>
        public int platform;
    }

    public List<CrashReportChannelCfg> channelCfgLst = [];

    /// <summary>A channel that isn't there is an error of the content, and none.</summary>
    public CrashReportChannelCfg? GetCrashReportChannelCfg(string channelTag)
    {
        CrashReportChannelCfg? found = channelCfgLst.Find(channel => channel.channelTag == channelTag);
        if (channelCfgLst.Count == 0) Log.Error("未配置 CrashReport 渠道数据");
        else if (found == null) Log.Error("CrashReportCfg channelTag 配置错误:" + channelTag);
        return found;
    }
}

public class CrashReportChannelAsset : DataAsset
{
    public CrashReportCfg crashReportCfg = new();
}
