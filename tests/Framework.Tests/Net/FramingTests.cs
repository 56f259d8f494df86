/*
 * Checks how messages are cut into length-prefixed segments for TCP, put together again by
 * TcpPacker, parsed as NetData records and kept in buffers from a MemPool. Helpers build the
 * expected wire bytes, plain or compressed, and Unpack feeds them to a packer in pieces and
 * collects the finished messages. A packer remembers unfinished input between calls, so a message
 * may span several of them. Buffers are borrowed from the pool and go back after their content has
 * been copied.
 */
using Engine;
using Ostra.Base;
using Ostra.Common;

namespace Framework.Tests;

/// <summary>Messages, and the segments that carry them over TCP.</summary>
public class FramingTests
{
    /// <summary>
    /// The longest body of a segment, 0x3FFF. A segment of this length says that more follows, so a
    /// message that is an exact multiple needs a trailer to end it.
    /// </summary>
    const int Full = 16383;

    readonly MemPool pool = new();

    /// <summary>
    /// The pool has to be created before buffers can be taken from it.
    /// </summary>
    public FramingTests() => pool.Create();

    /// <summary>The lengths of segments that a message of so many bytes becomes; 0 stands for the trailer.</summary>
    public static TheoryData<int, int[]> Messages => new()
    {
        { 20, [20] },
        { Full - 1, [Full - 1] },
        { Full, [Full, 0] },
        { Full + 1, [Full, 1] },
        { 2 * Full, [Full, Full, 0] },
    };

    public static byte[] Message(int length)
    {
        byte[] message = new byte[length];
        // Seeded with the length, so the same bytes come back on each run and a failure can be
        // repeated.
        new System.Random(length).NextBytes(message);
        return message;
    }

    /// <summary>What stands on the wire for a message.</summary>
    public static byte[] Stream(byte[] message, int[] segments)
    {
        MemoryStream stream = new();
        int at = 0;
        foreach (int length in segments)
        {
            // Length 0 writes the four trailer bytes and leaves the position in the message where
            // it is.
            ReadOnlySpan<byte> body = length == 0 ? [0xDD, 0xBA, 0xDD, 0xBA] : message.AsSpan(at, length);
            // The length goes low byte first: 16383 is sent as FF 3F.
            stream.Write([(byte)body.Length, (byte)(body.Length >> 8)]);
            stream.Write(body);
            at += length;
        }
        return stream.ToArray();
    }

    static byte[] Compressed(params byte[][] bodies)
    {
        MemoryStream stream = new();
        foreach (byte[] body in bodies)
        {
            byte[] packed = Lzo.Compress(body);
            // The highest bit of the length marks a compressed body, and the other bits give its
            // packed size: 300 is sent as 2C 81.
            stream.Write([(byte)packed.Length, (byte)(packed.Length >> 8 | 0x80)]);
            stream.Write(packed);
        }
        return stream.ToArray();
    }

    List<byte[]> Unpack(TcpPacker packer, params ReadOnlySpan<byte[]> pieces)
    {
        List<byte[]> messages = [];
        foreach (byte[] piece in pieces)
        {
            packer.Unpack(piece, piece.Length, pool);
            while (packer.RecvQueue.Pop() is { } message)
            {
                // The range makes a copy, which is needed because the buffer returns to the pool
                // on the next line. It may also be longer than the message, so nLen sets the end.
                messages.Add(message.item!.data![..message.item.nLen]);
                pool.Recycle(ref message!);
            }
        }
        return messages;
    }

    [Theory, MemberData(nameof(Messages))]
    public void A_message_arrives_whole_wherever_the_stream_is_cut(int length, int[] segments)
    {
        byte[] message = Message(length), next = [0xDD, 0xBA, 0xDD, 0xBA]; // a short message is never taken for a trailer
        byte[] stream = [.. Stream(message, segments), .. Stream(next, [4])];
        TcpPacker packer = new();
        // One packer serves all the cuts, so anything left over from one round would spoil the
        // next. Cut 0 also tries an empty piece.
        for (int cut = 0; cut < stream.Length; cut++)
            if (!Unpack(packer, stream[..cut], stream[cut..]).SequenceEqual([message, next], Same)) Assert.Fail($"cut at byte {cut}");
        // The hardest split: each byte arrives alone, so even the two length bytes come apart.
        Assert.Equal([message, next], Unpack(packer, [.. stream.Select(one => new[] { one })]));
    }

    /// <summary>
    /// Arrays are compared by reference by default, so the loop needs a comparer that looks at the
    /// content.
    /// </summary>
    static readonly IEqualityComparer<byte[]> Same = EqualityComparer<byte[]>.Create((a, b) => a.AsSpan().SequenceEqual(b));

    [Fact]
    public void What_the_server_compressed_counts_by_its_plain_length()
    {
        // Zeros pack into far less than 16383 bytes, yet the segment must count as full by its
        // plain length and be joined with the first rest. The second rest is then a message of its
        // own.
        byte[] full = new byte[Full], rest = new byte[100];
        // Makes the last byte differ from the zeros, so that a lost or shifted end shows.
        full[^1] = 1;
        Assert.Equal([[.. full, .. rest], rest], Unpack(new(), Compressed(full, rest, rest)));
    }

    [PythonFact("lzo")]
    public void Another_compressors_replies_are_read()
    {
        byte[] plain = [.. Enumerable.Range(0, 9000).Select(i => (byte)(i * i / 50))];
        // The final False leaves out the header that the Python module would otherwise put before
        // the data.
        byte[] packed = Tool.Run(PythonFactAttribute.Python, plain, "-c",
            "import lzo, sys; sys.stdout.buffer.write(lzo.compress(sys.stdin.buffer.read(), 1, False))");
        Assert.True(packed.Length < plain.Length);
        Assert.Equal([plain], Unpack(new(), [(byte)packed.Length, (byte)(packed.Length >> 8 | 0x80), .. packed]));
    }

