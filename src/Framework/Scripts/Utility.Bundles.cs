using System.Collections;
using Ostra.Base;

namespace Ostra.Script;

// Assets straight from bundle files; whoever asks closes the bundle that he gets.
public partial class Utility
{
    public static void LoadStreamingAssets(string assetBundlePath, out Bundle? assetBundle, string assetBundleName) =>
        AssetFiles.OpenBuiltIn(assetBundlePath, out assetBundle, assetBundleName);

    public static EngineObject? LoadAssetFile(string assetBundleName, string assetName, Type type, out string assetPath,
        out Bundle? assetBundle) => AssetFiles.Load(assetBundleName, assetName, type, out assetPath, out assetBundle);

    /// <inheritdoc cref="AssetFiles.LoadAsync"/>
    public static IEnumerator LoadAssetFileAsync(string assetBundleName, string assetName,
        Action<EngineObject?, string, Bundle?>? callback) => AssetFiles.LoadAsync(assetBundleName, assetName, callback);

    /// <summary>The same with all assets of the bundle.</summary>
    /// <param name="assetType">Changes nothing.</param>
    public static IEnumerator LoadAllAssetAsync(string assetBundleName, Action<EngineObject[]?, string, Bundle?>? callback,
        string? assetType = null) => AssetFiles.LoadAllAsync(assetBundleName, callback);

    /// <summary>Those of the named bundles that need no download.</summary>
    public static HashSet<string> IsLocalFile(Dictionary<int, string> names) => [.. names.Values.Where(AssetBundleManager.IsLocalFile)];
}
