using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Ostra.Base;

/// <summary>
/// Messages over UDP, by the <see cref="Kcp"/> protocol. A datagram of 4 bytes asks the server for a conversation, and gets its
/// number; others of that length keep the path alive and end the link. All but the socket's own work happens in
/// <see cref="Update"/>.
/// </summary>
public class UDPSocketClient : ISocketClient
{
    const int CONNECT_TIMEOUT = 5000, RESEND_CONNECT = 500, RECEIVE_TIMEOUT = 10000, RESEND_HEART = 1000; // milliseconds
    const int RECEIVE_FRAME_OUT = 300; // frames: a program that stood still has not listened
    const int SEND_TIMEOUT = 2000; // milliseconds until the thread itself keeps the path alive
    const int MaxWaiting = 1024; // datagrams between two frames; the server sends again what is dropped

    static readonly byte[] mHandshakePack = [0, 0, 0, 0], mHeartPack = [1, 1, 1, 1], mDisconnectPack = [2, 2, 2, 2];

    readonly byte[] recievebuffer = new byte[16384]; // the longest message
    readonly SwitchQueue<byte[]> mRecvQueue = new(128);
    readonly ThreadDataSwap m_oSendDataSwap = new();
    readonly Queue<QueueNode<ByteData>> m_QueueToSend = new();

    volatile Socket? mUdpClient;
    ISocketSink? m_socketSink;
    uint m_nSocketID;
    Kcp? mKcp;
    bool mNeedUpdateFlag;
    volatile bool mInConnectStage, mConnectSucceed, m_bRunSend;
    bool m_Abort; // with the queue's lock
    uint mNextUpdateTime, mConnectStartTime, mLastSendTime, mLastReceiveTime;
    int mCurFrame, mLasRecieveFrame;
    int waiting;
    volatile bool complained;

    public UDPSocketClient() => m_oSendDataSwap.Create();

    public void SetSink(ISocketSink? sink) => m_socketSink = sink;
    public void SetSocketID(uint nSocketID) => m_nSocketID = nSocketID;
    public bool CanClose() => !m_bRunSend;

    /// <summary>Milliseconds that wrap after 49 days: only differences count. It runs on when somebody sets the time of day.</summary>
    internal static uint iclock() => (uint)(long)Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    static int Passed(uint since, uint current) => (int)(current - since);

