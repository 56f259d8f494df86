namespace ryx.MiniGameBase;

/// <summary>
/// Calls back after a delay, once, several times (<c>repeat</c>) or until cancelled (-1): on game time, which follows the time scale, or
/// on real time.
/// </summary>
public class Timer : MonoSingleton<Timer>
{
    const int Size = 128;

    readonly BinaryHeap<TimeItem> m_UnScaleTimeHeap = new(Size, BinaryHeapSortMode.kMin);
    readonly BinaryHeap<TimeItem> m_ScaleTimeHeap = new(Size, BinaryHeapSortMode.kMin);
    float m_CurrentUnScaleTime = -1, m_CurrentScaleTime = -1;

    public float currentScaleTime => m_CurrentScaleTime;
    public float currentUnScaleTime => m_CurrentUnScaleTime;

    public override void OnSingletonInit()
    {
        ResetMgr();
        StartMgr();
    }

    public void ResetMgr()
    {
        m_UnScaleTimeHeap.Clear();
        m_ScaleTimeHeap.Clear();
    }

    public void StartMgr() => (m_CurrentUnScaleTime, m_CurrentScaleTime) = (Clock.RealTime, Clock.Now);

    public void Dump() { }

    public TimeItem Post2Scale(Action callback, float delay, int repeat = 1)
    {
        TimeItem item = TimeItem.Acquire(callback, delay, repeat);
        Post2Scale(item);
        return item;
    }

    public void Post2Scale(TimeItem item) => Post(item, m_ScaleTimeHeap, m_CurrentScaleTime);

    public TimeItem Post2Really(Action callback, float delay, int repeat = 1)
    {
        TimeItem item = TimeItem.Acquire(callback, delay, repeat);
        Post2Really(item);
        return item;
    }

    /// <summary>Once, when the clock on the wall shows that time.</summary>
    public TimeItem Post2Really(Action callback, DateTime target)
    {
        int seconds = (int)Math.Clamp((target - DateTime.Now).TotalSeconds, int.MinValue, int.MaxValue);
        if (seconds < 0) Log.Warning("Timer Set Pass Time...");
        return Post2Really(callback, Math.Max(seconds, 0));
    }

    public void Post2Really(TimeItem item) => Post(item, m_UnScaleTimeHeap, m_CurrentUnScaleTime);

    static void Post(TimeItem item, BinaryHeap<TimeItem> heap, float now)
    {
        item.SortScore = now + item.DelayTime();
        heap.Insert(item);
    }

    protected override void OnUpdate()
    {
        StartMgr();
        Run(m_UnScaleTimeHeap, m_CurrentUnScaleTime);
        Run(m_ScaleTimeHeap, m_CurrentScaleTime);
    }

    /// <summary>What is due at this very moment waits for the next frame, so that nothing is called twice in one.</summary>
    static void Run(BinaryHeap<TimeItem> heap, float now)
    {
        while (heap.Top() is { } item)
        {
            if (item.isEnable)
            {
                if (item.SortScore >= now) return;
                heap.Pop();
                item.OnTimeTick();
                if (item.isEnable && item.NeedRepeat())
                {
                    Post(item, heap, now);
                    continue;
                }
            }
            else heap.Pop();
            item.Recycle();
        }
    }
}
