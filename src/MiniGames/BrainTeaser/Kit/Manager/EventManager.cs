namespace ryxTessolin.RovoveRidor02.Scripts.Manager;

public interface IEventInfos;

public class EventInfos(Action listener) : IEventInfos
{
    public Action? action = listener;
}

public class EventInfos<T>(Action<T> listener) : IEventInfos
{
    public Action<T>? action = listener;
}

/// <summary>
/// The game's events, by name, without an argument or with one. The first listener of a name decides which; a name that nobody listens to
/// any more is free again.
/// </summary>
public class EventManager : BaseManager<EventManager>
{
    readonly Dictionary<string, IEventInfos> events = [];

    TInfos? Find<TInfos>(string name) where TInfos : class, IEventInfos => events.GetValueOrDefault(name) switch
    {
        null => null,
        TInfos infos => infos,
        _ => throw new InvalidOperationException($"the listeners of '{name}' take another argument"),
    };

    public void AddListener(string name, Action listener)
    {
        if (Find<EventInfos>(name) is { } infos) infos.action += listener;
        else events[name] = new EventInfos(listener);
    }

    public void AddListener<T>(string name, Action<T> listener)
    {
        if (Find<EventInfos<T>>(name) is { } infos) infos.action += listener;
        else events[name] = new EventInfos<T>(listener);
    }

    public void RemoveListener(string name, Action listener)
    {
        if (Find<EventInfos>(name) is { } infos && (infos.action -= listener) is null) events.Remove(name);
    }

    public void RemoveListener<T>(string name, Action<T> listener)
    {
        if (Find<EventInfos<T>>(name) is { } infos && (infos.action -= listener) is null) events.Remove(name);
    }

    /// <summary>Calls those who listened when it began. An error ends it and reaches the caller.</summary>
    public void TriggerEvent(string name) => Find<EventInfos>(name)?.action?.Invoke();
    public void TriggerEvent<T>(string name, T info) => Find<EventInfos<T>>(name)?.action?.Invoke(info);

    public void Clear() => events.Clear();

    /// <summary>The names that somebody listens to.</summary>
    internal IReadOnlyCollection<string> Names => events.Keys;
}
