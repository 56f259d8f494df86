/*
 * Builds a puzzle in which a starfish closes the hole in a boat. The rules name the boat as the
 * thing to be moved and "#away" as its goal, and the star has its place at "#boat/hole". The sea
 * can be dragged too, but it has a part that sends it home and no place to fit. The boat and the
 * water come from the painting methods of Tide, and the callback adds what is special here: foam
 * along the boat's foot, and the hole.
 */
namespace ryxTessolin.Art;

/// <summary>The boat is in the sea now, so pulling at that doesn't help. It has a hole, and somebody with five arms holds tight.</summary>
static class StarfishPatch
{
    const string Pictures = "casualgame/tessolin/riddles/patch/";

    /// <summary>
    /// "hole" is a child of the boat, so it moves with it. Its offset (0.35, 0.62) follows the
    /// picture: from the anchor at about pixel (165, 320), at 100 pixels to a unit, it leads to
    /// (200, 258), the middle of the dark patch. If the patch is drawn elsewhere, the offset must
    /// change too.
    /// </summary>
    public static readonly Riddle Riddle = new(78, "patch",
        new("小船又想出海了！", "The boat wants to go to sea again!", "¡El barco quiere volver a la mar!", "O barco quer ir para o mar de novo!"),
        new("这次缺的不是海。看看船身！", "This time it isn't the sea that's missing. Look at the boat!", "Esta vez no falta el mar. ¡Mira el barco!",
            "Desta vez não é o mar que falta. Olhe para o barco!"),
        new("五只手，抓得牢！", "Five arms hold tight!", "¡Cinco brazos sujetan bien!", "Cinco braços seguram firme!"),
        "PS_Emotion01",
        $"""
        <object>
          <DragLevelBehavior0 blank="#boat" moveTargetOfBlank="#away"/>
          {Stage.Backdrop("beach")}
          <object name="boat" position="-1.7 -1.5 0"><TouchSound/><BoxCollider2D size="3 2.4" offset="0 1.5"/><object name="hole" position="0.35 0.62 0"/>
            <object name="figure"><Animator controller="casualgame/tessolin/moves/breathing.xml"/>
              <object name="picture"><SpriteRenderer sprite="{Pictures}boat.png" sortingOrder="3"/></object></object></object>
          {Stage.Place("away", "1.3 -1.45 0")}
          <object name="sea" position="0 -1.75 0"><DragBehavior/><FliesHome/><TouchSound/><BoxCollider2D size="7.5 2.6" offset="0 1.3"/>
            <object name="figure"><Animator controller="casualgame/tessolin/moves/hovering.xml"/><SpriteRenderer sprite="{Pictures}water.png" sortingOrder="2"/></object></object>
          {Drags.Fitting("star", "2.4 -4.2 0", Pictures + "star.png", 8, "1.2 1.2", "#boat/hole", rules: """target="#boat" """)}
          {Drags.Decoy("shell", "-2.6 -4.1 0", Pictures + "shell.png", 7, "1.3 1.1")}
          {Drags.Decoy("bucket", "-0.7 -4.9 0", Pictures + "bucket.png", 7, "1.3 1.4")}
        </object>
        """,
        static painter =>
        {
            painter.Save("boat", 330, 330, static c =>
            {
                Tide.Boat(c);
                // Six waves of 53 pixels run from x = 6 to 324. Each "t" mirrors the bend before
                // it, so crests and troughs take turns. Foam and hole come after the boat, or its
                // hull would cover them.
                Stroke(c, SKColors.White, 9, "M6 312 q26 -16 53 0 t53 0 t53 0 t53 0 t53 0 t53 0");
                Outlined(c, 3.5f, static c => Shape(c, Palette.Plum, "M178 240 L206 236 L224 252 L212 280 L186 284 L170 264 Z"));
            }, "0.5 0.03");
            painter.Save("water", 1100, 380, Tide.Water, "0.5 0.1");
            painter.Save("star", 130, 130, static c =>
            {
                // The star is 114 pixels wide and the hole only 46, so its body covers the hole
                // and the arms reach past it.
                Outlined(c, 4, static c => Solid(c, new(0xf4, 0x8c, 0x50),
                    "M65 8 Q76 40 84 46 Q112 44 122 52 Q102 74 94 82 Q100 112 98 120 Q76 108 65 100 Q54 108 32 120 Q30 112 36 82 Q28 74 8 52 Q18 44 46 46 Q54 40 65 8 Z", 7));
                c.Translate(65, 64);
                Faces.Eyes(c, Mood.Glad, 0, 13, 0.55f);
                Faces.Mouth(c, Mood.Glad, 16, 0.45f);
            });
            painter.Save("shell", 140, 120, static c =>
            {
                Outlined(c, 4, static c => Solid(c, new(0xf0, 0xc8, 0xd0), "M70 112 L52 104 C8 84 0 40 22 24 C40 2 100 2 118 24 C140 40 132 84 88 104 Z", 7));
                Stroke(c, Palette.Rose, 4, "M70 106 V18 M62 104 L38 28 M78 104 L102 28 M56 98 L18 48 M84 98 L122 48");
            });
            painter.Save("bucket", 140, 150, static c => Outlined(c, 4, static c =>
            {
                // The handle comes first, so that the bucket hides its ends at y = 50. Its control
                // points lie above the picture at -4, but the curve itself rises only to 9.5.
                Stroke(c, Palette.Steel, 6, "M18 50 C20 -4 120 -4 122 50");
                Solid(c, Palette.Red, "M14 46 H126 L112 140 H28 Z", 8);
            }));
        });
}
