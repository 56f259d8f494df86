/*
 * Builds a riddle in which a hat has to land on a penguin that glides to and fro. The template
 * sets up the scene, whose parts find each other by object name, and the lambda at the end paints
 * the pictures. The two meet by name alone: what is saved as "hat" is asked for as Pictures +
 * "hat.png", so a new name is needed in both places.
 */
namespace ryxTessolin.Art;

/// <summary>Whoever drops the hat when the penguin is below it misses him. He is somewhere else by then.</summary>
static class SkatingPenguin
{
    const string Pictures = "casualgame/tessolin/riddles/skater/";

    /// <summary>
    /// Hat and penguin share one moving component, but the hat's two places are equal and its speed
    /// is 0, so it hangs still. The penguin goes 2.7 to either side. Its head is a child 1.5 above
    /// its middle, so the target "#penguin/head" travels with it.
    /// </summary>
    public static readonly Riddle Riddle = new(55, "skater",
        new("给滑冰的企鹅戴上帽子！", "Put the hat on the skating penguin!", "¡Ponle el gorro al pingüino patinador!", "Coloque o gorro no pinguim patinador!"),
        new("帽子掉下来也要时间。", "A hat needs a moment to fall.", "El gorro tarda un momento en caer.", "O gorro leva um instante para cair."),
        new("瞄准它要去的地方！", "Aim where he will be!", "¡Apunta adonde va a estar!", "Mire para onde ele vai estar!"),
        "PS_Emotion01",
        $"""
        <object>
          <ItemMoveLevelBehavior Item1="#hat" Item2="#penguin" Threshold="-1.4" offset2="0 1.75 0" CompletePos1="#penguin/head" Ani="#miss"/>{Swinging.Miss("0 1.4 0")}
          {Stage.Backdrop("snow")}
          {Stage.Still("ice", "0 -4.1 0", Pictures + "ice.png", 2)}
          {Swinging.Item("hat", "0 3.3 0", "0 3.3 0; 0 3.3 0", 0, "BoxCollider2D size=\"1 0.5\" offset=\"0 -0.2\"", Pictures + "hat.png", 9, "IsListenClick=\"true\" DownScale=\"1.4\"")}
          {Swinging.Item("penguin", "2.5 -2.4 0", "-2.7 -2.4 0; 2.7 -2.4 0", 2.4f, "BoxCollider2D size=\"1.3 2.7\"", Pictures + "penguin.png", 5, "", "<object name=\"head\" position=\"0 1.5\"/>")}
          {Swinging.Trap("ground", "0 -5", "20 1")}
        </object>
        """,
        static painter =>
        {
            painter.Save("ice", 730, 130, static c =>
            {
                Oval(c, SKColors.White, 365, 65, 720, 120);
                Oval(c, new(0xa8, 0xdc, 0xf2), 365, 62, 690, 100);
                Stroke(c, SKColors.White, 5, "M150 60 l70 -14 M420 84 l110 -20 M300 40 l50 -8");
            });
            painter.Save("hat", 130, 110, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Green, "M22 74 C20 34 46 22 65 22 C84 22 110 34 108 74 Z", 7);
                // Comes after the green, because the brim starts at y 70 and hides the hat's lower
                // edge at 74.
                Solid(c, Palette.Cream, "M14 70 H116 q8 16 0 32 H14 q-8 -16 0 -32 Z", 5);
                c.DrawCircle(65, 18, 14, Fill(Palette.Cream));
            }));
            painter.Save("penguin", 260, 330, static c =>
            {
                c.Translate(130, 300);
                c.Scale(0.88f);
                // The skates come before the penguin, which is painted over them.
                Stroke(c, Palette.Steel, 10, "M-86 14 H-6 M10 14 H94");
                Stroke(c, Palette.Ink, 6, "M-50 -2 V12 M50 -2 V12");
                Animals.Penguin(c);
            });
        });
}
