/*
 * Sets up a cut through a chalk figure and paints it whole and in two halves. Chalk draws the
 * complete eight around a given x, and Half lets only one side of it through, so the halves fit
 * the whole exactly. Cutting.Of measures a box that isn't centred on the figure, which is why a
 * cut from side to side through the waist fails while one straight down the middle succeeds.
 */
namespace ryxTessolin.Art;

/// <summary>Half of eight is four, in any other lesson. But this one can be cut, from top to bottom.</summary>
static class HalfOfEight
{
    const string Pictures = "casualgame/tessolin/riddles/halfeight/";

    // Cut across, it leaves two noughts. So what is measured has its middle lower than its waist.
    public static readonly Riddle Riddle = new(75, "halfeight",
        new("8的一半是3。切给老师看！", "Half of 8 is 3. Cut it and prove it!", "La mitad de 8 es 3. ¡Córtalo y demuéstralo!",
            "A metade de 8 é 3. Corte e prove!"),
        new("别算，看它的样子。", "Don't calculate. Look at its shape.", "No calcules. Mira su forma.", "Não calcule. Olhe a forma."),
        new("一刀下去，两个3！", "One cut, and there are two of them!", "Un corte, ¡y salen dos!", "Um corte, e saem dois!"),
        "PS_Emotion03",
        Cutting.Of(Stage.Backdrop("classroom"), "0 0.45", "3.4 2.9", Stage.Still("eight", "0 0.8", Pictures + "eight.png", 4),
            Stage.Still("left", "-1.25 1.25", Pictures + "left.png", 4)
                + Stage.Living("three", "1.25 1.25", Pictures + "three.png", 4), null,
            Stage.Living("teacher", "-2.3 -6", Stage.Thing("mother"), 5, size: 0.86f)),
        static painter =>
        {
            // The waist, at pixel 214, is at about 1.31 in the scene, but the measured box goes
            // from -1 to 1.9. A level cut there has only 0.59 of 2.9 above it, about a fifth.
            painter.Save("eight", 340, 440, static c => Chalk(c, 170, Palette.Cream));
            painter.Save("left", 200, 440, static c => Half(c, 0, 170, Palette.Cream));
            painter.Save("three", 200, 440, static c => Half(c, 170, 30, Palette.Gold));
        });

    /// <summary>
    /// A from of 0 keeps the left side, up to 170, and anything else keeps the right side, from 30
    /// on. The middle has to lie on that same edge: 170 for the left half, 30 for the right one.
    /// The clip must be set before the chalk is drawn, and Restore lifts it again.
    /// </summary>
    static void Half(SKCanvas c, float from, float middle, SKColor color)
    {
        c.Save();
        c.ClipRect(new(from == 0 ? 0 : 30, 0, from == 0 ? 170 : 200, 440), antialias: true);
        Chalk(c, middle, color);
        c.Restore();
    }

    /// <summary>
    /// One path is stroked three times, from wide to narrow: shadow, colour, shine. In any other
    /// order the wider strokes would cover the narrower ones. The numbers are written invariantly
    /// because x is a float, and a decimal comma would split it in two within the path.
    /// </summary>
    static void Chalk(SKCanvas c, float x, SKColor color)
    {
        string eight = FormattableString.Invariant($"M{x} 214 C{x - 160} 190 {x - 120} 34 {x} 34 C{x + 120} 34 {x + 160} 190 {x} 214 C{x + 190} 240 {x + 150} 406 {x} 406 C{x - 150} 406 {x - 190} 240 {x} 214 Z");
        Stroke(c, Palette.Ink.WithAlpha(70), 50, eight);
        Stroke(c, color, 38, eight);
        Stroke(c, SKColors.White.WithAlpha(110), 8, eight);
    }
}
