using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// The figures of the games. Each call makes a new one, which can be dressed further before it is written, and has moves that fit it:
/// <code>Cast.Soldier().Write(output, "harbour/soldier", Cast.SoldierMoves);</code>
/// </summary>
public static class Cast
{
    static readonly SKColor orc = new(0x86, 0xc0, 0x4e), troll = new(0xa4, 0x80, 0xd4), iron = new(0x57, 0x46, 0x50);

    // ---- armies: what has no colour here takes the material's ----

    public static Doll Soldier() => new(1.5f, Build.Small, new() { Hat = Hat.Helmet, Held = Held.Sword })
        { Bodies = Bodies.Limp, Mass = 28 };

    public static Doll Enemy() => new(1.5f, Build.Small, new()
    {
        Skin = orc, Hat = Hat.Horns, HatColor = iron, Held = Held.Club, Mood = Mood.Fierce, Belt = Palette.Ink,
    }) { Bodies = Bodies.Limp, Mass = 28 };

    /// <summary>Bools "Move", "Attack", "HitFly" and "BigJump".</summary>
    public static Move[] SoldierMoves => [Moves.Idle, Moves.Run.As("Move"), Moves.Strike, Moves.Fly.As("HitFly"), Moves.Leap.As("BigJump")];

    /// <summary>A giant, five units tall.</summary>
    public static Doll Boss()
    {
        Doll boss = new(5, Build.Giant, new()
        {
            Skin = troll, Trousers = Palette.Earth, Hat = Hat.Horns, HatColor = Palette.Stone, Mood = Mood.Fierce, Bare = true, Sides = 16,
        }) { Bodies = Bodies.Limp, Mass = 60 };
        Color bone = Doll.Tone(Palette.Bone), steel = Doll.Tone(Palette.Stone);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Vector3 mouth = boss.At(BodyPart.Head) + new Vector3(side * 0.24f, 0.34f, 0.72f);
            boss.Follow(BodyPart.Head).Rod(mouth, new(side * 0.15f, 1, 0.1f), bone, 8, (0, 0), (0.07f, 0), (0.055f, 0.13f), (0, 0.26f));
            BodyPart arm = side < 0 ? BodyPart.LeftUpperArm : BodyPart.RightUpperArm;
            Vector3 shoulder = boss.At(arm) + new Vector3(side * 0.04f, 0.05f, 0);
            Model model = boss.Follow(arm).Ball(shoulder, new(0.5f, 0.44f, 0.52f), steel, 16);
            foreach ((float x, float z) in ((float, float)[])[(0.5f, 0), (0.25f, 0.6f), (0.25f, -0.6f)])
            {
                Vector3 way = Vector3.Normalize(new(side * x, 0.9f, z));
                model.Rod(shoulder + way * 0.38f, way, bone, 8, (0.11f, 0), (0.07f, 0.14f), (0, 0.34f));
            }
        }
        return boss;
    }

    /// <summary>The bool "SmashFloor"; its blow calls OnSmashFloor, its end OnSmashFloorOver.</summary>
    public static Move[] BossMoves =>
        [Moves.Idle, Moves.Smash.As("SmashFloor").Call(0.6f, "OnSmashFloor").Call(1.45f, "OnSmashFloorOver")];

    public static Doll King() => new(2.2f, Build.Small, new()
    {
        Cloth = Palette.Blue, Trousers = Palette.Plum, Hat = Hat.Crown, Hair = Hair.Short, HairColor = Palette.Cream, Beard = true,
        Cape = Palette.Red, Scarf = Palette.Cream, Sides = 16,
    });

    /// <summary>Bools "Move" and "Die".</summary>
    public static Move[] KingMoves => [Moves.Idle, Moves.Walk.As("Move"), Moves.Die];

    // ---- riders ----

    static readonly DollLook[] riders =
    [
        new() { Cloth = Palette.Red, Trousers = Palette.Blue, Hat = Hat.Cap, HatColor = Palette.Blue, Hair = Hair.Short,
            Mood = Mood.Happy },
        new() { Cloth = Palette.Gold, Trousers = Palette.Plum, Hair = Hair.Tail, HairColor = Palette.Earth, Mood = Mood.Happy },
        new() { Cloth = Palette.Plum, Trousers = Palette.Plum, Hat = Hat.Hood, HatColor = Palette.Plum, Scarf = Palette.Red,
            Mood = Mood.Fierce },
        new() { Cloth = Palette.Apricot, Trousers = Palette.Cream, Hat = Hat.Ears, HatColor = Palette.Cream, Mood = Mood.Happy },
        new() { Cloth = Palette.Ink, Trousers = Palette.Stone, Hat = Hat.TopHat, HatColor = Palette.Ink, Scarf = Palette.Red },
        new() { Cloth = Palette.Green, Trousers = Palette.Earth, Hair = Hair.Crest, HairColor = Palette.Red, Mood = Mood.Happy },
    ];

    public static int RiderCount => riders.Length;

    /// <summary>One of several. Turning its upper legs about x spreads them.</summary>
    public static Doll Rider(int which) => new(1.7f, Build.Rider, riders[which] with { Sides = 14 }) { Bodies = Bodies.Limp };

    /// <summary>The float "Blend", from legs together to wide apart, and the bool "Win".</summary>
    public static Move[] RiderMoves => [Moves.Ride, Moves.Cheer.As("Win")];

    // ---- boxers ----

    static readonly DollLook[] rivals =
    [
        new() { Trousers = Palette.Plum, Hair = Hair.Crest, HairColor = Palette.Green, Mood = Mood.Fierce },
        new() { Trousers = Palette.Earth, Beard = true, HairColor = Palette.Earth, Mood = Mood.Fierce, Skin = new(0xd8, 0x98, 0x6c) },
        new() { Trousers = Palette.Ink, Hat = Hat.Hood, HatColor = Palette.Red, Mood = Mood.Fierce, Scarf = Palette.Ink },
        new() { Trousers = Palette.Amber, Hat = Hat.Band, HatColor = Palette.Ink, Hair = Hair.Tail, HairColor = Palette.Ink,
            Mood = Mood.Fierce },
        new() { Trousers = Palette.Stone, Hat = Hat.Horns, HatColor = iron, Skin = orc, Mood = Mood.Fierce },
        new() { Trousers = Palette.Gold, Hat = Hat.Crown, Skin = troll, Mood = Mood.Fierce, Cape = Palette.Red },
    ];

    public static int RivalCount => rivals.Length;

    /// <summary>Whom the boxer meets, from the first one to the champion, in blue gloves.</summary>
    public static Doll Rival(int which) => Boxer(rivals[which], Palette.Blue);

    /// <summary>
    /// Three units tall, and stands by the strength of its joints. The bones are called as its controller looks for them; the gloves are
    /// objects of their own, "boxing" in each hand.
    /// </summary>
    public static Doll Boxer(DollLook? look = null, SKColor? gloves = null)
    {
        Doll boxer = new(3, Build.Boxer, (look ?? new()
        {
            Trousers = Palette.Blue, Hat = Hat.Band, HatColor = Palette.Red, Hair = Hair.Short,
        }) with { Bare = true, Sides = 16 })
        {
            Bodies = Bodies.Driven, Rig = "Root", SkinName = "body01", BodyTag = "CanBeGrabbed",
            Names = new()
            {
                [BodyPart.Hips] = "Bip001/Tolm_Root", [BodyPart.Chest] = "Bip001 Pelvis/Tolm_Body", [BodyPart.Head] = "Tolm_Head",
                [BodyPart.LeftUpperArm] = "Tolm_UpperLeftArm", [BodyPart.LeftLowerArm] = "Tolm_LowerLeftArm",
                    [BodyPart.LeftHand] = "Tolm_LeftHand",
                [BodyPart.RightUpperArm] = "Tolm_UpperRightArm", [BodyPart.RightLowerArm] = "Tolm_LowerRightArm",
                [BodyPart.RightHand] = "Tolm_RightHand",
                [BodyPart.LeftUpperLeg] = "Tolm_UpperLeftLeg", [BodyPart.LeftLowerLeg] = "Tolm_LowerLeftLeg",
                    [BodyPart.LeftFoot] = "Tolm_LeftFoot",
                [BodyPart.RightUpperLeg] = "Tolm_UpperRightLeg", [BodyPart.RightLowerLeg] = "Tolm_LowerRightLeg",
                [BodyPart.RightFoot] = "Tolm_RightFoot",
            },
        };
        Color leather = Doll.Tone(gloves ?? Palette.Red), cuff = Doll.Tone(Palette.Cream);
        foreach ((BodyPart hand, string name, int thumb) in ((BodyPart, string, int)[])
            [(BodyPart.LeftHand, "Bip001 L Hand/boxing", 1), (BodyPart.RightHand, "Bip001 R Hand/boxing", -1)])
            boxer.Hang(hand, name, new(0, -0.14f, 0), new Model()
                .Ball(new(0, -0.05f, 0.02f), new(0.25f, 0.27f, 0.27f), leather, 16)
                .Ball(new(thumb * 0.17f, 0.0f, 0.17f), new(0.11f, 0.16f, 0.12f), leather, 12)
                .Rod(new(0, 0.1f, 0), Vector3.UnitY, cuff, 16, (0.15f, 0), (0.17f, 0.02f), (0.16f, 0.13f), (0.12f, 0.15f)));
        return boxer;
    }
}
