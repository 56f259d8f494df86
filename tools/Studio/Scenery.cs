/*
 * Builds trees, houses, fences, ramparts, paths and water out of a Model's simple parts: rods,
 * balls, boxes, lofts and bare faces. The public methods are extensions that add to the model they
 * get and return a model, so calls can be chained. Measures are mostly fractions of the height or
 * size passed in, so a thing scales as a whole. Tree, Rock, Cloud and Sea vary by random numbers
 * seeded from their place; the others look alike everywhere. House and Rampart work in a frame of
 * their own set with Place, and must reset it before anything is added in outer coordinates.
 */
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// Things of the outdoors, added to a model at a place; the ground is at height 0. Many belong into one model: it is drawn at once.
/// <code>new Model().Tree(new(3, 0, 2), 2.4f).House(new(-4, 0, 6), new(3, 2, 2.6f), Palette.Red, yaw: 20).ToElement()</code>
/// </summary>
public static class Scenery
{
    static readonly SKColor leaf = new(0x6f, 0xb4, 0x4a), pine = new(0x3f, 0x94, 0x62), foam = new(0xe8, 0xf8, 0xff);

    /// <summary>
    /// Scales the channels by a factor, below 1 for shade and above 1 for light. The cap at 1 keeps
    /// a bright colour in range, though its hue shifts once one channel is capped and the others
    /// are not. Alpha is dropped.
    /// </summary>
    static Color Tone(SKColor c, float by = 1) => new(MathF.Min(c.Red / 255f * by, 1), MathF.Min(c.Green / 255f * by, 1),
        MathF.Min(c.Blue / 255f * by, 1));

    /// <summary>The same for the same place, so that nothing changes when something is added elsewhere.</summary>
    static Random ChanceAt(Vector3 at) => new(HashCode(at));
    /// <summary>
    /// Made from the coordinates alone, so the seed stays the same from run to run, and (0, 0, 0)
    /// gives 0. Things at the same place draw the same numbers.
    /// </summary>
    static int HashCode(Vector3 at) => (int)(at.X * 73856.093f) ^ (int)(at.Z * 19349.663f) ^ (int)(at.Y * 83492.791f);

    /// <summary>
    /// The crown's top lies at 0.82 + 0.78 * 0.27 = 1.03 times the height, so a tree is slightly
    /// taller than asked for.
    /// </summary>
    public static Model Tree(this Model model, Vector3 at, float height, SKColor? leaves = null)
    {
        Random chance = ChanceAt(at);
        SKColor green = leaves ?? leaf;
        // The only random number of a tree: an angle in radians, from 0 to just under a full turn,
        // for the three side balls.
        float r = height * 0.27f, turn = chance.NextSingle() * 6;
        // The pairs are a radius and a distance along the axis. The trunk ends at half the height,
        // inside the big ball that reaches down to 0.35, so its open end stays hidden.
        model.Rod(at, Vector3.UnitY, Tone(Palette.Wood, 0.85f), 7, (height * 0.085f, 0), (height * 0.05f, height * 0.14f),
            (height * 0.045f, height * 0.5f));
        model.Ball(at + new Vector3(0, height * 0.62f, 0), new Vector3(r * 1.15f, r, r * 1.15f), Tone(green, 0.9f), 10);
        // Three balls 120 degrees apart, each higher and lighter than the one before, so that the
        // crown isn't symmetrical.
        for (int i = 0; i < 3; i++)
        {
            (float sin, float cos) = MathF.SinCos(turn + i * MathF.Tau / 3);
            model.Ball(at + new Vector3(sin * r * 0.62f, height * (0.56f + 0.06f * i), cos * r * 0.62f), new(r * 0.72f),
                Tone(green, 0.94f + 0.06f * i), 8);
        }
        return model.Ball(at + new Vector3(0, height * 0.82f, 0), new(r * 0.78f), Tone(green, 1.12f), 10);
    }

    public static Model Pine(this Model model, Vector3 at, float height, SKColor? needles = null)
    {
        model.Rod(at, Vector3.UnitY, Tone(Palette.Wood, 0.75f), 6, (height * 0.06f, 0), (height * 0.045f, height * 0.3f));
        for (int i = 0; i < 3; i++)
        {
            // The tiers overlap: the first spans 0.2 to 0.62 of the height, the second 0.42 to
            // 0.81, the third 0.64 to 1. The tip is thus exactly at the height asked for, and
            // changing one factor moves it.
            float wide = height * (0.27f - i * 0.06f), from = height * (0.2f + i * 0.22f), up = height * (0.42f - i * 0.03f);
            // The profile starts on the axis a little above the rim, which hollows the underside.
            model.Rod(at + new Vector3(0, from, 0), Vector3.UnitY, Tone(needles ?? pine, 0.86f + i * 0.12f), 9,
                (0, up * 0.08f), (wide * 0.94f, 0), (wide, up * 0.06f), (wide * 0.45f, up * 0.55f), (0, up));
        }
        return model;
    }

