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
        if (IsEncryptType(bundle.Name))
            bundle.m_cWWW = makeWWWPure(GetResUrlOffset(GetEncryAssetBundleName(bundle.Name)), CONST_MAX_TIME_OUT);
        else LoadBackground(bundle, forceRemote: false);
        if (!IsInCaching(bundle.Name)) OnTryLoad?.Invoke(bundle.Name);
    }

    // ---- in one piece ----

    static void StepDownload(LoadedAssetBundle bundle, WWW download)
    {
        if (bundle.RetryTime > 0)
        {
            if (Clock.RealTime >= bundle.RetryTime) ReWWW(bundle, bundle.Error ?? "");
            return;
        }
        byte[] bytes = download.bytes;
        if ((download.error ?? Fault(bundle.Name, bytes)) is { } fault)
        {
            Log.Error($"Downloading {download.url} {fault}");
            bundle.Error = fault;
            bundle.RetryTime = Clock.RealTime + CHECK_FAKE_AB_SEC;
            return;
        }

        download.Dispose();
        bundle.m_cWWW = null;
        string path = m_BaseDownloadingPath + GetEncryAssetBundleName(bundle.Name);
        CheckSaveFile(path, bytes, bundle.Name);
        bool encrypted = IsEncryptType(bundle.Name);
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
        return null;
    }

    /// <summary>A bundle that can't be saved is used all the same, and fetched again by the next run.</summary>
    static void CheckSaveFile(string path, byte[] bytes, string assetbundleName)
    {
        try
        {
            SaveFile(path, bytes, assetbundleName);
            if (GetHashCheck(assetbundleName) != hashPersistent) SaveLocalHash(assetbundleName);
        }
        catch (Exception e)
        {
            LogHelpBase.LogError($"CheckSaveFile fail url:{path},assetBundleName:{assetbundleName} error:{e.Message}");
        }
    }

    // ---- again ----

    /// <summary>Fetches a bundle anew, from the next host.</summary>
    public static void ReWWW(LoadedAssetBundle? la, string error)
    {
        if (la == null) return;
        if (la.m_ReferencedCount == 0) // nobody wants it any more
        {
            la.Abandon();
            return;
        }
        RetryTimes(la.Name);
        CheckLocalHash(la.Name); // a bad copy must not be gone on with
        if (hashRemote == null) // then there is no host that it could come from
        {
            ShowConfirm(true);
            return;
        }

        la.RetryTime = 0;
        la.m_cWWW?.Dispose();
        la.m_cWWW = null;
        la.m_bgId = 0;
        BgDownloadMgr.Instance.CancleTask(la.Name);
        SetLoading(la);

        string? url = GetResUrlOffset(GetEncryAssetBundleName(la.Name));
        if (!IsEncryptType(la.Name) && !s_IsEnableHttpsocket2Rewww) LoadBackground(la, forceRemote: true);
        else if (url == null) Log.Error("download url is null");
        else
        {
            if (!IsEncryptType(la.Name)) Log.Warning("Https download failed, change to use DrumalWebRequest" + url);
            la.m_cWWW = makeWWWPure(url, CONST_MAX_TIME_OUT);
        }
        Log.Error($"{Clock.RealTime} ReWWW:{error},{la.Name},{hashRemote[GetEncryAssetBundleName(la.Name)]},{la.m_bgId}");
        TrackEvent("repeat_load", new()
        {
            ["asset_name"] = la.Name,
            ["error"] = error,
            ["system_memory_size"] = Device.Profile.MemoryMegabytes,
        }, JsonModule.Indented);
    }

    /// <summary>The next address of the bundle is on the next host.</summary>
    public static void RetryTimes(string assetbundleName)
    {
        string stored = GetEncryPath(assetbundleName, false, assetbundleName);
        cacheRetryTimesDic[stored] = cacheRetryTimesDic.GetValueOrDefault(stored) + 1;
    }

    // ---- in the background ----

    static void LoadBackground(LoadedAssetBundle bundle, bool forceRemote)
    {
        if (!forceRemote && !IsRemote(bundle.Name)) OnFinishDownLoadFunc(bundle.Name);
        else if (BgDownloadMgr.Instance.GetTask(bundle.Name) is var running and not 0) bundle.m_bgId = running;
        else if (BgDownloadMgr.Instance.RequestObj(bundle.Name, forceRemote) is { } download)
        {
            bundle.m_bgId = download.Taskid;
            download.Start();
        }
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

        // When no host has it the repair asks them again, after a pause.
        int attempts = 1 + cacheRetryTimesDic.GetValueOrDefault(GetEncryPath(abname, false, abname));
        if (attempts % Math.Max(resource_urls?.Length ?? 0, 1) != 0) ReWWW(bundle, $"{url}{errcode}{errorDes}");
        else Log.Error($"Downloading {url} {errorDes}");
    }
}
