/*
 * Paints the bubble shooter's pictures on Skia canvases and hands them to the output under their
 * file names. Run lists them: its local Save pairs a picture with a small XML text, Interface adds
 * panels and icons, and Poster composes a scene from the same painters. Painters such as
 * CubInBubble draw at fixed pixel places, so whoever reuses one moves and scales the canvas first
 * and restores it afterwards. The table of balls feeds balls, icons, poster and rainbow, and its
 * order matters: Poster and Mini count it from 0, the internal methods from 1.
 */
namespace BrylloEnter.Art;

/// <summary>What the bubble shooter is painted with: a clearing in the wood, a mother bear, and her cubs in bubbles.</summary>
sealed class BubblePictures : Generator
{
    /// <summary>
    /// BubbleTutorial spells out the same folder in a path of its own, so the two have to change
    /// together.
    /// </summary>
    const string Folder = "casualgame/bryllo/art/";
    const int Unit = 80; // pixels of the scenery
    const int Bubble = 140; // and of what is played with: a ball is 94 wide

    /// <summary>Each colour has a sign, for those who can't tell the colours apart.</summary>
    static readonly (string Name, SKColor Color, string Sign)[] balls =
    [
        ("blue", Palette.Blue, "M48 24 C58 40 68 48 68 59 A20 20 0 0 1 28 59 C28 48 38 40 48 24 Z"),
        ("green", Palette.Green, "M28 66 C24 40 44 28 70 28 C72 54 58 72 34 68 L28 74 Z"),
        ("red", Palette.Red, "M48 70 C28 56 24 46 28 37 C33 28 44 29 48 38 C52 29 63 28 68 37 C72 46 68 56 48 70 Z"),
        ("violet", new(0x9a, 0x4f, 0xe0), "M48 24 L70 48 L48 72 L26 48 Z"),
        ("yellow", new(0xff, 0xcf, 0x2e), "M48 24 L55 40 L72 42 L59 54 L63 71 L48 62 L33 71 L37 54 L24 42 L41 40 Z"),
        ("orange", new(0xff, 0x84, 0x24), "M30 30 H66 V66 H30 Z"),
    ];

    public override void Run(GeneratorOutput output)
    {
        foreach ((string name, SKColor color, string sign) in balls) Save(name, 96, 96, c => Ball(c, color, sign), Bubble);
        Save("cub", 96, 96, CubInBubble, Bubble);
        Save("freecub", 96, 120, c => Bear(c, 48, 60, 0.62f, Palette.Wood), Bubble);
        Save("bear", 240, 300, c => Bear(c, 120, 150, 1.55f, Palette.Earth), 110);
        Save("rainbow", 96, 96, Rainbow, Bubble);

        Save("wood", 960, 1600, Wood, Unit);
        Save("canopy", 960, 480, Canopy, Unit);
        Save("trunk", 96, 512, Trunk, Unit);
        Save("stump", 256, 200, Stump, 110);
        Save("bed", 260, 120, Bed, 110);

        Save("dot", 32, 32, c => c.DrawCircle(16, 16, 13, Fill(SKColors.White)), 150);
        Save("ring", 96, 96, c => c.DrawCircle(48, 48, 41, Line(SKColors.White, 7)), Bubble);
        Save("spark", 32, 32, c => c.DrawCircle(16, 16, 14, Fill(SKColors.White)));
        Save("drop", 32, 32, c =>
        {
            c.DrawCircle(16, 16, 14, Fill(SKColors.White.WithAlpha(120)));
            c.DrawCircle(16, 16, 12, Line(SKColors.White, 3));
        });
        Save("glow", 96, 96, c => Glow(c, 48, 48, 48, SKColors.White), Bubble);
        Save("hand", 160, 200, Hand, 120);
        Interface(output);
        output.Poster("bubbles", Poster);

        // A higher unit makes the picture smaller in the game: 96 pixels are 0.96 units at the
        // default of 100, but about 0.69 at 140.
        void Save(string name, int width, int height, Action<SKCanvas> draw, int unit = 100)
        {
            output.Picture($"{Folder}{name}.png", width, height, draw);
            output.Text($"{Folder}{name}.png.xml", $"""<Texture><sprite pixelsPerUnit="{unit}"/></Texture>""");
        }
    }

