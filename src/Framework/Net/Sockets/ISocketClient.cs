namespace Ostra.Base;

/// <summary>Why a connection ended or never stood; scripts get the number.</summary>
public enum SOCKET_ERROR
{
    SOCKET_ERROR_NON,
    /// <summary>Nobody answered.</summary>
    SOCKET_ERROR_CONNECT_FAIL,
    /// <summary>The server closed it in order.</summary>
    SOCKET_ERROR_CONNECT_CLOSE,
    /// <summary>It broke, or what came made no sense.</summary>
    SOCKET_ERROR_CONNECT_ERROR,
    SOCKET_ERROR_NO_CONNECT,
    SOCKET_ERROR_SERVER_DISCONNECT,
    SOCKET_ERROR_CLIENT_DISCONNECT,
    /// <summary>UDP: the server has been silent for too long.</summary>
    SOCKET_ERROR_CLIENT_HANDSHAKE_TIMEOUT,
    /// <summary>UDP: the server ended it.</summary>
    SOCKET_ERROR_SERVER_HANDSHAKE_DISCONNECT,
    SOCKET_ERROR_MAX,
}

/// <summary>A way to the game server. Its owner makes a new one for each attempt.</summary>
public interface ISocketClient
{
    /// <summary>Begins to connect; the sink hears how it went.</summary>
    void CreateConnection(string serverAddress, int port);
    void SetSink(ISocketSink? sink);
    void SetSocketID(uint nSocketID);
    void Send(QueueNode<NetData> node);
    /// <summary>Ends the connection. Threads may still run for a while.</summary>
    void Disconnect();
    /// <summary>Gives up everything, for good.</summary>
    void Close();
    /// <summary>Whether its threads have ended.</summary>
    bool CanClose();
    /// <summary>Once a frame, on the main thread.</summary>
    void Update();
}

/// <summary>Hears from a client, on any thread. The id is the one given to the client.</summary>
public interface ISocketSink
{
    /// <summary>One whole message. The buffer is lent for the call.</summary>
    void OnReceive(uint nSocketID, byte[] buffer, int nOffset, int size);
    void OnConnect(uint nSocketID);
    void OnClose(uint nSocketID);
    void OnConnectError(uint nSocketID, SOCKET_ERROR eReason);
    void OnReconnect(uint nSocketID);
    /// <summary>The message has been written: the node is the sink's again.</summary>
    void OnFinishSendData(QueueNode<NetData> node);
}

/// <summary>Puts messages into a stream of bytes, and finds them in one.</summary>
public interface IPacker
{
    /// <summary>Whole messages that were found.</summary>
    ThreadQueue<ByteData> RecvQueue { get; }
    /// <summary>Answers how many bytes it wrote; 0 when there isn't enough room.</summary>
    int Pack(byte[] inData, int inOffset, int inLen, byte[] outData, int outOffset);
    /// <summary>Answers how many messages wait.</summary>
    int Unpack(byte[] inData, int inLen, MemPool pool);
}
