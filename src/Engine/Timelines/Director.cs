namespace Engine;

public enum DirectorState { Stopped = 0, Playing = 1, Paused = 2 }

/// <summary>What a timeline does at its end.</summary>
public enum TimelineWrap { Stop, Hold, Loop }

/// <summary>
/// By which time a director plays; by hand it moves only through <see cref="Director.Time"/> and <see cref="Director.Evaluate"/>.
/// </summary>
public enum DirectorClock { Game, Real, ByHand }

/// <summary>
/// Plays a <see cref="Timeline"/> on the objects bound to its tracks. The graph is built inside <see cref="Play()"/> and ends inside
/// whatever stops it; docs/timelines.md tells the rules.
/// </summary>
public sealed class Director : Component
{
    const int MostRestarts = 10;

    internal int slot = -1;
    [Authored] Timeline? timeline;
    public TimelineWrap wrap;
    public DirectorClock clock;

    /// <summary>Plays each time the object is shown, from that frame on.</summary>
    public bool playWhenShown;

    /// <summary>Where it begins, in seconds.</summary>
    public double initialTime;

    /// <summary>Tracks by their names, and what they act on.</summary>
    [Authored] List<NamedTarget> bindings = [];

    /// <summary>What clips ask for by name.</summary>
    [Authored] List<NamedTarget> references = [];

    readonly Dictionary<TimelineTrack, EngineObject?> bound = [];
    TimelineGraph? graph;
    double? startAt; // set before it plays
    bool awaited; // plays with the coming frame

    public DirectorState State { get; private set; }
    public bool Playing => State == DirectorState.Playing;
    public double Length => timeline != null ? timeline.Length : 0;

    /// <summary>Another one ends the playing of this one at once, and so does the same one again.</summary>
    public Timeline? Timeline
    {
        get => timeline;
        set
        {
            for (int i = 0; graph is not null; i++)
            {
                if (i == MostRestarts)
                    throw new InvalidOperationException(
                        $"{SceneObject.Path}: its timeline can't be replaced: it begins anew each time it stops");
                Stop();
            }
            timeline = value;
        }
    }

    /// <summary>Seconds. Setting it jumps there without playing what lies between.</summary>
    public double Time
    {
        get => graph?.Time ?? startAt ?? initialTime;
        set
        {
            if (graph is null) startAt = value;
            else graph.Jump(value);
        }
    }

    // ---- what it plays on ----

    /// <summary>What a track acts on from the next <see cref="Play()"/> on; none takes it away.</summary>
    public void Bind(TimelineTrack track, EngineObject? target) => bound[track] = target;

    public EngineObject? BindingOf(TimelineTrack track)
    {
        if (!bound.TryGetValue(track, out EngineObject? target)) target = Named(bindings, track.Name);
        return target is SceneObject { dead: false } o && track.BindsTo is { } type && o.Get(type) is { dead: false } component
            ? component
            : target;
    }

    public void SetReference(string name, EngineObject? target)
    {
        references.RemoveAll(r => r.name == name);
        references.Add(new() { name = name, target = target });
    }

    public EngineObject? GetReference(string name) => Named(references, name);

    static EngineObject? Named(List<NamedTarget> all, string name)
    {
        foreach (NamedTarget t in all)
            if (t.name == name) return t.target;
        return null;
    }

    // ---- playing ----

    public void Play(Timeline what)
    {
        Timeline = what;
        Play();
    }

    /// <summary>Begins anew, also when it plays already.</summary>
    public void Play()
    {
        awaited = false;
        if (graph is not null)
        {
            Stop();
            if (graph is not null) return; // who heard of the stop has started it again
        }
        if (!ActiveAndEnabled || (state & ComponentState.TearingDown) != 0)
        {
            Log.Warning($"{SceneObject.Path}: a director that is hidden or switched off can't play");
            return;
        }
        if (timeline == null) return;
        TimelineGraph built = new(this, timeline, Time);
        startAt = null;
        built.Build();
        if (graph is not null || !ActiveAndEnabled) // a track started it in the midst of this, or hid it
        {
            built.End(default);
            return;
        }
        graph = built;
        State = DirectorState.Playing;
        World.Current.Directors.Add(this);
        built.Start();
    }

    public void Stop()
    {
        awaited = false;
        Finish(new(FrameKind.Playback, 0));
    }

    void Finish(TimelineFrame last)
    {
        if (graph is not { } ending) return;
        graph = null; // a listener may play again
        State = DirectorState.Stopped;
        World.Current.Directors.Remove(this);
        ending.End(last);
    }

    /// <summary>Leaves the clips that play, until <see cref="Resume"/>.</summary>
    public void Pause()
    {
        if (!Playing) return;
        State = DirectorState.Paused;
        graph!.Pause();
    }

    public void Resume()
    {
        if (State != DirectorState.Paused) return;
        State = DirectorState.Playing;
        graph!.Resume();
    }

    /// <summary>Shows the present time at once, as an evaluation. A director that stands still is paused then.</summary>
    public void Evaluate()
    {
        if (graph is null)
        {
            Play();
            if (graph is null) return;
            State = DirectorState.Paused;
        }
        graph.Evaluate();
    }

    internal void Step()
    {
        if (awaited) Play();
        if (graph is null) World.Current.Directors.Remove(this);
        if (!Playing || clock == DirectorClock.ByHand) return;
        double seconds = clock == DirectorClock.Real ? Clock.ExactUnscaledDelta : Clock.ExactDelta;
        TimelineGraph now = graph!;
        bool over = now.Step(seconds);
        if (!ReferenceEquals(now, graph)) return;
        if (State == DirectorState.Paused) now.Pause(); // in the midst of the frame: what began after that ends too
        else if (over) Finish(new(FrameKind.Playback, (float)seconds));
    }

    protected internal override void OnEnabled()
    {
        if (!playWhenShown) return;
        awaited = true;
        World.Current.Directors.Add(this);
    }

    protected internal override void OnDisabled()
    {
        Stop();
        World.Current.Directors.Remove(this);
    }
}

[Authored]
public sealed class NamedTarget
{
    public string name = "";
    public EngineObject? target;
}

/// <summary>The directors that play.</summary>
sealed class Directors : HookList
{
    private protected override ref int Slot(Component c) => ref ((Director)c).slot;
    private protected override void Run(ReadOnlySpan<Component?> items, ref int next)
    {
        while (next < items.Length)
            if (items[next++] is Director { dead: false } d) d.Step();
    }
}
