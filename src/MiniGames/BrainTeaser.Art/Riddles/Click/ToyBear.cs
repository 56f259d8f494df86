namespace ryxTessolin.Art;

/// <summary>One bear wears a bow, one a price. But whoever lives breathes, and one of them doesn't.</summary>
static class ToyBear
{
    const string Pictures = "casualgame/tessolin/riddles/toy/";

    public static readonly Riddle Riddle = new(89, "toy",
        new("哪只小熊是玩具？", "Which bear is a toy?", "¿Qué oso es de juguete?", "Qual urso é de brinquedo?"),
        new("活的都会呼吸。", "Whoever lives breathes.", "Quien vive, respira.", "Quem vive respira."),
        new("只有它一动不动！", "It never took a breath!", "¡No respiró ni una vez!", "Ele não respirou nenhuma vez!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#bear4" OtherItems="#bear0; #bear1; #bear2; #bear3; #bear5" useAni="true"/>
          {Stage.Backdrop("room", "#d8e0f0")}
          {Stage.Still("upper", "0 0.4 0", Pictures + "shelf.png", 2)}
          {Stage.Still("lower", "0 -4 0", Pictures + "shelf.png", 2)}
          {string.Concat(Enumerable.Range(0, 6).Select(Bear))}
        </object>
        """,
        static painter =>
        {
            painter.Save("shelf", 740, 60, static c => Outlined(c, 4, static c => Solid(c, Palette.Wood, "M8 8 H732 V42 H8 Z", 7)));
            painter.Save("bow", 130, 80, static c => Outlined(c, 4, static c =>
                Solid(c, Palette.Red, "M65 34 C40 4 10 6 12 40 C10 72 40 74 65 48 C90 74 120 72 118 40 C120 6 90 4 65 34 Z", 6)));
            painter.Save("price", 100, 110, static c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Cream, "M50 12 L90 40 V100 H10 V40 Z", 5));
                c.DrawCircle(50, 34, 7, Fill(Palette.Ink));
                Stroke(c, Palette.Red, 8, "M30 62 H70 M30 80 H58");
            });
        });

    static string Bear(int i)
    {
        string worn = i switch
        {
            1 => $"""<object name="worn" position="0 1.05 0"><SpriteRenderer sprite="{Pictures}bow.png" sortingOrder="6"/></object>""",
            3 => $"""<object name="worn" position="0.7 0.8 0" rotation="0 0 -12"><SpriteRenderer sprite="{Pictures}price.png" sortingOrder="6"/></object>""",
            _ => "",
        };
        return Stage.Touchable($"bear{i}", FormattableString.Invariant($"{i % 3 * 2.4 - 2.4} {(i < 3 ? 0.6 : -3.8)} 0"), "BoxCollider2D size=\"2.2 2.6\" offset=\"0 1.3\"",
            Stage.Thing("bear"), 5, worn, 0.66f, i == 4 ? "resting" : "sighing");
    }
}
