/*
 * Turns the updater's static events into text, a bar, dialogs and tracking calls. OnCreated reads
 * the channel config, then subscribes; OnDestroyed takes the same handlers off again. SetReboot
 * and SetVersion only store values, which later status and progress texts pick up. Completion
 * swaps the info text for the tips and loads the Game scene, while an error ends in a dialog or a
 * text and is then reported. Any widget may be missing from the scene, so each is checked for null
 * before use.
 */
using System.Globalization;
using Ostra.Base;
using Ostra.Script;
using Scripting.Replacement;
using Zorvo;

namespace Ostra.HotUpdate;

/// <summary>
/// Shows the start-up update: where it stands, how much has come and how fast, what went wrong. It only hears the events of
/// <see cref="AssetsUpdator"/>, and opens the game when that has come to its end. Its widgets are the scene's.
/// </summary>
[Replaceable(false)]
public class GameUpdateUI : Component
{
    const string GameScene = "Game";

    public Slider? progressBar;
    public LayoutRect? progressBg, TipsProgressBg, startUpCanvas;
    public Text? info, tips;
    public SceneObject? reinstallMsgBox, forceUpdateAppStore;
    public Button? btnDownload;
    public RawImage? rawImage;

    /// <summary>
    /// Stays empty if the config asset is missing; ChannelId is then 0 and IsDomestic false.
    /// </summary>
    Dictionary<string, object?> gameConfig = [];
    string newestVersion = "1.0.1";
    /// <summary>
    /// startUpdate goes to true at the first progress call and is not reset, so the begin events go
    /// out once per component.
    /// </summary>
    bool needRebootApp, startUpdate;
    /// <summary>
    /// Clock time and byte count of the previous byte report, from which the next one works out the
    /// speed.
    /// </summary>
    float lastTime;
    int lastBytes;

    /// <summary>
    /// A missing key formats as an empty string, which does not parse and so gives 0 instead of an
    /// exception.
    /// </summary>
    int ChannelId => int.TryParse($"{gameConfig.GetValueOrDefault("CHANNEL_ID")}", out int id) ? id : 0;
    bool IsDomestic => bool.TryParse($"{gameConfig.GetValueOrDefault("ZorvoSDK_DOMESTIC")}", out bool domestic) && domestic;

    protected override void OnCreated()
    {
        Log.Warning($"cost time,app start:{Clock.RealTime}");
        // Has to come before the rawImage check below, because ChannelId looks into gameConfig
        // each time it is read.
        if (Resources.Load<TextAsset>("game_config") is { Alive: true } file) gameConfig = AssetLoadCfg.ChannelCfg.Read(file.Text);
        RegisterEvent();
        Show(reinstallMsgBox, false);
        Show(forceUpdateAppStore, false);
        if (tips != null) tips.SceneObject.Active = false;
        if (btnDownload != null) btnDownload.OnClick.Add(downloadNewVersion);
        if (rawImage != null && ChannelId is 1001002 or 1001003) rawImage.Enabled = true;
    }

    protected override void OnStart()
    {
        ModifyTabletBg();
        InitProgressUI(false);
    }

    protected override void OnDestroyed() => UnregisterEvent();

    void RegisterEvent()
    {
        AssetsUpdator.OnCompleted += OnUpdateComplete;
        AssetsUpdator.OnError += OnUpdateError;
        AssetsUpdator.OnProgress += OnUpdateProgress;
        AssetsUpdator.OnStatusChanged += OnUpdatorStatusChanged;
        AssetsUpdator.IsUpdateDll += SetReboot;
        AssetsUpdator.StartDownloadApk += SetVersion;
        AssetsUpdator.OnDownload += OnDownloadApkProgress;
    }

    /// <summary>
    /// The events are static: a handler left on would keep this component reachable and be called
    /// after its end. Each line of RegisterEvent needs its partner here.
    /// </summary>
    void UnregisterEvent()
    {
        AssetsUpdator.OnCompleted -= OnUpdateComplete;
        AssetsUpdator.OnError -= OnUpdateError;
        AssetsUpdator.OnProgress -= OnUpdateProgress;
        AssetsUpdator.OnStatusChanged -= OnUpdatorStatusChanged;
        AssetsUpdator.IsUpdateDll -= SetReboot;
        AssetsUpdator.StartDownloadApk -= SetVersion;
        AssetsUpdator.OnDownload -= OnDownloadApkProgress;
    }

    void SetReboot(bool needed) => needRebootApp = needed;
    void SetVersion(string version) => newestVersion = version;

    // ---- how it goes ----

