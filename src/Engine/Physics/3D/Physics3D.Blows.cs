using Jitter2;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>
/// A blow that meets a light limb would send it out of its joint before the solver, which goes on from step to step, has passed it on.
/// So the bodies that hang together share it before anything moves.
/// </summary>
public sealed partial class Physics3D
{
    const float Apart = 10; // the speed at which a joint opens that tells a blow from a move
    const int Rounds = 10;
    const float Whirl = 20; // radians a second: what a blow may turn a body by. A light limb would take hundreds

    readonly List<Figure> struck = [];
    readonly List<(JVector Way, JVector Turn)> before = []; // speeds of a figure's bodies
    readonly List<(JVector Push, JVector Spin)> gains = [];
    readonly TimeStep part = new(Clock.FixedStep, Substeps);

    void ShareBlows()
    {
        foreach (DrivenJoint3D j in driven) Look(j);
        foreach (FixedJoint3D j in welds) Look(j);
        foreach (Figure f in struck)
        {
            f.Struck = false;
            Share(f);
        }
        struck.Clear();

        void Look(Joint3D j)
        {
            if (!j.Projection || ReferenceEquals(j.Other, null) || j.Own!.figure is not { Struck: false } figure) return;
            BallSocket socket = j.Socket;
            Vector3 opens = SpeedAt(socket.Body2, socket.Anchor2) - SpeedAt(socket.Body1, socket.Anchor1);
            if (opens.LengthSquared() < Apart * Apart) return;
            figure.Struck = true;
            struck.Add(figure);
        }

        static Vector3 SpeedAt(RigidBody s, JVector point)
        {
            ref RigidBodyData data = ref s.Data;
            return data.Velocity + data.DeltaVelocity * Substeps
                + JVector.Cross(data.AngularVelocity + data.DeltaAngularVelocity * Substeps, point - data.Position);
        }
    }

    void Share(Figure figure)
    {
        before.Clear();
        foreach (Body3D b in figure.Bodies)
        {
            ref RigidBodyData data = ref b.InSolver.Data;
            if (b.Kind == BodyKind.Dynamic)
            {
                b.InSolver.SetActivationState(true);
                data.Velocity += data.DeltaVelocity * Substeps;
                data.AngularVelocity += data.DeltaAngularVelocity * Substeps;
                data.DeltaVelocity = data.DeltaAngularVelocity = JVector.Zero;
            }
            before.Add((data.Velocity, data.AngularVelocity));
        }
        foreach (Joint3D j in figure.Joints)
            foreach (Constraint c in j.constraints)
            {
                if (!c.IsEnabled) continue;
                c.ResetWarmStart();
                if (c.IsSmallConstraint) c.SmallHandle.Data.PrepareForIteration(ref c.SmallHandle.Data, in part);
                else c.Handle.Data.PrepareForIteration(ref c.Handle.Data, in part);
            }
        for (int i = 0; i < Rounds; i++) Pass(figure);
        bool branches = figure.Branches;
        foreach (Joint3D j in figure.Joints)
        {
            if (!branches && j is FixedJoint3D weld) weld.Feel();
            foreach (Constraint c in j.constraints) c.ResetWarmStart();
        }
        Settle(figure);
        if (branches) Load(figure);
    }

    /// <summary>Each joint passes on a part of what it has to, and nothing whirls.</summary>
    void Pass(Figure figure)
    {
        foreach (Joint3D j in figure.Joints)
            foreach (Constraint c in j.constraints)
            {
                if (!c.IsEnabled) continue;
                if (c.IsSmallConstraint) c.SmallHandle.Data.Iterate(ref c.SmallHandle.Data, in part);
                else c.Handle.Data.Iterate(ref c.Handle.Data, in part);
            }
        foreach (Body3D b in figure.Bodies)
        {
            ref JVector turn = ref b.InSolver.Data.AngularVelocity;
            float speed = turn.Length();
            if (speed > Whirl && b.Kind == BodyKind.Dynamic) turn *= Whirl / speed;
        }
    }

    /// <summary>Gives each body exactly the speed that its joints allow. All together go on as fast as before.</summary>
    static void Settle(Figure figure)
    {
        for (int i = 1; i < figure.Bodies.Count; i++)
            if (figure.Bodies[i].Kind != BodyKind.Dynamic) return; // it knows better
        Vector3 wanted = default, given = default;
        float mass = 0;
        foreach (Body3D b in figure.Bodies)
        {
            if (b.Kind != BodyKind.Dynamic) continue;
            ref RigidBodyData data = ref b.InSolver.Data;
            wanted += (Vector3)data.Velocity * b.Mass;
            mass += b.Mass;
            if (b.reached is var (joint, from))
            {
                (JVector here, JVector there) = (joint.Socket.Anchor2, joint.Socket.Anchor1);
                if (!ReferenceEquals(joint.Own, b)) (here, there) = (there, here);
                ref RigidBodyData other = ref from.InSolver.Data;
                data.Velocity = other.Velocity + JVector.Cross(other.AngularVelocity, there - other.Position)
                    - JVector.Cross(data.AngularVelocity, here - data.Position);
            }
            given += (Vector3)data.Velocity * b.Mass;
        }
        if (figure.Bodies[0].Kind != BodyKind.Dynamic) return; // it holds them
        foreach (Body3D b in figure.Bodies)
            if (b.Kind == BodyKind.Dynamic) b.InSolver.Data.Velocity += (JVector)((wanted - given) / mass);
    }

    /// <summary>A joint that may break has borne what the bodies beyond it gained.</summary>
    void Load(Figure figure)
    {
        JVector centre = figure.Bodies[0].InSolver.Position;
        gains.Clear();
        for (int i = 0; i < figure.Bodies.Count; i++)
        {
            Body3D b = figure.Bodies[i];
            b.index = i;
            ref RigidBodyData data = ref b.InSolver.Data;
            JVector push = b.Kind == BodyKind.Dynamic ? (data.Velocity - before[i].Way) * b.Mass : JVector.Zero;
            JVector spin = b.Kind == BodyKind.Dynamic && JMatrix.Inverse(data.InverseInertiaWorld.ToMatrix(), out JMatrix inertia)
                ? JVector.Transform(data.AngularVelocity - before[i].Turn, inertia) : JVector.Zero;
            gains.Add((push, spin + JVector.Cross(data.Position - centre, push)));
        }
        for (int i = figure.Bodies.Count - 1; i > 0; i--)
        {
            int from = figure.Bodies[i].reached!.Value.From.index;
            gains[from] = (gains[from].Push + gains[i].Push, gains[from].Spin + gains[i].Spin);
        }
        for (int i = 1; i < figure.Bodies.Count; i++)
            if (figure.Bodies[i].reached!.Value.Joint is FixedJoint3D weld)
            {
                JVector arm = weld.Socket.Anchor2 - centre, push = gains[i].Push;
                JVector beyond = gains[i].Spin - JVector.Cross(arm, push);
                JVector behind = gains[0].Spin - gains[i].Spin - JVector.Cross(arm, gains[0].Push - push);
                // One side may have lost a whirl that nobody had to bear.
                weld.Feel(push, beyond.LengthSquared() < behind.LengthSquared() ? beyond : behind);
            }
    }
}
