using Ostra.Base;

namespace GenericObjectPool;

/// <summary>One template's pool.</summary>
public class PrefabInfo<P, T>(P prefab, T type, GameObjectPool<T> cachedPool) where T : notnull
{
    /// <summary>Seconds from the start to the last time that an object was taken.</summary>
    public float refreshTime;
    public readonly P prefab = prefab;
    public readonly T type = type;
    public readonly GameObjectPool<T> cachedPool = cachedPool;
}

/// <summary>
/// Copies of any number of templates, each taken and released under a key. A key pools once it is switched on, and keeps so many
/// idle objects of each template as its limit allows.
/// </summary>
public class PrefabObjPool<P, T> where P : notnull where T : notnull
{
    readonly Dictionary<P, PrefabInfo<P, T>> prefabPool = [];
    readonly Dictionary<SceneObject, P> object2Prefab = []; // idle and out
    readonly Dictionary<T, bool> poolSwitch = [];
    readonly Dictionary<T, int> maxCountSet = [];
    readonly List<P> emptyPrefab = [];
    readonly Transform? rootTransform;
    readonly Action<GameObjectInfo> destroyGameObject;

    /// <param name="root">Idle objects wait below it.</param>
    public PrefabObjPool(Transform? root)
    {
        rootTransform = root;
        destroyGameObject = DestroyGameObject;
    }

    public void SetActive(T key, bool on) => poolSwitch[key] = on;

    /// <summary>A lower limit counts from the next release on.</summary>
    public void SetMaxCachedCount(T key, int limit)
    {
        foreach (PrefabInfo<P, T> info in prefabPool.Values) info.cachedPool.SetMaxCachedCount(key, limit);
        maxCountSet[key] = limit;
    }

    /// <param name="source">What is copied for this template.</param>
    /// <returns>New ones hang below the parent; one that was in use before hangs where it was parked.</returns>
    public SceneObject GetElement(P template, T key, SceneObject source, Transform? parent, bool instantiateInWorldSpace)
    {
        if (!poolSwitch.GetValueOrDefault(key)) return EngineObject.Copy(source, parent, instantiateInWorldSpace);
        if (!prefabPool.TryGetValue(template, out PrefabInfo<P, T>? info))
        {
            prefabPool[template] = info = new(template, key, new(rootTransform));
            foreach ((T limited, int limit) in maxCountSet)
                info.cachedPool.SetMaxCachedCount(limited, limit);
        }
        if (info.cachedPool.GetElement(key, source, parent, instantiateInWorldSpace, out GameObjectInfo record, destroyGameObject))
            object2Prefab[record.gameObject!] = template;
        info.refreshTime = Clock.RealTime;
        return record.gameObject!;
    }

    /// <summary>While its key is off, any object is destroyed; else those that did not come from here are left alone.</summary>
    public void ReleaseElement(T key, SceneObject? gameObject)
    {
        if (ReferenceEquals(gameObject, null)) return;
        if (poolSwitch.GetValueOrDefault(key))
        {
            if (!object2Prefab.TryGetValue(gameObject, out P? template)) return;
            if (prefabPool.TryGetValue(template, out PrefabInfo<P, T>? info))
            {
                info.cachedPool.ReleaseElement(key, gameObject, destroyGameObject);
                return;
            }
        }
        object2Prefab.Remove(gameObject);
        EngineObject.Destroy(gameObject);
    }

    /// <summary>Forgets an object that is gone.</summary>
    public void DestroyGameObject(GameObjectInfo record) => object2Prefab.Remove(record.gameObject!);

    /// <summary>Destroys what is idle of one key.</summary>
    /// <param name="removeContainer">Also forgets the templates of which nothing is idle any more.</param>
    public void ClearPool(T key, bool removeContainer)
    {
        emptyPrefab.Clear();
        foreach ((P template, PrefabInfo<P, T> info) in prefabPool)
        {
            info.cachedPool.ClearPool(key, destroyGameObject);
            if (removeContainer && info.cachedPool.TotalCount() == 0) emptyPrefab.Add(template);
        }
        foreach (P template in emptyPrefab) prefabPool.Remove(template);
        emptyPrefab.Clear();
        foreach (SceneObject gone in object2Prefab.Keys)
            if (!gone.Alive) object2Prefab.Remove(gone); // its screen took it along while it was out
    }

    public void Destroy()
    {
        foreach (PrefabInfo<P, T> info in prefabPool.Values) info.cachedPool.Destroy();
        prefabPool.Clear();
        object2Prefab.Clear();
    }
}
