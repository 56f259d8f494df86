namespace ryxTessolin.Art;

/// <summary>A lamp with a spirit grants wishes, but this one is empty. Three stars fall, and each carries a wish.</summary>
static class ThreeWishes
{
    const string Pictures = "casualgame/tessolin/riddles/wishes/";

    public static readonly Riddle Riddle = new(5, "wishes",
        new("许三个愿望吧！", "Make three wishes!", "¡Pide tres deseos!", "Faça três pedidos!"),
        new("夜空里有什么正在落下？", "Something falls from the sky.", "Algo cae del cielo.", "Algo cai do céu."),
        new("对着流星许愿才灵！", "Falling stars make wishes come true!", "¡Las estrellas fugaces cumplen deseos!",
            "Estrelas cadentes realizam desejos!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior1 RightItem="#one; #two; #three" ErrorItem="#lamp; #moon"/>
          {Stage.Backdrop("night")}
          {Star("one", "-2 2.6 -1")}
          {Star("two", "1.9 1.2 -1")}
          {Star("three", "-1.4 -0.6 -1")}
          <object name="moon" position="2.5 3.4 0"><ClickBehavior/><TouchSound/><CircleCollider2D radius="0.7"/><SpriteRenderer sprite="{Pictures}moon.png" sortingOrder="3"/></object>
          <object name="lamp" position="-0.3 -3.6 0"><ClickBehavior/><TouchSound/><BoxCollider2D size="3.4 1.9"/>
            <object name="figure"><Animator controller="casualgame/tessolin/moves/breathing.xml"/><SpriteRenderer sprite="{Pictures}lamp.png" sortingOrder="4"/></object></object>
        </object>
        """,
        static painter =>
        {
            painter.Save("moon", 150, 150, static c =>
            {
                Glow(c, 75, 75, 74, Palette.Cream.WithAlpha(120));
                Shape(c, Palette.Cream, "M92 24 A52 52 0 1 0 126 96 A42 42 0 0 1 92 24 Z");
            });
            painter.Save("star", 230, 150, static c =>
            {
                Light(c, "M70 74 L226 6 L96 122 Z", new(70, 90), new(226, 6), Palette.Cream.WithAlpha(210), Palette.Cream.WithAlpha(0));
                Outlined(c, 4, static c => Solid(c, Palette.Cream, Five, 5));
            });
            painter.Save("granted", 230, 150, static c =>
            {
                Glow(c, 66, 92, 64, Palette.Gold.WithAlpha(220));
                Outlined(c, 4, static c => Solid(c, Palette.Gold, Five, 5));
            });
            painter.Save("lamp", 360, 220, Lamp);
        });

    const string Five = "M66 46 L79 76 L112 79 L87 101 L95 133 L66 116 L37 133 L45 101 L20 79 L53 76 Z";

    static string Star(string name, string place) => $"""
        <object name="{name}" position="{place}"><ClickBehavior/><TouchSound/><CircleCollider2D radius="0.75" offset="-0.4 -0.1"/>
            <object name="picture"><SpriteRenderer sprite="{Pictures}star.png" sortingOrder="5"/></object>
            <object name="Done" active="false"><SpriteRenderer sprite="{Pictures}granted.png" sortingOrder="6"/></object>
            <object name="text" position="-0.45 -0.95 0"><TextMesh fontSize="0.36" style="Bold" color="#fff4e0" alignment="MiddleCenter" sortingOrder="7"/></object></object>
        """;

    static void Lamp(SKCanvas c)
    {
        Outlined(c, 5, static c =>
        {
            Stroke(c, Palette.Amber, 13, "M262 92 C330 60 350 130 268 136");
            Solid(c, Palette.Amber, "M16 62 C60 66 84 84 110 86 H268 C280 150 226 176 190 178 C120 180 96 132 70 112 C50 98 26 88 16 62 Z",
                9);
            Solid(c, Palette.Amber, "M150 178 H226 L246 206 H130 Z", 6);
            Solid(c, Palette.Wood, "M128 84 C140 50 236 50 248 84 Z M178 48 A12 12 0 1 1 200 48 Z", 6);
        });
        // Nobody has rubbed it for long.
        Stroke(c, SKColors.White.WithAlpha(170), 3, "M20 62 L64 30 M20 62 L40 20 M20 62 L80 60 M34 40 Q46 44 50 38 M30 50 Q56 54 62 48");
    }
}
