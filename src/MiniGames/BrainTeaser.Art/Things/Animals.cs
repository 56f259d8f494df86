/*
 * Paints animals on a Skia canvas from path strings, most of them standing on y 0 with x 0 in the
 * middle, so that heights are negative. A property such as Cat builds a new Animal, which only
 * holds colours, half paths and callbacks; nothing is painted until Draw runs through its fixed
 * order of layers. Defaults taken from Color are worked out at construction, so a copy made with
 * another Color keeps the old Light. Penguin, Hen, Bird, Chick and Fish have another build and
 * paint at once, by the same scheme: outlined shapes from back to front, then eyes and small parts
 * on top.
 */
namespace ryxTessolin.Art;

/// <summary>An animal that sits and looks at us, 330 high without its ears. Paths of one side are drawn on both.</summary>
sealed record Animal(SKColor Color)
{
    /// <summary>Belly and muzzle.</summary>
    public SKColor Light { get; init; } = Lighter(Color, 0.55f);
    public Mood Mood { get; init; } = Mood.Calm;
    /// <summary>
    /// Drawn for the side where x is positive and paired by Faces.Pair. Empty means that Draw
    /// leaves the ears out, as for animals which draw theirs in Over.
    /// </summary>
    public string Ear { get; init; } = "";
    public string EarInside { get; init; } = "";
    public SKColor Inside { get; init; } = Lighter(Palette.Rose, 0.35f);
    /// <summary>
    /// An open line in the coat's colour, 20 thick and not mirrored, so it shows on one side only.
    /// A tail of another colour or width belongs in Behind.
    /// </summary>
    public string Tail { get; init; } = "";
    public SKColor Nose { get; init; } = Palette.Ink;
    /// <summary>
    /// False leaves out the whole standard face, so Details must then draw the eyes and mouth.
    /// </summary>
    public bool Muzzle { get; init; } = true;
    public bool Whiskers { get; init; }
    /// <summary>
    /// Painted first within the outline, so that body and head cover its inner ends, as with the
    /// lion's mane.
    /// </summary>
    public Action<SKCanvas>? Behind { get; init; }
    /// <summary>Patterns of its coat: on the body, and on the head.</summary>
    public string Marks { get; init; } = "";
    public SKColor MarksColor { get; init; } = Palette.Ink;
    /// <summary>
    /// Painted last within the outline and not held to the head, for parts that lie on top of it,
    /// such as hanging ears.
    /// </summary>
    public Action<SKCanvas>? Over { get; init; }
    /// <summary>
    /// Painted after the outlined shapes but before the standard face, which therefore covers it
    /// where both are drawn.
    /// </summary>
    public Action<SKCanvas>? Details { get; init; }

    /// <summary>
    /// Body and Head are whole outlines, not halves. The body starts at -180 and the head reaches
    /// down to -148, so the head hides the neck by an overlap of 32.
    /// </summary>
    const string Body = "M-66 -180 C-112 -120 -110 -8 0 -6 C110 -8 112 -120 66 -180 Z";
    const string Head = "M-104 -228 C-108 -306 -58 -332 0 -332 C58 -332 108 -306 104 -228 C100 -172 56 -148 0 -148 C-56 -148 -100 -172 -104 -228 Z";

