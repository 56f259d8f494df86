namespace ryxTessolin.Art;

/// <summary>The strong man bears an elephant. But who bears the strong man?</summary>
static class Strongest
{
    const string Pictures = "casualgame/tessolin/riddles/strongest/";

    public static readonly Riddle Riddle = new(9, "strongest",
        new("谁的力气最大？", "Who is the strongest?", "¿Quién es el más fuerte?", "Quem é o mais forte?"),
        new("大力士站在谁的头上？", "What does the strong man stand on?", "¿Sobre qué está parado el forzudo?", "Em cima de que o fortão está?"),
        new("小老鼠一个顶三个！", "The mouse carries them all!", "¡El ratón carga con todos!", "O ratinho carrega todo mundo!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#mouse" OtherItems="#man; #elephant; #bear"/>
          {Stage.Backdrop("theatre")}
          {Stage.Touchable("elephant", "-0.6 1.12 0", "BoxCollider2D size=\"3.2 2.6\" offset=\"0 1.3\"", Stage.Thing("elephant"), 5, size: 0.72f)}
          {Stage.Touchable("man", "-0.6 -2.24 0", "BoxCollider2D size=\"2.8 3.1\" offset=\"0 1.6\"", Stage.Thing("strongman"), 6, size: 0.98f)}
          {Stage.Still("board", "-0.6 -2.36 0", Pictures + "board.png", 4)}
          {Stage.Touchable("mouse", "-0.6 -4.2 0", "BoxCollider2D size=\"1.8 1.6\" offset=\"0 0.8\"", Stage.Thing("mouse"), 7, size: 0.46f)}
          {Stage.Touchable("bear", "2.4 -4.3 0", "BoxCollider2D size=\"2.2 2.7\" offset=\"0 1.3\"", Stage.Thing("bear"), 8, size: 0.6f,
              more: $"""<object name="weight" position="0 2.3 0" scale="0.74 0.74 1"><SpriteRenderer sprite="{Pictures}weight.png" sortingOrder="9"/></object>""")}
        </object>
        """,
        static painter =>
        {
            painter.Save("board", 400, 50, static c => Outlined(c, 4, static c => Solid(c, Palette.Wood, "M10 10 H390 V38 H10 Z", 6)));
            painter.Save("weight", 300, 110, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Steel, "M40 48 H260 V62 H40 Z", 4);
                foreach (int x in (int[])[46, 254])
                {
                    c.DrawCircle(x, 55, 42, Fill(Palette.Plum));
                    c.DrawCircle(x - 10, 42, 12, Fill(Palette.Mauve));
                }
            }));
        });
}
