/*
 * Paints the scenery behind a battle: two full backdrops, Meadow and Cavern, and loose pieces such
 * as clouds, grass, crystals, a glow and a seed. Run gives each picture its name and size and
 * hands over the painter that fills it. The backdrops are built from back to front, so the order
 * of calls decides what covers what. Chance comes from a RandomSource with a set seed, and its
 * numbers are used up in order, so adding or moving one draw changes what the later ones get.
 * Ridge, Teeth, Down, Way and Corners turn numbers into the shapes.
 */
namespace Ostra.Battle.Art;

/// <summary>
/// What is painted of the places behind a battle's cells. They are seen above and below the cells and between both sides; larger than
/// any screen, so that the field may shake.
/// </summary>
sealed class Backgrounds : Generator
{
    const string Folder = "art/maps/battle/scenery/";
    const int Width = 1040, Height = 1760; // a hundredth of a unit each, the middle at 0

    public override void Run(GeneratorOutput output)
    {
        output.Picture(Folder + "meadow.png", Width, Height, Meadow);
        // The painter captures i itself and not its value here, so Picture has to run it before
        // the loop moves on. The seeds are 3, 8 and 13.
        for (int i = 0; i < 3; i++) output.Picture($"{Folder}cloud{i}.png", 420, 190, c => Cloud(c, (uint)i * 5 + 3));
        for (int i = 0; i < 4; i++)
        {
            // Seeds 2 to 5. Grass picks its petals by whether the seed is even, so tufts 0 and 2
            // flower in cream, 1 and 3 in rose.
            output.Picture($"{Folder}grass{i}.png", 300, 260, c => Grass(c, (uint)i + 2));
            // The pivot is the middle of the lower edge, where the blades are rooted, so a tuft
            // that sways turns about its foot.
            output.Text($"{Folder}grass{i}.png.xml", """<Texture><sprite pivot="0.5 0"/></Texture>""");
        }
        output.Picture(Folder + "cavern.png", Width, Height, Cavern);
        // Seeds 1, 4 and 7: only the middle one is even, so crystals1 leans to green and the other
        // two to rose.
        for (int i = 0; i < 3; i++) output.Picture($"{Folder}crystals{i}.png", 340, 340, c => Crystals(c, (uint)i * 3 + 1));
        SKColor white = SKColors.White;
        // A radius of 62 around 64 leaves two pixels free on every side, so the round light is not
        // cut off.
        output.Picture(Folder + "glow.png", 128, 128, c => Glow(c, 64, 64, 62, white, white.WithAlpha(90), white.WithAlpha(0)));
        output.Picture(Folder + "seed.png", 48, 48, c =>
        {
            Stroke(c, SKColors.White, 2.5f, "M24 44 V24 M24 24 L8 12 M24 24 L16 5 M24 24 V2 M24 24 L32 5 M24 24 L40 12");
            Oval(c, Palette.Bone, 24, 42, 6, 9);
        });
    }

    // ---- the meadow ----

    static void Meadow(SKCanvas c)
    {
        SKColor haze = Lighter(Palette.Day, 0.72f), green = Mix(Palette.Green, Palette.Day, 0.2f);
        // The sky may end at 760, because the first ridge, whose line stays above about 625, fills
        // everything below it.
        Down(c, 0, 760, Mix(Palette.Day, Palette.Night, 0.14f), Lighter(Palette.Day, 0.3f), haze);
        Glow(c, 250, 300, 380, Palette.Cream.WithAlpha(210), Palette.Cream.WithAlpha(70), Palette.Cream.WithAlpha(0));
        // Far to near: each ridge covers the lower part of the one before, and the colours go from
        // haze to full green to give depth.
        Ridge(c, 560, 74, 3, Mix(haze, Palette.Day, 0.3f), Mix(haze, green, 0.3f), trees: 0);
        Ridge(c, 640, 60, 8, Mix(haze, green, 0.45f), Mix(haze, green, 0.6f), trees: 26);
        Ridge(c, 740, 44, 15, Mix(haze, green, 0.75f), green, trees: 38);
        Ridge(c, 900, 30, 21, Lighter(green, 0.14f), Darker(green, 0.86f), trees: 0);
        // The path is 30 wide at the last crest and 430 at its lower end, which lies beyond the
        // picture so that no edge shows.
        Shape(c, Mix(Palette.Bone, green, 0.2f), "M560 872 C620 930 470 980 500 1060 C540 1160 700 1200 640 1340 C600 1460 380 1560 330 1780 H760 C760 1600 860 1480 860 1330 C850 1180 640 1130 590 1050 C560 980 660 940 590 870 Z");
        RandomSource chance = new(5);
        for (int i = 0; i < 420; i++)
        {
            // The power pulls the blades slightly towards the far end at 930. Size follows y, from
            // about 0.14 there to 1.07 at 1760, so a blade's upward reach grows from about 16 to
            // 40.
            float y = 930 + 830 * MathF.Pow(chance.Value, 1.1f), size = (y - 800) / 900, x = chance.Range(0f, Width);
            SKColor blade = i % 2 == 0 ? Darker(green, 0.78f) : Lighter(green, 0.3f);
            Stroke(c, blade.WithAlpha(130), 3 + size * 3, Way(x, y, x + 3, y - 12 - size * 26));
            SKColor flower = i % 12 == 0 ? Palette.Cream : Palette.Rose;
            // One blade in six carries a flower, in turn cream and rose, set 2 above the blade's
            // tip.
            if (i % 6 == 0) Oval(c, flower.WithAlpha(220), x, y - 14 - size * 26, 6 + size * 12, 5 + size * 9);
        }
        Down(c, 1300, Height, green.WithAlpha(0), Darker(green, 0.55f).WithAlpha(150));
    }

