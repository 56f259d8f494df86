/*
 * Sets the globals of one Lua environment in Add. Their thunks read arguments from the Lua stack
 * by index, push one result and return 1, the count of results. For array and list, Make closes
 * MakeArray or MakeList over the type at index 1, and these read index 2.
 */
using Scripting.Native;
using Scripting.Values;

namespace Scripting.Types;

/// <summary>
/// The globals through which scripts reach managed code:
/// <c>native</c>, the root of the namespaces; <c>IsNull(x)</c>, true for nil and for an object that was destroyed after the
/// script got it; <c>array(type, length or table)</c> and <c>list(type, table or nothing)</c>.
/// </summary>
static class GlobalFunctions
{
    public static void Add(Lua lua)
    {
        using (lua.Enter(out nint L))
        {
            lua.TypeTables.PushNamespace(L, "");
            using LuaTable native = new(lua.References.At(L, -1));
            lua.Set("native", native);
        }
        Set("IsNull", IsNull);
        Set("array", state => Make(state, "array", nameof(MakeArray)));
        Set("list", state => Make(state, "list", nameof(MakeList)));

        void Set(string name, Thunk thunk)
        {
            using LuaFunction function = lua.NewFunction(thunk);
            lua.Set(name, function);
        }
    }

    static int IsNull(nint L)
    {
        object? value = Objects.At(L, 1);
        // A missing argument has a type below nil, so IsNull() is true like IsNull(nil), while
        // IsNull(5) is false. Without an IsDestroyed callback no object counts as gone.
        bool gone = value is null ? Api.lua_type(L, 1) <= Api.Nil : Lua.Of(L).IsDestroyed?.Invoke(value) == true;
        Api.lua_pushboolean(L, gone ? 1 : 0);
        return 1;
    }

    static int Make(nint L, string name, string maker)
    {
        return typeof(GlobalFunctions).GetMethod(maker, System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Static)!
            .MakeGenericMethod(TypeCodec.Expect(L, 1, name)).CreateDelegate<Thunk>()(L);
    }

    static int MakeArray<T>(nint L)
    {
        T[]? array = null;
        // The type test keeps out text such as "3". A number that doesn't convert to int isn't a
        // table either, so it ends in the exception.
        if (Api.lua_type(L, 2) == Api.Number && IntegerCodec<int>.TryTo(L, 2, out int length)) array = new T[length];
        else if (Api.lua_type(L, 2) != Api.Table || !ArrayCodec<T>.TryTo(L, 2, out array))
            throw new MisuseException($"array({typeof(T).Name}, ...) takes a length or a table of {typeof(T).Name}");
        Objects.Push(L, array);
        return 1;
    }

    static int MakeList<T>(nint L)
    {
        if (!ListCodec<List<T>, T>.TryTo(L, 2, out List<T>? list))
            throw new MisuseException($"list({typeof(T).Name}, ...) takes a table of {typeof(T).Name}");
        // A conversion that succeeds with null still gives the script an empty list.
        Objects.Push(L, list ?? []);
        return 1;
    }
}
