using System.Globalization;
using System.Runtime.InteropServices;
using Engine;
using GameServer;

// A game server to develop against: a room in which everybody hears everybody, by TCP and by KCP over UDP; and another one, at the next
// port, for the brain-teaser's RPC.

const string Usage = "GameServer [--port 7070] [--lose 0]   the second is how many of a hundred datagrams get lost on the way";

int port = 7070, lose = 0;
for (int i = 0; i < args.Length; i += 2)
{
    bool known = i + 1 < args.Length && int.TryParse(args[i + 1], CultureInfo.InvariantCulture, out int value) && args[i] switch
    {
        "--port" => (port = value) is >= 0 and < 65535,
        "--lose" => (lose = value) is >= 0 and <= 99,
        _ => false,
    };
    if (known) continue;
    Console.WriteLine(Usage);
    return args[i] == "--help" ? 0 : 2;
}

Log.Message += message =>
{
    if (message.Level >= LogLevel.Error) Console.WriteLine(message.Text);
};
try
{
    Room room = new(Console.WriteLine);
    using TcpDoor tcp = new(room, port);
    using UdpDoor udp = new(room, tcp.Port, lose / 100.0);
    using RpcDoor rpc = new(port == 0 ? 0 : port + 1, Console.WriteLine);
    using ManualResetEventSlim end = new();
    void End(PosixSignalContext signal)   // guests hear of a friendly end
    {
        signal.Cancel = true;
        end.Set();
    }
    using PosixSignalRegistration key = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
    using PosixSignalRegistration stop = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    Console.WriteLine($"The server listens on port {tcp.Port}, TCP and UDP, and for RPC on port {rpc.Port}. Ctrl+C ends it.");
    end.Wait();
    return 0;
}
catch (System.Net.Sockets.SocketException e)
{
    Console.WriteLine($"Port {port} can't be used: {e.Message}");
    return 1;
}
