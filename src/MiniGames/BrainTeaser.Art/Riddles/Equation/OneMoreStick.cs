/*
 * Builds the riddle 3 + 5 + 7 = 352, which a single stick puts right. The Riddle field joins the
 * texts, the scene markup and a callback that paints the five pictures. In the scene the stick has
 * two goals, #sign and #unequal, while Sign adds the three wrong signs as decoys. The local Save
 * draws every picture on a canvas of the same size with the same pen, which lets the stick join
 * the plus to form a digit.
 */
namespace ryxTessolin.Art;

/// <summary>
/// No other sign makes the sum right. But a plus and one stick are a four, and across the equals sign the stick isn't wrong, either.
/// </summary>
static class OneMoreStick
{
    const string Pictures = "casualgame/tessolin/riddles/stick/";

    /// <summary>
    /// On the first plus the stick gives 345 + 7 = 352; across the equals sign it gives 3 + 5 + 7 ≠
    /// 352, which is true as well, 15 being the sum. The second plus is a plain picture and no
    /// goal.
    /// </summary>
    public static readonly Riddle Riddle = new(87, "stick",
        new("让等式成立！", "Make the sum right!", "¡Corrige la suma!", "Corrija a conta!"),
        new("加号再添一笔，会变成什么？", "What does a plus become with one more line?", "¿En qué se convierte un más con una raya más?", "O que vira o sinal de mais com um traço a mais?"),
        new("加号添一笔就是4：345 + 7 = 352！", "A plus and a line are a 4: 345 + 7 = 352!", "Un más y una raya son un 4: ¡345 + 7 = 352!",
            "Um mais e um traço são um 4: 345 + 7 = 352!"),
        "PS_Emotion01",
        $"""
        <object>
          <DragLevelBehavior1/>
          {Stage.Backdrop("classroom")}
          {Stage.Label("3", "-2.75 1.4 0", 0.78f, "#fff4e0")}
          <object name="sign" position="-1.95 1.4 0"><SpriteRenderer sprite="{Pictures}plus.png" sortingOrder="3"/></object>
          {Stage.Label("5", "-1.15 1.4 0", 0.78f, "#fff4e0")}
          {Stage.Still("plus", "-0.35 1.4 0", Pictures + "plus.png", 3)}
          {Stage.Label("7", "0.35 1.4 0", 0.78f, "#fff4e0")}{Stage.Label("=", "1.08 1.4 0", 1.2f, "#fff4e0")}{Stage.Label("352", "2.25 1.4 0", 0.78f, "#fff4e0")}
          <object name="ring" position="-1.95 1.4 0"><Animator controller="casualgame/tessolin/moves/breathing.xml"/><SpriteRenderer sprite="casualgame/tessolin/art/slot.png" color="#ffc84a" sortingOrder="2"/></object>
          {Stage.Place("unequal", "1.3 1.16 0")}
          {Drags.Fitting("stick", "-0.9 -3.8 0", Pictures + "stick.png", 6, "1.3 1.3", "#sign; #unequal")}
          {Sign("minus", "-2.6 -3.8 0")}{Sign("times", "0.8 -3.8 0")}{Sign("divided", "2.5 -3.8 0")}
        </object>
        """,
        static painter =>
        {
            Save("plus", "M65 22 V108 M22 70 H108");
            // The line runs from the top of the plus, near 65 22, to its left end, near 22 70, and
            // so closes a 4 when both pictures share a middle. It therefore lies off its own
            // middle, by about 21 pixels to the left and 19 up, and #unequal stands to the right
            // of and below the equals sign to make up for that.
            Save("stick", "M62 24 L26 68");
            Save("minus", "M22 65 H108");
            Save("times", "M32 32 L98 98 M98 32 L32 98");
            Save("divided", "M22 65 H108 M65 26 v1 M65 104 v1");

            void Save(string name, string sticks) =>
                painter.Save(name, 130, 130, c => Outlined(c, 3.6f, c => Limb(c, Palette.Wood, 14, sticks)));
        });

    static string Sign(string name, string place) => Drags.Decoy(name, place, $"{Pictures}{name}.png", 6, "1.3 1.3");
}
