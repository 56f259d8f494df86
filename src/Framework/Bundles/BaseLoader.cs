using System.Collections;

namespace Ostra.Base;

/// <summary>Knows the folders of the content and starts the bundle manager from them.</summary>
public class BaseLoader : Component
{
    public const string kAssetBundlesPath = ContentFolders.BundlesPath;

    /// <summary>Logs each bundle whose load begins.</summary>
    public bool bPrintAB;

    public static string GetPlatformFolderForAssetBundles() => ContentFolders.Current.Platform;

    public static string GetStreamAssetRelativePath() => ContentFolders.Current.StreamingAssets;

    /// <summary>The built-in bundles' folder, ending in a slash.</summary>
    public static string GetStreamingAssetsPath() => ContentFolders.Current.BuiltInBundles;

    public static string GetPersistentRelativeUrl() => FileAddress.Of(ContentFolders.Current.Persistent);

    /// <summary>The saved bundles' folder as a "file://" address, ending in a slash.</summary>
    public static string GetBasePersistentUrl() => FileAddress.Of(ContentFolders.Current.SavedBundles);

    protected override void OnStart() => StartRoutine(Initialize());

    /// <param name="levelName">The bundle's first scene if empty.</param>
    public IEnumerator LoadLevel(string assetBundleName, string levelName, bool isAdditive)
    {
        yield return AssetBundleManager.LoadLevelAsync(assetBundleName, levelName, isAdditive);
    }

    /// <summary>One attempt to start the bundle manager.</summary>
    protected IEnumerator Initialize()
    {
        SceneObject.KeepAcrossScenes();
        AssetBundleManager.BaseDownloadingURL = GetBasePersistentUrl();
        AssetBundleManager.BaseInternalPath = GetStreamingAssetsPath();
        return AssetBundleManager.Initialize(GetPlatformFolderForAssetBundles());
    }
}
