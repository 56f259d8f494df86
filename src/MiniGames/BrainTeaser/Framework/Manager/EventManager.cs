namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>The framework's own events, by number; each has one argument, of a type that all its listeners share.</summary>
public class EventManager : SingletonBase<EventManager>
{
    readonly Dictionary<int, Delegate> listeners = [];

    public void AddListener<T>(int id, Action<T> listener) =>
        listeners[id] = Delegate.Combine(listeners.GetValueOrDefault(id), listener)!;

    public void RemoveListener<T>(int id, Action<T> listener)
    {
        if (Delegate.Remove(listeners.GetValueOrDefault(id), listener) is { } rest) listeners[id] = rest;
        else listeners.Remove(id);
    }

    public void Broadcast<T>(int id, T argument)
    {
        if (!listeners.TryGetValue(id, out Delegate? all)) return;
        if (all is not Action<T> heard) throw new InvalidOperationException($"the listeners of event {id} don't take a {typeof(T).Name}");
        heard(argument);
    }
}
