namespace Ostra.Base;

/// <summary>The download queue: first in, first out, five transfers at once. Tasks are queued from the main thread.</summary>
public class HttpDownload
{
    public Dictionary<uint, Task> m_task = []; // queued and not yet taken
    public List<uint> m_lst = []; // their ids in order, and ids of removed ones
    public uint m_ID;
    public object m_dictLocker = new();
    public IHttpThread m_ThreadMgr;
    readonly bool async;
    bool disposed;

    public HttpDownload(bool bAsync)
    {
        async = bAsync;
        m_ThreadMgr = StartWorkers();
    }

    public uint Request(string url, string path, DownloadHandler handler, long startPos, long endPos)
    {
        PrintReq("Request", url);
        return Queue(ReqTask(url, path, handler, startPos, endPos));
    }

    public uint Request(Task task)
    {
        PrintReq("RequestTask", task.Url);
        return Queue(task);
    }

    /// <summary>A task with the next id that its caller queues later.</summary>
    public Task ReqTask(string url, string path, DownloadHandler handler, long startPos, long endPos) =>
        new(url, path, handler, ++m_ID, startPos, endPos);

    /// <summary>Hands out the oldest waiting task, once.</summary>
    public Task? GetTask()
    {
        lock (m_dictLocker)
        {
            int skipped = 0;
            Task? task = null;
            while (task is null && skipped < m_lst.Count) m_task.Remove(m_lst[skipped++], out task);
            m_lst.RemoveRange(0, skipped);
            return task;
        }
    }

    /// <summary>
    /// Marks a waiting task. A worker that takes it starts it all the same: only <see cref="RemoveTask"/> keeps it from running.
    /// </summary>
    public void CancelRequest(uint id)
    {
        lock (m_dictLocker)
            if (m_task.TryGetValue(id, out Task? task) && task.State is TASK_STATE.Ready or TASK_STATE.Downloading)
                task.State = TASK_STATE.Canceling;
    }

    public void RemoveTask(uint id)
    {
        lock (m_dictLocker) m_task.Remove(id);
    }

    /// <summary>Stops the workers; a later request starts new ones.</summary>
    public void Dispose()
    {
        disposed = true;
        m_ThreadMgr.Stop();
    }

    public void PrintReq(string mark, string url)
    {
        if (Config.EnableHttpDownloadLog) this.PrintError(mark, url);
    }

    uint Queue(Task task)
    {
        lock (m_dictLocker)
        {
            m_task[task.ID] = task;
            m_lst.Add(task.ID);
        }
        if (disposed) m_ThreadMgr = StartWorkers();
        disposed = false;
        m_ThreadMgr.SetEvent();
        return task.ID;
    }

    IHttpThread StartWorkers()
    {
        IHttpThread workers = async ? new HttpThreadA() : new HttpThread();
        workers.Start(this);
        return workers;
    }
}

/// <summary>The one queue of the process.</summary>
public static class DownloadMgr
{
    static HttpDownload? instance;

    public static HttpDownload Instance => instance ??= new(bAsync: false);
}
