using nkast.Aether.Physics2D.Dynamics;
using Solver = nkast.Aether.Physics2D.Dynamics.World;
using SolverBody = nkast.Aether.Physics2D.Dynamics.Body;
using SolverSettings = nkast.Aether.Physics2D.Settings;

namespace Engine;

/// <summary>
/// The flat world of physics: bodies and colliders over the plane of x and y, whatever their z. The solver behind it measures in metres
/// and knows nothing of scene objects; it is only spoken to between <see cref="PhysicsSpace.Sync"/> and the end of a step.
/// </summary>
public sealed partial class Physics2D : PhysicsSpace
{
    readonly Solver solver = new(default(nkast.Aether.Physics2D.Common.Vector2));
    readonly List<Body2D> bodies = [];
    readonly List<Body2D> nested = []; // those below other bodies, the upper ones first
    readonly List<Body2D> toWeigh = [];
    static readonly List<Collider2D> found = [];
    PhysicsSettings2D settings = new();
    bool placed; // something stands elsewhere than after the last step

    internal Physics2D()
    {
        ListenToPairs();
        Apply();
    }

    // ---- settings ----

    public PhysicsSettings2D Settings
    {
        get => settings;
        set
        {
            if (!(value.UnitsPerMetre > 0)) throw new ArgumentOutOfRangeException(nameof(value), value.UnitsPerMetre, "a metre has to be longer than 0 units");
            Sync();
            bool rescaled = value.UnitsPerMetre != settings.UnitsPerMetre;
            if (rescaled || !value.Layers.Equals(settings.Layers))
                foreach (SolverBody s in solver.BodyList)
                    foreach (Fixture f in s.FixtureList) ((Collider2D)f.Tag).Reshape();
            if (rescaled)
                foreach (Body2D b in bodies.ToArray()) b.Leave();
            settings = value;
            Apply();
        }
    }

    public Vector2 Gravity { get => settings.Gravity; set => Settings = settings with { Gravity = value }; }
    public override LayerPairs Layers { get => settings.Layers; set => Settings = settings with { Layers = value }; }

    internal float UnitsPerMetre { get; private set; }
    internal Vector2 SolverGravity { get; private set; }
    internal float SolverMaxMove { get; private set; }

    void Apply()
    {
        UnitsPerMetre = settings.UnitsPerMetre;
        SolverGravity = settings.Gravity / UnitsPerMetre;
        SolverMaxMove = MathF.Min(settings.MaxMove / UnitsPerMetre, SolverSettings.MaxTranslation);
        if (solver.Gravity.ToNumerics() == SolverGravity) return;
        solver.Gravity = SolverGravity.ToSolver();
        foreach (Body2D b in bodies) b.WakeUp();
    }

    // ---- the step ----

    internal override void Step()
    {
        Sync();
        float seconds = Clock.FixedStep;
        bool fast = false;
        foreach (Body2D b in bodies) fast |= b.Prepare(this, seconds);
        if (placed) solver.ContactManager.BroadPhase.UpdatePairs(solver.ContactManager.OnBroadphaseCollision);
        placed = false;

        // The search for hits between two steps is dear, and only what moves further than it is thick needs it.
        SolverSettings.ContinuousPhysics = fast;
        solver.Step(seconds);
        BounceBack();

        foreach (Body2D b in bodies)
            if (b.depth == 0 && (b.active || b.solid!.Awake)) b.Follow(UnitsPerMetre);
        foreach (Body2D b in nested)
            if (b.Kind == BodyKind.Dynamic) b.Follow(UnitsPerMetre);
            else b.Note(); // goes where the upper one took it
        SpreadMoves(this);

        WatchPairs();
        Touches.Tell();
    }

    // ---- bodies and shapes in the solver ----

    internal void Add(Body2D b, Pose2D pose)
    {
        b.solid = NewBody(pose);
        b.place = bodies.Count;
        bodies.Add(b);
    }

    internal void Remove(Body2D b)
    {
        foreach (Collider2D c in b.colliders.ToArray())
        {
            c.Leave();
            if (c.Present) c.Note();
        }
        solver.Remove(b.solid);
        b.solid = null;
        SetDepth(b, 0);
        bodies[^1].place = b.place;
        bodies[b.place] = bodies[^1];
        bodies.RemoveAt(bodies.Count - 1);
    }

    internal SolverBody NewBody(Pose2D pose) => solver.CreateBody((pose.Position / UnitsPerMetre).ToSolver(), pose.Angle);
    internal void RemoveBody(SolverBody s) => solver.Remove(s);

    /// <summary>Puts a body elsewhere at once and wakes what it touched.</summary>
    internal void Put(SolverBody s, Pose2D pose)
    {
        var p = (pose.Position / UnitsPerMetre).ToSolver();
        s.SetTransformIgnoreContacts(ref p, pose.Angle);
        s.Awake = true;
        for (var edge = s.ContactList; edge is not null; edge = edge.Next) edge.Other.Awake = true;
        placed = true;
    }

    /// <summary>Whether a step can bring a kinematic body so far; else it jumps.</summary>
    internal bool CanCarry(Pose2D from, Pose2D to) =>
        Vector2.Distance(from.Position, to.Position) / UnitsPerMetre <= SolverMaxMove
        && MathF.Abs(MathF.IEEERemainder(to.Angle - from.Angle, MathF.Tau)) < 1.5f;

    private protected override void Synced()
    {
        placed = true;
        foreach (Body2D b in toWeigh) b.Weigh();
        toWeigh.Clear();
        nested.Sort(static (a, b) => a.depth.CompareTo(b.depth));
    }

    internal void Weigh(Body2D b)
    {
        if (!b.weigh) toWeigh.Add(b);
        b.weigh = true;
    }

    /// <param name="depth">How many objects are above it, if one of them has a body; else 0.</param>
    internal void SetDepth(Body2D b, int depth)
    {
        if (b.depth == 0 && depth > 0) nested.Add(b);
        else if (b.depth > 0 && depth == 0) nested.Remove(b);
        b.depth = depth;
    }

    /// <summary>The body that moves an object: the nearest one on it or above.</summary>
    internal static Body2D? FindBody(Transform? t)
    {
        for (; t != null; t = t.Parent)
            foreach (Component c in t.SceneObject.Components)
                if (c is Body2D { Present: true } b) return b;
        return null;
    }

    /// <summary>A body came or went: the colliders below belong to another one now.</summary>
    internal static void NoteColliders(Body2D b)
    {
        found.Clear();
        b.SceneObject.GetAllInChildren(found);
        foreach (Collider2D c in found)
            if (c.Present) c.Note();
        found.Clear();
    }
}
