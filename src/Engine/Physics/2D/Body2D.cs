using SolverBody = nkast.Aether.Physics2D.Dynamics.Body;
using SolverKind = nkast.Aether.Physics2D.Dynamics.BodyType;

namespace Engine;

/// <summary>
/// Moves its object, and with it all 2D colliders on the object and below it, up to the next body, over the plane of x and y.
/// Lengths are the world's units, angles degrees.
/// </summary>
public sealed class Body2D : PhysicsPart
{
    [Authored] BodyKind kind;
    [Authored] float mass = 1, gravityScale = 1, damping, angularDamping = 0.05f;
    [Authored] bool freezeRotation, bullet, canSleep = true;
    [Authored] Vector2 velocity;     // while the solver doesn't know the body
    [Authored] float angularVelocity;

    internal SolverBody? solid;
    internal readonly List<Collider2D> colliders = [];
    internal int place = -1;         // in the world's list
    internal int depth;              // below how many transforms, if there is another body above; else 0
    internal bool weigh;             // the shapes changed: the mass has to be spread over them anew
    internal bool active;            // was awake when the step began

    Pose2D pose;                     // as the solver last heard or told it
    int version;                     // of the transform then
    float thin;                      // half of the smallest shape's width, in metres
    Quaternion tilt;                 // what the object is turned by beside the solver's angle
    Pose2D goal, start;
    (bool Set, bool Angle) move;     // MoveTo was called for the coming step
    bool carried;                    // a kinematic body was moved by code: the step brings it there
    (Vector2 Velocity, float Turn)? kept; // speeds from before a move

    internal override PhysicsSpace Space => World.Current.Physics2D;
    static float UnitsPerMetre => World.Current.Physics2D.UnitsPerMetre;

    // ---- what it is like ----

    public BodyKind Kind { get => kind; set => Change(ref kind, value); }
    public float Mass { get => mass; set => Change(ref mass, value); }
    /// <summary>How strongly the world's gravity pulls it; below 0 it rises.</summary>
    public float GravityScale { get => gravityScale; set => Change(ref gravityScale, value); }
    /// <summary>The part of its speed that it loses in a second, for as long as it is small.</summary>
    public float Damping { get => damping; set => Change(ref damping, value); }
    public float AngularDamping { get => angularDamping; set => Change(ref angularDamping, value); }
    public bool FreezeRotation { get => freezeRotation; set => Change(ref freezeRotation, value); }
    /// <summary>Doesn't fly through other moving bodies either, however fast it is.</summary>
    public bool Bullet { get => bullet; set => Change(ref bullet, value); }
    /// <summary>Whether it may rest once it lies still. Sleeping bodies cost nothing, and whatever touches them wakes them.</summary>
    public bool CanSleep { get => canSleep; set => Change(ref canSleep, value); }

    // ---- motion ----

    /// <summary>Units a second; after <see cref="MoveTo(Vector2)"/> the speed of that move.</summary>
    public Vector2 Velocity
    {
        get => Solid is { } s ? s.LinearVelocity.ToNumerics() * UnitsPerMetre : velocity;
        set
        {
            velocity = value;
            kept = null;
            if (Solid is { } s) s.LinearVelocity = (value / UnitsPerMetre).ToSolver();
        }
    }

    /// <summary>Degrees a second, against the clock.</summary>
    public float AngularVelocity
    {
        get => Solid is { } s ? s.AngularVelocity * Angles.ToDegrees : angularVelocity;
        set
        {
            angularVelocity = value;
            kept = null;
            if (Solid is { } s) s.AngularVelocity = value * Angles.ToRadians;
        }
    }

    public bool Sleeping => Solid is { Awake: false };
    public void WakeUp()
    {
        if (Solid is { } s) s.Awake = true;
    }

    /// <summary>Goes straight to a place in the coming step, pushing what is in the way; gravity doesn't act meanwhile.</summary>
    public void MoveTo(Vector2 position)
    {
        if (Solid is null || kind == BodyKind.Fixed) return;
        goal = goal with { Position = position };
        move.Set = true;
        WakeUp();
    }

    public void MoveTo(Vector2 position, float angle)
    {
        MoveTo(position);
        goal = goal with { Angle = angle * Angles.ToRadians };
        move.Angle = move.Set;
    }

    /// <summary>Acts during the coming step. In units of mass × length / time².</summary>
    public void AddForce(Vector2 force)
    {
        if (Solid is { } s) s.ApplyForce((force / UnitsPerMetre).ToSolver(), s.WorldCenter);
    }

    public void AddForce(Vector2 force, Vector2 at) => Solid?.ApplyForce((force / UnitsPerMetre).ToSolver(), (at / UnitsPerMetre).ToSolver());

    /// <summary>Changes the speed at once, by impulse / mass.</summary>
    public void AddImpulse(Vector2 impulse) => Solid?.ApplyLinearImpulse((impulse / UnitsPerMetre).ToSolver());
    public void AddImpulse(Vector2 impulse, Vector2 at) =>
        Solid?.ApplyLinearImpulse((impulse / UnitsPerMetre).ToSolver(), (at / UnitsPerMetre).ToSolver());

    public void AddTorque(float torque) => Solid?.ApplyTorque(torque / (UnitsPerMetre * UnitsPerMetre));

    /// <summary>Up to date with all changes; none while the body is switched off.</summary>
    SolverBody? Solid
    {
        get
        {
            if (noted) Space.Sync();
            return solid;
        }
    }

    // ---- between object and solver ----

