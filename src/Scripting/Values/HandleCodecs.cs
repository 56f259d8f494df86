/*
 * Turns Lua functions, tables and other values that stay in Lua into managed handles or delegates,
 * and puts them back on the stack. Reading asks the environment's References for the Reference of
 * a stack position, then wraps it in a handle or has it make a delegate. The handle codecs share
 * HandleCodec.Push, while delegates go through Objects.Push, which returns a delegate made from a
 * Lua function as that function.
 */
using Scripting.Native;

namespace Scripting.Values;

readonly struct FunctionCodec : ICodec<LuaFunction?>
{
    public static bool TryTo(nint L, int index, out LuaFunction? value)
    {
        int type = Api.lua_type(L, index);
        // Each success makes a new LuaFunction, and its constructor adds a handle to the
        // Reference, so the receiver has one more handle to release.
        value = type == Api.Function ? new(Lua.Of(L).References.At(L, index)) : null;
        return value is not null || type <= Api.Nil;
    }

    public static void Push(nint L, LuaFunction? value) => HandleCodec.Push(L, value);

    public static int FitOf(nint L, int index) => Api.lua_type(L, index) switch
    {
        Api.Function => Fit.Near,
        <= Api.Nil => Fit.Near,
        _ => Fit.No,
    };
}

readonly struct TableCodec : ICodec<LuaTable?>
{
    public static bool TryTo(nint L, int index, out LuaTable? value)
    {
        int type = Api.lua_type(L, index);
        value = type == Api.Table ? new(Lua.Of(L).References.At(L, index)) : null;
        return value is not null || type <= Api.Nil;
    }

    public static void Push(nint L, LuaTable? value) => HandleCodec.Push(L, value);

    public static int FitOf(nint L, int index) => Api.lua_type(L, index) switch
    {
        Api.Table => Fit.Exact,
        <= Api.Nil => Fit.Near,
        _ => Fit.No,
    };
}

/// <summary>Whatever lives in Lua and has no managed form: functions, tables, coroutines, userdata of native libraries.</summary>
readonly struct HandleCodec : ICodec<LuaHandle?>
{
    public static bool TryTo(nint L, int index, out LuaHandle? value)
    {
        int type = Api.lua_type(L, index);
        // Type numbers above Function are full userdata and coroutines. Booleans, numbers, strings
        // and light userdata give null and are refused below.
        value = type switch
        {
            Api.Function => new LuaFunction(Lua.Of(L).References.At(L, index)),
            Api.Table => new LuaTable(Lua.Of(L).References.At(L, index)),
            > Api.Function => new LuaHandle(Lua.Of(L).References.At(L, index)),
            _ => null,
        };
        return value is not null || type <= Api.Nil;
    }

    public static void Push(nint L, LuaHandle? value)
    {
        // Reading Reference on a released handle throws ObjectDisposedException, so only null
        // becomes nil.
        if (value is null) Api.lua_pushnil(L);
        else value.Reference.Push(L);
    }

    /// <summary>
    /// A table scores 3 here but 0 in TableCodec, and a function 3 against 1 in FunctionCodec, so
    /// the more specific parameter is nearer.
    /// </summary>
    public static int FitOf(nint L, int index) => Api.lua_type(L, index) >= Api.Table ? Fit.Near * 3 : Fit.No;
}

/// <summary>
/// A Lua function given for a delegate: the same function and type always give the same delegate. A managed delegate of
/// another type serves too when its signature does.
/// </summary>
readonly struct DelegateCodec<T> : ICodec<T?> where T : Delegate
{
    public static bool TryTo(nint L, int index, out T? value)
    {
        int type = Api.lua_type(L, index);
        if (type == Api.Function)
        {
            value = (T)Lua.Of(L).References.At(L, index).AsDelegate(typeof(T));
            return true;
        }
        value = Objects.At(L, index) is Delegate known ? known as T ?? Convert(known) : null;
        return value is not null || type <= Api.Nil;
    }

    /// <summary>
    /// Binds a T to the Invoke method of the known delegate, so calling it runs that delegate's
    /// whole invocation list. Gives null when the signatures do not match. Each call makes a new
    /// delegate, even when FitOf only wants to know whether one is possible.
    /// </summary>
    static T? Convert(Delegate known) =>
        (T?)Delegate.CreateDelegate(typeof(T), known, known.GetType().GetMethod("Invoke")!, throwOnBindFailure: false);

    public static void Push(nint L, T? value) => Objects.Push(L, value);

    public static int FitOf(nint L, int index) => Api.lua_type(L, index) switch
    {
        Api.Function => Fit.Near,
        <= Api.Nil => Fit.Near,
        _ => Objects.At(L, index) switch { T => Fit.Exact, Delegate known when Convert(known) is not null => Fit.Near, _ => Fit.No },
    };
}
