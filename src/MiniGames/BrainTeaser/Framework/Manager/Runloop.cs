using System.Threading;

namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>
/// What other threads have to tell is heard here, on the main thread, once a frame. What they add meanwhile waits for the next one, or a
/// flood would never let the frame end.
/// </summary>
public class Runloop : BaseManager<Runloop>
{
    /// <summary>Spare observers of each type.</summary>
    public static int MaxRecycle = 64;

    readonly Lock m_lock = new();
    readonly Queue<RunloopObserver> m_queue = [];
    readonly Dictionary<Type, Queue<RunloopObserver>> m_recycleDict = [];
    int m_due, m_thread; // how many of the queue this frame hears, and where

    /// <summary>From any thread. After the game's end nobody waits for it any more.</summary>
    public static void Add(RunloopObserver? observer)
    {
        Runloop? loop = Existing;
        if (loop) loop!.AddObserver(observer);
    }

    public void AddObserver(RunloopObserver? observer)
    {
        if (observer is null) return;
        lock (m_lock)
        {
            m_queue.Enqueue(observer);
            if (Environment.CurrentManagedThreadId == m_thread) m_due = m_queue.Count;
        }
    }

    public RunloopObserver? Pop()
    {
        lock (m_lock) return m_queue.TryDequeue(out RunloopObserver? next) ? next : null;
    }

    RunloopObserver? Next()
    {
        lock (m_lock) return m_due-- > 0 ? Pop() : null;
    }

    protected override void OnUpdate()
    {
        lock (m_lock) (m_due, m_thread) = (m_queue.Count, Environment.CurrentManagedThreadId);
        while (Next() is { } observer)
        {
            try { observer.Operate(); }
            catch (Exception e) { Log.Exception(e, this); }
            if (observer.recycle) RecycleObserver(observer);
        }
    }

    public void RecycleObserver(RunloopObserver observer)
    {
        lock (m_lock)
        {
            if (!m_recycleDict.TryGetValue(observer.GetType(), out Queue<RunloopObserver>? spare))
                m_recycleDict[observer.GetType()] = spare = [];
            if (spare.Count >= MaxRecycle) return;
            observer.Reset();
            spare.Enqueue(observer);
        }
    }

    public RunloopObserver? CreateObserverFromRecycle(Type type)
    {
        lock (m_lock)
        {
            if (!m_recycleDict.TryGetValue(type, out Queue<RunloopObserver>? spare)) return null;
            return spare.TryDequeue(out RunloopObserver? kept) ? kept : null;
        }
    }

    /// <summary>From any thread.</summary>
    public static T Create<T>() where T : RunloopObserver, new()
    {
        Runloop? loop = Existing;
        T observer = (loop ? loop!.CreateObserverFromRecycle(typeof(T)) as T : null) ?? new T();
        observer.recycle = true;
        return observer;
    }
}
