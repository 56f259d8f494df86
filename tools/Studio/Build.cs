namespace ContentBuilder;

/// <summary>How a doll is grown: heights and widths as shares of its height, from the ground up.</summary>
public sealed record Build
{
    public float Ankle { get; init; } = 0.06f;
    public float Knee { get; init; } = 0.16f;
    public float Leg { get; init; } = 0.29f;
    public float Hips { get; init; } = 0.32f;
    public float Waist { get; init; } = 0.42f;
    public float Wrist { get; init; } = 0.335f;
    public float Elbow { get; init; } = 0.46f;
    public float Shoulder { get; init; } = 0.575f;
    public float Neck { get; init; } = 0.635f;

    /// <summary>How far from the middle the limbs hang.</summary>
    public float LegsApart { get; init; } = 0.062f;
    public float ArmsApart { get; init; } = 0.145f;

    // radii
    public float LegWidth { get; init; } = 0.052f;
    public float ArmWidth { get; init; } = 0.04f;
    public float Hand { get; init; } = 0.052f;
    public float Belly { get; init; } = 0.122f;
    public float Chest { get; init; } = 0.118f;
    public float Head { get; init; } = 0.185f;

    /// <summary>Hands and feet have joints, too.</summary>
    public bool Jointed { get; init; }

    /// <summary>Turning the upper legs about their own x spreads them, as who stands astride needs it.</summary>
    public bool Astride { get; init; }

    /// <summary>Three heads high, as all figures of the game are; for crowds.</summary>
    public static Build Small { get; } = new();

    /// <summary>Longer legs and a smaller head, for those that are seen from near.</summary>
    public static Build Tall { get; } = new()
    {
        Ankle = 0.055f, Knee = 0.2f, Leg = 0.375f, Hips = 0.41f, Waist = 0.5f, Wrist = 0.4f, Elbow = 0.525f, Shoulder = 0.655f,
            Neck = 0.715f,
        ArmsApart = 0.135f, Head = 0.145f, Belly = 0.1f, Chest = 0.112f, LegWidth = 0.05f, ArmWidth = 0.036f, Hand = 0.046f,
    };

    public static Build Rider { get; } = Tall with { Astride = true };

    /// <summary>Broad, with large fists, and jointed in fifteen places: who stands and strikes by his joints.</summary>
    public static Build Boxer { get; } = new()
    {
        Ankle = 0.053f, Knee = 0.26f, Leg = 0.46f, Hips = 0.483f, Waist = 0.56f, Wrist = 0.427f, Elbow = 0.587f, Shoulder = 0.76f,
            Neck = 0.817f,
        LegsApart = 0.057f, ArmsApart = 0.14f, LegWidth = 0.045f, ArmWidth = 0.042f, Hand = 0.06f, Belly = 0.098f, Chest = 0.122f,
            Head = 0.135f,
        Jointed = true,
    };

    /// <summary>All shoulders and arms.</summary>
    public static Build Giant { get; } = new()
    {
        Ankle = 0.05f, Knee = 0.13f, Leg = 0.24f, Hips = 0.28f, Waist = 0.4f, Wrist = 0.27f, Elbow = 0.45f, Shoulder = 0.62f, Neck = 0.66f,
        LegsApart = 0.085f, ArmsApart = 0.23f, LegWidth = 0.066f, ArmWidth = 0.062f, Hand = 0.085f, Belly = 0.165f, Chest = 0.2f,
            Head = 0.165f,
    };
}
