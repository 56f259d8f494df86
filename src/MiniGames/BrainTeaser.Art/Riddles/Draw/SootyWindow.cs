namespace ryxTessolin.Art;

/// <summary>It is dark in here, and the lamp has no bulb. But it is day, and only the window is black with soot.</summary>
static class SootyWindow
{
    const string Pictures = "casualgame/tessolin/riddles/soot/";

    public static readonly Riddle Riddle = new(8, "soot",
        new("好暗啊！让屋里亮起来！", "It's so dark! Let there be light!", "¡Qué oscuro! ¡Que entre la luz!", "Que escuro! Faça-se a luz!"),
        new("灯没有灯泡，可外面是白天。", "The lamp has no bulb. But it's day outside.", "La lámpara no tiene bombilla. Pero fuera es de día.",
            "A lâmpada não acende. Mas lá fora é dia."),
        new("原来只是窗户太脏了！", "It was only a dirty window!", "¡Solo era una ventana sucia!", "Era só uma janela suja!"),
        "PS_Emotion04",
        $"""
        <object>
          <DrawLevelBehavior0 drawMask="#cloth"/>
          {Stage.Backdrop("room", "#8c86a6")}
          {Stage.Still("window", "0 1.2", Pictures + "window.png", 2)}
          {Wiper.Dirt("0 1.2", Pictures + "soot.png", 3)}
          {Stage.Still("frame", "0 1.2", Pictures + "frame.png", 4)}
          <object name="lamp" position="-2.4 -3.2 0"><SpriteRenderer sprite="{Pictures}lamp.png" sortingOrder="5"/><BoxCollider2D size="1.7 3.4"/><TouchSound/></object>
          {Stage.Living("cat", "2.5 -4.6", Stage.Thing("cat-asleep"), 5, size: 0.5f)}
          {Wiper.Eraser("cloth", "0.1 -3.6 -1", "2.2 1.7", Stage.Thing("cloth"), 8, "width=\"125\"", more: Stage.EndsHand)}
          {Stage.Hand("0.3 -3.8 -2", "lamp")}
        </object>
        """,
        static painter =>
        {
            painter.Save("window", 440, 440, static c =>
            {
                Down(c, new(0, 0, 440, 300), 0, 300, new(0x7c, 0xc8, 0xf4), new(0xe6, 0xf6, 0xf4));
                Glow(c, 330, 90, 130, SKColors.White);
                c.DrawCircle(330, 90, 44, Fill(Palette.Gold));
                Cloud(c, SKColors.White, 120, 110, 1.4f);
                Shape(c, new(0x9c, 0xcf, 0x86), "M0 290 C100 230 200 250 260 280 C340 240 400 250 440 270 V440 H0 Z");
                Shape(c, new(0x7c, 0xba, 0x58), "M0 350 C140 310 300 330 440 340 V440 H0 Z");
                foreach (int x in (int[])[60, 150, 260, 370])
                {
                    Stroke(c, new(0x46, 0x88, 0x42), 6, $"M{x} 440 V390");
                    c.DrawCircle(x, 384, 18, Fill(x % 4 == 0 ? Palette.Red : Palette.Apricot));
                    c.DrawCircle(x, 384, 7, Fill(Palette.Cream));
                }
            }, fills: true);
            painter.Save("soot", 440, 440, static c =>
            {
                c.DrawRect(0, 0, 440, 440, Fill(new(0x3a, 0x34, 0x44)));
                Random random = new(3);
                for (int i = 0; i < 60; i++)
                    c.DrawOval(random.Next(440), random.Next(440), 20 + random.Next(50), 12 + random.Next(24),
                        Fill(new SKColor(0x5a, 0x50, 0x62).WithAlpha(70)));
            }, fills: true);
            painter.Save("frame", 520, 540, static c =>
            {
                Outlined(c, 5, static c =>
                {
                    foreach (string bar in (string[])["M12 12 H508 V44 H12 Z", "M12 476 H508 V512 H12 Z", "M12 12 H44 V500 H12 Z", "M476 12 H508 V500 H476 Z"])
                        Solid(c, Palette.Bone, bar, 6);
                });
                Stroke(c, Palette.Bone, 13, "M260 44 V476 M44 260 H476");
            });
            painter.Save("lamp", 180, 350, static c => Outlined(c, 5, static c =>
            {
                Stroke(c, Palette.Wood, 13, "M90 140 V326");
                Solid(c, Palette.Wood, "M40 340 Q42 312 90 312 Q138 312 140 340 Z", 5);
                Solid(c, Palette.Rose, "M56 20 H124 L166 140 H14 Z", 9);
            }));
        });
}
