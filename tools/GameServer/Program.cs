/*
 * Runs a development server until a signal ends it. The options come in pairs and are checked
 * first; then one room is opened to TCP and UDP guests and a separate one to RPC guests, and the
 * main thread waits on an event that the signal handler sets. Leaving the try block disposes the
 * doors in reverse order.
 */
using System.Globalization;
using System.Net;
using System.Runtime.InteropServices;
using Engine;
using GameServer;

// A game server to develop against: a room in which everybody hears everybody, by TCP and by KCP over UDP; and another one, at the next
// port, for the brain-teaser's RPC.

const string Usage = """
    usage: GameServer [--port 7070] [--address 127.0.0.1] [--lose 0]

      --address IP   where it listens; only this machine reaches it unless told otherwise, as by 0.0.0.0
      --lose N       so many of a hundred datagrams get lost on the way
    """;

int port = 7070, lose = 0;
IPAddress? address = IPAddress.Loopback;
for (int i = 0; i < args.Length; i += 2)
{
    // An option without a value gets an empty one, which no parser here accepts, so it ends in the
    // usage text.
    string value = i + 1 < args.Length ? args[i + 1] : "";
    // Port 65535 is refused because the RPC door takes the port after this one.
    bool known = args[i] switch
    {
        "--port" => int.TryParse(value, CultureInfo.InvariantCulture, out port) && port is >= 0 and < 65535,
        "--lose" => int.TryParse(value, CultureInfo.InvariantCulture, out lose) && lose is >= 0 and <= 99,
        "--address" => IPAddress.TryParse(value, out address),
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
    using TcpDoor tcp = new(room, address!, port);
    using UdpDoor udp = new(room, address!, tcp.Port, lose / 100.0);
    using RpcDoor rpc = new(address!, port == 0 ? 0 : port + 1, Console.WriteLine);
    using ManualResetEventSlim end = new();
    void End(PosixSignalContext signal)   // guests hear of a friendly end
    {
        // Cancels the signal's default, which would end the process before the doors are disposed.
        signal.Cancel = true;
        end.Set();
    }
    using PosixSignalRegistration key = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
    using PosixSignalRegistration stop = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
    Console.WriteLine($"The server listens at {address}, port {tcp.Port}, TCP and UDP, and for RPC on port {rpc.Port}. Ctrl+C ends it.");
    end.Wait();
    return 0;
}
catch (System.Net.Sockets.SocketException e)
{
    Console.WriteLine($"Port {port} can't be used: {e.Message}");
    return 1;
}
