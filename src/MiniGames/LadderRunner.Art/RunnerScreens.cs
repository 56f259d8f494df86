/*
 * Draws the pictures the windows show and builds four short sounds, handing each to the output
 * under Kit.Folder. Run goes through them in turn; its local Icon turns a drawing callback into a
 * square picture and sends it through Outlined when a line width is given. Oval, Cross, Trunk and
 * the Key path hold shapes that more than one icon needs. Path coordinates are pixels of the
 * picture, so the size given to Icon and the numbers in its paths have to change together. Later
 * shapes cover earlier ones, which makes the order of the drawing calls part of each design.
 */
namespace VelkorEnter.Art;

/// <summary>What the windows speak with in place of words.</summary>
sealed class RunnerScreens : Generator
{
    static readonly SKColor ink = Palette.Ink, cream = Palette.Cream, gold = Palette.Gold, wood = Palette.Wood;

    public override void Run(GeneratorOutput output)
    {
        Icon("shirt", 160, 7, c =>
        {
            Solid(c, Palette.Red, "M56 22 C66 36 94 36 104 22 L146 46 L130 80 L114 72 L114 140 L46 140 L46 72 L30 80 L14 46 Z", 7);
            Shape(c, cream, "M80 60 L88 77 L106 79 L92 91 L96 109 L80 100 L64 109 L68 91 L54 79 L72 77 Z");
        });
        Icon("key", 128, 6, c => Solid(c, SKColors.White, Key, 4));
        Icon("noKey", 160, 7, c =>
        {
            // The key is drawn for a 128 square, so a shift of (160 - 128) / 2 = 16 centres it
            // here. Save and Restore keep that shift away from the cross.
            c.Save();
            c.Translate(16, 16);
            Solid(c, Palette.Stone, Key, 4);
            c.Restore();
            Cross(c, 110, 110, 30);
        });
        Icon("noCoin", 256, 10, c =>
        {
            // Three coins are stacked at x 84 and one lies beside them. The stack runs from the
            // bottom (176) to the top (120), so that each coin covers the one beneath it.
            foreach ((float x, float y) in ((float, float)[])[(84, 176), (84, 148), (84, 120), (160, 176)])
            {
                // The same ellipse 14 pixels lower, drawn first, is left showing below the gold
                // face as the coin's rim.
                Solid(c, Palette.Amber, Oval(x, y + 14, 52, 22), 3);
                Solid(c, gold, Oval(x, y, 52, 22), 4);
            }
            Cross(c, 182, 92, 52);
        });
        Icon("present", 160, 7, c =>
        {
            Solid(c, Palette.Blue, "M22 68 L138 68 L138 144 L22 144 Z", 7);
            Solid(c, Palette.Blue, "M14 46 L146 46 L146 72 L14 72 Z", 5);
            Solid(c, cream, "M70 46 L90 46 L90 144 L70 144 Z", 4);
            Solid(c, Palette.Red, "M80 46 C40 46 30 14 52 12 C70 10 78 30 80 46 C82 30 90 10 108 12 C130 14 120 46 80 46 Z", 4);
        });
        Icon("away", 128, 6, c =>
        {
            Solid(c, cream, Oval(64, 64, 52, 52), 6);
            Stroke(c, Palette.Plum, 14, "M46 46 L82 82 M82 46 L46 82");
        });
        // A line width of 0 bypasses Outlined, so the arrow is the bare stroke.
        Icon("onward", 128, 0, c => Stroke(c, Palette.Plum, 18, "M20 64 L104 64 M70 28 L106 64 L70 100"));
        Icon("again", 128, 0, c =>
        {
            Stroke(c, Palette.Plum, 17, "M96 44 A40 40 0 1 0 104 70");
            Shape(c, Palette.Plum, "M112 18 L112 60 L72 54 Z");
        });
        Icon("marker", 128, 7, c => // a wheel
        {
            Solid(c, Palette.Plum, Oval(64, 64, 52, 52), 6);
            Solid(c, Palette.Red, Oval(64, 64, 32, 32), 5);
            c.DrawCircle(64, 64, 9, Fill(cream));
        });
        Icon("finish", 128, 6, c =>
        {
            Solid(c, wood, "M22 12 L34 12 L34 118 L22 118 Z", 3);
            Shape(c, SKColors.White, "M34 16 L114 16 L114 76 L34 76 Z");
            // Twelve squares of 20 pixels in 4 columns and 3 rows fill the 80 by 60 cloth from
            // (34, 16). Adding i / 4 shifts the pattern by one in each row: i = 0 is dark, i = 4
            // gives 5 and stays white, i = 5 gives 6 and is dark.
            for (int i = 0; i < 12; i++)
                if ((i + i / 4) % 2 == 0) c.DrawRect(34 + i % 4 * 20, 16 + i / 4 * 20, 20, 20, Fill(ink));
        });
        Icon("reached", 128, 7, c => Solid(c, Palette.Green, Oval(64, 64, 52, 52), 7));
        Icon("ahead", 128, 7, c => Solid(c, new(0xb9, 0xa8, 0xd6), Oval(64, 64, 52, 52), 7));
        Icon("chestClosed", 256, 10, c =>
        {
            Trunk(c);
            Solid(c, wood, "M24 122 L24 92 C24 44 60 36 128 36 C196 36 232 44 232 92 L232 122 Z", 10);
            // The two straps mirror each other about x = 128. Their tops slant from 50 to 42 on
            // the left and from 42 to 50 on the right, to follow the curve of the lid.
            foreach (int x in (ReadOnlySpan<int>)[52, 180])
                Solid(c, gold, FormattableString.Invariant($"M{x} 122 L{x} {(x < 100 ? 50 : 42)} L{x + 24} {(x < 100 ? 42 : 50)} L{x + 24} 122 Z"), 4);
            Solid(c, gold, "M18 110 L238 110 L238 132 L18 132 Z", 4);
            Solid(c, gold, "M106 100 L150 100 L150 150 L128 164 L106 150 Z", 6);
            c.DrawCircle(128, 124, 8, Fill(ink));
            Shape(c, ink, "M124 126 L132 126 L135 146 L121 146 Z");
        });
        Icon("chestOpen", 256, 10, c =>
        {
            // From back to front: the raised lid, its dark inside, the coins, then the trunk. The
            // outer coins reach down to y = 130 and the trunk begins at 122, so drawing it last
            // makes them lie inside; the gold band then covers the seam.
            Solid(c, Darker(wood, 0.7f), "M24 116 L34 40 C60 16 196 16 222 40 L232 116 Z", 8);
            Shape(c, Palette.Cave, "M38 112 L46 52 C70 34 186 34 210 52 L218 112 Z");
            foreach ((float x, float y) in ((float, float)[])[(70, 104), (186, 104), (104, 92), (152, 92), (128, 108)])
                Solid(c, gold, Oval(x, y, 32, 26), 5);
            Trunk(c);
            Solid(c, gold, "M18 114 L238 114 L238 134 L18 134 Z", 4);
        });
        output.Picture(Kit.Folder + "rays.png", 512, 512, c =>
        {
            for (int i = 0; i < 12; i++)
            {
                c.Save();
                // Twelve turns of 30 degrees about the centre make the full circle. A ray is 68
                // wide at a distance of 256, about 15 degrees, so the gaps are as wide as the
                // rays. Without the Restore below, the turns would add up.
                c.RotateDegrees(i * 30, 256, 256);
                using SKPaint ray = Round(256, 256, 250, new(0xff, 0xf6, 0xd8, 0xb0), new(0xff, 0xf6, 0xd8, 0));
                using SKPath path = SKPath.ParseSvgPathData("M256 256 L222 0 L290 0 Z");
                c.DrawPath(path, ray);
                c.Restore();
            }
        });

        output.Sound(Kit.Folder + "cost.wav", 0.5, s =>
        {
            // Four strokes 0.06 seconds apart go down in equal steps: 88, 84, 80, 76.
            for (int n = 0; n < 4; n++) s.Mallet(n * 0.06, 88 - n * 4, 0.35);
            // The decay has fallen to e^-4, about 0.02, at t = 0.2, so the noise fades out instead
            // of breaking off.
            s.Noise(0, 0.2, 0.15, 0, 0.05, t => Math.Exp(-t * 20));
        });
        output.Sound(Kit.Folder + "tick.wav", 0.15, s => s.Mallet(0, 79, 0.35), Loudness.Click);
        output.Sound(Kit.Folder + "newSkin.wav", 1.2, s =>
        {
            foreach ((double at, int note) in ((double, int)[])[(0, 67), (0.07, 72), (0.14, 76), (0.21, 84)]) s.Bell(at, note, 0.28, 0, 5);
        }, Loudness.Fanfare);
        output.Sound(Kit.Folder + "chest.wav", 1.4, s =>
        {
            s.Drum(0, 1);
            s.Noise(0, 0.35, 0.6, 0, 0.25, t => Math.Exp(-t * 14));
            foreach ((double at, int note) in ((double, int)[])[(0.06, 72), (0.12, 76), (0.18, 79), (0.26, 84)])
                s.Bell(at, note, 0.3, 0, 5);
        }, Loudness.Fanfare);

        // The name becomes the file name, so whoever shows the picture depends on it. The size
        // serves as both width and height.
        void Icon(string name, int size, float line, Action<SKCanvas> draw) =>
            output.Picture($"{Kit.Folder}{name}.png", size, size, c =>
            {
                if (line > 0) Outlined(c, line, draw);
                else draw(c);
            });
    }

