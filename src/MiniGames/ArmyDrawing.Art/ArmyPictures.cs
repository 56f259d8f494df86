/*
 * Paints the game's pictures from code and writes them with their texture settings. Run lists them
 * all; its local functions Figure, Frames, Tile and Panel wrap the groups that share a size or a
 * settings file, and each static painter fills one canvas. Earth is shared by the two ground
 * tiles, the cliff and the poster, and Sky also serves the poster, so a change to either shows in
 * several pictures. Random numbers come from fixed seeds, which makes the scattered details
 * repeatable.
 */
namespace Kestrin.Art;

/// <summary>What the army-drawing game is painted with.</summary>
sealed class ArmyPictures : Generator
{
    const string Folder = "casualgame/kestrin/art/";

    static readonly SKColor ink = Palette.Ink;

    public override void Run(GeneratorOutput output)
    {
        Figure("soldier", Figures.Soldier);
        Figure("enemy", Figures.Enemy);
        Frames("soldier/cheer", Figures.CheerSteps, Figures.Soldier, Figures.Cheer);
        Frames("stray/idle", Figures.IdleSteps, Figures.Stray, Figures.Idle);

        Tile("soil", 512, c => Earth(c, Palette.Earth, 1), unit: 512); // one unit, which the ground stretches
        Tile("cave", 512, c => Earth(c, Palette.Cave, 0.4f));
        Tile("floor", 80, Floor);
        output.Picture(Folder + "cliff.png", 96, 512, Cliff);
        // Repeats because Cliff's edge has the same x at the top as at the bottom.
        output.Text(Folder + "cliff.png.xml", """<Texture wrap="Repeat"><sprite pixelsPerUnit="1"/></Texture>""");
        output.Picture(Folder + "sky.png", 960, 200, Sky);
        output.Picture(Folder + "tuft.png", 64, 64, Tuft);
        output.Picture(Folder + "blood.png", 96, 96, Blood);
        output.Picture(Folder + "hand.png", 160, 200, Hand);

        Panel("multiply", Palette.Blue);
        Panel("subtract", Palette.Red);
        Panel("hit", new(0xf5, 0x9e, 0x1b));
        output.Picture(Folder + "rock.png", 256, 160, Rock);
        output.Picture(Folder + "saw.png", 192, 192, Saw);
        output.Picture(Folder + "slot.png", 32, 64, Slot);
        // The border of 20 holds the round ends, whose radius is 16, so only the straight middle
        // is stretched.
        output.Text(Folder + "slot.png.xml", """<Texture><sprite border="0 20 0 20" pixelsPerUnit="1"/></Texture>""");
        output.Picture(Folder + "beam.png", 256, 48, Beam);

        output.Poster("army", Poster);

        void Figure(string name, Figures.Look look)
        {
            Frames(name + "/idle", Figures.IdleSteps, look, Figures.Idle);
            Frames(name + "/run", Figures.RunSteps, look, Figures.Run);
            Frames(name + "/strike", Figures.StrikeSteps, look, Figures.Strike);
        }

        void Frames(string name, int count, Figures.Look look, Action<SKCanvas, Figures.Look, int> draw)
        {
            // The lambdas share one i, so each has to be run within its own turn of the loop;
            // afterwards i equals count. Files are numbered from 0, as in soldier/run0.png.
            for (int i = 0; i < count; i++) output.Picture($"{Folder}{name}{i}.png", Figures.Size, Figures.Size, c => draw(c, look, i));
        }

        // The width is fixed at 512, the period for which Earth and Floor are laid out.
        void Tile(string name, int height, Action<SKCanvas> draw, int unit = 1)
        {
            output.Picture($"{Folder}{name}.png", 512, height, draw);
            output.Text($"{Folder}{name}.png.xml", $"""<Texture wrap="Repeat"><sprite pixelsPerUnit="{unit}"/></Texture>""");
        }

        void Panel(string name, SKColor color)
        {
            output.Picture($"{Folder}{name}.png", 96, 96, c =>
            {
                // Each rectangle lies within the one before, leaving an ink edge and a white frame
                // of 7 or 8 around the colour; the last is a pale gloss on the upper part.
                c.DrawRoundRect(2, 2, 92, 92, 24, 24, Fill(ink));
                c.DrawRoundRect(9, 9, 78, 78, 17, 17, Fill(SKColors.White));
                c.DrawRoundRect(17, 17, 62, 62, 10, 10, Fill(color));
                c.DrawRoundRect(17, 17, 62, 26, 10, 10, Fill(SKColors.White.WithAlpha(60)));
            });
            // The outer corners end 26 pixels in, inside the border of 32, and so keep their shape
            // when the panel is stretched.
            output.Text($"{Folder}{name}.png.xml", """<Texture><sprite border="32 32 32 32" pixelsPerUnit="2"/></Texture>""");
        }
    }

