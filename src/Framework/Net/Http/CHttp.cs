namespace Ostra.Base;

public enum EMHTTP_METHOD
{
    EMHTTP_METHOD_WWW,
    EMHTTP_METHOD_HTTPWEB,
    EHHTTP_METHOD_ENGINEWEB,
    EHHTTP_METHOD_ENGINEWEB_TIMEOUT,
    EMHTTP_MAX,
}

/// <summary>
/// What a request tells of itself: the length, then the body in pieces or whole, or an error; at last, exactly once, that
/// it has ended. <see cref="EMHTTP_METHOD.EMHTTP_METHOD_HTTPWEB"/> calls from worker threads, the others from the main thread.
/// </summary>
public interface HTTP_Response_Handler
{
    /// <summary>The whole body, or the mark of its end when it came in pieces.</summary>
    void OnResponse(byte[]? pContent, uint dwLen, string url);
    void OnError(uint dwError, string? err, string url);
    void OnLocation(string new_url, string url);

    /// <summary>The next piece of the body; without data, news of the progress alone.</summary>
    bool OnDataStream(byte[]? pData, uint dwLen, float fProgress, string url);
    EMHTTP_METHOD GetCurrentHttpMethod();
    string GetDesc();
    void ReceiveDownloadLength(long m_totalByteLength, string? contentType, string url);

    /// <summary>Before the request starts; the request is the first argument.</summary>
    void Init(object[] args);
    void CompleteTask();
}

public interface IRequest
{
    /// <param name="timeout">Seconds; below 0 the transport's own.</param>
    bool Request(EMHTTP_METHOD RequestType, string strFileUrl, HTTP_Response_Handler handler, int timeout);

    /// <summary>Ends the request; the first call completes the handler.</summary>
    void Release();
    float GetProgress();
}

/// <summary>The door to the four ways of fetching an address; the caller names the way.</summary>
public class CHttp : Singleton<CHttp>
{
    const int TaskStepsPerFrame = 99;

    public IRunnableTaskExecutor? m_pTaskPoolExcutor;

    public CHttp()
    {
        // Whichever of the two is made first makes the other, and each ties the knot where the other could not yet.
        if (RunableTaskExecutor.instance is IRunnableTaskExecutor executor) Create(executor);
    }

    public bool Create(IRunnableTaskExecutor? executor)
    {
        if (executor is null)
        {
            Log.Error("CHttp Create failed! executor == null.");
            return false;
        }
        m_pTaskPoolExcutor = executor;
        executor.SetMaxConcurrent(TaskStepsPerFrame);
        return true;
    }

    public void Release() => m_pTaskPoolExcutor = null;

    public bool Request(EMHTTP_METHOD requestType, string? szUrl, HTTP_Response_Handler? pHandler, int timeout)
    {
        if ((uint)requestType >= (uint)EMHTTP_METHOD.EMHTTP_MAX) return Refuse("UnKnow requestType.");
        if (string.IsNullOrEmpty(szUrl)) return Refuse("Incorrect szUrl.");
        if (pHandler is null) return Refuse("pHandler== null.");

        if (m_pTaskPoolExcutor is null) Create(RunableTaskExecutor.instance);
        IRequest request = requestType switch
        {
            EMHTTP_METHOD.EMHTTP_METHOD_WWW => new CWWWRequest(m_pTaskPoolExcutor!),
            EMHTTP_METHOD.EMHTTP_METHOD_HTTPWEB => new CHTTPWebRequest(),
            EMHTTP_METHOD.EHHTTP_METHOD_ENGINEWEB => new CEngineWebRequest(m_pTaskPoolExcutor!),
            _ => new CEngineWebRequestReadTimout(m_pTaskPoolExcutor!),
        };
        pHandler.Init([request]);
        if (request.Request(requestType, szUrl, pHandler, timeout)) return true;
        request.Release();
        Log.Error("pRequest.Request Fail : szUrl=" + szUrl);
        return false;

        static bool Refuse(string why)
        {
            Log.Error("CHttp Request failed! " + why);
            return false;
        }
    }
}
