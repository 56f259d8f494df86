namespace Engine;

/// <summary>
/// An open archive of assets. An asset is asked for by its name (the file name without folder and last extension), its file name
/// or its whole content path; capital letters don't matter. Asking again gives the same asset while that lives.
/// A closed bundle equals none.
/// </summary>
public sealed class Bundle : EngineObject
{
    const int Few = 4; // assets

    readonly BundleFile file;
    readonly BundleEntry[] entries;
    ILookup<string, BundleEntry>? byName;

    internal Bundle(BundleFile file)
    {
        this.file = file;
        Name = file.Name;
        entries = [.. file.Assets.Select(a => new BundleEntry(this, a.Path, a.Kind, a.Start, a.Length))];
        AssetNames = [.. entries.Where(e => !e.IsScene).Select(e => e.Path)];
        SceneNames = [.. entries.Where(e => e.IsScene).Select(e => e.Path)];
    }

    /// <summary>Content paths in stored order; the first one is what the bundle is about.</summary>
    public IReadOnlyList<string> AssetNames { get; }
    public IReadOnlyList<string> SceneNames { get; }

    internal ReadOnlySpan<BundleEntry> Entries => entries;
    internal ReadOnlyMemory<byte> Read(long start, int length) => file.Read(start, length);

    // ---- opening and closing ----

    /// <summary>Every bundle that is open now.</summary>
    public static IReadOnlyList<Bundle> Opened => World.Current.Bundles.Opened;

    /// <summary>Opens the bundle that begins at a byte of a file. None, with the reason in the log, if it isn't sound.</summary>
    /// <param name="crc">The CRC-32 of the whole bundle; 0 leaves it untested.</param>
    /// <param name="test">Whether this is the file that was meant. It is held in memory then, so nobody can change it afterwards.</param>
    public static Bundle? Open(string path, uint crc = 0, long offset = 0, Predicate<ReadOnlyMemory<byte>>? test = null) =>
        new BundleOperation(path, () => new(path, offset, crc, test)).Now();

    /// <summary>Opens a bundle in memory; the bytes must not change afterwards.</summary>
    public static Bundle? Open(ReadOnlyMemory<byte> bytes, uint crc = 0) =>
        new BundleOperation("a bundle in memory", () => new(bytes, crc)).Now();

    /// <inheritdoc cref="Open(string, uint, long, Predicate{ReadOnlyMemory{byte}}?)"/>
    public static BundleOperation OpenAsync(string path, uint crc = 0, long offset = 0, Predicate<ReadOnlyMemory<byte>>? test = null) =>
        World.Current.Bundles.Start(new BundleOperation(path, () => new(path, offset, crc, test)));

    public static BundleOperation OpenAsync(ReadOnlyMemory<byte> bytes, uint crc = 0) =>
        World.Current.Bundles.Start(new BundleOperation("a bundle in memory", () => new(bytes, crc)));

    /// <summary>Closes the bundle. What was loaded from it lives on, or is destroyed with it.</summary>
    public void Close(bool withAssets)
    {
        if (dead) return;
        World.Current.Bundles.Remove(this);
        dead = true;
        foreach (BundleEntry e in entries) e.Forget(withAssets);
        file.Dispose();
    }

    public static void CloseAll(bool withAssets)
    {
        foreach (Bundle b in Opened.ToArray()) b.Close(withAssets);
    }

    internal override void TearDown() => Close(true);

    // ---- assets ----

    public bool Contains(string name) => Find(name).Any();

    /// <summary>None when there is no asset of that name and type. For a component type: the component on a template's root.</summary>
    public T? Load<T>(string name) where T : EngineObject => (T?)Load(name, typeof(T));

    public EngineObject? Load(string name, Type? type = null)
    {
        foreach (BundleEntry e in Find(name))
            if (!e.IsScene && e.Get(type) is { Alive: true } found) return found;
        return null;
    }

    /// <summary>All assets in stored order, parts behind what they belong to, scenes left out; or those of one type.</summary>
    public T[] LoadAll<T>() where T : EngineObject => [.. LoadAll(typeof(T)).Cast<T>()];

    public EngineObject[] LoadAll(Type? type = null) =>
        dead ? [] : [.. entries.Where(e => !e.IsScene).SelectMany(e => e.Load()).Where(a => type is null || type.IsInstanceOfType(a))];

    /// <summary>Reads and decodes on other threads, together with everything that the asset refers to.</summary>
    public AssetOperation LoadAsync(string name, Type? type = null) =>
        World.Current.Bundles.Start(new AssetOperation([.. Find(name)], () => Load(name, type) is { Alive: true } asset ? [asset] : []));

    public AssetOperation LoadAllAsync(Type? type = null) =>
        World.Current.Bundles.Start(new AssetOperation([.. entries.Where(e => !e.IsScene)], () => LoadAll(type)));

    internal IEnumerable<BundleEntry> Find(string name) => dead ? [] : (byName ??= Index())[name];

    ILookup<string, BundleEntry> Index() => entries
        .SelectMany(static e => new[] { e.Path, Path.GetFileName(e.Path), e.Name }.Distinct(), static (e, name) => (e, name))
        .ToLookup(p => p.name, p => p.e, StringComparer.OrdinalIgnoreCase);
}
