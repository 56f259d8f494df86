/*
 * Sets up a cut through a loaf that is partly hidden, and paints the loaf and its half with one
 * method, Loaf. Cutting.Of measures the full length, whatever the cat covers. She is drawn at 6,
 * in front of the loaf at 4, and the halves appear at 7, in front of her and the mice.
 */
namespace ryxTessolin.Art;

/// <summary>Two mice share a loaf. It is longer than it looks: a cat sleeps in front of it, and its end peeps out behind her.</summary>
static class LongBread
{
    const string Pictures = "casualgame/tessolin/riddles/bread/";

    /// <summary>
    /// The loaf is 6.8 long around 0, so the fair cut is at x 0, although the cat at 1.75 makes the
    /// bread seem to end sooner. The halves share the x of the mice, -1.9 and 1.3, so each lies
    /// above its owner.
    /// </summary>
    public static readonly Riddle Riddle = new(47, "bread",
        new("两只老鼠各要半条面包。", "Each mouse wants half of the bread.", "Cada ratón quiere la mitad del pan.", "Cada rato quer metade do pão."),
        new("面包在猫后面还没完呢。", "The bread goes on behind the cat.", "El pan sigue detrás del gato.", "O pão continua atrás do gato."),
        new("快走，别吵醒它！", "And now quickly, before she wakes up!", "¡Y ahora rápido, antes de que despierte!", "E agora rápido, antes que ela acorde!"),
        "PS_Emotion01",
        Cutting.Of(Stage.Backdrop("kitchen"), "0 0.9", "6.8 1.2", $"<SpriteRenderer sprite=\"{Pictures}loaf.png\" sortingOrder=\"4\"/>",
            Stage.Still("one", "-1.9 -2.6", Pictures + "half.png", 7) + Stage.Still("other", "1.3 -2.6", Pictures + "half.png", 7), 3,
            Stage.Living("cat", "1.75 -0.35", Stage.Thing("cat-asleep"), 6, size: 0.68f)
                + Stage.Living("mouse", "-1.9 -5", Stage.Thing("mouse"), 5, size: 0.5f) + Stage.Living("brother", "1.3 -5", Stage.Thing("mouse"), 5, size: 0.5f)),
        static painter =>
        {
            painter.Save("loaf", 700, 140, static c => Loaf(c, 680));
            painter.Save("half", 300, 140, static c => Loaf(c, 280));
        });

    /// <summary>
    /// The picture has to be 20 pixels wider than the length, for a margin of 10 at both ends. The
    /// slashes begin at 80 and follow every 74 pixels until 50 before the length: eight for 680,
    /// and three for 280, at 80, 154 and 228.
    /// </summary>
    static void Loaf(SKCanvas c, int length)
    {
        SKColor crust = new(0xe0, 0x9c, 0x50);
        Outlined(c, 5, c => Solid(c, crust, $"M60 10 H{length - 40} Q{length + 10} 20 {length + 10} 70 Q{length + 10} 120 {length - 40} 130 H60 Q10 120 10 70 Q10 20 60 10 Z", 11));
        for (int x = 80; x < length - 50; x += 74) Shape(c, Palette.Bone, $"M{x} 96 Q{x + 12} 44 {x + 48} 32 Q{x + 34} 76 {x} 96 Z");
    }
}
