/*
 * Builds a riddle with one cactus and a pile of four cards, of which the knight is the right one.
 * `Riddle` holds the texts, the scene as XML and a delegate that paints the pictures: the XML is
 * put together when the field is initialised, while the painting waits until the delegate is given
 * a painter. The two halves meet in the file names, so a picture that the scene loads from the
 * folder must be saved by the delegate under the same name. `Knight` supplies the figure for the
 * winning card.
 */
namespace ryxTessolin.Art;

/// <summary>All would like to hug the cactus. Only one is dressed for it.</summary>
static class CactusHug
{
    const string Pictures = "casualgame/tessolin/riddles/cactus/";

    /// <summary>
    /// The 3 handed to Pile.Of counts from zero: rabbit 0, balloon 1, baby 2, knight 3. Whoever
    /// reorders the card names must change it too, or another card wins.
    /// </summary>
    public static readonly Riddle Riddle = new(38, "cactus",
        new("仙人掌想要抱抱，选谁？", "Who can hug the cactus?", "¿Quién puede abrazar al cactus?", "Quem pode abraçar o cacto?"),
        new("点卡片换人，谁不怕刺？", "Tap the cards. Who fears no thorns?", "Toca las cartas. ¿Quién no teme las espinas?", "Toque nas cartas. Quem não teme espinhos?"),
        new("有盔甲，就不怕扎！", "Armour is made for hugs like this!", "¡La armadura sirve para abrazos así!", "A armadura serve para abraços assim!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Backdrop("desert")}
          {Stage.Living("cactus", "-1.9 -1.3 0", Pictures + "cactus.png", 3)}
          {Pile.Of(Pictures, 3, "rabbit", "balloon", "baby", "knight")}
        </object>
        """,
        static painter =>
        {
            painter.Save("cactus", 320, 430, static c =>
            {
                SKColor green = new(0x4d, 0xa0, 0x58);
                Outlined(c, 5, c =>
                {
                    // The arms come before the trunk, which then covers their inner ends at x 160.
                    Limb(c, green, 56, "M160 250 Q50 250 46 150");
                    Limb(c, green, 56, "M160 220 Q270 220 274 110");
                    Solid(c, green, "M160 20 C220 20 226 80 224 140 L216 350 H104 L96 140 C94 80 100 20 160 20 Z", 13);
                    Solid(c, Palette.Earth, "M74 340 H246 L226 420 H94 Z M64 326 H256 V352 H64 Z", 8);
                });
                // The fixed seed gives the same spines on each run, so painting again does not
                // change the picture.
                Random random = new(5);
                for (int i = 0; i < 34; i++)
                {
                    // x stays between 112 and 208, inside the trunk, which is about 96 to 224
                    // wide. Both numbers are taken before the face is tested, so a skipped spine
                    // does not shift the ones after it.
                    float x = 112 + random.NextSingle() * 96, y = 50 + random.NextSingle() * 260;
                    if (y is > 100 and < 200) continue; // its face
                    // These are fractions, and a culture that writes 112,5 would put a comma into
                    // the path, where it separates two coordinates. Invariant formatting keeps the
                    // point.
                    Stroke(c, Palette.Cream, 3.4f, FormattableString.Invariant($"M{x} {y} l-5 -9 M{x} {y} l5 -9"));
                }
                // The random spines stay on the trunk, so the arms get theirs by hand.
                foreach ((int x, int y) in ((int, int)[])[(46, 140), (40, 180), (70, 226), (274, 100), (280, 140), (250, 200)])
                    Stroke(c, Palette.Cream, 3.4f, $"M{x} {y} l-6 -9 M{x} {y} l6 -9");
                // With the origin moved to y 150, the eyes at -10 come to 140 and the mouth at 28
                // to 178, both in the band from 100 to 200 that the spines leave free.
                At(c, 160, 150, 1, static c =>
                {
                    Faces.Eyes(c, Mood.Calm, -10, 32);
                    Faces.Mouth(c, Mood.Glad, 28, 0.8f);
                });
            }, "0.5 0.02");
            Pile.Card(painter, "rabbit", new(0xff, 0xd8, 0xe0), static c => At(c, 140, 350, 0.66f, Animals.Rabbit.Draw));
            Pile.Card(painter, "baby", new(0xff, 0xec, 0xb0), static c =>
                At(c, 140, 330, 0.9f, static c => People.Baby(c, Mood.Glad)));
            Pile.Card(painter, "balloon", new(0xc8, 0xe8, 0xff), static c =>
            {
                // The string goes first, so that the knot, from y 234 to 252, covers its upper
                // end.
                Stroke(c, Palette.Ink, 4, "M140 240 Q120 290 146 350");
                Outlined(c, 4.5f, static c => Solid(c, Palette.Red, "M140 60 C210 60 224 130 206 176 C190 214 160 232 140 238 C120 232 90 214 74 176 C56 130 70 60 140 60 Z M126 252 L140 234 L154 252 Z", 10));
                At(c, 140, 150, 1, static c =>
                {
                    Faces.Eyes(c, Mood.Glad, -8, 28);
                    Faces.Mouth(c, Mood.Glad, 26, 0.8f);
                });
            });
            Pile.Card(painter, "knight", new(0xd4, 0xe8, 0xc8), static c => At(c, 140, 346, 0.76f, Knight.Draw));
        });

    /// <summary>
    /// Each access makes a new Person. `Worn` draws in the figure's own coordinates, where up is
    /// negative: on the card, placed at y 346 and scaled by 0.76, the helmet's top at -394 comes to
    /// about 47.
    /// </summary>
    static Person Knight => new(Palette.Steel)
    {
        Trousers = Palette.Stone, Fringe = "",
        Worn = static c =>
        {
            // The plume is first, so the helmet covers its root. The helmet is an arch that leaves
            // the face open between about -62 and 62, and the grey band then lies over the upper
            // edge of that opening.
            Solid(c, Palette.Red, "M0 -400 C30 -440 70 -430 84 -390 C60 -400 30 -392 10 -378 Z", 5);
            Solid(c, Palette.Steel, "M-94 -210 C-104 -330 -80 -392 0 -394 C80 -392 104 -330 94 -210 L62 -206 L66 -318 C30 -334 -30 -334 -66 -318 L-62 -206 Z", 9);
            Solid(c, Palette.Stone, "M-78 -322 C-40 -350 40 -350 78 -322 L70 -302 C30 -322 -30 -322 -70 -302 Z", 4);
            Solid(c, Lighter(Palette.Steel, 0.3f), "M-42 -196 H42 L36 -120 L0 -96 L-36 -120 Z", 6);
        },
    };
}
