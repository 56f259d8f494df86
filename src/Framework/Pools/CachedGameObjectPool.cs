namespace Ostra.Base;

/// <summary>
/// Instances that callers have finished with, by kind. The object pool still counts them as out, so the next request for the same
/// asset gets one at once. Main thread.
/// </summary>
public class CachedGameObjectPool
{
    public const string Cached_Type_Character = "character";
    const int defaultCachedCount = 20;

    /// <summary>No kind keeps more.</summary>
    public static int AllMaxCachedCount = 60;

    static readonly CachedTypeInfo[] cachedTypeInfo = [new(Cached_Type_Character, 40)];
    static readonly Dictionary<string, CachedTypeInfo> cachedTypeMap = [];
    static Transform? rootTransform;

    readonly Dictionary<string, CachedInfo> cachedPool = [];

    public static void Initialize()
    {
        cachedTypeMap.Clear();
        foreach (CachedTypeInfo info in cachedTypeInfo) cachedTypeMap[info.cacheType] = info;
        if (!rootTransform) rootTransform = GameObjectPool.MakeRoot("CachedGameObjectPool");
    }

    /// <summary>Lowers the limits of kinds that nobody has asked for yet.</summary>
    public static void ResetAllMaxCachedCount(int count)
    {
        AllMaxCachedCount = count;
        foreach (CachedTypeInfo info in cachedTypeInfo) info.maxCachedCount = Math.Min(count, info.maxCachedCount);
    }

    /// <summary>An instance that was in use before comes inside this call, from where it was put aside: the caller places it.</summary>
    public void GetAsyncWithCache(string cacheType, string assetBundleName, string? assetName, Action<EngineObject?>? callback,
        bool autoRelease)
    {
        if (!cachedPool.TryGetValue(cacheType, out CachedInfo? cache))
        {
            int limit = cachedTypeMap.TryGetValue(cacheType, out CachedTypeInfo? info) ? info.maxCachedCount : defaultCachedCount;
            cachedPool[cacheType] = cache = new(Math.Min(limit, AllMaxCachedCount));
        }
        cache.GetAsyncWithCache(assetBundleName, assetName, callback, autoRelease);
    }

    /// <summary>Puts an instance aside, out of sight; its own flag stays as it is.</summary>
    public void Release(string cacheType, EngineObject? obj)
    {
        if (cachedPool.TryGetValue(cacheType, out CachedInfo? cache) && cache.Release(obj)
            && obj is SceneObject { Alive: true } sceneObject) sceneObject.Transform.SetParent(rootTransform);
    }

    /// <summary>Gives all that is put aside back to the object pool.</summary>
    public void Clear()
    {
        foreach (CachedInfo cache in cachedPool.Values) cache.ClearCache();
    }
}

/// <summary>How many instances of a kind are kept.</summary>
public class CachedTypeInfo(string cacheType, int maxCachedCount)
{
    public readonly string cacheType = cacheType;
    public int maxCachedCount = maxCachedCount;
}

/// <summary>The instances of one kind.</summary>
public class CachedInfo(int maxCachedCount)
{
    public int maxCachedCount = maxCachedCount;

    /// <summary>For scripts.</summary>
    public EngineObject? prefab;

    readonly Dictionary<EngineObject, GameObjectInfo> usedObj = [];
    readonly List<GameObjectInfo> unusedObj = []; // the last one given back is the last

    public void GetAsyncWithCache(string assetBundleName, string? assetName, Action<EngineObject?>? callback, bool autoRelease)
    {
        assetName ??= "";
        unusedObj.RemoveAll(static info => !info.gameObject);
        int index = unusedObj.FindIndex(info => info.assetbundleName == assetBundleName && info.assetName == assetName);
        if (index >= 0)
        {
            GameObjectInfo info = unusedObj[index];
            unusedObj.RemoveAt(index);
            usedObj[info.gameObject] = info;
            callback?.Invoke(info.gameObject);
            return;
        }
        GameObjectPool.GetAsync(assetBundleName, assetName, obj =>
        {
            if (obj) usedObj[obj] = new(assetBundleName, assetName, obj);
            callback?.Invoke(obj);
        }, autoRelease);
    }

    /// <returns>Whether it came from here; else it goes straight to the object pool.</returns>
    public bool Release(EngineObject? obj)
    {
        if (ReferenceEquals(obj, null) || !usedObj.Remove(obj, out GameObjectInfo? info))
        {
            if (obj)
            {
                GameObjectPool.PrintError($"CachedGameObjectPool释放异常,{obj.Name}未能找到在正在使用的对象，可能被多次释放,对象存在，直接调用GameObjectPool.Release(obj)");
                GameObjectPool.Release(obj);
            }
            else GameObjectPool.PrintError("CachedGameObjectPool释放异常,未能找到在正在使用的对象，可能被多次释放");
            return false;
        }
        unusedObj.Add(info);
        while (unusedObj.Count > maxCachedCount)
        {
            EngineObject oldest = unusedObj[0].gameObject;
            unusedObj.RemoveAt(0);
            if (oldest) GameObjectPool.Release(oldest);
        }
        return true;
    }

    public void ClearCache()
    {
        for (; unusedObj.Count > 0; unusedObj.RemoveAt(unusedObj.Count - 1))
            if (unusedObj[^1].gameObject is { Alive: true } idle) GameObjectPool.Release(idle);
    }
}

/// <summary>A cached instance.</summary>
public class GameObjectInfo(string assetbundleName, string assetName, EngineObject gameObject)
{
    public int refrence;

    /// <summary>Seconds from the start to its first delivery.</summary>
    public float time = Clock.RealTime;
    public string assetbundleName = assetbundleName;
    public string assetName = assetName;
    public EngineObject gameObject = gameObject;

    /// <summary>At its first delivery.</summary>
    public string orgObjName = gameObject.Name;
}
