/*
 * Leads one process from its first frame to the point where the game may load. OnCreated starts a
 * wait for consent, after which Begin applies game_config and, for the first instance alone,
 * starts InitStart. That loops over Load until UpdateConfig is set and hands over to UpdateRes,
 * which picks the local review, the store review or the ordinary update. A path that succeeds ends
 * in OnUpdateCompleted, which raises OnCompleted and then sets the ready flag. Configuration,
 * flags and callbacks are static and outlive an instance, so a later one takes them over in GoOn.
 */
using System.Collections;
using System.Globalization;
using AssetLoadCfg;
using Ostra.Base;
using Ostra.Common;
using Ostra.Script;
using Zorvo;

/// <summary>
/// The road from the program's first frame to the game: consent, the configuration that came with the program and the newest one of
/// the servers, the lists of files, the program's own newest version. It draws nothing; screens hear its events. A process goes it
/// once. Bundles are fetched later, when the game asks for them.
/// <para>The other files of this class: version files, file lists, the program itself, the server list, patch archives.</para>
/// </summary>
public partial class AssetsUpdator : Component
{
    public enum ErrCode
    {
        ELoadStreamAssetsVersion, ERequestRemoteAssetVersion, ERequestPatchList, EDownloadPatch, EReinstall, EUpdateServerInfo,
        EShowAppStoreUI,
    }

    public enum Status
    {
        None, LoadingLocalVersionInfo, RequestingRemoteVersionInfo, RequestingPatchInfo, DownloadingPatch, WaitingForExtraction,
        UpdateServerInfo,
    }

    public delegate void UpdateProgress(int current, int total);
    public delegate void ErrorCallback(ErrCode code, string message);
    public delegate void UpdateCompleteCallback();
    public delegate void StatusChangedCallback(Status curr);

    public const int TRUNK_SIZE = 2048, DOWNLOAD_RETRY_TIMES = 3, MaxTry = 20, _6M = 6 * 1048576;
    public const float DOWNLOAD_RETRY_INTERVAL = 3;
    const float RestartInterval = 2;
    /// <summary>
    /// Counted in characters of the text, not in bytes: 4 &lt;&lt; 20 is 4,194,304.
    /// </summary>
    const int LongestConfiguration = 4 << 20;
    const float Patience = 5; // seconds until the player is told that a server is silent
    const string TimeFormat = "yyyy-MM-dd.HH-mm-ss-ff";

    public static Action? onSetReviewFinish, onSetReviewFinishNative;
    public static UpdateProgress? OnProgress, OnDownload;

    /// <summary>Gets the version of what is about to be downloaded.</summary>
    public static Action<string>? StartDownloadApk;

    /// <summary>A patch comes that needs a restart.</summary>
    public static Action<bool>? IsUpdateDll;
    public static ErrorCallback? OnError;
    public static UpdateCompleteCallback? OnCompleted;
    public static StatusChangedCallback? OnStatusChanged;
    public static Action<string>? OnUpdateDriverNodeUrl;
    public static Action? OnInitDynamicUrl; // for scripts

    /// <summary>The servers' configuration, once it is accepted.</summary>
    public static Dictionary<string, object?>? UpdateConfig;

    /// <summary>What the program came with, and what the publisher changed of it.</summary>
    public static Dictionary<string, object?>? ApkUpdateConfig;
    public static Dictionary<string, object?>? ExtParams;
    public static Dictionary<string, object?> local_config = [];

    /// <summary>This program is the one that a store reviews.</summary>
    public static bool s_IsReviewing;
    /// <summary>
    /// Tells an undecided s_IsReviewing from one decided as false. SetReview sets it before it
    /// calls the listeners, so code that comes too late for the event can look here.
    /// </summary>
    public static bool isSetReview;

    /// <summary>Nobody in this process has gone the road yet.</summary>
    public static bool first = true;
    public static bool enableLuaApk, isAgreePri, isGarbleUpdateJson, isGarblePackageJson;
    public static string PACKAGE_JSON = "package.json";
    public static List<SystemLanguage> CN_LANGS =
        [SystemLanguage.Chinese, SystemLanguage.ChineseSimplified, SystemLanguage.ChineseTraditional];

