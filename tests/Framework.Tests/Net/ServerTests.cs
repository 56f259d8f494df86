/*
 * Runs the servers on loopback with real sockets and checks that a misbehaving guest is cut off
 * while the others stay. The constructor ties one room to a TCP and a UDP door, and what the room
 * reports goes into a list under a lock. Each test acts as the guests: the enemy writes until its
 * connection breaks, then the friend must still hear what is said. The RPC test does the same with
 * a door of its own.
 */
using System.Net;
using System.Net.Sockets;
using GameServer;
using Ostra.Base;
using Ostra.Common;
using ryxTessolin.Plugins.Corvane.VemCore.Network.RPC;

namespace Framework.Tests;

/// <summary>The server for developers, with guests who mean no good.</summary>
public sealed class ServerTests : IDisposable
{
    readonly List<string> log = [];
    readonly TcpDoor tcp;
    readonly UdpDoor udp;

    public ServerTests()
    {
        Room room = new(line => { lock (log) log.Add(line); });
        tcp = new(room, IPAddress.Loopback, 0);
        // Port 0 lets the system pick a free TCP port, so the TCP door has to exist before the UDP
        // door can be given its number.
        udp = new(room, IPAddress.Loopback, tcp.Port, 0);
    }

    public void Dispose()
    {
        udp.Dispose();
        tcp.Dispose();
    }

    static byte[] Segment(uint action, string text, int flag = 0)
    {
        // The body is eight header bytes and the text, led by its length in two bytes, low byte
        // first. "buy" makes 11 bytes, so the segment begins 0B 00; with the flag 0x80 it begins
        // 0B 80.
        byte[] body = [0, 0, 1, 0, (byte)action, 0, 0, 0, .. System.Text.Encoding.UTF8.GetBytes(text)];
        return [(byte)body.Length, (byte)(body.Length >> 8 | flag), .. body];
    }

    public static TheoryData<string> Hostile => ["a flood", "a cut header", "a bomb", "nonsense", "a message without end"];

    [Theory, MemberData(nameof(Hostile))]
    public void Whoever_misbehaves_is_shown_out_and_the_others_talk_on(string what)
    {
        using TcpClient friend = new("localhost", tcp.Port) { ReceiveTimeout = 10_000 }, enemy = new("localhost", tcp.Port);
        // The full packet announces 0x3FFF, which is 16383, and brings just as many zeros. The
        // bomb is small on the wire but unpacks to 100,000 bytes.
        byte[] bomb = Lzo.Compress(new byte[100_000]), full = [0xFF, 0x3F, .. new byte[16383]];
        byte[] packet = what switch
        {
            "a flood" => Segment(Room.Say, "buy"),
            "a cut header" => [3, 0, 1, 2, 3],
            "a bomb" => [(byte)bomb.Length, (byte)(bomb.Length >> 8 | 0x80), .. bomb],
            "nonsense" => Segment(Room.Say, "what?", 0x80),
            _ => full,
        };
        Assert.ThrowsAny<IOException>(() =>
        {
            // A write can still succeed just after the other side has closed, so the enemy goes on
            // until one fails. Small packets are spaced by a millisecond.
            for (int i = 0; i < 100_000; i++)
            {
                enemy.GetStream().Write(packet);
                if (packet.Length < 1000) Thread.Sleep(1);
            }
        });
        friend.GetStream().Write(Segment(Room.Say, "still here"));
        byte[] got = new byte[100_000];
        int length = 0;
        while (!System.Text.Encoding.UTF8.GetString(got, 0, length).Contains("\nstill here"))
            length += friend.GetStream().Read(got, length, got.Length - length);
        // One such line means that the enemy went and the friend did not.
        lock (log) Assert.Single(log, line => line.Contains("has gone"));
    }

    [Fact]
    public void A_guest_who_talks_to_an_earlier_server_is_told_so()
    {
        using UdpClient client = new("127.0.0.1", tcp.Port) { Client = { ReceiveTimeout = 5000 } };
        IPEndPoint? from = null;
        client.Send([1, 1, 1, 1]);
        Assert.Equal([2, 2, 2, 2], client.Receive(ref from));
        client.Send([0, 0, 0, 0]);
        byte[] conversation = client.Receive(ref from);
        client.Send([0, 0, 0, 0]);      // the answer may have been lost
        // Asking twice must give the same number, or a client that missed the first answer would
        // end up with another conversation.
        Assert.Equal(conversation, client.Receive(ref from));
        Assert.NotEqual(0u, BitConverter.ToUInt32(conversation));
    }

    [Fact]
    public void Guests_by_rpc_hear_each_other_but_no_flood()
    {
        static RPCData Message(string text)
        {
            RPCData data = RPCData.Create();
            data.SetData(1, text);
            return data;
        }
        using RpcDoor door = new(IPAddress.Loopback, 0, log.Add);
        using TcpClient friend = new("localhost", door.Port) { ReceiveTimeout = 10_000 }, enemy = new("localhost", door.Port);
        Assert.ThrowsAny<IOException>(() =>
        {
            for (int i = 0; i < 100_000; i++)
            {
                enemy.GetStream().Write(Message("""{"text":"buy"}""").FullData);
                Thread.Sleep(1);
            }
        });
        friend.GetStream().Write(Message("""{"text":"still here"}""").FullData);
        using StreamReader heard = new(friend.GetStream());
        string all = "";
        while (!all.EndsWith("\"text\":\"still here\"}")) all += (char)heard.Read();
        Assert.Contains("buy", all);
    }
}
