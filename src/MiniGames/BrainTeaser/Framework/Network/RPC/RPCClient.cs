using System.Net.Sockets;
using System.Text;
using System.Threading;
using System.Threading.Tasks;

namespace ryxTessolin.Plugins.Corvane.VemCore.Network.RPC;

/// <summary>
/// Exchanges messages with a server. Whatever it has to tell is heard on the main thread, as long as the framework runs, and only of the
/// latest connection.
/// </summary>
public class RPCClient
{
    public static int MaxRead = 8192;
    const int MostUnread = 4 << 20; // bytes that a peer may leave lying
    const int MostUnheard = 1 << 20; // that wait for the main thread; then the peer has to

    /// <summary>A connection from its first attempt to its end.</summary>
    sealed class Link(TcpClient client)
    {
        public readonly TcpClient Client = client;
        public volatile bool Connected;
        public Task Sending = Task.CompletedTask; // the last message, which the next one waits for; its lock is the link's
        public int Waiting; // bytes

        int unheard;
        TaskCompletionSource? room;

        /// <summary>Ends when there is room for more.</summary>
        public Task Came(int bytes)
        {
            lock (this)
                return (unheard += bytes) <= MostUnheard ? Task.CompletedTask
                    : (room = new(TaskCreationOptions.RunContinuationsAsynchronously)).Task;
        }

        public void Heard(int bytes)
        {
            lock (this)
                if ((unheard -= bytes) <= MostUnheard) room?.TrySetResult();
        }

        public void End()
        {
            Connected = false;
            Client.Dispose();
        }
    }

    Link? current;
    int m_heartTime = 15;

    public Action<bool>? OnConnectResultCallback { private get; set; }
    /// <summary>The other side has ended the connection, or it broke. <see cref="Close"/> is no news.</summary>
    public Action? OnDisconnectCallback { private get; set; }
    /// <summary>A message: its command, and its body as text.</summary>
    public Action<ushort, string>? OnOneRPCDataFinishCallback { private get; set; }

    public bool IsConnected => current is { Connected: true };
    public string Name { get; set; } = "";
    /// <summary>Seconds that a connection may take to stand, and a message to be taken; 0 for any.</summary>
    public int SendTimeout { get; set; } = 10;
    public int RecvTimeout { get; set; } = 30;
    /// <summary>An empty message of this command is sent now and then; those that come aren't passed on.</summary>
    public ushort HeartCmd { get; set; }

    /// <summary>Seconds from one to the next.</summary>
    public int HeartTime
    {
        get => m_heartTime;
        set
        {
            m_heartTime = value;
            if (GameTimers.inst.Exists(Beat)) GameTimers.inst.Add(value, 0, Beat);
        }
    }

    /// <summary>In place of the connection that stands, if one does.</summary>
    public void Connect(string host, int port)
    {
        Close();
        IPV6Util.GetIpType(host, port, out string address, out AddressFamily family);
        Link link = current = new(new(family)
        {
            SendTimeout = SendTimeout * 1000, ReceiveTimeout = RecvTimeout * 1000, NoDelay = true,
        });
        GameTimers.inst.Add(m_heartTime, 0, Beat);
        int patience = SendTimeout > 0 ? SendTimeout * 1000 : Timeout.Infinite;
        Task.Run(() => Run(link, address, port, patience));
    }

    async Task Run(Link link, string host, int port, int patience)
    {
        try
        {
            using CancellationTokenSource limit = new(patience);
            await link.Client.ConnectAsync(host, port, limit.Token);
            link.Connected = true;
        }
        catch (Exception e) { Report(e); }
        Tell(link, RPCMsgType.ConnectResult);
        if (!link.Connected) return;
        try { await Receive(link); }
        catch (Exception e) when (link.Connected) { Report(e); }
        catch { } // it was closed here
        link.End();
        Tell(link, RPCMsgType.Disconnnect);
    }

    static void Report(Exception e) => Log.Warning($"NetWorkError: {e.Message}");

    async Task Receive(Link link)
    {
        byte[] buffer = new byte[MaxRead];
        RPCData data = new();
        while (await link.Client.GetStream().ReadAsync(buffer) is > 0 and int count)
            for (int at = 0; at < count;)
            {
                at += data.Append(buffer, at, count - at);
                if (!data.IsBodyFinished) continue;
                if (data.Cmd != HeartCmd)
                {
                    Task room = link.Came(Weight(data));
                    Tell(link, RPCMsgType.OneRPCDataFinish, data);
                    await room;
                }
                data = new();
            }
    }

    static int Weight(RPCData data) => data.FullData.Length + 256; // with what carries it

    void Tell(Link link, RPCMsgType type, RPCData? data = null)
    {
        RPCClientMsg message = Runloop.Create<RPCClientMsg>();
        (message.m_client, message.Link) = (this, link);
        (message.m_msgType, message.m_isSuccess, message.m_rpcData) = (type, link.Connected, data);
        Runloop.Add(message);
    }

    public void OnRunLoop(RPCClientMsg message)
    {
        if (message.m_rpcData is { } data) (message.Link as Link)?.Heard(Weight(data));
        if (!ReferenceEquals(message.Link, current)) return; // of a connection that was closed here
        switch (message.m_msgType)
        {
            case RPCMsgType.ConnectResult: OnConnectResultCallback?.Invoke(message.m_isSuccess); break;
            case RPCMsgType.Disconnnect:
                GameTimers.inst.Remove(Beat);
                OnDisconnectCallback?.Invoke();
                break;
            case RPCMsgType.OneRPCDataFinish:
                OnOneRPCDataFinishCallback?.Invoke(message.m_rpcData!.Cmd, Encoding.UTF8.GetString(message.m_rpcData.FullData));
                break;
            case RPCMsgType.RPCDestory: DestoryOperate(); break;
        }
    }

    // ---- sending ----

    /// <summary>From any thread, one message after the other. Without a connection it is lost.</summary>
    public void SendData(RPCData data)
    {
        if (current is not { Connected: true } link || data.FullData.Length == 0) return;
        byte[] bytes = data.FullData;
        lock (link)
        {
            link.Waiting += bytes.Length;
            if (link.Waiting <= MostUnread) link.Sending = Send(link, link.Sending, bytes);
            else
            {
                Log.Warning($"NetWorkError: the other side leaves {link.Waiting} bytes unread");
                link.End();
            }
        }
    }

    static async Task Send(Link link, Task before, byte[] bytes)
    {
        await before.ConfigureAwait(false);
        try
        {
            await link.Client.GetStream().WriteAsync(bytes).ConfigureAwait(false);
            Interlocked.Add(ref link.Waiting, -bytes.Length);
        }
        catch (Exception e) when (link.Connected) { Report(e); }
        catch { }
    }

    void Beat(object? param)
    {
        if (!IsConnected) return;
        RPCData beat = RPCData.Create();
        beat.SetData(HeartCmd, [], 0);
        SendData(beat);
    }

    // ---- the end ----

    public void Close()
    {
        GameTimers.inst.Remove(Beat);
        current?.End();
        current = null;
    }

    public void DestoryOperate()
    {
        Log.Warning("DestoryOperate");
        Close();
    }
}
