using Newtonsoft.Json;
using AssetBundleManager = ryxTessolin.Plugins.Corvane.VemCore.ResourceManager.AssetBundleManager;
using Json = Ostra.Base.Json;

namespace ryxTessolin.Plugins.Corvane.VemCore.Update;

/// <summary>
/// Compares the game's content with the server's, and fetches what differs. What has come is known to the next start, which goes on there.
/// Until all is there the game keeps what it has.
/// </summary>
public class ResDownloader
{
    public enum UpdateMode { None, UpdateApp, UpdateRes }

    /// <param name="errorMsg">Why it isn't known whether there is anything new; none after a success.</param>
    public delegate void UpdateCheckCall(UpdateMode mode, string? errorMsg);

    readonly List<string> _downloadList = [], _downloadFailList = [], _SaveFailList = []; // its lock guards all that the threads change
    readonly List<DownloadThread> _threadList = [];
    readonly List<AssetInfo> _updates = [], _waits = [];
    AssetTotalInfo _remote = new(), _local = new();
    AppInfo? _remoteAppInfo;
    UpdateCheckCall? _checkHandler;
    string _resBaseUrl = "";
    long _totalUpdateSize;
    bool _isDownError;

    /// <summary>Another one for each check: what one had asked for says nothing to the next.</summary>
    internal object Check { get; private set; } = new();

    public void SetCheckHandler(UpdateCheckCall handler) => _checkHandler = handler;

    // ---- what is new ----

    public void CheckUpdateMode()
    {
        UrlManager urls = UrlManager.Instance;
        if (!urls.IsCheckUpdate())
        {
            _checkHandler?.Invoke(UpdateMode.None, null);
            return;
        }
        string url = urls.GetUpdateUrl(false) + PathConst.APP_INFO_FILE_NAME;
        AnalysisCenter.Instance.SetOtherInfo("AnalysisParamResCompareUrl", url);
        Tell("AnalysisTypeGameResCompareBegin");
        Ask(url, urls.GetUpdateUrl(true), ParseCheckUpdateMode);
    }

    internal static void Tell(string type)
    {
        AnalysisCenter.Instance.SetOtherInfo(AnalysisConst.ParamCustom, type);
        AnalysisCenter.Instance.OnCustomEvent(AnalysisType.Custom);
    }

    /// <param name="second">Where the same file lies, too; empty if nowhere.</param>
    void Ask(string url, string second, Action<HTTPResponse> answer)
    {
        HttpData data = new(url) { retryCount = 1, Test = ResourceLoad.Takes };
        if (second.Length > 0) data.AddCandidateUrl(second + PathConst.APP_INFO_FILE_NAME);
        object mine = Check;
        new HTTPRequest(data, response =>
        {
            if (ReferenceEquals(mine, Check)) answer(response);
        }).Start();
    }

    /// <summary>None, and the handler knows why, if it isn't there or isn't sound.</summary>
    T? Read<T>(HTTPResponse response, Predicate<T> isSound) where T : class
    {
        string? error = response.Error;
        if (string.IsNullOrEmpty(error))
        {
            try
            {
                if (Json.Read<T>(response.Response ?? "") is { } record && isSound(record)) return record;
                error = "the server's answer is damaged";
            }
            catch (JsonException e) { error = e.Message; }
        }
        _checkHandler?.Invoke(UpdateMode.None, error);
        return null;
    }

