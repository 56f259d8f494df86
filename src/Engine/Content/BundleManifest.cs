namespace Engine;

/// <summary>
/// The table of all bundles of a content set, built with them: what each needs, which types it is made of, and which come in variants
/// ("hero.hd").
/// </summary>
public sealed class BundleManifest : DataAsset
{
    [Authored] BundleInfo[] bundles = [];
    [Authored] string[] types = []; // each with its assembly
    Dictionary<string, BundleInfo>? byName;

    [Authored]
    internal sealed class BundleInfo
    {
        public string name = "";
        public bool variant;
        public int[] needs = [];
        public int[] types = [];
    }

    /// <summary>What makes the table useless: names that stand twice, or needs that point nowhere. None for a sound one.</summary>
    public string? Fault
    {
        get
        {
            HashSet<string> names = [];
            foreach (BundleInfo bundle in bundles)
            {
                if (string.IsNullOrEmpty(bundle.name)) return "a bundle has no name";
                if (!names.Add(bundle.name)) return $"'{bundle.name}' stands in it twice";
                foreach (int need in bundle.needs)
                    if ((uint)need >= (uint)bundles.Length) return $"'{bundle.name}' needs bundle {need} of {bundles.Length}";
                foreach (int type in bundle.types)
                    if ((uint)type >= (uint)types.Length) return $"'{bundle.name}' has type {type} of {types.Length}";
            }
            return null;
        }
    }

    public bool Contains(string name) => Find(name) != null;
    public string[] AllBundles => [.. bundles.Select(b => b.name)];
    public string[] AllBundlesWithVariant => [.. bundles.Where(b => b.variant).Select(b => b.name)];

    /// <summary>The bundles whose assets this one refers to.</summary>
    public string[] GetDirectDependencies(string name) => Find(name) is { } b ? [.. b.needs.Select(n => bundles[n].name)] : [];

    /// <summary>These, and all that they need in turn.</summary>
    public string[] GetAllDependencies(string name) => [.. WithNeeds(name).Skip(1).Select(b => b.name)];

    /// <summary>
    /// The types of a bundle, and of all that it needs, that this program lacks: content may be newer than the program. None for a bundle
    /// that isn't there.
    /// </summary>
    public string[] GetMissingTypes(string name) =>
        [.. WithNeeds(name).SelectMany(b => b.types).Distinct().Select(t => types[t]).Where(static t => Type.GetType(t) == null)];

    List<BundleInfo> WithNeeds(string name)
    {
        if (Find(name) is not { } bundle) return [];
        HashSet<BundleInfo> found = [bundle];
        List<BundleInfo> walk = [bundle];
        for (int i = 0; i < walk.Count; i++)
            foreach (int n in walk[i].needs)
                if (found.Add(bundles[n])) walk.Add(bundles[n]);
        return walk;
    }

    BundleInfo? Find(string name) => (byName ??= bundles.ToDictionary(b => b.name)).GetValueOrDefault(name);
}
