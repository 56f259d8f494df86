/*
 * Builds human figures from SVG paths, standing at the origin with y negative upwards. Person
 * describes a figure by colours, hair, arms and hooks, and its Draw turns that into layers: first
 * what shares an outline, then the face, then Details. People makes a new Person at each access,
 * and a picture can take a copy with another mood. Strong and Baby have bodies of their own and
 * draw straight to the canvas, with Faces for eyes and mouth.
 */
namespace ryxTessolin.Art;

/// <summary>A person, who can be drawn into any picture, too. Paths of one side are drawn on both.</summary>
sealed record Person(SKColor Cloth)
{
    public SKColor Skin { get; init; } = Palette.Skin;
    public SKColor Hair { get; init; } = new(0x6b, 0x42, 0x2c);
    public SKColor Trousers { get; init; } = new(0x4a, 0x62, 0x9a);
    public Mood Mood { get; init; } = Mood.Glad;
    /// <summary>Its hair's front, over the forehead.</summary>
    public string Fringe { get; init; } = People.Short;
    /// <summary>Hair that falls behind the head.</summary>
    public string Back { get; init; } = "";
    /// <summary>From the shoulder to the hand, each.</summary>
    public string RightArm { get; init; } = "M44 -184 Q80 -160 80 -112";
    public string LeftArm { get; init; } = "M-44 -184 Q-80 -160 -80 -112";
    /// <summary>
    /// Gives bare, thinner legs and a body with a wide hem instead of trousers and a trunk; nothing
    /// else depends on it.
    /// </summary>
    public bool Skirt { get; init; }
    /// <summary>What else it wears: under the head's outline, and on all of it.</summary>
    public Action<SKCanvas>? Behind { get; init; }
    /// <summary>
    /// Behind is drawn before everything else and Worn after the hair, both inside the outline.
    /// Worn may cover the face, since eyes and mouth come later. Details comes last and gets no
    /// ink.
    /// </summary>
    public Action<SKCanvas>? Worn { get; init; }
    public Action<SKCanvas>? Details { get; init; }

    public void Draw(SKCanvas c)
    {
        // Later layers hide the ends of earlier ones: the trunk covers the tops of the legs at -76
        // and the starts of the arms at (44, -184), and the head covers the inner sides of the
        // ears. Moving a part in this order changes what is seen of it.
        Outlined(c, Faces.Ink, c =>
        {
            Behind?.Invoke(c);
            if (Back.Length > 0) Solid(c, Darker(Hair, 0.85f), Back, 7);
            Faces.PairOfLines(c, Skirt ? Skin : Trousers, Skirt ? 22 : 34, "M26 -76 V-24");
            Faces.Pair(c, Palette.Plum, "M8 -4 C6 -26 24 -30 38 -26 C54 -22 60 -10 56 -4 Z", 4);
            Arm(c, LeftArm);
            Arm(c, RightArm);
            Solid(c, Cloth, Skirt
                ? "M-44 -202 C-56 -150 -66 -110 -84 -66 C-40 -48 40 -48 84 -66 C66 -110 56 -150 44 -202 C26 -216 -26 -216 -44 -202 Z"
                : "M-48 -204 C-66 -150 -64 -96 -54 -66 C-30 -58 30 -58 54 -66 C64 -96 66 -150 48 -204 C28 -218 -28 -218 -48 -204 Z", 8);
            Faces.Pair(c, Skin, "M76 -304 C104 -310 106 -262 80 -264 Z", 4);
            Solid(c, Skin, People.Head, 9);
            // Empty means no fringe, as for a bald head or one under a crown or cap.
            if (Fringe.Length > 0) Solid(c, Hair, Fringe, 7);
            Worn?.Invoke(c);
        });
        Faces.Eyes(c, Mood, -284, 34);
        Faces.Mouth(c, Mood, -246);
        Details?.Invoke(c);
    }

    /// <summary>
    /// The hand sits at the path's last point, (80, -112) for the right arm unless another is set,
    /// so a path has to run from the shoulder to the hand.
    /// </summary>
    void Arm(SKCanvas c, string path)
    {
        using SKPath way = SKPath.ParseSvgPathData(path);
        Brushes.Limb(c, Cloth, 30, path);
        SKPoint hand = way.LastPoint;
        c.DrawCircle(hand, 16, Fill(Skin));
        c.DrawCircle(hand.X - 4, hand.Y - 4, 6, Fill(Lighter(Skin, 0.4f)));
    }
}

