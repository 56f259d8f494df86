using System.Net;
using System.Threading;
using WebRequest = Engine.WebRequest;

namespace ryxTessolin.Plugins.Corvane.VemCore.Update;

/// <summary>Fetches some of an update's files, one after the other, beside the main thread.</summary>
public class DownloadThread(ResDownloader parent)
{
    readonly ResDownloader _parent = parent;
    readonly string _baseUrl = parent.GetBaseUrl();
    readonly object? check = parent.Check; // which this work is for
    readonly List<string> _tasks = [];
    readonly Dictionary<string, long> _sizeDic = [];
    Thread? _thread;
    volatile WebRequest? request;
    volatile bool ended;

    public void AddTask(AssetInfo assetInfo)
    {
        _tasks.Add(assetInfo.bundleName);
        _sizeDic[assetInfo.bundleName] = assetInfo.fileSize;
    }

    public void Start() => _thread = Background.Start("Riddle content", Run);

    /// <summary>Of the file that is under way, 0 to 1.</summary>
    internal float Progress => request?.Progress ?? 0;

    public bool IsThreadEnd() => _thread is not { IsAlive: true };

    /// <summary>It ends soon, and what it still has to say is dropped.</summary>
    public void Dispose()
    {
        ended = true;
        request?.Abort();
    }

    void Run()
    {
        foreach (string name in _tasks)
        {
            if (ended) return;
            string url = _baseUrl + name;
            byte[] bytes = [];
            string? error;
            try { error = Fetch(url, _sizeDic[name], out bytes); }
            catch (Exception e) { error = $"download error{e.Message},download file {url} is error"; }
            request = null;
            _parent.Take(check, name, bytes, error);
        }
    }

    /// <summary>A server that falls silent is given up.</summary>
    string? Fetch(string url, long size, out byte[] bytes)
    {
        bytes = [];
        using MemoryStream body = new();
        WebRequest running = request = new(url) { MostBytes = size, Target = () => body };
        if (ended) return "";
        running.Send().Block();
        if (running.StatusCode is not (0 or 200 or 206))
            return $"{url} response is error : httpResponse.StatusCode  {(HttpStatusCode)running.StatusCode}";
        if (running.Error is { } error) throw new IOException(error);
        if (body.Length != size) return $"{url} size is error : down is {body.Length}   server is {size}";
        bytes = body.ToArray();
        return ResourceLoad.Takes(url, bytes) ? null : $"{url} is another file";
    }
}
