/*
 * Draws the flat art of the game and hands it to the generator's output: small sprites, a wide
 * sheet that shows strokes to draw, and the poster. Run gives each picture its path, its size in
 * pixels and a drawing callback; the two large scenes are the methods Strokes and Card. Those
 * compose their scenes from Glove, Star and Finger, which set the canvas transform for themselves
 * and restore it before they return. What is drawn later covers what came earlier, so the order of
 * calls is part of the picture.
 */
namespace DovrikEnter.Art;

/// <summary>What is flat: spots, sparks, arrows, and how it is played.</summary>
sealed class PunchPictures : Generator
{
    const string Folder = "casualgame/dovrik/art/";

    public override void Run(GeneratorOutput output)
    {
        // The fade runs from alpha 150 in the middle to 0 at radius 62, so the spot is clear
        // before it meets the edge at 64.
        output.Picture(Folder + "shade.png", 128, 128, static c =>
            c.DrawCircle(64, 64, 62, Round(64, 64, 62, Palette.Ink.WithAlpha(150), Palette.Ink.WithAlpha(0))));
        output.Text(Folder + "shade.png.xml", """<Texture><sprite pixelsPerUnit="80"/></Texture>""");
        output.Picture(Folder + "bar.png", 32, 8, static c => c.Clear(SKColors.White));
        output.Picture(Folder + "star.png", 128, 128, static c => Star(c, 64, 64, 120));
        output.Picture(Folder + "puff.png", 128, 128, static c =>
        {
            // White lobes first, then the bluish ones low down (y 84 and 88), so these lie on top
            // as the shaded underside.
            foreach ((float x, float y, float r) in ((float, float, float)[])[(44, 70, 34), (84, 74, 32), (64, 46, 34)])
                c.DrawCircle(x, y, r, Fill(SKColors.White));
            foreach ((float x, float y, float r) in ((float, float, float)[])[(48, 84, 20), (82, 88, 18)])
                c.DrawCircle(x, y, r, Fill(new(0xdc, 0xe4, 0xf4)));
        });
        output.Picture(Folder + "wave.png", 256, 256, static c =>
        {
            // Both rings share radius 112: gold covers 102 to 122 and cream 108 to 116, which
            // leaves a gold rim of 6 on either side.
            c.DrawCircle(128, 128, 112, Line(Palette.Gold, 20));
            c.DrawCircle(128, 128, 112, Line(Palette.Cream, 8));
        });
        output.Picture(Folder + "arrow.png", 96, 96, static c =>
        {
            const string arrow = "M48 8 L86 52 L64 52 L64 86 L32 86 L32 52 L10 52 Z";
            // Half of the ink line falls inside the shape and is covered by the red, so an outline
            // about 6 wide remains. In the other order ink would eat into the red.
            Stroke(c, Palette.Ink, 12, arrow);
            Shape(c, Palette.Red, arrow);
        });
        output.Picture(Folder + "strokes.png", 1280, 300, Strokes);
        output.Poster("punch", Card);
    }

    static void Glove(SKCanvas c, float x, float y, float size, float turn, SKColor? color = null)
    {
        SKColor leather = color ?? Palette.Red;
        c.Save();
        // A point goes through these calls from last to first: (64, 64) becomes the origin, then
        // it is scaled, turned and moved. So x, y is the glove's middle, and the turn is about it.
        // At turn 0 the fist is up, at 90 it points right.
        c.Translate(x, y);
        c.RotateDegrees(turn);
        c.Scale(size / 128);
        c.Translate(-64, -64);
        const string hand = "M34 62 C24 26 60 8 88 18 C116 28 120 62 104 84 L100 92 L50 92 L46 84 C38 80 36 72 34 62 Z";
        const string thumb = "M36 70 C14 66 12 40 28 40 C42 40 46 56 56 62 Z";
        // Both outlines go down before any leather, so the thumb's ink does not run across the
        // hand; the darker leather sets the thumb off instead.
        Stroke(c, Palette.Ink, 14, hand);
        Stroke(c, Palette.Ink, 14, thumb);
        c.DrawRoundRect(44, 86, 62, 34, 10, 10, Fill(Palette.Ink));
        Shape(c, leather, hand);
        Shape(c, Darker(leather, 0.82f), thumb);
        c.DrawRoundRect(51, 92, 48, 21, 6, 6, Fill(Palette.Cream));
        Stroke(c, SKColors.White.WithAlpha(120), 7, "M56 32 Q72 22 88 30");
        c.Restore();
    }

