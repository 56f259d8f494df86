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
        (All, bySimpleName, stamps, this.seen) = (same.All, same.bySimpleName, same.stamps, seen);

    /// <summary>The same types. Each name that is looked up is noted with its stamp.</summary>
    public TypeCatalog Noting(Dictionary<string, long> seen) => new(this, seen);

    /// <summary>Changes when a type of this simple name comes, goes, or is to be written in another way.</summary>
    public long StampOf(string name) => stamps.GetOrAdd(name, n =>
        Hash.Of(string.Join('\n', bySimpleName[n].Select(static t => TypeText.Of(t) + (WrittenInFull(t) ? " in full" : "")))));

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

    static bool WrittenInFull(Type type) => type.IsDefined(typeof(WrittenInFullAttribute), false);

    IEnumerable<Type> Called(string name, Func<Type, bool> fits)
    {
        string simple = name[(name.LastIndexOf('.') + 1)..];
        seen?.TryAdd(simple, StampOf(simple));
        Type[] called = [.. bySimpleName[simple].Where(t => fits(t) && (simple == name && !WrittenInFull(t) || FullNameOf(t) == name))];
        return called.Length > 1 && Array.Find(called, t => FullNameOf(t) == name) is { } exact ? [exact] : called;
    }

    /// <summary>The one type of some kind with this simple or full name.</summary>
    public Type? TryFind(string name, Func<Type, bool> fits)
    {
        Type? found = null;
        foreach (Type t in Called(name, fits))
        {
            if (found is not null) return null;
            found = t;
        }
        return found;
    }

    /// <summary>The same; <paramref name="error"/> says what is wrong when there is none.</summary>
    public Type? Find(string name, Func<Type, bool> fits, string kind, out string error)
    {
        error = "";
        if (TryFind(name, fits) is { } found) return found;
        Type[] several = [.. Called(name, fits)];
        if (several.Length > 1)
            error = $"{several.Length} types are called {name}: write {string.Join(" or ", several.Select(FullNameOf).Order())}";
        else
        {
            IEnumerable<string> names = All.Where(fits).Select(t => name.Contains('.') ? FullNameOf(t) : NameOf(t));
            error = $"there is no {kind} '{name}'{Nearest.Hint(name, names)}";
        }
        return null;
    }
}