    [Fact]
    public void Senders_that_lie_are_found_out_before_memory_runs_out()
    {
        // The first unpacks to 60000 bytes, more than a segment may hold; the second is a full
        // segment that promises more and is never ended.
        byte[] bomb = Compressed(new byte[60_000]), endless = Stream(new byte[Full], [Full]);
        Assert.Throws<InvalidDataException>(() => Unpack(new(), bomb));
        // Announces three compressed bytes that are no valid packed data.
        Assert.Throws<InvalidDataException>(() => Unpack(new(), [0x03, 0x80, 1, 2, 3]));
        TcpPacker packer = new();
        Assert.Throws<InvalidDataException>(() =>
        {
            // The packer is kept across the calls, so the unfinished message would grow to about
            // 32 MB; it has to refuse before that.
            for (int i = 0; i < 2000; i++) Unpack(packer, endless);
        });
    }

    [Fact]
    public void A_record_is_built_little_endian_and_keeps_its_buffer()
    {
        NetData record = new();
        // The header takes 8 bytes: two single ones, then two and four bytes with the low byte
        // first, so 0x0304 becomes 4, 3. The payload follows.
        record.BuildMessage(1, 2, 0x0304, 0x05060708, [9, 10]);
        byte[] buffer = record.Data!.item!.data!;
        Assert.Equal([1, 2, 4, 3, 8, 7, 6, 5, 9, 10], buffer);
        record.BuildMessage(3, 4, 5, 6, []);
        // The shorter record reuses the buffer of 10 bytes, so old bytes remain behind the new end
        // and only the first nLen count.
        Assert.Same(buffer, record.Data.item.data);
        Assert.Equal([3, 4, 5, 0, 6, 0, 0, 0], buffer[..record.Data.item.nLen]);
    }

    /// <summary>
    /// Below 400 the four bytes behind the header are the id, low byte first: 1, 2, 0, 0 is 0x201.
    /// From 400 on they belong to the payload and m_sid keeps its 77.
    /// </summary>
    [Theory]
    [InlineData(400, new byte[] { }, 77, new byte[] { })] // the id is left as it was
    [InlineData(400, new byte[] { 1, 0, 0, 0, 5 }, 77, new byte[] { 1, 0, 0, 0, 5 })]
    [InlineData(399, new byte[] { 1, 2, 0, 0 }, 0x201, new byte[] { })]
    [InlineData(399, new byte[] { 1, 2, 0, 0, 5 }, 0x201, new byte[] { 5 })]
    [InlineData(399, new byte[] { 1, 2 }, 0, new byte[] { 1, 2 })] // too short for an id: logged, and taken as it is
    public void Only_low_actions_carry_an_id(ushort action, byte[] behindHeader, uint sid, byte[] payload)
    {
        using LogCapture log = new();
        // The leading 0 is not part of the record; parsing starts at offset 1 with a length that
        // is one less, which shows that the offset is respected.
        byte[] message = [0, 1, 2, 3, 0, (byte)action, (byte)(action >> 8), 0, 0, .. behindHeader];
        NetData record = new() { m_sid = 77 };
        record.ParseData(message, message.Length - 1, 1, pool);
        Assert.Equal<long[]>([1, 2, 3, action, sid],
            [record.m_srcEndPoint, record.m_dstEndPoint, record.m_keyModule, record.m_keyAction, record.m_sid]);
        Assert.Equal(payload, record.Data!.item!.data![..record.Data.item.nLen]);
        // The warning must appear when an id was due but fewer than four bytes were left, and must
        // be absent otherwise.
        Assert.Equal(action < 400 && behindHeader.Length < 4,
            log.Lines.Any(line => line is (LogLevel.Warning, var text) && text.Contains("Module=3, ID=399")));
        // Seven bytes cannot hold the header of eight, so this is an error and not a short record.
        Assert.Throws<InvalidDataException>(() => record.ParseData(message, 7, 1, pool));
    }

    [Fact]
    public void Buffers_come_back_by_their_size_up_to_a_limit()
    {
        // Sizes double from 8 until they exceed the wanted length, so 8 gives 16 and 128 gives
        // 256. 1024 is the last step and serves 1024 itself; longer requests get exactly their
        // length.
        foreach ((int wanted, int given) in ((int, int)[])[(-1, 8), (0, 8), (8, 16), (128, 256), (1023, 1024), (1024, 1024), (5000, 5000)])
            Assert.Equal(given, pool.Aloc(wanted).item!.data!.Length);

        // One more than the 30 that the pool keeps of this size, so the last one has to be let go.
        byte[][] buffers = [.. Enumerable.Range(0, 31).Select(_ => new byte[64])];
        foreach (byte[] buffer in buffers.Append(new byte[17408]))
        {
            // The length of 9 is there to show that a buffer comes out again with nLen set back to
            // 0.
            QueueNode<ByteData>? node = new() { item = new() { data = buffer, nLen = 9 } };
            pool.Recycle(ref node);
        }
        // Buffers return in the order they were handed in. 63 falls into the size of 64, so these
        // requests meet the recycled ones.
        foreach (byte[] buffer in buffers[..30])
        {
            ByteData again = pool.Aloc(63).item!;
            Assert.Same(buffer, again.data);
            Assert.Equal(0, again.nLen);
        }
        Assert.NotSame(buffers[30], pool.Aloc(63).item!.data);
    }
}