    /// <summary>For the home screen: soldiers on their way down to the enemy.</summary>
    static void Poster(SKCanvas c)
    {
        c.Save();
        // Sky is laid out for 960 by 200; at 1.25 it covers 1200 by 250, more than the poster's
        // width of 800.
        c.Scale(1.25f);
        Sky(c);
        c.Restore();
        c.Save();
        c.Translate(0, 96);
        for (int i = 0; i < 2; i++)
        {
            // Earth begins by clearing, which fills whatever the clip allows. The clip keeps the
            // first tile below the sky, and, set again after the move by 512, keeps the second
            // from wiping out the first.
            c.ClipRect(new(0, 0, 800, 480));
            Earth(c, Palette.Earth, 1);
            c.Translate(512, 0);
        }
        c.Restore();
        const string way = "M150 150 C200 250 330 200 400 290 C440 350 500 372 610 372 H720";
        // The same path twice, 150 wide in ink and 136 in cave colour, leaves an edge of 7 on both
        // sides.
        Stroke(c, ink, 150, way);
        Stroke(c, Palette.Cave, 136, way);
        // The grass leaves a gap from about 86 to 224, where the way, 150 wide around x 150, comes
        // out of the ground.
        Shape(c, new(0x3f, 0x9a, 0x32), "M0 88 H76 Q86 88 86 100 Q80 118 70 104 Q60 124 48 106 Q34 122 24 104 Q12 118 0 106 Z");
        Shape(c, new(0x3f, 0x9a, 0x32), "M224 88 H800 V106 Q786 122 770 104 Q750 124 734 104 Q716 122 700 106 Q676 124 660 104 Q640 124 620 106 Q600 122 580 104 Q560 126 540 104 Q520 122 500 106 Q480 124 460 104 Q440 122 420 106 Q396 124 380 104 Q360 124 340 106 Q320 122 300 104 Q280 124 262 106 Q240 120 224 100 Z");
        Figure(68, 40, 1.05f, Figures.Soldier, 2);
        Figure(170, 92, 1.05f, Figures.Soldier, 5);
        Figure(268, 118, 1.15f, Figures.Soldier, 0);
        Figure(360, 196, 1.4f, Figures.Soldier, 2);
        c.Save();
        // Mirrors around x 660, so that the enemies look left: x becomes 1320 - x. The one at 508,
        // 160 wide, lands on 652 to 812.
        c.Scale(-1, 1, 660, 0);
        Figure(580, 268, 1.25f, Figures.Enemy, 3);
        Figure(508, 268, 1.25f, Figures.Enemy, 6);
        c.Restore();

        void Figure(float x, float y, float size, Figures.Look look, int step)
        {
            c.Save();
            // Moved before it is scaled, so x and y are poster pixels whatever the size.
            c.Translate(x, y);
            c.Scale(size);
            Figures.Run(c, look, step);
            c.Restore();
        }
    }

    // ---- the ground; tiles go on beyond their edges ----

