using Ostra.Common;
using Pool = Ostra.Base.ObjectPool<Engine.EngineObject>;

namespace Ostra.Base;

/// <summary>
/// The pool of all objects made from assets in bundles. <see cref="GetAsync"/> answers in a later frame with a copy of the asset;
/// <see cref="Release"/> takes it back for the next who asks. Here is also the way in to the pools of templates and to the cache of
/// finished instances. The frame pump starts and ends it. Main thread.
/// </summary>
public static partial class GameObjectPool
{
    /// <summary>A setting of the scripts.</summary>
    public static float m_TimeDelayCheckClear = 2;

    static readonly Dictionary<string, Dictionary<string, Pool>> ms_Pools = []; // by bundle and asset

    /// <summary>What is out, also when somebody has destroyed it.</summary>
    static readonly Dictionary<EngineObject, Pool> ms_Object2Pools = [];

    static World? home; // whose objects these are
    static bool isInitialized;
    static SceneObject? pump;
    static Transform? ms_PoolRootTrans; // idle instances wait below it

    /// <summary>After a <see cref="Destroy"/> it brings back what that took.</summary>
    public static void Initialize()
    {
        if (home != World.Current) Forget();
        home = World.Current;
        if (isInitialized && ms_PoolRootTrans) throw new InvalidOperationException(PrintError("GameObjectPool Init multiply times!"));
        isInitialized = true;

        if (!pump)
        {
            pump = new SceneObject("GameObjectPool");
            pump.Add<PoolPump>();
            pump.KeepAcrossScenes();
        }
        if (!ms_PoolRootTrans) ms_PoolRootTrans = MakeRoot("Pool");
        CachedGameObjectPool.Initialize();
        OpenTemplatePool();
    }

    /// <summary>Ends the pool of templates. Instances of assets, idle and out, stay.</summary>
    public static void Destroy()
    {
        isInitialized = false;
        CloseTemplatePool();
    }

    /// <summary>The world in which everything lived is gone.</summary>
    static void Forget()
    {
        isInitialized = false;
        ms_Pools.Clear();
        ms_Object2Pools.Clear();
        m_LoadNodes.Clear();
        assetPrefabPool.Clear();
        cachedPool = new();
        prefabObjPool = null;
    }

    /// <summary>An inactive object that hides what hangs below it, in every scene.</summary>
    internal static Transform MakeRoot(string name)
    {
        SceneObject root = new(name) { Active = false };
        root.KeepAcrossScenes();
        return root.Transform;
    }

    // ---- instances ----

    /// <summary>
    /// Calls back in a later frame with an instance, or with none when there is no such asset. One that was in use before is inactive;
    /// a new one is what its template is.
    /// </summary>
    /// <param name="assetName">Tells apart what is pooled from one bundle.</param>
    public static void GetAsync(string assetBundleName, string? assetName, Action<EngineObject?>? callback, bool autoRelease)
    {
        if (!ms_Pools.TryGetValue(assetBundleName, out Dictionary<string, Pool>? pools)) ms_Pools[assetBundleName] = pools = [];
        assetName ??= "";
        if (!pools.TryGetValue(assetName, out Pool? pool) || pool.GetLoadState() == LoadState.STOP)
            pools[assetName] = pool =
                new(assetBundleName, assetName, ActiveObject, DeactiveObject, OnObjectAdd, OnObjectRemove, autoRelease);
        pool.Touch();
        Enqueue(pool, callback);
    }

    public static void Release(EngineObject? obj) => PoolOf(obj)?.Release(obj!);

    /// <summary>The bundle of what an instance was made from.</summary>
    public static string? GetABNameViaObj(EngineObject? obj) => PoolOf(obj)?.AssetBundleName;

    static Pool? PoolOf(EngineObject? obj)
    {
        if (!obj) PrintError("Release obj is null! ");
        else if (ms_Object2Pools.TryGetValue(obj, out Pool? pool)) return pool;
        else PrintError($"object pool not found, object name: {obj.Name}! ");
        return null;
    }

    /// <summary>Destroys what is idle and gives up the assets of which nothing is out, or all of them.</summary>
    public static void Clear(bool bDestroy)
    {
        foreach ((string bundle, Dictionary<string, Pool> pools) in ms_Pools)
        {
            foreach ((string asset, Pool pool) in pools)
            {
                if (pool.Clear(bDestroy)) pools.Remove(asset);
            }
            if (pools.Count == 0) ms_Pools.Remove(bundle);
        }
    }

    /// <summary>The bundles of instances that were destroyed instead of given back, one entry for each.</summary>
    public static string[] CorruptedObjectPools() =>
        [.. ms_Object2Pools.Where(pair => !pair.Key).Select(pair => pair.Value.AssetBundleName)];

    static void OnObjectAdd(EngineObject obj, Pool pool) => ms_Object2Pools.Add(obj, pool);

    static void ActiveObject(EngineObject obj)
    {
        if (obj is SceneObject sceneObject) ToScene(sceneObject, keepWorldPlacement: false);
    }

    static void OnObjectRemove(EngineObject obj, Pool pool)
    {
        ms_Object2Pools.Remove(obj);
        CheckRef(obj);
    }

    static void DeactiveObject(EngineObject obj)
    {
        if (obj is not SceneObject sceneObject || !ms_PoolRootTrans) return;
        sceneObject.Active = false;
        sceneObject.Transform.SetParent(ms_PoolRootTrans, false);
    }

    /// <summary>From below a root that survives scene loads into the scene of now.</summary>
    static void ToScene(SceneObject obj, bool keepWorldPlacement)
    {
        if (obj.Transform.Parent == null) return;
        obj.Transform.SetParent(null, keepWorldPlacement);
        obj.MoveToCurrentScene();
    }

#if DEBUG
    static readonly List<Transform> results = [];
#endif

    /// <summary>Debug builds report instances that hang below an object which is about to go: they would go with it.</summary>
    public static void CheckRef(EngineObject? obj)
    {
#if DEBUG
        if (!obj)
        {
            PrintError("CheckRef:null");
            return;
        }
        if (obj is not SceneObject sceneObject) return;
        sceneObject.GetAllInChildren(results);
        foreach (Transform below in results)
            if (below.SceneObject != sceneObject && ms_Object2Pools.ContainsKey(below.SceneObject))
                PrintError(
                    $"Try to destroy [{UtilityTool.CopyPathTo(sceneObject.Transform, null)}] " +
                    $"that contain another obj: [{UtilityTool.CopyPathTo(below, null)}]");
        results.Clear();
#endif
    }
}
