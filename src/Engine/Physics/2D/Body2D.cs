using SolverBody = nkast.Aether.Physics2D.Dynamics.Body;
using SolverKind = nkast.Aether.Physics2D.Dynamics.BodyType;

namespace Engine;

/// <summary>Moves its object and the 2D colliders on and below it over the plane of x and y.</summary>
public sealed class Body2D : Body
{
    [Authored] bool freezeRotation;
    [Authored] Vector2 velocity; // while the solver doesn't know the body
    [Authored] float angularVelocity;

    SolverBody? solid;
    Pose2D pose; // as the solver last heard or told it
    Quaternion tilt; // what the object is turned by beside the solver's angle
    float thin; // half of the narrowest shape's width, in metres
    Pose2D goal, start;
    (bool Set, bool Angle) move; // MoveTo was called for the coming step
    (Vector2 Velocity, float Turn)? kept; // the solver's speeds from before a move

    internal override PhysicsSpace Space => World.Current.Physics2D;
    internal override bool Awake => solid!.Awake;
    internal SolverBody InSolver => solid!;
    static float UnitsPerMetre => World.Current.Physics2D.UnitsPerMetre;

    public bool FreezeRotation { get => freezeRotation; set => Change(ref freezeRotation, value); }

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

    public override void WakeUp()
    {
        if (Solid is { } s) s.Awake = true;
    }

    public override void Sleep()
    {
        Velocity = default;
        AngularVelocity = 0;
        if (Solid is { } s) s.Awake = false;
    }

    /// <summary>Goes straight to a place in the coming step, pushing what is in the way. Gravity doesn't act meanwhile.</summary>
    public void MoveTo(Vector2 position)
    {
        if (Solid is not { } s || Kind == BodyKind.Fixed) return;
        goal = goal with { Position = position };
        move.Set = s.Awake = true;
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

    public void AddForce(Vector2 force, Vector2 at) =>
        Solid?.ApplyForce((force / UnitsPerMetre).ToSolver(), (at / UnitsPerMetre).ToSolver());

    public void AddTorque(float torque) => Solid?.ApplyTorque(torque / (UnitsPerMetre * UnitsPerMetre));

    /// <summary>Changes the speed at once, by impulse / mass.</summary>
    public void AddImpulse(Vector2 impulse) => Solid?.ApplyLinearImpulse((impulse / UnitsPerMetre).ToSolver());
    public void AddImpulse(Vector2 impulse, Vector2 at) =>
        Solid?.ApplyLinearImpulse((impulse / UnitsPerMetre).ToSolver(), (at / UnitsPerMetre).ToSolver());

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

    private protected override void Enter(bool isNew)
    {
        Physics2D physics = World.Current.Physics2D;
        if (isNew)
        {
            Settle(Pose2D.Of(Transform));
            solid = physics.NewBody(pose);
            Apply(solid);
            solid.LinearVelocity = (velocity / UnitsPerMetre).ToSolver();
            solid.AngularVelocity = angularVelocity * Angles.ToRadians;
            return;
        }
        if (retuned) Apply(solid!);
        if (Transform.Version == version) return;
        Pose2D now = Pose2D.Of(Transform);
        bool carry = Kind == BodyKind.Kinematic && physics.CanCarry(carried ? start : pose, now);
        if (carry && !carried) start = pose;
        carried = carry;
        physics.Put(solid!, now);
        Settle(now);

        void Settle(Pose2D now)
        {
            (pose, version) = (now, Transform.Version);
            tilt = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -now.Angle) * Transform.Rotation;
        }
    }

    private protected override void Exit()
    {
        SolverBody s = solid!;
        (velocity, angularVelocity) = (s.LinearVelocity.ToNumerics() * UnitsPerMetre, s.AngularVelocity * Angles.ToDegrees);
        World.Current.Physics2D.RemoveBody(s);
        solid = null;
    }

    private protected override void Forget() => (velocity, angularVelocity, kept, move, carried) = (default, 0, null, default, false);

    void Apply(SolverBody s)
    {
        SolverKind wanted = Kind switch
        {
            BodyKind.Dynamic => SolverKind.Dynamic,
            BodyKind.Kinematic => SolverKind.Kinematic,
            _ => SolverKind.Static,
        };
        bool changed = s.BodyType != wanted;
        if (changed)
        {
            s.BodyType = wanted;
            if (Kind != BodyKind.Dynamic) s.ResetDynamics();
            (kept, move, carried) = (null, default, false);
        }
        if (changed || s.FixedRotation != freezeRotation || s.Mass != Mass) Space.Weigh(this);
        s.FixedRotation = freezeRotation;
        s.IsBullet = Bullet;
        s.SleepingAllowed = CanSleep;
        s.LinearDamping = Damping;
        s.AngularDamping = AngularDamping;
        s.Awake = true;
    }

    internal override void Weigh()
    {
        thin = float.MaxValue;
        foreach (Collider c in colliders) thin = MathF.Min(thin, ((Collider2D)c).Thin);
        if (Kind != BodyKind.Dynamic) return;
        SolverBody s = solid!;
        s.ResetMassData(); // as if a square metre weighed one
        float natural = s.Mass, inertia = s.Inertia;
        s.Mass = Mass;
        if (inertia > 0) s.Inertia = inertia * Mass / natural;
        else if (!freezeRotation && colliders.Find(c => c is ChainCollider2D && !c.Trigger) is ChainCollider2D ring)
        {
            Vector3 reach = World.Current.Physics2D.BoxAround(ring).Extents / UnitsPerMetre;
            s.Inertia = Mass * reach.LengthSquared() / 2; // the solver thinks that lines weigh nothing
        }
    }

    internal override bool Prepare(float seconds)
    {
        Physics2D physics = World.Current.Physics2D;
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
            float lost = 1 - Damping * seconds; // the solver takes that from the speed
            s.LinearVelocity = (way / seconds / (lost > 0 ? lost : 1)).ToSolver();
            s.AngularVelocity = move.Angle ? MathF.IEEERemainder(goal.Angle - s.Rotation, MathF.Tau) / seconds : 0;
        }
        else if (kept is var (speed, turn))
        {
            kept = null;
            (s.LinearVelocity, s.AngularVelocity) = (speed.ToSolver(), turn);
        }
        s.IgnoreGravity = move.Set || GravityScale != 1;
        active = s.Awake;
        if (!active) return false;
        if (!move.Set && Kind == BodyKind.Dynamic && GravityScale != 1)
            s.LinearVelocity += (physics.SolverGravity * (GravityScale * seconds)).ToSolver();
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

    internal override void Follow()
    {
        if (carried)
        {
            carried = false; // the object is there already
            return;
        }
        SolverBody s = solid!;
        Transform t = Transform;
        Pose2D now = new(s.Position.ToNumerics() * UnitsPerMetre, s.Rotation);
        bool dragged = t.Version != version; // by a body above
        if (now == pose && !dragged) return;
        t.Position = new(now.Position, t.Position.Z);
        if (now.Angle != pose.Angle || dragged) t.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, now.Angle) * tilt;
        (pose, version) = (now, t.Version);
    }
}
