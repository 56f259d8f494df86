namespace DovrikEnter;

public enum PunchType { Left, Right }

/// <summary>
/// A fighter that stands, walks, turns and strikes by the strength of its joints: each turns its part towards a target, and to move
/// means to change those. It goes limp when it loses the ground or is hit too hard, and gets up once it lies still.
/// </summary>
public partial class TolmController : Component
{
    const int RootPart = 0, BodyPart = 1, HeadPart = 2, RightArm = 3, LeftArm = 5, RightLeg = 7, LeftLeg = 9, RightFootPart = 11,
        LeftFootPart = 12, Parts = 15; // the lower part of a limb follows its upper one

    const float PullSpeed = 0.8f;

    static readonly JointDrive DriveOff = new(25);

    /// <summary>Around the time in which a strike may hurt.</summary>
    [Runtime] public Action? punchStartCallBack, punchCompleteCallBack;
    /// <summary>It lies and may not get up by itself.</summary>
    [Runtime] public Action? FallDown;

    public SceneObject Root = null!, Body = null!, Head = null!, UpperRightArm = null!, LowerRightArm = null!, UpperLeftArm = null!,
        LowerLeftArm = null!, UpperRightLeg = null!, LowerRightLeg = null!, UpperLeftLeg = null!, LowerLeftLeg = null!,
        RightFoot = null!, LeftFoot = null!;
    public Body3D RightHand = null!, LeftHand = null!;
    public HandContact? GrabRight, GrabLeft;
    /// <summary>Is kept at the centre of mass.</summary>
    public Transform? COMP;

    public string thisPlayerLayer = "L13";
    public float moveSpeed = 10, turnSpeed = 6, jumpForce = 18;
    public bool autoGetUpWhenPossible = true, useStepPrediction = true;
    public float balanceHeight = 2.5f, balanceStrength = 5000, limbStrength = 500;
    public float StepDuration = 0.2f, StepHeight = 1.7f, FeetMountForce = 25;
    public bool canBeKnockoutByImpact = true, canPunch = true;
    public float requiredForceToBeKO = 20, ImpactForce = 10;
    public SoundClip[] Impacts = [], Hits = [];
    public SoundSource? SoundSource;

    [Runtime] public bool WalkForward, WalkBackward, StepRight, StepLeft, Alert_Leg_Right, Alert_Leg_Left;
    [Runtime] public bool balanced = true, isRagdoll, isKeyDown, moveAxisUsed, jumping, isJumping, inAir, punchingRight, punchingLeft;
    [Runtime] public float timer, Step_R_timer, Step_L_timer;
    [Runtime] public Vector3 CenterOfMassPoint;
    /// <summary>Where to look, as a turn in the world.</summary>
    [Runtime] public Quaternion rotateAngle = Quaternion.Identity;
    /// <summary>From the root part to the feet, then the right hand and the left one.</summary>
    [Runtime] public SceneObject[] Tolm_Parts = [];

    readonly DrivenJoint3D[] joints = new DrivenJoint3D[Parts];
    readonly Body3D[] bodies = new Body3D[Parts];
    readonly Quaternion[] rest = new Quaternion[Parts]; // the joints' targets in the fighter's stance
    Quaternion made; // how the root part stood when its joint was made: targets count from there
    bool turned; // somebody said where to look
    int floor;

    JointDrive BalanceOn => new(balanceStrength);
    JointDrive PoseOn => new(limbStrength);

    protected override void OnCreated()
    {
        Tolm_Parts = [Root, Body, Head, UpperRightArm, LowerRightArm, UpperLeftArm, LowerLeftArm, UpperRightLeg, LowerRightLeg,
            UpperLeftLeg, LowerLeftLeg, RightFoot, LeftFoot, RightHand.SceneObject, LeftHand.SceneObject];
        for (int i = 0; i < Parts; i++)
        {
            (joints[i], bodies[i]) = (Tolm_Parts[i].Get<DrivenJoint3D>()!, Tolm_Parts[i].Get<Body3D>()!);
            rest[i] = joints[i].Target;
        }
        made = Root.Transform.Rotation;
        floor = World.Current.Drawing.Layers.Mask("Water");
        DeactivateRagdoll();
    }

    protected override void OnStart()
    {
        Quaternion wanted = rotateAngle;
        bool asked = turned;
        Rotate(Root.Transform.Forward);
        joints[RootPart].Target = Quaternion.Inverse(rotateAngle) * made; // it stands as it was placed, and turns from there
        if (asked) rotateAngle = wanted;
    }

    protected override void OnUpdate()
    {
        if (useControls) ReadControls();
        CenterOfMass();
        if (balanced && useStepPrediction) PredictSteps();
        if (!useStepPrediction && !WalkForward && !WalkBackward) ClearSteps();
        GroundCheck();
    }

    protected override void OnFixedUpdate()
    {
        DrivenJoint3D root = joints[RootPart];
        root.Target = Quaternion.Slerp(root.Target, Quaternion.Inverse(rotateAngle) * made, Clock.FixedStep * turnSpeed);
        if (!inAir) Walk();
        UpdateJump();
    }

    // ---- what the game asks for ----

