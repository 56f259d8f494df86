/*
 * Builds the riddle in which animals stand for the number of their feet. The static Riddle field
 * holds everything: its texts in four languages, the scene as markup, and a callback that draws
 * the pictures which that markup names. Animal writes one draggable answer into the scene, while
 * Feet and Body are drawing steps the callback shares between animals. A picture saved as "dog" is
 * the one the scene asks for as dog.png, so both names must change together.
 */
namespace ryxTessolin.Art;

/// <summary>Animals are added up, neither by size nor by weight: by their feet.</summary>
static class CountingFeet
{
    /// <summary>
    /// Prefix of the picture paths in the scene; the painter below is given only the bare names.
    /// </summary>
    const string Pictures = "casualgame/tessolin/riddles/feet/";

    /// <summary>
    /// The upper row gives the rule: duck plus duck is cat, 2 + 2 = 4 feet. The lower row asks for
    /// an animal that makes another one when a duck's 2 feet are added. Dog and beetle fit, as 4 +
    /// 2 = 6; a beetle in front would need 8 feet, and the snake 2, which no animal on offer has.
    /// The items begin with dog and beetle, in the order of the poses #first and #sum.
    /// </summary>
    public static readonly Riddle Riddle = new(27, "feet",
        new("动物加法，怎么算？", "How do animals add up?", "¿Cómo se suman los animales?", "Como se somam os animais?"),
        new("看看上面那一行，数数脚。", "See the line above, and look at their feet.", "Mira la línea de arriba, y sus patas.", "Veja a linha de cima, e as patas."),
        new("四只脚加两只脚，是六只脚！", "Four feet and two feet make six!", "Cuatro patas y dos patas, ¡seis!", "Quatro patas mais duas, seis!"),
        "PS_Emotion01",
        $"""
        <object>
          <EquationLevelBehavior0 poses="#first Transform; #sum Transform" items="#dog; #beetle; #snake; #snail"/>
          {Stage.Backdrop("paper")}
          {Stage.Still("duck1", "-2.5 2.6 0", Pictures + "duck.png", 2)}{Stage.Label("+", "-1.25 2.6 0", 0.9f)}
          {Stage.Still("duck2", "0 2.6 0", Pictures + "duck.png", 2)}{Stage.Label("=", "1.25 2.6 0", 0.9f)}
          {Stage.Still("cat", "2.5 2.6 0", Pictures + "cat.png", 2)}
          {Pieces.Slot("first", "-2.5 0.2 0", 0.85f, "#7a6a8c")}{Stage.Label("+", "-1.25 0.2 0", 0.9f)}
          {Stage.Still("duck3", "0 0.2 0", Pictures + "duck.png", 2)}{Stage.Label("=", "1.25 0.2 0", 0.9f)}
          {Pieces.Slot("sum", "2.5 0.2 0", 0.85f, "#7a6a8c")}
          {Animal("snail", "-2.7 -3.6 0")}{Animal("beetle", "-0.9 -3 0")}{Animal("snake", "0.9 -3.8 0")}{Animal("dog", "2.6 -3.2 0")}
          {Stage.Hand("0 -4.2 0", "first")}
        </object>
        """,
        static painter =>
        {
            painter.Save("duck", 150, 150, static c =>
            {
                // Two places are two feet. The sum rests on this count, so a change here changes
                // the riddle and not just the picture.
                Feet(c, Palette.Amber, 66, 88);
                Body(c, new(0xff, 0xe0, 0x7a), "M34 44 C34 8 82 8 80 44 C80 54 76 60 74 66 C96 70 118 62 140 48 C144 90 120 116 78 116 C40 116 30 86 44 68 C38 62 34 54 34 44 Z");
                Eye(c, 52, 40, 9, 12);
                Outlined(c, 3, static c => Solid(c, Palette.Amber, "M36 44 C18 40 10 48 10 52 C18 60 32 58 38 54 Z", 3));
            });
            painter.Save("cat", 150, 150, static c =>
            {
                Feet(c, new(0xe0, 0x84, 0x34), 50, 68, 104, 122);
                Body(c, new(0xf2, 0x9a, 0x48), "M20 44 L24 10 L42 24 H56 L72 10 L76 50 H112 C124 44 122 20 134 18 C142 30 136 60 130 70 V112 H44 V84 C26 80 18 64 20 44 Z");
                foreach (int x in (int[])[34, 60]) Eye(c, x, 48, 9, 12);
            });
            painter.Save("dog", 150, 150, static c =>
            {
                // Four places, as many as the cat has; with the duck's two they make the beetle's
                // six.
                Feet(c, new(0xa8, 0x70, 0x44), 46, 64, 104, 122);
                Body(c, new(0xc8, 0x8c, 0x58), "M8 60 C6 44 24 40 30 30 C40 14 68 16 72 36 L74 56 H112 L134 28 L140 34 L130 70 V112 H40 V80 C20 82 10 74 8 60 Z");
                Eye(c, 40, 42, 9, 12);
                Outlined(c, 3, static c => Solid(c, new(0x84, 0x54, 0x38), "M58 26 C80 24 84 50 78 70 C62 72 56 50 58 26 Z", 3));
                c.DrawCircle(12, 56, 6, Fill(Palette.Ink));
            });
            painter.Save("beetle", 150, 150, static c =>
            {
                // Six separate strokes, three to a side, are the six feet of the answer. They come
                // before the body, which then covers their inner ends.
                Outlined(c, 3, static c => Stroke(c, Palette.Plum, 7, "M44 50 L16 34 M36 76 H6 M44 102 L18 124 M106 50 L134 34 M114 76 H144 M106 102 L132 124"));
                Body(c, Palette.Red, "M75 34 C116 34 124 74 116 100 C108 130 42 130 34 100 C26 74 34 34 75 34 Z");
                Shape(c, Palette.Plum, "M48 46 C50 14 100 14 102 46 C90 38 60 38 48 46 Z");
                Stroke(c, Palette.Plum, 5, "M75 42 V122 M54 70 v1 M96 70 v1 M58 98 v1 M92 98 v1");
                foreach (int x in (int[])[66, 84]) Eye(c, x, 32, 9, 11);
            });
            painter.Save("snake", 150, 150, static c =>
            {
                Outlined(c, 4, static c => Limb(c, Palette.Green, 22, "M40 42 C110 40 120 76 74 80 C20 84 30 122 72 120 H128"));
                Eye(c, 38, 38, 9, 12);
                Stroke(c, Palette.Red, 4, "M28 46 L12 50 M18 48 L10 42");
            });
            painter.Save("snail", 150, 150, static c =>
            {
                Outlined(c, 3.4f, static c => Stroke(c, new(0xd8, 0xb8, 0x8c), 6, "M20 56 L12 30 M32 54 L38 28"));
                Body(c, new(0xd8, 0xb8, 0x8c), "M10 118 C8 84 8 66 14 54 C20 44 40 44 42 60 C44 84 52 100 70 100 H140 C142 112 136 120 128 120 H20 Z");
                Eye(c, 26, 64, 8, 11);
                Outlined(c, 3.4f, static c => Solid(c, Palette.Amber, "M92 34 A36 36 0 1 0 92.1 34 Z", 7));
                Stroke(c, Palette.Earth, 5, "M92 50 a20 20 0 1 0 20 20 a10 10 0 1 0 -12 10");
            });
        });

    /// <summary>
    /// The name serves twice, as the object's name, which the items list refers to with a #, and as
    /// the name of its picture.
    /// </summary>
    static string Animal(string name, string place) => Pieces.Term(name, place, $"{Pictures}{name}.png", more: Stage.EndsHand);

    /// <summary>
    /// Draws one leg for each x in places: down from 104 to 138, then 7 to the left, the way the
    /// animals face. For x = 66 that is "M66 104 V138 H59". Call it before Body, whose lower edge
    /// lies at 112 or further down and hides the upper ends of the legs.
    /// </summary>
    static void Feet(SKCanvas c, SKColor color, params int[] places) => Outlined(c, 3.4f, c =>
    {
        foreach (int x in places) Stroke(c, color, 9, $"M{x} 104 V138 H{x - 7}");
    });

    /// <summary>
    /// Paints the filled shape with its own outline, over whatever was drawn before it; limbs that
    /// should seem to come from behind go first, eyes and beaks afterwards.
    /// </summary>
    static void Body(SKCanvas c, SKColor color, string path) => Outlined(c, 4, c => Solid(c, color, path, 6));
}
