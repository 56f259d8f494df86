namespace Ostra.Base;

// From a request to the open bundle. Scripts may be stored encrypted; all else the engine opens where it lies.
public partial class AssetBundleManager
{
    /// <summary>Seconds between the looks for bundles that nothing brings.</summary>
    public static int CHECK_FAKE_AB_SEC = 3;

    /// <summary>Suffixes of the variants in use, the best first.</summary>
    public static string[] m_Variants = [];

    static BundleManifest? m_AssetBundleManifest;

    /// <summary>The bundles that asked names stood for at their last request.</summary>
    static readonly Dictionary<string, string> chosenVariants = [];

    // From the channel's configuration: every so many bytes of built-in files are inverted, and where bundles begin in their files.
    static int m_workparam, m_abBaseOffset, m_abNameMod;

    static EncryptResourceWorker? m_EncryptResourceWorker;

    /// <summary>How the engine opens a file; tests give operations that end when they say so.</summary>
    internal static Func<string, uint, long, Predicate<ReadOnlyMemory<byte>>?, BundleOperation> openFile = Bundle.OpenAsync;

    static readonly List<LoadedAssetBundle> missed = [];
    float lastCheckFakeTime;

    public static string[] Variants
    {
        get => m_Variants;
        set => m_Variants = value;
    }

    public static BundleManifest? AssetBundleManifestObject
    {
        set => m_AssetBundleManifest = value;
    }

    // ---- requests ----

    /// <summary>Calls back with the bundle's first asset, whatever name and type are given.</summary>
    public static void LoadAssetAsync(
        string assetBundleName, string? assetName, Type? type, Action<object?>? callback, bool isManifest = false) =>
        Request(assetBundleName, callback, all: false, isManifest);

    /// <summary>Calls back with an array of all assets.</summary>
    public static void LoadAssetBundleLoadAllAssetsAsync(string assetBundleName, Action<object?>? callback) =>
        Request(assetBundleName, callback, all: true, isManifest: false);

    public static AssetBundleLoadOperation LoadLevelAsync(string assetBundleName, string levelName, bool isAdditive)
    {
        LoadAssetBundle(assetBundleName, false);
        AssetBundleLoadLevelOperation load = new(assetBundleName, levelName, isAdditive);
        m_InProgressOperations.Add(load);
        return load;
    }

    static void Request(string name, Action<object?>? callback, bool all, bool isManifest)
    {
        bool usable = LoadAssetBundle(name, isManifest);
        if (GetLoadState(name) is not { } bundle)
        {
            Log.Error($"{(all ? nameof(LoadAssetBundleLoadAllAssetsAsync) : nameof(LoadAssetAsync))} error no GetLoadState:{name}");
            m_ListToCallback.Enqueue(new(callback, null));
            return;
        }
        BundleAnswer answer = all ? bundle.All : bundle.First;
        if (answer.Known is { } known)
        {
            m_ListToCallback.Enqueue(new(callback, known));
            return;
        }
        answer.Add(callback);
        if (!awaited.Contains(bundle)) awaited.Add(bundle);
        if (usable) TriggerCheckLoaded(bundle.Name);
    }

    /// <summary>Counts a request of the bundle and starts what isn't open yet. True when all of it is.</summary>
    public static bool LoadAssetBundle(string assetBundleName, bool isLoadingAssetBundleManifest)
    {
        if (string.IsNullOrEmpty(assetBundleName)) return false;
        if (isLoadingAssetBundleManifest) return LoadAssetBundleInternal(assetBundleName, true);
        if (assetBundleName.Contains('.') && GetLoadState(assetBundleName) is not { m_ReferencedCount: > 0 })
            chosenVariants[assetBundleName] = RemapVariantName(assetBundleName);
        string name = VariantOf(assetBundleName);
        return LoadAssetBundleInternal(name) & LoadDependencies(name);
    }

    /// <summary>The bundle that a name stands for: the same for a request and its release, whatever is chosen meanwhile.</summary>
    static string VariantOf(string name) => chosenVariants.GetValueOrDefault(name, name);

    /// <summary>Of "hero.hd" and "hero.sd" the one whose suffix stands first in <see cref="Variants"/>.</summary>
    public static string RemapVariantName(string assetBundleName)
    {
        if (m_AssetBundleManifest == null || !assetBundleName.Contains('.')) return assetBundleName;
        string[] existing = m_AssetBundleManifest.AllBundlesWithVariant;
        if (!existing.Contains(assetBundleName)) return assetBundleName;
        string stem = assetBundleName[..(assetBundleName.IndexOf('.') + 1)];
        foreach (string variant in m_Variants)
            if (existing.Contains(stem + variant)) return stem + variant;
        return assetBundleName;
    }