    static void Cloud(SKCanvas c, uint seed)
    {
        RandomSource chance = new(seed);
        (float X, float Y, float R)[] puffs = new (float, float, float)[9];
        for (int i = 0; i < puffs.Length; i++)
        {
            // Rises from 0 at the first puff to 1 at the fifth and back to 0 at the ninth. The
            // radius thus goes from 28 to 62 and the middle puffs sit higher, while the lower side
            // stays nearly level.
            float swell = MathF.Sin(i / 8f * MathF.PI);
            puffs[i] = (70 + i * 35, 130 - swell * chance.Range(24f, 54f), 28 + swell * 34);
        }
        // Three passes instead of one: all shaded circles lie under all the lighter ones, so the
        // puffs melt into one cloud instead of showing each circle's rim.
        foreach ((float x, float y, float r) in puffs) c.DrawCircle(x, y + 7, r, Fill(Lighter(Palette.Day, 0.55f)));
        foreach ((float x, float y, float r) in puffs) c.DrawCircle(x - 3, y, r * 0.95f, Fill(Lighter(Palette.Day, 0.86f)));
        foreach ((float x, float y, float r) in puffs) c.DrawCircle(x - 7, y - 8, r * 0.72f, Fill(SKColors.White));
    }

    static void Grass(SKCanvas c, uint seed)
    {
        RandomSource chance = new(seed);
        SKColor green = Darker(Palette.Green, 0.6f);
        for (int i = 0; i < 34; i++)
        {
            float x = 60 + i * 5.4f, lean = chance.Range(-40f, 40f), high = chance.Range(110f, 220f), width = chance.Range(7f, 12f);
            SKColor tone = i % 3 == 0 ? Lighter(green, 0.2f) : i % 3 == 1 ? green : Darker(green, 0.8f);
            using SKPathBuilder way = new();
            // Blades start at 262, just below the picture's end at 260, so their feet are cut
            // level at the pivot.
            way.MoveTo(x - width, 262);
            way.QuadTo(x, 262 - high * 0.6f, x + lean, 262 - high);
            way.QuadTo(x + width * 0.8f, 262 - high * 0.5f, x + width, 262);
            using SKPath blade = way.Detach();
            c.DrawPath(blade, Fill(tone));
            // Blades 4, 13, 22 and 31 get a flower. It is painted together with its blade, so
            // later blades may pass in front of it.
            if (i % 9 != 4) continue;
            SKColor petal = seed % 2 == 0 ? Palette.Cream : Palette.Rose;
            for (int n = 0; n < 6; n++)
            {
                (float sin, float cos) = MathF.SinCos(n * MathF.Tau / 6);
                // As y grows downwards, n from 0 to 2 gives the right and lower petals. They are
                // darker, and being painted first they lie under the other three.
                Oval(c, n < 3 ? Darker(petal, 0.9f) : petal, x + lean + cos * 11, 262 - high + sin * 11, 16, 16);
            }
            Oval(c, Palette.Apricot, x + lean, 262 - high, 15, 15);
        }
    }

    // ---- the cavern ----

