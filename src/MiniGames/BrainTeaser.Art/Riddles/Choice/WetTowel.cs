/*
 * Declares one riddle as data: its texts, the scene as an XML string, and a painter that draws
 * pictures for that scene. At the start "Before" shows the sad wet dog over a puddle, while "Done"
 * is switched off and holds the dry dog at the same spot. Names tie the two halves together: what
 * the layout reads as Pictures plus "puddle.png" is what the painter saves as "puddle".
 */
namespace ryxTessolin.Art;

/// <summary>All of them dry the dog, but only the towel gets wet itself.</summary>
static class WetTowel
{
    const string Pictures = "casualgame/tessolin/riddles/towel/";

    /// <summary>
    /// Pieces.Choice gets the folder and four names, and the painter saves a picture under each of
    /// them, so renaming one means changing both places.
    /// </summary>
    public static readonly Riddle Riddle = new(88, "towel",
        new("什么东西，越擦干别人，自己越湿？", "What gets wetter the more it dries?", "¿Qué se moja más cuanto más seca?", "O que fica mais molhado quanto mais seca?"),
        new("它把水留给了自己。", "It keeps all the water.", "Se queda con toda el agua.", "Ele fica com toda a água."),
        new("小狗干了，毛巾湿了！", "A dry dog, and a dripping towel!", "Perro seco, ¡toalla empapada!", "Cachorro seco, toalha encharcada!"),
        "PS_Emotion01",
        $"""
        <object>
          {Stage.Backdrop("kitchen", "#cfe8ff")}
          <object name="Before">{Stage.Living("wet", "-1.2 -2.6 0", Stage.Thing("dog-sad"), 3)}{Stage.Still("puddle", "-1.2 -2.65 0", Pictures + "puddle.png", 2)}</object>
          <object name="Done" active="false">{Stage.Living("dry", "-1.2 -2.6 0", Stage.Thing("dog"), 3)}</object>
          {Pieces.Choice(Pictures, 1, "1.9 -0.9 0", "1.7 1.8", [("dryer", "-2.65 -4.1 0"), ("towel", "-0.85 -4.1 0"), ("sun", "0.95 -4.1 0"), ("wind", "2.7 -4 0")])}
        </object>
        """,
        static painter =>
        {
            painter.Save("puddle", 460, 90, static c =>
            {
                Oval(c, new(0x8f, 0xc8, 0xee), 230, 45, 440, 74);
                Stroke(c, SKColors.White.WithAlpha(200), 6, "M90 36 q24 -10 52 -8 M300 60 q30 4 52 -4");
            });
            painter.Save("dryer", 190, 180, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    Solid(c, new(0x9c, 0x62, 0xb8), "M86 92 H130 L138 168 H96 Z", 6);
                    Solid(c, new(0xc8, 0x8c, 0xdc), "M44 34 H120 C168 34 168 110 120 110 H44 Z", 9);
                    Solid(c, Palette.Ink, "M18 44 H48 V100 H18 Z", 4);
                });
                // An SVG arc that ends where it starts draws nothing, so this near circle ends 1
                // pixel beside its start.
                Stroke(c, Palette.Cream, 7, "M118 56 a16 16 0 1 0 1 0");
            });
            painter.Save("towel", 170, 190, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Palette.Cream, "M20 26 C60 14 112 14 150 26 V160 C110 172 60 172 20 160 Z", 8);
                Solid(c, Palette.Red, "M20 112 C60 124 110 124 150 112 V134 C110 146 60 146 20 134 Z", 4);
                Stroke(c, Palette.Mauve.WithAlpha(120), 4, "M86 18 V166");
            }));
            painter.Save("sun", 180, 180, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    Stroke(c, Palette.Amber, 12, "M90 8 V28 M90 152 V172 M8 90 H28 M152 90 H172 M32 32 L46 46 M134 134 L148 148 M148 32 L134 46 M46 134 L32 148");
                    // The top of the disc is at 40 and the upper ray stops at 28, which leaves 12
                    // pixels between the two paths.
                    Solid(c, Palette.Amber, "M90 40 A50 50 0 1 0 90.1 40 Z", 8);
                });
                // A collection expression has no type of its own, so foreach needs the cast. The
                // eyes sit 16 pixels to either side of the middle at 90.
                foreach (int x in (int[])[74, 106]) Eye(c, x, 84, 12, 16);
                Stroke(c, Palette.Ink, 4.5f, "M76 106 Q90 118 104 106");
            });
            painter.Save("wind", 170, 200, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Palette.Stone, "M76 130 H94 V176 H130 V192 H40 V176 H76 Z", 5);
                for (int i = 0; i < 3; i++)
                {
                    c.Save();
                    // Turns the canvas about the hub, to 0, 120 and 240 degrees. Without Save and
                    // Restore the turns would add up, and the third blade, at 120 + 240 = 360,
                    // would cover the first.
                    c.RotateDegrees(i * 120, 85, 78);
                    Solid(c, Palette.Day, "M85 78 C60 60 60 18 84 14 C112 18 110 56 85 78 Z", 5);
                    c.Restore();
                }
                c.DrawCircle(85, 78, 13, Fill(Palette.Red));
            }));
        });
}
