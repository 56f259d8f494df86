/*
 * Looks things up in two ways. UI, prefabs, sprites and materials are found by path below the
 * entry's poolGO; sounds, avatars and animations are asked of the entry's Load delegate. Both ways
 * end in Checked, which logs an error and hands on null, so callers have to expect null.
 * Load_Scene passes the name straight to the world's scenes.
 */
namespace Kestrin;

/// <summary>
/// Finds the game's own things by kind and name: under the entry's pool object, or through the host's loader, which then has to answer
/// at once.
/// </summary>
public class LocalAssetMgr : Singleton<LocalAssetMgr>
{
    const string UI = "UI/", RefData = "refdata/", Sound = "Sound/", Prefab = "Prefab/";

    public string EditorFilePath = Path.Combine(AppContext.BaseDirectory, "package") + "/Editor";

    public void Init() => EditorFilePath = EditorFilePath.Replace('/', '\\');
    public void Clear() { }

    /// <summary>
    /// Looks nothing up: logs an error and calls back with null before it returns.
    /// </summary>
    public void Load_RefData(string name, Action<EngineObject?> callback)
    {
        Log.Error($"Failed Load_RefData from {RefData}{name}");
        callback(null);
    }

    /// <summary>
    /// Gives the object in the pool itself, not a copy. The name "Main" is looked for at
    /// UI/Win_Main.
    /// </summary>
    public SceneObject? Load_UI(string name) => Child($"{UI}Win_{name}", $"Failed UIPrb_Local from {name}");
    public SceneObject? Load_Prefab(string name) => Child(Prefab + name, $"Failed Load_Prefab from {name}");
    public SceneObject? Load_UIPrefab(string name) => Child(Prefab + name, $"Failed Load_UIPrefab from {UI}{name}");

    /// <summary>
    /// The picture is read from the SpriteRenderer of the object at that path; a missing object,
    /// renderer or picture ends in the same error.
    /// </summary>
    public Sprite? Load_UISprite(string pack, string name) =>
        Checked(Find($"Art/{pack}/{name}") is { Alive: true } o && o.Get<SpriteRenderer>() is { Alive: true } r ? r.Sprite : null,
            $"Load_UISprite: sprite = {name.ToLowerInvariant()}, failed!");

    public Material? Load_Material(string name) =>
        Checked(Find($"Art/Materials/{name}") is { Alive: true } o && o.Get<MeshRenderer>() is { Alive: true } r ? r.SharedMaterial : null,
            $"Failed Load_Material from {name}");

    public void Load_Scene(string name)
    {
        Log.Warning($"Load_Scene : {name}");
        World.Current.Scenes.Load(name);
    }

    public SoundClip? Load_Music(string name) => Ask<SoundClip>(Sound + name, $"Failed Load_Music from {Sound}{name}");
    public SceneObject? Load_Avatar(string name) =>
        Ask<SceneObject>($"Atlas/Avatar/{name}", $"Failed Load_Avatar from Atlas/Avatar/{name}");
    public SceneObject? Load_Anim(string name) => Ask<SceneObject>($"Atlas/Anim/{name}", $"Failed Load_Anim from Atlas/Anim/{name}");

    /// <summary>
    /// Null if the pool is gone or has nothing at that path; the callers do the logging.
    /// </summary>
    static SceneObject? Find(string path) => 
        KestrinEnter.Instance.poolGO is { Alive: true } pool && pool.Transform.Find(path) is { Alive: true } child
            ? child.SceneObject
            : null;
    static SceneObject? Child(string path, string failure) => Checked(Find(path), failure);

    static T? Ask<T>(string path, string failure) where T : EngineObject
    {
        T? found = null;
        // The result is read as soon as Invoke returns, so a later answer counts as not found. So
        // does an asset of another type, which the cast turns into null, and a Load that is null.
        KestrinEnter.Instance.Load?.Invoke("Prefab//" + path, asset => found = asset as T);
        return Checked(found, failure);
    }

    static T? Checked<T>(T? found, string failure) where T : EngineObject
    {
        if (found == null) Log.Error(failure);
        return found;
    }
}