    /// <summary>
    /// All three balls reach about a tenth of the size below the ground, so the bush doesn't seem
    /// to float on it.
    /// </summary>
    public static Model Bush(this Model model, Vector3 at, float size, SKColor? leaves = null) => model
        .Ball(at + new Vector3(0, size * 0.3f, 0), new Vector3(0.5f, 0.42f, 0.46f) * size, Tone(leaves ?? leaf, 0.96f), 9)
        .Ball(at + new Vector3(size * 0.4f, size * 0.2f, size * 0.1f), new Vector3(0.34f, 0.3f, 0.34f) * size, Tone(leaves ?? leaf, 0.86f),
            8)
        .Ball(at + new Vector3(-size * 0.36f, size * 0.22f, -size * 0.06f), new Vector3(0.34f, 0.32f, 0.34f) * size,
            Tone(leaves ?? leaf, 1.08f), 8);

    /// <summary>A few flat sides, moss on top.</summary>
    public static Model Rock(this Model model, Vector3 at, float size, SKColor? stone = null)
    {
        Random chance = ChanceAt(at);
        Ring[] rings = new Ring[5];
        for (int i = 0; i < rings.Length; i++)
        {
            float wide = size * (i switch { 0 => 0.5f, 1 => 0.56f, 2 => 0.46f, 3 => 0.26f, _ => 0 });
            // Shifts each ring by up to 0.07 of the size along both axes. The lowest ring lies
            // under the ground, and the last has no width and closes the top. Another draw before
            // or between these would change the shape of existing rocks.
            rings[i] = new(size * (i switch { 0 => -0.05f, 1 => 0.14f, 2 => 0.4f, 3 => 0.56f, _ => 0.6f }), wide, wide * 0.85f,
                (chance.NextSingle() - 0.5f) * size * 0.14f, (chance.NextSingle() - 0.5f) * size * 0.14f);
        }
        return model.Loft(at, Tone(stone ?? Palette.Stone, 1.05f), 6, rings);
    }

