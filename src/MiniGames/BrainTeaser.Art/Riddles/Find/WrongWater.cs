/*
 * Builds a riddle about a lake at dusk whose reflection is wrong in four places. Shore paints the
 * scenery for both halves, and its flag swaps in the mistakes; the callback flips the second
 * painting, tints it and adds ripples. Both pictures are fixed at Shoreline, one by its lower edge
 * and the other by its upper, so they meet there. The mistakes table is measured from the same
 * line, and the Riddle field adds it for the shore and subtracts it for the water.
 */
namespace ryxTessolin.Art;

/// <summary>That a lake shows everything upside down is no mistake. Four other things are.</summary>
static class WrongWater
{
    const string Pictures = "casualgame/tessolin/riddles/reflection/";
    /// <summary>
    /// The water picture has its change of colour painted at 835, which is 15 pixels above its
    /// middle and thus the same height. Moving one means moving the other.
    /// </summary>
    const float Shoreline = 0.15f;

    /// <summary>Where the mistakes are, from the shoreline upwards.</summary>
    static readonly (float X, float Y)[] mistakes = [(2.6f, 3), (-0.35f, 3.3f), (-2.75f, 1.45f), (1.95f, 0.85f)];

    public static readonly Riddle Riddle = new(64, "reflection",
        new("湖水照错了4处。在水里点出来！", "The lake shows 4 things wrongly. Touch them in the water!", "El lago refleja mal 4 cosas. ¡Tócalas en el agua!",
            "O lago reflete 4 coisas erradas. Toque nelas na água!"),
        new("看看月亮、旗子、树和船。", "Look at the moon, a flag, a tree and the boat.", "Mira la luna, una bandera, un árbol y el barco.",
            "Veja a lua, uma bandeira, uma árvore e o barco."),
        new("这湖该配副眼镜！", "This lake needs glasses!", "¡Este lago necesita gafas!", "Este lago precisa de óculos!"),
        "PS_Emotion01",
        $"""
        <object>
          <FindLevelBehavior1 Item="#first" Target="#second"/>
          {Stage.Backdrop(Pictures + "water.png")}
          {Stage.Still("shore", FormattableString.Invariant($"0 {Shoreline}"), Pictures + "shore.png", 2)}
          {Stage.Still("reflection", FormattableString.Invariant($"0 {Shoreline}"), Pictures + "reflection.png", 2)}
          {Spots.Of([.. mistakes.Select(static at => (at.X, Shoreline + at.Y))], [.. mistakes.Select(static at => (at.X, Shoreline - at.Y))], "1.4 1.4")}
          {Stage.Living("fish", "-0.9 -4.7", Stage.Thing("fish"), 4, size: 0.5f, moves: "hovering")}
        </object>
        """,
        static painter =>
        {
            painter.Save("water", 750, 1700, static c =>
            {
                // The two halves use the same colours in opposite order, and overlap by a pixel so
                // that no seam shows.
                Down(c, new(0, 0, 750, 836), 340, 830, Palette.Dusk, Palette.Rose, Palette.Apricot);
                Down(c, new(0, 835, 750, 1700), 835, 1540, Palette.Apricot, Palette.Rose, Palette.Dusk);
            });
            painter.Save("shore", 750, 400, static c => Shore(c, false), "0.5 0");
            painter.Save("reflection", 750, 400, static c =>
            {
                c.Save();
                // Shift and flip together send y to 400 - y, so the shoreline lands on the upper
                // edge. The other way round, the scenery would end up outside the picture.
                c.Translate(0, 400);
                c.Scale(1, -1);
                Shore(c, true);
                c.Restore();
                // SrcATop tints only what has been painted, so the sky of the reflection stays
                // clear and lets the water behind show.
                c.DrawRect(0, 0, 750, 400, new() { Color = new(0x4a, 0x5c, 0x9a, 70), BlendMode = SKBlendMode.SrcATop });
                // The remainders scatter the ripples without chance: y = 14 starts at 18 and is
                // 134 long, y = 48 starts at 276 and is 168 long.
                for (int y = 14; y < 400; y += 34) Stroke(c, SKColors.White.WithAlpha(46), 5, $"M{y * 37 % 500} {y} h{120 + y % 90}");
            }, "0.5 1");
        });

    /// <summary>750 wide; the shoreline is at 400.</summary>
    static void Shore(SKCanvas c, bool wrong)
    {
        Outlined(c, 4, c => Solid(c, Palette.Cream, wrong ? "M648 60 A40 40 0 1 0 672 132 A44 44 0 0 1 648 60 Z" : "M635 60 A40 40 0 1 1 634 60 Z", 6));
        Outlined(c, 4, c =>
        {
            Stroke(c, Palette.Wood, 7, "M220 130 V66 M340 110 V46 M460 130 V66");
            Solid(c, Palette.Blue, "M222 66 L270 82 L222 98 Z M462 66 L510 82 L462 98 Z", 3);
            Solid(c, Palette.Red, wrong ? "M338 46 L290 62 L338 80 Z" : "M342 46 L390 62 L342 80 Z", 3);
            Solid(c, Palette.Stone, "M180 130 H260 V230 H300 V110 H380 V230 H420 V130 H500 V380 H180 Z", 9);
            Solid(c, Palette.Wood, "M310 380 V320 Q340 280 370 320 V380 Z", 5);
            foreach (int x in (int[])[220, 340, 460]) Solid(c, Palette.Gold, $"M{x - 12} 210 V180 Q{x} 164 {x + 12} 180 V210 Z", 2);
            foreach (int x in (int[])[100, 690]) Tree(c, x, false);
            // Apples are a second pass over a tree that is already there; painted earlier, they
            // would vanish behind the crown. The right tree has none in either picture, so only
            // the left one differs.
            if (!wrong) Tree(c, 100, true);
            // The hill covers the feet of trees and castle, and runs past the picture's edges to
            // keep its outline out of sight there.
            Solid(c, new(0x5c, 0x8c, 0x50), "M-20 384 Q200 356 400 372 Q600 358 770 380 V420 H-20 Z", 5);
            Stroke(c, Palette.Wood, 6, "M550 350 V270");
            Solid(c, wrong ? Palette.Red : SKColors.White, "M554 270 L606 340 H554 Z", 4);
            Solid(c, Palette.Wood, "M496 350 H610 Q600 392 570 394 H530 Q504 392 496 350 Z", 5);
        });
    }

    /// <summary>
    /// The origin is the foot of the trunk, with y negative upwards. With apples set, it paints
    /// nothing but the apples.
    /// </summary>
    static void Tree(SKCanvas c, int x, bool apples) => At(c, x, 380, 1, c =>
    {
        if (!apples)
        {
            Solid(c, Palette.Wood, "M-10 0 V-70 H10 V0 Z", 3);
            Solid(c, Palette.Green, "M0 -190 C50 -190 66 -120 44 -80 C20 -56 -20 -56 -44 -80 C-66 -120 -50 -190 0 -190 Z", 7);
        }
        else
            foreach ((int ax, int ay) in ((int, int)[])[(-22, -140), (20, -150), (0, -100), (28, -104), (-30, -96)])
                c.DrawCircle(ax, ay, 10, Fill(Palette.Red));
    });
}
