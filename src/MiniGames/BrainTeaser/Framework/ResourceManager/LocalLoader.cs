namespace ryxTessolin.Plugins.Corvane.VemCore.ResourceManager;

/// <summary>
/// Brings assets to a game that no host has opened, by the same names as a host does: those of their bundles. A bundle that was downloaded
/// stands in for the one that the program came with.
/// </summary>
public sealed class LocalLoader : IDisposable
{
    readonly Dictionary<string, Bundle> open = [];
    readonly Queue<AssetInfo> left = new(AssetBundleManager.GetLocalAssetInfo().allAssetBundles ?? []);

    public int Left => left.Count;
    public bool Has(string path) => open.ContainsKey(path);

    /// <summary>Opens the next bundles of the content's record.</summary>
    public void Open(int count)
    {
        while (count-- > 0 && left.TryDequeue(out AssetInfo? next))
        {
            if (AssetBundleManager.HostsNameOf(next?.bundleName) is not { } name) continue; // the record may be damaged
            string downloaded = FileUtils.Instance.FullPathForFilename(next!.bundleName);
            Bundle? bundle = downloaded.Length > 0 ? ResourceLoad.OpenBundle(downloaded) : null;
            if (bundle == null && AssetBundleManager.OwnFileOf(next.bundleName) is { } own) bundle = Bundle.Open(own);
            if (bundle != null) open[name] = bundle;
        }
    }

    /// <param name="done">Gets what the bundle is about, or none if there is no such bundle.</param>
    public void Load(string path, Action<EngineObject?> done)
    {
        if (open.TryGetValue(path, out Bundle? bundle) && bundle.AssetNames.Count > 0)
            bundle.LoadAsync(bundle.AssetNames[0]).Completed += loaded => done(((AssetOperation)loaded).Asset);
        else done(null);
    }

    public void Dispose()
    {
        foreach (Bundle bundle in open.Values) bundle.Close(withAssets: true);
        open.Clear();
    }
}