    /// <summary>For the home screen: the mother bear below, her cubs among the bubbles.</summary>
    static void Poster(SKCanvas c)
    {
        // Moved up by 900, the meadow's edge at 1208 comes to 308, and 0.84 narrows the wood's 960
        // pixels to about 806. Restore keeps this from shifting what follows.
        c.Save();
        c.Translate(0, -900);
        c.Scale(0.84f, 1);
        Wood(c);
        c.Restore();
        // Digits are places in the table counted from 0, unlike those in the tutorial's rows: 0 is
        // blue, 4 yellow. A star is a cub, a dot a gap.
        string[] rows = ["00442*3311", "0442233*1", "4*22..331", "4422...11"];
        for (int row = 0; row < rows.Length; row++)
            for (int i = 0; i < rows[row].Length; i++)
            {
                if (rows[row][i] == '.') continue;
                c.Save();
                // Odd rows are moved by half the step of 82, and rows lie 71 apart, which is 82
                // times the sine of 60 degrees, so neighbouring balls touch. Row 1, place 2 starts
                // at 2 * 82 - 10 + 41 = 195 across and 41 down.
                c.Translate(i * 82 - 10 + (row & 1) * 41, row * 71 - 30);
                c.Scale(0.88f);
                if (rows[row][i] == '*') CubInBubble(c);
                else Ball(c, balls[rows[row][i] - '0'].Color, balls[rows[row][i] - '0'].Sign);
                c.Restore();
            }
        for (int i = 0; i < 5; i++) c.DrawCircle(388 + i * 13, 312 - i * 30, 7, Fill(SKColors.White));
        Bear(c, 300, 385, 1.1f, Palette.Earth);
        c.Save();
        c.Translate(336, 318);
        Ball(c, balls[2].Color, balls[2].Sign);
        c.Restore();
        Bear(c, 560, 420, 0.55f, Palette.Wood);
        Bear(c, 640, 432, 0.5f, Palette.Wood);
    }

    // ---- balls and bears ----

    /// <param name="number">The level texts' number of its colour.</param>
    internal static void Ball(SKCanvas c, int number) => Ball(c, balls[number - 1].Color, balls[number - 1].Sign);
    /// <summary>
    /// Numbers run from 1, blue, to 6, orange; another one falls outside the table and throws.
    /// </summary>
    internal static SKColor ColorOf(int number) => balls[number - 1].Color;

    static void Ball(SKCanvas c, SKColor color, string sign)
    {
        Outlined(c, 3.4f, c => c.DrawCircle(48, 48, 43.5f, Fill(color)));
        // The light sits at the upper left. From (36, 30) the plain colour is reached after 33
        // pixels, half of 66, and the farthest point of the rim is about 65 away, so the darkest
        // tone falls just on the lower right edge.
        c.DrawCircle(48, 48, 43.5f, new() { IsAntialias = true, Shader = SKShader.CreateRadialGradient(new(36, 30), 66,
            [Lighter(color, 0.42f), color, Darker(color, 0.72f)], [0, 0.5f, 1], SKShaderTileMode.Clamp) });
        Shape(c, Lighter(color, 0.62f).WithAlpha(205), sign);
        c.Save();
        c.RotateDegrees(-38, 30, 26);
        c.DrawOval(30, 22, 14, 7, Fill(SKColors.White.WithAlpha(225)));
        c.Restore();
        c.DrawCircle(17.5f, 41, 3.4f, Fill(SKColors.White.WithAlpha(200)));
    }

