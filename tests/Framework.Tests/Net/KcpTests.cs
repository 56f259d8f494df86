/*
 * Lets Kcp ends talk to each other, or to hand-made datagrams, without sockets or a real clock. An
 * end sends through the callback given to its constructor; Network keeps each datagram until it is
 * due, and the test moves the time, calls Deliver and then Update. Since delays and losses come
 * from seeded generators, a failing run can be repeated.
 */
using Ostra.Base;

namespace Framework.Tests;

/// <summary>Two ends of a conversation with a network between them that a test decides about. Time is stepped.</summary>
public class KcpTests
{
    /// <summary>Carries datagrams both ways, each after a delay of its own.</summary>
    sealed class Network(int seed, double loss, int delay, int jitter)
    {
        readonly System.Random random = new(seed);
        readonly PriorityQueue<(Kcp To, byte[] Datagram), uint> underWay = new();

        public uint Now;
        public int Carried;

        public void Carry(Kcp to, byte[] data, int length)
        {
            Assert.InRange(length, 1, Kcp.Mtu);
            Carried++;
            // Of the datagrams that aren't lost, one in twenty comes twice: at a loss of 0.2 that
            // is 20 % never, 76 % once and 4 % doubled. Each copy draws its own delay and so may
            // overtake others, and holds its own bytes, whatever the sender does with its buffer
            // later.
            for (int copies = random.NextDouble() < loss ? 0 : random.NextDouble() < 0.05 ? 2 : 1; copies > 0; copies--)
                underWay.Enqueue((to, data[..length]), Now + (uint)(delay + random.Next(jitter + 1)));
        }

        public void Deliver()
        {
            // Goes by due time, not by order of sending; the queue promises no order among
            // datagrams due at the same moment.
            while (underWay.TryPeek(out _, out uint due) && due <= Now)
            {
                (Kcp to, byte[] datagram) = underWay.Dequeue();
                Assert.True(to.Input(datagram, Now));
            }
        }
    }

    /// <summary>
    /// The content follows from the number alone, so the receiver can rebuild what it expects.
    /// Numbers such as 0 and 90 give empty messages, and 7, 57 and so on give 16,000 bytes, which
    /// need many datagrams.
    /// </summary>
    static byte[] Message(int number)
    {
        byte[] message = new byte[number % 50 == 7 ? 16_000 : number % 90];
        new System.Random(number).NextBytes(message);
        return message;
    }

    [Theory]
    [InlineData(0, 0, 0, 2_500)]
    [InlineData(0.2, 30, 40, 11_000)]
    [InlineData(0.5, 30, 0, 20_000)]
    public void Messages_arrive_once_and_in_order(double loss, int delay, int jitter, int patience)
    {
        const int count = 1000;
        Network network = new(1, loss, delay, jitter);
        // Each callback refers to the other end, so both variables must exist before either is
        // built; nothing is sent until both are set.
        Kcp one = null!, other = null!;
        one = new(7, (data, length) => network.Carry(other, data, length));
        other = new(7, (data, length) => network.Carry(one, data, length));
        byte[] buffer = new byte[16_384];
        int sent = 0;
        Queue<Kcp> missing = [];
        int[] got = [0, 0];
        for (uint time = 0; got[0] < count || got[1] < count; time++)
        {
            Assert.InRange((int)time, 0, patience);
            network.Now = time;
            network.Deliver();
            // One message each way at every second tick, so the last leaves at 1998; even the
            // perfect network needs most of its 2,500.
            if (sent < count && time % 2 == 0)
            {
                Assert.True(one.Send(Message(sent)) && other.Send(Message(sent)));
                sent++;
            }
            foreach ((Kcp end, int i) in new[] { (one, 0), (other, 1) })
            {
                // Zero is the size of an empty message, and only a negative size means that none
                // is ready.
                while (end.PeekSize() >= 0)
                {
                    int length = end.Recv(buffer);
                    Assert.True(buffer.AsSpan(0, length).SequenceEqual(Message(got[i]++)));
                }
                if (time % 16 == 0) end.Update(time);
            }
        }
    }

