namespace Engine;

/// <summary>
/// A rope of particles, moved by the nearest <see cref="RopeSolver"/> above it. It begins on a way through points and stays there until
/// something moves it; <see cref="RopePin"/> holds it, <see cref="RopeCursor"/> lets it out and takes it in, <see cref="RopeRenderer"/>
/// shows it. Its object may move without it.
/// </summary>
public sealed class RopeBody : Component
{
    /// <summary>The way on which it lies at first, in the object's coordinates, from its start to its end.</summary>
    public List<Vector3> points = [default, new(0, -2, 0)];
    /// <summary>How long it is at rest; 0 for as long as that way. A shorter one is under tension.</summary>
    public float length;
    /// <summary>Into how many particles it is divided at first. They should not lie further apart than it is thick.</summary>
    public int particles = 40;

    /// <summary>Half of its thickness.</summary>
    [Authored] public float Radius { get; set; } = 0.1f;
    /// <summary>On other ropes and on colliders, 0 for ice.</summary>
    [Authored] public float Friction { get; set; } = 0.3f;
    /// <summary>By what part of its length it gets longer when it hangs under its own weight.</summary>
    [Authored] public float Stretch { get; set; } = 0.01f;
    /// <summary>Against bends: 0 for wool, 1 for a cable.</summary>
    [Authored] public float Stiffness { get; set; } = 0.1f;
    /// <summary>Whether it lies on itself as it does on others.</summary>
    [Authored] public bool SelfCollision { get; set; } = true;

    Vector3[] shown = [];
    float fullLength;

    /// <summary>None while the rope is switched off, or has no solver above it.</summary>
    public RopeSolver? Solver { get; private set; }
    public int ParticleCount { get; internal set; }

    /// <summary>Where a particle lies in the solver's arrays. That changes when ropes come, go, or change their length.</summary>
    public int SolverIndex(int particle) => (uint)particle < (uint)ParticleCount ? First + particle
        : throw new ArgumentOutOfRangeException(nameof(particle), particle, $"{SceneObject.Path} has {ParticleCount} particles");

    /// <summary>Its length when nothing pulls.</summary>
    public float RestLength
    {
        get
        {
            float sum = 0;
            for (int i = First; i < First + ParticleCount - 1; i++) sum += Solver!.LengthAt(i);
            return sum;
        }
    }

    /// <summary>
    /// Where the particles are shown in this frame: between two steps of the solver, and where pins hold them right there. Old from
    /// the end of a frame's updates on, when <see cref="Shown"/> is called.
    /// </summary>
    public ReadOnlySpan<Vector3> Places => shown.AsSpan(0, ParticleCount);

    /// <summary>Called once in each frame in which the rope may look different, with <see cref="Places"/> up to date.</summary>
    public event Action<RopeBody>? Shown;

    internal readonly List<RopePin> Pins = [];
    internal int First;
    internal float Spacing { get; private set; }
    internal float Cut { get; private set; } // how much was taken off at its start
    internal float Compliance, BendCompliance, Longest;
    internal Vector4 Min, Max;

    protected internal override void OnEnabled()
    {
        Solver = GetInParents<RopeSolver>(true);
        if (Solver == null) Log.Error($"{SceneObject.Path}: there is no RopeSolver above this rope");
        else Begin();
    }

    protected internal override void OnDisabled()
    {
        if (Solver != null) Solver.Remove(this);
        Solver = null;
    }

    /// <summary>Lays it down anew, as long as at first and where its object is now.</summary>
    public void ResetParticles()
    {
        if (Solver == null) return;
        Solver.Remove(this);
        Begin();
    }

    void Begin()
    {
        int count = Math.Max(2, particles);
        Span<Vector3> way = new Vector3[count];
        float total = 0;
        for (int i = 1; i < points.Count; i++) total += Vector3.Distance(points[i - 1], points[i]);
        int next = 1;
        float passed = 0;
        for (int i = 0; i < count; i++)
        {
            float wanted = total * i / (count - 1);
            while (next + 1 < points.Count && passed + Vector3.Distance(points[next - 1], points[next]) < wanted)
                passed += Vector3.Distance(points[next - 1], points[next++]);
            float part = points.Count > 1 ? Vector3.Distance(points[next - 1], points[next]) : 0;
            Vector3 at = points.Count > 0 ? points[0] : default;
            if (part > 0) at = Vector3.Lerp(points[next - 1], points[next], Math.Clamp((wanted - passed) / part, 0, 1));
            way[i] = Transform.TransformPoint(at);
        }
        float real = 0;
        for (int i = 1; i < count; i++) real += Vector3.Distance(way[i - 1], way[i]);
        fullLength = length > 0 ? length : real;
        Spacing = MathF.Max(fullLength / (count - 1), 1e-4f);
        Cut = 0;
        Solver!.Add(this, way, Spacing);
        Show(1);
        TellShown();
    }

