using System.IO.Compression;
using System.Net;

namespace Ostra.Base;

/// <summary>
/// Fetches an address through the platform's HTTP client, on worker threads. A watchdog ends a request whose body stands
/// still for half a minute. Everything that happens to one request happens under its lock, one thing after the other.
/// </summary>
public class CHTTPWebRequest : IRequest
{
    public const int BUFFER_SIZE = 131072;
    public const int REQUESTTIMEOUT = 30000; // milliseconds
    public const int REQUESTINTERVA = 1000;
    const int MostBytes = Engine.WebRequest.MostInMemory;
    const uint OtherError = 0, TimeOutError = 6;

    static readonly HttpClient Client = new(new SocketsHttpHandler { UseProxy = false, UseCookies = false })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    readonly Lock gate = new();
    readonly CancellationTokenSource released = new();
    readonly byte[] emptyBytes = [];
    readonly byte[] _data = new byte[BUFFER_SIZE];
    string m_strFileUrl = "";
    HTTP_Response_Handler? m_pHandler;
    Timer? m_Timer;
    int m_nTimeoutCount;
    int m_totalByteLength;
    int m_downloadedLenth;

    public bool Request(EMHTTP_METHOD RequestType, string strFileUrl, HTTP_Response_Handler handler, int timeout)
    {
        m_strFileUrl = strFileUrl;
        m_pHandler = handler;
        if (!Uri.TryCreate(strFileUrl, UriKind.Absolute, out Uri? address) || address.Scheme is not ("http" or "https"))
        {
            Log.Error($"CHTTPWebRequest Request Create Fail:m_strFileUrl={strFileUrl}");
            Fail(OtherError, "not an address for http: " + strFileUrl);
            return false;
        }
        HttpRequestMessage request = new(HttpMethod.Get, address);
        if (address.Scheme == "https") request.Version = HttpVersion.Version10;

        m_Timer = new(_ => Background.Run(Watch), null, 0, REQUESTINTERVA);
        int limit = timeout < 0 ? REQUESTTIMEOUT : timeout * 1000;
        System.Threading.Tasks.Task.Run(() => Fetch(request, limit));
        return true;
    }

    public void Release()
    {
        lock (gate)
        {
            m_pHandler?.CompleteTask();
            m_pHandler = null;
            m_strFileUrl = "";
            m_Timer?.Dispose();
            m_Timer = null;
        }
        released.Cancel();
    }

    /// <summary>0 until the body is complete, then 1.</summary>
    public float GetProgress() => m_totalByteLength < 1 ? 0 : m_downloadedLenth / m_totalByteLength;

    async System.Threading.Tasks.Task Fetch(HttpRequestMessage request, int limit)
    {
        string url = m_strFileUrl;
        string step = "";
        try
        {
            using CancellationTokenSource answer = CancellationTokenSource.CreateLinkedTokenSource(released.Token);
            answer.CancelAfter(limit);
            using HttpResponseMessage response = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, answer.Token);
            answer.CancelAfter(Timeout.Infinite);
            if (response.StatusCode != HttpStatusCode.OK)
            {
                Fail(OtherError, $"{response.StatusCode}:{response.ReasonPhrase}");
                return;
            }
            Stream body = await response.Content.ReadAsStreamAsync(released.Token);
            long length = response.Content.Headers.ContentLength ?? -1;
            if (length > MostBytes) throw new IOException($"{length} bytes are more than the {MostBytes} that may come");
            if (length < 0 || response.Content.Headers.ContentEncoding.Count > 0)
            {
                body = await ReadWhole(body, response.Content.Headers.ContentEncoding.Contains("gzip"));
                length = body.Length;
            }
            Tell(handler =>
            {
                m_totalByteLength = (int)length;
                handler.ReceiveDownloadLength(length, response.Content.Headers.ContentType?.ToString(), url);
            });

            while (true)
            {
                step = "ReceivedData EndRead fail";
                int count = await body.ReadAsync(_data, released.Token);
                step = "ReceivedData OnDataStream fail";
                Tell(handler => Take(handler, count, url));
            }
        }
        catch (OperationCanceledException) when (released.IsCancellationRequested)
        {
        }
        catch (Exception cause)
        {
            Exception e = cause is OperationCanceledException ? new TimeoutException($"no answer within {limit} ms") : cause;
            Log.Error($"CHTTPWebRequest {(step == "" ? "AsyncCallback" : "ReceivedData")} Fail:{e.Message}, m_strFileUrl={url}");
            Fail(OtherError, step == "" ? e.Message : $"{step}:{e}");
        }
    }

    /// <summary>The handler wants to know the length before the first piece: here only the end tells it.</summary>
    async Task<Stream> ReadWhole(Stream body, bool packed)
    {
        if (packed) body = new GZipStream(body, CompressionMode.Decompress);
        MemoryStream whole = new();
        for (int count; (count = await body.ReadAsync(_data, released.Token)) > 0;)
        {
            m_nTimeoutCount = 0;
            whole.Write(_data, 0, count);
            if (whole.Length > MostBytes) throw new IOException($"more than {MostBytes} bytes came");
        }
        whole.Position = 0;
        return whole;
    }

    void Take(HTTP_Response_Handler handler, int count, string url)
    {
        if (count > 0)
        {
            m_nTimeoutCount = 0;
            handler.OnDataStream(_data, (uint)count, 0, url);
            m_downloadedLenth += count;
            if (m_downloadedLenth < m_totalByteLength) return;
        }
        else handler.OnResponse(emptyBytes, 0, url);
        Release();
    }

    internal void Watch()
    {
        lock (gate)
        {
            if (++m_nTimeoutCount * REQUESTINTERVA > REQUESTTIMEOUT) Fail(TimeOutError, $"RequestTimeout:{REQUESTTIMEOUT}");
        }
    }

    // Whatever comes after the release finds no handler.
    void Tell(Action<HTTP_Response_Handler> news)
    {
        lock (gate)
        {
            if (m_pHandler is { } handler) news(handler);
        }
    }

    void Fail(uint code, string text)
    {
        Tell(handler => handler.OnError(code, text, m_strFileUrl));
        Release();
    }
}