    static void Cavern(SKCanvas c)
    {
        SKColor rock = Mix(Palette.Dusk, Palette.Night, 0.45f), deep = Darker(Palette.Night, 0.7f), far = Mix(rock, Palette.Rose, 0.3f);
        Down(c, 0, Height, deep, Mix(rock, Palette.Dusk, 0.5f), Lighter(far, 0.12f), rock, deep);
        Glow(c, 540, 760, 640, Palette.Apricot.WithAlpha(120), Palette.Rose.WithAlpha(70), Palette.Dusk.WithAlpha(0));
        // Rows further on start with a smaller length and a darker colour, so the nearest stones
        // frame the view and leave its middle open.
        Teeth(c, 3, Lighter(far, 0.06f), 760, 130, below: true);
        Teeth(c, 5, far, 690, 170, below: true);

        SKColor water = Mix(Palette.Day, Palette.Dusk, 0.6f);
        // The water comes after the two farthest rows, so it covers their lower stones, and before
        // the nearer rows, which stand in front of it.
        Light(c, "M0 1130 C200 1100 420 1124 620 1110 C800 1100 940 1118 1040 1104 V1760 H0 Z",
            new(0, 1100), new(0, 1560), Lighter(water, 0.3f), Mix(water, deep, 0.7f));
        RandomSource chance = new(4);
        for (int i = 0; i < 70; i++)
        {
            float x = 520 + chance.Range(-1f, 1f) * 480, y = chance.Range(1130f, 1480f), wide = chance.Range(16f, 80f);
            // The glints fade away from the light at 560. The farthest x is 40, which gives 90 -
            // 520 / 8 = 25, so the value stays above zero and fits the byte.
            Stroke(c, Palette.Cream.WithAlpha((byte)(90 - MathF.Abs(x - 560) / 8)), 4, Way(x - wide, y, x + wide, y));
        }
        Teeth(c, 8, Mix(rock, far, 0.4f), 560, 150, below: false);
        SKColor ray = Palette.Cream;
        // A wide ray with a narrower one inside it, so the core is brighter. The two rows painted
        // afterwards stay dark in front of them.
        Light(c, "M180 -20 L420 -20 L760 1200 L300 1300 Z", new(300, 0), new(520, 1250), ray.WithAlpha(80), ray.WithAlpha(0));
        Light(c, "M250 -20 L330 -20 L560 1100 L380 1150 Z", new(300, 0), new(480, 1100), ray.WithAlpha(70), ray.WithAlpha(0));
        Teeth(c, 13, Mix(deep, rock, 0.5f), 460, 190, below: true);
        Teeth(c, 17, deep, 340, 130, below: true);
    }

    /// <summary>Stones that grow from above, and from below as well.</summary>
    static void Teeth(SKCanvas c, uint seed, SKColor color, float from, float wide, bool below)
    {
        // One source serves both sides, so the lower stones go on with new numbers and do not
        // mirror the upper ones.
        RandomSource chance = new(seed);
        for (int side = 0; side < (below ? 2 : 1); side++)
        {
            c.Save();
            // Turns the stones over about y = 976.8 and shortens them: a point at y lands at about
            // 1758 - 0.8 * y, so the roof's edge at 0 comes to the picture's foot and a tip at 500
            // to 1358.
            if (side == 1) c.Scale(1, -0.8f, 0, Height * 0.555f);
            using SKPathBuilder way = new();
            way.MoveTo(-60, -60);
            way.LineTo(-60, from * 0.5f);
            for (float x = -60; x < Width + 60; x += wide)
            {
                // The foot's curves reach at most 0.48 * 1.1 = 0.528 of the length, less than the
                // shortest tip at 0.6, so each stone points away from its root.
                float tip = from * chance.Range(0.6f, 1.1f), foot = from * chance.Range(0.36f, 0.48f);
                float at = x + wide * chance.Range(0.35f, 0.65f);
                way.CubicTo(x + wide * 0.2f, foot, at - wide * 0.12f, foot * 1.1f, at - 5, tip);
                way.QuadTo(at, tip + 10, at + 5, tip);
                // Ends where the next stone's curve begins, which keeps the outline in one piece
                // whatever the chance numbers are.
                way.CubicTo(at + wide * 0.12f, foot * 1.1f, x + wide * 0.8f, foot, x + wide, foot * 0.94f);
            }
            way.LineTo(Width + 60, -60);
            using SKPath stone = way.Detach(), right = new(stone);
            // The same shape moved right and up is painted inside the first one, so the lighter
            // colour below stays visible as a rim along the left sides and the tips.
            right.Transform(SKMatrix.CreateTranslation(9, -5));
            c.DrawPath(stone, Fill(Lighter(color, 0.16f)));
            c.Save();
            c.ClipPath(stone, antialias: true);
            c.DrawPath(right, Fill(color));
            c.Restore();
            c.Restore();
        }
    }

