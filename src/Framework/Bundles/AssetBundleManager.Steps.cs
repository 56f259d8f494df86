namespace Ostra.Base;

// Requests and releases taken apart, for scripts that do more than ask and give back. They keep the counts right themselves.
public partial class AssetBundleManager
{
    /// <summary>Counts a request of the bundle alone, without those that it needs, and starts it. True when it is open.</summary>
    public static bool LoadAssetBundleInternal(string assetBundleName, bool isLoadingAssetBundleManifest = false) =>
        !string.IsNullOrEmpty(assetBundleName) && LoadAssetBundleInternal(Record(VariantOf(assetBundleName)));

    /// <summary>The same for those that it needs, on all levels. True when all are open.</summary>
    public static bool LoadDependencies(string assetBundleName) => LoadDependencies(Record(VariantOf(assetBundleName)));

    /// <param name="isMajor">Whether the bundle was asked for itself; only such ones wait to be closed.</param>
    public static void UnloadAssetBundleInternal(string assetBundleName, bool unloadAllLoadedObjects, bool isMajor)
    {
        if (GetLoadState(assetBundleName) is { } bundle) UnloadAssetBundleInternal(bundle, isMajor);
    }

    public static void UnloadDependencies(string[]? dependencies, bool unloadAllLoadedObjects)
    {
        foreach (string name in dependencies ?? []) UnloadAssetBundleInternal(name, unloadAllLoadedObjects, false);
    }

    /// <summary>Closes a bundle at once, whoever holds it.</summary>
    public static void UnloadOneBundle(LoadedAssetBundle? la) => la?.Dispose();

    /// <summary>Closes a released bundle that no other refers to, with what it alone needed.</summary>
    public static void UnloadMainBundle(LoadedAssetBundle? la)
    {
        if (la is { Owners.Count: 0 }) CloseReleased(la);
    }

    /// <summary>Looks in the next pass whether the bundle's callers can be answered.</summary>
    public static void TriggerCheckLoaded(string assetBundleName)
    {
        if (GetLoadState(assetBundleName) is { } bundle) TriggerCheckLoaded(bundle);
    }
}
