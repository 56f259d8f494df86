namespace ryxTessolin.Art;

/// <summary>Cake, snow and gold shrink with each bite. Only a hole grows when something is taken away.</summary>
static class GrowingHole
{
    const string Pictures = "casualgame/tessolin/riddles/hole/";

    public static readonly Riddle Riddle = new(61, "hole",
        new("什么东西，越拿走越大？", "What grows when you take away from it?", "¿Qué crece cuanto más le quitas?", "O que cresce quanto mais se tira?"),
        new("铲子旁边有什么？", "What does a shovel leave behind?", "¿Qué deja la pala?", "O que a pá deixa para trás?"),
        new("洞越挖越大！", "The more you dig, the bigger the hole!", "Cuanto más cavas, ¡mayor es el hoyo!", "Quanto mais se cava, maior o buraco!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Backdrop("night")}
          {Stage.Still("shovel", "3 -1.9 0", Pictures + "shovel.png", 5)}
          {Stage.Living("dog", "-1.9 -2.45 0", Stage.Thing("dog"), 3, size: 0.6f)}
          <object name="Done" active="false">{Stage.Living("larger", "0.6 0.9 0", Pictures + "hole.png", 8, size: 2.2f)}</object>
          {Pieces.Choice(Pictures, 3, "0.6 0.9 0", "1.7 1.6", [("cake", "-2.7 -3.9 0"), ("gold", "-0.9 -4.1 0"), ("snowball", "0.9 -3.7 0"), ("hole", "2.6 -4 0")])}
        </object>
        """,
        static painter =>
        {
            painter.Save("shovel", 110, 300, static c => Outlined(c, 4.5f, static c =>
            {
                Stroke(c, Palette.Wood, 13, "M55 190 V30 M34 26 H76");
                Solid(c, Palette.Steel, "M26 180 H84 V240 C84 270 64 284 55 292 C46 284 26 270 26 240 Z", 7);
            }));
            painter.Save("cake", 190, 170, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, new(0xec, 0xb8, 0x78), "M16 84 H174 V152 C140 164 50 164 16 152 Z", 7);
                Solid(c, new(0xff, 0xc8, 0xd4), "M14 66 C40 48 150 48 176 66 V96 C164 114 152 96 138 100 C126 120 108 96 94 100 C80 120 62 96 48 102 C34 116 18 110 14 96 Z", 7);
                Solid(c, Palette.Red, "M95 18 C116 18 116 54 95 54 C74 54 74 18 95 18 Z", 4);
            }));
            painter.Save("gold", 190, 150, static c => Outlined(c, 4.5f, static c =>
            {
                foreach ((int x, int y) in ((int, int)[])[(40, 116), (95, 120), (150, 116), (66, 86), (124, 86), (95, 54)])
                {
                    Oval(c, Palette.Amber, x, y + 7, 66, 36);
                    Oval(c, Palette.Gold, x, y, 66, 36);
                }
            }));
            painter.Save("snowball", 160, 160, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, SKColors.White, "M80 12 C124 12 148 44 148 80 C148 122 118 148 80 148 C40 148 12 120 12 80 C12 42 40 12 80 12 Z", 11));
                Stroke(c, Palette.Steel, 5, "M52 60 q8 -10 18 -8 M96 104 q12 0 18 -10");
            });
            painter.Save("hole", 200, 130, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, Palette.Earth, "M8 72 C6 36 30 40 46 24 C70 10 90 22 110 12 C140 8 156 26 176 36 C200 52 196 92 170 104 C130 126 60 124 30 108 C14 98 8 90 8 72 Z", 7));
                Oval(c, Palette.Cave, 100, 68, 146, 72);
                Oval(c, Palette.Ink, 100, 76, 128, 56);
            });
        });
}
