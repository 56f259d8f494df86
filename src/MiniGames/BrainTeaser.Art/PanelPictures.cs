/*
 * Draws the pictures for the panels: level tiles, question bubbles, the greeting cat and a set of
 * wordless hints. Run saves them through one RiddlePainter, the hints by way of its local function
 * Hint, which gives them a common size of 500 by 260. A hint is put together from a few helpers:
 * Thing for a solid object, Gap for an empty place, Way for a dotted path, Lens for a magnifier
 * and Hand for the player's finger. They paint in the order of the calls, so the hand comes last,
 * over what it touches.
 */
namespace ryxTessolin.Art;

/// <summary>What the panels load by name: the level list's tiles, who greets at the daily reward, and hints that need no words.</summary>
sealed class PanelPictures : Generator
{
    const string Tile = "M52 8 H188 Q232 8 232 52 V188 Q232 232 188 232 H52 Q8 232 8 188 V52 Q8 8 52 8 Z";
    /// <summary>
    /// Two half circles of radius 46 around 0 0, since a single SVG arc that ends where it starts
    /// draws nothing.
    /// </summary>
    const string Ball = "M-46 0 A46 46 0 1 1 46 0 A46 46 0 1 1 -46 0 Z";
    const string Question = "M-34 -30 C-32 -88 56 -84 44 -28 C38 -2 2 0 2 30 M2 66 V67";

    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, "casualgame/tessolin/res/texture/");
        foreach ((string name, SKColor color) in ((string, SKColor)[])
            [("tex_blue", new(0x7c, 0xc4, 0xf4)), ("tex_yellow", Palette.Gold), ("tex_gray", new(0xb9, 0xc9, 0xcc))])
            painter.Save(name, 240, 240, c => Solid(c, color, Tile, 9));
        painter.Save("img_q_02", 200, 220, static c => Asked(c, new(0x8d, 0x6f, 0xd1)));
        painter.Save("img_q_03", 200, 220, static c => Asked(c, new(0xf0, 0x8a, 0x4b)));
        painter.Save("img_pow", 260, 220, static c =>
        {
            Outlined(c, 5, static c => Solid(c, Palette.Red,
                "M130 10 L154 52 L206 26 L200 78 L252 96 L208 128 L232 180 L176 168 L152 212 L122 174 L70 202 L70 150 L10 142 L52 108 L18 58 L76 68 L86 18 Z", 8));
            Shape(c, Palette.Gold, "M130 50 L148 80 L180 68 L176 100 L204 110 L178 128 L188 154 L156 146 L142 172 L122 148 L90 164 L92 132 L58 124 L84 104 L66 78 L98 84 L106 56 Z");
        });
        // Both pictures come from the same drawing, so the cat keeps its place when one is swapped
        // for the other.
        painter.Save("signinsleep", 400, 420, static c => Greeter(c, Mood.Asleep));
        painter.Save("signinawake", 400, 420, static c => Greeter(c, Mood.Glad));

        Hint("help05", static c => // touch all of them
        {
            for (int i = 0; i < 3; i++) Thing(c, 90 + i * 130, 100, Palette.Blue, Ball);
            for (int i = 0; i < 3; i++) At(c, 90 + i * 130, 100, 1, static c => Stroke(c, SKColors.White, 11, "M-18 2 L-4 16 L20 -14"));
            Hand(c, 400, 116);
        });
        Hint("help17", static c => // cut
        {
            // The slanted edges of the halves both lean 22 over a height of 120, so the gap
            // between them is an even 60 wide. The dotted cut runs inside it.
            Thing(c, 210, 110, Palette.Green, "M-84 -58 H-12 L-34 62 H-84 Z");
            Thing(c, 250, 110, Palette.Green, "M8 -58 H84 V62 H-14 Z");
            Way(c, "M262 18 L204 206", false);
            Hand(c, 214, 150);
        });
        Hint("help22", static c => // at the right moment
        {
            Way(c, "M70 60 H390", true);
            Thing(c, 246, 62, Palette.Red, Ball);
            Thing(c, 246, 196, Palette.Wood, "M-62 -34 H62 L46 34 H-46 Z");
            Way(c, "M246 122 V152", true);
            Hand(c, 330, 112);
        });
        Hint("help25", static c => // drag it there
        {
            // Gap and ball share one outline, which shows that the one fits into the other. Keep
            // them the same if the shape changes.
            Gap(c, 380, 110, Ball);
            Way(c, "M170 110 H316", true);
            Thing(c, 100, 110, Palette.Blue, Ball);
            Hand(c, 112, 124);
        });
        Hint("help40", static c => // look closely
        {
            Thing(c, 130, 130, Palette.Green, "M-70 40 C-100 0 -60 -50 -30 -40 C-10 -90 60 -70 50 -34 C90 -30 90 30 60 40 Z");
            c.DrawCircle(166, 128, 7, Fill(Palette.Ink));
            c.DrawCircle(186, 128, 7, Fill(Palette.Ink));
            Lens(c, 330, 104, static c => Faces.Eyes(c, Mood.Puzzled, 0, 26, 1.2f));
        });
        Hint("help41", static c => // shake
        {
            At(c, 250, 112, 1, static c =>
            {
                // Only the phone leans: the strokes that show the shaking are drawn outside this
                // At, in the picture's own coordinates.
                c.RotateDegrees(12);
                Outlined(c, 5, static c => Solid(c, Palette.Plum, "M-46 -88 Q-46 -98 -36 -98 H36 Q46 -98 46 -88 V88 Q46 98 36 98 H-36 Q-46 98 -46 88 Z", 6));
                Shape(c, Palette.Day, "M-36 -76 H36 V70 H-36 Z");
                c.DrawCircle(0, 84, 6, Fill(Palette.Cream));
            });
            Stroke(c, Palette.Plum, 10, "M160 62 Q136 104 150 152 M124 44 Q88 104 108 176 M340 72 Q364 120 350 160 M376 48 Q412 120 392 182");
        });
        Hint("help42", static c => // let it fall
        {
            Thing(c, 220, 60, Palette.Red, Ball);
            // The arrow's head reaches 24 past the path's end: 184 + 24 is 208, the upper edge of
            // the floor line, which is 12 wide around 214.
            Way(c, "M220 120 V184", true);
            Stroke(c, Palette.Plum, 12, "M120 214 H320");
            Hand(c, 250, 78);
        });
        Hint("help43", static c => // put it together
        {
            // The knob is the long arc of a circle between -22 and 22 and bulges to the right. The
            // gold piece runs through the same arc backwards, with the sweep flag turned, which
            // makes it a notch of the same shape.
            const string left = "M-120 -60 H-4 V-22 A24 24 0 1 1 -4 22 V60 H-120 Z";
            Thing(c, 180, 112, Palette.Blue, left);
            Thing(c, 256, 112, Palette.Gold, "M-4 -60 H112 V60 H-4 V22 A24 24 0 1 0 -4 -22 Z");
            Hand(c, 330, 126);
        });
        Hint("help44", static c => // wipe
        {
            Thing(c, 230, 112, Palette.Stone, "M-150 -78 H150 V78 H-150 Z");
            Stroke(c, Palette.Gold, 46, "M120 84 L190 140 L236 76 L300 140");
            Hand(c, 304, 146);
        });
        Hint("help50", static c => // push it aside
        {
            Thing(c, 150, 110, Palette.Gold, "M0 -56 L16 -18 L56 -16 L24 10 L36 50 L0 28 L-36 50 L-24 10 L-56 -16 L-16 -18 Z");
            Way(c, "M196 110 H250", true);
            // Drawn after the arrow, whose tip at 274 would otherwise lie on the block, which
            // begins at 262.
            Thing(c, 326, 110, Palette.Wood, "M-64 -64 H64 V64 H-64 Z");
            Hand(c, 334, 122);
        });
        Hint("help53", static c => // search
        {
            // Two rows of four: i 5 gives x 128, y 148. The lens comes afterwards and covers the
            // edge of the last column.
            for (int i = 0; i < 8; i++) Thing(c, 66 + i % 4 * 62, 78 + i / 4 * 70, Palette.Steel, "M-22 0 A22 22 0 1 1 22 0 A22 22 0 1 1 -22 0 Z");
            Lens(c, 340, 104, static c => Thing(c, 0, 0, Palette.Gold, "M-38 0 A38 38 0 1 1 38 0 A38 38 0 1 1 -38 0 Z"));
        });

        void Hint(string name, Action<SKCanvas> draw) => painter.Save(name, 500, 260, draw);
    }

    static void Thing(SKCanvas c, float x, float y, SKColor color, string path) =>
        At(c, x, y, 1, c => Outlined(c, 5, c => Solid(c, color, path, 7)));

    static void Gap(SKCanvas c, float x, float y, string path) => At(c, x, y, 1, c =>
    {
        using SKPaint line = Line(Palette.Mauve, 7);
        line.PathEffect = SKPathEffect.CreateDash([16, 14], 0);
        using SKPath shape = SKPath.ParseSvgPathData(path);
        c.DrawPath(shape, line);
    });

    /// <summary>A row of dots, with a head if it leads somewhere.</summary>
    static void Way(SKCanvas c, string path, bool head)
    {
        using SKPath way = SKPath.ParseSvgPathData(path);
        using SKPaint line = Line(Palette.Plum, 9);
        // Dashes of 1 with gaps of 20 make a dot every 21 units: the path of 146 in help25 gets
        // seven.
        line.PathEffect = SKPathEffect.CreateDash([1, 20], 0);
        c.DrawPath(way, line);
        if (!head) return;
        // The head takes its direction from the last two points, so the path needs at least two
        // different ones there. In a curve the one before the end is a control point, which gives
        // the direction in which the curve arrives.
        SKPoint end = way.LastPoint, before = way.Points[^2];
        c.Save();
        c.Translate(end.X, end.Y);
        // The head is drawn pointing right and then turned. With y growing downwards, a path that
        // ends straight down gives 90 degrees.
        c.RotateDegrees(MathF.Atan2(end.Y - before.Y, end.X - before.X) * 180 / MathF.PI);
        Shape(c, Palette.Plum, "M24 0 L-6 -20 V20 Z");
        c.Restore();
    }

    /// <summary>Its finger's tip is at the point.</summary>
    static void Hand(SKCanvas c, float x, float y) => At(c, x, y, 0.58f, static c => Outlined(c, 7, static c => Solid(c, Palette.Cream,
        "M-14 12 A14 14 0 0 1 14 12 V74 L20 66 A12 12 0 0 1 42 72 L46 76 A12 12 0 0 1 66 84 V132 C66 166 44 180 20 180 C-6 180 -16 166 -28 146 L-50 110 A13 13 0 0 1 -28 96 L-14 112 Z", 7)));

    /// <summary>
    /// What is seen is drawn around 0 0, between the glass and its reflection. Nothing clips it, so
    /// it has to stay within the glass's radius of 64 or it runs over the rim.
    /// </summary>
    static void Lens(SKCanvas c, float x, float y, Action<SKCanvas> seen) => At(c, x, y, 1, c =>
    {
        Outlined(c, 5, static c =>
        {
            Stroke(c, Palette.Wood, 26, "M58 58 L106 100");
            c.DrawCircle(0, 0, 80, Fill(Palette.Steel));
        });
        c.DrawCircle(0, 0, 64, Fill(new(0xdd, 0xf3, 0xf7)));
        seen(c);
        Stroke(c, SKColors.White.WithAlpha(200), 8, "M-48 -18 Q-40 -44 -16 -50");
    });

    static void Asked(SKCanvas c, SKColor color)
    {
        Outlined(c, 5, c => Solid(c, color, "M14 96 C14 38 54 12 100 12 C148 12 186 42 186 96 C186 148 150 176 104 176 C92 176 84 174 74 172 L34 206 L44 156 C24 142 14 122 14 96 Z", 9));
        At(c, 96, 98, 0.82f, static c => Stroke(c, Palette.Cream, 24, Question));
    }

    static void Greeter(SKCanvas c, Mood mood)
    {
        Outlined(c, 5, static c => Solid(c, Palette.Rose, "M30 372 C30 330 90 330 200 330 C310 330 370 330 370 372 C370 410 310 408 200 408 C90 408 30 410 30 372 Z", 9));
        // The copy made by "with" changes the mood for this picture only and leaves the shared Cat
        // as it is.
        At(c, 200, 362, 0.86f, (Animals.Cat with { Mood = mood }).Draw);
        if (mood == Mood.Asleep) Stroke(c, Palette.Plum, 9, "M318 96 H346 L318 130 H346 M350 40 H386 L350 84 H386");
    }
}
