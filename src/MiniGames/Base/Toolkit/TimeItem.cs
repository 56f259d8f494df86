namespace ryx.MiniGameBase;

/// <summary>
/// A call that <see cref="Timer"/> makes later. Who keeps one to cancel it looks at <see cref="IsRecycled"/> first: when it is done it
/// serves others.
/// </summary>
public class TimeItem : IBinaryHeapElement, IPoolable
{
    float mDelayTime;
    bool mIsEnable = true;
    int mRepeatCount; // firings still owed; below 0 until cancelled
    float mSortScore; // when it is due, on the clock of its heap
    Action? mCallback;
    int mCallbackTick, mHeapIndex;
    bool mIsCache;

    public Action? callback => mCallback;
    public float SortScore { get => mSortScore; set => mSortScore = value; }
    public int HeapIndex { get => mHeapIndex; set => mHeapIndex = value; }
    public bool isEnable => mIsEnable;
    public bool IsRecycled { get => mIsCache; set => mIsCache = value; }

    /// <summary>How often it has been called.</summary>
    public float Ticks => mCallbackTick;

    /// <summary>Before the first call, and between two of them.</summary>
    public float DelayTime() => mDelayTime;
    public bool NeedRepeat() => mRepeatCount != 0;

    public static TimeItem Acquire(Action callback, float delayTime, int repeatCount)
    {
        TimeItem item = ObjectPool.Acquire<TimeItem>();
        item.Set(callback, delayTime, repeatCount);
        return item;
    }

    public void Set(Action callback, float delayTime, int repeatCount) =>
        (mCallback, mDelayTime, mRepeatCount, mCallbackTick) = (callback, delayTime, repeatCount, 0);

    public void Init() => (mIsCache, mIsEnable, mCallbackTick, mHeapIndex) = (false, true, 0, 0);
    public void Reset() => (mIsCache, mCallback) = (true, null);
    public void Recycle() => ObjectPool.Release(this);

    public void OnTimeTick()
    {
        if (mCallback is { } call)
        {
            mCallbackTick++;
            call();
        }
        if (mRepeatCount > 0) mRepeatCount--;
    }

    public void Cancel() => (mIsEnable, mCallback) = (false, null);

    public void RebuildHeap<T>(BinaryHeap<T> heap) where T : class, IBinaryHeapElement => heap.RebuildAtIndex(mHeapIndex);
}
