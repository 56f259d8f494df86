using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>
/// Holds the <see cref="Body3D"/> of its object to another one, or to the world. It acts while both bodies are there and one of them is
/// dynamic. Bodies that are joined, be it by way of others, pass through each other unless their joints say otherwise.
/// </summary>
public abstract class Joint3D : PhysicsPart
{
    [Authored] Body3D? connected;
    [Authored] Vector3 anchor;
    [Authored] bool collide, projection = true;

    internal readonly List<Constraint> constraints = []; // while it acts
    bool measured; // how the two stand to each other at rest
    Matrix4x4 restPlace; // from the object's coordinates to the other one's
    Quaternion restTurn;
    bool rebuild; // something changed that the constraints were made of

    internal override PhysicsSpace Space => World.Current.Physics3D;
    internal override bool Follows => false;
    internal bool Acts => constraints.Count > 0;
    internal int Since { get; private set; } // the number of the step before which it began to act
    private protected bool over; // broken

    /// <summary>What holds it together at its anchor, while it acts and has another body.</summary>
    internal BallSocket Socket => (BallSocket)constraints[0];

    /// <summary>The bodies that it was last seen between.</summary>
    internal Body3D? Own { get; private set; }
    internal Body3D? Other { get; private set; }

    /// <summary>The other body; none for the world.</summary>
    public Body3D? Connected
    {
        get => connected;
        set
        {
            if (ReferenceEquals(connected, value)) return;
            connected = value;
            measured = false;
            if (RestsAsMade) Measure();
            Rebuild();
        }
    }

    /// <summary>The point at which it holds, in the object's own coordinates.</summary>
    public Vector3 Anchor { get => anchor; set => Change(ref anchor, value); }

    /// <summary>
    /// Whether the joined bodies collide. Colliders that overlap when this comes on go on passing through each other, so that nothing
    /// trembles or tears itself off.
    /// </summary>
    public bool Collide { get => collide; set => Change(ref collide, value); }

    /// <summary>Lets the joined bodies share a blow before anything moves. Else a hard one pulls the joint open for some steps.</summary>
    public bool Projection { get => projection; set => projection = value; }

    /// <summary>Whether the two rest as they stood when the joint was made, not as they stand when it begins to act.</summary>
    private protected abstract bool RestsAsMade { get; }

    protected internal override void OnCreated()
    {
        if (RestsAsMade) Measure();
    }

    protected internal override void OnStart()
    {
        if (Get<Body3D>() == null) Log.Error($"{SceneObject.Path}: a {GetType().Name} needs a Body3D on its object");
    }

    private protected override void Changed() => Rebuild();

    internal void Rebuild()
    {
        rebuild = true;
        if (Present) Note();
    }

    void Measure()
    {
        measured = true;
        (restPlace, restTurn) = (Transform.ToWorld, Transform.Rotation);
        if (connected == null) return;
        restPlace *= connected.Transform.ToLocal;
        restTurn = Quaternion.Conjugate(connected.Transform.Rotation) * restTurn;
    }

    // ---- between object and solver ----

    internal override void Refresh()
    {
        Body3D? own = Present ? Get<Body3D>() : null, other = Present && connected != null ? connected : null;
        if (!ReferenceEquals(own, Own) || !ReferenceEquals(other, Other))
        {
            Leave();
            if (!ReferenceEquals(Own, null)) Own.joints.Remove(this);
            if (!ReferenceEquals(Other, null)) Other.joints.Remove(this);
            (Own, Other) = (own, other);
            if (own != null) own.joints.Add(this);
            if (other != null) other.joints.Add(this);
        }
        bool acts = !over && own != null && own.Present && (other != null ? other.Present : ReferenceEquals(connected, null))
            && (own.Kind == BodyKind.Dynamic || other != null && other.Kind == BodyKind.Dynamic);
        if (!acts || rebuild) Leave();
        rebuild = false;
        if (!acts) measured &= RestsAsMade;
        else if (!Acts) Enter();
    }

    void Enter()
    {
        if (!measured) Measure();
        Own!.Rouse();
        if (Other != null) Other.Rouse();
        Physics3D physics = World.Current.Physics3D;
        RigidBody a = Other == null ? physics.Ground : Other.InSolver, b = Own.InSolver;
        Quaternion now = b.Orientation;
        b.Data.Orientation = a.Orientation * restTurn; // limits count from the pose that the body has while they are made
        Build(a, b);
        b.Data.Orientation = now;
        Since = physics.StepNumber;
        physics.Joined(this);
    }

    internal void Leave()
    {
        if (!Acts) return;
        World.Current.Physics3D.Parted(this);
        foreach (Constraint c in constraints) World.Current.Physics3D.Remove(c);
        constraints.Clear();
        Dismantle();
    }

    /// <summary>Makes its constraints between two bodies of which the second stands turned as at rest.</summary>
    private protected abstract void Build(RigidBody a, RigidBody b);
    private protected abstract void Dismantle();

    private protected T Add<T>(RigidBody a, RigidBody b) where T : Constraint, new()
    {
        T made = World.Current.Physics3D.Make<T>(a, b);
        constraints.Add(made);
        return made;
    }

    /// <summary>Holds the two together at the anchor.</summary>
    private protected BallSocket AddSocket(RigidBody a, RigidBody b)
    {
        BallSocket socket = Add<BallSocket>(a, b);
        socket.Initialize(b.Position);
        Vector3 place = Vector3.Transform(anchor, restPlace);
        socket.Anchor1 = Other == null ? place : Place(Other, a, place);
        socket.Anchor2 = Place(Own!, b, anchor);
        return socket;

        // Where the solver's body has a point of the object: it may stand elsewhere at this moment.
        static JVector Place(Body3D body, RigidBody s, Vector3 point)
        {
            Transform t = body.Transform;
            Vector3 own = Vector3.Transform(t.TransformPoint(point) - t.Position, Quaternion.Conjugate(t.Rotation)) - body.Center;
            return (Vector3)s.Position + Vector3.Transform(own, s.Orientation);
        }
    }
}
