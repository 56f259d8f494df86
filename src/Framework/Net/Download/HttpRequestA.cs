using System.Text;

namespace Ostra.Base;

/// <summary>
/// A slot of <see cref="HttpThreadA"/> that carries task after task. Each step is the completion of the one before:
/// connect, send, receive. Error texts end in "@" and where it happened: 0 the connection itself, 1 after the connect,
/// 2 after a send, 3 after a receive, or the response status.
/// </summary>
public class HttpRequestA
{
    public HttpHeader HttpHeaders = new();
    public int Timeout = 5;
    public byte[] m_cache = new byte[10240]; // the request, then what arrives
    public int m_nCacheLength;
    public int m_nCacheOffset; // sent, or already parsed
    public int m_nHeadTimes; // line ends in a row
    public WebRequest? m_webRequest;
    public Task? m_task;
    public bool m_bHeadOk;
    public volatile bool m_bRunning;
    public AutoResetEvent m_event;
    public HttpThreadA m_httpThreadA;
    TransferPace pace = new();

    public HttpRequestA(AutoResetEvent ended, HttpThreadA dispatcher)
    {
        m_event = ended;
        m_httpThreadA = dispatcher;
    }

    public void Init()
    {
        m_nCacheLength = m_nCacheOffset = m_nHeadTimes = 0;
        m_webRequest = null;
        m_task = null;
        m_bHeadOk = false;
        m_bRunning = false;
    }

    public bool IsRunning() => m_bRunning;
    public long GetResponseCode() => HttpHeaders.ResponseStatusCode;
    public long GetContentLength() => HttpHeaders.ContentLength;

    public void AsyncHttpDownload(Task task)
    {
        Init();
        task.State = TASK_STATE.Downloading;
        m_task = task;
        m_bRunning = true;
        HttpHeaders = new();
        pace = new();
        try
        {
            Uri uri = new(task.Url);
            m_webRequest = HttpRequest.Open(uri);
            m_webRequest.SetTimeout(Timeout);
            if (!m_webRequest.Connect(uri, task, OnConnected)) OnError(WEB_REQ_CODE.ConnectFailure, 0);
        }
        catch (Exception e)
        {
            OnError((int)WEB_REQ_CODE.Exception, e.Message, 0);
        }
    }

    void OnConnected(IAsyncResult completion) => Step(1, () =>
    {
        byte[] request = HttpUtil.BuildHeaders(m_webRequest!.m_asyncObject!.Uri!, m_task!, HttpHeaders.Cookies);
        request.CopyTo(m_cache, 0);
        m_nCacheLength = request.Length;
        m_nCacheOffset = 0;
        Send();
    });

    void OnSent(IAsyncResult completion) => Step(2, () =>
    {
        m_nCacheOffset += m_webRequest!.m_asyncObject!.RetLength;
        if (m_nCacheOffset < m_nCacheLength)
        {
            Send();
            return;
        }
        m_nCacheLength = m_nCacheOffset = 0;
        Receive();
    });

    void OnReceived(IAsyncResult completion) => Step(3, () =>
    {
        int received = m_webRequest!.m_asyncObject!.RetLength;
        if (received == 0)
        {
            OnError((int)WEB_REQ_CODE.SystemError, "the server closed the connection early", 3);
            return;
        }
        pace.Count(received);
        m_nCacheLength += received;
        if (!m_bHeadOk)
        {
            WEB_REQ_CODE code = ParseHead();
            if (code != WEB_REQ_CODE.Success)
            {
                OnError(code, (int)GetResponseCode());
                return;
            }
            if (!m_bHeadOk)
            {
                Receive();
                return;
            }
        }

        m_task!.Size = GetContentLength();
        if (m_nCacheLength > 0 && !OnDataStream(m_cache, m_nCacheLength)) return;
        if (m_task.Length >= m_task.Size) OnFinished();
        else Receive();
    });

    // Every completion begins with the same questions; whatever fails after them ends the task.
    void Step(int where, Action next)
    {
        if (m_httpThreadA.IsStoped()) OnError(WEB_REQ_CODE.ThreadStop, where);
        else if (m_task!.State == TASK_STATE.Canceling) OnError(WEB_REQ_CODE.TaskCanceled, where);
        else if (m_webRequest!.GetErrorCode() != 0) ConnectionFailed();
        else
        {
            try
            {
                next();
            }
            catch (Exception e)
            {
                OnError((int)WEB_REQ_CODE.Exception, e.Message, where);
            }
        }
    }

    void Send()
    {
        if (!m_webRequest!.SendData(m_cache, m_nCacheOffset, m_nCacheLength - m_nCacheOffset, OnSent)) ConnectionFailed();
    }

    void Receive()
    {
        if (!m_webRequest!.RecvData(m_cache, m_nCacheOffset, m_cache.Length - m_nCacheLength, OnReceived)) ConnectionFailed();
    }

    // Takes whole lines from what has arrived and moves the rest to the front: an unfinished line, or the start of the body.
    WEB_REQ_CODE ParseHead()
    {
        int line = 0;
        for (int i = m_nCacheOffset; i < m_nCacheLength && !m_bHeadOk; i++)
        {
            if (m_cache[i] == '\r') continue;
            m_nHeadTimes = m_cache[i] == '\n' ? m_nHeadTimes + 1 : 0;
            if (m_nHeadTimes == 0) continue;
            if (m_nHeadTimes == 1) HttpUtil.SetThisHeaders(Encoding.UTF8.GetString(m_cache, line, i + 1 - line), HttpHeaders);
            else m_bHeadOk = true;
            line = i + 1;
        }
        m_nCacheLength -= line;
        m_nCacheOffset = m_nCacheLength;
        m_cache.AsSpan(line, m_nCacheLength).CopyTo(m_cache);
        if (m_bHeadOk) return HttpHeaders.Result;
        return m_nCacheLength < m_cache.Length ? WEB_REQ_CODE.Success : WEB_REQ_CODE.HeadError;
    }

    public bool OnDataStream(byte[] buffer, int len)
    {
        try
        {
            m_task!.Length += len;
            m_task.Handler.OnDataStream(m_task, buffer, len);
            m_nCacheLength = m_nCacheOffset = 0;
            return true;
        }
        catch (Exception e)
        {
            OnError((int)WEB_REQ_CODE.SystemError, e.Message, 0);
            return false;
        }
    }

    public void OnFinished()
    {
        m_task!.State = TASK_STATE.Finished;
        try
        {
            m_task.Handler.OnFinished(m_task);
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        Close();
    }

    public void OnError(int code, string? desc, int errorID)
    {
        m_task!.State = code == (int)WEB_REQ_CODE.TaskCanceled ? TASK_STATE.Canceled : TASK_STATE.Error;
        try
        {
            m_task.Handler.OnError(m_task, code, $"{desc}@{errorID}");
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        Close();
    }

    /// <summary>Frees the slot and tells the dispatcher.</summary>
    public void Close()
    {
        m_webRequest?.Close();
        Init();
        m_event.Set();
    }

    void OnError(WEB_REQ_CODE code, int errorID) => OnError((int)code, WEB_REQ_CODE_DESC.GetCodeDesc(code), errorID);
    void ConnectionFailed() => OnError(m_webRequest!.GetErrorCode(), m_webRequest.GetErrorDesc(), 0);
}
