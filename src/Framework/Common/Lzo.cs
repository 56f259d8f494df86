using System.Buffers.Binary;

namespace Ostra.Common;

/// <summary>
/// LZO1X, the format of battle records and of some server messages. What it reads comes from outside: damaged data
/// raises <see cref="InvalidDataException"/> and never touches memory outside the given spans.
/// </summary>
/// <remarks>
/// A stream is a row of instructions, told apart by their first byte; the low two bits of an instruction say how many
/// literals (0 to 3) follow it:
/// <code>
///   0-15   after an instruction without literals: a run of 4 or more literals
///          after 1 to 3 literals: 2 bytes from up to 1 KiB back; after a run: 3 bytes from 2 to 3 KiB back
///  16-31   3 or more bytes from 16 to 48 KiB back; from exactly 16 KiB back: the end
///  32-63   3 or more bytes from up to 16 KiB back
///  64-255  3 to 8 bytes from up to 2 KiB back
/// </code>
/// A length that fills its bits goes on in the next bytes: 255 for each zero byte, then the first other byte.
/// </remarks>
public static class Lzo
{
    const int NearDistance = 0x800;
    const int MiddleDistance = 0x4000;
    const int FarDistance = 0xBFFF;
    const int HashBits = 14;

    /// <summary>The most bytes that <see cref="Compress(ReadOnlySpan{byte}, Span{byte})"/> can need.</summary>
    public static int MaxCompressedLength(int length) => checked(length + length / 16 + 64 + 3);

    public static byte[] Compress(ReadOnlySpan<byte> source)
    {
        byte[] buffer = GC.AllocateUninitializedArray<byte>(MaxCompressedLength(source.Length));
        return buffer[..Compress(source, buffer)];
    }

    /// <summary>Answers the number of bytes written.</summary>
    public static int Compress(ReadOnlySpan<byte> source, Span<byte> target)
    {
        int[] table = new int[1 << HashBits]; // position + 1 of the last place with this hash, 0 for none
        int written = 0;
        int literals = 0; // first byte that is not written yet
        int at = 0;
        while (at + 4 <= source.Length)
        {
            uint next = BinaryPrimitives.ReadUInt32LittleEndian(source[at..]);
            ref int entry = ref table[(next * 0x9E3779B1) >> (32 - HashBits)];
            int earlier = entry - 1;
            entry = at + 1;
            if (earlier < 0 || at - earlier > FarDistance || BinaryPrimitives.ReadUInt32LittleEndian(source[earlier..]) != next)
            {
                at += 1 + ((at - literals) >> 5); // data without repeats is passed in ever longer steps
                continue;
            }

            written = WriteLiterals(source[literals..at], target, written);
            int length = 4 + source[(at + 4)..].CommonPrefixLength(source[(earlier + 4)..]);
            written = WriteMatch(length, at - earlier, target, written);
            at += length;
            literals = at;
        }

        written = WriteLiterals(source[literals..], target, written);
        target[written++] = 16 | 1;
        target[written++] = 0;
        target[written++] = 0;
        return written;
    }

    /// <summary>Answers the number of bytes written. Bytes after the end mark are ignored.</summary>
    public static int Decompress(ReadOnlySpan<byte> source, Span<byte> target)
    {
        const int afterRun = 4;
        int read = 0;
        int written = 0;
        int literals = 0; // what the last instruction left: 0 to 3 single literals, or a run

        // The very first byte may hold a run of its own.
        if (source.Length > 0 && source[0] > 17)
        {
            int count = source[0] - 17;
            read = 1;
            CopyLiterals(source, ref read, target, ref written, count);
            literals = Math.Min(count, afterRun);
        }

        while (true)
        {
            int code = Next(source, ref read);
            int length, distance;
            if (code >= 64)
            {
                length = (code >> 5) + 1;
                distance = (Next(source, ref read) << 3) + ((code >> 2) & 7) + 1;
            }
            else if (code >= 32)
            {
                length = 2 + ReadLength(source, ref read, code & 31, 31);
                code = Next(source, ref read);
                distance = (Next(source, ref read) << 6) + (code >> 2) + 1;
            }
            else if (code >= 16)
            {
                length = 2 + ReadLength(source, ref read, code & 7, 7);
                distance = (code & 8) << 11;
                code = Next(source, ref read);
                distance += (Next(source, ref read) << 6) + (code >> 2);
                if (distance == 0) return written;
                distance += MiddleDistance;
            }
            else if (literals == 0)
            {
                CopyLiterals(source, ref read, target, ref written, 3 + ReadLength(source, ref read, code, 15));
                literals = afterRun;
                continue;
            }
            else
            {
                distance = (Next(source, ref read) << 2) + (code >> 2) + 1;
                length = 2;
                if (literals == afterRun)
                {
                    distance += NearDistance;
                    length = 3;
                }
            }

            CopyMatch(target, ref written, distance, length);
            literals = code & 3;
            CopyLiterals(source, ref read, target, ref written, literals);
        }
    }

