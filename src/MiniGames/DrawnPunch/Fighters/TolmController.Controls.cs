/*
 * Turns axes and keys into the fighter's movement, once per frame from OnUpdate while useControls
 * is set. Steering and striking are skipped while inAir is set; reaching and jumping are read even
 * then. The results land in velocities, joint targets and drives, and in flags that Walk and
 * UpdateJump take up in the fixed step.
 */
namespace DovrikEnter;

// A fighter that the keys move, to try one out.
public partial class TolmController
{
    public bool useControls = true, forwardIsCameraDirection = true;
    public string forwardBackward = "Vertical", leftRight = "Horizontal", jump = "Jump", reachLeft = "Fire1", reachRight = "Fire2";
    public KeyCode punchLeft = KeyCode.Q, punchRight = KeyCode.E;
    public float coreStrength = 1500, armReachStiffness = 2000, reachSensitivity = 25, punchForce = 15;

    [Runtime] public Vector3 Direction;
    [Runtime] public float MouseYAxisArms;
    [Runtime] public bool jumpAxisUsed, reachLeftAxisUsed, reachRightAxisUsed;

    void ReadControls()
    {
        if (!inAir)
        {
            Steer(Input.Axis(leftRight), Input.Axis(forwardBackward));
            if (canPunch && Input.KeyPressed(punchRight)) Strike(PunchType.Right, RightHand);
            if (canPunch && Input.KeyPressed(punchLeft)) Strike(PunchType.Left, LeftHand);
        }
        // The sum stays within 0.7, so that 0.74 plus it runs from 0.04 to 1.44 and an arm's
        // target doesn't change sides.
        MouseYAxisArms = Math.Clamp(MouseYAxisArms + Input.Axis("Mouse Y") / reachSensitivity, -0.7f, 0.7f);
        Reach(Input.Axis(reachRight) > 0, ref reachRightAxisUsed, RightArm, 1);
        Reach(Input.Axis(reachLeft) > 0, ref reachLeftAxisUsed, LeftArm, -1);
        if (Input.Axis(jump) > 0) Jump(jumpForce);
        else jumpAxisUsed = false;
    }

    /// <summary>Sideways and forwards as the fighter looks, or as the camera does.</summary>
    void Steer(float side, float ahead)
    {
        bool moves = side != 0 || ahead != 0;
        if (!moves)
        {
            // A walk begun by PredictSteps leaves moveAxisUsed false, and isn't ended by idle
            // keys.
            if (WalkForward && moveAxisUsed) WalkForward = isKeyDown = moveAxisUsed = false;
            return;
        }
        Transform view = forwardIsCameraDirection || Camera.Main is not { Alive: true } camera ? Root.Transform : camera.Transform;
        Direction = Vector3.Transform(new(side, 0, ahead), view.Rotation) with { Y = 0 };
        Body3D root = bodies[RootPart];
        Vector3 speed = root.Velocity;
        // Goes 0.8 of the way to the wanted speed and keeps Y: from rest towards 10 it gives 8,
        // then 9.6.
        root.Velocity = speed + 0.8f * (Direction * moveSpeed + new Vector3(0, speed.Y, 0) - speed);
        if (view != Root.Transform) Rotate(Direction);
        else if (side != 0) Rotate(Vector3.Lerp(view.Forward, Direction, 0.05f));
        if ((side != 0 || balanced) && !WalkForward && !moveAxisUsed) WalkForward = isKeyDown = moveAxisUsed = true;
    }

    void Strike(PunchType type, Body3D hand)
    {
        Punch(type);
        hand.AddImpulse(Root.Transform.Forward * punchForce);
    }

    /// <summary>Holds an arm out for as long as its button is held, as high as the mouse says.</summary>
    void Reach(bool held, ref bool used, int arm, int side)
    {
        if (held) joints[arm].Target = new((0.74f + MouseYAxisArms) * side, -0.2f, 0, 1);
        // What follows happens only on press and release; the target above is renewed in each held
        // frame, to follow the mouse.
        if (held == used) return;
        used = held;
        joints[BodyPart].Drive = new(coreStrength);
        // SetDrives skips a reaching arm, so its release must pick the drive that fits being limp
        // or stiff.
        joints[arm].Drive = joints[arm + 1].Drive = held ? new(armReachStiffness) : isRagdoll ? DriveOff : PoseOn;
        joints[arm + 1].Target = held ? new(0.2f * side, 0, 0, 1) : rest[arm + 1];
        if (!held) joints[arm].Target = rest[arm];
    }
}
