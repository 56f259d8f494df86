namespace Olmeth;

public interface ITimerManager
{
    /// <summary>One that has to be started.</summary>
    ITimer CreateTimer(Action<ITimer>? callback, float duration, object? custom = null);
    /// <summary>Calls every so many seconds until it is killed.</summary>
    ITimer StartTimer(Action<ITimer>? callback, float duration, object? custom = null);
    ITimer StartOnceTimer(Action<ITimer>? callback, float duration, object? custom = null);
    /// <param name="callbackFrame">In each frame until then.</param>
    ITimer StartOnceTimer(Action<ITimer>? callback, Action<ITimer>? callbackFrame, float duration, object? custom = null);
}

/// <summary>Makes timers of the current scene.</summary>
public class TimerManager : ITimerManager
{
    public static TimerManager Instance { get; } = new();

    public ITimer CreateTimer(Action<ITimer>? callback, float duration, object? custom = null) =>
        new Morvane.Timer(callback, duration, custom);

    public ITimer StartTimer(Action<ITimer>? callback, float duration, object? custom = null)
    {
        ITimer timer = CreateTimer(callback, duration, custom);
        timer.Start();
        return timer;
    }

    public ITimer StartOnceTimer(Action<ITimer>? callback, float duration, object? custom = null) =>
        StartOnceTimer(callback, null, duration, custom);

    public ITimer StartOnceTimer(Action<ITimer>? callback, Action<ITimer>? callbackFrame, float duration, object? custom = null)
    {
        Morvane.Timer timer = new(callback, callbackFrame, duration, custom);
        timer.StartOnce(destroySelf: true);
        return timer;
    }
}
