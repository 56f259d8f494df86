using System.IO.Hashing;

namespace ContentBuilder;

static class Hash
{
    public static long Of(ReadOnlySpan<byte> data) => (long)XxHash3.HashToUInt64(data);
    public static long Of(string text) => Of(System.Runtime.InteropServices.MemoryMarshal.AsBytes(text.AsSpan()));
}

/// <summary>
/// Builds all content: runs the generators, compiles the files that changed, writes the bundles whose assets changed.
/// The order of <see cref="Run"/> is the whole story.
/// </summary>
/// <param name="content">The folder of the sources.</param>
/// <param name="output">The program's folder.</param>
/// <param name="cache">For what is worth keeping between two runs.</param>
/// <param name="toolStamp">Changes with the builder and the program's types.</param>
public sealed class Builder(string content, string output, string cache, long toolStamp, Func<TypeCatalog> types)
{
    public const string Platform = "Android"; // the program reports the phone's platform, whatever desktop it runs on

    sealed record Asset(Source File, BuildCache.Entry Entry)
    {
        public long Hash => ContentBuilder.Hash.Of(Entry.Data) ^ (File.IsMarkup ? 0 : File.Stamp);
        public byte[] Bytes => File.IsMarkup ? Entry.Data : [.. Entry.Data, .. System.IO.File.ReadAllBytes(File.File)];
    }

    sealed record PackedBundle(BundlePlan Plan, List<Asset> Assets);

    readonly BuildCache known = new(cache, toolStamp);
    readonly Lazy<TypeCatalog> catalog = new(types);

    internal IReadOnlyList<Generator> Generators { get; init; } = Generator.All;
    public Problems Problems { get; } = new();
    public int CompiledFiles { get; private set; }
    public int WrittenFiles { get; private set; }

    /// <summary>False if something is wrong with the content; then nothing is written.</summary>
    public bool Run()
    {
        Sources written = new(content);
        Generate(written);
        Sources sources = new([.. Generators.Select(FolderOf), content]);
        BundleRules rules = new(sources, Problems);

        Source[] assets = [.. sources.All.Where(f => rules.Of(f) is not null && !PictureFile.IsSideFile(f, sources) && !Generators.Any(g => BelongsTo(f, g)))];
        Compile(assets, sources);
        if (known.IsNew) OutputFile.Write(Path.Combine(content, ".schema", "content.xsd"), new Schema(catalog.Value).Write());
        if (Problems.Count == 0) Write(assets, rules);
        known.Save(toolStamp);
        return Problems.Count == 0;
    }

    // ---- generators ----

    string FolderOf(Generator g) => Path.Combine(cache, "generated", g.Name);

    static bool BelongsTo(Source file, Generator g) => g.Folder.Length > 0 && file.FilePath.StartsWith(g.Folder + "/", StringComparison.Ordinal);

    void Generate(Sources written) => Parallel.ForEach(Generators, g =>
    {
        Source[] sources = [.. written.All.Where(f => BelongsTo(f, g))];
        long stamp = Hash.Of(string.Join('|', sources.Select(f => $"{f.FilePath}:{f.Stamp}")));
        lock (known)
            if (known.Generators.TryGetValue(g.Name, out long last) && last == stamp) return;
        GeneratorOutput made = new(FolderOf(g), sources, Problems);
        int before = Problems.Count;
        g.Run(made);
        made.RemoveOthers();
        lock (known)
            if (Problems.Count == before) known.Generators[g.Name] = stamp;
    });

    // ---- files ----

    void Compile(Source[] assets, Sources sources)
    {
        Source[] changed = [.. assets.Where(f => !known.Files.TryGetValue(f.FilePath, out BuildCache.Entry? e) || e.Inputs.Any(i => (sources.Find(i.Key)?.Stamp ?? 0) != i.Value))];
        foreach (string gone in known.Files.Keys.Except(assets.Select(f => f.FilePath)).ToArray()) known.Files.Remove(gone);
        if (changed.Length > 0) _ = catalog.Value;
        Parallel.ForEach(changed, file =>
        {
            Compilation compilation = new(sources, catalog.Value);
            Compiled? done = null;
            try { done = compilation.Run(file); }
            catch (Exception e) { compilation.Problems.Add(new(file.FilePath), $"the builder failed on it: {e}"); }
            lock (known)
            {
                known.Files.Remove(file.FilePath);
                if (done is not null)
                {
                    compilation.Inputs.Seen[file.Path] = file.Stamp;
                    known.Files[file.FilePath] = new(done.Kind, done.Data, done.Needs, compilation.Inputs.Seen);
                    CompiledFiles++;
                }
                Problems.Add(compilation.Problems);
            }
        });
    }

    // ---- bundles ----

    const string PackageFolder = $"package/AssetBundles/{Platform}/", ResourcesFolder = "resources/";

