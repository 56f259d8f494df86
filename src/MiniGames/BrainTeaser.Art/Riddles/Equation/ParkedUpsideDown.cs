/*
 * Builds the riddle of a row of parking bays whose numbers are seen upside down, with a car on one
 * of them. The Riddle field writes the row of labels into the scene markup, sets the car and the
 * answer's slot on the free bay, and hands over a callback that paints ground, car and plate.
 * Number makes the four plates to choose from, which share one blank picture. The places in the
 * markup and the lines painted on the ground follow the same spacing, so they have to be changed
 * together.
 */
namespace ryxTessolin.Art;

/// <summary>The numbers follow no rule, until one looks at them as the driver does.</summary>
static class ParkedUpsideDown
{
    const string Pictures = "casualgame/tessolin/riddles/parking/";

    /// <summary>
    /// The labels are turned by 180 degrees, so 86 reads as 98 and 89 as 68. Turned back, the row
    /// is 91, 90, 89, 88, a gap and 86, which leaves 87 for the car. Index 4 is moved to place 5 to
    /// keep the gap: -3.05 + 4 * 1.22 = 1.83 is where the car and the slot are, and 86 stands at
    /// 3.05.
    /// </summary>
    public static readonly Riddle Riddle = new(68, "parking",
        new("汽车停在几号车位？", "Which number is the car parked on?", "¿Sobre qué número está el coche?", "Em que número o carro está?"),
        new("从司机那边看过去。", "See it as the driver does.", "Míralo como el conductor.", "Veja como o motorista vê."),
        new("倒过来看：86、87、88……", "The other way up: 86, 87, 88…", "Dale la vuelta: 86, 87, 88…", "De cabeça para baixo: 86, 87, 88…"),
        "PS_Emotion01",
        $"""
        <object>
          <EquationLevelBehavior0 poses="#plate Transform" items="#n87; #n78; #n97; #n08"/>
          {Stage.Backdrop(Pictures + "ground.png")}
          {string.Concat(((int[])[91, 90, 89, 88, 86]).Select(static (n, i) => Stage.Label($"{n}", FormattableString.Invariant($"{-3.05 + (i == 4 ? 5 : i) * 1.22:0.00} 1.3 0"), 0.72f, "#fff4e0", 2, 180)))}
          {Stage.Living("car", "1.83 1.3 0", Pictures + "car.png", 3)}
          {Pieces.Slot("plate", "1.83 1.3 0", 0.6f, "#fff", 4)}
          {Number("78", "-2.6 -3.3 0")}{Number("97", "-0.9 -3.3 0")}{Number("87", "0.8 -3.3 0")}{Number("08", "2.5 -3.3 0")}
        </object>
        """,
        static painter =>
        {
            painter.Save("ground", 750, 1700, static c =>
            {
                Down(c, new(0, 0, 750, 1700), 0, 1700, new(0x8c, 0x90, 0xa4), new(0x6e, 0x72, 0x88));
                Shape(c, new(0x7c, 0xba, 0x58), "M0 0 H750 V470 H0 Z");
                Shape(c, Palette.Stone, "M0 470 H750 V496 H0 Z");
                // Seven lines, 122 pixels apart, bound six bays. The first bay's middle is at 70,
                // which is 305 left of the picture's middle and matches the first label at -3.05.
                for (int i = 0; i < 7; i++) Stroke(c, SKColors.White.WithAlpha(200), 9, $"M{9 + i * 122} 520 V880");
                // The fixed seed gives the same specks at each painting.
                Random random = new(3);
                for (int i = 0; i < 60; i++) c.DrawCircle(random.Next(750), 900 + random.Next(800), 3, Fill(new(0x5c, 0x60, 0x74)));
                // The bushes come after the kerb and overlap it, but end above 520, where the
                // lines of the bays begin.
                for (int i = 0; i < 9; i++) c.DrawCircle(30 + i * 88, 430 + i % 3 * 9, 52, Fill(new(0x4d, 0x97, 0x55)));
            });
            painter.Save("car", 110, 260, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    Solid(c, Palette.Ink, "M4 50 H106 V92 H4 Z M4 180 H106 V220 H4 Z", 0);
                    Solid(c, Palette.Red, "M55 8 C96 8 100 30 100 60 V220 C100 244 86 252 55 252 C24 252 10 244 10 220 V60 C10 30 14 8 55 8 Z", 8);
                });
                Shape(c, Palette.Day, "M20 84 C40 70 70 70 90 84 L84 108 H26 Z M26 196 H84 L90 214 C70 224 40 224 20 214 Z");
                Shape(c, Palette.Cream, "M18 22 h16 v10 h-16 Z M76 22 h16 v10 h-16 Z");
            });
            painter.Save("plate", 130, 100, static c => Outlined(c, 4.5f, static c => Solid(c, Palette.Cream, "M22 10 H108 Q120 10 120 22 V78 Q120 90 108 90 H22 Q10 90 10 78 V22 Q10 10 22 10 Z", 6)));
        });

    /// <summary>
    /// The number is text and not an int, since 08 would lose its zero. The n in front makes the
    /// object's name, as in #n08.
    /// </summary>
    static string Number(string number, string place) => Pieces.Term($"n{number}", place, Pictures + "plate.png", number);
}
