namespace ryxTessolin.Art;

/// <summary>Somebody has to draw a white horse, and reaches for the pen. But there is a zebra already, and a rubber.</summary>
static class WhiteHorse
{
    const string Pictures = "casualgame/tessolin/riddles/horse/";

    public static readonly Riddle Riddle = new(35, "horse",
        new("画一匹白马！", "Draw a white horse!", "¡Dibuja un caballo blanco!", "Desenhe um cavalo branco!"),
        new("斑马比白马多了什么？", "What does a zebra have that a white horse doesn't?", "¿Qué tiene una cebra que no tiene un caballo blanco?",
            "O que a zebra tem que o cavalo branco não tem?"),
        new("画画有时只用橡皮！", "Sometimes a rubber draws best!", "¡A veces dibuja mejor la goma!", "Às vezes a borracha desenha melhor!"),
        "PS_Emotion01",
        $"""
        <object>
          <DrawLevelBehavior0 drawMask="#rubber"/>
          {Stage.Backdrop("paper")}
          {Wiper.Bearer("0 0.8", Pictures + "horse.png", Pictures + "stripes.png")}
          {Wiper.Loose("pen", "-1.8 -4 -1", "2.8 1.2", Pictures + "pen.png", 7)}
          {Wiper.Eraser("rubber", "1 -3.7 -1", "2 1.5", Pictures + "rubber.png", 8, "width=\"100\"", "bearer/")}
        </object>
        """,
        static painter =>
        {
            painter.Save("horse", 600, 600, static c =>
            {
                Outlined(c, 6, static c =>
                {
                    Solid(c, new(0x4a, 0x42, 0x50), "M84 250 C20 260 30 350 24 400 C60 390 84 330 100 290 Z", 6);
                    foreach (string leg in (string[])["M128 380 H180 L176 560 H136 Z", "M200 380 H244 L240 560 H204 Z", "M330 390 H374 L370 560 H334 Z", "M392 380 H440 L434 560 H396 Z"])
                        Solid(c, SKColors.White, leg, 7);
                    Solid(c, new(0x4a, 0x42, 0x50), "M360 230 C360 120 420 60 470 70 L470 110 C430 140 420 200 410 250 Z", 6);
                    Solid(c, SKColors.White, "M436 100 Q440 62 458 58 Q476 70 478 92 Z", 4);
                    Solid(c, SKColors.White, Body, 12);
                });
                Eye(c, 476, 132, 20, 26);
                c.DrawOval(556, 176, 6, 9, Fill(Palette.Ink));
                Stroke(c, Palette.Ink, 5, "M530 212 Q546 218 560 206");
                Stroke(c, Palette.Ink, 7, "M136 540 H176 M204 540 H240 M334 540 H370 M396 540 H434");
            });
            painter.Save("stripes", 600, 600, static c => Within(c, Body, () =>
                Stroke(c, Palette.Ink, 24, "M130 210 Q150 300 120 400 M190 200 Q214 300 190 420 M250 200 Q270 310 256 420 M312 200 Q326 300 318 420 "
                    + "M376 170 Q390 300 384 420 M380 220 L470 250 M390 160 L470 190")));
            painter.Save("pen", 300, 130, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Gold, "M70 34 H250 V94 H70 Z", 8);
                Solid(c, Palette.Bone, "M70 34 L14 64 L70 94 Z", 4);
                Solid(c, Palette.Ink, "M32 54 L14 64 L32 74 Z", 0);
                Solid(c, Palette.Rose, "M250 34 H276 Q286 64 276 94 H250 Z", 5);
            }));
            painter.Save("rubber", 220, 160, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Cream, "M20 50 Q20 24 50 24 H110 V136 H50 Q20 136 20 110 Z", 9);
                Solid(c, Palette.Blue, "M100 24 H180 Q202 24 202 50 V110 Q202 136 180 136 H100 Z", 9);
            }));
        });

    const string Body = "M90 300 C90 220 200 220 290 232 C360 236 380 180 420 110 C450 80 500 90 520 130 C560 150 590 170 580 200 C570 226 530 230 500 216 "
        + "C470 220 460 260 458 320 C456 400 400 420 290 418 C170 424 90 410 90 300 Z";
}
