/*
 * Ties three figures to three kinds of tracks and paints both sides. The figures are borrowed from
 * Animals and People and only get their footwear here, and the tracks are plain shapes in one
 * colour, print. Save gives every picture the size of a card, and Twice repeats a single foot to
 * make a trail. The names saved have to be those in the lists for Board.Of.
 */
namespace ryxTessolin.Art;

/// <summary>A bird has claws and a boy has shoes. But look what these three wear on their feet.</summary>
static class StrangeTracks
{
    const string Pictures = "casualgame/tessolin/riddles/tracks/";

    /// <summary>
    /// Read as places in the lists, "0 2" ties the chick to the boots, "1 0" the boy to the webs
    /// and "2 1" the dog to the skis.
    /// </summary>
    public static readonly Riddle Riddle = new(31, "tracks",
        new("这些脚印是谁留下的？", "Who left which tracks?", "¿Quién dejó cada huella?", "Quem deixou cada pegada?"),
        new("看看他们脚上穿着什么。", "Look at what they wear on their feet.", "Mira lo que llevan en los pies.", "Veja o que eles usam nos pés."),
        new("穿什么鞋，留什么印！", "It's the shoes that leave the tracks!", "¡Las huellas las deja el calzado!", "Quem deixa a pegada é o calçado!"),
        "PS_Emotion01",
        Board.Of(Stage.Backdrop("snow"), Pictures, ["chick", "boy", "dog"], ["webs", "skis", "boots"], "0 2; 1 0; 2 1"),
        static painter =>
        {
            Save("chick", static c => At(c, 110, 212, 0.78f, static c =>
            {
                Animals.Chick(c);
                // Boots have to be drawn after the chick, or its own feet would cover them. The
                // boy's flippers follow the same rule.
                Outlined(c, 4, static c => Faces.Pair(c, Palette.Red, "M12 -52 H42 V-28 Q72 -26 72 0 H12 Z", 6));
            }));
            Save("boy", static c => At(c, 110, 204, 0.47f, static c =>
            {
                People.Boy.Draw(c);
                Outlined(c, 8, static c => Faces.Pair(c, Palette.Amber, "M18 -34 C30 -42 46 -42 54 -34 L128 22 Q104 14 92 28 Q74 14 58 26 Q42 12 26 18 Z", 6));
                Outlined(c, 7, static c => Solid(c, Palette.Day, "M-66 -312 H66 V-262 H14 L0 -276 L-14 -262 H-66 Z", 6));
            }));
            Save("dog", static c => At(c, 110, 196, 0.5f, static c =>
            {
                // Here the order is turned round: the skis come first, so that the dog stands on
                // top of them.
                Outlined(c, 7, static c =>
                {
                    Solid(c, Palette.Blue, "M-190 6 Q-196 -40 -168 -44 Q-170 -14 -150 -12 H150 Q172 -10 172 6 Z", 6);
                    Solid(c, Palette.Blue, "M-170 34 Q-176 -4 -150 -8 Q-150 14 -130 16 H170 Q190 18 190 34 Z", 6);
                });
                Animals.Dog.Draw(c);
            }));
            Save("webs", static c => Twice(c, "M44 62 L14 10 Q30 14 36 4 Q44 14 52 4 Q58 14 74 10 Z"));
            Save("boots", static c => Twice(c, "M30 0 C58 0 60 30 54 44 H24 C18 30 14 0 30 0 Z M26 50 H54 C58 70 22 70 26 50 Z"));
            // Skis slide and leave two unbroken lines, so this is the one track that does without
            // Twice.
            Save("skis", static c => Stroke(c, print, 15, "M78 24 V216 M138 24 V216"));

            void Save(string name, Action<SKCanvas> draw) => painter.Save(name, 220, 240, draw);
        });

    /// <summary>
    /// Static fields are set from top to bottom, so this one gets its value after Riddle. That
    /// works as long as the painter, which reads it, isn't run while the Riddle is being built.
    /// </summary>
    static readonly SKColor print = new(0x86, 0x9c, 0xc0);

    /// <summary>
    /// Makes two steps with each foot, left and right by turns, from the bottom of the card to its
    /// top. The outline isn't mirrored, so it has to pass for either foot. The lowest one starts at
    /// 150, which leaves 90 pixels for its height.
    /// </summary>
    static void Twice(SKCanvas c, string foot)
    {
        foreach ((int x, int y) in ((int, int)[])[(34, 150), (116, 108), (34, 62), (116, 20)])
            At(c, x, y, 0.94f, c => Shape(c, print, foot));
    }
}