    static void Earth(SKCanvas c, SKColor color, float contrast)
    {
        const int size = 512;
        // The fixed seed gives the same pattern on each call, so soil and cave differ only in
        // colour and contrast. One more random number drawn anywhere shifts all that follow.
        Random random = new(5);
        c.Clear(color);
        SKColor light = new(0xff, 0xc0, 0x70), dark = new(0x40, 0x18, 0x10);
        // layers, clods, stones
        for (int i = 0; i < 26; i++) Spot(50 + random.NextSingle() * 60, 0.45f, i % 2 == 0 ? light : dark, (byte)(20 * contrast));
        // Contrast scales the alphas, which must fit a byte: the stones' 210 allows a contrast of
        // about 1.2 at most.
        for (int i = 0; i < 260; i++) Spot(3 + random.NextSingle() * 8, 0.6f, i % 3 == 0 ? light : dark, (byte)(44 * contrast));
        for (int i = 0; i < 15; i++)
        {
            float r = 7 + random.NextSingle() * 11, x = random.NextSingle() * size, y = random.NextSingle() * size;
            // The margin is r + 4 because the shade below the stone is 2 wider and 2 lower than
            // the stone.
            Around(x, y, r + 4, (px, py) =>
            {
                c.DrawOval(px, py + 2, r + 2, r * 0.8f + 2, Fill(Darker(color, 0.6f).WithAlpha((byte)(200 * contrast))));
                c.DrawOval(px, py, r, r * 0.8f, Fill(new SKColor(0xc9, 0xae, 0x90).WithAlpha((byte)(210 * contrast))));
                c.DrawOval(px - r * 0.25f, py - r * 0.25f, r * 0.5f, r * 0.3f, Fill(SKColors.White.WithAlpha((byte)(90 * contrast))));
            });
        }

        void Spot(float r, float flat, SKColor tone, byte alpha)
        {
            // The radius has already been drawn from random as an argument of the call; x and y
            // follow, in that order.
            float x = random.NextSingle() * size, y = random.NextSingle() * size;
            Around(x, y, r, (px, py) => c.DrawOval(px, py, r, r * flat, Fill(tone.WithAlpha(alpha))));
        }

        static void Around(float x, float y, float r, Action<float, float> draw)
        {
            // Tries the nine shifted copies and draws those that touch the tile. At x 505 with r
            // 20, the copy at -7 is drawn too, so what leaves on the right comes in on the left.
            for (int i = -1; i <= 1; i++)
                for (int j = -1; j <= 1; j++)
                    if (x + i * size > -r && x + i * size < size + r && y + j * size > -r && y + j * size < size + r)
                        draw(x + i * size, y + j * size);
        }
    }

    static void Floor(SKCanvas c)
    {
        Random random = new(2);
        c.Clear(new(0x2e, 0x2a, 0x38));
        for (int i = 0; i < 4; i++)
        {
            // Gives 104, 111, 118 and 109, so neighbouring slabs differ.
            byte shade = (byte)(104 + i * 7 % 16);
            // A slab is 122 wide in a step of 128; the 3 left on each side make joints of 6, also
            // where the tile repeats.
            c.DrawRoundRect(i * 128 + 3, 5, 122, 72, 10, 10, Fill(new(shade, (byte)(shade + 2), (byte)(shade + 20))));
            c.DrawRoundRect(i * 128 + 8, 8, 112, 10, 5, 5, Fill(SKColors.White.WithAlpha(60)));
        }
        for (int i = 0; i < 50; i++)
            c.DrawCircle(random.NextSingle() * 512, 20 + random.NextSingle() * 56, 1 + random.NextSingle() * 2.5f,
                Fill(SKColors.Black.WithAlpha(44)));
    }

    /// <summary>The rough edge of the cave's rock, clear to the left.</summary>
    static void Cliff(SKCanvas c)
    {
        // Runs from y -20 to 536, past both ends of the picture, so the closing lines of the shape
        // stay out of sight.
        IEnumerable<string> edge = Enumerable.Range(-5, 140).Select(static i =>
        {
            float turn = i * 4 * MathF.Tau / 512;
            // One turn is 512 pixels and the factors 3, 7 and 17 are whole, so the edge meets
            // itself when repeated. The waves add up to 12 at most, which keeps x between 4 and
            // 28. Invariant formatting keeps the decimal point that path data needs.
            return FormattableString.Invariant($"L{16 + 6 * MathF.Sin(turn * 3) + 4 * MathF.Sin(turn * 7 + 1) + 2 * MathF.Sin(turn * 17):0.0} {i * 4}");
        });
        using SKPath rock = SKPath.ParseSvgPathData($"M200 -20 {string.Join(' ', edge)} L200 536 Z");
        c.Save();
        // Holds Earth's clearing to the rock, so the left side stays untouched.
        c.ClipPath(rock, antialias: true);
        Earth(c, Palette.Cave, 0.4f);
        c.Restore();
        // Drawn after the clip is lifted, or the outer half of the line would be lost.
        c.DrawPath(rock, Line(ink, 9));
    }

