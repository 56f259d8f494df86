/*
 * Ties three jugs on the left to three on the right and paints all six. Board.Of makes a card for
 * every name in the two lists, and the painter saves a picture under each of those names, so lists
 * and painter must change together. Jug draws them all alike and varies only how many marks are
 * full.
 */
namespace ryxTessolin.Art;

/// <summary>Jugs that are equally full look like pairs. But together they have to fill one.</summary>
static class FullJugs
{
    const string Pictures = "casualgame/tessolin/riddles/jugs/";

    /// <summary>
    /// The pairs are places in the two lists, not amounts. "0 1" ties left1 to right4, "1 2" ties
    /// left2 to right3 and "2 0" ties left4 to right1, so each pair adds up to five.
    /// </summary>
    public static readonly Riddle Riddle = new(57, "jugs",
        new("哪两壶倒在一起，正好一满壶？", "Which two together fill one jug?", "¿Qué dos juntas llenan una jarra?", "Quais duas juntas enchem uma jarra?"),
        new("一满壶有五格。", "A full jug has five marks.", "Una jarra llena tiene cinco marcas.", "Uma jarra cheia tem cinco marcas."),
        new("一滴也没洒！", "And not a drop was spilled!", "¡Y sin derramar una gota!", "E sem derramar uma gota!"),
        "PS_Emotion01",
        Board.Of(Stage.Backdrop("kitchen"), Pictures, ["left1", "left2", "left4"], ["right1", "right4", "right3"], "0 1; 1 2; 2 0"),
        static painter =>
        {
            foreach (int full in (int[])[1, 2, 4]) painter.Save($"left{full}", 220, 240, c => Jug(c, full, new(0x62, 0xb8, 0xec)));
            foreach (int full in (int[])[1, 3, 4]) painter.Save($"right{full}", 220, 240, c => Jug(c, full, new(0x62, 0xb8, 0xec)));
        });

    static void Jug(SKCanvas c, int full, SKColor juice)
    {
        const string glass = "M48 34 H156 L150 202 Q150 212 140 212 H64 Q54 212 54 202 Z";
        Outlined(c, 5, static c =>
        {
            Stroke(c, Palette.Steel, 13, "M154 72 C206 66 204 158 152 158");
            Shape(c, new(0xec, 0xf4, 0xf8), glass);
        });
        // Juice and marks share one scale, 32 pixels a mark upwards from 206. Four marks reach 206
        // - 4 * 32 = 78, which is just where the fourth line is drawn.
        float top = 206 - full * 32;
        Within(c, glass, () =>
        {
            c.DrawRect(0, top, 220, 240, Fill(juice));
            c.DrawRect(0, top, 220, 7, Fill(Lighter(juice, 0.5f)));
            c.DrawRect(62, 40, 12, 160, Fill(SKColors.White.WithAlpha(110)));
        });
        for (int i = 1; i <= 5; i++) Stroke(c, Palette.Plum, 5, $"M{(i == 5 ? 104 : 122)} {206 - i * 32} H146");
    }
}
