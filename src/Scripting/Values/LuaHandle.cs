using Scripting.Native;
using Scripting.Values;

namespace Scripting;

/// <summary>
/// Managed code's hold on a value that lives in Lua. Release it when it is no longer needed; a handle that is dropped
/// instead frees its value in a later <see cref="Lua.Tick"/>. Handles of the same Lua value are equal.
/// </summary>
public class LuaHandle : IDisposable, IEquatable<LuaHandle>
{
    readonly Reference reference;
    bool released;

    internal LuaHandle(Reference reference) => this.reference = reference.AddHandle();

    internal Reference Reference =>
        released ? throw new ObjectDisposedException(null, $"this {GetType().Name} has been released") : reference;

    internal bool BelongsTo(Lua lua) => !released && reference.Lua == lua;

    public Lua Lua => reference.Lua;

    /// <summary>Gives the value up. A released handle is never called: using it is an error.</summary>
    public void Release()
    {
        if (released) return;
        released = true;
        if (Lua.IsClosed) return;
        Lua.Gate.Enter();
        if (!Lua.IsClosed) reference.ReleaseHandle(); // another thread may have closed it just now
        Lua.Gate.Exit();
    }

    void IDisposable.Dispose() => Release();

    /// <summary>The value as managed code wants it: a function as a delegate, a table as an interface, a list or a map.</summary>
    public T As<T>()
    {
        using Lua.Scope _ = Lua.Enter(out nint L);
        Reference.Push(L);
        return Value<T>.TryTo(L, Api.lua_gettop(L), out T value)
            ? value
            : throw new InvalidCastException($"this Lua {Text.KindAt(L, -1)} is no {typeof(T)}");
    }

    public bool Equals(LuaHandle? other) => other is not null && reference == other.reference;
    public override bool Equals(object? other) => Equals(other as LuaHandle);
    public override int GetHashCode() => reference.GetHashCode();
}
