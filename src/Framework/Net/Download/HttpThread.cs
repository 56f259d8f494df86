namespace Ostra.Base;

/// <summary>What runs the tasks of a <see cref="HttpDownload"/>.</summary>
public interface IHttpThread
{
    void Start(HttpDownload mgr);
    void Stop();
    bool IsRunning();

    /// <summary>Tells that there may be a new task.</summary>
    void SetEvent();
    void Run(object o);
}

/// <summary>
/// Five threads, one task each. They share one event that wakes a single thread: whoever takes a task signals it again,
/// so that the next idle thread looks too.
/// </summary>
public class HttpThread : IHttpThread
{
    const int Threads = 5, BufferSize = 102400;

    public List<Thread> m_threadLst = [];
    public AutoResetEvent m_autoResetEvent = new(true);
    public volatile bool m_Stop;
    volatile int starts; // threads of an earlier one end, whatever comes after it

    public void Start(HttpDownload mgr)
    {
        if (m_threadLst.Count > 0 && !m_Stop) return;
        m_threadLst.Clear();
        starts++;
        m_Stop = false;
        for (int i = 1; i <= Threads; i++) m_threadLst.Add(Background.Start($"Download {i}", () => Run(mgr)));
    }

    /// <summary>Ends the threads for good: the idle ones now, the others at the next read of their transfer.</summary>
    public void Stop()
    {
        m_Stop = true;
        SetEvent();
    }

    public bool IsRunning() => m_threadLst.Exists(thread => thread.IsAlive);
    public void SetEvent() => m_autoResetEvent.Set();

    public void Run(object o)
    {
        HttpDownload queue = (HttpDownload)o;
        byte[] body = new byte[BufferSize];
        byte[] header = new byte[BufferSize];
        int start = starts;
        while (!m_Stop && start == starts)
        {
            if (queue.GetTask() is not { } task)
            {
                m_autoResetEvent.WaitOne();
                continue;
            }
            if (queue.m_lst.Count > 0) SetEvent(); // whoever adds one later signals it too
            Background.Run(() => Do(task, body, header));
        }
        SetEvent(); // the next thread ends too
    }

    /// <summary>False when the response was of no use.</summary>
    public bool Do(Task? task, byte[] body, byte[] header)
    {
        if (task is null) return true;
        HttpRequest request = new();
        try
        {
            WEB_REQ_CODE code = request.HttpDownload(task, header);
            if (code == WEB_REQ_CODE.Success)
            {
                task.Size = request.GetContentLength();
                Transfer(task, request, body);
                return true;
            }
            string text = WEB_REQ_CODE_DESC.GetCodeDesc(code);
            End(task, code, code == WEB_REQ_CODE.HttpError ? $"{text}:{request.GetResponseCode()}" : text);
            return false;
        }
        catch (Exception e)
        {
            End(task, WEB_REQ_CODE.Exception, e + e.Message);
            return true;
        }
        finally
        {
            request.Close();
        }
    }

    void Transfer(Task task, HttpRequest request, byte[] body)
    {
        while (task.Length < task.Size)
        {
            if (m_Stop)
            {
                End(task, WEB_REQ_CODE.ThreadStop, WEB_REQ_CODE_DESC.GetCodeDesc(WEB_REQ_CODE.ThreadStop));
                return;
            }
            // Never past the announced end, whatever the server goes on sending.
            int count = request.ReadData(body, 0, (int)Math.Min(body.Length, task.Size - task.Length));
            if (task.State == TASK_STATE.Canceling)
            {
                End(task, WEB_REQ_CODE.TaskCanceled, WEB_REQ_CODE_DESC.GetCodeDesc(WEB_REQ_CODE.TaskCanceled));
                return;
            }
            if (count <= 0)
            {
                End(task, WEB_REQ_CODE.SystemError, $"the server closed the connection after {task.Length} of {task.Size} bytes");
                return;
            }
            task.Length += count;
            task.Handler.OnDataStream(task, body, count);
        }
        task.State = TASK_STATE.Finished;
        task.Handler.OnFinished(task);
    }

    static void End(Task task, WEB_REQ_CODE code, string text)
    {
        task.State = code == WEB_REQ_CODE.TaskCanceled ? TASK_STATE.Canceled : TASK_STATE.Error;
        Background.Run(() => task.Handler.OnError(task, (int)code, text)); // else its error would be told to itself
    }
}