    /// <summary>What follows from the fields, for the coming step. Every particle weighs 1.</summary>
    internal void Tune()
    {
        const float gravity = 9.81f, bending = 0.02f;
        Compliance = 2 * MathF.Max(Stretch, 0) * Spacing * Spacing / (fullLength * gravity);
        BendCompliance = bending * (1 / Math.Clamp(Stiffness, 0.001f, 1) - 1) * MathF.Pow(Spacing, 4) / (Radius * Radius);
    }

    internal void Measure(Vector4[] positions)
    {
        (Min, Max, Longest) = (positions[First], positions[First], 0);
        for (int i = First + 1; i < First + ParticleCount; i++)
        {
            (Min, Max) = (Vector4.Min(Min, positions[i]), Vector4.Max(Max, positions[i]));
            Longest = MathF.Max(Longest, (positions[i] - positions[i - 1]).LengthSquared());
        }
        Longest = MathF.Sqrt(Longest);
    }


    // ---- its length ----

    /// <summary>Takes it in or lets it out at one of its ends.</summary>
    internal void ChangeLength(float to, bool atEnd)
    {
        if (Solver == null) return;
        RopeSolver solver = Solver;
        float change = MathF.Max(0, to) - RestLength;
        if (!atEnd) Cut -= change;
        while (change < 0)
        {
            ref float own = ref solver.LengthAt(atEnd ? First + ParticleCount - 2 : First);
            if (own + change >= 0 || ParticleCount == 2)
            {
                own = MathF.Max(0, own + change);
                break;
            }
            change += own;
            if (atEnd)
            {
                solver.CopyParticle(First + ParticleCount - 1, First + ParticleCount - 2);
                solver.Extract(First + ParticleCount - 1, 1);
                solver.LengthAt(First + ParticleCount - 2) = 0;
            }
            else
            {
                solver.CopyParticle(First, First + 1);
                solver.Extract(First, 1);
            }
            ParticleCount--;
        }
        while (change > 0)
        {
            int part = atEnd ? First + ParticleCount - 2 : First;
            float own = solver.LengthAt(part), room = Spacing - own;
            if (change <= room)
            {
                solver.LengthAt(part) = own + change;
                break;
            }
            change -= MathF.Max(0, room);
            // The new particle begins at the end that is let out, and grows away from it.
            solver.LengthAt(part) = MathF.Max(own, Spacing);
            if (atEnd)
            {
                solver.Insert(part + 1, 1);
                solver.CopyParticle(part + 2, part + 1);
                solver.LengthAt(part + 1) = 0;
            }
            else
            {
                solver.Insert(First + 1, 1);
                solver.CopyParticle(First, First + 1);
                (solver.LengthAt(First), solver.LengthAt(First + 1)) = (0, solver.LengthAt(First));
            }
            ParticleCount++;
        }
        solver.Wake();
    }

    // ---- for the eye ----

    /// <summary>Shows the particles where they were written to in this frame. Without it the rope would be seen on its way there.</summary>
    public void ShowNow()
    {
        if (Solver == null) return;
        Solver.Forget(First, ParticleCount);
        Show(1);
        TellShown();
    }

    /// <param name="progress">0 for where it was a step ago, 1 for where it is.</param>
    internal void Show(float progress)
    {
        if (shown.Length < ParticleCount) shown = new Vector3[ParticleCount];
        for (int i = 0; i < ParticleCount; i++) shown[i] = Solver!.Between(First + i, progress);
    }

    /// <summary>Brings a held particle to its pin and its neighbours a part of the way, so that no gap is seen while that moves.</summary>
    internal void ShowAt(int particle, Vector3 place)
    {
        Vector3 off = place - shown[particle];
        if (off.LengthSquared() < 1e-10f) return;
        int reach = Math.Max(2, ParticleCount / 3);
        for (int i = Math.Max(0, particle - reach); i < Math.Min(ParticleCount, particle + reach); i++)
        {
            float near = 1 - Math.Abs(i - particle) / (float)reach;
            shown[i] += off * (near * near);
        }
    }

    /// <summary>Which way the particle's x axis looks.</summary>
    internal Vector3 SideAt(int particle) => Vector3.Transform(Vector3.UnitX, Solver!.Orientations[First + particle]);
    internal float LengthAt(int particle) => Solver!.LengthAt(First + particle);

    internal void TellShown() => Shown?.Invoke(this);
}
