using System.IO.Hashing;

namespace Ostra.Base;

// Bundles that are not on this machine, or whose copy is no good. Plain ones come through the background downloader, which tests
// them and keeps them in its cache. Encrypted ones come in one piece and are saved here. Every failure leads to the next attempt.
public partial class AssetBundleManager
{
    /// <summary>Seconds for a download in one piece.</summary>
    public static int CONST_MAX_TIME_OUT = 40;

    /// <summary>Called with the name of a bundle that has to be fetched.</summary>
    public static Action<string>? OnTryLoad;

    /// <summary>Plain bundles whose first download failed come in one piece as well.</summary>
    public static bool s_IsEnableHttpsocket2Rewww;

    public static WWW makeWWW(string url, int timeout)
    {
        LogHelpBase.LogMessage("makeWWW:" + url);
        return new(url, timeout);
    }

    public static WWW makeWWWPure(string? url, int timeout)
    {
        LogHelpBase.LogMessage("makeWWWPure:" + url);
        return new(url ?? "", timeout);
    }

    static void Download(LoadedAssetBundle bundle)
    {
        if (IsEncryptType(bundle.Name)) DownloadWhole(bundle, GetResUrlOffset(GetEncryAssetBundleName(bundle.Name)));
        else LoadBackground(bundle, null, default, 0, false);
        if (!IsInCaching(bundle.Name)) OnTryLoad?.Invoke(bundle.Name);
    }

    internal const string FetchFailed = "fetch_failed", DiskFull = "disk_full", NowhereToFind = "load_failed";

    /// <summary>
    /// Why something that is wanted can't be had at the moment, as the key of a text for the player: "fetch_failed", "disk_full", or
    /// "load_failed" if no list names it. It is asked for again and again, at longer and longer intervals. While a host sends anything, the
    /// rest only has to wait.
    /// </summary>
    public static string? Trouble => TroubleWith(m_LoadedAssetBundles.Values);

    /// <summary>The same for whoever waits for some bundles, and all that they need: what else is on its way doesn't concern him.</summary>
    public static string? TroubleOf(string[] names) => TroubleWith(Missing(names));

    static string? TroubleWith(IEnumerable<LoadedAssetBundle> bundles)
    {
        string? trouble = null;
        bool coming = false;
        foreach (LoadedAssetBundle bundle in bundles)
        {
            if (bundle.IsComing) coming = true;
            else if (bundle is { Trouble: { } known, m_ReferencedCount: > 0 } && trouble != DiskFull) trouble = known;
        }
        return coming && trouble == FetchFailed ? null : trouble;
    }

    /// <summary>Of some bundles, and all that they need, those that aren't open.</summary>
    static HashSet<LoadedAssetBundle> Missing(string[] names)
    {
        HashSet<LoadedAssetBundle> missing = [];
        foreach (string name in names)
            if (GetLoadState(name) is { } bundle) missing.UnionWith([bundle, .. bundle.Dependencies ?? []]);
        missing.RemoveWhere(static bundle => bundle.IsMem);
        return missing;
    }

    static bool troubled; // the start-up screen tells so

    static void TellTrouble()
    {
        if (troubled != (Trouble != null)) ShowConfirm(troubled = !troubled);
    }

    /// <summary>Asks at once for all that waits for its next attempt.</summary>
    public static void TryAgain()
    {
        foreach (LoadedAssetBundle bundle in m_LoadedAssetBundles.Values) bundle.Hurry();
        FetchMissing();
    }

    /// <summary>Of the bundles on their way from a host: the bytes that have come, and how many they are in all.</summary>
    public static (long Got, long All) GetDownloads() => CountBytes(m_BundleToLoading);

    static (long Got, long All) CountBytes(IEnumerable<LoadedAssetBundle> bundles)
    {
        long got = 0, all = 0;
        foreach (LoadedAssetBundle bundle in bundles)
        {
            if (bundle.m_cWWW == null && bundle.m_bgId == 0) continue;
            all += hashRemote?.GetSize(GetEncryAssetBundleName(bundle.Name)) ?? 0;
            if (bundle.m_cWWW != null) got += bundle.m_cWWW.bytesDownloaded;
            else if (BgDownloadMgr.Instance.taskList.TryGetValue(bundle.m_bgId, out BgDownloadMgr.DownloadData? download))
                got += download.Offset;
        }
        return (Math.Min(got, all), all);
    }

    /// <summary>That are still to come from a host.</summary>
    public static long BytesLeft => GetDownloads() is var (got, all) ? all - got : 0;

    /// <summary>The same for some bundles, and all that they need.</summary>
    public static long BytesLeftOf(string[] names) => CountBytes(Missing(names)) is var (got, all) ? all - got : 0;

    // ---- in one piece ----

