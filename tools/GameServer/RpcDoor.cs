/*
 * Accepts TCP connections and passes on what their guests say. Run starts a Serve for each
 * connection, which gathers bytes into messages; Take drops them, returns them or hands their text
 * to Tell for everybody. The gate guards the set of guests and their running number, and the lock
 * on a visitor keeps writes to his line from mixing.
 */
using System.Net;
using System.Net.Sockets;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using ryxTessolin.Plugins.Corvane.VemCore.Network.RPC;

namespace GameServer;

/// <summary>
/// A room of its own for guests who speak as the brain-teaser's framework does. What one says, with the command 1 and as {"text":"…"}, all
/// hear with the speaker's name as "from". Other messages come back as they were, and empty ones only keep the line open.
/// </summary>
sealed class RpcDoor : IDisposable
{
    const ushort Say = 1;
    const int LongestText = 500, MostTexts = 50, MostGuests = 1000, Silence = 60_000; // milliseconds

    /// <summary>
    /// Spoken and Second need no lock: only the guest's own Serve touches them, through Take.
    /// </summary>
    sealed class Visitor(TcpClient line, string name)
    {
        public readonly TcpClient Line = line;
        public readonly string Name = name;
        public int Spoken; // in this second
        public long Second;
    }

    readonly TcpListener listener;
    readonly Lock gate = new();
    readonly HashSet<Visitor> guests = [];
    readonly Action<string> log;
    int last;

    public RpcDoor(IPAddress address, int port, Action<string> log)
    {
        this.log = log;
        listener = new(address, port);
        // Start comes before Run, so that a port in use throws to the caller and isn't lost in a
        // task nobody awaits.
        listener.Start();
        _ = Run();
    }

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    async Task Run()
    {
        while (true)
        {
            // Serve isn't awaited, so one guest doesn't keep the next from coming in. A closed
            // listener ends the loop; other socket errors only pause it, so that it doesn't spin.
            try { _ = Serve(await listener.AcceptTcpClientAsync()); }
            catch (Exception e) when (e is ObjectDisposedException or InvalidOperationException) { return; }
            catch (SocketException) { await Task.Delay(10); }
        }
    }

    async Task Serve(TcpClient line)
    {
        Visitor guest;
        string end = "he has left";
        lock (gate)
        {
            if (guests.Count >= MostGuests)
            {
                line.Dispose();
                return;
            }
            guests.Add(guest = new(line, $"Guest {++last}"));
        }
        log($"{guest.Name} has come by RPC");
        line.NoDelay = true;
        line.SendTimeout = 1000; // who doesn't listen holds up nobody
        try
        {
            Tell(guest.Name, "");
            byte[] buffer = new byte[RPCClient.MaxRead];
            RPCData data = RPCData.Create();
            // A minute without a byte throws a TimeoutException, whose message is logged as the
            // reason; 0 bytes mean that the other side has closed.
            while (await line.GetStream().ReadAsync(buffer).AsTask().WaitAsync(TimeSpan.FromMilliseconds(Silence)) is > 0 and int count)
                for (int at = 0; at < count;)
                {
                    // A read may bring several messages or a piece of one. If 100 bytes come and
                    // Append uses 60 to finish a message, the other 40 go to a new one, which
                    // lives on into the next read if unfinished.
                    at += data.Append(buffer, at, count - at);
                    if (!data.IsBodyFinished) continue;
                    Take(guest, data);
                    data = RPCData.Create();
                }
        }
        catch (Exception e) { end = e.Message; }
        lock (gate) guests.Remove(guest);
        line.Dispose();
        log($"{guest.Name} has gone: {end}");
    }

    void Take(Visitor guest, RPCData data)
    {
        long second = Environment.TickCount64 / 1000;
        if (guest.Second != second) (guest.Second, guest.Spoken) = (second, 0);
        // Empty and returned messages count too; the 51st in a second ends the guest by way of
        // Serve's catch.
        if (++guest.Spoken > MostTexts) throw new InvalidDataException($"he sent more than {MostTexts} messages in a second");
        if (data.FullData.Length == 0) return;
        if (data.Cmd != Say)
        {
            RPCData same = RPCData.Create();
            if (same.SetData(data.Cmd, data.FullData, data.FullData.Length)) Send(guest, same);
            return;
        }
        // Broken JSON throws and ends the guest as well; a missing text becomes empty and is told
        // to nobody.
        string text = (string?)JObject.Parse(System.Text.Encoding.UTF8.GetString(data.FullData))["text"] ?? "";
        if (text.Length > 0) Tell(guest.Name, text.Length > LongestText ? text[..LongestText] : text);
    }

    void Tell(string from, string text)
    {
        RPCData message = RPCData.Create();
        message.SetData(Say, new JObject { ["from"] = from, ["text"] = text }.ToString(Formatting.None));
        Visitor[] all;
        // Sending goes over a copy, so that nobody waits for the gate while a slow guest blocks a
        // write.
        lock (gate) all = [.. guests];
        foreach (Visitor guest in all) Send(guest, message);
    }

    static void Send(Visitor guest, RPCData message)
    {
        try
        {
            lock (guest) guest.Line.GetStream().Write(message.FullData);
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException or InvalidOperationException)
        {
            guest.Line.Dispose(); // his own reading tells that he has gone
        }
    }

    public void Dispose() => listener.Dispose();
}
