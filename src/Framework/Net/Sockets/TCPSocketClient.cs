using System.Net;
using System.Net.Sockets;

namespace Ostra.Base;

/// <summary>For scripts that want to pass a received packet on.</summary>
public class SocketMessageReceived(ushort PacketID, byte[] Message, ushort Length) : EventArgs
{
    public ushort PacketID = PacketID;
    public byte[] Message = Message;
    public ushort Length = Length;
}

/// <summary>
/// Messages over one TCP connection, framed by <see cref="TcpPacker"/>: a thread that receives, and one that sends.
/// </summary>
public class TCPSocketClient : ISocketClient
{
    const string Tag = "Net Debug";
    const int MaxWaiting = 4 * TcpPacker.MaxMessage;

    readonly byte[] m_sendBuffer = new byte[TcpPacker.BufferSize];
    readonly byte[] padding = BitConverter.GetBytes(NetData.COMBIN_SEND_PADDING);
    readonly TcpPacker m_packer = new();
    readonly Queue<QueueNode<NetData>> m_QueueToSend = new(); // its lock guards the connection's comings and goings, too

    volatile Socket? m_Connection;
    volatile ISocketSink? m_socketSink;
    volatile uint m_nSocketID;
    volatile bool m_Abort;
    volatile bool m_bRunReceive, m_bRunSend;
    int packed; // bytes in the sending thread's buffer
    long waiting; // bytes in the queue
    Thread? m_ThreadReceive, m_ThreadSend;

    public void SetSink(ISocketSink? sink) => m_socketSink = sink;
    public void SetSocketID(uint nSocketID) => m_nSocketID = nSocketID;
    public bool IsConnected() => m_Connection is { Connected: true };
    public bool CanClose() => !m_bRunReceive && !m_bRunSend;
    public void Update() { }

