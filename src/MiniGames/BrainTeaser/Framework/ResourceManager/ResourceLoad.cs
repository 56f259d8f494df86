using System.Text;
using Newtonsoft.Json;
using Ostra.Base;

namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

/// <summary>
/// The game's files: where they are, what it remembers about itself, its language, and assets by short names. These come from bundles of
/// its own if <see cref="EnableAssetBundle"/> says so; a game that the host opens has none, and loads by the host.
/// </summary>
public static class ResourceLoad
{
    static readonly Dictionary<int, string> m_refrencePathDic = []; // by the asset's number
    static readonly Dictionary<int, int> m_refrenceCountDic = [];
    static string m_fileMarkForLang = "";
    static LanguageType m_curLang = LanguageType.zh_cn;
    static AppInfo? _localAppInfo;

    public static bool EnableAssetBundle { get; set; }

    // ---- places ----

    public static string GetUpdateResPath() => PathUtil.DataPath + "/update";
    public static string GetLocalDataPath() => PathUtil.DataPath + "/local";
    public static string GetPackageResPath() => PathUtil.AppContentPath + "casualgame/tessolin/pkg";
    public static string? GetObbResPath() => null;
    public static void MakePath() => GameFiles.ClaimFolder(GetUpdateResPath());

    public static void InitResourceLoad()
    {
        ClearLocalAppInfo();
        OpenGuard();
        CheckUnusedUpdate();
        InitSearchPaths();
        FetchedUpdate.TakeOver();
        CurLang = GetLocalAppInfo().curLanguage;
    }

    /// <summary>What was downloaded hides what the game came with.</summary>
    public static void InitSearchPaths()
    {
        AssetBundleManager.AddFullPath(PathConst.AB_DIR_WITH_ASSETS + "/?", false);
        FileUtils files = FileUtils.Instance;
        files.IsUseObb = false;
        if (!files.SearchPathArray.Contains(GetUpdateResPath())) files.AddSearchPath(GetUpdateResPath(), true);
        if (!files.SearchPathArray.Contains(GetPackageResPath())) files.AddSearchPath(GetPackageResPath(), false);
    }

    /// <summary>
    /// Updates that another program has fetched go, and what an interrupted first start or a damaged record left: old content must not hide
    /// newer one. The player's language stays, and so does what somebody is writing: on a slow disk the first start's copies come when the
    /// player has left and returned, or has opened a second window.
    /// </summary>
    public static void CheckUnusedUpdate()
    {
        if (ReadRecord<AppInfo>($"{GetPackageResPath()}/{PathConst.APP_INFO_FILE_NAME}") is not { } packaged) return;
        packaged.packageHash = packaged.assetTotalHash;
        string update = GetUpdateResPath();
        if (ReadRecord<AppInfo>(AppInfoFile) is { } saved)
        {
            string content = $"{update}/{PathConst.ASSET_INFO_FILE_NAME}";
            bool signed = Guard is { IsOn: false } or { Kept: not null };
            bool copied = saved.isReleaseOk || WholeFile.Unfinished(update).Length > 0
                || !FileUtils.Instance.IsDirectoryExit(update + "/Release"); // only games of their own copy files
            bool whole = copied && (!File.Exists(content) || ReadRecord<AssetTotalInfo>(content) is { IsSound: true } && signed);
            if (whole && saved.appVersion == packaged.appVersion && saved.packageHash == packaged.packageHash) return;
            packaged.curLanguage = saved.curLanguage;
        }
        DebugLog.Write("删除更新目录");
        try
        {
            string[] files = GameFiles.List(update, "*", SearchOption.AllDirectories);
            foreach (string file in files.Except(WholeFile.Unfinished(update))) GameFiles.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning($"{update} can't be deleted: {e.Message}"); }
        FileUtils.Instance.PurgeCachedEntries();
        KeepLocalAppInfo(packaged);
    }

    // ---- what is the publisher's ----

    /// <summary>Where a release has the game's files. Beside what was downloaded lies the list of the release that it is from.</summary>
    internal const string ReleasePath = "casualgame/tessolin", SignedList = "signed.txt";

    static ReleaseGuard? guard;

    internal static ReleaseGuard Guard => guard ?? OpenGuard();
    internal static ReleaseGuard OpenGuard() => guard = new($"{GetUpdateResPath()}/{SignedList}");
    internal static bool Takes(string url, byte[] bytes) => Guard.Takes(url, bytes);

