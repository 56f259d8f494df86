/*
 * Declares the riddle of the ten candles and paints its cake and the three states of a candle.
 * IsOut splits the ten: those blown out stand outside Before and Done and so stay throughout,
 * while the others are there twice, burning in Before and melted in Done. Candle gives both
 * versions the same place, so that one can take over from the other.
 */
namespace ryxTessolin.Art;

/// <summary>Seven still burn, so in the end they are gone. Those that were blown out stay.</summary>
static class Candles
{
    const string Pictures = "casualgame/tessolin/riddles/candles/";

    static readonly SKColor cream = new(0xff, 0xd6, 0xdc), wax = new(0x5c, 0xae, 0xe8);

    /// <summary>
    /// Three is the right answer, the one at index 0, and has to equal the number of candles for
    /// which IsOut is true.
    /// </summary>
    public static readonly Riddle Riddle = new(28, "candles",
        new("十支蜡烛吹灭了三支，最后剩几支？", "Ten candles burn, three are blown out. How many are left in the end?",
            "Arden diez velas y soplas tres. ¿Cuántas quedan al final?", "Dez velas acesas, três apagadas. Quantas sobram no fim?"),
        new("没吹灭的会一直烧下去……", "The others go on burning, and burning...", "Las otras siguen ardiendo, y ardiendo...",
            "As outras continuam queimando, e queimando..."),
        new("点着的都烧光了！", "All the others burnt down!", "¡Las demás se consumieron!", "As outras queimaram até o fim!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Answers(0, "3", "7", "10")}
          {Stage.Backdrop("kitchen", "#d8d0f0")}
          {Stage.Still("cake", "0 -1.2 0", Pictures + "cake.png", 3)}
          {string.Concat(Enumerable.Range(0, 10).Where(IsOut).Select(static i => Candle(i, "out", "swaying")))}
          <object name="Before">{string.Concat(Enumerable.Range(0, 10).Where(static i => !IsOut(i)).Select(static i => Candle(i, "burning", "sighing")))}</object>
          <object name="Done" active="false">{string.Concat(Enumerable.Range(0, 10).Where(static i => !IsOut(i)).Select(static i => Candle(i, "gone", "resting")))}</object>
        </object>
        """,
        static painter =>
        {
            painter.Save("cake", 740, 420, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // Plate, cake and icing are drawn in this order, so that the cake stands on
                    // the plate and the icing runs down over its side.
                    Solid(c, Palette.Steel, "M10 366 C120 340 620 340 730 366 C640 412 100 412 10 366 Z", 6);
                    Solid(c, new(0xc8, 0x84, 0x58), "M40 100 V360 C160 396 580 396 700 360 V100 Z", 10);
                    Solid(c, cream, "M36 96 C36 30 704 30 704 96 V170 Q676 220 648 176 Q616 130 584 186 Q552 240 520 190 Q488 144 452 196 Q414 250 376 196 Q338 144 300 194 Q268 240 236 190 Q202 136 166 184 Q134 226 106 178 Q72 206 36 170 Z", 9);
                });
                Stroke(c, SKColors.White, 16, "M44 290 C200 326 540 326 696 290");
            });
            Save("burning", static c => Outlined(c, 4, static c =>
            {
                Solid(c, wax, Stick, 5);
                Solid(c, new(0xff, 0x9a, 0x3c), "M40 92 C14 80 18 50 40 12 C62 50 66 80 40 92 Z", 4);
                Solid(c, Palette.Cream, "M40 86 C28 78 30 62 40 46 C50 62 52 78 40 86 Z", 0);
            }));
            Save("out", static c =>
            {
                // The smoke stays out of Outlined, so it remains a soft, half transparent line.
                Stroke(c, SKColors.White.WithAlpha(170), 7, "M40 80 C20 60 60 44 40 14");
                Outlined(c, 4, static c =>
                {
                    // The wick reaches down to 104 and the wax, drawn over it, begins at 102, so
                    // it seems to come out of the candle.
                    Stroke(c, Palette.Ink, 5, "M40 104 V88");
                    Solid(c, wax, Stick, 5);
                });
            });
            // The puddle lies around y 216, where the stick's foot is in the other two pictures,
            // so the candle melts on the spot.
            Save("gone", static c => Outlined(c, 4, static c => Solid(c, wax, "M8 216 C8 200 26 204 30 196 H50 C54 204 72 200 72 216 C60 226 20 226 8 216 Z", 3)));

            // One size and one pivot near the bottom for the three states, so exchanging them
            // doesn't shift the candle.
            void Save(string name, Action<SKCanvas> draw) => painter.Save(name, 80, 226, draw, "0.5 0.02");
        });

    const string Stick = "M26 102 H54 V216 H26 Z";

    /// <summary>
    /// Counted from 0: one in the back row, which is 0 to 4, and two in the front row.
    /// </summary>
    static bool IsOut(int candle) => candle is 1 or 5 or 8;

    static string Candle(int i, string how, string moves)
    {
        // i / 5 is a whole-number division, 0 for the back row and 1 for the front one, which is
        // shifted by 0.3 and stands 0.5 lower. Candle 7 gets 0.15 and -0.1. The last term lowers
        // the outer ones by up to 0.08, to follow the round cake.
        float x = i % 5 * 1.2f - 2.55f + i / 5 * 0.3f, y = (i < 5 ? 0.4f : -0.1f) - Math.Abs(i % 5 - 2) * 0.04f;
        return Stage.Living($"candle{i}", FormattableString.Invariant($"{x} {y} 0"), $"{Pictures}{how}.png", i < 5 ? 4 : 5, moves: moves);
    }
}
