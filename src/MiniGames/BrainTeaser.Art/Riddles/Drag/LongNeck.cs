/*
 * Holds a riddle that is solved by pulling the giraffe itself longer. There is no level element
 * here: DragToStrech sits on the giraffe, and ladder and stool are decoys that fly home. The neck
 * can grow because its picture has a plain band in the middle, so the drawing in Giraffe and the
 * ends given to the painter depend on each other. GiraffeInFridge draws the same animal.
 */
namespace ryxTessolin.Art;

/// <summary>A giraffe doesn't climb ladders. It has something to pull on.</summary>
static class LongNeck
{
    const string Pictures = "casualgame/tessolin/riddles/neck/";

    public static readonly Riddle Riddle = new(15, "neck",
        new("长颈鹿够不着树叶！", "The giraffe can't reach the leaves!", "¡La jirafa no alcanza las hojas!", "A girafa não alcança as folhas!"),
        new("长颈鹿哪里最特别？", "What is it that makes a giraffe a giraffe?", "¿Qué hace jirafa a una jirafa?", "O que faz da girafa uma girafa?"),
        new("脖子长，吃得香！", "That's what long necks are for!", "¡Para eso sirve el cuello largo!", "É para isso que serve um pescoço comprido!"),
        "PS_Emotion02",
        $"""
        <object>
          {Stage.Backdrop("desert")}
          {Stage.Living("branch", "3.9 1.8 0", Pictures + "branch.png", 4, """<TouchSound/><BoxCollider2D size="4 2" offset="-2 0"/>""")}
          <object name="giraffe" position="-0.9 -3.1 0">
            <DragToStrech maxStrech="2.6"/><SpriteRenderer sprite="{Pictures}giraffe.png" drawMode="Tiled" sortingOrder="6"/>
            <BoxCollider2D size="3 7.6" offset="0 -1.3"/>{Stage.EndsHand}<TouchSound/></object>
          {Drags.Decoy("ladder", "2.3 -3.6 0", Pictures + "ladder.png", 7, "1.5 3.4", Stage.EndsHand)}
          {Drags.Decoy("stool", "-2.8 -4.9 0", Pictures + "stool.png", 8, "1.5 1.4", Stage.EndsHand)}
          {Stage.Hand("2.3 -3.9 0", "there")}
          {Stage.Place("there", "2.3 0.6 0")}
        </object>
        """,
        static painter =>
        {
            // The ends keep 170 pixels at the top and 250 at the bottom as they are. Of 500 that
            // leaves the band from y 170 to 250, which the Tiled draw mode repeats as the sprite
            // grows, so head and legs keep their shape.
            painter.Save("giraffe", 330, 500, Giraffe, ends: (170, 250));
            painter.Save("branch", 420, 260, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    // The wood starts at x 430, beyond the width of 420, so that it runs off the
                    // right edge, where the picture is anchored.
                    Stroke(c, Palette.Wood, 26, "M430 120 C330 150 220 110 130 130");
                    (int, int)[] leaves = [(60, 130), (110, 90), (120, 170), (190, 70), (200, 180), (270, 80), (290, 190), (350, 80)];
                    foreach ((int x, int y) in leaves)
                        Solid(c, Palette.Green, $"M{x - 46} {y} c16 -44 76 -40 90 0 c-14 40 -74 36 -90 0 Z", 6);
                });
            }, "1 0.5", fills: true);
            painter.Save("ladder", 150, 340, static c => Outlined(c, 4, static c =>
            {
                // Rungs at 50, 106, 162, 218 and 274. The rails come after them and cover their
                // ends.
                for (int y = 50; y < 330; y += 56) Solid(c, Palette.Apricot, $"M20 {y} H130 V{y + 14} H20 Z", 3);
                Solid(c, Palette.Wood, "M16 10 H34 V330 H16 Z M116 10 H134 V330 H116 Z", 4);
            }));
            painter.Save("stool", 150, 140, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Wood, "M30 40 H48 L40 130 H22 Z M102 40 H120 L128 130 H110 Z", 4);
                Solid(c, Palette.Red, "M10 18 H140 V46 H10 Z", 5);
            }));
        });

    /// <summary>330 by 500. Between 170 below its top and 250 above its feet is nothing but neck.</summary>
    public static void Giraffe(SKCanvas c)
    {
        SKColor coat = new(0xf6, 0xc4, 0x5c), spot = new(0xb8, 0x72, 0x36);
        Outlined(c, 4.5f, c =>
        {
            Stroke(c, coat, 8, "M52 290 C20 300 26 340 18 366");
            // The far legs are darker and come before the body, which covers their upper ends.
            Solid(c, Darker(coat, 0.84f), "M84 360 H116 V488 H84 Z M186 360 H218 V488 H186 Z", 4);
            Stroke(c, spot, 8, "M206 40 V14 M230 40 V12");
            Solid(c, Darker(coat, 0.9f), "M196 62 C166 40 158 64 166 78 C176 88 192 86 200 78 Z", 4);
            // Head, neck, trunk and near legs are one outline. From y 170 to 250 both sides of the
            // neck run straight down, at x 196 and 244. A slant there would show as a step
            // wherever the band repeats.
            Solid(c, coat, "M192 60 C192 34 246 28 256 56 C280 62 316 78 312 104 C308 126 272 128 246 124 C244 140 244 150 244 170 V250 "
                + "C244 300 246 330 236 372 V488 H204 V390 C170 402 130 402 96 390 V488 H64 V380 C40 350 36 290 80 274 C110 264 150 274 190 262 "
                + "C194 258 196 254 196 250 V170 C196 130 190 90 192 60 Z", 9);
            c.DrawCircle(206, 14, 8, Fill(spot));
            c.DrawCircle(230, 12, 8, Fill(spot));
        });
        (int, int, int, int)[] spots = [(210, 132, 18, 22), (230, 192, 20, 24), (210, 226, 20, 22), (98, 312, 44, 36), (152, 300, 36, 30),
            (204, 322, 40, 38), (126, 356, 36, 28), (178, 364, 32, 26)];
        // The spots at y 192 and 226 lie wholly within the repeated band. One that crossed its
        // edge would be cut in the longer neck.
        foreach ((int x, int y, int width, int height) in spots) Oval(c, spot, x, y, width, height);
        Eye(c, 240, 72, 8, 11);
        Stroke(c, Palette.Ink, 4, "M276 108 Q292 114 302 102 M298 88 V90");
    }
}
