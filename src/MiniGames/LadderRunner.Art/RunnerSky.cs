/*
 * Paints a panorama of 2048 by 1024 for each entry in the table of hours and writes a texture
 * setting beside it. Paint works from far to near: two gradients, stars, sun or moon, hills, the
 * clouds above, and last the sea of clouds. The texture repeats, so whatever crosses the left or
 * right edge has to continue on the other side; Hills and Puff each see to that in their own way.
 * One random source with a fixed seed serves the whole picture, so the order of its calls decides
 * where things lie.
 */
namespace VelkorEnter.Art;

/// <summary>The skies all around, for each time of day: below the horizon lies a sea of clouds, since half of what one sees lies below the
/// road.</summary>
sealed class RunnerSky : Generator
{
    const int Width = 2048, Height = 1024, Horizon = Height / 2;

    /// <param name="Top">The colours from above to the horizon, and from there down.</param>
    /// <param name="Lamp">The sun, or the moon.</param>
    sealed record Hour(string Name, SKColor Top, SKColor Sky, SKColor Warm, SKColor Sea, SKColor Deep, SKColor Cloud, SKColor Lamp,
        float LampHeight,
        bool Stars = false);

    /// <summary>
    /// The name becomes the file name, and LampHeight counts pixels above the horizon: 150 puts the
    /// lamp's centre at y = 512 - 150 = 362.
    /// </summary>
    static readonly Hour[] hours =
    [
        new("sky", new(0x3d, 0x8f, 0xea), new(0x9f, 0xd4, 0xf8), new(0xff, 0xec, 0xd2), new(0xb4, 0xd3, 0xf6), new(0x6f, 0xa4, 0xe4),
            SKColors.White, new(0xff, 0xfb, 0xee), 150),
        new("evening", new(0x5a, 0x4a, 0xa8), new(0xe8, 0x8f, 0x9e), new(0xff, 0xd0, 0x8a), new(0xe0, 0x9a, 0xb0), new(0x86, 0x66, 0xb4),
            new(0xff, 0xdc, 0xc8), new(0xff, 0xf0, 0xc0), 70),
        new("night", new(0x12, 0x16, 0x46), new(0x2e, 0x3a, 0x86), new(0x7c, 0x74, 0xc0), new(0x4a, 0x56, 0xa4), new(0x22, 0x2c, 0x6c),
            new(0x9a, 0xa4, 0xe0), new(0xff, 0xf4, 0xdc), 190, Stars: true),
    ];

    public override void Run(GeneratorOutput output)
    {
        foreach (Hour hour in hours)
        {
            output.Picture($"{Kit.Folder}{hour.Name}.png", Width, Height, c => Paint(c, hour));
            output.Text($"{Kit.Folder}{hour.Name}.png.xml", """<Texture wrap="Repeat"/>""");
        }
    }

