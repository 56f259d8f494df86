namespace Ulvane.Art;

/// <summary>What the windows of the template's games are painted with, and what stands behind them.</summary>
sealed class TemplatePictures : Generator
{
    const string Shared = "casualgame/ulvane/art/";

    static readonly SKColor ink = Palette.Ink, dusk = Lighter(Palette.Dusk, 0.1f), paper = Palette.Cream, gold = Palette.Gold;
    static readonly SKColor red = Palette.Red, green = Palette.Green;

    public override void Run(GeneratorOutput output)
    {
        Panel("panel", paper);
        Panel("offered", new(0xb9, 0xa8, 0xd6));
        Panel("chosen", gold);
        Icon("shield", c =>
        {
            Shape(c, ink, "M64 8 L112 24 C112 76 98 104 64 122 C30 104 16 76 16 24 Z");
            Shape(c, Palette.Blue, "M64 20 L102 33 C101 74 90 96 64 110 C38 96 27 74 26 33 Z");
            Shape(c, SKColors.White.WithAlpha(90), "M64 20 L64 110 C38 96 27 74 26 33 Z");
        });
        Icon("glove", Glove);
        Icon("bat", c =>
        {
            Stroke(c, ink, 36, "M30 100 L96 32");
            Stroke(c, ink, 22, "M22 108 L60 70");
            Stroke(c, new(0xc9, 0x85, 0x47), 22, "M52 78 L96 32");
            Stroke(c, new(0xc9, 0x85, 0x47), 10, "M24 106 L60 70");
            Stroke(c, SKColors.White.WithAlpha(90), 6, "M58 66 L90 32");
        });
        Icon("coin", c =>
        {
            c.DrawCircle(64, 64, 56, Fill(ink));
            c.DrawCircle(64, 64, 48, Fill(gold));
            c.DrawCircle(64, 64, 34, Fill(Darker(gold, 0.85f)));
            Shape(c, paper, "M64 36 L72 55 L92 57 L77 70 L82 90 L64 79 L46 90 L51 70 L36 57 L56 55 Z");
        });
        Icon("won", c => Face(c, gold, "M38 76 Q64 108 90 76"));
        Icon("lost", c => Face(c, new(0x8f, 0xa6, 0xd8), "M42 94 Q64 72 86 94"));

        output.Sound(Shared + "click.wav", 0.25, s => s.Mallet(0, 84, 0.6));

        output.Picture("casualgame/dovrik/art/ring.png", 540, 960, Ring);

        void Icon(string name, Action<SKCanvas> draw) => output.Picture($"{Shared}{name}.png", 128, 128, draw);

        void Panel(string name, SKColor color)
        {
            output.Picture($"{Shared}{name}.png", 96, 96, c =>
            {
                c.DrawRoundRect(2, 2, 92, 92, 28, 28, Fill(ink));
                c.DrawRoundRect(7, 7, 82, 82, 23, 23, Fill(Darker(color, 0.82f)));
                c.DrawRoundRect(7, 7, 82, 74, 23, 23, Fill(color));
            });
            output.Text($"{Shared}{name}.png.xml", """<Texture><sprite border="32 32 32 32"/></Texture>""");
        }
    }

    static void Glove(SKCanvas c)
    {
        const string hand = "M34 62 C24 26 60 8 88 18 C116 28 120 62 104 84 L100 92 L50 92 L46 84 C38 80 36 72 34 62 Z";
        const string thumb = "M36 70 C14 66 12 40 28 40 C42 40 46 56 56 62 Z";
        Stroke(c, ink, 14, hand);
        Stroke(c, ink, 14, thumb);
        c.DrawRoundRect(44, 86, 62, 34, 10, 10, Fill(ink));
        Shape(c, red, hand);
        Shape(c, Darker(red, 0.82f), thumb);
        c.DrawRoundRect(51, 92, 48, 21, 6, 6, Fill(paper));
        Stroke(c, SKColors.White.WithAlpha(120), 7, "M56 32 Q72 22 88 30");
    }

    static void Face(SKCanvas c, SKColor color, string mouth)
    {
        c.DrawCircle(64, 64, 58, Fill(ink));
        c.DrawCircle(64, 64, 50, Fill(color));
        c.DrawCircle(46, 52, 8, Fill(ink));
        c.DrawCircle(82, 52, 8, Fill(ink));
        Stroke(c, ink, 9, mouth);
    }

    static void Sky(SKCanvas c, params SKColor[] colors) => Down(c, new(0, 0, 540, 960), 0, 640, colors);

    /// <summary>A ring under lamps, before the fight.</summary>
    static void Ring(SKCanvas c)
    {
        Sky(c, Palette.Night, dusk, new(0x8c, 0x4a, 0x6e));
        for (int x = 90; x <= 450; x += 120)
        {
            Shape(c, new SKColor(0xff, 0xe9, 0xb0, 26), $"M{x} 60 L{x - 110} 640 L{x + 110} 640 Z");
            c.DrawRoundRect(x - 26, 44, 52, 20, 8, 8, Fill(paper));
        }
        RandomSource random = new(7);
        for (int row = 0; row < 4; row++) // those who watch
            for (int x = -20; x < 560; x += 40)
                c.DrawCircle(x + row % 2 * 20 + random.Range(-5f, 5f), 470 + row * 34 + random.Range(-5f, 5f), 19,
                    Fill(Darker(dusk, 0.45f + row * 0.1f)));
        Shape(c, ink, "M0 640 L540 640 L540 960 L0 960 Z");
        Shape(c, new(0xd9, 0xc6, 0xe8), "M30 650 L510 650 L600 960 L-60 960 Z");
        c.DrawOval(270, 770, 110, 44, Fill(new(0xc0, 0xaa, 0xd8)));
        foreach ((int y, SKColor color) in new[] { (520, red), (565, paper), (610, Palette.Blue) })
        {
            Stroke(c, ink, 15, $"M24 {y} L516 {y}");
            Stroke(c, color, 8, $"M24 {y} L516 {y}");
        }
        foreach (int x in (int[])[24, 516])
        {
            c.DrawRoundRect(x - 17, 490, 34, 190, 12, 12, Fill(ink));
            c.DrawRoundRect(x - 11, 496, 22, 178, 8, 8, Fill(gold));
        }
    }
}