    public void ParseCheckUpdateMode(HTTPResponse response)
    {
        if (Read<AppInfo>(response, static record => IsVersion(record.appVersion)) is not { } remote) return;
        _remoteAppInfo = remote;
        AppInfo local = ResourceLoad.GetLocalAppInfo();
        if (local.appVersion != remote.appVersion)
        {
            // A program that is newer than the server's content keeps its own.
            bool newer = !IsVersion(local.appVersion) || Ostra.Script.Utility.VersionIsHigher(remote.appVersion, local.appVersion);
            _checkHandler?.Invoke(newer ? UpdateMode.UpdateApp : UpdateMode.None, null);
        }
        else if (local.assetTotalHash == remote.assetTotalHash) _checkHandler?.Invoke(UpdateMode.None, null);
        else
        {
            _resBaseUrl = response.Url[..Math.Max(response.Url.IndexOf(PathConst.APP_INFO_FILE_NAME, StringComparison.Ordinal), 0)];
            CheckUpdateItems();
        }
    }

    public void CheckUpdateItems() => Ask(_resBaseUrl + PathConst.ASSET_INFO_FILE_NAME, "", ParseCheckUpdateItems);

    static bool IsVersion(string? text) => text is not null && Array.TrueForAll(text.Split('.'), static part => int.TryParse(part, out _));

    public void ParseCheckUpdateItems(HTTPResponse response)
    {
        if (Read<AssetTotalInfo>(response, static record => record.IsSound) is not { } remote) return;
        _remote = remote;
        _local = AssetBundleManager.GetLocalAssetInfo() is { IsSound: true } known ? known : new();
        int level = ResourceLoad.GetLocalAppInfo().curLevel;
        CheckUpdateList(_local.allAssetBundles, _remote.allAssetBundles, level);
        CheckUpdateList(_local.allLuaAsset, _remote.allLuaAsset, level);
        CheckUpdateList(_local.needReleaseAsset, _remote.needReleaseAsset, level);
        foreach (AssetInfo file in _updates.FindAll(FetchedUpdate.Has)) // before an earlier end
        {
            _updates.Remove(file);
            _totalUpdateSize -= file.fileSize;
            Record(file.bundleName);
        }
        _checkHandler?.Invoke(UpdateMode.UpdateRes, null);
    }

    /// <summary>What the server no longer has leaves the local list.</summary>
    public void CheckUpdateList(List<AssetInfo> localList, List<AssetInfo> remoteList, int curLevel)
    {
        Dictionary<string, string> known = [];
        foreach (AssetInfo file in localList) known.TryAdd(file.bundleName, file.hash);
        foreach (AssetInfo file in remoteList)
        {
            if (known.TryGetValue(file.bundleName, out string? hash) && hash == file.hash) continue;
            if (file.level > curLevel) _waits.Add(file);
            else
            {
                _updates.Add(file);
                _totalUpdateSize += file.fileSize;
            }
        }
        HashSet<string> there = [.. remoteList.Select(static file => file.bundleName)];
        localList.RemoveAll(file => !there.Contains(file.bundleName));
    }

    public long GetTotalUpdateSize() => _totalUpdateSize;
    public string GetUpdateNotice() => _remoteAppInfo is { } remote ? remote.updateNotice : "update";
    public string GetBaseUrl() => _resBaseUrl;

    // ---- fetching it ----

    public void StartUpdateRes()
    {
        AnalysisCenter.Instance.SetOtherInfo("AnalysisParamResDownloadUrl", _resBaseUrl);
        Tell("AnalysisTypeGameResDownloadBegin");
        ResourceLoad.MakePath();
        int each = Math.Max(1, _updates.Count / 2);
        for (int i = 0; i < _updates.Count; i++)
        {
            if (i % each == 0) _threadList.Add(new(this));
            _threadList[^1].AddTask(_updates[i]);
        }
        foreach (DownloadThread thread in _threadList) thread.Start();
    }

    /// <summary>A thread is done with a file, well or badly.</summary>
    internal void Take(object? check, string name, byte[] bytes, string? error)
    {
        lock (_downloadList)
        {
            if (!ReferenceEquals(check, Check)) return;
            if (error is null && !SaveAssetBundleFile(bytes, name)) error = $"{_resBaseUrl}{name} save is error";
            SetDownloadResult(name, error is null, error ?? "");
        }
    }

