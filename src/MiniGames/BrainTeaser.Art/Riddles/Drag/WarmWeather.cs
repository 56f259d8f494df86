namespace ryxTessolin.Art;

/// <summary>Tea and a scarf warm one boy. The thermometer's column can be pulled up, and the weather has to follow.</summary>
static class WarmWeather
{
    const string Pictures = "casualgame/tessolin/riddles/warm/";

    public static readonly Riddle Riddle = new(59, "warm",
        new("好冷啊！让天气暖和起来！", "Brrr! Make the weather warmer!", "¡Brrr! ¡Que haga más calor!", "Brrr! Deixe o tempo mais quente!"),
        new("天气暖和了，什么会升高？", "What goes up when it gets warm?", "¿Qué sube cuando hace calor?", "O que sobe quando esquenta?"),
        new("春天说来就来！", "Spring came at once!", "¡Llegó la primavera de golpe!", "A primavera chegou na hora!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Backdrop("snow")}
          <object name="Before">{Stage.Living("boy", "-0.7 -4.9 0", Stage.Thing("boy-sad"), 5)}</object>
          <object name="Done" active="false">
            <object name="spring"><SpriteRenderer sprite="{Stage.Thing("backdrop-meadow")}" sortingLayer="Background" sortingOrder="2"/></object>
            {Stage.Living("boy", "-0.7 -4.9 0", Stage.Thing("boy"), 5)}</object>
          {Stage.Still("glass", "2.2 -1.3 0", Pictures + "glass.png", 4)}
          <object name="column" position="2.2 -3.15 0"><DragToStrech maxStrech="3.4"/><SpriteRenderer sprite="{Pictures}column.png" drawMode="Sliced" size="0.46 0.9" sortingOrder="6"/>
            <BoxCollider2D size="1.3 4.9" offset="0 -1.7"/><TouchSound/></object>
          {Drags.Decoy("tea", "-2.8 -3.6 0", Pictures + "tea.png", 7, "1.5 1.4")}
          {Drags.Decoy("scarf", "-2.4 0.6 0", Pictures + "scarf.png", 7, "1.8 1.5")}
        </object>
        """,
        static painter =>
        {
            painter.Save("glass", 170, 640, static c =>
            {
                Outlined(c, 5, static c => Solid(c, SKColors.White,
                    "M85 10 C112 10 122 30 122 50 V490 A64 64 0 1 1 48 490 V50 C48 30 58 10 85 10 Z", 8));
                c.DrawCircle(85, 542, 44, Fill(Palette.Red));
                c.DrawCircle(70, 526, 12, Fill(SKColors.White.WithAlpha(150)));
                c.DrawRect(62, 480, 46, 40, Fill(Palette.Red));
                for (int y = 60; y < 470; y += 34) Stroke(c, Palette.Mauve, 4, $"M122 {y} h{((y - 60) / 34 % 3 == 0 ? -26 : -14)}");
                Shape(c, Palette.Amber, "M140 62 a12 12 0 1 0 0.1 0 Z");
                Stroke(c, Palette.Day, 4, "M140 440 V468 M128 447 L152 461 M152 447 L128 461");
            });
            painter.Save("column", 46, 90, static c => Shape(c, Palette.Red, "M0 90 V23 A23 23 0 0 1 46 23 V90 Z"), ends: (24, 30));
            painter.Save("tea", 160, 150, static c =>
            {
                Stroke(c, SKColors.White.WithAlpha(200), 6, "M50 50 q-12 -14 0 -26 M76 46 q-12 -14 0 -26");
                Outlined(c, 4, static c =>
                {
                    c.DrawCircle(120, 90, 20, Line(Palette.Red, 10));
                    Solid(c, Palette.Red, "M14 62 H116 V110 C116 130 100 140 84 140 H46 C30 140 14 130 14 110 Z", 8);
                });
                Oval(c, Palette.Wood, 65, 64, 88, 12);
            });
            painter.Save("scarf", 190, 160, static c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Blue, "M14 14 Q95 72 176 14 L182 48 Q160 72 132 80 L142 148 H96 L88 86 Q40 80 8 48 Z", 9));
                Stroke(c, Palette.Cream, 8, "M50 38 L40 68 M140 38 L148 66 M94 106 H134 M97 128 H138");
            });
        });
}
