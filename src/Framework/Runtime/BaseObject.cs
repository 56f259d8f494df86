using Ostra.Common;

namespace Ostra.Script;

/// <summary>
/// A small object of a script with functions per phase and timers. The timers count on the object's own clock,
/// which runs only in update passes that the object takes part in.
/// </summary>
public class BaseObject
{
    /// <summary>
    /// Gets the clock time since the timer was added or last fired; returns the delay to the next firing. A negative number, or
    /// nothing, ends the timer.
    /// </summary>
    public delegate float? TimerCallback(float deltaTime);

    public class Timer : IComparable<Timer>, IDisposable
    {
        public static int maxTimerID = 1;

        public float triggerTime;
        public float lastUpdateTime;
        public int timerID; // 0 marks a removed timer
        public TimerCallback? func;

        public int CompareTo(Timer? other) =>
            other is null ? 1 : triggerTime < other.triggerTime ? -1 : triggerTime > other.triggerTime ? 1 : 0;
        public void Dispose() => func = null;
    }

    static readonly ClassPool<Timer> ms_TimerPool = new(null, timer => timer.Dispose());
    static readonly ClassPool<List<Timer>> ms_TimerQueuePool = new(null, queue =>
    {
        foreach (Timer timer in queue) ms_TimerPool.Release(timer);
        queue.Clear();
    });

    internal PerPhase entries, removals; // how often each phase's list has the object, and how often it waits to leave

    bool m_IsDestroyed;
    bool m_IsUpdating;
    bool m_IsNeedFrameUpdate;
    UPDATE_FLAG m_UpdateFlag;
    Action<float>? m_FixedUpdateTimer;
    Action<float>? m_UpdateTimer;
    Action? m_LateUpdateTimer;
    float m_LastTime;
    List<Timer>? m_TimerQueue = ms_TimerQueuePool.Get();
    float m_NextTimer = float.PositiveInfinity; // no timer is due, and none waits to be dropped, before this clock time

    [System.Runtime.CompilerServices.InlineArray(3)]
    internal struct PerPhase { int first; }

    // ---- for scripts ----

    public void SetUpdateTimer(Action<float>? func) =>
        SetPhaseFunction(ref m_UpdateTimer, func, UPDATE_FLAG.UPDATE_FLAG_UPDATE, TRIGGER_TYPE.TRIGGER_TYPE_UPDATE);
    public void SetFixedUpdateTimer(Action<float>? func) =>
        SetPhaseFunction(ref m_FixedUpdateTimer, func, UPDATE_FLAG.UPDATE_FLAG_FIXEDUPDATE, TRIGGER_TYPE.TRIGGER_TYPE_FIXEDUPDATE);
    public void SetLateUpdateTimer(Action? func) =>
        SetPhaseFunction(ref m_LateUpdateTimer, func, UPDATE_FLAG.UPDATE_FLAG_LATEDUPDATE, TRIGGER_TYPE.TRIGGER_TYPE_LATEDUPDATE);

    /// <summary>Returns the timer's number, which no other timer ever has, or 0 without a function.</summary>
    public int AddTimer(float cycle, TimerCallback? func)
    {
        if (func is null) return 0;
        if (m_TimerQueue is null) throw new InvalidOperationException("the object is disposed: it takes no timer");
        Timer timer = ms_TimerPool.Get();
        timer.triggerTime = m_LastTime + cycle;
        timer.func = func;
        timer.lastUpdateTime = m_LastTime;
        timer.timerID = ++Timer.maxTimerID;
        m_TimerQueue.Add(timer);
        m_NextTimer = float.MinNumber(m_NextTimer, timer.triggerTime); // NaN stops that timer alone
        RegisterUpdateEvent(UPDATE_FLAG.UPDATE_FLAG_UPDATE, TRIGGER_TYPE.TRIGGER_TYPE_UPDATE);
        return timer.timerID;
    }

    public void RemoveTimer(int nTimerID)
    {
        if (nTimerID == 0 || m_TimerQueue?.Find(timer => timer.timerID == nTimerID) is not { } found) return;
        found.timerID = 0;
        m_NextTimer = float.NegativeInfinity;
    }

    /// <summary>Keeps the object in the update phase from now on.</summary>
    public void StartFrameUpdate()
    {
        m_IsNeedFrameUpdate = true;
        RegisterUpdateEvent(UPDATE_FLAG.UPDATE_FLAG_UPDATE, TRIGGER_TYPE.TRIGGER_TYPE_UPDATE);
    }

    // ---- the phases ----

    public virtual void FixedUpdate(float fixedDeltaTime)
    {
        if (m_IsDestroyed)
        {
            ClearAllUpdateTimers();
            return;
        }
        m_IsUpdating = true;
        if (m_FixedUpdateTimer is { } call) MainLoop.Guarded(fixedDeltaTime, call);
        else UnregisterUpdateEvent(UPDATE_FLAG.UPDATE_FLAG_FIXEDUPDATE, TRIGGER_TYPE.TRIGGER_TYPE_FIXEDUPDATE);
        m_IsUpdating = false;
    }

