namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>Something to do on the main thread.</summary>
public class RunloopObserver
{
    /// <summary>Whether it is kept for the next of its kind.</summary>
    public bool recycle;

    public virtual void Operate() { }
    public virtual void Reset() { }
}

public class ActionObserver(Action? actionCall) : RunloopObserver
{
    readonly Action? _actionCall = actionCall;

    public override void Operate() => _actionCall?.Invoke();
}