    private protected override void Changed()
    {
        if (Present) Note();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Physics2D.NoteColliders(this);
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (SceneObject.ActiveInHierarchy) Physics2D.NoteColliders(this); // they stand alone now
    }

    /// <summary>Takes it out of the solver for a moment: the next look at all changes puts it back.</summary>
    internal void Leave()
    {
        (velocity, angularVelocity) = (Velocity, AngularVelocity);
        World.Current.Physics2D.Remove(this);
        Note();
    }

    internal override void Refresh()
    {
        Physics2D physics = World.Current.Physics2D;
        if (!Present)
        {
            if (solid is not null) physics.Remove(this);
            (velocity, angularVelocity, kept, move, carried) = (default, 0, null, default, false);
            return;
        }
        physics.SetDepth(this, Physics2D.FindBody(Transform.Parent) == null ? 0 : Depth(Transform));
        if (solid is null)
        {
            Settle(Pose2D.Of(Transform));
            physics.Add(this, pose);
            Apply(physics);
            solid!.LinearVelocity = (velocity / UnitsPerMetre).ToSolver();
            solid.AngularVelocity = angularVelocity * Angles.ToRadians;
        }
        else
        {
            Apply(physics);
            if (Transform.Version == version) return;
            Pose2D now = Pose2D.Of(Transform);
            bool carry = kind == BodyKind.Kinematic && physics.CanCarry(carried ? start : pose, now);
            if (carry && !carried) start = pose;
            carried = carry;
            physics.Put(solid, now);
            Settle(now);
        }

        void Settle(Pose2D now)
        {
            (pose, version) = (now, Transform.Version);
            tilt = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -now.Angle) * Transform.Rotation;
        }

        static int Depth(Transform t) => t.Parent == null ? 0 : Depth(t.Parent) + 1;
    }

    void Apply(Physics2D physics)
    {
        SolverBody s = solid!;
        SolverKind wanted = kind switch { BodyKind.Dynamic => SolverKind.Dynamic, BodyKind.Kinematic => SolverKind.Kinematic, _ => SolverKind.Static };
        if (s.BodyType != wanted)
        {
            s.BodyType = wanted;
            if (kind != BodyKind.Dynamic) s.ResetDynamics();
            kept = null;
            physics.Weigh(this);
        }
        if (s.FixedRotation != freezeRotation)
        {
            s.FixedRotation = freezeRotation;
            physics.Weigh(this);
        }
        if (s.Mass != mass) physics.Weigh(this);
        s.IsBullet = bullet;
        s.SleepingAllowed = canSleep;
        s.LinearDamping = damping;
        s.AngularDamping = angularDamping;
    }

    /// <summary>Spreads the mass evenly over the solid shapes.</summary>
    internal void Weigh()
    {
        weigh = false;
        if (solid is not { } s) return;
        thin = float.MaxValue;
        foreach (Collider2D c in colliders) thin = MathF.Min(thin, c.Thin);
        if (kind != BodyKind.Dynamic) return;
        s.ResetMassData(); // as if a square metre weighed one
        float natural = s.Mass, inertia = s.Inertia;
        s.Mass = mass;
        if (inertia > 0) s.Inertia = inertia * mass / natural;
    }

    /// <summary>Speeds for the coming step. True if the body moves so far that it could pass through something thin.</summary>
    internal bool Prepare(Physics2D physics, float seconds)
    {
        SolverBody s = solid!;
        if (carried)
        {
            goal = pose;
            physics.Put(s, start);
            move = (true, true);
        }
        if (move.Set)
        {
            kept ??= (s.LinearVelocity.ToNumerics(), s.AngularVelocity);
            Vector2 way = goal.Position / physics.UnitsPerMetre - s.Position.ToNumerics();
            float lost = 1 - damping * seconds; // the solver takes that from the speed
            s.LinearVelocity = (way / seconds / (lost > 0 ? lost : 1)).ToSolver();
            s.AngularVelocity = move.Angle ? MathF.IEEERemainder(goal.Angle - s.Rotation, MathF.Tau) / seconds : 0;
        }
        else if (kept is var (speed, turn))
        {
            kept = null;
            (s.LinearVelocity, s.AngularVelocity) = (speed.ToSolver(), turn);
        }
        s.IgnoreGravity = move.Set || gravityScale != 1;
        active = s.Awake;
        if (!active) return false;
        if (kind == BodyKind.Dynamic && !move.Set && gravityScale != 1) s.LinearVelocity += (physics.SolverGravity * (gravityScale * seconds)).ToSolver();
        move = default;

        Vector2 v = s.LinearVelocity.ToNumerics();
        float length = v.Length() * seconds;
        if (length > physics.SolverMaxMove && !carried)
        {
            s.LinearVelocity = (v * (physics.SolverMaxMove / length)).ToSolver();
            length = physics.SolverMaxMove;
        }
        return length > thin;
    }

    /// <summary>Moves the object to where the solver brought the body.</summary>
    internal void Follow(float unitsPerMetre)
    {
        if (carried)
        {
            carried = false; // the object is there already
            return;
        }
        SolverBody s = solid!;
        Transform t = Transform;
        Pose2D now = new(s.Position.ToNumerics() * unitsPerMetre, s.Rotation);
        bool dragged = t.Version != version; // by a body above
        if (now == pose && !dragged) return;
        t.Position = new(now.Position, t.Position.Z);
        if (now.Angle != pose.Angle || dragged) t.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, now.Angle) * tilt;
        (pose, version) = (now, t.Version);
    }
}
