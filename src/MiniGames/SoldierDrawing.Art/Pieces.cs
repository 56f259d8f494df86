/*
 * Builds landscape pieces from simple shapes and adds them to the Model that the caller passes in.
 * The methods keep no state and do not call one another; apart from the roof snow, which works in
 * the house's own coordinates, they offset their points from the given position. Rod takes pairs
 * of radius and distance along its axis, while flat parts go to Face, where the order of the
 * corners decides which way a surface looks. That is why mirrored or thin parts reorder their
 * corners or are drawn twice.
 */
namespace TraxenEnter.Art;

/// <summary>What stands about in this game's landscapes beside the trees and houses that all games share.</summary>
static class Pieces
{
    /// <summary>A flower for who looks from above: five petals and a middle.</summary>
    public static void Blossom(Model land, Vector3 at, float size, SKColor petals)
    {
        Vector3 head = at + new Vector3(0, size * 1.6f, 0);
        for (int i = 0; i < 5; i++)
        {
            // Away counts in petals, so 1 is a fifth of a turn. A petal reaches 0.42 to each side
            // of its middle, about 30 degrees, which leaves a gap of some 12 degrees to the next.
            Vector3 a = Away(i - 0.42f), b = Away(i + 0.42f), tip = Away(i) * 1.3f;
            land.Face(Kit.Tone(petals, i % 2 == 0 ? 1 : 0.92f), head, head + a, head + tip, head + b);
        }
        Vector3 up = new(0, size * 0.1f, 0);
        // A step of 1.25 petals is a quarter turn, so the four corners form a square. Without the
        // lift it would lie in the same plane as the petals.
        land.Face(Kit.Tone(Palette.Amber), head + up + Away(0) * 0.4f, head + up + Away(1.25f) * 0.4f, head + up + Away(2.5f) * 0.4f,
            head + up + Away(3.75f) * 0.4f);
        land.Bar(at, head, size * 0.12f, Kit.Tone(new(0x4f, 0x94, 0x44)));

        // Adding at.X to the angle turns flowers by their place and needs no random source, so the
        // same landscape comes out the same again.
        Vector3 Away(float petal)
        {
            (float sin, float cos) = MathF.SinCos(petal * MathF.Tau / 5 + at.X);
            return new Vector3(sin, 0, cos) * size;
        }
    }

    public static void Cactus(Model land, Vector3 at, float height)
    {
        Color green = Kit.Tone(new(0x4f, 0xa8, 0x5c));
        // The arms are measured from this radius, so the plant keeps its proportions: at height 2
        // it is 0.26, and the elbows sit 0.68 from the axis.
        float r = height * 0.13f;
        land.Rod(at, Vector3.UnitY, green, 9, (r, 0), (r, height * 0.9f), (r * 0.6f, height), (0, height * 1.03f));
        foreach ((int side, float up) in ((int, float)[])[(-1, 0.4f), (1, 0.55f)])
        {
            Vector3 elbow = at + new Vector3(side * r * 2.6f, height * up, 0);
            // The arm starts on the trunk's axis, which hides its end inside. Its point at 3.2 r
            // stays within the upright, which reaches to 3.3 r, so the elbow shows no gap.
            land.Rod(at + new Vector3(0, height * up, 0), new(side, 0, 0), green, 7, (r * 0.7f, 0), (r * 0.7f, r * 2.6f), (0, r * 3.2f));
            land.Rod(elbow, Vector3.UnitY, green, 7, (0, -r * 0.7f), (r * 0.7f, 0), (r * 0.7f, height * 0.26f), (0, height * 0.34f));
        }
        land.Ball(at + new Vector3(0, height * 1.03f, 0), new(r * 0.7f), Kit.Tone(Palette.Rose), 7);
    }

