/*
 * Moves managed objects, values of unknown type, interfaces and Type objects between Lua and C#.
 * AnyCodec is the hub: it picks the conversion from the Lua type on the way in and from the
 * runtime type on the way out, and InterfaceCodec falls back on it. Objects holds the managed
 * objects behind userdata, TypeTables the tables that stand for types, and References the Lua
 * values that become handles or adapters.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Scripting.Native;

namespace Scripting.Values;

readonly struct ObjectCodec<T> : ICodec<T?>, INeverThrows where T : class
{
    public static bool TryTo(nint L, int index, out T? value)
    {
        // Objects.At finds only objects held by slot, so numbers, strings and records give null
        // here and are refused, while nil passes as null.
        value = Objects.At(L, index) as T;
        return value is not null || Api.lua_type(L, index) <= Api.Nil;
    }

    public static void Push(nint L, T? value) => Objects.Push(L, value);

    public static int FitOf(nint L, int index)
    {
        if (Objects.At(L, index) is not T value) return Api.lua_type(L, index) <= Api.Nil ? Fit.Near : Fit.No;
        int distance = Fit.Exact;
        // Counts the steps from the object's own class up to T: with C derived from B and B from
        // A, a C scores 2 for a parameter of type A and 0 for one of type C. T has to be on the
        // BaseType chain, which interfaces are not.
        for (Type? type = value.GetType(); type != typeof(T); type = type!.BaseType) distance++;
        return distance;
    }
}

/// <summary>Any value at all. Whole numbers arrive as int where they fit, else as long; other numbers as double.</summary>
readonly struct AnyCodec : ICodec<object?>
{
    public static bool TryTo(nint L, int index, out object? value)
    {
        value = At(L, index);
        return true;
    }

    public static object? At(nint L, int index)
    {
        switch (Api.lua_type(L, index))
        {
            case <= Api.Nil: return null;
            case Api.Boolean: return Api.lua_toboolean(L, index) != 0;
            case Api.String: return Text.At(L, index);
            case Api.Number:
                // Lua's float subtype stays a double even when it is whole, so 3.0 does not become
                // an int.
                if (Api.lua_isinteger(L, index) == 0) return FloatCodec<double>.TryTo(L, index, out double number) ? number : null;
                IntegerCodec<long>.TryTo(L, index, out long whole);
                // The cast to int and back tells whether the number fits: 3000000000 comes back as
                // -1294967296 and so stays a long. Without the cast to object both branches would
                // have the type long, and small numbers would be boxed as long too.
                return whole == (int)whole ? (object)(int)whole : whole;
            // A table that stands for a type has to be recognised before the default case, which
            // would wrap it in a LuaTable.
            case Api.Table when TypeCodec.TryTo(L, index, out Type? type): return type;
            case Api.UserData when Objects.AnyAt(L, index) is { } known: return known;
            default: return HandleCodec.TryTo(L, index, out LuaHandle? handle) ? handle : null;
        }
    }

    /// <summary>
    /// Shared by all environments and threads. Keeps the reflection in PusherOf from running at
    /// every push of a struct type.
    /// </summary>
    static readonly ConcurrentDictionary<Type, Action<nint, object>> structs = new();

    public static void Push(nint L, object? value)
    {
        // The first cases have Lua forms of their own and must come before the default, which
        // would push them as objects. Null matches no type pattern and reaches Objects.Push, which
        // pushes nil.
        switch (value)
        {
            case string text: StringCodec.Push(L, text); break;
            case byte[] bytes: BytesCodec.Push(L, bytes); break;
            case LuaHandle handle: HandleCodec.Push(L, handle); break;
            case Type type: TypeCodec.Push(L, type); break;
            case ValueType: structs.GetOrAdd(value.GetType(), PusherOf)(L, value); break;
            default: Objects.Push(L, value); break;
        }
    }

    /// <summary>
    /// The struct type is known only at run time, so this closes PusherOfStruct over it and calls
    /// the result once. The delegate that comes back unboxes the value and uses the codec of its
    /// exact type.
    /// </summary>
    static Action<nint, object> PusherOf(Type type) =>
        typeof(AnyCodec).GetMethod(nameof(PusherOfStruct), BindingFlags.NonPublic | BindingFlags.Static)!
            .MakeGenericMethod(type).CreateDelegate<Func<Action<nint, object>>>()();

    static Action<nint, object> PusherOfStruct<T>() where T : struct => (L, value) => Value<T>.Push(L, (T)value);

    /// <summary>
    /// The same distance for everything, since any value converts: a parameter of type object loses
    /// to a close match but is nearer than a Loose one.
    /// </summary>
    public static int FitOf(nint L, int index) => Fit.Converted;
}

/// <summary>
/// Interfaces: an object that implements it, or a Lua table whose functions do. Also the base classes of structs and
/// delegates, which take any value of their kind, and reflection, whose objects are refused on their way to Lua.
/// </summary>
readonly struct InterfaceCodec<T> : ICodec<T?> where T : class
{
    public static bool TryTo(nint L, int index, out T? value)
    {
        switch (Api.lua_type(L, index))
        {
            case <= Api.Nil:
                value = null;
                return true;
            case Api.Table when typeof(T).IsInterface:
                // The table is accepted without a look at which functions it has.
                value = Lua.Of(L).References.At(L, index).AsInterface<T>();
                return true;
            default:
                // Boxed values count as well: 5 arrives as a boxed int and so serves for
                // IComparable.
                value = AnyCodec.At(L, index) as T;
                return value is not null;
        }
    }

    public static void Push(nint L, T? value) => AnyCodec.Push(L, value);

    public static int FitOf(nint L, int index) => Api.lua_type(L, index) switch
    {
        <= Api.Nil => Fit.Near,
        Api.Table => typeof(T).IsInterface ? Fit.Wide : Fit.No,
        _ => AnyCodec.At(L, index) is T ? Fit.Near * 5 : Fit.No,
    };
}

/// <summary>A parameter of type Type takes the type as scripts name it: native.Namespace.Name.</summary>
readonly struct TypeCodec : ICodec<Type?>
{
    public static bool TryTo(nint L, int index, out Type? value)
    {
        int type = Api.lua_type(L, index);
        // A type comes either as its type table or as a userdata that holds the Type object; an
        // ordinary table gives null and is refused.
        value = type == Api.Table ? Lua.Of(L).TypeTables.TypeAt(L, index) : Objects.At(L, index) as Type;
        return value is not null || type <= Api.Nil;
    }

    public static void Push(nint L, Type? value)
    {
        if (value is null) Api.lua_pushnil(L);
        else Lua.Of(L).TypeTables.PushType(L, value);
    }

    public static int FitOf(nint L, int index) => TryTo(L, index, out _) ? Fit.Near : Fit.No;

    /// <summary>The type that a global function needs as an argument.</summary>
    public static Type Expect(nint L, int index, string function) =>
        TryTo(L, index, out Type? type) && type is not null
            ? type
            : throw new MisuseException($"{function} needs a type first, got {Text.KindAt(L, index)}");
}
