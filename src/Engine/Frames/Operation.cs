namespace Engine;

/// <summary>Work of the engine that takes a while: ask <see cref="Done"/>, or wait for it in a routine.</summary>
public class Operation : IWait
{
    public bool Done { get; private set; }
    public float Progress { get; protected internal set; }
    /// <summary>Why it failed; null if it did not.</summary>
    public string? Error { get; private set; }

    /// <summary>Called on the main thread when the work has ended, well or badly; at once if it has already.</summary>
    public event Action<Operation>? Completed
    {
        add
        {
            if (Done) Tell(value);
            else completed += value;
        }
        remove => completed -= value;
    }

    Action<Operation>? completed;

    protected internal void Complete()
    {
        if (Done) return;
        Done = true;
        Progress = 1;
        Tell(completed);
        completed = null;
    }

    void Tell(Action<Operation>? listeners)
    {
        foreach (Action<Operation> listener in Delegate.EnumerateInvocationList(listeners))
            try { listener(this); }
            catch (Exception e) { Log.Exception(e, listener.Target as EngineObject); }
    }

    protected internal void Fail(string error)
    {
        Error = error;
        Complete();
    }

    bool IWait.Waiting => !Done;
}
