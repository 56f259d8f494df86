/*
 * Keeps released objects for reuse, so that fewer have to be made. ObjectPool does this for plain
 * disposable objects, EngineObjectPool for copies of an engine object, which it switches off while
 * they wait and on again when handed out. Both keep waiting objects on a stack up to a limit and
 * end what is released beyond it. EngineObjectPoolManager holds engine pools under unique names
 * and clears a pool when it is destroyed.
 */
namespace Morvane;

public interface IObjectPool<T>
{
    T Acquire();
    void Release(T item);
}

public interface IOtherObjectPool<T> : IObjectPool<T>;

/// <summary>Keeps some objects for the next time, and disposes of the rest.</summary>
public class ObjectPool<T>(int maxCacheSize) : IObjectPool<T> where T : IDisposable, new()
{
    readonly Stack<T> _pool = new();

    /// <summary>
    /// The one released last comes back first, in the state it was left in, since nothing here
    /// resets it.
    /// </summary>
    public T Acquire() => _pool.TryPop(out T? item) ? item : new();

    public void Release(T item)
    {
        // With a limit of 2, a third item released while two wait is disposed of; a limit of 0
        // keeps none.
        if (_pool.Count < maxCacheSize) _pool.Push(item);
        else item.Dispose();
    }
}

public class OtherObjectPool<T>(int maxCacheSize) : ObjectPool<T>(maxCacheSize), IOtherObjectPool<T> where T : IDisposable, new();

public interface IEngineObjectPool
{
    Engine.SceneObject Acquire();
    Engine.SceneObject Acquire(Transform? parent, bool instantiateInWorldSpace);
    void Release(Engine.SceneObject o);
    void Clear();
}

/// <summary>Copies of a template. Those that were released wait hidden where they are.</summary>
public class EngineObjectPool(Engine.SceneObject pref, Transform? prefParent, bool instantiateInWorldSpace, int maxCacheSize)
    : IEngineObjectPool
{
    readonly Stack<Engine.SceneObject> _pool = new();

    public EngineObjectPool(Engine.SceneObject pref, int maxCacheSize) : this(pref, null, false, maxCacheSize) { }

    public Engine.SceneObject Acquire() => Acquire(prefParent, instantiateInWorldSpace);

    /// <param name="parent">Of a new copy; one that was used before stays where it is.</param>
    public Engine.SceneObject Acquire(Transform? parent, bool instantiateInWorldSpace)
    {
        // Ended copies leave the stack on the way, so a new copy is made only when no living one
        // waits.
        while (_pool.TryPop(out Engine.SceneObject? kept))
        {
            if (!kept.Alive) continue; // it ended with its parent
            kept.Active = true;
            return kept;
        }
        return EngineObject.Copy(pref, parent, instantiateInWorldSpace);
    }

    public void Release(Engine.SceneObject o)
    {
        // The limit is on waiting copies, not on those in use, so any number can be handed out at
        // once.
        if (_pool.Count >= maxCacheSize)
        {
            EngineObject.Destroy(o);
            return;
        }
        o.Active = false;
        _pool.Push(o);
    }

    /// <summary>
    /// Reaches only the copies that wait. Those handed out live on, and the pool itself can still
    /// be used.
    /// </summary>
    public void Clear()
    {
        foreach (Engine.SceneObject o in _pool) EngineObject.Destroy(o);
        _pool.Clear();
    }
}

public interface IEngineObjectPoolManager
{
    IEngineObjectPool CreatePool(string name, Engine.SceneObject pref, int maxCacheSize);
    IEngineObjectPool CreatePool(string name, Engine.SceneObject pref, Transform? parent, bool instantiateInWorldSpace, int maxCacheSize);
    IEngineObjectPool? GetPool(string name);
    void DestroyPool(string name);
    void DestroyPool(IEngineObjectPool pool);
    void DestroyAllPool();
    IEngineObjectPool? this[string name] { get; }
}

/// <summary>Pools by name. They end with the scene.</summary>
public class EngineObjectPoolManager : IEngineObjectPoolManager
{
    public static EngineObjectPoolManager Instance { get; } = new();

    readonly Dictionary<string, IEngineObjectPool> dic = [];

    public IEngineObjectPool CreatePool(string name, Engine.SceneObject pref, int maxCacheSize) =>
        CreatePool(name, pref, null, false, maxCacheSize);

    /// <exception cref="ArgumentException">There is a pool of that name.</exception>
    public IEngineObjectPool CreatePool(string name, Engine.SceneObject pref, Transform? parent, bool instantiateInWorldSpace,
        int maxCacheSize)
    {
        EngineObjectPool pool = new(pref, parent, instantiateInWorldSpace, maxCacheSize);
        // Throws on a name already taken, and the earlier pool stays. The new one has made no
        // copies yet, so there is nothing to destroy.
        dic.Add(name, pool);
        return pool;
    }

    public IEngineObjectPool? GetPool(string name) => dic.GetValueOrDefault(name);
    public IEngineObjectPool? this[string name] => GetPool(name);

    public void DestroyPool(string name)
    {
        // An unknown name does nothing, so destroying a pool twice is harmless.
        if (dic.Remove(name, out IEngineObjectPool? pool)) pool.Clear();
    }

    public void DestroyPool(IEngineObjectPool pool)
    {
        // The pool is found by reference, and one that is not registered here is left alone, its
        // copies too. The loop ends right after the removal, as it must not go on over a changed
        // dictionary.
        foreach ((string name, IEngineObjectPool known) in dic)
        {
            if (known != pool) continue;
            DestroyPool(name);
            return;
        }
    }

    public void DestroyAllPool()
    {
        foreach (IEngineObjectPool pool in dic.Values) pool.Clear();
        dic.Clear();
    }
}
