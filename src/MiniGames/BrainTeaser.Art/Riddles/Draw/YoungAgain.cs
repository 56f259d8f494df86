namespace ryxTessolin.Art;

/// <summary>A cap and sunglasses don't make him young. Below the beard he always was.</summary>
static class YoungAgain
{
    const string Pictures = "casualgame/tessolin/riddles/young/";

    public static readonly Riddle Riddle = new(71, "young",
        new("让他看起来年轻些！", "Make him look younger!", "¡Haz que parezca más joven!", "Faça ele parecer mais jovem!"),
        new("胡子下面是什么样子？", "What does he look like below the beard?", "¿Cómo es debajo de la barba?", "Como ele é por baixo da barba?"),
        new("刮刮胡子，年轻三十岁！", "A shave, and he's thirty years younger!", "¡Un afeitado y treinta años menos!", "Fez a barba: trinta anos a menos!"),
        "PS_Emotion04",
        $"""
        <object>
          <DrawLevelBehavior0 drawMask="#razor"/>
          {Stage.Backdrop("bedroom", "#fff0e0")}
          {Wiper.Bearer("0 0.4", Pictures + "face.png", Pictures + "beard.png")}
          {Wiper.Loose("cap", "-2.3 -3.9 -1", "2.3 1.4", Pictures + "cap.png", 7)}
          {Wiper.Loose("glasses", "0.1 -4.2 -1", "2 1.1", Pictures + "glasses.png", 8)}
          {Wiper.Eraser("razor", "2.5 -3.3 -1", "1.7 2.4", Pictures + "razor.png", 9, "isSquare=\"true\" SquareWidth=\"115\" SquareHeight=\"65\" Offset=\"0 0.9 0\"",
              "bearer/")}
        </object>
        """,
        static painter =>
        {
            painter.Save("face", 620, 660, static c => At(c, 310, 926, 2.3f,
                (People.Father with { Skin = Palette.Skin, Hair = new(0x6b, 0x42, 0x2c), Worn = null }).Draw));
            // more than a face can bear
            painter.Save("beard", 620, 660, static c =>
            {
                SKColor grey = new(0xd8, 0xd4, 0xdc);
                Outlined(c, 5, c =>
                {
                    Solid(c, grey, "M112 270 C90 380 120 470 150 500 Q160 560 210 560 Q230 620 280 600 Q310 650 340 600 Q390 620 410 560 Q460 560 470 500 "
                        + "C500 470 530 380 508 270 C480 350 430 350 400 350 C360 330 260 330 220 350 C190 350 140 350 112 270 Z", 14);
                    Solid(c, Darker(grey, 0.9f), "M310 350 C280 310 200 320 170 380 C210 420 280 410 310 376 C340 410 410 420 450 380 C420 320 340 310 310 350 Z", 9);
                });
                Stroke(c, Darker(grey, 0.78f), 6, "M170 430 Q176 480 196 510 M230 440 Q232 510 250 550 M310 450 V580 M390 440 Q388 510 370 550 M450 430 Q444 480 424 510");
            });
            painter.Save("cap", 250, 150, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Red, "M24 104 C20 20 170 6 180 104 Z", 9);
                Solid(c, Palette.Red, "M120 96 H220 Q244 100 236 124 H110 Z", 6);
            }));
            painter.Save("glasses", 230, 110, static c => Outlined(c, 4, static c =>
                Solid(c, Palette.Plum, "M12 26 H218 V40 Q210 96 166 94 Q130 92 124 46 H106 Q100 92 64 94 Q20 96 12 40 Z", 6)));
            painter.Save("razor", 190, 270, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Blue, "M78 70 H112 L108 250 Q95 264 82 250 Z", 6);
                Solid(c, Palette.Steel, "M14 18 H176 V72 H14 Z", 7);
                Stroke(c, SKColors.White, 6, "M26 32 H164");
            }));
        });
}
