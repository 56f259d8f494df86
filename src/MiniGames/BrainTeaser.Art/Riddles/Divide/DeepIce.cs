/*
 * Sets up a cut through a block of ice and paints the sea, the waves, the block and its half.
 * Cutting.Of is given the size of the whole block, so what is under water counts as much as what
 * is above. Ice draws both the block and the half, from a width alone. The heights of tint, waves
 * and sea belong together: whoever moves one has to move the others.
 */
namespace ryxTessolin.Art;

/// <summary>The water's line cuts the ice in two, it seems. But most of it floats below.</summary>
static class DeepIce
{
    const string Pictures = "casualgame/tessolin/riddles/ice/";

    /// <summary>
    /// The size, 4 by 4.6, is the block without the margin of its picture, at 100 pixels to a unit.
    /// Its middle is at -0.6, well below the waves at 0.9, so a cut along the water leaves far too
    /// little on top.
    /// </summary>
    public static readonly Riddle Riddle = new(75, "ice",
        new("把冰块切成一样大的两半！", "Cut the ice into two equal halves!", "¡Corta el hielo en dos mitades iguales!", "Corte o gelo em duas metades iguais!"),
        new("水下的冰也要算。", "The ice under water counts, too.", "El hielo bajo el agua también cuenta.", "O gelo debaixo d'água também conta."),
        new("大头都在水下呢！", "Most of it was under water!", "¡Casi todo estaba bajo el agua!", "Quase tudo estava debaixo d'água!"),
        "PS_Emotion04",
        Cutting.Of(Stage.Backdrop(Pictures + "water.png"), "0 -0.6", "4 4.6", $"<SpriteRenderer sprite=\"{Pictures}ice.png\" sortingOrder=\"3\"/>",
            Stage.Still("one", "-1.5 -0.6", Pictures + "half.png", 3) + Stage.Still("other", "1.5 -0.6", Pictures + "half.png", 3), -4.2f,
            Stage.Living("penguin", "-0.9 1.6", Stage.Thing("penguin"), 5, size: 0.56f) + Stage.Living("friend", "0.9 1.6", Stage.Thing("penguin"), 5, size: 0.56f)
                + Stage.Still("waves", "0 0.9", Pictures + "waves.png", 4)),
        static painter =>
        {
            // The layers overlap so that no seam shows. The sky goes down to 780 and the mountains
            // to 900, and the water, painted last, covers everything from 760 on.
            painter.Save("water", 750, 1700, static c =>
            {
                Down(c, new(0, 0, 750, 780), 200, 760, new(0x9c, 0xc8, 0xe8), new(0xe8, 0xf2, 0xf4));
                Shape(c, new(0xd4, 0xe4, 0xf0), "M0 760 L120 640 L210 720 L330 600 L470 740 L600 650 L750 740 V900 H0 Z");
                Down(c, new(0, 760, 750, 1700), 760, 1600, new(0x5c, 0xb0, 0xd4), new(0x1e, 0x54, 0x88));
            });
            // what lies in the water is seen through it
            painter.Save("waves", 750, 60, static c => Stroke(c, SKColors.White.WithAlpha(220), 8, "M-10 34 q23 -22 46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0 t46 0"));
            // Both pictures are 20 pixels wider than the block in them, 10 on either side.
            painter.Save("ice", 420, 480, static c => Ice(c, 400));
            painter.Save("half", 220, 480, static c => Ice(c, 200));
        });

    /// <summary>
    /// Only the right edge and the marks near it move with the width, while the height is fixed.
    /// The block goes from 10 to 470 and the tint starts at 100, so 370 of 460 pixels, about four
    /// fifths, are under water. The tint is as wide as the larger picture and is held in by the
    /// block's outline.
    /// </summary>
    static void Ice(SKCanvas c, int width)
    {
        string block = $"M26 10 H{width - 8} L{width + 10} 40 V440 L{width - 20} 470 H30 L10 436 V36 Z";
        Outlined(c, 5, c => Solid(c, new(0xd8, 0xf0, 0xfa), block, 12));
        Within(c, block, () =>
        {
            c.DrawRect(0, 100, 420, 400, Fill(new SKColor(0x3c, 0x94, 0xc4).WithAlpha(110)));
            Stroke(c, SKColors.White.WithAlpha(150), 9, $"M50 130 L90 190 L70 260 M{width - 60} 300 L{width - 90} 350 L{width - 50} 410 M60 50 H110");
        });
    }
}
