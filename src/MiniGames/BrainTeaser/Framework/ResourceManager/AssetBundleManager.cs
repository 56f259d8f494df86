using System.Text;
using Ostra.Base;

namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

/// <summary>
/// The game's own bundles, as its content record lists them. What is asked for by a short name is found by patterns; a bundle that nobody
/// needs any more closes about a second later.
/// </summary>
public static class AssetBundleManager
{
    readonly record struct FileItem(string path, string assetBundleName);

    sealed class LoadAsyncTask
    {
        public string name = "";
        public bool isStop;
        public readonly List<AssetBundleInfo> requestList = [];
        public Action? doneCall;
    }

    static readonly Dictionary<string, AssetInfo> m_assetInfoDic = [];
    static Dictionary<string, FileItem>? m_fileDic; // by full name; none until the record was read
    static readonly Dictionary<string, List<string>> m_dirDic = [];
    static readonly Dictionary<string, AssetBundleInfo> m_loadDic = [];
    static readonly List<string> fullPaths = [];
    static readonly List<LoadAsyncTask> m_taskList = [];
    static readonly Queue<string> m_waitCheckList = [];
    static readonly HashSet<string> m_dontUnloadDic = [];
    static bool m_bPreloading, m_bChecking;

    // ---- names ----

    public static AssetTotalInfo GetLocalAssetInfo() => ResourceLoad.ReadRecord<AssetTotalInfo>(PathConst.ASSET_INFO_FILE_NAME) ?? new();

    public static void InitConfig() => _ = Files;

    static Dictionary<string, FileItem> Files
    {
        get
        {
            if (m_fileDic is not null) return m_fileDic;
            m_fileDic = [];
            foreach (AssetInfo bundle in GetLocalAssetInfo().allAssetBundles ?? [])
            {
                try
                {
                    if (!m_assetInfoDic.TryAdd(bundle.bundleName, bundle)) Log.Warning($"repeat bundle {bundle.bundleName}");
                    else foreach (AssetResource resource in bundle.resources) Add(bundle, resource);
                }
                catch (Exception e) when (e is ArgumentNullException or NullReferenceException) // the record comes from outside
                {
                    Log.Warning($"{PathConst.ASSET_INFO_FILE_NAME} lacks a part of {bundle?.bundleName}");
                }
            }
            return m_fileDic;
        }
    }

    static void Add(AssetInfo bundle, AssetResource resource)
    {
        string key = resource.ResourceName.EndsWith(".lua", StringComparison.Ordinal) ? resource.ResourceName[..^4] : resource.ResourceName;
        if (!m_fileDic!.TryAdd(key, new(resource.ResourcePath, bundle.bundleName))) Log.Warning($"repeat filename {key}");
        string path = resource.ResourcePath.Replace('\\', '/'), folder = path[..Math.Max(path.LastIndexOf('/'), 0)];
        if (!m_dirDic.TryGetValue(folder, out List<string>? names)) m_dirDic[folder] = names = [];
        names.Add(key);
    }

    /// <param name="path">A question mark in it stands for the short name.</param>
    /// <returns>False if it is there already.</returns>
    public static bool AddFullPath(string path, bool front)
    {
        path = path.ToLowerInvariant();
        if (fullPaths.Contains(path)) return false;
        fullPaths.Insert(front ? 0 : fullPaths.Count, path);
        return true;
    }

    public static string PathNormalize(string path) => path.ToLowerInvariant().Replace('\\', '/');

    static IEnumerable<string> Candidates(string name) => fullPaths.Select(pattern => pattern.Replace("?", PathNormalize(name)));

    /// <summary>None if no bundle has it.</summary>
    public static string? FindFullName(string? fileName)
    {
        if (string.IsNullOrEmpty(fileName)) return null;
        return fileName.StartsWith("assets/", StringComparison.Ordinal) ? fileName : Candidates(fileName).FirstOrDefault(Files.ContainsKey);
    }

    public static bool IsExistResource(string resName) => FindFullName(resName) is { } full && Files.ContainsKey(full);