/// <summary>Those who live in the riddles. A grown one is 390 high.</summary>
static class People
{
    /// <summary>
    /// The chin is at -206 and the top at -372. Person.Draw and Baby share this path, and glasses,
    /// mask and hats are placed to fit it.
    /// </summary>
    public const string Head = "M-86 -284 C-88 -340 -52 -372 0 -372 C52 -372 88 -340 86 -284 C84 -236 48 -206 0 -206 C-48 -206 -84 -236 -86 -284 Z";
    public const string Short = "M-90 -286 C-104 -350 -58 -394 6 -390 C66 -388 104 -344 90 -286 C82 -306 76 -318 66 -326 C30 -318 -8 -322 -28 -342 C-40 -322 -76 -316 -90 -286 Z";
    const string Parted = "M-92 -262 C-112 -346 -60 -394 0 -392 C60 -394 112 -346 92 -262 C84 -300 50 -320 14 -352 C-16 -318 -80 -306 -92 -262 Z";
    const string Long = "M-96 -300 C-110 -230 -104 -190 -92 -176 H92 C104 -190 110 -230 96 -300 Z";

    static readonly SKColor grey = new(0xd8, 0xd4, 0xdc), brown = new(0xc4, 0x86, 0x5a), royal = new(0xb8, 0x6a, 0x34);

    public static Person Boy => new(Palette.Green) { Details = static c => Stroke(c, Palette.Cream, 10, "M-58 -140 Q0 -128 58 -140") };

    /// <summary>
    /// The hair colour stands twice, in Hair and in Behind, because a static lambda can't see the
    /// person: change both.
    /// </summary>
    public static Person Girl => new(Palette.Red)
    {
        Skirt = true, Hair = new(0xa8, 0x54, 0x2c), Fringe = Parted,
        Behind = static c => Faces.Pair(c, new(0xa8, 0x54, 0x2c), "M76 -300 C150 -330 150 -230 118 -196 C112 -226 90 -240 80 -262 Z", 6),
        Worn = static c => Faces.Pair(c, Palette.Blue, "M84 -296 C100 -318 112 -296 104 -284 C96 -272 82 -280 84 -296 Z", 3),
    };

    public static Person Father => new(Palette.Blue)
    {
        Trousers = new(0x50, 0x54, 0x6c), Hair = Palette.Ink, Skin = brown,
        Worn = static c => Solid(c, Palette.Ink, "M-34 -250 C-20 -266 -6 -262 0 -256 C6 -262 20 -266 34 -250 C20 -246 8 -246 0 -250 C-8 -246 -20 -246 -34 -250 Z", 3),
    };

    public static Person Mother => new(new(0x9c, 0x62, 0xb8)) { Skirt = true, Hair = Palette.Ink, Fringe = Parted, Back = Long };

    /// <summary>
    /// Beard and stick are Worn and get the outline; the glasses are Details, because in Worn the
    /// eyes would be drawn over them.
    /// </summary>
    public static Person Grandfather => new(new(0x8a, 0x6a, 0x4e))
    {
        Trousers = new(0x6a, 0x6a, 0x7a), Fringe = "",
        Worn = static c =>
        {
            Faces.Pair(c, grey, "M78 -276 C116 -284 112 -350 78 -342 C70 -326 76 -300 78 -276 Z", 5);
            Solid(c, grey, "M-80 -262 C-84 -190 -40 -166 0 -166 C40 -166 84 -190 80 -262 C60 -244 44 -262 0 -258 C-44 -262 -60 -244 -80 -262 Z", 7);
            Brushes.Limb(c, Palette.Wood, 12, "M100 -2 V-128 Q100 -148 84 -142");
        },
        Details = Glasses,
    };

    public static Person Grandmother => new(new(0x5a, 0x9c, 0x9a))
    {
        Skirt = true, Hair = grey, Fringe = Parted,
        Behind = static c => Solid(c, grey, "M-44 -384 C-50 -440 50 -440 44 -384 Z", 6),
        Details = static c =>
        {
            Glasses(c);
            Solid(c, Palette.Cream, "M-50 -130 H50 L58 -72 C30 -62 -30 -62 -58 -72 Z", 4);
        },
    };

