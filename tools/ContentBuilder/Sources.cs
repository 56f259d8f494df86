using System.Xml;

namespace ContentBuilder;

/// <summary>All files of the content by path.</summary>
public sealed class Sources
{
    readonly SortedDictionary<string, Source> all = new(StringComparer.Ordinal);
    readonly Dictionary<string, Source> byPath = [];

    /// <summary>Later folders add to earlier ones; files and folders that begin with a dot are left out.</summary>
    public Sources(params IEnumerable<string> folders)
    {
        foreach (string folder in folders)
            if (Directory.Exists(folder)) Add(new(folder), "");
        foreach (Source file in all.Values) byPath.TryAdd(file.Path, file);
    }

    void Add(DirectoryInfo folder, string path)
    {
        foreach (FileSystemInfo item in folder.EnumerateFileSystemInfos())
        {
            if (item.Name[0] == '.') continue;
            if (item is DirectoryInfo inner) Add(inner, $"{path}{item.Name}/");
            else if (item is FileInfo file)
                all[path + file.Name] = new(path + file.Name, file.FullName, file.LastWriteTimeUtc.Ticks ^ file.Length << 40);
        }
    }

    public IReadOnlyCollection<Source> All => all.Values;
    public IEnumerable<string> Paths => byPath.Keys;
    public Source? Find(string path) => byPath.GetValueOrDefault(path);

    /// <summary>"icons/*.png": the files of a folder, by name.</summary>
    public string[] Matching(string pattern)
    {
        string[] ends = pattern.Split('*', 2);
        return [.. byPath.Keys.Where(p => p.Length >= pattern.Length && p.StartsWith(ends[0], StringComparison.Ordinal)
            && p.EndsWith(ends[1], StringComparison.Ordinal) && p.IndexOf('/', ends[0].Length) < 0).Order(StringComparer.Ordinal)];
    }

    /// <summary>Changes with the file, or with what matches a pattern; 0 if there is nothing.</summary>
    public long StampOf(string path) => path.Contains('*') ? Hash.Of(string.Join('|', Matching(path))) : Find(path)?.Stamp ?? 0;
}

/// <summary>
/// The way of one file's compilation to the others. It notes which ones were looked at: when one of them changes,
/// the file is compiled anew.
/// </summary>
public sealed class Inputs(Sources sources, Problems problems)
{
    public const string LayersFile = "resources/Layers.xml";

    readonly Dictionary<string, Element?> parsed = [];

    /// <summary>The paths and patterns looked at, with the stamps they had.</summary>
    public Dictionary<string, long> Seen { get; } = [];

    public IEnumerable<string> Paths => sources.Paths;

    public Source? Find(string path)
    {
        Seen[path] = sources.StampOf(path);
        return sources.Find(path);
    }

    public string[] Matching(string pattern)
    {
        Seen[pattern] = sources.StampOf(pattern);
        return sources.Matching(pattern);
    }

    /// <summary>"./x.png" is written for a file in the same folder.</summary>
    public static string Whole(string path, string from) =>
        Source.PathOf(path.StartsWith("./", StringComparison.Ordinal) ? from[..(from.LastIndexOf('/') + 1)] + path[2..] : path);

    /// <summary>The root element of another file; none, with the problem noted at <paramref name="place"/>, if it can't be read.</summary>
    public Element? Markup(string path, Place place)
    {
        if (parsed.TryGetValue(path, out Element? root)) return root;
        if (Find(path) is not { } file) problems.Add(place, Missing(path));
        else if (!file.IsMarkup) problems.Add(place, $"{path} is no markup");
        else root = Read(file);
        return parsed[path] = root;
    }

    /// <summary>Reads a file; what is wrong with its form is noted.</summary>
    public Element? Read(Source file)
    {
        using FileStream stream = file.Open();
        return Read(file.FilePath, stream);
    }

    internal Element? Read(string path, Stream stream)
    {
        try { return Element.Read(stream); }
        catch (XmlException e)
        {
            if (Unwritten(stream, e) is var (column, sign))
            {
                string written = sign == '&' ? "&amp;" : "&lt;";
                problems.Add(new(path, e.LineNumber, column), $"'{sign}' has a meaning of its own in markup: in a text it is written {written}");
                return null;
            }
            // The message ends with the place, which is told apart from it here.
            int end = e.Message.LastIndexOf(" Line ", StringComparison.Ordinal);
            problems.Add(new(path, e.LineNumber, e.LinePosition), end > 0 ? e.Message[..end] : e.Message);
            return null;
        }
    }

