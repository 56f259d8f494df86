/*
 * Serves UDP guests from one thread, which alone touches the visits and their links. Run takes
 * datagrams one at a time through Receive, and about every 5 ms lets Update move queued messages
 * into the links. A datagram of four bytes is a signal: 0 asks for a conversation number,
 * 0x02020202 is goodbye. Longer ones go through Take into the link, and whole messages from there
 * to the room. However a visit ends, End removes it, sends goodbye and tells the room if he had
 * become a guest.
 */
using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Ostra.Base;

namespace GameServer;

/// <summary>
/// Lets guests in who come by UDP, and holds all their conversations on one thread. It can lose datagrams on purpose, to show
/// what becomes of a game in a bad network.
/// </summary>
sealed class UdpDoor : IDisposable
{
    const int Silence = 10_000;     // milliseconds after which a guest is gone
    const int Step = 5;
    const int MostWaiting = 200_000;
    const int MostGuests = 1000;    // whoever asks costs memory, and may lie about where he is

    sealed class Visit(IPEndPoint place, uint conversation, Kcp link)
    {
        public readonly IPEndPoint Place = place;
        public readonly uint Conversation = conversation;
        public readonly Kcp Link = link;
        /// <summary>
        /// Concurrent, since its Enqueue is handed to the room, which may call it from other
        /// threads than this door's.
        /// </summary>
        public readonly ConcurrentQueue<byte[]> ToSend = new();
        public Guest? Guest;        // from his first message on
        public long Heard = Environment.TickCount64;
    }

    static readonly byte[] goodbye = [2, 2, 2, 2];

    readonly Room room;
    readonly double lose;
    readonly Socket socket;
    readonly Dictionary<IPEndPoint, Visit> visits = [];
    readonly Thread thread;
    readonly byte[] datagram = new byte[65536], message = new byte[16384];
    volatile bool ends;

    public UdpDoor(Room room, IPAddress address, int port, double lose)
    {
        (this.room, this.lose) = (room, lose);
        socket = new(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(address, port));
        thread = new(Run) { IsBackground = true, Name = "UDP door" };
        thread.Start();
    }

    public void Dispose()
    {
        ends = true;
        // Run says goodbye to the remaining guests on its way out and needs the open socket for
        // it, so the thread is awaited first.
        thread.Join();
        socket.Dispose();
    }

    void Run()
    {
        long next = 0;
        while (!ends)
        {
            try
            {
                // Poll counts in microseconds: 5 * 1000 is a wait of 5 ms at most, so updates and
                // the look at "ends" come round without traffic, too.
                if (socket.Poll(Step * 1000, SelectMode.SelectRead)) Receive();
            }
            catch (SocketException) { }   // somebody's computer says that nobody listens there any more
            // Under steady traffic Poll returns at once; this keeps the updates from running after
            // every datagram.
            if (Environment.TickCount64 < next) continue;
            next = Environment.TickCount64 + Step;
            // A copy, because Update may remove the visit from the dictionary through End.
            foreach (Visit visit in visits.Values.ToArray()) Update(visit);
        }
        foreach (Visit visit in visits.Values.ToArray()) End(visit, "the server ends");
    }

    static uint Now => (uint)Environment.TickCount64;

    /// <summary>
    /// Drawn anew for each datagram, in both directions: with 0.1, a question and its answer both
    /// get through in 0.9 * 0.9 = 81 of 100 cases.
    /// </summary>
    bool Lost => lose > 0 && Random.Shared.NextDouble() < lose;

    void Receive()
    {
        EndPoint from = new IPEndPoint(socket.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any, 0);
        int length = socket.ReceiveFrom(datagram, ref from);
        IPEndPoint place = (IPEndPoint)from;
        if (Lost || length < 4) return;
        uint word = BinaryPrimitives.ReadUInt32LittleEndian(datagram);
        if (!visits.TryGetValue(place, out Visit? visit))
        {
            if (length != 4 || word != 0)
            {
                Send(place, goodbye, 4);   // he talks to a server that was here before
                return;
            }
            if (visits.Count >= MostGuests) return;
            // From 1 up, as 0 is the word by which a newcomer asks.
            uint conversation = (uint)RandomNumberGenerator.GetInt32(1, int.MaxValue);
            visit = new(place, conversation, new(conversation, (data, size) => Send(place, data, size)));
            visits[place] = visit;
        }
        visit.Heard = Environment.TickCount64;
        if (length > 4) Take(visit, length);
        else if (word == 0) Send(place, BitConverter.GetBytes(visit.Conversation), 4);
        else if (word == 0x02020202) End(visit, "no word from here reached him");
    }

    void Take(Visit visit, int length)
    {
        visit.Link.Input(datagram.AsSpan(0, length), Now);
        try
        {
            while (visit.Link.PeekSize() is >= 0 and var size)
            {
                if (size > message.Length) throw new InvalidDataException($"A message is longer than {message.Length} bytes");
                // Asking for a number makes no guest yet; the room hears of him with his first
                // whole message.
                visit.Guest ??= room.Enter(visit.ToSend.Enqueue, "UDP");
                room.Take(visit.Guest, message.AsSpan(0, visit.Link.Recv(message)));
            }
        }
        catch (InvalidDataException e)
        {
            End(visit, e.Message);
        }
    }

    void Update(Visit visit)
    {
        if (Environment.TickCount64 - visit.Heard > Silence)
        {
            End(visit, "nothing was heard of him for ten seconds");
            return;
        }
        // Messages stay in this queue while the link's window is full, so its length shows how far
        // he is behind.
        if (visit.ToSend.Count > MostWaiting)
        {
            End(visit, $"he leaves more than {MostWaiting} messages unread");
            return;
        }
        while (visit.Link.Waiting < Kcp.Window && visit.ToSend.TryDequeue(out byte[]? next)) visit.Link.Send(next);
        visit.Link.Update(Now);
    }

    void End(Visit visit, string why)
    {
        visits.Remove(visit.Place);
        Send(visit.Place, goodbye, 4);
        if (visit.Guest is not null) room.Leave(visit.Guest, why);
    }

    void Send(IPEndPoint place, byte[] data, int length)
    {
        if (Lost) return;
        try { socket.SendTo(data, 0, length, SocketFlags.None, place); }
        catch (SocketException) { }
    }
}
