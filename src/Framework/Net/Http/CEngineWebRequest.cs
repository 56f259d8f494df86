using System.Collections;

namespace Ostra.Base;

/// <summary>Fetches an address through the engine's web request, piece by piece; limited as a whole and between the pieces.</summary>
public class CEngineWebRequest(IRunnableTaskExecutor executor) : IRequest, IRunnableTask
{
    public const int REQUESTTIMEOUT = 30000; // milliseconds, for who names none
    const uint TimeOutError = 6;

    public int m_totalByteLength;
    public int m_downloadedLenth;
    public int m_nTimer; // when something last happened, in ticks
    public string m_strFileUrl = "";
    public Engine.WebRequest? m_pWebRequest;
    public EngineWebDownloadHandler? m_pDownloadHandler;
    public HTTP_Response_Handler? m_pHandler;
    public IRunnableTaskExecutor? m_pExecutor = executor;
    public int m_nTimeoutMiliSec;
    string? lost; // why a piece did not reach the handler
    bool measured;
    readonly MemoryStream unmeasured = new(); // handlers want the length first: without one only the end tells it

    protected virtual int UsualTimeout => REQUESTTIMEOUT;

    public bool Request(EMHTTP_METHOD RequestType, string strFileUrl, HTTP_Response_Handler handler, int timeout)
    {
        m_strFileUrl = strFileUrl;
        m_pHandler = handler;
        m_totalByteLength = m_downloadedLenth = 0;
        m_nTimeoutMiliSec = timeout < 0 ? UsualTimeout : timeout * 1000;

        m_pDownloadHandler = new();
        m_pDownloadHandler.CompleteEvent += ReceiveComplete;
        m_pDownloadHandler.ReceiveDataEvent += ReceiveByteData;
        m_pDownloadHandler.ReceiveDownloadLengthEvent += ReceiveDownloadLength;

        m_pWebRequest = Engine.WebRequest.Get(strFileUrl);
        m_pWebRequest.Receiver = m_pDownloadHandler;
        m_pWebRequest.SetHeader("Range", "bytes=0-");
        Limit(m_pWebRequest);
        m_pWebRequest.Send();
        m_nTimer = UtilityTool.GetTickCount();
        m_pExecutor!.AddTask(this);
        return true;
    }

    public IEnumerator OnExcute()
    {
        while (!m_pWebRequest!.Done)
        {
            if (UtilityTool.GetTickCount() - m_nTimer > m_nTimeoutMiliSec)
            {
                LogTimeOut();
                if (GetProgress() < 1) m_pHandler?.OnError(TimeOutError, TimeOutText(), m_strFileUrl);
                Release();
                yield break;
            }
            yield return null;
        }
        if (m_pWebRequest.NetworkError || m_pWebRequest.HttpError)
        {
            Log.Error($"{GetType().Name} request error! ---errorMsg:{m_pWebRequest.Error};" +
                $"---responseCode:{m_pWebRequest.StatusCode};---url:{m_strFileUrl}.");
            m_pHandler?.OnError((uint)m_pWebRequest.StatusCode, ErrorText(), m_strFileUrl);
        }
        else if (lost is not null) m_pHandler?.OnError(0, lost, m_strFileUrl);
        Release();
    }

    public void Release()
    {
        m_pHandler?.CompleteTask();
        m_pHandler = null;
        m_totalByteLength = m_downloadedLenth = 0;
        m_strFileUrl = "";
        if (m_pDownloadHandler is not null)
        {
            m_pDownloadHandler.CompleteEvent -= ReceiveComplete;
            m_pDownloadHandler.ReceiveDataEvent -= ReceiveByteData;
            m_pDownloadHandler.ReceiveDownloadLengthEvent -= ReceiveDownloadLength;
        }
        m_pDownloadHandler = null;
        m_pWebRequest?.Dispose();
        m_pWebRequest = null;
        m_pExecutor = null;
    }

    public float GetProgress() => m_totalByteLength < 1 ? 0 : (float)m_downloadedLenth / m_totalByteLength;

    public void OnCanceled()
    {
    }

    public bool CanCancel() => false;

    public void ReceiveComplete()
    {
        if (measured) return;
        int length = (int)unmeasured.Length;
        ReceiveDownloadLength(length);
        if (length > 0) Pass(unmeasured.GetBuffer(), length);
    }

    public virtual void ReceiveDownloadLength(int length)
    {
        measured = true;
        m_totalByteLength = length;
        m_pHandler?.ReceiveDownloadLength(length, m_pWebRequest!.ResponseHeader("content-type"), m_strFileUrl);
    }

    public void ReceiveByteData(object? sender, EngineWebRequestReceiveArgs? receiveArgs)
    {
        if (receiveArgs is null)
        {
            Log.Error("CEngineWebRequest receiveArgs == null! url:" + m_strFileUrl);
            return;
        }
        m_nTimer = UtilityTool.GetTickCount();
        if (measured) Pass(receiveArgs.data, receiveArgs.length);
        else unmeasured.Write(receiveArgs.data, 0, receiveArgs.length);
    }

    void Pass(byte[] data, int length)
    {
        m_downloadedLenth += length;
        if (m_pHandler is null) return;
        try
        {
            m_pHandler.OnDataStream(data, (uint)length, GetProgress(), m_strFileUrl);
            if (m_downloadedLenth >= m_totalByteLength) m_pHandler.OnResponse(null, (uint)m_totalByteLength, m_strFileUrl);
        }
        catch (Exception e)
        {
            lost = e.Message;
            LogLostPiece(e);
        }
    }

    protected virtual void Limit(Engine.WebRequest request) => request.Timeout = m_nTimeoutMiliSec / 1000;
    protected virtual void LogTimeOut() => Log.Error($"CEngineWebRequest request timeout! ---url:{m_strFileUrl}.");
    protected virtual string TimeOutText() => $"RequestTimeout:{UsualTimeout}";
    protected virtual string ErrorText() => $"{m_pWebRequest!.Timeout}:{m_pWebRequest.StatusCode}:{m_pWebRequest.Error}";
    protected virtual void LogLostPiece(Exception e) =>
        Log.Error($"CEngineWebRequest ReceivedDataStream Fail:{e.Message}, m_strFileUrl={m_strFileUrl}");
}

/// <summary>The same without a limit for the whole: it goes on as long as something arrives.</summary>
public class CEngineWebRequestReadTimout(IRunnableTaskExecutor executor) : CEngineWebRequest(executor)
{
    public new const int REQUESTTIMEOUT = 5000;

    protected override int UsualTimeout => REQUESTTIMEOUT;

    public override void ReceiveDownloadLength(int length)
    {
        m_nTimer = UtilityTool.GetTickCount();
        base.ReceiveDownloadLength(length);
    }

    protected override void Limit(Engine.WebRequest request)
    {
    }

    protected override void LogTimeOut() =>
        Log.Error($"CEngineWebRequestReadTimout request timeout! ---url:{m_strFileUrl}.timeout:{m_nTimeoutMiliSec}");

    protected override string TimeOutText() =>
        $"CEngineWebRequestReadTimout:{m_nTimeoutMiliSec}:{m_pWebRequest!.StatusCode}:{m_pWebRequest.Error}";

    protected override string ErrorText() =>
        $"CEngineWebRequest request error:{m_nTimeoutMiliSec}:{m_pWebRequest!.StatusCode}:{m_pWebRequest.Error}";

    protected override void LogLostPiece(Exception e) =>
        Log.Error($"CEngineWebRequestReadTimout ReceivedDataStream Fail:{m_nTimeoutMiliSec}:{e.Message}, m_strFileUrl={m_strFileUrl}");
}
