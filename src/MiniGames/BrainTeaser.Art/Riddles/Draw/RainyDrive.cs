namespace ryxTessolin.Art;

/// <summary>A cloth has cleaned a window before. This one is wet outside, so the wiper has to be turned.</summary>
static class RainyDrive
{
    const string Pictures = "casualgame/tessolin/riddles/wiper/";

    public static readonly Riddle Riddle = new(44, "wiper",
        new("什么也看不见！把玻璃弄干净！", "I can't see a thing! Clear the glass!", "¡No veo nada! ¡Limpia el cristal!", "Não vejo nada! Limpe o vidro!"),
        new("雨在车外面。雨刮能转。", "The rain is outside. And the wiper can turn.", "La lluvia está fuera. Y el limpiaparabrisas gira.",
            "A chuva está lá fora. E o limpador gira."),
        new("抹布只能擦里面！", "The cloth only wipes the inside!", "¡El trapo solo limpia por dentro!", "O pano só limpa por dentro!"),
        "PS_Emotion04",
        $"""
        <object>
          <DrawLevelBehavior0 drawMask2="#wiper/near; #wiper/middle; #wiper/far" MainItem="#wiper"/>
          {Stage.Backdrop("street")}
          <object name="Bg" position="0 1.1 1"><BoxCollider2D size="6.8 5.6"/><DragToRotation target="#wiper" speed="0.6"/></object>
          {Stage.Still("wet", "0 1.35", Pictures + "wet.png", 2)}
          {Wiper.Dirt("0 0.6", Pictures + "drops.png", 3)}
          <object name="wiper" position="0 -1.2 2"><SpriteRenderer sprite="{Pictures}wiper.png" sortingOrder="5"/>
            {Brush("near", 1.15f)}{Brush("middle", 2)}{Brush("far", 2.85f)}</object>
          {Stage.Still("car", "0 0", Pictures + "car.png", 7)}
          {Stage.Living("tree", "0 3.05", Pictures + "tree.png", 8, moves: "hovering")}
          {Wiper.Loose("cloth", "-2.1 -4.1 -1", "2.2 1.7", Stage.Thing("cloth"), 9)}
        </object>
        """,
        static painter =>
        {
            painter.Save("drops", 720, 400, static c => Within(c, Wiped, () => Rain(c, 720, 400)));
            // what the wiper doesn't reach
            painter.Save("wet", 750, 620, static c =>
            {
                using SKPath wiped = SKPath.ParseSvgPathData(Wiped);
                wiped.Transform(SKMatrix.CreateTranslation(15, 185));
                c.ClipPath(wiped, SKClipOperation.Difference, antialias: true);
                Rain(c, 750, 620);
            });
            painter.Save("wiper", 700, 80, static c => Outlined(c, 5, static c =>
            {
                Stroke(c, Palette.Ink, 16, "M350 40 H440");
                Solid(c, Palette.Gold, "M420 28 H684 V52 H420 Z", 5);
            }));
            painter.Save("tree", 100, 170, static c =>
            {
                Stroke(c, Palette.Cream, 4, "M50 4 V50");
                Outlined(c, 4, static c => Solid(c, Palette.Green, "M50 44 L76 84 H66 L88 124 H58 V144 H42 V124 H12 L34 84 H24 Z", 5));
            }, "0.5 1");
            painter.Save("dot", 110, 110, static c => c.DrawCircle(55, 55, 50, Fill(SKColors.White)));
            painter.Save("car", 750, 1700, static c =>
            {
                Outlined(c, 6, static c =>
                {
                    // the pillars and the roof, around the glass
                    Solid(c, new(0x5c, 0x54, 0x6c), "M-20 0 H770 V1060 H724 L676 440 Q375 390 74 440 L26 1060 H-20 Z", 10);
                    Solid(c, new(0x5c, 0x54, 0x6c), "M-20 1020 Q375 980 770 1020 V1720 H-20 Z", 14);
                    Solid(c, Palette.Plum, "M300 440 H450 Q462 480 450 500 H300 Q288 480 300 440 Z", 6);
                    c.DrawCircle(530, 1260, 130, Line(Palette.Plum, 34));
                    Solid(c, Palette.Plum, "M400 1240 H660 V1280 H400 Z", 5);
                });
                foreach (int x in (int[])[90, 210])
                {
                    c.DrawCircle(x, 1120, 44, Fill(Palette.Cream));
                    Stroke(c, Palette.Red, 7, $"M{x} 1120 L{x + 22} 1094");
                }
            });
        });

    const string Wiped = "M30 380 A330 330 0 0 1 690 380 H440 A80 80 0 0 0 280 380 Z";

    static void Rain(SKCanvas c, int width, int height)
    {
        c.DrawRect(0, 0, width, height, Fill(new(0x8c, 0xa4, 0xb8)));
        Random random = new(7);
        for (int i = 0; i < width * height / 2200; i++)
        {
            float x = random.Next(width), y = random.Next(height - 10), size = 8 + random.Next(14);
            Solid(c, new(0xb4, 0xcc, 0xdc), FormattableString.Invariant(
                $"M{x} {y - size * 1.6f} Q{x + size * 1.3f} {y + size} {x} {y + size} Q{x - size * 1.3f} {y + size} {x} {y - size * 1.6f} Z"), 3);
        }
    }

    static string Brush(string name, float at) => FormattableString.Invariant($"""
        <object name="{name}" position="{at} 0" active="false"><SpriteRenderer sprite="{Pictures}dot.png" color="#ffffff00"/><CircleCollider2D radius="0.55"/><DrawMask2 mask="#mask"/></object>
        """);
}
