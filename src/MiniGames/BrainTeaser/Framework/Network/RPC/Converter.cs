/*
 * Reverses the bytes of a number only if the machine's own order differs from the wanted one. A
 * second reversal restores the value, so the integer methods serve for writing and for reading,
 * while floats are read straight from a byte array.
 */
using System.Buffers.Binary;

namespace ryxTessolin.Plugins.Corvane.VemCore.Network.RPC;

/// <summary>Numbers in the order of bytes that a peer wants. The same calls lead back.</summary>
public static class Converter
{
    /// <summary>
    /// On a little-endian machine 1 lies in memory as 01 00; swapped it is 256, which lies there as
    /// 00 01.
    /// </summary>
    public static short GetBigEndian(short value) => BitConverter.IsLittleEndian ? Swap(value) : value;
    public static int GetBigEndian(int value) => BitConverter.IsLittleEndian ? Swap(value) : value;
    public static long GetBigEndian(long value) => BitConverter.IsLittleEndian ? Swap(value) : value;
    public static short GetLittleEndian(short value) => BitConverter.IsLittleEndian ? value : Swap(value);
    public static int GetLittleEndian(int value) => BitConverter.IsLittleEndian ? value : Swap(value);
    public static long GetLittleEndian(long value) => BitConverter.IsLittleEndian ? value : Swap(value);
    public static short Swap(short value) => BinaryPrimitives.ReverseEndianness(value);
    public static int Swap(int value) => BinaryPrimitives.ReverseEndianness(value);
    public static long Swap(long value) => BinaryPrimitives.ReverseEndianness(value);
    /// <summary>
    /// Needs four bytes from the offset on and throws if there are fewer; 3F 80 00 00 gives 1.
    /// </summary>
    public static float ReadBigEndianFloat(byte[] bytes, int offset) => BinaryPrimitives.ReadSingleBigEndian(bytes.AsSpan(offset));
    public static float ReadLittleEndianFloat(byte[] bytes, int offset) => BinaryPrimitives.ReadSingleLittleEndian(bytes.AsSpan(offset));
}

/// <summary>Numbers that peers know.</summary>
public static class Protocal
{
    public const int CONNECT = 101, EXCEPTION = 102, DISCONNECT = 103;
}

public static class ProtocalType
{
    public const int JSON = 262657, PROTOBUF = 1026, LZ4 = 4;
}