    public static List<string> GetAllFileInDir(string dirName)
    {
        InitConfig();
        return Candidates(dirName).FirstOrDefault(m_dirDic.ContainsKey) is { } folder ? m_dirDic[folder] : [];
    }

    // ---- bundles ----

    /// <summary>The file that was downloaded, or else the one that the program came with; empty if there is none.</summary>
    static string FileOf(string abName) =>
        FileUtils.Instance.FullPathForFilename(abName) is { Length: > 0 } downloaded ? downloaded : OwnFileOf(abName) ?? "";

    /// <summary>The program keeps its bundles in one folder, whoever they are for.</summary>
    internal static string? OwnFileOf(string abName) =>
        HostsNameOf(abName) is { } name && SafePath.Inside(PathUtil.AppContentPath, name) is { } path && File.Exists(path) ? path : null;

    /// <summary>By which a host knows the bundle; none if it is no name of a bundle.</summary>
    internal static string? HostsNameOf(string? abName)
    {
        const string folder = PathConst.AB_DIR_NAME + "/";
        return abName?.StartsWith(folder, StringComparison.Ordinal) == true ? abName[folder.Length..] : null;
    }

    public static AssetBundleInfo? CreateAssetBundleInfo(string abName, bool bPreload)
    {
        if (m_loadDic.TryGetValue(abName, out AssetBundleInfo? open)) return open;
        if (FileOf(abName) is not { Length: > 0 } path) return null;
        AssetBundleInfo info = new(abName);
        info.LoadBundle(path, bPreload);
        return m_loadDic[abName] = info;
    }

    public static AssetBundleInfo? LoadAssetBundleInfo(string abName, bool bPreload)
    {
        InitConfig();
        if (!m_assetInfoDic.TryGetValue(abName, out AssetInfo? record)) return null;
        if (!m_loadDic.TryGetValue(abName, out AssetBundleInfo? info))
        {
            info = CreateAssetBundleInfo(abName, bPreload);
            if (info is null) return null;
            foreach (string name in record.depends)
                if (CreateAssetBundleInfo(name, bPreload) is { } needed) info.AddDepencey(needed);
        }
        if (!bPreload) info.CancelAsyncAndLoadAB();
        return info;
    }

    static (AssetBundleInfo Bundle, string Path)? Open(string resName, bool preload = false) =>
        Files.TryGetValue(resName, out FileItem item) && LoadAssetBundleInfo(item.assetBundleName, preload) is { } bundle
            ? (bundle, item.path) : null;

    /// <summary>A new object; its bundle stays open as long as it lives.</summary>
    public static SceneObject? LoadGameObject(string resName)
    {
        if (Open(resName) is not var (bundle, path) || bundle.LoadAsset<SceneObject>(path) is not { Alive: true } template) return null;
        SceneObject made = EngineObject.Copy(template);
        BindGameObject(made, bundle);
        return made;
    }

    /// <summary>The bundle stays open until <see cref="ReleaseAB"/>.</summary>
    public static T? LoadAssetAndRetainAB<T>(string resName) where T : EngineObject
    {
        if (Open(resName) is not var (bundle, path) || bundle.LoadAsset<T>(path) is not { Alive: true } asset) return null;
        bundle.Retain();
        return asset;
    }

    /// <summary>The bundle stays open as long as the object lives.</summary>
    public static T? LoadAssetWithBinding<T>(SceneObject bindObj, string resName) where T : EngineObject
    {
        if (Open(resName) is not var (bundle, path) || bundle.LoadAsset<T>(path) is not { Alive: true } asset) return null;
        BindGameObject(bindObj, bundle);
        return asset;
    }

    public static void BindGameObject(SceneObject go, AssetBundleInfo abInfo) => go.GetOrAdd<ABListener>().AddListener(abInfo);

    public static void ReleaseAB(string resName)
    {
        if (!Files.TryGetValue(resName, out FileItem item)) return;
        if (!m_loadDic.TryGetValue(item.assetBundleName, out AssetBundleInfo? bundle)) return;
        bundle.Release();
        CheckAssetBundleInfo(item.assetBundleName);
    }

