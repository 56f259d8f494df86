using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace ryxTessolin.Plugins.Corvane.VemCore.Update;

public enum DownloadType
{
    /// <summary>The game begins after the update.</summary>
    GameUpdate,
    GameDownloadByStep,
}

/// <summary>
/// Brings the game's content up to date, step by step, and then lets the game begin. All that is to be seen of it is its listener's, which
/// has to be there before.
/// </summary>
public class DownloadView : Component
{
    const int Patience = 5000; // milliseconds

    /// <summary>Asks the game's server for addresses in any case, not only for an update.</summary>
    public static bool EnableGM;

    public bool IsVersionUpdate { get; private set; }
    public readonly ResDownloader down = new();
    DownloadType _downloadType;
    IDownloadListener? _loadListener;

    IDownloadListener Listener => _loadListener ?? throw new InvalidOperationException("nobody shows the update: its listener is missing");

    static string Say(string key) => Localization.GetByKey(key);
    static string Say(string key, params object?[] args) => Localization.GetByKey(key, args);

    protected override void OnCreated() => down.SetCheckHandler(OnCheckEvent);

    public void SetDownloadListener(IDownloadListener? listener) => _loadListener = listener;

    public void StartGame() => Begin(DownloadType.GameUpdate);

    /// <summary>Fetches what is new while the game is open; it is seen at its next start.</summary>
    public void DownloadByStep()
    {
        ResourceLoad.UnloadAllResource();
        Begin(DownloadType.GameDownloadByStep);
    }

    void Begin(DownloadType type)
    {
        _downloadType = type;
        Listener.ShowUpdateView();
        if (EnableGM || UrlManager.Instance.IsCheckUpdate()) HttpServerAddress();
        else Prepare();
    }

    void Prepare()
    {
        if (_downloadType == DownloadType.GameUpdate) StartCheckExtract();
        else StartCheckUpdate();
    }

    // ---- where updates are ----

    public void HttpServerAddress()
    {
        Listener.UpdateProgress(0, Say("request_account_server"));
        StartRoutine(AskForAddress());
    }

    IEnumerator AskForAddress()
    {
        foreach (string server in (string[])[UrlManager.Instance.GetGameUrl(), .. UrlManager.OtherServers])
        {
            bool learned = false;
            yield return ResourceLoad.Guard.Learn($"{server}/{ResourceLoad.ReleasePath}/{ResourceLoad.SignedList}", () => learned = true);
            if (learned) break;
        }
        HttpData data = new(UrlManager.Instance.GetGameUrl() + "/api/update")
        {
            method = EHttpMethod.Post, isEncrypt = false, timeout = Patience, Test = ResourceLoad.Takes,
        };
        foreach (string server in UrlManager.OtherServers) data.AddCandidateUrl(server + "/api/update");
        data.AddPostData("gamekey", UrlManager.Instance.GetGameKey());
        new HTTPRequest(data, OnResponseEvent).Start();
    }

    public void OnResponseEvent(HTTPResponse response)
    {
        if (!Alive) return;
        if (ProblemIn(response) is { } tip) Listener.ShowTipView(tip, Say("retry"), null, HttpServerAddress);
        else Prepare();
    }

    /// <summary>Players read what it means for them; the log has the reason.</summary>
    static string Explain(string key, object? reason)
    {
        Log.Warning($"No update: {reason}");
        return Say(key, reason);
    }

    static string? ProblemIn(HTTPResponse response)
    {
        if (!string.IsNullOrEmpty(response.Error)) return Explain("connect_update_server_fail", response.Error);
        if (string.IsNullOrEmpty(response.Response)) return Explain("connect_update_server_fail", "the answer is empty");
        try
        {
            JObject answer = JObject.Parse(response.Response);
            int code = (int?)answer["code"] ?? 0;
            if (code != 200) return Explain("server_error", code);
            UrlManager.Instance.ParseServerJson(answer["data"] as JObject ?? []);
            return null;
        }
        catch (Exception e) when (e is JsonException or FormatException or ArgumentException or OverflowException or InvalidCastException)
        {
            return Explain("connect_update_server_fail", e.Message);
        }
    }

    // ---- what the game came with ----

    public void StartCheckExtract()
    {
        Listener.UpdateProgress(0, Say("extract_res"));
        if (ResourceLoad.GetLocalAppInfo().isReleaseOk) StartCheckUpdate();
        else StartRoutine(OnExtractRes());
    }

    /// <summary>Copies files that updates will change to where these lie.</summary>
    public IEnumerator OnExtractRes()
    {
        string update = ResourceLoad.GetUpdateResPath();
        string? error = Attempt(() =>
        {
            GameFiles.DeleteFolder(update + "/db"); // old programs had their tables there
            return null;
        });
        List<AssetInfo> files = AssetBundleManager.GetLocalAssetInfo().needReleaseAsset;
        for (int i = 0; i < files.Count && error is null; i++)
        {
            Listener.UpdateProgress(i * 100 / files.Count, Say("extract_res"));
            string name = files[i].bundleName;
            Task<Exception?>? saving = null;
            error = Attempt(() => Copy(name, update, out saving));
            do yield return null;
            while (saving is { IsCompleted: false });
            error ??= saving?.Result?.Message;
        }
        AppInfo info = ResourceLoad.GetLocalAppInfo();
        info.isReleaseOk = error is null;
        if (error is null && !ResourceLoad.SaveLocalAppInfo(info)) error = "appinfo.json can't be saved";
        if (error is null) StartCheckUpdate();
        else Listener.ShowTipView(Explain("extract_error", error), Say("retry"), null, StartCheckExtract);
    }

