/*
 * Checks Lzo against the lzop tool in both directions and then feeds it damaged blocks. Samples
 * makes the input. Lzo handles bare blocks only, so ToolFile wraps one in the tool's file format
 * and ReadToolFile takes such a file apart, handing its compressed blocks to Decompress.
 */
using System.Buffers.Binary;
using System.Text;
using Ostra.Common;

namespace Framework.Tests;

public class LzoTests
{
    /// <summary>Sizes and mixtures that reach every kind of instruction: runs, near, middle and far repeats, long lengths.</summary>
    static IEnumerable<byte[]> Samples()
    {
        System.Random random = new(1);
        // Each length comes once as noise, which hardly compresses, and once as zeros, which are
        // one long run.
        foreach (int length in new[] { 1, 2, 3, 4, 5, 18, 19, 238, 239, 300, 5000 })
        {
            byte[] noise = new byte[length];
            random.NextBytes(noise);
            yield return noise;
            yield return new byte[length];
        }

        byte[] words = new byte[200_000];
        random.NextBytes(words);
        for (int at = 100; at < words.Length;)
        {
            // The upper bound is itself drawn, which favours short lengths, and short distances
            // below, but still lets long ones occur.
            int length = Math.Min(random.Next(1, random.Next(1, 700)), words.Length - at);
            int from = Math.Max(0, at - random.Next(1, random.Next(2, 50_000)));
            // One byte in 40 keeps its noise and interrupts the repeat. The source may overlap
            // what was just written: at distance 1 the same byte is repeated.
            for (int i = 0; i < length; i++, at++) words[at] = random.Next(40) == 0 ? words[at] : words[from + i];
        }
        yield return words;
        // The test with damaged data takes the last sample, which is this text.
        yield return Encoding.UTF8.GetBytes(
            string.Concat(Enumerable.Range(0, 3000).Select(i => $"{{\"hero\":{i % 17},\"hit\":{i * 7 % 1000}}},")));
    }

    [ToolFact("lzop")]
    public void The_reference_tool_reads_our_blocks_and_we_read_its()
    {
        foreach (byte[] sample in Samples())
        {
            byte[] block = Lzo.Compress(sample);
            Assert.Equal(sample, Decompress(block, sample.Length));
            if (block.Length < sample.Length) // the tool's files hold other blocks as they are
                Assert.Equal(sample, Tool.Run("lzop", ToolFile(sample, block), "-d", "-c"));

            foreach (string level in new[] { "-1", "-3", "-9" }) Assert.Equal(sample, ReadToolFile(Tool.Run("lzop", sample, level, "-c")));
        }
        // Empty input still gives the three bytes that end a block.
        Assert.Equal([0x11, 0, 0], Lzo.Compress([]));
        Assert.Empty(Decompress([0x11, 0, 0], 0));
    }

    [Fact]
    public void Damaged_data_and_too_long_output_raise_an_error_and_nothing_else()
    {
        byte[] sample = Samples().Last();
        byte[] block = Lzo.Compress(sample);
        byte[] target = new byte[sample.Length + 100];
        // The target is one byte too short.
        Assert.Throws<InvalidDataException>(() => Lzo.Decompress(block, new byte[sample.Length - 1]));
        Assert.Throws<InvalidDataException>(() => Lzo.Decompress([], target));

        System.Random random = new(2);
        for (int i = 0; i < 20_000; i++)
        {
            // The slice is a copy, so block stays whole for the next round. It has at most 599
            // bytes, and one to four writes then damage it.
            byte[] damaged = block[..random.Next(1, Math.Min(block.Length, 600))];
            for (int n = random.Next(4); n >= 0; n--) damaged[random.Next(damaged.Length)] = (byte)random.Next(256);
            try
            {
                // Damage may still decode to something. Then the count has to fit the target; an
                // exception of another type fails the test.
                Assert.InRange(Lzo.Decompress(damaged, target), 0, target.Length);
            }
            catch (InvalidDataException)
            {
            }
        }
    }

    static byte[] Decompress(byte[] block, int length)
    {
        // Ten spare bytes let output that is slightly too long show up as a difference.
        byte[] result = new byte[length + 10];
        return result[..Lzo.Decompress(block, result)];
    }

    static readonly byte[] Magic = [0x89, (byte)'L', (byte)'Z', (byte)'O', 0, 0x0D, 0x0A, 0x1A, 0x0A];

    /// <summary>The tool's file format: a header with a checksum, then blocks under their two lengths, then a zero.</summary>
    static byte[] ToolFile(byte[] plain, byte[] block)
    {
        MemoryStream header = new();
        header.Write([0x10, 0x30, 0x20, 0x80, 0x09, 0x40, 1, 5]); // versions, method, level
        // With all flags zero the header's checksum is Adler-32 and no checksums follow the
        // lengths of a block.
        header.Write(new byte[4 + 4 + 4 + 4 + 1]); // no flags, mode, times, name
        MemoryStream file = new();
        file.Write(Magic);
        file.Write(header.ToArray());
        // The checksum covers the header without the magic bytes.
        Number(file, Adler32(header.ToArray()));
        Number(file, (uint)plain.Length);
        Number(file, (uint)block.Length);
        file.Write(block);
        Number(file, 0);
        return file.ToArray();
    }

    static byte[] ReadToolFile(byte[] file)
    {
        // The flags follow 9 magic bytes and 8 bytes of versions, method and level.
        uint flags = BinaryPrimitives.ReadUInt32BigEndian(file.AsSpan(17));
        bool plainSum = (flags & 1) != 0;
        bool blockSum = (flags & 2) != 0;
        // Byte 33 is the length of the name. After the name come 4 bytes of checksum, so without a
        // name the blocks start at 38.
        int at = 33 + 1 + file[33] + 4;
        MemoryStream result = new();
        while (BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(at)) is var length and not 0)
        {
            int size = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(at + 4));
            // Skips the two lengths and the checksums, which aren't verified. A block stored as it
            // is has equal lengths and no checksum of its own for the compressed form.
            at += 8 + (plainSum ? 4 : 0) + (blockSum && size < length ? 4 : 0);
            byte[] block = file[at..(at + size)];
            result.Write(size < length ? Decompress(block, length) : block);
            at += size;
        }
        return result.ToArray();
    }

    static void Number(Stream stream, uint value)
    {
        byte[] bytes = new byte[4];
        BinaryPrimitives.WriteUInt32BigEndian(bytes, value);
        stream.Write(bytes);
    }

    /// <summary>
    /// The sum a starts at 1, b adds up the values of a, and b becomes the upper half: the single
    /// byte 1 gives 0x00020002.
    /// </summary>
    static uint Adler32(byte[] bytes)
    {
        uint a = 1, b = 0;
        foreach (byte value in bytes)
        {
            a = (a + value) % 65521;
            b = (b + a) % 65521;
        }
        return (b << 16) | a;
    }
}
