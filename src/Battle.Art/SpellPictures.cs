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
        c.DrawRect(0, 0, Size, Size, new()
        {
            Shader = SKShader.CreateRadialGradient(new(Size / 2, Size * 0.46f), Size * 0.72f,
                [white.WithAlpha(0), ice.WithAlpha(20), Lighter(ice, 0.4f).WithAlpha(210)], [0, 0.55f, 1], SKShaderTileMode.Clamp),
        });
        foreach ((float from, float to, byte alpha) in ((float, float, byte)[])[(0.2f, 0.34f, 70), (0.4f, 0.45f, 55), (0.82f, 0.9f, 45)])
            Light(c, $"M{from * Size} 0 L{to * Size} 0 L{(to - 0.3f) * Size} {Size} L{(from - 0.3f) * Size} {Size} Z",
                new(0, 0), new(0, Size), white.WithAlpha(alpha), white.WithAlpha(10));
        for (int i = 0; i < 44; i++)
        {
            float along = i / 44f * 4 * Size, place = along % Size, width = chance.Range(9f, 17f), length = chance.Range(14f, 46f);
            c.Save();
            c.Translate(Size / 2, Size / 2);
            c.RotateDegrees((int)(along / Size) * 90);
            c.Translate(place - Size / 2, -Size / 2 - 3);
            c.RotateDegrees((place / Size - 0.5f) * 50 + chance.Range(-12f, 12f));
            Shape(c, Lighter(ice, 0.35f).WithAlpha(220), FormattableString.Invariant($"M{-width} 0 L0 {length} L{width} 0 Z"));
            Shape(c, white.WithAlpha(220), FormattableString.Invariant($"M{-width} 0 L0 {length} L{-width * 0.2f} 0 Z"));
            c.Restore();
        }
    }

    /// <summary>As in glass that something has struck: rays that break off, and rings between them.</summary>
    static void Cracks(SKCanvas c)
    {
        const int Rays = 11, Rings = 5;
        RandomSource chance = new(5);
        SKPoint middle = new(Size * 0.5f, Size * 0.46f);
        SKPoint[,] web = new SKPoint[Rays, Rings + 1];
        for (int ray = 0; ray < Rays; ray++)
            for (int ring = 0; ring <= Rings; ring++)
            {
                float angle = (ray + chance.Range(-0.22f, 0.22f)) * MathF.Tau / Rays;
                float far = ring == 0 ? 5 : ring * ring * 7.2f * chance.Range(0.8f, 1.2f) + 9;
                web[ray, ring] = new(middle.X + MathF.Cos(angle) * far, middle.Y + MathF.Sin(angle) * far);
            }
        using SKPathBuilder lines = new();
        for (int ray = 0; ray < Rays; ray++)
        {
            lines.MoveTo(middle);
            for (int ring = 0; ring <= Rings; ring++) lines.LineTo(web[ray, ring]);
            for (int ring = 1; ring < Rings; ring++)
            {
                if (chance.Value < 0.3f) continue;
                lines.MoveTo(web[ray, ring]);
                lines.LineTo(web[(ray + 1) % Rays, ring]);
            }
        }
        using SKPath cracks = lines.Detach();
        c.Save();
        c.Translate(1.5f, 2);
        c.DrawPath(cracks, Line(Palette.Ink.WithAlpha(210), 5));
        c.Restore();
        c.DrawPath(cracks, Line(white, 2.2f));
        Glow(c, middle.X, middle.Y, 26, white.WithAlpha(230), white.WithAlpha(0));
    }
}
