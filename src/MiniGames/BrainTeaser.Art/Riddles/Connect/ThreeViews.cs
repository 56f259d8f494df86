/*
 * Ties three animals to the view that each has of the elephant, and paints the six cards. Save
 * fixes the size of a card, and Photo builds on it: it lays down a white frame and a green ground
 * before the elephant is drawn. The view from the front uses the elephant that Animals has, while
 * those from above and below are drawn here in the same colour. Board.Of finds the pictures by the
 * names in its lists.
 */
namespace ryxTessolin.Art;

/// <summary>Three photographs of one elephant: each friend sees him from where he is, above, below or in front.</summary>
static class ThreeViews
{
    const string Pictures = "casualgame/tessolin/riddles/views/";

    /// <summary>
    /// The middles of the four feet, seen from below. They are gone through twice, once for the
    /// legs inside the body's outline and once for the soles and toes on top, so both passes stay
    /// in line.
    /// </summary>
    static readonly (int X, int Y)[] feet = [(70, 76), (150, 76), (70, 158), (150, 158)];

    /// <summary>
    /// By their places, "0 1" ties the bird to the view from above, "1 2" the mouse to the one from
    /// below and "2 0" the lion to the one from the front.
    /// </summary>
    public static readonly Riddle Riddle = new(79, "views",
        new("大象的照片分别是谁拍的？", "Who took which photo of the elephant?", "¿Quién hizo cada foto del elefante?", "Quem tirou cada foto do elefante?"),
        new("他们从哪里看大象？", "From where does each one see the elephant?", "¿Desde dónde ve cada uno al elefante?", "De onde cada um vê o elefante?"),
        new("同一头大象，三张照片！", "One elephant, three points of view!", "¡Un elefante, tres puntos de vista!", "Um elefante, três pontos de vista!"),
        "PS_Emotion01",
        Board.Of(Stage.Backdrop("meadow"), Pictures, ["bird", "mouse", "lion"], ["front", "above", "below"], "0 1; 1 2; 2 0"),
        static painter =>
        {
            Save("bird", static c =>
            {
                Cloud(c, new(0xa8, 0xd4, 0xee), 110, 208, 1.6f);
                At(c, 110, 196, 0.52f, Animals.Bird);
            });
            Save("mouse", static c =>
            {
                Stroke(c, Palette.Green, 8, "M30 220 l-8 -60 M48 220 l2 -80 M176 220 l4 -76 M196 220 l8 -56");
                At(c, 110, 220, 0.34f, Animals.Mouse.Draw);
            });
            Save("lion", static c => At(c, 104, 222, 0.55f, Animals.Lion.Draw));
            Photo("front", static c => At(c, 110, 196, 0.44f, Animals.Elephant.Draw));
            // The elephant looks towards the top of the picture. Tail, trunk and ears are drawn
            // first, so that body and head cover the places where they are joined.
            Photo("above", static c => Outlined(c, 4, static c =>
            {
                Stroke(c, skin, 7, "M110 178 Q120 194 108 204");
                Stroke(c, skin, 17, "M110 70 Q112 40 100 26");
                Solid(c, Darker(skin, 0.92f), "M94 66 C40 40 34 100 88 92 Z M126 66 C180 40 186 100 132 92 Z", 5);
                Solid(c, skin, "M110 84 C160 84 162 184 110 186 C58 184 60 84 110 84 Z", 8);
                Solid(c, skin, "M110 52 C142 52 142 104 110 104 C78 104 78 52 110 52 Z", 6);
            }));
            Photo("below", static c =>
            {
                Outlined(c, 4, static c =>
                {
                    Solid(c, Lighter(skin, 0.25f), "M110 40 C166 40 170 190 110 192 C50 190 54 40 110 40 Z", 8);
                    foreach ((int x, int y) in feet) c.DrawCircle(x, y, 31, Fill(skin));
                });
                foreach ((int x, int y) in feet)
                {
                    c.DrawCircle(x, y + 3, 20, Fill(Darker(skin, 0.84f)));
                    // The outer toes sit a little lower than the middle one, which bends the row:
                    // for a foot at y 76 they are at 59, 54 and 59.
                    foreach (int toe in (int[])[-15, 0, 15]) c.DrawOval(x + toe, y - 22 + Math.Abs(toe) / 3, 6, 5, Fill(Palette.Cream));
                }
            });

            void Save(string name, Action<SKCanvas> draw) => painter.Save(name, 220, 240, draw);

            // The frame is 10 pixels wide at the top and the sides but 26 at the bottom, like an
            // instant photograph. The subject is drawn last and isn't clipped, so it has to be
            // kept inside by its own measures.
            void Photo(string name, Action<SKCanvas> draw) => Save(name, c =>
            {
                Outlined(c, 3, static c => c.DrawRect(18, 12, 184, 216, Fill(SKColors.White)));
                c.DrawRect(28, 22, 164, 180, Fill(new(0xb8, 0xdc, 0x9c)));
                draw(c);
            });
        });

    /// <summary>
    /// Taken from the elephant itself, so that the two photographs drawn here match the one from
    /// the front. It is set after Riddle, in the order of the text, and read only when the painter
    /// runs.
    /// </summary>
    static readonly SKColor skin = Animals.Elephant.Color;
}
