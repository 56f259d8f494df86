using System.Collections.ObjectModel;

namespace Ostra.Base;

// For scripts that do more than ask and give back: closing taken apart, and what the records say, by bundle name.
public partial class AssetBundleManager
{
    /// <summary>Bundles to look at again in this pass, as one that they needed has closed.</summary>
    static readonly HashSet<LoadedAssetBundle> secondUnloadSet = [];

    // Each is made when it is read, and can't be written.
    public static ReadOnlyDictionary<string, BundleOperation> abBundleDic => Table(static bundle => bundle.m_AssetBundleRequest);
    public static ReadOnlyDictionary<string, string> m_DownloadingErrors => Table(static bundle => bundle.IsMem ? null : bundle.Error);
    public static ReadOnlyDictionary<string, string[]> m_Dependencies =>
        Table(static bundle => bundle.Dependencies is { } needed ? Names(needed) : null);
    public static ReadOnlyDictionary<string, string[]> m_DependencyToOwnerDic =>
        Table(static bundle => bundle.Owners.Count > 0 ? Names(bundle.Owners) : null);

    /// <summary>Who waits for something out of a bundle.</summary>
    public static ReadOnlyDictionary<string, LoadConfig[]> m_abCallbackDic =>
        Table(static bundle => bundle.First.Wanted || bundle.All.Wanted ? bundle.First.Callers.Concat(bundle.All.Callers).ToArray() : null);

    /// <summary>Which of the bundles that one needs are open.</summary>
    public static ReadOnlyDictionary<string, CountDictionary<string>> m_abDependenciesStateDic => Table(static bundle =>
    {
        if (bundle.Dependencies is not { Length: > 0 } dependencies) return null;
        CountDictionary<string> open = new(dependencies.Length);
        foreach (LoadedAssetBundle needed in dependencies) open[needed.Name] = needed.IsMem;
        return open;
    });

    /// <summary>Scenes on their way.</summary>
    public static int m_nCheckOpSize => m_InProgressOperations.Count;

    static ReadOnlyDictionary<string, T> Table<T>(Func<LoadedAssetBundle, T?> part) where T : class
    {
        Dictionary<string, T> table = [];
        foreach (LoadedAssetBundle bundle in m_LoadedAssetBundles.Values)
            if (part(bundle) is { } value) table[bundle.Name] = value;
        return table.AsReadOnly();
    }

    static string[] Names(IEnumerable<LoadedAssetBundle> bundles) => [.. bundles.Select(static bundle => bundle.Name)];

    /// <summary>Closes a bundle at once, whoever holds it.</summary>
    public static void UnloadOneBundle(LoadedAssetBundle? la)
    {
        if (la == null) return;
        la.Dispose();
        TriggerUnLoaded(la.Name);
    }

    /// <summary>Closes a released bundle that no other refers to, with what it alone needed.</summary>
    public static void UnloadMainBundle(LoadedAssetBundle? la)
    {
        if (la is { Owners.Count: 0 }) CloseReleased(la);
    }

    /// <summary>Those that need this bundle close in the same pass, if nobody holds them.</summary>
    public static void AddNextUnloadOp(string abname) =>
        secondUnloadSet.UnionWith(m_LoadedAssetBundles.GetValueOrDefault(abname)?.Owners ?? []);

    /// <summary>Who waits for a bundle that needs this one isn't served before this one opens again.</summary>
    public static void TriggerUnLoaded(string abname)
    {
        foreach (LoadedAssetBundle owner in m_LoadedAssetBundles.GetValueOrDefault(abname)?.Owners ?? []) owner.ToBeServed = false;
    }
}
