using System.Buffers.Binary;

namespace Ostra.Base;

/// <summary>
/// One end of a KCP conversation: whole messages, in order, over datagrams that get lost, doubled and mixed up. It knows
/// neither sockets nor clocks: datagrams go out through <c>output</c> and come in through <see cref="Input"/>, and
/// <see cref="Update"/> says what time it is, in milliseconds that may wrap. Speed goes before thrift: what seems lost is sent
/// again early, and nothing but the windows holds data back.
/// <code>
/// A datagram is a row of segments with a head of 24 bytes, little-endian:
///    0  conversation, 4             12  number, 4: data are counted, answers name what arrived
///    4  kind, 1                     16  all data below this number have arrived, 4
///    5  pieces that follow, 1       20  length, 4
///    6  room for data, 2            24  data: a message, or a piece of one
///    8  time of sending, 4
/// </code>
/// </summary>
public sealed class Kcp(uint conversation, Action<byte[], int> output)
{
    /// <summary>Bytes of a datagram.</summary>
    public const int Mtu = 1400;
    /// <summary>Segments under way, and segments kept for the caller. A longer message could never arrive.</summary>
    public const int Window = 32;

    const int Head = 24, MostData = Mtu - Head;
    const int Interval = 10; // between two looks at the clock
    const int FirstTimeout = 200, LeastTimeout = 30, MostTimeout = 60_000; // until an answer is missed
    const int SignsOfLoss = 2; // answers to later data, while there is new data to send
    const int FirstProbe = 7_000, MostProbe = 120_000; // between questions to an end without room

    const byte Data = 81, Answer = 82, AskRoom = 83, TellRoom = 84;

    struct Sent
    {
        public byte[] Data;
        public byte Following;
        public bool Arrived;
        public uint Time, Due;
        public int Timeout; // 0 before the first time
        public int Overtaken; // later data arrived first
    }

    struct Received
    {
        public byte[]? Data;
        public byte Following;
    }

    readonly byte[] datagram = new byte[Mtu];
    int filled;

    // Numbers below one have been dealt with; a place in a window is the number modulo its size.
    readonly Queue<(byte[] Data, byte Following)> waiting = new();
    readonly Sent[] sent = new Sent[Window];
    uint firstSent, nextSent;
    uint theirRoom = Window;
    uint probeAt;
    int probeWait;
    bool askRoom;

    readonly Received[] received = new Received[Window];
    readonly List<(uint Number, uint Time)> answers = [];
    uint firstReceived, nextReceived; // not handed out yet; not arrived yet
    bool tellRoom;

    int timeout = FirstTimeout, trip, spread; // of the way there and back: its mean and how much it varies

    uint Room => Window - (nextReceived - firstReceived);

    /// <summary>How much later one time or number is than another; both wrap.</summary>
    static int Behind(uint later, uint earlier) => (int)(later - earlier);

    // ---- messages ----

    /// <summary>Goes out with the next update. False when the message is too long ever to arrive.</summary>
    public bool Send(ReadOnlySpan<byte> message)
    {
        int pieces = Math.Max(1, (message.Length + MostData - 1) / MostData);
        if (pieces > Window) return false;
        while (--pieces >= 0)
        {
            int length = Math.Min(message.Length, MostData);
            waiting.Enqueue((message[..length].ToArray(), (byte)pieces));
            message = message[length..];
        }
        return true;
    }

    /// <summary>Pieces of messages that no window had room for.</summary>
    public int Waiting => waiting.Count;

    /// <summary>The length of the next message; -1 while there is none, the highest number when it can never be whole.</summary>
    public int PeekSize()
    {
        int length = 0;
        for (uint i = firstReceived; i != nextReceived; i++)
        {
            ref Received piece = ref received[i % Window];
            length += piece.Data!.Length;
            if (piece.Following == 0) return length;
        }
        return Room > 0 ? -1 : int.MaxValue;
    }

    /// <summary>Copies the next message and answers its length; -1 when there is none, or it is longer than the buffer.</summary>
    public int Recv(Span<byte> buffer)
    {
        int length = PeekSize();
        if (length < 0 || length > buffer.Length) return -1;
        tellRoom |= Room == 0;
        bool more = true;
        while (more)
        {
            ref Received piece = ref received[firstReceived++ % Window];
            piece.Data.CopyTo(buffer);
            buffer = buffer[piece.Data!.Length..];
            piece.Data = null;
            more = piece.Following > 0;
        }
        return length;
    }

    // ---- datagrams ----

    /// <summary>Takes a datagram from the other end. False when it can't be one of this conversation.</summary>
    public bool Input(ReadOnlySpan<byte> segments, uint now)
    {
        if (segments.Length < Head) return false;
        while (segments.Length >= Head)
        {
            byte kind = segments[4], following = segments[5];
            uint time = BinaryPrimitives.ReadUInt32LittleEndian(segments[8..]),
                number = BinaryPrimitives.ReadUInt32LittleEndian(segments[12..]);
            uint length = BinaryPrimitives.ReadUInt32LittleEndian(segments[20..]);
            if (BinaryPrimitives.ReadUInt32LittleEndian(segments) != conversation || kind is < Data or > TellRoom
                || length > segments.Length - Head) return false;
            theirRoom = BinaryPrimitives.ReadUInt16LittleEndian(segments[6..]);
            TakeAnswer(BinaryPrimitives.ReadUInt32LittleEndian(segments[16..]));

            if (kind == Data) TakeData(number, time, following, segments.Slice(Head, (int)length));
            else if (kind == AskRoom) tellRoom = true;
            else if (kind == Answer)
            {
                if (Behind(now, time) is >= 0 and var way) Measure(way);
                TakeAnswer(number, time);
            }
            segments = segments[(Head + (int)length)..];
        }
        return true;
    }

