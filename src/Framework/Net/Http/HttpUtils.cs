using System.Collections;
using Scripting;

namespace Ostra.Script;

/// <summary>Called with the address, whether the network or the server failed, the error, the answer's code and the body.</summary>
public delegate void HttpAnswer(string url, bool isNetworkError, bool isHttpError, string? error, int responseCode, string text);

/// <summary>Get and post for scripts, without an object of their own.</summary>
public class HttpUtils : Singleton<HttpUtils>
{
    const int BytesTimeOut = 3; // seconds

    public void Get(string? url, int timeout, HttpAnswer? callback)
    {
        if (string.IsNullOrEmpty(url)) return;
        WebRequest request = Engine.WebRequest.Get(url);
        request.Timeout = timeout;
        StartRoutine(InternalSend(request, callback));
    }

    /// <param name="body">Field, value, field, value and so on; nothing is sent when one is left over.</param>
    public void Post(string? url, int timeout, string[]? body, HttpAnswer? callback)
    {
        if (string.IsNullOrEmpty(url) || body is not { Length: > 0 } || body.Length % 2 != 0) return;
        WebForm form = new();
        HashSet<string> names = [];
        for (int i = 0; i < body.Length; i += 2)
        {
            if (!names.Add(body[i])) throw new ArgumentException($"the form has the field '{body[i]}' twice", nameof(body));
            form.Add(body[i], body[i + 1]);
        }
        WebRequest request = Engine.WebRequest.Post(url, form);
        request.Timeout = timeout;
        StartRoutine(InternalSend(request, callback));
    }

    IEnumerator InternalSend(Engine.WebRequest request, HttpAnswer? callback)
    {
        using WebRequest _ = request;
        yield return request.Send();
        callback?.Invoke(request.Url, request.NetworkError, request.HttpError, request.Error, request.StatusCode, request.Text);
    }

    /// <summary>
    /// Holds the caller until the bytes are on their way, and answers whether they are; what the server says to them is lost.
    /// </summary>
    public void ReqPostBytes(string uri, byte[] data, Action<bool> callback)
    {
        WebRequest request = Engine.WebRequest.Post(uri, data, "application/octet-stream");
        request.Timeout = BytesTimeOut;
        request.Send();
        Lua.Wait(() =>
        {
            while (!request.Done && request.UploadProgress < 1) Thread.Sleep(1);
        });
        if (request.NetworkError) Log.Error($"ReqPostBytes error:{uri} {data} {request.Error}");
        callback(!request.NetworkError);
    }
}
