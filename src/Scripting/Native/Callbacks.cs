using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Scripting.Values;

namespace Scripting.Native;

/// <summary>Managed code that works on Lua's stack: arguments from index 1 on, results on top, their number returned.</summary>
delegate int Thunk(nint L);

/// <summary>
/// The C functions that Lua sees. There are only four; which managed code a call means stands in upvalues, as the number
/// of a <see cref="Thunk"/>. Calls into Lua's API stay outside of the try blocks, where they are fast.
/// </summary>
[StackTraceHidden]
static unsafe class Callbacks
{
    static readonly Lock gate = new();
    static Thunk[] thunks = new Thunk[1024];
    static int count;

    /// <summary>Gives a thunk its number; it keeps it for the life of the process.</summary>
    public static int Register(Thunk thunk)
    {
        lock (gate)
        {
            if (count == thunks.Length) Array.Resize(ref thunks, count * 2);
            thunks[count] = thunk;
            return count++;
        }
    }

    /// <summary>Pushes a Lua function that runs the thunk.</summary>
    public static void PushFunction(nint L, Thunk thunk) => PushFunction(L, Register(thunk));

    public static void PushFunction(nint L, int thunk)
    {
        Api.lua_pushinteger(L, thunk);
        Api.lua_pushcclosure(L, &Call, 1);
    }

    /// <summary>
    /// Pushes an <c>__index</c> or <c>__newindex</c> function. The table on top, which it takes over, has the members by name:
    /// a function is the value itself, a number is a thunk that reads or writes. <paramref name="missing"/> runs for all else.
    /// </summary>
    public static void PushIndexer(nint L, Thunk missing)
    {
        Api.lua_pushinteger(L, Register(missing));
        Api.lua_pushcclosure(L, &Index, 2);
    }

    public static void PushCollector(nint L) => Api.PushPlainFunction(L, &Collect);

    /// <summary>Pushes the message handler that every protected call has below its function.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void PushTracer(nint L) => Api.PushPlainFunction(L, &Trace);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Call(nint L)
    {
        Lua.Of(L).State = L;
        Thunk thunk = thunks[(int)Api.lua_tointegerx(L, Api.Upvalue1, null)];
        try { return thunk(L); }
        catch (Exception e) { return Errors.Raise(L, e); }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Index(nint L)
    {
        Lua.Of(L).State = L;
        Api.lua_pushvalue(L, 2);
        int kind = Api.lua_rawget(L, Api.Upvalue1);
        if (kind == Api.Function) return 1;
        Thunk thunk = thunks[(int)Api.lua_tointegerx(L, kind == Api.Number ? -1 : Api.Upvalue2, null)];
        try { return thunk(L); }
        catch (Exception e) { return Errors.Raise(L, e); }
    }

    /// <summary>Runs where an error happened, before the stack unwinds. The error itself goes on unchanged.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Trace(nint L)
    {
        Api.luaL_traceback(L, L, null, 1);
        Lua.Of(L).LastStack = Errors.WithoutRaiser(Text.At(L, -1));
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
