/*
 * Describes a click riddle with a tower of figures, where the mouse at the bottom is the right
 * item and man, elephant and bear are wrong. The figures come from shared pictures, and the
 * painter adds only the board and the bear's weight.
 */
namespace ryxTessolin.Art;

/// <summary>The strong man bears an elephant. But who bears the strong man?</summary>
static class Strongest
{
    const string Pictures = "casualgame/tessolin/riddles/strongest/";

    /// <summary>
    /// Elephant, man, board and mouse share x = -0.6 and are stacked by their y values alone, so
    /// moving one means moving the rest. Extras lie one order above their bearer: the crown at 8
    /// over the mouse at 7, the weight at 9 over the bear at 8.
    /// </summary>
    public static readonly Riddle Riddle = new(9, "strongest",
        new("谁的力气最大？", "Who is the strongest?", "¿Quién es el más fuerte?", "Quem é o mais forte?"),
        new("大力士站在谁的头上？", "What does the strong man stand on?", "¿Sobre qué está parado el forzudo?", "Em cima de que o fortão está?"),
        new("小老鼠一个顶三个！", "The mouse carries them all!", "¡El ratón carga con todos!", "O ratinho carrega todo mundo!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#mouse" OtherItems="#man; #elephant; #bear"/>
          {Stage.Backdrop("theatre")}
          {Stage.Standing("elephant", -0.6f, 1.12f, 3.2f, 2.6f, Stage.Thing("elephant"), 5, size: 0.72f)}
          {Stage.Standing("man", -0.6f, -2.24f, 2.8f, 3.1f, Stage.Thing("strongman"), 6, size: 0.98f)}
          {Stage.Still("board", "-0.6 -2.36 0", Pictures + "board.png", 4)}
          {Stage.Standing("mouse", -0.6f, -4.2f, 1.8f, 1.6f, Stage.Thing("mouse"), 7, size: 0.46f,
              more: $"""<object name="Done" active="false" position="0 0.9 0" scale="0.75 0.75 1"><SpriteRenderer sprite="{Stage.Thing("crown")}" sortingOrder="8"/></object>""")}
          {Stage.Standing("bear", 2.4f, -4.3f, 2.2f, 2.7f, Stage.Thing("bear"), 8, size: 0.6f,
              more: $"""<object name="weight" position="0 0.95 0" scale="0.74 0.74 1"><SpriteRenderer sprite="{Pictures}weight.png" sortingOrder="9"/></object>""")}
        </object>
        """,
        static painter =>
        {
            painter.Save("board", 400, 50, static c => Outlined(c, 4, static c => Solid(c, Palette.Wood, "M10 10 H390 V38 H10 Z", 6)));
            painter.Save("weight", 300, 110, static c => Outlined(c, 4, static c =>
            {
                // The bar goes first, so that the discs cover its ends. With centres at 46 and 254
                // and a radius of 42 they reach from 4 to 296, just inside the 300 wide picture.
                Solid(c, Palette.Steel, "M40 48 H260 V62 H40 Z", 4);
                foreach (int x in (int[])[46, 254])
                {
                    c.DrawCircle(x, 55, 42, Fill(Palette.Plum));
                    c.DrawCircle(x - 10, 42, 12, Fill(Palette.Mauve));
                }
            }));
        });
}