    /// <exception cref="SocketException">Nobody knows the host.</exception>
    public void CreateConnection(string serverAddress, int port)
    {
        if (m_Connection is { } last)
        {
            Disconnect(); // even if it doesn't stand yet: it may in a moment
            last.Close();
        }
        IPAddress[] addresses = IP.Resolve(serverAddress);
        Log.Warning("connection :" + addresses[0].AddressFamily);
        // Takes addresses of both families, as a host may have them while its server listens on one only.
        Socket socket = new(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        Log.Warning("CreateConnection：");
        Run(socket, () => socket.Connect(addresses, port));
    }

    /// <summary>Takes over a connection that stands: one that a server has accepted.</summary>
    public void Accept(Socket socket) => Run(socket, () => socket.NoDelay = true);

    void Run(Socket socket, Action connect)
    {
        lock (m_QueueToSend)
        {
            m_Connection = socket;
            m_Abort = false;
            // After a second attempt the threads of the first may still be on their way out.
            Thread? former = m_ThreadReceive;
            m_ThreadReceive = Background.Start("Net receive", () =>
            {
                // A socket that ever connected asynchronously makes garbage whenever it waits.
                bool connected = Connected(socket, connect);
                former?.Join();
                if (connected) ThreadReceive(socket);
            });
        }
    }

    /// <summary>Whether this connection is still the one that is wanted.</summary>
    bool Runs(Socket socket) => !m_Abort && m_Connection == socket;

    bool Connected(Socket socket, Action connect)
    {
        try
        {
            connect();
            lock (m_QueueToSend)
            {
                if (!Runs(socket)) return false;
                Log.Warning("Connected：");
                Empty();
                Thread? former = m_ThreadSend;
                m_bRunReceive = m_bRunSend = true;
                m_ThreadSend = Background.Start("Net send", () =>
                {
                    former?.Join();
                    ThreadSend(socket);
                });
                return true;
            }
        }
        catch (Exception e)
        {
            lock (m_QueueToSend)
            {
                if (!Runs(socket)) return false;
                m_Abort = true;
            }
            LogDebug.LogError("Connected error:" + e.Message, Tag);
            Tell(static (sink, id) => sink.OnConnectError(id, SOCKET_ERROR.SOCKET_ERROR_CONNECT_FAIL));
            return false;
        }
    }

    void Tell(Action<ISocketSink, uint> news)
    {
        try
        {
            if (m_socketSink is { } sink) news(sink, m_nSocketID);
        }
        catch (Exception e) { Log.Exception(e); }
    }

    // ---- sending ----

    static int Weight(QueueNode<NetData> node) => node.item!.Data!.item!.nLen + 200; // with the record around it

    /// <summary>Messages are dropped before the connection stands, and after its end.</summary>
    public void Send(QueueNode<NetData> node)
    {
        bool late, tooMuch;
        lock (m_QueueToSend)
        {
            late = m_Abort;
            tooMuch = !late && (waiting += Weight(node)) > MaxWaiting;
            if (!late) m_QueueToSend.Enqueue(node);
            Monitor.Pulse(m_QueueToSend);
        }
        if (late) m_socketSink?.OnFinishSendData(node);
        if (tooMuch && m_Connection is { } socket) Fail(socket, new IOException($"The other side leaves {waiting >> 20} MB unread."));
    }

    void ThreadSend(Socket socket)
    {
        packed = 0;
        while (Next(socket) is { } node)
        {
            try
            {
                ByteData message = node.item!.Data!.item!;
                _ThreadSend(socket, message.data!, 0, message.nLen, 0);
                m_socketSink?.OnFinishSendData(node);
            }
            catch (Exception e) { Log.Exception(e); }
        }
        if (m_ThreadSend == Thread.CurrentThread) m_bRunSend = false;
    }

    /// <summary>Waits for a message, when all before it are out; none when the connection is over.</summary>
    QueueNode<NetData>? Next(Socket socket)
    {
        while (true)
        {
            lock (m_QueueToSend)
            {
                while (m_QueueToSend.Count == 0 && packed == 0 && Runs(socket) && socket.Connected) Monitor.Wait(m_QueueToSend);
                if (!Runs(socket) || !socket.Connected) return null;
                if (m_QueueToSend.TryDequeue(out QueueNode<NetData>? node))
                {
                    waiting -= Weight(node);
                    return node;
                }
            }
            Flush(socket);
        }
    }

    /// <summary>Packs a message in segments. The flag says that what is packed is one of several.</summary>
    void _ThreadSend(Socket socket, byte[] data, int offset, int nDataLen, int dwFlag)
    {
        const int full = TcpPacker.FullSegment, combined = NetData.FLAG_COMBIN;
        if (nDataLen > full)
            for (int rest = nDataLen; rest > 0; rest -= full, offset += full)
                _ThreadSend(socket, data, offset, Math.Min(full, rest), rest == full ? dwFlag & ~combined : dwFlag | combined);
        else if (nDataLen == full && (dwFlag & combined) == 0)
        {
            _ThreadSend(socket, data, offset, nDataLen, dwFlag | combined);
            _ThreadSend(socket, padding, 0, padding.Length, dwFlag | combined);
        }
        else
        {
            if (packed + nDataLen + NetData.MESSAGE_HEAD_LEN > m_sendBuffer.Length) Flush(socket);
            packed += m_packer.Pack(data, offset, nDataLen, m_sendBuffer, packed);
        }
    }

    /// <summary>Messages that wait together go out together.</summary>
    void Flush(Socket socket)
    {
        SocketError error = SocketError.Success;
        try
        {
            for (int sent = 0; sent < packed && error == SocketError.Success;)
                sent += socket.Send(m_sendBuffer, sent, packed - sent, SocketFlags.None, out error);
        }
        catch (ObjectDisposedException) { }
        packed = 0;
        if (error != SocketError.Success && Runs(socket)) Log.Error($"Send message error:{error}");
    }

    // ---- receiving ----

    void ThreadReceive(Socket socket)
    {
        if (Runs(socket)) Tell(static (sink, id) => sink.OnConnect(id));
        MemPool pool = new();
        pool.Create();
        pool.SetMaxQueueSize(TcpPacker.BufferSize / (NetData.MESSAGE_LENFIELD_LEN + NetData.MESSAGE_HEAD_LEN)); // what one read may hold
        byte[] buffer = new byte[TcpPacker.BufferSize];
        int count = 0;
        try
        {
            while (Runs(socket))
            {
                int length = socket.Receive(buffer);
                if (length == 0)
                {
                    if (Stop(socket)) Tell(static (sink, id) => sink.OnClose(id));
                    break;
                }
                count++;
                m_packer.Unpack(buffer, length, pool);
                while (m_packer.RecvQueue.Pop() is { } message)
                {
                    if (Runs(socket)) m_socketSink?.OnReceive(m_nSocketID, message.item!.data!, 0, message.item.nLen);
                    pool.Recycle(ref message!);
                }
            }
        }
        catch (Exception e)
        {
            if (e is SocketException s && Runs(socket))
                Log.Warning($"ThreadReceive error>>:{s.NativeErrorCode} {s.SocketErrorCode} {s.Message} {count}");
            Fail(socket, e);
        }
        m_packer.Release(pool);
        if (m_ThreadReceive == Thread.CurrentThread) m_bRunReceive = false;
    }

    // ---- the end ----

    /// <summary>What fails after the connection was given up is nobody's business.</summary>
    void Fail(Socket socket, Exception e)
    {
        if (!Stop(socket)) return;
        LogDebug.LogError("ThreadReceive error:" + e.Message, Tag);
        Tell(static (sink, id) => sink.OnConnectError(id, SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR));
    }

    /// <summary>Ends the connection from its own side; false when somebody else has done so.</summary>
    bool Stop(Socket socket)
    {
        lock (m_QueueToSend)
        {
            if (!Runs(socket)) return false;
            m_Abort = true;
            Monitor.PulseAll(m_QueueToSend);
        }
        Shutdown(socket);
        return true;
    }

    void Empty()
    {
        m_QueueToSend.Clear();
        waiting = 0;
    }

    static void Shutdown(Socket socket)
    {
        try
        {
            if (socket.Connected) socket.Shutdown(SocketShutdown.Both);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Log.Error($"Disconnect error:{e.Message}");
        }
    }

    public void Disconnect()
    {
        Log.Warning("关闭TCPsocket：");
        lock (m_QueueToSend)
        {
            m_Abort = true;
            Empty();
            Monitor.PulseAll(m_QueueToSend);
        }
        if (m_Connection is { } socket) Shutdown(socket);
    }

    public void Close()
    {
        Log.Warning("Close socket：");
        Disconnect();
        m_Connection?.Close();
        m_Connection = null;
        m_socketSink = null;
    }
}
