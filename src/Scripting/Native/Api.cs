using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

[assembly: DisableRuntimeMarshalling] // plain imports and callbacks, without marshalling stubs

namespace Scripting.Native;

/// <summary>
/// The Lua 5.4 C API, declared straight on the native library. Two rules hold for all who call it:
/// whatever can run Lua code goes through <see cref="lua_pcallk"/>, and nothing may raise an error while managed frames
/// are on the stack (see <see cref="Errors"/>).
/// </summary>
static unsafe class Api
{
    const string Lib = "lua54";

    public const int Registry = -1001000;
    public const int Upvalue1 = Registry - 1, Upvalue2 = Registry - 2;
    public const int GlobalsKey = 2; // of the table of globals in the registry
    public const int MultipleResults = -1;

    // What lua_type answers.
    public const int None = -1, Nil = 0, Boolean = 1, LightUserData = 2, Number = 3, String = 4, Table = 5, Function = 6, UserData = 7;

    // These never allocate Lua memory, run Lua code or raise, so they may skip the runtime's GC transition: 1 ns a call, not 5.
    // Whatever allocates can run a step of Lua's collector, and so a __gc written in C#: it must NOT be in this group.
    [DllImport(Lib), SuppressGCTransition] public static extern int lua_checkstack(nint L, int slots); // may allocate, but never collects
    [DllImport(Lib), SuppressGCTransition] public static extern int lua_gettop(nint L);
    [DllImport(Lib), SuppressGCTransition] public static extern void lua_settop(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern void lua_pushvalue(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern void lua_copy(nint L, int from, int to);
    [DllImport(Lib), SuppressGCTransition] public static extern void lua_rotate(nint L, int index, int n);
    [DllImport(Lib), SuppressGCTransition] public static extern int lua_type(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern int lua_isinteger(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern int lua_toboolean(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern long lua_tointegerx(nint L, int index, int* ok);
    [DllImport(Lib), SuppressGCTransition] public static extern double lua_tonumberx(nint L, int index, int* ok);
    [DllImport(Lib), SuppressGCTransition] public static extern nint lua_touserdata(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern nint lua_topointer(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern ulong lua_rawlen(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern int lua_rawget(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern int lua_rawgeti(nint L, int index, long n);
    [DllImport(Lib), SuppressGCTransition] public static extern int lua_getmetatable(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern int lua_setmetatable(nint L, int index);
    [DllImport(Lib), SuppressGCTransition] public static extern void lua_pushnil(nint L);
    [DllImport(Lib), SuppressGCTransition] public static extern void lua_pushboolean(nint L, int value);
    [DllImport(Lib), SuppressGCTransition] public static extern void lua_pushinteger(nint L, long value);
    [DllImport(Lib), SuppressGCTransition] public static extern void lua_pushnumber(nint L, double value);
    [DllImport(Lib), SuppressGCTransition] public static extern void lua_toclose(nint L, int index);

    /// <summary>For values of type String only: a number would be converted in place, which allocates.</summary>
    [DllImport(Lib, EntryPoint = "lua_tolstring"), SuppressGCTransition]
    public static extern byte* StringBytes(nint L, int index, nuint* size);

    /// <summary>Without upvalues a function needs no memory.</summary>
    [DllImport(Lib, EntryPoint = "lua_pushcclosure"), SuppressGCTransition]
    public static extern void PushPlainFunction(nint L, delegate* unmanaged[Cdecl]<nint, int> function, int upvalues = 0);

    [DllImport(Lib)] public static extern nint luaL_newstate();
    [DllImport(Lib)] public static extern nint lua_newthread(nint L);
    [DllImport(Lib)] public static extern void luaL_openlibs(nint L);
    [DllImport(Lib)] public static extern void lua_close(nint L);
    [DllImport(Lib)] public static extern int luaL_loadbufferx(nint L, byte* code, nuint size, byte* name, byte* mode);
    [DllImport(Lib)] public static extern int lua_pcallk(nint L, int arguments, int results, int handler, nint context, nint continuation);
    [DllImport(Lib)] public static extern int luaL_ref(nint L, int table);
    [DllImport(Lib)] public static extern void luaL_unref(nint L, int table, int reference);
    [DllImport(Lib)] public static extern void luaL_where(nint L, int level);
    [DllImport(Lib)] public static extern byte* lua_tolstring(nint L, int index, nuint* size);
    [DllImport(Lib)] public static extern byte* lua_pushlstring(nint L, byte* text, nuint size);
    [DllImport(Lib)] public static extern void luaL_traceback(nint L, nint of, byte* message, int level);
    [DllImport(Lib)] public static extern void lua_pushcclosure(nint L, delegate* unmanaged[Cdecl]<nint, int> function, int upvalues);
    [DllImport(Lib)] public static extern void lua_createtable(nint L, int array, int hash);
    [DllImport(Lib)] public static extern nint lua_newuserdatauv(nint L, nuint size, int userValues);
    [DllImport(Lib)] public static extern void lua_rawset(nint L, int index);
    [DllImport(Lib)] public static extern void lua_rawseti(nint L, int index, long n);
    [DllImport(Lib)] public static extern byte* lua_setupvalue(nint L, int function, int n);

    /// <summary>Eight bytes of our own that lie before every lua_State; a new coroutine copies those of the main one.</summary>
    public static nint* ExtraSpace(nint L) => (nint*)L - 1;

    public static void Pop(nint L, int n = 1) => lua_settop(L, -n - 1);

    /// <summary>Moves the top value below those from <paramref name="index"/> on.</summary>
    public static void Insert(nint L, int index) => lua_rotate(L, index, 1);
}
