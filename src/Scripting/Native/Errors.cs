using System.Diagnostics;
using Scripting.Values;

namespace Scripting.Native;

/// <summary>
/// Errors between Lua and managed code. Lua raises an error by longjmp, which must never leave a managed frame: it would
/// skip <c>finally</c> blocks and bring the process down at the next garbage collection. So every call into Lua runs
/// protected, and a callback that fails returns normally and leaves a value behind that Lua has to close: Lua closes it
/// when the managed frames are gone, and the value's <c>__close</c> raises the error. A call that succeeds pays nothing.
/// </summary>
[StackTraceHidden]
static class Errors
{
    /// <summary>Ends a callback that failed: its caller returns the result and touches the stack no more.</summary>
    public static int Raise(nint L, Exception exception)
    {
        Lua lua = Lua.Of(L);
        Api.lua_settop(L, 0); // the callback may have failed with its stack full
        Api.lua_createtable(L, 1, 0);
        Api.luaL_where(L, 1);
        object? value = exception switch
        {
            LuaException passing => passing.Value,
            MisuseException => Text.At(L, -1) + exception.Message,
            _ => $"{Text.At(L, -1)}{exception.Message} ({exception.GetType().Name})\n{exception.StackTrace}",
        };
        Api.Pop(L);
        if (value is LuaHandle handle && !handle.BelongsTo(lua)) value = exception.Message;
        AnyCodec.Push(L, value);
        lua.LastRaised = exception is MisuseException ? default : (value, exception);
        Api.lua_rawseti(L, -2, 1);
        Api.lua_rawgeti(L, Api.Registry, lua.Helpers.Raiser);
        Api.lua_setmetatable(L, -2);
        Api.lua_toclose(L, -1);
        return 0;
    }

    /// <summary>
    /// Keeps Lua's stack at an error. Where managed code failed, it begins with the two functions that raised the error for it.
    /// Any other error is the script's own, even with the text of one that passed through here before and was caught.
    /// </summary>
    public static void Trace(Lua lua, string stack)
    {
        const string Title = "stack traceback:", Raiser = $"{Title}\n\t[C]: in function 'error'\n\tbridge:";
        bool isManaged = stack.StartsWith(Raiser, StringComparison.Ordinal);
        lua.LastStack = isManaged ? Title + stack[stack.IndexOf('\n', Raiser.Length)..] : stack;
        if (!isManaged && lua.LastRaised.Exception is LuaException) lua.LastRaised = default;
    }

    /// <summary>Makes an exception of what a protected call left on top of the stack, and pops it.</summary>
    public static LuaException Take(nint L)
    {
        Lua lua = Lua.Of(L);
        object? value = AnyCodec.At(L, Api.lua_gettop(L));
        string stack = lua.LastStack;
        (object? raised, Exception? inner) = lua.LastRaised;
        lua.LastStack = "";
        lua.LastRaised = default;
        if (!Equals(raised, value)) inner = null;
        string? text = value as string ?? (value is LuaTable ? TextOf(lua, L) : null);
        Api.Pop(L);
        if (text?.EndsWith("C stack overflow", StringComparison.Ordinal) == true) // Lua has room for 200 calls that lie in one another
            inner ??= new InsufficientExecutionStackException(text);
        string message = text is null ? $"the script raised {value ?? "nil"}" : inner is null ? text : text.Split('\n', 2)[0];
        return new(message, value, stack, inner);
    }

    /// <summary>What the table on top says of itself by <c>__tostring</c>; null when it says nothing, or fails at it.</summary>
    static string? TextOf(Lua lua, nint L)
    {
        Api.lua_rawgeti(L, Api.Registry, lua.Helpers.TextOf);
        Api.lua_pushvalue(L, -2);
        string? text = Api.lua_pcallk(L, 1, 1, 0, 0, 0) == 0 && Api.lua_type(L, -1) == Api.String ? Text.At(L, -1) : null;
        Api.Pop(L);
        return text;
    }
}
