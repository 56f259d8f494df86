using Scripting.Native;
using Scripting.Values;

namespace Scripting;

/// <summary>A Lua table in managed hands. Reads and writes respect metatables; a missing or unfitting entry reads as the default.</summary>
public sealed class LuaTable : LuaHandle
{
    internal LuaTable(Reference reference) : base(reference) { }

    /// <summary>What <c>#table</c> gives.</summary>
    public int Length
    {
        get
        {
            using Lua.Scope _ = Lua.Enter(out nint L);
            Lua.PushHelper(L, Lua.Helpers.Length);
            Reference.Push(L);
            Lua.Call(L, 1, 1);
            IntegerCodec<int>.TryTo(L, -1, out int length);
            return length;
        }
    }

    public T? Get<T>(string key) => Get<string, T>(key);

    /// <summary>Positions count from 1, as in Lua.</summary>
    public T? Get<T>(int position) => Get<int, T>(position);

    public T? Get<TKey, T>(TKey key)
    {
        using Lua.Scope _ = Lua.Enter(out nint L);
        Reference.Push(L);
        Value<TKey>.Push(L, key);
        int top = Api.lua_gettop(L);
        Tables.Get(L, top - 1);
        Value<T>.TryTo(L, top, out T? value);
        return value;
    }

    public void Set<T>(string key, T value) => Set<string, T>(key, value);
    public void Set<T>(int position, T value) => Set<int, T>(position, value);

    public void Set<TKey, T>(TKey key, T value)
    {
        using Lua.Scope _ = Lua.Enter(out nint L);
        Reference.Push(L);
        Value<TKey>.Push(L, key);
        Value<T>.Push(L, value);
        Tables.Set(L, Api.lua_gettop(L) - 2);
    }

    /// <summary>An entry of nested tables: "a.b.c". A table missing on the way reads as the default.</summary>
    public T? GetPath<T>(string path)
    {
        int dot = path.IndexOf('.');
        if (dot < 0) return Get<T>(path);
        using LuaTable? inner = Get<LuaTable>(path[..dot]);
        return inner is null ? default : inner.GetPath<T>(path[(dot + 1)..]);
    }

    /// <summary>Tables that are missing on the way are made.</summary>
    public void SetPath<T>(string path, T value)
    {
        int dot = path.IndexOf('.');
        if (dot < 0)
        {
            Set(path, value);
            return;
        }
        string first = path[..dot];
        using LuaTable inner = Get<LuaTable>(first) ?? Lua.NewTable();
        Set(first, inner);
        inner.SetPath(path[(dot + 1)..], value);
    }
}
