/*
 * Holds one click riddle as data: its texts, a scene written as markup, and a painter that draws
 * the scene's pictures. The scene string is put together once, when the static field is
 * initialised, and Thing fills in the three wrong places to search. The painter is a delegate that
 * does its work when called, handing each picture to Save under a short name. Only these names tie
 * scene and painter together, so a picture must be called the same in both.
 */
namespace ryxTessolin.Art;

/// <summary>Ears stick out of the bush, but they are leaves. Beside a hat lies a wand, and everybody knows what hats are for.</summary>
static class HiddenRabbit
{
    const string Pictures = "casualgame/tessolin/riddles/rabbit/";

    /// <summary>
    /// MainItem and OtherItems point at object names in the scene, so renaming the hat or one of
    /// the others means changing both places. tip.png has order 4, just under the hat at 5, which
    /// hides its lower end. The whole rabbit starts inactive and has order 9, so it stands before
    /// hat and wand once shown.
    /// </summary>
    public static readonly Riddle Riddle = new(4, "rabbit",
        new("兔子藏在哪儿？", "Where does the rabbit hide?", "¿Dónde se esconde el conejo?", "Onde o coelho se esconde?"),
        new("问问魔术师吧。", "Ask a magician.", "Pregúntale a un mago.", "Pergunte a um mágico."),
        new("兔子当然在帽子里！", "Where else but in the hat!", "¡En el sombrero, claro!", "Na cartola, é claro!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior3 MainItem="#hat" OtherItems="#bush; #burrow; #carrots"/>
          {Stage.Backdrop(Pictures + "glade.png")}
          {Thing("bush", "-1.9 1.1 0", "3.2 2.2", 3)}
          {Thing("burrow", "2 0.5 0", "2.4 1.5", 3)}
          {Thing("carrots", "-2.3 -3.6 0", "2 1.5", 6)}
          <object name="hat" position="1.7 -2.5 -1">
            <ClickBehavior/><TouchSound/><BoxCollider2D size="2.2 1.9"/>
            <object name="StaticRabbit" position="0.1 0.72 0"><Animator controller="casualgame/tessolin/moves/breathing.xml"/><SpriteRenderer sprite="{Pictures}tip.png" sortingOrder="4"/></object>
            <object name="picture"><SpriteRenderer sprite="{Pictures}hat.png" sortingOrder="5"/></object>
            <object name="Stick" position="-1.3 -0.9 0" rotation="0 0 12"><SpriteRenderer sprite="{Pictures}wand.png" sortingOrder="7"/></object>
            <object name="MovingRabbit" active="false">
              <object name="picture"><Animator controller="casualgame/tessolin/moves/hovering.xml"/><SpriteRenderer sprite="{Pictures}rabbit.png" sortingOrder="9"/></object></object>
          </object>
        </object>
        """,
        static painter =>
        {
            painter.Save("glade", 750, 1700, Glade);
            painter.Save("bush", 340, 280, Bush);
            // Later shapes cover earlier ones: the mound comes first, then the dark hole on top of
            // it.
            painter.Save("burrow", 260, 170, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Earth, "M10 160 C10 60 70 14 130 14 C190 14 250 60 250 160 Z", 8);
                Shape(c, Palette.Ink, "M62 160 C62 100 94 70 130 70 C166 70 198 100 198 160 Z");
            }));
            painter.Save("carrots", 220, 160, static c => Outlined(c, 4, static c =>
            {
                // Leaves go first, so that the root covers the point where they meet. For x = 40
                // the root is 14 to 66 wide at the top and 30 to 50 at the tip. The numbers are
                // whole, so plain interpolation writes no decimal sign here.
                foreach (int x in (int[])[40, 110, 180])
                {
                    Stroke(c, Palette.Green, 10, $"M{x} 92 q-12 -40 -26 -58 M{x} 92 v-70 M{x} 92 q12 -40 26 -58");
                    Solid(c, new(0xff, 0x84, 0x24), $"M{x - 26} 96 C{x - 20} 78 {x + 20} 78 {x + 26} 96 L{x + 10} 150 H{x - 10} Z", 5);
                }
            }));
            painter.Save("hat", 240, 200, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Plum, "M56 40 H184 L174 160 H66 Z", 8);
                // The opening spans 50 to 190, a little wider than the crown's upper edge at 56 to
                // 184, and so hides that edge. The brim comes last and covers the crown's foot.
                c.DrawOval(120, 42, 70, 15, Fill(Palette.Ink));
                Solid(c, Palette.Red, "M64 124 H176 L174 150 H66 Z", 4);
                Solid(c, Palette.Plum, "M14 160 C50 146 190 146 226 160 C226 184 190 192 120 192 C50 192 14 184 14 160 Z", 6);
            }));
            painter.Save("tip", 40, 50, static c => Outlined(c, 3.4f, static c =>
                Solid(c, SKColors.White, "M10 48 C4 20 14 6 20 6 C28 6 36 20 30 48 Z", 4)));
            painter.Save("wand", 190, 30, static c => Outlined(c, 3.4f, static c =>
            {
                Solid(c, Palette.Ink, "M8 8 H182 V22 H8 Z", 3);
                Solid(c, SKColors.White, "M8 8 H36 V22 H8 Z M154 8 H182 V22 H154 Z", 3);
            }));
            painter.Save("rabbit", 300, 420, Rabbit);
        });

    /// <summary>
    /// The name serves twice, as object name and as picture file: "bush" is what OtherItems finds
    /// as #bush and also leads to bush.png.
    /// </summary>
    static string Thing(string name, string place, string size, int order) =>
        Stage.Touchable(name, place, $"BoxCollider2D size=\"{size}\"", $"{Pictures}{name}.png", order);

    static void Glade(SKCanvas c)
    {
        // The sky reaches down to 800 while the grass begins near 700, so the overlap leaves no
        // gap at the horizon.
        Down(c, new(0, 0, 750, 800), 100, 760, new(0xa9, 0xd6, 0xea), new(0xf1, 0xf6, 0xe4));
        // A fixed seed makes the glade come out the same on each painting. Both loops draw from
        // this one sequence, so an extra call in the first would move every tuft in the second.
        Random random = new(3);
        // Trees stand 68 apart but are 124 wide at the foot, so they overlap into a closed wood.
        // Their tops lie between 420 and 540, and the grass painted next hides their feet at 800.
        for (int i = 0; i < 12; i++)
        {
            float x = i * 68, top = 420 + random.NextSingle() * 120;
            // Path data needs a point as decimal sign. Under a culture with a comma, 471.3 would
            // be read as two numbers and spoil the path.
            Shape(c, new(0x9c, 0xcf, 0xb4), FormattableString.Invariant($"M{x} {top} L{x + 62} 800 H{x - 62} Z"));
        }
        Light(c, "M0 730 C240 690 520 700 750 736 V1700 H0 Z", new(0, 700), new(0, 1600), new(0x88, 0xc4, 0x60), new(0x46, 0x88, 0x42));
        for (int i = 0; i < 90; i++)
        {
            // Tufts root at 780 or lower and rise at most 17, which keeps them on the grass.
            float x = random.NextSingle() * 750, y = 780 + random.NextSingle() * 900;
            Stroke(c, new SKColor(0x35, 0x74, 0x3a).WithAlpha(90), 4,
                FormattableString.Invariant($"M{x} {y} l-5 -13 M{x} {y} l1 -17 M{x} {y} l7 -12"));
        }
    }

    static void Bush(SKCanvas c)
    {
        SKColor leaves = new(0x4d, 0x97, 0x55);
        Outlined(c, 4, c =>
        {
            // The long leaves come before the bush, whose body then covers their lower ends at
            // 130.
            Solid(c, Lighter(leaves, 0.3f), "M120 130 C92 70 100 20 118 12 C140 20 150 76 142 130 Z M190 130 C186 76 200 22 222 14 C238 26 238 84 214 130 Z", 6);
            Solid(c, leaves, "M30 260 C-6 220 20 160 60 160 C60 110 120 92 156 116 C196 84 262 104 270 156 C322 156 336 226 304 260 Z", 10);
        });
        Stroke(c, Darker(leaves, 0.7f), 4, "M122 116 C120 80 118 54 118 34 M206 116 C208 80 214 56 220 36 M80 210 q14 -16 30 0 M170 180 q14 -16 30 0 M230 222 q14 -16 30 0");
    }

    static void Rabbit(SKCanvas c) => Outlined(c, 5, static c =>
    {
        SKColor fur = SKColors.White, shade = new(0xe4, 0xdc, 0xe6);
        Solid(c, fur, "M104 160 C70 90 76 16 108 10 C142 14 150 90 142 160 Z M162 160 C154 90 164 14 196 10 C228 18 232 90 198 160 Z", 7);
        Shape(c, Lighter(Palette.Rose, 0.4f), "M110 140 C92 90 98 40 110 34 C126 44 128 96 126 140 Z M178 140 C176 96 182 42 196 34 C208 44 208 92 190 140 Z");
        Solid(c, fur, "M86 270 C50 330 66 406 150 406 C234 406 250 330 214 270 Z", 9);
        c.DrawOval(150, 344, 40, 44, Fill(shade));
        // The head follows ears and body because it hides the ears' ends at 160 and the top of the
        // body at 270. Nose, mouth and eyes must come after it.
        Solid(c, fur, "M62 212 C62 150 108 128 150 128 C192 128 238 150 238 212 C238 262 196 286 150 286 C104 286 62 262 62 212 Z", 9);
        Solid(c, Palette.Rose, "M138 214 C138 206 162 206 162 214 C162 224 154 228 150 228 C146 228 138 224 138 214 Z", 3);
        Stroke(c, Palette.Ink, 4, "M150 228 V238 M130 240 Q142 252 150 238 Q158 252 170 240");
        // Eyes lie 38 and cheeks 62 to either side of the middle at x = 150, so change both
        // numbers of a pair together.
        foreach (int x in (int[])[112, 188]) c.DrawOval(x, 196, 9, 12, Fill(Palette.Ink));
        foreach (int x in (int[])[88, 212]) c.DrawOval(x, 230, 13, 8, Fill(Palette.Rose.WithAlpha(110)));
    });
}