    static void Sky(SKCanvas c)
    {
        Down(c, new(0, 0, 960, 200), 0, 120, Palette.Day, new(0xd4, 0xf1, 0xff));
        foreach ((float x, float y, float s) in ((float, float, float)[])[(190, 34, 1), (360, 22, 0.7f), (610, 30, 0.9f), (800, 42, 1.1f)])
            Cloud(c, SKColors.White.WithAlpha(235), x, y, s);
        // The farther hills come first and the nearer ones cover their feet.
        Shape(c, new(0x9c, 0xd8, 0xb4), "M0 70 C80 36 170 40 270 66 C360 30 480 34 580 64 C680 34 800 30 960 62 V200 H0 Z");
        Shape(c, new(0x74, 0xc0, 0x7c), "M0 80 C140 56 230 66 340 82 C460 58 600 56 720 80 C800 64 900 62 960 76 V200 H0 Z");
    }

    static void Tuft(SKCanvas c)
    {
        Random random = new(4);
        // All outlines come before all fills, so no dark edge runs over a neighbouring blade.
        foreach (bool outline in (bool[])[true, false])
            for (int i = 0; i < 15; i++)
            {
                // Lean goes from -1 to 1, and outer blades are shorter, with a small uneven
                // addition: blade 0 is 16 long and the middle one, 7, is 29.
                float lean = (i - 7) / 7f, length = 25 - MathF.Abs(lean) * 9 + i * 7 % 5;
                SKColor green = i % 3 == 0 ? new(0x8f, 0xd8, 0x4a) : i % 3 == 1 ? Palette.Green : new(0x3f, 0x9a, 0x32);
                using SKPath blade = SKPath.ParseSvgPathData(FormattableString.Invariant(
                    $"M{28 + lean * 14} 40 Q{30 + lean * 20} {40 - length * 0.6f} {32 + lean * 30} {40 - length} Q{36 + lean * 22} {40 - length * 0.5f} {36 + lean * 14} 40 Z"));
                c.DrawPath(blade, outline ? Line(new(0x20, 0x5c, 0x26), 4) : Fill(green));
            }
    }

    static void Blood(SKCanvas c)
    {
        Random random = new(11);
        SKColor dark = new(0x8c, 0x0f, 0x1c), red = new(0xd3, 0x1f, 0x2c);
        foreach ((SKColor color, float more) in ((SKColor, float)[])[(dark, 2.5f), (red, 0)])
        {
            // Starting the seed again puts the red drops exactly on the dark ones, which are 2.5
            // larger and show as a rim.
            random = new(11);
            c.DrawOval(48, 50, 21 + more, 15 + more, Fill(color));
            for (int i = 0; i < 17; i++)
            {
                float angle = i * MathF.Tau / 17 + random.NextSingle() * 0.3f, away = 16 + random.NextSingle() * 24,
                    r = 2.5f + (40 - away) * 0.2f * random.NextSingle();
                c.DrawCircle(48 + MathF.Cos(angle) * away, 50 + MathF.Sin(angle) * away * 0.75f, r + more, Fill(color));
            }
        }
        c.DrawOval(41, 45, 7, 3, Fill(SKColors.White.WithAlpha(90)));
    }

    /// <summary>A hand whose finger tip is at 48 24.</summary>
    static void Hand(SKCanvas c) => Outlined(c, 6, c =>
    {
        Solid(c, new(0xff, 0xe0, 0xc4), "M34 30 Q34 14 48 14 Q62 14 62 30 V92 Q64 78 78 80 Q90 82 90 96 Q94 84 106 88 Q116 92 116 104 Q122 96 132 102 Q140 108 138 122 L132 156 Q128 172 112 172 H72 Q58 172 50 160 L20 122 Q12 110 22 104 Q32 100 38 110 Z", 7);
        // Comes after the hand to cover its lower end: the sleeve starts at 166, the hand stops at
        // 172.
        Solid(c, Palette.Blue, "M62 166 H122 V190 H62 Z", 5);
    });

