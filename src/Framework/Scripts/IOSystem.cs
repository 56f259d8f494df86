/*
 * Passes each call with its arguments unchanged to AssetLoader and keeps no state of its own, so
 * results and failures are those of the loader.
 */
using Ostra.Base;

namespace Ostra.Script;

/// <summary>The asset loader, as scripts know it.</summary>
public static class IOSystem
{
    public static void LoadAssetAsync(string assetBundleName, string? assetName, Action<object?>? callback) =>
        AssetLoader.LoadAssetAsync(assetBundleName, assetName, callback);

    /// <summary>
    /// The callback gets no argument, unlike those of the asset loads, so it carries no result to
    /// check.
    /// </summary>
    public static void LoadLevelAsync(string assetBundleName, string levelName, bool isAdditive, Action? callback) =>
        AssetLoader.LoadLevelAsync(assetBundleName, levelName, isAdditive, callback);

    public static void LoadAssetBundleAllObjects(string assetBundleName, Action<object?>? callback) =>
        AssetLoader.LoadAssetBundleLoadAllAssetsAsync(assetBundleName, callback);

    public static void UnloadAssetBundle(string assetBundleName, bool unloadAllLoadedObjects) =>
        AssetLoader.UnloadAssetBundle(assetBundleName, unloadAllLoadedObjects);
}
