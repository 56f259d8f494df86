namespace Morvane;

/// <summary>Base of all events. Receivers subscribe to an exact class.</summary>
public abstract class BaseEvent;

public interface IEventLoop
{
    void AddEvent(Type type, Action<BaseEvent> handler);
    void RemoveEvent(Type type, Action<BaseEvent> handler);
    void PostEvent(BaseEvent evt);
    BaseEvent? GetEvent();
    void SendEvent(BaseEvent evt);
}

/// <summary>Delivers events at once, or keeps them for whoever drains the queue. Posting is allowed from any thread.</summary>
public class EventLoop : IEventLoop
{
    const int Many = 100;

    readonly Queue<BaseEvent> queEvent = new();
    readonly Dictionary<Type, Action<BaseEvent>> m_funArr = [];

    /// <summary>Who hears what.</summary>
    internal IReadOnlyDictionary<Type, Action<BaseEvent>> Handlers => m_funArr;

    public void AddEvent(Type type, Action<BaseEvent> handler) => m_funArr[type] = m_funArr.GetValueOrDefault(type) + handler;

    /// <summary>Takes out the latest of equal registrations.</summary>
    public void RemoveEvent(Type type, Action<BaseEvent> handler)
    {
        if (!m_funArr.TryGetValue(type, out Action<BaseEvent>? handlers)) return;
        if (handlers - handler is { } rest) m_funArr[type] = rest;
        else m_funArr.Remove(type);
    }

    public void PostEvent(BaseEvent evt)
    {
        bool full;
        lock (queEvent)
        {
            queEvent.Enqueue(evt);
            full = queEvent.Count >= Many;
        }
        if (full) MorvaneFrameworkLog.Warning("EventQue is Full");
    }

    public BaseEvent? GetEvent()
    {
        lock (queEvent) return queEvent.TryDequeue(out BaseEvent? evt) ? evt : null;
    }

    /// <exception cref="MorvaneFrameworkException">A receiver failed; those after it have not heard the event.</exception>
    public void SendEvent(BaseEvent evt)
    {
        if (!m_funArr.TryGetValue(evt.GetType(), out Action<BaseEvent>? handlers)) return;
        try { handlers(evt); }
        catch (Exception e) when (e is not MorvaneFrameworkException) { throw new MorvaneFrameworkException("SendEvent Exception", e); }
    }
}