    internal static void CubInBubble(SKCanvas c)
    {
        Outlined(c, 3.4f, c => c.DrawCircle(48, 48, 43.5f, Fill(new(0xe4, 0xf6, 0xff))));
        c.DrawCircle(48, 48, 43.5f, Round(48, 48, 44, new(0xff, 0xff, 0xff), new(0xa8, 0xdc, 0xf6)));
        c.Save();
        // Corners of 43.5 on a square of 87 make a circle, the bubble's own. The bear reaches far
        // below it; what lies under y 91.5 is cut away, which leaves the head and the top of the
        // body.
        c.ClipRoundRect(new(SKRect.Create(4.5f, 4.5f, 87, 87), 43.5f, 43.5f));
        Bear(c, 48, 73, 0.78f, Palette.Wood);
        c.Restore();
        // The clip ended with Restore, and rim and glint now lie over the bear, which puts it
        // inside the bubble.
        c.DrawCircle(48, 48, 41, Line(SKColors.White.WithAlpha(190), 4));
        c.DrawOval(27, 21, 10, 5, Fill(SKColors.White.WithAlpha(230)));
    }

    /// <summary>From the front, 100 wide and 180 high at size 1, with its middle in a point.</summary>
    internal static void Bear(SKCanvas c, float x, float y, float size, SKColor fur)
    {
        SKColor light = Lighter(fur, 0.55f);
        c.Save();
        c.Translate(x, y);
        c.Scale(size);
        // Parts go from back to front: feet, body, arms, belly, ears and last the head, which
        // hides the ears' lower ends. Another order would change what covers what.
        Outlined(c, 4, c =>
        {
            Solid(c, fur, "M-24 62 A13 13 0 1 0 -24 88 H-12 A10 10 0 0 0 -6 72 Z M24 62 A13 13 0 1 1 24 88 H12 A10 10 0 0 1 6 72 Z", 4);
            Solid(c, fur, "M-34 26 C-44 60 -30 80 0 80 C30 80 44 60 34 26 C26 0 -26 0 -34 26 Z", 6);
            Solid(c, fur, "M-34 16 C-52 26 -54 46 -44 52 C-36 56 -30 44 -28 32 Z M34 16 C52 26 54 46 44 52 C36 56 30 44 28 32 Z", 4);
            c.DrawOval(0, 50, 20, 22, Fill(light));
            foreach (int side in (int[])[-1, 1])
            {
                c.DrawCircle(side * 36, -66, 18, Fill(fur));
                c.DrawCircle(side * 36, -66, 10, Fill(Palette.Rose));
            }
            Solid(c, fur, "M-52 -32 C-52 -66 -30 -80 0 -80 C30 -80 52 -66 52 -32 C52 -2 30 10 0 10 C-30 10 -52 -2 -52 -32 Z", 7);
        });
        c.DrawOval(0, -16, 23, 17, Fill(light));
        c.DrawOval(0, -25, 9, 6.5f, Fill(Palette.Ink));
        Stroke(c, Palette.Ink, 3.4f, "M0 -20 V-12 M-10 -10 Q-4 -4 0 -12 Q4 -4 10 -10");
        foreach (int side in (int[])[-1, 1])
        {
            c.DrawCircle(side * 23, -36, 7, Fill(Palette.Ink));
            // The 2 isn't multiplied by side, so both eyes have their glint at the upper left, at
            // x -25 and 21, as if lit by one lamp.
            c.DrawCircle(side * 23 - 2, -39, 2.5f, Fill(SKColors.White));
            c.DrawOval(side * 36, -20, 8, 5, Fill(Palette.Rose.WithAlpha(120)));
        }
        c.Restore();
    }

    internal static void Rainbow(SKCanvas c)
    {
        // Ordered by hue, the colours blend into their neighbours on the wheel. Repeating the
        // first at the end closes the circle without a seam: six colours give seven stops, 60
        // degrees apart.
        SKColor[] around = [.. balls.Select(b => b.Color).OrderBy(static b => b.Hue)];
        Outlined(c, 3.4f, c => c.DrawCircle(48, 48, 43.5f, Fill(SKColors.White)));
        using SKShader turning = SKShader.CreateSweepGradient(new(48, 48), [.. around, around[0]]);
        c.DrawCircle(48, 48, 43.5f, new() { IsAntialias = true, Shader = turning });
        Glow(c, 48, 48, 36, SKColors.White.WithAlpha(230));
        c.DrawOval(28, 24, 13, 7, Fill(SKColors.White.WithAlpha(230)));
    }

