using System.Text;

namespace Ostra.Base;

/// <summary>
/// Keeps all asset bundles. A request counts a bundle and what it needs, and starts what isn't there; a release counts down, and
/// closes nothing before memory runs low. Once a frame the pump moves everything that is under way. One component of this
/// type lives in the game, the state is static, and the program asks through <see cref="AssetLoader"/>.
/// <para>The other files of this class: start-up, loading, downloads, unloading, single steps; hash lists, locations, events.</para>
/// </summary>
public partial class AssetBundleManager : Component
{
    /// <summary>Passes of the pump in a frame.</summary>
    public static int UPDATE_NUM = 1;

    /// <summary>Hears of milestones that scripts report to one another.</summary>
    public static Action<string, object?>? on_event;

    // Every bundle that was ever asked for, and the five lists that carry it from the request to the end. Each is walked in one place.
    static readonly Dictionary<string, LoadedAssetBundle> m_LoadedAssetBundles = new(SUGGEST_MAX_ASSETBUNDLE_COUNT);
    static readonly LinkedList<LoadedAssetBundle> m_BundleToLoading = []; // on their way, the newest first
    static readonly List<AssetBundleLoadOperation> m_InProgressOperations = []; // scenes
    static readonly List<LoadedAssetBundle> m_BundleToCallback = []; // something opened that their callers wait for
    static readonly Queue<CallBackConfig> m_ListToCallback = [];
    static readonly LinkedList<LoadedAssetBundle> m_BundleToUnLoad = []; // releases, the newest first; a bundle may have several

    static readonly List<LoadedAssetBundle> awaited = []; // somebody asked for something out of them

    const int StartsPerPass = 200; // of asset loads, which take some microseconds each
    static int startsLeft;

    readonly DebugSecret secret = new(Common.BuildSettings.DebugTaps);

    /// <summary>Nothing is on its way.</summary>
    public static bool IsIdle => m_BundleToLoading.Count == 0;
    public static int Count => m_LoadedAssetBundles.Count;

    public static LoadedAssetBundle? GetLoadState(string? assetBundleName) =>
        assetBundleName == null ? null : m_LoadedAssetBundles.GetValueOrDefault(VariantOf(assetBundleName));

    /// <summary>None as long as the bundle or one that it needs is unknown or, with <paramref name="checkAB"/>, not open.</summary>
    /// <param name="error">Why the bundle will never come.</param>
    public static LoadedAssetBundle? GetLoadedAssetBundle(string assetBundleName, out string? error, bool checkAB)
    {
        error = null;
        if (GetLoadState(assetBundleName) is not { } bundle) return null;
        if (hashRemote == null || !IsInRemote(bundle.Name)) // else it is fetched again
            error = bundle.Error ?? bundle.Dependencies?.FirstOrDefault(needed => needed.Error != null)?.Error;
        return error == null && (!checkAB || bundle.IsUsable) ? bundle : null;
    }

    /// <summary>Neither this machine nor a host has the bundle, or one that it needs.</summary>
    internal static bool IsLost(LoadedAssetBundle bundle) =>
        IsGone(bundle) || Array.Exists(bundle.Dependencies ?? [], static needed => IsGone(needed));

    static bool IsGone(LoadedAssetBundle bundle) =>
        bundle is { Error: not null, IsIdle: true } && (hashRemote == null || !IsInRemote(bundle.Name));

    /// <summary>Whether the content has the bundle, and this program all types that it and those it needs are made of.</summary>
    public static bool CanMake(string assetBundleName)
    {
        string name = RemapVariantName(assetBundleName);
        if (m_AssetBundleManifest is not { Alive: true } manifest || !manifest.Contains(name)) return false;
        string[] missing = manifest.GetMissingTypes(name);
        if (missing.Length > 0) Log.Warning($"This program can't make {assetBundleName}: it has no {string.Join("; ", missing)}");
        return missing.Length == 0;
    }

    /// <summary>The first asset of a bundle, if somebody has asked for it already.</summary>
    public static object? GetAssets(string assetBundleName) => GetLoadState(assetBundleName)?.First.Known;

