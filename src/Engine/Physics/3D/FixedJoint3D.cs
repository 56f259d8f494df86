using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>Components on the joint's object are told that it broke, after the step in which it did. Then the joint is destroyed.</summary>
public interface IJointBreak { void OnJointBreak(FixedJoint3D joint); }

/// <summary>Holds two bodies together as they stand when it comes on, until it is switched off, destroyed or broken.</summary>
public sealed class FixedJoint3D : Joint3D
{
    [Authored] float breakForce = float.PositiveInfinity, breakTorque = float.PositiveInfinity;

    BallSocket? socket;
    FixedAngle? angle;
    JVector push, twist; // that it passed on in this step, as impulses

    /// <summary>It breaks when it has to hold against more, taken over a whole step. At 0 it breaks in the next step in any case.</summary>
    public float BreakForce { get => breakForce; set => breakForce = value; }
    public float BreakTorque { get => breakTorque; set => breakTorque = value; }

    private protected override bool RestsAsMade => false;

    private protected override void Build(RigidBody a, RigidBody b)
    {
        socket = AddSocket(a, b);
        angle = Add<FixedAngle>(a, b);
        angle.Initialize();
        angle.Softness = 0;
    }

    private protected override void Dismantle() => (socket, angle, push, twist) = (null, null, default, default);

    /// <summary>After each part of a step.</summary>
    internal void Feel() => Feel(socket!.Impulse, angle!.Impulse);

    internal void Feel(JVector force, JVector torque)
    {
        push += force;
        twist += torque;
    }

    /// <summary>After the step: whether it broke.</summary>
    internal bool Breaks(float seconds)
    {
        float force = push.Length() / seconds, torque = twist.Length() / seconds;
        push = twist = default;
        return over = breakForce <= 0 || breakTorque <= 0 || force > breakForce || torque > breakTorque;
    }

    /// <summary>Says that it broke, and ends.</summary>
    internal void Tell()
    {
        foreach (Component c in SceneObject.Components.ToArray())
            if (c is IJointBreak told && c.Alive && SceneObject.ActiveInHierarchy)
            {
                try { told.OnJointBreak(this); }
                catch (Exception e) { Log.Exception(e, c); }
            }
        Destroy(this);
    }
}
