/*
 * Describes a click riddle with six bears on two shelves, of which bear4 is the right one. Bear
 * builds each of them from its index, which settles place, ornament and movement. The painter
 * draws the two ornaments, and also the key and seam that wait in the inactive object Done.
 */
namespace ryxTessolin.Art;

/// <summary>One bear wears a bow, one a price. But whoever lives breathes, and one of them doesn't.</summary>
static class ToyBear
{
    const string Pictures = "casualgame/tessolin/riddles/toy/";

    /// <summary>
    /// The right bear is fixed in three places that must agree: MainItem here, the index 4 in Bear,
    /// and the positions of key and seam, which lie around that bear at 0 -3.8. Their order 7 puts
    /// them above bear and ornament.
    /// </summary>
    public static readonly Riddle Riddle = new(89, "toy",
        new("哪只小熊是玩具？", "Which bear is a toy?", "¿Qué oso es de juguete?", "Qual urso é de brinquedo?"),
        new("活的都会呼吸。", "Whoever lives breathes.", "Quien vive, respira.", "Quem vive respira."),
        new("只有它一动不动！", "It never took a breath!", "¡No respiró ni una vez!", "Ele não respirou nenhuma vez!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#bear4" OtherItems="#bear0; #bear1; #bear2; #bear3; #bear5" useAni="true"/>
          {Stage.Backdrop("room", "#d8e0f0")}
          {Stage.Still("upper", "0 0.6 0", Stage.Thing("long-shelf"), 2)}
          {Stage.Still("lower", "0 -3.8 0", Stage.Thing("long-shelf"), 2)}
          {string.Concat(Enumerable.Range(0, 6).Select(Bear))}
          <object name="Done" active="false">{Stage.Still("key", "0.95 -2.9 0", Pictures + "key.png", 7)}{Stage.Still("seam", "0 -3.3 0", Pictures + "seam.png", 7)}</object>
        </object>
        """,
        static painter =>
        {
            // what shows afterwards that it is one
            painter.Save("key", 150, 130, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Gold, "M4 58 H60 V74 H4 Z", 4);
                c.DrawOval(100, 36, 34, 22, Line(Palette.Gold, 15));
                c.DrawOval(100, 96, 34, 22, Line(Palette.Gold, 15));
            }));
            // One long seam with four slanting stitches, spaced 24 apart.
            painter.Save("seam", 90, 110, static c =>
                Stroke(c, Palette.Ink, 6, "M45 6 V104 M28 20 L62 26 M28 44 L62 50 M28 68 L62 74 M28 92 L62 98"));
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
        // Bow and price only mislead: they go to bears 1 and 3, and the rest get an empty string,
        // which adds nothing to the scene.
        string worn = i switch
        {
            1 => $"""<object name="worn" position="0 -0.25 0"><SpriteRenderer sprite="{Pictures}bow.png" sortingOrder="6"/></object>""",
            3 => $"""<object name="worn" position="0.7 -0.5 0" rotation="0 0 -12"><SpriteRenderer sprite="{Pictures}price.png" sortingOrder="6"/></object>""",
            _ => "",
        };
        // Three bears to a row: the remainder gives x and the half gives y. Index 4 has remainder
        // 1, so x = 2.4 - 2.4 = 0 in the lower row. The heights 0.6 and -3.8 are those of the
        // shelves and must change with them.
        return Stage.Standing($"bear{i}", i % 3 * 2.4f - 2.4f, i < 3 ? 0.6f : -3.8f, 2.2f, 2.6f, Stage.Thing("bear"), 5, worn, 0.66f,
            i == 4 ? "resting" : "sighing");
    }
}