    /// <summary>Opens a bundle, if it is one that the game came with or that the publisher has signed.</summary>
    internal static Bundle? OpenBundle(string path) => Bundle.Open(GameFiles.ToRead(path), test: TestOf(path));

    internal static Predicate<ReadOnlyMemory<byte>>? TestOf(string path)
    {
        string name = Path.GetRelativePath(GetUpdateResPath(), path).Replace('\\', '/');
        return name.StartsWith("../", StringComparison.Ordinal) || Path.IsPathRooted(name) ? null : Guard.TestOf($"{ReleasePath}/{name}");
    }

    // ---- records ----

    /// <summary>None if there is no such file, or it is damaged.</summary>
    internal static T? ReadRecord<T>(string name) where T : class
    {
        try
        {
            byte[]? bytes = Path.IsPathRooted(name) ? SavedFile.Read(name) : FileUtils.Instance.GetDataFromFile(name);
            return bytes is null ? null : Json.Read<T>(GameFiles.TextOf(bytes));
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{name} can't be read: {e.Message}");
            return null;
        }
    }

    static string AppInfoFile => $"{GetUpdateResPath()}/{PathConst.APP_INFO_FILE_NAME}";

    public static AppInfo GetLocalAppInfo() =>
        _localAppInfo ??= ReadRecord<AppInfo>(AppInfoFile) ?? ReadRecord<AppInfo>(PathConst.APP_INFO_FILE_NAME) ?? new() { curLevel = 10 };

    /// <summary>Waits until it is saved.</summary>
    public static bool SaveLocalAppInfo(AppInfo appInfo)
    {
        if (KeepLocalAppInfo(appInfo).Result is null) return true;
        ClearLocalAppInfo();
        return false;
    }

    /// <summary>The same beside the frames.</summary>
    internal static Task<Exception?> KeepLocalAppInfo(AppInfo appInfo) =>
        SavedFile.Save(AppInfoFile, Encoding.UTF8.GetBytes(Json.Write(appInfo)));

    /// <summary>It is read again when it is next needed.</summary>
    public static void ClearLocalAppInfo() => _localAppInfo = null;

    public static int GetResourceLevel() => GetLocalAppInfo().curLevel;
    public static bool CheckIsInBasicLevel() => GetResourceLevel() < 2;

    public static bool UpdateResourceLevel(int newLv)
    {
        GetLocalAppInfo().curLevel = newLv;
        return SaveLocalAppInfo(GetLocalAppInfo());
    }

    /// <summary>Whoever reads the file meanwhile finds the old one whole.</summary>
    public static void SaveFile(byte[] bytes, string path) => WholeFile.Write(path, bytes);

    public static void SaveJson(object data, string path) => SaveFile(Encoding.UTF8.GetBytes(Json.Write(data)), path);

    // ---- language ----

    public static LanguageType CurLang
    {
        get => m_curLang;
        set
        {
            (m_curLang, m_fileMarkForLang) = (value, value.ToString());
            AppInfo record = GetLocalAppInfo();
            if (record.curLanguage == value) return;
            record.curLanguage = value;
            KeepLocalAppInfo(record);
        }
    }

    public static string GetLanguageMark() => m_fileMarkForLang;

    // ---- assets ----

    /// <summary>An object that its pool had left, or a new one.</summary>
    public static SceneObject? LoadPrefab(string name)
    {
        if (PrefabPoolManager.Instance.Get(name) is { Alive: true } pooled) return pooled;
        SceneObject? made = null;
        if (EnableAssetBundle)
        {
            if (AssetBundleManager.FindFullName(name) is not { } full) return null;
            made = AssetBundleManager.LoadGameObject(full);
        }
        if (made) made!.GetOrAdd<PrefabInfo>().prefabName = name;
        else Log.Error($"LoadPrefab error ! name = {name}，资源不存在或者有问题");
        return made;
    }

    public static SceneObject? LoadPrefabWithTime(string name, float delay) => null;

