using System.ComponentModel;
using System.Reflection;
using Scripting.Native;
using Scripting.Values;

namespace Scripting.Types;

enum MemberKind { Method, Accessor, Constant }

/// <summary>
/// A member found by name. A method is a value that scripts call; the thunk of an accessor runs at every read, that of a
/// constant once.
/// </summary>
readonly record struct Member(Thunk Thunk, MemberKind Kind);

/// <summary>What <c>object[key]</c> runs, if anything. Where it takes texts, those that name a member still mean the member.</summary>
readonly record struct Indexer(Thunk? Thunk, HashSet<string>? Members)
{
    /// <summary>Whether the key at index 2 is meant for it.</summary>
    public bool Takes(nint L) => Thunk is not null && (Api.lua_type(L, 2) != Api.String || Members?.Contains(Text.At(L, 2)) == false);
}

/// <summary>Finds what a name means on a type, as far as scripts may see it, and makes the thunk for it.</summary>
sealed class Members(ScriptTypes types)
{
    const BindingFlags Instance = BindingFlags.Instance, Static = BindingFlags.Static;

    /// <summary>An object has the static members of its type, too.</summary>
    public Member? Reader(Type type, string name, bool ofType) =>
        Find(type, name, ofType, ofType ? 1 : 2) ?? Subscription(type, name, ofType) ?? (ofType ? null : Find(type, name, true, 2));

    /// <param name="first">Where a method's arguments begin.</param>
    Member? Find(Type type, string name, bool ofType, int first)
    {
        foreach (MemberInfo member in Named(type, name, ofType))
        {
            if (member is FieldInfo { IsLiteral: true } constant) return new(L => PushConstant(L, constant), MemberKind.Constant);
            if (member is FieldInfo field) return new(MemberThunk.Read(field), MemberKind.Accessor);
            if (member is PropertyInfo property && Usable(property, property.GetMethod))
                return new(MemberThunk.Of(property.GetMethod!, 2), MemberKind.Accessor);
        }
        MethodBase[] methods = [.. Methods(type, name, ofType)];
        return methods.Length > 0 ? new(Overloads.Of($"{type.Name}.{name}", first, methods), MemberKind.Method) : null;
    }

    static int PushConstant(nint L, FieldInfo constant)
    {
        AnyCodec.Push(L, constant.GetValue(null));
        return 1;
    }

    /// <summary>The new value lies at index 3, after the object and the name.</summary>
    public Thunk? Writer(Type type, string name, bool ofType)
    {
        foreach (MemberInfo member in ofType ? Named(type, name, true) : Named(type, name, false).Concat(Named(type, name, true)))
        {
            if (member is FieldInfo { IsInitOnly: false, IsLiteral: false } field) return MemberThunk.Write(field, 3);
            if (member is PropertyInfo property && Usable(property, property.SetMethod)) return MemberThunk.Of(property.SetMethod!, 3);
        }
        return null;
    }

    public Indexer Indexer(Type type, bool write)
    {
        if (type.IsArray) return new(MemberThunk.Of(type.GetMethod(write ? "Set" : "Get")!, 2), null);
        IEnumerable<PropertyInfo> properties =
            Seen(type, t => t.GetProperties(types.Access(t) | Instance).Where(p => p.GetIndexParameters().Length > 0 && !IsHidden(p)));
        MethodBase[] accessors =
            [.. properties.Select(p => write ? p.SetMethod : p.GetMethod).OfType<MethodInfo>().DistinctBy(SignatureOf)];
        if (!write && type.GetInterfaces().FirstOrDefault(IsMap) is { } map && !HidesIndexer(type, map, accessors))
        {
            MethodInfo read = typeof(MapReader<,>).MakeGenericType(map.GetGenericArguments()).GetMethod("Read")!;
            return new(read.CreateDelegate<Thunk>(), Names(type));
        }
        if (accessors.Length == 0) return default;
        bool takesText = accessors.Any(a => a.GetParameters()[0].ParameterType.IsAssignableFrom(typeof(string)));
        return new(Overloads.Of(type.Name, 2, accessors), takesText ? Names(type) : null);
    }

    HashSet<string> Names(Type type) =>
        [.. Classes(type).Concat(Interfaces(type)).SelectMany(t => t.GetMembers(types.Access(t) | Instance)).Select(m => m.Name),
            .. types.ExtensionNames(type)];

    /// <summary>Whether a class reads by key in its own way, not in that of the map that it derives from.</summary>
    static bool HidesIndexer(Type type, Type map, MethodBase[] accessors)
    {
        InterfaceMapping bodies = type.GetInterfaceMap(map);
        Type? reader = bodies.TargetMethods[Array.FindIndex(bodies.InterfaceMethods, m => m.Name == "get_Item")].DeclaringType;
        return accessors is [{ DeclaringType: { IsInterface: false } own }, ..] && own.IsSubclassOf(reader!);
    }

    public Thunk? Constructor(Type type)
    {
        // That of a delegate takes an address of code.
        bool hidden = type.IsAbstract || type.IsSubclassOf(typeof(Delegate));
        MethodBase[] constructors = hidden ? [] : [.. type.GetConstructors(types.Access(type) | Instance).Where(static c => !IsHidden(c))];
        return constructors.Length == 0 ? null : Overloads.Of(type.Name, 2, constructors);
    }

    public Thunk? Operator(Type type, string name)
    {
        const BindingFlags inherited = BindingFlags.Public | Static | BindingFlags.FlattenHierarchy;
        MethodBase[] operators = [.. type.GetMember(name, inherited).OfType<MethodInfo>()];
        return operators.Length == 0 ? null : Overloads.Of($"{type.Name}.{name}", 1, operators);
    }