    // ---- the clearing ----

    static void Wood(SKCanvas c)
    {
        const int width = 960, height = 1600, ground = 1208; // the meadow's edge
        Down(c, new(0, 0, width, height), 250, ground, new(0xa9, 0xd6, 0xea), new(0xd6, 0xee, 0xf0), new(0xf1, 0xf6, 0xe4));
        // The fixed seed repeats the same wood in each run. Firs, tufts and flowers draw from this
        // one sequence, so one more call changes whatever is placed after it.
        Random random = new(3);
        foreach ((SKColor tone, int low, float high) in ((SKColor, int, float)[])
            [(new(0xc2, 0xe2, 0xdc), 1120, 250), (new(0xa9, 0xd3, 0xbf), 1170, 170)])
        {
            for (int x = -40; x < width + 40; x += 46) // firs, far away
            {
                // A fir has 55 to 100 percent of its row's height, so tops in the first row lie
                // between 870 and about 982. Feet are at least 88 wide and 46 apart, which leaves
                // no gaps between them.
                float top = low - high * (0.55f + random.NextSingle() * 0.45f), half = 44 + random.NextSingle() * 22;
                // Invariant keeps a dot in the fractions; with a culture's decimal comma the path
                // would read as other numbers.
                Shape(c, tone, FormattableString.Invariant($"M{x} {top} L{x + half} {low} H{x - half} Z"));
            }
            c.DrawRect(0, low - 1, width, height, Fill(tone));
        }
        Shape(c, new(0x8a, 0xc4, 0x6a), $"M0 {ground - 20} C200 {ground - 70} 420 {ground - 50} 560 {ground - 20} C700 {ground - 60} 860 {ground - 50} 960 {ground - 10} V{height} H0 Z");
        Light(c, $"M0 {ground + 40} C240 {ground} 700 {ground} 960 {ground + 36} V{height} H0 Z", new(0, ground), new(0, 1440),
            new(0x7c, 0xba, 0x58), new(0x4c, 0x8c, 0x48));
        for (int i = 0; i < 130; i++)
        {
            float x = random.NextSingle() * width, y = ground + 50 + random.NextSingle() * 300;
            Stroke(c, new SKColor(0x35, 0x74, 0x3a).WithAlpha(80), 4, FormattableString.Invariant($"M{x} {y} l-5 -13 M{x} {y} l1 -17 M{x} {y} l7 -12"));
        }
        for (int i = 0; i < 26; i++)
        {
            float x = random.NextSingle() * width, y = ground + 60 + random.NextSingle() * 280;
            SKColor petal = i % 3 == 0 ? new(0xff, 0xe9, 0xf0) : i % 3 == 1 ? new(0xf4, 0xf2, 0xd0) : new(0xd8, 0xe6, 0xfa);
            for (int k = 0; k < 5; k++)
            {
                (float sin, float cos) = MathF.SinCos(k * MathF.Tau / 5);
                // Five petals, 72 degrees apart; 4 down against 5 across flattens the flower, as
                // if seen at a slant.
                c.DrawCircle(x + cos * 5, y + sin * 4, 3.6f, Fill(petal));
            }
            c.DrawCircle(x, y, 2.6f, Fill(new(0xc9, 0x9a, 0x4a)));
        }
    }

