using System.Collections;

namespace Ostra.Base;

/// <summary>Fetches an address through <see cref="WWW"/>, five seconds at most, whatever time-out is asked for.</summary>
public class CWWWRequest(IRunnableTaskExecutor executor) : IRequest, IRunnableTask
{
    const uint DownloadError = 6;

    public string m_strFileUrl = "";
    public HTTP_Response_Handler? m_pHandler;
    public WWW? m_pWww;
    public IRunnableTaskExecutor? m_TaskPoolExcutor = executor;

    public bool Request(EMHTTP_METHOD RequestType, string strFileUrl, HTTP_Response_Handler handler, int timeout)
    {
        m_strFileUrl = strFileUrl;
        m_pHandler = handler;
        m_TaskPoolExcutor!.AddTask(this);
        return true;
    }

    public IEnumerator OnExcute()
    {
        m_pWww = new(m_strFileUrl, WWW.TIME_OUT);
        while (!m_pWww.isDone)
        {
            m_pHandler?.OnDataStream(null, 0, m_pWww.progress, m_strFileUrl);
            yield return null;
        }
        if (!string.IsNullOrEmpty(m_pWww.error))
        {
            Log.Error($"WWWRequest OnExcute Error:{m_pWww.error};Url= {m_strFileUrl}");
            m_pHandler?.OnError(DownloadError, m_pWww.error, m_strFileUrl);
        }
        else if (m_pHandler is not null)
        {
            byte[] body = m_pWww.bytes;
            m_pHandler.ReceiveDownloadLength(body.Length, m_pWww.responseHeaders.GetValueOrDefault("content-type"), m_strFileUrl);
            m_pHandler.OnResponse(body, (uint)body.Length, m_strFileUrl);
        }
        Release();
    }

    public void Release()
    {
        m_pHandler?.CompleteTask();
        Close();
        m_pHandler = null;
        m_pWww = null;
        m_TaskPoolExcutor = null;
    }

    public void Close() => m_pWww?.Dispose();
    public float GetProgress() => m_pWww?.progress ?? 0;
    public void OnCanceled()
    {
    }

    public bool CanCancel() => true;
}