    /// <summary>The sign that an author took for any other, if that is the error: "salt &amp; pepper", "a &lt; b".</summary>
    static (int Column, char Sign)? Unwritten(Stream stream, XmlException e)
    {
        stream.Position = 0;
        string line = new StreamReader(stream).ReadToEnd().Split('\n').ElementAtOrDefault(e.LineNumber - 1) ?? "";
        for (int i = Math.Min(e.LinePosition, line.Length) - 1; i >= 0; i--)
        {
            if (line[i] == '&' || line[i] == '<' && e.Message.Contains("0x3C")) return (i + 1, line[i]);
            if (i < e.LinePosition - 1 && !char.IsLetterOrDigit(line[i]) && line[i] != '#') break;
        }
        return null;
    }

    public string Missing(string path)
    {
        // A wrong folder is the usual mistake: a file of the same name is nearer than one of similar letters.
        string name = path[(path.LastIndexOf('/') + 1)..];
        string? moved = sources.Paths.FirstOrDefault(p => p.EndsWith("/" + name, StringComparison.OrdinalIgnoreCase));
        return $"there is no file {path}{(moved is null ? Nearest.Hint(path, sources.Paths) : $"; did you mean '{moved}'?")}";
    }

    public string[] Layers => field ??= LayerSetting("names");
    public string[] SortingLayers => field ??= LayerSetting("sortingNames");

    string[] LayerSetting(string attribute) =>
        Find(LayersFile) is { } file && Read(file)?[attribute] is { } names ? names.Split(';', StringSplitOptions.TrimEntries)
            : ["Default"];

    /// <summary>The number of a layer; -1 with the problem noted if there is none of that name.</summary>
    public int LayerNumber(string name, Place place)
    {
        int number = name.Length > 0 ? Array.IndexOf(Layers, name) : -1;
        if (number < 0) problems.Add(place, $"there is no layer '{name}' in {LayersFile}{Nearest.Hint(name, Layers)}");
        return number;
    }

    /// <summary>What a type of markup becomes in the program: a <c>Material</c> of a <c>MaterialSource</c>.</summary>
    public static Type AssetOf(Type written)
    {
        for (Type? t = written; t is not null; t = t.BaseType)
            if (t.IsGenericType && t.GetGenericTypeDefinition() == typeof(AssetSource<>)) return t.GetGenericArguments()[0];
        return written;
    }

    /// <summary>Why an asset, or a named part of it, can't stand in a field of some type; null if it can.</summary>
    public string? Mismatch(string path, string part, Type wanted, TypeCatalog types)
    {
        if (wanted == typeof(Shader) && !path.Contains('/'))
            return Shader.BuiltInNames.Contains(path)
                ? null
                : $"the engine has no shader '{path}'{Nearest.Hint(path, Shader.BuiltInNames)}";
        if (Find(path) is not { } file) return Missing(path);
        string name = part.Length > 0 ? $"{path}#{part}" : path;
        if (!file.IsMarkup)
        {
            Importer importer = Importer.Of(file);
            if (!importer.Gives.Any(wanted.IsAssignableFrom)) return $"takes a {wanted.Name}, but {path} is a {importer.Gives[0].Name}";
            string[] parts = importer.Parts(file, this);
            return part.Length == 0 || parts.Contains(part) ? null : $"{path} has no part '{part}'{Nearest.Hint(part, parts)}";
        }
        if (Markup(path, default) is not { } root) return null; // that file tells what is wrong with it
        if (root.Name == "object")
        {
            if (part.Length > 0) return $"{path} is a template and has no parts";
            if (wanted.IsAssignableFrom(typeof(SceneObject)) || wanted.IsAssignableFrom(typeof(Transform))) return null;
            if (!wanted.IsSubclassOf(typeof(Component))) return $"takes a {wanted.Name}, but {path} is a template";
            return ComponentsOf(root, path, types).Any(wanted.IsAssignableFrom)
                ? null
                : $"takes a {wanted.Name}, but the root of {path} has none";
        }
        if (root.Name == "scene") return $"{path} is a scene, which nothing can refer to";
        Element? asset = part.Length > 0 ? Named(root, part) : root;
        if (asset is null) return $"{path} has no part '{part}'";
        Type? type = types.TryFind(asset.Name, path, static t => !t.IsSubclassOf(typeof(Component)));
        return type is null || AssetOf(type).IsAssignableTo(wanted) ? null : $"takes a {wanted.Name}, but {name} is a {AssetOf(type).Name}";
    }

    static Element? Named(Element e, string name)
    {
        foreach (Element child in e)
            if ((child["name"] == name && char.IsUpper(child.Name[0]) ? child : Named(child, name)) is { } found) return found;
        return null;
    }

    IEnumerable<Type> ComponentsOf(Element root, string path, TypeCatalog types, int depth = 0)
    {
        IEnumerable<Type> own = root.Select(c => types.TryFind(c.Name, path, TypeCatalog.IsComponent)).OfType<Type>();
        return root["template"] is { } template && depth < 20 && Markup(Whole(template, path), default) is { } inner
            ? own.Concat(ComponentsOf(inner, Whole(template, path), types, depth + 1)) : own;
    }
}