    static LoadedAssetBundle Record(string name)
    {
        if (!m_LoadedAssetBundles.TryGetValue(name, out LoadedAssetBundle? bundle)) m_LoadedAssetBundles[name] = bundle = new(name);
        return bundle;
    }

    /// <summary>Counts a request of the bundle alone, without those that it needs, and starts it. True when it is open.</summary>
    /// <param name="assetBundleName">Taken as it stands: the choice among variants was made before.</param>
    public static bool LoadAssetBundleInternal(string assetBundleName, bool isLoadingAssetBundleManifest = false)
    {
        if (string.IsNullOrEmpty(assetBundleName)) return false;
        LoadedAssetBundle bundle = Record(assetBundleName);
        bundle.m_ReferencedCount++;
        if (bundle.IsMem) return true;
        if (bundle.m_ReferencedCount == 1 && bundle.IsIdle) // else it is on its way, or waits for the repair
            StartLoading(bundle);
        return false;
    }

    /// <summary>Counts a request of each bundle that this one needs, on all levels. True when all are open.</summary>
    public static bool LoadDependencies(string assetBundleName)
    {
        if (m_AssetBundleManifest == null)
        {
            Log.Error("Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
            return false;
        }
        LoadedAssetBundle bundle = Record(assetBundleName);
        if (bundle.Dependencies == null)
        {
            string[] names = m_AssetBundleManifest.GetAllDependencies(bundle.Name);
            bundle.Dependencies = Array.ConvertAll(names, name => Record(RemapVariantName(name)));
            foreach (LoadedAssetBundle needed in bundle.Dependencies) needed.Owners.Add(bundle);
        }
        bool open = true;
        foreach (LoadedAssetBundle needed in bundle.Dependencies) open &= LoadAssetBundleInternal(needed.Name);
        return open;
    }

    // ---- the start of a load ----

    static void StartLoading(LoadedAssetBundle bundle)
    {
        bundle.Error = null;
        if (GetHashCheck(bundle.Name) is not { } place)
        {
            ForgetKeptList();
            Log.Error(bundle.Name + " can not load");
            PutOff(bundle, "no list names it");
            return;
        }
        if (AssetLoader.PrintAB) Log.Warning("BaseLoad_Load_AB:" + bundle.Name);
        SetLoading(bundle);
        if (place == hashRemote) Download(bundle);
        else if (IsEncryptType(bundle.Name)) Read(bundle, place, encrypted: true);
        else if (place != hashStreamingAssets) Open(bundle, place, offset: 0);
        else if (m_abBaseOffset >= 1 && m_abNameMod >= 1) Open(bundle, place, GetABOffset(m_abBaseOffset, m_abNameMod, bundle.Name));
        else if (m_workparam >= 1) Read(bundle, place, encrypted: false);
        else Open(bundle, place, offset: 0);
    }

    static void SetLoading(LoadedAssetBundle bundle)
    {
        if (bundle.Loading.List == null) m_BundleToLoading.AddFirst(bundle.Loading);
    }

    static void Open(LoadedAssetBundle bundle, hashCheck place, int offset)
    {
        GetMixedRealABPath(place.pathFunc!(bundle.Name)!, out string path);
        bundle.Place = place;
        bundle.m_AssetBundleRequest = LoadFromFileAsync(bundle, path, EngineCrc(bundle), offset);
    }

    /// <summary>Begins to open a bundle, unless that is under way.</summary>
    public static BundleOperation LoadFromFileAsync(LoadedAssetBundle la, string path, uint crc, long offset) =>
        Running(la, nameof(LoadFromFileAsync)) ?? openFile(path, crc, offset, TestOf(la));

    /// <summary>The same with a bundle that has been read or downloaded.</summary>
    public static BundleOperation LoadFromMemoryAsync(LoadedAssetBundle la, byte[] binary, uint crc) =>
        Running(la, nameof(LoadFromMemoryAsync)) ?? Bundle.OpenAsync(binary, crc);

    static BundleOperation? Running(LoadedAssetBundle bundle, string step)
    {
        if (bundle.m_AssetBundleRequest != null) Log.Error($"AssetBundleCreateRequest exist-{step}:{bundle.Name}");
        return bundle.m_AssetBundleRequest;
    }

    /// <summary>Whether a copy is the publisher's. What came with the program is.</summary>
    static Predicate<ReadOnlyMemory<byte>>? TestOf(LoadedAssetBundle bundle) =>
        bundle.Place is { } place && place == hashStreamingAssets
            ? null
            : ReleaseGuard.Game.TestOf(PathInRelease(GetEncryAssetBundleName(bundle.Name)));

    static void Read(LoadedAssetBundle bundle, hashCheck place, bool encrypted)
    {
        bundle.Place = place;
        bundle.m_WWW = new(bundle.Name, place.pathFunc!(bundle.Name), encrypted) { Test = TestOf(bundle) };
        m_EncryptResourceWorker!.RequestLoad(bundle.m_WWW);
    }

    /// <summary>What the opened bundle must add up to, decrypted; 0 leaves it untested.</summary>
    static uint EngineCrc(LoadedAssetBundle bundle)
    {
        uint crc = (uint)(GetHashCheck(bundle.Name)?.GetDrumalCrc(GetEncryAssetBundleName(bundle.Name)) ?? 0);
        if (crc == 0) Log.Warning("crc==0 " + bundle.Name);
        return crc;
    }

    // ---- each frame ----

    static void CheckBundleToLoad()
    {
        bool news = troubled || !IsIdle;
        for (LinkedListNode<LoadedAssetBundle>? node = m_BundleToLoading.First; node != null;)
        {
            LinkedListNode<LoadedAssetBundle>? next = node.Next; // this one may leave
            LoadedAssetBundle bundle = node.Value;
            if (StepLoading(bundle))
            {
                m_BundleToLoading.Remove(node);
                if (bundle.IsMem)
                {
                    foreach (LoadedAssetBundle owner in bundle.Owners) TriggerCheckLoaded(owner.Name);
                    TriggerCheckLoaded(bundle.Name);
                }
            }
            node = next;
        }
        if (news) TellTrouble();
        for (int i = 0; i < m_InProgressOperations.Count;)
        {
            if (m_InProgressOperations[i].Update()) i++;
            else m_InProgressOperations.RemoveAt(i);
        }
    }

    /// <summary>
    /// Passes on what has arrived. True when the bundle is open, or when nothing brings it any more: then the repair sees to it.
    /// </summary>
    static bool StepLoading(LoadedAssetBundle bundle)
    {
        if (bundle.m_cWWW is { isDone: true } download) StepDownload(bundle, download);

        if (bundle.m_WWW is { } reader && (reader.error != null || reader.isDone))
        {
            bundle.m_WWW = null;
            if (reader.error is { } error) ReadFailed(bundle, error);
            else if (reader.bytes != null) bundle.m_AssetBundleRequest = LoadFromMemoryAsync(bundle, reader.bytes, EngineCrc(bundle));
        }

        if (bundle.m_AssetBundleRequest is { Done: true } opened)
        {
            bundle.m_AssetBundleRequest = null;
            bundle.m_AssetBundle = opened.Bundle;
            if (!bundle.IsMem)
            {
                Log.Error("m_AssetBundle create null:" + bundle.Name);
                GiveUp(bundle, opened.Error ?? "it doesn't open");
                ReWWW(bundle, "ab_init_failed");
            }
            else if (bundle.HasFailed)
            {
                bundle.Recovered();
                foreach (LoadedAssetBundle other in m_LoadedAssetBundles.Values) other.Hurry(); // the host may be there again
            }
        }
        return bundle.IsMem || bundle.IsIdle;
    }

    static void ReadFailed(LoadedAssetBundle bundle, string error)
    {
        Log.Error($"Downloading {bundle.Name} {error}");
        TrackEvent("asset_load_error", new() { ["asset_name"] = bundle.Name, ["error_msg"] = error }, JsonModule.Indented);

        GiveUp(bundle, error);
        if (hashRemote != null && !bundle.HasFailed && GetHashCheck(bundle.Name) != hashRemote) StartLoading(bundle); // another copy
        bundle.Error = error;
    }

    /// <summary>
    /// The copy at hand doesn't count any more. There may be another one, else the next comes from a host; but what has just come from
    /// there would be the same again.
    /// </summary>
    static void GiveUp(LoadedAssetBundle bundle, string error)
    {
        bundle.Error = error;
        if (bundle.Place == hashRemote || bundle.Place == hashCaching) PutOff(bundle, error);
        else if (hashRemote != null && bundle.Place != null)
        {
            string stored = GetEncryAssetBundleName(bundle.Name);
            bundle.Place.Remove(stored);
            if (bundle.Place == hashStreamingAssets) damagedBuiltIns.Add(stored);
        }
    }

    /// <summary>Now and then, what somebody wants and nothing brings is fetched anew.</summary>
    void CheckFakeBundle()
    {
        if (Clock.RealTime - lastCheckFakeTime < CHECK_FAKE_AB_SEC) return;
        lastCheckFakeTime = Clock.RealTime;
        FetchMissing();
    }

    static void FetchMissing()
    {
        foreach (LoadedAssetBundle bundle in m_LoadedAssetBundles.Values)
            if (bundle.MissOperate) missed.Add(bundle);
        foreach (LoadedAssetBundle bundle in missed) ReWWW(bundle, "MissOperate");
        missed.Clear();
    }
}
