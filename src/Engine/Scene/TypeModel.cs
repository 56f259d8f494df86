using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Emit;

namespace Engine;

[Flags]
enum Hooks
{
    Created = 1, Enabled = 2, Start = 4, FixedUpdate = 8, Update = 16, LateUpdate = 32, Disabled = 64, Destroyed = 128,
    AppPause = 256, AppFocus = 512, AppQuit = 1024,
    NeedStart = Start | FixedUpdate | Update | LateUpdate,
}

/// <summary>A field that content can fill.</summary>
/// <param name="Name">As it is written in content: the field's name, or the property's with a lower-case first letter.</param>
/// <param name="Property">Set at run time instead of the field, so that the component notices the change.</param>
public sealed record AuthoredField(string Name, FieldInfo Field, PropertyInfo? Property)
{
    public Type Type => Field.FieldType;
    public BetweenAttribute? Limits => ((MemberInfo?)Property ?? Field).GetCustomAttribute<BetweenAttribute>();
}

/// <summary>What the engine knows of a component, asset or record type: its authored fields, its hooks, how to make and fill one.</summary>
public sealed class TypeModel
{
    const BindingFlags Own = ByName.AllOwn;
    static readonly ConcurrentDictionary<Type, TypeModel> models = new();

    internal static readonly TypeModel Bare = new(typeof(object));

    Func<object>? create; // both are compiled when first needed: tools look at thousands of types and make none
    Action<object, object>? copyFields;

    TypeModel(Type type)
    {
        Type = type;
        Fields = [.. FindFields(type)];
        if (!type.IsSubclassOf(typeof(Component))) return;
        Hooks = FindHooks(type);
        TouchCalls = Touches.CallsOf(type);
    }

    public static TypeModel Of(Type type) => models.GetOrAdd(type, static t => new TypeModel(t));

    public Type Type { get; }
    public IReadOnlyList<AuthoredField> Fields { get; }
    internal Hooks Hooks { get; }
    internal TouchCalls TouchCalls { get; }

    /// <summary>Runs the constructor and the field initialisers.</summary>
    public object Create() => (create ??= EmitCreate(Type))();

    internal Component CreateComponent()
    {
        Component c = (Component)Create();
        c.model = this;
        return c;
    }

    /// <summary>Copies the authored fields; references into the tree that is being copied lead to the copies.</summary>
    internal void CopyFields(object from, object to) => (copyFields ??= EmitCopy(Type, Fields))(from, to);

    static IEnumerable<AuthoredField> FindFields(Type type)
    {
        if (type == typeof(Component) || type == typeof(DataAsset) || type == typeof(EngineObject) || type.BaseType is null) yield break;
        foreach (AuthoredField inherited in FindFields(type.BaseType)) yield return inherited;
        foreach (FieldInfo f in type.GetFields(Own))
        {
            if (f.IsInitOnly || !CanAuthor(f.FieldType)) continue;
            if (f.Name[0] == '<') // the storage of a property
            {
                PropertyInfo? p = type.GetProperty(f.Name[1..f.Name.IndexOf('>')], Own);
                if (p?.GetCustomAttribute<AuthoredAttribute>() is not null)
                    yield return new(char.ToLowerInvariant(p.Name[0]) + p.Name[1..], f, p.CanWrite ? p : null);
            }
            else if (f.IsPublic ? f.GetCustomAttribute<RuntimeAttribute>() is null : f.GetCustomAttribute<AuthoredAttribute>() is not null)
                yield return new(f.Name, f, null);
        }
    }

    /// <summary>Numbers, texts, enums, engine objects, records marked as authored, and lists and arrays of these.</summary>
    public static bool CanAuthor(Type t) =>
        t.IsPrimitive || t.IsEnum || t == typeof(string)
        || typeof(EngineObject).IsAssignableFrom(t)
        || t.IsValueType
        && (t.Namespace == "System.Numerics" || t.Assembly == typeof(TypeModel).Assembly
        || t.GetCustomAttribute<AuthoredAttribute>() is not null)
        || t.IsClass && !t.IsArray && t.GetCustomAttribute<AuthoredAttribute>() is not null
        || t.IsArray && t.GetArrayRank() == 1 && CanAuthor(t.GetElementType()!)
        || t.IsGenericType && t.GetGenericTypeDefinition() == typeof(List<>) && CanAuthor(t.GetGenericArguments()[0]);

    static Hooks FindHooks(Type type)
    {
        Hooks hooks = 0;
        foreach (Hooks h in Enum.GetValues<Hooks>())
            if (typeof(Component).GetMethod("On" + h, Own) is { } m
                && type.GetMethod(m.Name, Own & ~BindingFlags.DeclaredOnly,
                [.. m.GetParameters().Select(p => p.ParameterType)])!.DeclaringType != typeof(Component)) hooks |= h;
        return hooks;
    }

    /// <summary>A method by its name and number of parameters; private ones of base classes count.</summary>
    internal static MethodInfo? FindMethod(Type type, string name, int parameters)
    {
        for (Type? t = type; t is not null; t = t.BaseType)
            foreach (MethodInfo m in t.GetMethods(Own))
                if (m.Name == name && !m.IsGenericMethodDefinition && m.GetParameters().Length == parameters && ByName.Reaches(m)) return m;
        return null;
    }

    static Func<object> EmitCreate(Type type)
    {
        if (type.IsAbstract || type.ContainsGenericParameters)
            return () => throw new InvalidOperationException($"{type} is abstract: nothing can be made of it");
        if (type.IsValueType) return () => Activator.CreateInstance(type)!;
        if (type.GetConstructor(Own, []) is not { } constructor)
            return () => throw new InvalidOperationException($"{type} has no constructor without arguments");
        DynamicMethod m = new("Create", typeof(object), [], typeof(TypeModel).Module, skipVisibility: true);
        ILGenerator il = m.GetILGenerator();
        il.Emit(OpCodes.Newobj, constructor);
        il.Emit(OpCodes.Ret);
        return m.CreateDelegate<Func<object>>();
    }

    static Action<object, object> EmitCopy(Type type, IReadOnlyList<AuthoredField> fields)
    {
        DynamicMethod m = new("CopyFields", null, [typeof(object), typeof(object)], typeof(TypeModel).Module, skipVisibility: true);
        ILGenerator il = m.GetILGenerator();
        foreach (AuthoredField f in fields)
        {
            Load(OpCodes.Ldarg_1);
            Load(OpCodes.Ldarg_0);
            il.Emit(OpCodes.Ldfld, f.Field);
            if (!Cloner.IsPlain(f.Type))
                il.Emit(OpCodes.Call,
                    typeof(Cloner).GetMethod(nameof(Cloner.Clone),
                    BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(f.Type));
            il.Emit(OpCodes.Stfld, f.Field);
        }
        il.Emit(OpCodes.Ret);
        return m.CreateDelegate<Action<object, object>>();

        void Load(OpCode argument)
        {
            il.Emit(argument);
            if (type.IsValueType) il.Emit(OpCodes.Unbox, type);
        }
    }
}
