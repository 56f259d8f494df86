/*
 * Builds a riddle with two portraits side by side, the right one holding five mistakes to touch.
 * Portrait paints both, and its flag decides at five points which variant is drawn. The mistakes
 * table says where these points are, and the Riddle field shifts it once to each portrait to give
 * Spots.Of its two lists. Nothing ties the table to the drawing but its numbers, so moving a
 * detail in Portrait means moving its entry too.
 */
namespace ryxTessolin.Art;

/// <summary>A forger has copied the king, in a hurry.</summary>
static class ForgedKing
{
    const string Pictures = "casualgame/tessolin/riddles/forger/";
    /// <summary>
    /// The pictures are 3.64 wide, so centres at 1.87 to either side leave a narrow gap of 0.1
    /// between them.
    /// </summary>
    const float Original = -1.87f, Copy = 1.87f, Middle = 0.9f;

    /// <summary>
    /// Offsets from a portrait's middle, with y upwards and 100 pixels to a unit: the crown's
    /// jewel, the ring at the eye, the moon, the curtain's tie and the row of lozenges. The moon is
    /// near 287 70 in a picture of 364 by 600, which gives 1.05 and 2.3. The table has to stand
    /// above Riddle, as static fields are set in the order of the text and Riddle reads it. The
    /// question names the count of 5.
    /// </summary>
    static readonly (float X, float Y)[] mistakes = [(0, 1.05f), (-0.4f, 0.15f), (1.05f, 2.3f), (-1.3f, -1.65f), (0.05f, -1.48f)];

    public static readonly Riddle Riddle = new(73, "forger",
        new("右边是假画。点出它的5处错误！", "The right one is forged. Touch its 5 mistakes!", "El de la derecha es falso. ¡Toca sus 5 errores!",
            "O da direita é falso. Toque nos 5 erros!"),
        new("other", "other", "other", "other"),
        new("国王可没那么好骗！", "You can't fool a king!", "¡A un rey no se le engaña!", "Um rei não se deixa enganar!"),
        "PS_Emotion01",
        $"""
        <object>
          <FindLevelBehavior0 Item="#first" Target="#second"/>
          {Stage.Backdrop("theatre")}
          {Stage.Still("original", FormattableString.Invariant($"{Original} {Middle}"), Pictures + "king.png", 2)}
          {Stage.Still("copy", FormattableString.Invariant($"{Copy} {Middle}"), Pictures + "copy.png", 2)}
          {Spots.Of([.. mistakes.Select(static at => (Original + at.X, Middle + at.Y))], [.. mistakes.Select(static at => (Copy + at.X, Middle + at.Y))], "1 1", marked: true)}
          {Stage.Living("thief", "-1 -5.9", Stage.Thing("thief"), 6, size: 0.62f)}
        </object>
        """,
        static painter =>
        {
            painter.Save("king", 364, 600, static c => Portrait(c, false));
            painter.Save("copy", 364, 600, static c => Portrait(c, true));
        });

    static void Portrait(SKCanvas c, bool forged)
    {
        Outlined(c, 5, static c => Solid(c, Palette.Amber, "M10 10 H354 V590 H10 Z", 9));
        // The frame is finished before this. The clip then keeps curtains and king inside the
        // opening, as both reach beyond it; the king's origin at 620 is even below the picture.
        // Restore at the end lifts the clip.
        c.Save();
        c.ClipRect(new(34, 34, 330, 566));
        Down(c, new(0, 0, 364, 600), 30, 560, new(0x5c, 0x7c, 0x78), new(0x3c, 0x54, 0x5c));
        Outlined(c, 4, c =>
        {
            // curtains, tied on the left; a moon in the window
            Solid(c, Palette.Red, "M20 20 H90 C90 200 60 300 50 460 H20 Z M344 20 H300 C310 200 320 300 324 600 H344 Z", 7);
            if (!forged) Solid(c, Palette.Gold, "M20 430 H74 V460 H20 Z M50 460 H70 L76 500 H46 Z", 4);
            Solid(c, Palette.Cream, forged ? "M276 50 A22 22 0 1 0 300 84 A26 26 0 0 1 276 50 Z" : "M287 48 A22 22 0 1 1 286 48 Z", 3);
        });
        At(c, 182, 620, 1.18f, c =>
        {
            People.King.Draw(c);
            c.DrawCircle(0, -360, 11, Fill(forged ? Palette.Green : Palette.Red));
            if (forged) Outlined(c, 3, static c => c.DrawCircle(-34, -284, 27, Line(Palette.Gold, 6)));
            Outlined(c, 3, c =>
            {
                // The forged robe lacks the third lozenge, at x = 38. The spot is centred on the
                // row, but at a width of 1 it still covers the gap.
                for (int i = 0; i < (forged ? 2 : 3); i++) Solid(c, Palette.Gold, $"M{-30 + i * 34} -146 l12 14 l-12 14 l-12 -14 Z", 2);
            });
        });
        c.Restore();
    }
}
