/*
 * Decides from weight, feet and floor whether the fighter steps, stands or goes limp. In each
 * frame CenterOfMass comes before PredictSteps, which compares its point with the feet and sets
 * the walk flags; GroundCheck then settles balance and switches the joint drives. In the fixed
 * step Walk turns those flags into leg targets, unless the fighter is in the air, and UpdateJump
 * drives the push-off.
 */
namespace DovrikEnter;

// How it keeps on its feet.
public partial class TolmController
{
    void CenterOfMass()
    {
        Vector3 sum = default;
        float mass = 0;
        // The hands come after the left foot in the array and aren't weighed.
        for (int i = 0; i <= LeftFootPart; i++)
        {
            sum += bodies[i].Transform.Position * bodies[i].Mass;
            mass += bodies[i].Mass;
        }
        CenterOfMassPoint = sum / mass;
        if (COMP is { Alive: true } shown) shown.Position = CenterOfMassPoint;
    }

    /// <summary>How far ahead something is, as the fighter looks. It turns, so the world's axes wouldn't tell.</summary>
    float Ahead(Vector3 place) => Vector3.Dot(place - Root.Transform.Position, Root.Transform.Forward);
    float Ahead(int part) => Ahead(Tolm_Parts[part].Transform.Position);

    /// <summary>It has to walk where its weight has left its feet.</summary>
    void PredictSteps()
    {
        if (!WalkForward && !WalkBackward) ClearSteps();
        float mass = Ahead(CenterOfMassPoint), right = Ahead(RightFootPart), left = Ahead(LeftFootPart);
        // With feet at 0.2 and 0.4 ahead, a mass at 0.1 calls for a step back, one at 0.5 for a
        // step forward, and one at 0.3 for neither. isKeyDown keeps a requested walk from being
        // cleared here.
        if (mass < right && mass < left) WalkBackward = true;
        else if (!isKeyDown) WalkBackward = false;
        if (mass > right && mass > left) WalkForward = true;
        else if (!isKeyDown) WalkForward = false;
    }

    void ClearSteps()
    {
        StepRight = StepLeft = Alert_Leg_Right = Alert_Leg_Left = false;
        Step_R_timer = Step_L_timer = 0;
    }

    void GroundCheck()
    {
        Transform root = Root.Transform;
        bool ground = IsFloor(root.Position, -root.Up), rests = bodies[RootPart].Velocity.Length() < 1;
        if (!ground)
        {
            balanced = false;
            if (rests && autoGetUpWhenPossible) PullBack(root.Position);
        }
        else if (!balanced && !inAir && !isJumping && !reachRightAxisUsed && !reachLeftAxisUsed && rests)
        {
            // Without getting up by itself, it invokes FallDown at each check for as long as it
            // lies so, not once.
            if (autoGetUpWhenPossible) balanced = true;
            else FallDown?.Invoke();
        }
        // The two flags are opposites while settled. Being equal means that balanced has just
        // changed and the drives must follow.
        if (balanced == isRagdoll)
        {
            if (balanced) DeactivateRagdoll();
            else ActivateRagdoll();
        }
    }

    bool IsFloor(Vector3 from, Vector3 down) => World.Current.Physics3D.RayCast(from, down, out _, balanceHeight, floor);

    /// <summary>It lies over an edge, with its hips outside: it slides to where it can get up.</summary>
    void PullBack(Vector3 hips)
    {
        foreach (Body3D held in bodies)
        {
            Vector3 place = held.Transform.Position, way = (place - hips) with { Y = 0 };
            // A part within 0.1 of the hips gives no useful direction; one without floor below is
            // no place to go.
            if (way.LengthSquared() < 0.01f || !IsFloor(place, -Vector3.UnitY)) continue;
            way = Vector3.Normalize(way) * PullSpeed;
            // The whole body gets one speed, with at least 0.4 upwards, so that it isn't torn
            // apart.
            foreach (Body3D body in bodies) body.Velocity = way with { Y = MathF.Max(body.Velocity.Y, PullSpeed / 2) };
            return;
        }
    }

    void Walk()
    {
        float right = Ahead(RightFootPart), left = Ahead(LeftFootPart);
        if (WalkForward) Choose(right < left, right > left);
        if (WalkBackward) Choose(right > left, right < left);
        // The right leg goes first: when its step ends, the left one starts in this same pass,
        // while a left step hands over to the next pass.
        Step(ref StepRight, ref StepLeft, ref Step_R_timer, RightLeg, LeftLeg, RightFootPart, 8, 17);
        Step(ref StepLeft, ref StepRight, ref Step_L_timer, LeftLeg, RightLeg, LeftFootPart, 7, 18);
    }

    /// <summary>Which leg begins a walk. From then on they take turns.</summary>
    void Choose(bool withRight, bool withLeft)
    {
        // Both alerts are set together, so no leg is chosen again until ClearSteps, which needs
        // both walk flags down.
        if (withRight && !StepLeft && !Alert_Leg_Right) StepRight = Alert_Leg_Right = Alert_Leg_Left = true;
        if (withLeft && !StepRight && !Alert_Leg_Left) StepLeft = Alert_Leg_Right = Alert_Leg_Left = true;
    }

    void Step(ref bool steps, ref bool next, ref float time, int leg, int other, int foot, float upperReturn, float lowerReturn)
    {
        float seconds = Clock.FixedStep;
        if (!steps)
        {
            Return(leg, upperReturn * seconds);
            Return(leg + 1, lowerReturn * seconds);
            Press(RightFootPart);
            Press(LeftFootPart);
            return;
        }
        time += seconds;
        Press(foot);
        // Added in each fixed step: with StepHeight 1.7 the upper leg's X grows by 0.153 each
        // time, until StepDuration has passed.
        if (WalkForward) Swing(0.09f, 2 * -0.09f, 0.5f * -0.12f);
        if (WalkBackward) Swing(0, 2 * -0.07f, 0.5f * 0.02f);
        if (time <= StepDuration) return;
        (time, steps) = (0, false);
        if (WalkForward || WalkBackward) next = true;

        void Swing(float upper, float lower, float behind)
        {
            Turn(leg, upper);
            Turn(leg + 1, lower);
            Turn(other, behind);
        }

        void Turn(int part, float by)
        {
            Quaternion target = joints[part].Target;
            target.X += by * StepHeight;
            joints[part].Target = target;
        }
    }

    void Return(int part, float share) => joints[part].Target = Quaternion.Lerp(joints[part].Target, rest[part], share);
    void Press(int foot) => bodies[foot].AddImpulse(new(0, -FeetMountForce * Clock.FixedStep, 0));

    void UpdateJump()
    {
        if (jumping)
        {
            isJumping = true;
            Vector3 speed = bodies[RootPart].Velocity;
            bodies[RootPart].Velocity = speed with { Y = Root.Transform.Up.Y * jumpForce };
        }
        if (!isJumping) return;
        timer += Clock.FixedStep;
        // The upward speed is renewed until here: with fixed steps of 0.02 s the push ends in the
        // third, at 0.06.
        if (timer <= 0.05f) return;
        timer = 0;
        jumping = isJumping = jumpAxisUsed = false;
        inAir = true;
    }

    /// <summary>A foot has met the ground.</summary>
    internal void Land()
    {
        // A foot still touching the floor during the push-off mustn't count as a landing.
        if (inAir && !isJumping && !jumping) inAir = false;
    }
}
