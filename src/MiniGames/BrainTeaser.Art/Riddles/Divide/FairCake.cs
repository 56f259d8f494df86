/*
 * Sets up a cut through a cake and paints the cake and the plate with a half on it. Cutting.Of
 * gets no height for the counts, so the shares aren't told, and it is asked for the hand that
 * shows how to cut. The same picture of a half is shown twice, whichever way the cut went. Berry
 * is shared by both pictures.
 */
namespace ryxTessolin.Art;

/// <summary>Both want the bigger half, but there is no such thing. And the stripe of cream doesn't run through the middle.</summary>
static class FairCake
{
    const string Pictures = "casualgame/tessolin/riddles/faircake/";

    /// <summary>
    /// The hand goes from -3, 1.7 to -0.6, 4.1, while the cake's corner is at -2.3, 3.2. So it
    /// takes off only a small triangle, 0.8 by 0.8, and shows the movement without giving away the
    /// answer.
    /// </summary>
    public static readonly Riddle Riddle = new(17, "faircake",
        new("切蛋糕！两个人都想要大的一半。", "Cut the cake! Both want the bigger half.", "¡Corta la tarta! Los dos quieren la mitad más grande.",
            "Corte o bolo! Os dois querem a metade maior."),
        new("什么时候谁的一半都不小？", "When is neither half the smaller one?", "¿Cuándo no hay ninguna mitad más pequeña?", "Quando nenhuma metade é a menor?"),
        new("两半一样大，谁也没话说！", "No half is bigger than the other!", "¡Ninguna mitad es mayor que la otra!", "Nenhuma metade é maior que a outra!"),
        "PS_Emotion01",
        Cutting.Of(Stage.Backdrop("table"), "0 1.6", "4.6 3.2", $"<SpriteRenderer sprite=\"{Pictures}cake.png\" sortingOrder=\"4\"/>",
            Stage.Still("one", "-1.75 1.6", Pictures + "half.png", 4) + Stage.Still("other", "1.75 1.6", Pictures + "half.png", 4), null,
            Stage.Living("girl", "-1.7 -5", Stage.Thing("girl"), 5, size: 0.75f)
                + Stage.Living("boy", "1.2 -5", Stage.Thing("boy"), 5, size: 0.75f), hand: true),
        static painter =>
        {
            painter.Save("cake", 490, 350, static c => Outlined(c, 5, static c =>
            {
                Solid(c, chocolate, "M15 15 H475 V335 H15 Z", 11);
                // The stripe's middle is at 161 and the cake's at 245. A cut along the cream would
                // leave 146 pixels on one side and 314 on the other.
                Solid(c, Palette.Cream, "M148 15 H174 V335 H148 Z", 5);
                foreach ((int x, int y) in ((int, int)[])[(80, 90), (80, 250), (250, 90), (400, 90), (250, 250), (400, 250), (325, 170)])
                    Berry(c, x, y);
            }));
            painter.Save("half", 330, 330, static c => Outlined(c, 5, static c =>
            {
                // This is the whole plate: the arc stops a pixel short of its start, since it
                // would draw nothing if both were the same.
                Solid(c, SKColors.White, "M165 12 A153 153 0 1 1 164 12 Z", 10);
                c.DrawCircle(165, 165, 118, Line(Palette.Steel, 4));
                Solid(c, chocolate, "M85 65 H245 V265 H85 Z", 9);
                foreach ((int x, int y) in ((int, int)[])[(130, 120), (200, 120), (165, 205)]) Berry(c, x, y);
            }));
        });

    /// <summary>
    /// Cake and half share this colour. It is set after Riddle, in the order of the text, so the
    /// painter may read it only once the Riddle is built.
    /// </summary>
    static readonly SKColor chocolate = new(0x8c, 0x58, 0x3c);

    /// <summary>
    /// Drawn around 0, 0 and moved into place by At, so x and y are the berry's middle. The cream
    /// reaches 30 pixels around it, which is the distance to keep from an edge.
    /// </summary>
    static void Berry(SKCanvas c, int x, int y) => At(c, x, y, 1, static c =>
    {
        c.DrawCircle(0, 0, 30, Fill(Palette.Cream));
        Solid(c, Palette.Red, "M0 22 C-26 6 -24 -18 0 -16 C24 -18 26 6 0 22 Z", 4);
        Shape(c, Palette.Green, "M-14 -16 L0 -8 L14 -16 L0 -24 Z");
    });
}
