/*
 * Draws the small pictures that skill effects are assembled from and hands each to the output
 * under one folder. Run lists them all; simple ones are drawn in place, the star of a blow by
 * Burst. Puffs, flames, shards and clods go through Sheet, which calls one drawing method four
 * times with a shared source of chance to get four variants in one picture.
 */
namespace Ostra.Battle.Art;

/// <summary>What the effects of skills are put together from. White things get their colour from the effect.</summary>
sealed class SkillPictures : Generator
{
    const string Folder = "art/effects/parts/";

    static readonly SKColor white = SKColors.White;

    public override void Run(GeneratorOutput output)
    {
        // A radius of 63 around 64 lets the glow reach alpha 0 just inside the picture, so no
        // square edge shows.
        output.Picture(Folder + "glow.png", 128, 128, static c =>
            Glow(c, 64, 64, 63, white, white.WithAlpha(120), white.WithAlpha(30), white.WithAlpha(0)));
        // The blurred line goes under the sharp one as a halo. Its outer edge at 104 + 13 = 117
        // leaves 11 pixels for the blur to run out.
        output.Picture(Folder + "ring.png", 256, 256, static c =>
        {
            c.DrawCircle(128, 128, 104, new() { IsAntialias = true, IsStroke = true, StrokeWidth = 26, Color = white.WithAlpha(110),
                MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 6) });
            c.DrawCircle(128, 128, 108, Line(white, 11));
        });
        output.Picture(Folder + "spark.png", 48, 128, static c =>
            Light(c, "M24 2 C30 50 34 80 30 104 C28 120 20 120 18 104 C14 80 18 50 24 2 Z",
                new(0, 0), new(0, 110), white.WithAlpha(0), white));
        // The broad faint sweep lies under the narrow bright one, and both start thin and fade in
        // towards the upper right.
        output.Picture(Folder + "slash.png", 512, 256, static c =>
        {
            Light(c, "M6 236 C90 60 300 -40 506 40 C330 30 150 110 6 236 Z",
                new(0, 200), new(500, 40), white.WithAlpha(0), white.WithAlpha(150));
            Light(c, "M60 186 C160 70 330 8 500 40 C340 44 190 90 60 186 Z",
                new(40, 190), new(500, 40), white.WithAlpha(20), white, white);
        });
        output.Picture(Folder + "star.png", 128, 128, static c =>
        {
            Shape(c, white.WithAlpha(120), "M64 0 C69 46 82 59 128 64 C82 69 69 82 64 128 C59 82 46 69 0 64 C46 59 59 46 64 0 Z");
            Shape(c, white, "M64 16 C67 52 76 61 112 64 C76 67 67 76 64 112 C61 76 52 67 16 64 C52 61 61 52 64 16 Z");
        });
        output.Picture(Folder + "burst.png", 256, 256, Burst);
        output.Picture(Folder + "puffs.png", 256, 256, c => Sheet(c, Puff));
        output.Picture(Folder + "flames.png", 256, 256, c => Sheet(c, Flame));
        output.Picture(Folder + "shards.png", 256, 256, c => Sheet(c, Shard));
        output.Picture(Folder + "clods.png", 256, 256, c => Sheet(c, Clod));
        output.Picture(Folder + "flake.png", 96, 96, static c =>
        {
            for (int i = 0; i < 6; i++)
            {
                // Each arm starts again from the saved state; without Restore the turns would add
                // up, to 0, 60, 180 and so on.
                c.Save();
                c.RotateDegrees(i * 60, 48, 48);
                Stroke(c, white, 6, "M48 48 V6 M48 22 L36 12 M48 22 L60 12");
                c.Restore();
            }
        });
        // Unlike the white pictures, the plus and the arrow carry colours of their own.
        output.Picture(Folder + "plus.png", 96, 96, static c => Outlined(c, 4, static c =>
            Form(c, Lighter(Palette.Green, 0.3f), "M36 12 H60 V36 H84 V60 H60 V84 H36 V60 H12 V36 H36 Z", 6)));
        output.Picture(Folder + "arrow.png", 64, 256, static c => Outlined(c, 4, static c =>
        {
            Stroke(c, Palette.Wood, 9, "M32 60 V226");
            Form(c, Palette.Steel, "M32 8 L50 64 L32 54 L14 64 Z", 4);
            Form(c, Palette.Red, "M30 246 L14 250 L14 206 L30 190 Z M34 246 L50 250 L50 206 L34 190 Z", 4);
        }));
    }

    /// <summary>The star of a blow that sits.</summary>
    static void Burst(SKCanvas c)
    {
        // Each star covers the middle of the one before, so they have to go from large to small.
        // The ink shows as a rim, 10 pixels wide at the long tips and 5 in the notches.
        Draw(126, 0.5f, Palette.Ink);
        Draw(116, 0.5f, Palette.Apricot);
        Draw(92, 0.5f, Palette.Cream);
        Draw(62, 0.46f, white);

        void Draw(float size, float inner, SKColor color)
        {
            using SKPathBuilder way = new();
            for (int i = 0; i < 20; i++)
            {
                // Odd points are notches, and even ones alternate between long and short tips. For
                // size 126 and inner 0.5 the distances run 126, 63, about 98, 63, five times
                // round.
                float far = i % 2 == 1 ? size * inner : size * (i % 4 == 0 ? 1 : 0.78f);
                (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 20);
                if (i == 0) way.MoveTo(128 + cos * far, 128 + sin * far);
                else way.LineTo(128 + cos * far, 128 + sin * far);
            }
            way.Close();
            using SKPath star = way.Detach();
            c.DrawPath(star, Fill(color));
        }
    }

    /// <summary>Four of a kind, two by two.</summary>
    static void Sheet(SKCanvas c, Action<SKCanvas, RandomSource> draw)
    {
        // The seed is fixed, so a sheet comes out the same on each run, while sharing the source
        // makes its four pictures differ.
        RandomSource chance = new(3);
        for (int i = 0; i < 4; i++)
        {
            c.Save();
            // Moves the origin to the middle of a cell, 192, 192 for i = 3. The drawings have to
            // stay within 64 of it, or they run into their neighbours.
            c.Translate(i % 2 * 128 + 64, i / 2 * 128 + 64);
            draw(c, chance);
            c.Restore();
        }
    }

    static void Puff(SKCanvas c, RandomSource chance)
    {
        (Vector2 Place, float Size)[] balls = [.. Enumerable.Range(0, 8).Select(_ => (chance.InsideCircle() * 28, chance.Range(16f, 27f)))];
        // The balls are already rolled into an array, so the three passes meet the same ones. Each
        // pass covers all balls before the next, which melts them into one cloud instead of eight
        // shaded spheres.
        foreach ((Vector2 p, float size) in balls) c.DrawCircle(p.X + 3, p.Y + 5, size, Fill(new(0xb8, 0xb4, 0xbc)));
        foreach ((Vector2 p, float size) in balls) c.DrawCircle(p.X, p.Y, size * 0.92f, Fill(new(0xe6, 0xe2, 0xe6)));
        foreach ((Vector2 p, float size) in balls) c.DrawCircle(p.X - 5, p.Y - 6, size * 0.6f, Fill(white));
    }

    static void Flame(SKCanvas c, RandomSource chance)
    {
        // Half of the flames are mirrored. The tip at -58 stretched by at most 1.05 reaches about
        // 61, still inside the cell.
        c.Scale(chance.Value < 0.5f ? -1 : 1, chance.Range(0.86f, 1.05f));
        Shape(c, Palette.Red, "M0 -58 C8 -34 40 -20 38 14 C36 42 18 56 0 56 C-20 56 -38 42 -38 14 C-38 -6 -24 -14 -22 -34 C-12 -28 -8 -20 -8 -12 C0 -22 2 -38 0 -58 Z");
        Shape(c, Mix(Palette.Red, Palette.Gold, 0.6f), "M2 -34 C8 -16 28 -8 27 16 C26 38 14 48 0 48 C-16 48 -28 38 -28 16 C-28 4 -18 -4 -16 -16 C-8 -12 -6 -4 -6 2 C0 -8 4 -20 2 -34 Z");
        Shape(c, Palette.Cream, "M2 -8 C6 4 16 10 15 24 C14 36 8 42 0 42 C-10 42 -16 36 -16 24 C-16 14 -4 8 2 -8 Z");
    }

    static void Shard(SKCanvas c, RandomSource chance)
    {
        c.RotateDegrees(chance.Range(-20f, 20f));
        c.Scale(chance.Range(0.8f, 1.1f), 1);
        SKColor ice = Lighter(Palette.Day, 0.45f);
        // The inner c is the canvas that Outlined hands over and hides the outer one; drawing on
        // the outer would miss the outline.
        Outlined(c, 3, c =>
        {
            Shape(c, ice, "M0 -54 L20 -18 L14 44 L-16 50 L-22 -8 Z");
            // The light and dark facets leave a wedge of the base colour between them at the
            // bottom.
            Shape(c, Lighter(ice, 0.7f), "M0 -54 L-22 -8 L-16 50 L-4 -4 Z");
            Shape(c, Darker(ice, 0.8f), "M0 -54 L20 -18 L14 44 L4 0 Z");
        });
    }

    static void Clod(SKCanvas c, RandomSource chance)
    {
        // Any angle fits, as the farthest corner lies only about 37 from the middle.
        c.RotateDegrees(chance.Range(0f, 360f));
        Outlined(c, 4, c => Form(c, Palette.Earth, "M-30 -8 L-14 -34 L18 -30 L36 -4 L22 28 L-12 32 Z", 8));
    }
}