    /// <summary>Leaves from above, behind which a level begins.</summary>
    static void Canopy(SKCanvas c)
    {
        Random random = new(7);
        (SKColor Color, int Edge)[] layers = [(new(0x2f, 0x6a, 0x46), 440), (new(0x3d, 0x82, 0x4c), 414), (new(0x4d, 0x97, 0x55), 384)];
        // The longest and darkest layer comes first; painted last, it would cover the others. A
        // strip of it stays in view below the next.
        foreach ((SKColor color, int edge) in layers)
        {
            c.DrawRect(0, 0, 960, edge - 20, Fill(color));
            // Ovals 50 wide and 34 apart overlap to a wavy hem. It reaches at most to edge + 17,
            // which is 457 for the longest layer and still on the canvas of 480.
            for (int x = -10; x < 980; x += 34) c.DrawOval(x, edge - 20, 25, 26 + random.Next(12), Fill(color));
        }
        for (int i = 0; i < 150; i++)
        {
            float x = random.NextSingle() * 960, y = random.NextSingle() * 370;
            c.Save();
            c.Translate(x, y);
            c.RotateDegrees(random.Next(50, 130));
            Shape(c, (i % 2 == 0 ? Lighter(layers[2].Color, 0.14f) : Darker(layers[2].Color, 0.88f)), "M0 -16 C12 -8 12 8 0 16 C-12 8 -12 -8 0 -16 Z");
            c.Restore();
        }
    }

    static void Trunk(SKCanvas c)
    {
        SKColor bark = Darker(Palette.Wood, 0.82f);
        c.DrawRect(3, 0, 90, 512, Fill(Palette.Ink));
        c.DrawRect(8, 0, 80, 512, Fill(bark));
        c.DrawRect(8, 0, 14, 512, Fill(Lighter(bark, 0.28f)));
        c.DrawRect(70, 0, 18, 512, Fill(Darker(bark, 0.75f)));
        Random random = new(9);
        for (int i = 0; i < 16; i++)
        {
            // One mark for each 32 of the 512 pixels, moved down by less than 10, which spreads
            // them along the whole trunk.
            float x = 26 + random.NextSingle() * 44, y = i * 32 + random.NextSingle() * 10;
            Stroke(c, Darker(bark, 0.7f), 4, FormattableString.Invariant($"M{x} {y + 3} q{random.Next(-5, 6)} 10 0 {14 + random.Next(8)}"));
        }
    }

    /// <summary>The shooter: a tree stump with a bowl on it. The number of moves is written on its front.</summary>
    internal static void Stump(SKCanvas c) => Outlined(c, 5, c =>
    {
        Solid(c, Palette.Wood, "M44 52 C42 110 34 150 12 184 C40 192 70 180 84 190 C110 196 146 196 172 190 C186 180 216 192 244 184 C222 150 214 110 212 52 Z", 9);
        c.DrawOval(128, 52, 84, 22, Fill(Lighter(Palette.Wood, 0.42f)));
        c.DrawOval(128, 52, 62, 15, Line(Palette.Wood, 4));
        Solid(c, Palette.Earth, "M72 16 H184 C184 46 164 64 128 64 C92 64 72 46 72 16 Z", 7);
        c.DrawOval(128, 17, 56, 11, Fill(Darker(Palette.Earth, 0.6f)));
    });

    /// <summary>Hay, on which freed cubs land.</summary>
    static void Bed(SKCanvas c)
    {
        SKColor hay = new(0xe6, 0xcf, 0x92);
        Random random = new(12);
        Outlined(c, 4.5f, c =>
        {
            Solid(c, hay, "M12 100 C8 66 50 40 130 40 C210 40 252 66 248 100 C210 114 50 114 12 100 Z", 8);
            for (int i = 0; i < 30; i++)
            {
                // A straw leans up to 18 pixels to either side and may rise by 9, but sinks by 2
                // at most.
                float x = 24 + random.NextSingle() * 212, y = 56 + random.NextSingle() * 44;
                Stroke(c, i % 2 == 0 ? Darker(hay, 0.78f) : Lighter(hay, 0.5f), 3.5f, FormattableString.Invariant($"M{x} {y} l{random.Next(-18, 19)} {random.Next(-9, 3)}"));
            }
        });
    }

