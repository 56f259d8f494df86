/*
 * Builds a matching riddle in which balloon, bird and plane are put on three clouds in the order
 * that their reflections show. `Balloon`, `Bird` and `Plane` draw both the pieces and, through the
 * local function `Mirrored`, the reflections, so the two always look alike. The answer is written
 * down twice, as the lists in the scene and as the depths in the lake picture, and the two must
 * agree.
 */
namespace ryxTessolin.Art;

/// <summary>The lake still shows who flew where. But in water the highest one lies deepest.</summary>
static class LakeRemembers
{
    const string Pictures = "casualgame/tessolin/riddles/lake/";

    /// <summary>
    /// The lists are matched by place: #balloon to #high, #bird to #middle, #plane to #low. The
    /// clouds serve as resting places too, so ItemPoses repeats Targets. All three share one
    /// picture, and only their heights, 3.75, 2.45 and 1.15, tell them apart.
    /// </summary>
    public static readonly Riddle Riddle = new(62, "lake",
        new("照着倒影，把它们放回天上！", "Put them back into the sky, as the lake shows them!", "¡Devuélvelos al cielo, tal como los refleja el lago!",
            "Ponha todos de volta no céu, como o lago os reflete!"),
        new("倒影是上下颠倒的。", "A mirror of water turns all upside down.", "El agua lo refleja todo al revés.", "A água reflete tudo de cabeça para baixo."),
        new("水里最深的，天上最高！", "Deepest in the water, highest in the sky!", "Lo más hondo en el agua, ¡lo más alto en el cielo!", "O mais fundo na água, o mais alto no céu!"),
        "PS_Emotion01",
        $"""
        <object>
          <MatchLevelBehavior1 ItemSpeed="10" Targets="#high; #middle; #low" Items="#balloon; #bird; #plane" ItemPoses="#high; #middle; #low"/>
          {Stage.Backdrop("sky")}
          {Stage.Still("lake", "0 -4 0", Pictures + "lake.png", 1)}
          {Stage.Still("high", "0 3.75 0", Pictures + "cloud.png", 2)}
          {Stage.Still("middle", "0 2.45 0", Pictures + "cloud.png", 2)}
          {Stage.Still("low", "0 1.15 0", Pictures + "cloud.png", 2)}
          {Pieces.Piece("plane", "-2.5 -4.1 0", Pictures + "plane.png", "1.7 1.4")}
          {Pieces.Piece("balloon", "0 -4.1 0", Pictures + "balloon.png", "1.7 1.4")}
          {Pieces.Piece("bird", "2.3 -4 0", Pictures + "bird.png", "1.7 1.4")}
        </object>
        """,
        static painter =>
        {
            painter.Save("cloud", 230, 66, static c =>
            {
                Shape(c, SKColors.White.WithAlpha(190), "M30 60 C-6 58 4 26 38 28 C50 0 100 -2 116 18 C140 0 184 6 188 30 C224 26 234 58 200 60 Z");
            });
            painter.Save("balloon", 110, 110, static c => Balloon(c));
            painter.Save("bird", 110, 110, static c => Bird(c));
            painter.Save("plane", 120, 90, static c => Plane(c));
            painter.Save("lake", 750, 900, static c =>
            {
                // The layers go from back to front: water, grassy bank, reflections, ripples,
                // sand. The ripples must follow the reflections to lie over them.
                Down(c, new(0, 0, 750, 900), 0, 420, new(0x8c, 0xcc, 0xe8), new(0x3c, 0x84, 0xb8));
                Shape(c, new(0x7c, 0xba, 0x58), "M0 0 H750 V14 C560 26 200 4 0 18 Z");
                // From the surface downwards, as the sky is from the ground up.
                Mirrored(34, Plane);
                // The depths are the clue. The plane at 34 is nearest the surface and so lowest in
                // the sky; the balloon at 246 is deepest and so highest. Swapping two of these
                // calls without the lists would make the lake show a wrong answer.
                Mirrored(140, Bird);
                Mirrored(246, Balloon);
                // Multiplying by 173 and wrapping at 700 scatters the ripples without a random
                // source, while y goes down evenly by 14. For i = 5 the ripple starts at x 865 %
                // 700 = 165 and y 100.
                for (int i = 0; i < 26; i++) Stroke(c, SKColors.White.WithAlpha(70), 4, $"M{i * 173 % 700} {30 + i * 14} q14 -7 28 0 t28 0");
                Shape(c, new(0xea, 0xd3, 0xa0), "M0 400 C200 376 520 376 750 400 V900 H0 Z");

                // Draws a figure upside down in a band 110 high that starts at `top`. A point at y
                // comes to top + 110 - y: the balloon's crown at 6 lands at 246 + 110 - 6 = 350,
                // its basket's bottom at 104 lands at 252.
                void Mirrored(float top, Action<SKCanvas> draw)
                {
                    using SKPaint pale = new() { Color = SKColors.White.WithAlpha(190) };
                    // The figure is painted whole on a layer of its own, which is blended in at
                    // the restore. Making each shape pale instead would let the ones beneath show
                    // through. The restore also undoes the shift and the flip, so the next
                    // reflection starts afresh.
                    c.SaveLayer(pale);
                    // The figures are about 110 wide, so starting at 320 puts their middle near
                    // 375, the middle of the lake.
                    c.Translate(320, top + 110);
                    c.Scale(1, -1);
                    draw(c);
                    c.Restore();
                }
            });
        });

    static void Balloon(SKCanvas c) => Outlined(c, 3.4f, static c =>
    {
        // The ropes go first; the basket and the red envelope then cover their ends.
        Stroke(c, Palette.Earth, 3, "M36 60 L46 86 M74 60 L64 86");
        Solid(c, Palette.Wood, "M42 84 H68 L66 104 H44 Z", 3);
        Solid(c, Palette.Red, "M55 6 C94 6 100 40 72 70 H38 C10 40 16 6 55 6 Z", 6);
        Solid(c, Palette.Cream, "M55 6 C72 20 72 50 62 70 H48 C38 50 38 20 55 6 Z", 2);
    });

    static void Bird(SKCanvas c) => At(c, 55, 106, 0.32f, Animals.Bird);

    static void Plane(SKCanvas c) => Outlined(c, 3.4f, static c =>
    {
        Solid(c, Palette.Steel, "M10 26 L34 40 H86 C112 42 116 58 92 60 H30 C16 58 12 44 10 26 Z", 5);
        Solid(c, Palette.Blue, "M50 46 L76 46 L56 82 H42 Z M52 40 L40 12 H52 L72 40 Z", 4);
    });
}
