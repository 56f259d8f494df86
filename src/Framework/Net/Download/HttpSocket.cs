using System.Net.Sockets;
using Scripting;

namespace Ostra.Base;

/// <summary>A plain TCP connection over IPv4.</summary>
public class HttpSocket : WebRequest
{
    public Socket? m_HttpSocket;

    public override bool Connect(Uri uri, Task task)
    {
        Lua.Wait(() => Create().Connect(uri.Host, uri.Port));
        return m_HttpSocket!.Connected;
    }

    public override int SendData(byte[] data, int offset, int size) =>
        Lua.Wait(() => m_HttpSocket!.Send(data, offset, size, SocketFlags.None));

    public override int RecvData(byte[] buffer, int offset, int size) =>
        Lua.Wait(() => m_HttpSocket!.Receive(buffer, offset, size, SocketFlags.None));

    protected override async ValueTask<bool> ConnectAsync(Uri uri, CancellationToken limit)
    {
        await Create().ConnectAsync(uri.Host, uri.Port, limit);
        return m_HttpSocket!.Connected;
    }

    protected override ValueTask<int> SendAsync(ReadOnlyMemory<byte> data, CancellationToken limit) =>
        m_HttpSocket!.SendAsync(data, limit);

    protected override ValueTask<int> ReceiveAsync(Memory<byte> buffer, CancellationToken limit) =>
        m_HttpSocket!.ReceiveAsync(buffer, limit);

    public override void Close()
    {
        m_HttpSocket?.Close();
        base.Close();
    }

    Socket Create() => m_HttpSocket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp)
    {
        SendTimeout = m_nTimeout * 1000,
        ReceiveTimeout = m_nTimeout * 1000,
    };
}
