using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

/// <summary>
/// A web server of a few lines on a free port of this machine. It serves <see cref="Files"/> by path, whole or by range,
/// one request a connection, and keeps what it was asked. Tests set what it does wrong.
/// </summary>
public sealed class LocalServer : IDisposable
{
    public readonly ConcurrentDictionary<string, byte[]> Files = [];
    public readonly ConcurrentQueue<LocalRequest> Requests = [];

    /// <summary>Off: sends the whole file with status 200, whatever range was asked for.</summary>
    public bool Ranges = true;

    /// <summary>Body bytes after which every connection is closed.</summary>
    public int CutAfter = int.MaxValue;

    /// <summary>Answers by hand instead of serving files.</summary>
    public Func<LocalRequest, Stream, Task>? Answer;

    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly CancellationTokenSource stopped = new();
    readonly X509Certificate2? certificate;

    /// <param name="secure">Speaks TLS, with a certificate that nobody vouches for.</param>
    public LocalServer(bool secure = false)
    {
        if (secure) certificate = SelfSigned();
        listener.Start();
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        _ = Accept();
    }

    public int Port { get; }
    public string Url(string path) => $"{(certificate is null ? "http" : "https")}://127.0.0.1:{Port}/{path}";

    public void Dispose()
    {
        stopped.Cancel();
        listener.Stop();
    }

    /// <summary>A response with its length; headers are whole lines without their ends.</summary>
    public static async Task Send(Stream to, int status, byte[] body, params string[] headers)
    {
        StringBuilder head = new($"HTTP/1.1 {status} Test\r\nContent-Length: {body.Length}\r\nConnection: close\r\n");
        foreach (string header in headers) head.Append(header).Append("\r\n");
        await to.WriteAsync(Encoding.UTF8.GetBytes(head.Append("\r\n").ToString()));
        await to.WriteAsync(body);
    }

    async Task Accept()
    {
        try
        {
            while (true) _ = Serve(await listener.AcceptTcpClientAsync(stopped.Token));
        }
        catch (Exception) when (stopped.IsCancellationRequested)
        {
        }
    }

    static X509Certificate2 SelfSigned()
    {
        using RSA key = RSA.Create(2048);
        return new CertificateRequest("CN=127.0.0.1", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1)
            .CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
    }

    static async Task<Stream> Secure(Stream plain, X509Certificate2 certificate)
    {
        SslStream secure = new(plain);
        await secure.AuthenticateAsServerAsync(certificate);
        return secure;
    }

    async Task Serve(TcpClient client)
    {
        using (client)
        {
            try
            {
                await using Stream stream = certificate is null ? client.GetStream() : await Secure(client.GetStream(), certificate);
                if (await LocalRequest.Read(stream) is not { } request) return;
                Requests.Enqueue(request);
                await (Answer ?? ServeFile)(request, stream).WaitAsync(stopped.Token);
                client.Client.Shutdown(SocketShutdown.Send);
                await stream.CopyToAsync(Stream.Null, stopped.Token); // closing before the client does could reset what it still reads
            }
            catch (Exception e) when (e is IOException or SocketException or OperationCanceledException or AuthenticationException)
            {
                // the client went away, or the test is over
            }
        }
    }

    async Task ServeFile(LocalRequest request, Stream to)
    {
        if (!Files.TryGetValue(request.Path, out byte[]? file) && !Files.TryGetValue(request.Path.Split('?')[0], out file))
        {
            await Send(to, 404, "nothing here"u8.ToArray());
            return;
        }
        (int start, int end) = (Ranges ? request.Range(file.Length) : null) ?? (0, file.Length);
        if (start >= end && file.Length > 0)
        {
            await Send(to, 416, []);
            return;
        }
        int status = Ranges && request.Header("Range") is not null ? 206 : 200;
        string range = status == 206 ? $"Content-Range: bytes {start}-{end - 1}/{file.Length}\r\n" : "";
        string head = $"HTTP/1.1 {status} Test\r\nContent-Length: {end - start}\r\n{range}Connection: close\r\n\r\n";
        await to.WriteAsync(Encoding.UTF8.GetBytes(head));
        await to.WriteAsync(file.AsMemory(start, Math.Min(end - start, CutAfter)));
    }
}

/// <summary>What a client asked: the head as it came, and the body.</summary>
public sealed record LocalRequest(string Head, byte[] Body)
{
    public string Method => Head.Split(' ')[0];
    public string Path => Head.Split(' ')[1].TrimStart('/');

    public string? Header(string name) => Head.Split("\r\n").Skip(1)
        .FirstOrDefault(line => line.StartsWith(name + ":", StringComparison.OrdinalIgnoreCase))?[(name.Length + 1)..].Trim();

    /// <summary>First byte and end of the range asked for, in a file of that length.</summary>
    public (int Start, int End)? Range(int length)
    {
        if (Header("Range")?.Replace("bytes=", "").Split('-') is not [var from, var to]) return null;
        return (int.Parse(from), to == "" ? length : Math.Min(length, int.Parse(to) + 1));
    }

    internal static async Task<LocalRequest?> Read(Stream from)
    {
        List<byte> bytes = [];
        byte[] buffer = new byte[65536];
        while (true)
        {
            int count = await from.ReadAsync(buffer);
            if (count == 0) return null;
            bytes.AddRange(buffer.AsSpan(0, count));
            string text = Encoding.Latin1.GetString([.. bytes]);
            int end = text.IndexOf("\r\n\r\n", StringComparison.Ordinal);
            if (end < 0) continue;
            LocalRequest request = new(text[..end], []);
            int length = int.Parse(request.Header("Content-Length") ?? "0");
            if (bytes.Count >= end + 4 + length) return request with { Body = [.. bytes.Skip(end + 4).Take(length)] };
        }
    }
}