    /// <summary>Walks along a direction of the world, or stops.</summary>
    public void Move(bool dir, Vector3 dirMove, float speed)
    {
        if (dir)
        {
            Body3D root = bodies[RootPart];
            root.Velocity = new(dirMove.X * speed, root.Velocity.Y, dirMove.Z * speed);
            if (WalkForward || moveAxisUsed) return;
            (WalkForward, WalkBackward, isKeyDown, moveAxisUsed) = (true, false, true, true);
            if (isRagdoll) SetLegs(PoseOn);
        }
        else if (WalkForward || WalkBackward && moveAxisUsed)
        {
            WalkForward = WalkBackward = isKeyDown = moveAxisUsed = false;
            if (isRagdoll) SetLegs(DriveOff);
        }
    }

    public void Rotate(Vector3 direction)
    {
        direction.Y = 0;
        if (direction.LengthSquared() < 1e-8f) return;
        rotateAngle = Angles.Looking(direction, Vector3.UnitY);
        turned = true;
    }

    /// <summary>Strikes once.</summary>
    public void Punch(PunchType type)
    {
        bool right = type == PunchType.Right;
        Pose(right, new(-0.15f, right ? 0.15f : -0.15f, 0, 1), -0.26f);
        punchStartCallBack?.Invoke();
        StartRoutine(LowerArm(right));
    }

    /// <summary>Strikes, and leaves the arm there until <see cref="PunchDown"/>.</summary>
    public void PunchNotDown(PunchType type, float height)
    {
        Pose(type == PunchType.Right, new(-0.05f, 0, 0, 1), height);
        if (type == PunchType.Right) punchStartCallBack?.Invoke();
    }

    public void PunchNotDown(PunchType type, bool isPlayer) => PunchNotDown(type, isPlayer ? -0.65f : 0.04f);

    public void PunchDown(PunchType type)
    {
        bool right = type == PunchType.Right;
        if (!(right ? punchingRight : punchingLeft) && SceneObject.ActiveInHierarchy) StartRoutine(LowerArm(right));
    }

    void Pose(bool right, Quaternion body, float height)
    {
        int arm = right ? RightArm : LeftArm, side = right ? 1 : -1;
        joints[BodyPart].Target = body;
        joints[arm].Target = new(0.74f * side, height, 0, 1);
        joints[arm + 1].Target = new(0.2f * side, 0, 0, 1);
    }

    IEnumerator LowerArm(bool right)
    {
        yield return Wait.Seconds(0.2f);
        punchCompleteCallBack?.Invoke();
        int arm = right ? RightArm : LeftArm;
        (joints[arm].Target, joints[arm + 1].Target) = (rest[arm], rest[arm + 1]);
    }

    /// <summary>Nothing moves it any more.</summary>
    public void Lock()
    {
        foreach (Body3D body in GetAllInChildren<Body3D>(includeInactive: true)) body.Kind = BodyKind.Kinematic;
        Root.Transform.LocalPosition = default;
    }

    /// <summary>Stands up somewhere else, as new.</summary>
    public void Reset(Transform place)
    {
        Root.Transform.LocalPosition = default;
        Transform.Position = place.Position;
        for (int i = 0; i < Parts; i++) joints[i].Target = rest[i];
        foreach (Body3D body in GetAllInChildren<Body3D>(includeInactive: true)) body.Kind = BodyKind.Dynamic;
        DeactivateRagdoll();
        Move(false, default, 1);
    }

    public void Jump(float force)
    {
        jumpForce = force;
        if (!jumpAxisUsed)
        {
            if (balanced && !inAir) jumping = true;
            else if (!balanced) DeactivateRagdoll();
        }
        jumpAxisUsed = true;
    }

    // ---- limp and stiff ----

    public void ActivateRagdoll()
    {
        (isRagdoll, balanced) = (true, false);
        SetDrives(DriveOff, DriveOff);
    }

    public void DeactivateRagdoll()
    {
        (isRagdoll, balanced) = (false, true);
        SetDrives(BalanceOn, PoseOn);
    }

    void SetDrives(JointDrive root, JointDrive others)
    {
        joints[RootPart].Drive = root;
        joints[HeadPart].Drive = others;
        if (!reachRightAxisUsed) joints[RightArm].Drive = joints[RightArm + 1].Drive = others;
        if (!reachLeftAxisUsed) joints[LeftArm].Drive = joints[LeftArm + 1].Drive = others;
        SetLegs(others);
    }

    void SetLegs(JointDrive drive)
    {
        for (int i = RightLeg; i <= LeftFootPart; i++) joints[i].Drive = drive;
    }

    /// <summary>A part was struck at that speed.</summary>
    internal void Hit(float speed)
    {
        SoundClip[] clips = Hits;
        if (canBeKnockoutByImpact && speed > requiredForceToBeKO)
        {
            ActivateRagdoll();
            clips = Impacts;
        }
        else if (speed <= ImpactForce) return;
        if (clips.Length == 0 || SoundSource is not { Alive: true } source || source.Playing) return;
        source.Clip = clips[RandomSource.Shared.Range(0, clips.Length)];
        source.Play();
    }
}
