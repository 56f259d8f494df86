/*
 * Checks the UDP client's handshake, keep-alive, errors and message assembly against a plain
 * socket, then its exchange with a separate KCP program. In UdpTests the client does its work
 * inside update and takes the time from the argument, so seconds of protocol time pass in a
 * moment. Link performs the handshake, Tell sends one datagram and steps the client until it
 * reports something, and Step lets time run and collects what the server got. Events arrive
 * through ISocketSink as lines in news, which the tests compare in order. LossyTests goes through
 * Lua and the scripting front instead, in real time.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Engine;
using Ostra.Base;
using Scripting;
using Front = Ostra.Script.Net;

namespace Framework.Tests;

/// <summary>The UDP client with a server that is a bare socket. Its clock is told.</summary>
public sealed class UdpTests : ISocketSink, IDisposable
{
    readonly UdpClient server = new(new IPEndPoint(IPAddress.Loopback, 0));
    readonly UDPSocketClient client = new();
    readonly uint start = UDPSocketClient.iclock();
    readonly List<string> news = [];
    /// <summary>
    /// Filled in by Next with the client's address. Tell sends to it, so a test must receive
    /// something before it can tell anything.
    /// </summary>
    IPEndPoint? from;

    public UdpTests()
    {
        server.Client.ReceiveTimeout = 5000;
        client.SetSink(this);
        client.SetSocketID(5);
        client.CreateConnection("127.0.0.1", ((IPEndPoint)server.Client.LocalEndPoint!).Port);
    }

    public void Dispose()
    {
        client.Disconnect();
        client.Close();
        // The client's sending thread may still be running after Close, so the server's socket is
        // kept until the client reports that it can close.
        Assert.True(SpinWait.SpinUntil(client.CanClose, 5000));
        server.Dispose();
    }

    void ISocketSink.OnReceive(uint id, byte[] buffer, int offset, int size) =>
        news.Add($"{id}: {Convert.ToHexString(buffer, offset, size)}");
    void ISocketSink.OnConnect(uint id) => news.Add($"{id} stands");
    void ISocketSink.OnClose(uint id) => news.Add($"{id} closed");
    void ISocketSink.OnConnectError(uint id, SOCKET_ERROR reason) => news.Add($"{id} failed: {(int)reason}");
    void ISocketSink.OnReconnect(uint id) { }
    void ISocketSink.OnFinishSendData(QueueNode<NetData> node) => news.Add("sent");

    /// <summary>The next datagram that the server gets, as numbers.</summary>
    string Next() => Convert.ToHexString(server.Receive(ref from));

    /// <summary>Sends to the client, and steps it until it has noticed.</summary>
    void Tell(uint time, params byte[] datagram)
    {
        server.Send(datagram, from);
        int before = news.Count;
        // The clock stands still at the given time while the datagram finds its way. If the client
        // has nothing to report, the loop gives up after 500 rounds, which is normal for datagrams
        // that it ignores.
        for (int i = 0; i < 500 && news.Count == before; i++)
        {
            client.update(start + time);
            Thread.Sleep(1);
        }
    }

    void Link()
    {
        client.update(start + 1);
        Assert.Equal("00000000", Next());
        // The client asks with four zeros, and the server replies with conversation number 7, low
        // byte first. The extra 99 shows that bytes after the number do no harm.
        Tell(2, 7, 0, 0, 0, 99);
        Assert.Equal(["5 stands"], news);
    }

    [Fact]
    public void Who_was_disconnected_can_connect_again()
    {
        for (int time = 0; time < 3; time++)
        {
            Link();
            client.Disconnect();
            if (time > 0) Assert.True(SpinWait.SpinUntil(client.CanClose, 5000)); // the first time before the sending thread has ended
            while (server.Available > 0) Next();
            news.Clear();
            client.CreateConnection("127.0.0.1", ((IPEndPoint)server.Client.LocalEndPoint!).Port);
        }
    }

    /// <summary>
    /// Builds one KCP segment: a header of 24 bytes, then the data. It carries conversation 7 from
    /// Link, the segment's number, and how many pieces of the same message follow. The length goes
    /// low byte first, so 1300 becomes 20 and 5.
    /// </summary>
    static byte[] Data(int number, int following, params byte[] data) =>
        [7, 0, 0, 0, 81, (byte)following, 32, 0, 0, 0, 0, 0, (byte)number, 0, 0, 0, 0, 0, 0, 0, (byte)data.Length, (byte)(data.Length >> 8),
            0, 0, .. data];

    /// <summary>Lets frames pass, and gives all that the server got meanwhile.</summary>
    List<string> Step(uint first, uint last, uint by)
    {
        for (uint time = first; time <= last; time += by)
        {
            client.update(start + time);
            Thread.Sleep(1);
        }
        // The clock is told but the datagrams travel in real time, so the last ones get a moment
        // to arrive.
        Thread.Sleep(50);
        List<string> got = [];
        while (server.Available > 0) got.Add(Next());
        return got;
    }

    [Fact]
    public void A_server_that_does_not_answer_is_asked_every_half_second_for_five()
    {
        List<string> got = Step(1, 5301, 100);
        // Five seconds at two requests each would be about ten; the range leaves room for the
        // steps of 100.
        Assert.InRange(got.Count, 8, 10);
        Assert.All(got, one => Assert.Equal("00000000", one));
        Assert.Equal(["5 failed: 1"], news);
    }

    [Fact]
    public void A_quiet_link_is_kept_alive_until_the_server_is_silent_for_too_long()
    {
        Link();
        // The clock leaps almost 20 seconds in a single update. That must not count as silence of
        // the server, so no second line may appear in news.
        Step(20_000, 20_000, 1); // a program that stood still can't blame the server
        Assert.Single(news);
        Tell(20_001, Data(0, 0, 1));
        // After the data at 20,001 the server says nothing more. The client sends 01010101 about
        // once a second, gives up with reason 7 and says goodbye with 02020202.
        List<string> got = Step(20_050, 31_000, 25);
        Assert.Equal(["5 stands", "5: 01", "5 failed: 7"], news);
        Assert.InRange(got.Count(one => one == "01010101"), 8, 11);
        Assert.Equal("02020202", got[^1]);
    }

    [Theory]
    [InlineData(new byte[] { 2, 2, 2, 2 }, "5 failed: 8")]
    [InlineData(new byte[] { 1, 1, 1, 1 }, null)]
    [InlineData(new byte[] { 9 }, null)]
    public void Short_datagrams_keep_the_link_or_end_it(byte[] datagram, string? said)
    {
        Link();
        Tell(100, datagram);
        Tell(200, Data(0, 0, 1, 2));
        // After 02020202 the link is over and the data that follows is not delivered. The other
        // two datagrams are ignored, so the second line of news is the data itself.
        Assert.Equal(said ?? "5: 0102", news[1]);
        Assert.Equal(2, news.Count);
    }

    [Fact]
    public void An_answer_without_a_conversation_is_refused_and_the_next_one_taken()
    {
        client.update(start + 1);
        Next();
        // A conversation number of zero and a datagram of one byte are both refused with an
        // exception out of update, yet the client still waits and accepts the proper answer that
        // follows.
        Assert.Throws<InvalidDataException>(() => Tell(2, 0, 0, 0, 0));
        Assert.Throws<InvalidDataException>(() => Tell(2, 7));
        Tell(2, 7, 0, 0, 0);
        Assert.Equal(["5 stands"], news);
    }

    [Fact]
    public void Messages_that_no_buffer_holds_end_the_link()
    {
        Link();
        // Thirteen pieces, counted down from 12 to 0, form one message of 16,900 bytes.
        for (int i = 0; i < 13; i++) server.Send(Data(i, 12 - i, new byte[1300]), from);
        // A lone byte is ignored as a message; it is sent here so that Tell steps the client until
        // the failure is reported.
        Tell(5, 9);
        Assert.Equal(["5 stands", "5 failed: 3"], news);
    }
}

/// <summary>Scripts use UDP with another implementation of the protocol at the other end, and a network that loses a fifth.</summary>
public sealed class LossyTests
{
    const string Packages = "/usr/share/gocode";

    sealed class PeerFactAttribute : FactAttribute
    {
        public PeerFactAttribute()
        {
            if (!Tool.Exists("go") || !Directory.Exists(Packages + "/src/github.com/xtaci/kcp-go"))
                Skip = "not installed: go with a KCP package";
        }
    }

    [PeerFact]
    public void Messages_come_back_whole_from_another_implementation()
    {
        string peer = Path.Combine(Path.GetTempPath(), "ostra-kcp-peer");
        // With modules switched off, go looks for the KCP package under GOPATH, which is set to
        // the installed sources. Emptying GOFLAGS keeps settings of the machine out of the build.
        ProcessStartInfo build = new("go", ["build", "-o", peer, Path.Combine(AppContext.BaseDirectory, "Net", "kcp-peer.go")]);
        (build.Environment["GO111MODULE"], build.Environment["GOPATH"]) = ("off", Packages);
        (build.Environment["GOCACHE"], build.Environment["GOFLAGS"]) = (Path.Combine(Path.GetTempPath(), "ostra-go"), "");
        using (Process building = Process.Start(build)!)
        {
            building.WaitForExit();
            Assert.Equal(0, building.ExitCode);
        }
        using Process server = Process.Start(new ProcessStartInfo(peer, ["echo", "0.2"]) { RedirectStandardOutput = true })!;
        using World world = new();
        using Lua lua = new();
        try
        {
            lua.Types.Add(typeof(Front).Assembly);
            lua.Set("net", new SceneObject("Net").Add<Front>());
            // The peer prints its port as its first line, and ReadLine waits until it does.
            lua.Set("port", int.Parse(server.StandardOutput.ReadLine()!));
            // Every 50th payload has 10,000 bytes and has to be split; the rest have i % 90, so
            // number 90 is empty. Actions count up from 1000, so a lost, doubled or swapped
            // message raises wrong. The script puts a UDP client in place of the one from Connect,
            // and ReConnect then leads to the callback given to Connect.
            lua.Run("""
                news, count, wrong = '', 0, 0
                local function payload(i) return string.rep(string.char(i % 256), i % 50 == 0 and 10000 or i % 90) end
                net:RegistMessageFunction(function(_, _, _, action, _, text)
                    if action ~= 1000 + count or text ~= payload(count) then wrong = wrong + 1 end
                    count = count + 1
                end)
                net:Connect('127.0.0.1', port, 0, function(code, reason)
                    news = news .. code .. ':' .. reason
                    for i = 0, 499 do net:SendMessage(1, 2, 3, 1000 + i, payload(i)) end
                end)
                net.m_nCurSocketID = net.m_nCurSocketID + 1
                net.m_CurrentSocketClient = native.Ostra.Base.UDPSocketClient()
                net.m_CurrentSocketClient:SetSocketID(net.m_nCurSocketID)
                net.m_CurrentSocketClient:SetSink(net)
                net:ReConnect('127.0.0.1', port)
                """, "test");
            Stopwatch watch = Stopwatch.StartNew();
            // The loop ends at 500 messages or after 60 real seconds, so a stalled link shows up
            // as a wrong count and not as a hanging test.
            while (lua.Get<int>("count") < 500 && watch.Elapsed.TotalSeconds < 60)
            {
                world.Step(0.01);
                Thread.Sleep(5);
            }
            Assert.Equal(("0:0", 500, 0), (lua.Get<string>("news"), lua.Get<int>("count"), lua.Get<int>("wrong")));
        }
        finally
        {
            server.Kill();
        }
    }
}
