/*
 * Builds a puzzle in which the ringing comes from a bird and not from the telephone beside it. The
 * markup gives the bird the "ring" voice, while the telephone has only a touch sound, and its
 * receiver and plug are decoys. The biscuit is the piece that fits, with places at the bird's beak
 * and belly. The bubble and the sound waves are in Before, and the rules name both of them by
 * path, so renaming either means changing the rules too. The callback paints the pictures under
 * the names used in the markup.
 */
namespace ryxTessolin.Art;

/// <summary>One pulls the plug, as with the radio, and lifts the receiver. It still rings, because it isn't the telephone.</summary>
static class RingingBird
{
    const string Pictures = "casualgame/tessolin/riddles/ringing/";

    /// <summary>
    /// The bird stands outside Before, so it stays on its perch when that group is switched off.
    /// The biscuit accepts "#beak" and "#belly", but its target is the beak, so a drop a little too
    /// low on the bird is provided for as well.
    /// </summary>
    public static readonly Riddle Riddle = new(85, "ringing",
        new("别让它再响了！", "Stop the ringing!", "¡Que deje de sonar!", "Faça parar de tocar!"),
        new("电话线都没插。到底是谁在响？", "The telephone isn't even plugged in. Who is ringing?", "El teléfono ni está enchufado. ¿Quién suena?",
            "O telefone nem está na tomada. Quem está tocando?"),
        new("嘴里有吃的，就不学电话了！", "Nobody rings with a full mouth!", "¡Con la boca llena no se suena!", "Ninguém toca de boca cheia!"),
        "PS_Emotion02",
        $"""
        <object>
          <DragLevelBehavior1 bg_k="#Before/ring" find="#Before/waves"/>
          {Stage.Backdrop("room", "#cfe4f4")}
          {Stage.Still("perch", "-1.3 -0.42 0", Pictures + "perch.png", 3)}
          {Stage.Living("bird", "-1.3 -0.2 0", Stage.Thing("bird"), 5, $"""{Voices.Of("ring")}<BoxCollider2D size="2 2.4" offset="0 1.3"/>""", 0.8f)}
          <object name="Before">
            <object name="ring" position="1.9 2.7 0" scale="0.8 0.8 1"><SpriteRenderer sprite="{Pictures}bell.png" sortingOrder="6"/></object>
            <object name="waves" position="0.55 1.9 0" scale="0.8 0.8 1"><SpriteRenderer sprite="{Pictures}waves.png" sortingOrder="6"/></object>
          </object>
          {Stage.Living("telephone", "1.5 -4.4 0", Pictures + "telephone.png", 5, """<TouchSound/><BoxCollider2D size="2.4 1.4" offset="0 0.7"/>""")}
          {Drags.Decoy("receiver", "1.5 -2.75 0", Pictures + "receiver.png", 7, "2.2 0.8")}
          {Drags.Decoy("plug", "0.7 -5.6 0", Pictures + "plug.png", 6, "1.4 0.9")}
          {Drags.Fitting("biscuit", "-2.7 -4.4 0", Pictures + "biscuit.png", 9, "1.2 1.2", "#beak; #belly", rules: """target="#beak" firmTarget="true" """)}
          {Stage.Place("beak", "-0.05 1.35 0")}
          {Stage.Place("belly", "-1.4 0.8 0")}
        </object>
        """,
        static painter =>
        {
            // The last argument is the anchor, as fractions from the left and from the bottom.
            // 0.87 of 560 is 487, which is pixel 73 from the top and so within the crossbar (56 to
            // 80). The scene can therefore place the perch by its bar and not by its foot.
            painter.Save("perch", 260, 560, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Palette.Wood, "M120 70 H140 V520 H120 Z", 5);
                Solid(c, Palette.Apricot, "M20 56 H240 V80 H20 Z", 5);
                Solid(c, Palette.Wood, "M60 516 H200 L216 546 H44 Z", 6);
            }), "0.5 0.87");
            painter.Save("bell", 170, 170, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // The two arcs leave a gap at the lower left, and the lines through (12, 148)
                    // fill it with the bubble's tail. It has to point left, because the bird sits
                    // on that side.
                    Solid(c, Palette.Cream, "M85 10 a72 66 0 1 1 -44 118 L12 148 L26 108 a72 66 0 0 1 59 -98 Z", 7);
                });
                Outlined(c, 3, static c => Solid(c, Palette.Red, "M54 100 C64 88 58 44 88 44 C118 44 112 88 122 100 Z M78 104 H98 C98 116 78 116 78 104 Z", 5));
            });
            // The three arcs share the middle line y = 85, half the picture's height, and grow
            // from 46 to 90 to 134 pixels as they spread to the right, away from the bird.
            painter.Save("waves", 130, 170, static c => Outlined(c, 4, static c =>
                Stroke(c, Palette.Red, 11, "M16 62 Q32 85 16 108 M50 40 Q80 85 50 130 M86 18 Q126 85 86 152")));
            painter.Save("telephone", 250, 160, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, Palette.Red, "M70 14 H180 C200 60 236 90 238 148 H12 C14 90 50 60 70 14 Z", 11));
                c.DrawCircle(125, 90, 42, Fill(Palette.Cream));
                // Nine holes in steps of a tenth of a turn, from 0 to 288 degrees, leave the place
                // at 324 degrees empty. As y grows downwards, that gap is at the upper right of
                // the dial. The outer edge of a hole is at 29 + 6.5 = 35.5, inside the dial's 42.
                for (int i = 0; i < 9; i++)
                {
                    (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 10);
                    c.DrawCircle(125 + cos * 29, 90 + sin * 29, 6.5f, Fill(Palette.Plum));
                }
            }, "0.5 0.04");
            painter.Save("receiver", 240, 90, static c => Outlined(c, 4.5f, static c =>
                Solid(c, Darker(Palette.Red, 0.88f),
                    "M20 30 C60 4 180 4 220 30 Q234 44 226 78 H176 Q178 52 160 48 H80 Q62 52 64 78 H14 Q6 44 20 30 Z", 8)));
            painter.Save("plug", 160, 100, static c => Outlined(c, 4, static c =>
            {
                Stroke(c, Palette.Plum, 9, "M70 52 Q100 90 150 64");
                Stroke(c, Palette.Steel, 7, "M10 38 H34 M10 62 H34");
                // The body comes after cord and pins to cover their ends: the pins run to x = 34,
                // and the body begins at 32.
                Solid(c, Palette.Plum, "M32 24 H64 L78 40 V62 L64 76 H32 Z", 5);
            }));
            painter.Save("biscuit", 130, 130, static c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Apricot, "M65 10 a55 55 0 1 0 0.1 0 Z", 8));
                foreach ((int x, int y) in ((int, int)[])[(46, 44), (84, 50), (60, 78), (90, 88), (38, 86)])
                    c.DrawCircle(x, y, 7, Fill(Palette.Wood));
            });
        });
}
