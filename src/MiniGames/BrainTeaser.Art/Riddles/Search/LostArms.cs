/*
 * Declares a riddle in which three loose arms are found with a lens and belong at three empty
 * places around an octopus. The array lost ties the parts together: it decides which of the eight
 * places get no arm, and which place each loose arm has as its target. The scene markup is built
 * when the class is initialized, whereas the painting code runs from the callback and shares skin
 * and Head.
 */
namespace ryxTessolin.Art;

/// <summary>An octopus has only five arms left. What curls between the stones is weed; the others are seen through the lens.</summary>
static class LostArms
{
    const string Pictures = "casualgame/tessolin/riddles/octopus/";

    /// <summary>
    /// Must stay above Riddle: static fields are initialized in the order of the text, and Riddle's
    /// markup already reads this array. Further down it would still be null at that moment.
    /// </summary>
    static readonly int[] lost = [1, 4, 6];

    /// <summary>
    /// Spreads the eight places evenly around the middle: 0 gives -2.17, 7 gives 4.34 - 2.17 =
    /// 2.17.
    /// </summary>
    static float ArmAt(int i) => i * 0.62f - 2.17f;

    /// <summary>
    /// The positions from ArmAt are fractions, so they are formatted invariantly; a culture with
    /// decimal commas would spoil the markup. Places 1, 4 and 6 stay as empty objects because the
    /// loose arms still need them as targets. The mask hangs under the lens and moves with it,
    /// which is why the loose arms, visible only inside a mask, show up just where the lens is.
    /// </summary>
    public static readonly Riddle Riddle = new(53, "octopus",
        new("章鱼丢了3只手，快帮它找！", "The octopus has lost 3 arms. Find them!", "El pulpo ha perdido 3 brazos. ¡Búscalos!", "O polvo perdeu 3 braços. Encontre!"),
        new("用放大镜照照石头，再松手。", "Hold the lens over the stones, and let go.", "Pon la lupa sobre las piedras y suéltala.", "Ponha a lupa sobre as pedras e solte."),
        new("八只手，一只不少！", "Eight arms, as it should be!", "¡Ocho brazos, como debe ser!", "Oito braços, como deve ser!"),
        "PS_Emotion04",
        $"""
        <object>
          <SerachLevelBehavior0 Glass="#lens/glass" Find="#lens" Arms="#arm0; #arm1; #arm2"/>
          {Stage.Backdrop("sea")}
          {string.Concat(Enumerable.Range(0, 8).Select(static i => FormattableString.Invariant(
              $"<object name=\"place{i}\" position=\"{ArmAt(i)} 0.55\">{(lost.Contains(i) ? "" : $"<SpriteRenderer sprite=\"{Pictures}arm.png\" sortingOrder=\"3\"/>")}</object>")))}
          <object name="Before">{Stage.Living("octopus", "0 0.9", Pictures + "octopus.png", 5)}</object>
          <object name="Done" active="false">{Stage.Living("octopus", "0 0.9", Pictures + "glad.png", 5)}</object>
          {Stage.Still("stones", "0 -3.6", Pictures + "stones.png", 2)}
          {Arm(0, "-2.6 -2.7")}{Arm(1, "2.5 -2.3")}{Arm(2, "0.3 -4.3")}
          <object name="lens" position="-1.9 -1 -1"><SpriteRenderer sprite="{Pictures}lens.png" sortingOrder="9"/><CircleCollider2D radius="1.1"/><TouchSound/>
            <object name="glass" position="0 0 0"><SpriteRenderer sprite="{Pictures}glass.png" sortingOrder="8"/><SpriteMask sprite="{Pictures}hole.png"/></object></object>
        </object>
        """,
        static painter =>
        {
            painter.Save("octopus", 480, 330, static c => Head(c, Mood.Sad), "0.5 0.05");
            // Same size and same pivot as the sad picture, so changing from one to the other
            // doesn't make the octopus jump.
            painter.Save("glad", 480, 330, static c => Head(c, Mood.Glad), "0.5 0.05");
            painter.Save("arm", 90, 210, static c => Outlined(c, 5, static c =>
            {
                Stroke(c, skin, 36, "M46 24 C30 80 60 110 46 150 Q36 186 62 180");
                foreach (int y in (int[])[50, 84, 118, 150]) c.DrawCircle(46, y, 7, Fill(Lighter(skin, 0.6f)));
            }));
            painter.Save("stones", 750, 330, static c =>
            {
                // The weed comes before the stones, which then hide its roots.
                foreach ((int x, int y) in ((int, int)[])[(180, 120), (420, 150), (610, 240)])
                    Stroke(c, new(0xc8, 0x74, 0x7c), 16, $"M{x} {y + 70} q-26 -34 0 -64 t-6 -60");
                Outlined(c, 5, static c =>
                {
                    (int X, int Y, int Size)[] all = [(110, 200, 96), (620, 170, 104), (400, 270, 100), (250, 250, 60), (520, 270, 54)];
                    // Size gives half the width, and three fifths of it the height above and below
                    // y. For (110, 200, 96) the stone reaches from x 14 to 206 and from y 257 up
                    // to 143, as 96 * 3 / 5 is cut to 57. Whole numbers also keep decimal
                    // separators out of the path text.
                    foreach ((int x, int y, int size) in all)
                        Solid(c, Palette.Stone, $"M{x - size} {y + size * 3 / 5} Q{x - size} {y - size / 2} {x - size / 4} {y - size * 3 / 5} Q{x + size} {y - size / 2} {x + size} {y + size * 3 / 5} Z", 10);
                });
            });
            // The pivot is the middle of the ring, not of the picture: y 125 lies 175 above the
            // lower edge, and 175 / 300 is 0.583. Thus ring, glass and mask share one centre.
            painter.Save("lens", 250, 300, static c =>
            {
                Outlined(c, 5, static c => Stroke(c, Palette.Wood, 26, "M182 202 L226 268"));
                c.DrawCircle(125, 125, 98, Line(Palette.Ink, 28));
                c.DrawCircle(125, 125, 98, Line(Palette.Gold, 18));
            }, "0.5 0.583");
            painter.Save("glass", 190, 190, static c =>
            {
                c.DrawCircle(95, 95, 92, Fill(SKColors.White.WithAlpha(40)));
                Stroke(c, SKColors.White.WithAlpha(170), 9, "M40 80 Q52 44 88 36");
            });
            // Same size and radius as the glass, so the mask uncovers exactly what lies under it.
            painter.Save("hole", 190, 190, static c => c.DrawCircle(95, 95, 92, Fill(SKColors.White)));
        });

