using System.Threading;

namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>Work in the background, and actions for the main thread from anywhere.</summary>
public class LoomManager : BaseManager<LoomManager>
{
    readonly record struct DelayedQueueItem(float time, Action action);

    public int maxThreads = 8;

    [ThreadStatic] static LoomManager? employer; // of the job that runs on this thread

    int numThreads;
    readonly Queue<Action> waiting = []; // jobs
    readonly List<Action> _actions = [], _currentActions = [];
    readonly List<DelayedQueueItem> _delayed = [], _currentDelayed = [];

    /// <summary>
    /// From any thread, for the next frame or after some seconds of the game. What a job still has to say when its game is over is
    /// dropped, also if the game was opened again.
    /// </summary>
    public static void QueueOnMainThread(Action action, float time = 0)
    {
        LoomManager? loom = ReferenceEquals(employer, null) ? Existing : employer;
        if (loom) loom!.Queue(action, time);
    }

    void Queue(Action action, float time)
    {
        if (time == 0) lock (_actions) _actions.Add(action);
        else lock (_delayed) _delayed.Add(new(Clock.Now + time, action));
    }

    /// <summary>Begins at once, or when one of those that run has ended.</summary>
    /// <returns>Always none: there is no thread to hold on to.</returns>
    public static Thread? RunAsync(Action action)
    {
        LoomManager loom = ReferenceEquals(employer, null) ? Instance : employer;
        lock (loom.waiting)
        {
            if (loom.numThreads >= loom.maxThreads)
            {
                loom.waiting.Enqueue(action);
                return null;
            }
            loom.numThreads++;
        }
        ThreadPool.QueueUserWorkItem(_ => loom.RunAction(action));
        return null;
    }

    void RunAction(Action action)
    {
        employer = this;
        for (Action? job = action; job is not null; job = Next()) Background.Run(job);
        employer = null;
    }

    Action? Next()
    {
        lock (waiting)
        {
            if (Alive && waiting.TryDequeue(out Action? job)) return job;
            numThreads--;
            return null;
        }
    }

    protected override void OnUpdate()
    {
        lock (_actions)
        {
            _currentActions.AddRange(_actions);
            _actions.Clear();
        }
        foreach (Action action in _currentActions) Run(action);
        _currentActions.Clear();

        float now = Clock.Now;
        lock (_delayed)
        {
            _currentDelayed.AddRange(_delayed.Where(item => item.time <= now));
            _delayed.RemoveAll(item => item.time <= now);
        }
        foreach (DelayedQueueItem item in _currentDelayed) Run(item.action);
        _currentDelayed.Clear();
    }

    void Run(Action action)
    {
        try { action(); }
        catch (Exception e) { Log.Exception(e, this); }
    }
}
