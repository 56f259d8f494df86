namespace Engine;

/// <summary>Any event, whatever it carries.</summary>
public interface IListeners
{
    /// <summary>Forgets the listeners; the calls bound in content stay.</summary>
    void Clear();
}

/// <summary>
/// Something that happens to a component and that others answer: calls bound in content first, then listeners added at run time.
/// Listeners may come and go while it is raised; that counts from the next time on. An error in one is logged and stops no other.
/// </summary>
[Authored]
public class SceneEvent : IListeners
{
    public List<BoundCall> Calls = [];
    Action[] listeners = []; // replaced, never changed

    public void Add(Action listener) => listeners = Listeners.With(listeners, listener);

    /// <summary>Takes away one listener that equals this one: same method on the same object.</summary>
    public void Remove(Action listener) => listeners = Listeners.Without(listeners, listener);

    public void Clear() => listeners = [];

    public void Invoke()
    {
        for (int i = 0; i < Calls.Count; i++) Calls[i].Invoke();
        foreach (Action listener in listeners) Nesting.Guard(listener.Target as EngineObject, listener, static l => l());
    }
}

/// <summary>
/// A <see cref="SceneEvent"/> that carries a value: a toggle's state, a slider's place. Bound calls with a fixed argument get that instead.
/// </summary>
[Authored]
public class SceneEvent<T> : IListeners
{
    public List<BoundCall> Calls = [];
    Action<T>[] listeners = [];

    public void Add(Action<T> listener) => listeners = Listeners.With(listeners, listener);
    public void Remove(Action<T> listener) => listeners = Listeners.Without(listeners, listener);
    public void Clear() => listeners = [];

    public void Invoke(T value)
    {
        for (int i = 0; i < Calls.Count; i++) Calls[i].Invoke(value);
        foreach (Action<T> listener in listeners) Nesting.Guard(listener.Target as EngineObject, value, listener);
    }
}

static class Listeners
{
    /// <exception cref="ArgumentNullException">A script's mistake is told where it is made, not when the event is raised.</exception>
    public static T[] With<T>(T[] all, T listener) where T : Delegate
    {
        ArgumentNullException.ThrowIfNull(listener);
        return [.. all, listener];
    }

    public static T[] Without<T>(T[] all, T one) where T : Delegate
    {
        int i = Array.IndexOf(all, one);
        return i < 0 ? all : [.. all.AsSpan(0, i), .. all.AsSpan(i + 1)];
    }
}