    /// <summary>
    /// Shared by the whole process: creating or destroying an instance takes readiness back, and
    /// OnUpdateCompleted grants it.
    /// </summary>
    static bool ms_IsReady;
    static Status currStatus;

    public string ChannelStr = "0";
    public float startTime, loopTimes;
    string basePath = ""; // of what was saved, ending in a slash
    MirrorHttp? fetch; // goes on until it is told to end

    public static bool IsReady => ms_IsReady;

    public static Status CurrStatus
    {
        get => currStatus;
        // Listeners are called on each assignment, even when the value stays the same, and already
        // read the new value.
        set
        {
            currStatus = value;
            OnStatusChanged?.Invoke(value);
        }
    }

    public static int URL_LENGTH
    {
        get => AssetBundleManager.URL_LENGTH;
        set => AssetBundleManager.URL_LENGTH = value;
    }

    public static int GetTimeout(int i) => AssetBundleManager.GetTimeout(i);
    public static void RaiseError(ErrCode code, string message) => OnError?.Invoke(code, message);
    public static void StartEvent(string action, string msg) => ZorvoSDK.Instance.StartEvent(action, msg);
    public static void TrackEvent(string ev, Dictionary<string, object?>? dic, JsonModule jsonModule) =>
        AssetBundleManager.TrackEvent(ev, dic, jsonModule);
    public static void TrackEventHandler(string eventName, string properties) => ZorvoSDK.Instance.TrackEvent(eventName, properties);
    public static void RegisterDriverNodeUpdateCb(Action<string> callback) => OnUpdateDriverNodeUrl += callback;
    public static void RegisterInitDynamicUrlCb(Action callback) => OnInitDynamicUrl += callback;
    public static bool isCn() => CN_LANGS.Contains(Device.Language);

    public static void Log(object? message) => LogHelpBase.LogMessage(message);
    public static void LogWarning(object? message) => LogHelpBase.LogMessage(message);
    /// <summary>
    /// The text is a format string even without arguments, so literal braces in it must be doubled.
    /// </summary>
    public static void LogFormat(string text, params object?[] args) => LogHelpBase.LogMessage(string.Format(text, args));
    public static void LogWarningFormat(string text, params object?[] args) => LogHelpBase.LogMessage(string.Format(text, args));
    public static void LogError(object? message) => LogHelpBase.LogError(message);
    public static void LogErrorFormat(string text, params object?[] args) => LogHelpBase.LogErrorFormat(text, args);

    // ---- the beginning ----

    protected override void OnCreated()
    {
        ms_IsReady = false;
        _ = ReleaseGuard.Game; // begins to read
        // The stored name replaces the plain one in a static field. The flag passed along keeps a
        // later instance from converting a converted name again.
        AssetBundleManager.UPDATE_CONFIG = StoredName(AssetBundleManager.UPDATE_CONFIG, ref isGarbleUpdateJson);
        // Also catches a name that differs from the plain one though StoredName left it alone, for
        // instance because ABPathKey had no instance.
        isGarbleUpdateJson |= AssetBundleManager.UPDATE_CONFIG != AssetBundleManager.PlainConfig;
        PACKAGE_JSON = StoredName(PACKAGE_JSON, ref isGarblePackageJson);
        LoadChannelCfg.LoadConfig(null);
        // Must come before the consent routine: a later instance needs paths and lists at once,
        // and Begin will not start the road for it.
        if (!first) GoOn();
        StartRoutine(WaitForConsent());

        static string StoredName(string name, ref bool garbled)
        {
            // Without a key the name stays as it is and the flag stays false, so another call can
            // still convert it.
            if (ABPathKey.Instance == null || garbled) return name;
            string stored = IsGarble(name);
            garbled = stored != name;
            return stored;
        }
    }

