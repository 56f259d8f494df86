/*
 * Paints the poster from back to front: sky, faint question marks, ground, the number lying on it,
 * two people, their speech bubbles and the bulb between them. Both people and both bubbles come
 * from the same methods, mirrored around x 400. The one path Six serves for the number on the
 * ground and for what each of them says.
 */
namespace ryxTessolin.Art;

/// <summary>For the home screen: what lies on the ground is a six for one of them, a nine for the other, and both are right.</summary>
sealed class RiddlePoster : Generator
{
    /// <summary>
    /// The bowl is a circle of radius 58 around 0 0, made of two half arcs, and the stem rises from
    /// its left side to y -166. So turning it happens around the bowl, not around the middle of the
    /// whole digit.
    /// </summary>
    const string Six = "M-58 0 A58 58 0 1 1 58 0 A58 58 0 1 1 -58 0 C-58 -96 -8 -150 52 -166";
    static readonly SKColor ground = new(0x7c, 0xc8, 0xbc);

    public override void Run(GeneratorOutput output) => output.Poster("brain", static c =>
    {
        // The sky goes down to 300, while the ground begins at 262 or higher, so no gap opens
        // along the curved horizon.
        Down(c, new(0, 0, 800, 300), 0, 300, new(0x6f, 0xc3, 0xd8), new(0xc4, 0xec, 0xe2));
        foreach ((float x, float y, float size, float angle) in
            ((float, float, float, float)[])[(60, 150, 1.2f, -14), (236, 34, 0.8f, 12), (566, 44, 0.9f, -10), (742, 160, 1.3f, 16)])
            At(c, x, y, size, angle, static c => Stroke(c, SKColors.White.WithAlpha(90), 15, "M-24 -26 C-20 -60 32 -58 26 -22 C23 -4 0 -4 0 20 M0 48 V49"));
        Light(c, "M0 262 C220 236 580 236 800 262 V480 H0 Z", new(0, 240), new(0, 480), Lighter(ground, 0.25f), Darker(ground, 0.8f));

        // The number lies there, its head to the right.
        c.Save();
        c.Translate(352, 356);
        c.Scale(1.1f);
        // Canvas steps act on the path in reverse: it is turned first and flattened afterwards, as
        // if seen lying on the ground. The stem's end, 52 -166, lands near 535 388. With these two
        // steps swapped the digit would get shorter instead of flatter.
        c.Scale(1, 0.56f);
        c.RotateDegrees(90);
        Stroke(c, Darker(ground, 0.55f), 64, Six);
        Stroke(c, Palette.Cream, 48, Six);
        c.Restore();

        Figure(c, 128, 420, 1, new(0xf0, 0x8a, 0x4b), new(0x6b, 0x3f, 0x35));
        Figure(c, 672, 420, -1, new(0x8d, 0x6f, 0xd1), new(0x2f, 0x35, 0x57));
        Say(c, 262, 134, 1, 0);
        Say(c, 538, 134, -1, 180);
        Glow(c, 400, 168, 130, Palette.Gold.WithAlpha(150), Palette.Gold.WithAlpha(0));
        At(c, 400, 168, 1.5f, 0, MenuPictures.Bulb);
        At(c, 400, 168, 1.5f, 0, static c => Stroke(c, Palette.Amber, 4, "M-8 18 V-4 L0 3 L8 -4 V18"));
    });

    static void At(SKCanvas c, float x, float y, float size, float angle, Action<SKCanvas> draw)
    {
        c.Save();
        c.Translate(x, y);
        c.Scale(size);
        c.RotateDegrees(angle);
        draw(c);
        c.Restore();
    }

    /// <param name="side">1 looks to the right, -1 to the left.</param>
    static void Figure(SKCanvas c, float x, float y, int side, SKColor coat, SKColor hair)
    {
        // The shadow is symmetric and is drawn before the mirroring, straight at the feet.
        c.DrawOval(x, y + 4, 76, 15, Fill(Palette.Plum.WithAlpha(70)));
        c.Save();
        c.Translate(x, y);
        // A negative width mirrors the figure, so face and arm are drawn once, looking to the
        // right.
        c.Scale(side * 1.12f, 1.12f);
        Outlined(c, 4, c =>
        {
            Solid(c, Palette.Plum, "M-30 -34 H-4 V2 H-34 Z M8 -34 H34 V2 H4 Z", 4);
            Solid(c, coat, "M-36 -96 C-50 -50 -44 -22 0 -22 C44 -22 50 -50 36 -96 Z", 8);
            Solid(c, Palette.Skin, "M-62 -166 C-66 -214 -34 -236 2 -236 C42 -236 66 -208 64 -164 C62 -116 34 -94 2 -94 C-32 -94 -58 -116 -62 -166 Z", 8);
            Solid(c, hair, "M-66 -150 C-82 -222 -36 -256 6 -252 C54 -250 74 -214 62 -186 C38 -188 16 -198 6 -212 C-6 -188 -34 -180 -46 -176 C-46 -158 -52 -146 -66 -150 Z", 8);
            // He points at it.
            Stroke(c, coat, 22, "M24 -78 L58 -62");
            c.DrawCircle(72, -54, 14, Fill(Palette.Skin));
        });
        c.DrawOval(20, -158, 6.5f, 9, Fill(Palette.Ink));
        c.DrawOval(48, -158, 6, 9, Fill(Palette.Ink));
        c.DrawOval(10, -134, 11, 7, Fill(Palette.Rose.WithAlpha(110)));
        Stroke(c, Palette.Ink, 5, "M12 -180 L28 -176 M44 -176 L56 -181");
        Shape(c, Palette.Ink, "M26 -130 C34 -138 46 -138 50 -130 C48 -114 30 -114 26 -130 Z");
        c.Restore();
    }

    static void Say(SKCanvas c, float x, float y, int side, float angle)
    {
        c.Save();
        c.Translate(x, y);
        c.Scale(side, 1);
        Outlined(c, 4, static c => Solid(c, Palette.Cream,
            "M-66 -10 C-66 -58 -34 -76 4 -76 C44 -76 70 -54 70 -8 C70 38 42 58 6 58 C-6 58 -14 57 -22 54 L-62 84 L-50 38 C-62 26 -66 10 -66 -10 Z", 7));
        c.Restore();
        // Drawn after the Restore, so the digit is turned but never mirrored: at 180 degrees the
        // six reads as a nine. As the bowl is the path's origin, the shifts 12 and -28 bring the
        // digit's middle to about -12 and -4, near the bubble's own middle at -9.
        At(c, x + side * 2, y + (angle == 0 ? 12 : -28), 0.44f, angle, static c => Stroke(c, Palette.Plum, 38, Six));
    }
}
