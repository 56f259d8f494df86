/*
 * Draws two overlays for a cell: a see-through pane of frost and a set of cracks. Run hands both
 * drawing methods to the output, and each paints its picture from back to front. Each takes its
 * irregularities from a seeded source of its own, one after the other, so one draw more or less
 * shifts those that follow in that picture.
 */
namespace Ostra.Battle.Art;

/// <summary>What lies over a whole cell while something holds the hero in it. Stretched to the cell's shape.</summary>
sealed class SpellPictures : Generator
{
    const int Size = 256;
    const string Folder = "art/effects/parts/";

    static readonly SKColor white = SKColors.White, ice = Lighter(Palette.Day, 0.5f);

    public override void Run(GeneratorOutput output)
    {
        output.Picture(Folder + "frost.png", Size, Size, Frost);
        output.Picture(Folder + "cracks.png", Size, Size, Cracks);
    }

    /// <summary>A pane of ice that has grown from its edges: needles there, a clear middle, light that falls on it.</summary>
    static void Frost(SKCanvas c)
    {
        RandomSource chance = new(11);
        c.DrawRect(0, 0, Size, Size, Fill(Lighter(Palette.Day, 0.2f).WithAlpha(96)));
        // Clear around the hero, alpha 20 at 55% of the radius and 210 at its end. The lower
        // corners lie about 188 from the centre, beyond the radius of 184, and there Clamp keeps
        // the last colour.
        c.DrawRect(0, 0, Size, Size, new()
        {
            Shader = SKShader.CreateRadialGradient(new(Size / 2, Size * 0.46f), Size * 0.72f,
                [white.WithAlpha(0), ice.WithAlpha(20), Lighter(ice, 0.4f).WithAlpha(210)], [0, 0.55f, 1], SKShaderTileMode.Clamp),
        });
        foreach ((float from, float to, byte alpha) in ((float, float, byte)[])[(0.2f, 0.34f, 70), (0.4f, 0.45f, 55), (0.82f, 0.9f, 45)])
            Light(c, $"M{from * Size} 0 L{to * Size} 0 L{(to - 0.3f) * Size} {Size} L{(from - 0.3f) * Size} {Size} Z",
                new(0, 0), new(0, Size), white.WithAlpha(alpha), white.WithAlpha(10));
        // Walks once round the border, 1024 long in all, with eleven needles to a side. For i =
        // 13, along is about 302.5: side 1, 46.5 from its start.
        for (int i = 0; i < 44; i++)
        {
            float along = i / 44f * 4 * Size, place = along % Size, width = chance.Range(9f, 17f), length = chance.Range(14f, 46f);
            c.Save();
            c.Translate(Size / 2, Size / 2);
            // Turning about the middle makes the needle's side the top edge, so the same numbers
            // serve all four. The base then sits 3 outside the picture.
            c.RotateDegrees((int)(along / Size) * 90);
            c.Translate(place - Size / 2, -Size / 2 - 3);
            // Leans towards the middle of the side: at place 46.5 by about -16 degrees, give or
            // take 12.
            c.RotateDegrees((place / Size - 0.5f) * 50 + chance.Range(-12f, 12f));
            Shape(c, Lighter(ice, 0.35f).WithAlpha(220), FormattableString.Invariant($"M{-width} 0 L0 {length} L{width} 0 Z"));
            Shape(c, white.WithAlpha(220), FormattableString.Invariant($"M{-width} 0 L0 {length} L{-width * 0.2f} 0 Z"));
            c.Restore();
        }
    }

    /// <summary>As in stone that something has struck: rays that fork and run out, with a lit edge, and splinters in the middle.</summary>
    static void Cracks(SKCanvas c)
    {
        const int Rays = 6;
        RandomSource chance = new(5);
        SKPoint middle = new(Size * 0.5f, Size * 0.47f);
        using SKPathBuilder rays = new();
        for (int ray = 0; ray < Rays; ray++)
            Run(middle, (ray + chance.Range(-0.3f, 0.3f)) * MathF.Tau / Rays, chance.Range(8f, 12f), ray % 2 == 0 ? 7 : 5);
        using SKPath cracks = rays.Detach();
        // White goes first, shifted down to the right, and ink on top of it, which leaves just a
        // thin lit edge.
        c.Save();
        c.Translate(2, 2.5f);
        c.DrawPath(cracks, Fill(white.WithAlpha(210)));
        c.Restore();
        c.DrawPath(cracks, Fill(Palette.Ink));
        for (int i = 0; i < 7; i++)
        {
            float angle = chance.Range(0, MathF.Tau), far = chance.Range(8f, 30f), size = chance.Range(5f, 9f);
            float x = middle.X + MathF.Cos(angle) * far, y = middle.Y + MathF.Sin(angle) * far;
            Shape(c, i % 2 == 0 ? white.WithAlpha(200) : Palette.Ink,
                FormattableString.Invariant($"M{x - size} {y + size * 0.4f} L{x + size * 0.3f} {y - size} L{x + size} {y + size * 0.7f} Z"));
        }

        // Out along one side and back along the other, thinner with each bend.
        void Run(SKPoint from, float angle, float width, int bends)
        {
            List<SKPoint> there = [], back = [];
            for (int bend = 0; bend <= bends; bend++)
            {
                // Shrinks to zero at the last bend, where both sides meet in the tip: a width of
                // 10 over 5 bends gives 5, 4, 3, 2, 1, 0. As a divisor, bends must be at least 1.
                float half = width * (1 - (float)bend / bends) / 2;
                there.Add(new(from.X - MathF.Sin(angle) * half, from.Y + MathF.Cos(angle) * half));
                back.Insert(0, new(from.X + MathF.Sin(angle) * half, from.Y - MathF.Cos(angle) * half));
                if (bend == bends) break;
                float turned = angle + (bend % 2 == 0 ? 1 : -1) * chance.Range(0.2f, 0.75f), length = chance.Range(13f, 24f);
                from = new(from.X + MathF.Cos(turned) * length, from.Y + MathF.Sin(turned) * length);
                // A fork has fewer bends than its parent, which ends the recursion: 7 gives 5 and
                // 3, 5 gives 3 and 1, and those don't fork.
                if (bend is 1 or 3 && bends > 3) Run(from, angle + (bend == 1 ? 0.8f : -0.7f), half * 1.3f, bends - bend - 1);
            }
            // The outline starts only now because the forks have already written theirs into the
            // same builder; had it begun earlier, their MoveTo would have broken it off.
            rays.MoveTo(there[0]);
            foreach (SKPoint point in there.Skip(1).Concat(back)) rays.LineTo(point);
            rays.Close();
        }
    }
}