    static void Crystals(SKCanvas c, uint seed)
    {
        RandomSource chance = new(seed);
        SKColor color = Mix(Palette.Day, seed % 2 == 0 ? Palette.Green : Palette.Rose, 0.35f);
        for (int i = 0; i < 7; i++)
        {
            float turn = -54 + i * 18 + chance.Range(-6f, 6f), wide = chance.Range(17f, 28f);
            // The middle crystal keeps its full height and each step outwards takes 13 percent
            // off, down to 0.61 for the first and last.
            float high = chance.Range(120f, 250f) * (1 - MathF.Abs(i - 3) * 0.13f);
            c.Save();
            c.Translate(170 + (i - 3) * 16, 322);
            c.RotateDegrees(turn * 0.7f);
            // Left half light, right half dark, meeting in the middle line, then a pale facet at
            // the top. The peak stands 1.6 times the half width above the shoulders.
            Shape(c, Lighter(color, 0.25f), Corners(-wide, 0, -wide, -high, 0, -high - wide * 1.6f, 0, 0));
            Shape(c, Darker(color, 0.72f), Corners(0, 0, 0, -high - wide * 1.6f, wide, -high, wide, 0));
            Shape(c, Lighter(color, 0.75f).WithAlpha(200), Corners(-wide, -high, 0, -high - wide * 1.6f, -wide * 0.3f, -high));
            c.Restore();
        }
        // Painted last, since this rock hides the crystals' open feet at 322.
        Shape(c, Darker(Palette.Night, 0.7f), "M20 340 C40 300 90 300 120 314 C160 296 210 298 230 314 C270 300 310 312 326 340 Z");
    }

    // ---- brushes ----

    static void Down(SKCanvas c, float from, float to, params SKColor[] colors) =>
        Brushes.Down(c, new(0, from, Width, to), from, to, colors);

    /// <summary>A line of hills down to the picture's end, with round trees on some.</summary>
    static void Ridge(SKCanvas c, float y, float high, uint seed, SKColor top, SKColor foot, int trees)
    {
        RandomSource chance = new(seed);
        // Taken before the trees use the source, so the number of trees does not alter the line of
        // the hills.
        float a = chance.Value * 6, b = chance.Value * 6;
        // Two waves of unlike length keep the line from repeating visibly. It stays within 0.88 *
        // high of y, and a smaller result is higher up.
        float At(float x) => y - high * (MathF.Sin(x / 190 + a) * 0.6f + MathF.Sin(x / 83 + b) * 0.28f);
        for (int i = 0; i < trees; i++)
        {
            float x = chance.Range(0f, Width), size = chance.Range(0.5f, 1f) * high * 0.62f;
            SKColor leaves = Mix(top, Palette.Green, 0.34f);
            // The trunk begins 4 below the line of the hills, which are painted over it
            // afterwards, so no tree floats.
            Stroke(c, Darker(leaves, 0.6f), size * 0.22f, Way(x, At(x) + 4, x, At(x) - size * 0.7f));
            c.DrawCircle(x + size * 0.2f, At(x) - size, size * 0.7f, Fill(Darker(leaves, 0.82f)));
            c.DrawCircle(x - size * 0.1f, At(x) - size * 1.15f, size * 0.62f, Fill(leaves));
            c.DrawCircle(x - size * 0.24f, At(x) - size * 1.35f, size * 0.32f, Fill(Lighter(leaves, 0.22f)));
        }
        using SKPathBuilder way = new();
        way.MoveTo(0, Height);
        // Steps of 8 meet a width of 1040 exactly. With a width that is no multiple of 8 the last
        // piece would drop aslant to the corner.
        for (float x = 0; x <= Width; x += 8) way.LineTo(x, At(x));
        way.LineTo(Width, Height);
        using SKPath hills = way.Detach();
        using SKShader light = SKShader.CreateLinearGradient(new(0, y - high), new(0, y + high * 4), [top, foot], SKShaderTileMode.Clamp);
        c.DrawPath(hills, new() { IsAntialias = true, Shader = light });
    }

    /// <summary>
    /// Path text needs a point in its decimals, whatever the machine's language, hence the
    /// invariant format: Way(1.5f, 2, 3, 4) gives "M1.5 2 L3 4".
    /// </summary>
    static string Way(float x, float y, float toX, float toY) => FormattableString.Invariant($"M{x} {y} L{toX} {toY}");
    /// <summary>
    /// Takes x and y in turn, so the count must be even; a lone last number fails at p[1].
    /// Corners(0, 0, 5, 0, 5, 9) gives "M0 0 L5 0 L5 9 Z".
    /// </summary>
    static string Corners(params float[] places) =>
        "M" + string.Join(" L", places.Chunk(2).Select(p => FormattableString.Invariant($"{p[0]} {p[1]}"))) + " Z";
}