    public void Draw(SKCanvas c)
    {
        // The lambda's own c hides the method's, so these shapes go to the canvas that Outlined
        // hands over. Their order is the depth: tail and ears come before body and head, which
        // cover their roots.
        Outlined(c, Faces.Ink, c =>
        {
            Behind?.Invoke(c);
            if (Tail.Length > 0) Limb(c, Color, 20, Tail);
            if (Ear.Length > 0) Faces.Pair(c, Color, Ear, 6);
            if (EarInside.Length > 0) Faces.Pair(c, Inside, EarInside, 0);
            Solid(c, Color, Body, 10);
            c.DrawOval(0, -78, 52, 60, Fill(Light));
            Faces.Pair(c, Color, "M22 -4 C18 -40 84 -42 88 -4 Z", 5);
            // The cast gives the collection expression a type, which foreach needs. The arms come
            // after belly and feet to lie in front of them, and before the head, which covers the
            // shoulders.
            foreach (string arm in (string[])["M-62 -134 Q-70 -90 -40 -76", "M62 -134 Q70 -90 40 -76"]) Limb(c, Color, 28, arm);
            Solid(c, Color, Head, 11);
            // Marks may run past the head, since Within keeps them to its outline: the cat's
            // stripes start at -340 though the head ends at -332. Marks on the body have to go
            // through Over.
            Within(c, Head, () =>
            {
                if (Marks.Length > 0) Faces.Pair(c, MarksColor, Marks, 0);
            });
            Over?.Invoke(c);
        });
        Details?.Invoke(c);
        // Mood, Nose and Whiskers are read only below this line, so they have no effect without a
        // muzzle. Light still colours the belly.
        if (!Muzzle) return;
        Oval(c, Light, 0, -192, 92, 66);
        Faces.Eyes(c, Mood, -242, 46, 1.1f);
        Solid(c, Nose, "M-17 -216 C-17 -226 17 -226 17 -216 C17 -204 6 -198 0 -198 C-6 -198 -17 -204 -17 -216 Z", 3);
        // Both mouths start with a line down from the nose's lower edge at -198. The sad one has
        // its ends at -170 and its control point at -192, so its middle rises to -181 and the
        // corners hang; the other is two arcs that sag.
        Stroke(c, Palette.Ink, 4.5f, Mood == Mood.Sad ? "M0 -198 V-186 M-20 -170 Q0 -192 20 -170" : "M0 -198 V-186 M-24 -188 Q-12 -170 0 -186 Q12 -170 24 -188");
        if (Whiskers) Faces.PairOfLines(c, Palette.Ink.WithAlpha(150), 3, "M56 -200 L122 -212 M56 -190 L124 -186 M54 -180 L116 -162");
    }
}

/// <summary>The animals that riddles share.</summary>
static class Animals
{
    /// <summary>
    /// Pink and grey are shared with Snout and Trunk, so that these match the pig and the elephant
    /// when drawn alone.
    /// </summary>
    static readonly SKColor pink = new(0xff, 0xb0, 0xb4), orange = new(0xf2, 0x9a, 0x48), yellow = new(0xff, 0xd8, 0x58),
        slate = new(0x3e, 0x48, 0x66), grey = new(0x8f, 0xa3, 0xbd);

    /// <summary>
    /// The first mark has its straight edge on x 0, so it and its mirror image join into one stripe
    /// down the forehead.
    /// </summary>
    public static Animal Cat => new(orange)
    {
        Ear = "M40 -316 L94 -382 C108 -340 108 -290 96 -262 Z", EarInside = "M62 -322 L88 -356 C94 -330 94 -300 90 -290 Z",
        Tail = "M70 -20 Q150 -20 136 -90 Q126 -130 150 -140",
        Whiskers = true, Nose = Palette.Rose,
        Marks = "M0 -340 L12 -340 L4 -290 H0 Z M24 -340 H40 L26 -300 Z M112 -250 L74 -240 L112 -228 Z", MarksColor = Darker(orange, 0.7f),
    };

    /// <summary>
    /// The ears hang over the sides of the head, so they are drawn in Over; through Ear they would
    /// end up behind it.
    /// </summary>
    public static Animal Dog => new(new(0xc8, 0x8c, 0x58))
    {
        Tail = "M74 -24 Q130 -34 132 -92", Light = Palette.Cream,
        Over = static c => Faces.Pair(c, new(0x84, 0x54, 0x38), "M58 -318 C110 -344 142 -262 124 -206 C112 -178 90 -196 90 -228 C90 -262 84 -296 58 -318 Z", 7),
    };

    /// <summary>
    /// Its ears reach up to about -460, so it needs far more room above than the head's 332.
    /// </summary>
    public static Animal Rabbit => new(new(0xf4, 0xf0, 0xf6))
    {
        Ear = "M14 -310 C4 -390 20 -456 46 -460 C76 -456 80 -380 62 -306 Z",
        EarInside = "M28 -320 C24 -380 32 -430 46 -436 C60 -430 62 -370 50 -318 Z",
        Nose = Palette.Rose, Light = SKColors.White,
    };

    public static Animal Bear => new(new(0x96, 0x64, 0x42))
    {
        Ear = "M54 -306 C50 -366 120 -372 118 -312 C116 -282 80 -276 54 -306 Z",
        EarInside = "M72 -306 C70 -342 104 -344 104 -314 C102 -296 84 -292 72 -306 Z", Inside = new(0xd6, 0xa8, 0x7c),
        Light = new(0xe4, 0xbe, 0x92),
    };

