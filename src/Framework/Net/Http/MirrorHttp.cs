using System.Collections;
using Ostra.Base;

/// <summary>
/// Fetches small files that each lie at several addresses, and goes on until there is a good answer for every key and the
/// caller takes them: setting <see cref="finish"/> to false inside <see cref="callback"/> asks for more.
/// </summary>
public class MirrorHttp : IRunnableTask
{
    const int PerBatch = 8;
    const float BatchSeconds = 1;

    /// <summary>Each address is asked in all of these ways; the fastest wins.</summary>
    public static EMHTTP_METHOD[] methodList = [EMHTTP_METHOD.EMHTTP_METHOD_HTTPWEB, EMHTTP_METHOD.EMHTTP_METHOD_WWW];

    readonly Dictionary<string, CCallbackResponse?> _cache = [];
    readonly List<CCallbackResponse> sendlist = [];
    public int timeout = -1;
    public bool finish = true;
    public Action<object>? callback;

    /// <summary>Tests an answer, which may take some frames, and tells whether it is good.</summary>
    internal Func<CCallbackResponse, Action<bool>, IEnumerator>? test;

    /// <summary>The answers by key, none where there is no good one yet.</summary>
    public Dictionary<string, CCallbackResponse?> Cache => _cache;

    public void SetUrls(string key, string[] urls)
    {
        foreach (string url in urls)
        {
            _cache[key] = null;
            foreach (EMHTTP_METHOD method in methodList)
                sendlist.Add(new() { cMethod = method, url = url, callback = OnAnswer, param = key });
        }
    }

    public void Start()
    {
        finish = false;
        RunableTaskExecutor.instance.AddTask(this);
    }

    public void Send(CCallbackResponse record) => CHttp.Instance.Request(record.cMethod, record.url, record, timeout);

    /// <summary>True when every key has its answer; then the caller has seen them.</summary>
    public bool CheckFinish()
    {
        if (_cache.ContainsValue(null)) return false;
        finish = true;
        try { callback?.Invoke(this); }
        catch (Exception e) // what can't be taken is no answer
        {
            Log.Exception(e);
            finish = false;
        }
        if (finish) callback = null;
        return true;
    }

    public IEnumerator OnExcute()
    {
        while (!finish)
        {
            CCallbackResponse[] batch = sendlist.Take(PerBatch).ToArray();
            sendlist.RemoveRange(0, batch.Length);
            foreach (CCallbackResponse record in batch) Send(record);
            for (float next = Clock.RealTime + BatchSeconds; Clock.RealTime < next;) yield return null;
        }
        this.print("Exist MirrorHttp");
    }

    void OnAnswer(object answer, bool success)
    {
        CCallbackResponse record = (CCallbackResponse)answer;
        if (success && test != null) Dispatcher.Run(test(record, good => Take(record, good)));
        else Take(record, success);
    }

    void Take(CCallbackResponse record, bool success)
    {
        bool late = finish; // the caller may still take it, but nothing is asked for again
        if (success)
        {
            _cache[$"{record.param}"] = record;
            CheckFinish();
        }
        finish |= late;
        if (finish) return;
        this.PrintError("MirrorHttp:error:", record.error, record.GetDesc());
        sendlist.Add(new()
        {
            cMethod = record.cMethod,
            url = record.url,
            callback = OnAnswer,
            err_callback = record.err_callback,
            param = record.param,
        });
    }
}
