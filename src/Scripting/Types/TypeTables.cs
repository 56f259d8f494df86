using System.Collections;
using System.Reflection;
using Scripting.Native;
using Scripting.Replacement;
using Scripting.Values;

namespace Scripting.Types;

/// <summary>
/// What Lua sees of managed types in one environment: a metatable for the objects of each type, and a table for the type
/// itself with its constructor (a call), static members and nested types. Both look a member up when it is first used and
/// keep it in Lua, where the next use finds it without managed help or by one <see cref="Callbacks.PushIndexer"/> call.
/// </summary>
sealed class TypeTables(Lua lua)
{
    static readonly (string Metamethod, string Operator)[] operators =
    [
        ("__add", "op_Addition"), ("__sub", "op_Subtraction"), ("__mul", "op_Multiply"), ("__div", "op_Division"), ("__mod", "op_Modulus"),
        ("__unm", "op_UnaryNegation"), ("__eq", "op_Equality"), ("__lt", "op_LessThan"), ("__le", "op_LessThanOrEqual"),
    ];

    readonly Members members = new(lua.Types);
    readonly Dictionary<Type, int> metatables = []; // registry keys
    readonly Dictionary<Type, int> typeTables = [];
    readonly Dictionary<nint, Type> typesByTable = []; // by the table's address; the registry keeps it alive
    readonly Dictionary<(Type Type, bool Write), Indexer> indexers = [];
    int[] recordMetatables = new int[64]; // by half the tag

    public int RecordMetatable(nint L, int tag)
    {
        int place = tag >> 1;
        if (place < recordMetatables.Length && recordMetatables[place] != 0) return recordMetatables[place];
        if (place >= recordMetatables.Length) Array.Resize(ref recordMetatables, place * 2);
        return recordMetatables[place] = MetatableOf(L, Records.TypeOf(tag));
    }

    public int MetatableOf(nint L, Type type) =>
        metatables.TryGetValue(type, out int key) ? key : metatables[type] = MakeMetatable(L, type);

    int MakeMetatable(nint L, Type type)
    {
        using EnvironmentLock.Solitude alone = lua.Gate.StayAlone();
        if (ScriptTypes.IsReflection(type)) throw new MisuseException($"scripts may not hold a {type.Name}: it leads to every type");
        Api.lua_createtable(L, 0, 8);
        PushIndexer(L, state => ReadMissing(state, type));
        SetField(L, "__index");
        PushIndexer(L, state => WriteMissing(state, type, false));
        SetField(L, "__newindex");
        if (!type.IsValueType || !Records.IsPlain(type)) // a record dies with its bytes
        {
            Callbacks.PushCollector(L);
            SetField(L, "__gc");
        }
        SetFunction(L, "__tostring", state => PushText(state, Objects.AnyAt(state, 1)?.ToString()));
        if (type.IsValueType) SetFunction(L, "__eq", AreEqual);
        foreach ((string metamethod, string name) in operators)
            if ((type.IsValueType || metamethod != "__eq") && members.Operator(type, name) is { } thunk) SetFunction(L, metamethod, thunk);
        if (typeof(ICollection).IsAssignableFrom(type)) SetFunction(L, "__len", Length);
        if (type.IsSubclassOf(typeof(Delegate))) SetFunction(L, "__call", MemberThunk.Of(type.GetMethod("Invoke")!, 2));
        HideMetatable(L);
        return Api.luaL_ref(L, Api.Registry);
    }

    // ---- objects: the callback's stack holds the object, the member's name and, when writing, the value; then one leftover ----

    int ReadMissing(nint L, Type type)
    {
        Api.Pop(L);
        Indexer indexer = IndexerOf(type, false);
        if (indexer.Takes(L)) return indexer.Thunk!(L);
        return members.Reader(type, NameAt(L, type), false) is { } member ? Keep(L, member, Api.Upvalue1) : throw Missing(L, type);
    }

