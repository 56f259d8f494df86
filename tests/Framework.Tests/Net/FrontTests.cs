/*
 * Drives the script-facing network component from Lua against a plain TCP listener on the
 * loopback, so that a test sees raw bytes at one end and the script's callbacks at the other. The
 * constructor makes a fresh world, listener, Lua state and component, and defines the Lua globals
 * news, messages, told and got, through which the helpers read results back. Connect opens a
 * connection from the script, accepts it and steps the world until the script has heard of it; the
 * test then reads or writes on the returned socket. Soon steps frames until a Lua expression has
 * an answer, whereas Await steps none, so that a test can look at the queue before a frame empties
 * it.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Engine;
using Ostra.Base;
using Ostra.Script;
using Scripting;
using Front = Ostra.Script.Net;

namespace Framework.Tests;

/// <summary>Scripts talk to a server that is a bare socket: what arrives there, and what its answers and its end become.</summary>
public sealed class FrontTests : IDisposable
{
    readonly World world = new();
    readonly TcpListener listener = new(IPAddress.Loopback, 0); // IPv4 only, though "localhost" has other addresses
    readonly Lua lua = new();
    readonly Front net;

    public FrontTests()
    {
        // Has to come before the port is read: the listener asks for port 0, and only Start makes
        // the system choose a real one.
        listener.Start();
        net = new SceneObject("Net").Add<Front>();
        lua.Types.Add(typeof(Front).Assembly);
        lua.Set("net", net);
        lua.Set("port", ((IPEndPoint)listener.LocalEndpoint).Port);
        // Each report becomes one "code:reason" string, so a list such as "0:0 2:2" shows order
        // and number at once. A message is kept as a table of its arguments, which makes
        // messages[i][4] its action.
        lua.Run("""
            news, messages = {}, {}
            function told(code, reason) news[#news + 1] = code .. ':' .. reason end
            function got(...) messages[#messages + 1] = {...} end
            net:RegistMessageFunction(got)
            """, "test");
    }

    public void Dispose()
    {
        // The world goes before the Lua state, so whatever its objects do at their end still finds
        // that state alive.
        world.Dispose();
        lua.Dispose();
        listener.Dispose();
    }

    /// <summary>What a script says, once it is no longer nil or false.</summary>
    string Soon(string expression)
    {
        Stopwatch watch = Stopwatch.StartNew();
        while (watch.Elapsed.TotalSeconds < 10)
        {
            // The step comes before the look, so at least one frame passes even if the answer
            // already stands.
            world.Step(0.01);
            // Only nil and false mean "not yet"; 0 and the empty string are answers in Lua, so
            // Soon("#messages") returns after a single step.
            if (lua.Run("return " + expression, "test")[0] is { } answer and not false) return answer.ToString()!;
            Thread.Sleep(1);
        }
        throw new TimeoutException(expression);
    }

    /// <summary>
    /// Waits for at least this many reports but returns the whole list, so a surplus one spoils the
    /// comparison instead of going unseen.
    /// </summary>
    string News(int count) => Soon($"#news >= {count} and table.concat(news, ' ')");

    Socket Connect()
    {
        lua.Run("net:Connect('localhost', port, 1, told)", "test");
        // Blocks without stepping the world, so the attempt must get under way without the help of
        // a frame.
        Socket server = listener.AcceptSocket();
        server.ReceiveTimeout = 10_000;
        // Waiting for the report as well as for the state means that a first connection returns
        // with "0:0" already in news, which is why the lists expected later begin with it.
        Soon("net.isConnected and #news > 0");
        return server;
    }

    /// <summary>All connections that stand at the server's door; one that was given up at once may never have come so far.</summary>
    List<Socket> Waiting()
    {
        // The first accept blocks and so guarantees one socket; the rest are taken only while some
        // are pending. The last in the list is the newest, the one that a test may read from.
        List<Socket> all = [listener.AcceptSocket()];
        while (listener.Pending()) all.Add(listener.AcceptSocket());
        all[^1].ReceiveTimeout = 10_000;
        return all;
    }

    /// <summary>Lets messages arrive, but no frame pass.</summary>
    void Await(int messages)
    {
        // Polls without a step, because a step would hand messages to the script and lower the
        // very count that is awaited.
        long start = Environment.TickCount64;
        while (net.Waiting < messages)
        {
            Assert.True(Environment.TickCount64 < start + 10_000, "no message came for ten seconds");
            Thread.Yield();
        }
    }

    /// <summary>
    /// TCP may hand over the bytes in pieces of any size, hence the loop. A Receive of 0 means that
    /// the other end has closed, and without the check it would spin forever.
    /// </summary>
    static byte[] Read(Socket socket, int count)
    {
        byte[] data = new byte[count];
        for (int read = 0; read < count;)
        {
            int more = socket.Receive(data, read, count - read, SocketFlags.None);
            Assert.True(more > 0, "the connection has ended");
            read += more;
        }
        return data;
    }

    /// <summary>
    /// Builds one segment: two bytes of length that don't count themselves, the bytes 1, 2, 3, 0,
    /// the action in little-endian order at offset 6, then the rest. Segment(500) is 8 0 1 2 3 0 F4
    /// 01 0 0 in hexadecimal.
    /// </summary>
    static byte[] Segment(uint action, params ReadOnlySpan<byte> rest)
    {
        byte[] segment = [0, 0, 1, 2, 3, 0, 0, 0, 0, 0, .. rest];
        BinaryPrimitives.WriteUInt16LittleEndian(segment, (ushort)(segment.Length - 2));
        BinaryPrimitives.WriteUInt32LittleEndian(segment.AsSpan(6), action);
        return segment;
    }

    [Theory, MemberData(nameof(FramingTests.Messages), MemberType = typeof(FramingTests))]
    public void What_a_script_sends_stands_on_the_wire_in_segments(int length, int[] segments)
    {
        using Socket server = Connect();
        byte[] message = FramingTests.Message(length);
        lua.Set("payload", message[8..]);
        // The header that the cut numbers must give: 257 keeps its low byte 1, 2 stays, 65541
        // keeps its low sixteen bits, 5, so the bytes are 01 02 05 00, and -1 turns into four
        // bytes of FF.
        BitConverter.TryWriteBytes(message.AsSpan(), 0x0005_0201);
        BitConverter.TryWriteBytes(message.AsSpan(4), 0xFFFF_FFFF);
        lua.Run("net:SendMessage(257, 2, 65536 + 5, -1, payload)", "test"); // numbers are cut to their width
        byte[] expected = FramingTests.Stream(message, segments);
        Assert.True(expected.AsSpan().SequenceEqual(Read(server, expected.Length)));
    }

    [Fact]
    public void Scripts_get_messages_in_order_fifty_a_frame()
    {
        using Socket server = Connect();
        for (int i = 0; i < 120; i++) server.Send(Segment(i == 0 ? 399u : 400, (byte)i, 0, 0, 1, 0, 255));
        // All must be queued before the first frame, or the counts below would depend on the speed
        // of the network.
        Await(120);

        List<int> counts = [];
        for (int i = 0; i < 4; i++)
        {
            world.Step(0.01);
            counts.Add(net.recvMessageCount);
        }
        // The fourth frame has nothing to hand out and must set the count back to 0, not leave it
        // at 20.
        Assert.Equal([50, 50, 20, 0], counts);
        // With action 399 the first four bytes behind the header, 0 0 0 1, are read as the number
        // 16777216 and only 0 and FF remain as payload. With action 400 that number is 0 and all
        // six bytes are payload; the last begins with 119, which is 'w'. FF alone isn't valid
        // UTF-8, so the script swaps it for the encoded character 255 before the text comes back.
        Assert.Equal("1 2 3 399 16777216 \0\xFF|1 2 3 400 0 \x01\0\0\x01\0\xFF|1 2 3 400 0 w\0\0\x01\0\xFF", lua.Run("""
            local texts = {}
            for _, i in ipairs {1, 2, 120} do texts[#texts + 1] = table.concat(messages[i], ' '):gsub('\xFF', utf8.char(255)) end
            return table.concat(texts, '|')
            """, "test")[0]);
    }

    [Fact]
    public void An_error_of_a_script_costs_one_message()
    {
        using Socket server = Connect();
        using LogCapture log = new();
        // The message is recorded before the error is raised, so the first two fail with counts 1
        // and 2, and the third passes.
        lua.Run("net:RegistMessageFunction(function(...) got(...) if #messages < 3 then error('on purpose') end end)", "test");
        server.Send([.. Segment(7, 1, 0, 0, 0), .. Segment(700), .. Segment(701)]);
        Assert.Equal("701", Soon("messages[3] and messages[3][4]"));
        // The failure at action 7 is logged as a warning, the one at 700 as an exception.
        Assert.Equal([LogLevel.Warning, LogLevel.Exception],
            log.Lines.Where(line => line.Text.Contains("on purpose")).Select(line => line.Level));
    }

    [Theory]
    [InlineData("the server closes", "0:0 2:2")]
    [InlineData("the server breaks off", "0:0 1:3")]
    [InlineData("a header is cut short", "0:0 1:3")]
    [InlineData("a body makes no sense", "0:0 1:3")]
    public void Scripts_read_why_a_connection_ended(string end, string news)
    {
        using Socket server = Connect();
        switch (end)
        {
            // Lingering for zero seconds makes Close send a reset instead of an orderly end, which
            // the script reads as 1:3 and not 2:2.
            case "the server breaks off": server.LingerState = new(true, 0); break;
            case "a header is cut short": server.Send([3, 0, 1, 2, 3]); break;
            case "a body makes no sense": server.Send([3, 0x80, 1, 2, 3]); break;
        }
        // In the other two cases the server stays open, so it is the client that ends the
        // connection over what it received.
        if (end.StartsWith("the server")) server.Close();
        Assert.Equal(news, News(2));
        for (int i = 0; i < 3; i++) world.Step(0.01);
        Assert.Equal((news, false), (News(2), net.isConnected)); // told once

        lua.Run("for i = 1, 1000 do net:SendMessage(0, 0, 0, 0, '') end", "test"); // nobody takes them, nobody keeps them
        using Socket next = Connect();
        Assert.Equal(news + " 0:0", News(3));
    }

    [Fact]
    public void Attempts_that_come_to_nothing_are_told_at_the_next_frame()
    {
        listener.Stop();
        lua.Run("net:Connect('127.0.0.1', port, 1, told)", "test");
        // Each outcome is awaited before the next attempt starts, so the place in the list tells
        // which call gave it: 1:1 for a port where nobody listens, 1:0 for a name that can't be
        // resolved.
        Assert.Equal("1:1", News(1));
        lua.Run("net:Connect('no-such-host.invalid', port, 1, told)", "test");
        Assert.Equal("1:1 1:0", News(2));
        lua.Run("net:Connect('127.0.0.1', port, 0, told)", "test"); // UDP isn't offered here
        Assert.Equal("1:1 1:0 2:0", News(3));
    }

    [Fact]
    public void A_replaced_connection_is_heard_no_more()
    {
        using Socket first = Connect();
        first.Send(Segment(500));
        // Message 500 now lies in the queue unread, and must vanish with its connection.
        Await(1);
        lua.Run("net:Connect('localhost', port, 1, told)", "test"); // while one stands, nothing happens
        Assert.False(listener.Pending());

        // Runs as one chunk with no frame in between, so the middle connection is given up before
        // a frame could report it; the single "0:0" afterwards belongs to the last.
        lua.Run(
            "net:Disconnect() news = {} net:Connect('localhost', port, 1, told) net:Disconnect() net:Connect('localhost', port, 1, told)",
            "test");
        Assert.Equal("0:0", News(1));
        // Old and new sockets all send 501, yet only the one from the live connection may reach
        // the script. Sending on a dead socket may throw, hence Try.
        foreach (Socket server in (Socket[])[first, .. Waiting()]) Try(() => server.Send(Segment(501)));
        Assert.Equal("501", Soon("messages[1] and messages[1][4]"));
        for (int i = 0; i < 10; i++) world.Step(0.01);
        Assert.Equal(("1", "0:0"), (Soon("#messages"), News(1)));
    }

    [Fact]
    public void A_script_may_stop_listening_in_the_midst_of_a_burst()
    {
        using Socket server = Connect();
        using LogCapture log = new();
        lua.Run("net:RegistMessageFunction(function(...) got(...) net:RegistMessageFunction(nil) end)", "test");
        server.Send([.. Segment(500), .. Segment(501), .. Segment(502)]);
        Await(3);
        for (int i = 0; i < 3; i++) world.Step(0.01);
        // The handler removed itself after the first of three messages; the other two stay queued
        // while nobody listens.
        Assert.Equal(2, net.Waiting);
        lua.Run("net:RegistMessageFunction(function(...) got(...) net:Disconnect() end)", "test");
        for (int i = 0; i < 3; i++) world.Step(0.01);
        // The new handler takes one more and disconnects, which empties the queue: two messages
        // heard in all, none waiting.
        Assert.Equal(("2", 0), (Soon("#messages"), net.Waiting));
        Assert.DoesNotContain(log.Lines, line => line.Level >= LogLevel.Error);
    }

    [Fact]
    public void The_same_client_may_connect_again()
    {
        using Socket first = Connect();
        lua.Run("net:ReConnect('127.0.0.1', port) net:ReConnect('127.0.0.1', port)", "test");
        // The first report comes from Connect, the second from reconnecting, which takes no
        // callback and still reports to the earlier one.
        Assert.Equal("0:0 0:0", News(2));
        Socket second = Waiting()[^1];
        Try(() => first.Send(Segment(500)));
        second.Send(Segment(501));
        Assert.Equal("501", Soon("messages[1] and messages[1][4]"));
        lua.Run("net:SendMessage(0, 0, 0, 0, '')", "test");
        // A length of 8 followed by eight zero bytes of header: an empty payload still makes a
        // segment.
        Assert.Equal(new byte[] { 8, 0, 0, 0, 0, 0, 0, 0, 0, 0 }, Read(second, 10));
    }

    /// <summary>
    /// Swallows only what a dead socket throws. A failed assertion still gets through, and on the
    /// helper threads the catch matters twice, since an unhandled exception there would end the
    /// process.
    /// </summary>
    static void Try(Action action)
    {
        try { action(); }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
    }

    [Fact]
    public void A_flood_is_slowed_and_nothing_of_it_lost()
    {
        const int count = 30_000;
        // The nth message must carry action 400 + n, so a lost, doubled or swapped one shows up in
        // wrong.
        lua.Run("""
            count, wrong = 0, 0
            net:RegistMessageFunction(function(_, _, _, action) if action ~= 400 + count then wrong = wrong + 1 end count = count + 1 end)
            """, "test");
        using Socket server = Connect();
        // Needs its own thread, as Send blocks once the buffers of the network are full.
        Thread flood = new(() =>
        {
            for (uint i = 0; i < count; i++) Try(() => server.Send(Segment(400 + i, new byte[1000])));
        });
        flood.Start();
        Await(4096);
        // Gives the receiver time to go beyond 4096, if it were to. The flood is about 30 MB,
        // 30,000 segments of 1010 bytes.
        Thread.Sleep(100);
        Assert.Equal((4096, true), (net.Waiting, flood.IsAlive)); // the rest waits in the network
        while (lua.Get<int>("count") < count) world.Step(0.01);
        Assert.Equal((count, 0), (lua.Get<int>("count"), lua.Get<int>("wrong")));
    }

    [Fact]
    public void Steady_traffic_makes_no_garbage()
    {
        using Socket server = Connect();
        Thread echo = new(() =>
        {
            byte[] buffer = new byte[100_000];
            Try(() =>
            {
                for (int length; (length = server.Receive(buffer)) > 0;) server.Send(buffer, length, SocketFlags.None);
            });
        });
        server.NoDelay = true;
        echo.Start();
        using LuaFunction send = lua.Load("""
            for i = 1, 40 do net:SendMessage(1, 2, 3, 500, payload) end
            """, "test");
        lua.Run(
            "payload, count = ('x'):rep(100), 0 net:RegistMessageFunction(function(_, _, _, _, _, text) if text == payload then count = count + 1 end end)", "test");
        // The counter covers the whole process, so noise from elsewhere can spoil a round; garbage
        // made by the traffic itself would show in all ten, and so in the smallest.
        long least = long.MaxValue; // threads of earlier tests may still make some
        for (int round = 0; round < 10; round++)
        {
            long before = GC.GetTotalAllocatedBytes(true);
            for (int frame = 0; frame < 50; frame++)
            {
                send.Invoke();
                // Forty stay below the fifty that one frame hands out, so the step empties the
                // queue and the next wait starts from zero.
                Await(40);
                world.Step(0.01);
            }
            least = Math.Min(least, GC.GetTotalAllocatedBytes(true) - before);
        }
        Assert.Equal(10 * 50 * 40, lua.Get<int>("count"));
        Assert.InRange(least, 0, 50 * 40 * 10); // 10 bytes a message, with all that a frame makes
        // Ends the Receive of the echo thread, with 0 or an exception; without this the Join would
        // wait forever.
        lua.Run("net:Disconnect()", "test");
        echo.Join();
    }

    [Fact]
    public void Sending_can_be_replaced_by_a_script()
    {
        using Socket server = Connect();
        lua.Run("hotfix(native.Ostra.Script.Net, 'SendMessage', function(self, a, b, module, action, payload) sent = payload end)", "test");
        net.SendMessage(1, 2, 3, 4, [0, 255]);
        // The replacement was made on the type, so it is taken back before the assertion, which
        // may throw.
        lua.Run("hotfix(native.Ostra.Script.Net, 'SendMessage', nil)", "test");
        Assert.Equal(new byte[] { 0, 255 }, lua.Get<byte[]>("sent"));
    }
}
