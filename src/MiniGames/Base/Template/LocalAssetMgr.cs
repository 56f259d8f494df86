/*
 * Looks up prefabs, sprites and materials by path among the children of the pool object, and asks
 * Entry.Load for sounds, avatars and animations. Find serves the first way and Ask the second;
 * their results pass through Checked, which logs a failure and hands the null on, so callers have
 * to expect null. Nothing is cached here: a repeated call searches or loads again.
 */
namespace Ulvane;

/// <summary>
/// Finds a game's own things by kind and name: under its pool object, or through the host's loader, which then has to answer at once.
/// What isn't there is logged and reads as none.
/// </summary>
public abstract class LocalAssetMgr<T> : Singleton<T>, IAssets where T : new()
{
    protected const string basic_ui = "UI/", basic_refdata = "refdata/", basic_music = "Sound/", basic_path = "Prefab/";

    public string EditorFilePath = Path.Combine(AppContext.BaseDirectory, "package") + "/Editor";

    protected abstract TemplateEntry Entry { get; }
    protected virtual string Panels => basic_path;
    protected virtual string Materials => "Art/Materials/";

    public bool AreThere => Entry.poolGO is { Alive: true };

    public void Init() => EditorFilePath = EditorFilePath.Replace('/', '\\');
    public void Clear() { }

    /// <summary>
    /// The base has no tables, yet it still calls back, with null, so that a waiting caller goes
    /// on; a game with tables has to override this.
    /// </summary>
    public virtual void Load_RefData(string name, Action<EngineObject?> callback)
    {
        Log.Error($"Failed Load_RefData from {basic_refdata}{name}");
        callback(null);
    }

    public SceneObject? Load_UI(string name) => Child($"{basic_ui}Win_{name}", $"Failed UIPrb_Local from {name}");
    public virtual SceneObject? Load_Prefab(string name) => Child(basic_path + name, $"Failed Load_Prefab from {name}");
    public SceneObject? Load_UIPrefab(string name) => Child(Panels + name, $"Failed Load_UIPrefab from {basic_ui}{name}");

    /// <summary>
    /// The sprite is taken from a SpriteRenderer on the child; a missing child, renderer or sprite
    /// ends in the same log line.
    /// </summary>
    public Sprite? Load_UISprite(string pack, string name) =>
        Checked(Part<SpriteRenderer>($"Art/{pack}/{name}") is { Alive: true } r ? r.Sprite : null,
            $"Load_UISprite: sprite = {name.ToLowerInvariant()}, failed!");

    public Material? Load_Material(string name) =>
        Checked(Part<MeshRenderer>(Materials + name) is { Alive: true } r ? r.SharedMaterial : null, $"Failed Load_Material from {name}");

    public void Load_Scene(string name)
    {
        Log.Warning($"Load_Scene : {name}");
        World.Current.Scenes.Load(name);
    }

    public virtual SoundClip? Load_Music(string name) => Ask<SoundClip>(basic_music + name, $"Failed Load_Music from {basic_music}{name}");
    public virtual SceneObject? Load_Avatar(string name) =>
        Ask<SceneObject>($"Atlas/Avatar/{name}", $"Failed Load_Avatar from Atlas/Avatar/{name}");
    public virtual SceneObject? Load_Anim(string name) =>
        Ask<SceneObject>($"Atlas/Anim/{name}", $"Failed Load_Anim from Atlas/Anim/{name}");

    SceneObject? Find(string path) =>
        Entry.poolGO is { Alive: true } pool && pool.Transform.Find(path) is { Alive: true } child ? child.SceneObject : null;
    protected SceneObject? Child(string path, string failure) => Checked(Find(path), failure);
    /// <summary>
    /// Silent when the child or the component is missing; the callers here leave the logging to
    /// Checked.
    /// </summary>
    protected TPart? Part<TPart>(string path) where TPart : Component => Find(path) is { Alive: true } o ? o.Get<TPart>() : null;

    TAsset? Ask<TAsset>(string path, string failure) where TAsset : EngineObject
    {
        TAsset? found = null;
        // The result is read right after this call, so an answer in a later frame is lost and
        // logged as a failure. An asset of another type, or an Entry without Load, ends the same
        // way.
        Entry.Load?.Invoke("Prefab//" + path, asset => found = asset as TAsset);
        return Checked(found, failure);
    }

    protected static TAsset? Checked<TAsset>(TAsset? found, string failure) where TAsset : EngineObject
    {
        if (found == null) Log.Error(failure);
        return found;
    }
}
