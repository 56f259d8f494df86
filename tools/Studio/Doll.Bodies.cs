namespace ContentBuilder;

/// <summary>What a doll is to the world of physics.</summary>
public enum Bodies
{
    /// <summary>Nothing.</summary>
    None,
    /// <summary>Each bone has a body, a collider and a joint that are off, until code lets it go limp.</summary>
    Limp,
    /// <summary>The joints hold it up, and clips don't move it.</summary>
    Driven,
}

public sealed partial class Doll
{
    /// <param name="Mass">Its share of the whole.</param>
    /// <param name="Swing">Degrees to any side; elbows and knees, with 140, bend one way only.</param>
    /// <param name="Stance">Degrees about x at which a boxer holds it.</param>
    readonly record struct Joint(float Mass, float Swing, float Stance);

    static Joint JointOf(BodyPart part) => part switch
    {
        BodyPart.Hips => new(0.208f, 0, 0),
        BodyPart.Chest => new(0.208f, 30, 0),
        BodyPart.Head => new(0.067f, 40, 0),
        BodyPart.RightUpperArm => new(0.033f, 110, 35),
        BodyPart.LeftUpperArm => new(0.033f, 110, -35),
        BodyPart.RightLowerArm => new(0.025f, 140, 90),
        BodyPart.LeftLowerArm => new(0.025f, 140, -90),
        BodyPart.RightUpperLeg => new(0.075f, 80, -8),
        BodyPart.LeftUpperLeg => new(0.075f, 80, 22),
        BodyPart.RightLowerLeg => new(0.058f, -140, -14),
        BodyPart.LeftLowerLeg => new(0.058f, -140, -12),
        BodyPart.RightFoot => new(0.042f, 35, 22),
        BodyPart.LeftFoot => new(0.042f, 35, -10),
        _ => new(0.0125f, 35, 0),
    };

    /// <summary>Whether it falls by the laws of physics.</summary>
    public Bodies Bodies { get; set; }

    /// <summary>Of all bodies together.</summary>
    public float Mass { get; set; } = 12;

    /// <summary>A tag and a layer for each bone with a body.</summary>
    public string BodyTag { get; set; } = "";
    public string BodyLayer { get; set; } = "";

    void AddBody(Element bone, BodyPart part)
    {
        bool driven = Bodies == Bodies.Driven, left = part is BodyPart.LeftUpperArm or BodyPart.LeftLowerArm or BodyPart.LeftHand;
        Joint joint = JointOf(part);
        if (BodyTag.Length > 0) bone.Set("tag", BodyTag);
        if (BodyLayer.Length > 0) bone.Set("layer", BodyLayer);
        Element shape = ShapeOf(part).Set("friction", 0.6f);
        if (!driven) shape.Set("enabled", false);
        bone.Add(shape);
        Element body = new("Body3D", ("mass", Mass * joint.Mass), ("damping", 0.5f), ("angularDamping", 1.5f));
        if (driven) body.Set("canSleep", false);
        else body.Set("kind", BodyKind.Kinematic);
        bone.Add(body);

        Element held = new("DrivenJoint3D");
        if (part != BodyPart.Hips) held.Set("connected", "#" + PathTo(ParentOf(part)));
        if (MathF.Abs(joint.Swing) == 140) held.Set("hinge", true).Set("bend", joint.Swing > 0 ? new Vector2(-140, 5) : new Vector2(-5,
            140));
        else if (joint.Swing > 0) held.Set("swing", joint.Swing).Set("twist", new Vector2(-40, 40));
        if (driven)
        {
            held.Set("spring", part switch { BodyPart.Hips => 5000, BodyPart.Chest => 1500, _ => 500 });
            if (part == BodyPart.Hips) held.Set("response", 0.2f);
            if (joint.Stance != 0) held.Set("target", new Vector3(joint.Stance, 0, 0));
            if (left) held.Set("frame", new Vector3(0, 0, 180)); // so the same numbers with the sign of x changed mirror the right arm's
        }
        else held.Set("damper", 0.5f * Mass / 12); // lets it come to rest
        bone.Add(held);
    }

    Element ShapeOf(BodyPart part)
    {
        float h = height, arm = build.ArmWidth, leg = build.LegWidth, belly = build.Belly, chest = build.Chest;
        switch (part)
        {
            case BodyPart.Hips:
                return Box(new(belly * 1.7f, belly * 1.1f, belly * 1.2f), default);
            case BodyPart.Chest:
                float tall = (build.Neck - build.Waist) * 0.9f;
                return Box(new(chest * 1.8f, tall, chest * 1.2f), new(0, tall * 0.55f, 0));
            case BodyPart.Head:
                return new("SphereCollider3D", ("radius", build.Head * 0.92f * h), ("offset", new Vector3(0, build.Head * 0.88f * h, 0)));
            case BodyPart.LeftHand or BodyPart.RightHand:
                return new("SphereCollider3D", ("radius", build.Hand * h), ("offset", new Vector3(0, -build.Hand * 0.7f * h, 0)));
            case BodyPart.LeftFoot or BodyPart.RightFoot:
                return Box(new(leg * 1.8f, build.Ankle, leg * 3.4f), new(0, -build.Ankle / 2, leg * 0.75f));
            case BodyPart.LeftUpperArm or BodyPart.RightUpperArm:
                return Limb(arm, build.Shoulder - build.Elbow);
            case BodyPart.LeftLowerArm or BodyPart.RightLowerArm:
                return Limb(arm, build.Elbow - build.Wrist + (build.Jointed ? 0 : build.Hand));
            case BodyPart.LeftUpperLeg or BodyPart.RightUpperLeg:
                return Limb(leg, build.Leg - build.Knee);
            default:
                return Limb(leg, build.Knee - (build.Jointed ? build.Ankle : leg * 0.5f));
        }

        Element Box(Vector3 size, Vector3 offset) => new("BoxCollider3D", ("size", size * h), ("offset", offset * h));
        Element Limb(float radius, float length) => new("CapsuleCollider3D", ("radius", radius * h * 0.9f),
            ("height", MathF.Max(length + radius, radius * 2) * h), ("offset", new Vector3(0, -length / 2 * h, 0)));
    }
}