    static int WriteLiterals(ReadOnlySpan<byte> literals, Span<byte> target, int written)
    {
        int count = literals.Length;
        if (count == 0) return written;
        if (written == 0 && count <= 238) target[written++] = (byte)(17 + count);
        else if (count <= 3) target[written - 2] |= (byte)count; // every match ends with a byte that has room for them, and one more
        else written = WriteLength(0, count - 3, 15, target, written);
        literals.CopyTo(target[written..]);
        return written + count;
    }

    static int WriteMatch(int length, int distance, Span<byte> target, int written)
    {
        if (length <= 8 && distance <= NearDistance)
        {
            distance--;
            target[written++] = (byte)(((length - 1) << 5) | ((distance & 7) << 2));
            target[written++] = (byte)(distance >> 3);
            return written;
        }

        if (distance <= MiddleDistance)
        {
            distance--;
            written = WriteLength(32, length - 2, 31, target, written);
        }
        else
        {
            distance -= MiddleDistance;
            written = WriteLength(16 | ((distance >> 11) & 8), length - 2, 7, target, written);
        }
        target[written++] = (byte)(distance << 2);
        target[written++] = (byte)(distance >> 6);
        return written;
    }

    /// <summary>A length up to <paramref name="limit"/> stands in the instruction itself.</summary>
    static int WriteLength(int code, int length, int limit, Span<byte> target, int written)
    {
        if (length <= limit)
        {
            target[written++] = (byte)(code | length);
            return written;
        }
        target[written++] = (byte)code;
        for (length -= limit; length > 255; length -= 255) target[written++] = 0;
        target[written++] = (byte)length;
        return written;
    }

    static int ReadLength(ReadOnlySpan<byte> source, ref int read, int length, int limit)
    {
        if (length != 0) return length;
        int zeros = source[read..].IndexOfAnyExcept((byte)0);
        if (zeros < 0 || zeros > (int.MaxValue >> 8) - 2) throw Damaged(read);
        read += zeros;
        return limit + zeros * 255 + source[read++];
    }

    static int Next(ReadOnlySpan<byte> source, ref int read) =>
        read < source.Length ? source[read++] : throw Damaged(read);

    static void CopyLiterals(ReadOnlySpan<byte> source, ref int read, Span<byte> target, ref int written, int count)
    {
        if (count > source.Length - read) throw Damaged(read);
        if (count > target.Length - written) throw TooLong(target);
        source.Slice(read, count).CopyTo(target[written..]);
        read += count;
        written += count;
    }

    static void CopyMatch(Span<byte> target, ref int written, int distance, int length)
    {
        if (distance > written)
            throw new InvalidDataException($"Damaged LZO data: a repeat from {distance} bytes back after {written} bytes.");
        if (length > target.Length - written) throw TooLong(target);

        // A repeat may reach into its own output; what is copied then grows with each round.
        int from = written - distance;
        while (length > 0)
        {
            int part = Math.Min(length, written - from);
            target.Slice(from, part).CopyTo(target[written..]);
            written += part;
            length -= part;
        }
    }

    static InvalidDataException Damaged(int position) => new($"Damaged LZO data: it breaks off at byte {position}.");

    static InvalidDataException TooLong(Span<byte> target) => new($"The LZO data needs more than the expected {target.Length} bytes.");
}
