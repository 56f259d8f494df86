/*
 * Holds a riddle with a single right piece: the moon, dragged from the sky to the snowman's neck.
 * Ball and cabbage are decoys that fly home. The level element also names "face", which is
 * inactive at first and holds hat, eyes, nose and mouth, so the moon's own picture stays a plain
 * moon. The painter draws these pictures to sizes that fit the positions in the scene.
 */
namespace ryxTessolin.Art;

/// <summary>There is a ball and a cabbage for the snowman's lost head. Something rounder and whiter hangs above him.</summary>
static class MoonHead
{
    const string Pictures = "casualgame/tessolin/riddles/moonhead/";

    /// <summary>
    /// At 100 pixels a unit, the body's top lies at about -1.52. The moon, with a radius of 0.77,
    /// reaches down to -1.62 when it rests on "neck" at -0.85, so the two overlap a little and no
    /// gap shows. Order 9 keeps the face in front of the moon, 6.
    /// </summary>
    public static readonly Riddle Riddle = new(11, "moonhead",
        new("雪人的头不见了！", "The snowman has lost his head!", "¡El muñeco de nieve perdió la cabeza!", "O boneco de neve perdeu a cabeça!"),
        new("又白又圆的东西，抬头看看！", "Round and white… Look up!", "Redondo y blanco… ¡Mira arriba!", "Redondo e branco… Olhe para cima!"),
        new("他笑得像月亮一样亮！", "He beams like the moon!", "¡Está radiante como la luna!", "Ele brilha como a lua!"),
        "PS_Emotion01",
        $"""
        <object>
          <DragLevelBehavior4 matchTotalNum="1" MergeSpeed="9" Precision="1.4" useNewPoses="false" IsReturn="true" DragBehaviors="#moon"
            TargetPoses="#neck" ResultObject="#face"/>
          {Stage.Backdrop("snow", "#8f9ccc")}
          {Stage.Living("body", "0 -5 0", Pictures + "body.png", 4)}
          {Stage.Place("neck", "0 -0.85 0")}
          {Drags.Loose("moon", "2.2 3.3 0", Pictures + "moon.png", 6, "1.7 1.7", Stage.EndsHand)}
          {Drags.Decoy("ball", "-2.6 -4.4 0", Pictures + "ball.png", 7, "1.5 1.5", Stage.EndsHand)}
          {Drags.Decoy("cabbage", "2.6 -3.6 0", Pictures + "cabbage.png", 7, "1.5 1.5", Stage.EndsHand)}
          <object name="face" active="false" position="0 -0.75 0"><SpriteRenderer sprite="{Pictures}face.png" sortingOrder="9"/></object>
          {Stage.Hand("-2.6 -4.5 0", "neck")}
        </object>
        """,
        static painter =>
        {
            SKColor snow = new(0xf2, 0xf6, 0xff);
            painter.Save("body", 360, 400, c =>
            {
                Outlined(c, 5, c =>
                {
                    Stroke(c, Palette.Wood, 9, "M100 110 L20 50 M34 60 L14 70 M260 110 L340 50 M326 60 L346 70");
                    // A darker disc that reaches down to y 394, while the snowball over it ends at
                    // 390. What is left below looks like a shadow.
                    c.DrawCircle(180, 290, 104, Fill(Darker(snow, 0.94f)));
                    Solid(c, snow, "M180 190 m-110 92 a110 108 0 1 0 220 0 a110 108 0 1 0 -220 0 Z", 12);
                    // Two half arcs, there and back, make the ball. It reaches from y 40 to 196
                    // and so overlaps the lower one, which starts at 174.
                    Solid(c, snow, "M180 40 m-80 78 a80 78 0 1 0 160 0 a80 78 0 1 0 -160 0 Z", 10);
                });
                foreach (int y in (int[])[100, 140, 230]) c.DrawCircle(180, y, 8, Fill(Palette.Ink));
            }, "0.5 0.03");
            painter.Save("moon", 170, 170, c =>
            {
                // Almost a full turn that ends 0.1 beside its start, since an arc back to the very
                // same point would draw nothing.
                Outlined(c, 4.5f, c => Solid(c, new(0xfb, 0xf6, 0xe2), "M85 8 a77 77 0 1 0 0.1 0 Z", 10));
                foreach ((int x, int y, int r) in ((int, int, int)[])[(52, 60, 13), (112, 112, 16), (110, 46, 8), (58, 118, 9)])
                    c.DrawCircle(x, y, r, Fill(new(0xe4, 0xdc, 0xc4)));
            });
            painter.Save("ball", 150, 150, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, Palette.Red, "M75 8 a67 67 0 1 0 0.1 0 Z", 9));
                Stroke(c, Palette.Cream, 11, "M18 44 Q75 84 132 44 M18 106 Q75 66 132 106");
            });
            painter.Save("cabbage", 150, 150, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, Palette.Green, "M75 10 C110 0 148 40 142 80 C140 126 100 144 75 142 C40 144 8 120 8 80 C4 40 40 0 75 10 Z", 9));
                Stroke(c, Lighter(Palette.Green, 0.5f), 5, "M75 138 C70 90 76 60 80 26 M74 110 C50 90 40 70 36 46 M76 96 C100 80 112 66 116 48");
            });
            // There is no head in this picture, because the moon behind it serves as one. Placed
            // 0.1 lower, the moon fills about y 48 to 202 here: the brim crosses its upper part,
            // and eyes, nose and mouth fall on the disc. A change to "neck" or to the position of
            // "face" shifts them against each other.
            painter.Save("face", 190, 230, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    Solid(c, Palette.Plum, "M50 10 H140 V62 H168 V78 H22 V62 H50 Z", 7);
                    Solid(c, Palette.Red, "M50 46 H140 V62 H50 Z", 3);
                    Solid(c, new(0xf4, 0x8c, 0x30), "M92 132 L160 146 L94 156 Z", 4);
                });
                c.DrawCircle(68, 122, 8, Fill(Palette.Ink));
                c.DrawCircle(118, 118, 8, Fill(Palette.Ink));
                Stroke(c, Palette.Ink, 6, "M56 168 Q92 200 130 166");
            });
        });
}
