/*
 * Builds ready-made moves for dolls, as lists of poses at times in seconds. Each move is put
 * together anew whenever its property is read, so a change to one affects no other reader; only
 * the base poses Ease and Ready are shared, and "with" copies them before altering. Walk and Run
 * are computed by Stride, while the others are written out pose by pose. A looping move leaves out
 * the pose at its full length, since it goes on to its first one; Smash and Die don't loop and end
 * with a pose exactly there. No move here carries an event: a caller adds those with Call.
 */
namespace ContentBuilder;

/// <summary>What dolls can do. Each can be changed, renamed (<see cref="Move.As"/>) or taken as the start of another.</summary>
public static class Moves
{
    /// <summary>At ease, the arms a little off.</summary>
    public static readonly Pose Ease = new()
    {
        LeftArm = new(4, 0, 10), RightArm = new(4, 0, 10), LeftElbow = 16, RightElbow = 16, LeftLeg = new(0, 0, 4), RightLeg = new(0, 0, 4),
    };

    /// <summary>Ready to strike, one foot ahead.</summary>
    public static readonly Pose Ready = new()
    {
        Hips = new(4, 14, 0), Chest = new(4, 8, 0), Head = new(-4, -20, 0),
        LeftArm = new(35, 10, 16), RightArm = new(20, 0, 22), LeftElbow = 85, RightElbow = 80,
        LeftLeg = new(24, 0, 8), RightLeg = new(-12, 0, 8), LeftKnee = 24, RightKnee = 22,
    };

    /// <summary>
    /// One breath. Only the outward half is written: from 0.9 s to 1.8 s the loop leads back to
    /// Ease by itself. Chest and head tilt against each other, by -3 and 4, so that the head stays
    /// nearly level.
    /// </summary>
    public static Move Idle => new("Idle", 1.8f, loop: true)
    {
        { 0, Ease },
        { 0.9f, Ease with { Chest = new(-3, 0, 0), Head = new(4, 0, 0), LeftArm = new(6, 0, 19), RightArm = new(6, 0, 19), LeftKnee = 7,
            RightKnee = 7, LeftLeg = new(3, 0, 4), RightLeg = new(3, 0, 4) } },
    };

    /// <summary>
    /// With a bounce of 0 the body isn't raised at all. A round of 0.8 s holds two steps, with a
    /// pose every 0.1 s; the knees bend between 6 and 44 degrees.
    /// </summary>
    public static Move Walk => Stride("Walk", 0.8f, swing: 28, lift: 38, arms: 26, elbows: 18, lean: 3, bounce: 0);
    /// <summary>
    /// A round takes 0.56 s. The body is highest, by 0.035, at 0.14 s and 0.42 s, when the legs are
    /// furthest apart, and the elbows go between 52.5 and 97.5 degrees.
    /// </summary>
    public static Move Run => Stride("Run", 0.56f, swing: 46, lift: 80, arms: 46, elbows: 75, lean: 12, bounce: 0.035f);

    /// <summary>Keeps its balance on something that rolls; the further its legs are spread, the higher the arms.</summary>
    public static Move Ride
    {
        get
        {
            // Neither this pose nor the high one sets legs or knees, so the mix moves only the
            // body and the arms.
            Pose low = new() { Hips = new(8, 0, 0), Chest = new(4, 0, 0), Head = new(-10, 0, 0), LeftArm = new(10, 0, 38),
                RightArm = new(10, 0, 38), LeftElbow = 30, RightElbow = 30 };
            Pose high = new() { Hips = new(4, 0, 0), Chest = new(-4, 0, 0), Head = new(-2, 0, 0), LeftArm = new(10, 0, 112),
                RightArm = new(10, 0, 112), LeftElbow = 24, RightElbow = 24 };
            // The result keeps the name "Ride" and holds the other move beside its own poses: at a
            // "Blend" of 0 the low arms play, at 1 the high ones. Both come from Sway with the
            // same length and pose times, so they lean to the same side at each moment and a mix
            // of them doesn't cancel the swaying.
            return Sway("Ride", low).MixedWith(Sway("RideWide", high), "Blend");

            // Leans to one side and, half a round later, to the other. Equal angles lift both arms
            // alike, so opposite signs are needed to raise one while the other sinks: around 38
            // degrees the left arm goes to 47 and the right one to 29, then the reverse.
            static Move Sway(string name, Pose pose) => new(name, 0.9f, loop: true)
            {
                { 0, pose with { Hips = pose.Hips + new Vector3(0, 0, 3), LeftArm = pose.LeftArm + new Vector3(0, 0, 9),
                    RightArm = pose.RightArm - new Vector3(0, 0, 9) } },
                { 0.45f, pose with { Hips = pose.Hips - new Vector3(0, 0, 3), LeftArm = pose.LeftArm - new Vector3(0, 0, 9),
                    RightArm = pose.RightArm + new Vector3(0, 0, 9) } },
            };
        }
    }

