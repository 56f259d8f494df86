using System.Collections;

namespace Ostra.Base;

/// <summary>Copies of templates that the caller holds, pooled by template. They survive scene loads. Main thread.</summary>
public static class PrefabObjectPool
{
    static readonly Dictionary<int, PrefabPool<EngineObject>> ms_Pools = []; // by the template's id
    static readonly Dictionary<EngineObject, PrefabPool<EngineObject>> ms_Object2Pools = []; // what is out

    static Transform? ms_PoolRootTrans;

    public static EngineObject Get(EngineObject template)
    {
        if (!ms_Pools.TryGetValue(template.Id, out PrefabPool<EngineObject>? pool))
            ms_Pools[template.Id] = pool = new(template, ActiveObject, DeactiveObject, OnObjectAdd, OnObjectRemove);
        return pool.Get();
    }

    /// <summary>Does nothing with what did not come from here.</summary>
    public static void Release(EngineObject? obj, bool destroy)
    {
        if (!ReferenceEquals(obj, null) && ms_Object2Pools.TryGetValue(obj, out PrefabPool<EngineObject>? pool)) pool.Release(obj, destroy);
    }

    /// <summary>
    /// Destroys what is idle, forgets the templates of which nothing is out, and lets go of assets that nothing uses any more.
    /// </summary>
    public static void Clear()
    {
        foreach ((int template, PrefabPool<EngineObject> pool) in ms_Pools)
        {
            if (pool.Clear()) ms_Pools.Remove(template);
        }
        Dispatcher.Run(ReleaseUnused());
    }

    static IEnumerator ReleaseUnused()
    {
        yield return null; // what was just destroyed still uses its assets until the frame ends
        Resources.ReleaseUnused();
    }

    static void OnObjectAdd(EngineObject obj, PrefabPool<EngineObject> pool) => ms_Object2Pools.Add(obj, pool);

    static void OnObjectRemove(EngineObject obj, PrefabPool<EngineObject> pool) => ms_Object2Pools.Remove(obj);

    static void ActiveObject(EngineObject obj)
    {
        if (obj is SceneObject sceneObject) sceneObject.Transform.SetParent(null, false);
    }

    /// <summary>Its own flag stays: the root hides it.</summary>
    static void DeactiveObject(EngineObject obj)
    {
        if (!ms_PoolRootTrans) ms_PoolRootTrans = GameObjectPool.MakeRoot("PrefabPool");
        if (obj is SceneObject sceneObject) sceneObject.Transform.SetParent(ms_PoolRootTrans, false);
    }
}

/// <summary>The copies of one template.</summary>
/// <param name="actionOnAdd">Called first when one goes out, before <paramref name="actionOnGet"/>.</param>
/// <param name="actionOnRemove">Called first when one comes back, before <paramref name="actionOnRelease"/>.</param>
public class PrefabPool<T>(EngineObject prefab, Action<T>? actionOnGet, Action<T>? actionOnRelease,
    Action<T, PrefabPool<T>>? actionOnAdd, Action<T, PrefabPool<T>>? actionOnRemove) where T : EngineObject
{
    readonly Stack<T> m_Stack = []; // idle ones; some may have been destroyed meanwhile
    EngineObject? m_Prefab = prefab;

    /// <summary>Made and not destroyed.</summary>
    public int countAll { get; private set; }
    public int countActive => countAll - countInactive;
    public int countInactive => m_Stack.Count;

    public T Get()
    {
        T? instance = null;
        while (!instance && m_Stack.TryPop(out instance))
            if (!instance) countAll--;
        if (!instance)
        {
            instance = (T)EngineObject.Copy(m_Prefab!);
            if (instance is SceneObject made) made.KeepAcrossScenes();
            countAll++;
        }
        actionOnAdd?.Invoke(instance, this);
        actionOnGet?.Invoke(instance);
        return instance;
    }

    public void Release(T element, bool destroy)
    {
        if (m_Stack.TryPeek(out T? last) && ReferenceEquals(last, element))
        {
            Log.Error("Internal error. Trying to destroy object that is already released to pool.");
            return;
        }
        actionOnRemove?.Invoke(element, this);
        if (destroy || !element)
        {
            EngineObject.Destroy(element);
            countAll--;
            return;
        }
        actionOnRelease?.Invoke(element);
        m_Stack.Push(element);
    }

    /// <summary>Destroys what is idle.</summary>
    /// <returns>Whether nothing is out; the pool is then at its end.</returns>
    public bool Clear()
    {
        while (m_Stack.TryPop(out T? instance))
        {
            countAll--;
            actionOnRemove?.Invoke(instance, this);
            EngineObject.Destroy(instance);
        }
        if (countActive != 0) return false;
        m_Prefab = null;
        return true;
    }
}
