namespace ContentBuilder;

/// <summary>
/// How a doll stands at a moment, in degrees; all 0 is upright with hanging arms. It always rests on the ground with what is lowest.
/// </summary>
public record struct Pose
{
    /// <summary>Of the hips: X aside, Y above the ground, Z forwards, in shares of the doll's height.</summary>
    public Vector3 Off;

    /// <summary>X leans forwards, Y turns to its right, Z tilts to its left. Each part goes along with the one before.</summary>
    public Vector3 Hips, Chest, Head;

    /// <summary>X swings forwards, Y turns the limb inwards, Z spreads it.</summary>
    public Vector3 LeftArm, RightArm, LeftLeg, RightLeg;
    public float LeftElbow, RightElbow, LeftKnee, RightKnee;

    /// <summary>Only for dolls with such joints: hands bend inwards, feet up.</summary>
    public float LeftHand, RightHand, LeftFoot, RightFoot;

    /// <summary>The same with left and right exchanged.</summary>
    public readonly Pose Mirrored => this with
    {
        Off = Off with { X = -Off.X },
        Hips = Hips * new Vector3(1, -1, -1), Chest = Chest * new Vector3(1, -1, -1), Head = Head * new Vector3(1, -1, -1),
        LeftArm = RightArm, RightArm = LeftArm, LeftLeg = RightLeg, RightLeg = LeftLeg,
        LeftElbow = RightElbow, RightElbow = LeftElbow, LeftKnee = RightKnee, RightKnee = LeftKnee,
        LeftHand = RightHand, RightHand = LeftHand, LeftFoot = RightFoot, RightFoot = LeftFoot,
    };

    /// <summary>The turn of a bone from its rest, as clips write it.</summary>
    internal readonly Vector3 AnglesOf(BodyPart part) => part switch
    {
        BodyPart.Hips => Hips,
        BodyPart.Chest => Chest,
        BodyPart.Head => Head,
        BodyPart.LeftUpperArm => Left(LeftArm),
        BodyPart.RightUpperArm => Right(RightArm),
        BodyPart.LeftUpperLeg => Left(LeftLeg),
        BodyPart.RightUpperLeg => Right(RightLeg),
        BodyPart.LeftLowerArm => new(-LeftElbow, 0, 0),
        BodyPart.RightLowerArm => new(-RightElbow, 0, 0),
        BodyPart.LeftLowerLeg => new(LeftKnee, 0, 0),
        BodyPart.RightLowerLeg => new(RightKnee, 0, 0),
        BodyPart.LeftHand => new(0, 0, LeftHand),
        BodyPart.RightHand => new(0, 0, -RightHand),
        BodyPart.LeftFoot => new(-LeftFoot, 0, 0),
        _ => new(-RightFoot, 0, 0),
    };

    static Vector3 Left(Vector3 limb) => new(-limb.X, limb.Y, -limb.Z);
    static Vector3 Right(Vector3 limb) => new(-limb.X, -limb.Y, limb.Z);
}
