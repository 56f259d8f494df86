namespace Engine;

/// <summary>The table of all bundles of a content set, built with them: what each needs, and which come in variants ("hero.hd").</summary>
public sealed class BundleManifest : DataAsset
{
    [Authored] BundleInfo[] bundles = [];
    Dictionary<string, BundleInfo>? byName;

    [Authored]
    internal sealed class BundleInfo
    {
        public string name = "";
        public bool variant;
        public int[] needs = [];
    }

    public string[] AllBundles => [.. bundles.Select(b => b.name)];
    public string[] AllBundlesWithVariant => [.. bundles.Where(b => b.variant).Select(b => b.name)];

    /// <summary>The bundles whose assets this one refers to.</summary>
    public string[] GetDirectDependencies(string name) => Find(name) is { } b ? [.. b.needs.Select(n => bundles[n].name)] : [];

    /// <summary>These, and all that they need in turn.</summary>
    public string[] GetAllDependencies(string name)
    {
        if (Find(name) is not { } bundle) return [];
        HashSet<BundleInfo> found = [bundle];
        List<BundleInfo> walk = [bundle];
        for (int i = 0; i < walk.Count; i++)
            foreach (int n in walk[i].needs)
                if (found.Add(bundles[n])) walk.Add(bundles[n]);
        return [.. walk.Skip(1).Select(b => b.name)];
    }

    BundleInfo? Find(string name) => (byName ??= bundles.ToDictionary(b => b.name)).GetValueOrDefault(name);
}
