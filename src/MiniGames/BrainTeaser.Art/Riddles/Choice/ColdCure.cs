namespace ryxTessolin.Art;

/// <summary>Who is ill gets tea and a warm bed. A snowman would rather have ice cream.</summary>
static class ColdCure
{
    const string Pictures = "casualgame/tessolin/riddles/snowman/";

    public static readonly Riddle Riddle = new(70, "snowman",
        new("雪人不舒服，给它什么好？", "The snowman feels unwell. What will help?", "El muñeco de nieve está mal. ¿Qué le ayuda?", "O boneco de neve está mal. O que ajuda?"),
        new("它在发冷，还是在发热？", "Does he shiver, or does he sweat?", "¿Tiembla o suda?", "Ele treme ou transpira?"),
        new("凉快一下，它就好了！", "Nothing beats a cool treat!", "¡Nada como algo bien frío!", "Nada como algo bem gelado!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Backdrop("snow")}
          <object name="Before">{Stage.Living("ill", "-0.6 0.9 0", Pictures + "ill.png", 3)}{Stage.Living("drop", "0.35 2.1 0", Pictures + "drop.png", 4, moves: "hovering")}</object>
          <object name="Done" active="false">{Stage.Living("well", "-0.6 0.9 0", Pictures + "well.png", 3)}</object>
          {Pieces.Choice(Pictures, 2, "1.9 0.6 0", "1.6 1.9", [("tea", "-2.7 -3.4 0"), ("blanket", "-0.9 -3.5 0"), ("ice", "0.9 -3.4 0"), ("oven", "2.65 -3.3 0")])}
        </object>
        """,
        static painter =>
        {
            painter.Save("ill", 380, 520, static c => Snowman(c, true));
            painter.Save("well", 380, 520, static c => Snowman(c, true, Mood.Glad));
            painter.Save("drop", 40, 56, static c => Outlined(c, 3, static c => Solid(c, new(0x8f, 0xd4, 0xff), "M20 6 C32 26 34 34 32 40 C28 52 12 52 8 40 C6 34 8 26 20 6 Z", 3)));
            painter.Save("tea", 170, 190, static c =>
            {
                Stroke(c, SKColors.White.WithAlpha(210), 8, "M56 66 q-14 -18 0 -32 t0 -28 M92 66 q-14 -18 0 -32 t0 -28");
                Outlined(c, 4.5f, static c =>
                {
                    Stroke(c, Palette.Red, 13, "M124 104 C166 96 160 158 116 150");
                    Solid(c, Palette.Red, "M20 84 H128 C128 150 114 178 74 178 C34 178 20 150 20 84 Z", 8);
                    Oval(c, Palette.Earth, 74, 86, 96, 24);
                });
            });
            painter.Save("blanket", 180, 150, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, new(0x9c, 0x62, 0xb8), "M18 40 C60 22 130 22 164 40 V124 C120 144 60 144 18 124 Z", 8);
                Stroke(c, Palette.Cream, 8, "M20 66 Q90 42 162 66 M20 96 Q90 74 162 96");
            }));
            painter.Save("ice", 130, 200, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, new(0xec, 0xb8, 0x78), "M26 96 H104 L66 192 Z", 6);
                SKColor pink = new(0xff, 0xc8, 0xd4);
                Solid(c, pink, "M14 98 C4 60 36 52 40 56 C46 80 86 80 92 58 C124 56 126 84 116 98 C96 112 36 112 14 98 Z", 7);
                Solid(c, Palette.Cream, "M34 66 C28 10 104 10 96 66 C84 84 46 84 34 66 Z", 8);
            }));
            painter.Save("oven", 160, 210, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Palette.Stone, "M62 8 H92 V60 H62 Z", 4);
                Solid(c, new(0x5a, 0x5c, 0x70), "M18 56 H142 V184 H18 Z M28 184 H48 V204 H28 Z M112 184 H132 V204 H112 Z", 8);
                Solid(c, Palette.Ink, "M40 92 H120 V160 H40 Z", 0);
                Solid(c, Palette.Amber, "M80 98 C90 116 112 124 104 158 H56 C48 130 70 122 80 98 Z", 4);
            }));
        });

    /// <summary>380 by 520.</summary>
    public static void Snowman(SKCanvas c, bool nose, Mood mood = Mood.Sad)
    {
        Outlined(c, 5, static c =>
        {
            Stroke(c, Palette.Wood, 12, "M90 270 L20 214 M34 226 L14 236 M290 270 L360 214 M346 226 L366 236");
            Solid(c, SKColors.White, "M190 220 C290 220 330 300 326 380 C322 480 270 508 190 508 C110 508 58 480 54 380 C50 300 90 220 190 220 Z", 14);
            Solid(c, SKColors.White, "M190 70 C260 70 290 116 288 160 C286 220 244 248 190 248 C136 248 94 220 92 160 C90 116 120 70 190 70 Z", 12);
            Solid(c, Palette.Plum, "M122 88 C150 76 230 76 258 88 L276 92 C250 110 130 110 104 92 Z M138 12 H242 L250 84 H130 Z", 7);
            Solid(c, Palette.Red, "M112 222 C150 250 230 250 268 222 L276 246 C230 276 150 276 104 246 Z M232 250 L262 246 L274 326 H238 Z", 6);
        });
        foreach (int x in (int[])[154, 226]) Eye(c, x, 146, 18, 24);
        Stroke(c, Palette.Ink, 5, mood == Mood.Sad ? "M160 210 Q190 194 220 210" : "M158 200 Q190 226 222 200");
        foreach (int y in (int[])[320, 370, 420]) c.DrawCircle(190, y, 10, Fill(Palette.Ink));
        if (nose) Carrot(c, 190, 172);
    }

    /// <summary>A carrot that points to the right; its thick end lies at the place.</summary>
    public static void Carrot(SKCanvas c, float x, float y)
    {
        c.Save();
        c.Translate(x, y);
        Outlined(c, 4, static c => Solid(c, new(0xff, 0x84, 0x24), "M-12 -14 C10 -18 60 -4 92 8 C60 18 10 22 -12 16 C-20 8 -20 -6 -12 -14 Z", 5));
        c.Restore();
    }
}
