/*
 * Builds the riddle in which a falling elephant throws a monkey up to the bananas. Riddle holds
 * the scene text, with the monkey under "Before" as the item to watch and its happy twin under
 * "Done", which starts inactive. The elephant, the board and the monkey are free bodies, so the
 * throw comes from their masses and places and not from a script in the scene. The painter
 * callback draws the pictures, and Sit places both animals in theirs.
 */
namespace ryxTessolin.Art;

/// <summary>A monkey that falls gets no bananas. Somebody else has to fall, at the other end of the board.</summary>
static class SeeSaw
{
    const string Pictures = "casualgame/tessolin/riddles/seesaw/";

    /// <summary>
    /// The hive is turn 1, since it hangs straight above the monkey at x -1.9; board 2 then drops
    /// the elephant on the raised right end. Masses of 12 against 0.4 make the throw. The hive is
    /// written out because it needs a child hazard: the bees reach 0.78, just past the firm 0.75,
    /// so the monkey meets them first. No hinge holds the long board: it lies on the foot's tip at
    /// -3.6, with its own underside at about -3.58, and friction keeps it there.
    /// </summary>
    public static readonly Riddle Riddle = new(84, "seesaw",
        new("帮猴子够到香蕉！", "Help the monkey up to the bananas!", "¡Ayuda al mono a subir hasta los plátanos!", "Ajude o macaco a subir até as bananas!"),
        new("一头下去，另一头就上来。", "What goes down at one end goes up at the other.", "Lo que baja por un lado sube por el otro.", "O que desce de um lado sobe do outro."),
        new("有重量级的朋友真好！", "It's good to have weighty friends!", "¡Qué bien tener amigos de peso!", "Que bom ter amigos de peso!"),
        "PS_Emotion01",
        $"""
        <object>
          {Falling.Rules(item: "Before/item")}
          {Stage.Backdrop("forest")}
          <object name="Before">{Falling.Item("-1.9 -3.2 0", "BoxCollider2D size=\"0.9 1.1\"", Pictures + "monkey.png", "mass=\"0.4\" freezeRotation=\"true\"")}</object>
          <object name="Done" active="false">{Stage.Living("happy", "-1.8 2.6 0", Pictures + "monkey.png", 5, moves: "hovering")}</object>
          <object name="obstacles">
            {Falling.Obstacle("2", "1.9 1.5 0", 0, "BoxCollider2D size=\"1.9 0.34\"", Stage.Thing("board"))}
            <object name="1" position="-1.9 0.3 0"><TouchSound/><CircleCollider2D radius="0.75"/>{Stage.Figure(Pictures + "hive.png", 5)}{Falling.Bad("bees", "0 0", "CircleCollider2D radius=\"0.78\"")}</object>
          </object>
          <object name="board" position="0 -3.45 0" rotation="0 0 9"><Body2D mass="1"/><BoxCollider2D size="5.4 0.26" friction="1"/><SpriteRenderer sprite="{Pictures}board.png" sortingOrder="4"/></object>
          <object name="foot" position="0 -4.1 0"><PolygonCollider2D points="-0.5 -0.5; 0.5 -0.5; 0 0.5" friction="1"/><SpriteRenderer sprite="{Pictures}foot.png" sortingOrder="3"/></object>
          <object name="ground" position="0 -5.1"><BoxCollider2D size="12 1" friction="1"/></object>
          <object name="elephant" position="1.9 2.6 0"><Body2D mass="12" freezeRotation="true"/><BoxCollider2D size="1.5 1.8"/><SpriteRenderer sprite="{Pictures}elephant.png" sortingOrder="6"/></object>
          {Falling.Good("bananas", "-1.9 4.2", "BoxCollider2D size=\"3.6 1.4\"")}
          {Stage.Living("fruit", "-1.9 3.6 0", Pictures + "bananas.png", 4, "", 1, "hovering")}
        </object>
        """,
        static painter =>
        {
            painter.Save("monkey", 130, 130, static c => Sit(c, Animals.Monkey, 0.33f));
            painter.Save("elephant", 200, 200, static c => Sit(c, Animals.Elephant, 0.52f));
            // 550 pixels are 5.5 units, a little more than the collider's 5.4. Change both
            // together.
            painter.Save("board", 550, 38, static c => Falling.Board(c, 550, 38, new(0xd8, 0x9c, 0x5c)));
            // The triangle follows the PolygonCollider2D of the scene: its tip is 0.45 units above
            // the middle, the collider's 0.5.
            painter.Save("foot", 110, 110, static c => Outlined(c, 4, static c => Solid(c, Palette.Red, "M55 10 L102 102 H8 Z", 7)));
            painter.Save("hive", 170, 190, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    // The stalk comes first, so that the hive, which begins at y 30, covers its
                    // lower end at 40.
                    Stroke(c, Palette.Wood, 12, "M84 6 V40");
                    Solid(c, Palette.Amber, "M84 30 C130 30 150 60 146 84 C166 110 150 150 126 152 C112 184 56 184 42 152 C18 150 2 110 22 84 C18 60 38 30 84 30 Z", 9);
                });
                Stroke(c, Darker(Palette.Amber, 0.7f), 6, "M26 84 Q84 104 142 84 M22 122 Q84 144 146 122");
                c.DrawCircle(84, 112, 17, Fill(Palette.Ink));
                // Middles of three bees. The wing is drawn before the body and the stripes after
                // it, so the body hides the wing's root but not the stripes.
                foreach ((int x, int y) in ((int, int)[])[(134, 40), (24, 168), (150, 166)])
                {
                    Oval(c, SKColors.White.WithAlpha(200), x - 3, y - 10, 12, 14);
                    Outlined(c, 2.6f, c => Oval(c, Palette.Gold, x, y, 20, 14));
                    Stroke(c, Palette.Ink, 3, $"M{x - 2} {y - 6} v12 M{x + 5} {y - 5} v10");
                }
            });
            painter.Save("bananas", 190, 150, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Palette.Wood, "M84 8 H104 L108 36 H82 Z", 4);
                // The middle banana comes last and lies over the inner edges of the other two.
                foreach (string banana in (string[])["M90 28 C40 40 14 80 20 120 C26 128 34 126 36 120 C40 92 70 66 104 44 Z", "M100 28 C150 40 176 80 170 120 C164 128 156 126 154 120 C150 92 120 66 86 44 Z", "M84 30 C70 70 76 116 94 138 C102 142 108 136 106 128 C98 100 104 64 112 34 Z"])
                    Solid(c, new(0xff, 0xd8, 0x40), banana, 6);
            }));
        });

    /// <summary>
    /// Derives the shift from the size, so one number sets both. A size of 0.33 puts the animal's
    /// origin at 66, 128.7 in a picture 130 square, and 0.52 puts it at 104, 202.8, just below the
    /// edge of one 200 square.
    /// </summary>
    static void Sit(SKCanvas c, Animal animal, float size)
    {
        c.Translate(size * 200, size * 390);
        c.Scale(size);
        animal.Draw(c);
    }
}