    public static Person King => new(Palette.Blue)
    {
        Hair = royal, Fringe = "",
        Behind = static c => Solid(c, Palette.Red, "M-50 -206 C-100 -150 -112 -70 -112 -14 C-50 0 50 0 112 -14 C112 -70 100 -150 50 -206 Z", 8),
        Worn = static c =>
        {
            RoyalBeard(c);
            Solid(c, Palette.Gold, "M-72 -336 L-84 -420 L-42 -384 L0 -436 L42 -384 L84 -420 L72 -336 C40 -324 -40 -324 -72 -336 Z", 7);
            c.DrawCircle(0, -360, 10, Fill(Palette.Red));
        },
    };

    /// <summary>
    /// Uses a person's own coordinates, so another caller needs a head where Person.Draw has it.
    /// The order matters: the white collar covers the beard's lower part, and the last piece laps
    /// over the collar's upper edge by about 4 in the middle.
    /// </summary>
    public static void RoyalBeard(SKCanvas c)
    {
        Solid(c, royal, "M-84 -270 C-90 -196 -40 -160 0 -160 C40 -160 90 -196 84 -270 C60 -248 44 -264 0 -260 C-44 -264 -60 -248 -84 -270 Z", 7);
        Solid(c, SKColors.White, "M-64 -206 C-40 -220 40 -220 64 -206 C70 -190 62 -176 50 -176 C20 -158 -20 -158 -50 -176 C-62 -176 -70 -190 -64 -206 Z", 5);
        Solid(c, royal, "M-58 -250 C-40 -200 40 -200 58 -250 C40 -262 -40 -262 -58 -250 Z", 4);
    }

    public static Person Thief => new(new(0xe8, 0xe4, 0xea))
    {
        Mood = Mood.Calm, Trousers = Palette.Ink, Fringe = "",
        Worn = static c =>
        {
            // The clip repeats the sides of the trunk in Person.Draw, so the stripes end with the
            // shirt and stay off the sleeves beside it; change one with the other.
            Brushes.Within(c, "M-48 -204 C-66 -150 -64 -96 -54 -66 H54 C64 -96 66 -150 48 -204 Z",
                () => Stroke(c, Palette.Ink, 13, "M-70 -184 H70 M-70 -150 H70 M-70 -116 H70 M-70 -82 H70"));
            Solid(c, Palette.Ink, "M-88 -302 C-60 -318 60 -318 88 -302 V-264 C50 -252 18 -262 0 -268 C-18 -262 -50 -252 -88 -264 Z", 3);
            Solid(c, new(0x4a, 0x4a, 0x66), "M-88 -316 C-92 -400 92 -400 88 -316 C50 -336 -50 -336 -88 -316 Z", 7);
            // The eyes are ink and would vanish on the ink mask. These white ovals, 18 by 16
            // around the same centres, surround an eye of 9 by 12.
            foreach (int x in (int[])[-34, 34]) c.DrawOval(x, -284, 18, 16, Fill(SKColors.White));
        },
    };

    public static Person Cook => new(SKColors.White)
    {
        Hair = Palette.Earth,
        Worn = static c =>
        {
            // The hat's top is at about -461. Company leaves 467 above the ground (475 - 8), so
            // hardly 6 remain for the outline.
            Solid(c, SKColors.White, "M-70 -330 L-76 -372 C-124 -380 -110 -446 -60 -436 C-40 -470 40 -470 60 -436 C110 -446 124 -380 76 -372 L70 -330 C40 -320 -40 -320 -70 -330 Z", 8);
            Solid(c, Palette.Red, "M-46 -206 C-20 -190 20 -190 46 -206 L30 -182 L0 -196 L-30 -182 Z", 3);
        },
        Details = static c =>
        {
            foreach (int y in (int[])[-160, -130, -100]) c.DrawCircle(0, y, 5, Fill(Palette.Ink));
        },
    };

    /// <summary>
    /// The circles share the eyes' distance of 34 from the middle. With radius 26 their inner sides
    /// are at -8 and 8, where the bridge begins and ends.
    /// </summary>
    static void Glasses(SKCanvas c)
    {
        foreach (int x in (int[])[-34, 34]) c.DrawCircle(x, -282, 26, Line(Palette.Plum, 5));
        Stroke(c, Palette.Plum, 5, "M-8 -286 Q0 -292 8 -286");
    }

