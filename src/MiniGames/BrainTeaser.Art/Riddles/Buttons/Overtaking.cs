namespace ryxTessolin.Art;

/// <summary>Who overtakes the second isn't the first: he takes the second's place.</summary>
static class Overtaking
{
    const string Pictures = "casualgame/tessolin/riddles/race/";

    public static readonly Riddle Riddle = new(67, "race",
        new("你超过了第二名，现在你是第几名？", "You overtake the second one. What place are you in?",
            "Adelantas al segundo. ¿En qué puesto vas?", "Você ultrapassa o segundo. Em que lugar você está?"),
        new("第一名还在前面跑呢。", "Somebody still runs ahead of you.", "Alguien sigue delante de ti.", "Alguém ainda corre na sua frente."),
        new("你抢了第二名的位置！", "You took the second's place!", "¡Le quitaste el segundo puesto!", "Você tomou o segundo lugar!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Answers(1, "1", "2", "3")}
          {Stage.Backdrop("desert")}
          {Stage.Still("track", "0 -0.6 0", Pictures + "track.png", 2)}
          {Runner("rabbit", "1.75 1.1 0", "1", 0.44f, 3)}
          <object name="Before">
            {Runner("dog", "0 -0.7 0", "2", 0.6f, 4)}
            {Runner("boy", "-1.6 -3.2 0", "", 0.84f, 6)}
            {Stage.Still("arrow", "0.9 -2 0", Pictures + "arrow.png", 3)}
          </object>
          <object name="Done" active="false">
            {Runner("boy", "0 -0.7 0", "2", 0.66f, 4)}
            {Runner("dog", "-1.6 -3.2 0", "3", 0.8f, 6)}
          </object>
        </object>
        """,
        static painter =>
        {
            painter.Save("track", 750, 720, static c =>
            {
                Light(c, "M0 720 C60 480 420 330 500 60 H640 C640 330 700 560 750 720 Z",
                    new(0, 60), new(0, 720), new(0xd8, 0x8a, 0x64), new(0xc0, 0x68, 0x4c));
                Stroke(c, SKColors.White.WithAlpha(190), 6, "M130 720 C190 480 460 340 535 60 M350 720 C400 500 540 340 572 60 M570 720 C580 520 606 340 608 60");
            });
            painter.Save("arrow", 260, 240, static c => Outlined(c, 4, static c =>
                Solid(c, Palette.Cream, "M10 226 C120 220 170 170 176 100 H136 L200 16 L250 108 H212 C206 190 130 240 10 234 Z", 6)));
            painter.Save("flag", 110, 100, static c => Outlined(c, 4, static c => Solid(c, Palette.Cream, "M10 10 H100 V72 H68 L55 90 L42 72 H10 Z", 5)));
        });

    static string Runner(string who, string place, string number, float size, int order) => FormattableString.Invariant($"""
        <object name="{who}" position="{place}">{Stage.Figure(Stage.Thing(who), order, size, "running")}{(number.Length == 0 ? "" : $"""
          <object name="flag" position="0 {size * (who == "rabbit" ? 5.1f : 4.2f)} 0"><SpriteRenderer sprite="{Pictures}flag.png" sortingOrder="7"/>
            {Stage.Label(number, "0 0.08 0", 0.54f, order: 8)}</object>
          """)}</object>
        """);
}