    static void Paint(SKCanvas c, Hour hour)
    {
        (SKColor sky, SKColor warm, SKColor sea) = (hour.Sky, hour.Warm, hour.Sea);
        // Both gradients have the warm colour at the horizon, so the upper and lower halves meet
        // without a visible edge.
        Down(c, new(0, 0, Width, Horizon), 0, Horizon, hour.Top, hour.Top, sky, warm);
        Down(c, new(0, Horizon, Width, Height), Horizon, Height, warm, sea, hour.Deep, hour.Deep);
        // The fixed seed gives the same picture in each run. An added or removed call moves
        // everything placed after it; the stars draw numbers too, so the night's clouds lie
        // differently from those of the other hours.
        RandomSource random = new(11);
        if (hour.Stars)
            for (int n = 0; n < 420; n++)
                c.DrawCircle(random.Range(0f, Width), random.Range(120f, Horizon - 50f), random.Range(0.6f, 1.9f),
                    Fill(hour.Lamp.WithAlpha(200)));
        Glow(c, Width * 0.42f, Horizon - hour.LampHeight, 330, hour.Lamp.WithAlpha((byte)(hour.Stars ? 90 : 208)));
        c.DrawCircle(Width * 0.42f, Horizon - hour.LampHeight, hour.Stars ? 26 : 40, Fill(hour.Lamp));

        // The higher, paler range comes first, so that the lower and darker one stands in front of
        // it. The phases keep their peaks from coinciding.
        Hills(30, Mix(sky, Palette.Mauve, 0.22f), 0);
        Hills(17, Mix(sky, Palette.Mauve, 0.34f), 2.1f);
        // clouds above lie in rows, the farther the smaller
        for (int row = 0; row < 4; row++)
            for (int n = 0; n < 9; n++)
                Puff(random.Range(0f, Width), Horizon - 44 - row * row * 34 - random.Range(0f, 26f), 16 + row * 15,
                    hour.Cloud.WithAlpha(235), 0.55f);
        // and below they close up to a sea
        for (int row = 0; row < 9; row++)
        {
            // Rows grow and spread towards the viewer: row 0 lies at y = 522 with size 13, row 8
            // at about 816 with size 85.
            float y = Horizon + 10 + row * row * 4.6f, size = 13 + row * 9;
            // The tone moves from the warm horizon to the sea's colour, and the alpha falls from
            // 230 to 102, so that the nearest rows let the gradient through.
            SKColor tone = Mix(Mix(warm, hour.Cloud, 0.5f), Mix(sea, hour.Cloud, 0.35f),
                row / 9f).WithAlpha((byte)(230 - row * 16));
            // A puff is about 4.6 sizes wide. Steps of up to 3 sizes make the far rows overlap;
            // from row 4 on, steps of up to 5.5 can leave gaps.
            for (float x = random.Range(0f, size); x < Width; x += size * random.Range(1.6f, row < 4 ? 3f : 5.5f))
                Puff(x, y + random.Range(-6f, 6f), size, tone, 0.4f);
        }

        void Hills(float high, SKColor tone, float phase)
        {
            using SKPathBuilder path = new();
            // The outline begins and ends just below the horizon, so the filled base has no gap;
            // the cloud sea is painted over it later.
            path.MoveTo(0, Horizon + 4);
            for (int x = 0; x <= Width; x += 4)
            {
                // One full turn across the width, multiplied by whole numbers below, gives the
                // same height at both edges. The weights 0.55, 0.3 and 0.15 add up to 1, so no
                // peak rises above high.
                float angle = x * MathF.Tau / Width;
                float up = MathF.Abs(MathF.Sin(angle * 5 + phase)) * 0.55f + MathF.Abs(MathF.Sin(angle * 13 + phase * 2))
                    * 0.3f + MathF.Abs(MathF.Sin(angle * 29)) * 0.15f;
                path.LineTo(x, Horizon + 2 - up * high);
            }
            path.LineTo(Width, Horizon + 4);
            using SKPath hills = path.Detach();
            c.DrawPath(hills, Fill(tone));
        }

        void Puff(float x, float y, float size, SKColor tone, float flat)
        {
            foreach (float over in (ReadOnlySpan<float>)[-Width, 0, Width]) // it goes on beyond the picture's edge
            {
                // A puff reaches at most 2.5 sizes from its middle, so a copy more than 4 sizes
                // outside can't be seen. One of size 50 at x = 2040 is drawn again at -8 and fills
                // the left edge.
                if (x + over < -size * 4 || x + over > Width + size * 4) continue;
                SKPaint shade = Fill(Mix(tone, sea, 0.4f).WithAlpha(tone.Alpha)), light = Fill(tone);
                foreach ((float dx, float dy, float r) in (ReadOnlySpan<(float, float, float)>)[(-1.5f, 0.2f, 0.6f), (-0.7f, -0.15f, 0.9f),
                    (0.3f, -0.3f, 1.1f), (1.3f, 0, 0.8f), (2, 0.25f, 0.5f)])
                {
                    // The shade lies 0.22 lower than the light and shows as a darker underside.
                    // Drawing both for one lobe before the next lets a lobe cast its shade on its
                    // neighbour.
                    c.DrawOval(x + over + dx * size, y + (dy + 0.22f) * size * flat, r * size, r * size * flat, shade);
                    c.DrawOval(x + over + dx * size, y + dy * size * flat, r * size, r * size * flat * 0.9f, light);
                }
            }
        }
    }
}