    public static Material? LoadMaterial(string name) => LoadResource<Material>(name);
    public static Shader? LoadShader(string name) => LoadResource<Shader>(name);
    public static SoundClip? LoadAudioClip(string name, string ext = "") => LoadResource<SoundClip>(name);
    public static Texture? LoadTexture(string name, string ext = "") => LoadResource<Texture>(name);
    public static Sprite? LoadSprite(string name, string ext = "") => LoadResource<Sprite>(name);
    public static Sprite? LoadSpriteAtlasForUi(string name) => LoadResource<Sprite>(name);

    /// <summary>Counted: the bundle stays open until each load has been given back by <see cref="UnloadResource"/>.</summary>
    public static T? LoadResource<T>(string name) where T : EngineObject
    {
        if (Retained<T>(name) is not var (asset, full)) return null;
        if (m_refrenceCountDic.TryGetValue(asset.Id, out int count)) m_refrenceCountDic[asset.Id] = count + 1;
        else (m_refrencePathDic[asset.Id], m_refrenceCountDic[asset.Id]) = (full, 1);
        return asset;
    }

    static (T Asset, string Name)? Retained<T>(string name) where T : EngineObject =>
        EnableAssetBundle && AssetBundleManager.FindFullName(name) is { } full
            && AssetBundleManager.LoadAssetAndRetainAB<T>(full) is { Alive: true } asset ? (asset, full) : null;

    /// <param name="bAfterRemove">The bundle may close as soon as nobody else needs it; otherwise it stays.</param>
    static T? LoadData<T>(string name, bool bAfterRemove) where T : EngineObject
    {
        if (Retained<T>(name) is not var (asset, full)) return null;
        if (bAfterRemove) AssetBundleManager.ReleaseAB(full);
        return asset;
    }

    public static TextAsset? LoadTextAsset(string name, bool bAfterRemove, string ext = "") => LoadData<TextAsset>(name, bAfterRemove);
    
    public static DataAsset? LoadScriptableObject(string name, bool bAfterRemove, string ext = "") =>
        LoadData<DataAsset>(name, bAfterRemove);
    public static ShaderCollection? LoadSVC(string name) => LoadData<ShaderCollection>(name, false);

    /// <summary>The bundle stays open as long as the object lives.</summary>
    public static T? LoadResourceWithBinding<T>(SceneObject bindObj, string name) where T : EngineObject =>
        EnableAssetBundle && AssetBundleManager.FindFullName(name) is { } full
            ? AssetBundleManager.LoadAssetWithBinding<T>(bindObj, full) : null;

    public static T[]? LoadAllAssetInDir<T>(string dirName) where T : EngineObject =>
        EnableAssetBundle ? [.. AssetBundleManager.GetAllFileInDir(dirName).Select(LoadResource<T>).OfType<T>()] : null;

    public static void UnloadResource(EngineObject? asset)
    {
        if (ReferenceEquals(asset, null) || !m_refrenceCountDic.TryGetValue(asset.Id, out int count)) return;
        AssetBundleManager.ReleaseAB(m_refrencePathDic[asset.Id]);
        m_refrenceCountDic[asset.Id] = count - 1;
        if (count > 1) return;
        m_refrenceCountDic.Remove(asset.Id);
        m_refrencePathDic.Remove(asset.Id);
    }

    public static void UnloadAllAsset<T>(T[] assets) where T : EngineObject
    {
        foreach (T asset in assets) UnloadResource(asset);
    }

    /// <summary>Calls back when all is loaded, at once if nothing is to load; without bundles of its own never.</summary>
    public static void PreloadResource(List<string> nameList, bool bAllInAB, string name, Action? doneCall)
    {
        if (!EnableAssetBundle) return;
        List<string> found = [.. nameList.Select(AssetBundleManager.FindFullName).OfType<string>()];
        if (found.Count > 0) AssetBundleManager.Preload(found, bAllInAB, name, doneCall);
        else doneCall?.Invoke();
    }

    public static void StopPreloadByName(string name) => AssetBundleManager.StopPreloadTaskByName(name);

    public static void AddDontUnload(string abName)
    {
        if (EnableAssetBundle) AssetBundleManager.AddDontUnloadBundleName(abName);
    }

    public static void CheckAllAssetBundle() => AssetBundleManager.CheckAllUnused();

    public static void UnloadAllResource()
    {
        if (EnableAssetBundle) AssetBundleManager.ResetAll();
        FileUtils.Instance.PurgeCachedEntries();
    }
}
