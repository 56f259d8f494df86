namespace Scripting;

/// <summary>
/// An error that Lua code raised into managed code. <see cref="StackTrace"/> leads from the place of the error out through
/// all calls between Lua and C#. When the error came from managed code that Lua had called,
/// <see cref="Exception.InnerException"/> is what was thrown there.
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

    public override string? StackTrace =>
        $"{(InnerException?.StackTrace is { } inner ? inner + "\n" : "")}{LuaStack}\n{base.StackTrace}";

    public override string ToString() => $"{GetType()}: {Message}\n{StackTrace}";
}

/// <summary>A script used the bridge wrongly. Its author needs the place and the reason, not the managed stack.</summary>
sealed class MisuseException(string message) : Exception(message);