    /// <summary>All shoulders; his arms are up, to bear something.</summary>
    public static void Strong(SKCanvas c, Mood mood)
    {
        // The body doesn't depend on the mood. The arms come before the trunk, which hides where
        // they start; the hands reach 357 above the ground, about level with the head.
        Outlined(c, Faces.Ink, static c =>
        {
            Faces.PairOfLines(c, Palette.Skin, 40, "M34 -80 V-24");
            Faces.Pair(c, Palette.Plum, "M12 -4 C10 -28 28 -32 44 -28 C62 -24 68 -10 64 -4 Z", 4);
            foreach (string arm in (string[])["M88 -196 C150 -190 166 -230 152 -318", "M-88 -196 C-150 -190 -166 -230 -152 -318"])
                Brushes.Limb(c, Palette.Skin, 50, arm);
            foreach (int x in (int[])[-150, 150]) c.DrawCircle(x, -330, 27, Fill(Palette.Skin));
            Solid(c, Palette.Skin, "M-99 -216 C-124 -150 -76 -110 -60 -70 H60 C76 -110 124 -150 104 -216 C50 -236 -50 -236 -99 -216 Z", 9);
            Solid(c, Palette.Red, "M-62 -226 L-34 -224 C-20 -176 20 -176 34 -224 L62 -226 C62 -170 82 -130 64 -60 C30 -50 -30 -50 -64 -60 C-82 -130 -62 -170 -62 -226 Z", 8);
            Faces.Pair(c, Palette.Skin, "M66 -304 C90 -310 92 -266 70 -268 Z", 4);
            Solid(c, Palette.Skin, "M-74 -284 C-76 -330 -46 -358 0 -358 C46 -358 76 -330 74 -284 C72 -240 42 -212 0 -212 C-42 -212 -72 -240 -74 -284 Z", 8);
            Solid(c, Palette.Ink, "M-44 -254 C-66 -250 -64 -282 -50 -276 C-34 -268 -14 -272 0 -262 C14 -272 34 -268 50 -276 C64 -282 66 -250 44 -254 C28 -246 10 -250 0 -254 C-10 -250 -28 -246 -44 -254 Z", 3);
            Solid(c, Palette.Wood, "M-60 -118 C-20 -106 20 -106 60 -118 V-92 C20 -80 -20 -80 -60 -92 Z", 4);
        });
        Faces.Eyes(c, mood, -296, 30, 0.9f);
        if (mood != Mood.Glad) Faces.Mouth(c, mood, -240, 0.8f);
    }

    /// <summary>It sits.</summary>
    public static void Baby(SKCanvas c, Mood mood)
    {
        Outlined(c, Faces.Ink, static c =>
        {
            Faces.PairOfLines(c, Palette.Skin, 34, "M30 -34 Q70 -40 86 -22");
            Faces.Pair(c, Palette.Skin, "M76 -8 C70 -44 108 -52 110 -20 C108 -2 86 0 76 -8 Z", 4);
            Solid(c, Palette.Skin, "M-44 -116 C-62 -80 -60 -30 -46 -12 H46 C60 -30 62 -80 44 -116 Z", 6);
            foreach (string arm in (string[])["M40 -104 Q74 -96 72 -66", "M-40 -104 Q-74 -96 -72 -66"])
                Brushes.Limb(c, Palette.Skin, 26, arm);
            Solid(c, SKColors.White, "M-58 -54 C-30 -42 30 -42 58 -54 C60 -20 40 -4 0 -4 C-40 -4 -60 -20 -58 -54 Z", 6);
            c.Save();
            // Moves the grown figures' head 106 down, so that -284 becomes -178. Restore ends this
            // before the face is drawn, which is why the heights for eyes and mouth, -172 and
            // -138, are already the lowered ones.
            c.Translate(0, 106);
            Faces.Pair(c, Palette.Skin, "M78 -304 C106 -310 108 -262 82 -264 Z", 4);
            Solid(c, Palette.Skin, People.Head, 9);
            Stroke(c, Palette.Earth, 8, "M-2 -370 C-4 -402 34 -404 28 -382 C24 -372 12 -378 16 -386");
            c.Restore();
        });
        Faces.Eyes(c, mood, -172, 34, 1.1f);
        // A sad baby cries with its mouth open, in place of the curve that Mouth would draw.
        if (mood == Mood.Sad) Shape(c, Palette.Ink, "M-24 -116 C-20 -146 20 -146 24 -116 C10 -108 -10 -108 -24 -116 Z");
        else Faces.Mouth(c, mood, -138);
    }
}
