/*
 * Hands out copies of templates and takes them back by switching them off: CreateObject looks
 * under a key for a live, inactive object and copies the template only if there is none. Init must
 * come first, since it makes the root below which CreateObject hangs them. After Clear, objects
 * that are given back are ignored until the next Init.
 */
namespace TraxenEnter;

/// <summary>Keeps the game's objects by key; hidden ones are used again.</summary>
public class GameObjectPool : Singleton<GameObjectPool>
{
    readonly Dictionary<string, List<SceneObject>> cache = [];
    bool isClear;

    public Transform? poolTR { get; private set; }

    /// <summary>Where templates wait: below the pool, but never awake.</summary>
    public Transform? Templates { get; private set; }

    public void Init()
    {
        isClear = false;
        poolTR = new SceneObject("ObjPool").Transform;
        SceneObject templates = new("Templates", poolTR);
        templates.Active = false;
        Templates = templates.Transform;
    }

    public SceneObject CreateObject(string key, SceneObject go, Vector3 position, Quaternion rotation)
    {
        // Inactive means free here, so an object that is switched off elsewhere may be handed out
        // again, too.
        SceneObject? made = cache.GetValueOrDefault(key)?.Find(each => each.Alive && !each.Active);
        if (made is { Alive: true } idle)
        {
            (idle.Transform.Position, idle.Transform.Rotation) = (position, rotation);
            // Switched on only after the move, so that it wakes in its new place.
            idle.Active = true;
        }
        else
        {
            made = EngineObject.Copy(go, position, rotation);
            Add(key, made);
        }
        made!.Transform.SetParent(poolTR);
        return made;
    }

    public void Add(string key, SceneObject go)
    {
        if (!cache.TryGetValue(key, out List<SceneObject>? list)) cache[key] = list = [];
        // Destroyed objects are dropped here, so that they don't pile up in the list.
        list.RemoveAll(each => !each.Alive);
        list.Add(go);
    }

    public void CollectObject(SceneObject go)
    {
        if (!isClear) go.Active = false;
    }

    public void Clear(string key)
    {
        if (!cache.Remove(key, out List<SceneObject>? list)) return;
        foreach (SceneObject go in list) EngineObject.DestroyNow(go);
    }

    public void ClearAll()
    {
        // The keys are copied, as Clear removes each from the cache during the loop.
        foreach (string key in cache.Keys.ToArray()) Clear(key);
    }

    public void DestroyImmediate(SceneObject? go)
    {
        if (!isClear) EngineObject.DestroyNow(go);
    }

    public void NormalDestroy(SceneObject? go) => EngineObject.DestroyNow(go);

    public void Clear()
    {
        cache.Clear();
        if (poolTR is { Alive: true } root) EngineObject.DestroyNow(root.SceneObject);
        (poolTR, Templates, isClear) = (null, null, true);
    }
}
