/*
 * Draws the ores, the dynamite and the running squirrel on a Skia canvas around its origin, with y
 * growing downwards. Gold and stone take an uneven outline from Lump, and Facets shades it from
 * the same corners; the other shapes are fixed paths. Those with a radius are scaled from the size
 * they were designed for, while Dynamite and Squirrel have one size. Painting order matters
 * throughout, as later shapes cover earlier ones. Nothing is kept between calls: seed, radius or
 * step alone decide the shape.
 */
namespace Olmeth.Art;

/// <summary>What lies in the earth, each picture around its middle. They are turned as chance wants, so none has an upper side.</summary>
static class Treasures
{
    static readonly SKColor diamond = new(0x5f, 0xd4, 0xf5), fur = new(0xb8, 0x62, 0x32), belly = new(0xf5, 0xdc, 0xb4);

    /// <summary>A nugget.</summary>
    public static void Gold(SKCanvas c, float radius, int seed) => Outlined(c, Ink(radius), c =>
    {
        (string outline, Vector2[] corners) = Lump(radius, seed);
        Solid(c, Palette.Gold, outline, radius * 0.15f);
        // After the fill, which would hide the facets, and before the glints, which lie on top.
        Facets(c, corners, radius, Lighter(Palette.Gold, 0.5f), Palette.Amber);
        Star(c, -radius * 0.3f, -radius * 0.36f, radius * 0.26f);
        Star(c, radius * 0.36f, radius * 0.18f, radius * 0.15f);
    });

    public static void Stone(SKCanvas c, float radius, int seed) => Outlined(c, Ink(radius), c =>
    {
        SKColor gray = Darker(Palette.Stone, 0.92f);
        (string outline, Vector2[] corners) = Lump(radius, seed);
        Solid(c, gray, outline, radius * 0.14f);
        Facets(c, corners, radius, Lighter(gray, 0.25f), Darker(gray, 0.8f));
        // A crack. Its width follows the radius but stops at 2.5, which holds below a radius of
        // about 71; at 100 it is 3.5.
        Stroke(c, Darker(gray, 0.6f), MathF.Max(2.5f, radius * 0.035f),
            At($"M{radius * 0.1f} {-radius * 0.1f} L{radius * 0.28f} {radius * 0.2f} L{radius * 0.16f} {radius * 0.42f}"));
    });

    public static void Diamond(SKCanvas c, float radius) => Outlined(c, Ink(radius), c =>
    {
        // The paths below are made for a radius of 50, so 75 scales them by 1.5.
        c.Scale(radius / 50);
        Shape(c, diamond, "M-46 -10 L-24 -36 H24 L46 -10 L0 42 Z");
        // These facets lie on the whole outline and share its corners and the inner points at -18
        // and 18, so a moved point must move in each path. What they leave free keeps the plain
        // colour.
        Shape(c, Lighter(diamond, 0.6f), "M-24 -36 L-18 -10 H-46 Z M24 -36 L18 -10 L0 -36 Z");
        Shape(c, Lighter(diamond, 0.3f), "M-24 -36 H0 L-18 -10 Z M-18 -10 H18 L0 42 Z");
        Shape(c, Darker(diamond, 0.78f), "M18 -10 H46 L0 42 Z");
        Star(c, -20, -20, 13);
    });

    public static void Bone(SKCanvas c, float radius) => Outlined(c, Ink(radius), c =>
    {
        c.Scale(radius / 50);
        // The bone is drawn lying flat; this lifts its right end.
        c.RotateDegrees(-32);
        Solid(c, Palette.Bone, "M-26 -9 C-30 -26 -52 -22 -46 -4 C-58 8 -44 26 -28 10 C-10 6 10 6 28 10 C44 26 58 8 46 -4 C52 -22 30 -26 26 -9 C10 -5 -10 -5 -26 -9 Z", 6);
    });

    /// <summary>A rib cage's worth of a beast that nobody remembers.</summary>
    public static void Ribs(SKCanvas c, float radius) => Outlined(c, Ink(radius), c =>
    {
        c.Scale(radius / 80);
        // Each pair is a rib's place along the spine and its share of the full height: 0.82 runs
        // from about -36 to 38. Only the one at 48 is beyond 30 and gets the darker tone.
        foreach ((float x, float size) in ((float, float)[])[(-38, 0.82f), (-8, 1), (22, 0.92f), (48, 0.7f)])
            Stroke(c, Darker(Palette.Bone, x > 30 ? 0.86f : 0.94f), 11,
                At($"M{x} {-44 * size} C{x + 24} {-30 * size} {x + 24} {30 * size} {x} {46 * size}"));
        // The spine comes after the ribs, to cover them where they cross it.
        Solid(c, Palette.Bone, "M-62 -8 Q-74 -20 -62 -24 Q-50 -26 -48 -10 H56 Q62 -22 72 -14 Q80 0 70 10 Q60 16 56 6 H-48 Q-54 20 -66 14 Q-76 4 -62 -8 Z", 7);
    });