    /// <summary>Of a bundle and those that it needs, the ones that aren't open yet.</summary>
    public static List<string> CheckLoadDependencies(string assetBundleName)
    {
        List<string> missing = [];
        if (GetLoadState(assetBundleName) is not { } bundle) return missing;
        if (!bundle.IsMem) missing.Add(bundle.Name);
        // One that was loaded for another's sake alone has not been asked yet what it needs.
        IEnumerable<string> dependencies = bundle.Dependencies != null ? bundle.Dependencies.Select(static part => part.Name)
            : HasManifest ? m_AssetBundleManifest!.GetAllDependencies(bundle.Name).Select(RemapVariantName) : [];
        foreach (string needed in dependencies)
            if (m_LoadedAssetBundles.TryGetValue(needed, out LoadedAssetBundle? part) && !part.IsMem) missing.Add(needed);
        return missing;
    }

    public static void OnEvent(string mark, object? args) => on_event?.Invoke(mark, args);

    // ---- the pump ----

    protected override void OnUpdate()
    {
        for (int i = 0; i < UPDATE_NUM; i++) _Update();
    }

    void _Update()
    {
        CheckBundleToLoad();
        CheckBundleToCallBack();
        AnswerForWhatIsLost();
        CheckListToCallBack();
        CheckRemoveBundle();
        CheckFakeBundle();
        if (hashLocal is { isDirty: true }) UpdateFileTxt(wait: false);
        if (secret.Check())
        {
            secret.Reset();
            Dump();
        }
    }

    /// <summary>The callers of a bundle may get their answer: the bundle itself or something it needs has opened.</summary>
    public static void TriggerCheckLoaded(string assetBundleName)
    {
        if (!m_LoadedAssetBundles.TryGetValue(assetBundleName, out LoadedAssetBundle? bundle) || bundle.ToBeServed) return;
        bundle.ToBeServed = true;
        m_BundleToCallback.Add(bundle);
    }

    static void CheckBundleToCallBack()
    {
        startsLeft = StartsPerPass;
        for (int i = m_BundleToCallback.Count - 1; i >= 0; i--) // callers may add to the end
        {
            LoadedAssetBundle bundle = m_BundleToCallback[i];
            bool due = bundle.ToBeServed;
            bundle.ToBeServed = false;
            if (due && bundle.IsUsable && !(Serve(bundle, bundle.First) & Serve(bundle, bundle.All))) bundle.ToBeServed = true;
            else m_BundleToCallback.RemoveAt(i); // it comes back when the next of its dependencies opens
        }
    }

    /// <summary>False as long as the answer is being loaded.</summary>
    static bool Serve(LoadedAssetBundle bundle, BundleAnswer answer)
    {
        if (!answer.Wanted) return true;
        if (!answer.Load(bundle, ref startsLeft)) return false;
        object? asset = answer.Known;
        if (asset == null) Log.Info($"{Clock.RealTime}trigger loaded error:{bundle.Name}");

        List<LoadConfig> callers = answer.TakeCallers();
        if (bundle.m_ReferencedCount < 1)
        {
            bundle.Forgotten++;
            return true;
        }
        foreach (LoadConfig caller in callers)
        {
            try
            {
                caller.Call(asset);
            }
            catch (Exception e)
            {
                string text = ScriptLog.Error($"{bundle.Name}|{e}");
                TrackEvent("asset_callback_error", new() { ["asset_name"] = bundle.Name, ["err"] = text }, JsonModule.Indented);
            }
        }
        return true;
    }

    /// <summary>Whoever waits for what nothing brings gets nothing: he may have to go on without it.</summary>
    static void AnswerForWhatIsLost()
    {
        for (int i = awaited.Count - 1; i >= 0; i--)
        {
            LoadedAssetBundle bundle = awaited[i];
            bool wanted = bundle.First.Wanted || bundle.All.Wanted;
            if (wanted && (bundle.m_IsLoadingAssetBundleManifest || !IsLost(bundle))) continue; // start-up tries again by itself
            awaited.RemoveAt(i);
            if (!wanted) continue;
            Log.Error($"{bundle.Name} never comes");
            foreach (LoadConfig caller in bundle.First.TakeCallers().Concat(bundle.All.TakeCallers()))
                if (bundle.m_ReferencedCount > 0) m_ListToCallback.Enqueue(new(caller.callback, null));
        }
    }

