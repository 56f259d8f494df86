using System.Reflection;
using System.Text;

namespace ContentBuilder;

/// <summary>All of a type that markup depends on: its fields and what these consist of, its bases, what events can call.</summary>
static class TypeText
{
    // These have fields of no type's own, but events call them in any file.
    static readonly string always = string.Concat(((Type[])[typeof(SceneObject), typeof(Transform), typeof(LayoutRect)]).Select(Methods));

    public static string Of(Type type)
    {
        StringBuilder text = new(always);
        HashSet<Type> told = [];
        Tell(type);
        return text.Append(Methods(type)).ToString();

        void Tell(Type t)
        {
            if (t.IsPrimitive || t == typeof(string) || !told.Add(t)) return;
            if (MarkupReader.ItemOf(t) is { } item)
            {
                Tell(item);
                return;
            }
            text.Append(t.AssemblyQualifiedName).Append(':');
            if (t.IsEnum)
            {
                foreach (string name in Enum.GetNames(t)) text.Append($" {name}={Enum.Parse(t, name):d}");
                return;
            }
            for (Type? b = t.BaseType; b is not null && b != typeof(object); b = b.BaseType) text.Append(b.FullName).Append(' ');
            if (t != type && t.IsSubclassOf(typeof(EngineObject))) return; // only referred to
            IReadOnlyList<AuthoredField> fields = TypeModel.Of(t).Fields;
            foreach (AuthoredField f in fields) text.Append($"\n{f.Type} {f.Name} {f.Limits?.Lowest} {f.Limits?.Highest}");
            foreach (AuthoredField f in fields) Tell(f.Type);
        }
    }

    static string Methods(Type type)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        List<string> methods = [];
        for (Type? t = type; t is not null && t != typeof(object); t = t.BaseType)
            foreach (MethodInfo m in t.GetMethods(own))
                if (m.GetParameters() is { Length: < 2 } parameters && m.Name[0] != '<')
                    methods.Add($"\n{m.Name}({parameters.FirstOrDefault()?.ParameterType})");
        methods.Sort(StringComparer.Ordinal); // reflection promises no order
        return string.Concat(methods);
    }
}
