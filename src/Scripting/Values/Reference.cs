using System.Collections.Concurrent;
using Scripting.Functions;
using Scripting.Native;

namespace Scripting.Values;

/// <summary>
/// A Lua function or table that managed code holds. Everything made of the same Lua value (handles, delegates, interface
/// adapters) shares one reference, which remembers the delegates and adapters by type: so a listener that is given a
/// second time is the same object, and can be removed.
/// </summary>
sealed class Reference(Lua lua, nint pointer, int key)
{
    public readonly Lua Lua = lua;
    public readonly nint Pointer = pointer; // identifies the value as long as the registry holds it
    public int Key = key; // in Lua's registry; 0 once released
    public readonly WeakReference<Reference> Weak = new(null!);

    object[] views = [];
    bool escaped; // a view is in other hands, which may use it after the last handle has gone
    int handles;

    /// <summary>This function as a delegate of the type: always the same one.</summary>
    public Delegate AsDelegate(Type type)
    {
        escaped = true;
        return Caller(type);
    }

    /// <summary>Like <see cref="AsDelegate"/>, for a call that a handle makes at once.</summary>
    public Delegate Caller(Type type)
    {
        foreach (object view in views)
            if (view.GetType() == type) return (Delegate)view;
        return (Delegate)Add(type);
    }

    /// <summary>This table as an implementation of the interface: always the same one.</summary>
    public T AsInterface<T>() where T : class
    {
        escaped = true;
        foreach (object view in views)
            if (view is T found) return found;
        return (T)Add(typeof(T));
    }

    object Add(Type type)
    {
        using Lua.Scope _ = Lua.Lock();
        using EnvironmentLock.Solitude alone = Lua.Gate.StayAlone();
        if (views.FirstOrDefault(type.IsInstanceOfType) is { } found) return found; // another thread was faster
        object view = type.IsInterface ? LuaAdapter.Make(type, this) : FunctionDelegates.Bind(type, this);
        views = [.. views, view];
        return view;
    }

    public Reference AddHandle()
    {
        handles++;
        return this;
    }

    /// <summary>The last handle frees the value at once, unless delegates or adapters may still use it.</summary>
    public void ReleaseHandle()
    {
        if (--handles == 0 && !escaped) Lua.References.Free(this);
    }

    public void Push(nint L)
    {
        if (Lua.Of(L) != Lua) throw new InvalidOperationException("a value of one Lua environment was passed to another");
        Api.lua_rawgeti(L, Api.Registry, Key);
    }

    ~Reference() => Lua.References.Drop(this);
}

/// <summary>All references of one environment. The garbage collector's thread only queues what it drops.</summary>
sealed class References(Lua lua)
{
    readonly Dictionary<nint, WeakReference<Reference>> live = [];
    readonly ConcurrentQueue<Reference> dropped = new();

    public int Count => live.Count;

    public Reference At(nint L, int index)
    {
        nint pointer = Api.lua_topointer(L, index);
        if (live.TryGetValue(pointer, out WeakReference<Reference>? weak) && weak.TryGetTarget(out Reference? known)) return known;
        Api.lua_pushvalue(L, index);
        Reference reference = new(lua, pointer, Api.luaL_ref(L, Api.Registry));
        reference.Weak.SetTarget(reference);
        live[pointer] = reference.Weak;
        return reference;
    }

    public void Drop(Reference reference) => dropped.Enqueue(reference);

    public void FreeDropped()
    {
        while (dropped.TryDequeue(out Reference? reference)) Free(reference);
    }

    public void Free(Reference reference)
    {
        if (reference.Key == 0) return;
        if (live.TryGetValue(reference.Pointer, out WeakReference<Reference>? weak) && weak == reference.Weak)
            live.Remove(reference.Pointer);
        Api.luaL_unref(lua.State, Api.Registry, reference.Key);
        reference.Key = 0;
        GC.SuppressFinalize(reference);
    }

    /// <summary>The environment closes: whoever still holds a reference is told so when he uses it.</summary>
    public void Clear()
    {
        foreach (WeakReference<Reference> weak in live.Values)
            if (weak.TryGetTarget(out Reference? reference)) reference.Key = 0;
        live.Clear();
        dropped.Clear();
    }
}
