/*
 * Holds a riddle in which a radio falls silent once its plug is pulled. The plug uses the rule for
 * things that must leave their place, and glides on to "floor"; pillow and cork are decoys that
 * fly home. Before holds the notes, the cable and the waking grandfather, and Done, inactive at
 * first, the sleeping one. The painter draws what the scene names from this riddle's folder, while
 * the other pictures come from Stage.Thing.
 */
namespace ryxTessolin.Art;

/// <summary>The radio has no button left, and a pillow doesn't silence it. But it lives on something.</summary>
static class LoudRadio
{
    const string Pictures = "casualgame/tessolin/riddles/radio/";

    /// <summary>
    /// Socket and plug share the position 2.95 -2.9, and the plug's order 8 against 3 lets it cover
    /// the socket until it is pulled. Both grandfathers have the same position, size and order, so
    /// that one can take the other's place without a jump. A change to one has to be made to the
    /// other.
    /// </summary>
    public static readonly Riddle Riddle = new(65, "radio",
        new("爷爷要睡觉，关掉收音机！", "Grandpa wants to sleep. Turn off the radio!", "El abuelo quiere dormir. ¡Apaga la radio!",
            "O vovô quer dormir. Desligue o rádio!"),
        new("按钮坏了。收音机靠什么唱歌？", "The button is broken. What does a radio live on?", "El botón está roto. ¿De qué vive una radio?",
            "O botão quebrou. De que vive um rádio?"),
        new("终于安静了！", "Silence at last!", "¡Por fin silencio!", "Silêncio, enfim!"),
        "PS_Emotion03",
        $"""
        <object>
          <DragLevelBehavior1 bg_k="#Before/left" find="#Before/right"/>
          {Stage.Backdrop("room")}
          {Stage.Still("table", "0.4 -2.9 0", Pictures + "table.png", 3)}
          {Stage.Living("radio", "0.4 -1.75 0", Pictures + "radio.png", 5, """<TouchSound/><BoxCollider2D size="2.6 1.9" offset="0 1"/>""")}
          <object name="Before">
            <object name="left" position="-1.6 1 0" scale="0.85 0.85 1"><SpriteRenderer sprite="{Pictures}note.png" sortingOrder="6"/></object>
            <object name="right" position="2.4 1.2 0" scale="0.85 0.85 1"><SpriteRenderer sprite="{Pictures}notes.png" sortingOrder="6"/></object>
            {Stage.Still("cable", "1.75 -2.55 0", Pictures + "cable.png", 4)}
            {Stage.Living("grandfather", "-2.2 -5.2 0", Stage.Thing("grandfather"), 7, size: 0.8f)}
          </object>
          <object name="Done" active="false">{Stage.Living("grandfather", "-2.2 -5.2 0", Pictures + "asleep.png", 7, size: 0.8f)}</object>
          {Stage.Still("socket", "2.95 -2.9 0", Pictures + "socket.png", 3)}
          {Drags.Stuck("plug", "2.95 -2.9 0", Pictures + "plug.png", 8, "1 1", "#floor")}
          {Stage.Place("floor", "1.4 -4.9 0")}
          {Drags.Decoy("pillow", "0.2 -5.6 0", Stage.Thing("pillow"), 9, "1.7 1.2")}
          {Drags.Decoy("cork", "-0.4 -4.2 0", Pictures + "cork.png", 9, "1 1.1")}
        </object>
        """,
        static painter =>
        {
            painter.Save("table", 380, 260, static c => Outlined(c, 4.5f, static c =>
            {
                Solid(c, Darker(Palette.Wood, 0.8f), "M40 30 H64 V252 H40 Z M316 30 H340 V252 H316 Z", 5);
                Solid(c, Palette.Wood, "M10 8 H370 V38 H10 Z", 6);
            }));
            // The anchor 0.03 lies about 7 pixels above the lower edge, where the case ends at y
            // 222. So the radio's position, -1.75, is where it stands on the table.
            painter.Save("radio", 290, 230, static c =>
            {
                Outlined(c, 4.5f, static c =>
                {
                    Stroke(c, Palette.Steel, 6, "M220 50 L262 8");
                    // Comes after the aerial, whose foot at y 50 vanishes behind the upper edge of
                    // the case.
                    Solid(c, new(0x3c, 0x9c, 0x94), "M34 46 H256 C274 46 280 56 280 70 V200 C280 214 272 222 256 222 H34 C18 222 10 214 10 200 V70 C10 56 18 46 34 46 Z", 11);
                });
                c.DrawCircle(92, 140, 56, Fill(Palette.Plum));
                // Rings with radii 48, 35, 22 and 9, inside the disc of 56. A fifth would have a
                // negative radius.
                for (int i = 0; i < 4; i++) c.DrawCircle(92, 140, 48 - i * 13, Line(Palette.Mauve, 4));
                Solid(c, Palette.Cream, "M166 78 H260 V118 H166 Z", 4);
                Stroke(c, Palette.Red, 4, "M222 82 V114");
                // Where the button was, a spring sticks out.
                c.DrawCircle(212, 168, 22, Fill(Palette.Plum));
                Stroke(c, Palette.Steel, 4, "M206 172 q14 -10 10 -2 t12 -8 t10 -8 t12 -8");
            }, "0.5 0.03");
            painter.Save("note", 120, 160, static c => Outlined(c, 4, static c =>
            {
                Stroke(c, Palette.Blue, 10, "M70 130 V26 Q104 40 98 76");
                Oval(c, Palette.Blue, 50, 132, 48, 36);
            }));
            painter.Save("notes", 160, 160, static c => Outlined(c, 4, static c =>
            {
                Stroke(c, Palette.Rose, 10, "M56 128 V36 L134 20 V112");
                // The beam runs 4 below the upper ends of the stems and with the same slope, so
                // its thick stroke joins them without a gap.
                Stroke(c, Palette.Rose, 16, "M56 40 L134 24");
                Oval(c, Palette.Rose, 38, 130, 46, 34);
                Oval(c, Palette.Rose, 116, 114, 46, 34);
            }));
            painter.Save("cable", 260, 110, static c => Stroke(c, Palette.Plum, 9, "M10 70 C40 30 80 100 130 96 C180 92 170 30 250 20"));
            painter.Save("socket", 110, 110, static c =>
            {
                // Only the plate is outlined. The hollow and the two holes, 12 to either side of
                // the middle, follow without a rim.
                Outlined(c, 3.5f, static c =>
                    Solid(c, Palette.Cream, "M16 8 H94 Q102 8 102 16 V94 Q102 102 94 102 H16 Q8 102 8 94 V16 Q8 8 16 8 Z", 6));
                c.DrawCircle(55, 55, 32, Fill(Darker(Palette.Cream, 0.84f)));
                foreach (int x in (int[])[43, 67]) c.DrawCircle(x, 55, 6, Fill(Palette.Ink));
            });
            painter.Save("plug", 120, 120, static c =>
            {
                // The bit of cord belongs to the plug's picture, so it moves along when the plug
                // is dragged. It comes first, and the plug covers its upper end.
                Stroke(c, Palette.Plum, 10, "M60 70 Q40 100 12 100");
                Outlined(c, 4, static c => Solid(c, Palette.Red, "M60 24 a34 34 0 1 0 0.1 0 Z", 7));
                c.DrawCircle(60, 58, 13, Fill(Darker(Palette.Red, 0.75f)));
            });
            painter.Save("cork", 100, 120, static c =>
                Outlined(c, 4, static c => Solid(c, Palette.Apricot, "M14 14 H86 L76 108 H24 Z", 7)));
            painter.Save("asleep", 310, 475, static c =>
            {
                // Puts the origin at the middle of the width, 8 pixels above the lower edge. The
                // anchor is the same point: 155 of 310 is 0.5, and 8 of 475 is 0.017. If the size
                // changes, these numbers must change together. The with expression makes a
                // sleeping copy and leaves People.Grandfather as it is.
                c.Translate(155, 467);
                (People.Grandfather with { Mood = Mood.Asleep }).Draw(c);
            }, "0.5 0.017");
        });
}