    // ---- what lies in it ----

    static void Rock(SKCanvas c)
    {
        const string outline = "M18 104 L34 42 L84 12 L152 10 L214 34 L242 88 L222 136 L150 152 L60 148 Z";
        // Stroked before the fill, which covers the inner half and leaves 4.5 of ink outside.
        Stroke(c, ink, 9, outline);
        Shape(c, new(0x74, 0x7c, 0x90), outline);
        Shape(c, new(0x9a, 0xa4, 0xb8), "M34 42 L84 12 L152 10 L214 34 L150 58 L86 52 Z");
        Shape(c, new(0x5a, 0x60, 0x74), "M222 136 L150 152 L60 148 L18 104 L80 112 L160 116 Z");
        Stroke(c, new(0x52, 0x58, 0x6c), 4, "M86 52 L80 112 M150 58 L160 116 M112 70 L124 92 L116 104");
        Shape(c, SKColors.White.WithAlpha(80), "M52 40 L88 20 L120 18 L90 32 L60 46 Z");
    }

    static void Saw(SKCanvas c)
    {
        c.Translate(96, 96);
        foreach (bool outline in (bool[])[true, false])
        {
            for (int i = 0; i < 14; i++)
            {
                using SKPath tooth = SKPath.ParseSvgPathData("M-14 -66 L16 -88 L18 -62 Z");
                c.DrawPath(tooth, outline ? Line(ink, 9) : Fill(new(0xe8, 0xee, 0xf6)));
                // Fourteen turns make a full circle, so the second pass meets the first and the
                // spokes start upright.
                c.RotateDegrees(360 / 14f);
            }
            // Covers the roots of the teeth, which reach in to 62; the two radii leave a rim of 5.
            c.DrawCircle(0, 0, outline ? 74 : 69, Fill(outline ? ink : new(0xa8, 0xb4, 0xc6)));
        }
        for (int i = 0; i < 3; i++)
        {
            c.DrawLine(0, 0, 0, -58, Line(new(0x8b, 0x97, 0xaa), 6));
            c.DrawCircle(0, -44, 7, Fill(ink));
            c.RotateDegrees(120);
        }
        c.DrawCircle(0, 0, 24, Fill(ink));
        c.DrawCircle(0, 0, 18, Fill(Palette.Red));
        c.DrawCircle(-4, -5, 6, Fill(SKColors.White.WithAlpha(120)));
    }

    static void Slot(SKCanvas c)
    {
        // Each radius is half its rectangle's width, which makes the ends full half circles.
        c.DrawRoundRect(0, 0, 32, 64, 16, 16, Fill(ink));
        c.DrawRoundRect(6, 6, 20, 52, 10, 10, Fill(new(0x5c, 0x4c, 0x5a)));
    }

    static void Beam(SKCanvas c)
    {
        c.DrawRoundRect(2, 4, 252, 40, 18, 18, Fill(ink));
        c.DrawRoundRect(8, 10, 240, 28, 12, 12, Fill(new(0xc9, 0x86, 0x4a)));
        c.DrawRoundRect(14, 12, 228, 8, 4, 4, Fill(new(0xe6, 0xae, 0x74)));
        // Slanted stripes 56 apart, from y 10 to 38 like the plank; the last ends at 218, short of
        // the plank's right end at 248.
        for (int i = 0; i < 4; i++)
            Shape(c, Palette.Gold,
                FormattableString.Invariant($"M{30 + i * 56} 10 H{50 + i * 56} L{38 + i * 56} 38 H{18 + i * 56} Z"));
        // The bolt sits at the centre of the 256 by 48 picture and comes last, as it overlaps the
        // third stripe.
        c.DrawCircle(128, 24, 16, Fill(ink));
        c.DrawCircle(128, 24, 11, Fill(Palette.Steel));
        c.DrawCircle(128, 24, 4, Fill(ink));
    }
}
