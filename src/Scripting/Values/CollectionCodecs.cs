using System.Runtime.InteropServices;
using Scripting.Native;

namespace Scripting.Values;

/// <summary>
/// Access to tables, and tables as the lists and maps that a parameter asks for: the elements 1 to #table become 0 to Count - 1.
/// </summary>
static class Tables
{
    /// <summary>Replaces the key on top by the entry of the table at that position.</summary>
    public static void Get(nint L, int table)
    {
        if (IsPlain(L, table)) Api.lua_rawget(L, table);
        else Access(L, table, Lua.Of(L).Helpers.Get, 1);
    }

    /// <summary>Takes a key and a value from the top and stores them in the table at that position.</summary>
    public static void Set(nint L, int table)
    {
        if (IsPlain(L, table) && IsKey(L, -2)) Api.lua_rawset(L, table);
        else Access(L, table, Lua.Of(L).Helpers.Set, 2);
    }

    /// <summary>Nil and NaN are none, and raise an error: they take the protected way.</summary>
    static unsafe bool IsKey(nint L, int index) => Api.lua_type(L, index) switch
    {
        Api.String => true,
        Api.Number => !double.IsNaN(Api.lua_tonumberx(L, index, null)),
        _ => false,
    };

    /// <summary>Tables without a metatable need no protected call.</summary>
    static bool IsPlain(nint L, int table)
    {
        if (Api.lua_type(L, table) != Api.Table) return false;
        if (Api.lua_getmetatable(L, table) == 0) return true;
        Api.Pop(L);
        return false;
    }

    /// <summary>Calls a helper with the table and the operands on top. It may run a script: that counts as an entry into Lua.</summary>
    static void Access(nint L, int table, int helper, int operands)
    {
        Reserve(L);
        Lua lua = Lua.Of(L);
        int first = Api.lua_gettop(L) - operands + 1;
        lua.PushHelper(L, helper);
        Api.lua_pushvalue(L, table);
        Api.lua_rotate(L, first, 3); // tracer, helper and table go below the operands
        lua.EnterState();
        try { lua.Call(L, operands + 1, operands == 1 ? 1 : 0); }
        finally { lua.Leave(); }
        Api.lua_rotate(L, first, -1); // the tracer comes up
        Api.Pop(L);
    }

    static void Reserve(nint L)
    {
        if (Api.lua_checkstack(L, 8) == 0) throw new InvalidOperationException("the tables are nested too deeply");
    }

    /// <summary>A negative index would move with every value pushed on top.</summary>
    public static int Absolute(nint L, int index) => index < 0 ? Api.lua_gettop(L) + index + 1 : index;

    public static bool Fill<T>(nint L, int table, Span<T> elements)
    {
        Reserve(L);
        for (int i = 0; i < elements.Length; i++)
        {
            Api.lua_rawgeti(L, table, i + 1);
            bool fits = Value<T>.TryTo(L, Api.lua_gettop(L), out elements[i]);
            Api.Pop(L);
            if (!fits) return false;
        }
        return true;
    }

    public static bool Fill<TKey, TValue>(nint L, int table, Dictionary<TKey, TValue> entries) where TKey : notnull
    {
        Reserve(L);
        Lua lua = Lua.Of(L);
        int top = Api.lua_gettop(L), list = top + 2;
        lua.PushHelper(L, lua.Helpers.Entries);
        Api.lua_pushvalue(L, table);
        lua.Call(L, 1, 1);
        bool fits = true;
        for (int i = 1, count = (int)Api.lua_rawlen(L, list); i < count && fits; i += 2)
        {
            Api.lua_rawgeti(L, list, i);
            Api.lua_rawgeti(L, list, i + 1);
            fits = Value<TKey>.TryTo(L, list + 1, out TKey key) & Value<TValue>.TryTo(L, list + 2, out TValue value);
            if (fits) entries[key] = value;
            Api.Pop(L, 2);
        }
        Api.lua_settop(L, top);
        return fits;
    }

