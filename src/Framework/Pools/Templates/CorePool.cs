namespace GenericObjectPool;

/// <summary>Idle elements of one kind: the last one released goes out first; beyond the limit the oldest are destroyed.</summary>
public class CorePool<T> where T : class, new()
{
    readonly List<T?> pool = []; // the last released is the last
    int maxCachedCount = 20;

    /// <summary>A lower limit counts from the next release on.</summary>
    public int MaxCachedCount
    {
        set => maxCachedCount = value;
    }

    public int Count => pool.Count;

    public T GetElement(Func<T>? create) => TryGet() ?? create?.Invoke() ?? new T();

    /// <summary>None when nothing is idle.</summary>
    internal T? TryGet()
    {
        while (pool.Count > 0)
        {
            T? element = pool[^1];
            pool.RemoveAt(pool.Count - 1);
            if (element != null) return element;
            Log.Error("GetElement Null element");
        }
        return null;
    }

    public void ReleaseElement(T? element, Action<T>? destroy)
    {
        pool.Add(element);
        while (pool.Count > maxCachedCount)
        {
            T? oldest = pool[0];
            pool.RemoveAt(0);
            if (oldest != null) destroy?.Invoke(oldest);
        }
    }

    public void Clear(Action<T>? destroy)
    {
        for (; pool.Count > 0; pool.RemoveAt(pool.Count - 1))
            if (pool[^1] is { } element) destroy?.Invoke(element);
    }
}

/// <summary>A <see cref="CorePool{T}"/> for each key, with a limit of its own.</summary>
public class BasePool<E, T> where E : notnull where T : class, new()
{
    internal const int DefaultCachedCount = 20;

    readonly Dictionary<E, CorePool<T>> cachedPool = [];
    readonly Dictionary<E, int> maxCountSet = [];

    public void SetMaxCachedCount(E key, int limit)
    {
        maxCountSet[key] = limit;
        if (cachedPool.TryGetValue(key, out CorePool<T>? pool)) pool.MaxCachedCount = limit;
    }

    public T GetElement(E key, Func<T>? create) => PoolOf(key).GetElement(create);

    internal T? TryGet(E key) => PoolOf(key).TryGet();

    public void ReleaseElement(E key, T? element, Action<T>? destroy) => PoolOf(key).ReleaseElement(element, destroy);

    public void Destroy(Action<T>? destroy)
    {
        foreach (CorePool<T> pool in cachedPool.Values) pool.Clear(destroy);
        cachedPool.Clear();
    }

    public void Destroy(E key, Action<T>? destroy)
    {
        if (cachedPool.Remove(key, out CorePool<T>? pool)) pool.Clear(destroy);
    }

    /// <summary>Idle elements of all keys.</summary>
    public int TotalCount() => cachedPool.Values.Sum(pool => pool.Count);

    CorePool<T> PoolOf(E key)
    {
        if (!cachedPool.TryGetValue(key, out CorePool<T>? pool))
            cachedPool[key] = pool = new() { MaxCachedCount = maxCountSet.GetValueOrDefault(key, DefaultCachedCount) };
        return pool;
    }
}
