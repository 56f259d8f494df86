namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>
/// Keeps objects for their next use, far away and switched off. Pools that nobody has asked for a long time are emptied little by little.
/// </summary>
public class PrefabPoolManager : BaseManager<PrefabPoolManager>
{
    const float Round = 10; // seconds from one look at all pools to the next
    const int ChecksAFrame = 2;

    readonly Dictionary<string, PrefabPool> _pool = [];
    readonly List<string> _checkList = [], _removeList = [];
    readonly HashSet<string> _checkDict = [], _removeDict = []; // of those lists, what still stands
    Transform _poolTrans = null!;
    float _checkSpaceTime;

    protected override void OnCreated()
    {
        Transform? found = Transform.Find("PoolRoot");
        _poolTrans = found ? found! : new SceneObject("PoolRoot", Transform).Transform;
        _poolTrans.Position = new(999999);
    }

    /// <summary>None if the caller has to make one.</summary>
    public SceneObject? Get(string name)
    {
        _checkDict.Remove(name);
        return GetPrefabPool(name).Get();
    }

    public PrefabPool GetPrefabPool(string name)
    {
        _removeDict.Remove(name);
        return _pool.TryGetValue(name, out PrefabPool? pool) ? pool : _pool[name] = new(name);
    }

    /// <summary>Everything in it that has a pool goes there; what has none is destroyed.</summary>
    public void Recycle(SceneObject? obj)
    {
        if (!obj) return;
        List<PrefabInfo> infos = ListPoolStatic<PrefabInfo>.Get();
        obj!.GetAllInChildren(infos, includeInactive: true);
        foreach (PrefabInfo info in infos) PutAway(info.SceneObject);
        foreach (PrefabInfo info in infos) GetPrefabPool(info.prefabName).Recycle(info.SceneObject);
        bool kept = infos.Exists(info => info.SceneObject == obj);
        ListPoolStatic<PrefabInfo>.Recycle(infos);
        if (!kept) Destroy(obj);
    }

    public void Destroy(SceneObject? obj)
    {
        if (!obj) return;
        PutAway(obj!);
        EngineObject.Destroy(obj);
    }

    void PutAway(SceneObject obj)
    {
        obj.Transform.Parent = _poolTrans;
        obj.Transform.LocalPosition = default;
    }

    /// <summary>Empties one pool or, without a name, all, one a frame.</summary>
    public void Clear(string? name = null)
    {
        foreach (string each in string.IsNullOrEmpty(name) ? [.. _pool.Keys] : _pool.ContainsKey(name) ? (string[])[name] : [])
            if (_removeDict.Add(each)) _removeList.Add(each);
    }

    protected override void OnLateUpdate()
    {
        _checkSpaceTime -= Clock.Delta;
        if (_checkSpaceTime < 0)
        {
            _checkSpaceTime = Round;
            _checkDict.Clear();
            _checkList.Clear();
            _checkDict.UnionWith(_pool.Keys);
            _checkList.AddRange(_pool.Keys);
        }
        else
        {
            for (int i = 0; i < ChecksAFrame && Take(_checkList, _checkDict) is { } name; i++)
                if (_pool[name].CheckIsRemove()) Clear(name);
        }
        if (Take(_removeList, _removeDict) is not { } gone) return;
        _pool[gone].Clear();
        _pool.Remove(gone);
        _checkDict.Remove(gone);
    }

    /// <summary>The last of the list that still stands.</summary>
    static string? Take(List<string> list, HashSet<string> standing)
    {
        while (list.Count > 0)
        {
            string name = list[^1];
            list.RemoveAt(list.Count - 1);
            if (standing.Remove(name)) return name;
        }
        return null;
    }

    protected override void OnDestroyed()
    {
        DebugLog.Write("对象池销毁========================");
        base.OnDestroyed();
    }
}
