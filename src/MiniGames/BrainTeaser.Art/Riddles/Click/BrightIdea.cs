/*
 * Sets up a riddle in which none of the four things standing in the room is the answer. The layout
 * gives IdeaLevelBehavior the man, the books, the coffee and the lamp as OtherItems, and names no
 * main item. "Done" starts switched off and holds the glad man and a shining bulb. The painter
 * draws both versions of the man through one local function, then the things around him.
 */
namespace ryxTessolin.Art;

/// <summary>Who is at a loss for an idea presses the bulb in the corner. He is, too, and so it is his.</summary>
static class BrightIdea
{
    const string Pictures = "casualgame/tessolin/riddles/idea/";

    /// <summary>
    /// The glad man stands at the same -0.4, -4.6 as the puzzled one, with sorting order 8 against
    /// 6, so he covers him when "Done" is switched on. In the same way the bulb has 9 and lies
    /// above the question mark with 8.
    /// </summary>
    public static readonly Riddle Riddle = new(86, "idea",
        new("给他一个好主意！", "Give him a bright idea!", "¡Dale una idea brillante!", "Dê a ele uma ideia brilhante!"),
        new("other", "other", "other", "other"),
        new("想不出来？点灯泡就对了！", "No idea? The bulb has one!", "¿Sin ideas? ¡Para eso está la bombilla!", "Sem ideias? A lâmpada tem uma!"),
        "PS_Emotion01",
        $"""
        <object>
          <IdeaLevelBehavior OtherItems="#man; #books; #coffee; #lamp"/>
          {Stage.Backdrop("bedroom")}
          {Stage.Standing("man", -0.4f, -4.6f, 2.2f, 4, Pictures + "puzzled.png", 6)}
          {Stage.Standing("books", -2.6f, -4.4f, 1.9f, 1.7f, Pictures + "books.png", 5)}
          {Stage.Standing("coffee", 1.5f, -5.3f, 1.2f, 1.3f, Pictures + "coffee.png", 7)}
          {Stage.Standing("lamp", 2.4f, -4.2f, 1.7f, 3.4f, Pictures + "lamp.png", 5)}
          {Stage.Living("question", "-0.4 0.3 0", Pictures + "question.png", 8, moves: "hovering")}
          <object name="Done" active="false">
            {Stage.Still("glad", "-0.4 -4.6 0", Pictures + "glad.png", 8)}
            {Stage.Living("bulb", "-0.4 0.5 0", Pictures + "bulb.png", 9, moves: "hovering")}
          </object>
        </object>
        """,
        static painter =>
        {
            // The with expression makes a copy, so the shared People.Father keeps his own clothes.
            // The glad picture uses this copy with its mood unchanged.
            Person man = People.Father with { Cloth = SKColors.White };
            Save("puzzled", man with { Mood = Mood.Puzzled });
            Save("glad", man);
            painter.Save("bulb", 230, 250, static c =>
            {
                // The glow comes first to lie behind the glass. Its radius of 114 around x 115
                // just fits the width of 230.
                Glow(c, 115, 105, 114, Palette.Gold.WithAlpha(220));
                Outlined(c, 4, static c =>
                {
                    Solid(c, Palette.Gold, "M115 30 C180 30 190 100 156 132 C146 144 144 152 144 162 H86 C86 152 84 144 74 132 C40 100 50 30 115 30 Z", 9);
                    Solid(c, Palette.Steel, "M86 164 H144 V190 C144 206 86 206 86 190 Z", 5);
                });
                Stroke(c, Palette.Amber, 6, "M100 160 V112 L115 124 L130 112 V160");
            });
            painter.Save("question", 110, 150, static c => Outlined(c, 5, static c =>
                Stroke(c, SKColors.White, 17, "M24 48 C16 6 92 2 88 46 C86 74 54 70 54 100 M54 134 V135")));
            painter.Save("books", 200, 180, static c => Outlined(c, 4, static c =>
            {
                // Three books, 42 pixels high each, are stacked without a gap from 172 up to 46.
                // The cream blocks end at the right edge of their book, so a book that is moved
                // needs its block moved too.
                Solid(c, Palette.Red, "M10 130 H184 V172 H10 Z", 6);
                Solid(c, Palette.Blue, "M26 88 H192 V130 H26 Z", 6);
                Solid(c, Palette.Green, "M14 46 H170 V88 H14 Z", 6);
                Solid(c, Palette.Cream, "M164 138 H184 V164 H164 Z M172 96 H192 V122 H172 Z M150 54 H170 V80 H150 Z", 2);
            }), "0.5 0.04");
            painter.Save("coffee", 130, 140, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // The handle is a whole ring from x 78 to 118. The cup, painted next, hides
                    // its left part.
                    c.DrawCircle(98, 92, 20, Line(SKColors.White, 11));
                    Solid(c, SKColors.White, "M14 56 H96 C96 110 86 132 55 132 C24 132 14 110 14 56 Z", 6);
                });
                Shape(c, new(0x6b, 0x42, 0x2c), "M20 60 H90 L88 72 H22 Z");
                Stroke(c, SKColors.White.WithAlpha(170), 6, "M40 44 q-10 -12 0 -22 M66 44 q-10 -12 0 -22");
            }, "0.5 0.04");
            // It has no bulb.
            painter.Save("lamp", 180, 360, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Steel, "M84 110 H98 V330 H84 Z", 4);
                Solid(c, Palette.Plum, "M40 330 H142 V350 H40 Z", 4);
                // The shade reaches down to 116 and the pole starts at 110, so these 6 pixels of
                // overlap join them.
                Solid(c, Palette.Apricot, "M58 12 H124 L170 116 H12 Z", 8);
                Solid(c, Palette.Ink, "M80 118 H102 V140 H80 Z", 2);
            }), "0.5 0.03");

            // Both pictures of the man share size and anchor, or he would jump when they change.
            // His zero point is at 412 of 420, which leaves 8 pixels below, about the 0.02 given
            // as the anchor's height.
            void Save(string name, Person person) => painter.Save(name, 300, 420, c =>
            {
                c.Translate(150, 412);
                person.Draw(c);
            }, "0.5 0.02");
        });
}
