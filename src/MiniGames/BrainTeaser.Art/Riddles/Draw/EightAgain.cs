namespace ryxTessolin.Art;

/// <summary>Neither a razor nor a cap makes him young. His age stands on the cake, and half of it is good to eat.</summary>
static class EightAgain
{
    const string Pictures = "casualgame/tessolin/riddles/eighty/";

    public static readonly Riddle Riddle = new(71, "eighty",
        new("爷爷80岁了，他想变回8岁！", "Grandpa turns 80. He'd like to be 8 again!", "El abuelo cumple 80. ¡Quiere cumplir 8 otra vez!",
            "O vovô faz 80 anos. Ele quer fazer 8 de novo!"),
        new("他的岁数写在哪儿？", "Where is his age written?", "¿Dónde está escrita su edad?", "Onde está escrita a idade dele?"),
        new("吃一勺奶油，年轻72岁！", "One spoonful, and 72 years are gone!", "Una cucharada, ¡y 72 años menos!", "Uma colherada, e 72 anos a menos!"),
        "PS_Emotion09",
        $"""
        <object>
          <DrawLevelBehavior0 drawMask="#spoon"/>
          {Stage.Backdrop("kitchen", "#fff0e0")}
          <object name="Before">{Stage.Living("grandfather", "0 -0.4 0", Stage.Thing("grandfather"), 1, size: 1.05f)}</object>
          <object name="Done" active="false">{Stage.Living("boy", "0 -0.1 0", Stage.Thing("boy"), 1, size: 1.05f)}</object>
          {Wiper.Bearer("0 -0.7", Pictures + "cake.png", Pictures + "zero.png")}
          {Wiper.Loose("razor", "-2.8 -4.4 -1", "1.2 1.9", Pictures + "razor.png", 7)}
          {Wiper.Loose("cap", "-0.9 -4.6 -1", "2.2 1.3", Pictures + "cap.png", 8)}
          {Wiper.Eraser("spoon", "1.4 -4.3 -1", "1.3 2.5", Pictures + "spoon.png", 9, "width=\"60\" Offset=\"0 0.85 0\"", "bearer/")}
        </object>
        """,
        static painter =>
        {
            painter.Save("cake", 600, 460, static c =>
            {
                Outlined(c, 5, static c =>
                {
                    Solid(c, Palette.Steel, "M10 408 H590 Q570 450 500 450 H100 Q30 450 10 408 Z", 6);
                    Solid(c, new(0xd8, 0x94, 0x58), "M44 70 H556 V406 Q300 434 44 406 Z", 10);
                    Solid(c, new(0xff, 0xe4, 0xea), "M40 64 Q40 16 300 16 Q560 16 560 64 V110 q-32 40 -64 0 q-34 44 -66 0 q-32 36 -64 0 q-34 44 -66 0 q-32 36 -64 0 "
                        + "q-34 44 -66 0 q-32 36 -64 0 q-34 40 -66 0 Z", 9);
                });
                Icing(c, "M215 184 A44 42 0 1 0 215.1 184 M215 268 A54 50 0 1 0 215.1 268");
            });
            painter.Save("zero", 600, 460, static c => Icing(c, "M385 184 A56 92 0 1 0 385.1 184"));
            painter.Save("spoon", 110, 280, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Palette.Steel, "M47 120 H63 L70 268 H40 Z", 4);
                Solid(c, Palette.Steel, "M55 10 C96 10 100 70 82 104 C70 126 40 126 28 104 C10 70 14 10 55 10 Z", 8);
            }));
            painter.Save("cap", 250, 150, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Red, "M24 104 C20 20 170 6 180 104 Z", 9);
                Solid(c, Palette.Red, "M120 96 H220 Q244 100 236 124 H110 Z", 6);
            }));
            painter.Save("razor", 140, 210, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Blue, "M58 54 H84 L80 190 Q70 202 62 190 Z", 6);
                Solid(c, Palette.Steel, "M12 14 H128 V56 H12 Z", 6);
                Stroke(c, SKColors.White, 5, "M22 26 H118");
            }));
        });

    static void Icing(SKCanvas c, string line)
    {
        Stroke(c, Darker(Palette.Red, 0.62f), 40, line);
        Stroke(c, Palette.Red, 29, line);
        Stroke(c, Lighter(Palette.Red, 0.5f), 6, line);
    }
}
