namespace Engine;

/// <summary>What a bone is in a figure, whatever it is called there.</summary>
public enum BodyPart
{
    Hips, Chest, Head, LeftUpperArm, LeftLowerArm, LeftHand, RightUpperArm, RightLowerArm, RightHand,
    LeftUpperLeg, LeftLowerLeg, LeftFoot, RightUpperLeg, RightLowerLeg, RightFoot,
}

[Authored]
public struct BodyBone
{
    public BodyPart part;
    public Transform? bone;
}