    public static int FitOf(nint L, int index, bool sameType) => Api.lua_type(L, index) switch
    {
        Api.Table => Fit.Wide,
        <= Api.Nil => Fit.Near,
        _ => sameType ? Fit.Exact : Fit.No,
    };
}

readonly struct ArrayCodec<T> : ICodec<T[]?>
{
    public static bool TryTo(nint L, int index, out T[]? value)
    {
        int type = Api.lua_type(L, index);
        value = type == Api.Table ? new T[Api.lua_rawlen(L, index)] : Objects.At(L, index) as T[];
        return type == Api.Table ? Tables.Fill(L, Tables.Absolute(L, index), value.AsSpan()) : value is not null || type <= Api.Nil;
    }

    public static void Push(nint L, T[]? value) => Objects.Push(L, value);

    public static int FitOf(nint L, int index) => Tables.FitOf(L, index, Objects.At(L, index) is T[]);
}

/// <summary>A span takes what an array takes and sees the array itself; a span that is returned arrives as a copy.</summary>
readonly struct SpanCodec<T> : ICodec<Span<T>>
{
    public static bool TryTo(nint L, int index, out Span<T> value)
    {
        bool fits = ArrayCodec<T>.TryTo(L, index, out T[]? array);
        value = array;
        return fits;
    }

    public static void Push(nint L, Span<T> value) => Objects.Push(L, value.ToArray());

    public static int FitOf(nint L, int index) => ArrayCodec<T>.FitOf(L, index) + Fit.Near; // a sister method with an array is as good
}

readonly struct ReadOnlySpanCodec<T> : ICodec<ReadOnlySpan<T>>
{
    public static bool TryTo(nint L, int index, out ReadOnlySpan<T> value)
    {
        bool fits = ArrayCodec<T>.TryTo(L, index, out T[]? array);
        value = array;
        return fits;
    }

    public static void Push(nint L, ReadOnlySpan<T> value) => Objects.Push(L, value.ToArray());

    public static int FitOf(nint L, int index) => ArrayCodec<T>.FitOf(L, index) + Fit.Near;
}

/// <summary>List and the interfaces that List implements.</summary>
readonly struct ListCodec<TList, T> : ICodec<TList?> where TList : class
{
    public static bool TryTo(nint L, int index, out TList? value)
    {
        int type = Api.lua_type(L, index);
        if (type != Api.Table)
        {
            value = Objects.At(L, index) as TList;
            return value is not null || type <= Api.Nil;
        }
        List<T> list = [];
        CollectionsMarshal.SetCount(list, (int)Api.lua_rawlen(L, index));
        value = (TList)(object)list;
        return Tables.Fill(L, Tables.Absolute(L, index), CollectionsMarshal.AsSpan(list));
    }

    public static void Push(nint L, TList? value) => AnyCodec.Push(L, value);

    public static int FitOf(nint L, int index) => Tables.FitOf(L, index, Objects.At(L, index) is TList);
}

/// <summary>Dictionary and the interfaces that Dictionary implements.</summary>
readonly struct MapCodec<TMap, TKey, TValue> : ICodec<TMap?> where TMap : class where TKey : notnull
{
    public static bool TryTo(nint L, int index, out TMap? value)
    {
        int type = Api.lua_type(L, index);
        if (type != Api.Table)
        {
            value = Objects.At(L, index) as TMap;
            return value is not null || type <= Api.Nil;
        }
        Dictionary<TKey, TValue> map = [];
        value = (TMap)(object)map;
        return Tables.Fill(L, Tables.Absolute(L, index), map);
    }

    public static void Push(nint L, TMap? value) => AnyCodec.Push(L, value);

    public static int FitOf(nint L, int index) => Tables.FitOf(L, index, Objects.At(L, index) is TMap);
}