    /// <summary>The bars take nearly the whole width; the second one stands with the tips.</summary>
    void InitProgressUI(bool isInitTipsUI)
    {
        // All four are needed together; if one is missing, no size is set and neither bar is
        // switched on.
        if (startUpCanvas == null || progressBg == null || TipsProgressBg == null || progressBar == null) return;
        float width = startUpCanvas.Size.X;
        // The sizes are shares of a 720 wide layout: a canvas of 720 gives 704 for the background
        // and 685 for the bar in it. The float width comes first in the product, so 704 / 720 is
        // not an integer division.
        progressBg.SetSize(0, width * 704 / 720);
        // Copied only after progressBg has its new width, so that both backgrounds match.
        TipsProgressBg.Size = progressBg.Size;
        progressBar.Layout.SetSize(0, width * 685 / 720);
        (isInitTipsUI ? TipsProgressBg : progressBg).SceneObject.Active = true;
    }

    void OnUpdatorStatusChanged(AssetsUpdator.Status status)
    {
        string? key = status switch
        {
            AssetsUpdator.Status.LoadingLocalVersionInfo => "load_local_version",
            AssetsUpdator.Status.RequestingRemoteVersionInfo => "req_remote_ver",
            AssetsUpdator.Status.RequestingPatchInfo => "req_patch_info",
            AssetsUpdator.Status.WaitingForExtraction => "wait_extraction",
            AssetsUpdator.Status.UpdateServerInfo => "update_server_info",
            _ => null,
        };
        // A status without a text of its own leaves the last text standing.
        if (key == null) return;
        // The or joins the two patterns, not the whole conditions, so needRebootApp is required
        // for both statuses.
        bool reboot = needRebootApp && status is AssetsUpdator.Status.RequestingPatchInfo or AssetsUpdator.Status.WaitingForExtraction;
        SetInfo(I18NManager.GetText(key) + (reboot ? I18NManager.GetText("will_reboot") : ""));
    }

    void OnUpdateProgress(int current, int total)
    {
        float part = SetBar(current, total);
        string version = newestVersion;
        // A total of exactly 100 means that current is a percentage; any other total is taken as a
        // byte count and gets size and speed added.
        if (total != 100) // bytes
        {
            float now = Clock.RealTime, seconds = now - lastTime;
            // Bytes since the last report over the seconds since then: 2097152 bytes in 2 s give
            // 1024 KB/s. Max holds the speed at 0 when the count starts again from a lower value,
            // and two reports at the same clock time give 0 instead of a division by zero.
            float speed = seconds > 0 ? Math.Max(0, current - lastBytes) / seconds / 1024 : 0;
            (lastTime, lastBytes) = (now, current);
            version += string.Format(CultureInfo.InvariantCulture, "({0:F2}M {1:F1}KB/s)", (float)(total / 1048576), speed);
        }
        SetInfo(Fill("download_patch", version, part * 100) + (needRebootApp ? "\n" + I18NManager.GetText("will_reboot") : ""));

        if (!startUpdate)
        {
            startUpdate = true;
            ZorvoSDK.Instance.StartEvent("updateBegin", "ver=" + Stamp());
            if (IsDomestic) ZorvoSDK.Instance.TrackUpdateBegin();
            ReportUpdateEvent("update_begin");
        }
        // Reached by each call whose current equals its total; unlike the begin events, the end
        // events have no flag to hold them to one.
        if (current != total) return;
        ZorvoSDK.Instance.StartEvent("updateEnd", $"ver={Stamp()}update = 100%");
        ReportUpdateEvent("update_end");
        if (IsDomestic) ZorvoSDK.Instance.TrackUpdateEnd();
    }

    /// <summary>
    /// Uses the same bar and text as the patch download, with the version that SetVersion stored
    /// last.
    /// </summary>
    void OnDownloadApkProgress(int current, int total) => SetInfo(Fill("download_apk", newestVersion, SetBar(current, total) * 100));

    void OnUpdateComplete()
    {
        InitProgressUI(true);
        if (tips != null)
        {
            // The tips stay hidden while s_IsReviewing is set, but their text is filled in all the
            // same.
            tips.SceneObject.Active = !AssetsUpdator.s_IsReviewing;
            tips.text = I18NManager.GetText("load_configuration");
            SetInfo(""); // it stands in the same place
        }
        // Stands outside the check for tips, so the game opens even in a scene without them.
        World.Current.Scenes.Load(GameScene);
    }

    // ---- what goes wrong ----