    void TakeData(uint number, uint time, byte following, ReadOnlySpan<byte> data)
    {
        if (Behind(number, firstReceived) >= Window) return;
        answers.Add((number, time)); // also when it came before: that answer may have been lost
        if (Behind(number, nextReceived) < 0 || received[number % Window].Data is not null) return;
        received[number % Window] = new() { Data = data.ToArray(), Following = following };
        while (Room > 0 && received[nextReceived % Window].Data is not null) nextReceived++;
    }

    /// <summary>All below this number has arrived.</summary>
    void TakeAnswer(uint below)
    {
        if (Behind(below, nextSent) > 0) return;
        while (Behind(below, firstSent) > 0) sent[firstSent++ % Window] = default;
    }

    /// <summary>This one has arrived, at the time when it was sent last.</summary>
    void TakeAnswer(uint number, uint time)
    {
        if (Behind(number, firstSent) < 0 || Behind(number, nextSent) >= 0 || sent[number % Window].Arrived) return;
        sent[number % Window].Arrived = true;
        for (uint i = firstSent; i != number; i++)
            if (Behind(time, sent[i % Window].Time) >= 0) sent[i % Window].Overtaken++;
        while (firstSent != nextSent && sent[firstSent % Window].Arrived) sent[firstSent++ % Window] = default;
    }

    void Measure(int way)
    {
        if (trip == 0) (trip, spread) = (way, way / 2);
        else (trip, spread) = ((7 * trip + way) / 8, (3 * spread + Math.Abs(way - trip)) / 4);
        trip = Math.Max(trip, 1);
        timeout = Math.Clamp(trip + Math.Max(Interval, 4 * spread), LeastTimeout, MostTimeout);
    }

    // ---- time ----

    /// <summary>When to call <see cref="Update"/> next, if nothing comes in or goes out before.</summary>
    public uint Check(uint now)
    {
        if (answers.Count > 0 || waiting.Count > 0 && Behind(firstSent + Math.Min(theirRoom, Window), nextSent) > 0) return now;
        int rest = Interval;
        for (uint i = firstSent; i != nextSent; i++)
            if (!sent[i % Window].Arrived) rest = Math.Min(rest, Behind(sent[i % Window].Due, now));
        return now + (uint)Math.Max(rest, 0);
    }

    /// <summary>Sends answers, new data and what seems lost.</summary>
    public void Update(uint now)
    {
        foreach ((uint number, uint time) in answers) Write(Answer, number, time);
        answers.Clear();
        Probe(now);
        if (askRoom) Write(AskRoom, 0, now);
        if (tellRoom) Write(TellRoom, 0, now);
        askRoom = tellRoom = false;

        bool fresh = false;
        while (Behind(firstSent + Math.Min(theirRoom, Window), nextSent) > 0 && waiting.TryDequeue(out (byte[] Data, byte Following) next))
        {
            sent[nextSent++ % Window] = new() { Data = next.Data, Following = next.Following };
            fresh = true;
        }
        for (uint i = firstSent; i != nextSent; i++)
        {
            ref Sent segment = ref sent[i % Window];
            if (segment.Arrived) continue;
            if (segment.Timeout == 0 || segment.Overtaken >= (fresh ? SignsOfLoss : 1)) segment.Timeout = timeout;
            else if (Behind(now, segment.Due) >= 0) segment.Timeout = Math.Min(segment.Timeout + timeout / 2, MostTimeout);
            else continue;
            (segment.Overtaken, segment.Time, segment.Due) = (0, now, now + (uint)segment.Timeout);
            Write(Data, i, now, segment.Following, segment.Data);
        }
        Flush();
    }

    /// <summary>The other end says when it has room again; that word may be lost.</summary>
    void Probe(uint now)
    {
        if (theirRoom > 0) probeWait = 0;
        else if (probeWait == 0 || Behind(now, probeAt) >= 0)
        {
            askRoom = probeWait > 0;
            probeWait = Math.Clamp(probeWait + probeWait / 2, FirstProbe, MostProbe);
            probeAt = now + (uint)probeWait;
        }
    }

    void Write(byte kind, uint number, uint time, byte following = 0, ReadOnlySpan<byte> data = default)
    {
        if (filled + Head + data.Length > Mtu) Flush();
        Span<byte> head = datagram.AsSpan(filled);
        BinaryPrimitives.WriteUInt32LittleEndian(head, conversation);
        (head[4], head[5]) = (kind, following);
        BinaryPrimitives.WriteUInt16LittleEndian(head[6..], (ushort)Room);
        BinaryPrimitives.WriteUInt32LittleEndian(head[8..], time);
        BinaryPrimitives.WriteUInt32LittleEndian(head[12..], number);
        BinaryPrimitives.WriteUInt32LittleEndian(head[16..], nextReceived);
        BinaryPrimitives.WriteUInt32LittleEndian(head[20..], (uint)data.Length);
        data.CopyTo(head[Head..]);
        filled += Head + data.Length;
    }

    void Flush()
    {
        if (filled > 0) output(datagram, filled);
        filled = 0;
    }
}