    internal static void Hand(SKCanvas c) => Outlined(c, 6, c =>
        Solid(c, Palette.Cream, "M58 20 A14 14 0 0 1 86 20 V82 L92 74 A12 12 0 0 1 114 80 L118 84 A12 12 0 0 1 138 92 V140 C138 174 116 188 92 188 C66 188 56 174 44 154 L22 118 A13 13 0 0 1 44 104 L58 120 Z", 6));

    // ---- buttons and signs ----

    static void Interface(GeneratorOutput output)
    {
        Panel("panel", Palette.Cream, 48);
        Panel("plate", SKColors.White, 48);
        Icon("star", GoldStar);
        Icon("nostar", c => Shape(c, Palette.Ink.WithAlpha(120), Star));
        Icon("heart", static c => Outlined(c, 5, c =>
            Solid(c, Palette.Red, "M48 86 C18 62 8 48 12 30 C18 8 42 10 48 28 C54 10 78 8 84 30 C88 48 78 62 48 86 Z", 6)));
        Icon("gem", Gem);
        Icon("pause", c =>
        {
            c.DrawRoundRect(24, 20, 17, 56, 7, 7, Fill(Palette.Plum));
            c.DrawRoundRect(55, 20, 17, 56, 7, 7, Fill(Palette.Plum));
        });
        Icon("tick", c => Outlined(c, 5, c => Stroke(c, Palette.Green, 15, "M22 50 L42 70 L76 28")));
        Icon("aim", c =>
        {
            for (int i = 0; i < 5; i++) c.DrawCircle(16 + i * 12, 82 - i * 13, 6, Fill(Palette.Plum));
            c.DrawCircle(76, 20, 13, Line(Palette.Red, 7));
        });
        Icon("three", c =>
        {
            // Mini counts the table from 0: red, blue and yellow. At 0.46 a ball takes about 44
            // pixels, so two fit side by side, with the third above between them.
            Mini(c, 2, 40, 2);
            Mini(c, 50, 40, 0);
            Mini(c, 26, 4, 4);
        });
        Icon("swap", c => Stroke(c, SKColors.White, 9, "M22 40 Q48 10 74 36 M74 36 V18 M74 36 H57 M74 58 Q48 88 22 62 M22 62 V80 M22 62 H39"));

        // Unlike Save and Panel it writes no XML text, so an icon gets neither unit nor border
        // here.
        void Icon(string name, Action<SKCanvas> draw) => output.Picture($"{Folder}{name}.png", 96, 96, draw);

        // The corner radius is the border too, which keeps the round corners out of the part that
        // stretches. Of 112 pixels, 2 * 48 are border and 16 remain in the middle.
        void Panel(string name, SKColor color, int round)
        {
            output.Picture($"{Folder}{name}.png", 112, 112, c => c.DrawRoundRect(0, 0, 112, 112, round, round, Fill(color)));
            output.Text($"{Folder}{name}.png.xml", $"""<Texture><sprite border="{round} {round} {round} {round}"/></Texture>""");
        }

        static void Mini(SKCanvas c, float x, float y, int which)
        {
            c.Save();
            c.Translate(x, y);
            c.Scale(0.46f);
            Ball(c, balls[which].Color, balls[which].Sign);
            c.Restore();
        }
    }

    internal static void Gem(SKCanvas c) => Outlined(c, 5, c =>
    {
        Solid(c, new(0x3f, 0xd0, 0xd8), "M24 20 H72 L88 42 L48 84 L8 42 Z", 5);
        Shape(c, new(0xb8, 0xf4, 0xf4), "M34 22 H60 L66 42 H30 Z");
    });

    internal static void GoldStar(SKCanvas c) => Outlined(c, 5, c => Solid(c, Palette.Gold, Star, 5));

    /// <summary>
    /// Shared by the gold star and the empty one, so the two keep the same shape.
    /// </summary>
    const string Star = "M48 8 L60 34 L88 37 L67 56 L73 84 L48 70 L23 84 L29 56 L8 37 L36 34 Z";
}
