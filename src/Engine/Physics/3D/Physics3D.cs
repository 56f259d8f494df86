using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>All that a game may want to have its own way. It never changes itself: keep the old one and put it back at the end.</summary>
public sealed record PhysicsSettings3D
{
    /// <summary>In units / second².</summary>
    public Vector3 Gravity { get; init; } = new(0, -9.81f, 0);
    public LayerPairs Layers { get; init; }
}

/// <summary>
/// The spatial world of physics. Its solver asks two filters about every pair of shapes whose boxes overlap; there it is decided who meets,
/// and noted who touches. What the solver would never bring together, triggers and pairs that code moves, is tested there too.
/// </summary>
public sealed partial class Physics3D : PhysicsSpace, IBroadPhaseFilter, INarrowPhaseFilter
{
    const int Substeps = 4; // with fewer, figures of many joints slide about

    readonly Jitter2.World solver;
    readonly MeshEdges edges = new();
    PhysicsSettings3D settings;

    internal Physics3D(PhysicsDefaults defaults)
    {
        settings = new() { Gravity = defaults.gravity3D, Layers = defaults.Layers };
        solver = new()
        {
            SubstepCount = Substeps,
            SolverIterations = (solver: 4, relaxation: 2),
            SolveMode = Jitter2.SolveMode.Deterministic,
            BroadPhaseFilter = this,
            NarrowPhaseFilter = this,
        };
        solver.PostSubStep += FeelJoints;
    }

    internal void Dispose() => solver.Dispose();

    public PhysicsSettings3D Settings
    {
        get => settings;
        set
        {
            Sync();
            bool refiltered = !value.Layers.Equals(settings.Layers), pulled = value.Gravity != settings.Gravity;
            settings = value;
            if (refiltered) // the solver keeps old contacts whatever the filters say
                foreach (RigidBody s in solver.RigidBodies)
                    foreach (RigidBodyShape shape in s.Shapes) OwnerOf(shape).Reshape();
            if (pulled)
                foreach (Body b in bodies) b.WakeUp();
        }
    }

    public Vector3 Gravity { get => settings.Gravity; set => Settings = settings with { Gravity = value }; }
    public override LayerPairs Layers { get => settings.Layers; set => Settings = settings with { Layers = value }; }

    /// <summary>Seconds. The solver divides a step into several and applies forces in each.</summary>
    internal static float Substep => Clock.FixedStep / Substeps;

    private protected override void Solve(float seconds, bool fast)
    {
        foreach (DrivenJoint3D j in driven) j.Aim();
        ShareBlows();
        solver.Step(seconds, multiThread: false);
    }

    internal RigidBody NewBody(Pose3D pose)
    {
        RigidBody s = solver.CreateRigidBody();
        s.Data.Orientation = pose.Rotation;
        s.Position = pose.Position;
        return s;
    }

    internal void RemoveBody(RigidBody s) => solver.Remove(s);

    /// <summary>Whether a step can bring a kinematic body so far without flinging things about; else it jumps.</summary>
    internal static bool CanCarry(Pose3D from, Pose3D to) => Vector3.DistanceSquared(from.Position, to.Position) <= 2 * 2;

    // ---- who meets whom; called by the solver while it works ----

    internal static Collider3D OwnerOf(IDynamicTreeProxy shape) => ((IPiece)shape).Owner;

    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB)
    {
        Collider3D a = OwnerOf(proxyA), b = OwnerOf(proxyB);
        if (a.Moves == BodyKind.Fixed && b.Moves == BodyKind.Fixed || !Meet(a, b)) return false;
        (RigidBodyShape p, RigidBodyShape q) = ((RigidBodyShape)proxyA, (RigidBodyShape)proxyB);
        LetOverlapping(a, b, p, q);
        if (ArePassing(a, b)) return false;
        if (IsSolved(a, b)) return true;
        if (a.Trigger || b.Trigger)
        {
            if (Overlap(p, q)) Note(p, q, default, default);
        }
        else if (NarrowPhase.MprEpa(p, q, p.RigidBody.Orientation, q.RigidBody.Orientation, p.RigidBody.Position, q.RigidBody.Position,
            out JVector point, out _, out JVector normal, out _)) Note(p, q, point, normal);
        return false;
    }

    bool INarrowPhaseFilter.Filter(RigidBodyShape a, RigidBodyShape b,
        ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration)
    {
        if (!edges.Filter(a, b, ref pointA, ref pointB, ref normal, ref penetration)) return false;
        Note(a, b, pointA, normal);
        // The solver knows materials of bodies only. If this is a new contact, it asks them right after this.
        Collider3D x = OwnerOf(a), y = OwnerOf(b);
        a.RigidBody.Friction = b.RigidBody.Friction = MathF.Sqrt(MathF.Max(x.Friction * y.Friction, 0));
        a.RigidBody.Restitution = b.RigidBody.Restitution = Math.Clamp(MathF.Max(x.Bounce, y.Bounce), 0, 1);
        return true;
    }

    /// <param name="normal">From the first to the second.</param>
    void Note(RigidBodyShape a, RigidBodyShape b, Vector3 point, Vector3 normal) =>
        Touches.Meet(new(OwnerOf(a), OwnerOf(b), point, -normal, b.RigidBody.Velocity - a.RigidBody.Velocity), a, b);

    /// <summary>The solver passes over pairs of which both sleep, and over a touch that is lost for a moment.</summary>
    internal override bool Lasts(Collider a, Collider b, object? pieceA, object? pieceB)
    {
        (RigidBodyShape p, RigidBodyShape q) = ((RigidBodyShape)pieceA!, (RigidBodyShape)pieceB!);
        if (p.RigidBody is null || q.RigidBody is null || !Meet(a, b) || ArePassing(a, b)) return false;
        return IsSolved(a, b) ? HasArbiter(p, q) : Overlap(p, q);
    }

    /// <summary>Whether the solver keeps the two apart.</summary>
    bool HasArbiter(RigidBodyShape a, RigidBodyShape b) =>
        solver.GetArbiter(Math.Min(a.ShapeId, b.ShapeId), Math.Max(a.ShapeId, b.ShapeId), out _);

    static bool IsSolved(Collider a, Collider b) =>
        !a.Trigger && !b.Trigger && (a.Moves == BodyKind.Dynamic || b.Moves == BodyKind.Dynamic);

    static bool Overlap(RigidBodyShape a, RigidBodyShape b) => NarrowPhase.Overlap(
        a, b, a.RigidBody.Orientation, b.RigidBody.Orientation, a.RigidBody.Position, b.RigidBody.Position);
}
