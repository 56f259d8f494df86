using System.Buffers;
using System.Buffers.Binary;
using Ostra.Base;
using Ostra.Common;

namespace Ostra.Script;

// Compressed battle records. Two layouts exist: files begin with "BATREC" and a little-endian length; in what the server
// sends, a big-endian length stands in the four bytes before the data.
public partial class Utility
{
    const uint MAX_BUFF_SIZE = 16 * 1024 * 1024;
    const int UnannouncedSize = 8 * 1024 * 1024;

    static ReadOnlySpan<byte> BattleMagic => "BATREC"u8;

    public static byte[] CompressBattle(byte[] src)
    {
        const int header = 10;
        byte[] record = new byte[header + Lzo.MaxCompressedLength(src.Length)];
        BattleMagic.CopyTo(record);
        BinaryPrimitives.WriteInt32LittleEndian(record.AsSpan(6), src.Length);
        return record[..(header + Lzo.Compress(src, record.AsSpan(header)))];
    }

    public static uint ReadUint(byte[] data, int start) => BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(start, 4));

    /// <summary>Never fails: what can't be read is logged, and what was read before is not kept.</summary>
    public static byte[] DecompressBattle(byte[] src, int src_peek)
    {
        if (src_peek < 4 || src_peek > src.Length)
        {
            GameObjectPool.PrintError($"DecompressBattle: no data at {src_peek}, there are {src.Length} bytes");
            return [];
        }

        uint length = ReadUint(src, src_peek - 4);
        if (length > MAX_BUFF_SIZE)
        {
            GameObjectPool.PrintError($"DecompressBattle:ulength={length} too long check");
            return src;
        }

        byte[] plain = new byte[length];
        int written = Decompress(src.AsSpan(src_peek), plain);
        if (written == length) return plain;
        GameObjectPool.PrintError($"DecompressBattle:ulength={length},mate_k={written}");
        return plain[..written];
    }

    /// <summary>The same for data without any length, of up to 8 MiB.</summary>
    public static byte[] DecompressBattle2(byte[] src)
    {
        byte[] buffer = ArrayPool<byte>.Shared.Rent(UnannouncedSize);
        try
        {
            return buffer[..Decompress(src, buffer.AsSpan(0, UnannouncedSize))];
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }

    static int Decompress(ReadOnlySpan<byte> source, Span<byte> target)
    {
        try
        {
            return Lzo.Decompress(source, target);
        }
        catch (InvalidDataException e)
        {
            GameObjectPool.PrintError(e.ToString());
            return 0;
        }
    }
}
