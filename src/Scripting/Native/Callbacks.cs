using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Scripting.Values;

namespace Scripting.Native;

/// <summary>Managed code that works on Lua's stack: arguments from index 1 on, results on top, their number returned.</summary>
delegate int Thunk(nint L);

/// <summary>The thunks of one environment by number; they live as long as it does.</summary>
sealed class Thunks
{
    Thunk[] items = new Thunk[1024];
    int count;

    public Thunk this[int number] => items[number];

    public int Add(Thunk thunk)
    {
        if (count == items.Length) Array.Resize(ref items, count * 2);
        items[count] = thunk;
        return count++;
    }
}

/// <summary>
/// The C functions that Lua sees. There are only four; which managed code a call means stands in upvalues, as the number
/// of a <see cref="Thunk"/>. Calls into Lua's API stay outside of the try blocks, where they are fast.
/// </summary>
[StackTraceHidden]
static unsafe class Callbacks
{
    public static void PushNumber(nint L, Thunk thunk) => Api.lua_pushinteger(L, Lua.Of(L).Thunks.Add(thunk));

    /// <summary>Pushes a Lua function that runs the thunk.</summary>
    public static void PushFunction(nint L, Thunk thunk)
    {
        PushNumber(L, thunk);
        Api.lua_pushcclosure(L, &Call, 1);
    }

    /// <summary>
    /// Pushes an <c>__index</c> or <c>__newindex</c> function. The table on top, which it takes over, has the members by name:
    /// a function is the value itself, a number is a thunk that reads or writes. <paramref name="missing"/> runs for all else.
    /// </summary>
    public static void PushIndexer(nint L, Thunk missing)
    {
        PushNumber(L, missing);
        Api.lua_pushcclosure(L, &Index, 2);
    }

    public static void PushCollector(nint L) => Api.PushPlainFunction(L, &Collect);

    /// <summary>Pushes the message handler that every protected call has below its function.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void PushTracer(nint L) => Api.PushPlainFunction(L, &Trace);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Call(nint L)
    {
        Lua lua = Lua.Of(L);
        nint caller = lua.State;
        lua.State = L;
        Thunk thunk = lua.Thunks[(int)Api.lua_tointegerx(L, Api.Upvalue1, null)];
        int results;
        try { results = thunk(L); }
        catch (Exception e) { results = Errors.Raise(L, e); }
        lua.State = caller; // the coroutine may be dead before managed code runs again
        return results;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Index(nint L)
    {
        Api.lua_pushvalue(L, 2);
        int kind = Api.lua_rawget(L, Api.Upvalue1);
        if (kind == Api.Function) return 1;
        Lua lua = Lua.Of(L);
        nint caller = lua.State;
        lua.State = L;
        Thunk thunk = lua.Thunks[(int)Api.lua_tointegerx(L, kind == Api.Number ? -1 : Api.Upvalue2, null)];
        int results;
        try { results = thunk(L); }
        catch (Exception e) { results = Errors.Raise(L, e); }
        lua.State = caller; // the coroutine may be dead before managed code runs again
        return results;
    }

    /// <summary>Runs where an error happened, before the stack unwinds. The error itself goes on unchanged.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Trace(nint L)
    {
        Api.luaL_traceback(L, L, null, 1);
        Errors.Trace(Lua.Of(L), Text.At(L, -1));
        Api.Pop(L);
        return 1;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Collect(nint L)
    {
        Objects.Collect(L);
        return 0;
    }
}