    [Fact]
    public void A_datagram_stands_as_the_protocol_has_it_and_the_clock_may_wrap()
    {
        List<byte[]> sent = [];
        Kcp end = new(0x04030201, (data, length) => sent.Add(data[..length]));
        Assert.True(end.Send("hi"u8));
        // The clock wraps 51 ticks later, so the repeat at start + 200 carries the time 149.
        uint start = uint.MaxValue - 50;
        end.Update(start);
        byte[] segment = [1, 2, 3, 4, 81, 0, 32, 0, 0xCD, 0xFF, 0xFF, 0xFF, 0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0, (byte)'h', (byte)'i'];
        Assert.Equal([segment], sent);

        // Up to start + 190 the end keeps waiting; the second copy leaves at 200 and differs only
        // in its time stamp.
        for (uint i = 0; i < 200; i += 10) end.Update(start + i);
        Assert.Single(sent);
        end.Update(start + 200); // nobody answered
        segment[8..12].AsSpan().Clear();
        BitConverter.TryWriteBytes(segment.AsSpan(8), start + 200);
        Assert.Equal(segment, sent[1]);

        // Its answer, which was sent at the same time as data for us.
        byte[] answer = [1, 2, 3, 4, 82, 0, 32, 0, .. segment[8..12], 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0];
        Assert.True(end.Input([.. answer, .. segment], start + 230));
        end.Update(start + 230);
        // One acknowledgement for the data that came along: the window has shrunk from 32 to 31
        // because the message lies unread, and 1 is the next number expected. The end's own
        // message was confirmed, so nothing follows later.
        Assert.Equal([1, 2, 3, 4, 82, 0, 31, 0, .. segment[8..12], 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0], sent[2]);
        end.Update(start + 100_000);
        Assert.Equal(3, sent.Count);
    }

    [Fact]
    public void An_end_without_room_is_asked_until_it_has_some()
    {
        Network network = new(1, 0, 5, 0);
        Kcp one = null!, other = null!;
        one = new(7, (data, length) => network.Carry(other, data, length));
        // its word of new room gets lost
        other = new(7, (data, length) => { if (network.Now is < 1000 or > 3000) network.Carry(one, data, length); });
        // More than the 32 that the receiver has room for, and it reads nothing before 2000, so
        // the sender has to stop and ask.
        for (int i = 0; i < 40; i++) one.Send([(byte)i]);
        byte[] buffer = new byte[10];
        int got = 0;
        for (; network.Now < 20_000 && got < 40; network.Now++)
        {
            network.Deliver();
            if (network.Now >= 2000)
                while (other.PeekSize() >= 0) Assert.Equal((1, got++), (other.Recv(buffer), buffer[0]));
            one.Update(network.Now);
            other.Update(network.Now);
        }
        Assert.Equal(40, got);
        // Few datagrams for so long a time: the questions must be spaced out, not repeated at each
        // update.
        Assert.InRange(network.Carried, 4, 20);
    }

    [Fact]
    public void Damaged_and_hostile_datagrams_do_no_harm()
    {
        List<byte[]> sent = [];
        Kcp end = new(7, (data, length) => sent.Add(data[..length]));
        end.Send("hi"u8);
        end.Update(0);
        byte[] good = sent[0];
        for (int i = 0; i < good.Length; i++) end.Input(good.AsSpan(0, i), 5);
        System.Random random = new(3);
        for (int i = 0; i < 100_000; i++)
        {
            byte[] bad = [.. good, .. good];
            // The first four bytes stay whole, since they name the conversation, and a wrong one
            // would be turned away before the rest was read.
            for (int j = random.Next(1, 5); j > 0; j--) bad[random.Next(4, bad.Length)] = (byte)random.Next(256);
            end.Input(bad, (uint)i);
            if (i % 100 == 0) end.Update((uint)i);
            // Takes out what got through, so that a full window doesn't keep later datagrams from
            // being looked into.
            if (end.PeekSize() is >= 0 and < 1000) end.Recv(new byte[1000]);
        }
        Assert.False(end.Send(new byte[Kcp.Window * Kcp.Mtu]));

        // A message that never ends is told from one that isn't whole yet.
        Kcp victim = new(7, (_, _) => { });
        for (byte i = 0; i < Kcp.Window; i++)
        {
            Assert.Equal(-1, victim.PeekSize());
            (good[5], good[12]) = (200, i);
            victim.Input(good, 5);
        }
        Assert.Equal(int.MaxValue, victim.PeekSize());
    }
}
