namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

/// <summary>All files of a content set, as "assetinfo.json" lists them.</summary>
public class AssetTotalInfo
{
    public List<AssetInfo> allAssetBundles = [];
    /// <summary>Names below "Lua/".</summary>
    public List<AssetInfo> allLuaAsset = [];
    /// <summary>Names below "Release/": the package's files that are copied to where updates lie.</summary>
    public List<AssetInfo> needReleaseAsset = [];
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