    List<AssetInfo>? ListOf(AssetTotalInfo record, string name) =>
        name.StartsWith(PathConst.AB_DIR_NAME + "/", StringComparison.Ordinal) ? record.allAssetBundles
        : name.StartsWith("Lua/", StringComparison.Ordinal) ? record.allLuaAsset
        : name.StartsWith("Release/", StringComparison.Ordinal) ? record.needReleaseAsset
        : null;

    AssetInfo? Announced(string name) => ListOf(_remote, name)?.Find(file => file.bundleName == name);

    /// <summary>Beside the content, until all has come.</summary>
    public bool SaveAssetBundleFile(byte[] bytes, string name)
    {
        if (Announced(name) is not { } file || FetchedUpdate.PlaceOf(file) is not { } path)
        {
            Log.Warning($"save file fail  message : '{name}' is no place for content");
            return false;
        }
        try
        {
            ResourceLoad.SaveFile(bytes, path);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"save file fail  message : {e.Message}");
            return false;
        }
    }

    public void SetDownloadResult(string name, bool bSuccess, string error)
    {
        lock (_downloadList)
        {
            if (bSuccess) Record(name);
            else
            {
                Log.Warning(error);
                _downloadFailList.Add(error);
                _isDownError = true;
            }
            _downloadList.Add(name);
        }
    }

    void Record(string name)
    {
        if (Announced(name) is not { } remote)
        {
            Log.Warning($"record error, save file is error : {name}");
            _SaveFailList.Add(name);
            _isDownError = true;
            return;
        }
        List<AssetInfo> local = ListOf(_local, name)!;
        if (local.Find(file => file.bundleName == name) is { } known)
            (known.depends, known.resources, known.hash, known.fileSize) = (remote.depends, remote.resources, remote.hash, remote.fileSize);
        else local.Add(remote);
    }

    // ---- how far it is ----

    /// <summary>Changed files that may come now. Others wait until the player is further on.</summary>
    public bool HasUpdates => _updates.Count > 0;

    /// <summary>In hundredths: the files that are done, and what has come of those that are under way.</summary>
    public int GetProgress() =>
        _updates.Count == 0 ? 0 : (int)((_downloadList.Count + _threadList.Sum(static thread => thread.Progress)) * 100 / _updates.Count);
    public bool IsDownloadComplete() => _downloadList.Count == _updates.Count;
    public bool IsDownloadError() => _isDownError;
    public List<string> GetDownloadError() => _downloadFailList;
    public List<string> GetSaveError() => _SaveFailList;

    /// <summary>The content is the server's from now on, unless something is missing.</summary>
    public void WriteToLocal()
    {
        if (_isDownError) return;
        try { new FetchedUpdate { content = _local, assetTotalHash = _waits.Count > 0 ? null : _remoteAppInfo?.assetTotalHash }.Save(); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"record error {e.Message}");
            _SaveFailList.Add(e.Message);
            _isDownError = true;
        }
    }

    // ---- the end ----

    public void Clear()
    {
        DisposeThread();
        lock (_downloadList)
        {
            Check = new();
            _isDownError = false;
            (_resBaseUrl, _totalUpdateSize) = ("", 0);
            foreach (List<AssetInfo> files in (List<AssetInfo>[])[_updates, _waits]) files.Clear();
            foreach (List<string> names in (List<string>[])[_downloadList, _downloadFailList, _SaveFailList]) names.Clear();
        }
    }

    public void DisposeThread()
    {
        foreach (DownloadThread thread in _threadList) thread.Dispose();
        _threadList.Clear();
    }

    public void Dispose()
    {
        DisposeThread();
        lock (_downloadList) Check = new();
    }

    /// <summary>Waits for a text, ten seconds at most.</summary>
    public string SimpleHttp(string url)
    {
        using WebRequest request = new(url) { Timeout = 10 };
        request.Send().Block();
        return request.Text;
    }
}
