namespace GenericObjectPool;

/// <summary>A pooled object with what plays on it, noted when it was made: taking it again searches nothing.</summary>
public class GameObjectInfo
{
    public SceneObject? gameObject;
    public Particles[] particleSystemSet = [];
    public Animator[] animtors = [];

    internal bool isIdle;

    /// <summary>Brings all effects to their beginning, or clears them away.</summary>
    public void SetActive(bool active)
    {
        if (!active)
        {
            foreach (Particles particles in particleSystemSet) particles.Clear(false);
            return;
        }
        foreach (Animator animator in animtors) animator.SceneObject.Active = true;
        foreach (Particles particles in particleSystemSet)
        {
            particles.Stop(false);
            particles.SceneObject.Active = true;
        }
        // Below a hidden root nothing happens here: effects begin by themselves when they are shown.
        foreach (Particles particles in particleSystemSet)
        {
            particles.Clear(false);
            if (particles.PlayAtStart) particles.Restart(false);
        }
        foreach (Animator animator in animtors)
            if (animator.SceneObject.ActiveInHierarchy && animator.GetState() is { Name.Length: > 0 } state) animator.Play(state.Name);
    }
}

/// <summary>The copies of one template, idle ones below a root that should be hidden.</summary>
public class GameObjectPool<T>(Transform? rootTransform) where T : notnull
{
    readonly BasePool<T, GameObjectInfo> cachedPool = new();
    readonly Dictionary<SceneObject, GameObjectInfo> object2GameObjectInfo = [];

    public void SetMaxCachedCount(T key, int limit) => cachedPool.SetMaxCachedCount(key, limit);

    /// <param name="lost">Told of idle objects that somebody has destroyed.</param>
    /// <returns>Whether it is a new one. One that was in use before still hangs where it was parked.</returns>
    public bool GetElement(T key, SceneObject source, Transform? parent, bool instantiateInWorldSpace, out GameObjectInfo record,
        Action<GameObjectInfo>? lost = null)
    {
        while (cachedPool.TryGet(key) is { } idle)
        {
            if (!idle.gameObject)
            {
                Drop(idle, lost);
                continue;
            }
            record = idle;
            record.isIdle = false;
            SetActive(record, true);
            return false;
        }

        SceneObject made = EngineObject.Copy(source, parent, instantiateInWorldSpace);
        record = new()
        {
            gameObject = made,
            particleSystemSet = made.GetAllInChildren<Particles>(),
            animtors = made.GetAllInChildren<Animator>(),
        };
        object2GameObjectInfo[made] = record;
        SetActive(record, true);
        return true;
    }

    /// <summary>Does nothing with what did not come from here.</summary>
    /// <param name="destroy">Told of each object that is destroyed because too many are idle.</param>
    public void ReleaseElement(T key, SceneObject gameObject, Action<GameObjectInfo>? destroy)
    {
        if (!object2GameObjectInfo.TryGetValue(gameObject, out GameObjectInfo? record)) return;
        if (record.isIdle)
        {
            Log.Error($"{gameObject.Name} was released already");
            return;
        }
        if (!gameObject)
        {
            Drop(record, destroy);
            return;
        }
        record.isIdle = true;
        SetActive(record, false);
        gameObject.Transform.SetParent(rootTransform);
        cachedPool.ReleaseElement(key, record, info => Drop(info, destroy));
    }

    public void SetActive(GameObjectInfo record, bool active) => record.SetActive(active);

    /// <summary>Destroys all that is idle.</summary>
    public void Destroy() => cachedPool.Destroy(info => Drop(info, null));

    /// <summary>Destroys what is idle of one key.</summary>
    public void ClearPool(T key, Action<GameObjectInfo>? destroyed = null) => cachedPool.Destroy(key, info => Drop(info, destroyed));

    public int TotalCount() => cachedPool.TotalCount();

    void Drop(GameObjectInfo info, Action<GameObjectInfo>? destroyed)
    {
        EngineObject.Destroy(info.gameObject);
        object2GameObjectInfo.Remove(info.gameObject!);
        destroyed?.Invoke(info);
    }
}
