/*
 * Turns compiled files into the program's resources and its package of bundles, and clears both
 * folders of what is no longer current. Write groups the files by bundle and writes the bundles in
 * parallel; the manifest, the hash lists and the games' records follow, because they are made from
 * the finished bundles' entries, and deletion comes last. Output goes through WriteIfChanged,
 * which packs only if the hash differs from the last run's or the file is missing. The entries it
 * leaves in known.Outputs decide what the hash list names and what DeleteRest keeps.
 */
using System.Text;
using System.Text.Json;

namespace ContentBuilder;

/// <summary>What the program finds beside itself: its own resources, and the package of bundles. Only what changed is written.</summary>
sealed class ProgramFolder(string folder, BundleRules rules, (string Name, string Passphrase) updateConfig, BuildCache known,
    Problems problems)
{
    const string Platform = "Android"; // the program reports the phone's platform, whatever desktop it runs on
    const string Package = $"package/AssetBundles/{Platform}/", Resources = "resources/";

    sealed record Asset(Source File, Compiled Compiled)
    {
        /// <summary>
        /// Data of a file that is no markup holds only what stands before its content, so the
        /// file's stamp has to tell of changes in the content itself.
        /// </summary>
        public long Hash => ContentBuilder.Hash.Of(Compiled.Data) ^ (File.IsMarkup ? 0 : File.Stamp);
        public byte[] Bytes => File.IsMarkup ? Compiled.Data : [.. Compiled.Data, .. WithoutMark(System.IO.File.ReadAllBytes(File.File))];

        /// <summary>
        /// Some editors begin a text with a byte-order mark, which many of its readers would stumble over. Tables are read by it.
        /// </summary>
        ReadOnlySpan<byte> WithoutMark(ReadOnlySpan<byte> content) =>
            content.StartsWith(Encoding.UTF8.Preamble) && File.Extension != ".csv" ? content[3..] : content;
    }

    sealed record Bundle(BundlePlan Plan, Asset[] Assets)
    {
        /// <summary>
        /// Holds the order, paths and kinds as well as the content, so that a renamed or moved
        /// asset also leads to a new bundle.
        /// </summary>
        public string Hashed => string.Join('|', Assets.Select(a => $"{a.File.Path}:{a.Compiled.Kind}:{a.Hash}"));
    }

    /// <summary>
    /// A copy, because Write empties known.Outputs before it compares. It is only read after that,
    /// and also serves as the lock for MakeWay.
    /// </summary>
    readonly Dictionary<string, BuildCache.Output> last = new(known.Outputs);
    int written;

    /// <summary>Gives the number of files written.</summary>
    public int Write(Source[] files)
    {
        known.Outputs.Clear();
        // The rules must give a plan for each of these files, and known.Files must already hold
        // its compiled form. Sorting by name keeps the bundles' places, which the needs refer to,
        // the same from run to run.
        Bundle[] bundles = [.. files.GroupBy(f => rules.Of(f)!)
            .Select(g =>
            new Bundle(g.Key, [.. g.Select(f => new Asset(f, known.Files[f.FilePath].Compiled)).OrderBy(a => Place(a, g.Key))]))
            .OrderBy(b => b.Plan.Name, StringComparer.Ordinal)];
        Parallel.ForEach(bundles, Write);
        Bundle[] packed = [.. bundles.Where(b => b.Plan is { BuiltIn: false, AsFiles: false })];
        int[][] needs = NeedsOf(packed);
        WriteLists(packed, needs);
        WriteRecords([.. bundles.Where(b => b.Plan.AsFiles)], packed, needs);
        DeleteRest();
        return written;
    }

    /// <summary>What no longer belongs to the content, and what a build left that was ended.</summary>
    void DeleteRest()
    {
        // Full paths on both sides, compared without regard to case, so that a file just written
        // isn't deleted over its spelling.
        HashSet<string> current = new(known.Outputs.Keys.Select(name => Path.GetFullPath(name, folder)), StringComparer.OrdinalIgnoreCase);
        foreach (string place in (string[])[Package, Resources])
        {
            if (!Directory.Exists(Path.Combine(folder, place))) continue;
            foreach (string file in Directory.GetFiles(Path.GetFullPath(place, folder), "*", SearchOption.AllDirectories))
                if (!current.Contains(file)) File.Delete(file);
        }
    }

    /// <summary>
    /// What a bundle is about stands first: the file that the rules name, or one called like the bundle. Then markup, then the rest by
    /// name.
    /// </summary>
    static (int, int, string) Place(Asset asset, BundlePlan plan)
    {
        // Tuples compare from left to right: in a bundle "ui/shop" without a named first file,
        // "ui/shop.xml" gets (1, 0) and stands before "ui/a.xml" with (2, 0) and "ui/a.png" with
        // (2, 1).
        bool first = plan.First.Length > 0 && asset.File.FilePath.EndsWith("/" + plan.First, StringComparison.Ordinal);
        bool sameName = Path.GetFileNameWithoutExtension(asset.File.Path)
            .Equals(Path.GetFileName(plan.Name), StringComparison.OrdinalIgnoreCase);
        return (first ? 0 : sameName ? 1 : 2, asset.File.IsMarkup ? 0 : 1, asset.File.Path);
    }

    void Write(Bundle b)
    {
        // The hash covers whatever shapes the output besides the assets: the version stands in the
        // list entry, the passphrase in the encrypted bytes. Built-in bundles and copied files
        // give an empty entry, which keeps them out of the hash list. Games' own records are left
        // to WriteRecords, since their sums need the packed bundles.
        if (b.Plan.AsFiles)
            foreach (Asset a in b.Assets.Where(a => !GameRecords.IsRecord(a.File.FilePath))) WriteFile(NameOf(a, b), a);
        else if (b.Plan.BuiltIn) WriteIfChanged(Resources + b.Plan.Name, Hash.Of(b.Hashed), () => (Pack(b), []));
        else if (!b.Plan.Encrypted) WriteIfChanged(Package + b.Plan.Name, Hash.Of(b.Hashed + rules.Version), () =>
        {
            byte[] bundle = Pack(b);
            return (bundle, PackageFiles.Listed(rules.Version, bundle, bundle));
        });
        else WriteIfChanged(Package + b.Plan.Name + ".zip", Hash.Of(b.Hashed + rules.Version + rules.Passphrase), () =>
        {
            byte[] bundle = Pack(b), stored = PackageFiles.Encrypt(bundle, b.Plan.Name, rules.Passphrase);
            return (stored, PackageFiles.Listed(rules.Version, stored, bundle));
        });
    }

    /// <summary>Of a file that is copied as it is.</summary>
    static string NameOf(Asset a, Bundle b) => a.File.FilePath[(b.Plan.Name.Length + 1)..];

    void WriteFile(string name, Asset a)
    {
        (string stored, string passphrase) = updateConfig;
        // Under another name the configuration is turned from UTF-8 into UTF-16 and encrypted. The
        // stored name goes into the vector, so the file can't be renamed afterwards without
        // encrypting it anew.
        if (name != Builder.PlainConfig || stored == name) WriteIfChanged(Package + name, a.Hash, () => (a.Bytes, []));
        else WriteIfChanged(Package + stored, a.Hash ^ Hash.Of(passphrase), () =>
            (PackageFiles.Encrypt(Encoding.Unicode.GetBytes(Encoding.UTF8.GetString(a.Bytes)), stored, passphrase), []));
    }

    static byte[] Pack(Bundle b)
    {
        MemoryStream bundle = new();
        BundleWriter.Write(bundle, b.Plan.Name, [.. b.Assets.Select(a => (a.File.Path, a.Compiled.Kind, (ReadOnlyMemory<byte>)a.Bytes))]);
        return bundle.ToArray();
    }

    /// <summary>For each bundle the places of those that its assets refer to.</summary>
    static int[][] NeedsOf(Bundle[] bundles)
    {
        // If several bundles hold the same path, the first keeps it. A path that no bundle holds
        // counts as the bundle's own and drops out with those, so it causes no need here.
        Dictionary<string, int> bundleOf = [];
        for (int i = 0; i < bundles.Length; i++)
            foreach (Asset a in bundles[i].Assets) bundleOf.TryAdd(a.File.Path, i);
        return [.. bundles.Select((b, i) => b.Assets.SelectMany(a => a.Compiled.Needs)
            .Select(path => bundleOf.GetValueOrDefault(path, i)).Where(n => n != i).Distinct().Order().ToArray())];
    }

    /// <summary>For games that fetch newer content by themselves.</summary>
    void WriteRecords(Bundle[] copied, Bundle[] packed, int[][] needs)
    {
        Dictionary<string, Asset> files = copied.SelectMany(b => b.Assets.Select(a => (Name: NameOf(a, b), Asset: a)))
            .ToDictionary(f => f.Name, f => f.Asset);
        foreach ((string name, Asset record) in files)
        {
            if (!GameRecords.IsRecord(name)) continue;
            // Keeps the slash: "game/pkg/appinfo.json" gives "game/pkg/", which selects the files
            // handed to Make and is where assetinfo.json goes.
            string folder = name[..(name.LastIndexOf('/') + 1)];
            GameRecords.Packed[] bundles = [.. packed.Select((b, i) => new GameRecords.Packed(b.Plan.Name,
                known.Outputs[Package + b.Plan.Name + (b.Plan.Encrypted ? ".zip" : "")].Listed,
                [.. All(i).Select(n => packed[n].Plan.Name)], [.. b.Assets.Select(a => a.File.Path)]))];
            try
            {
                (byte[] own, byte[] content) = GameRecords.Make(name, bundles, files
                    .Where(f => f.Key.StartsWith(folder, StringComparison.Ordinal)).ToDictionary(f => f.Key, f => f.Value.Bytes));
                // Hashed from the finished bytes, because the record also changes when a bundle
                // does while its own source stays the same.
                WriteIfChanged(Package + name, Hash.Of(own), () => (own, []));
                WriteIfChanged($"{Package}{folder}assetinfo.json", Hash.Of(content), () => (content, []));
            }
            catch (JsonException e) { problems.Add(new(record.File.FilePath), e.Message); }
        }

        IEnumerable<int> All(int bundle)
        {
            // The list grows while it is walked, and Except leaves out what is already in it, so
            // circles end: with 0 needing 1, 1 needing 2 and 2 needing 0, All(0) gives 1 and 2.
            // ToArray is needed because Except would otherwise read the list while AddRange
            // changes it.
            List<int> walk = [bundle];
            for (int i = 0; i < walk.Count; i++) walk.AddRange(needs[walk[i]].Except(walk).ToArray());
            return walk.Skip(1).Order();
        }
    }

    /// <summary>The manifest and the hash list, which speak of all bundles.</summary>
    void WriteLists(Bundle[] bundles, int[][] needs)
    {
        Table<string> types = new();
        Element manifest = new("BundleManifest", ("name", "AssetBundleManifest"));
        for (int i = 0; i < bundles.Length; i++)
        {
            bool variant = bundles[i].Assets.Any(a => a.File.Path != a.File.FilePath);
            manifest.Add(new Element("bundle", ("name", bundles[i].Plan.Name), ("variant", variant), ("needs", needs[i]),
                ("types", TypesOf(bundles[i], types))));
        }
        // Only now is the table complete: TypesOf adds to it bundle by bundle, and the bundles
        // hold just the numbers.
        manifest.Set("types", types.Items);
        byte[] packed = PackageFiles.Manifest(Platform, manifest);
        WriteIfChanged(Package + Platform, Hash.Of(packed) + Hash.Of(rules.Version),
            () => (packed, PackageFiles.Listed(rules.Version, packed, packed)));

        // The manifest must be written before this, or its entry would be missing. Parallel
        // writing adds outputs in varying order; sorting keeps the list, and with it its hash,
        // stable.
        byte[] list = PackageFiles.HashList(known.Outputs.Where(o => o.Value.Listed.Length > 0)
            .Select(o => (o.Key[Package.Length..], o.Value.Listed)).OrderBy(o => o.Item1, StringComparer.Ordinal));
        WriteIfChanged(Package + "files.txt", Hash.Of(list), () => (list, []));
        // for the host of downloads, where the program asks for this name
        WriteIfChanged(Package + "files2.txt", Hash.Of(list), () => (list, []));
    }

    static int[] TypesOf(Bundle bundle, Table<string> all) =>
        [.. bundle.Assets.Where(a => a.File.IsMarkup).SelectMany(a => PackedTree.TypesOf(a.Compiled.Data)).Select(t => all[t]).Distinct()];

    /// <summary>
    /// A path without an earlier entry gives null, which differs from any hash, so it is made and
    /// output is set. The entry is stored only after the file is written.
    /// </summary>
    void WriteIfChanged(string path, long hash, Func<(byte[] Bytes, string[] Listed)> make)
    {
        string file = Path.Combine(folder, path);
        BuildCache.Output? output = last.GetValueOrDefault(path);
        if (output?.Hash != hash || !File.Exists(file))
        {
            (byte[] bytes, string[] listed) = make();
            // One thread at a time, since bundles written in parallel can share folders that have
            // to be cleared or created.
            lock (last) MakeWay(file);
            OutputFile.Write(file, bytes);
            output = new(hash, listed);
            Interlocked.Increment(ref written);
        }
        lock (known) known.Outputs[path] = output;
    }

    /// <summary>A bundle may be called like a folder of the last build, or lie in one that was a bundle then.</summary>
    void MakeWay(string file)
    {
        if (Directory.Exists(file)) Directory.Delete(file, recursive: true);
        // Climbs up to the output folder: if "ui" was a bundle and "ui/shop" is one now, the file
        // "ui" must go before the folder can be created.
        for (string above = Path.GetDirectoryName(file)!; above.Length > folder.Length; above = Path.GetDirectoryName(above)!)
            if (File.Exists(above)) File.Delete(above);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
    }
}
