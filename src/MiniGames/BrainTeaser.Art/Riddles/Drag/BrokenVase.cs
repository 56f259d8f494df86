/*
 * Holds a jigsaw riddle: its texts, its scene as markup, and the painter for the pictures that
 * scene names. The outlines in parts cut one vase into four, and their index ties shard, place and
 * picture together. Vase draws the whole vase for the faint ghost and again for each shard, which
 * keeps its own piece of it.
 */
namespace ryxTessolin.Art;

/// <summary>Two shards lie open. One is a fine hat for a mouse, and somebody sits on the last one and looks innocent.</summary>
static class BrokenVase
{
    const string Pictures = "casualgame/tessolin/riddles/vase/";

    /// <summary>
    /// Outlines in the pixels of a 300 by 420 picture. Neighbours share corner points, and all four
    /// meet at 130 210, so a moved corner must move in each outline that has it. Keep the field
    /// above Riddle: static initialisers run in textual order, and the scene text there already
    /// reads parts.
    /// </summary>
    static readonly string[] parts =
    [
        "M0 0 H160 L140 90 L170 150 L130 210 L0 190 Z", "M160 0 H300 V200 L220 230 L130 210 L170 150 L140 90 Z",
        "M0 190 L130 210 L160 290 L120 420 H0 Z", "M130 210 L220 230 L300 200 V420 H120 L160 290 Z",
    ];

    /// <summary>
    /// Each shard's picture has the full size of the vase, which is why the four places share one
    /// position. The flowers' order 5 puts them behind the shards, at 6 to 9, and in front of the
    /// ghost at 3.
    /// </summary>
    public static readonly Riddle Riddle = new(83, "vase",
        new("把花瓶拼好！", "Mend the vase!", "¡Arregla el jarrón!", "Conserte o vaso!"),
        new("谁坐在那里装无辜？", "Who sits there looking so innocent?", "¿Quién se sienta ahí con cara de inocente?", "Quem está sentado ali com cara de inocente?"),
        new("谁也看不出来……对吧，小猫？", "Nobody will notice… Right, cat?", "Nadie lo notará… ¿Verdad, gato?", "Ninguém vai notar… Não é, gato?"),
        "PS_Emotion02",
        $"""
        <object>
          <DragLevelBehavior4 MergeSpeed="9" Precision="1" useNewPoses="false" IsReturn="true; true; true; true" DragBehaviors="#part0; #part1; #part2; #part3"
            TargetPoses="#place0; #place1; #place2; #place3" ResultObject="#flowers"/>
          {Stage.Backdrop("room", "#f4fff0")}
          {Stage.Still("table", "-0.6 -2 0", Pictures + "table.png", 3)}
          {Stage.Still("ghost", "-0.6 0.3 0", Pictures + "ghost.png", 3)}
          {string.Concat(parts.Select(static (_, i) => Stage.Place($"place{i}", "-0.6 0.3 0")))}
          {Part(0, "-1.9 -6.1 0", "-0.65 1.05", 6)}
          {Part(1, "1.4 -4.9 0", "0.75 1.05", 6)}
          {Part(3, "2.2 2.6 0", "0.65 -1.05", 9)}
          {Part(2, "0.6 -3.7 0", "-0.75 -0.95", 7)}
          {Drags.Loose("cat", "-0.1 -6 0", Stage.Thing("cat"), 10, "2 2.5", size: 0.75f, offset: "0 1.4")}
          {Stage.Living("mouse", "2.8 -0.5 0", Stage.Thing("mouse"), 8, size: 0.42f)}
          {Stage.Still("shelf", "2.7 -0.62 0", Stage.Thing("shelf"), 4)}
          <object name="flowers" active="false" position="-0.6 2.2 0"><SpriteRenderer sprite="{Pictures}flowers.png" sortingOrder="5"/></object>
        </object>
        """,
        static painter =>
        {
            for (int i = 0; i < parts.Length; i++)
            {
                // The lambda captures a variable, not its value. With i itself, a delegate run
                // after the loop would ask for parts[4] and fail.
                string part = parts[i];
                painter.Save($"part{i}", 300, 420, c => Outlined(c, 4, c => Within(c, part, () => Vase(c))));
            }
            painter.Save("ghost", 300, 420, static c =>
            {
                using SKPaint faint = new() { Color = SKColors.White.WithAlpha(70) };
                // The layer fades the finished vase as one, to 70 of 255. Faded one by one,
                // overlapping shapes would show through each other.
                c.SaveLayer(faint);
                Vase(c);
                c.Restore();
            });
            painter.Save("table", 420, 330, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Darker(Palette.Wood, 0.8f), "M190 30 H230 V290 H190 Z M110 286 H310 V316 H110 Z", 6);
                Solid(c, Palette.Wood, "M30 6 H390 V38 H30 Z", 6);
            }), "0.5 0.94");
            painter.Save("flowers", 300, 280, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    Stroke(c, Palette.Green, 9, "M150 276 Q140 180 80 100 M150 276 V80 M150 276 Q160 180 224 110");
                    (int, int, SKColor)[] flowers = [(78, 90, Palette.Red), (150, 60, Palette.Gold), (226, 100, Palette.Rose)];
                    foreach ((int x, int y, SKColor color) in flowers)
                        for (int i = 0; i < 6; i++)
                        {
                            (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 6);
                            c.DrawCircle(x + cos * 24, y + sin * 24, 17, Fill(color));
                        }
                });
                // Painted after the outlining, so the centres get no rim. The points must match
                // those of the petals above.
                foreach ((int x, int y) in ((int, int)[])[(78, 90), (150, 60), (226, 100)]) c.DrawCircle(x, y, 15, Fill(Palette.Cream));
            });
        });

    /// <summary>
    /// A shard fills just a corner of its picture, so middle moves the collider onto it. Part 0 has
    /// its middle at 85 105, which is 65 left of and 105 above the picture's centre: at 100 pixels
    /// a unit, -0.65 1.05.
    /// </summary>
    static string Part(int number, string place, string middle, int order) => Stage.Still($"part{number}", place, $"{Pictures}part{number}.png", order,
        $"""<DragBehavior/><TouchSound/><BoxCollider2D size="1.4 1.7" offset="{middle}"/>""");

    static void Vase(SKCanvas c)
    {
        const string shape = "M96 12 H204 C214 12 214 34 204 36 C196 90 206 110 240 150 C296 214 280 330 214 396 C206 410 94 410 86 396 C20 330 4 214 60 150 C94 110 104 90 96 36 C86 34 86 12 96 12 Z";
        Solid(c, Palette.Cream, shape, 12);
        Within(c, shape, () =>
        {
            Stroke(c, Palette.Blue, 13, "M0 60 H300 M0 370 H300");
            // Six arcs of 50 cover the width of 300, and each t mirrors the bend before it. Within
            // cuts off what runs past the belly.
            Stroke(c, Palette.Blue, 8, "M0 150 q25 -30 50 0 t50 0 t50 0 t50 0 t50 0 t50 0 M0 330 q25 30 50 0 t50 0 t50 0 t50 0 t50 0 t50 0");
            foreach (int x in (int[])[60, 150, 240])
                for (int i = 0; i < 5; i++)
                {
                    (float sin, float cos) = MathF.SinCos(i * MathF.Tau / 5);
                    c.DrawCircle(x + cos * 22, 240 + sin * 22, 14, Fill(Palette.Day));
                }
        });
    }
}