    /// <summary>A bundle that the caller looks after himself.</summary>
    public static Bundle? GetUiAssetBundle(string bundleName)
    {
        if (FileOf(bundleName) is not { Length: > 0 } path) return null;
        AssetBundleInfo.TestUse[path] = AssetBundleInfo.TestUse.GetValueOrDefault(path) + 1;
        return ResourceLoad.OpenBundle(path);
    }

    // ---- closing ----

    /// <summary>Looks within a second whether anybody still needs the bundle.</summary>
    public static void CheckAssetBundleInfo(string abName)
    {
        if (m_dontUnloadDic.Contains(abName)) return;
        m_waitCheckList.Enqueue(abName);
        if (m_bChecking) return;
        m_bChecking = true;
        GameTimers.inst.Add(1, 0, OnCheckUnusedEvent);
    }

    public static void CheckAllUnused()
    {
        foreach ((string name, AssetBundleInfo bundle) in m_loadDic)
            if (bundle.IsUnused) CheckAssetBundleInfo(name);
    }

    public static void OnCheckUnusedEvent(object? param)
    {
        while (m_waitCheckList.TryDequeue(out string? name))
        {
            if (!m_loadDic.TryGetValue(name, out AssetBundleInfo? bundle) || !bundle.IsUnused) continue;
            m_loadDic.Remove(name);
            bundle.Dispose();
            DebugLog.Write($"check \"{name}\" is unused , and remove it");
        }
        StopCheckUnused();
    }

    public static void StopCheckUnused()
    {
        GameTimers.inst.Remove(OnCheckUnusedEvent);
        m_bChecking = false;
    }

    public static void AddDontUnloadBundleName(string abName) => m_dontUnloadDic.Add(abName);

    /// <summary>Closes all bundles that were opened here and reads the record anew when it is next needed.</summary>
    public static void ResetAll()
    {
        AssetBundleInfo[] open = [.. m_loadDic.Values];
        m_loadDic.Clear();
        foreach (AssetBundleInfo bundle in open) bundle.Dispose();
        m_assetInfoDic.Clear();
        m_dirDic.Clear();
        m_fileDic = null;
    }

    public static void LogAllLoadAB()
    {
        foreach (string name in m_loadDic.Keys) DebugLog.Write(name + " 加载中");
        DebugLog.Write($"总个数 {m_loadDic.Count}");
    }

    // ---- loading ahead ----

    public static void Preload(List<string> resNameList, bool bAllInAB, string name, Action? doneCall)
    {
        LoadAsyncTask task = new() { name = name, doneCall = doneCall };
        foreach (string each in resNameList)
        {
            if (Open(each, preload: true) is not var (bundle, path)) continue;
            if (bAllInAB) bundle.PreloadAll<EngineObject>();
            else bundle.Preload<EngineObject>(path);
            bundle.Retain();
            task.requestList.Add(bundle);
        }
        m_taskList.Add(task);
        StartPreload();
    }

    public static void StartPreload()
    {
        if (m_bPreloading) return;
        m_bPreloading = true;
        GameTimers.inst.Add(0.1f, 0, UpdatePreload);
    }

    public static void StopPreload()
    {
        GameTimers.inst.Remove(UpdatePreload);
        m_bPreloading = false;
    }

    public static void UpdatePreload(object? param)
    {
        foreach (LoadAsyncTask task in m_taskList.ToArray().Reverse())
        {
            if (!task.requestList.TrueForAll(bundle => bundle.IsPreloadDone())) continue;
            m_taskList.Remove(task);
            foreach (AssetBundleInfo bundle in task.requestList) bundle.Release();
            if (!task.isStop) task.doneCall?.Invoke();
        }
        if (m_taskList.Count == 0) StopPreload();
    }

    /// <summary>They end without a word.</summary>
    public static void StopPreloadTaskByName(string name)
    {
        foreach (LoadAsyncTask task in m_taskList)
            if (task.name == name) task.isStop = true;
    }
}
