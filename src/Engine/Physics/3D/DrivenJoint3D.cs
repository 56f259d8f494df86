using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>How strongly a <see cref="DrivenJoint3D"/> turns towards its target. All 0 lets it hang loose.</summary>
/// <param name="Spring">Torque for each radian that is missing. It stands still however strong it is.</param>
/// <param name="Damper">Torque against each radian a second. Without a spring it is the joint's friction.</param>
public readonly record struct JointDrive(float Spring, float Damper = 0, float MaxForce = float.PositiveInfinity);

/// <summary>
/// A joint of a figure: its body turns about the anchor within limits, and is driven towards a target. Without another body it hangs on
/// the world and only turns. Limits and target count from the pose in which the joint was made.
/// </summary>
public sealed class DrivenJoint3D : Joint3D
{
    [Authored] Quaternion frame = Quaternion.Identity, target = Quaternion.Identity;
    [Authored] bool hinge;
    [Authored] FloatRange bend = new(-180, 180), twist = new(-180, 180);
    [Authored] float swing = 180;
    [Authored] float spring, damper, maxForce = float.PositiveInfinity, response = 0.1f;

    AngularServo? servo;
    Quaternion aimed; // the target that the solver knows
    Vector3 home; // of the object below its parent
    Quaternion rest; // of the body as the other one sees it

    /// <summary>
    /// The joint's own axes, as a turn of the object's: x is the hinge, y runs along the limb. They also are the target's axes.
    /// </summary>
    public Quaternion Frame { get => frame; set => Change(ref frame, value); }

    /// <summary>
    /// Turns about x only, between the degrees of <see cref="Bend"/>; else <see cref="Swing"/> and <see cref="Twist"/> count.
    /// </summary>
    public bool Hinge { get => hinge; set => Change(ref hinge, value); }
    public FloatRange Bend { get => bend; set => Change(ref bend, value); }
    /// <summary>How many degrees y may lean to any side.</summary>
    public float Swing { get => swing; set => Change(ref swing, value); }
    /// <summary>Degrees about y.</summary>
    public FloatRange Twist { get => twist; set => Change(ref twist, value); }

    /// <summary>
    /// Where it is driven to. Any length is fine and is read back as written, so that code can add to its parts step by step. The body
    /// takes the inverse turn.
    /// </summary>
    public Quaternion Target { get => target; set => target = value; }

    public JointDrive Drive
    {
        get => new(spring, damper, maxForce);
        set
        {
            if (value == Drive) return;
            (spring, damper, maxForce) = (value.Spring, value.Damper, value.MaxForce);
            Tune();
        }
    }

    /// <summary>
    /// Seconds in which the drive makes up for what is missing, if it has the strength. More keeps a strong one from flinging the body.
    /// </summary>
    public float Response
    {
        get => response;
        set
        {
            response = value;
            Tune();
        }
    }

    private protected override bool RestsAsMade => true;

    protected internal override void OnCreated()
    {
        base.OnCreated();
        home = Transform.LocalPosition;
    }

    /// <summary>
    /// A bone, which turns about its own place below the one that it is joined to, stands there again as when it was made; so do the hips.
    /// </summary>
    internal void PutBack()
    {
        if ((state & ComponentState.Created) == 0 || Anchor != default || Transform.Parent is not { Alive: true } parent) return;
        if (Connected is not { Alive: true } other || parent.IsChildOf(other.Transform)) Transform.LocalPosition = home;
    }

    private protected override void Build(RigidBody a, RigidBody b)
    {
        rest = Quaternion.Conjugate(a.Orientation) * (Quaternion)b.Orientation;
        Quaternion axes = b.Orientation * frame;
        JVector x = Vector3.Transform(Vector3.UnitX, axes), y = Vector3.Transform(Vector3.UnitY, axes);
        if (Other != null)
        {
            AddSocket(a, b);
            if (hinge) Add<HingeAngle>(a, b).Initialize(x, AngularLimit.FromDegree(bend.From, bend.To));
            else
            {
                if (swing < 180) Add<ConeLimit>(a, b).Initialize(y, AngularLimit.FromDegree(0, swing));
                if (twist.To - twist.From < 360) Add<TwistAngle>(a, b).Initialize(y, y, AngularLimit.FromDegree(twist.From, twist.To));
            }
        }
        servo = Add<AngularServo>(a, b);
        servo.Initialize();
        aimed = default;
        Tune();
    }

    void Tune()
    {
        if (servo is null) return; // it will be, when the joint acts
        float step = Clock.FixedStep, damping = damper + spring * MathF.Max(response, step);
        servo.IsEnabled = damping > 0;
        if (damping > 0)
        {
            servo.Softness = 1 / damping;
            servo.Bias = 2 * step * spring / damping; // twice, because the servo measures half the angle
            servo.MaximumTorque = maxForce;
        }
        Own!.InSolver.SetActivationState(true);
    }

    private protected override void Dismantle() => servo = null;

    /// <summary>Before each step. Written past the servo's property, which would forget the last step's impulse.</summary>
    internal void Aim()
    {
        if (target == aimed || !servo!.IsEnabled) return;
        aimed = target;
        Quaternion turn = target.LengthSquared() > 1e-12f ? Quaternion.Normalize(target) : Quaternion.Identity;
        servo.Data.TargetRelativeOrientation = rest * frame * Quaternion.Conjugate(turn) * Quaternion.Conjugate(frame);
        Own!.InSolver.SetActivationState(true);
    }
}
