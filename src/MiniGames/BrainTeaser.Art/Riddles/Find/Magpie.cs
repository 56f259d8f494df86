/*
 * Builds a riddle with a full shelf above and the same shelf below, from which three glittering
 * things are gone. The list of things fixes where each one stands, and PlaceOf turns a name into a
 * place on either shelf. Shelf uses it to set out what is there, and the Riddle field uses it
 * again to put the spots exactly where the taken things would be. The callback paints one shelf
 * picture for both, the eight things and the bird.
 */
namespace ryxTessolin.Art;

/// <summary>A magpie has been at the shelf. She takes whatever glitters.</summary>
static class Magpie
{
    const string Pictures = "casualgame/tessolin/riddles/magpie/";
    /// <summary>
    /// Heights of the two shelves' middles. They are 3.95 apart and a shelf is 3.8 high, so there
    /// is a small gap between them.
    /// </summary>
    const float Above = 2.1f, Below = -1.85f;

    /// <summary>
    /// The order is the layout: the first four stand on the upper board, the rest on the lower one.
    /// This list and the next must stay above Riddle, whose initializer reads them, because static
    /// fields are set from top to bottom.
    /// </summary>
    static readonly string[] things = ["plant", "trophy", "books", "ball", "vase", "clock", "mug", "candle"];
    /// <summary>
    /// Each name must also be in things, and the question speaks of 3. The first one gets the
    /// pointing hand, as Spots.Of gives that to index 0.
    /// </summary>
    static readonly string[] taken = ["trophy", "clock", "candle"];

    static (float X, float Y) PlaceOf(string thing, float middle)
    {
        // Four columns, 1.65 apart and centred on 0, in two rows. The clock has index 5, so column
        // 1 and the lower row: -0.825 and, on the shelf above, 2.1 - 0.78 = 1.32. An unknown name
        // gives -1 and, with no error, a place left of the shelf at -4.125.
        int i = Array.IndexOf(things, thing);
        return (i % 4 * 1.65f - 2.475f, middle + (i < 4 ? 0.92f : -0.78f));
    }

