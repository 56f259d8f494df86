using System.Net.Sockets;
using Ostra.Base;

namespace Ostra.Script;

/// <summary>
/// The scripts' way to the game server. They connect, send and disconnect here; one function of theirs hears how connecting
/// went and how the connection ended, another gets every message, both on the main thread. It never connects again by itself.
/// </summary>
public class Net : Component, ISocketSink
{
    public enum CONNECT_TYPE { Connect_Type_UDP, Connect_Type_TCP, Connect_Type_Max }

    public enum ConnectErrorCode { Unknow = -1, Success, Error, Lost }

    /// <summary>The payload is lent for the call. The id comes only with actions below 400.</summary>
    public delegate void MessageFunction(byte srcEndPoint, byte dstEndPoint, ushort keyModule, uint keyAction, uint sid,
        ReadOnlySpan<byte> payload);

    public const uint MAX_ACTION_MODULE_MSG = NetData.MAX_ACTION_MODULE_MSG;
    public const int MESSAGE_HEAD_LEN = NetData.MESSAGE_HEAD_LEN;
    public const int MAX_CACHE_SIZE = 100;

    const string Tag = "Net Debug";
    const int MaxRecords = 4096, MaxBytes = 2 * TcpPacker.MaxMessage; // that wait for delivery; then the server has to
    const int MaxKept = 64 << 10; // bytes of a record that waits for its next use

    /// <summary>The most messages that a frame delivers: a burst is spread over several.</summary>
    public static int STATIC_MAX_LOOP = 50;

    // Each queue is made for one thread at its end; while one client takes over from another there are two.
    readonly object gate = new();
    readonly ThreadQueue<NetData> m_oSendRecycle = new(), m_oRecieveRecycle = new(), m_oRecieveQueue = new();
    readonly MemPool m_oRecieveMemPool = new();
    readonly List<ISocketClient> m_SocketList = []; // replaced; their threads may still run
    int mainThread;
    int waitingBytes;
    bool held; // a client's thread waits for room

    [Runtime] public volatile uint m_nCurSocketID;
    [Runtime] public volatile ISocketClient? m_CurrentSocketClient;
    [Runtime] public volatile SOCKET_ERROR m_eReason;
    [Runtime] public volatile ConnectErrorCode m_ConnErrorCode = ConnectErrorCode.Unknow;
    [Runtime] public Action<int, int>? m_ConnectAction;
    [Runtime] public MessageFunction? m_MessageFunc;
    [Runtime] public string m_IP = "127.0.0.1";
    [Runtime] public int m_Port;
    volatile bool connected;

    public bool isConnected { get => connected; private set => connected = value; }

    /// <summary>Messages that this frame delivered.</summary>
    public int recvMessageCount { get; private set; }

    protected override void OnCreated()
    {
        SceneObject.KeepAcrossScenes();
        mainThread = Environment.CurrentManagedThreadId;
        m_oSendRecycle.Create();
        m_oRecieveRecycle.Create();
        m_oRecieveQueue.Create();
        m_oRecieveMemPool.Create();
    }

    protected override void OnDestroyed()
    {
        m_MessageFunc = null;
        Disconnect();
        foreach (ISocketClient client in m_SocketList) client.Close();
        m_SocketList.Clear();
        lock (gate)
        {
            m_oSendRecycle.Release();
            m_oRecieveRecycle.Release();
            m_oRecieveQueue.Release();
        }
    }

    // ---- for scripts ----

    public void RegistMessageFunction(MessageFunction? callback) => m_MessageFunc = callback;

    /// <summary>
    /// Begins a connection by TCP (type 1). The callback gets (0, 0) when it stands; later, or instead, 1 for an error or 2 for a
    /// lost connection, with the number of a <see cref="SOCKET_ERROR"/>. While a connection stands this does nothing.
    /// </summary>
    public void Connect(string ip, int port, int type, Action<int, int>? callback)
    {
        if (isConnected) return;
        (m_IP, m_Port, m_ConnectAction) = (ip, port, callback);
        Log.Info($" udp==0,tcp==1 当前尝试连接的类型 :{type}连接IP:{ip}连接的端口：{port}");
        if (type == (int)CONNECT_TYPE.Connect_Type_UDP)
        {
            m_Port = 0;
            Log.Info(" 当前不支持 udp功能，暂时屏蔽，待优化完成后开放！");
        }
        if (m_Port == 0)
        {
            m_ConnErrorCode = ConnectErrorCode.Lost;
            return;
        }
        Park();

        TCPSocketClient client = new();
        lock (gate)
        {
            client.SetSocketID(++m_nCurSocketID);
            client.SetSink(this);
            m_CurrentSocketClient = client;
            m_eReason = SOCKET_ERROR.SOCKET_ERROR_NON;
        }
        LogDebug.LogWarning("Connect Socket, socketID:" + m_nCurSocketID, Tag);
        ReConnect(m_IP, m_Port);
    }

