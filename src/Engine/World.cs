namespace Engine;

/// <summary>
/// All that lives while the program runs, and the order of a frame. One world at a time; it can be stepped without a window,
/// by given times, as tests and tools do.
/// </summary>
public sealed class World : IDisposable
{
    static World? current;

    readonly FixedUpdates fixedUpdates = new();
    readonly Updates updates = new();
    readonly LateUpdates lateUpdates = new();
    List<Component> starts = [], starting = [];

    /// <param name="followRealTime">Whether <see cref="Clock.RealTime"/> reads the machine's clock or adds up the frames' times.</param>
    public World(bool followRealTime = false)
    {
        if (current is not null) throw new InvalidOperationException("there is a world already: dispose of it first");
        current = this;
        Clock.Reset(followRealTime);
        Input.Reset();
        Dispatcher.Open();
        Resources.Open();
        Drawing = new();
    }

    public static World Current => current ?? throw new InvalidOperationException("no world is open: make one with new World()");

    public Scenes Scenes { get; } = new();
    internal Bundles Bundles { get; } = new();
    public Drawing Drawing { get; }

    /// <summary>The graphics device; without one nothing is drawn, and all else goes on.</summary>
    public Graphics? Graphics { get; [System.ComponentModel.Browsable(false)] set; }

    GlyphAtlas? glyphs;
    /// <summary>The letters of all texts.</summary>
    public GlyphAtlas Glyphs => glyphs ??= new();
    public Pointers Pointers { get; } = new();
    internal Canvases Canvases { get; } = new();
    public ParticleEffects Particles { get; } = new();
    public SoundOutput Sound { get; } = new();

    Physics2D? physics2D;
    Physics3D? physics3D;
    public Physics2D Physics2D => physics2D ??= new(PhysicsDefaults.Load());
    public Physics3D Physics3D => physics3D ??= new(PhysicsDefaults.Load());

    /// <summary>Objects with bodies or colliders that moved, or changed their layer, since the worlds of physics last looked.</summary>
    internal List<Transform> Moved { get; } = [];

    /// <summary>Parents that children have left in this frame.</summary>
    internal List<Transform> HoldingLeavers { get; } = [];

    /// <summary>Who walks over marked ground.</summary>
    internal Paths Paths { get; } = new();

    internal NameIndex Names { get; } = new();
    internal Routines Routines { get; } = new();
    internal DelayedCalls DelayedCalls { get; } = new();
    internal Destructions Destructions { get; } = new();
    internal Tweens Tweens { get; } = new();
    internal Animators Animators { get; } = new();
    internal Directors Directors { get; } = new();
    internal StepMotions Motions { get; } = new();

    /// <summary>Somebody asked the program to end; it does so after the frame.</summary>
    public bool QuitRequested { get; private set; }
    public void Quit() => QuitRequested = true;

    /// <summary>The program ends, and everything still stands: the last chance to tell what is decided.</summary>
    public event Action? Ending;

    /// <summary>After its end the program is to start anew.</summary>
    public bool RestartRequested { get; private set; }
    public void Restart() => RestartRequested = QuitRequested = true;

    /// <summary>One frame. Everything that happens in it happens here, in this order.</summary>
    [System.ComponentModel.Browsable(false)] // scripts run inside of it
    public void Step(double seconds)
    {
        Clock.BeginFrame(seconds);
        Input.BeginFrame();
        Guarded(Canvases, static c => c.Fit());

        while (Clock.BeginFixedStep())
        {
            Guarded(Motions, static m => m.BeginStep());
            Guarded(this, static w => w.RunStarts());
            fixedUpdates.RunAll();
            Guarded(Paths, static p => p.Step());
            if (physics2D is not null) Guarded(physics2D, static p => p.Step());
            if (physics3D is not null) Guarded(physics3D, static p => p.Step());
            Guarded(Routines, static r => r.Run(WaitFor.PhysicsStep));
            Guarded(Motions, static m => m.EndStep());
            Clock.EndFixedStep();
        }

        Guarded(Pointers, static p => p.Step());
        Input.OfferBackKey();

        Guarded(this, static w => w.RunStarts());
        updates.RunAll();

        Dispatcher.RunPosted();
        Guarded(Bundles, static b => b.Advance());

        Guarded(Routines, static r => r.Run(WaitFor.Frame));
        Guarded(DelayedCalls, static d => d.Run());
        Guarded(Tweens, static t => t.Run());

        Guarded(Animators, static a => a.RunAll());
        Guarded(Directors, static d => d.RunAll());

        lateUpdates.RunAll();

        Guarded(Canvases, static c => c.Update());
        Guarded(Particles, static p => p.Step());
        Guarded(Sound, static s => s.Step());
        if (Graphics is not null)
        {
            Guarded(Motions, static m => m.Show());
            Guarded(this, static w => w.Graphics!.DrawFrame(w.Drawing));
            Guarded(Motions, static m => m.Hide());
        }

        Guarded(Routines, static r => r.Run(WaitFor.EndOfFrame));
        Guarded(Destructions, static d => d.Run());
        Guarded(Scenes, static s => s.Apply());
        foreach (Transform parent in HoldingLeavers) parent.ForgetLeavers();
        HoldingLeavers.Clear();
        Log.TellRepetitions();
    }