    static void DownloadWhole(LoadedAssetBundle bundle, string? url)
    {
        bundle.m_cWWW = makeWWWPure(url, CONST_MAX_TIME_OUT);
        bundle.m_cWWW.MostBytes = hashRemote?.GetSize(GetEncryAssetBundleName(bundle.Name)) is > 0 and int size ? size : WWW.MostOfBundle;
    }

    /// <summary>A bundle from the engine's own cache, or from the address and then in the cache. For scripts.</summary>
    public static WWW LoadFromCacheOrDownload(LoadedAssetBundle? la, string url, CachedAssetBundle cachedBundle, uint crc) =>
        WWW.LoadFromCacheOrDownload(url, cachedBundle, crc);

    static void StepDownload(LoadedAssetBundle bundle, WWW download)
    {
        bundle.m_cWWW = null;
        byte[] bytes = download.bytes;
        if ((download.error ?? Fault(bundle.Name, bytes)) is { } fault)
        {
            if (bundle.IsNews) Log.Error($"Downloading {download.url} {fault}");
            if (download.Answered) ForgetKeptList();
            download.Dispose();
            PutOff(bundle, fault);
            return;
        }

        download.Dispose();
        string path = m_BaseDownloadingPath + GetEncryAssetBundleName(bundle.Name);
        CheckSaveFile(path, bytes, bundle.Name);
        bool encrypted = IsEncryptType(bundle.Name);
        bundle.Place = hashRemote;
        bundle.m_WWW = new(bundle.Name, path, encrypted) { bytes = bytes };
        m_EncryptResourceWorker!.RequestLoad(bundle.m_WWW);
    }

    /// <summary>What is wrong with a downloaded file, by the remote list.</summary>
    static string? Fault(string name, byte[] bytes)
    {
        string stored = GetEncryAssetBundleName(name);
        if (hashRemote == null) return "there is no list to test it by";
        if (hashRemote.GetSize(stored) is var size && size != bytes.Length) return $"it has {bytes.Length} bytes instead of {size}";
        if (hashRemote.GetCheckSum(stored) is var sum && Crc32.HashToUInt32(bytes) is var found && sum != found)
            return $"its CRC-32 is {found} instead of {sum}";
        return ReleaseGuard.Game.Takes(PathInRelease(stored), bytes) ? null : "it isn't signed";
    }

    /// <summary>
    /// Beside the frames. It is recorded when it is there; a bundle that can't be saved is used all the same, and fetched again by the
    /// next run.
    /// </summary>
    static void CheckSaveFile(string path, byte[] bytes, string assetbundleName)
    {
        hashCheck? release = hashRemote;
        SavedFile.InOrder(() => SaveFile(path, bytes, assetbundleName)).ContinueWith(saving => Dispatcher.Post(() =>
        {
            if (saving.Result is { } e)
                LogHelpBase.LogError($"CheckSaveFile fail url:{path},assetBundleName:{assetbundleName} error:{e.Message}");
            // Another release's list would tell of another file.
            else if (hashRemote == release && GetHashCheck(assetbundleName) != hashPersistent) SaveLocalHash(assetbundleName);
        }));
    }

    // ---- again ----

    /// <summary>The repair comes back to the bundle after a pause. As long as the start-up screen is there it tells the player.</summary>
    static void PutOff(LoadedAssetBundle bundle, string error, string? trouble = null)
    {
        bundle.Error = error;
        bundle.Postpone(trouble ?? (IsInRemote(bundle.Name) ? FetchFailed : NowhereToFind));
        ShowConfirm(troubled = Trouble != null);
    }

    /// <summary>Fetches a bundle anew, from the next host.</summary>
    /// <param name="param">For scripts that replace this.</param>
    public static void ReWWW(LoadedAssetBundle? la, string error, object? param = null)
    {
        if (la == null) return;
        if (la.m_ReferencedCount == 0) // nobody wants it any more
        {
            la.Abandon();
            return;
        }
        if (Clock.RealTime < la.NotBefore) return; // the repair comes back to it
        RetryTimes(la.Name);
        CheckLocalHash(la.Name); // a bad copy must not be gone on with
        if (hashRemote == null)
        {
            PutOff(la, la.Error ?? "there is no host that it could come from");
            return;
        }

        la.m_cWWW?.Dispose();
        la.m_cWWW = null;
        la.m_bgId = 0;
        BgDownloadMgr.Instance.CancleTask(la.Name);
        SetLoading(la);

        string? url = GetResUrlOffset(GetEncryAssetBundleName(la.Name));
        if (!IsEncryptType(la.Name) && !s_IsEnableHttpsocket2Rewww) LoadBackground(la, url, default, 0, true);
        else if (url == null) Log.Error("download url is null");
        else
        {
            if (!IsEncryptType(la.Name)) Log.Warning("Https download failed, change to use DrumalWebRequest" + url);
            DownloadWhole(la, url);
        }
        if (la.IsNews) Log.Error($"{Clock.RealTime} ReWWW:{error},{la.Name},{hashRemote[GetEncryAssetBundleName(la.Name)]},{la.m_bgId}");
        TrackEvent("repeat_load", new()
        {
            ["asset_name"] = la.Name,
            ["error"] = error,
            ["system_memory_size"] = Device.Profile.MemoryMegabytes,
        }, JsonModule.Indented);
        if (la.IsIdle) PutOff(la, la.Error ?? "nothing brings it");
    }

