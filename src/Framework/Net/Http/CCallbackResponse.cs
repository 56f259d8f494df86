using System.Globalization;
using System.Text;

namespace Ostra.Base;

/// <summary>
/// Collects the body of one request and then calls its caller on the main thread, once, with itself and whether all went
/// well. Made anew for every request.
/// </summary>
public class CCallbackResponse : HTTP_Response_Handler
{
    public static int _gid;

    public int _id = -1;
    public DateTime _start;
    public EMHTTP_METHOD cMethod;
    public Action<object, bool>? callback;
    public Action<object>? err_callback; // carried along for scripts
    public string url = "";
    public IRequest? pRequest;
    public object? param;
    long m_totalByteLength, m_nowLength;
    byte[]? _data;
    string? mContentType, _text, _error;

    public CCallbackResponse()
    {
        _id = _gid++;
        _start = DateTime.UtcNow;
    }

    /// <summary>The body; none before its length is known.</summary>
    public byte[]? data => _data?.Length == m_totalByteLength ? _data : null;

    public string text => string.IsNullOrEmpty(_text) ? _text = GetText() : _text;

    /// <summary>Code, "|" and text; empty or none after a success.</summary>
    public string? error => _error;

    public double timeSinceStartup => (DateTime.UtcNow - _start).TotalSeconds;

    public virtual void OnResponse(byte[]? pContent, uint dwLen, string url)
    {
        if (!string.IsNullOrEmpty(_error))
        {
            this.PrintThread("OnResponse out when _error", Environment.CurrentManagedThreadId, GetDesc(), m_nowLength, m_totalByteLength);
            return;
        }
        if (pContent is null) return;
        MakeRoom();
        if (m_nowLength >= dwLen) return;
        pContent.AsSpan(0, (int)dwLen).CopyTo(_data);
        m_nowLength = dwLen;
    }

    public virtual void OnError(uint dwError, string? err, string url)
    {
        _error = $"{dwError}|{err}";
        this.PrintError(_error);
    }

    public virtual void OnLocation(string new_url, string url)
    {
    }

    public virtual bool OnDataStream(byte[]? pData, uint dwLen, float fProgress, string url)
    {
        if (pData is null)
        {
            m_nowLength = (long)(m_totalByteLength * fProgress);
            return true;
        }
        MakeRoom();
        pData.AsSpan(0, (int)dwLen).CopyTo(_data.AsSpan((int)m_nowLength));
        m_nowLength += dwLen;
        return true;
    }

    public virtual EMHTTP_METHOD GetCurrentHttpMethod() => cMethod;

    public virtual string GetDesc() =>
        string.Join(',', timeSinceStartup.ToString("f2", CultureInfo.InvariantCulture), "id:" + _id, cMethod, url);

    public virtual void ReceiveDownloadLength(long m_totalByteLength, string? contentType, string url)
    {
        this.m_totalByteLength = m_totalByteLength;
        mContentType = contentType;
        MakeRoom();
    }

    public virtual void Init(object[] args)
    {
        Analytics.Track("MirrorHttp", new()
        {
            ["url"] = url,
            ["num"] = _id,
            ["method"] = cMethod.ToString(),
        }, JsonModule.Indented);
        if (args is [IRequest request, ..]) pRequest = request;
    }

    public virtual void CompleteTask() => OnCallback(this, string.IsNullOrEmpty(error));

    public virtual string GetText() => data is { Length: > 0 } body ? GetTextEncoder().GetString(body) : "";

    public override string ToString() => GetDesc();

    public Encoding GetTextEncoder() => WebText.EncodingOf(mContentType);

    public void OnCallback(CCallbackResponse cCallback, bool success)
    {
        if (callback is null) return;
        Dispatcher.Post(() =>
        {
            if (!string.IsNullOrEmpty(_error))
            {
                this.PrintError("OnCallbackErr", _error);
                success = false;
            }
            Analytics.Track("MirrorHttpEnd", new()
            {
                ["mark"] = success ? 0 : 1,
                ["url"] = cCallback.url,
                ["num"] = _id,
                ["timeSinceStartup"] = timeSinceStartup,
                ["method"] = cCallback.cMethod.ToString(),
                ["err"] = _error,
            }, JsonModule.Indented);
            try
            {
                callback?.Invoke(this, success); // which may copy it to the next attempt
            }
            finally
            {
                callback = null;
            }
        });
    }

    void MakeRoom()
    {
        if (_data?.LongLength != m_totalByteLength) _data = new byte[m_totalByteLength];
    }
}
