namespace Ostra.Base;

public partial class BaseLoader
{
    const string kAssetBundlesPath = "/AssetBundles/";

    public static string GetPlatformFolderForAssetBundles() => ContentFolders.Current.Platform;

    public static string GetStreamAssetRelativePath() => ContentFolders.Current.StreamingAssets;

    /// <summary>The built-in bundles' folder, ending in a slash.</summary>
    public static string GetStreamingAssetsPath() =>
        GetStreamAssetRelativePath() + kAssetBundlesPath + GetPlatformFolderForAssetBundles() + "/";

    public static string GetPersistentRelativeUrl() => "file://" + ContentFolders.Current.Persistent;

    /// <summary>The saved bundles' folder as a "file://" address, ending in a slash.</summary>
    public static string GetBasePersistentUrl() =>
        GetPersistentRelativeUrl() + kAssetBundlesPath + GetPlatformFolderForAssetBundles() + "/";
}