    /// <exception cref="SocketException">Nobody knows the host.</exception>
    public void CreateConnection(string serverAddress, int port)
    {
        CloseSocket();
        IPEndPoint mSvrEndPoint = new(IP.Resolve(serverAddress)[0], port);
        Socket socket = new(mSvrEndPoint.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        socket.Connect(mSvrEndPoint); // from now on it hears nobody else
        reset_state();
        mUdpClient = socket;
        mInConnectStage = true;
        mConnectStartTime = mLastReceiveTime = iclock();
        Background.Start("Net receive", () => Receive(socket));
        lock (m_QueueToSend)
        {
            m_Abort = false;
            if (m_bRunSend) return; // the last connection's thread had no time to end
            m_bRunSend = true;
        }
        Background.Start("Net send", ThreadSend);
    }

    void reset_state()
    {
        mNeedUpdateFlag = mInConnectStage = mConnectSucceed = false;
        mNextUpdateTime = mConnectStartTime = iclock();
        mLastSendTime = mNextUpdateTime - RESEND_HEART - 1; // due at once
        mRecvQueue.Clear();
        mKcp = null;
    }

    public void Disconnect()
    {
        mConnectSucceed = false;
        lock (m_QueueToSend)
        {
            m_Abort = true;
            m_QueueToSend.Clear();
            Monitor.Pulse(m_QueueToSend);
        }
    }

    public void Close()
    {
        Disconnect();
        CloseSocket();
        reset_state();
        m_socketSink = null;
    }

    void CloseSocket()
    {
        Socket? socket = mUdpClient;
        mUdpClient = null; // its thread asks for this
        socket?.Close();
    }

    void Fail(SOCKET_ERROR reason)
    {
        Disconnect();
        m_socketSink?.OnConnectError(m_nSocketID, reason);
    }

    // ---- sending ----

    /// <summary>The record as one message. It goes back to the sink at once.</summary>
    public void Send(QueueNode<NetData> node)
    {
        ByteData message = node.item!.Data!.item!;
        Send(message.data!, message.nLen);
        m_socketSink?.OnFinishSendData(node);
    }

    /// <summary>Without a link this does nothing.</summary>
    public void Send(byte[] data, int nSize)
    {
        if (!mConnectSucceed) return;
        if (mKcp is null) Log.Warning("TCP::Send()-->mKcp==null");
        else if (!mKcp.Send(data.AsSpan(0, nSize))) Log.Error($"A message of {nSize} bytes is too long for UDP.");
        mNeedUpdateFlag = true;
    }

    public void PushSend(byte[] data, int nLen)
    {
        m_oSendDataSwap.Update();
        QueueNode<ByteData> node = m_oSendDataSwap.Aloc(nLen);
        data.AsSpan(0, nLen).CopyTo(node.item!.data);
        node.item.nLen = nLen;
        lock (m_QueueToSend)
        {
            m_QueueToSend.Enqueue(node);
            Monitor.Pulse(m_QueueToSend);
        }
    }

    void ThreadSend()
    {
        while (true)
        {
            QueueNode<ByteData>? node;
            lock (m_QueueToSend)
            {
                if (m_QueueToSend.Count == 0 && !m_Abort) Monitor.Wait(m_QueueToSend, SEND_TIMEOUT);
                if (m_Abort)
                {
                    m_bRunSend = false;
                    return;
                }
                m_QueueToSend.TryDequeue(out node);
            }
            if (node is not null) Write(node.item!.data!, node.item.nLen);
            else if (mConnectSucceed) Write(mHeartPack, mHeartPack.Length);
            else if (mInConnectStage) Write(mHandshakePack, mHandshakePack.Length);
            m_oSendDataSwap.Recycle(ref node);
        }
    }

    void Write(byte[] data, int length)
    {
        try
        {
            if (mUdpClient is { } socket && socket.Send(data, length, SocketFlags.None) is var num && num != length)
                Log.Error($"Send message error: num=={num}");
        }
        catch (ObjectDisposedException) { }
        catch (SocketException e) { Complain(e); }
    }

    // ---- receiving ----

    void Receive(Socket socket)
    {
        byte[] buffer = new byte[65536];
        while (mUdpClient == socket)
        {
            try
            {
                int length = socket.Receive(buffer);
                complained = false;
                if (Interlocked.Increment(ref waiting) <= MaxWaiting) mRecvQueue.Push(buffer[..length]);
            }
            catch (ObjectDisposedException) { return; }
            catch (SocketException e)
            {
                if (mUdpClient == socket) Complain(e);
            }
        }
    }

    /// <summary>"Refused" says that nobody listened a moment ago; somebody may now. Once is enough until he is heard.</summary>
    void Complain(SocketException e)
    {
        if (!complained) Log.Warning($"UDP socket error: {e.Message}");
        complained = true;
    }

    /// <summary>What has arrived since the last frame; false when nothing has.</summary>
    bool Switch()
    {
        mRecvQueue.Switch();
        Interlocked.Exchange(ref waiting, 0);
        return !mRecvQueue.Empty();
    }

    // ---- each frame ----

    public void Update() => update(iclock());

    internal void update(uint current)
    {
        mCurFrame++;
        if (mInConnectStage) Connect(current);
        else if (mConnectSucceed) Run(current);
    }

    void Connect(uint current)
    {
        if (Passed(mConnectStartTime, current) > CONNECT_TIMEOUT)
        {
            mInConnectStage = false;
            Fail(SOCKET_ERROR.SOCKET_ERROR_CONNECT_FAIL);
            return;
        }
        if (Passed(mLastSendTime, current) > RESEND_CONNECT)
        {
            mLastSendTime = current;
            PushSend(mHandshakePack, mHandshakePack.Length);
        }
        (mLastReceiveTime, mLasRecieveFrame) = (current, mCurFrame);
        if (Switch()) process_connect_packet(mRecvQueue.Pop());
    }

    void process_connect_packet(byte[] reply)
    {
        if (!BinaryPrimitives.TryReadUInt32LittleEndian(reply, out uint conversation) || conversation == 0)
            throw new InvalidDataException("inlvaid connect back packet");
        mKcp = new(conversation, PushSend);
        mInConnectStage = false;
        mConnectSucceed = true;
        m_socketSink?.OnConnect(m_nSocketID);
    }

    void Run(uint current)
    {
        process_recv_queue(current);
        if (!mConnectSucceed || mKcp is null) return;
        if (mNeedUpdateFlag || Passed(mNextUpdateTime, current) >= 0)
        {
            mKcp.Update(current);
            mNextUpdateTime = mKcp.Check(current);
            mNeedUpdateFlag = false;
        }
        if (Passed(mLastReceiveTime, current) > RECEIVE_TIMEOUT && mCurFrame - mLasRecieveFrame > RECEIVE_FRAME_OUT)
        {
            Write(mDisconnectPack, mDisconnectPack.Length); // at once: the end empties the queue
            Log.Warning("send disconnect data....");
            Fail(SOCKET_ERROR.SOCKET_ERROR_CLIENT_HANDSHAKE_TIMEOUT);
            return;
        }
        if (Passed(mLastSendTime, current) > RESEND_HEART)
        {
            mLastSendTime = current;
            PushSend(mHeartPack, mHeartPack.Length);
        }
    }

    void process_recv_queue(uint current)
    {
        if (!Switch()) return;
        while (!mRecvQueue.Empty())
        {
            byte[] datagram = mRecvQueue.Pop();
            mNeedUpdateFlag = true;
            if (datagram.AsSpan().SequenceEqual(mDisconnectPack))
            {
                Log.Warning("recive disconnect data....");
                mConnectSucceed = false;
                m_socketSink?.OnConnectError(m_nSocketID, SOCKET_ERROR.SOCKET_ERROR_SERVER_HANDSHAKE_DISCONNECT);
                return;
            }
            if (datagram.Length > 4 && !Take(datagram, current)) return;
        }
        (mLastReceiveTime, mLasRecieveFrame) = (current, mCurFrame);
    }

    /// <summary>False when that was the end.</summary>
    bool Take(byte[] datagram, uint current)
    {
        mKcp!.Input(datagram, current);
        try
        {
            while (mConnectSucceed && mKcp.PeekSize() is >= 0 and var size)
            {
                if (size > recievebuffer.Length) throw new InvalidDataException($"A message is longer than {recievebuffer.Length} bytes.");
                int length = mKcp.Recv(recievebuffer);
                if (length > 0) m_socketSink?.OnReceive(m_nSocketID, recievebuffer, 0, length);
            }
        }
        catch (InvalidDataException e)
        {
            Log.Error("Receive error:" + e.Message);
            Fail(SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR);
        }
        return mConnectSucceed;
    }
}
