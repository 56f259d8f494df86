/*
 * Builds small models in code from simple solids: rods, lofts, boxes, bars, balls and flat faces.
 * A method starts a new Model, chains parts onto it and hands it to the caller, so no state is
 * shared between calls. Colours come from Palette through Tone. Most measures are shares of a size
 * parameter, while the held things have fixed ones with the hand at the origin. Things with two
 * like sides are made in a loop over -1 and 1, which mirrors a coordinate or a direction.
 */
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// Things that are found, won, feared and held. Each is a model of its own around its middle or, where it stands, around its foot;
/// what is held points along z from the hand. Sizes fit who is 3 units tall.
/// </summary>
public static class Props
{
    /// <summary>
    /// Turns bytes into shares of 1 and drops alpha. Each channel is capped by itself, so a bright
    /// colour shifts a little when raised: Gold by 1.15 keeps red at 1 while green goes from 0.78
    /// to 0.90.
    /// </summary>
    static Color Tone(SKColor c, float by = 1) =>
        new(MathF.Min(c.Red / 255f * by, 1), MathF.Min(c.Green / 255f * by, 1), MathF.Min(c.Blue / 255f * by, 1));

    // ---- found and won ----

    /// <summary>Stands upright and looks along z: let it turn.</summary>
    public static Model Coin(float radius = 0.3f)
    {
        // Half the thickness of the rim: 0.048 for a radius of 0.3.
        float thick = radius * 0.16f;
        Model coin = new();
        // Each pass starts at the far face and runs through to its own, so the gold edge spans
        // -thick to thick. The border rises to 1.2 thick, the amber field lies back at 1 thick,
        // and the four-sided star stands out to 1.6 thick.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            coin.Rod(new(0, 0, -side * thick), new(0, 0, side), Tone(Palette.Gold), 20, (radius, 0), (radius, thick * 2),
                (radius * 0.8f, thick * 2.2f))
                .Rod(new(0, 0, side * thick), new(0, 0, side), Tone(Palette.Amber), 20, (radius * 0.8f, thick * 0.2f), (radius * 0.76f, 0),
                    (0, 0))
                .Rod(new(0, 0, side * thick), new(0, 0, side), Tone(Palette.Gold, 1.15f), 4, (radius * 0.36f, 0),
                    (radius * 0.3f, thick * 0.5f), (0, thick * 0.6f));
        return coin;
    }

    /// <summary>
    /// Six-sided, from a point at -1.1 radius to a small flat top near 0.8. It is widest at 0.3,
    /// where the section has a lighter tone of its own.
    /// </summary>
    public static Model Gem(SKColor color, float radius = 0.25f) => new Model().Loft(default, Tone(color), 6, new(-radius * 1.1f, 0, 0),
        new(radius * 0.3f, radius, radius, Color: Tone(color, 1.3f)), new(radius * 0.75f, radius * 0.55f, radius * 0.55f),
            new(radius * 0.8f, 0, 0));

    public static Model Chest(float width = 1)
    {
        Color wood = Tone(Palette.Wood), gold = Tone(Palette.Gold);
        // The lid is a whole cylinder of radius d / 2 around height h. Its lower half stays hidden
        // in the box because h is larger: 0.38 against 0.31 for width 1, or 0.33 for the bands.
        float h = width * 0.38f, d = width * 0.62f;
        Model chest = new Model().Box(new(0, h / 2, 0), new(width, h, d), wood).Box(new(0, h, 0), new(width * 1.04f, h * 0.14f, d * 1.04f),
            gold);
        Lid(width, 1, wood);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Moves what is added next, so that band and lid strip can both be written around x =
            // 0.
            chest.Place(new(side * width * 0.34f, 0, 0));
            chest.Box(new(0, h / 2, 0), new(width * 0.1f, h * 1.01f, d * 1.04f), gold);
            Lid(width * 0.1f, 1.05f, gold);
            // Back to the middle, or the next band and the lock would be shifted too.
            chest.Place(default);
        }
        return chest.Box(new(0, h, d * 0.52f), new(width * 0.16f, width * 0.2f, width * 0.06f), gold)
            .Ball(new(0, h, d * 0.55f), new(width * 0.035f), Tone(Palette.Ink), 8);

        // Scale widens only the radius, which lifts the gold strips above the wood.
        void Lid(float wide, float scale, Color color) => chest.Rod(new(-wide / 2, h, 0), Vector3.UnitX, color, 20,
            (0, 0), (d / 2 * scale, 0), (d / 2 * scale, wide), (0, wide));
    }

    // ---- on the way ----

    public static Model Crate(float size = 1)
    {
        Color wood = Tone(Palette.Wood, 1.1f), frame = Tone(Palette.Wood, 0.8f);
        // Sets the bars slightly proud: for size 1 their middles lie at 0.4545 and their outer
        // faces at 0.5195, while the panels end at 0.46.
        float bar = size * 0.13f, half = size / 2 - bar * 0.35f;
        Model crate = new Model().Box(new(0, size / 2, 0), new(size * 0.92f), wood);
        // Four pairs of signs with three bars each, one per axis, give the twelve edges.
        foreach (int a in (ReadOnlySpan<int>)[-1, 1])
            foreach (int b in (ReadOnlySpan<int>)[-1, 1])
                crate.Box(new(a * half, size / 2, b * half), new(bar, size, bar), frame)
                    .Box(new(0, size / 2 + a * half, b * half), new(size, bar, bar), frame)
                    .Box(new(a * half, size / 2 + b * half, 0), new(bar, bar, size), frame);
        return crate;
    }

    public static Model Barrel(float height = 1)
    {
        // Sections are height and two half widths. The last goes back down to 0.96 of the height,
        // which sinks the lid below the rim.
        Model barrel = new Model().Loft(default, Tone(Palette.Wood), 14, new(0, 0, 0), new(0, height * 0.31f, height * 0.31f),
            new(height * 0.25f, height * 0.38f, height * 0.38f), new(height * 0.5f, height * 0.4f, height * 0.4f),
            new(height * 0.75f, height * 0.38f, height * 0.38f), new(height, height * 0.31f, height * 0.31f),
            new(height, height * 0.31f, height * 0.31f), new(height * 0.96f, 0, 0));
        // The hoops mirror each other about the middle, 0.2 to 0.26 and 0.74 to 0.8. Their inner
        // radius of 0.36 lies inside the wood there, so no gap shows.
        foreach (float at in (ReadOnlySpan<float>)[0.2f, 0.74f])
            barrel.Rod(new(0, height * at, 0), Vector3.UnitY, Tone(Palette.Steel, 0.8f), 14, (height * 0.36f, 0), (height * 0.4f, 0),
                (height * 0.4f, height * 0.06f), (height * 0.36f, height * 0.06f));
        return barrel;
    }

    /// <summary>A round saw that turns about z.</summary>
    public static Model Saw(float radius = 0.8f, int teeth = 14)
    {
        Color steel = Tone(Palette.Steel), edge = Tone(Palette.Steel, 0.72f);
        float thick = radius * 0.06f;
        Model saw = new();
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            saw.Rod(default, new(0, 0, side), steel, 28, (radius * 0.82f, 0), (radius * 0.8f, thick), (radius * 0.3f, thick * 1.1f))
                .Rod(default, new(0, 0, side), Tone(Palette.Red), 16, (radius * 0.3f, thick), (radius * 0.26f, thick * 2.4f),
                    (0, thick * 2.6f));
        for (int i = 0; i < teeth; i++)
        {
            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / teeth);
            (float sinNext, float cosNext) = MathF.SinCos((i + 1) * MathF.Tau / teeth);
            // The tip stands straight above the next root, which slants the teeth one way. Roots
            // at 0.8 lie within the disc's 0.82, so teeth and disc overlap.
            Vector3 root = new Vector3(sin, cos, 0) * radius * 0.8f, next = new Vector3(sinNext, cosNext, 0) * radius * 0.8f,
                tip = new Vector3(sinNext, cosNext, 0) * radius;
            // The same triangle in both windings, to be seen from either side.
            saw.Face(edge, root, tip, next).Face(edge, next, tip, root);
        }
        return saw;
    }

    /// <summary>Turns about x.</summary>
    public static Model Wheel(float radius = 0.4f, float width = 0.24f, SKColor? rim = null)
    {
        Model wheel = new Model().Rod(new(-width / 2, 0, 0), Vector3.UnitX, Tone(Palette.Ink, 1.4f), 22, (radius * 0.62f, 0),
            (radius * 0.9f, 0),
            (radius, width * 0.2f), (radius, width * 0.8f), (radius * 0.9f, width), (radius * 0.62f, width));
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Starts inside the tyre, whose hole has a radius of 0.62, bulges past its side to
            // 0.56 of the width, then falls back to a disc at 0.42 that closes the hole.
            wheel.Rod(default, new(side, 0, 0), Tone(rim ?? Palette.Gold), 22, (radius * 0.64f, width * 0.5f),
                (radius * 0.56f, width * 0.56f),
                (radius * 0.5f, width * 0.42f), (0, width * 0.42f));
            for (int i = 0; i < 5; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 5);
                // Just outside that disc, so the spokes lie on it.
                Vector3 hub = new(side * width * 0.43f, 0, 0);
                wheel.Bar(hub, hub + new Vector3(0, sin, cos) * radius * 0.54f, radius * 0.07f, Tone(Palette.Cream));
            }
            wheel.Ball(new(side * width * 0.44f, 0, 0), new(radius * 0.15f), Tone(Palette.Red), 10);
        }
        return wheel;
    }

    /// <summary>Iron points on a plate.</summary>
    public static Model Spikes(float width = 1.6f, int along = 4)
    {
        Model spikes = new Model().Box(new(0, 0.04f, 0), new(width, 0.08f, width), Tone(Palette.Stone, 0.7f));
        // Points stand in the middle of their cells: for width 1.6 and 4 along, at -0.6, -0.2, 0.2
        // and 0.6. They grow with the step too, here 0.6 high. With 0 along only the plate
        // remains.
        float step = width / along;
        for (int x = 0; x < along; x++)
            for (int z = 0; z < along; z++)
                spikes.Rod(new((x + 0.5f) * step - width / 2, 0.06f, (z + 0.5f) * step - width / 2), Vector3.UnitY, Tone(Palette.Steel), 7,
                    (step * 0.26f, 0), (step * 0.2f, step * 0.2f), (0, step * 1.5f));
        return spikes;
    }

    // ---- held ----

    public static Model Bat() => new Model().Rod(new(0, 0, -0.2f), Vector3.UnitZ, Tone(Palette.Wood, 1.15f), 12,
        (0, 0), (0.07f, 0), (0.07f, 0.04f), (0.045f, 0.08f), (0.05f, 0.4f), (0.12f, 1.1f), (0.12f, 1.3f), (0.07f, 1.38f), (0, 1.4f))
        .Rod(new(0, 0, -0.12f), Vector3.UnitZ, Tone(Palette.Red), 12, (0.045f, 0), (0.055f, 0.01f), (0.055f, 0.24f), (0.045f, 0.25f));

    /// <summary>
    /// The cup starts at 0.74, before the stick ends at 0.8, so they join. Its last point turns
    /// back from 0.34 to 0.2 and makes it hollow.
    /// </summary>
    public static Model Plunger() => new Model().Rod(new(0, 0, -0.2f), Vector3.UnitZ, Tone(Palette.Wood, 1.2f), 10, (0, 0), (0.045f, 0.01f),
        (0.045f, 1))
        .Rod(new(0, 0, 0.74f), Vector3.UnitZ, Tone(Palette.Red), 16, (0.05f, 0), (0.09f, 0.02f), (0.2f, 0.14f), (0.25f, 0.34f),
            (0.21f, 0.34f), (0, 0.2f));

    /// <summary>A toy that shoots corks.</summary>
    public static Model Gun() => new Model().Bar(new(0, -0.24f, -0.02f), new(0, 0.06f, 0.06f), 0.08f, Tone(Palette.Wood))
        .Rod(new(0, 0.1f, -0.1f), Vector3.UnitZ, Tone(Palette.Blue), 12, (0, 0), (0.1f, 0.02f), (0.1f, 0.3f), (0.065f, 0.34f),
            (0.065f, 0.66f))
        .Rod(new(0, 0.1f, 0.52f), Vector3.UnitZ, Tone(Palette.Gold), 12, (0.07f, 0), (0.1f, 0.01f), (0.1f, 0.08f), (0.06f, 0.08f),
            (0.05f, 0.02f))
        .Ball(new(0, 0.1f, 0.6f), new Vector3(0.055f, 0.055f, 0.08f), Tone(Palette.Earth, 1.2f), 8);

    public static Model Crossbow()
    {
        Model bow = new Model().Bar(new(0, 0, -0.3f), new(0, 0.03f, 0.7f), 0.07f, Tone(Palette.Wood))
            .Bar(new(0, 0.1f, 0), new(0, 0.1f, 0.9f), 0.02f, Tone(Palette.Cream)).Bar(new(0, 0.1f, 0.84f), new(0, 0.1f, 1), 0.05f,
                Tone(Palette.Steel), pointed: true);
        // Each limb is two bars that overlap near x = 0.33 to hide the bend. The string runs from
        // near the tip back to z = 0.02, so the bow is drawn.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            bow.Bar(new(0, 0.07f, 0.62f), new(side * 0.34f, 0.07f, 0.52f), 0.05f, Tone(Palette.Red), end: 0.04f)
                .Bar(new(side * 0.32f, 0.07f, 0.53f), new(side * 0.52f, 0.07f, 0.32f), 0.04f, Tone(Palette.Red), end: 0.02f)
                .Bar(new(side * 0.5f, 0.08f, 0.33f), new(0, 0.09f, 0.02f), 0.01f, Tone(Palette.Cream));
        return bow;
    }

    /// <summary>
    /// The outline turns inwards at the muzzle and runs back from 1.16 to 0.9, which leaves a bore
    /// 0.26 deep.
    /// </summary>
    public static Model Cannon() => new Model().Rod(new(0, 0, -0.3f), Vector3.UnitZ, Tone(Palette.Plum, 1.3f), 16, (0, 0), (0.1f, 0.02f),
        (0.2f, 0.12f),
            (0.22f, 0.4f), (0.17f, 1), (0.24f, 1.04f), (0.24f, 1.16f), (0.16f, 1.16f), (0.15f, 0.9f), (0, 0.9f))
        .Rod(new(0, 0, 0.02f), Vector3.UnitZ, Tone(Palette.Gold), 16, (0.2f, 0), (0.24f, 0), (0.24f, 0.08f), (0.2f, 0.08f));

    public static Model DoubleAxe()
    {
        Model axe = new Model().Rod(new(0, 0, -0.4f), Vector3.UnitZ, Tone(Palette.Wood), 10, (0, 0), (0.05f, 0), (0.05f, 1.7f), (0, 1.74f));
        // The dark board is thicker but reaches out only 0.3, the bright one 0.48, so the bright
        // one shows as a cutting edge around a dark core.
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
            axe.Board(Tone(Palette.Steel, 0.78f), 0.09f, Blade(side, 0.3f)).Board(Tone(Palette.Steel), 0.05f, Blade(side, 0.48f));
        return axe;

        static Vector3[] Blade(int side, float out_)
        {
            // Lies in the plane x = 0, from a root 0.2 long on the shaft to a curved edge. With
            // out_ at 0.48 it spans z from 0.616 to 1.384.
            Vector3[] edge = [new(0, 0, 0.9f), new(0, side * out_ * 0.86f, 1 - out_ * 0.8f), new(0, side * out_, 1),
                new(0, side * out_ * 0.86f, 1 + out_ * 0.8f), new(0, 0, 1.1f)];
            return edge;
        }
    }

    /// <summary>Looks along z.</summary>
    public static Model Shield(SKColor? color = null) =>
        new Model().Plate(default, Vector3.UnitZ, 0.55f, 0.14f, 20, Tone(color ?? Palette.Blue), Tone(Palette.Gold));
}
