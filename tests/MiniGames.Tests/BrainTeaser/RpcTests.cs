/*
 * Exercises RPCClient over a loopback socket, with the test itself as the server that accepts the
 * connection and sends or reads raw bytes. The client's callbacks write what happens into one
 * list, heard, and the tests compare that list, or its growth, with what they expect. Messages
 * arrive as frames pass, so Until and the tests' own loops must step the world while they wait.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using ryxTessolin.Plugins.Corvane.VemCore.Manager;
using ryxTessolin.Plugins.Corvane.VemCore.Network.RPC;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>A client before a server that is written here byte by byte.</summary>
public sealed class RpcTests : IDisposable
{
    readonly World world = new();
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly List<string> heard = [];
    readonly RPCClient client = new() { HeartCmd = 9 };

    public RpcTests()
    {
        listener.Start();
        _ = Runloop.Instance;
        client.OnConnectResultCallback = success => heard.Add($"connected {success}");
        client.OnDisconnectCallback = () => heard.Add("disconnected");
        client.OnOneRPCDataFinishCallback = (command, text) => heard.Add($"{command} {text}");
    }

    public void Dispose()
    {
        client.Close();
        GameManager.Shutdown();
        listener.Stop();
        world.Dispose();
    }

    /// <summary>
    /// The listener asks for port 0, so the system picks a free one, which can be read here once
    /// Start has run.
    /// </summary>
    int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    void Until(int messages)
    {
        for (long start = Environment.TickCount64; heard.Count < messages; Thread.Sleep(1))
        {
            Assert.True(Environment.TickCount64 - start < 10_000, "heard only: " + string.Join('|', heard));
            world.Step(0.01);
        }
    }

    Socket Connect()
    {
        client.Connect("127.0.0.1", Port);
        Socket peer = listener.AcceptSocket();
        peer.NoDelay = true;
        // The argument is worked out before the wait begins, so this waits for one entry more than
        // there is now: the result of this connect.
        Until(heard.Count + 1);
        return peer;
    }

    static byte[] Message(ushort command, string text)
    {
        RPCData data = RPCData.Create();
        Assert.True(data.SetData(command, text));
        return data.FullData;
    }

    static byte[] Receive(Socket peer, int count)
    {
        byte[] bytes = new byte[count];
        // A stream socket may hand over fewer bytes than asked for, so the pieces are gathered
        // until count is reached.
        for (int at = 0; at < count;) at += peer.Receive(bytes, at, count - at, SocketFlags.None);
        return bytes;
    }

    [Fact]
    public void Messages_pass_in_whatever_pieces_they_come()
    {
        client.SendTimeout = 0; // may take any time
        using Socket peer = Connect();
        string longText = string.Concat(Enumerable.Range(0, 600).Select(static i => $"{i % 7}é"));
        byte[] packed = Message(4, longText), packedToo = [.. packed];
        packedToo[2] = 6;
        Assert.Equal(5, packed[2]);
        Assert.True(packed.Length < longText.Length);
        byte[] all = [.. Message(1, "one"), .. Message(9, ""), .. Message(2, ""), .. packed, .. packedToo, .. Message(3, "three")];
        // Twelve single bytes, then eleven, then the rest. The first message takes 7 + 3 = 10
        // bytes, so the cut at 12 falls inside the head of the next one.
        foreach (byte[] piece in all[..12].Select(static one => new[] { one }).Append(all[12..23]).Append(all[23..]))
        {
            peer.Send(piece);
            Thread.Sleep(1);
        }
        // Six are the connect result and five messages. Command 9 is the client's HeartCmd and
        // isn't passed on to the callback.
        Until(6);
        Assert.Equal(["connected True", "1 one", "2 ", $"4 {longText}", $"4 {longText}", "3 three"], heard);

        // What is sent goes out in order, from several threads, each with a number of its own.
        Parallel.For(0, 50, i =>
        {
            RPCData data = RPCData.Create();
            data.SetData(7, $"{i:00}");
            client.SendData(data);
        });
        // Nine bytes are a head of seven and two digits. The threads finish in no fixed order,
        // hence the sorting before the texts are compared.
        byte[][] came = [.. Enumerable.Range(0, 50).Select(_ => Receive(peer, 9))];
        Assert.Equal(Enumerable.Range(0, 50).Select(static i => $"{i:00}"),
            came.Select(static message => Encoding.ASCII.GetString(message, 7, 2)).Order());
        // The number stands in the first two bytes, high byte first: 1 and 4 would be 260.
        Assert.Equal(50, came.Select(static m => m[0] << 8 | m[1]).Distinct().Count());
        Assert.All(came, static m => Assert.Equal([1, 0, 2, 0, 7], m[2..7]));

        byte[] noise = new byte[70_000]; // can't be packed into what a head can tell
        new Random(1).NextBytes(noise);
        // The length has two bytes in the head and so ends at 65,535; random bytes don't shrink
        // below that, and SetData answers false.
        Assert.False(RPCData.Create().SetData(1, noise, noise.Length));
    }

    /// <summary>Each is small on the line, and large here.</summary>
    [Fact]
    public void A_flood_of_bombs_holds_up_no_frame()
    {
        using Socket peer = Connect();
        byte[] bomb = Message(1, new('x', 4 << 20));
        Task flood = Task.Run(() =>
        {
            try { for (int i = 0; i < 2000; i++) peer.Send(bomb); }
            catch (SocketException) { } // the test is over
        });
        client.OnOneRPCDataFinishCallback = (_, text) => heard.Add($"{text.Length}");
        Assert.False(SpinWait.SpinUntil(() => flood.IsCompleted, 1000), "the peer isn't held back");
        for (int i = 0; i < 10; i++)
        {
            int was = heard.Count;
            world.Step(0.01);
            // However much is waiting, one frame hands over one message at most.
            Assert.InRange(heard.Count - was, 0, 1);
            Thread.Sleep(20);
        }
        // The connect result is already in the list, so this asks for 4 to 10 messages out of ten
        // frames.
        Assert.InRange(heard.Count, 5, 11);
    }

    [Fact]
    public void A_lie_ends_the_connection_and_an_old_one_says_nothing_of_the_new()
    {
        Socket peer = Connect();
        // The head announces 8 bytes for command 1: four that claim an unpacked size of
        // 0x7fffffff, and four of content.
        peer.Send([0, 1, 5, 0, 8, 0, 1, 0x7f, 255, 255, 255, 1, 2, 3, 4]); // four bytes that would become two gigabytes
        Until(2);
        Assert.Equal("disconnected", heard[^1]);
        Assert.False(client.IsConnected);

        // The second Connect replaces the first without a "disconnected", and closing the old peer
        // afterwards must add nothing either.
        Socket first = Connect(), second = Connect();
        first.Dispose();
        second.Send(Message(1, "new"));
        Until(5);
        client.Close();
        second.Dispose();
        for (int i = 0; i < 50; i++)
        {
            world.Step(0.01);
            Thread.Sleep(1);
        }
        Assert.Equal(["connected True", "disconnected", "connected True", "connected True", "1 new"], heard);

        listener.Stop();
        client.Connect("127.0.0.1", 1);
        Until(6);
        Assert.Equal("connected False", heard[^1]);
    }
}
