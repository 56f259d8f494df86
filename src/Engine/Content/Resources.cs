namespace Engine;

/// <summary>
/// Assets that come with the program itself, in the folder "resources" beside it, and are always there. They are found by their path
/// below their bundle's folder, without extension: "Levels/Level12". Capital letters don't matter.
/// </summary>
public static class Resources
{
    static ILookup<string, BundleEntry> byName = Array.Empty<BundleEntry>().ToLookup(e => e.Name);

    /// <summary>Read when a world opens.</summary>
    public static string Folder { get; set; } = Path.Combine(AppContext.BaseDirectory, "resources");

    public static T? Load<T>(string name) where T : EngineObject => (T?)Load(name, typeof(T));

    public static EngineObject? Load(string name, Type? type = null)
    {
        foreach (BundleEntry e in byName[name])
            if (!e.IsScene && e.Get(type) is { Alive: true } found) return found;
        return null;
    }

    /// <summary>Reads and decodes on other threads.</summary>
    public static AssetOperation LoadAsync(string name, Type? type = null) =>
        World.Current.Bundles.Start(new AssetOperation([.. byName[name]], () => Load(name, type) is { Alive: true } asset ? [asset] : []));

    /// <summary>
    /// Frees the memory of assets, of all open bundles, that nothing uses any more. Takes as long as a full garbage collection.
    /// </summary>
    public static void ReleaseUnused() => World.Current.Bundles.ReleaseUnused();

    /// <summary>
    /// Gives free memory back to the system. That is a long frame, and whatever begins next takes longer to have its memory again: for
    /// moments in which the player rests.
    /// </summary>
    public static void GiveBack()
    {
        GC.Collect(2, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        World.Current.Graphics?.TidySoon();
    }

    internal static void Open()
    {
        List<(string, BundleEntry)> names = [];
        foreach (string path in GameFiles.List(Folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            if (new BundleOperation(path, () => new(path, 0, 0)).Now(builtIn: true) is not { Alive: true } bundle) continue;
            foreach (BundleEntry e in bundle.Entries)
            {
                string name = e.Path.StartsWith(bundle.Name + "/", StringComparison.Ordinal) ? e.Path[(bundle.Name.Length + 1)..] : e.Path;
                names.Add((name, e));
                if (Path.HasExtension(name)) names.Add((name[..^Path.GetExtension(name).Length], e));
            }
        }
        byName = names.ToLookup(n => n.Item1, n => n.Item2, StringComparer.OrdinalIgnoreCase);
    }
}