    public static void Palm(Model land, Vector3 at, float height)
    {
        // A straight trunk would pass 7 percent of the height aside at its middle; the knee at 3
        // percent makes it bend. The first bar ends as thick as the second begins, so there is no
        // step.
        Vector3 top = at + new Vector3(height * 0.14f, height, 0), knee = at + new Vector3(height * 0.03f, height * 0.5f, 0);
        land.Bar(at, knee, height * 0.05f, Kit.Tone(Palette.Wood, 1.1f), end: height * 0.042f);
        land.Bar(knee, top, height * 0.042f, Kit.Tone(Palette.Wood, 1.2f), end: height * 0.034f);
        for (int i = 0; i < 7; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 7 + at.X);
            Vector3 away = new(sin, 0, cos), aside = new Vector3(cos, 0, -sin) * height * 0.075f;
            // The leaf rises first and then drops below the crown: at height 5 its middle is 0.35
            // above the top and its tip 0.6 beneath it.
            Vector3 middle = top + away * height * 0.24f + new Vector3(0, height * 0.07f, 0), tip = top +
                away * height * 0.46f - new Vector3(0, height * 0.12f, 0);
            Color leaf = Kit.Tone(new(0x5a, 0xac, 0x50), 0.9f + i % 3 * 0.1f);
            foreach (int side in (ReadOnlySpan<int>)[-1, 1]) // both halves hang a little
            {
                Vector3 edge = middle + aside * side - new Vector3(0, height * 0.035f, 0);
                Leaf(top, middle, edge);
                Leaf(middle, tip, edge);
            }

            void Leaf(Vector3 a, Vector3 b, Vector3 c)
            {
                // The two halves of a leaf mirror each other, so one fixed order of corners would
                // turn one half face down. The sign of the cross product's Y picks the order whose
                // normal points up.
                if (Vector3.Cross(b - a, c - a).Y > 0) land.Face(leaf, a, b, c);
                else land.Face(leaf, a, c, b);
            }
        }
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 3);
            land.Ball(top + new Vector3(sin, -0.8f, cos) * height * 0.045f, new(height * 0.04f), Kit.Tone(Palette.Earth), 7);
        }
    }

    public static void WhitePine(Model land, Vector3 at, float height)
    {
        land.Pine(at, height, new(0x4f, 0x9a, 0x92));
        for (int i = 0; i < 3; i++) // snow lies on each storey
        {
            // The caps start at 0.4, 0.61 and 0.82 of the height and grow narrower. The first ends
            // at 0.64 and the second at 0.83, so each reaches a little into the one above.
            float wide = height * (0.19f - i * 0.045f), from = height * (0.4f + i * 0.21f), up = height * (0.24f - i * 0.02f);
            land.Rod(at + new Vector3(0, from, 0), Vector3.UnitY, Kit.Tone(SKColors.White), 9, (wide, 0), (wide * 0.62f, up * 0.5f), (0,
                up));
        }
    }

    public static void SnowMan(Model land, Vector3 at, float size)
    {
        Color white = Kit.Tone(SKColors.White), ink = Kit.Tone(Palette.Ink);
        // The balls sink into each other: the lowest ends at 1.2, where the middle one has already
        // begun at 0.9. The lowest also reaches 0.2 beneath the foot point.
        foreach ((float up, float radius) in ((float, float)[])[(0.5f, 0.7f), (1.4f, 0.5f), (2.1f, 0.36f)])
            land.Ball(at + new Vector3(0, up * size, 0), new(radius * size), white, 12);
        Vector3 nose = at + new Vector3(0, 2.1f, -0.3f) * size, hat = at + new Vector3(0, 2.35f * size, 0);
        land.Rod(nose, -Vector3.UnitZ, Kit.Tone(Palette.Amber), 7, (0.09f * size, 0), (0, 0.4f * size));
        // Two pairs at the same distance make a flat ring, here the top of the brim; the last
        // pair, with radius 0, closes the lid.
        land.Rod(hat, Vector3.UnitY, ink, 12, (0.45f * size, 0), (0.45f * size, 0.06f), (0.28f * size, 0.06f), (0.28f * size, 0.45f * size),
            (0, 0.45f * size));
    }

    /// <summary>Of this game's houses, which are 2.6 wide, 1.7 high and 2 deep.</summary>
    public static void SnowOnRoof(Model land, Vector3 at, float yaw)
    {
        // Up to the closing Place(default), points are in the house's own coordinates. Without
        // that reset, whatever is added to the model next would be shifted too.
        land.Place(at, yaw);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Vector3 ridge = new(0, 3.07f, 0), eaves = new(side * 1.1f, 2.07f, 0), deep = new(0, 0, 1.34f), up = new(side * 0.05f, 0.08f, 0);
            Vector3[] slab = [ridge + deep + up, eaves + deep + up, eaves - deep + up, ridge - deep + up];
            // The left slab mirrors the right, so its corners run the other way round; reversed,
            // both slabs look upward.
            if (side < 0) Array.Reverse(slab);
            land.Face(Kit.Tone(SKColors.White), slab);
            // The rolls stand 0.56 apart and reach 0.34 to either side, so they merge into one
            // edge that ends at 1.46, just past the slab's 1.34.
            for (int i = -2; i <= 2; i++) land.Ball(eaves + new Vector3(0, 0.04f, i * 0.56f), new(0.2f, 0.12f, 0.34f),
                Kit.Tone(SKColors.White), 8);
        }
        land.Place(default);
    }

    /// <summary>Round, striped, with an opening that looks to the field.</summary>
    public static void Tent(Model land, Vector3 at, SKColor color)
    {
        land.Rod(at, Vector3.UnitY, Kit.Tone(Palette.Cream), 12, (1.3f, 0), (1.15f, 0.85f));
        land.Rod(at + new Vector3(0, 0.78f, 0), Vector3.UnitY, Kit.Tone(Darker(color, 0.8f)), 12, (1.4f, 0), (1.46f, 0.1f), (1.2f, 0.2f));
        const int sides = 12;
        Vector3 top = at + new Vector3(0, 2.25f, 0);
        for (int i = 0; i < sides; i++)
        {
            // The middle point is lowered by 0.1, which lets the roof sag. Rim(12) is a full turn
            // and meets Rim(0), so the number of sides has to stay even or two panels of one color
            // would touch there.
            Vector3 a = Rim(i), b = Rim(i + 1), middle = Vector3.Lerp((a + b) / 2, top, 0.5f) - new Vector3(0, 0.1f, 0);
            Color tone = Kit.Tone(i % 2 == 0 ? color : Palette.Cream);
            land.Face(tone, b, middle, a).Face(tone, middle, top, a).Face(tone, top, middle, b);
        }
        // The opening stands slightly outside the wall, which narrows from 1.3 to 1.15, as the
        // wall would otherwise hide it.
        land.Face(Kit.Tone(Palette.Ink, 1.3f), at + new Vector3(-0.42f, 0, -1.3f), at + new Vector3(0, 0.8f, -1.24f), at +
            new Vector3(0.42f, 0, -1.3f));
        land.Ball(top, new(0.12f), Kit.Tone(Palette.Gold), 7);

        Vector3 Rim(int i)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / sides);
            return at + new Vector3(sin * 1.44f, 0.9f, cos * 1.44f);
        }
    }

    /// <summary>A pennant that the wind holds out.</summary>
    public static void Flag(Model land, Vector3 at, SKColor color, int side = 1)
    {
        land.Rod(at, Vector3.UnitY, Kit.Tone(Palette.Wood), 7, (0.07f, 0), (0.05f, 2.7f), (0, 2.7f));
        land.Ball(at + new Vector3(0, 2.75f, 0), new(0.11f), Kit.Tone(Palette.Gold), 7);
        Vector3 high = at + new Vector3(0, 2.6f, 0), low = at + new Vector3(0, 1.8f, 0), tip = at + new Vector3(side * 1.35f, 2.3f, -0.3f);
        Vector3 bend = new(side * 0.6f, 0, -0.3f);
        Cloth(high, high + bend, low + bend + new Vector3(0, 0.2f, 0), low, 1);
        Cloth(high + bend, tip, tip, low + bend + new Vector3(0, 0.2f, 0), 0.85f);

        void Cloth(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float by)
        {
            // At the tip b and c coincide, and a repeated corner would give an edge without
            // length, so three corners are used. The reversed copy shows the cloth from behind and
            // also makes side = -1 work without a case of its own.
            Vector3[] shape = b == c ? [a, b, d] : [a, b, c, d];
            land.Face(Kit.Tone(color, by), shape).Face(Kit.Tone(color, by), [.. shape.Reverse()]);
        }
    }

    /// <summary>A stream across the land, and the planks on which the way leads over it; <paramref name="at"/> is their middle.</summary>
    public static void Stream(Model land, Vector3 at, Landscape look)
    {
        const int steps = 40;
        (float, SKColor, float)[] bands = [(1.5f, Mix(look.Ground, look.Shade, 0.55f), 0.01f), (1.28f, Darker(look.Water, 0.86f), 0.02f),
            (1.1f, look.Water, 0.03f), (0.5f, Lighter(look.Water, 0.2f), 0.04f)];
        // Each narrower band lies 0.01 higher than the one before; at equal heights they would
        // compete for the same depth.
        foreach ((float half, SKColor color, float up) in bands)
            for (int i = 0; i < steps; i++)
            {
                (Vector3 a, Vector3 b) = (Bed(i), Bed(i + 1));
                Vector3 near = new(0, up, -half), far = new(0, up, half);
                land.Face(Kit.Tone(color), a + near, a + far, b + far, b + near);
            }
        // The fixed seed lays the foam alike on each run. It floats at 0.05, above the top band's
        // 0.04, and its centers stay within 0.8 of the middle, inside the water's 1.1.
        RandomSource random = new(4);
        for (int i = 0; i < 46; i++)
        {
            Vector3 foam = Bed(random.Range(0f, steps)) + new Vector3(0, 0.05f, random.Range(-0.8f, 0.8f));
            float length = random.Range(0.2f, 0.7f);
            land.Face(Kit.Tone(SKColors.White), foam - new Vector3(length, 0, 0), foam + new Vector3(0, 0, 0.05f), foam +
                new Vector3(length, 0, 0),
                foam - new Vector3(0, 0, 0.05f));
        }
        // Planks 0.64 wide at steps of 0.69 leave gaps of 0.05 and cover 3.77 to each side; their
        // 3.9 in depth spans the bed, which is 3 wide.
        for (int i = 0; i < 11; i++)
            land.Box(at + new Vector3((i - 5) * 0.69f, 0.03f, 0), new(0.64f, 0.07f, 3.9f), Kit.Tone(Palette.Wood, 1.06f + i % 3 * 0.07f));
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Vector3 rail = at + new Vector3(side * 3.95f, 0, 0);
            land.Fence(rail - new Vector3(0, 0, 2), rail + new Vector3(0, 0, 2), 0.85f);
            foreach (int end in (ReadOnlySpan<int>)[-1, 1]) land.Ball(rail + new Vector3(0, 0.98f, end * 2), new(0.14f),
                Kit.Tone(Palette.Gold), 8);
        }

        Vector3 Bed(float i)
        {
            // Forty steps span 60 units, 1.5 each. Within 4.5 of the middle the stream runs
            // straight, which leaves room for the rails at 3.95; beyond that the sine starts from
            // 0, so the bend joins without a jump. Step 24 gives x = 6 and a shift of about 0.48.
            float x = (i / steps - 0.5f) * 60;
            return at + new Vector3(x, 0, MathF.Abs(x) < 4.5f ? 0 : 0.7f * MathF.Sin((MathF.Abs(x) - 4.5f) * 0.5f));
        }
    }
}
