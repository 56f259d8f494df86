/*
 * Accepts TCP sockets on a background thread and ties them to the room. Run blocks in AcceptSocket
 * and makes a Visit of the socket it gets. The Visit is its connection's sink, so what comes in
 * goes on to the room, and the room answers through the Send delegate it got in Enter. Disposing
 * the listener makes the waiting accept throw, which ends the thread.
 */
using System.Net;
using System.Net.Sockets;
using Ostra.Base;

namespace GameServer;

/// <summary>Lets guests in who come by TCP. Each has a connection like the game's own.</summary>
sealed class TcpDoor : IDisposable
{
    readonly TcpListener listener;

    public TcpDoor(Room room, IPAddress address, int port)
    {
        listener = new(address, port);
        listener.Start();
        new Thread(() => Run(room)) { IsBackground = true, Name = "TCP door" }.Start();
    }

    /// <summary>
    /// Read from the bound socket: with port 0 it tells the one that the system picked.
    /// </summary>
    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

    void Run(Room room)
    {
        while (true)
        {
            try { _ = new Visit(room, listener.AcceptSocket()); }
            catch (SocketException e) when (e.SocketErrorCode is SocketError.ConnectionAborted or SocketError.TooManyOpenSockets)
            {
                // Neither error ends the door; the pause keeps the loop from spinning while
                // sockets are short.
                Thread.Sleep(10);
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException or InvalidOperationException) { return; }
        }
    }

    public void Dispose() => listener.Dispose();

    sealed class Visit : ISocketSink
    {
        readonly Room room;
        readonly TCPSocketClient connection = new();
        Guest? guest;

        public Visit(Room room, Socket socket)
        {
            this.room = room;
            // The sink is set first, so that nothing Accept reports can miss it.
            connection.SetSink(this);
            connection.Accept(socket);
        }

        public void OnConnect(uint id) => guest = room.Enter(Send, "TCP");

        void Send(byte[] message)
        {
            NetData record = new() { Data = new() { item = new() { data = message, nLen = message.Length } } };
            connection.Send(new() { item = record });
        }


        public void OnReceive(uint id, byte[] buffer, int offset, int size) => room.Take(guest!, buffer.AsSpan(offset, size));
        public void OnClose(uint id) => End("the connection was closed");
        public void OnConnectError(uint id, SOCKET_ERROR reason) => End("the connection broke, or was ended for what came over it");
        public void OnReconnect(uint id) { }
        public void OnFinishSendData(QueueNode<NetData> node) { }

        void End(string why)
        {
            // No guest is set if the connection failed before OnConnect.
            if (guest is not null) room.Leave(guest, why);
            connection.Close();
        }
    }
}
