using Scripting.Native;
using Scripting.Values;

namespace Scripting;

/// <summary>
/// The stack of the coroutine that called a raw function (<see cref="Lua.SetFunction"/>), for code that builds tables at
/// full speed. Positions count from 1 at the first argument, or back from -1 at the top.
/// </summary>
public readonly struct LuaStack
{
    readonly nint L;

    internal LuaStack(nint state) => L = state;

    /// <summary>How many values lie on the stack; writing it drops values or adds nils.</summary>
    public int Top
    {
        get => Api.lua_gettop(L);
        set => Api.lua_settop(L, value);
    }

    public void Pop(int count = 1) => Api.Pop(L, count);
    public bool IsNil(int index) => Api.lua_type(L, index) <= Api.Nil;
    public bool IsTable(int index) => Api.lua_type(L, index) == Api.Table;

    /// <summary>The value at the index, or the default when it is no T.</summary>
    public T? To<T>(int index)
    {
        Value<T>.TryTo(L, index, out T? value);
        return value;
    }

    public void Push<T>(T value)
    {
        Reserve();
        Value<T>.Push(L, value);
    }

    public void NewTable(int positions = 0, int keys = 0)
    {
        Reserve();
        Api.lua_createtable(L, positions, keys);
    }

    /// <summary>Replaces the key on top by the table's entry.</summary>
    public void GetTable(int table)
    {
        table = Tables.Absolute(L, table);
        if (IsPlain(table))
        {
            Api.lua_rawget(L, table);
            return;
        }
        Access(table, Lua.Of(L).Helpers.Get, 1);
    }

    /// <summary>Takes a key and a value from the top and stores them in the table.</summary>
    public void SetTable(int table)
    {
        table = Tables.Absolute(L, table);
        if (IsPlain(table) && IsKey(-2))
        {
            Api.lua_rawset(L, table);
            return;
        }
        Access(table, Lua.Of(L).Helpers.Set, 2);
    }

    /// <summary>Nil and NaN are none, and raise an error: they take the protected way.</summary>
    unsafe bool IsKey(int index) => Api.lua_type(L, index) switch
    {
        Api.String => true,
        Api.Number => !double.IsNaN(Api.lua_tonumberx(L, index, null)),
        _ => false,
    };

    /// <summary>Tables without a metatable need no protected call.</summary>
    bool IsPlain(int table)
    {
        if (Api.lua_type(L, table) != Api.Table) return false;
        if (Api.lua_getmetatable(L, table) == 0) return true;
        Api.Pop(L);
        return false;
    }

    /// <summary>Calls a helper with the table and the operands on top.</summary>
    void Access(int table, int helper, int operands)
    {
        Reserve();
        Lua lua = Lua.Of(L);
        int first = Api.lua_gettop(L) - operands + 1;
        lua.PushHelper(L, helper);
        Api.lua_pushvalue(L, table);
        Api.lua_rotate(L, first, 3); // tracer, helper and table go below the operands
        lua.Call(L, operands + 1, operands == 1 ? 1 : 0);
        Api.lua_rotate(L, first, -1); // the tracer comes up
        Api.Pop(L);
    }

    void Reserve()
    {
        if (Api.lua_checkstack(L, 8) == 0) throw new InvalidOperationException("Lua's stack is full");
    }
}
