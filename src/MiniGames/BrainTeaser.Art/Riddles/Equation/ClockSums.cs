/*
 * Builds the riddle in which two sums have to be solved as a clock would do it. The scene in
 * Riddle shows a dial, two sums with a slot each, and four number plates made by Number.
 * EquationLevelBehavior0 finds slots and plates by their names. The painter callback draws the
 * dial, its moving hand and the plate.
 */
namespace ryxTessolin.Art;

/// <summary>Fourteen would be right anywhere else. A clock begins again after twelve.</summary>
static class ClockSums
{
    const string Pictures = "casualgame/tessolin/riddles/clock/";

    /// <summary>
    /// 8 + 6 is 14, and 14 - 12 = 2; 10 + 7 is 17, and 17 - 12 = 5. So items lists n2 and n5 first,
    /// in the order of the slots, then the two plain sums. Sine gives x and cosine y, so the
    /// numbers run clockwise from the top: 1 lands at 0.51 0.88 and 3 at 1.02 0.00. Invariant keeps
    /// a decimal comma out of these places.
    /// </summary>
    public static readonly Riddle Riddle = new(51, "clock",
        new("时钟是怎么做加法的？", "How does a clock add up?", "¿Cómo suma un reloj?", "Como um relógio soma?"),
        new("钟面上最大的数是几？", "What is the largest number on it?", "¿Cuál es su número más alto?", "Qual é o maior número dele?"),
        new("过了十二点，从一点重新开始！", "After twelve it begins again!", "Después de las doce, ¡vuelta a empezar!", "Depois das doze, começa de novo!"),
        "PS_Emotion01",
        $"""
        <object>
          <EquationLevelBehavior0 poses="#two Transform; #five Transform" items="#n2; #n5; #n14; #n17"/>
          {Stage.Backdrop("classroom")}
          <object name="clock" position="0 3.05 0"><SpriteRenderer sprite="{Pictures}clock.png" sortingOrder="2"/>
            {string.Concat(Enumerable.Range(1, 12).Select(static n => Stage.Label($"{n}", FormattableString.Invariant($"{1.02 * Math.Sin(n * Math.PI / 6):0.00} {1.02 * Math.Cos(n * Math.PI / 6):0.00} 0"), 0.34f)))}
            <object name="hand"><Animator controller="casualgame/tessolin/moves/ticking.xml"/><SpriteRenderer sprite="{Pictures}hand.png" sortingOrder="4"/></object></object>
          {Stage.Label("8 + 6 =", "-1 0.75 0", 0.95f, "#fff4e0")}{Pieces.Slot("two", "1.9 0.75 0", 0.85f)}
          {Stage.Label("10 + 7 =", "-1 -1.15 0", 0.95f, "#fff4e0")}{Pieces.Slot("five", "1.9 -1.15 0", 0.85f)}
          {Number(14, "-2.6 -4.2 0")}{Number(5, "-0.9 -4.2 0")}{Number(17, "0.8 -4.2 0")}{Number(2, "2.5 -4.2 0")}
        </object>
        """,
        static painter =>
        {
            painter.Save("clock", 280, 280, static c =>
            {
                // The arc ends 0.1 beside its start, since SVG leaves out an arc whose two ends
                // are the same.
                Outlined(c, 5, static c => Solid(c, Palette.Red, "M140 8 A132 132 0 1 0 140.1 8 Z", 10));
                c.DrawCircle(140, 140, 116, Fill(Palette.Cream));
                // The short hand is part of the dial and points to 8, where the first sum starts.
                Stroke(c, Palette.Ink, 11, "M140 140 L96 165");
            });
            // Only the upper half is drawn on: the hub at 15, 90 is the picture's middle, so the
            // hand can turn about it.
            painter.Save("hand", 30, 180, static c =>
            {
                Stroke(c, Palette.Ink, 7, "M15 12 V90");
                c.DrawCircle(15, 90, 9, Fill(Palette.Red));
            });
            painter.Save("plate", 130, 130, static c => Outlined(c, 4.5f, static c => Solid(c, Palette.Cream, "M26 10 H104 Q120 10 120 26 V104 Q120 120 104 120 H26 Q10 120 10 104 V26 Q10 10 26 10 Z", 7)));
        });

    /// <summary>
    /// The name made here, such as n14, must be the one listed in items.
    /// </summary>
    static string Number(int number, string place) => Pieces.Term($"n{number}", place, Pictures + "plate.png", $"{number}");
}
