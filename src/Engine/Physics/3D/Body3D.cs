using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Engine;

[Flags]
public enum Axes { None = 0, X = 1, Y = 2, Z = 4, All = 7 }

/// <summary>Moves its object and the 3D colliders on and below it through space.</summary>
public sealed class Body3D : Body
{
    [Authored] Axes freezePosition, freezeRotation;
    [Authored] Vector3 velocity, angularVelocity; // while the solver doesn't know the body

    RigidBody? solid;
    bool halt; // it is to sleep from the coming step on
    Vector3 center; // of mass, in the body's coordinates; the solver takes it for the body's place
    Pose3D pose; // as the solver last heard or told it
    Pose3D goal, start;
    (bool Set, bool Turn) move; // MoveTo was called for the coming step
    (JVector Velocity, JVector Turn)? kept; // speeds from before a move
    (Vector3? Velocity, Vector3? Turn) asked; // speeds that code gave while other changes wait for the solver

    internal override PhysicsSpace Space => World.Current.Physics3D;
    internal override bool Awake => solid!.IsActive;
    internal RigidBody InSolver => solid!;
    internal Vector3 Center => center;
    internal readonly List<Joint3D> joints = []; // that hold it, or wait for it
    internal Figure? figure; // that it belongs to by its joints
    bool loose; // dynamic, so that its object may be anywhere
    internal int unit; // the same for those in the figure that pass through each other
    internal int gathered; // when the figure was looked for
    internal (Joint3D Joint, Body3D From)? reached; // how it was found; null for the first one
    internal int index; // in the figure, while a blow is shared

    /// <summary>Axes of the world along which it doesn't move.</summary>
    public Axes FreezePosition { get => freezePosition; set => Change(ref freezePosition, value); }
    /// <summary>Axes of the world about which it doesn't turn.</summary>
    public Axes FreezeRotation { get => freezeRotation; set => Change(ref freezeRotation, value); }

    /// <summary>Units a second; after <see cref="MoveTo(Vector3)"/> the speed of that move.</summary>
    public Vector3 Velocity
    {
        get => asked.Velocity ?? (Solid is { } s ? s.Velocity : velocity);
        set
        {
            (kept, halt) = (null, false);
            if (solid is null) SetSpeeds(value, angularVelocity);
            else if (noted) asked.Velocity = value;
            else if (solid.MotionType != MotionType.Static) solid.Velocity = value;
        }
    }

    /// <summary>The axis that it turns about, as long as the degrees of a second.</summary>
    public Vector3 AngularVelocity
    {
        get => asked.Turn ?? (Solid is { } s ? (Vector3)s.AngularVelocity * Angles.ToDegrees : angularVelocity);
        set
        {
            (kept, halt) = (null, false);
            if (solid is null) SetSpeeds(velocity, value);
            else if (noted) asked.Turn = value;
            else if (solid.MotionType != MotionType.Static) solid.AngularVelocity = value * Angles.ToRadians;
        }
    }

    void SetSpeeds(Vector3 way, Vector3 turn)
    {
        (velocity, angularVelocity) = (way, turn);
        if (Present && (way != default || turn != default)) Note();
    }

    public override void WakeUp()
    {
        halt = false;
        Solid?.SetActivationState(true);
    }

    public override void Sleep()
    {
        Velocity = AngularVelocity = default;
        halt = true;
    }

    /// <summary>Goes straight to a place in the coming step, pushing what is in the way. Gravity doesn't act meanwhile.</summary>
    public void MoveTo(Vector3 position)
    {
        if (!Present || Kind == BodyKind.Fixed) return;
        Space.Sync();
        Rouse();
        goal = goal with { Position = position };
        move.Set = true;
        WakeUp();
    }

    public void MoveTo(Vector3 position, Quaternion rotation)
    {
        MoveTo(position);
        goal = goal with { Rotation = rotation };
        move.Turn = move.Set;
    }

    /// <summary>Acts during the coming step. In units of mass × length / time².</summary>
    public void AddForce(Vector3 force)
    {
        if (!Pushed()) return;
        ref RigidBodyData data = ref solid!.Data;
        data.DeltaVelocity += JVector.Multiply(force, data.InverseMassVector) * Physics3D.Substep;
    }

    public void AddForce(Vector3 force, Vector3 at)
    {
        AddForce(force);
        AddTorque(Vector3.Cross(at - CenterOfMass, force));
    }

    public void AddTorque(Vector3 torque)
    {
        if (!Pushed()) return;
        ref RigidBodyData data = ref solid!.Data;
        data.DeltaAngularVelocity += JVector.Transform(torque, data.InverseInertiaWorld) * Physics3D.Substep;
    }

    /// <summary>Changes the speed at once, by impulse / mass.</summary>
    public void AddImpulse(Vector3 impulse) => Solid?.ApplyImpulse(impulse);
    public void AddImpulse(Vector3 impulse, Vector3 at) => Solid?.ApplyImpulse(impulse, at);

