using Scripting.Native;
using Scripting.Values;

namespace Scripting;

/// <summary>
/// A Lua function in managed hands. <c>Invoke</c> calls it with typed arguments and forgets the results; for a typed result
/// take it as a delegate once (<c>function.As&lt;Func&lt;int, string&gt;&gt;()</c>) and call that. Neither allocates.
/// </summary>
public sealed class LuaFunction : LuaHandle
{
    internal LuaFunction(Reference reference) : base(reference) { }

    public void Invoke() => Typed<Action>()();
    public void Invoke<T1>(T1 a) => Typed<Action<T1>>()(a);
    public void Invoke<T1, T2>(T1 a, T2 b) => Typed<Action<T1, T2>>()(a, b);
    public void Invoke<T1, T2, T3>(T1 a, T2 b, T3 c) => Typed<Action<T1, T2, T3>>()(a, b, c);
    public void Invoke<T1, T2, T3, T4>(T1 a, T2 b, T3 c, T4 d) => Typed<Action<T1, T2, T3, T4>>()(a, b, c, d);

    /// <summary>Calls with any arguments and gives all results.</summary>
    public object?[] Call(params ReadOnlySpan<object?> arguments)
    {
        using Lua.Scope _ = Lua.Enter(out nint L);
        if (Api.lua_checkstack(L, arguments.Length + 8) == 0) throw new ArgumentException("too many arguments for a Lua function");
        Lua.PushHelper(L, Reference.Key);
        foreach (object? argument in arguments) AnyCodec.Push(L, argument);
        return Lua.CallForAll(L, arguments.Length);
    }

    T Typed<T>() where T : Delegate => (T)Reference.Caller(typeof(T));
}