    /// <summary>
    /// May stand below Riddle, since only painting code reads it, not the markup built during
    /// initialization.
    /// </summary>
    static readonly SKColor skin = new(0xd8, 0x6c, 0x9c);

    static void Head(SKCanvas c, Mood mood)
    {
        Outlined(c, 6, static c => Solid(c, skin, "M240 12 C400 12 440 130 400 210 C440 250 440 310 380 314 H100 C40 310 40 250 80 210 C40 130 80 12 240 12 Z", 14));
        // The body is given in picture coordinates, the face relative to an origin further down;
        // the shift must therefore come between them. Eyes at -250 land at y 200.
        c.Translate(240, 450);
        Faces.Eyes(c, mood, -250, 60, 1.8f);
        Faces.Mouth(c, mood, -184, 1.6f);
    }

    /// <summary>
    /// Here i counts the loose arms, 0 to 2, and not the places: arm 2 gets place 6 as its target.
    /// The mover starts disabled, so the arm lies still until something enables it.
    /// </summary>
    static string Arm(int i, string place) => $"""
        <object name="arm{i}" position="{place}"><SpriteRenderer sprite="{Pictures}arm.png" sortingOrder="4" maskInteraction="VisibleInside"/><MoveToTarget enabled="false" Speed="6" Target="#place{lost[i]}"/></object>
        """;
}
