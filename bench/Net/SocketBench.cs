/*
 * Measures how many messages a second make the round trip to an echo server in this process, once
 * sent from Lua through Net and once over a plain socket. Run repeats both against the same
 * server, prints the best values and judges the ratio and the garbage. Script keeps a limited
 * number of messages under way, while Bare sends as fast as the socket takes them.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Engine;
using Ostra.Script;
using Scripting;

/// <summary>Messages of 100 bytes from a script to a server and back, beside a bare socket that frames them in the same way.</summary>
static class SocketBench
{
    /// <summary>
    /// Message leaves out the two bytes of length before it. Payload is the text that the script
    /// hands over, and UnderWay the most it sends ahead of the answers.
    /// </summary>
    const int Count = 300_000, Payload = 92, Message = 100, UnderWay = 2000;

    public static bool Run(int rounds, double leastRatio)
    {
        using TcpListener server = new(IPAddress.Loopback, 0);
        server.Start();
        new Thread(() => Echo(server)) { IsBackground = true }.Start();
        int port = ((IPEndPoint)server.LocalEndpoint).Port;

        double script = 0, bare = 0, garbage = double.MaxValue;
        for (int i = 0; i < rounds; i++)
        {
            bare = Math.Max(bare, Bare(port));
            (double rate, double made) = Script(port);
            (script, garbage) = (Math.Max(script, rate), Math.Min(garbage, made));
        }
        double ratio = script / bare;
        Console.WriteLine($"messages of {Message} bytes and back: scripts {script / 1000:0} thousand/s, a bare socket {bare / 1000:0}; " +
            $"{ratio:0.00} times its rate, at least {leastRatio:0.0} wanted; {garbage:0.0} bytes of garbage a message, less than 1 wanted");
        // Both must hold: 240 thousand/s beside 400 is 0.6 and passes a leastRatio of 0.5, but not
        // with a byte of garbage or more a message.
        return ratio >= leastRatio && garbage < 1;
    }

    static void Echo(TcpListener server)
    {
        while (true)
        {
            Socket socket = server.AcceptSocket();
            socket.NoDelay = true;
            new Thread(() =>
            {
                byte[] buffer = new byte[65536];
                try
                {
                    // Bytes go back as they come, without regard to message borders, since TCP
                    // keeps none. A length of 0 means that the other side has closed.
                    for (int length; (length = socket.Receive(buffer)) > 0;) socket.Send(buffer, length, SocketFlags.None);
                }
                catch (SocketException) { }
                socket.Dispose();
            }) { IsBackground = true }.Start();
        }
    }

    /// <summary>Messages a second, and bytes of garbage for each.</summary>
    static (double Rate, double Garbage) Script(int port)
    {
        using World world = new();
        using Lua lua = new();
        lua.Types.Add(typeof(Net).Assembly);
        Net net = new SceneObject("Net").Add<Net>();
        Net.STATIC_MAX_LOOP = UnderWay;   // as many as there are, in place of the game's fifty a frame
        lua.Set("net", net);
        // The handler counts only payloads of full length. The wait below ends when Connect
        // reports code 0.
        lua.Run($"""
            sent, got, text, ready = 0, 0, ('x'):rep({Payload}), false
            net:RegistMessageFunction(function(_, _, _, _, _, payload) if #payload == {Payload} then got = got + 1 end end)
            net:Connect('127.0.0.1', {port}, 1, function(code) ready = code == 0 end)
            """, "bench");
        while (!lua.Get<bool>("ready")) world.Step(0.001);
        using LuaFunction frame = lua.Load($"""
            while sent < {Count} and sent - got < {UnderWay} do
                net:SendMessage(1, 2, 3, 1000, text)
                sent = sent + 1
            end
            return got
            """, "bench");
        // Made once, so that each frame calls the same loaded chunk, which tops up the messages
        // under way and returns the answers so far.
        Func<int> send = frame.As<Func<int>>();
        long start = Stopwatch.GetTimestamp(), before = 0;
        int got = 0, from = 0;
        while (got < Count)
        {
            got = send();
            // Garbage is counted only from the middle on, which leaves out the warm-up. Answers
            // grow by at most 2000 between two calls, so from lies between 150,001 and 152,000 and
            // the divisor below stays well above zero. The count covers the whole process.
            if (from == 0 && got > Count / 2) (from, before) = (got, GC.GetTotalAllocatedBytes(true));
            world.Step(0.001);
        }
        double seconds = Stopwatch.GetElapsedTime(start).TotalSeconds;
        return (Count / seconds, (GC.GetTotalAllocatedBytes(true) - before) / (double)(Count - from));
    }

    static double Bare(int port)
    {
        using Socket socket = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        socket.Connect(IPAddress.Loopback, port);
        long start = Stopwatch.GetTimestamp();
        // Sending needs its own thread: if nobody read the echoes meanwhile, the buffers would
        // fill up and both sides would block.
        Thread sending = new(() =>
        {
            byte[] segment = new byte[2 + Message];
            BinaryPrimitives.WriteUInt16LittleEndian(segment, Message);
            for (int i = 0; i < Count; i++) socket.Send(segment);
        });
        sending.Start();
        byte[] buffer = new byte[65536];
        for (int got = 0, filled = 0; got < Count;)
        {
            // Appends behind the incomplete message that the previous round left at the start of
            // buffer.
            filled += socket.Receive(buffer, filled, buffer.Length - filled, SocketFlags.None);
            int read = 0;
            while (filled - read >= 2)
            {
                // Of 250 bytes, two messages of 102 are taken; the remaining 46 are moved to the
                // front and filled becomes 46. The rest is shorter than one message, so there is
                // room for the next receive.
                int length = 2 + BinaryPrimitives.ReadUInt16LittleEndian(buffer.AsSpan(read));
                if (filled - read < length) break;
                read += length;
                got++;
            }
            buffer.AsSpan(read, filled - read).CopyTo(buffer);
            filled -= read;
        }
        // The sender needs no join, as the last message can't return before it was sent.
        return Count / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }
}