    void OnUpdateError(AssetsUpdator.ErrCode code, string message)
    {
        // Two codes open a dialog and leave the info text alone; the rest show a translated text.
        // All of them go on to the reports below the switch.
        switch (code)
        {
            case AssetsUpdator.ErrCode.EShowAppStoreUI:
                Show(forceUpdateAppStore, true);
                // The skip button is touched only if the config names skip_install_version and the
                // button exists; otherwise it keeps the state the scene gave it.
                if (AssetsUpdator.UpdateConfig?.GetValueOrDefault("skip_install_version") is { } least
                    && forceUpdateAppStore != null && forceUpdateAppStore.Transform.Find("btns/skip") is { Alive: true } skip)
                    skip.SceneObject.Active = AssetsUpdator.IsHigher(Common.BuildSettings.ProgramVersion, $"{least}");
                Log.Warning($"The force version has expired : {code} - {message}");
                break;
            case AssetsUpdator.ErrCode.EReinstall:
                Show(reinstallMsgBox, true);
                Log.Warning($"The version has expired : {code} - {message}");
                break;
            default:
                // Replace, unlike string.Format, does not throw on other braces in the translated
                // text.
                string text = I18NManager.GetText("update_error").Replace("{0}", I18NManager.GetText($"{code}"));
                SetInfo(text);
                Log.Error($"OnUpdateError {code} - {message}");
                AttributionLoginFailed(code, text);
                break;
        }
        ZorvoSDK.Instance.StartEvent("updateError", $"error={code}");
        ReportUpdateEvent("update_error");
        if (IsDomestic) ZorvoSDK.Instance.TrackUpdateError($"OnUpdateError {code} - {message}");
    }

    /// <summary>
    /// Sends the update-failed event; despite the name no login is involved. The key is the code's
    /// name without its first letter, as EReinstall would become Reinstall, and the value is the
    /// text shown to the player.
    /// </summary>
    static void AttributionLoginFailed(AssetsUpdator.ErrCode code, string msg) =>
        ZorvoSDK.Instance.TrackEvent(Common.BuildSettings.UpdateFailedEvent,
            Json.Write(new Dictionary<string, object?> { [$"{code}"[1..]] = msg }, JsonModule.Compact));

    /// <summary>
    /// Every update event carries the same identifiers; only its name differs. A channel that
    /// cannot be read is sent as pid 0.
    /// </summary>
    void ReportUpdateEvent(string eventName)
    {
        IZorvoSDK sdk = ZorvoSDK.Instance;
        ZorvoSDK.Instance.TrackEvent(eventName, Json.Write(new Dictionary<string, object?>
        {
            ["pid"] = ChannelId,
            ["uuid"] = sdk.GetUUID(),
            ["imei_idfa"] = sdk.GetImeiMD5(),
            ["installId"] = sdk.GetInstallId(),
            ["sourceId"] = sdk.GetSourceId(),
        }, JsonModule.Compact));
    }

    /// <summary>Opens the page of the newest program in the browser.</summary>
    public void downloadNewVersion()
    {
        // A missing VERSION_TYPE formats as an empty string and so counts like "0".
        string key = $"{gameConfig.GetValueOrDefault("VERSION_TYPE")}" is "" or "0" ? "downdload_url_china" : "downdload_url";
        // A null config, a missing key and an empty value all end as an empty string, so one
        // length check sends them to the error log.
        if ($"{AssetsUpdator.UpdateConfig?.GetValueOrDefault(key)}" is { Length: > 0 } page) Device.OpenPage(page);
        else Log.Error("解析update.json失败");
    }

    // ---- small things ----

    float SetBar(int current, int total)
    {
        // A total of 0 or less gives 0, which avoids dividing by zero. The fraction is returned
        // even without a bar, since callers multiply it by 100 for the text.
        float part = total > 0 ? (float)current / total : 0;
        if (progressBar != null) progressBar.Value = part;
        return part;
    }

    void SetInfo(string text)
    {
        if (info != null) info.text = text;
    }

    static string Fill(string key, string version, float percent)
    {
        string text = I18NManager.GetText(key);
        // The format comes from the translations, and a malformed placeholder throws; the player
        // then sees the raw text and the update goes on.
        try
        {
            return string.Format(CultureInfo.InvariantCulture, text, version, percent);
        }
        catch (FormatException)
        {
            return text;
        }
    }

    static void Show(SceneObject? part, bool show)
    {
        if (part != null) part.Active = show;
    }

    static string Stamp() => DateTime.Now.ToString("yyyy-MM-dd.HH-mm-ss-ff", CultureInfo.InvariantCulture);

    /// <summary>Screens that are wider than a phone's have a background of their own.</summary>
    static void ModifyTabletBg()
    {
        SceneObject? model = SceneObject.Find("StartupCanvas/Bg/Model/UILoginBg");
        // A 9:16 phone has 0.5625 and keeps the normal background; a 3:4 tablet has 0.75 and goes
        // on. The cast keeps the division from being done in integers.
        if (model == null || (float)Screen.Width / Screen.Height <= 0.57f) return;
        if (model.Transform.Find("imgLoginBgTablet") is not { Alive: true } wide)
        {
            Log.Info("Tablet, can not find imgLoginBgTablet");
            return;
        }
        // The narrow picture is hidden only once the wide one has been found and shown, so the
        // screen is not left without a background.
        wide.SceneObject.Active = true;
        if (model.Transform.Find("imgLoginBg") is { Alive: true } narrow) narrow.SceneObject.Active = false;
    }
}
