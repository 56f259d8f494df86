/*
 * Waits for the player's consent, picks the app id for this channel and hands it to CrashReporter.
 * ChooseAppId finds the settings either in the asset or, with ENABLE_STORE, through
 * LoadChannelCfg, which answers by calling TakeChannel. Both ways end in Apply, which compares the
 * platform with the device's and lets Store overwrite the id fields. Those fields begin with the
 * build's ids, which stay in use when no fitting channel is found.
 */
using System.Collections;
using AssetLoadCfg;
using Ostra.Common;
using Zorvo;
using Zorvo.Desktop;

/// <summary>Starts the crash reporter once the player has given his consent, under the number that the channel has there.</summary>
public class CrashReportInitializerEx : Component
{
    const int iOS = 8, Android = 11, Scene = 3450;

    public string CrashReportAppIDForiOS = BuildSettings.CrashReportIdForiOS;
    public string CrashReportAppIDForAndroid = BuildSettings.CrashReportIdForAndroid;
    public CrashReportChannelAsset? crashReportChannelAsset;
    public string currentChannelTag = BuildSettings.PackageName;
    public string defaultAndroidChannelTag = BuildSettings.PackageName;
    public string defaultiOSChannelTag = BuildSettings.PackageName;
    /// <summary>
    /// Null until a channel is found; Apply then changes nothing.
    /// </summary>
    [Runtime] public CrashReportCfg.CrashReportChannelCfg? currentCrashReportCfg;

    protected override void OnStart() => StartRoutine(Run());

    /// <summary>
    /// Looks once a frame until there is consent. Note may come before Init because it only queues
    /// a line, which later reports then include. ChooseAppId has to come before Init, which takes
    /// the id that the field holds at that moment.
    /// </summary>
    IEnumerator Run()
    {
        while (!ZorvoSDK.Instance.GetIsAgreePri()) yield return null;
        Log.Info("同意协议，初始化crashReport！！");
        CrashReporter.Note(LogLevel.Info, "CrashReportInitializer Start()");
        ChooseAppId();
        CrashReporter.Init(CrashReportAppIDForAndroid);
        CrashReporter.Note(LogLevel.Info, "Init the crashReport sdk");
        ZorvoSDK.Instance.StartEvent("openSDK", "ver=CrashReport");
        CrashReporter.Note(LogLevel.Warning, "Init crashReport sdk done");
        CrashReporter.Scene = Scene;
    }

    void ChooseAppId()
    {
        currentChannelTag = GameConfig.Instance.TryGetString("CHANNEL_TAG", "");
        if (currentChannelTag == "")
        {
            currentChannelTag = defaultAndroidChannelTag;
            Log.Error("未配置 CHANNEL_TAG，使用:" + currentChannelTag);
        }
        Log.Info("channel tag:" + currentChannelTag);
        if (GameConfig.Instance.TryGetBool("ENABLE_STORE", false))
        {
            // Returns without Apply, because TakeChannel calls it when the settings are there.
            LoadChannelCfg.LoadConfig(TakeChannel);
            return;
        }
        if (crashReportChannelAsset)
            currentCrashReportCfg = crashReportChannelAsset!.crashReportCfg.GetCrashReportChannelCfg(currentChannelTag);
        Apply();
    }

    /// <summary>The channel's own settings go over what is there. They may come after the reporter was started.</summary>
    void TakeChannel(ChannelCfg config)
    {
        if (config.TryGetValue("crashReport", out Dictionary<string, object?>? section) && section != null)
        {
            // The channel is an object, so writing through it and the refs below changes
            // currentCrashReportCfg itself. A new one starts with platform 0 and empty texts.
            CrashReportCfg.CrashReportChannelCfg channel = currentCrashReportCfg ??= new();
            Take("channelTag", ref channel.channelTag);
            Take("appID", ref channel.appID);
            Take("appKey", ref channel.appKey);
            Take("debugAppID", ref channel.debugAppID);
            Take("debugAppKey", ref channel.debugAppKey);
            // Only a long is taken; a number held as text or as a double leaves the platform as it
            // was.
            if (section.GetValueOrDefault("platform") is long platform) channel.platform = (int)platform;
            Log.Info("crashReportData Success! channel: " + channel.channelTag);
        }
        else Log.Error("crashReportData Error!");
        Apply();

        // A missing or null entry keeps the field. Other values become text, so the number 123 is
        // stored as "123".
        void Take(string key, ref string field)
        {
            if (section.GetValueOrDefault(key) is { } value) field = $"{value}";
        }
    }

    void Apply()
    {
        if (currentCrashReportCfg is not { } channel) return;
        if (channel.platform != Device.Platform)
        {
            Log.Error($"选择的渠道:{channel.channelTag}与当前平台不一致:{(Device.Platform == Android ? "Android" : Device.Platform)}");
            return;
        }
        Store(channel.platform, channel.appID);
        // Comes second so that the debug id replaces the one just stored.
        if (GameConfig.Instance.TryGetBool("ENABLE_ZORVO_DEBUG_MODE", false)) Store(channel.platform, channel.debugAppID);
    }

    void Store(int platform, string id)
    {
        if (platform == iOS) CrashReportAppIDForiOS = id;
        else if (platform == Android) CrashReportAppIDForAndroid = id;
        Log.Info("CrashReport app ids updated");
    }
}
