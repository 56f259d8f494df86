namespace ryxTessolin.Art;

/// <summary>Six ducks are easily counted. But one of them flies, and one stands on the shore.</summary>
static class SwimmingDucks
{
    const string Pictures = "casualgame/tessolin/riddles/ducks/";

    public static readonly Riddle Riddle = new(2, "ducks",
        new("有几只鸭子在游泳？", "How many ducks are swimming?", "¿Cuántos patos están nadando?", "Quantos patos estão nadando?"),
        new("游泳的鸭子，肚子是湿的。", "Who swims has a wet belly.", "Quien nada tiene la panza mojada.", "Quem nada tem a barriga molhada."),
        new("会飞的和站着的都不算！", "One flies, and one only watches!", "¡Uno vuela y otro solo mira!", "Um voa e outro só olha!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Answers(0, "4", "5", "6")}
          {Stage.Backdrop(Pictures + "pond.png")}
          {Stage.Living("flying", "1.9 2.5 0", Pictures + "flyer.png", 6, size: 0.62f, moves: "hovering")}
          {Stage.Living("standing", "-2.6 1.05 0", Pictures + "stander.png", 5, size: 0.8f)}
          {Stage.Living("one", "0.7 0.5 0", Pictures + "swimmer.png", 5, size: -0.66f, moves: "hovering")}
          {Stage.Living("two", "2.35 -0.5 0", Pictures + "swimmer.png", 6, size: 0.8f, moves: "hovering")}
          {Stage.Living("three", "-1.5 -1 0", Pictures + "swimmer.png", 7, size: 0.95f, moves: "hovering")}
          {Stage.Living("four", "1.1 -2.3 0", Pictures + "swimmer.png", 8, size: -1.15f, moves: "hovering")}
        </object>
        """,
        static painter =>
        {
            painter.Save("pond", 750, 1700, Pond);
            painter.Save("swimmer", 220, 190, static c =>
            {
                c.Save();
                c.ClipRect(new(0, 0, 220, 148)); // the rest is under water
                Swimmer(c, 0);
                c.Restore();
                Stroke(c, SKColors.White.WithAlpha(210), 6, "M24 152 q16 -9 32 0 t32 0 t32 0 t32 0 t32 0");
            });
            painter.Save("stander", 220, 240, static c =>
            {
                Outlined(c, 4, static c => Stroke(c, Palette.Amber, 9, "M92 170 V216 H72 M132 170 V216 H112"));
                Swimmer(c, 0);
            });
            painter.Save("flyer", 220, 240, static c =>
            {
                Swimmer(c, 40);
                Outlined(c, 4, static c => Solid(c, Palette.Cream, "M92 138 C70 80 90 30 150 8 C156 60 160 110 142 146 Z", 7));
            });
        });

    static void Pond(SKCanvas c)
    {
        SKColor water = new(0x5c, 0xb8, 0xe0);
        Down(c, new(0, 0, 750, 700), 100, 660, new(0x9f, 0xd8, 0xf2), new(0xe6, 0xf5, 0xf2));
        Cloud(c, SKColors.White.WithAlpha(200), 160, 520, 1);
        Shape(c, new(0xb5, 0xdc, 0xc6), "M0 660 C160 590 330 630 420 660 C560 610 660 620 750 650 V900 H0 Z");
        Shape(c, new(0x7c, 0xba, 0x58), "M0 720 C240 680 520 700 750 720 V1700 H0 Z");
        Shape(c, new(0xea, 0xd3, 0xa0), "M-20 830 C160 800 230 760 420 752 C640 744 760 780 790 900 C810 1150 640 1230 380 1222 C120 1214 -60 1150 -20 830 Z");
        Light(c, "M0 880 C150 850 260 786 420 778 C620 770 740 800 762 910 C780 1130 620 1202 380 1194 C160 1186 20 1140 0 1060 Z",
            new(0, 780), new(0, 1200), Lighter(water, 0.4f), Darker(water, 0.86f));
        Random random = new(8);
        for (int i = 0; i < 22; i++)
        {
            float x = 110 + random.NextSingle() * 540, y = 850 + random.NextSingle() * 300;
            Stroke(c, SKColors.White.WithAlpha(110), 4, FormattableString.Invariant($"M{x} {y} q12 -7 24 0 t24 0"));
        }
        foreach ((float x, float y) in ((float, float)[])[(60, 1180), (690, 1170), (716, 820), (30, 1230)])
            Stroke(c, new(0x3c, 0x84, 0x46), 8, FormattableString.Invariant($"M{x} {y} q-8 -60 -20 -96 M{x + 10} {y} q0 -70 4 -120 M{x + 20} {y} q8 -50 24 -84"));
        for (int i = 0; i < 60; i++)
        {
            float x = random.NextSingle() * 750, y = 1250 + random.NextSingle() * 430;
            Stroke(c, new SKColor(0x35, 0x74, 0x3a).WithAlpha(90), 4, FormattableString.Invariant($"M{x} {y} l-5 -13 M{x} {y} l1 -17 M{x} {y} l7 -12"));
        }
    }

    /// <summary>220 wide, looking to the left.</summary>
    static void Swimmer(SKCanvas c, float down)
    {
        SKColor feathers = new(0xff, 0xe0, 0x7a);
        c.Save();
        c.Translate(0, down);
        Outlined(c, 4, c =>
        {
            Solid(c, Palette.Amber, "M34 62 C12 58 6 70 8 76 C20 86 38 84 46 78 Z", 4);
            Solid(c, feathers, "M52 110 C60 92 60 92 44 84 C24 66 36 26 70 26 C104 26 114 62 100 88 C130 96 160 96 204 78 C212 120 190 172 124 174 C70 176 40 150 52 110 Z", 8);
            Solid(c, Darker(feathers, 0.92f), "M98 116 C128 106 160 112 182 108 C174 146 120 156 98 116 Z", 5);
        });
        c.DrawCircle(62, 54, 6.5f, Fill(Palette.Ink));
        c.DrawCircle(60, 51, 2.4f, Fill(SKColors.White));
        c.Restore();
    }
}
