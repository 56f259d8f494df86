/*
 * Reuses scene objects instead of copying a prefab each time, and caches prefabs, materials and
 * sprites by path. There are two ways to borrow: GetObj takes an object out of its list until
 * Reclaim returns it, while GetObjAuto keeps it listed and takes a hidden one as free. A delay
 * hides its object when the time is up, which frees one of the second kind. Init must run first,
 * as it makes the root that new copies hang under, and OnUpdate must keep running for delays to
 * end.
 */
namespace VelkorEnter;

/// <summary>The idle objects of one name.</summary>
public class ObjectInfo(string path)
{
    public readonly List<SceneObject> canUseList = [];
    public readonly string path = path;

    /// <summary>The one that has been idle longest, still hidden, or a new one; none if there is no template.</summary>
    public SceneObject? Get()
    {
        // Objects destroyed elsewhere are dropped first, so that the head of the list can be
        // handed out.
        canUseList.RemoveAll(each => !each.Alive);
        SceneObject? found = canUseList.FirstOrDefault();
        if (found != null) canUseList.RemoveAt(0);
        else found = EngineObject.Copy(ObjectPool.Instance.GetPrefab(path), ObjectPool.Instance.ObjectPoolTR);
        // The name is the key by which Reclaim finds the list again, so a borrowed object must
        // keep it.
        if (found is { Alive: true } o) o.Name = path;
        return found;
    }

    public void Reclaim(SceneObject go)
    {
        go.Active = false;
        // A second return must not list the object twice, or two callers would get the same one.
        if (!canUseList.Contains(go)) canUseList.Add(go);
    }
}

/// <summary>Gives a pooled object back after some seconds.</summary>
public class DelayRecliam(SceneObject go, float time)
{
    public readonly SceneObject go = go;
    public float time = time;
}

/// <summary>Keeps what the game shows again and again.</summary>
public class ObjectPool : Singleton<ObjectPool>
{
    readonly Dictionary<string, List<SceneObject>> autoDic = [];
    readonly Dictionary<string, ObjectInfo> objectDic = [];
    readonly Dictionary<string, SceneObject?> prefabDic = [];
    readonly Dictionary<string, Material?> materialDic = [];
    readonly Dictionary<string, Sprite?> spriteDic = [];
    readonly List<DelayRecliam> delayList = [];
    /// <summary>
    /// Objects returned but left in sight; TotalReset hides them and makes them available again.
    /// </summary>
    readonly List<SceneObject> waitRecliamList = [];

    public Transform? ObjectPoolTR { get; private set; }

    public void Init()
    {
        ObjectPoolTR = new SceneObject("ObjectPool").Transform;
        Send.RegisterMsg(SendType.TotalReset, TotalReset);
    }

    public void Clear()
    {
        Send.UnregisterMsg(SendType.TotalReset, TotalReset);
        autoDic.Clear();
        objectDic.Clear();
        prefabDic.Clear();
        // These copies were made by the pool, so it destroys them; prefabs and sprites came from
        // LocalAssetMgr and are only forgotten.
        foreach (Material? copy in materialDic.Values) EngineObject.Destroy(copy);
        materialDic.Clear();
        spriteDic.Clear();
        delayList.Clear();
        waitRecliamList.Clear();
        // Takes the idle objects, and whatever else still hangs under the root, with it.
        if (ObjectPoolTR is { Alive: true } root) EngineObject.DestroyNow(root.SceneObject);
        ObjectPoolTR = null;
    }

    public SceneObject? GetPrefab(string path)
    {
        // A failed load is stored as null too, so a missing prefab is looked for only once.
        if (!prefabDic.TryGetValue(path, out SceneObject? template)) prefabDic[path] = template = LocalAssetMgr.Instance.Load_Prefab(path);
        return template;
    }

    ObjectInfo Named(string name)
    {
        if (!objectDic.TryGetValue(name, out ObjectInfo? info)) objectDic[name] = info = new(name);
        return info;
    }

    /// <summary>One that was in use before comes hidden: the caller shows it.</summary>
    public SceneObject? GetObj(string name)
    {
        SceneObject? go = Named(name).Get();
        if (go is { Alive: true } o) o.Transform.SetParent(ObjectPoolTR);
        return go;
    }

    /// <param name="active">Stays in sight until the level is reset.</param>
    public void Reclaim(SceneObject go, bool active)
    {
        if (!go.Alive) return;
        go.Transform.SetParent(ObjectPoolTR);
        if (!active) Named(go.Name).Reclaim(go);
        else if (!waitRecliamList.Contains(go)) waitRecliamList.Add(go);
    }

    void TotalReset(object[] _objs)
    {
        foreach (SceneObject go in waitRecliamList.ToArray()) Reclaim(go, false);
        waitRecliamList.Clear();
    }

    /// <summary>The first hidden object of its kind, or a new one; hiding it is what gives it back.</summary>
    public SceneObject? GetObjAuto(string path)
    {
        if (!autoDic.TryGetValue(path, out List<SceneObject>? list)) autoDic[path] = list = [];
        list.RemoveAll(each => !each.Alive);
        if (list.Find(each => !each.Active) is { Alive: true } idle)
        {
            // Speed left from the last use would carry over into the next.
            if (idle.Get<Body3D>() is { Alive: true } body) body.Velocity = Vector3.Zero;
            return idle;
        }
        if (EngineObject.Copy(GetPrefab(path), ObjectPoolTR) is not { Alive: true } made) return null;
        // Old or new, the object leaves this method hidden and the caller has to show it; until
        // then it counts as idle, and another call could return it again.
        made.Active = false;
        list.Add(made);
        return made;
    }

    /// <summary>The game's own copy of a material.</summary>
    public Material? GetMaterial(string path)
    {
        if (materialDic.TryGetValue(path, out Material? known)) return known;
        Material? shared = LocalAssetMgr.Instance.Load_Material(path);
        return materialDic[path] = shared is { Alive: true } source ? new Material(source) { Name = path } : null;
    }

    public Sprite? GetSprite(string pack, string name)
    {
        string path = $"{pack}/{name}";
        if (!spriteDic.TryGetValue(path, out Sprite? sprite)) spriteDic[path] = sprite = LocalAssetMgr.Instance.Load_UISprite(pack, name);
        return sprite;
    }

    public void AddDelay(SceneObject go, float time) => delayList.Add(new(go, time));
    public void RemoveDelay(DelayRecliam delay) => delayList.Remove(delay);

    /// <summary>In each frame.</summary>
    public void OnUpdate()
    {
        // The loop runs over a copy, as ended delays leave the list inside it.
        foreach (DelayRecliam delay in delayList.ToArray())
        {
            // A time of 0.5 at 0.2 a frame ends in the third frame, at -0.1.
            delay.time -= Clock.Delta;
            if (delay.time > 0) continue;
            delayList.Remove(delay);
            // An object destroyed in the meantime only loses its entry.
            if (!delay.go.Alive) continue;
            delay.go.Active = false;
            delay.go.Transform.SetParent(ObjectPoolTR);
        }
    }
}
