/*
 * Makes a riddle with two states, a dark kitchen and a lit one, that lie on top of each other from
 * the start. "dark" covers the scene with a picture, a collider and four pairs of eyes. A click on
 * its cord switches all of that off and the lamp on, which uncovers the guests under "lit". Guest
 * and Eyes write the repeated parts of the layout, and the painter draws the darkness, the eyes,
 * the cord, the lamp, the cream and the plate.
 */
namespace ryxTessolin.Art;

/// <summary>In the dark, all eyes are alike. Who pulls the cord first sees who has cream on his mouth.</summary>
static class DarkRoom
{
    const string Pictures = "casualgame/tessolin/riddles/cake/";

    /// <summary>
    /// The eyes must match the guests' places: each pair has its guest's x and lies 1.72 higher, as
    /// with the cat at 0.1 and its eyes at 1.82. The darkness has sorting order 10, above the
    /// plate's 8, while the eyes with 11 and the cord with 12 stay visible on it. The cord also
    /// hangs at the lamp's x of 0.1.
    /// </summary>
    public static readonly Riddle Riddle = new(40, "cake",
        new("谁偷吃了蛋糕？", "Who ate the cake?", "¿Quién se comió la tarta?", "Quem comeu o bolo?"),
        new("太黑了，先开灯吧。", "It's too dark to see.", "Está demasiado oscuro para ver.", "Está escuro demais para ver."),
        new("嘴上还有奶油呢！", "The cream gave him away!", "¡Lo delató la nata!", "O creme entregou tudo!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#lit/dog" OtherItems="#lit/pig; #lit/cat; #lit/bear"/>
          {Stage.Backdrop("kitchen")}
          <object name="lit">
            {Stage.Still("shelf", "0 0.1 0", Stage.Thing("long-shelf"), 2)}
            {Guest("cat", -1.9f, 0.1f)}
            {Guest("bear", 1.7f, 0.1f)}
            {Guest("dog", -1.9f, -4.2f, $"""<object name="cream" position="0 -0.22 0"><SpriteRenderer sprite="{Pictures}cream.png" sortingOrder="7"/></object>""")}
            {Guest("pig", 1.7f, -4.2f)}
            {Stage.Still("plate", "1.4 -4.5 0", Pictures + "plate.png", 8)}
          </object>
          <object name="dark" position="0 0 -3"><BoxCollider2D size="7.5 17"/><SpriteRenderer sprite="{Pictures}dark.png" sortingOrder="10"/>
            {Eyes("one", "-1.9 1.82 -1")}
            {Eyes("two", "1.7 1.82 -1")}
            {Eyes("three", "-1.9 -2.48 -1")}
            {Eyes("four", "1.7 -2.48 -1")}
            <object name="cord" position="0.1 2.7 -1"><TouchSound/><BoxCollider2D size="1.1 3.4"/><SpriteRenderer sprite="{Pictures}cord.png" sortingOrder="12"/>
              <PointerEvents><entry kind="Click" calls="#dark SceneObject.SetActive false; #lamp SceneObject.SetActive true"/></PointerEvents></object>
          </object>
          <object name="lamp" position="0.1 3.4 0" active="false"><SpriteRenderer sprite="{Pictures}lamp.png" sortingOrder="2"/></object>
        </object>
        """,
        static painter =>
        {
            // At 100 pixels to a unit, 750 by 1700 is just the size of the collider, 7.5 by 17.
            painter.Save("dark", 750, 1700, static c =>
                Down(c, new(0, 0, 750, 1700), 0, 1700, new(0x12, 0x10, 0x28), new(0x20, 0x18, 0x38)));
            painter.Save("eyes", 150, 60, static c =>
            {
                // The eyes are 31 pixels to either side of 75, the middle of the picture. One
                // picture serves for the four guests, so it gives nothing away.
                foreach (int x in (int[])[44, 106])
                {
                    c.DrawOval(x, 30, 18, 22, Fill(Palette.Cream));
                    c.DrawOval(x, 32, 8, 12, Fill(Palette.Ink));
                }
            });
            painter.Save("cord", 60, 340, static c =>
            {
                Stroke(c, new(0x5c, 0x54, 0x80), 5, "M30 0 V280");
                Solid(c, new(0x8c, 0x80, 0xa8), "M30 272 C52 290 50 330 30 330 C10 330 8 290 30 272 Z", 4);
            });
            painter.Save("lamp", 420, 260, static c =>
            {
                // With a radius of 128 around y 130, the glow runs from 2 to 258 and stays within
                // the height of 260.
                Glow(c, 210, 130, 128, Palette.Gold.WithAlpha(200));
                Outlined(c, 4, static c =>
                {
                    Stroke(c, Palette.Plum, 7, "M210 0 V70");
                    c.DrawCircle(210, 142, 22, Fill(SKColors.White));
                    // The shade ends at 140 and covers the upper part of the bulb, which reaches
                    // down to 164.
                    Solid(c, Palette.Red, "M180 66 H240 L282 140 H138 Z", 6);
                });
            });
            painter.Save("cream", 130, 50, static c => Outlined(c, 3, static c =>
                Solid(c, SKColors.White, "M10 30 C6 10 30 4 40 14 C50 2 80 2 90 14 C104 4 126 12 120 30 C112 44 96 36 90 40 C76 48 54 48 42 40 C30 44 16 44 10 30 Z", 4)));
            painter.Save("plate", 260, 90, static c => Outlined(c, 4, static c =>
            {
                Solid(c, SKColors.White, "M6 50 C40 30 220 30 254 50 C220 84 40 84 6 50 Z", 5);
                Solid(c, new(0xd8, 0x94, 0x58), "M90 54 L104 42 L116 54 Z M150 58 L160 48 L172 58 Z M124 64 L132 56 L142 64 Z", 2);
            }));
        });

    /// <summary>
    /// The name is used both for the object and to look up its picture. Size and scale are the same
    /// for the four guests, and only the dog passes something in more, the cream on his mouth.
    /// </summary>
    static string Guest(string name, float x, float y, string more = "") =>
        Stage.Standing(name, x, y, 2.4f, 3, Stage.Thing(name), 5, more, 0.72f);

    /// <summary>
    /// The place is counted from "dark", which itself lies at 0, 0, so x and y are the same as in
    /// the scene. As children of "dark" the eyes vanish along with it.
    /// </summary>
    static string Eyes(string name, string place) => $"""
        <object name="{name}" position="{place}"><TouchSound/><BoxCollider2D size="2.2 1.6"/>
          <object name="figure"><Animator controller="casualgame/tessolin/moves/blinking.xml"/><SpriteRenderer sprite="{Pictures}eyes.png" sortingOrder="11"/></object></object>
        """;
}
