using System.Net.Sockets;

namespace Ostra.Base;

/// <summary>
/// The connection of one download. Used either blocking, by the thread that runs the task, or with callbacks, one
/// operation at a time; a callback comes from the thread pool, never from inside the call that started it.
/// </summary>
public abstract class WebRequest
{
    /// <summary>Seconds that connecting, a send or a receive may each take.</summary>
    public int m_nTimeout = 5;
    public int m_nErrorCode;
    public string? m_strError;
    public WebRequestAsyncObject? m_asyncObject;

    public abstract bool Connect(Uri uri, Task task);
    public abstract int SendData(byte[] data, int offset, int size);

    /// <summary>0 when the peer has closed the connection.</summary>
    public abstract int RecvData(byte[] buffer, int offset, int size);

    /// <summary>False when nothing was started. How the operation went is read from the error code and the state's length.</summary>
    public virtual bool Connect(Uri uri, Task task, AsyncCallback callback)
    {
        m_asyncObject = new() { Uri = uri };
        return Start(callback, async limit =>
        {
            if (!await ConnectAsync(uri, limit))
                SetError((int)WEB_REQ_CODE.ConnectFailure, WEB_REQ_CODE_DESC.GetCodeDesc(WEB_REQ_CODE.ConnectFailure));
            return 0;
        });
    }

    public virtual bool SendData(byte[] data, int offset, int size, AsyncCallback callback) =>
        Start(callback, limit => SendAsync(data.AsMemory(offset, size), limit));

    public virtual bool RecvData(byte[] buffer, int offset, int size, AsyncCallback callback) =>
        Start(callback, limit => ReceiveAsync(buffer.AsMemory(offset, size), limit));

    public virtual void Close()
    {
        m_nErrorCode = 0;
        m_strError = null;
    }

    public void SetTimeout(int seconds) => m_nTimeout = seconds;
    public int GetErrorCode() => m_nErrorCode;
    public string? GetErrorDesc() => m_strError;

    protected abstract ValueTask<bool> ConnectAsync(Uri uri, CancellationToken limit);
    protected abstract ValueTask<int> SendAsync(ReadOnlyMemory<byte> data, CancellationToken limit);
    protected abstract ValueTask<int> ReceiveAsync(Memory<byte> buffer, CancellationToken limit);

    bool Start(AsyncCallback callback, Func<CancellationToken, ValueTask<int>> operation)
    {
        if (m_asyncObject is not { } state)
        {
            SetError((int)WEB_REQ_CODE.SystemError, WEB_REQ_CODE_DESC.GetCodeDesc(WEB_REQ_CODE.SystemError));
            return false;
        }
        state.Callback = callback;
        TaskToAsyncResult.Begin(Run(operation), Complete, state);
        return true;
    }

    // A socket applies its time-outs to blocking calls only, hence the limit.
    // The yield keeps a fast server, whose data is always there at once, from nesting callbacks without end.
    async Task<int> Run(Func<CancellationToken, ValueTask<int>> operation)
    {
        await System.Threading.Tasks.Task.CompletedTask.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        using CancellationTokenSource limit = new(m_nTimeout > 0 ? TimeSpan.FromSeconds(m_nTimeout) : Timeout.InfiniteTimeSpan);
        return await operation(limit.Token);
    }

    void Complete(IAsyncResult completion)
    {
        WebRequestAsyncObject state = (WebRequestAsyncObject)completion.AsyncState!;
        state.RetLength = 0;
        try
        {
            state.RetLength = TaskToAsyncResult.End<int>(completion);
        }
        catch (SocketException e)
        {
            SetError((int)e.SocketErrorCode, e.Message);
        }
        catch (Exception e)
        {
            SetError((int)WEB_REQ_CODE.Exception, e.Message);
        }
        Background.Run(() => state.Callback!(completion));
    }

    void SetError(int code, string text) => (m_nErrorCode, m_strError) = (code, text);
}

/// <summary>The asynchronous operation that a connection is at.</summary>
public class WebRequestAsyncObject
{
    public Uri? Uri;
    public AsyncCallback? Callback;

    /// <summary>Bytes moved by the last send or receive; 0 after a failure.</summary>
    public int RetLength;
}

public enum ASYNC_STATE { Connect, Recive, Send }
