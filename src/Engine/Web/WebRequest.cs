using System.Buffers;
using System.ComponentModel;
using System.IO.Compression;
using System.IO.Pipelines;
using System.Net.Http.Headers;

namespace Engine;

/// <summary>
/// One request for a web address or a file: make it, set what it needs, <see cref="Send"/> it, then ask <see cref="Done"/>
/// each frame or wait for it in a routine. Certificates are always checked. Files are named by a file:// address or a bare
/// absolute path. Used from the main thread; the work runs beside it.
/// </summary>
public sealed class WebRequest(string url, string method = "GET") : IWait, IDisposable
{
    const int PieceSize = 65536;

    static readonly HttpClient Client = new(new SocketsHttpHandler
    {
        UseCookies = false,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5), // a server may move
    })
    {
        Timeout = System.Threading.Timeout.InfiniteTimeSpan,
    };

    readonly CancellationTokenSource aborted = new();
    readonly Dictionary<string, string> headers = [];
    Task? work;
    volatile bool done;
    byte[] data = [];
    long received, length = -1;
    BodyContent? upload;

    public string Url => url;
    public string Method => method;

    /// <summary>What is sent to the server, if anything.</summary>
    public byte[]? Body { get; set; }
    public string ContentType { get; set; } = "application/octet-stream";

    /// <summary>Seconds for the whole request; 0 leaves it unlimited.</summary>
    public int Timeout { get; set; }

    /// <summary>As much of an answer as is held in memory, unless its caller knows better.</summary>
    public const int MostInMemory = 64 << 20;

    /// <summary>More bytes than this end the request with an error, whether a server announces them or not.</summary>
    public long MostBytes { get; set; } = MostInMemory;

    /// <summary>Takes the response's body as it arrives, in place of <see cref="Data"/>.</summary>
    public WebReceiver? Receiver { get; set; }

    /// <summary>
    /// Takes the body of a good answer in place of <see cref="Data"/>, beside the main thread. Called when it begins. A server that hardly
    /// sends is given up.
    /// </summary>
    [Browsable(false)]
    public Func<Stream>? Target { get; set; }

    /// <summary>Ends when nothing is done any more, also after an abort.</summary>
    internal Task Work => work ?? Task.CompletedTask;

    public static WebRequest Get(string url) => new(url);

    public static WebRequest Post(string url, byte[] body, string contentType) =>
        new(url, "POST") { Body = body, ContentType = contentType };

    public static WebRequest Put(string url, byte[] body, string contentType) =>
        new(url, "PUT") { Body = body, ContentType = contentType };

    public static WebRequest Post(string url, WebForm form)
    {
        (byte[] body, string contentType) = form.Encode();
        return Post(url, body, contentType);
    }

    public void SetHeader(string name, string value) => headers[name] = value;

    public WebRequest Send()
    {
        if (work is not null) throw new InvalidOperationException($"{url}: a request is sent once");
        work = Task.Run(Run);
        return this;
    }

    // ---- how it goes ----

    public bool Done => done;

    /// <summary>Of the response, 0 to 1; stays 0 until the end when the server announces no length.</summary>
    public float Progress => done && !NetworkError ? 1 : length > 0 ? (float)((double)Interlocked.Read(ref received) / length) : 0;
    public float UploadProgress => upload?.Progress ?? (done && !NetworkError ? 1 : 0);
    public long DownloadedBytes => Interlocked.Read(ref received);

    /// <summary>Ends the request with an error; nothing reaches the receiver any more.</summary>
    public void Abort()
    {
        aborted.Cancel();
        End("the request was aborted");
    }

    public void Dispose()
    {
        Abort();
        data = [];
    }

    /// <summary>Holds the calling thread until the request is done: for files, which are there at once.</summary>
    public void Block()
    {
        if (Receiver is not null) throw new InvalidOperationException($"{url}: the receiver is served by the thread that would wait");
        work?.Wait();
    }

    // ---- how it ended ----

    /// <summary>The server's answer; 0 as long as there is none, 200 for a file.</summary>
    public int StatusCode { get; private set; }

    /// <summary>No answer, or not all of it: the body counts as empty.</summary>
    public bool NetworkError { get; private set; }

    /// <summary>The server answered, but with an error; the body is its explanation.</summary>
    public bool HttpError => !NetworkError && StatusCode >= 400;

    /// <summary>Null while the request runs and after a success.</summary>
    public string? Error { get; private set; }

    public byte[] Data => done && !NetworkError ? data : [];
    public string Text => WebText.Decode(Data, ResponseHeader("Content-Type"));

    /// <summary>There from the first byte of the body on; names are told apart without regard to case.</summary>
    public IReadOnlyDictionary<string, string>? ResponseHeaders { get; private set; }
    public string? ResponseHeader(string name) => ResponseHeaders?.GetValueOrDefault(name);

    // ---- the work, beside the main thread ----

    async Task Run()
    {
        string? error = null;
        WebDelivery? delivery = Receiver is null ? null : new WebDelivery(Receiver, aborted.Token, End);
        try
        {
            using CancellationTokenSource limit = CancellationTokenSource.CreateLinkedTokenSource(aborted.Token);
            if (Timeout > 0) limit.CancelAfter(TimeSpan.FromSeconds(Timeout));
            if (Target is not null) aborted.CancelAfter(TransferPace.Window); // each piece that comes puts it off
            if (FilePath(url) is { } path) await ReadFile(path, delivery, limit.Token);
            else await Fetch(delivery, limit.Token);
        }
        catch (OperationCanceledException)
        {
            error = Timeout > 0 ? $"no answer within {Timeout} seconds" : "the server fell silent";
        }
        catch (Exception e)
        {
            error = e.GetBaseException().Message;
        }
        if (delivery is null) End(error);
        else delivery.Complete(error);
    }

    async Task Fetch(WebDelivery? delivery, CancellationToken limit)
    {
        using HttpRequestMessage request = new(new(method), url);
        if (Body is not null)
        {
            request.Content = upload = new(Body);
            upload.Headers.TryAddWithoutValidation("Content-Type", ContentType);
        }
        foreach ((string name, string value) in headers)
            if (!request.Headers.TryAddWithoutValidation(name, value) && request.Content is { } content)
            {
                content.Headers.Remove(name);
                content.Headers.TryAddWithoutValidation(name, value);
            }

        using HttpResponseMessage response = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit);
        Dictionary<string, string> answers = new(StringComparer.OrdinalIgnoreCase);
        Collect(response.Headers);
        Collect(response.Content.Headers);
        ResponseHeaders = answers;
        StatusCode = (int)response.StatusCode;
        if (StatusCode is 301 or 302 or 303 or 307 or 308)
            throw new IOException($"the server leads from one address to the next, at last to {response.Headers.Location}");
        Stream body = await response.Content.ReadAsStreamAsync(limit);
        Stream plain = Unpack(body, ResponseHeader("Content-Encoding"));
        await Receive(plain, plain == body ? response.Content.Headers.ContentLength ?? -1 : -1, delivery, limit);

        void Collect(HttpHeaders from)
        {
            foreach ((string name, HeaderStringValues values) in from.NonValidated) answers[name] = string.Join(",", values);
        }
    }

    /// <summary>Some hosts compress although nobody asked for it.</summary>
    static Stream Unpack(Stream body, string? encoding) => encoding?.ToLowerInvariant() switch
    {
        "gzip" or "x-gzip" => new GZipStream(body, CompressionMode.Decompress),
        "deflate" => new ZLibStream(body, CompressionMode.Decompress),
        "br" => new BrotliStream(body, CompressionMode.Decompress),
        _ => body,
    };

    async Task ReadFile(string path, WebDelivery? delivery, CancellationToken limit)
    {
        await using FileStream file = GameFiles.Open(path);
        ResponseHeaders = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        StatusCode = 200;
        MostBytes = long.MaxValue;
        await Receive(file, file.Length, delivery, limit);
    }

    async Task Receive(Stream body, long announced, WebDelivery? delivery, CancellationToken limit)
    {
        if (announced > MostBytes) throw new IOException($"{announced} bytes are more than the {MostBytes} that may come");
        length = announced;
        if (Target is not null && StatusCode < 400)
        {
            await Save(body, Target(), limit);
            return;
        }
        if (delivery is null && announced > Array.MaxLength) throw new IOException($"{announced} bytes are too many for memory");
        delivery?.Announce(announced);

        byte[] buffer = delivery is null ? new byte[announced >= 0 ? announced : PieceSize] : [];
        int filled = 0;
        while (true)
        {
            if (delivery is null && filled == buffer.Length)
            {
                if (announced >= 0) break;
                Array.Resize(ref buffer, buffer.Length * 2);
            }
            int count = await body.ReadAsync(delivery?.Space(PieceSize) ?? buffer.AsMemory(filled), limit);
            if (count == 0) break;
            filled += count;
            if (Interlocked.Add(ref received, count) > MostBytes) throw new IOException($"more than {MostBytes} bytes came");
            if (delivery is not null) await delivery.Pass(count, limit);
        }
        if (delivery is not null) return;
        if (filled < buffer.Length) Array.Resize(ref buffer, filled);
        data = buffer;
    }

    async Task Save(Stream body, Stream target, CancellationToken limit)
    {
        TransferPace pace = new();
        byte[] buffer = new byte[PieceSize];
        while (true)
        {
            aborted.CancelAfter(TransferPace.Window);
            int count = await body.ReadAsync(buffer, limit);
            if (count == 0) return;
            pace.Count(count);
            if (Interlocked.Add(ref received, count) > MostBytes) throw new IOException($"more than {MostBytes} bytes came");
            target.Write(buffer, 0, count);
        }
    }

    // The first end counts: an abort beats the answer that comes after it.
    void End(string? error)
    {
        lock (aborted)
        {
            if (done) return;
            NetworkError = error is not null;
            Error = error ?? (HttpError ? $"the server answered {StatusCode}" : null);
            done = true;
        }
    }

    static string? FilePath(string url)
    {
        const string scheme = "file://";
        if (!url.StartsWith(scheme, StringComparison.OrdinalIgnoreCase)) return Path.IsPathFullyQualified(url) ? url : null;
        string path = url[scheme.Length..];
        if (OperatingSystem.IsWindows()) path = path.TrimStart('/');
        // Most callers just put the scheme before a path, others write a proper address.
        return !GameFiles.Exists(path) && Uri.UnescapeDataString(path) is var plain && GameFiles.Exists(plain) ? plain : path;
    }

    bool IWait.Waiting => !done;
}
