namespace ryxTessolin.RovoveRidor02.Scripts.Manager;

public interface BaseResInPool;

public class ResInPool<T>(T res) : BaseResInPool where T : EngineObject
{
    public T Res = res;
}

/// <summary>The idle objects of one name.</summary>
public class PoolData(Transform parentObj)
{
    public Transform parentObj = parentObj;
    public List<SceneObject> onePool = [];

    public void Push(SceneObject? obj)
    {
        if (obj is not { Alive: true } idle || onePool.Contains(idle)) return;
        onePool.Add(idle);
        idle.Transform.SetParent(parentObj, false);
        idle.Active = false;
    }

    /// <summary>The one that has waited longest. It lies to its parent as before, whatever the window's shape is now.</summary>
    public SceneObject? Get(Transform? parent)
    {
        onePool.RemoveAll(static o => !o.Alive);
        if (onePool.Count == 0) return null;
        SceneObject taken = onePool[0];
        onePool.RemoveAt(0);
        taken.Transform.SetParent(parent, false);
        taken.Active = true;
        return taken;
    }
}

/// <summary>Objects that come and go often wait here, by their names, to be used again.</summary>
public class Pool : BaseManager<Pool>
{
    SceneObject? PoolObj;
    readonly Dictionary<string, PoolData> _mainPool = [];
    readonly Dictionary<string, BaseResInPool> _resPool = [];
    bool ended;

    Transform Prepare()
    {
        if (PoolObj is { Alive: true } there) return there.Transform;
        _mainPool.Clear(); // their objects went with the old one
        PoolObj = new("Pool", Home) { Layer = QuietLayer };
        return PoolObj.Transform;
    }

    SceneObject? Take(string name, Transform? parent)
    {
        Prepare();
        return _mainPool.GetValueOrDefault(name)?.Get(parent is { Alive: true } ? parent : Home);
    }

    /// <param name="loadable">Loads one if none is idle; otherwise the callback gets none.</param>
    public void Get(string path, string name, bool loadable, Transform? parent, Action<SceneObject?>? callBack)
    {
        if (Take(name, parent) is { Alive: true } idle) callBack?.Invoke(idle);
        else if (!loadable) callBack?.Invoke(null);
        else
            ResMgr.Instance.LoadAsync<SceneObject>(path + name, template =>
            {
                if (ended) return;
                if (template is not { Alive: true })
                {
                    Log.Error($"There is no object template '{path}{name}'");
                    return;
                }
                SceneObject made = EngineObject.Copy(template, parent is { Alive: true } ? parent : Home);
                made.Name = name;
                callBack?.Invoke(made);
            });
    }

    public SceneObject? Get(string path, string name, SceneObject? template, Transform? parent)
    {
        if (Take(name, parent) is { Alive: true } idle) return idle;
        if (template is not { Alive: true }) return null;
        SceneObject made = EngineObject.Copy(template, parent is { Alive: true } ? parent : Home);
        made.Name = name;
        return made;
    }

    public void Push(SceneObject obj)
    {
        Transform home = Prepare();
        if (!_mainPool.TryGetValue(obj.Name, out PoolData? data))
            _mainPool[obj.Name] = data = new(new SceneObject(obj.Name, home).Transform);
        data.Push(obj);
    }

    /// <summary>Loads something that will be needed soon, and holds it. What is missing is told to the log, and counts as done.</summary>
    public void LoadResAsync<T>(string path, string name, Action? callback, Action<float>? process = null) where T : EngineObject =>
        ResMgr.Instance.LoadAsync<T>(path + name, loaded =>
        {
            if (ended) return;
            if (loaded is { Alive: true } res)
            {
                res.Name = name;
                _resPool.TryAdd(name, new ResInPool<T>(res));
            }
            else Log.Warning($"There is no {typeof(T).Name} '{path}{name}'");
            callback?.Invoke();
        }, process);

    public void Clear()
    {
        ended = true;
        _mainPool.Clear();
        _resPool.Clear();
        EngineObject.DestroyNow(PoolObj);
        if (ReferenceEquals(_Instance, this)) _Instance = null;
    }
}
