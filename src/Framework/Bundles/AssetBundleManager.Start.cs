using System.Collections;
using System.Text;
using Ostra.Common;

namespace Ostra.Base;

// The start: which content is current, where it lies, and which bundle needs which. AssetLoader repeats it until there is a manifest.
public partial class AssetBundleManager
{
    const float ManifestSeconds = 10;
    internal const string PlainConfig = "update.json";

    /// <summary>For configurations that are stored under another name than "update.json".</summary>
    public static readonly string UpdateConfigEncryptKey = AlgorithmUtils.HashUtf8MD5(BuildSettings.UpdatePassphrase);

    /// <summary>The file of the update configuration. Under any other name than "update.json" it is encrypted.</summary>
    public static string UPDATE_CONFIG = BuildSettings.UpdateConfigName;

    /// <summary>The remote configuration: what was here before the start isn't fetched.</summary>
    public static string? serverUpdateJson;

    /// <summary>The list of files for the people who review a release, where the configuration has one.</summary>
    public static bool s_IsReviewing;

    /// <summary>The remote list of bundles.</summary>
    public static string? file_url;

    static string? droppedConfig; // led nowhere, but tells where the hosts are
    static SceneObject? mConfirmUI;

    /// <summary>The request for the manifest was answered, though perhaps with none.</summary>
    public static bool isManifestDone;

    public static bool HasManifest => m_AssetBundleManifest;

    /// <summary>One attempt; it has failed when there is no manifest afterwards.</summary>
    public static IEnumerator Initialize(string manifestAssetBundleName)
    {
        float start = Clock.Now;
        SceneObject? carrier = SceneObject.Find("/" + nameof(AssetBundleManager));
        if (carrier == null)
        {
            carrier = new(nameof(AssetBundleManager));
            carrier.Add<AssetBundleManager>();
        }
        carrier.KeepAcrossScenes();
        if (s_IsLocalReviewing) LogHelpBase.bPrintT = false;
        MEM_UNLOAD_SIZE = Math.Max(300, Device.Profile.MemoryMegabytes / 4);

        LogHelpBase.Instance.Log("Initialize2");
        StringBuilder logStep = new(">>1");
        ClearMGRCollection();
        Bundle.CloseAll(withAssets: false);
        if (string.IsNullOrEmpty(serverUpdateJson)) yield return FetchConfig(logStep);
        if (string.IsNullOrEmpty(serverUpdateJson))
        {
            LogHelpBase.Instance.Log("ABM:serverUpdateJson == null");
            yield break;
        }

        if (ParseConfig(serverUpdateJson) is not { } config)
        {
            serverUpdateJson = null; // the next attempt asks again
            yield break;
        }
        file_url = s_IsReviewing ? config.ReviewFilesUrl ?? config.FilesUrl : config.FilesUrl;
        InitResUrls(config.ResourceUrl?.Replace("$platform", BaseLoader.GetPlatformFolderForAssetBundles()), config.Update_Urls);
        LogHelpBase.Instance.Log("ABM:remote_update_json");
        logStep.Append(">>6");
        LogHelpBase.Instance.Log("Initialize6");
        logStep.Append(">>7");

        SetEncryptSets();
        m_workparam = AssetLoadCfg.LoadChannelCfg.TryGetResKeyInt("worker");
        m_abBaseOffset = AssetLoadCfg.LoadChannelCfg.TryGetResKeyInt("abBaseOffset");
        m_abNameMod = AssetLoadCfg.LoadChannelCfg.TryGetResKeyInt("abNameMod");
        Log.Info($"worker:{m_workparam}, baseoffset:{m_abBaseOffset}, namemod:{m_abNameMod}");
        m_EncryptResourceWorker?.Close();
        m_EncryptResourceWorker = new(m_workparam) { ins = ABPathKey.Instance };

        yield return PrepareHashCheck(file_url);
        if (!s_IsLocalReviewing && hashRemote == null)
        {
            DropConfig(); // its host may be gone
            yield break;
        }
        RegisterDownLoadFunc();

        yield return LoadManifest(manifestAssetBundleName);
        LogHelpBase.Instance.Log("ABM:AssetBundleManifest");
        logStep.Append(">>8");
        ShowConfirm(!HasManifest);
        TrackEvent("abm_each_initialize", new()
        {
            ["since_start_time"] = Clock.Now,
            ["consume"] = Clock.Now - start,
            ["log_step"] = logStep.ToString(),
        }, JsonModule.Indented);
        if (HasManifest) Dispatcher.Run(SetNewCachingPath());
        else DropRemote();
        LogHelpBase.Instance.PrintAll();
    }

    /// <summary>The next attempt asks all hosts for another one.</summary>
    static void DropConfig()
    {
        droppedConfig = serverUpdateJson;
        serverUpdateJson = null;
    }