    /// <summary>Everybody's own code is guarded where it is called. Should a chapter fail all the same, the others go on.</summary>
    static void Guarded<T>(T chapter, Action<T> step)
    {
        try { step(chapter); }
        catch (Exception e) { Log.Exception(e); }
    }

    /// <summary>The window was minimised or restored.</summary>
    public void Pause(bool paused)
    {
        Tell(Hooks.AppPause, c => c.OnAppPause(paused));
        Sound.Pause(paused);
        if (paused) Preferences.Save();
    }
    public void Focus(bool focused) => Tell(Hooks.AppFocus, c => c.OnAppFocus(focused));

    /// <summary>Tells every component that the program ends and destroys all objects.</summary>
    [System.ComponentModel.Browsable(false)] // scripts call Quit
    public void Dispose()
    {
        if (current != this) return;
        Guarded(this, static w => w.Ending?.Invoke());
        Tell(Hooks.AppQuit, c => c.OnAppQuit());
        Log.TellRepetitions(all: true); // the log file still listens
        foreach (Scene scene in Scenes.All.Reverse().ToArray()) Guarded(scene, Scenes.Unload); // what serves all scenes goes last
        Guarded(this, static w => w.physics3D?.Dispose());
        Guarded(Sound, static s => s.Close());
        Guarded(Bundles, static b => b.CloseAll());
        Dispatcher.Close();
        Preferences.Save();
        current = null;
    }

    void Tell(Hooks hook, Action<Component> call)
    {
        foreach (Component c in SceneObject.FindAll<Component>())
            if (c.model.Hooks.HasFlag(hook) && !c.dead) Nesting.Guard(c, c, call);
    }

    // ---- who gets per-frame calls ----

    internal void Enlist(Component c)
    {
        if ((c.state & ComponentState.Started) != 0) Join(c);
        else if ((c.state & ComponentState.StartQueued) == 0)
        {
            c.state |= ComponentState.StartQueued;
            starts.Add(c);
        }
    }

    internal void Delist(Component c)
    {
        fixedUpdates.Remove(c);
        updates.Remove(c);
        lateUpdates.Remove(c);
    }

    void Join(Component c)
    {
        Hooks hooks = c.model.Hooks;
        if ((hooks & Hooks.FixedUpdate) != 0) fixedUpdates.Add(c);
        if ((hooks & Hooks.Update) != 0) updates.Add(c);
        if ((hooks & Hooks.LateUpdate) != 0) lateUpdates.Add(c);
    }

    void RunStarts()
    {
        while (starts.Count > 0) // a start may create others, which start before the same pass
        {
            (starts, starting) = (starting, starts);
            foreach (Component c in starting)
            {
                c.state &= ~ComponentState.StartQueued;
                if ((c.state & ComponentState.Running) == 0) continue; // hidden again: its next showing queues it anew
                c.state |= ComponentState.Started;
                if ((c.model.Hooks & Hooks.Start) != 0) Nesting.Guard(c, c, static c => c.OnStart());
                if ((c.state & ComponentState.Running) != 0) Join(c);
            }
            starting.Clear();
        }
    }
}