    /// <summary>
    /// The lower shelf gets the things without the taken ones, but their places still come from the
    /// full list, so the gaps stay open. The pictures to show when a spot is found are made from
    /// taken as well, and therefore match the spots index by index. Spots of 1.5 by 1.6 don't
    /// overlap, since columns are 1.65 and rows 1.7 apart.
    /// </summary>
    public static readonly Riddle Riddle = new(18, "magpie",
        new("下面的架子少了3样东西。点一点它们的位置！", "3 things are missing below. Touch their places!", "Abajo faltan 3 cosas. ¡Toca sus lugares!",
            "Faltam 3 coisas embaixo. Toque nos lugares!"),
        new("喜鹊最爱闪闪发光的东西。", "Magpies love whatever glitters.", "A las urracas les gusta lo que brilla.", "As pegas adoram o que brilha."),
        new("小偷长着翅膀！", "The thief had wings!", "¡El ladrón tenía alas!", "O ladrão tinha asas!"),
        "PS_Emotion01",
        $"""
        <object>
          <FindLevelBehavior1 Item="#first" Target="#second"/>
          {Stage.Backdrop("room", "#d0dcf4")}
          {Shelf("shelf", Above, things)}{Shelf("lower", Below, things.Except(taken))}
          {Spots.Of([.. taken.Select(static thing => PlaceOf(thing, Above))], [.. taken.Select(static thing => PlaceOf(thing, Below))], "1.5 1.6",
              [.. taken.Select(static thing => $"{Pictures}{thing}.png")], pointed: true)}
          {Stage.Living("magpie", "-1.5 -5.9", Pictures + "magpie.png", 6)}
        </object>
        """,
        static painter =>
        {
            painter.Save("shelf", 710, 380, static c => Outlined(c, 5, static c =>
            {
                Solid(c, Palette.Wood, "M10 10 H700 V370 H10 Z", 8);
                Solid(c, Darker(Palette.Wood, 0.66f), "M28 26 H682 V176 H28 Z M28 200 H682 V350 H28 Z", 0);
            }));
            Save("plant", static c =>
            {
                Solid(c, Palette.Green, "M60 84 C20 80 10 40 20 20 C44 30 56 50 60 84 C60 40 70 16 84 8 C96 30 90 60 64 84 C80 60 100 54 112 56 C108 80 90 90 60 90 Z", 5);
                Solid(c, Palette.Earth, "M30 84 H92 L84 136 H38 Z", 5);
            });
            Save("trophy", static c =>
            {
                // The handles come first, so that the cup covers their ends; the mug is painted
                // the same way.
                Stroke(c, Palette.Gold, 9, "M34 30 C4 26 12 70 42 70 M88 30 C118 26 110 70 80 70");
                Solid(c, Palette.Gold, "M28 16 H94 C94 70 80 84 68 88 V112 H92 V136 H30 V112 H54 V88 C42 84 28 70 28 16 Z", 7);
            });
            Save("books", static c =>
            {
                Solid(c, Palette.Red, "M14 32 H40 V136 H14 Z", 5);
                Solid(c, Palette.Blue, "M42 20 H70 V136 H42 Z", 5);
                Solid(c, Palette.Green, "M72 40 L96 34 L116 130 L92 136 Z", 5);
            });
            Save("ball", static c =>
            {
                Solid(c, Palette.Blue, "M60 46 A45 45 0 1 1 59 46 Z", 7);
                Stroke(c, Palette.Cream, 9, "M20 80 Q60 110 100 80");
            });
            Save("vase", static c => Solid(c, Palette.Rose, "M42 22 H80 C74 44 78 50 92 70 C108 100 92 136 80 136 H42 C30 136 14 100 30 70 C44 50 48 44 42 22 Z", 7));
            Save("clock", static c =>
            {
                Solid(c, Palette.Gold, "M24 44 A16 16 0 0 1 50 26 Z M72 26 A16 16 0 0 1 98 44 Z M30 136 L42 116 H52 Z M92 136 L80 116 H70 Z", 3);
                Solid(c, Palette.Gold, "M61 32 A48 48 0 1 1 60 32 Z", 7);
                c.DrawCircle(61, 80, 34, Fill(Palette.Cream));
                Stroke(c, Palette.Ink, 5, "M61 56 V80 L78 88");
            });
            Save("mug", static c =>
            {
                Stroke(c, Palette.Cream, 11, "M86 72 C118 68 118 116 84 112");
                Solid(c, Palette.Cream, "M22 50 H90 V124 Q90 136 78 136 H34 Q22 136 22 124 Z", 7);
                Shape(c, Palette.Red, "M56 112 C30 92 38 72 56 84 C74 72 82 92 56 112 Z");
            });
            Save("candle", static c =>
            {
                Solid(c, Palette.Cream, "M50 40 H72 V100 H50 Z", 4);
                Solid(c, Palette.Apricot, "M61 10 C76 26 70 40 61 40 C52 40 46 26 61 10 Z", 3);
                Solid(c, Palette.Gold, "M40 96 H82 V110 H68 V122 H94 V136 H28 V122 H54 V110 H40 Z", 5);
            });
            // The last argument puts the picture's anchor at the bird's feet instead of its
            // middle.
            painter.Save("magpie", 260, 220, static c => Outlined(c, 5, static c =>
            {
                Stroke(c, Palette.Ink, 9, "M112 170 V210 H130 M142 170 V210 H160");
                Solid(c, Palette.Ink, "M10 186 L70 110 L100 150 Z", 5);
                Solid(c, new(0x38, 0x3c, 0x58), "M60 126 C70 80 130 90 158 70 C160 20 222 20 222 64 C222 130 180 180 120 178 C90 176 64 160 60 126 Z", 8);
                Solid(c, SKColors.White, "M130 110 C170 100 196 110 200 116 C190 160 150 178 118 176 Z", 4);
                Solid(c, Palette.Stone, "M218 52 L252 66 L218 76 Z", 3);
                c.DrawCircle(196, 54, 8, Fill(SKColors.White));
                c.DrawCircle(199, 54, 4, Fill(Palette.Ink));
            }), "0.5 0.03");

            // Gives the things one size and one outline, so that any of them fits any place on the
            // shelf.
            void Save(string name, Action<SKCanvas> draw) => painter.Save(name, 122, 146, c => Outlined(c, 4, draw));
        });

    /// <summary>
    /// Sets the shelf at sorting order 2 and the things at 4, in front of it. Invariant formatting
    /// keeps the point in the numbers on systems that write a decimal comma, which would break the
    /// markup.
    /// </summary>
    static string Shelf(string name, float middle, IEnumerable<string> stand) => FormattableString.Invariant(
        $"<object name=\"{name}\" position=\"0 {middle}\"><SpriteRenderer sprite=\"{Pictures}shelf.png\" sortingOrder=\"2\"/></object>")
        + string.Concat(stand.Select(thing =>
        {
            (float x, float y) = PlaceOf(thing, middle);
            return Stage.Still(thing, FormattableString.Invariant($"{x} {y}"), $"{Pictures}{thing}.png", 4);
        }));
}
