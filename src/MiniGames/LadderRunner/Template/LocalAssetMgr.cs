/*
 * Turns short names into asset paths by adding the folders, and passes a failure text along for
 * most kinds of asset, so that a missing one can be told by its path.
 */
namespace VelkorEnter;

public class LocalAssetMgr : LocalAssetMgr<LocalAssetMgr>
{
    protected override TemplateEntry Entry => VelkorEnter.Instance;
    protected override string Panels => basic_ui;
    protected override string Materials => "Materials/";

    public override void Load_RefData(string name, Action<EngineObject?> callback)
    {
        // The callback gets null when the host gives no loader, or when the asset is no TextAsset.
        if (Entry.Load is { } load) load($"casualgame/velkor/prefab/refdata/{name}.txt", asset => callback(asset as TextAsset));
        else callback(null);
    }

    public SceneObject? Load_UIPanel(string path) =>
        Child(basic_ui + basic_path + path, $"Failed Load_UIPrefab from {basic_ui}{basic_path}{path}");

    /// <summary>
    /// The clip is carried by a SoundData component, so that part is loaded and the clip taken from
    /// it.
    /// </summary>
    public override SoundClip? Load_Music(string name) =>
        Checked(Part<SoundData>("Art/Sound/" + name) is { Alive: true } sound ? sound.audioClip : null, $"Failed Load_Music from {name}");

    public override SceneObject? Load_Avatar(string name) => BuiltIn("Load_Avatar", "Atlas/Avatar/" + name);
    public override SceneObject? Load_Anim(string name) => BuiltIn("Load_Anim", "Atlas/Anim/" + name);

    static SceneObject? BuiltIn(string asked, string path) => Checked(Resources.Load<SceneObject>(path), $"Failed {asked} from {path}");
}
