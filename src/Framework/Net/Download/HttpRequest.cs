using System.Text;

namespace Ostra.Base;

/// <summary>
/// One blocking download request: <see cref="HttpDownload"/>, then <see cref="ReadData"/> as often as wanted if that
/// gave success, then <see cref="Close"/> in every case.
/// </summary>
public class HttpRequest
{
    public HttpHeader HttpHeaders = new();
    public int Timeout = 5;

    /// <summary>Lent by the caller: takes the header, then keeps the body bytes that came with it at its front.</summary>
    public byte[] m_cache = [];
    public int m_nCacheLength;
    public WebRequest? m_webRequest;
    public Task? m_task;
    readonly TransferPace pace = new();

    public WEB_REQ_CODE HttpDownload(Task task, byte[] buffer)
    {
        task.State = TASK_STATE.Downloading;
        m_task = task;
        m_nCacheLength = 0;
        m_cache = buffer;

        Uri uri = new(task.Url);
        m_webRequest = Open(uri);
        m_webRequest.SetTimeout(Timeout);
        if (!m_webRequest.Connect(uri, task)) return WEB_REQ_CODE.ConnectFailure;

        byte[] request = HttpUtil.BuildHeaders(uri, task, HttpHeaders.Cookies);
        for (int sent = 0; sent < request.Length;) sent += m_webRequest.SendData(request, sent, request.Length - sent);

        return ParseHead() ? HttpHeaders.Result : WEB_REQ_CODE.HeadError;
    }

    /// <summary>The next body bytes; 0 when the server has closed the connection.</summary>
    public int ReadData(byte[] buffer, int offset, int size)
    {
        int count;
        if (m_nCacheLength == 0)
        {
            count = m_webRequest!.RecvData(buffer, offset, size);
            pace.Count(count);
            return count;
        }
        count = Math.Min(size, m_nCacheLength);
        m_cache.AsSpan(0, count).CopyTo(buffer.AsSpan(offset));
        m_nCacheLength -= count;
        m_cache.AsSpan(count, m_nCacheLength).CopyTo(m_cache);
        return count;
    }

    public long GetResponseCode() => HttpHeaders.ResponseStatusCode;
    public long GetContentLength() => HttpHeaders.ContentLength;
    public void Close() => m_webRequest?.Close();

    internal static WebRequest Open(Uri uri) => uri.Scheme switch
    {
        "http" => new HttpSocket(),
        "https" => new HttpsSocket(),
        _ => throw new NotSupportedException($"{uri}: downloads need http or https, not {uri.Scheme}"),
    };

    // False when the connection ended, or the buffer was full, before the empty line.
    bool ParseHead()
    {
        int kept = 0; // bytes of an unfinished line at the front
        int ends = 0; // line ends in a row
        while (kept < m_cache.Length)
        {
            int received = m_webRequest!.RecvData(m_cache, kept, m_cache.Length - kept);
            if (received <= 0) return false;
            pace.Count(received);

            int line = 0;
            int end = kept + received;
            for (int i = kept; i < end; i++)
            {
                if (m_cache[i] == '\r') continue;
                if (m_cache[i] != '\n')
                {
                    ends = 0;
                    continue;
                }
                if (++ends == 2)
                {
                    m_nCacheLength = end - i - 1;
                    m_cache.AsSpan(i + 1, m_nCacheLength).CopyTo(m_cache);
                    return true;
                }
                HttpUtil.SetThisHeaders(Encoding.UTF8.GetString(m_cache, line, i + 1 - line), HttpHeaders);
                line = i + 1;
            }
            kept = end - line;
            m_cache.AsSpan(line, kept).CopyTo(m_cache);
        }
        return false;
    }
}
