
/*
 * Opens asset bundles from the program's built-in folder and loads texts, sounds and other assets
 * from them by bundle name and path. The asset getters go through LoadAssetBundle, so a first
 * request opens the bundle with its dependencies and later ones find it in abDic. Which
 * dependencies those are is read from a manifest that is loaded at first need and then kept.
 */
namespace Olmeth;

public static class ABConfig
{
    public const string Root = "AssetBundles", Manifest = "AssetBundles", AudioBundle = "audio", Config = "config", Effect = "effect",
        Atlas = "atlas", Font = "font";
}

public interface IAssetsManager
{
    Bundle GetAssetBundle(string name);
    Bundle LoadAssetBundle(string name);
    void RemoveAssetBundle(string name);
    void RemoveAllAssetBundle();
    TextAsset? GetTextAsset(string bundleName, string path);
    SoundClip? GetAudioClip(string bundleName, string path);
    EngineObject? GetItem(string bundleName, string path);
}

/// <summary>Bundles that belong to the program, opened with all that they need. They stay open until they are removed.</summary>
public class AssetsManager : IAssetsManager
{
    public static AssetsManager Instance { get; } = new();

    readonly Dictionary<string, Bundle> abDic = [];
    BundleManifest? manifest;

    static string PathOf(string name) => ContentFolders.Current.BuiltInBundles + name;

    public Bundle GetAssetBundle(string name) => LoadAssetBundle(name);

    /// <exception cref="FileNotFoundException">There is no such bundle, or it isn't sound.</exception>
    public Bundle LoadAssetBundle(string name)
    {
        // An entry whose bundle has been closed elsewhere doesn't count; the bundle is opened
        // again and the entry replaced.
        if (abDic.TryGetValue(name, out Bundle? known) && known.Alive) return known;
        string path = PathOf(name);
        if (!File.Exists(path) || Bundle.Open(path) is not { Alive: true } bundle) throw new FileNotFoundException("no bundle " + path);
        Log.Info("Load AssetBundle succeed : " + path);
        // Entered before its dependencies are opened, so that bundles which need each other find
        // an entry instead of recursing without end.
        abDic[name] = bundle;
        foreach (string needed in Manifest.GetAllDependencies(name)) LoadAssetBundle(needed);
        return bundle;
    }

    BundleManifest Manifest
    {
        get
        {
            // Only success is remembered: after a failure the next call looks for the file again.
            if (manifest != null) return manifest;
            string path = PathOf(ContentFolders.Current.Platform);
            if (File.Exists(path) && Bundle.Open(path) is { Alive: true } b) manifest = b.LoadAll<BundleManifest>().FirstOrDefault();
            return manifest != null ? manifest : throw new FileNotFoundException("no manifest in " + path);
        }
    }

    public void RemoveAssetBundle(string name)
    {
        // Closes this one bundle only. The dependencies that were opened with it have entries of
        // their own and stay open.
        if (abDic.Remove(name, out Bundle? bundle)) bundle.Close(withAssets: true);
        else Log.Warning("Not find this AssetBundle : " + name);
    }

    public void RemoveAllAssetBundle()
    {
        foreach (Bundle bundle in abDic.Values) bundle.Close(withAssets: true);
        abDic.Clear();
    }

    public TextAsset? GetTextAsset(string bundleName, string path) => LoadAssetBundle(bundleName).Load<TextAsset>(path);
    public SoundClip? GetAudioClip(string bundleName, string path) => LoadAssetBundle(bundleName).Load<SoundClip>(path);
    public EngineObject? GetItem(string bundleName, string path) => LoadAssetBundle(bundleName).Load(path);
}
