namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

/// <summary>All files of a content set, as "assetinfo.json" lists them.</summary>
public class AssetTotalInfo
{
    public List<AssetInfo> allAssetBundles = [];
    /// <summary>Names below "Lua/".</summary>
    public List<AssetInfo> allLuaAsset = [];
    /// <summary>Names below "Release/": the package's files that are copied to where updates lie.</summary>
    public List<AssetInfo> needReleaseAsset = [];

    internal IEnumerable<AssetInfo> All => [.. allAssetBundles, .. allLuaAsset, .. needReleaseAsset];

    /// <summary>Records come from the disk or from a server: nothing that is needed is missing.</summary>
    internal bool IsSound =>
        Array.TrueForAll<List<AssetInfo>?>([allAssetBundles, allLuaAsset, needReleaseAsset], static files =>
            files is not null && files.TrueForAll(static file => file is { bundleName: not null, hash: not null, fileSize: >= 0 }));
}

public class AssetInfo
{
    /// <summary>The file, from the content's root on; also the end of its address.</summary>
    public string bundleName = "";
    public List<AssetResource> resources = [];
    public string hash = "";
    /// <summary>Bundles that this one needs.</summary>
    public List<string> depends = [];
    public long fileSize;
    /// <summary>Waits until the game has come that far.</summary>
    public int level;
}

public class AssetResource
{
    public string ResourceName = "";
    /// <summary>Within the bundle.</summary>
    public string ResourcePath = "";
}
