/*
 * Compares the delay of the game's KCP client with that of a peer program written in Go. Run
 * builds the peer and starts it three times: as two echo servers and as the rival that asks one of
 * them. Each asker reaches its server through its own Network, which drops and delays datagrams in
 * both directions. Ask drives the game's client meanwhile, and the medians of both sides are
 * compared.
 */
using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Ostra.Base;

/// <summary>
/// Milliseconds until the answer to a message over KCP, in a network that loses datagrams and takes its time, beside another
/// implementation with the same settings. Both ask the same kind of server, at the same time.
/// </summary>
static class KcpBench
{
    const int Count = 2000, Every = 20, Delay = 50;    // messages; milliseconds
    const double Loss = 0.1;
    /// <summary>
    /// The highest ratio of the medians that passes: beside a rival at 110 ms, the game may take
    /// 112.2 ms.
    /// </summary>
    const double Noise = 1.02;
    const string Packages = "/usr/share/gocode";

    public static bool Run()
    {
        // A peer that can't be built counts as success, so machines without Go can still run the
        // other benchmarks.
        if (Build() is not { } peer)
        {
            Console.WriteLine("KCP: skipped, go with a KCP package is not installed");
            return true;
        }
        using Process one = Start(peer, "echo", "0"), other = Start(peer, "echo", "0");
        try
        {
            using Network ours = new(Port(one)), theirs = new(Port(other));
            using Process asking = Start(peer, "ask", $"{theirs.Port}", $"{Count}");
            // Reading starts before Ask blocks this thread, so the rival's output is drained while
            // both measure at the same time.
            Task<string> answers = asking.StandardOutput.ReadToEndAsync();
            double[] game = Ask(ours.Port);
            // Result waits until the rival closes its output. It prints one delay a line, with a
            // decimal point whatever the culture here.
            double[] rival = [.. answers.Result.Split('\n', StringSplitOptions.RemoveEmptyEntries)
                .Select(line => double.Parse(line, CultureInfo.InvariantCulture))];
            // Sorted so that a position is a percentile: index 1000 of 2000 is the median, index
            // 1980 the delay that 99 of 100 stay within. The rival must therefore print at least
            // 1981 lines.
            Array.Sort(game);
            Array.Sort(rival);
            double ratio = game[Count / 2] / rival[Count / 2];
            Console.WriteLine($"KCP, {Loss:0%} lost and {Delay} ms each way: median of the game {game[Count / 2]:0.0} ms, " +
                $"of the other {rival[Count / 2]:0.0} ms; {ratio:0.00} times its delay, at most {Noise} wanted; " +
                $"99 of 100 come within {game[Count * 99 / 100]:0} and {rival[Count * 99 / 100]:0} ms");
            return ratio <= Noise;
        }
        finally
        {
            one.Kill();
            other.Kill();
        }
    }

    /// <summary>
    /// Gives the path of the built program, or null when the build fails or go can't be started,
    /// which surfaces as a Win32Exception.
    /// </summary>
    static string? Build()
    {
        string peer = Path.Combine(Path.GetTempPath(), "ostra-kcp-peer");
        // With modules off, go looks for the imported packages below GOPATH, so nothing has to be
        // downloaded.
        ProcessStartInfo start = new("go", ["build", "-o", peer, Path.Combine(AppContext.BaseDirectory, "kcp-peer.go")]);
        (start.Environment["GO111MODULE"], start.Environment["GOPATH"]) = ("off", Packages);
        start.Environment["GOCACHE"] = Path.Combine(Path.GetTempPath(), "ostra-go");
        try
        {
            using Process build = Process.Start(start)!;
            build.WaitForExit();
            return build.ExitCode == 0 ? peer : null;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            return null;
        }
    }

    static Process Start(string peer, params string[] arguments) =>
        Process.Start(new ProcessStartInfo(peer, arguments) { RedirectStandardOutput = true })!;

    /// <summary>
    /// Waits for the first line of the server, which is the port it listens on.
    /// </summary>
    static int Port(Process server) => int.Parse(server.StandardOutput.ReadLine()!);

