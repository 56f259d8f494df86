/*
 * Paints two halves parted by a slanting line, each with a burst of rays and two figures that face
 * the other side. Side fills a half, with the figures last so that they stand on the rays, and
 * Stand places one figure.
 */
namespace Ostra.Battle.Art;

/// <summary>For the home screen: two sides that are about to meet.</summary>
static class BattlePoster
{
    public static void Paint(SKCanvas c, Func<string, Figure> hero)
    {
        Side(Darker(Palette.Blue, 0.8f), "M0 0 H470 L330 480 H0 Z", 190, () =>
        {
            Stand(hero("archer"), 92, 440, 0.62f);
            Stand(hero("knight"), 262, 476, 0.72f);
        });
        Side(Darker(Palette.Red, 0.86f), "M470 0 H800 V480 H330 Z", 600, () =>
        {
            Stand(hero("witch"), 708, 440, -0.62f);
            Stand(hero("golem"), 546, 478, -0.68f);
        });
        // Covers the seam, running past both ends of it. The narrower cream line leaves 5.5 of ink
        // on each side.
        Stroke(c, Palette.Ink, 18, "M474 -10 L326 490");
        Stroke(c, Palette.Cream, 7, "M474 -10 L326 490");

        void Side(SKColor color, string shape, float middle, Action fill) => Within(c, shape, () =>
        {
            c.Clear(color);
            for (int i = 0; i < 12; i++)
            {
                (float y, float x) = MathF.SinCos(i * MathF.Tau / 12);
                (float y2, float x2) = MathF.SinCos((i + 0.5f) * MathF.Tau / 12);
                // Twelve rays of 15 degrees with gaps as wide; 900 reaches beyond every corner of
                // the half.
                Shape(c, Lighter(color, 0.14f), FormattableString.Invariant(
                    $"M{middle} 230 L{middle + x * 900} {230 + y * 900} L{middle + x2 * 900} {230 + y2 * 900} Z"));
            }
            fill();
        });

        void Stand(Figure f, float x, float y, float size)
        {
            c.Save();
            c.Translate(x, y);
            // A negative size mirrors the figure, and the absolute value keeps it upright.
            c.Scale(size, MathF.Abs(size));
            f.Paint(c);
            c.Restore();
        }
    }
}