    public static Animal Lion => new(new(0xf4, 0xb8, 0x52))
    {
        Tail = "M70 -20 Q140 -10 146 -80",
        Behind = static c =>
        {
            // The tuft's centre lies 20 above the tail's end at (146, -80) and its radius is 22,
            // so the two join.
            c.DrawCircle(146, -100, 22, Fill(new(0xa8, 0x58, 0x28)));
            // Discs on an ellipse round the head, starting at (112, -240). SinCos returns the sine
            // first, hence y before x. The count must stay even for the two browns to alternate
            // all the way round: disc 13 is odd and meets disc 0.
            for (int i = 0; i < 14; i++)
            {
                (float y, float x) = MathF.SinCos(i * MathF.Tau / 14);
                c.DrawCircle(x * 112, -240 + y * 104, 38, Fill(i % 2 == 0 ? new(0xa8, 0x58, 0x28) : new(0xbc, 0x68, 0x30)));
            }
        },
        Over = static c => Faces.Pair(c, new(0xf4, 0xb8, 0x52), "M58 -304 C56 -354 116 -350 108 -300 C104 -280 76 -282 58 -304 Z", 5),
    };

    /// <summary>
    /// The face patch has the same colour as Light, so the muzzle that Draw puts on it blends in.
    /// </summary>
    public static Animal Monkey => new(new(0x8a, 0x58, 0x3e))
    {
        Ear = "M90 -262 C110 -296 152 -276 146 -236 C140 -204 106 -202 92 -216 Z",
        EarInside = "M102 -252 C114 -270 136 -260 132 -236 C128 -220 112 -218 104 -226 Z", Inside = new(0xf0, 0xc8, 0x9c),
        Tail = "M70 -20 Q160 -10 150 -90 Q140 -140 112 -110", Light = new(0xf0, 0xc8, 0x9c),
        Over = static c => Solid(c, new(0xf0, 0xc8, 0x9c), "M0 -284 C24 -312 84 -296 78 -240 C92 -190 48 -156 0 -156 C-48 -156 -92 -190 -78 -240 C-84 -296 -24 -312 0 -284 Z", 0),
    };

    public static Animal Pig => new(pink)
    {
        Ear = "M44 -314 C56 -360 110 -376 118 -366 C126 -330 112 -290 92 -276 Z",
        Tail = "M78 -40 Q120 -50 112 -72 Q98 -84 104 -56 Q118 -40 132 -62", Nose = Darker(pink, 0.84f),
        Details = static c =>
        {
            Faces.Eyes(c, Mood.Glad, -242, 50, 1.1f);
            Snout(c);
            Stroke(c, Palette.Ink, 4.5f, "M-20 -164 Q0 -154 20 -164");
        },
        Muzzle = false,
    };

    /// <summary>
    /// Body patches come from Over because Marks reach only the head.
    /// </summary>
    public static Animal Cow => new(SKColors.White)
    {
        Ear = "M88 -276 C120 -310 164 -290 160 -268 C146 -240 108 -240 92 -250 Z", Tail = "M74 -20 Q136 -20 134 -84",
        Light = new(0xf6, 0xc4, 0xb4), Nose = new(0xc0, 0x7a, 0x74),
        Behind = static c => Faces.Pair(c, Palette.Bone, "M44 -318 C36 -366 66 -380 70 -390 C92 -370 90 -330 74 -306 Z", 4),
        Marks = "M30 -340 H120 V-230 C90 -200 40 -210 28 -250 C20 -290 24 -310 30 -340 Z", MarksColor = new(0x50, 0x44, 0x4c),
        Over = static c => Faces.Pair(c, new(0x50, 0x44, 0x4c), "M66 -176 C102 -130 104 -90 96 -60 C76 -70 66 -110 56 -140 Z", 0),
        Details = static c =>
        {
            // White discs at the very place where Draw then puts the eyes, 46 to each side at
            // -242, so that these stand out from the dark patches.
            foreach (int x in (int[])[-46, 46]) c.DrawOval(x, -242, 15, 18, Fill(SKColors.White));
        },
    };

    public static Animal Elephant => new(grey)
    {
        Ear = "M76 -310 C130 -350 196 -310 186 -236 C180 -176 130 -150 92 -184 Z",
        EarInside = "M98 -296 C136 -318 172 -292 166 -238 C160 -196 128 -182 104 -202 Z", Tail = "M76 -30 Q120 -30 126 -64",
        Muzzle = false,
        Details = static c =>
        {
            Faces.Eyes(c, Mood.Calm, -244, 50, 1.1f);
            // The tusks come before the trunk, which covers their roots at x 30.
            Outlined(c, 3.6f, static c => Faces.Pair(c, SKColors.White, "M30 -188 C34 -160 50 -150 62 -154 C60 -170 56 -184 54 -194 Z", 2));
            Trunk(c);
        },
    };

