namespace Ostra.Base;

/// <summary>One thread that hands tasks to five slots; the transfers themselves run on the thread pool.</summary>
public class HttpThreadA : IHttpThread
{
    public Thread? m_thread;
    public AutoResetEvent m_autoResetEvent = new(true);
    public volatile bool m_Stop;
    public int m_nAsyncNum = 5;

    public void Start(HttpDownload mgr)
    {
        m_Stop = false;
        m_thread = Background.Start("Download", () => Run(mgr));
    }

    /// <summary>Running transfers end at their next step.</summary>
    public void Stop()
    {
        m_Stop = true;
        SetEvent();
    }

    public bool IsStoped() => m_Stop;
    public bool IsRunning() => m_thread is { IsAlive: true };
    public void SetEvent() => m_autoResetEvent.Set();

    public void Run(object o)
    {
        HttpDownload queue = (HttpDownload)o;
        WaitHandle[] events = new WaitHandle[m_nAsyncNum + 1]; // new work, then the end of each slot's task
        HttpRequestA[] slots = new HttpRequestA[m_nAsyncNum];
        events[0] = m_autoResetEvent;
        for (int i = 0; i < m_nAsyncNum; i++)
        {
            AutoResetEvent ended = new(false);
            events[i + 1] = ended;
            slots[i] = new(ended, this);
        }

        while (true)
        {
            WaitHandle.WaitAny(events);
            if (m_Stop) break;
            // Whichever event it was, every free slot may take a task: a slot told of an old end may be busy again.
            foreach (HttpRequestA slot in slots)
            {
                if (slot.IsRunning()) continue;
                if (queue.GetTask() is not { } task) break;
                slot.AsyncHttpDownload(task);
            }
        }

        for (int i = 0; i < m_nAsyncNum; i++)
            if (slots[i].IsRunning()) events[i + 1].WaitOne(1000);
    }
}
