/*
 * Paints the ground of a landscape as two repeating pictures and writes the texture settings and
 * materials that lay them out in the world. Landscapes calls Paint for each landscape. Meadow
 * fills a square that closes on itself, with the help of Around; Way lays two such squares one
 * after the other and paints the path over them. All sizes come from the same constants, so
 * pictures and tiling stay in step.
 */
namespace TraxenEnter.Art;

/// <summary>
/// What the landscapes stand on, seen from above: a meadow that repeats on all sides, and the way through it, which begins anew with each
/// field.
/// </summary>
static class Ground
{
    /// <summary>Pixels for a unit, and units of the pictures.</summary>
    const int Unit = 64, Wide = 12, Long = 24;
    /// <summary>
    /// 768 pixels, both sides of the meadow's picture; the way's is twice as long, 1536, and its 24
    /// units are the distance between two fields.
    /// </summary>
    const float Width = Wide * Unit;

    public static void Paint(GeneratorOutput output, string name, Landscape look)
    {
        output.Picture($"{Kit.Folder}{name}-meadow.png", Wide * Unit, Wide * Unit, c => Meadow(c, look));
        output.Picture($"{Kit.Folder}{name}-way.png", Wide * Unit, Long * Unit, c => Way(c, look));
        foreach ((string part, int across, int along) in ((string, int, int)[])[("meadow", Wide, Wide), ("way", Wide, Long)])
        {
            output.Text($"{Kit.Folder}{name}-{part}.png.xml", """<Texture wrap="Repeat" mipmaps="true"/>""");
            // models have their place in units as the place in the picture; the way lies in its middle
            Vector2 tiling = new(1f / across, 1f / along), middle = new Vector2(across / 2f - Kit.Middle,
                along / 2f - Kit.LastField) * tiling;
            // The offset brings the middle of the last field to the middle of the picture. Across:
            // (6 + 0.2) / 12 = 0.517, and a point at x = -0.2 then reads -0.2 / 12 + 0.517 = 0.5.
            output.Markup($"{Kit.Folder}{name}-{part}.xml", new Element("Material", ("shader", "Soft"), ("queue", 1900))
            {
                new Element("texture", ("name", "_MainTex"), ("value", $"{Kit.Folder}{name}-{part}.png"), ("tiling", tiling), ("offset",
                    middle)),
            });
        }
    }

    static void Meadow(SKCanvas c, Landscape look)
    {
        c.Clear(look.Ground);
        RandomSource random = new(5);
        for (int i = 0; i < 34; i++) // broad patches, hardly seen
        {
            (float x, float y, float size) = (random.Range(0, Width), random.Range(0, Width), random.Range(50f, 130f));
            SKColor tone = i % 2 == 0 ? Mix(look.Ground, look.Shade, 0.16f) : Lighter(look.Ground, 0.09f);
            // The second oval ends at 1.3 times the size, so a reach of 1.4 covers both. The
            // random numbers are drawn before, since Around may call this more than once and the
            // copies must be alike.
            Around(c, x, y, size * 1.4f, c =>
            {
                c.DrawOval(0, 0, size, size * 0.5f, Fill(tone));
                c.DrawOval(size * 0.7f, size * 0.24f, size * 0.6f, size * 0.34f, Fill(tone));
            });
        }
        for (int i = 0; i < 150; i++)
        {
            (float x, float y, float size) = (random.Range(0, Width), random.Range(0, Width), random.Range(0.8f, 1.3f));
            bool light = random.Value < 0.4f;
            // The mark's number i chooses its kind. The widest mark goes some 36 pixels to a side,
            // 47 at the largest scale, within the reach of 60.
            Around(c, x, y, 60, c =>
            {
                c.Scale(size);
                look.Mark(c, light ? Lighter(look.Ground, 0.3f) : Mix(look.Ground, look.Shade, 0.5f), i);
            });
        }
    }