    /// <summary>It lies where the elephant's face has it, and so does the pig's snout.</summary>
    public static void Trunk(SKCanvas c)
    {
        Outlined(c, 3.6f, static c => Solid(c, grey, "M-30 -226 C-30 -244 30 -244 30 -226 C34 -170 30 -130 44 -112 C56 -100 70 -110 74 -120 C92 -116 90 -84 62 -74 C24 -64 -6 -90 -14 -130 C-20 -170 -30 -190 -30 -226 Z", 7));
        // The creases move to the right as they go down, following the bend of the trunk.
        Stroke(c, Darker(grey, 0.7f), 3, "M-20 -200 H14 M-16 -176 H16 M-12 -152 H18 M-4 -126 L22 -136");
    }

    /// <summary>
    /// Its middle is at (0, -200), so a caller who wants it elsewhere has to move the canvas first.
    /// </summary>
    public static void Snout(SKCanvas c)
    {
        Outlined(c, 3, static c =>
            Solid(c, Darker(pink, 0.94f), "M-44 -200 C-44 -234 44 -234 44 -200 C44 -166 -44 -166 -44 -200 Z", 5));
        foreach (int x in (int[])[-16, 16]) c.DrawOval(x, -200, 7, 12, Fill(Darker(pink, 0.55f)));
    }

    /// <summary>
    /// The tail is drawn in Behind because Tail would give it the coat's colour and a width of 20
    /// instead of rose and 11.
    /// </summary>
    public static Animal Mouse => new(new(0xa8, 0x9a, 0x9c))
    {
        Ear = "M44 -300 C40 -390 168 -388 160 -300 C152 -236 76 -240 44 -300 Z",
        EarInside = "M68 -302 C66 -358 142 -356 136 -302 C130 -262 86 -264 68 -302 Z", Whiskers = true, Nose = Palette.Rose,
        Behind = static c => Stroke(c, Palette.Rose, 11, "M70 -16 C160 0 160 -70 130 -96 C110 -116 140 -130 150 -114"),
    };

    /// <summary>
    /// The bumps for the eyes sit on top of the head, so they are drawn in Over, and Details sets
    /// the eyes into them at x -60 and 60.
    /// </summary>
    public static Animal Frog => new(new(0x74, 0xbe, 0x48))
    {
        Muzzle = false, Light = new(0xe4, 0xf0, 0xa8),
        Over = static c => Faces.Pair(c, new(0x74, 0xbe, 0x48), "M24 -306 C20 -372 96 -374 98 -306 C90 -270 40 -270 24 -306 Z", 6),
        Details = static c =>
        {
            foreach (int x in (int[])[-60, 60])
            {
                c.DrawCircle(x, -318, 25, Fill(SKColors.White));
                Eye(c, x, -316, 22, 28);
                c.DrawOval(x * 1.2f, -212, 15, 10, Fill(Palette.Rose.WithAlpha(110)));
            }
            // The two strokes of length 1 are 5.5 wide and so show as dots above the mouth.
            Stroke(c, Palette.Ink, 5.5f, "M-62 -232 Q0 -170 62 -232 M-8 -252 v1 M8 -252 v1");
        },
    };

    public static void Penguin(SKCanvas c)
    {
        Outlined(c, Faces.Ink, static c =>
        {
            Faces.Pair(c, Palette.Amber, "M10 -4 C6 -34 66 -38 78 -4 Z", 4);
            Faces.Pair(c, slate, "M66 -190 C120 -160 138 -100 120 -72 C96 -80 74 -120 66 -150 Z", 6);
            Solid(c, slate, "M0 -330 C74 -330 92 -262 90 -190 C108 -110 100 -14 0 -14 C-100 -14 -108 -110 -90 -190 C-92 -262 -74 -330 0 -330 Z", 10);
        });
        // The white front comes after the outlined part, so it gets no outline of its own.
        Shape(c, SKColors.White, "M0 -272 C20 -300 72 -290 68 -236 C66 -210 58 -204 60 -180 C84 -110 70 -30 0 -30 C-70 -30 -84 -110 -60 -180 C-58 -204 -66 -210 -68 -236 C-72 -290 -20 -300 0 -272 Z");
        Faces.Eyes(c, Mood.Calm, -244, 36);
        Outlined(c, 3, static c => Solid(c, Palette.Amber, "M-22 -226 C-10 -240 10 -240 22 -226 C14 -206 4 -200 0 -200 C-4 -200 -14 -206 -22 -226 Z", 3));
    }