    /// <summary>One that a script makes after the start knows what the start has found out.</summary>
    void GoOn()
    {
        // File functions need a plain path, so the scheme is cut off; AssetsSync gets the same
        // folder.
        basePath = AssetsSync.Instance.m_BaseDownloadingPath = BaseLoader.GetBasePersistentUrl().Replace("file://", "");
        (hashRemote, hashStreamingAssets) = (AssetBundleManager.hashRemote, AssetBundleManager.hashStreamingAssets);
        // Takes the list that AssetBundleManager holds, or else parses the saved files.txt and
        // leaves the result there for others. An unparsable file gives an empty list, not null.
        hashPersistent = AssetBundleManager.hashPersistent ??=
            hashCheck.Parse(ReadLocalFile(basePath + "files.txt"), "", "") ?? new() { list = [] };
        assetsUpdateInfo = ApkUpdateConfig ?? [];
        // The higher of the built-in and the saved version counts. With 120 built in and 135 saved
        // it is 135; with nothing saved, that side is -1 and 120 remains.
        assetsVersion = Math.Max(NumberOf(assetsUpdateInfo, "version"), NumberOf(ReadLocalUpdateInfo(basePath) ?? [], "version"));
    }

    IEnumerator WaitForConsent()
    {
        while (!ZorvoSDK.Instance.GetIsAgreePri()) yield return null;
        // Consent is asked for once per frame, and nothing in Begin runs before it is given.
        isAgreePri = true;
        Begin();
    }

    void Begin()
    {
        StartRoutine(loadStreamingAssetsBg());
        // A missing or unreadable game_config is only logged; the road goes on with the values the
        // fields already have.
        if (Resources.Load<TextAsset>("game_config") is { Alive: true } file && ReadTable(file.Text) is { } config)
        {
            // An absent or empty CHANNEL_ID keeps the default "0".
            ChannelStr = TextOf(config, "CHANNEL_ID") ?? ChannelStr;
            enableLuaApk = IsOn(config, "ENABLE_LUA_APK");
            AssetBundleManager.s_IsEnableHttpsocket2Rewww = IsOn(config, "ENABLE_HTTPSOCKET_2_REWWW");
            if (IsOn(config, "ENABLE_LOGCAT_CATCH")) InitLogCat();
        }
        else LogError("game_config can't be read");
        if (!first) return; // another screen of the same kind: the road was gone
        // Cleared before InitStart runs, since that routine spans many frames and another instance
        // reaching Begin meanwhile must not start a second one.
        first = false;
        StartRoutine(InitStart());
    }

    /// <summary>The log file also gets what the system says about this process.</summary>
    void InitLogCat()
    {
        LogcatManager logcat = LogcatManager.Instance;
        if (!logcat.isEnable) return;
        // Removing the static handler before adding it keeps it subscribed once, however often
        // this runs; otherwise each line would be logged several times.
        logcat.logMessageReceivedThreaded -= LogCallback;
        logcat.logMessageReceivedThreaded += LogCallback;
        logcat.Start();
        logcat.AddPattern($"{System.Environment.ProcessId}");
    }

    public static void LogCallback(string info) => LogDebug.Instance.HandleLog(info, "", LogLevel.Info);

    /// <summary>A picture beside the content takes the place of the one in the scene.</summary>
    IEnumerator loadStreamingAssetsBg()
    {
        string path = BaseLoader.GetStreamAssetRelativePath() + "/updatehero1.png";
        // Without the file the scene keeps its own picture, as it does below when the image object
        // or a usable texture is missing.
        if (!GameFiles.Exists(path)) yield break;
        using WWW request = new("file://" + path, WWW.TIME_OUT);
        yield return request;
        SceneObject? place = SceneObject.Find("StartupCanvas/Bg/Model/UILoginBg/imgLoginBg");
        RawImage? image = place != null ? place.Get<RawImage>() : null;
        if (image == null || request.texture is not { Alive: true } picture) yield break;
        image.Texture = picture;
        image.Enabled = true;
    }

