namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

/// <summary>One bundle that is open, or opens. It stays as long as code or living objects need it.</summary>
public class AssetBundleInfo(string abName)
{
    /// <summary>How often each file was opened.</summary>
    public static readonly Dictionary<string, int> TestUse = [];

    public string abName = abName;

    string m_abPath = "";
    Bundle? m_assetBundle;
    BundleOperation? m_bundleCreateRequest;
    int m_refCount; // references that code holds
    int m_useCount; // living objects
    readonly List<AssetBundleInfo> m_depABInfoList = [];
    readonly Dictionary<string, EngineObject> m_loaded = [];
    readonly List<string> m_waitPreloadList = []; // until the bundle is open
    readonly List<AssetOperation> m_requestList = [];

    public bool IsUnused => m_refCount == 0 && m_useCount == 0 && m_requestList.Count == 0 && m_bundleCreateRequest is null;

    public void Retain() => m_refCount++;
    public void Release() => m_refCount = Math.Max(m_refCount - 1, 0);
    public void AddUse() => m_useCount++;
    public void SubUse() => m_useCount = Math.Max(m_useCount - 1, 0);

    public void LoadBundle(string abPath, bool bPreload)
    {
        TestUse[abPath] = TestUse.GetValueOrDefault(abPath) + 1;
        m_abPath = abPath;
        if (bPreload) m_bundleCreateRequest = Bundle.OpenAsync(GameFiles.ToRead(abPath), test: ResourceLoad.TestOf(abPath));
        else m_assetBundle = ResourceLoad.OpenBundle(abPath);
    }

    public void AddDepencey(AssetBundleInfo depInfo)
    {
        m_depABInfoList.Add(depInfo);
        depInfo.Retain();
    }

    /// <summary>Whoever needs the bundle now doesn't wait for the way that is under way.</summary>
    public void CancelAsyncAndLoadAB()
    {
        if (m_bundleCreateRequest is null) return;
        Cancel();
        m_assetBundle = ResourceLoad.OpenBundle(m_abPath);
        foreach (AssetBundleInfo dep in m_depABInfoList) dep.CancelAsyncAndLoadAB();
        CheckWaitPreloadList();
    }

    void Cancel()
    {
        if (m_bundleCreateRequest is not { } request) return;
        m_bundleCreateRequest = null;
        request.Completed += _ =>
        {
            if (request.Bundle) request.Bundle!.Close(true);
        };
    }

    public void CheckWaitPreloadList()
    {
        foreach (string name in m_waitPreloadList) Preload<EngineObject>(name);
        m_waitPreloadList.Clear();
    }

    public T? LoadAsset<T>(string assetName) where T : EngineObject
    {
        if (m_loaded.TryGetValue(assetName, out EngineObject? known) && known) return known as T;
        if (!IsOpen()) return null;
        if (m_assetBundle!.Load<T>(assetName) is not { Alive: true } asset)
        {
            Log.Warning($"不存在的资源 :{assetName}");
            return null;
        }
        m_loaded[assetName] = asset;
        return asset;
    }

    public void Preload<T>(string assetName) where T : EngineObject
    {
        if (m_loaded.ContainsKey(assetName)) return;
        if (m_bundleCreateRequest is not null) m_waitPreloadList.Add(assetName);
        else if (IsOpen()) m_requestList.Add(m_assetBundle!.LoadAsync(assetName, typeof(T)));
    }

    public void PreloadAll<T>() where T : EngineObject
    {
        if (m_bundleCreateRequest is null && IsOpen()) m_requestList.Add(m_assetBundle!.LoadAllAsync(typeof(T)));
    }

    bool IsOpen()
    {
        if (m_assetBundle) return true;
        Log.Warning("尚未加载assetbundle");
        return false;
    }

    /// <summary>Whether the bundle still opens.</summary>
    public bool IsPreloadBundle()
    {
        if (m_bundleCreateRequest is not { } request) return false;
        if (!request.Done) return true;
        (m_assetBundle, m_bundleCreateRequest) = (request.Bundle, null);
        CheckWaitPreloadList();
        return false;
    }

    public bool IsPreloadDone()
    {
        foreach (AssetBundleInfo dep in m_depABInfoList)
            if (dep.IsPreloadBundle()) return false;
        if (IsPreloadBundle() || m_requestList.Exists(request => !request.Done)) return false;
        m_requestList.Clear();
        return true;
    }

    public void Dispose()
    {
        Cancel();
        if (m_assetBundle) m_assetBundle!.Close(true);
        m_assetBundle = null;
        foreach (AssetBundleInfo dep in m_depABInfoList)
        {
            dep.Release();
            AssetBundleManager.CheckAssetBundleInfo(dep.abName);
        }
        m_depABInfoList.Clear();
    }
}