    int WriteMissing(nint L, Type type, bool ofType)
    {
        Api.Pop(L);
        Indexer indexer = ofType ? default : IndexerOf(type, true);
        if (indexer.Takes(L)) return indexer.Thunk!(L);
        Thunk writer = members.Writer(type, NameAt(L, type), ofType) ?? throw Missing(L, type, " that can be written");
        Api.lua_pushvalue(L, 2);
        Callbacks.PushNumber(L, writer);
        Api.lua_rawset(L, Api.Upvalue1);
        return writer(L);
    }

    Indexer IndexerOf(Type type, bool write)
    {
        if (!indexers.TryGetValue((type, write), out Indexer indexer)) indexers[(type, write)] = indexer = members.Indexer(type, write);
        return indexer;
    }

    static string NameAt(nint L, Type type) => Api.lua_type(L, 2) == Api.String ? Text.At(L, 2) : throw Missing(L, type);

    /// <summary>Stores a member that was just found in the table that the next lookup asks first, and gives its value.</summary>
    static int Keep(nint L, Member member, int table)
    {
        Api.lua_pushvalue(L, 2);
        if (member.Kind == MemberKind.Method) Callbacks.PushFunction(L, member.Thunk);
        else if (member.Kind == MemberKind.Constant) member.Thunk(L);
        else
        {
            Callbacks.PushNumber(L, member.Thunk);
            Api.lua_rawset(L, Api.Upvalue1);
            return member.Thunk(L);
        }
        Api.lua_pushvalue(L, -1);
        Api.Insert(L, -3);
        Api.lua_rawset(L, table);
        return 1;
    }

    static MisuseException Missing(nint L, Type type, string what = "") => new($"{type.Name} has no member '{Text.Describe(L, 2)}'{what}");

    // ---- types ----

    /// <summary>The type that a table stands for; null for any other table.</summary>
    public Type? TypeAt(nint L, int index) => typesByTable.GetValueOrDefault(Api.lua_topointer(L, index));

    /// <summary>Pushes the type as scripts name it.</summary>
    public void PushType(nint L, Type type)
    {
        if (!typeTables.TryGetValue(type, out int key))
        {
            if (!lua.Types.Sees(type)) throw new MisuseException($"scripts may not reach {type}");
            key = typeTables[type] = MakeTypeTable(L, type);
        }
        Api.lua_rawgeti(L, Api.Registry, key);
    }

    /// <summary>
    /// The table itself stays empty, so that scripts cannot overwrite anything in it. Methods, constants and nested types lie
    /// in a second one behind it, where Lua finds them alone.
    /// </summary>
    int MakeTypeTable(nint L, Type type)
    {
        using EnvironmentLock.Solitude alone = lua.Gate.StayAlone();
        Api.lua_createtable(L, 0, 0);
        typesByTable[Api.lua_topointer(L, -1)] = type;
        Api.lua_createtable(L, 0, 5);

        Api.lua_createtable(L, 0, 0);
        Api.lua_createtable(L, 0, 1);
        PushIndexer(L, state => ReadStatic(state, type));
        SetField(L, "__index");
        Api.lua_setmetatable(L, -2);
        SetField(L, "__index");

        PushIndexer(L, state => WriteMissing(state, type, true));
        SetField(L, "__newindex");
        Thunk? constructor = null;
        SetFunction(L, "__call", state => Construct(state, type, ref constructor));
        SetFunction(L, "__tostring", state => PushText(state, type.ToString()));
        HideMetatable(L);
        Api.lua_setmetatable(L, -2);
        return Api.luaL_ref(L, Api.Registry);
    }

    int ReadStatic(nint L, Type type)
    {
        Api.Pop(L);
        string name = NameAt(L, type);
        if (type.GetNestedType(name, lua.Types.Access(type)) is { } nested
            && (nested.IsNestedPublic || !ReplaceableAttribute.Closes(nested)))
            return Keep(L, new(state => { PushType(state, nested); return 1; }, MemberKind.Constant), 1);
        return members.Reader(type, name, true) is { } member ? Keep(L, member, 1) : throw Missing(L, type);
    }

