/*
 * Builds a riddle that is solved by spreading the little fish until it is the big one. `Riddle`
 * joins the texts, a scene with two states and the delegate that paints the shark for each. The
 * object Before holds the threatening shark and the sign for the fingers; Done, inactive at first,
 * holds the same shark small and frightened. The fish stands outside both, so it does not depend
 * on which of them is active. `Shark` draws either version.
 */
namespace ryxTessolin.Art;

/// <summary>The little fish can't flee anywhere. But little is only what nobody draws large.</summary>
static class BigFish
{
    const string Pictures = "casualgame/tessolin/riddles/shark/";

    /// <summary>
    /// ScaleLevelBehavior1 finds the fish by its name. The least scale of 1 keeps the fish from
    /// getting smaller than at the start, and the greatest is 4, which takes its figure from 0.32
    /// to 1.28, while the coward is shown at 0.5. On layer 6 the fish stays in front of the sharks
    /// on layer 4.
    /// </summary>
    public static readonly Riddle Riddle = new(21, "shark",
        new("救救小鱼！", "Save the little fish!", "¡Salva al pececito!", "Salve o peixinho!"),
        new("用两根手指：按住Shift键，再拖动鼠标。大鱼吃小鱼！", "Use two fingers: hold Shift and drag. Big fish eat little fish!", "Usa dos dedos: mantén Shift y arrastra. ¡El pez grande se come al chico!", "Use dois dedos: segure Shift e arraste. Peixe grande come peixe pequeno!"),
        new("现在谁是小鱼？", "Now who is little?", "¿Y ahora quién es el chico?", "E agora, quem é o pequeno?"),
        "PS_Emotion01",
        $"""
        <object>
          <ScaleLevelBehavior1 Target="#fish"/>
          {Stage.Backdrop("sea")}
          <object name="Before">{Stage.Living("shark", "-1.1 1.3 0", Pictures + "shark.png", 4, "<TouchSound/><BoxCollider2D size=\"4.6 2.4\"/>", 1, "hovering")}{Fingers.Sign("-1.9 -3.6 0")}</object>
          <object name="Done" active="false">{Stage.Living("coward", "-2 2.6 0", Pictures + "coward.png", 4, "", 0.5f, "hovering")}</object>
          <object name="fish" position="1.5 -1.7 0"><TouchToScale MinScale="1 1 1" MaxScale="4 4 1" ScaleFactor="1.8" enableDrag="true"/><TouchSound/><CircleCollider2D radius="0.7"/>
            {Stage.Figure(Stage.Thing("fish"), 6, 0.32f)}</object>
        </object>
        """,
        static painter =>
        {
            painter.Save("shark", 520, 320, static c => Shark(c, false));
            painter.Save("coward", 520, 320, static c =>
            {
                // Mirrors around 260, the middle of the 520 wide picture, so x becomes 520 - x and
                // the eye at 372 moves to 148. The shark then looks left, away from the fish.
                c.Scale(-1, 1, 260, 0); // it flees
                Shark(c, true);
            });
        });

    /// <summary>
    /// Both versions share body and teeth; `afraid` changes the brow and adds a drop of sweat.
    /// Facing left or right is up to the caller.
    /// </summary>
    static void Shark(SKCanvas c, bool afraid)
    {
        SKColor skin = new(0x6c, 0x86, 0xa8);
        Outlined(c, 5, c =>
        {
            // Tail and fins go first in a darker tone, so that the body covers their roots.
            Solid(c, Darker(skin, 0.9f), "M70 150 C30 90 10 70 16 40 C60 50 90 90 110 130 Z M70 160 C30 210 20 240 30 260 C70 250 100 210 112 176 Z M220 80 C230 30 270 10 300 12 C296 40 300 70 320 90 Z M230 220 C220 270 190 300 170 306 C170 270 180 240 190 216 Z", 8);
            Solid(c, skin, "M60 154 C140 60 330 40 500 120 L370 178 L480 208 C360 280 160 260 60 154 Z", 13);
        });
        // The red of the mouth must come before the teeth, which are drawn over it.
        Shape(c, Palette.Red, "M494 122 L372 178 L474 206 C440 180 450 150 494 122 Z");
        Shape(c, SKColors.White, "M480 128 L470 152 L454 140 L444 164 L428 152 L418 172 L402 164 L386 178 Z M400 186 L414 176 L422 192 L440 180 L446 198 L462 188 L468 204 Z");
        Shape(c, Lighter(skin, 0.6f), "M120 192 C200 250 330 256 440 214 L366 186 C280 220 190 216 120 192 Z");
        Eye(c, 372, 112, 17, 19);
        // Towards the snout the brow rises from 96 to 76 in fear, but falls from 88 to 104 in
        // anger.
        Stroke(c, Palette.Ink, 7, afraid ? "M346 96 L392 76" : "M346 88 L394 104");
        if (afraid) Solid(c, new(0x8f, 0xd4, 0xff), "M330 60 q-22 40 0 44 q22 -4 0 -44 Z", 3);
        Stroke(c, Darker(skin, 0.7f), 6, "M280 120 q-16 26 0 52 M304 118 q-16 26 0 52 M256 124 q-16 24 0 46");
    }
}
