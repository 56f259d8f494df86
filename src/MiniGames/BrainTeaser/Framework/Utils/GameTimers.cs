namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

public delegate void TimerCallback(object? param);

/// <summary>A timer; its callback tells it from others.</summary>
public sealed class Anymous_T
{
    public float interval;
    /// <summary>Calls that are left; 0 or less never end.</summary>
    public int repeat;
    public TimerCallback? callback;
    public object? param;
    public float elapsed;
    /// <summary>It calls no more, and goes at the end of the frame's pass.</summary>
    public bool deleted;
    public bool ignoreTimeScale;

    public void Set(float interval, int repeat, bool ignoreTimeScale, TimerCallback callback, object? param) =>
        (this.interval, this.repeat, this.ignoreTimeScale, this.callback, this.param) =
            (interval, repeat, ignoreTimeScale, callback, param);
}

/// <summary>
/// Calls that come again and again. A callback has one timer: adding it again winds that up anew, also from inside the call. They outlive
/// the game, and what a callback changes takes effect after the frame's pass.
/// </summary>
public sealed class GameTimers
{
    const float Overshoot = 0.03f; // that counts for the next call; what is more is dropped

    static GameTimers? _inst;

    /// <summary>Calls that are left to the one that is being made.</summary>
    public static int repeat;
    /// <summary>Whether a timer ends when its callback fails.</summary>
    public static bool catchCallbackExceptions;

    readonly Dictionary<TimerCallback, Anymous_T> _items = [], _toAdd = [];
    readonly List<Anymous_T> _toRemove = [], _pool = new(100);
    readonly TimersEngine _engine;
    public readonly SceneObject gameObject;

    public static GameTimers inst
    {
        get => _inst is { } timers && timers.gameObject ? timers : _inst = new();
        set => _inst = value;
    }

    GameTimers()
    {
        gameObject = new("[Vem.Timers]");
        gameObject.KeepAcrossScenes();
        _engine = gameObject.Add<TimersEngine>();
    }

    /// <summary>By real time.</summary>
    public void Add(float interval, int repeat, TimerCallback callback) => Add(interval, repeat, true, callback, null);

    /// <summary>By the game's time, whatever its name says: it stands still while the game does.</summary>
    public void AddIgnoreTimeScale(float interval, int repeat, TimerCallback callback) => Add(interval, repeat, false, callback, null);

    /// <summary>In every frame.</summary>
    public void AddUpdate(TimerCallback callback, object? callbackParam = null) => Add(0.001f, 0, true, callback, callbackParam);

    public void Add(float interval, int repeat, bool ignoreTimeScale, TimerCallback? callback, object? callbackParam)
    {
        if (callback is null)
        {
            Log.Warning($"timer callback is null, {interval},{repeat}");
            return;
        }
        if (_items.TryGetValue(callback, out Anymous_T? timer)) (timer.elapsed, timer.deleted) = (0, false);
        else if (!_toAdd.TryGetValue(callback, out timer)) _toAdd[callback] = timer = GetFromPool();
        timer.Set(interval, repeat, ignoreTimeScale, callback, callbackParam);
    }

    public bool Exists(TimerCallback callback) =>
        _toAdd.ContainsKey(callback) || _items.TryGetValue(callback, out Anymous_T? timer) && !timer.deleted;

    public void Remove(TimerCallback callback)
    {
        if (_toAdd.Remove(callback, out Anymous_T? waiting)) ReturnToPool(waiting);
        if (_items.TryGetValue(callback, out Anymous_T? timer)) timer.deleted = true;
    }

    public Routine StartCoroutine(IEnumerator routine) => _engine.StartRoutine(routine);

    public Anymous_T GetFromPool()
    {
        if (_pool.Count == 0) return new();
        Anymous_T timer = _pool[^1];
        _pool.RemoveAt(_pool.Count - 1);
        (timer.deleted, timer.elapsed) = (false, 0);
        return timer;
    }

    public void ReturnToPool(Anymous_T timer)
    {
        timer.callback = null;
        timer.param = null;
        _pool.Add(timer);
    }

    internal void Update()
    {
        float real = Clock.UnscaledDelta, game = Clock.Delta;
        foreach (Anymous_T timer in _items.Values)
        {
            if (!timer.deleted) Advance(timer, timer.ignoreTimeScale ? real : game);
            if (timer.deleted) _toRemove.Add(timer);
        }
        foreach (Anymous_T timer in _toRemove)
        {
            if (!timer.deleted || timer.callback is null) continue; // wound up again, or gone
            _items.Remove(timer.callback);
            ReturnToPool(timer);
        }
        _toRemove.Clear();
        foreach ((TimerCallback callback, Anymous_T timer) in _toAdd) _items[callback] = timer;
        _toAdd.Clear();
    }

    void Advance(Anymous_T timer, float seconds)
    {
        timer.elapsed += seconds;
        if (timer.elapsed < timer.interval) return;
        timer.elapsed -= timer.interval;
        if (timer.elapsed is < 0 or > Overshoot) timer.elapsed = 0;
        if (timer.repeat > 0 && --timer.repeat == 0) timer.deleted = true;
        repeat = timer.repeat;
        try { timer.callback?.Invoke(timer.param); }
        catch (Exception e) when (catchCallbackExceptions)
        {
            timer.deleted = true;
            Log.Error($"Timers: timer(internal={timer.interval}, repeat={timer.repeat}) callback error > {e.Message}");
        }
        catch (Exception e) { Log.Exception(e, _engine); }
    }
}