    /// <summary>Walls, a gabled roof, a door, windows and a chimney. It looks along z.</summary>
    /// <param name="size">Of the walls.</param>
    public static Model House(this Model model, Vector3 at, Vector3 size, SKColor roof, float yaw = 0, SKColor? walls = null)
    {
        Color wall = Tone(walls ?? Palette.Cream), wood = Tone(Palette.Wood), dark = Tone(Palette.Wood, 0.7f),
            glass = Tone(Palette.Day, 1.1f);
        (float x, float y, float z) = (size.X / 2, size.Y, size.Z / 2);
        // For walls of 3 by 2 by 2.6, top is 3.26 and over 0.3. The roof below drops 0.42 * 3 +
        // 0.84 * 0.3 over a run of 1.5 + 0.3, a slope of 0.84 like the gable's, so it stays
        // parallel above it. Change 0.42, 0.5 or 0.34 only together.
        float top = y + size.X * 0.42f, over = size.X * 0.1f, front = z + 0.02f;
        // From here on coordinates are the house's own: the middle of the floor is the origin and
        // the front looks along z.
        model.Place(at, yaw);
        model.Box(new(0, y / 2, 0), size, wall).Box(new(0, y * 0.05f, 0), new(size.X * 1.04f, y * 0.1f, size.Z * 1.04f),
            Tone(Palette.Stone));
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The same loop makes the front gable for 1 and the back one for -1. The corners run
            // in opposite directions so that both face outwards.
            model.Face(wall, side > 0 ? [new(x, y, z), new(0, top, z), new(-x, y, z)] : [new(-x, y, -z), new(0, top, -z), new(x, y, -z)]);
            // a slab from the ridge down over the wall
            Vector3 ridge = new(0, top + over * 0.5f, 0), eaves = new(side * (x + over), y - over * 0.34f, 0),
                away = new(0, 0, z + over * 1.4f);
            Vector3 thick = new Vector3(side * 0.42f, 0.9f, 0) * size.X * 0.05f;
            // Slab relies on this order: ridge, eaves, then eaves and ridge again on the upper
            // side.
            Vector3[] near = [ridge + away, eaves + away, eaves + away + thick, ridge + away + thick],
                far = [ridge - away, eaves - away, eaves - away + thick, ridge - away + thick];
            Slab(near, far, Tone(roof), Tone(roof, 0.8f));
            for (int i = 1; i < 3; i++) // rows of shingles
            {
                // Strips at one and two thirds of the way down, raised by slightly more than the
                // slab's thickness so that they don't coincide with its surface.
                Vector3 row = Vector3.Lerp(ridge, eaves, i / 3f) + thick * 1.04f, step = Vector3.Normalize(eaves - ridge) * size.X * 0.02f;
                Outside(default, Tone(roof, 0.84f), row + away, row + step + away, row + step - away, row - away);
            }
            float windowX = side * x * 0.56f;
            model.Box(new(windowX, y * 0.56f, front), new(size.X * 0.2f, y * 0.3f, 0.05f), wood)
                .Box(new(windowX, y * 0.56f, front + 0.02f), new(size.X * 0.15f, y * 0.23f, 0.05f), glass)
                .Box(new(windowX, y * 0.38f, front + 0.04f), new(size.X * 0.24f, y * 0.05f, 0.14f), dark);
        }
        float ridgeLength = (z + over * 1.4f) * 2, beam = size.X * 0.05f;
        // Covers the wedge that opens between the two slabs, since their thickness leans outwards
        // to either side. It sticks out 0.02 at both ends.
        model.Rod(new(0, top + over * 0.75f, -ridgeLength / 2), Vector3.UnitZ, Tone(roof, 0.84f), 8,
            (0, -0.02f), (beam, -0.02f), (beam, ridgeLength + 0.02f), (0, ridgeLength + 0.02f));
        model.Box(new(0, y * 0.3f, front), new(size.X * 0.24f, y * 0.6f, 0.06f), dark)
            .Box(new(0, y * 0.28f, front + 0.03f), new(size.X * 0.18f, y * 0.54f, 0.06f), wood)
            .Ball(new(size.X * 0.06f, y * 0.28f, front + 0.08f), new(size.X * 0.014f), Tone(Palette.Gold), 6)
            .Ball(new(0, y + size.X * 0.17f, front), new(size.X * 0.07f, size.X * 0.07f, 0.04f), glass, 10)
            .Box(new(x * 0.5f, top, -z * 0.4f), new(size.X * 0.12f, size.X * 0.4f, size.X * 0.12f), Tone(Palette.Stone))
            .Box(new(x * 0.5f, top + size.X * 0.2f, -z * 0.4f), new(size.X * 0.16f, size.X * 0.05f, size.X * 0.16f),
                Tone(Palette.Stone, 0.8f));
        // Without this, whatever is added next would be placed relative to the house.
        return model.Place(default);

        void Slab(Vector3[] near, Vector3[] far, Color color, Color edge)
        {
            // Two opposite corners from each end average to the slab's centre, from which Outside
            // tells which way a face must look. The side at the ridge is left out, as the beam
            // covers it.
            Vector3 middle = (near[0] + near[2] + far[0] + far[2]) / 4;
            Outside(middle, color, near[2], near[3], far[3], far[2]);
            Outside(middle, edge, near);
            Outside(middle, edge, far);
            Outside(middle, edge, near[0], near[1], far[1], far[0]);
            Outside(middle, edge, near[1], near[2], far[2], far[1]);
        }

