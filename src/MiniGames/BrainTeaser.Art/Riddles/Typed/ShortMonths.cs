/*
 * Builds a riddle whose typed answer is 12, beside a calendar page that shows 28 days. The
 * template makes the calendar touchable and puts the answer field below it. The painter draws the
 * page first, then the days, and last the ring around the final one.
 */
namespace ryxTessolin.Art;

/// <summary>February has 28 days and no more. But every month has 28.</summary>
static class ShortMonths
{
    const string Pictures = "casualgame/tessolin/riddles/months/";

    public static readonly Riddle Riddle = new(13, "months",
        new("一年里有几个月有28天？", "How many months have 28 days?", "¿Cuántos meses tienen 28 días?", "Quantos meses têm 28 dias?"),
        new("没人说只能有28天。", "Nobody said they have no more.", "Nadie dijo que no tengan más.", "Ninguém disse que não têm mais."),
        new("每个月都有28天！", "All of them do!", "¡Todos los tienen!", "Todos eles têm!"),
        "PS_Emotion01",
        $"""
        <object>
          {TypedAnswer.Rules(12)}
          {Stage.Backdrop("room", "#4c5484")}
          <object name="calendar" position="0 0.9 0"><TouchSound/><BoxCollider2D size="4 4.6"/>
            {Stage.Figure(Pictures + "calendar.png", 4)}</object>
          {TypedAnswer.Field("0 -2.9 0")}
        </object>
        """,
        static painter => painter.Save("calendar", 430, 490, static c =>
        {
            Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Cream, "M24 60 H406 V440 L360 480 H24 Z", 9);
                Solid(c, Palette.Red, "M24 44 H406 V150 H24 Z", 8);
                // Four rings, at x 80, 170, 260 and 350. They start above the red head and reach
                // down into it, so they are painted after it.
                for (int x = 80; x <= 350; x += 90) Solid(c, Palette.Steel, FormattableString.Invariant($"M{x - 9} 14 h18 v56 h-18 Z"), 4);
            });
            // The page's outline leaves this corner out; the darker triangle is the paper folded
            // over.
            Shape(c, Darker(Palette.Cream, 0.8f), "M406 440 L360 480 V440 Z");
            Stroke(c, SKColors.White, 12, "M150 112 H280"); // whichever month it is
            for (int day = 0; day < 28; day++)
            {
                SKColor color = day % 7 == 6 ? new(0xf0, 0xb4, 0xa8) : new(0xd8, 0xce, 0xc4);
                // Column is the remainder and row the whole quotient of 7. Day 27, the last, lands
                // at 338, 366 and ends at 374, 410, still inside the page.
                c.DrawRoundRect(50 + day % 7 * 48, 180 + day / 7 * 62, 36, 44, 7, 7, Fill(color));
            }
            // Circles that last box, whose middle is 356, 388. Another grid means moving this too.
            Stroke(c, Palette.Red, 9, "M322 376 C330 350 400 350 396 392 C392 424 324 426 322 386");
        }));
}