    /// <returns>What went wrong.</returns>
    static string? Attempt(Func<string?> step)
    {
        try { return step(); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return e.Message; }
    }

    static string? Copy(string name, string update, out Task<Exception?>? saving)
    {
        saving = null;
        if (ApkReader.Instance.ReadAll($"{ResourceLoad.GetPackageResPath()}/{name}") is not { } bytes) return "dbPath is error";
        if (SafePath.Inside(update, name) is not { } path) return $"'{name}' leads out of its folder";
        saving = SavedFile.Save(path, bytes);
        return null;
    }

    // ---- what is new ----

    public void StartCheckUpdate()
    {
        IsVersionUpdate = false;
        Listener.UpdateProgress(0, Say("check_update"));
        down.Clear();
        down.CheckUpdateMode();
    }

    public void OnCheckEvent(ResDownloader.UpdateMode updateMode, string? errorMsg)
    {
        bool ask = UrlManager.Instance.GetIsShowUpdateView();
        if (!string.IsNullOrEmpty(errorMsg))
        {
            AnalysisCenter.Instance.SetOtherInfo("AnalysisParamResCompareError", errorMsg);
            ResDownloader.Tell("AnalysisTypeGameResCompareError");
            Listener.ShowTipView(Explain("connect_update_server_fail", errorMsg), Say("retry"), null, StartCheckUpdate);
        }
        else if (updateMode == ResDownloader.UpdateMode.UpdateRes)
        {
            string size = Math.Max(down.GetTotalUpdateSize() * 0.8 / 1048576, 0.01).ToString("0.00"); // nothing is no download
            string notice = down.GetUpdateNotice() is { Length: > 0 } told ? told : Say("update_notice");
            if (ask && down.HasUpdates) Listener.ShowConfirmView(Say("update_content", notice, size), Download);
            else Download();
        }
        else if (updateMode == ResDownloader.UpdateMode.UpdateApp && UrlManager.Instance.GetForceUpdateUrl().Length > 0)
        {
            if (ask) OfferApp();
            else OnDownloadAppEvent();
        }
        else
        {
            ResDownloader.Tell("AnalysisTypeGameResCompareSuccess");
            StartRoutine(OnDownloadOkEvent());
        }
    }

    /// <summary>Whoever comes back from the browser finds the question again: this program goes no further.</summary>
    void OfferApp() => Listener.ShowConfirmView(Say("download_app_tips"), () =>
    {
        OnDownloadAppEvent();
        OfferApp();
    });

    /// <summary>The new program's page, in the system's browser; nothing else that a server might name.</summary>
    public void OnDownloadAppEvent() => Device.OpenPage(UrlManager.Instance.GetForceUpdateUrl());

    void Download()
    {
        IsVersionUpdate = true;
        down.StartUpdateRes();
    }

    protected override void OnUpdate()
    {
        if (!IsVersionUpdate) return;
        if (down.IsDownloadComplete())
        {
            IsVersionUpdate = false;
            DownloadEnd();
        }
        else Listener.UpdateProgress(down.GetProgress(), "");
    }

    public void DownloadEnd()
    {
        down.WriteToLocal();
        ResourceLoad.UnloadAllResource();
        Listener.ShowUpdateView();
        if (!down.IsDownloadError() && (_downloadType != DownloadType.GameUpdate || FetchedUpdate.TakeOver()))
        {
            Listener.UpdateProgress(100, Say("enter_game"));
            ResDownloader.Tell("AnalysisTypeGameResDownloadSuccess");
            DebugLog.Write("download success ");
            StartRoutine(OnDownloadOkEvent());
            return;
        }
        AnalysisCenter.Instance.SetOtherInfo("AnalysisParamResDownloadError", "download_file_error");
        ResDownloader.Tell("AnalysisTypeGameResDownloadError");
        StringBuilder errors = new();
        foreach (string error in down.GetDownloadError().Concat(down.GetSaveError())) errors.Append(error).Append('\n');
        Listener.ShowTipView(Say("download_file_error"), Say("retry"), errors.ToString(), StartCheckUpdate);
    }

    // ---- the game ----

    /// <summary>Nobody has to wait for a server: the game plays what it has.</summary>
    internal void GoOn()
    {
        down.Clear();
        StartRoutine(OnDownloadOkEvent());
    }

    public IEnumerator OnDownloadOkEvent()
    {
        Listener.UpdateProgress(0, Say("enter_game"));
        yield return null;
        if (_downloadType == DownloadType.GameUpdate) StartRoutine(LaunchGame());
        else Listener.ShowTipView(Say("download_success_tips"), Say("sure"), null, static () => { });
    }

    public IEnumerator LaunchGame()
    {
        LuaManager.Instance.InitStart();
        GameManager.Instance.InitLuaCall();
        yield return null;
        int steps = Listener.GetLoadCount();
        for (int done = 0; done < steps;)
        {
            if (Listener.DoLoad(done + 1)) done++;
            Listener.UpdateProgress(done * 99 / steps, "");
            yield return null;
        }
        Listener.UpdateProgress(100, "");
        Listener.OnLoadDone();
    }

    protected override void OnDestroyed() => down.Dispose();
}
