using System.Collections;
using System.ComponentModel;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Scripting;

/// <summary>
/// What scripts may see of managed code: all public types of the assemblies added, but for those marked <c>[Browsable(false)]</c>
/// (one that calls any object's members by name, for instance), which single members can be too, and single types. Everything else can
/// be held and passed on, but has no members: a downloaded script must not reach files or processes through an object
/// that it was given. Reflection, by which one type leads to all others, can't even be held.
/// </summary>
public sealed class ScriptTypes
{
    static readonly Type[] reflection = [typeof(MemberInfo), typeof(Assembly), typeof(Module), typeof(ParameterInfo)];

    /// <summary>Harmless types of the runtime library, which every environment knows.</summary>
    static readonly Type[] common =
    [
        typeof(object), typeof(bool), typeof(char), typeof(string), typeof(sbyte), typeof(byte), typeof(short), typeof(ushort),
        typeof(int), typeof(uint), typeof(long), typeof(ulong), typeof(float), typeof(double), typeof(decimal), typeof(Enum),
        typeof(Array), typeof(List<>), typeof(Dictionary<,>), typeof(HashSet<>), typeof(Queue<>), typeof(Stack<>), typeof(KeyValuePair<,>),
        typeof(IEnumerator), typeof(IEnumerator<>), typeof(IEnumerable), typeof(IEnumerable<>), typeof(ICollection), typeof(ICollection<>),
        typeof(IList), typeof(IList<>), typeof(IDictionary), typeof(IDictionary<,>), typeof(IReadOnlyList<>), typeof(IReadOnlyCollection<>),
        typeof(IReadOnlyDictionary<,>), typeof(IDisposable), typeof(Action), typeof(DateTime), typeof(TimeSpan), typeof(Math),
        typeof(Exception),
        typeof(Vector2), typeof(Vector3), typeof(Vector4), typeof(Quaternion), typeof(Matrix4x4),
    ];

    readonly HashSet<Assembly> assemblies = [];
    readonly HashSet<Assembly> secluded = []; // their extension methods are for their own objects
    readonly Dictionary<string, Type> types = common.ToDictionary(t => t.FullName!);
    readonly HashSet<Type> opened = [];
    HashSet<string>? namespaces; // with all their parents
    Dictionary<string, List<MethodInfo>>? extensions; // by name

    /// <param name="extends">Whether its extension methods reach all objects, or only those of its own types.</param>
    public void Add(Assembly assembly, bool extends = true)
    {
        assemblies.Add(assembly);
        if (!extends) secluded.Add(assembly);
        namespaces = null;
        extensions = null;
    }

    public void Add(params ReadOnlySpan<Type> added)
    {
        foreach (Type type in added) types[type.FullName!] = type;
        namespaces = null;
        extensions = null;
    }

    /// <summary>Gives scripts a type in place of the one of that name.</summary>
    public void Add(string name, Type type) => types[name] = type;

    /// <summary>Whether objects of this type lead to types that scripts don't see.</summary>
    internal static bool IsReflection(Type type) => reflection.Any(each => each.IsAssignableFrom(type));

    internal bool Sees(Type type)
    {
        while (type.DeclaringType is { } outer && !type.IsGenericParameter) type = outer;
        if (type.IsConstructedGenericType) type = type.GetGenericTypeDefinition();
        if (assemblies.Contains(type.Assembly)) return !type.IsDefined(typeof(BrowsableAttribute), false);
        return type.IsArray || types.GetValueOrDefault(type.FullName ?? "") == type;
    }

    /// <summary>After its first replacement a class shows its private members too, for the new code to do the old one's work.</summary>
    internal void Open(Type type) => opened.Add(type);

    internal BindingFlags Access(Type type) =>
        BindingFlags.Public | BindingFlags.DeclaredOnly | (opened.Contains(type) ? BindingFlags.NonPublic : 0);

    /// <summary>A public type by full name. For a generic one the name stands without its number of parameters.</summary>
    internal Type? Find(string name, int parameters = 0)
    {
        if (parameters > 0) name += $"`{parameters}";
        if (types.TryGetValue(name, out Type? single)) return single;
        foreach (Assembly assembly in assemblies)
            if (assembly.GetType(name) is { IsVisible: true } type && Sees(type)) return type;
        return null;
    }

    internal bool HasNamespace(string name)
    {
        if (namespaces is null)
        {
            HashSet<string> names = [];
            IEnumerable<Type> all = assemblies.SelectMany(a => a.GetExportedTypes()).Concat(types.Values);
            foreach (string found in all.Select(t => t.Namespace).OfType<string>().Distinct())
                for (int end = found.Length; end > 0; end = found.LastIndexOf('.', end - 1)) names.Add(found[..end]);
            namespaces = names;
        }
        return namespaces.Contains(name);
    }

    /// <summary>The extension methods of that name whose first parameter takes the type.</summary>
    internal IEnumerable<MethodInfo> Extensions(Type receiver, string name) =>
        ExtensionsByName.GetValueOrDefault(name, []).Where(m => m.GetParameters()[0].ParameterType.IsAssignableFrom(receiver)
            && (m.Module.Assembly == receiver.Assembly || !secluded.Contains(m.Module.Assembly)));

    internal IEnumerable<string> ExtensionNames(Type receiver) => ExtensionsByName.Keys.Where(name => Extensions(receiver, name).Any());

    Dictionary<string, List<MethodInfo>> ExtensionsByName => extensions ??=
        assemblies.SelectMany(a => a.GetExportedTypes()).Concat(types.Values)
            .Where(t => t is { IsAbstract: true, IsSealed: true } && t.IsDefined(typeof(ExtensionAttribute)))
            .SelectMany(t => t.GetMethods(BindingFlags.Public | BindingFlags.Static))
            .Where(m => m.IsDefined(typeof(ExtensionAttribute)))
            .GroupBy(m => m.Name).ToDictionary(g => g.Key, g => g.ToList());
}
