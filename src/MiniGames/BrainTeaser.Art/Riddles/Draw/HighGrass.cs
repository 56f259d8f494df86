namespace ryxTessolin.Art;

/// <summary>The mower has no fuel. But three sheep stand around, and they are hungry.</summary>
static class HighGrass
{
    const string Pictures = "casualgame/tessolin/riddles/grass/";

    public static readonly Riddle Riddle = new(74, "grass",
        new("草太高了，快割草！", "The grass is too high. Mow it!", "La hierba está muy alta. ¡Córtala!", "A grama está alta demais. Corte!"),
        new("割草机没油了。谁爱吃草？", "The mower is empty. Who likes grass?", "El cortacésped no tiene gasolina. ¿A quién le gusta la hierba?",
            "O cortador está sem gasolina. Quem gosta de grama?"),
        new("吃饱了，草也割完了！", "All mown, and all full!", "¡Todo cortado y todos llenos!", "Tudo cortado e todo mundo cheio!"),
        "PS_Emotion01",
        $"""
        <object>
          <DrawLevelBehavior0 drawMask2="#one; #two; #three"/>
          {Stage.Backdrop(Pictures + "lawn.png")}
          {Wiper.Dirt("0 -0.1", Pictures + "high.png", 3)}
          {Wiper.Loose("mower", "-2 -4.3 -1", "2.6 2", Pictures + "mower.png", 7)}
          {Sheep("one", "-2.4 3 -1")}{Sheep("two", "2.3 2.9 -1")}{Sheep("three", "1 -4.1 -1")}
        </object>
        """,
        static painter =>
        {
            painter.Save("lawn", 750, 1700, static c =>
            {
                Down(c, new(0, 0, 750, 560), 100, 540, new(0x9f, 0xd8, 0xf2), new(0xe6, 0xf5, 0xf2));
                Down(c, new(0, 540, 750, 1700), 540, 1600, new(0x9c, 0xcf, 0x78), new(0x5c, 0xa0, 0x4c));
                for (int x = 10; x < 750; x += 74) Shape(c, Palette.Bone, $"M{x} 580 V460 L{x + 20} 436 L{x + 40} 460 V580 Z");
                Stroke(c, Palette.Bone, 16, "M0 486 H750 M0 546 H750");
            });
            painter.Save("high", 700, 520, static c =>
            {
                Random random = new(12);
                Shape(c, new(0x4c, 0x94, 0x3c), "M10 70 Q180 30 350 60 Q520 30 690 70 V500 H10 Z");
                for (int i = 0; i < 420; i++)
                {
                    float y = 70 + i * 440 / 420f, x = 16 + random.Next(668);
                    Stroke(c, i % 3 == 0 ? new(0x8c, 0xcc, 0x54) : i % 3 == 1 ? new(0x3c, 0x80, 0x38) : Palette.Green, 7,
                        FormattableString.Invariant($"M{x} {y} q{random.Next(-8, 8)} -30 {random.Next(-14, 14)} -56"));
                }
            });
            painter.Save("sheep", 230, 200, static c =>
            {
                Outlined(c, 5, static c =>
                {
                    Stroke(c, Palette.Ink, 15, "M76 140 V184 M104 144 V186 M146 144 V186 M172 140 V184");
                    (int X, int Y)[] curls =
                        [(64, 84), (96, 60), (136, 58), (170, 76), (180, 110), (150, 132), (110, 136), (70, 122), (120, 96)];
                    foreach ((int x, int y) in curls)
                        Solid(c, SKColors.White, $"M{x} {y - 36} A36 36 0 1 1 {x - 1} {y - 36} Z", 0);
                    Solid(c, new(0x58, 0x4c, 0x5c), "M22 70 C26 44 74 44 78 70 C80 110 66 134 50 134 C34 134 20 110 22 70 Z", 6);
                    Solid(c, new(0x58, 0x4c, 0x5c), "M74 66 Q100 58 104 76 Q90 86 76 80 Z", 3);
                });
                foreach (int x in (int[])[38, 62])
                {
                    c.DrawCircle(x, 82, 8, Fill(SKColors.White));
                    c.DrawCircle(x - 1, 84, 4, Fill(Palette.Ink));
                }
                Stroke(c, Palette.Green, 5, "M44 118 L30 130 M46 120 L36 140");
            });
            painter.Save("mower", 280, 220, static c => Outlined(c, 5, static c =>
            {
                Stroke(c, Palette.Steel, 12, "M180 120 L256 20 H226");
                Solid(c, Palette.Red, "M30 120 Q40 84 80 84 H190 Q216 90 216 160 H30 Z", 9);
                Solid(c, Palette.Stone, "M86 84 V56 H150 V84 Z", 5);
                foreach (int x in (int[])[66, 184]) Solid(c, Palette.Ink, $"M{x} 142 A30 30 0 1 1 {x - 1} 142 Z", 5);
            }));
        });

    static string Sheep(string name, string place) => $"""
        <object name="{name}" position="{place}" active="false"><SpriteRenderer sprite="{Pictures}sheep.png" sortingOrder="8"/><Animator controller="casualgame/tessolin/moves/breathing.xml"/><CircleCollider2D radius="0.95"/><DragBehavior/><TouchSound/><DrawMask2 mask="#mask"/></object>
        """;
}
