namespace Scripting;

/// <summary>
/// An error that Lua code raised into managed code. <see cref="StackTrace"/> shows Lua's stack first, then the managed one;
/// when the error began in managed code that Lua had called, <see cref="Exception.InnerException"/> is what was thrown there.
/// </summary>
public sealed class LuaException : Exception
{
    internal LuaException(string message, object? value, string luaStack, Exception? inner) : base(message, inner)
    {
        Value = value;
        LuaStack = luaStack;
    }

    /// <summary>What Lua code sees when it catches this error: a text, or whatever the script gave to <c>error</c>.</summary>
    public object? Value { get; }

    public string LuaStack { get; }

    public override string? StackTrace => $"{LuaStack}\n{base.StackTrace}";
}

/// <summary>A script used the bridge wrongly. Its author needs the place and the reason, not the managed stack.</summary>
sealed class MisuseException(string message) : Exception(message);