    static void Way(SKCanvas c, Landscape look)
    {
        const float height = Long * Unit;
        foreach (float y in (ReadOnlySpan<float>)[0, Width])
        {
            c.Save();
            c.Translate(0, y);
            // Without the clip, the Clear in the second Meadow would wipe out the first.
            c.ClipRect(new(0, 0, Width, Width));
            Meadow(c, look);
            c.Restore();
        }
        // From wide to narrow: each band covers the middle of the one before and leaves its rim,
        // here 0.12 units of shade.
        Band(3.5f, Mix(look.Ground, look.Shade, 0.45f));
        Band(3.38f, Darker(look.Soil, 0.84f));
        Band(3.16f, look.Soil);
        Band(1.9f, Lighter(look.Soil, 0.16f));
        RandomSource random = new(8);
        for (int i = 0; i < 120; i++) // pebbles, more of them where nobody walks
        {
            // The root drives pebbles outwards: a side of 0.25 lands at 0.5 * 3 = 1.5 units, so
            // just a quarter of them fall within the inner half.
            float side = random.Range(-1f, 1f), x = Width / 2 + MathF.Sign(side) * MathF.Sqrt(MathF.Abs(side)) * 3 * Unit;
            (float y, float size) = (random.Range(10f, height - 10), random.Range(2.5f, 7.5f));
            c.DrawOval(x + 1.5f, y + size * 0.4f, size * 1.2f, size * 0.8f, Fill(Darker(look.Soil, 0.8f)));
            c.DrawOval(x, y, size * 1.1f, size * 0.75f, Fill(Lighter(look.Soil, i % 3 == 0 ? 0.55f : 0.3f)));
        }
        for (int i = 0; i < 70; i++) // the meadow grows over the edge
        {
            // The margin of 20 is more than a tuft needs (3 + 18 * 0.62, about 14), so none is cut
            // at the ends, where the picture repeats.
            float y = random.Range(20f, height - 20), side = i % 2 * 2 - 1, size = random.Range(7f, 18f);
            float x = Width / 2 + side * (Edge(y, 3.42f, side) + random.Range(-4f, 8f));
            c.DrawOval(x, y + 3, size, size * 0.62f, Fill(Mix(look.Ground, look.Shade, 0.4f)));
            c.DrawOval(x, y, size, size * 0.6f, Fill(Lighter(look.Ground, 0.04f)));
        }

        void Band(float half, SKColor color)
        {
            using SKPathBuilder band = new();
            // Down the left edge and back up the right. The step of 8 divides the height, so the
            // last points lie right on the end.
            band.MoveTo(Width / 2 - Edge(0, half, -1), 0);
            for (float y = 8; y <= height; y += 8) band.LineTo(Width / 2 - Edge(y, half, -1), y);
            for (float y = height; y >= 0; y -= 8) band.LineTo(Width / 2 + Edge(y, half, 1), y);
            band.Close();
            using SKPath path = band.Detach();
            c.DrawPath(path, Fill(color));
        }

        static float Edge(float y, float half, float side)
        {
            // Whole numbers of waves, 3 and 8, fit into the height, so the edge ends where it
            // began and repeats without a jump. The side shifts them, lest both edges run alike.
            float turn = y / height * MathF.Tau;
            return (half + 0.16f * MathF.Sin(turn * 3 + side * 1.4f) + 0.07f * MathF.Sin(turn * 8 + side * 2.6f)) * Unit;
        }
    }

    /// <summary>Draws what reaches over an edge of the meadow's picture at the edge across, too.</summary>
    static void Around(SKCanvas c, float x, float y, float reach, Action<SKCanvas> draw)
    {
        for (int across = -1; across <= 1; across++)
            for (int along = -1; along <= 1; along++)
            {
                // With a reach of 60, something at x = 10 is drawn again at 778, where its left
                // part shows at the right edge; copies too far out are skipped.
                SKPoint at = new(x + across * Width, y + along * Width);
                if (at.X < -reach || at.X > Width + reach || at.Y < -reach || at.Y > Width + reach) continue;
                c.Save();
                c.Translate(at);
                draw(c);
                c.Restore();
            }
    }
}
