/*
 * Holds a riddle in which a pin, put to either wheel, lets a lorry pass under a bridge. The level
 * element names the lorry and the place "through" it moves to, while the pin's targets are two
 * empty objects that hang on the lorry and mark its wheels. Saw and hammer are decoys that fly
 * home. The painter draws the pictures, and its measures have to agree with the positions in the
 * scene.
 */
namespace ryxTessolin.Art;

/// <summary>Neither the bridge nor the lorry can be sawn. But a part of the lorry is only air.</summary>
static class FlatTyre
{
    const string Pictures = "casualgame/tessolin/riddles/tyre/";

    /// <summary>
    /// The heights are tight. At 100 pixels a unit, the underside of the bridge lies at -1.65. The
    /// lorry's roof is about 3.09 above its position: at -4.7 it reaches -1.61 and is too high, at
    /// -5.05 it reaches -1.96 and fits. The bridge's order 7 against the lorry's 5 lets the lorry
    /// pass behind the pillar.
    /// </summary>
    public static readonly Riddle Riddle = new(25, "tyre",
        new("卡车只高了一点点！", "The lorry is just a little too high!", "¡Al camión le sobran dos dedos de altura!",
            "O caminhão é só um pouquinho alto demais!"),
        new("卡车的哪一部分里面只有空气？", "Which part of the lorry is only air?", "¿Qué parte del camión es solo aire?",
            "Que parte do caminhão é só ar?"),
        new("嘶——过去了！", "Pssssst… and it fits!", "Pssssst… ¡y ya cabe!", "Pssssst… e agora cabe!"),
        "PS_Emotion02",
        $"""
        <object>
          <DragLevelBehavior0 blank="#lorry" moveTargetOfBlank="#through"/>
          {Stage.Backdrop("street")}
          {Stage.Still("bridge", "1.9 -2.85 0", Pictures + "bridge.png", 7)}
          <object name="lorry" position="-2 -4.7 0"><TouchSound/><BoxCollider2D size="3.2 2.4" offset="0 1.7"/>
            <object name="tyre" position="-0.9 0.42 0"/><object name="front" position="0.93 0.42 0"/>
            {Stage.Figure(Pictures + "lorry.png", 5)}</object>
          {Stage.Place("through", "0.7 -5.05 0")}
          {Drags.Fitting("pin", "3.35 0.45 0", Pictures + "pin.png", 9, "1 1.2", "#lorry/tyre; #lorry/front", rules: """target="#lorry" """)}
          {Drags.Decoy("saw", "0.8 0.2 0", Pictures + "saw.png", 9, "2.2 1")}
          {Drags.Decoy("hammer", "2.1 0.4 0", Pictures + "hammer.png", 9, "1.3 1.6")}
        </object>
        """,
        static painter =>
        {
            painter.Save("bridge", 440, 600, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    Solid(c, Palette.Stone, "M330 150 H430 V590 H330 Z", 10);
                    Solid(c, Lighter(Palette.Stone, 0.2f), "M20 60 H440 V180 H20 Z", 10);
                    Solid(c, Palette.Steel, "M10 40 H440 V64 H10 Z", 5);
                });
                // The joints of the two courses are staggered, as in masonry, and drawn after the
                // outlining so that they get no rim.
                Stroke(c, Darker(Palette.Stone, 0.8f), 4, "M20 120 H440 M110 64 V120 M230 64 V120 M350 64 V120 M60 120 V178 M170 120 V178 M290 120 V178 "
                    + "M332 250 H428 M332 330 H428 M332 410 H428 M332 490 H428 M380 180 V250 M380 330 V410 M380 490 V586");
            }, "0.5 0.5");
            painter.Save("lorry", 350, 330, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    Solid(c, Palette.Apricot, "M10 14 H226 V236 H10 Z", 12);
                    Solid(c, Palette.Blue, "M232 100 H300 C316 120 330 150 336 180 V246 H232 Z", 10);
                    Solid(c, Palette.Steel, "M8 232 H338 V262 H8 Z", 5);
                    // Wheels at 84 and 272 lie 91 left and 97 right of the picture's middle, 175.
                    // The objects "tyre" at -0.9 and "front" at 0.93 follow them, so whoever moves
                    // a wheel must move its object too.
                    foreach (int x in (int[])[84, 272]) c.DrawCircle(x, 274, 48, Fill(Palette.Plum));
                });
                Shape(c, new(0xbc, 0xe6, 0xf6), "M250 116 H294 C304 130 312 146 316 164 H250 Z");
                foreach (int x in (int[])[84, 272])
                {
                    c.DrawCircle(x, 274, 24, Fill(Palette.Steel));
                    c.DrawCircle(x, 274, 8, Fill(Palette.Plum));
                }
                Stroke(c, Palette.Cream, 9, "M40 80 H196 M40 126 H196 M40 172 H196");
            }, "0.5 0.02");
            painter.Save("pin", 100, 130, static c => Outlined(c, 4, static c =>
            {
                Stroke(c, Palette.Steel, 7, "M50 50 V120");
                // An arc that ends where it starts draws nothing. So it ends 0.1 further on, and Z
                // closes the gap: a circle from y 10 down to 58, which covers the needle's upper
                // end.
                Solid(c, Palette.Red, "M50 10 a24 24 0 1 0 0.1 0 Z", 6);
            }));
            painter.Save("saw", 230, 110, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Steel, "M70 24 L220 44 V74 L206 66 L192 80 L178 68 L164 82 L150 70 L136 84 L122 72 L108 86 L94 74 L80 88 L70 80 Z", 5);
                Solid(c, Palette.Wood, "M14 14 H74 V96 H14 C4 70 4 40 14 14 Z", 7);
            }));
            painter.Save("hammer", 140, 170, static c => Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Wood, "M60 40 H80 V162 H60 Z", 5);
                Solid(c, Palette.Steel, "M20 12 H108 C124 14 132 28 132 50 C118 40 110 46 108 52 H20 Z", 6);
            }));
        });
}
