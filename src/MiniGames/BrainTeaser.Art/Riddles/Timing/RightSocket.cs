/*
 * Declares a riddle in which a plug moves up and down and has to be sent left into the socket with
 * three holes. The level behavior gets plug and right socket by name; the other sockets and the
 * wall behind them are the wrong ends of the way. Before and Done show the same lamp dark and
 * bright. The callback paints the plug, the three sockets in one loop, and both lamps through
 * Lamp.
 */
namespace ryxTessolin.Art;

/// <summary>Three sockets wait for the plug. It only goes into the one that has as many holes as it has pins.</summary>
static class RightSocket
{
    const string Pictures = "casualgame/tessolin/riddles/socket/";

    /// <summary>
    /// The sockets are 1.5 high and 2.2 apart, which leaves gaps of 0.7. The plug's collider is
    /// only 0.5 high and can slip through, so the wall at x -4 is there to catch it.
    /// </summary>
    public static readonly Riddle Riddle = new(81, "socket",
        new("让灯亮起来！", "Make the lamp shine!", "¡Enciende la lámpara!", "Acenda a lâmpada!"),
        new("数一数插头有几只脚。", "Count the plug's pins.", "Cuenta las patas del enchufe.", "Conte os pinos do plugue."),
        new("合得来，才会亮！", "It takes a good match to shine!", "¡Hay que encajar para brillar!", "É preciso combinar para brilhar!"),
        "PS_Emotion01",
        $"""
        <object>
          <ItemMoveLevelBehavior Item1="#plug" Item2="#three" vertical="false" Threshold="-1.55" offset2="1.5 0 0" Ani="#miss"/>{Swinging.Miss("0 0 0")}
          {Stage.Backdrop("room", "#8c94b4")}
          {Swinging.Item("plug", "2.4 0 0", "2.4 -3.3 0; 2.4 2.1 0", 2.8f, "BoxCollider2D size=\"1.5 0.5\"", Pictures + "plug.png", 8, "IsListenClick=\"true\" toLeft=\"true\" ToLeftSpeed=\"11\"", "<object name=\"Target\" position=\"-6.6 0\"/>")}
          {Swinging.Mark("two", "-2.5 1.6 0", "BoxCollider2D size=\"1.5 1.5\"", Pictures + "two.png", 4)}
          {Swinging.Mark("four", "-2.5 -0.6 0", "BoxCollider2D size=\"1.5 1.5\"", Pictures + "four.png", 4)}
          {Swinging.Mark("three", "-2.5 -2.8 0", "BoxCollider2D size=\"1.5 1.5\"", Pictures + "three.png", 4)}
          {Swinging.Trap("wall", "-4 0", "0.6 20")}
          <object name="Before">{Stage.Still("dark", "0 2.6 0", Pictures + "lamp.png", 3)}</object>
          <object name="Done" active="false">{Stage.Still("bright", "0 2.6 0", Pictures + "light.png", 3)}</object>
        </object>
        """,
        static painter =>
        {
            painter.Save("plug", 240, 90, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // Three pins, to match the socket called three. They reach to x 70, past the
                    // body's edge at 64, and the body painted next hides their ends.
                    foreach (int y in (int[])[27, 45, 63]) Solid(c, Palette.Steel, $"M10 {y - 5} H70 V{y + 5} H10 Z", 2);
                    Solid(c, Palette.Plum, "M64 12 H120 C140 12 150 30 160 38 H236 V52 H160 C150 60 140 78 120 78 H64 Z", 7);
                });
            });
            foreach ((string name, int holes) in ((string, int)[])[("two", 2), ("three", 3), ("four", 4)])
                painter.Save(name, 160, 160, c =>
                {
                    Outlined(c, 4.5f, static c => Solid(c, Palette.Cream, "M20 10 H140 q10 0 10 10 V140 q0 10 -10 10 H20 q-10 0 -10 -10 V20 q0 -10 10 -10 Z", 7));
                    c.DrawCircle(80, 80, 54, Fill(Darker(Palette.Cream, 0.86f)));
                    // Sets the holes 24 apart around the middle: two at 68 and 92, three at 56, 80
                    // and 104, four from 44 to 116. Dividing by 2f matters for even numbers; a
                    // whole division would turn 1 / 2 into 0 and push two holes down to 80 and
                    // 104.
                    for (int i = 0; i < holes; i++) c.DrawCircle(80, 80 + (i - (holes - 1) / 2f) * 24, 8, Fill(Palette.Ink));
                });
            painter.Save("lamp", 500, 500, static c => Lamp(c, false));
            painter.Save("light", 500, 500, static c => Lamp(c, true));
        });

    /// <summary>
    /// Both states share canvas and shapes, so the lamp doesn't move when it lights up. Only the
    /// glow and the colour of the bulb differ.
    /// </summary>
    static void Lamp(SKCanvas c, bool shines)
    {
        // Comes first to lie behind the lamp. Radius 196 around y 300 ends at 496, just inside the
        // picture.
        if (shines) Glow(c, 250, 300, 196, new SKColor(0xff, 0xe8, 0x90).WithAlpha(220));
        Outlined(c, 4.5f, c =>
        {
            Stroke(c, Palette.Plum, 8, "M250 0 V190");
            // The shade follows and ends at y 290, the bulb's middle, so only the lower half of
            // the bulb peeps out.
            c.DrawCircle(250, 290, 34, Fill(shines ? Palette.Gold : Palette.Stone));
            Solid(c, Palette.Red, "M226 180 H274 C330 210 350 250 356 290 H144 C150 250 170 210 226 180 Z", 9);
        });
    }
}
