using Scripting;

namespace Ostra.Common;

/// <summary>One queued job; the record is reused.</summary>
public class JobWorker
{
    public WaitCallback? job;
    public object? parameter;
}

/// <summary>
/// Runs queued jobs on a fixed set of threads. Nothing comes back from a job: it hands its results over itself.
/// </summary>
public class SmartThreadPool
{
    const int MostThreads = 256;

    public int m_ThreadCount;
    public Thread[] m_Threads;
    public Queue<JobWorker> m_JobQueue = new();
    internal ClassPool<JobWorker> m_JobWorkerPool = new(Clear, Clear);
    public object m_JobSyncRoot = new(); // guards the queue and the records; workers sleep on it
    public volatile bool m_Abort;

    public SmartThreadPool(int threadCount)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(threadCount);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(threadCount, MostThreads);
        m_ThreadCount = threadCount;
        m_Threads = new Thread[threadCount];
        for (int i = 0; i < threadCount; i++)
        {
            int number = i;
            m_Threads[i] = Background.Start("Job worker " + i, () => Run(number));
        }
    }

    public void QueueUserWorkItem(WaitCallback callBack, object? state)
    {
        lock (m_JobSyncRoot)
        {
            JobWorker worker = m_JobWorkerPool.Get();
            worker.job = callBack;
            worker.parameter = state;
            m_JobQueue.Enqueue(worker);
            Monitor.Pulse(m_JobSyncRoot);
        }
    }

    /// <summary>Drops the waiting jobs and returns when the running ones have ended. The pool can't be started again.</summary>
    public void Abort()
    {
        m_Abort = true;
        lock (m_JobSyncRoot)
        {
            m_JobQueue.Clear();
            Monitor.PulseAll(m_JobSyncRoot);
        }
        Lua.Wait(() =>
        {
            foreach (Thread thread in m_Threads)
                if (thread != Thread.CurrentThread) thread.Join();
        });
    }

    protected void Run(object? threadIdx)
    {
        while (!m_Abort)
        {
            WaitCallback? job;
            object? parameter;
            lock (m_JobSyncRoot)
            {
                while (m_JobQueue.Count == 0 && !m_Abort) Monitor.Wait(m_JobSyncRoot);
                if (m_Abort) return;
                JobWorker worker = m_JobQueue.Dequeue();
                job = worker.job;
                parameter = worker.parameter;
                m_JobWorkerPool.Release(worker);
            }

            try
            {
                job?.Invoke(parameter);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        }
    }

    static void Clear(JobWorker worker)
    {
        worker.job = null;
        worker.parameter = null;
    }
}