    /// <summary>
    /// Two closed pieces: the key itself, then the hole in its bow. The hole runs the opposite way
    /// round, which leaves it open under the nonzero winding rule. The whole lies between 12 and
    /// 112 on both axes.
    /// </summary>
    const string Key = "M40 18 C62 18 74 34 73 50 L112 90 L112 108 L96 108 L96 98 L86 98 L86 88 L76 88 L57 70 C28 76 10 60 12 40 C14 26 26 18 40 18 Z "
        + "M38 34 C30 34 26 40 28 46 C30 54 44 56 50 48 C54 40 48 34 38 34 Z";

    /// <summary>
    /// Two half arcs, from the left end to the right and back. wide and high are radii: Oval(64,
    /// 64, 52, 52) spans 12 to 116. The invariant format keeps a decimal comma of the machine's
    /// culture out of the path data.
    /// </summary>
    static string Oval(float x, float y, float wide, float high) => FormattableString.Invariant(
        $"M{x - wide} {y} A{wide} {high} 0 0 1 {x + wide} {y} A{wide} {high} 0 0 1 {x - wide} {y} Z");

    /// <summary>
    /// size is the reach from the centre to each side, and the stroke is half as thick: Cross(c,
    /// 110, 110, 30) runs from 80 to 140 with a width of 15.
    /// </summary>
    static void Cross(SKCanvas c, float x, float y, float size) =>
        Stroke(c, Palette.Red, size * 0.5f, FormattableString.Invariant(
            $"M{x - size} {y - size} L{x + size} {y + size} M{x + size} {y - size} L{x - size} {y + size}"));

    /// <summary>
    /// Both chests share this lower half. Its top edge at y = 122 is where the closed lid ends, so
    /// moving it means moving the lids and bands as well.
    /// </summary>
    static void Trunk(SKCanvas c)
    {
        Solid(c, wood, "M26 122 L230 122 L222 222 C220 230 214 234 206 234 L50 234 C42 234 36 230 34 222 Z", 10);
        Solid(c, gold, "M52 122 L76 122 L80 234 L58 234 Z", 4);
        Solid(c, gold, "M180 122 L204 122 L198 234 L176 234 Z", 4);
        Stroke(c, Darker(wood, 0.8f), 4, "M84 176 L172 176");
    }
}
