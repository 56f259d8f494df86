/*
 * Hands out copies of prefabs and takes them back for later use. Get looks for an idle copy first,
 * and otherwise copies a template that is loaded once and kept. Recycle switches an object off and
 * files it under its name, so that name ties the two together. Init must come before use, and
 * Clear drops both tables and destroys the root with what is below it.
 */
namespace DovrikEnter;

/// <summary>Keeps the game's objects by the names of their templates.</summary>
public class ObjectPool : Singleton<ObjectPool>
{
    /// <summary>
    /// Idle objects only, by copy name such as "Smoke(Clone)"; those in use are in no list.
    /// </summary>
    readonly Dictionary<string, List<SceneObject>> poolDic = [];
    /// <summary>
    /// Loaded templates by plain name, without the path, so names must differ between folders.
    /// </summary>
    readonly Dictionary<string, SceneObject> GODic = [];
    Transform? poolTrans;

    public Transform? PoolTrans => poolTrans;
    public Transform? GetTrans() => poolTrans;

    public void Init() => poolTrans = new SceneObject("Pool").Transform;

    public void Clear()
    {
        poolDic.Clear();
        GODic.Clear();
        if (poolTrans is { Alive: true } root) EngineObject.DestroyNow(root.SceneObject);
        poolTrans = null;
    }

    public SceneObject? Get(string path, string name, bool isReset) => GetObj(path, name, poolTrans, isReset);
    public SceneObject? Get(string path, string name, Transform? parent, bool isReset) => GetObj(path, name, parent, isReset);

    /// <summary>One that was given back, or a new one; none if there is no such template.</summary>
    public SceneObject? GetObj(string path, string name, Transform? parent, bool isReset)
    {
        string key = name + "(Clone)";
        List<SceneObject> idle = poolDic.GetValueOrDefault(key, []);
        // An idle object can be destroyed from elsewhere, and must not be handed out again.
        idle.RemoveAll(each => !each.Alive);
        SceneObject made;
        if (idle.Count > 0)
        {
            made = idle[0];
            idle.RemoveAt(0);
            made.Transform.SetParent(parent);
        }
        else
        {
            // A template that is no longer alive is loaded again.
            if (!GODic.TryGetValue(name, out SceneObject? template) || !template)
            {
                if (LocalAssetMgr.Instance.Load_Prefab($"{path}/{name}") is not { Alive: true } found) return null;
                GODic[name] = template = found;
            }
            made = EngineObject.Copy(template, parent);
        }
        // Recycle files by this name, so an object renamed while in use would not be found again.
        made.Name = key;
        if (isReset) (made.Transform.LocalPosition, made.Transform.LocalAngles) = (Vector3.Zero, Vector3.Zero);
        made.Active = true;
        return made;
    }

    public SceneObject Recycle(SceneObject go, bool isResetParent)
    {
        if (!go.Alive) return go;
        if (!poolDic.TryGetValue(go.Name, out List<SceneObject>? idle)) poolDic[go.Name] = idle = [];
        // An object given back twice must be listed once, or two callers would get the same one.
        if (!idle.Contains(go)) idle.Add(go);
        if (isResetParent) go.Transform.SetParent(poolTrans);
        go.Active = false;
        return go;
    }
}
