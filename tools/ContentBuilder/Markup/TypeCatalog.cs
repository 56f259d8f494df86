using System.Collections.Concurrent;
using System.Reflection;

namespace ContentBuilder;

/// <summary>
/// The types that markup can name: components, data assets, written forms of assets, and records, of all assemblies given.
/// </summary>
public sealed class TypeCatalog
{
    readonly ILookup<string, Type> bySimpleName;
    readonly ConcurrentDictionary<string, long> stamps = new();
    readonly ConcurrentDictionary<Assembly, string?> games = new();
    readonly Dictionary<string, long>? seen;

    /// <summary>The engine's types and those of more assemblies.</summary>
    public TypeCatalog(params IEnumerable<Assembly> assemblies)
        : this(assemblies.Append(typeof(Component).Assembly).Distinct().SelectMany(Types)) { }

    public TypeCatalog(IEnumerable<Type> types)
    {
        All = [.. types.Where(static t => t.IsClass && !t.IsAbstract && !t.ContainsGenericParameters && !t.IsAssignableTo(typeof(Transform))
            && (t.IsSubclassOf(typeof(Component)) || t.IsSubclassOf(typeof(DataAsset)) || t.IsDefined(typeof(AuthoredAttribute))))];
        bySimpleName = All.ToLookup(NameOf);
    }

    TypeCatalog(TypeCatalog same, Dictionary<string, long> seen) =>
        (All, bySimpleName, stamps, games, this.seen) = (same.All, same.bySimpleName, same.stamps, same.games, seen);

    /// <summary>The same types. Each name that is looked up is noted with its stamp.</summary>
    public TypeCatalog Noting(Dictionary<string, long> seen) => new(this, seen);

    /// <summary>Changes when a type of this simple name comes, goes, or is to be written in another way.</summary>
    public long StampOf(string name) => stamps.GetOrAdd(name, n =>
        Hash.Of(string.Join('\n', bySimpleName[n].Select(t => $"{TypeText.Of(t)} {GameOf(t)}"))));

    public IReadOnlyList<Type> All { get; }

    static IEnumerable<Type> Types(Assembly assembly)
    {
        try { return assembly.GetTypes(); }
        catch (ReflectionTypeLoadException e) { return e.Types.OfType<Type>(); } // those whose libraries are not there are no content
    }

    /// <summary>As markup writes it: <c>MaterialSource</c> is <c>Material</c>.</summary>
    public static string NameOf(Type type) =>
        type.IsSubclassOf(typeof(AssetSource)) || type == typeof(TextureSource) ? type.Name[..^"Source".Length] : type.Name;

    /// <summary>With its namespace, where two share a simple name.</summary>
    public static string FullNameOf(Type type) =>
        (type.DeclaringType is { } outer ? FullNameOf(outer) + "." : type.Namespace is { } space ? space + "." : "") + NameOf(type);

    /// <summary>The folder of the game that has the type, with a slash behind it; none for what all share.</summary>
    public string? GameOf(Type type) =>
        games.GetOrAdd(type.Assembly, static a => GameFolderAttribute.Of(a) is { } path ? path + "/" : null);

    public static bool IsComponent(Type type) => type.IsSubclassOf(typeof(Component));

    /// <summary>With the transform, which every object has without being told.</summary>
    public IEnumerable<Type> Components => All.Where(IsComponent).Append(typeof(LayoutRect));

    /// <summary>Whether something holds of any component type, those of the file's own game first. That one is noted like a name.</summary>
    public bool AnyComponent(string file, Func<Type, bool> holds)
    {
        IEnumerable<Type> own = Components.Where(t => GameOf(t) is { } game && file.StartsWith(game, StringComparison.Ordinal));
        if (own.Concat(Components).FirstOrDefault(holds) is not { } found) return false;
        seen?.TryAdd(NameOf(found), StampOf(NameOf(found)));
        return true;
    }

    /// <summary>
    /// What a name means in a file: a type of the file's own game, else one that all share, else the type that is called so in full.
    /// </summary>
    Type[] Called(string name, string file, Func<Type, bool> fits)
    {
        string simple = name[(name.LastIndexOf('.') + 1)..];
        seen?.TryAdd(simple, StampOf(simple));
        Type[] fitting = [.. bySimpleName[simple].Where(fits)], exact = [.. fitting.Where(t => FullNameOf(t) == name)];
        if (simple != name) return exact;
        Type[] near = [.. fitting.Where(t => GameOf(t) is { } game && file.StartsWith(game, StringComparison.Ordinal))];
        if (near.Length == 0) near = [.. fitting.Where(t => GameOf(t) is null)];
        if (near.Length == 0) return exact;
        if (near.Length == 1) return near;
        // A class without namespace has no other name, and one that only gives its base another namespace has that.
        Type? meant = Array.Find(near, exact.Contains) ?? Array.Find(near, t => near.All(t.IsAssignableFrom));
        return meant is null ? near : [meant];
    }

    /// <summary>The one type of some kind that a simple or full name means in a file of the content.</summary>
    public Type? TryFind(string name, string file, Func<Type, bool> fits) => Called(name, file, fits) is [var found] ? found : null;

    /// <summary>The same; <paramref name="error"/> says what is wrong when there is none.</summary>
    public Type? Find(string name, string file, Func<Type, bool> fits, string kind, out string error)
    {
        error = "";
        Type[] called = Called(name, file, fits);
        if (called is [var found]) return found;
        if (called.Length == 0) called = [.. bySimpleName[name].Where(fits)]; // of other games
        string full = string.Join(" or ", called.Select(FullNameOf).Order());
        if (called.Length > 1) error = $"{called.Length} types are called {name}: write {full}";
        else if (called.Length == 1) error = $"{name} belongs to the game in {GameOf(called[0])!.TrimEnd('/')}: write {full}";
        else
        {
            IEnumerable<string> names = All.Where(fits).Select(t => name.Contains('.') ? FullNameOf(t) : NameOf(t));
            error = $"there is no {kind} '{name}'{Nearest.Hint(name, names)}";
        }
        return null;
    }
}
