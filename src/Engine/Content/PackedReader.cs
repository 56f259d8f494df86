using System.Buffers.Binary;
using System.Text;

namespace Engine;

/// <summary>
/// Reads packed content, lowest byte first. Every length and index is checked against what is there: damaged data end in an error
/// that says so.
/// </summary>
ref struct PackedReader(ReadOnlySpan<byte> data)
{
    readonly ReadOnlySpan<byte> data = data;

    public int Position { get; private set; }

    public ReadOnlySpan<byte> Bytes(int count)
    {
        if ((uint)count > (uint)(data.Length - Position)) throw Damaged("it ends too early");
        ReadOnlySpan<byte> part = data.Slice(Position, count);
        Position += count;
        return part;
    }

    public byte Byte() => Bytes(1)[0];
    public float Float() => BinaryPrimitives.ReadSingleLittleEndian(Bytes(4));
    public double Double() => BinaryPrimitives.ReadDoubleLittleEndian(Bytes(8));
    public uint UInt32() => BinaryPrimitives.ReadUInt32LittleEndian(Bytes(4));
    public Vector2 Vector2() => new(Float(), Float());
    public Vector3 Vector3() => new(Float(), Float(), Float());
    public Vector4 Vector4() => new(Float(), Float(), Float(), Float());

    /// <summary>Seven bits a byte, the lowest first.</summary>
    public ulong Varying()
    {
        ulong value = 0;
        for (int shift = 0; shift < 64; shift += 7)
        {
            byte b = Byte();
            value |= (ulong)(b & 127) << shift;
            if (b < 128) return value;
        }
        throw Damaged("a number has no end");
    }

    /// <summary>Small for small numbers of either sign.</summary>
    public long Signed()
    {
        ulong v = Varying();
        return (long)(v >> 1) ^ -(long)(v & 1);
    }

    public int Int() => Varying() is <= int.MaxValue and var v ? (int)v : throw Damaged("a number is too large");

    /// <summary>How many things follow that take at least this many bytes each: tested before room is made for them.</summary>
    public int Count(int leastBytes = 1) =>
        Int() is var n && (long)n * leastBytes <= data.Length - Position
            ? n
            : throw Damaged($"{n} things can't fit into what is left of it");

    /// <summary>A place in a table of that length.</summary>
    public int Index(int length) => Int() is var n && n < length ? n : throw Damaged($"place {n} lies outside a table of {length}");

    public string Text() => Encoding.UTF8.GetString(Bytes(Int()));

    public static InvalidDataException Damaged(string why) => new($"the data are damaged: {why}");
}
