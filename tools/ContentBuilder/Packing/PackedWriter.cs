/*
 * Collects binary values in one growing buffer: writing methods reserve room through More and fill
 * it at once. Whole numbers and text lengths take seven bits per byte, so small ones stay short.
 * Table gives equal items one index, so that a repeated thing can be written as a number.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;

namespace ContentBuilder;

/// <summary>Writes what <see cref="PackedReader"/> reads.</summary>
sealed class PackedWriter
{
    byte[] bytes = new byte[1024];
    int length;

    /// <summary>
    /// A view into the buffer: take it after the last write, since growing moves on to another
    /// array.
    /// </summary>
    public ReadOnlySpan<byte> Written => bytes.AsSpan(0, length);

    Span<byte> More(int count)
    {
        if (bytes.Length - length < count) Array.Resize(ref bytes, Math.Max(bytes.Length * 2, length + count));
        length += count;
        return bytes.AsSpan(length - count, count);
    }

    public void Bytes(ReadOnlySpan<byte> value) => value.CopyTo(More(value.Length));
    public void Byte(byte value) => More(1)[0] = value;
    public void Float(float value) => BinaryPrimitives.WriteSingleLittleEndian(More(4), value);
    public void Floats(ReadOnlySpan<float> values) => Bytes(MemoryMarshal.AsBytes(values));
    public void Double(double value) => BinaryPrimitives.WriteDoubleLittleEndian(More(8), value);
    public void UInt32(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(More(4), value);
    public void Vector2(Vector2 v) => Floats([v.X, v.Y]);
    public void Vector3(Vector3 v) => Floats([v.X, v.Y, v.Z]);

    /// <summary>
    /// Lowest seven bits first; the high bit says that more follow: 300 becomes AC 02.
    /// </summary>
    public void Varying(ulong value)
    {
        for (; value > 127; value >>= 7) Byte((byte)(value | 128));
        Byte((byte)value);
    }

    /// <summary>
    /// A negative number is widened to 64 bits and takes ten bytes.
    /// </summary>
    public void Int(int value) => Varying((ulong)value);
    /// <summary>
    /// The sign moves to the lowest bit, so that small negative numbers stay short: -1 becomes 1, 1
    /// becomes 2.
    /// </summary>
    public void Signed(long value) => Varying((ulong)value << 1 ^ (ulong)(value >> 63));

    public void Text(string value)
    {
        byte[] utf8 = Encoding.UTF8.GetBytes(value);
        Int(utf8.Length);
        Bytes(utf8);
    }
}

/// <summary>Numbers equal things in the order in which they come up.</summary>
sealed class Table<T> where T : notnull
{
    readonly Dictionary<T, int> places = [];
    public List<T> Items { get; } = [];

    /// <summary>
    /// Looking up an unknown item adds it; the index is its position in Items.
    /// </summary>
    public int this[T item]
    {
        get
        {
            if (places.TryGetValue(item, out int place)) return place;
            places[item] = Items.Count;
            Items.Add(item);
            return Items.Count - 1;
        }
    }
}