    public static void Skull(SKCanvas c, float radius) => Outlined(c, Ink(radius), c =>
    {
        c.Scale(radius / 70);
        Solid(c, Palette.Bone, "M-60 -14 C-62 -52 -26 -64 0 -62 C30 -62 62 -48 60 -12 C60 8 48 16 42 22 L40 46 Q38 60 24 58 H-24 Q-38 60 -40 46 L-42 22 C-50 16 -60 6 -60 -14 Z", 9);
        foreach (float x in (float[])[-25, 25])
        {
            c.DrawOval(x, -8, 15, 17, Fill(Palette.Plum));
            c.DrawOval(x - 4, -14, 4, 5, Fill(Palette.Mauve));
        }
        Shape(c, Palette.Plum, "M-7 24 L0 10 L7 24 Z");
        Stroke(c, Darker(Palette.Bone, 0.62f), 4, "M-16 38 V56 M0 38 V57 M16 38 V56");
    });

    /// <summary>Three sticks, a strap and a burning fuse.</summary>
    public static void Dynamite(SKCanvas c)
    {
        Outlined(c, 6, static c =>
        {
            // The fuse comes first, so that the middle stick hides its lower end.
            Stroke(c, Palette.Cream, 7, "M0 -60 C2 -86 28 -70 34 -92");
            // The middle stick is last, as it overlaps both neighbours by 4 units and has to lie
            // in front.
            foreach (float x in (float[])[-46, 46, 0])
            {
                SKColor red = x == 0 ? Palette.Red : Darker(Palette.Red, 0.86f);
                Solid(c, red, At($"M{x - 25} -56 Q{x} -72 {x + 25} -56 V70 Q{x} 86 {x - 25} 70 Z"), 8);
                c.DrawOval(x, -57, 20, 7, Fill(Darker(red, 0.7f)));
            }
            Solid(c, Palette.Plum, "M-74 -20 Q0 -8 74 -20 V2 Q0 14 -74 2 Z M-74 32 Q0 44 74 32 V54 Q0 66 -74 54 Z", 4);
        });
        // The spark sits at the fuse's end and stays out of the Outlined call.
        Glow(c, 36, -94, 24, Palette.Apricot);
        Star(c, 36, -94, 17);
    }

    /// <summary>
    /// Steps in one round of the run: step 6 looks like step 0.
    /// </summary>
    public const int RunSteps = 6;

    /// <summary>It looks to the left, as the lanes of the game count on.</summary>
    public static void Squirrel(SKCanvas c, int step) => Outlined(c, 6, c =>
    {
        (float swing, float rise) = MathF.SinCos(step * MathF.Tau / RunSteps);
        // Step 1 is 60 degrees: swing 0.87 and rise 0.5, so the body is lifted by 3.5 and turned
        // by about 4.3 degrees.
        c.Translate(0, -rise * 7);
        c.RotateDegrees(swing * 5);
        // The far legs, darker and behind the body. Each swings with the near leg at the other
        // end: in step 1 the far front one is at about 60 degrees, the near hind one at 58.
        Leg(-24, 22 + swing * 44, Darker(fur, 0.72f));
        Leg(34, 20 - swing * 44, Darker(fur, 0.72f));
        c.Save();
        // Turns against the body's tilt, around the point where the tail is attached; Restore ends
        // this before the body is drawn.
        c.RotateDegrees(-swing * 8, 44, 20); // the tail
        Solid(c, Lighter(fur, 0.12f),
            "M34 30 C66 52 112 34 104 -10 C100 -34 116 -52 100 -76 C80 -98 38 -84 42 -48 C44 -26 60 -8 34 30 Z", 10);
        Stroke(c, belly, 10, "M60 22 C88 12 84 -14 76 -30 C70 -48 78 -58 84 -62");
        c.Restore();
        // Covers the tail's root and the tops of the far legs.
        Solid(c, fur, "M-44 6 C-40 -24 10 -32 38 -12 C60 6 54 40 22 42 C-6 46 -42 44 -44 6 Z", 9);
        Shape(c, belly, "M-36 18 C-24 8 14 20 22 36 C0 44 -30 42 -36 18 Z");
        Leg(-30, 22 - swing * 44, fur);
        Leg(26, 20 + swing * 44, fur);
        Solid(c, fur, "M-34 -52 Q-30 -76 -44 -80 Q-56 -70 -54 -52 Z", 5); // an ear
        Solid(c, fur, "M-86 -16 C-88 -46 -66 -62 -42 -58 C-16 -52 -12 -18 -28 -4 C-46 8 -80 10 -86 -16 Z", 8);
        Shape(c, belly, "M-86 -16 C-76 -24 -58 -18 -54 -2 C-66 6 -84 2 -86 -16 Z");
        c.DrawOval(-58, -30, 6.5f, 9, Fill(Palette.Ink));
        c.DrawCircle(-60, -34, 2.6f, Fill(SKColors.White));
        c.DrawOval(-86, -19, 5, 4.5f, Fill(Palette.Ink));

        // The angle is in degrees from straight down, positive towards the left, where it runs: 30
        // puts the foot 15 to the left and 26 below the hip.
        void Leg(float x, float angle, SKColor color)
        {
            (float sin, float cos) = MathF.SinCos(angle * MathF.PI / 180);
            c.DrawLine(x, 28, x - sin * 30, 28 + cos * 30, Line(color, 15));
        }
    });