    /// <summary>Asks the addresses of the last configuration, or else of the local one, host after host.</summary>
    static IEnumerator FetchConfig(StringBuilder logStep)
    {
        UpdateInfo? last = ParseConfig(droppedConfig ?? ReadSavedConfig(m_BaseDownloadingPath))
            ?? ParseConfig(ReadConfigText(BaseInternalPath, UPDATE_CONFIG));
        LogHelpBase.Instance.Log("ABM:ReadLocalFile_update_json");
        logStep.Append(">>2");
        if (last is not { } config) yield break;
        res_key = config.Res_Key;
        ch_res_key = config.Ch_Res_Key;
        file_url = config.FilesUrl;

        string[] hosts = config.Update_Urls ?? [];
        string url = DNS_IND < hosts.Length ? hosts[DNS_IND] : config.UpdateUrl ?? "";
        LogHelpBase.LogMessage(url);
        for (int i = 0; i < URL_LENGTH * AttemptsPerHost; i++)
        {
            TrackList("update_config_start", url, i);
            using WWW request = makeWWW(url, GetTimeout(i));
            yield return request;
            if (request.error == null && ParseConfig(request.text) is { } found && !ReleaseGuard.Game.Has(url, request.bytes))
                yield return ReleaseGuard.Game.Learn(ListAddress(url, found.Version));
            string? error = request.error ?? (ReleaseGuard.Game.Takes(url, request.bytes) ? null : "it isn't signed");
            if (error == null)
            {
                ReleaseGuard.Game.Choose(url, request.bytes);
                ReleaseGuard.Game.Keep();
                serverUpdateJson = request.text;
                TrackList("update_config_finish", url, i);
                yield break;
            }
            Log.Error($"Remote UpdateJson times-{i}: {url}{error}");
            TrackList("update_config_error", url, i, error);
            LogHelpBase.Instance.Log($"ABM:remote_update_jsonFail-{i}");
            logStep.Append(">>5");
            if ((i + 1) % Math.Max(hosts.Length, 1) == 0) yield return Wait.RealSeconds(PauseBetweenRounds);
            if (hosts.Length == 0) continue;
            DNS_IND = (DNS_IND + 1) % hosts.Length;
            url = hosts[DNS_IND];
            LogHelpBase.LogMessage($"ChangeDnsInd:{DNS_IND}");
        }
    }

    static UpdateInfo? ParseConfig(string? json)
    {
        if (string.IsNullOrEmpty(json)) return null;
        try
        {
            return UpdateInfo.FromJson(json);
        }
        catch (Newtonsoft.Json.JsonException e)
        {
            Log.Error($"An update configuration can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Beside the configuration that was fetched, in the release's own folder.</summary>
    internal static string ListAddress(string configuration, long version) =>
        Uri.TryCreate(configuration, UriKind.Absolute, out Uri? address) ? new Uri(address, SignedRelease.PathOf(version)).AbsoluteUri : "";

    /// <summary>The configuration that was saved with a patch, if there is one and it is the publisher's.</summary>
    internal static string? ReadSavedConfig(string folder)
    {
        string? text = ReadConfigText(folder, UPDATE_CONFIG);
        return ParseConfig(text) is { Version: var version }
            && ReleaseGuard.Game.TestOf($"resource/{version}/{PlainConfig}")?.Invoke(Encoding.UTF8.GetBytes(text!)) != false ? text : null;
    }

    /// <summary>An update configuration, which is encrypted under any other name than the usual. None if it can't be read.</summary>
    internal static string? ReadConfigText(string folder, string name)
    {
        string path = folder + name;
        if (name == PlainConfig) return ReadLocalFile(path);
        try
        {
            return GameFiles.Exists(path) ? DecryptConfig(GameFiles.Read(path), name) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or System.Security.Cryptography.CryptographicException)
        {
            Log.Error($"{path} can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Of a configuration that is stored under another name than its own.</summary>
    internal static string DecryptConfig(byte[] bytes, string name)
    {
        string vector = AlgorithmUtils.HashUtf8MD5(name).Substring(8, 16);
        string json = Encoding.Unicode.GetString(Aes.Decryptor(bytes, UpdateConfigEncryptKey, vector));
        Log.Info($"AssetBundleManager Initialize update.json decryptor done. json:{json.Length} characters");
        return json;
    }

    static IEnumerator LoadManifest(string name)
    {
        isManifestDone = false;
        TrackEvent("manifest_load", new() { ["log_begin"] = 1 }, JsonModule.Indented);
        LoadAssetAsync(name, null, typeof(BundleManifest), loaded =>
        {
            Log.Info($"LoadAssetAsync:{name}{loaded != null}");
            isManifestDone = true;
            m_AssetBundleManifest = loaded as BundleManifest;
            if (HasManifest && m_AssetBundleManifest!.Fault is { } fault)
            {
                Log.Error($"The manifest {name} is damaged: {fault}");
                m_AssetBundleManifest = null;
            }
            TrackEvent("manifest_load", new() { ["log_begin"] = 0 }, JsonModule.Indented);
        }, isManifest: true);

        float start = Clock.RealTime;
        while (!isManifestDone && Clock.RealTime - start <= ManifestSeconds) yield return null;
        if (isManifestDone) yield break;
        Log.Info("TimeOut:" + name);
        UnloadAssetBundle(name, false);
    }

    /// <summary>The panel of the start-up screen that tells the player about missing content; there may be none.</summary>
    public static void ShowConfirm(bool show)
    {
        if (mConfirmUI == null) mConfirmUI = SceneObject.Find("ConfirmRoot");
        if (mConfirmUI != null && mConfirmUI.Transform.ChildCount > 0) mConfirmUI.Transform.Child(0).SceneObject.Active = show;
    }
}