    public IEnumerable<MethodBase> Methods(Type type, string name, bool ofType)
    {
        IEnumerable<MethodInfo> methods = Named(type, name, ofType).OfType<MethodInfo>();
        if (!ofType) methods = methods.Concat(types.Extensions(type, name));
        return methods.DistinctBy(SignatureOf); // an override or a hiding method comes first
    }

    IEnumerable<MemberInfo> Named(Type type, string name, bool ofType) =>
        // What a class hides isn't found by way of its interfaces either.
        Seen(type, t => t.GetMember(name, types.Access(t) | (ofType ? Static : Instance))).Where(static m => !IsHidden(m));

    /// <summary>Accessors of a hidden property or event are hidden with it, and overrides with what they override.</summary>
    public static bool IsHidden(MemberInfo member) =>
        Attribute.IsDefined(member, typeof(BrowsableAttribute))
        || member is MethodInfo { IsSpecialName: true } accessor && OwnerOf(accessor) is { } owner && IsHidden(owner);

    static MemberInfo? OwnerOf(MethodInfo accessor)
    {
        const BindingFlags all = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | Instance | Static;
        int name = accessor.Name.IndexOf('_') + 1;
        return accessor.DeclaringType!.GetMember(accessor.Name[name..], MemberTypes.Property | MemberTypes.Event, all).FirstOrDefault();
    }

    /// <summary>
    /// What the visible types that make up this one have, the nearest first. Interfaces add what they alone show: where a class has
    /// a member itself, its interfaces' other forms of it (<c>IList.Add</c>, which takes anything) are hidden, as in C#.
    /// </summary>
    IEnumerable<T> Seen<T>(Type type, Func<Type, IEnumerable<T>> membersOf)
    {
        T[] own = [.. Classes(type).SelectMany(membersOf)];
        return own.Length > 0 && types.Sees(type) ? own : own.Concat(Interfaces(type).SelectMany(membersOf));
    }

    IEnumerable<Type> Classes(Type type)
    {
        for (Type? level = type; level is not null; level = level.BaseType)
            if (types.Sees(level)) yield return level;
        if (type.IsInterface) yield return typeof(object);
    }

    IEnumerable<Type> Interfaces(Type type) => type.GetInterfaces().Where(types.Sees);

    bool Usable(PropertyInfo property, MethodInfo? accessor) =>
        accessor is not null && !IsHidden(accessor) && property.GetIndexParameters().Length == 0 &&
        (accessor.IsPublic || types.Access(property.DeclaringType!).HasFlag(BindingFlags.NonPublic));

    static string SignatureOf(MethodInfo method) =>
        $"{method.GetGenericArguments().Length}({string.Join(",", method.GetParameters().Select(p => p.ParameterType))}){method.IsStatic}";

    static bool IsMap(Type type) => type.IsConstructedGenericType && type.GetGenericTypeDefinition() == typeof(IDictionary<,>);

    /// <summary>
    /// <c>add_Name</c> and <c>remove_Name</c> for fields and properties that hold a delegate. Events have methods of these
    /// names already, so scripts subscribe to all of them in one way.
    /// </summary>
    Member? Subscription(Type type, string name, bool ofType)
    {
        bool add = name.StartsWith("add_");
        if (!add && !name.StartsWith("remove_")) return null;
        string held = name[(name.IndexOf('_') + 1)..];
        MemberInfo? member = Named(type, held, ofType)
            .FirstOrDefault(m => m is FieldInfo || m is PropertyInfo p && Usable(p, p.GetMethod) && Usable(p, p.SetMethod));
        Type? handler = (member as FieldInfo)?.FieldType ?? (member as PropertyInfo)?.PropertyType;
        if (handler?.IsSubclassOf(typeof(MulticastDelegate)) != true) return null;
        Thunk thunk = typeof(Members).GetMethod(nameof(SubscriptionTo), Static | BindingFlags.NonPublic)!.MakeGenericMethod(handler)
            .CreateDelegate<Func<MemberInfo, bool, Thunk>>()(member!, add);
        return new(thunk, MemberKind.Method);
    }

    static Thunk SubscriptionTo<T>(MemberInfo member, bool add) where T : Delegate => L =>
    {
        bool isStatic = member is FieldInfo { IsStatic: true } or PropertyInfo { GetMethod.IsStatic: true };
        object? owner = isStatic ? null : Objects.AnyAt(L, 1) ?? throw Records.Refuse(L, 1, member.DeclaringType!, member.Name);
        if (!DelegateCodec<T>.TryTo(L, isStatic ? 1 : 2, out T? handler) || handler is null)
            throw new MisuseException($"{member.Name} takes a function, got {Text.KindAt(L, isStatic ? 1 : 2)}");
        if (member is FieldInfo field) field.SetValue(owner, Change(field.GetValue(owner)));
        else if (member is PropertyInfo property) property.SetValue(owner, Change(property.GetValue(owner)));
        return 0;

        Delegate? Change(object? current) =>
            add ? Delegate.Combine((Delegate?)current, handler) : Delegate.Remove((Delegate?)current, handler);
    };
}

/// <summary>Reads a map by key; a missing key is nil, as in Lua's own tables.</summary>
static class MapReader<TKey, TValue> where TKey : notnull
{
    public static int Read(nint L)
    {
        if (Objects.At(L, 1) is not IDictionary<TKey, TValue> map) throw new MisuseException("this is no map");
        TValue? value = default;
        bool found = Value<TKey>.TryTo(L, 2, out TKey key) && key is not null && map.TryGetValue(key, out value);
        if (found) Value<TValue>.Push(L, value!);
        else Api.lua_pushnil(L);
        return 1;
    }
}
