using Scripting.Native;
using Scripting.Values;

namespace Scripting;

/// <summary>
/// The stack of the coroutine that called a raw function (<see cref="Lua.SetFunction"/>), for code that builds tables at
/// full speed. Positions count from 1 at the first argument, or back from -1 at the top. It ends with the call, and rests while the call
/// waits for a script, which may have got hold of it.
/// </summary>
public sealed class LuaStack
{
    readonly nint state;
    readonly Lua lua;
    readonly int thread = Environment.CurrentManagedThreadId, depth;
    bool ended;

    LuaStack(nint state)
    {
        this.state = state;
        lua = Lua.Of(state);
        depth = lua.Depth;
    }

    internal static int Call(nint state, Func<LuaStack, int> function)
    {
        LuaStack stack = new(state);
        try
        {
            int results = function(stack);
            return results >= 0 && results <= stack.Top ? results : throw new InvalidOperationException($"there are no {results} results");
        }
        finally { stack.ended = true; }
    }

    nint Running => !ended && Environment.CurrentManagedThreadId == thread && lua.Depth == depth
        ? state
        : throw new InvalidOperationException("this stack belongs to a call that isn't the running one");

    /// <summary>How many values lie on the stack; writing it drops values or adds nils.</summary>
    public int Top
    {
        get => Api.lua_gettop(Running);
        set
        {
            nint L = Running;
            int top = Api.lua_gettop(L), wanted = value < 0 ? top + value + 1 : value;
            if (wanted < 0) throw OutOfRange(value);
            if (wanted > top) Reserve(L, wanted - top);
            Api.lua_settop(L, wanted);
        }
    }

    public void Pop(int count = 1)
    {
        nint L = Running;
        if (count < 0 || count > Api.lua_gettop(L)) throw OutOfRange(count);
        Api.Pop(L, count);
    }

    public bool IsNil(int index) => TypeAt(index) <= Api.Nil;
    public bool IsTable(int index) => TypeAt(index) == Api.Table;

    int TypeAt(int index)
    {
        nint L = Running;
        return Api.lua_type(L, Position(L, index));
    }

    /// <summary>The value at the index, or the default when it is no T.</summary>
    public T? To<T>(int index)
    {
        nint L = Running;
        Value<T>.TryTo(L, Position(L, index), out T? value);
        return value;
    }

    public void Push<T>(T value)
    {
        nint L = Running;
        Reserve(L);
        Value<T>.Push(L, value);
    }

    /// <summary>A new table on top, with room for so many entries.</summary>
    public void NewTable(int positions = 0, int keys = 0)
    {
        const int most = 1 << 20; // it grows by itself
        nint L = Running;
        Reserve(L);
        Api.lua_createtable(L, Math.Clamp(positions, 0, most), Math.Clamp(keys, 0, most));
    }

    /// <summary>Replaces the key on top by the table's entry.</summary>
    public void GetTable(int table)
    {
        nint L = Running;
        Tables.Get(L, Position(L, table, below: 1));
    }

    /// <summary>Takes a key and a value from the top and stores them in the table.</summary>
    public void SetTable(int table)
    {
        nint L = Running;
        Tables.Set(L, Position(L, table, below: 2));
    }

    /// <summary>
    /// The index counted from the first argument. So many values have to lie above it; without any, the index itself may be above the top.
    /// </summary>
    static int Position(nint L, int index, int below = 0)
    {
        int top = Api.lua_gettop(L), position = index < 0 ? top + index + 1 : index;
        return position > 0 && (below == 0 || position <= top - below) ? position : throw OutOfRange(index);
    }

    static void Reserve(nint L, int slots = 8)
    {
        if (Api.lua_checkstack(L, slots) == 0) throw new InvalidOperationException("Lua's stack is full");
    }

    static ArgumentOutOfRangeException OutOfRange(int index) => new(null, $"{index} is beyond the values on Lua's stack");
}
