using GenericObjectPool;

namespace Ostra.Base;

// The way in to what pools besides: copies of templates that the caller holds, finished instances by kind, templates by bundle.
public static partial class GameObjectPool
{
    static CachedGameObjectPool cachedPool = new();
    static PrefabObjPool<SceneObject, PoolType>? prefabObjPool;
    static Transform? battleObjectPool;
    static readonly Dictionary<string, Stack<SceneObject>> assetPrefabPool = [];

    // ---- copies of templates, for short effects ----

    static void OpenTemplatePool()
    {
        if (prefabObjPool != null) return;
        battleObjectPool = MakeRoot("BattleObjectPool");
        prefabObjPool = new(battleObjectPool);
    }

    static void CloseTemplatePool()
    {
        prefabObjPool?.Destroy();
        prefabObjPool = null;
        if (battleObjectPool) EngineObject.DestroyNow(battleObjectPool.SceneObject);
        battleObjectPool = null;
    }

    /// <summary>Each type is pooled once it is switched on there.</summary>
    public static PrefabObjPool<SceneObject, PoolType>? GetPrefabPool() => prefabObjPool;

    /// <summary>A copy of the template where the template stands in the world, or where the copy last stood.</summary>
    /// <param name="instantiateInWorldSpace">Changes nothing.</param>
    public static SceneObject? GetPrefabPoolGameObject(SceneObject template, PoolType poolType, Transform? parent,
        bool instantiateInWorldSpace = false)
    {
        if (prefabObjPool == null) return null;
        SceneObject instance = prefabObjPool.GetElement(template, poolType, template, null, false);
        if (parent) instance.Transform.SetParent(parent);
        else ToScene(instance, keepWorldPlacement: true);
        return instance;
    }

    public static void ReleasePrefabPoolGameObject(PoolType poolType, SceneObject? obj)
    {
        if (prefabObjPool != null) prefabObjPool.ReleaseElement(poolType, obj);
        else EngineObject.Destroy(obj);
    }

    // ---- finished instances, by kind ----

    /// <summary>Like <see cref="GetAsync"/>, but answers at once when the cache of that kind has such an instance.</summary>
    public static void GetAsyncWithCache(string cacheType, string assetBundleName, string? assetName, Action<EngineObject?>? callback,
        bool autoRelease) =>
        cachedPool.GetAsyncWithCache(cacheType, assetBundleName, assetName, callback, autoRelease);

    public static void ReleaseWithCache(string cacheType, EngineObject? obj) => cachedPool.Release(cacheType, obj);

    public static void ClearAllCachePool() => cachedPool.Clear();

    // ---- templates that callers loaded, by bundle ----

    /// <summary>The one that was added last.</summary>
    public static SceneObject? GetAssetPrefab(string? assetbundle) =>
        assetbundle != null && assetPrefabPool.TryGetValue(assetbundle, out Stack<SceneObject>? templates)
            && templates.TryPeek(out SceneObject? last) ? last : null;

    public static void AddAssetPrefab(string assetbundle, SceneObject? template)
    {
        if (!template) return;
        if (!assetPrefabPool.TryGetValue(assetbundle, out Stack<SceneObject>? templates)) assetPrefabPool[assetbundle] = templates = [];
        templates.Push(template);
    }

    /// <summary>Releases the bundles as often as templates of them were added: each stands for a request.</summary>
    public static void ClearAssetPrefab()
    {
        foreach ((string bundle, Stack<SceneObject> templates) in assetPrefabPool)
            for (int i = 0; i < templates.Count; i++) AssetLoader.UnloadAssetBundle(bundle, false);
        assetPrefabPool.Clear();
    }
}