    // ---- parts ----

    static float Ink(float radius) => 3 + radius / 45;

    /// <summary>A lump's outline and its corners, within the radius.</summary>
    static (string Outline, Vector2[] Corners) Lump(float radius, int seed)
    {
        // Seeded, so that a lump keeps its shape whenever it is drawn again. Another order of the
        // draws below would change them all.
        Random random = new(seed);
        int count = radius > 100 ? 11 : 8;
        Vector2[] corners = new Vector2[count];
        for (int i = 0; i < count; i++)
        {
            (float y, float x) = MathF.SinCos((i + random.NextSingle() * 0.4f) * MathF.Tau / count);
            // Between 0.84 and 0.98 of the radius, and flatter in height, so no corner leaves the
            // radius.
            corners[i] = new Vector2(x, y * 0.88f) * radius * (0.84f + random.NextSingle() * 0.14f);
        }
        string path = "";
        for (int i = 0; i < count; i++)
        {
            // Rounding starts 0.3 of the way to each neighbour, which leaves the middle 0.4 of a
            // side straight. Adding count keeps the index from going below zero at the first
            // corner.
            Vector2 here = corners[i], before = Vector2.Lerp(here, corners[(i + count - 1) % count], 0.3f),
                after = Vector2.Lerp(here, corners[(i + 1) % count], 0.3f);
            path += At($"{(i == 0 ? 'M' : 'L')}{before.X} {before.Y} Q{here.X} {here.Y} {after.X} {after.Y} ");
        }
        return (path + "Z", corners);
    }

    /// <summary>Flat sides: light ones towards the upper left, dark ones across.</summary>
    static void Facets(SKCanvas c, Vector2[] corners, float radius, SKColor light, SKColor dark)
    {
        Vector2 middle = new(radius * 0.06f, -radius * 0.02f);
        for (int i = 0; i < corners.Length; i++)
        {
            Vector2 a = corners[i] * 0.78f, b = corners[(i + 1) % corners.Length] * 0.78f, outwards = Vector2.Normalize(a + b);
            // About 1 towards the upper left, negative on the far side. Straight up gives 0.82, a
            // light facet with alpha 156; straight right gives -0.59, a dark one with 111.
            float lit = -(outwards.X + outwards.Y * 1.4f) / 1.7f;
            // Sides that are neither light nor dark keep the plain fill.
            if (MathF.Abs(lit) < 0.3f) continue;
            Vector2 inner = Vector2.Lerp(middle, (a + b) / 2, 0.4f);
            // The strength hardly exceeds 1, so alpha stays below 193 and fits the byte.
            Shape(c, (lit > 0 ? light : dark).WithAlpha((byte)(MathF.Abs(lit) * 190)), At($"M{a.X} {a.Y} L{b.X} {b.Y} L{inner.X} {inner.Y} Z"));
        }
    }

    /// <summary>A glint with four points.</summary>
    public static void Star(SKCanvas c, float x, float y, float size) => Shape(c, SKColors.White,
        At($"M{x} {y - size} Q{x} {y} {x + size} {y} Q{x} {y} {x} {y + size} Q{x} {y} {x - size} {y} Q{x} {y} {x} {y - size} Z"));

    /// <summary>A path with numbers in it.</summary>
    public static string At(FormattableString path) => FormattableString.Invariant(path);
}