    IEnumerator InitStart()
    {
        Log("AssetsUpdator Start");
        // Unsubscribing first guards against a doubled handler, which would report each event
        // twice.
        AssetBundleManager.trackEvent -= TrackEventHandler;
        AssetBundleManager.trackEvent += TrackEventHandler;
        AssetLoader.trackEvent -= TrackEventHandler;
        AssetLoader.trackEvent += TrackEventHandler;
        startTime = Clock.RealTime;
        loopTimes = 0;
        TrackEvent("asset_updator_start", new()
        {
            ["system_memory_size"] = Device.Profile.MemoryMegabytes,
            ["last_role_id"] = (double)Preferences.GetFloat("last_role_id", -1),
        }, JsonModule.Compact);
        StartEvent("updateBegin", "ver=" + Stamp());
        ZorvoSDK.Instance.ChannelSDKReport("page_game_start");
        // With two dollar signs only doubled braces insert a value, so single ones stay as JSON:
        // 4096 gives {"system_memory_size":4096}.
        ZorvoSDK.Instance.SetSuperProperties($$"""{"system_memory_size":{{Device.Profile.MemoryMegabytes}}}""");

        // Runs beside the steps below until the ready flag is set.
        StartRoutine(CheckUpdateFileTxt());
        while (UpdateConfig == null)
        {
            yield return Load();
            // Counts successful rounds too: a configuration that arrives in the third round is
            // reported as loop_times 3.
            loopTimes++;
            if (UpdateConfig != null) break;
            yield return Wait.RealSeconds(RestartInterval);
            // Reached only after a failed round, so the next Load starts with the next DNS choice.
            AssetBundleManager.NEXT_DNS();
        }
        yield return UpdateRes();
    }

    IEnumerator CheckUpdateFileTxt()
    {
        while (!ms_IsReady)
        {
            // Reads the field anew each frame, so a list that replaces hashPersistent is picked
            // up. OnUpdateCompleted makes the last call itself before it ends this loop.
            AssetsSync.Instance.UpdateFileTxt(hashPersistent, wait: false);
            yield return null;
        }
    }

    // ---- with the configuration ----

    public IEnumerator UpdateRes()
    {
        Log("UpdateRes");
        if (AssetBundleManager.s_IsLocalReviewing) // no server
        {
            SetReview(false);
            yield return OnUpdateCompleted();
            yield break;
        }

        // Review mode needs the same number on both sides: 45 and 45 is a review, 45 and 46 is
        // not. A number missing at the server reads as -1 and is ruled out first, or it would
        // match one missing in the program.
        long reviewed = NumberOf(UpdateConfig!, "reviewing_version");
        if (reviewed == -1 || reviewed != NumberOf(assetsUpdateInfo, "reviewing_version"))
        {
            SetReview(false);
            yield return PrepareHashCheck(TextOf(UpdateConfig!, "files_url"));
            Log("Updator:PrepareHashCheck");
            yield return UpdateApk(UpdateConfig!, basePath);
            // When the program itself is to be installed, completion is not announced and IsReady
            // stays false.
            if (!shouldInstallApk) yield return OnUpdateCompleted();
            yield break;
        }

        Log("***REVIEWING APP***");
        SetReview(true);
        ReleaseGuard.Game.Keep();
        // A review skips file lists and program update and needs only valid server info. A missing
        // address and invalid info both end in the error below, without OnCompleted.
        if (TextOf(UpdateConfig!, "reviewing_server_info_url") is { } url)
        {
            // Scrambled texts lie under another extension: info.json is asked for as info.data.
            yield return UpdateServerInfo(Scrambled ? url.Replace(".json", ".data") : url);
            if (ServerInfo.Instance.IsValid())
            {
                Log("update remote version res complete");
                yield return OnUpdateCompleted();
                yield break;
            }
        }
        RaiseError(ErrCode.EUpdateServerInfo, "Failed to update server info");
    }

    public IEnumerator OnUpdateCompleted()
    {
        Log("OnUpdateCompleted:");
        AssetsSync.Instance.UpdateFileTxt(hashPersistent, wait: false);
        TrackEvent("asset_updator_end", new()
        {
            ["consume"] = (Clock.RealTime - startTime).ToString(CultureInfo.InvariantCulture),
            ["loop_times"] = loopTimes.ToString(CultureInfo.InvariantCulture),
        }, JsonModule.Indented);
        StartEvent("updateEnd", "ver=" + Stamp());
        // Listeners run while IsReady is still false; the flag follows once they have returned.
        OnCompleted?.Invoke();
        Log("Updator:CompleteCallback");
        ms_IsReady = true;
        yield return null;
    }

