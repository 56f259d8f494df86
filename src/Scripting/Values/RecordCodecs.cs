using System.Runtime.CompilerServices;
using Scripting.Native;

namespace Scripting.Values;

/// <summary>The tags of all record types: odd numbers from 3 on.</summary>
static unsafe class Records
{
    public const int HeaderSize = 8; // the tag and padding; the bytes of the struct follow

    static readonly Lock gate = new();
    static (Type Type, Func<nint, object> Box)[] types = [(typeof(object), _ => null!)];

    public static int Register<T>() where T : unmanaged
    {
        lock (gate)
        {
            types = [.. types, (typeof(T), data => *(T*)data)];
            return types.Length * 2 - 1;
        }
    }

    public static Type TypeOf(int tag) => types[tag >> 1].Type;

    public static object Box(int* data) => types[data[0] >> 1].Box((nint)data + HeaderSize);

    /// <summary>The error of a member that got no receiver.</summary>
    public static MisuseException Refuse(nint L, int index, Type type, string member = "this member") =>
        new($"{member} needs a {type.Name} before it, got {Text.KindAt(L, index)}: methods are called with a colon");

    /// <summary>Whether the struct holds no references, so that its bytes can lie in Lua's memory.</summary>
    public static bool IsPlain(Type type) =>
        !(bool)typeof(RuntimeHelpers).GetMethod(nameof(RuntimeHelpers.IsReferenceOrContainsReferences))!
            .MakeGenericMethod(type).Invoke(null, null)!;
}

/// <summary>Structs without references (vectors, colours) are copied into a userdata and back, without an allocation.</summary>
readonly unsafe struct RecordCodec<T> : ICodec<T>, INeverThrows where T : unmanaged
{
    static readonly int tag = Records.Register<T>();

    public static bool TryTo(nint L, int index, out T value)
    {
        int* data = (int*)Api.lua_touserdata(L, index);
        bool fits = data != null && data[0] == tag;
        value = fits ? *(T*)(data + 2) : default;
        return fits;
    }

    /// <summary>The record where it lies, so that a member can change it. Lua never moves it.</summary>
    public static ref T At(nint L, int index)
    {
        int* data = (int*)Api.lua_touserdata(L, index);
        if (data == null || data[0] != tag) throw Records.Refuse(L, index, typeof(T));
        return ref *(T*)(data + 2);
    }

    public static void Push(nint L, T value)
    {
        int metatable = Lua.Of(L).TypeTables.RecordMetatable(L, tag);
        int* data = (int*)Api.lua_newuserdatauv(L, (nuint)(Records.HeaderSize + sizeof(T)), 0);
        data[0] = tag;
        *(T*)(data + 2) = value;
        Api.lua_rawgeti(L, Api.Registry, metatable);
        Api.lua_setmetatable(L, -2);
    }

    public static int FitOf(nint L, int index)
    {
        int* data = (int*)Api.lua_touserdata(L, index);
        return data != null && data[0] == tag ? Fit.Exact : Fit.No;
    }
}

/// <summary>Structs that hold references are copied too, but live boxed on the managed side.</summary>
readonly struct BoxCodec<T> : ICodec<T>, INeverThrows where T : struct
{
    public static bool TryTo(nint L, int index, out T value)
    {
        object? box = Objects.At(L, index);
        value = box is T inner ? inner : default;
        return box is T;
    }

    public static ref T At(nint L, int index)
    {
        object? box = Objects.At(L, index);
        if (box is not T) throw Records.Refuse(L, index, typeof(T));
        return ref Unsafe.Unbox<T>(box);
    }

    public static void Push(nint L, T value) => Objects.PushBox(L, value);

    public static int FitOf(nint L, int index) => Objects.At(L, index) is T ? Fit.Exact : Fit.No;
}
