namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>Idle objects of one template.</summary>
public class PrefabPool(string prefabName)
{
    const float Patience = 120; // seconds until nobody seems to want them

    readonly string _prefabName = prefabName;
    readonly Queue<SceneObject> _cacheQueue = [];
    float _lastGetTime, _lastRecycleTime;

    public int Count => _cacheQueue.Count;

    /// <summary>None if all are out.</summary>
    public SceneObject? Get()
    {
        _lastGetTime = Clock.Now;
        while (_cacheQueue.TryDequeue(out SceneObject? idle))
        {
            if (!idle) continue; // somebody destroyed it while it waited
            idle.Active = true;
            Tell(idle, static item => item.OnSpawnFromPool());
            return idle;
        }
        return null;
    }

    public void Recycle(SceneObject? obj)
    {
        if (!obj || _cacheQueue.Contains(obj!)) return;
        _lastRecycleTime = Clock.Now;
        obj!.Active = false;
        Tell(obj, static item => item.OnRecoverToPool());
        _cacheQueue.Enqueue(obj);
    }

    static void Tell(SceneObject obj, Action<IPoolItem> call)
    {
        foreach (IPoolItem item in obj.GetAllInChildren<IPoolItem>(includeInactive: true)) call(item);
    }

    public void Clear()
    {
        foreach (SceneObject idle in _cacheQueue) EngineObject.Destroy(idle);
        _cacheQueue.Clear();
    }

    public bool CheckIsRemove() => _cacheQueue.Count > 0 && _lastGetTime <= _lastRecycleTime && Clock.Now - _lastRecycleTime > Patience;

    public override string ToString() => $"{_prefabName}: {Count}";
}
