using System.Collections;
using System.Text;
using Newtonsoft.Json;
using Ostra.Base;

namespace Ostra.Script;

/// <summary>Requests of the scripts. Each call starts a routine on this component, which calls back once when it is done.</summary>
public class HTTPReq : Component
{
    /// <summary>Downloaded pictures by address.</summary>
    public Dictionary<string, Sprite>? downSpriteDic;

    public void RequestRecord(string url, Action<string> callback) => StartRoutine(Req(url, callback));
    public void RequestRecord_Raw(string url, Action<byte[], bool> callback) => StartRoutine(Req_Raw(url, callback));

    public void RequestRecord_Timeout(string url, int timeout, Action<string, string?, byte[]> callback) =>
        StartRoutine(Req_Timeout(url, timeout, callback));

    public void RequestFriendsRecords(string url, string[] roleids, Action<string> callback) =>
        StartRoutine(ReqPost(url, roleids, callback));

    public void HttpPostJson(string url, string jsonData, Action<string, string?, byte[]> callback) =>
        StartRoutine(PostJson(url, jsonData, callback));

    /// <summary>Answers from the cache when it can; a picture that can't be had is not answered at all.</summary>
    public void DownLoadImage(string url, Action<Sprite> callback) => StartRoutine(DownSprite(url, callback));

    public void StartEngineRoutine(Operation operation, Action? callback) => StartRoutine(RoutineHandler(operation, callback));

    public IEnumerator Req(string url, Action<string> callback)
    {
        using WWW www = new(url, WWW.TIME_OUT);
        yield return www;
        if (!string.IsNullOrEmpty(www.error)) Log.Info(url + www.error);
        callback(Encoding.UTF8.GetString(www.bytes));
    }

    public IEnumerator Req_Raw(string url, Action<byte[], bool> callback)
    {
        using WWW www = new(url, WWW.TIME_OUT);
        yield return www;
        bool failed = !string.IsNullOrEmpty(www.error);
        if (failed) Log.Error(url + www.error);
        callback(www.bytes, failed);
    }

    public IEnumerator Req_Timeout(string url, int timeout, Action<string, string?, byte[]> callback)
    {
        using Engine.WebRequest request = Engine.WebRequest.Get(url);
        request.Timeout = timeout;
        yield return request.Send();
        callback(request.Text, request.Error, request.Data);
    }

    public IEnumerator ReqPost(string url, string[] roleids, Action<string> callback)
    {
        byte[] body = Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(roleids));
        using Engine.WebRequest request = Engine.WebRequest.Post(url, body, "application/json");
        yield return request.Send();
        if (request.Error is { } error) Log.Info(url + error);
        callback(Encoding.UTF8.GetString(request.Data));
    }

    public IEnumerator PostJson(string url, string jsonData, Action<string, string?, byte[]> callback)
    {
        using Engine.WebRequest request = Engine.WebRequest.Post(url, Encoding.UTF8.GetBytes(jsonData), "application/json;charset=utf-8");
        yield return request.Send();
        callback(request.Text, request.Error, request.Data);
    }

    IEnumerator DownSprite(string url, Action<Sprite> callback)
    {
        downSpriteDic ??= [];
        if (!downSpriteDic.ContainsKey(url))
        {
            using WWW www = new(url, WWW.TIME_OUT);
            yield return www;
            if (!string.IsNullOrEmpty(www.error)) yield break;
            downSpriteDic[url] = new(www.texture!);
        }
        callback(downSpriteDic[url]);
    }

    public IEnumerator RoutineHandler(Operation operation, Action? callback)
    {
        yield return operation;
        try
        {
            callback?.Invoke();
        }
        catch (Exception e)
        {
            Log.Error(e.Message);
        }
    }
}
