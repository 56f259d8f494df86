namespace ryx.MiniGameBase;

public delegate void OnEvent(int key, object? param);

/// <summary>Listens as a whole, to every code that it is registered for.</summary>
public interface IEventSink
{
    void OnExcute(int key, object? param);
}

/// <summary>
/// Carries a number and a value from whoever sends them to all who listen for that number. Listeners may come and go while it is sent:
/// new ones still hear it, those that left don't.
/// </summary>
public class EventMessager : Singleton<EventMessager>
{
    public class ListenerWrap : IPoolable
    {
        LinkedList<OnEvent?>? mEventList; // who leaves during a dispatch stays as null until its end, so that the others keep their places
        int firing;

        public void Init() { }

        public void Reset()
        {
            if (mEventList is { } list) ObjectPool.Release(list);
            mEventList = null;
        }

        internal bool Empty => mEventList is not { } list || list.All(each => each is null);

        internal bool Add(OnEvent fun)
        {
            mEventList ??= ObjectPool.AcquireLinkedList<OnEvent?>();
            if (mEventList.Contains(fun)) return false;
            mEventList.AddLast(fun);
            return true;
        }

        internal void Remove(OnEvent fun)
        {
            if (mEventList?.Find(fun) is not { } node) return;
            if (firing > 0) node.Value = null;
            else mEventList.Remove(node);
        }

        public bool Fire(int key, object? param)
        {
            if (mEventList is not { } list) return false;
            firing++;
            try
            {
                for (LinkedListNode<OnEvent?>? node = list.First; node is not null; node = node.Next) node.Value?.Invoke(key, param);
            }
            finally
            {
                if (--firing == 0)
                    while (mEventList?.Find(null) is { } left) mEventList.Remove(left);
            }
            return true;
        }
    }

    readonly Dictionary<int, ListenerWrap> mAllListenerMap = new(50);

    public bool Register(int key, OnEvent fun)
    {
        if (!mAllListenerMap.TryGetValue(key, out ListenerWrap? wrap)) mAllListenerMap[key] = wrap = ObjectPool.Acquire<ListenerWrap>();
        if (wrap.Add(fun)) return true;
        Log.Warning($"Already Register Same Event:{key}");
        return false;
    }

    public void UnRegister(int key, OnEvent fun)
    {
        if (!mAllListenerMap.TryGetValue(key, out ListenerWrap? wrap)) return;
        wrap.Remove(fun);
        if (wrap.Empty) UnRegister(key);
    }

    public void UnRegister(int key)
    {
        if (mAllListenerMap.Remove(key, out ListenerWrap? wrap)) ObjectPool.Release(wrap);
    }

    /// <summary>False if nobody listens for this code.</summary>
    public bool Send(int key, object? param = null) => mAllListenerMap.TryGetValue(key, out ListenerWrap? wrap) && wrap.Fire(key, param);

    public void OnRecycled() => mAllListenerMap.Clear();

    public static bool SendEvent(int key, object? param = null) => Instance.Send(key, param);
    public static bool RegisterEvent(int key, IEventSink sink) => Instance.Register(key, sink.OnExcute);
    public static void UnRegisterEvent(int key, IEventSink sink) => Instance.UnRegister(key, sink.OnExcute);
}