    /// <summary>
    /// Sends on a fixed schedule, whether or not earlier answers have come: message 5 is due at 100
    /// ms, and all 2000 take 40 s. One thread sends and calls Update, about once a millisecond.
    /// </summary>
    static double[] Ask(int port)
    {
        Client sink = new();
        UDPSocketClient client = new();
        client.SetSink(sink);
        client.CreateConnection("127.0.0.1", port);
        byte[] message = new byte[100];
        int sent = 0;
        // Ends when all answers are in. A lost datagram only makes an answer late, because KCP
        // sends it again.
        for (Stopwatch watch = new(); sink.Delays.Count < Count; Thread.Sleep(1))
        {
            // The schedule starts with the connection, so the time to connect shifts no message.
            if (sink.Stands && !watch.IsRunning) watch.Start();
            if (sink.Stands && sent < Count && watch.ElapsedMilliseconds >= sent * Every)
            {
                // The time of sending travels in the first eight bytes. The server echoes them,
                // and OnReceive takes the difference on the same clock.
                BitConverter.TryWriteBytes(message, Stopwatch.GetTimestamp());
                client.Send(message, message.Length);
                sent++;
            }
            client.Update();
        }
        client.Disconnect();
        client.Close();
        return [.. sink.Delays];
    }

    sealed class Client : ISocketSink
    {
        public readonly List<double> Delays = [];
        public bool Stands;

        public void OnConnect(uint id) => Stands = true;

        public void OnReceive(uint id, byte[] buffer, int offset, int size) =>
            Delays.Add(Stopwatch.GetElapsedTime(BitConverter.ToInt64(buffer, offset)).TotalMilliseconds);

        public void OnConnectError(uint id, SOCKET_ERROR reason) => throw new IOException($"The connection failed: {reason}");
        public void OnClose(uint id) { }
        public void OnReconnect(uint id) { }
        public void OnFinishSendData(QueueNode<NetData> node) { }
    }

    /// <summary>Stands between one client and its server.</summary>
    sealed class Network : IDisposable
    {
        readonly Socket front = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp), back;
        /// <summary>
        /// ReceiveFrom replaces this with the sender's address, to which the answers then go. The
        /// server has nothing to echo before that.
        /// </summary>
        EndPoint client = new IPEndPoint(IPAddress.Loopback, 0);

        public Network(int server)
        {
            front.Bind(new IPEndPoint(IPAddress.Loopback, 0));
            back = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            back.Connect(IPAddress.Loopback, server);
            // One Carry for each direction, so a round trip can be lost twice and takes at least
            // 100 ms.
            Carry(buffer => front.ReceiveFrom(buffer, ref client), data => back.Send(data));
            Carry(buffer => back.Receive(buffer), data => front.SendTo(data, client));
        }

        public int Port => ((IPEndPoint)front.LocalEndPoint!).Port;

        /// <summary>
        /// Starts two threads that share a queue: the first receives, drops some datagrams and
        /// stamps the others with the time they are due, the second sends them on at that time.
        /// </summary>
        void Carry(Func<byte[], int> receive, Action<byte[]> send)
        {
            Queue<(long Due, byte[] Data)> underWay = new();
            // The fixed seed drops the same positions in the sequence of datagrams, in both
            // networks and in each run.
            Random random = new(1);
            new Thread(() => Quietly(() =>
            {
                byte[] buffer = new byte[65536];
                while (true)
                {
                    int length = receive(buffer);
                    if (random.NextDouble() < Loss) continue;
                    long due = Stopwatch.GetTimestamp() + Delay * Stopwatch.Frequency / 1000;
                    // The slice is a copy, needed because the next receive overwrites buffer.
                    lock (underWay) underWay.Enqueue((due, buffer[..length]));
                }
            })) { IsBackground = true }.Start();
            new Thread(() => Quietly(() =>
            {
                while (true)
                {
                    (long Due, byte[] Data) next;
                    // The delay is constant, so the queue is in order of due times and looking at
                    // its head is enough. A null Data afterwards means that nothing is due yet;
                    // the sleep then happens outside the lock.
                    lock (underWay)
                        if (!underWay.TryPeek(out next) || next.Due > Stopwatch.GetTimestamp()) next = default;
                        else underWay.Dequeue();
                    if (next.Data is null) Thread.Sleep(1);
                    else send(next.Data);
                }
            })) { IsBackground = true }.Start();
        }

        /// <summary>
        /// Disposing the sockets makes a waiting receive throw, and swallowing that here lets the
        /// thread end quietly.
        /// </summary>
        static void Quietly(Action work)
        {
            try { work(); }
            catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
        }

        public void Dispose()
        {
            front.Dispose();
            back.Dispose();
        }
    }
}