    /// <summary>A call of a type: a generic one given types is closed over them, any other makes an object.</summary>
    int Construct(nint L, Type type, ref Thunk? constructor)
    {
        int given = Api.lua_gettop(L) - 1;
        if (given > 0 && Api.lua_type(L, 2) == Api.Table && Close(L, type, given) is { } closed)
        {
            PushType(L, closed);
            return 1;
        }
        if (type.ContainsGenericParameters)
            throw new MisuseException($"{type.Name} needs its types first: {type.Name.Split('`')[0]}(type)(...)");
        if (given == 0 && type.IsValueType)
        {
            AnyCodec.Push(L, Activator.CreateInstance(type));
            return 1;
        }
        constructor ??= members.Constructor(type)
            ?? throw new MisuseException($"{type.Name} cannot be made: it is abstract, static or without a public constructor");
        return constructor(L);
    }

    /// <summary>The generic type of this name over the types given; null when the arguments are something else.</summary>
    Type? Close(nint L, Type type, int given)
    {
        Type?[] types = [.. Enumerable.Range(2, given).Select(i => TypeAt(L, i))];
        return types.Contains(null) ? null : lua.Types.Find(type.FullName!.Split('`')[0], given)?.MakeGenericType(types!);
    }

    /// <summary>Pushes the table of a namespace, which finds its types and inner namespaces by name; "" is the root.</summary>
    public void PushNamespace(nint L, string path)
    {
        Api.lua_createtable(L, 0, 0);
        Api.lua_createtable(L, 0, 2);
        SetFunction(L, "__index", state => Enter(state, path));
        HideMetatable(L);
        Api.lua_setmetatable(L, -2);
    }

    int Enter(nint L, string path)
    {
        string name = Text.Describe(L, 2), full = path == "" ? name : $"{path}.{name}";
        Type? type = Enumerable.Range(0, 5).Select(parameters => lua.Types.Find(full, parameters)).FirstOrDefault(t => t is not null);
        Api.lua_pushvalue(L, 2);
        if (type is not null) PushType(L, type);
        else if (lua.Types.HasNamespace(full)) PushNamespace(L, full);
        else throw new MisuseException($"scripts see no type or namespace '{full}'");
        Api.lua_pushvalue(L, -1);
        Api.Insert(L, -3);
        Api.lua_rawset(L, 1);
        return 1;
    }

    // ---- metamethods that all types share ----

    static int AreEqual(nint L)
    {
        Api.lua_pushboolean(L, Equals(Objects.AnyAt(L, 1), Objects.AnyAt(L, 2)) ? 1 : 0);
        return 1;
    }

    static int Length(nint L)
    {
        Api.lua_pushinteger(L, (Objects.At(L, 1) as ICollection)?.Count ?? 0);
        return 1;
    }

    static int PushText(nint L, string? text)
    {
        Text.Push(L, text ?? "");
        return 1;
    }

    // ---- building tables ----

    /// <summary>Pushes an index function with an empty table of members.</summary>
    static void PushIndexer(nint L, Thunk missing)
    {
        Api.lua_createtable(L, 0, 0);
        Callbacks.PushIndexer(L, missing);
    }

    static void SetFunction(nint L, string name, Thunk thunk)
    {
        Callbacks.PushFunction(L, thunk);
        SetField(L, name);
    }

    /// <summary>Hides the metatable, and with it __gc, from scripts.</summary>
    static void HideMetatable(nint L)
    {
        Api.lua_pushboolean(L, 0);
        SetField(L, "__metatable");
    }

    static void SetField(nint L, string name)
    {
        Text.Push(L, name);
        Api.Insert(L, -2);
        Api.lua_rawset(L, -3);
    }
}