    /// <summary>A way of going: both legs do the same, half a round apart.</summary>
    /// <param name="lift">How far the knees bend while a leg comes forwards.</param>
    /// <param name="bounce">How high it flies between two steps.</param>
    public static Move Stride(string name, float seconds, float swing, float lift, float arms, float elbows, float lean, float bounce)
    {
        // A multiple of four, so that sine and cosine reach 0, 1 and -1 exactly on a pose; with
        // six, the widest stride would be missed. Being even, it also gives each pose a
        // counterpart half a round later with the legs exchanged.
        const int steps = 8;
        Move move = new(name, seconds, loop: true);
        // Stops before a full round: the last pose is at 7/8 of the time, and the loop fills the
        // rest. One more would repeat the first pose at the end.
        for (int i = 0; i < steps; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / steps);
            // Sine swings the left leg and cosine tells whether it is coming forwards, which is
            // when its knee bends; the right leg takes both with the opposite sign. In Walk, at i
            // = 0, the left leg passes at 11.2 degrees with its knee at 44 while the right one
            // stands at 0 and 6; at i = 2 they are at 28 and -28, both knees at 6. Each arm swings
            // against the leg of its side, and the chest turns against the hips.
            move.Add(i * seconds / steps, new()
            {
                Off = new(0, bounce * MathF.Abs(sin), 0),
                Hips = new(lean, -sin * swing * 0.2f, cos * 3), Chest = new(lean * 0.3f, sin * swing * 0.45f, -cos * 4),
                Head = new(-lean, -sin * swing * 0.25f, 0),
                LeftLeg = new(sin * swing + MathF.Max(cos, 0) * swing * 0.4f, 0, 2), LeftKnee = 6 + MathF.Max(cos, 0) * lift,
                RightLeg = new(-sin * swing + MathF.Max(-cos, 0) * swing * 0.4f, 0, 2), RightKnee = 6 + MathF.Max(-cos, 0) * lift,
                LeftArm = new(-sin * arms, 0, 12), RightArm = new(sin * arms, 0, 12),
                LeftElbow = elbows - sin * elbows * 0.3f, RightElbow = elbows + sin * elbows * 0.3f,
            });
        }
        // The left leg is furthest ahead at a quarter of the time and the right one at three
        // quarters, in Walk at 0.2 s and 0.6 s: the moments to go by if something is to be called
        // at each step.
        return move;
    }

    /// <summary>A blow from above with what the right hand holds; it lands after 0.45 of the time.</summary>
    public static Move Strike => new("Attack", 1, loop: true)
    {
        { 0, Ready },
        { 0.28f, Ready with { Hips = new(-6, 24, 0), Chest = new(-12, 26, 0), Head = new(8, -40, 0), RightArm = new(165, 0, 18),
            RightElbow = 70, LeftArm = new(60, 0, 20) } },
        { 0.45f, Ready with { Off = new(0, 0, 0.06f), Hips = new(18, -12, 0), Chest = new(24, -26, 0), Head = new(-26, 24, 0),
            RightArm = new(62, 0, 4), RightElbow = 12, LeftArm = new(-30, 0, 26), LeftLeg = new(46, 0, 8), LeftKnee = 40,
            RightLeg = new(-26, 0, 8), RightKnee = 16 } },
        { 0.6f, Ready with { Off = new(0, 0, 0.06f), Hips = new(20, -14, 0), Chest = new(26, -30, 0), Head = new(-28, 28, 0),
            RightArm = new(34, 0, 0), RightElbow = 8, LeftArm = new(-34, 0, 28), LeftLeg = new(48, 0, 8), LeftKnee = 44,
            RightLeg = new(-26, 0, 8), RightKnee = 16 } },
    };

    /// <summary>Left, right.</summary>
    public static Move Punch
    {
        get
        {
            // Stays on Ready's legs. Each blow below is derived from this pose and stretches one
            // arm only, so the other keeps guarding.
            Pose guard = Ready with { LeftArm = new(58, 20, 8), RightArm = new(48, 20, 10), LeftElbow = 115, RightElbow = 120 };
            // The guard stands between the blows as well, so that the left arm is drawn back
            // before the right one goes out; without it both would cross over. The head takes back
            // the turn of hips and chest to keep looking ahead: 26 + 34 against -58, then -14 - 38
            // against 50.
            return new("Punch", 0.9f, loop: true)
            {
                { 0, guard },
                { 0.15f, guard with { Off = new(0, 0, 0.04f), Hips = new(8, 26, 0), Chest = new(8, 34, 0), Head = new(-8, -58, 0),
                    LeftArm = new(92, 0, 0), LeftElbow = 4 } },
                { 0.4f, guard },
                { 0.55f, guard with { Off = new(0, 0, 0.04f), Hips = new(8, -14, 0), Chest = new(10, -38, 0), Head = new(-8, 50, 0),
                    RightArm = new(92, 0, 0), RightElbow = 4 } },
            };
        }
    }

    /// <summary>Both arms down on the ground, so that it shakes: at 0.6 s.</summary>
    public static Move Smash => new("Smash", 1.5f)
    {
        { 0, Ease },
        { 0.4f, Ease with { Off = new(0, 0.05f, 0), Hips = new(-10, 0, 0), Chest = new(-16, 0, 0), Head = new(-6, 0, 0),
            LeftArm = new(172, 0, 14), RightArm = new(172, 0, 14), LeftElbow = 20, RightElbow = 20 } },
        { 0.6f, Ease with { Hips = new(38, 0, 0), Chest = new(34, 0, 0), Head = new(-40, 0, 0), LeftArm = new(72, 0, 4),
            RightArm = new(72, 0, 4), LeftElbow = 4, RightElbow = 4, LeftLeg = new(86, 0, 14), RightLeg = new(86, 0, 14), LeftKnee = 78,
            RightKnee = 78 } },
        { 1, Ease with { Hips = new(34, 0, 0), Chest = new(32, 0, 0), Head = new(-36, 0, 0), LeftArm = new(70, 0, 6),
            RightArm = new(70, 0, 6), LeftLeg = new(80, 0, 14), RightLeg = new(80, 0, 14), LeftKnee = 74, RightKnee = 74 } },
        { 1.5f, Ease },
    };

    /// <summary>Falls on the back and stays there.</summary>
    public static Move Die => new("Die", 1)
    {
        { 0, Ease },
        { 0.2f, Ease with { Hips = new(12, 0, 0), Chest = new(24, 0, 0), Head = new(20, 0, 0), LeftKnee = 40, RightKnee = 40,
            LeftLeg = new(30, 0, 6), RightLeg = new(30, 0, 6), LeftArm = new(30, 0, 30), RightArm = new(30, 0, 30) } },
        { 0.6f, new() { Off = new(0, 0, -0.25f), Hips = new(-84, 0, 4), Head = new(30, 0, 0), LeftArm = new(80, 0, 50),
            RightArm = new(90, 0, 50), LeftLeg = new(40, 0, 10), RightLeg = new(24, 0, 12), LeftKnee = 40, RightKnee = 30 } },
        { 0.75f, new() { Off = new(0, 0, -0.25f), Hips = new(-90, 0, 0), LeftArm = new(10, 0, 80), RightArm = new(10, 0, 95),
            LeftLeg = new(14, 0, 12), RightLeg = new(0, 0, 14), LeftKnee = 24, RightKnee = 6 } },
        { 1, new() { Off = new(0, 0, -0.25f), Hips = new(-90, 0, 0), Head = new(0, 24, 0), LeftArm = new(0, 0, 76),
            RightArm = new(0, 0, 92), LeftLeg = new(0, 0, 12), RightLeg = new(0, 0, 14), LeftKnee = 4, RightKnee = 2 } },
    };

    /// <summary>Thrown backwards through the air, with all limbs ahead.</summary>
    public static Move Fly => new("Fly", 0.5f, loop: true)
    {
        { 0, new() { Off = new(0, 0.16f, 0), Hips = new(-38, 0, 0), Chest = new(20, 0, 0), Head = new(20, 0, 0), LeftArm = new(95, 0, 30),
            RightArm = new(80, 0, 40), LeftElbow = 20, RightElbow = 30, LeftLeg = new(70, 0, 14), RightLeg = new(50, 0, 14), LeftKnee = 20,
            RightKnee = 34 } },
        { 0.25f, new() { Off = new(0, 0.2f, 0), Hips = new(-46, 0, 0), Chest = new(24, 0, 0), Head = new(26, 0, 0),
            LeftArm = new(75, 0, 45), RightArm = new(100, 0, 25), LeftElbow = 30, RightElbow = 20, LeftLeg = new(50, 0, 14),
            RightLeg = new(72, 0, 14), LeftKnee = 36, RightKnee = 18 } },
    };

    /// <summary>On and on through the air, ready to strike.</summary>
    public static Move Leap => new("Leap", 0.6f, loop: true)
    {
        { 0, Ready with { Off = new(0, 0.1f, 0), Hips = new(24, 0, 0), Chest = new(-10, 0, 0), Head = new(-14, 0, 0),
            RightArm = new(165, 0, 20), RightElbow = 40, LeftArm = new(60, 0, 30), LeftLeg = new(70, 0, 8), LeftKnee = 80,
            RightLeg = new(-34, 0, 8), RightKnee = 50 } },
        { 0.3f, Ready with { Off = new(0, 0.24f, 0), Hips = new(18, 0, 0), Chest = new(-14, 0, 0), Head = new(-10, 0, 0),
            RightArm = new(178, 0, 20), RightElbow = 60, LeftArm = new(70, 0, 36), LeftLeg = new(78, 0, 8), LeftKnee = 96,
            RightLeg = new(-40, 0, 8), RightKnee = 70 } },
    };

    /// <summary>Jumps with both arms up.</summary>
    public static Move Cheer => new("Cheer", 0.7f, loop: true)
    {
        { 0, Ease with { Hips = new(10, 0, 0), Chest = new(6, 0, 0), Head = new(-12, 0, 0), LeftArm = new(120, 0, 30),
            RightArm = new(120, 0, 30), LeftElbow = 60, RightElbow = 60, LeftLeg = new(46, 0, 8), RightLeg = new(46, 0, 8), LeftKnee = 62,
            RightKnee = 62 } },
        { 0.14f, Ease with { LeftArm = new(168, 0, 24), RightArm = new(168, 0, 24), LeftElbow = 10, RightElbow = 10 } },
        { 0.32f, Ease with { Off = new(0, 0.17f, 0), Chest = new(-8, 0, 0), Head = new(-10, 0, 0), LeftArm = new(175, 0, 32),
            RightArm = new(175, 0, 32), LeftElbow = 6, RightElbow = 6, LeftLeg = new(-14, 0, 16), RightLeg = new(-14, 0, 16), LeftKnee = 50,
            RightKnee = 50 } },
        { 0.52f, Ease with { LeftArm = new(160, 0, 28), RightArm = new(160, 0, 28), LeftElbow = 20, RightElbow = 20 } },
    };

    /// <summary>From foot to foot, an arm up on each side in turn.</summary>
    public static Move Dance
    {
        get
        {
            // Only one side is written, with the left arm up at 150 degrees and the body shifted
            // by -0.05; the other is got by mirroring.
            Pose side = new()
            {
                Off = new(-0.05f, 0, 0), Hips = new(0, 18, -9), Chest = new(0, 14, 14), Head = new(0, -24, 8),
                LeftArm = new(40, 0, 150), LeftElbow = 30, RightArm = new(20, 20, 50), RightElbow = 100,
                LeftLeg = new(10, 0, 4), LeftKnee = 20, RightLeg = new(4, 0, 24), RightKnee = 4,
            };
            // Even on both sides and raised by 0.03, so that the body bobs up twice a round, once
            // on each way across.
            Pose middle = new()
            {
                Off = new(0, 0.03f, 0), LeftArm = new(40, 0, 70), RightArm = new(40, 0, 70), LeftElbow = 90, RightElbow = 90,
                LeftLeg = new(0, 0, 8), RightLeg = new(0, 0, 8), LeftKnee = 8, RightKnee = 8,
            };
            // Four equal parts of 0.24 s. The second half is the first one mirrored pose by pose,
            // so a change to either pose reaches both sides; if the length changes, these times
            // must change with it, or Move.As can scale them all.
            return new("Dance", 0.96f, loop: true) { { 0, side }, { 0.24f, middle }, { 0.48f, side.Mirrored }, { 0.72f, middle.Mirrored } };
        }
    }
}