    /// <summary>Lets the current client connect, to another server if wanted.</summary>
    public void ReConnect(string ip, int port)
    {
        m_ConnErrorCode = ConnectErrorCode.Unknow;
        try
        {
            m_CurrentSocketClient!.CreateConnection(ip, port);
        }
        catch (SocketException e)
        {
            m_ConnErrorCode = ConnectErrorCode.Error;
            Log.Error($"connecting {ip}:{port}, {e.Message}");
        }
    }

    /// <summary>Ends the connection, with all that waits for delivery. No callback tells of it.</summary>
    public void Disconnect()
    {
        m_ConnectAction = null;
        Park();
        lock (gate)
        {
            while (m_oRecieveQueue.Pop() is { } node)
            {
                waitingBytes -= node.item!.Data!.item!.nLen;
                Keep(node, m_oRecieveRecycle);
            }
        }
        isConnected = false;
    }

    /// <summary>Sends a message; without a connection it is dropped.</summary>
    public void SendMessage(byte srcEndPoint, byte dstEndPoint, ushort keyModule, uint keyAction, ReadOnlySpan<byte> messageBuffer)
    {
        if (m_CurrentSocketClient is not { } client) return;
        QueueNode<NetData>? node;
        lock (gate) node = m_oSendRecycle.Pop();
        node ??= new() { item = new() };
        try
        {
            node.item!.BuildMessage(srcEndPoint, dstEndPoint, keyModule, keyAction, messageBuffer);
            client.Send(node);
        }
        catch (SocketException e)
        {
            Log.Error($"_ThreadSend error>>:{e.NativeErrorCode} {e.SocketErrorCode} {e.Message} {e}");
        }
        catch (Exception e)
        {
            Log.Error($"_ThreadSend error:{e}");
        }
    }

    /// <summary>Stops the current client, which is closed when its threads have ended.</summary>
    void Park()
    {
        if (m_CurrentSocketClient is not { } client) return;
        lock (gate)
        {
            m_CurrentSocketClient = null;
            Monitor.PulseAll(gate);
        }
        client.Disconnect();
        m_SocketList.Add(client);
    }

    // ---- each frame ----

    protected override void OnUpdate()
    {
        int over = m_SocketList.FindIndex(static client => client.CanClose());
        if (over >= 0)
        {
            m_SocketList[over].Close();
            m_SocketList.RemoveAt(over);
        }
        // A client that receives on this thread must not wait, so it isn't asked.
        if (!IsFull) m_CurrentSocketClient?.Update();
        ProccessMessage();
    }

    public void ProccessMessage()
    {
        CheckConnectError();
        if (m_CurrentSocketClient is null || m_MessageFunc is null) return;
        recvMessageCount = 0;
        int budget = STATIC_MAX_LOOP;
        do
        {
            if (m_oRecieveQueue.Pop() is not { } node) return;
            int length = node.item!.Data!.item!.nLen;
            executePacket(node.item);
            recvMessageCount++;
            lock (gate)
            {
                waitingBytes -= length;
                Keep(node, m_oRecieveRecycle);
                if (held && Waiting < MaxRecords / 2 && waitingBytes < MaxBytes / 2) Monitor.PulseAll(gate);
            }
        }
        while (--budget > 0 && m_MessageFunc is not null); // a message may be the last one that the script wants
    }

    /// <summary>Tells the scripts how connecting went or how the connection ended: the last news, once.</summary>
    public void CheckConnectError()
    {
        ConnectErrorCode code;
        SOCKET_ERROR reason;
        lock (gate)
        {
            (code, reason) = (m_ConnErrorCode, m_eReason);
            if (code == ConnectErrorCode.Unknow || m_ConnectAction is null) return;
            isConnected = code == ConnectErrorCode.Success;
            m_ConnErrorCode = ConnectErrorCode.Unknow;
        }
        LogDebug.LogWarning($"OnConnectError error:{code},error reason:{reason},调用回调处理函数", Tag);
        m_ConnectAction((int)code, (int)reason);
    }

