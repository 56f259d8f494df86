namespace Ostra.Base;

// Closing taken apart, for scripts that do more than ask and give back.
public partial class AssetBundleManager
{
    /// <summary>Closes a bundle at once, whoever holds it.</summary>
    public static void UnloadOneBundle(LoadedAssetBundle? la) => la?.Dispose();

    /// <summary>Closes a released bundle that no other refers to, with what it alone needed.</summary>
    public static void UnloadMainBundle(LoadedAssetBundle? la)
    {
        if (la is { Owners.Count: 0 }) CloseReleased(la);
    }
}