    static void Star(SKCanvas c, float x, float y, float size)
    {
        c.Save();
        c.Translate(x, y);
        c.Scale(size / 128);
        c.Translate(-64, -64);
        const string star = "M64 6 L78 42 L116 30 L94 62 L122 86 L84 86 L78 122 L58 92 L24 112 L36 76 L6 58 L42 50 Z";
        Stroke(c, Palette.Ink, 12, star);
        Shape(c, Palette.Gold, star);
        c.Restore();
    }

    /// <summary>A finger.</summary>
    static void Finger(SKCanvas c, float x, float y)
    {
        // The path starts at 0, 0, so x, y is the hand's upper left and not its middle, as it is
        // for Glove and Star.
        const string hand = "M0 0 C20 -8 26 10 30 34 C62 30 76 50 72 92 L14 92 C-6 60 -10 20 0 0 Z";
        c.Save();
        c.Translate(x, y);
        Stroke(c, Palette.Ink, 12, hand);
        Shape(c, Palette.Skin, hand);
        c.Restore();
    }

    /// <summary>Draw a line, and he flies along it; draw a shape, and he does more.</summary>
    static void Strokes(SKCanvas c)
    {
        for (int i = 0; i < 4; i++)
        {
            // Panels 320 apart fill the 1280 of width. The cream is inset by 8, which leaves the
            // border, and the middles lie at x 160, 480, 800 and 1120.
            c.DrawRoundRect(10 + i * 320, 10, 300, 280, 36, 36, Fill(Palette.Ink));
            c.DrawRoundRect(18 + i * 320, 18, 284, 264, 30, 30, Fill(Palette.Cream));
        }
        Stroke(c, Palette.Gold, 20, "M60 200 C100 190 120 110 190 100");
        Glove(c, 222, 92, 110, 70);
        Finger(c, 66, 178);
        Stroke(c, Palette.Gold, 20, "M480 66 C580 66 580 206 480 206 C380 206 380 66 476 66");
        Star(c, 480, 138, 96);
        Finger(c, 536, 168);
        Stroke(c, Palette.Gold, 20, "M800 66 L886 206 L714 206 L796 70");
        Star(c, 800, 158, 84);
        Finger(c, 866, 170);
        Stroke(c, Palette.Gold, 20, "M1120 216 L1034 76 L1206 76 L1124 212");
        Star(c, 1120, 122, 84);
        Finger(c, 1136, 196);
    }

    /// <summary>On the home screen.</summary>
    static void Card(SKCanvas c)
    {
        Down(c, new(0, 0, 800, 480), 0, 480, Palette.Day, Lighter(Palette.Day, 0.6f));
        foreach ((float x, float y, float size) in ((float, float, float)[])[(120, 120, 2.4f), (640, 90, 3), (700, 380, 4), (60, 400, 4)])
            Cloud(c, SKColors.White, x, y, size);
        Shape(c, Palette.Ink, "M120 300 L680 300 L790 480 L10 480 Z");
        Shape(c, new(0xd9, 0xc6, 0xe8), "M130 308 L670 308 L772 480 L28 480 Z");
        Shape(c, Palette.Red, "M130 308 L670 308 L674 320 L126 320 Z");
        // The streak ends at (430, 220), under the red glove that is drawn later around (440,
        // 214).
        Stroke(c, Palette.Gold, 26, "M60 420 C180 420 240 240 430 220");
        Star(c, 520, 200, 240);
        Glove(c, 440, 214, 230, 78);
        Glove(c, 660, 330, 120, 150, Palette.Blue);
    }
}