    static void SetReview(bool reviewing)
    {
        // Both flags are set before the callbacks, so listeners find the final state.
        s_IsReviewing = AssetBundleManager.s_IsReviewing = reviewing;
        isSetReview = true;
        onSetReviewFinish?.Invoke();
        onSetReviewFinishNative?.Invoke();
    }

    protected override void OnDestroyed()
    {
        ms_IsReady = false;
        // The fetch does not end with this component by itself. The field is set only while
        // WaitForAnswer is running.
        if (fetch != null) fetch.finish = true;
        StopUnpacking();
    }

    // ---- small things ----

    static string Stamp() => DateTime.Now.ToString(TimeFormat, CultureInfo.InvariantCulture);

    /// <summary>The servers' texts are scrambled.</summary>
    static bool Scrambled => Config.IsTrue("p_encryptUpdateAndServerInfo", false);

    /// <summary>What servers tell may be no version.</summary>
    internal static bool IsHigher(string left, string right)
    {
        try { return Ostra.Script.Utility.VersionIsHigher(left, right); }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            // Text that is no version counts as not higher, so a malformed answer never looks like
            // an update.
            LogError($"'{left}' and '{right}' can't be compared as versions");
            return false;
        }
    }

    /// <summary>
    /// Missing, null and empty values all become null, so callers can fall back with ??.
    /// </summary>
    static string? TextOf(Dictionary<string, object?> table, string key) =>
        Convert.ToString(table.GetValueOrDefault(key), CultureInfo.InvariantCulture) is { Length: > 0 } text ? text : null;
    /// <summary>
    /// Only a value held as a long counts; a missing key, a fraction or the text "12" gives -1.
    /// </summary>
    static long NumberOf(Dictionary<string, object?> table, string key) => table.GetValueOrDefault(key) is long number ? number : -1;
    /// <summary>
    /// Accepts true as a boolean or as text in any case; "1" is off.
    /// </summary>
    static bool IsOn(Dictionary<string, object?> table, string key) => bool.TryParse(TextOf(table, key), out bool on) && on;
    /// <summary>
    /// Null means that there is no list, which differs from an empty one; a null entry becomes an
    /// empty string.
    /// </summary>
    static string[]? TextsOf(Dictionary<string, object?> table, string key) =>
        table.GetValueOrDefault(key) is List<object?> list ? [.. list.Select(static item => $"{item}")] : null;

    static Dictionary<string, object?>? ReadTable(string? json)
    {
        try
        {
            // Thrown into the catch below, so an overlong text is logged and refused like a broken
            // one. Null passes here and returns null without a log entry.
            if (json?.Length > LongestConfiguration) throw new FormatException($"it has {json.Length} characters");
            return string.IsNullOrEmpty(json) ? null : ChannelCfg.Read(json);
        }
        catch (Exception e) when (e is FormatException or Newtonsoft.Json.JsonException or InvalidCastException)
        {
            LogError($"a configuration can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Tells the player once that a server is silent, while the fetch goes on.</summary>
    IEnumerator WaitForAnswer(MirrorHttp asked, ErrCode silence, string address, float giveUp = float.MaxValue)
    {
        // Kept in the field so that OnDestroyed can end the fetch if the component goes first.
        fetch = asked;
        asked.Start();
        float start = Clock.RealTime;
        bool told = false;
        // By default there is no time limit. With a giveUp of 3 the wait ends before the 5 seconds
        // of Patience, and the player is told nothing.
        while (!asked.finish && Clock.RealTime - start < giveUp)
        {
            if (!told && Clock.RealTime - start > Patience)
            {
                told = true;
                RaiseError(silence, $"no answer from {address}");
            }
            yield return null;
        }
        // Ends a fetch that was given up. Since finish is now true either way, callers must judge
        // success by the result.
        asked.finish = true;
        fetch = null;
    }
}
