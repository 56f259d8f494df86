using System.Collections;
using AssetLoadCfg;
using Ostra.Common;

namespace Ostra.Base;

/// <summary>
/// Single assets straight from bundle files. The bundle manager knows nothing of the bundles that are opened here: whoever asked
/// gets the bundle too, and closes it.
/// </summary>
public static class AssetFiles
{
    const string FileAddress = "file:///";

    /// <summary>The downloaded file as an address, or else the path of the one that came with the program.</summary>
    static string GetAssetPath(string assetBundleName)
    {
        if (AssetBundleManager.hashCaching == null) AssetBundleManager.InitHashCachingCheck();
        string cached = BgDownloadFileMgr.GetCurNewCachingDataPath(assetBundleName);
        if (!GameFiles.Exists(cached) || !ReleaseGuard.Game.Lists(PathInRelease(assetBundleName)))
            return BaseLoader.GetStreamingAssetsPath() + assetBundleName;
        return cached.Contains(FileAddress) ? cached : FileAddress + cached;
    }

    static string PathInRelease(string name) => $"resource/{AssetBundleManager.hashCaching?.GetVer(name)}/{name}";
    static Predicate<ReadOnlyMemory<byte>>? TestOf(string name) => ReleaseGuard.Game.TestOf(PathInRelease(name));

    /// <summary>Opens a bundle that came with the program, in whichever way this build stores them.</summary>
    public static void OpenBuiltIn(string assetBundlePath, out Bundle? assetBundle, string assetBundleName)
    {
        AssetBundleManager.GetMixedRealABPath(assetBundlePath, out string path);
        int baseOffset = LoadChannelCfg.TryGetResKeyInt("abBaseOffset"), nameMod = LoadChannelCfg.TryGetResKeyInt("abNameMod");
        if (baseOffset >= 1 && nameMod >= 1)
        {
            assetBundle = Bundle.Open(path, 0, AssetBundleManager.GetABOffset(baseOffset, nameMod, assetBundleName));
            if (assetBundle == null) Log.Error($"{assetBundleName}: {path} is no bundle");
            return;
        }
        assetBundle = null;
        try
        {
            string root = BaseLoader.GetStreamAssetRelativePath() + "/";
            if (path.StartsWith(root, StringComparison.Ordinal) && ABPathKey.Instance is { Alive: true } names
                && names.Get(path[root.Length..]) is { Length: > 0 } stored) path = root + stored;
            byte[] content = GameFiles.Read(path);
            ResKey.CalContent(content, content.Length, LoadChannelCfg.TryGetResKeyInt("worker"));
            assetBundle = Bundle.Open(content);
            if (assetBundle == null) Log.Error($"{assetBundleName}: {path} is no bundle");
        }
        catch (Exception e)
        {
            Log.Error($"LoadStreamingAssets bundle at path[{path}] error! {e.Message}");
        }
    }

    public static EngineObject? Load(string assetBundleName, string assetName, Type type, out string assetPath,
        out Bundle? assetBundle)
    {
        assetPath = GetAssetPath(assetBundleName);
        if (IsBuiltIn(assetPath)) OpenBuiltIn(assetPath, out assetBundle, assetBundleName);
        else assetBundle = Bundle.Open(PathOf(assetPath), test: TestOf(assetBundleName));
        if (assetBundle) return assetBundle.Load(assetName, type);
        Log.Error("Load File failed:" + assetPath);
        return null;
    }

    /// <summary>To be run as a routine.</summary>
    /// <param name="callback">Called once with the asset, its bundle's path and the bundle; with none where there is none.</param>
    public static IEnumerator LoadAsync(string assetBundleName, string assetName,
        Action<EngineObject?, string, Bundle?>? callback) =>
        LoadFile(assetBundleName, (path, bundle) => callback?.Invoke(bundle ? bundle.Load(assetName) : null, path, bundle));

    /// <summary>The same with all assets of the bundle.</summary>
    public static IEnumerator LoadAllAsync(string assetBundleName, Action<EngineObject[]?, string, Bundle?>? callback) =>
        LoadFile(assetBundleName, (path, bundle) => callback?.Invoke(bundle ? bundle.LoadAll() : null, path, bundle));

    /// <summary>What came with the program is there at once; a downloaded file takes some frames.</summary>
    static IEnumerator LoadFile(string assetBundleName, Action<string, Bundle?> then)
    {
        string path = GetAssetPath(assetBundleName);
        Bundle? bundle;
        if (IsBuiltIn(path)) OpenBuiltIn(path, out bundle, assetBundleName);
        else
        {
            BundleOperation opening = Bundle.OpenAsync(PathOf(path), test: TestOf(assetBundleName));
            yield return opening;
            bundle = opening.Bundle;
        }
        then(path, bundle);
    }

    static bool IsBuiltIn(string path) => path.Contains(BaseLoader.GetStreamingAssetsPath());

    static string PathOf(string address) =>
        address.StartsWith(FileAddress, StringComparison.Ordinal) ? address[FileAddress.Length..] : address;
}
