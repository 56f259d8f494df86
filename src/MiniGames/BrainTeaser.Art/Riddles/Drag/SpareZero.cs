/*
 * Builds a puzzle in which the zero of a speed sign serves as the missing wheel of a car. The
 * sign's picture holds just the 5; the zero is a piece of its own, laid on the sign by its scene
 * position, so taking it away turns 50 into 5. The rules tie "#zero" to "#axle", while doughnut
 * and warning triangle are decoys. Positions in the markup and pixels in the callback depend on
 * each other, so sign, zero, car and axle must be changed together.
 */
namespace ryxTessolin.Art;

/// <summary>The doughnut is round, but soft and small. A round thing of the right size stands beside the road for all to read.</summary>
static class SpareZero
{
    const string Pictures = "casualgame/tessolin/riddles/zero/";

    /// <summary>
    /// At 100 pixels to a unit, the zero starts 2.42 - 1.85 = 0.57 right of the sign's middle and
    /// 1.7 + 1.5 = 3.2 above its foot. That is pixel (222, 160) of the sign: level with the middle
    /// of the disc, and right of the painted 5.
    /// </summary>
    public static readonly Riddle Riddle = new(39, "zero",
        new("汽车少了一个轮子！", "The car has lost a wheel!", "¡Al coche le falta una rueda!", "Falta uma roda no carro!"),
        new("看看路牌上写着什么。", "Read the sign.", "Lee la señal.", "Leia a placa."),
        new("现在限速五，慢慢开！", "Now the sign says 5. So drive slowly!", "Ahora la señal dice 5. ¡Conduce despacio!",
            "Agora a placa diz 5. Dirija devagar!"),
        "PS_Emotion02",
        $"""
        <object>
          <DragLevelBehavior4 matchTotalNum="1" MergeSpeed="9" Precision="1.2" useNewPoses="false" IsReturn="true" DragBehaviors="#zero" TargetPoses="#axle"/>
          {Stage.Backdrop("meadow")}
          {Stage.Still("road", "0 -4.9 0", Pictures + "road.png", 2)}
          {Stage.Living("car", "-0.6 -4.6 0", Pictures + "car.png", 5, """<TouchSound/><BoxCollider2D size="4.6 1.6" offset="0 1.6"/>""")}
          {Stage.Place("axle", "1 -4.05 0")}
          {Stage.Still("sign", "1.85 -1.5 0", Pictures + "sign.png", 3)}
          {Drags.Loose("zero", "2.42 1.7 0", Pictures + "zero.png", 8, "1.1 1.2")}
          {Drags.Decoy("doughnut", "-2.7 -0.9 0", Pictures + "doughnut.png", 8, "1 1")}
          {Drags.Decoy("triangle", "-0.9 -0.4 0", Pictures + "triangle.png", 8, "1.5 1.3")}
        </object>
        """,
        static painter =>
        {
            painter.Save("road", 760, 190, static c =>
            {
                c.DrawRect(0, 0, 760, 190, Fill(new(0x86, 0x82, 0x92)));
                Stroke(c, Palette.Cream.WithAlpha(190), 9, "M40 104 h90 M230 104 h90 M420 104 h90 M610 104 h90");
            });
            painter.Save("car", 520, 290, static c =>
            {
                Outlined(c, 5, static c =>
                {
                    Solid(c, Palette.Blue, "M120 110 C150 40 180 20 240 20 H300 C350 20 380 60 400 110 L470 126 C500 134 506 160 504 210 H16 C10 160 30 126 70 118 Z", 12);
                    Solid(c, Palette.Steel, "M404 196 H436 V236 H404 Z", 4);
                    c.DrawCircle(120, 214, 58, Fill(Palette.Plum));
                });
                Shape(c, new(0xbc, 0xe6, 0xf6), "M150 108 C170 60 190 44 236 44 V108 Z M252 44 H298 C336 46 356 76 370 108 H252 Z");
                c.DrawCircle(120, 214, 28, Fill(Palette.Steel));
                // Where the other wheel was.
                Shape(c, Palette.Plum, "M358 210 a62 62 0 0 1 124 0 Z");
                // This stub shows where the wheel belongs. Its middle is at x = 420, like that of
                // the arch. The car's anchor is at about pixel (260, 273), and "axle" lies 1.6
                // right of it and 0.55 above, at about (420, 218). If the arch moves, "axle" has
                // to follow.
                Solid(c, Palette.Steel, "M412 196 H428 V222 H412 Z", 3);
                Solid(c, Palette.Gold, "M484 150 C500 150 502 172 488 174 Z", 3);
            }, "0.5 0.06");
            painter.Save("sign", 330, 480, static c =>
            {
                Outlined(c, 5, static c =>
                {
                    Solid(c, Palette.Steel, "M153 260 H177 V476 H153 Z", 5);
                    c.DrawCircle(165, 160, 152, Fill(Palette.Red));
                });
                c.DrawCircle(165, 160, 126, Fill(SKColors.White));
                // The 5 ends at about x = 144, left of the disc's middle at 165, to leave the
                // right half free for the zero.
                Stroke(c, Palette.Ink, 20, "M138 114 H86 L80 158 C106 138 146 150 144 186 C142 224 90 226 72 204");
            }, "0.5 0");
            painter.Save("zero", 120, 124, static c =>
            {
                // The ring reaches out to 45 + 11 = 56, nearly the 58 of the car's painted wheel,
                // so it passes for a wheel. It has no outline, so that on the sign it looks
                // painted like the 5.
                c.DrawCircle(60, 62, 45, Line(Palette.Ink, 22));
                c.DrawCircle(60, 62, 9, Fill(Palette.Ink));
            });
            painter.Save("doughnut", 100, 100, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // Its outer radius is 29 + 13.5 = 42.5, clearly less than the wheel's 58. The
                    // narrower icing goes on top and leaves a rim of dough on both sides.
                    c.DrawCircle(50, 50, 29, Line(Palette.Apricot, 27));
                });
                c.DrawCircle(50, 50, 29, Line(Palette.Rose, 17));
                Stroke(c, Palette.Cream, 4, "M26 34 l6 4 M50 18 v6 M76 38 l-6 4 M72 68 l-4 -6 M44 80 l2 -6 M22 60 l6 -2");
            });
            painter.Save("triangle", 160, 140, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, Palette.Red, "M80 10 L150 128 H10 Z", 8));
                Shape(c, Palette.Cream, "M80 48 L120 112 H40 Z");
            });
        });
}
