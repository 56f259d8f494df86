using System.Collections;
using System.Text;
using Ostra.Base;

namespace Ostra.Script;

/// <summary>Fetches texts, such as the notices of the day, for scripts.</summary>
public class Notice : Component
{
    public struct UrlItem
    {
        public string url;
        public Action<string> luaGetJsonCallback;
    }

    public Dictionary<int, UrlItem> requestList = [];
    public int requestIndex;

    /// <summary>Calls back with the text; with an empty one when it can't be had.</summary>
    public void GetJson(string? url, Action<string> callback)
    {
        if (string.IsNullOrEmpty(url))
        {
            Log.Error("url为空");
            return;
        }
        requestList[++requestIndex] = new() { url = url, luaGetJsonCallback = callback };
        Component host = MainLoop.Instance ? MainLoop.Instance : this; // the window that asks may close meanwhile
        host.StartRoutine(ReqGetJson(requestIndex));
    }

    public IEnumerator ReqGetJson(int index)
    {
        if (!requestList.TryGetValue(index, out UrlItem item)) yield break;
        using Engine.WebRequest request = Engine.WebRequest.Get(item.url);
        yield return request.Send();
        requestList.Remove(index);
        item.luaGetJsonCallback(Encoding.UTF8.GetString(request.Data));
    }
}