    public virtual void Update(float deltaTime)
    {
        if (m_IsDestroyed)
        {
            ClearAllUpdateTimers();
            return;
        }
        m_IsUpdating = true;
        m_LastTime += deltaTime;
        float now = m_LastTime;
        if (m_UpdateTimer is { } call) MainLoop.Guarded(deltaTime, call);
        if (now >= m_NextTimer) RunTimers(now);
        if (m_UpdateTimer is null && m_TimerQueue is not { Count: > 0 } && !m_IsNeedFrameUpdate)
            UnregisterUpdateEvent(UPDATE_FLAG.UPDATE_FLAG_UPDATE, TRIGGER_TYPE.TRIGGER_TYPE_UPDATE);
        m_IsUpdating = false;
    }

    public virtual void LateUpdate()
    {
        if (m_IsDestroyed)
        {
            ClearAllUpdateTimers();
            return;
        }
        m_IsUpdating = true;
        if (m_LateUpdateTimer is { } call) MainLoop.Guarded(call, static c => c());
        else UnregisterUpdateEvent(UPDATE_FLAG.UPDATE_FLAG_LATEDUPDATE, TRIGGER_TYPE.TRIGGER_TYPE_LATEDUPDATE);
        m_IsUpdating = false;
    }

    /// <summary>Called from one of the object's own functions, it takes effect at the object's next pass.</summary>
    public virtual void Dispose()
    {
        if (!m_IsUpdating) ClearAllUpdateTimers();
        m_IsDestroyed = true;
    }

    /// <summary>
    /// In queue order, not by time. A timer fires once a pass at most, and counts its next delay from that pass.
    /// A dropped one gives its place to the last, which is looked at next.
    /// </summary>
    void RunTimers(float now)
    {
        List<Timer> queue = m_TimerQueue!;
        int count = queue.Count;
        for (int index = 0; index < count; index++)
        {
            Timer t = queue[index];
            if (t.timerID == 0 || t.func is null)
            {
                queue[index] = queue[^1];
                queue.RemoveAt(queue.Count - 1);
                ms_TimerPool.Release(t);
                count--;
                index--;
            }
            else if (now >= t.triggerTime)
            {
                if (Run(t.func, now - t.lastUpdateTime) is >= 0 and { } next)
                {
                    t.triggerTime = now + next;
                    t.lastUpdateTime = now;
                }
                else t.timerID = 0;
            }
        }
        float earliest = float.PositiveInfinity;
        foreach (Timer t in queue) earliest = float.MinNumber(earliest, t.timerID == 0 ? float.NegativeInfinity : t.triggerTime);
        m_NextTimer = earliest;
    }

    /// <summary>A timer that fails ends.</summary>
    static float? Run(TimerCallback call, float deltaTime)
    {
        try { return call(deltaTime); }
        catch (Exception e)
        {
            Log.Exception(e, MainLoop.Instance);
            return null;
        }
    }

    // ---- membership of the phases ----

    void SetPhaseFunction<T>(ref T? field, T? func, UPDATE_FLAG flag, TRIGGER_TYPE type) where T : Delegate
    {
        ClearPhaseFunction(ref field, flag, type);
        field = func;
        if (func is not null) RegisterUpdateEvent(flag, type);
    }

    /// <summary>Takes the object off the phase even when timers are left: they rest until it is registered again.</summary>
    void ClearPhaseFunction<T>(ref T? field, UPDATE_FLAG flag, TRIGGER_TYPE type) where T : Delegate
    {
        if (field is null) return;
        UnregisterUpdateEvent(flag, type);
        field = null;
    }

    void RegisterUpdateEvent(UPDATE_FLAG flag, TRIGGER_TYPE type)
    {
        if ((m_UpdateFlag & flag) != 0 || ObjectManager.Instance is not { } manager) return;
        m_UpdateFlag |= flag;
        manager.RegisterTrigger(type, this);
    }

    void UnregisterUpdateEvent(UPDATE_FLAG flag, TRIGGER_TYPE type)
    {
        if ((m_UpdateFlag & flag) == 0) return;
        m_UpdateFlag &= ~flag;
        ObjectManager.Instance?.UnregisterTrigger(type, this);
    }

    protected void ClearAllUpdateTimers()
    {
        ClearPhaseFunction(ref m_LateUpdateTimer, UPDATE_FLAG.UPDATE_FLAG_LATEDUPDATE, TRIGGER_TYPE.TRIGGER_TYPE_LATEDUPDATE);
        ClearPhaseFunction(ref m_UpdateTimer, UPDATE_FLAG.UPDATE_FLAG_UPDATE, TRIGGER_TYPE.TRIGGER_TYPE_UPDATE);
        ClearPhaseFunction(ref m_FixedUpdateTimer, UPDATE_FLAG.UPDATE_FLAG_FIXEDUPDATE, TRIGGER_TYPE.TRIGGER_TYPE_FIXEDUPDATE);
        if (m_TimerQueue is { } queue)
        {
            UnregisterUpdateEvent(UPDATE_FLAG.UPDATE_FLAG_UPDATE, TRIGGER_TYPE.TRIGGER_TYPE_UPDATE);
            m_TimerQueue = null;
            m_NextTimer = float.PositiveInfinity;
            ms_TimerQueuePool.Release(queue);
        }
        if (m_IsNeedFrameUpdate) UnregisterUpdateEvent(UPDATE_FLAG.UPDATE_FLAG_UPDATE, TRIGGER_TYPE.TRIGGER_TYPE_UPDATE);
        m_UpdateFlag = UPDATE_FLAG.UPDATE_FLAG_NON;
    }
}
