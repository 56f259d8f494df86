/*
 * Draws the template's panels and icons and makes its click sound, handing each to the
 * GeneratorOutput under one shared folder. Run's local functions Icon and Panel fix the sizes and
 * file names, while Glove and Face hold the longer drawings. Shapes are built in layers, ink first
 * and colour on top, so the order of the calls decides what remains visible.
 */
namespace Ulvane.Art;

/// <summary>What the windows of the template's games are painted with.</summary>
sealed class TemplatePictures : Generator
{
    const string Shared = "casualgame/ulvane/art/";

    static readonly SKColor ink = Palette.Ink, paper = Palette.Cream, gold = Palette.Gold;
    static readonly SKColor red = Palette.Red;

    public override void Run(GeneratorOutput output)
    {
        Panel("panel", paper);
        Panel("offered", new(0xb9, 0xa8, 0xd6));
        Panel("chosen", gold);
        Icon("shield", c =>
        {
            Shape(c, ink, "M64 8 L112 24 C112 76 98 104 64 122 C30 104 16 76 16 24 Z");
            Shape(c, Palette.Blue, "M64 20 L102 33 C101 74 90 96 64 110 C38 96 27 74 26 33 Z");
            // The translucent white covers the left half, up to the middle line at x = 64, and so
            // makes that side look lit.
            Shape(c, SKColors.White.WithAlpha(90), "M64 20 L64 110 C38 96 27 74 26 33 Z");
        });
        Icon("glove", Glove);
        Icon("weapon", c => // any of them
        {
            // Wide ink strokes lie below narrower coloured ones: 22 under 9 leaves a rim of about
            // 6.5 on each side. The second tool's ink comes after the first tool's colours and so
            // cuts it off cleanly where they cross.
            Stroke(c, ink, 22, "M104 108 L30 34");
            Shape(c, ink, "M8 12 L50 20 L16 54 Z");
            Stroke(c, Palette.Wood, 9, "M103 107 L34 38");
            Shape(c, Palette.Stone, "M15 19 L41 24 L20 45 Z");
            Stroke(c, ink, 34, "M62 68 L98 30");
            Stroke(c, ink, 22, "M22 108 L60 70");
            Stroke(c, new(0xc9, 0x85, 0x47), 21, "M58 72 L98 30");
            Stroke(c, new(0xc9, 0x85, 0x47), 10, "M24 106 L60 70");
            c.DrawCircle(64, 92, 30, Fill(ink));
            c.DrawCircle(64, 92, 23, Fill(paper));
            Stroke(c, ink, 8, "M55 86 C55 74 74 74 74 86 C74 93 64 92 64 99");
            c.DrawCircle(64, 108, 4.5f, Fill(ink));
        });
        Icon("coin", c =>
        {
            c.DrawCircle(64, 64, 56, Fill(ink));
            c.DrawCircle(64, 64, 48, Fill(gold));
            c.DrawCircle(64, 64, 34, Fill(Darker(gold, 0.85f)));
            Shape(c, paper, "M64 36 L72 55 L92 57 L77 70 L82 90 L64 79 L46 90 L51 70 L36 57 L56 55 Z");
        });
        Icon("won", c => Face(c, gold, "M38 76 Q64 108 90 76"));
        // Y grows downwards, so a control point at 72 above ends at 94 bends the mouth into a
        // frown; the winner's 108 below 76 gives a smile.
        Icon("lost", c => Face(c, new(0x8f, 0xa6, 0xd8), "M42 94 Q64 72 86 94"));

        output.Sound(Shared + "click.wav", 0.25, s => s.Mallet(0, 84, 0.6), Loudness.Click);

        void Icon(string name, Action<SKCanvas> draw) => output.Picture($"{Shared}{name}.png", 128, 128, draw);

        void Panel(string name, SKColor color)
        {
            output.Picture($"{Shared}{name}.png", 96, 96, c =>
            {
                c.DrawRoundRect(2, 2, 92, 92, 28, 28, Fill(ink));
                c.DrawRoundRect(7, 7, 82, 82, 23, 23, Fill(Darker(color, 0.82f)));
                // The top face is 74 high and the darker one below it 82, which leaves an 8 pixel
                // lip at the bottom.
                c.DrawRoundRect(7, 7, 82, 74, 23, 23, Fill(color));
            });
            // The border of 32 is wider than the corner's radius of 28, so the round corners stay
            // out of the middle 32 pixels that stretch.
            output.Text($"{Shared}{name}.png.xml", """<Texture><sprite border="32 32 32 32"/></Texture>""");
        }
    }

    static void Glove(SKCanvas c)
    {
        const string hand = "M34 62 C24 26 60 8 88 18 C116 28 120 62 104 84 L100 92 L50 92 L46 84 C38 80 36 72 34 62 Z";
        const string thumb = "M36 70 C14 66 12 40 28 40 C42 40 46 56 56 62 Z";
        // Both outlines go down before either fill. The red hand then hides the part of the
        // thumb's outline that lies inside it, and about 7 of the 14 pixels remain around the
        // edge.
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
}
