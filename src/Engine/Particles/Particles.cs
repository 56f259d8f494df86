namespace Engine;

/// <summary>Whether living particles go with their object, or stay in the world while it moves away from them.</summary>
public enum ParticleSpace { Local, World }

/// <summary>Some particles that are born at one moment.</summary>
[Authored]
public struct ParticleBurst
{
    /// <summary>Seconds from the start.</summary>
    public float time;
    public FloatRange count;
    /// <summary>How often it comes again, and after how many seconds each time.</summary>
    public int repeats;
    public float interval;
}

/// <summary>
/// A component that is told when particles on its object have ended: none lives, and none will come. It needn't be enabled.
/// </summary>
public interface IParticlesEnd { void OnParticlesEnd(Particles particles); }

/// <summary>
/// Fire, smoke, sparks, confetti: many small pictures that are born, move and fade. Up is the object's y axis; everything is measured
/// in its units, so an effect grows and shrinks with its parents. Without a canvas around it the cameras show it like any renderer;
/// inside one that lies over the screen it belongs to that.
/// </summary>
public sealed partial class Particles : Renderer
{
    // ---- when they are born ----

    /// <summary>How long they are given off, in seconds; after that it starts anew or ends.</summary>
    [Authored] public float Duration { get; set; } = 5;
    [Authored] public bool Loop { get; set; } = true;
    /// <summary>Whenever the object appears.</summary>
    [Authored] public bool PlayAtStart { get; set; } = true;
    /// <summary>Seconds before the first one.</summary>
    [Authored] public FloatRange Delay { get; set; }
    /// <summary>In a second.</summary>
    [Authored] public float Rate { get; set; } = 10;
    [Authored] public List<ParticleBurst> Bursts { get; set; } = [];
    /// <summary>While so many live, no others are born.</summary>
    [Authored] public int Limit { get; set; } = 1000;
    /// <summary>Once none lives and none will come, the object is destroyed.</summary>
    [Authored] public bool DestroyAtEnd { get; set; }

    // ---- how they are born ----

    [Authored] public ParticleShape Shape { get; set; } = new();
    /// <summary>In seconds.</summary>
    [Authored] public FloatRange Life { get; set; } = 5;
    /// <summary>In units a second.</summary>
    [Authored] public FloatRange Speed { get; set; } = 5;
    /// <summary>The height in units; the width follows from the picture.</summary>
    [Authored] public FloatRange Size { get; set; } = 1;
    /// <summary>In degrees.</summary>
    [Authored] public FloatRange Rotation { get; set; }
    /// <summary>In degrees a second.</summary>
    [Authored] public FloatRange Turn { get; set; }
    /// <summary>Each gets one of them; without any they are white.</summary>
    [Authored] public List<Color> Colors { get; set; } = [];

    // ---- how they live ----

    [Authored] public ParticleSpace Space { get; set; }
    /// <summary>What pulls them down, in units a second for each second; a negative one lets them rise.</summary>
    [Authored] public float Gravity { get; set; }
    /// <summary>How much the air slows them: at 1 they keep about a third of their speed after a second.</summary>
    [Authored] public float Drag { get; set; }
    // What changes from birth (0) to death (1) multiplies what they were born with. Nothing changes without keys.
    [Authored] public Curve SizeOverLife { get; set; } = new();
    [Authored] public Curve SpeedOverLife { get; set; } = new();
    [Authored] public Curve TurnOverLife { get; set; } = new();
    [Authored] public Gradient ColorOverLife { get; set; } = new();

    /// <summary>
    /// Effects that each living particle gives off on its way, over and over its own life. They give off nothing by themselves.
    /// </summary>
    [Authored] public List<Particles> AlongWay { get; set; } = [];
    /// <summary>Effects whose bursts come where a particle dies. They give off nothing by themselves.</summary>
    [Authored] public List<Particles> AtDeath { get; set; } = [];

    // ---- playing ----

    enum Phase : byte { Stopped, Playing, Paused }

