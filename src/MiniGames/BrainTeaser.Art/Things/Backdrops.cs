/*
 * Paints the backdrops and saves each as a picture of one common size. Run hands a drawing method
 * per scene to the local Save, which adds the prefix and passes it to one shared RiddlePainter. A
 * scene is built from back to front in overlapping bands, so a later layer hides the seam or the
 * lower edge of the one before; the order of calls is therefore part of the picture. Scattered
 * things come from a Random with a fixed seed or from remainders of a counter, which keeps a scene
 * the same from run to run.
 */
namespace ryxTessolin.Art;

/// <summary>The places where riddles play: 7.5 units wide, without outlines, and duller than what stands before them.</summary>
sealed class Backdrops : Generator
{
    /// <summary>
    /// Many paths have 750 and 1700 written into them, so a change here has to be made there too.
    /// </summary>
    const int Width = 750, Height = 1700;

    static readonly SKColor far = new(0xb5, 0xdc, 0xc6), grass = new(0x7c, 0xba, 0x58), deep = new(0x46, 0x88, 0x42);

    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, "casualgame/tessolin/things/");
        Save("room", static c => Room(c, new(0xf0, 0xd9, 0xb8), new(0xe6, 0xc8, 0xa0), new(0xb9, 0x86, 0x5c)));
        Save("kitchen", Kitchen);
        Save("bedroom", Bedroom);
        Save("classroom", Classroom);
        Save("theatre", Theatre);
        Save("table", Table);
        Save("paper", Paper);
        Save("meadow", Meadow);
        Save("forest", Forest);
        Save("night", Night);
        Save("snow", Snow);
        Save("beach", Beach);
        Save("sea", Sea);
        Save("sky", Sky);
        Save("street", Street);
        Save("desert", Desert);

        // Draws in the same size for each scene and prefixes the name, so "room" is saved as
        // "backdrop-room".
        void Save(string name, Action<SKCanvas> draw) => painter.Save("backdrop-" + name, Width, Height, draw);
    }

    /// <summary>
    /// Formats numbers with a point whatever the culture of the machine. With a decimal comma, 12.5
    /// would become "12,5", which a path reads as two numbers. The interpolated string must be
    /// passed in directly, as a finished string doesn't convert to FormattableString.
    /// </summary>
    static string Path(FormattableString path) => FormattableString.Invariant(path);

    /// <summary>
    /// Fills a band over the full width, with the gradient running exactly from top to bottom. Its
    /// name hides the paint helper inside this class, which is why the other calls spell out
    /// Painting.Fill.
    /// </summary>
    static void Fill(SKCanvas c, float top, SKColor above, SKColor below, float bottom = Height) =>
        Down(c, new(0, top, Width, bottom), top, bottom, above, below);

    /// <summary>
    /// Scatters tufts of three blades between top and the lower edge; top must be less than Height,
    /// by which the size is divided.
    /// </summary>
    static void Tufts(SKCanvas c, SKColor color, int seed, int count, float top)
    {
        Random random = new(seed);
        for (int i = 0; i < count; i++)
        {
            // Tufts grow towards the viewer, from 0.6 at top to 1.6 at the lower edge: with top
            // 1000, one at 1350 gets 0.6 + 350 / 700 = 1.1. The random numbers are taken for y
            // first and then for x, and swapping them would move the tufts.
            float y = top + random.NextSingle() * (Height - top), size = 0.6f + (y - top) / (Height - top), x = random.NextSingle() * Width;
            Stroke(c, color.WithAlpha(90), 3.4f * size,
                Path($"M{x} {y} l{-5 * size} {-13 * size} M{x} {y} l{size} {-17 * size} M{x} {y} l{7 * size} {-12 * size}"));
        }
    }

    /// <summary>Walls with stripes, a skirting board and boards on the floor.</summary>
    static void Room(SKCanvas c, SKColor wall, SKColor stripe, SKColor floor)
    {
        Fill(c, 0, Lighter(wall, 0.25f), wall, 1200);
        for (int x = 20; x < Width; x += 94) c.DrawRect(x, 0, 40, 1200, Painting.Fill(stripe.WithAlpha(110)));
        // The floor starts 10 above the end of the wall, and the skirting board drawn later covers
        // the seam.
        Fill(c, 1190, floor, Darker(floor, 0.8f));
        // The joints fan out from the middle at 375, which makes the floor recede. At the lower
        // edge their distance from it is 1.9 times as large: the joint at 336 ends at 300.9 and
        // the next, at 428, at 475.7.
        for (int i = -5; i <= 12; i++)
            Stroke(c, Darker(floor, 0.76f).WithAlpha(150), 4, Path($"M{60 + i * 92} 1190 L{375 + (60 + i * 92 - 375) * 1.9f} 1700"));
        c.DrawRect(0, 1150, Width, 46, Painting.Fill(Lighter(wall, 0.6f)));
        c.DrawRect(0, 1190, Width, 8, Painting.Fill(Darker(floor, 0.7f).WithAlpha(150)));
    }

    static void Kitchen(SKCanvas c)
    {
        SKColor tile = new(0xcf, 0xe4, 0xe2);
        Fill(c, 0, Lighter(tile, 0.4f), tile, 1130);
        for (int y = 90; y < 1130; y += 104) Stroke(c, SKColors.White.WithAlpha(150), 5, Path($"M0 {y} H750"));
        for (int x = 11; x < Width; x += 104) Stroke(c, SKColors.White.WithAlpha(150), 5, Path($"M{x} 0 V1130"));
        // a worktop with cupboards below it
        Fill(c, 1120, new(0xd9, 0xa8, 0x78), new(0xc0, 0x8c, 0x60), 1196);
        Fill(c, 1196, new(0xe9, 0xdc, 0xc6), new(0xcf, 0xbc, 0xa0));
        // Doors 226 wide at steps of 240 leave gaps of 14 and a margin of 22 at both sides. They
        // end at 1706, just below the picture, so their lower rounding isn't seen.
        foreach (int x in (int[])[22, 262, 502])
        {
            c.DrawRoundRect(x, 1236, 226, 470, 14, 14, Painting.Fill(new(0xd8, 0xc6, 0xaa)));
            c.DrawRoundRect(x + 14, 1250, 198, 450, 10, 10, Painting.Fill(new(0xe4, 0xd5, 0xbc)));
            c.DrawCircle(x + 184, 1330, 11, Painting.Fill(new(0xa8, 0x90, 0x74)));
        }
    }

    static void Bedroom(SKCanvas c)
    {
        // The room comes first, and then the window from back to front: frame, sky, moon and
        // stars, bars, and last the curtains, which cover its sides.
        Room(c, new(0x8e, 0x9c, 0xc8), new(0x7e, 0x8c, 0xbc), new(0x76, 0x64, 0x80));
        c.DrawRoundRect(250, 470, 250, 300, 16, 16, Painting.Fill(new(0xc9, 0xcf, 0xe4)));
        Down(c, new(268, 488, 482, 752), 488, 752, Palette.Night, Palette.Dusk);
        c.DrawCircle(420, 550, 26, Painting.Fill(Palette.Cream.WithAlpha(220)));
        foreach ((int x, int y) in ((int, int)[])[(300, 530), (340, 600), (450, 650), (310, 700)])
            c.DrawCircle(x, y, 3, Painting.Fill(Palette.Cream));
        Stroke(c, new(0xc9, 0xcf, 0xe4), 12, "M375 488 V752 M268 620 H482");
        Shape(c, new(0xb0, 0x7c, 0x9c), "M210 440 H330 C320 600 280 740 214 800 Z M540 440 H420 C430 600 470 740 536 800 Z");
    }

    static void Classroom(SKCanvas c)
    {
        // Wall and stripe have the same colour, so the stripes show only faintly where the wall is
        // lighter at the top, and fade out below.
        Room(c, new(0xee, 0xe2, 0xc4), new(0xee, 0xe2, 0xc4), new(0xb4, 0x84, 0x5c));
        c.DrawRoundRect(36, 440, 678, 600, 18, 18, Painting.Fill(new(0xb0, 0x80, 0x56)));
        Down(c, new(58, 462, 692, 1018), 462, 1018, new(0x4e, 0x7c, 0x6c), new(0x3e, 0x66, 0x5a));
        Stroke(c, SKColors.White.WithAlpha(24), 60, "M120 560 Q360 500 620 600 M140 860 Q400 960 640 820"); // it was wiped in haste
        c.DrawRoundRect(60, 1036, 630, 18, 6, 6, Painting.Fill(new(0x94, 0x68, 0x44)));
    }

    static void Theatre(SKCanvas c)
    {
        SKColor cloth = new(0xa6, 0x48, 0x58), wood = new(0xa0, 0x74, 0x54);
        Fill(c, 0, new(0x5c, 0x38, 0x58), new(0x84, 0x54, 0x68), 1210);
        Glow(c, 375, 900, 420, new SKColor(0xff, 0xe8, 0xc0).WithAlpha(120));
        Fill(c, 1200, wood, Darker(wood, 0.7f));
        // The step grows with y, in whole numbers, so the boards widen towards the viewer: the
        // lines fall at 1240, 1306, 1383, 1473 and 1578.
        for (int y = 1240; y < Height; y += 60 + (y - 1200) / 6) Stroke(c, Darker(wood, 0.72f).WithAlpha(150), 4, Path($"M0 {y} H750"));
        // One curtain is described to the right of the middle and mirrored by a scale of -1. Save
        // and Restore enclose each pass, or the shift and the mirroring would carry over to the
        // next side and to the drapes above.
        foreach (int side in (int[])[-1, 1])
        {
            c.Save();
            c.Translate(375, 0);
            c.Scale(side, 1);
            Light(c, "M375 0 H210 C240 400 250 800 280 1240 H375 Z", new(210, 0), new(375, 0), Darker(cloth, 0.8f), cloth);
            Stroke(c, Darker(cloth, 0.66f).WithAlpha(170), 12, "M252 0 C280 420 290 820 306 1230 M308 0 C324 420 330 820 342 1230");
            c.Restore();
        }
        // Five drapes of 150 fill the width and hide the tops of the curtains. Each curve sags to
        // 350, half of the 100 by which its control point lies lower.
        for (int i = 0; i < 5; i++) Shape(c, i % 2 == 0 ? cloth : Darker(cloth, 0.88f), Path($"M{i * 150} 0 h150 V300 q-75 100 -150 0 Z"));
    }

    /// <summary>Boards, seen from above.</summary>
    static void Table(SKCanvas c)
    {
        SKColor wood = new(0xd6, 0xae, 0x80);
        Fill(c, 0, Lighter(wood, 0.15f), Darker(wood, 0.94f));
        Random random = new(2);
        for (int x = 0; x < Width; x += 125)
        {
            // Each board gets its own shade through an alpha from 0 to 49.
            c.DrawRect(x, 0, 125, Height, Painting.Fill(Darker(wood, 0.8f).WithAlpha((byte)random.Next(50))));
            Stroke(c, Darker(wood, 0.68f).WithAlpha(120), 4, Path($"M{x} 0 V1700"));
            for (int i = 0; i < 6; i++)
            {
                // The grain starts 30 to 90 from the board's left edge and its second line lies 22
                // further, so both stay within the 125 of the board.
                float y = i * 290 + random.NextSingle() * 200, at = x + 30 + random.NextSingle() * 60;
                Stroke(c, Darker(wood, 0.8f).WithAlpha(90), 4, Path($"M{at} {y} q12 60 0 130 M{at + 22} {y + 20} q-8 50 0 100"));
            }
        }
    }

    /// <summary>A page with squares.</summary>
    static void Paper(SKCanvas c)
    {
        Fill(c, 0, new(0xfb, 0xf6, 0xe8), new(0xf1, 0xe8, 0xd4));
        // Starting at 25 leaves half a square at both sides, and puts an upright line at 75, where
        // the red margin then covers it.
        for (int x = 25; x < Width; x += 50) Stroke(c, new SKColor(0x9c, 0xc0, 0xd8).WithAlpha(90), 2.4f, Path($"M{x} 0 V1700"));
        for (int y = 0; y < Height; y += 50) Stroke(c, new SKColor(0x9c, 0xc0, 0xd8).WithAlpha(90), 2.4f, Path($"M0 {y} H750"));
        Stroke(c, new SKColor(0xe0, 0x8a, 0x8a).WithAlpha(150), 4, "M75 0 V1700");
    }

    static void Meadow(SKCanvas c)
    {
        Fill(c, 0, new(0x9f, 0xd8, 0xf2), new(0xe6, 0xf5, 0xf2), 900);
        Cloud(c, SKColors.White.WithAlpha(200), 150, 560, 1.2f);
        Cloud(c, SKColors.White.WithAlpha(170), 570, 490, 0.9f);
        Shape(c, far, "M0 850 C160 770 330 810 420 850 C560 780 660 790 750 830 V1100 H0 Z");
        Shape(c, new(0x9c, 0xcf, 0x86), "M0 900 C180 850 300 880 400 870 C520 840 640 850 750 870 V1200 H0 Z");
        Light(c, "M0 960 C240 920 520 930 750 966 V1700 H0 Z", new(0, 920), new(0, 1650), grass, deep);
        // The grass has its edge at 966 or higher, so tufts from 1000 down are rooted in it.
        Tufts(c, deep, 5, 90, 1000);
    }

    static void Forest(SKCanvas c)
    {
        Fill(c, 0, new(0xb8, 0xdc, 0xc4), new(0xe6, 0xf0, 0xd0), 1150);
        Random random = new(9);
        // Rows go from back to front, with fewer, thicker, taller and darker trees in each.
        for (int row = 0; row < 3; row++)
            for (int i = 0; i < 8 - row; i++)
            {
                // The divisor is a float to give 0, 0.5 and 1; in whole numbers the middle row
                // would get the tone of the first.
                SKColor tone = Mix(new(0x9c, 0xc8, 0xa4), new(0x5c, 0x98, 0x6c), row / 2f);
                float x = (i + random.NextSingle() * 0.6f) * (110 + row * 18) - 20, wide = 15 + row * 9;
                float crown = 420 - row * 60 + random.NextSingle() * 80;
                // Trunks run down to 1200, below the edge of the ground, which is drawn after them
                // and covers their feet.
                c.DrawRect(x - wide / 2, crown, wide, 1200 - crown, Painting.Fill(Darker(tone, 0.78f)));
                foreach (int part in (int[])[0, 1, 2])
                    c.DrawOval(x + (part - 1) * wide * 2, crown + (part == 1 ? -60 : 0), 66 + row * 16, 84 + row * 14, Painting.Fill(tone));
            }
        Light(c, "M0 1130 C240 1090 520 1100 750 1140 V1700 H0 Z", new(0, 1090), new(0, 1650),
            new(0x78, 0xac, 0x5c), new(0x3e, 0x74, 0x44));
        Tufts(c, new(0x2c, 0x5c, 0x38), 6, 70, 1160);
    }

    static void Night(SKCanvas c)
    {
        Fill(c, 0, Palette.Night, Palette.Rose, 1300);
        Random random = new(6);
        // Each star takes its numbers in the order x, y, radius, alpha, so one more or one less
        // would change the stars that follow. They stop at 1000, above the hills.
        for (int i = 0; i < 90; i++)
            c.DrawCircle(random.NextSingle() * Width, random.NextSingle() * 1000, 1.5f + random.NextSingle() * 2.5f,
                Painting.Fill(Palette.Cream.WithAlpha((byte)(70 + random.Next(120)))));
        Shape(c, new(0x3c, 0x2a, 0x5c), "M0 1130 C160 1050 300 1090 420 1130 C560 1060 660 1080 750 1120 V1700 H0 Z");
        Shape(c, new(0x2c, 0x20, 0x48), "M0 1230 C240 1170 520 1190 750 1240 V1700 H0 Z");
    }

    static void Snow(SKCanvas c)
    {
        Fill(c, 0, new(0xa8, 0xc4, 0xde), new(0xe8, 0xee, 0xf4), 1000);
        Shape(c, new(0xc6, 0xd8, 0xe8), "M0 900 L150 700 L270 850 L430 640 L610 860 L700 780 L750 830 V1200 H0 Z");
        Light(c, "M0 980 C200 900 520 940 750 1000 V1700 H0 Z", new(0, 900), new(0, 1650), new(0xf6, 0xfa, 0xfe), new(0xb8, 0xcc, 0xe2));
        Random random = new(11);
        // The flakes come last and over the full height, so they also fall in front of the ground.
        for (int i = 0; i < 70; i++)
            c.DrawCircle(random.NextSingle() * Width, random.NextSingle() * Height, 2 + random.NextSingle() * 5,
                Painting.Fill(SKColors.White.WithAlpha(190)));
    }

    static void Beach(SKCanvas c)
    {
        Fill(c, 0, new(0x92, 0xd2, 0xf0), new(0xea, 0xf6, 0xf4), 800);
        Cloud(c, SKColors.White.WithAlpha(200), 200, 540, 1.1f);
        Fill(c, 780, new(0x6c, 0xb8, 0xd6), new(0xa8, 0xdc, 0xe0), 1080);
        // The remainder scatters the waves without a Random: x goes 0, 211, 422, 633, 144, while y
        // moves down by 17 each time.
        for (int i = 0; i < 14; i++) Stroke(c, SKColors.White.WithAlpha(90), 4, Path($"M{i * 211 % 700} {820 + i * 17} q14 -8 28 0 t28 0"));
        Light(c, "M0 1060 C200 1020 420 1090 750 1030 V1700 H0 Z", new(0, 1030), new(0, 1650),
            new(0xf2, 0xdf, 0xb2), new(0xdc, 0xbd, 0x88));
        // The foam repeats the upper edge of the sand, so both paths have to change together.
        Stroke(c, SKColors.White.WithAlpha(190), 12, "M0 1060 C200 1020 420 1090 750 1030");
        Random random = new(4);
        for (int i = 0; i < 60; i++)
            c.DrawOval(random.NextSingle() * Width, 1120 + random.NextSingle() * 560, 4, 2.4f,
                Painting.Fill(new SKColor(0xb8, 0x94, 0x60).WithAlpha(110)));
    }

    /// <summary>Under water.</summary>
    static void Sea(SKCanvas c)
    {
        Fill(c, 0, new(0x8c, 0xd4, 0xe4), new(0x2e, 0x76, 0xa4));
        // Each ray widens from 90 to 200, leans to the left and fades to nothing at 1300.
        foreach (int x in (int[])[90, 300, 560])
            Light(c, Path($"M{x} 0 H{x + 90} L{x + 10} 1300 H{x - 190} Z"), new(0, 0), new(0, 1300),
                SKColors.White.WithAlpha(70), SKColors.White.WithAlpha(0));
        Light(c, "M0 1420 C200 1360 500 1440 750 1380 V1700 H0 Z", new(0, 1360), new(0, 1700),
            new(0xc8, 0xc4, 0x98), new(0x94, 0x9c, 0x88));
        // The stems are rooted at 1440, inside the sand. The t command mirrors the first bend, so
        // a stem of 260 sways left for 130 and then right for 130.
        foreach ((int x, int tall) in ((int, int)[])[(50, 260), (96, 180), (690, 300), (640, 170)])
            Stroke(c, new(0x3c, 0x84, 0x84), 16, Path($"M{x} 1440 q-24 {-tall / 4} 0 {-tall / 2} t0 {-tall / 2}"));
        // The radius runs through 5, 8, 11 and 14, as the remainder is taken before the product.
        for (int i = 0; i < 16; i++)
            c.DrawCircle(60 + i * 173 % 640, 500 + i * 97 % 800, 5 + i % 4 * 3, Painting.Fill(SKColors.White.WithAlpha(60)));
    }

    static void Sky(SKCanvas c)
    {
        Fill(c, 0, new(0x7c, 0xc0, 0xec), new(0xde, 0xf2, 0xf6));
        (float X, float Y, float Size)[] clouds = [(140, 520, 1.4f), (590, 700, 1), (240, 980, 0.8f), (560, 1200, 1.5f), (160, 1400, 1.1f)];
        foreach ((float x, float y, float size) in clouds)
            Cloud(c, SKColors.White.WithAlpha(170), x, y, size * 1.3f);
    }

    static void Street(SKCanvas c)
    {
        Fill(c, 0, new(0xa4, 0xd2, 0xee), new(0xee, 0xf0, 0xe6), 1100);
        SKColor[] walls = [new(0xe6, 0xc4, 0xa8), new(0xc8, 0xd8, 0xc4), new(0xe4, 0xcc, 0xce), new(0xcc, 0xcc, 0xe0)];
        for (int i = 0; i < 4; i++)
        {
            // Houses of 190 from x -5 to 755 cover the width with 5 to spare at both sides. The
            // remainder varies their tops: 560, 697, 674 and 651.
            float x = i * 190 - 5, top = 560 + i * 137 % 160;
            Shape(c, Darker(walls[i], 0.76f), Path($"M{x - 8} {top} L{x + 95} {top - 100} L{x + 198} {top} Z"));
            c.DrawRect(x, top, 190, 1130 - top, Painting.Fill(walls[i]));
            // Rows of windows start 50 below the top and stop before 1000, so a house gets what
            // fits: three rows from 560, two from 697.
            for (float y = top + 50; y < 1000; y += 130)
                foreach (int column in (int[])[30, 112]) c.DrawRoundRect(x + column, y, 48, 70, 6, 6, Painting.Fill(new(0x94, 0xb4, 0xc8)));
        }
        Fill(c, 1120, new(0xd4, 0xcc, 0xc4), new(0xc4, 0xba, 0xb4), 1250);
        Fill(c, 1250, new(0x94, 0x90, 0x9c), new(0x78, 0x74, 0x84));
        // The kerb lies over the seam between pavement and road at 1250.
        c.DrawRect(0, 1244, Width, 14, Painting.Fill(new(0xb4, 0xac, 0xa8)));
        for (int x = 30; x < Width; x += 190) c.DrawRoundRect(x, 1450, 110, 18, 6, 6, Painting.Fill(Palette.Cream.WithAlpha(170)));
    }

    static void Desert(SKCanvas c)
    {
        Fill(c, 0, new(0xa8, 0xd8, 0xee), new(0xfa, 0xec, 0xcc), 1000);
        Glow(c, 600, 520, 160, SKColors.White.WithAlpha(200));
        Shape(c, new(0xec, 0xcc, 0x9c), "M0 920 C160 820 300 900 420 930 C560 850 660 860 750 900 V1300 H0 Z");
        Light(c, "M0 1020 C260 940 480 1060 750 1000 V1700 H0 Z", new(0, 960), new(0, 1650), new(0xec, 0xc4, 0x8a), new(0xc8, 0x94, 0x60));
        // The ripples are 200 long and start at 499 at most, so none is cut off at the right.
        for (int i = 0; i < 9; i++)
            Stroke(c, new SKColor(0xb8, 0x84, 0x54).WithAlpha(80), 5, Path($"M{i * 157 % 600} {1140 + i * 55} q50 -16 100 0 t100 0"));
    }
}
