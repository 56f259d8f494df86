namespace ryxTessolin.Art;

/// <summary>Candle, lamp or fire? Whatever is lit first: before it burns the match.</summary>
static class LastMatch
{
    const string Pictures = "casualgame/tessolin/riddles/match/";

    public static readonly Riddle Riddle = new(43, "match",
        new("只剩一根火柴。最先点着什么？", "One match is left. What do you light first?", "Queda una cerilla. ¿Qué enciendes primero?", "Resta um fósforo. O que você acende primeiro?"),
        new("没有火，什么也点不着。", "Without a flame nothing burns.", "Sin llama nada arde.", "Sem chama nada acende."),
        new("当然先点火柴！", "The match itself, of course!", "¡La cerilla, claro!", "O próprio fósforo, é claro!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Backdrop("room", "#8a86b8")}
          {Stage.Still("table", "0 -3.9 0", Pictures + "table.png", 2)}
          {Stage.Still("box", "2.35 -3.45 0", Pictures + "box.png", 5)}
          {Stage.Still("shelf", "0 1.6 0", Pictures + "shelf.png", 1)}
          {Stage.Living("cat", "0 1.7 0", Stage.Thing("cat"), 2, size: 0.55f)}
          <object name="Done" active="false">{Stage.Living("flame", "0 1.1 0", Pictures + "flame.png", 8)}</object>
          {Pieces.Choice(Pictures, 3, "0 0.2 0", "1.6 2.2", [("candle", "-2.7 -2.3 0"), ("lamp", "-0.95 -2.3 0"), ("fire", "0.9 -2.4 0"), ("match", "2.6 -2.5 0")])}
        </object>
        """,
        static painter =>
        {
            painter.Save("table", 700, 130, static c => Outlined(c, 5, static c => Solid(c, Palette.Wood, "M16 30 H684 L660 78 H40 Z M50 78 H96 V126 H50 Z M604 78 H650 V126 H604 Z", 8)));
            painter.Save("shelf", 300, 50, static c => Outlined(c, 4.5f, static c => Solid(c, Palette.Wood, "M10 10 H290 V34 H10 Z", 6)));
            painter.Save("flame", 120, 160, static c =>
            {
                Glow(c, 60, 84, 60, Palette.Gold.WithAlpha(190));
                Outlined(c, 3, static c =>
                    Solid(c, Palette.Amber, "M60 20 C74 60 98 74 90 112 C84 142 36 142 30 112 C24 80 52 66 60 20 Z", 5));
                Shape(c, Palette.Cream, "M60 76 C68 96 76 104 72 120 C66 132 54 132 48 120 C44 104 54 98 60 76 Z");
            });
            painter.Save("candle", 130, 220, static c => Outlined(c, 4.5f, static c =>
            {
                Stroke(c, Palette.Ink, 5, "M66 44 Q62 30 68 20");
                Solid(c, Palette.Cream, "M36 50 C50 38 84 38 96 50 V190 H36 Z", 8);
                Solid(c, Palette.Amber, "M10 184 H122 C122 210 100 212 66 212 C32 212 10 210 10 184 Z", 6);
            }));
            painter.Save("lamp", 150, 220, static c => Outlined(c, 4.5f, static c =>
            {
                Stroke(c, Palette.Steel, 8, "M38 62 C30 -10 120 -10 112 62");
                Solid(c, Palette.Red, "M34 56 H116 L104 36 H46 Z M24 172 H126 L134 212 H16 Z", 6);
                Solid(c, Lighter(Palette.Day, 0.6f), "M36 58 H114 C128 100 128 140 112 172 H38 C22 140 22 100 36 58 Z", 7);
                Stroke(c, Palette.Ink, 6, "M75 168 V138");
            }));
            painter.Save("fire", 190, 150, static c => Outlined(c, 4.5f, static c =>
            {
                Limb(c, Palette.Wood, 30, "M24 126 L150 70");
                Limb(c, Palette.Wood, 30, "M166 126 L40 70");
                Limb(c, Palette.Earth, 30, "M26 130 H164");
                Limb(c, Palette.Wood, 26, "M95 112 V36");
            }));
            painter.Save("match", 60, 200, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, new(0xec, 0xc6, 0x94), "M24 40 H38 V188 H24 Z", 4);
                Solid(c, Palette.Red, "M31 10 C48 14 48 50 31 54 C14 50 14 14 31 10 Z", 5);
            }));
            painter.Save("box", 190, 90, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Palette.Cream, "M14 20 H176 V50 H14 Z", 5);
                Solid(c, Palette.Blue, "M10 34 H180 V80 H10 Z", 6);
                Stroke(c, Palette.Gold, 6, "M80 58 H112");
            }));
        });
}