    /// <summary>Pushes away from a point during the coming step: with all its force there, with none from the radius on.</summary>
    public void AddExplosion(float force, Vector3 from, float radius)
    {
        if (Solid is not { } s) return;
        Vector3 near = Physics3D.BoundsOf(s).ClosestPoint(from), way = CenterOfMass - from;
        float left = 1 - Vector3.Distance(near, from) / radius;
        if (left <= 0) return;
        Vector3 push = (way == default ? Vector3.UnitY : Vector3.Normalize(way)) * (force * left);
        AddForce(push, near == from ? CenterOfMass : near);
    }

    public Vector3 CenterOfMass => Solid is { } s ? s.Position : Transform.Position;

    bool Pushed()
    {
        if (Solid is null || Kind != BodyKind.Dynamic) return false;
        WakeUp();
        return true;
    }

    /// <summary>Up to date with all changes; none while the body is switched off.</summary>
    RigidBody? Solid
    {
        get
        {
            if (noted) Space.Sync();
            return solid;
        }
    }

    // ---- between object and solver ----

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        loose = Kind == BodyKind.Dynamic;
        foreach (Component c in SceneObject.Components)
            if (c is Joint3D { Present: true }) ((Joint3D)c).Note();
        NoteJoints();
    }

    private protected override void Changed()
    {
        if (loose && Kind != BodyKind.Dynamic)
        {
            asked = default;
            SendHome();
        }
        loose = Kind == BodyKind.Dynamic;
        base.Changed();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (loose && SceneObject.ActiveInHierarchy) SendHome();
    }

    /// <summary>
    /// The bone of a figure that went limp comes back to its place below its parent, because clips only turn it from there.
    /// </summary>
    void SendHome()
    {
        foreach (Component c in SceneObject.Components)
            if (c is DrivenJoint3D joint) joint.PutBack();
    }

    void NoteJoints()
    {
        foreach (Joint3D j in joints) j.Note();
    }

    private protected override void Enter(bool isNew)
    {
        Physics3D physics = World.Current.Physics3D;
        if (isNew)
        {
            (pose, version, center) = (Pose3D.Of(Transform), Transform.Version, default);
            solid = physics.NewBody(pose);
            solid.Tag = this;
            Apply(solid);
            if (Kind == BodyKind.Fixed) return;
            solid.Velocity = velocity;
            solid.AngularVelocity = angularVelocity * Angles.ToRadians;
            return;
        }
        if (retuned) Apply(solid!);
        if (Kind != BodyKind.Fixed)
        {
            if (asked.Velocity is { } way) solid!.Velocity = way;
            if (asked.Turn is { } turn) solid!.AngularVelocity = turn * Angles.ToRadians;
        }
        asked = default;
        if (Transform.Version == version) return;
        Pose3D now = Pose3D.Of(Transform);
        bool carry = Kind == BodyKind.Kinematic && Physics3D.CanCarry(carried ? start : pose, now);
        if (carry && !carried) start = pose;
        carried = carry;
        Put(now);
        (pose, version) = (now, Transform.Version);
    }

    void Put(Pose3D at)
    {
        solid!.Data.Orientation = at.Rotation;
        solid.Position = at.Place(center); // tells the tree, and wakes what it touched
    }

    private protected override void Exit()
    {
        velocity = asked.Velocity ?? solid!.Velocity;
        angularVelocity = asked.Turn ?? (Vector3)solid!.AngularVelocity * Angles.ToDegrees;
        asked = default;
        foreach (Joint3D j in joints)
        {
            if (!j.Acts) continue;
            j.Leave();
            j.Note();
        }
        World.Current.Physics3D.RemoveBody(solid!);
        solid = null;
    }

    private protected override bool Idle
    {
        get
        {
            if (Kind == BodyKind.Dynamic || colliders.Count > 0 || move.Set || asked != default) return false;
            if (solid is null ? velocity != default || angularVelocity != default
                : (kept ?? (solid.Velocity, solid.AngularVelocity)) != default) return false;
            foreach (Joint3D j in joints)
                if (j.Acts) return false;
            return true;
        }
    }

    private protected override void Forget() => (velocity, angularVelocity, kept, move, carried) = (default, default, null, default, false);

    void Apply(RigidBody s)
    {
        MotionType wanted = Kind switch
        {
            BodyKind.Dynamic => MotionType.Dynamic,
            BodyKind.Kinematic => MotionType.Kinematic,
            _ => MotionType.Static,
        };
        if (s.MotionType != wanted)
        {
            if (Kind != BodyKind.Dynamic && s.MotionType != MotionType.Static) s.Velocity = s.AngularVelocity = JVector.Zero;
            s.MotionType = wanted;
            (kept, move, carried) = (null, default, false);
            if (figure != null) figure.Since = World.Current.Physics3D.StepNumber;
            NoteJoints();
            foreach (Collider c in colliders)
                if (c is MeshCollider3D) c.Reshape(); // a mesh is a hull on dynamic bodies
        }
        Space.Weigh(this);
        s.AllowedMotion = MotionAxes.All & ~(MotionAxes)((int)freezePosition | (int)freezeRotation << 3);
        s.EnableCcd = Bullet;
        s.DeactivationTime = CanSleep ? TimeSpan.FromSeconds(0.5) : TimeSpan.FromDays(1000);
        s.DeactivationThreshold = (0.1f, joints.Count > 0 ? 0.1f : 0.05f); // limbs never quite stop turning
        s.AffectedByGravity = false; // see Prepare
        s.SetActivationState(true);
    }

    internal override void Weigh()
    {
        RigidBody s = solid!;
        (float mass, Vector3 sum) = (0, default);
        if (Kind == BodyKind.Dynamic)
            foreach (RigidBodyShape shape in s.Shapes)
            {
                if (((IPiece)shape).Owner.Trigger) continue;
                shape.CalculateMassInertia(out _, out JVector at, out float weight);
                mass += weight;
                sum += ((Vector3)at + center) * weight;
            }

        // The solver turns a body about its place, so that has to be the centre of mass.
        Vector3 was = center;
        center = mass > 0 ? sum / mass : default;
        if (center != was)
        {
            foreach (RigidBodyShape shape in s.Shapes)
                if (shape is ConvexPiece piece) piece.Translation += was - center;
            Put(pose);
            foreach (Joint3D j in joints) j.Rebuild();
        }
        if (Kind != BodyKind.Dynamic) return;
        JSymmetricMatrix inertia = JSymmetricMatrix.Zero;
        foreach (RigidBodyShape shape in s.Shapes)
        {
            if (((IPiece)shape).Owner.Trigger) continue;
            shape.CalculateMassInertia(out JSymmetricMatrix own, out _, out _);
            inertia += own;
        }
        s.SetMassInertia(mass > 0 ? inertia * (Mass / mass) : JSymmetricMatrix.Identity * Mass, Mass);
    }

    internal override bool Prepare(float seconds)
    {
        RigidBody s = solid!;
        if (carried)
        {
            goal = pose;
            Put(start);
            move = (true, true);
        }
        if (move.Set)
        {
            kept ??= (s.Velocity, s.AngularVelocity);
            Quaternion rotation = move.Turn ? goal.Rotation : s.Orientation;
            s.Velocity = ((goal with { Rotation = rotation }).Place(center) - (Vector3)s.Position) / seconds;
            s.AngularVelocity = move.Turn ? Way(s.Orientation, rotation) / seconds : JVector.Zero;
        }
        else if (kept is var (speed, turn))
        {
            kept = null;
            if (Kind != BodyKind.Fixed) (s.Velocity, s.AngularVelocity) = (speed, turn);
        }
        s.Damping = (Math.Clamp(Damping * seconds, 0, 1), Math.Clamp(AngularDamping * seconds, 0, 1));
        active = s.IsActive;
        if (halt)
        {
            s.SetActivationState(halt = false);
            s.Data.DeltaVelocity = s.Data.DeltaAngularVelocity = JVector.Zero;
        }
        else if (active && Kind == BodyKind.Dynamic)
        {
            ref RigidBodyData data = ref s.Data;
            Vector3 weight = World.Current.Physics3D.Gravity * (GravityScale * Mass);
            if (move.Set) data.DeltaVelocity = JVector.Zero;
            else data.DeltaVelocity += JVector.Multiply(weight, data.InverseMassVector) * Physics3D.Substep;
            // where two bodies can't yield to each other at all, the solver would divide by nothing
            if (freezePosition != Axes.None) data.InverseMassVector = Vector3.Max(data.InverseMassVector, new(1e-6f / Mass));
        }
        move = default;
        return false;

        static Vector3 Way(Quaternion from, Quaternion to)
        {
            Quaternion q = to * Quaternion.Conjugate(from);
            if (q.W < 0) q = -q;
            Vector3 axis = new(q.X, q.Y, q.Z);
            float sin = axis.Length();
            return sin < 1e-6f ? axis * 2 : axis * (2 * MathF.Atan2(sin, q.W) / sin);
        }
    }

    internal override void Follow()
    {
        if (carried)
        {
            carried = false; // the object is there already
            return;
        }
        RigidBody s = solid!;
        Transform t = Transform;
        Quaternion rotation = s.Orientation;
        Pose3D now = new((Vector3)s.Position - Vector3.Transform(center, rotation), rotation);
        if (now == pose && t.Version == version) return;
        (t.Position, t.Rotation) = (now.Position, now.Rotation);
        (pose, version) = (now, t.Version);
    }
}