    void Write(Source[] files, BundleRules rules)
    {
        PackedBundle[] bundles = [.. files.GroupBy(f => rules.Of(f)!)
            .Select(g => new PackedBundle(g.Key, [.. g.Select(f => new Asset(f, known.Files[f.FilePath])).OrderBy(a => Place(a, g.Key))]))
            .OrderBy(b => b.Plan.Name, StringComparer.Ordinal)];
        Dictionary<string, BuildCache.Output> last = new(known.Outputs);
        known.Outputs.Clear();

        Parallel.ForEach(bundles, b =>
        {
            if (b.Plan.AsFiles)
                foreach (Asset a in b.Assets) WriteIfChanged(PackageFolder + a.File.FilePath[(b.Plan.Name.Length + 1)..], a.Hash, () => (File.ReadAllBytes(a.File.File), []));
            else if (b.Plan.BuiltIn) WriteIfChanged(ResourcesFolder + b.Plan.Name, HashOf(b), () => (Pack(b), []));
            else WriteIfChanged(PackageFolder + Package.StoredName(b.Plan), HashOf(b), () =>
            {
                byte[] bundle = Pack(b), stored = b.Plan.Encrypted ? Package.Encrypt(bundle, b.Plan.Name, rules.Passphrase) : bundle;
                return (stored, Package.Listed(rules.Version, stored, bundle));
            });
        });

        // The manifest and the hash list speak of all bundles.
        PackedBundle[] packaged = [.. bundles.Where(b => b.Plan is { BuiltIn: false, AsFiles: false })];
        var needs = Needs(packaged);
        WriteIfChanged(PackageFolder + Platform, Hash.Of(string.Join('|', needs.Select(n => $"{n.Name}:{string.Join(',', n.Needs)}").Append(rules.Version))), () =>
        {
            byte[] manifest = Package.Manifest(Platform, needs);
            return (manifest, Package.Listed(rules.Version, manifest, manifest));
        });
        (string, string[])[] listed = [.. known.Outputs.Where(o => o.Value.Listed.Length > 0)
            .Select(o => (o.Key[PackageFolder.Length..], o.Value.Listed)).OrderBy(o => o.Item1, StringComparer.Ordinal)];
        WriteIfChanged(PackageFolder + "files.txt", Hash.Of(string.Join('|', listed.Select(l => l.Item1 + ":" + string.Join(',', l.Item2)))), () => (Package.HashList(listed), []));

        foreach (string gone in last.Keys.Except(known.Outputs.Keys)) File.Delete(Path.Combine(output, gone));

        long HashOf(PackedBundle b) => Hash.Of(string.Join('|', b.Assets.Select(a => $"{a.File.Path}:{a.Entry.Kind}:{a.Hash}").Append(rules.Version).Append(b.Plan.Encrypted ? rules.Passphrase : "")));

        void WriteIfChanged(string path, long hash, Func<(byte[] Bytes, string[] Listed)> make)
        {
            string file = Path.Combine(output, path);
            BuildCache.Output? written = last.GetValueOrDefault(path);
            if (written?.Hash != hash || !File.Exists(file))
            {
                (byte[] bytes, string[] listed) = make();
                OutputFile.Write(file, bytes);
                written = new(hash, listed);
                lock (known) WrittenFiles++;
            }
            lock (known) known.Outputs[path] = written;
        }
    }

    static byte[] Pack(PackedBundle b)
    {
        MemoryStream bundle = new();
        BundleWriter.Write(bundle, b.Plan.Name, [.. b.Assets.Select(a => (a.File.Path, a.Entry.Kind, (ReadOnlyMemory<byte>)a.Bytes))]);
        return bundle.ToArray();
    }

    /// <summary>For each bundle the places of those whose assets it refers to.</summary>
    static (string Name, int[] Needs)[] Needs(PackedBundle[] bundles)
    {
        Dictionary<string, int> bundleOf = [];
        for (int i = 0; i < bundles.Length; i++)
            foreach (Asset a in bundles[i].Assets) bundleOf.TryAdd(a.File.Path, i);
        return [.. bundles.Select((b, i) => (b.Plan.Name,
            (int[])[.. b.Assets.SelectMany(a => a.Entry.Needs).Select(n => bundleOf.GetValueOrDefault(n, i)).Where(n => n != i).Distinct().Order()]))];
    }

    /// <summary>What a bundle is about stands first: the file that is named first, or is called like the bundle; then markup, then the rest by name.</summary>
    static (int, int, string) Place(Asset asset, BundlePlan plan) =>
        (asset.File.FilePath.EndsWith("/" + plan.First, StringComparison.Ordinal) && plan.First.Length > 0 ? 0
            : Path.GetFileNameWithoutExtension(asset.File.Path) == Path.GetFileName(plan.Name) ? 1 : 2,
         asset.File.IsMarkup ? 0 : 1, asset.File.Path);
}
