using nkast.Aether.Physics2D.Dynamics;
using Solver = nkast.Aether.Physics2D.Dynamics.World;
using SolverBody = nkast.Aether.Physics2D.Dynamics.Body;
using SolverSettings = nkast.Aether.Physics2D.Settings;

namespace Engine;

/// <summary>
/// The flat world of physics: bodies and colliders over the plane of x and y, whatever their z. Its solver measures in metres.
/// </summary>
public sealed partial class Physics2D : PhysicsSpace
{
    readonly TwoTrees boxes = new();
    readonly Solver solver;
    PhysicsSettings2D settings;
    bool placed; // something new, or something that stands elsewhere than after the last step

    internal Physics2D(PhysicsDefaults defaults)
    {
        settings = new() { Gravity = defaults.gravity2D, Layers = defaults.Layers };
        solver = new(boxes) { Gravity = default };
        ListenToPairs();
        Apply();
    }

    // ---- settings ----

    public PhysicsSettings2D Settings
    {
        get => settings;
        set
        {
            if (!(value.UnitsPerMetre > 0))
                throw new ArgumentOutOfRangeException(nameof(value), value.UnitsPerMetre, "a metre has to be longer than 0 units");
            Sync();
            bool rescaled = value.UnitsPerMetre != settings.UnitsPerMetre;
            if (rescaled || !value.Layers.Equals(settings.Layers))
                foreach (SolverBody s in solver.BodyList)
                    foreach (Fixture f in s.FixtureList) ((Collider2D)f.Tag).Reshape();
            if (rescaled)
                foreach (Body b in bodies.ToArray())
                {
                    b.Leave();
                    b.Note();
                }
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
        foreach (Body b in bodies) b.WakeUp();
    }

    // ---- the solver ----

    private protected override void Solve(float seconds, bool fast)
    {
        if (placed) solver.ContactManager.BroadPhase.UpdatePairs(solver.ContactManager.OnBroadphaseCollision);
        placed = false;
        // The search for hits between two steps is dear, and only what moves further than it is thick needs it.
        SolverSettings.ContinuousPhysics = fast;
        solver.Step(seconds);
        BounceBack();
    }

    private protected override void Solved() => WatchPairs();

    internal SolverBody NewBody(Pose2D pose)
    {
        placed = true;
        return solver.CreateBody((pose.Position / UnitsPerMetre).ToSolver(), pose.Angle);
    }

    internal void RemoveBody(SolverBody s) => solver.Remove(s);

    /// <summary>Puts a body elsewhere at once and wakes what it touched.</summary>
    internal void Put(SolverBody s, Pose2D pose)
    {
        nkast.Aether.Physics2D.Common.Vector2 p = (pose.Position / UnitsPerMetre).ToSolver();
        s.SetTransformIgnoreContacts(ref p, pose.Angle);
        s.Awake = true;
        for (nkast.Aether.Physics2D.Dynamics.Contacts.ContactEdge edge = s.ContactList; edge is not null; edge = edge.Next)
            edge.Other.Awake = true;
        placed = true;
    }

    /// <param name="standing">It has no body, and moves only when its object is put elsewhere.</param>
    internal void Add(SolverBody s, Fixture f, bool standing)
    {
        boxes.AddStanding = standing;
        s.Add(f);
        placed = true;
    }

    /// <summary>Whether a step can bring a kinematic body so far; else it jumps.</summary>
    internal bool CanCarry(Pose2D from, Pose2D to) =>
        Vector2.Distance(from.Position, to.Position) / UnitsPerMetre <= SolverMaxMove
        && MathF.Abs(MathF.IEEERemainder(to.Angle - from.Angle, MathF.Tau)) < 1.5f;
}
