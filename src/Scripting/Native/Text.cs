using System.Buffers;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Scripting.Native;

/// <summary>
/// Texts between Lua's bytes and C# strings, UTF-8 both ways. Short texts that came from Lua before are found again
/// without an allocation: scripts pass the same names and paths over and over.
/// </summary>
static unsafe class Text
{
    const int LongestKept = 256;

    sealed record Known(byte[] Bytes, string Text);

    static readonly Known?[] known = new Known?[4096]; // by hash; a newcomer takes the place of the older one. Any thread may use it

    public static ReadOnlySpan<byte> BytesAt(nint L, int index)
    {
        nuint size;
        byte* bytes = Api.StringBytes(L, index, &size);
        return new(bytes, (int)size);
    }

    public static string At(nint L, int index) => FromBytes(BytesAt(L, index));

    /// <summary>The text of a value of any kind, for messages: what Lua's own tostring says of plain values.</summary>
    public static string Describe(nint L, int index)
    {
        switch (Api.lua_type(L, index))
        {
            case Api.String: return At(L, index);
            case Api.Number:
                Api.lua_pushvalue(L, index); // the conversion changes the value in place
                nuint size;
                byte* bytes = Api.lua_tolstring(L, -1, &size);
                string text = FromBytes(new(bytes, (int)size));
                Api.Pop(L);
                return text;
            case Api.Boolean: return Api.lua_toboolean(L, index) != 0 ? "true" : "false";
            default: return KindAt(L, index);
        }
    }

    public static string KindAt(nint L, int index) => Api.lua_type(L, index) switch
    {
        Api.None => "nothing",
        Api.Nil => "nil",
        Api.Boolean => "boolean",
        Api.Number => "number",
        Api.String => "string",
        Api.Table => "table",
        Api.Function => "function",
        Api.UserData => Values.Objects.AnyAt(L, index) is { } o ? NameOf(o.GetType()) : "userdata",
        _ => "thread",
    };

    /// <summary>A type's name as authors write it: <c>Action&lt;Int32&gt;</c>.</summary>
    public static string NameOf(Type t) =>
        t.IsGenericType && t.Name.IndexOf('`') is > 0 and int end
            ? $"{t.Name[..end]}<{string.Join(", ", t.GetGenericArguments().Select(NameOf))}>"
            : t.Name;

    public static string FromBytes(ReadOnlySpan<byte> bytes)
    {
        if (bytes.IsEmpty) return "";
        if (bytes.Length > LongestKept) return Encoding.UTF8.GetString(bytes);
        ref Known? place = ref known[Hash(bytes) % (uint)known.Length];
        Known? found = place;
        if (found is not null && bytes.SequenceEqual(found.Bytes)) return found.Text;
        string text = Encoding.UTF8.GetString(bytes);
        place = new(bytes.ToArray(), text);
        return text;
    }

    static uint Hash(ReadOnlySpan<byte> bytes)
    {
        const ulong Multiplier = 0x9E3779B97F4A7C15;
        ulong hash = (ulong)bytes.Length;
        while (bytes.Length >= 8)
        {
            hash = (hash ^ MemoryMarshal.Read<ulong>(bytes)) * Multiplier;
            hash ^= hash >> 32;
            bytes = bytes[8..];
        }
        foreach (byte b in bytes) hash = (hash ^ b) * Multiplier;
        return (uint)(hash >> 32);
    }

    [SkipLocalsInit]
    public static void Push(nint L, ReadOnlySpan<char> text)
    {
        const int OnStack = 768;
        if (text.Length <= OnStack / 3) // a UTF-16 unit takes three bytes at most
        {
            byte* buffer = stackalloc byte[OnStack];
            int size = Encoding.UTF8.GetBytes(text, new Span<byte>(buffer, OnStack));
            Api.lua_pushlstring(L, buffer, (nuint)size);
            return;
        }
        byte[] rented = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(text.Length));
        Push(L, rented.AsSpan(0, Encoding.UTF8.GetBytes(text, rented)));
        ArrayPool<byte>.Shared.Return(rented);
    }

    public static void Push(nint L, ReadOnlySpan<byte> bytes)
    {
        fixed (byte* p = bytes) Api.lua_pushlstring(L, p, (nuint)bytes.Length);
    }
}
