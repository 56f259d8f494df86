using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Scripting;

namespace Ostra.Base;

/// <summary>A TLS connection. Only a certificate without any fault is accepted.</summary>
public class HttpsSocket : WebRequest
{
    public TcpClient? m_tcpClient;
    public SslStream? m_sslStream;

    public override bool Connect(Uri uri, Task task)
    {
        Lua.Wait(() =>
        {
            Create().Connect(uri.Host, uri.Port);
            Secure().AuthenticateAsClient(uri.Host);
        });
        return m_sslStream!.IsAuthenticated;
    }

    public override int SendData(byte[] data, int offset, int size)
    {
        Lua.Wait(() =>
        {
            m_sslStream!.Write(data, offset, size);
            m_sslStream.Flush();
        });
        return size;
    }

    public override int RecvData(byte[] buffer, int offset, int size) => Lua.Wait(() => m_sslStream!.Read(buffer, offset, size));

    protected override async ValueTask<bool> ConnectAsync(Uri uri, CancellationToken limit)
    {
        await Create().ConnectAsync(uri.Host, uri.Port, limit);
        await Secure().AuthenticateAsClientAsync(new SslClientAuthenticationOptions { TargetHost = uri.Host }, limit);
        return m_sslStream!.IsAuthenticated;
    }

    protected override async ValueTask<int> SendAsync(ReadOnlyMemory<byte> data, CancellationToken limit)
    {
        await m_sslStream!.WriteAsync(data, limit);
        return data.Length;
    }

    protected override ValueTask<int> ReceiveAsync(Memory<byte> buffer, CancellationToken limit) => m_sslStream!.ReadAsync(buffer, limit);

    public override void Close()
    {
        m_sslStream?.Dispose();
        m_tcpClient?.Dispose();
        base.Close();
    }

    public static bool ValidateServerCertificate(
        object sender, X509Certificate? certificate, X509Chain? chain, SslPolicyErrors sslPolicyErrors) =>
        sslPolicyErrors == SslPolicyErrors.None;

    TcpClient Create() => m_tcpClient = new() { SendTimeout = m_nTimeout * 1000, ReceiveTimeout = m_nTimeout * 1000 };

    SslStream Secure() => m_sslStream = new(m_tcpClient!.GetStream(), leaveInnerStreamOpen: true, ValidateServerCertificate)
    {
        ReadTimeout = m_nTimeout * 1000,
        WriteTimeout = m_nTimeout * 1000,
    };
}