    readonly RandomSource random = new(0);
    readonly LivingParticles living = new();
    Phase phase;
    uint seed;
    float waiting, owed; // seconds until the first one; parts of the next one that the rate has made up so far
    bool begun; // it was seen playing since it started
    Vector3 lastPosition;
    internal int steppedIn, fedIn; // the last pass in which it moved on, and in which another effect was found to feed it
    internal bool feederPlays;

    /// <summary>From the start until the last particle has died, also after <see cref="Stop()"/>.</summary>
    public bool Playing => phase == Phase.Playing;
    public bool Paused => phase == Phase.Paused;
    /// <summary>Whether particles may still be born.</summary>
    public bool Emitting { get; private set; }
    /// <summary>Seconds since the start, of the present round if it loops.</summary>
    public float Time { get; private set; }
    public int Count => living.Count;

    /// <summary>Starts, or goes on after a pause. Living particles of an earlier start stay.</summary>
    public void Play(bool withChildren) => Each(withChildren, static p =>
    {
        if (p.phase == Phase.Paused && (p.Emitting || p.Count > 0)) p.phase = Phase.Playing;
        else if (p.phase != Phase.Playing || !p.Emitting) p.Begin(World.Current.Particles.NextSeed());
    });

    public void Pause(bool withChildren) => Each(withChildren, static p =>
    {
        if (p.phase == Phase.Playing) p.phase = Phase.Paused;
    });

    /// <summary>No more are born; those that live finish.</summary>
    public void Stop(bool withChildren) => Each(withChildren, static p =>
    {
        if (p.phase == Phase.Stopped) return;
        p.Emitting = false;
        p.phase = p.begun || p.Count > 0 ? Phase.Playing : Phase.Stopped;
    });

    /// <summary>Removes the living ones.</summary>
    public void Clear(bool withChildren) => Each(withChildren, static p => p.living.Clear());

    public void Restart(bool withChildren) => Each(withChildren, static p =>
    {
        p.living.Clear();
        p.Begin(World.Current.Particles.NextSeed());
    });

    public void Play() => Play(true);
    public void Pause() => Pause(true);
    public void Stop() => Stop(true);
    public void Clear() => Clear(true);
    public void Restart() => Restart(true);

    /// <summary>
    /// Moves on by that time at once and stands still there until it is played. From the start, the same time always shows the same
    /// picture.
    /// </summary>
    /// <param name="fixedSteps">In steps as long as those of physics, or else in a single one, which is quicker and less exact.</param>
    public void Simulate(float seconds, bool withChildren = true, bool restart = true, bool fixedSteps = true)
    {
        Particles[] all = withChildren ? GetAllInChildren<Particles>() : [this];
        foreach (Particles p in all)
        {
            if (restart)
            {
                p.living.Clear();
                p.Begin(p.seed);
            }
            else if (p.phase == Phase.Paused) p.phase = Phase.Playing;
        }
        World.Current.Particles.Advance(all, seconds, fixedSteps ? Clock.FixedStep : seconds);
        foreach (Particles p in all)
            if (p.ActiveAndEnabled) p.phase = Phase.Paused;
    }

    void Each(bool withChildren, Action<Particles> act)
    {
        act(this);
        if (!withChildren) return;
        foreach (Particles p in GetAllInChildren<Particles>())
            if (!ReferenceEquals(p, this)) act(p);
    }

    void Begin(uint seed)
    {
        if (!ActiveAndEnabled) return;
        this.seed = seed;
        random.Seed(seed);
        (phase, Emitting, begun, Time, owed) = (Phase.Playing, true, false, 0, 0);
        waiting = Delay.At(random.Value);
        lastPosition = Transform.Position;
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        World.Current.Particles.Add(this);
        seed = World.Current.Particles.NextSeed();
        if (PlayAtStart) Begin(seed);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        World.Current.Particles.Remove(this);
        living.Clear();
        (phase, Emitting) = (Phase.Stopped, false);
    }
}