    public void executePacket(NetData data)
    {
        if (data.GetClassID() != m_nCurSocketID)
        {
            Log.Warning("executePacket: Ignore the old connection data");
            return;
        }
        ByteData payload = data.Data!.item!;
        bool hasId = data.m_keyAction < MAX_ACTION_MODULE_MSG;
        try
        {
            HandleMessage(data.m_srcEndPoint, data.m_dstEndPoint, data.m_keyModule, data.m_keyAction, hasId ? data.m_sid : 0, payload.data!,
                payload.nLen);
        }
        catch (Exception e) when (hasId)
        {
            Log.Warning($"{e.Message} Module={data.m_keyModule}, ID={data.m_keyAction}");
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }

    public void HandleMessage(byte srcEndpoint, byte dstEndpoint, ushort keyModule, uint keyAction, uint sid, byte[] buffer, int nLen) =>
        m_MessageFunc!(srcEndpoint, dstEndpoint, keyModule, keyAction, sid, buffer.AsSpan(0, nLen));

    /// <summary>Messages that wait for delivery.</summary>
    public int Waiting => m_oRecieveQueue.Size();

    bool IsFull => Waiting >= MaxRecords || waitingBytes >= MaxBytes;

    /// <summary>Keeps a record for its next use, if there aren't enough: frames that deliver more need more.</summary>
    static void Keep(QueueNode<NetData> node, ThreadQueue<NetData> kept)
    {
        node.item!.Release(null);
        if (kept.Size() < Math.Max(MAX_CACHE_SIZE, 2 * STATIC_MAX_LOOP) && node.item.Data?.item?.data?.Length <= MaxKept) kept.Push(node);
    }

    // ---- what clients tell, on their threads; news of a client that was replaced doesn't count ----

    bool IsCurrent(uint id) => m_CurrentSocketClient is not null && id == m_nCurSocketID;

    public void OnReceive(uint nSocketID, byte[] buffer, int nOffset, int size)
    {
        lock (gate)
        {
            while (held = IsFull && IsCurrent(nSocketID) && Environment.CurrentManagedThreadId != mainThread) Monitor.Wait(gate);
            if (!IsCurrent(nSocketID)) return;
            QueueNode<NetData> node = m_oRecieveRecycle.Pop() ?? new() { item = new() };
            node.item!.ParseData(buffer, size, nOffset, m_oRecieveMemPool);
            node.item.SetClassID(nSocketID);
            waitingBytes += node.item.Data!.item!.nLen;
            m_oRecieveQueue.Push(node);
        }
    }

    public void OnConnect(uint nSocketID)
    {
        lock (gate)
        {
            if (!IsCurrent(nSocketID)) return;
            isConnected = true;
            m_ConnErrorCode = ConnectErrorCode.Success;
        }
    }

    public void OnClose(uint nSocketID) => End(nSocketID, ConnectErrorCode.Lost, SOCKET_ERROR.SOCKET_ERROR_CONNECT_CLOSE);
    public void OnReconnect(uint nSocketID) => End(nSocketID, ConnectErrorCode.Lost, m_eReason);

    public void OnConnectError(uint nSocketID, SOCKET_ERROR eReason)
    {
        string about = m_CurrentSocketClient is null ? $",ISocketClient 未初始化, socket id:{nSocketID}"
            : nSocketID != m_nCurSocketID ? $",current socket id:{m_nCurSocketID}, error occur socket id:{nSocketID}"
            : "";
        LogDebug.LogError($"OnConnectError error:{eReason}{about}", Tag);
        End(nSocketID, ConnectErrorCode.Error, eReason);
    }

    void End(uint id, ConnectErrorCode code, SOCKET_ERROR reason)
    {
        lock (gate)
        {
            if (!IsCurrent(id)) return;
            m_eReason = reason;
            m_ConnErrorCode = code;
        }
    }

    public void OnFinishSendData(QueueNode<NetData> node)
    {
        lock (gate) Keep(node, m_oSendRecycle);
    }
}
