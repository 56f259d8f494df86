using System.Net;
using System.Text;
using WebRequest = Engine.WebRequest;

namespace ryxTessolin.Plugins.Corvane.VemCore.Network;

/// <summary>
/// Sends a request, again if need be and then to the addresses that stand in, and calls back once, on the main thread, with the last
/// answer.
/// </summary>
public class HTTPRequest(HttpData httpData, Action<HTTPResponse>? doneCallback)
{
    const float Silence = 10; // seconds

    Action<HTTPResponse>? m_doneCall = doneCallback;
    Action<long>? m_downloadCall;
    WebRequest? request;
    bool late; // the time-out ended it
    long heard; // bytes of the answer; -1 before it begins

    /// <summary>Hears again and again how many bytes have come.</summary>
    public void SetDownloadEvent(Action<long> callback) => m_downloadCall = callback;

    public void Start()
    {
        (late, heard) = (false, -1);
        try
        {
            bool posts = httpData.method == EHttpMethod.Post;
            string url = httpData.GetCurUrl() + (posts ? "" : httpData.GetSB());
            request = new(url, posts ? "POST" : "GET") { MostBytes = httpData.MostBytes };
            if (posts && httpData.body is { Length: > 0 } text)
            {
                byte[] bytes = Encoding.UTF8.GetBytes(text);
                request.Body = httpData.isEncrypt ? ParseUtil.AESEncrypt(bytes) : bytes;
                request.ContentType = httpData.contentType;
            }
            request.Send();
        }
        catch (Exception e)
        {
            End(e.Message);
            return;
        }
        GameTimers.inst.Add(httpData.timeout / 1000f, 1, OnTimeout);
        GameTimers.inst.AddUpdate(Watch);
    }

    public void Retry()
    {
        Clear();
        Start();
    }

    /// <summary>Ends it without a word.</summary>
    public void Clear()
    {
        GameTimers.inst.Remove(OnTimeout);
        GameTimers.inst.Remove(Watch);
        request?.Abort();
        request = null;
    }

    void OnTimeout(object? param)
    {
        DebugLog.Write("time out");
        if (request is not { Done: false } silent) return;
        late = true;
        silent.Abort();
    }

    void Watch(object? param)
    {
        if (request is not { } running) return;
        if (running.StatusCode != 0 && running.DownloadedBytes != heard) // it may take its time, as long as something comes
        {
            heard = running.DownloadedBytes;
            GameTimers.inst.Add(Silence, 1, OnTimeout);
        }
        if (running.StatusCode == 200) m_downloadCall?.Invoke(running.DownloadedBytes);
        if (!running.Done) return;
        End(late ? "time out"
            : running.StatusCode is not (0 or 200) ? $"StatusCode : {(HttpStatusCode)running.StatusCode}"
            : running.Error);
    }

    void End(string? problem)
    {
        if (problem is null && httpData.Test?.Invoke(httpData.GetCurUrl(), request!.Data) == false) problem = "it isn't signed";
        HTTPResponse response = new() { Url = httpData.GetCurUrl(), Error = problem is null ? null : "error: " + problem };
        if (problem is null)
        {
            response.data = request!.Data;
            response.Response = Encoding.UTF8.GetString(response.data);
        }
        Clear();
        if (late && heard >= 0) httpData.GiveUpUrl(); // it fell silent: others may be healthy
        if (problem is not null && httpData.CheckRetryUrl())
        {
            Start();
            return;
        }
        Action<HTTPResponse>? done = m_doneCall;
        (m_doneCall, m_downloadCall) = (null, null);
        done?.Invoke(response);
    }
}
