/*
 * Declares the riddle of two nearly equal pictures. Scene paints both, with a flag for the right
 * one, so whatever doesn't ask for the flag is the same in the two. Five things depend on it; the
 * sixth difference is the butterfly, an object of its own that the template lays over the right
 * picture and that flies off when clicked.
 */
namespace ryxTessolin.Art;

/// <summary>Six differences are in sight. But one of them isn't painted: it is a butterfly that only rests there.</summary>
static class Differences
{
    const string Pictures = "casualgame/tessolin/riddles/differences/";

    /// <summary>
    /// The right answer has index 1, so "5", the number of painted differences. The butterfly's
    /// MoveToTarget is disabled at first, and a click calls its StartMove. Its target lies at x -5,
    /// beyond the left edge of the view at -3.75, so it leaves the screen.
    /// </summary>
    public static readonly Riddle Riddle = new(54, "differences",
        Words.Of("level$title_i18n$50"),
        new("画上去的东西，碰了也不会动。", "What is painted stays when it is touched.", "Lo pintado no se mueve al tocarlo.",
            "O que é pintado não se mexe quando se toca."),
        new("蝴蝶只是来歇歇脚！", "The butterfly was only visiting!", "¡La mariposa solo estaba de visita!", "A borboleta só estava de visita!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Answers(1, "4", "5", "6")}
          {Stage.Backdrop("room", "#f0e4f8")}
          {Stage.Still("left", "-1.82 1 0", Pictures + "left.png", 2)}
          {Stage.Still("right", "1.82 1 0", Pictures + "right.png", 2)}
          <object name="butterfly" position="1.62 -0.3 -1"><TouchSound/><BoxCollider2D size="1.2 1.2"/><MoveToTarget enabled="false" Target="#away" Speed="4"/>
            <PointerEvents><entry kind="Click" calls="#butterfly MoveToTarget.StartMove"/></PointerEvents>
            {Stage.Figure(Pictures + "butterfly.png", 5, moves: "flapping")}</object>
          <object name="away" position="-5 5 -1"/>
        </object>
        """,
        static painter =>
        {
            // Both calls need the same size and differ in the flag alone, or there would be more
            // to find than the answer allows.
            painter.Save("left", 360, 640, static c => Scene(c, false));
            painter.Save("right", 360, 640, static c => Scene(c, true));
            painter.Save("butterfly", 110, 100, static c => Outlined(c, 3, static c =>
            {
                Solid(c, Palette.Apricot, "M55 52 C40 0 0 6 8 44 C12 64 40 62 55 56 C34 62 22 96 44 92 C54 88 56 70 55 56 C56 70 58 88 66 92 C88 96 76 62 55 56 C70 62 98 64 102 44 C110 6 70 0 55 52 Z", 5);
                Stroke(c, Palette.Ink, 7, "M55 34 V76");
                Stroke(c, Palette.Ink, 3, "M55 34 L44 16 M55 34 L66 16");
            }));
        });

    /// <summary>A house on a hill, in a frame.</summary>
    static void Scene(SKCanvas c, bool other)
    {
        Outlined(c, 4, static c => Solid(c, Palette.Wood, "M8 8 H352 V632 H8 Z", 9));
        // Used twice, to hold the scene inside the frame and for the line around it. The hill runs
        // from 0 to 360 and down to 640, so without the limit it would cover the frame.
        const string inside = "M30 30 H330 V610 H30 Z";
        Within(c, inside, () =>
        {
            Down(c, new(0, 0, 360, 640), 30, 420, new(0x9f, 0xd8, 0xf2), new(0xf2, 0xf6, 0xe8));
            Cloud(c, SKColors.White, 240, 110, 1.1f);
            Outlined(c, 3, static c => c.DrawCircle(88, 104, 34, Fill(Palette.Gold)));
            if (other) // the sun has sunglasses
            {
                // Has to come after the sun, which would cover the glasses otherwise.
                Solid(c, Palette.Ink, "M58 94 H84 V112 H62 Z M92 94 H118 L114 112 H92 Z", 2);
                Stroke(c, Palette.Ink, 5, "M54 94 H122");
            }
            Shape(c, new(0x7c, 0xba, 0x58), "M0 400 C120 340 250 360 360 400 V640 H0 Z");
            Outlined(c, 3, c =>
            {
                // The chimney comes before the roof, whose slope hides its foot: at x 238 the roof
                // begins at about 249, and the chimney ends at 250.
                if (!other) Solid(c, Palette.Stone, "M214 196 H238 V250 H214 Z", 3); // a chimney
                Solid(c, Palette.Cream, "M116 280 H252 V400 H116 Z", 6);
                Solid(c, Palette.Red, "M96 286 L184 190 L272 286 Z", 7);
                Solid(c, other ? Palette.Green : Palette.Blue, "M196 330 H232 V400 H196 Z", 4); // the door's colour
                Solid(c, Palette.Day, "M136 318 H174 V356 H136 Z", 3);
                Solid(c, Palette.Wood, "M52 380 H66 V440 H52 Z", 3);
                Solid(c, new(0x4d, 0x97, 0x55), "M59 270 C96 270 106 330 92 384 H26 C12 330 22 270 59 270 Z", 7);
                // The right picture leaves out the apple at 74 334. It is picked by its y, so no
                // other apple may have 334.
                foreach ((int x, int y) in ((int, int)[])[(48, 310), (74, 334), (46, 360)])
                    if (!other || y != 334) c.DrawCircle(x, y, 9, Fill(Palette.Red)); // an apple
                // The stalk starts at 520 and the cap, drawn next, reaches down to 526, which
                // covers the joint.
                Solid(c, SKColors.White, "M246 520 H272 V566 H246 Z", 3);
                // The cap's colour is the last of the five painted differences, after sunglasses,
                // chimney, door and apple. One more or one less changes the right answer.
                Solid(c, other ? Palette.Blue : Palette.Red, "M212 526 C214 476 304 476 306 526 Z", 5);
                Solid(c, Palette.Day, "M60 530 C70 496 160 500 176 524 C180 556 70 566 60 530 Z", 5);
            });
        });
        // Drawn last and outside the limit, so the line keeps its full width and covers the
        // scene's edge.
        Stroke(c, Palette.Ink, 4, inside);
    }
}
