namespace ContentBuilder;

/// <summary>Where a bundle goes and how it is stored.</summary>
/// <param name="BuiltIn">It belongs to the program itself, which finds it by name (<see cref="Resources"/>).</param>
/// <param name="First">The file that stands first in it, if not the usual one.</param>
/// <param name="AsFiles">No bundle at all: the files are copied as they are to where the bundles go.</param>
public sealed record BundlePlan(string Name, bool BuiltIn = false, bool Encrypted = false, string First = "", bool AsFiles = false);

/// <summary>
/// Which file goes into which bundle. A folder of the content is a bundle, with all that lies below it;
/// <c>content/bundles.xml</c> says what is different:
/// <code>&lt;bundle folder="games/miner" each="folder"/&gt;</code>
/// </summary>
public sealed class BundleRules
{
    public const string File = "bundles.xml";

    sealed class Rule
    {
        public string folder = "", name = "", each = "", first = "";
        public bool builtIn, encrypted, asFiles;
    }

    static readonly string[] known = ["folder", "name", "each", "first", "builtIn", "encrypted", "asFiles"];
    readonly List<Rule> rules = []; // the deepest folder first

    /// <summary>The secret that the keys of encrypted bundles are derived from.</summary>
    public string Passphrase { get; }

    /// <summary>Of the content set, for its hash list.</summary>
    public string Version { get; } = "1";

    public BundleRules(Sources sources, Problems problems, string passphrase)
    {
        Passphrase = passphrase;
        if (sources.Find(File) is not { } file || new Inputs(sources, problems).Read(file) is not { } root) return;
        Passphrase = root["passphrase"] ?? passphrase;
        Version = root["version"] ?? "1";
        foreach (Element e in root)
        {
            if (e.Name != "bundle") problems.Add(new(File, e.Line, e.Column), $"only <bundle> stands here, not <{e.Name}>");
            Rule rule = new();
            foreach (Attribute a in e.Attributes)
                switch (a.Name)
                {
                    case "folder": rule.folder = a.Value.TrimEnd('/'); break;
                    case "name": rule.name = a.Value; break;
                    case "first": rule.first = a.Value; break;
                    case "each" when a.Value is "file" or "folder": rule.each = a.Value; break;
                    case "each": problems.Add(new(File, a.Line, a.Column), $"each takes file or folder, not '{a.Value}'"); break;
                    case "builtIn": rule.builtIn = Flag(a); break;
                    case "encrypted": rule.encrypted = Flag(a); break;
                    case "asFiles": rule.asFiles = Flag(a); break;
                    default: problems.Add(new(File, a.Line, a.Column), $"a bundle has no '{a.Name}'{Nearest.Hint(a.Name, known)}"); break;
                }
            Source[] files = [.. sources.All.Where(s => s.FilePath.StartsWith(rule.folder + "/", StringComparison.Ordinal))];
            if (files.Length == 0) problems.Add(new(File, e.Line, e.Column), $"there are no files in the folder '{rule.folder}'");
            else if (rule.first.Length > 0 && !files.Any(s => s.FilePath.EndsWith("/" + rule.first, StringComparison.Ordinal)))
                problems.Add(new(File, e.Line, e.Column), $"there is no file {rule.first} in the folder '{rule.folder}' that could stand first");
            rules.Add(rule);
        }

        bool Flag(Attribute a)
        {
            if (a.Value is not ("true" or "false")) problems.Add(new(File, a.Line, a.Column), $"{a.Name} takes true or false, not '{a.Value}'");
            return a.Value == "true";
        }
        rules.Sort((a, b) => b.folder.Length.CompareTo(a.folder.Length));
    }

    /// <summary>The bundle of a file; none for those at the top of the content, which are settings of the content itself.</summary>
    public BundlePlan? Of(Source file)
    {
        string path = file.FilePath;
        if (!path.Contains('/')) return null;
        Rule? rule = rules.Find(r => path.StartsWith(r.folder + "/", StringComparison.Ordinal));
        if (rule is null) return new(path[..path.IndexOf('/')]);
        string name = rule.name.Length > 0 ? rule.name : rule.folder, rest = path[(rule.folder.Length + 1)..];
        name = rule.each switch
        {
            "file" => $"{name}/{(rest.EndsWith(".xml", StringComparison.Ordinal) ? rest[..^".xml".Length] : rest)}",
            "folder" when rest.IndexOf('/') is > 0 and var end => $"{name}/{rest[..end]}",
            _ => name,
        };
        return new(name, rule.builtIn, rule.encrypted, rule.first, rule.asFiles);
    }

    /// <summary>A bundle is a file where the program looks for it, so none can be called like a folder that others lie in.</summary>
    public void CheckNames(IEnumerable<Source> files, Problems problems)
    {
        Dictionary<string, string> bundles = files.GroupBy(f => Of(f)!).Where(g => g.Key is { BuiltIn: false, AsFiles: false })
            .ToDictionary(g => g.Key.Name, g => g.First().FilePath);
        ILookup<string, string> within = bundles.Keys.SelectMany(Above, static (name, above) => (name, above))
            .Where(pair => bundles.ContainsKey(pair.above)).ToLookup(static pair => pair.above, static pair => pair.name);
        foreach (IGrouping<string, string> inner in within)
        {
            string file = bundles[inner.Key], one = inner.First();
            string others = inner.Count() == 1 ? $"the bundle '{one}'" : $"{inner.Count()} bundles, of '{one}' for one";
            int end = file.LastIndexOf('/');
            problems.Add(new(file), $"it would be in the bundle '{inner.Key}', but that is the folder of {others} ({bundles[one]}); "
                + (end > inner.Key.Length ? $"{File} needs a line for it: <bundle folder=\"{file[..end]}\"/>" : $"{File} can name one of them differently"));
        }
    }

    /// <summary>"a/b" and "a" for "a/b/c".</summary>
    static IEnumerable<string> Above(string name)
    {
        for (int end = name.LastIndexOf('/'); end > 0; end = name.LastIndexOf('/', end - 1)) yield return name[..end];
    }
}
