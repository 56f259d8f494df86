/*
 * Holds colours and two functions for each landscape: Mark draws signs of life into the ground's
 * picture, Grow adds a plant or thing to a model. Ground.Paint uses the colours and Mark,
 * Landscapes.Land uses Grow. In both, a number picks the kind, and the methods below split the
 * range of numbers between the kinds, which decides how often each appears.
 */
namespace TraxenEnter.Art;

/// <summary>What tells one landscape from another.</summary>
/// <param name="Shade">What darkens the ground.</param>
/// <param name="Soil">Of the ways.</param>
/// <param name="Mark">Draws a small sign of life on the ground, some thirty pixels wide.</param>
/// <param name="Grow">Adds one of ten kinds of things, and tells how wide its shadow is.</param>
sealed record Landscape(string Name, SKColor Ground, SKColor Shade, SKColor Soil, SKColor Water, SKColor Roof, Action<SKCanvas, SKColor,
    int> Mark,
    Func<Model, Vector3, float, int, float> Grow)
{
    /// <summary>
    /// The order counts: Landscapes takes the entry at level - 1 and gives the third level one
    /// field more. The names go into the names of pictures and materials.
    /// </summary>
    public static readonly Landscape[] All =
    [
        new("meadow", new(0x86, 0xcb, 0x55), new(0x3f, 0x8e, 0x4c), new(0xe2, 0xc0, 0x88), new(0x5c, 0xb8, 0xee), Palette.Blue, Tuft,
            Green),
        new("desert", new(0xf0, 0xcd, 0x86), new(0xc8, 0x84, 0x46), new(0xdd, 0xa0, 0x62), new(0x4c, 0xc4, 0xc8), Palette.Red, Ripple, Dry),
        new("winter", new(0xe9, 0xf2, 0xfb), new(0x8f, 0xb2, 0xdc), new(0xb9, 0xcc, 0xe2), new(0x9c, 0xd6, 0xf4), Palette.Plum, Drift,
            Cold),
    ];

    /// <summary>
    /// Delegates of the same static method are equal, so a new landscape that grows with Cold has
    /// snow as well.
    /// </summary>
    public bool HasSnow => Grow == Cold;

    static void Tuft(SKCanvas c, SKColor tone, int kind)
    {
        // Ground passes 0 to 149, so 17 marks are flowers. Multiples of 9 are even and odd in
        // turn, and so the petals change colour.
        if (kind % 9 == 0)
        {
            for (int i = 0; i < 5; i++)
            {
                (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 5);
                c.DrawCircle(sin * 5, cos * 5, 3.4f, Fill(kind % 2 == 0 ? SKColors.White : new(0xff, 0xd8, 0xe2)));
            }
            c.DrawCircle(0, 0, 3, Fill(Palette.Amber));
        }
        else Stroke(c, tone, 4, "M-10 -4 L-3 8 M0 -11 L0 8 M10 -4 L3 8");
    }

    static void Ripple(SKCanvas c, SKColor tone, int kind)
    {
        if (kind % 7 == 0) c.DrawOval(0, 0, 8, 5.5f, Fill(tone));
        else Stroke(c, tone.WithAlpha(150), 4, "M-34 0 Q-17 -10 0 0 Q17 10 34 0");
    }

    static void Drift(SKCanvas c, SKColor tone, int kind)
    {
        if (kind % 5 == 0) Shape(c, SKColors.White, "M0 -9 L2 -2 L9 0 L2 2 L0 9 L-2 2 L-9 0 L-2 -2 Z");
        else Stroke(c, tone.WithAlpha(110), 6, "M-30 4 Q-8 -10 30 2");
    }

    /// <summary>
    /// Of ten kinds, five are trees, two bushes, one a rock and two blossoms. Land raises low kinds
    /// by 5 in its front row, so the numbers from 5 up must stay low things here.
    /// </summary>
    static float Green(Model land, Vector3 at, float size, int kind)
    {
        if (kind < 4) land.Tree(at, 2.7f * size, kind == 0 ? new(0x8c, 0xc4, 0x4a) : kind == 1 ? new(0x52, 0xa6, 0x58) : null);
        else if (kind == 4) land.Pine(at, 3.3f * size);
        else if (kind < 7) land.Bush(at, 1.3f * size);
        else if (kind == 7) land.Rock(at, 1.2f * size);
        else
            for (int i = 0; i < 5; i++)
                Pieces.Blossom(land, at + new Vector3(MathF.Sin(i * 2.3f), 0, MathF.Cos(i * 2.3f)) * 0.2f * i, 0.2f * size,
                    kind == 8 ? Palette.Red : SKColors.White);
        // The limits follow the chain above: trees, then bushes and rock, then blossoms. Move them
        // together, or shadows no longer fit.
        return size * (kind < 5 ? 2.3f : kind < 8 ? 1.7f : 1);
    }

    static float Dry(Model land, Vector3 at, float size, int kind)
    {
        if (kind < 3) Pieces.Cactus(land, at, 1.9f * size);
        else if (kind < 5) Pieces.Palm(land, at, 3 * size);
        else if (kind < 8) land.Rock(at, 1.7f * size, new(0xd0, 0x84, 0x52));
        else land.Bush(at, 0.9f * size, new(0xa8, 0xac, 0x4e));
        // The palms, 3 and 4, stand in the middle of the range, hence the test for them comes
        // before the one for less than 8.
        return size * (kind is 3 or 4 ? 2.6f : kind < 8 ? 1.9f : 1.2f);
    }

    static float Cold(Model land, Vector3 at, float size, int kind)
    {
        if (kind < 6) Pieces.WhitePine(land, at, 3.3f * size);
        else if (kind == 6) Pieces.SnowMan(land, at, 0.8f * size);
        else if (kind < 9) land.Rock(at, 1.4f * size, new(0xc4, 0xdc, 0xf4));
        else land.Ball(at, new Vector3(1.3f, 0.45f, 1.1f) * size, Kit.Tone(SKColors.White), 10);
        // The width is also that of the shadow which Land puts down, so it must grow with the
        // size.
        return size * (kind < 6 ? 2.2f : 1.8f);
    }
}
