using System.Runtime.CompilerServices;
using Scripting.Functions;
using Scripting.Native;

namespace Scripting.Values;

/// <summary>
/// The managed objects that Lua holds in one environment. In Lua an object is a userdata {tag, slot}, the slot being an
/// index into a table here; one object has one userdata at a time, so Lua's own comparison tells objects apart.
/// A record (a struct without references) lives in its userdata itself, as {tag, its bytes}: see <see cref="RecordCodec{T}"/>.
/// </summary>
sealed unsafe class Objects(Lua lua)
{
    /// <summary>Tags are odd: a userdata that is not ours starts with a pointer and so never matches.</summary>
    public const int Tag = 1;

    object?[] items = new object?[256];
    int last, seen;
    readonly Stack<int> free = new(256);
    readonly Dictionary<object, int> slots = new(ReferenceEqualityComparer.Instance);
    readonly int userdataBySlot = lua.Helpers.WeakTable;

    public int Count => last - free.Count;

    /// <summary>The object at the index; null when there is none.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static object? At(nint L, int index)
    {
        int* data = (int*)Api.lua_touserdata(L, index);
        return data != null && data[0] == Tag ? Lua.Of(L).Objects.items[data[1]] : null;
    }

    /// <summary>Like <see cref="At"/>, with records as boxed copies.</summary>
    public static object? AnyAt(nint L, int index)
    {
        int* data = (int*)Api.lua_touserdata(L, index);
        if (data == null || (data[0] & 1) == 0) return null;
        return data[0] == Tag ? Lua.Of(L).Objects.items[data[1]] : Records.Box(data);
    }

    public static void Push(nint L, object? value)
    {
        if (value is null) Api.lua_pushnil(L);
        else Lua.Of(L).Objects.PushObject(L, value);
    }

    void PushObject(nint L, object value)
    {
        if (lua.IsDestroyed is { } destroyed && destroyed(value))
        {
            Api.lua_pushnil(L);
            return;
        }
        if (slots.TryGetValue(value, out int slot))
        {
            Api.lua_rawgeti(L, Api.Registry, userdataBySlot);
            int type = Api.lua_rawgeti(L, -1, slot);
            Api.lua_copy(L, -1, -2);
            Api.Pop(L);
            if (type == Api.UserData) return;
            Api.Pop(L); // its userdata waits for __gc and has left the weak table: the object gets a new slot and userdata
        }
        else if (value is Delegate or LuaAdapter && PushOrigin(L, value)) return;
        slots[value] = PushNew(L, value);
    }

    /// <summary>A boxed struct is a value: every push gives Lua a userdata of its own, and the caller a fresh box.</summary>
    public static void PushBox(nint L, object box) => Lua.Of(L).Objects.PushNew(L, box);

    int PushNew(nint L, object value)
    {
        int metatable = lua.TypeTables.MetatableOf(L, value.GetType());
        if (!free.TryPop(out int slot)) slot = ++last;
        if (slot == items.Length) Array.Resize(ref items, slot * 2);
        items[slot] = value;
        int* data = (int*)Api.lua_newuserdatauv(L, 2 * sizeof(int), 0);
        data[0] = Tag;
        data[1] = slot;
        Api.lua_rawgeti(L, Api.Registry, metatable);
        Api.lua_setmetatable(L, -2);
        Api.lua_rawgeti(L, Api.Registry, userdataBySlot);
        Api.lua_pushvalue(L, -2);
        Api.lua_rawseti(L, -2, slot);
        Api.Pop(L);
        return slot;
    }

    /// <summary>Looks at a part of the objects each time: all of them, or a sixteenth where they are many.</summary>
    public void LetGoOfDestroyed()
    {
        if (lua.IsDestroyed is not { } destroyed || lua.Remains is not { } remains) return;
        for (int left = Math.Min(last, 1000 + last / 16); left > 0; left--)
        {
            seen = seen < last ? seen + 1 : 1;
            if (items[seen] is not { } value || !destroyed(value) || !slots.Remove(value, out int slot)) continue;
            items[slot] = remains(value); // has no entry in slots, and so is never looked at again
        }
    }

    /// <summary>What was made of a Lua value returns to Lua as that value.</summary>
    bool PushOrigin(nint L, object value)
    {
        Reference? origin = value switch
        {
            LuaAdapter adapter => adapter.Origin,
            Delegate { HasSingleTarget: true, Target: Reference reference } => reference,
            _ => null,
        };
        if (origin?.Lua != lua) return false;
        origin.Push(L);
        return true;
    }

    /// <summary>The __gc of every object's userdata.</summary>
    public static void Collect(nint L)
    {
        int* data = (int*)Api.lua_touserdata(L, 1);
        if (data == null || data[0] != Tag) return;
        Objects objects = Lua.Of(L).Objects;
        int slot = data[1];
        object value = objects.items[slot]!;
        if (objects.slots.TryGetValue(value, out int current) && current == slot) objects.slots.Remove(value);
        objects.items[slot] = null;
        objects.free.Push(slot);
        data[0] = 0; // a script's own __gc may still hold this userdata: it is no object from now on
    }
}