        void Outside(Vector3 middle, Color color, params ReadOnlySpan<Vector3> corners)
        {
            // The first three corners give the normal; if it doesn't point away from the middle,
            // the order is reversed. Callers may therefore list corners in either direction, but
            // need at least three, not in one line.
            Vector3 normal = Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]);
            if (Vector3.Dot(normal, corners[0] - middle) > 0) model.Face(color, corners);
            else model.Face(color, [.. corners.ToArray().Reverse()]);
        }
    }

    /// <summary>Posts and two rails.</summary>
    public static Model Fence(this Model model, Vector3 from, Vector3 to, float height = 0.8f, SKColor? wood = null)
    {
        SKColor color = wood ?? Palette.Wood;
        // Posts stand about 1.6 heights apart: 5 units at height 0.8 give 3.9, so 4 spans and 5
        // posts. At least one span keeps the division below from being 0 / 0.
        int spans = Math.Max(1, (int)MathF.Round(Vector3.Distance(from, to) / (height * 1.6f)));
        for (int i = 0; i <= spans; i++)
            model.Rod(Vector3.Lerp(from, to, (float)i / spans), Vector3.UnitY, Tone(color, 0.9f), 6, (height * 0.09f, 0),
                (height * 0.085f, height), (0, height * 1.1f));
        foreach (float up in (ReadOnlySpan<float>)[0.4f, 0.78f])
            model.Bar(from + new Vector3(0, height * up, 0), to + new Vector3(0, height * up, 0), height * 0.06f, Tone(color, 1.08f));
        return model;
    }

    public static Model Cloud(this Model model, Vector3 at, float size)
    {
        Random chance = ChanceAt(at);
        for (int i = 0; i < 5; i++)
        {
            // The balls at both ends are smaller, so the cloud tapers along x. Each ball draws
            // twice, first its radius, then its depth.
            float off = (i - 2) * 0.24f, r = (i is 0 or 4 ? 0.15f : 0.25f) + chance.NextSingle() * 0.05f;
            model.Ball(at + new Vector3(off, r * 0.5f, (chance.NextSingle() - 0.5f) * 0.16f) * size,
                new Vector3(r * 1.15f, r * 0.8f, r) * size, Color.White, 12);
        }
        return model;
    }

    /// <summary>
    /// The middle sits on top of the stem, so the flower reaches 1.17 times the height.
    /// </summary>
    public static Model Flower(this Model model, Vector3 at, float height, SKColor petals)
    {
        Vector3 head = at + new Vector3(0, height, 0);
        model.Bar(at, head, height * 0.05f, Tone(leaf, 0.8f));
        for (int i = 0; i < 5; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 5);
            // Neighbouring petals are 0.26 heights apart but 0.34 wide, so they overlap into a
            // closed ring.
            model.Ball(head + new Vector3(sin, 0, cos) * height * 0.22f, new Vector3(0.17f, 0.08f, 0.17f) * height, Tone(petals), 6);
        }
        return model.Ball(head + new Vector3(0, height * 0.05f, 0), new(height * 0.12f), Tone(Palette.Gold), 6);
    }

    /// <summary>A castle's wall with battlements, and a round tower at each end.</summary>
    public static Model Rampart(this Model model, Vector3 from, Vector3 to, float height, SKColor roof, SKColor? stone = null)
    {
        SKColor grey = stone ?? Palette.Stone;
        // The ends must differ, or normalizing gives NaN.
        Vector3 way = Vector3.Normalize(to - from);
        float length = Vector3.Distance(from, to), thick = height * 0.22f;
        // Turns the z axis towards the second end, 90 degrees for a wall along x. The angle
        // ignores differences in height, so both ends should lie equally high.
        model.Place((from + to) / 2, MathF.Atan2(way.X, way.Z) * Angles.ToDegrees);
        model.Box(new(0, height / 2, 0), new(thick, height, length), Tone(grey, 1.1f));
        // Rounded down: length 10 at height 2 gives 16 teeth, spread evenly. A wall shorter than
        // 0.3 heights gets none.
        int teeth = (int)(length / (height * 0.3f));
        for (int i = 0; i < teeth; i++)
            model.Box(new(0, height * 1.08f, (i + 0.5f) / teeth * length - length / 2), new(thick * 1.1f, height * 0.16f, height * 0.16f),
                Tone(grey, 1.18f));
        // The towers are given in outer coordinates, so the wall's frame has to end first.
        model.Place(default);
        return model.Tower(from, height * 1.35f, height * 0.3f, roof, grey).Tower(to, height * 1.35f, height * 0.3f, roof, grey);
    }

    /// <summary>
    /// Roof and ball add 2.69 radii above the height. The roof's 1.3 radii overhang the parapet's
    /// 1.12.
    /// </summary>
    public static Model Tower(this Model model, Vector3 at, float height, float radius, SKColor roof, SKColor? stone = null)
    {
        SKColor grey = stone ?? Palette.Stone;
        Vector3 top = at + new Vector3(0, height, 0);
        return model.Rod(at, Vector3.UnitY, Tone(grey, 1.14f), 12, (radius * 1.12f, 0), (radius, height * 0.1f),
            (radius * 0.94f, height * 0.86f),
                (radius * 1.12f, height * 0.9f), (radius * 1.12f, height))
            .Rod(top, Vector3.UnitY, Tone(roof), 12, (0, 0), (radius * 1.3f, 0), (radius * 1.3f, radius * 0.1f),
                (radius * 0.5f, radius * 1.5f), (0, radius * 2.5f))
            .Ball(top + new Vector3(0, radius * 2.55f, 0), new(radius * 0.14f), Tone(Palette.Gold), 8);
    }

    /// <summary>A way through points, a little above the ground, with darker edges.</summary>
    public static Model Path(this Model model, float width, SKColor color, params ReadOnlySpan<Vector3> points)
    {
        // Keeps the way from coinciding with ground at the same height.
        Vector3 lift = new(0, 0.02f, 0);
        for (int i = 0; i < points.Length - 1; i++)
        {
            Vector3 a = points[i] + lift, b = points[i + 1] + lift, asideA = Aside(points, i) * width / 2,
                asideB = Aside(points, i + 1) * width / 2;
            // The middle strip and both edges share their borders at 0.86 of the half width, and
            // all three list their corners so that they face up. With fewer than two points
            // nothing is drawn.
            model.Face(Tone(color), a - asideA * 0.86f, b - asideB * 0.86f, b + asideB * 0.86f, a + asideA * 0.86f);
            model.Face(Tone(color, 0.86f), a - asideA, b - asideB, b - asideB * 0.86f, a - asideA * 0.86f);
            model.Face(Tone(color, 0.86f), a + asideA * 0.86f, b + asideB * 0.86f, b + asideB, a + asideA);
        }
        return model;

        // Level and square to the line from the point before to the point after, so both stretches
        // at a bend share their corners and leave no gap. For (0, 0, 0), (0, 0, 4), (4, 0, 4) the
        // middle point gets (0.71, 0, -0.71). Those two neighbours must not lie at the same spot
        // or one above the other, or the result is NaN.
        static Vector3 Aside(ReadOnlySpan<Vector3> points, int i) => Vector3.Normalize(Vector3.Cross(Vector3.UnitY,
            points[Math.Min(i + 1, points.Length - 1)] - points[Math.Max(i - 1, 0)]));
    }

    /// <summary>An island's edge: earth that goes down from a rounded lawn into the sea.</summary>
    public static Model Island(this Model model, Vector3 at, Vector2 size, float depth, SKColor? grass = null) => model.Loft(at,
        Tone(Palette.Earth, 0.8f), 28,
        new(-depth, size.X * 0.42f, size.Y * 0.42f), new(-depth * 0.5f, size.X * 0.47f, size.Y * 0.47f, Color: Tone(Palette.Earth)),
        new(-depth * 0.16f, size.X * 0.495f, size.Y * 0.495f, Color: Tone(grass ?? leaf, 0.9f)),
            new(-depth * 0.04f, size.X * 0.5f, size.Y * 0.5f),
        new(0, size.X * 0.49f, size.Y * 0.49f, Color: Tone(grass ?? leaf, 1.1f)), new(0, size.X * 0.49f, size.Y * 0.49f), new(0, 0, 0));

    /// <summary>Calm water with stripes of foam.</summary>
    public static Model Sea(this Model model, Vector3 at, Vector2 size, SKColor? water = null)
    {
        Vector3 x = new(size.X / 2, 0, 0), z = new(0, 0, size.Y / 2);
        model.Face(Tone(water ?? Palette.Day, 0.94f), at - x - z, at - x + z, at + x + z, at + x - z);
        Random chance = ChanceAt(at);
        // One stripe for every 30 square units, so 40 by 30 gets 40; from 4800 on it stays at 160,
        // and below 30 there is none.
        int stripes = (int)MathF.Min(size.X * size.Y / 30, 160);
        for (int i = 0; i < stripes; i++)
        {
            Vector3 place = at + x * (chance.NextSingle() * 2 - 1) * 0.96f + z * (chance.NextSingle() * 2 - 1) * 0.96f + new Vector3(0,
                0.02f, 0);
            float length = 0.5f + chance.NextSingle() * 1.1f;
            // A flat diamond, twice as long as the length drawn and 0.14 across. Every third one
            // is foam, the others a lighter blend with the water.
            model.Face(Tone(i % 3 == 0 ? foam : Palette.Day, i % 3 == 0 ? 1 : 1.16f), place - new Vector3(length, 0, 0),
                place + new Vector3(0, 0, 0.07f),
                place + new Vector3(length, 0, 0), place - new Vector3(0, 0, 0.07f));
        }
        return model;
    }
}