    /// <summary>The next address of the bundle is on the next host.</summary>
    public static void RetryTimes(string assetbundleName)
    {
        string stored = GetEncryPath(assetbundleName, false, assetbundleName);
        cacheRetryTimesDic[stored] = cacheRetryTimesDic.GetValueOrDefault(stored) + 1;
    }

    // ---- in the background ----

    /// <summary>Fetches a bundle into the download cache, which knows address and checksum by itself.</summary>
    /// <returns>The download's number; 0 when there is none.</returns>
    public static uint LoadBackground(LoadedAssetBundle la, string? url, CachedAssetBundle cachedBundle, uint crc, bool forceRemote)
    {
        if (!forceRemote && !IsRemote(la.Name))
        {
            OnFinishDownLoadFunc(la.Name);
            return 0;
        }
        if (BgDownloadMgr.Instance.GetTask(la.Name) is var running and not 0) return la.m_bgId = running;
        if (BgDownloadMgr.Instance.RequestObj(la.Name, forceRemote) is not { } download) return 0;
        la.m_bgId = download.Taskid;
        download.Start();
        return download.Taskid;
    }

    static void RegisterDownLoadFunc()
    {
        BgDownloadMgr downloads = BgDownloadMgr.Instance;
        downloads.UnRegisterDownloadFinishHandler(OnFinishDownLoadFunc);
        downloads.RegisterDownloadFinishHandler(OnFinishDownLoadFunc);
        downloads.UnRegisterDownloadErrorHandler(OnErrorEventHandler);
        downloads.RegisterDownloadErrorHandler(OnErrorEventHandler);
        downloads.UnRegisterDownloadCancleHandler(OnCancelDownLoadFunc);
        downloads.RegisterDownloadCancleHandler(OnCancelDownLoadFunc);
        downloads.Start();
    }

    static void OnFinishDownLoadFunc(string assetBundleName)
    {
        if (m_LoadedAssetBundles.GetValueOrDefault(assetBundleName) is not { } bundle) return;
        bundle.m_bgId = 0;
        if (bundle.m_ReferencedCount == 0 || bundle.IsResValid) return;
        if (GetHashCheck(assetBundleName) is { } place && place != hashRemote)
        {
            SetLoading(bundle);
            Open(bundle, place, offset: 0);
        }
        else Log.Error(assetBundleName + " can not load-OnFinishDownLoadFunc");
    }

    /// <summary>There was nothing to fetch: the file may be here already.</summary>
    static void OnCancelDownLoadFunc(string assetBundleName)
    {
        if (hashCaching != null && hashCaching.Contains(assetBundleName)) OnFinishDownLoadFunc(assetBundleName);
    }

    static void OnErrorEventHandler(string abname, string url, int errcode, string errorDes)
    {
        const int cancelled = -121; // by this class
        if (m_LoadedAssetBundles.GetValueOrDefault(abname) is not { } bundle) return;
        bundle.m_bgId = 0;
        if (errcode == cancelled || bundle.m_ReferencedCount == 0 || bundle.IsResValid) return;

        if (errcode == BgDownloadMgr.DiskError)
        {
            Log.Error($"{abname} can't be saved: {errorDes}");
            PutOff(bundle, errorDes, DiskFull);
            return;
        }

        if (BgDownloadMgr.Instance.FailedResumed) // the whole file from the same host
        {
            cacheRetryTimesDic[GetEncryPath(abname, false, abname)] = cacheRetryTimesDic.GetValueOrDefault(abname) - 1;
            ReWWW(bundle, $"{url}{errcode}{errorDes}");
            return;
        }

        // When no host has it the repair asks them again, after a pause.
        int attempts = 1 + cacheRetryTimesDic.GetValueOrDefault(GetEncryPath(abname, false, abname));
        if (attempts % Math.Max(resource_urls?.Length ?? 0, 1) != 0) ReWWW(bundle, $"{url}{errcode}{errorDes}");
        else
        {
            // Each host has something else than the list wants, or nothing at all.
            if (errcode is BgDownloadMgr.CrcError or (int)WEB_REQ_CODE.HttpError) ForgetKeptList();
            if (bundle.IsNews) Log.Error($"Downloading {url} {errorDes}");
            PutOff(bundle, errorDes);
        }
    }
}