    static void CheckListToCallBack()
    {
        for (int count = m_ListToCallback.Count; count > 0; count--) // who asks again in his callback gets it in the next pass
        {
            CallBackConfig answer = m_ListToCallback.Dequeue();
            try
            {
                answer.callback?.Invoke(answer.obj);
            }
            catch (Exception e)
            {
                Log.Error(e.ToString());
            }
        }
    }

    // ---- for testers ----

    static void Dump()
    {
        Log.Info($"******************m_BundleToLoading{m_BundleToLoading.Count}");
        foreach (LoadedAssetBundle bundle in m_BundleToLoading) Log.Info("Loading-" + State(bundle));
        Log.Info($"******************m_BundleToCallback{m_BundleToCallback.Count}");
        foreach (LoadedAssetBundle bundle in m_BundleToCallback) Log.Info("Callback-" + State(bundle));
        foreach (LoadedAssetBundle bundle in m_LoadedAssetBundles.Values)
            if (bundle.First.Wanted || bundle.All.Wanted)
                Log.Info($"m_abCallbackDic:{bundle.Name} cbs:{bundle.First.Callers.Count + bundle.All.Callers.Count}");
        FSMgr.Instance.Print();

        StringBuilder held = new();
        foreach (LoadedAssetBundle bundle in m_LoadedAssetBundles.Values)
        {
            if (bundle.m_ReferencedCount == 0) continue;
            held.Append($"la:-{bundle.Name},rc:{bundle.m_ReferencedCount},IsResValid:{bundle.IsResValid}\n");
            foreach (LoadedAssetBundle needed in bundle.IsResValid ? bundle.Dependencies ?? [] : [])
            {
                if (needed.IsResValid) continue;
                string text = $"--{needed.Name},rc:{needed.m_ReferencedCount},IsResValid:{needed.IsResValid}";
                held.Append(needed.m_ReferencedCount < 1 ? $"<color=#ff0000>{text}</color>\n" : text + "\n");
            }
        }
        Log.Info(held.ToString());
        Log.Info($"GetAvailMemory:{GetAvailMemory()} -- {m_BundleToUnLoad.Count}");
        Log.Info("***** dump done ******");

        static string State(LoadedAssetBundle bundle) =>
            $"{bundle.Name},IsResValid:{bundle.IsResValid},:rc:{bundle.m_ReferencedCount},IsIdle:{bundle.IsIdle}";
    }

    // ---- the end ----

    /// <summary>Nobody is answered who asked before.</summary>
    static void ClearMGRCollection()
    {
        foreach (LoadedAssetBundle bundle in m_LoadedAssetBundles.Values) bundle.Abandon();
        m_LoadedAssetBundles.Clear();
        m_BundleToLoading.Clear();
        m_InProgressOperations.Clear();
        m_BundleToCallback.Clear();
        awaited.Clear();
        m_ListToCallback.Clear();
        m_BundleToUnLoad.Clear();
        secondUnloadSet.Clear();
        chosenVariants.Clear();
        m_AssetBundleManifest = null;
        troubled = false;
    }

    protected override void OnDestroyed()
    {
        m_EncryptResourceWorker?.Close();
        m_EncryptResourceWorker = null;
        ForgetLists();
        ClearMGRCollection();
        if (BgDownloadMgr.instance is { } downloads)
        {
            downloads.Dispose();
            DownloadMgr.Instance.Dispose();
        }
        FSMgr.Instance.Dispose();
        RunDestroyActions();
        Bundle.CloseAll(withAssets: true);
        Resources.ReleaseUnused();
        Log.Info("AssetBundleManager Destroy finish..");
    }
}