    /// <summary>A bird from the side, looking to the right.</summary>
    public static void Hen(SKCanvas c) => Fowl(c, new(0xfa, 0xf2, 0xe6), static c =>
    {
        Solid(c, Palette.Red, "M36 -268 C20 -300 46 -316 56 -296 C62 -326 92 -322 88 -296 C108 -306 116 -284 96 -264 Z", 5);
        Solid(c, Palette.Red, "M98 -206 C92 -176 112 -164 118 -182 C122 -196 116 -204 112 -210 Z", 3);
    });

    public static void Bird(SKCanvas c) => Fowl(c, new(0x5c, 0xae, 0xe8), static c =>
        Stroke(c, new(0x3c, 0x84, 0xc8), 8, "M60 -262 Q40 -300 56 -306 M66 -262 Q66 -300 82 -302"));

    /// <summary>
    /// Shared by Hen and Bird: tail and wing are darker shades of the given colour, and comb adds
    /// what sits on the head.
    /// </summary>
    static void Fowl(SKCanvas c, SKColor color, Action<SKCanvas> comb)
    {
        Outlined(c, Faces.Ink, c =>
        {
            Stroke(c, Palette.Amber, 10, "M-14 -50 V-6 H12 M26 -50 V-6 H52");
            // It has to run before the body, whose head reaches up to -276 and so covers the lower
            // ends of comb or crest.
            comb(c);
            Solid(c, Palette.Amber, "M102 -238 L146 -218 L104 -204 Z", 4);
            Solid(c, Darker(color, 0.86f), "M-84 -120 C-150 -140 -168 -200 -150 -222 C-130 -214 -110 -210 -96 -190 C-100 -220 -90 -236 -76 -240 C-50 -200 -50 -150 -84 -120 Z", 6);
            Solid(c, color, "M70 -276 C104 -276 116 -240 108 -206 C118 -130 90 -44 6 -42 C-84 -42 -112 -106 -104 -166 C-60 -140 16 -150 28 -222 C34 -256 44 -276 70 -276 Z", 10);
            Solid(c, Darker(color, 0.9f), "M-58 -130 C-20 -150 30 -140 44 -112 C30 -76 -30 -70 -58 -130 Z", 6);
        });
        Eye(c, 76, -234, 16, 20);
        c.DrawOval(66, -208, 13, 8, Fill(Palette.Rose.WithAlpha(110)));
    }

    public static void Chick(SKCanvas c)
    {
        Outlined(c, Faces.Ink, static c =>
        {
            Stroke(c, Palette.Amber, 9, "M-24 -34 V-6 H-40 M24 -34 V-6 H40");
            Stroke(c, yellow, 9, "M0 -200 Q-14 -226 -24 -222 M2 -200 Q6 -232 18 -226");
            Solid(c, yellow, "M0 -206 C50 -206 72 -170 68 -134 C104 -90 76 -24 0 -24 C-76 -24 -104 -90 -68 -134 C-72 -170 -50 -206 0 -206 Z", 10);
            // The wings come after the body here, as they lie on it.
            Faces.Pair(c, Darker(yellow, 0.93f), "M66 -116 C100 -110 110 -78 98 -66 C80 -70 66 -90 66 -116 Z", 4);
        });
        Faces.Eyes(c, Mood.Calm, -150, 32);
        Outlined(c, 2.6f, static c => Solid(c, Palette.Amber, "M-16 -136 L0 -146 L16 -136 L0 -122 Z", 2));
    }

    /// <summary>It looks to the right, and lies around the origin.</summary>
    public static void Fish(SKCanvas c)
    {
        SKColor scales = new(0xff, 0x8a, 0x3c);
        // Used twice, as the shape that is filled and as the limit for the stripes, so the two
        // can't drift apart.
        const string body = "M-110 0 C-70 -84 60 -100 140 0 C60 100 -70 84 -110 0 Z";
        Outlined(c, Faces.Ink, c =>
        {
            Solid(c, Darker(scales, 0.88f), "M-86 0 C-130 -80 -176 -76 -170 -66 C-150 -30 -150 30 -170 66 C-176 76 -130 80 -86 0 Z M-30 -66 C-20 -120 50 -112 60 -96 L70 -50 Z M-10 60 C-10 100 40 104 44 92 L40 50 Z", 6);
            Solid(c, scales, body, 10);
        });
        // The stripes run to 110 above and below the middle, well past the body, and are cut off
        // at its edge.
        Within(c, body, () => Stroke(c, SKColors.White, 22, "M36 -110 Q66 0 36 110 M-60 -100 Q-34 0 -60 100"));
        Eye(c, 92, -16, 20, 25);
        Stroke(c, Palette.Ink, 4.5f, "M132 14 Q118 26 104 22");
    }
}
