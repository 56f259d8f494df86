namespace Morvane;

/// <summary>Fires at most once a frame, however long the frame was; what is left over counts for the next time.</summary>
public class Timer(Action<ITimer>? callback, Action<ITimer>? callbackFrame, float duration, object? custom) : SceneObject, ITimer, IUpdate
{
    bool running, once, destroySelf;

    public Timer(Action<ITimer>? callback, float duration, object? custom) : this(callback, null, duration, custom) { }

    public bool IsRunning => running;
    public float DurationTime => duration;
    public float CurTime { get; private set; }
    public float AllTime { get; private set; }
    public int TriggerCount { get; private set; }
    public object? custom { get; set; } = custom;

    public void Start() => (once, running) = (false, true);
    public void StartOnce(bool destroySelf) => (once, this.destroySelf, running) = (true, destroySelf, true);
    public void Pause() => running = false;
    public void Continue() => running = true;

    public void Restart()
    {
        (CurTime, AllTime, TriggerCount) = (0, 0, 0);
        running = true;
    }

    public void Kill() => Destroy();

    public void Update()
    {
        if (!running) return;
        callbackFrame?.Invoke(this);
        CurTime += Clock.Delta;
        AllTime += Clock.Delta;
        if (CurTime < duration || IsDestroyed) return;
        CurTime -= duration;
        TriggerCount++;
        try { callback?.Invoke(this); }
        finally // also when the call failed: it must not come again in each frame
        {
            if (once)
            {
                running = false;
                if (destroySelf) Destroy();
            }
        }
    }
}
