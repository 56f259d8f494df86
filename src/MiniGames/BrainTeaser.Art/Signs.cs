/*
 * Paints the shared signs into the art folder, and a heart with a face into a second folder
 * through a painter of its own. Pictures meant to lie on each other are cut from the same
 * outlines: the sand uses the glass's lower bulb, and the hearts share one shape. Changing an
 * outline or a size therefore affects the whole group.
 */
namespace ryxTessolin.Art;

/// <summary>
/// What riddles with pieces show: where they belong, a hand that drags, and what fills before a choice is judged. Pictures that cover each
/// other have one size.
/// </summary>
sealed class Signs : Generator
{
    /// <summary>
    /// The two bulbs meet at y 122 between x 90 and 110, the neck through which the glass looks
    /// like one piece.
    /// </summary>
    const string Upper = "M40 30 H160 C160 84 128 104 110 122 H90 C72 104 40 84 40 30 Z", Lower = "M90 122 H110 C128 140 160 160 160 214 H40 C40 160 72 140 90 122 Z";
    const string Whole = "M100 178 C24 122 14 82 26 54 C40 20 84 18 100 54 C116 18 160 20 174 54 C186 82 176 122 100 178 Z";

    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, "casualgame/tessolin/art/");
        painter.Save("sand-glass", 200, 244, static c =>
        {
            Outlined(c, 5, static c =>
            {
                Glass(c, Palette.Cream);
                Solid(c, Palette.Wood, "M26 12 H174 V34 H26 Z M26 210 H174 V232 H26 Z", 6);
            });
            // The glass is painted again over the finished frame, now in its tinted colour; the
            // first one gave the outline its shape.
            Glass(c, Mix(Palette.Cream, Palette.Day, 0.25f));
        });
        painter.Save("sand", 200, 244, static c =>
        {
            Solid(c, Palette.Amber, "M58 72 H142 C134 96 116 110 106 122 H94 C84 110 66 96 58 72 Z", 4);
            // The whole lower bulb is full, while the sand above starts at y 72 and leaves the top
            // of the glass empty.
            Solid(c, Palette.Amber, Lower, 7);
            Stroke(c, SKColors.White.WithAlpha(170), 7, "M56 194 Q58 172 70 160");
        });
        painter.Save("slot", 200, 200, static c =>
        {
            c.DrawCircle(100, 100, 84, Fill(SKColors.White.WithAlpha(70)));
            using SKPaint line = Line(SKColors.White, 9);
            // Dash and gap make 52.8, and the circle is 2π × 84, about 527.8, so ten of them close
            // without a visible seam. Another radius needs other lengths.
            line.PathEffect = SKPathEffect.CreateDash([30, 22.8f], 0);
            c.DrawCircle(100, 100, 84, line);
        });
        // The anchor at the end is the fingertip: 0.39 of 130 is about 51, the middle of the
        // raised finger, and 0.94 from below is about 10 from the top.
        painter.Save("hand", 130, 160, static c => Outlined(c, 5, static c =>
        {
            Solid(c, Palette.Skin, "M44 150 C20 120 12 104 12 92 C12 78 28 78 36 92 L40 98 V26 C40 8 62 8 62 26 V66 C74 60 84 64 86 72 C98 68 106 74 108 82 C118 82 122 88 122 98 C122 124 116 138 106 150 Z", 7);
            Stroke(c, Darker(Palette.Skin, 0.72f), 4, "M86 76 V92 M108 86 V98");
        }), "0.39 0.94");
        painter.Save("heart-empty", 200, 200, static c => Outlined(c, 7, static c => Shape(c, Palette.Cream, Whole)));
        painter.Save("heart-red", 200, 200, static c => Solid(c, Palette.Red, Whole, 8));
        // Only the gleam, on a picture of the hearts' size, so that it stays in place whatever
        // lies below.
        painter.Save("heart-shine", 200, 200, static c => Stroke(c, SKColors.White.WithAlpha(200), 10, "M46 80 Q44 56 62 50"));
        new RiddlePainter(output, "casualgame/tessolin/res/texture/").Save("heart", 200, 200, static c =>
        {
            Outlined(c, 7, static c => Solid(c, Palette.Red, Whole, 8));
            Stroke(c, SKColors.White.WithAlpha(200), 10, "M46 80 Q44 56 62 50");
            foreach (int x in (int[])[76, 124]) Eye(c, x, 86, 17, 24);
            Stroke(c, Palette.Ink, 6, "M84 112 Q100 130 116 112");
        });

        static void Glass(SKCanvas c, SKColor color)
        {
            Shape(c, color, Upper);
            Shape(c, color, Lower);
        }
    }
}
