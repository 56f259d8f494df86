/*
 * Declares the riddle of a flea that appears once the dog has been enlarged: texts, scene markup
 * and the callback that paints dog and flea. The scene starts with the dog and the finger sign
 * from Fingers, while the flea waits in the inactive object Done. Picture names in the markup and
 * in the Save calls have to agree.
 */
namespace ryxTessolin.Art;

/// <summary>The dog can be touched all over, and no flea is found. Whatever is too small to see has to come nearer.</summary>
static class TinyFlea
{
    const string Pictures = "casualgame/tessolin/riddles/flea/";

    /// <summary>
    /// The dog grows around its own origin, 0.4 1.3, which therefore stays in place at each scale;
    /// the flea is placed on that same point. The picture hangs below it in a child object, so
    /// shifting the child changes which part of the dog is enlarged there.
    /// </summary>
    public static readonly Riddle Riddle = new(66, "flea",
        new("跳蚤在哪儿？", "Where is the flea?", "¿Dónde está la pulga?", "Onde está a pulga?"),
        new("像看照片那样放大它：Shift键加鼠标。", "Look closer, as at a photo: with Shift and the mouse.", "Míralo de cerca, como una foto: con Shift y el ratón.", "Olhe de perto, como uma foto: com Shift e o mouse."),
        new("它正在度假呢！", "It is on holiday!", "¡Está de vacaciones!", "Ela está de férias!"),
        "PS_Emotion01",
        $"""
        <object>
          <ScaleLevelBehavior1 Target="#dog"/>
          {Stage.Backdrop("meadow")}
          <object name="dog" position="0.4 1.3 0"><TouchToScale MinScale="1 1 1" MaxScale="7 7 1" ScaleFactor="8"/><TouchSound/><BoxCollider2D size="3 4" offset="-0.4 -1.8"/>
            <object name="picture" position="-0.3 -3.2" scale="0.25 0.25 1"><SpriteRenderer sprite="{Pictures}dog.png" sortingOrder="4"/></object>
          </object>
          <object name="Before">{Stage.Late(Fingers.Sign("-0.5 -4.4 0"))}</object>
          <object name="Done" active="false">{Stage.Living("flea", "0.4 1.3 0", Pictures + "flea.png", 6)}</object>
        </object>
        """,
        static painter =>
        {
            // Painted four times as large and shown at 0.25, the dog is 3.9 units wide at scale 1;
            // at scale 7 its picture is stretched only 1.75 times. The translation follows the
            // scaling and is multiplied too: 397 becomes 1588, 32 above the lower edge, which is
            // the pivot's 0.02 of 1620.
            painter.Save("dog", 1560, 1620, static c => // fine enough to be seen from near
            {
                c.Scale(4);
                c.Translate(195, 397);
                Animals.Dog.Draw(c);
            }, "0.5 0.02");
            painter.Save("flea", 260, 220, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // The chair is painted first, then body, head and glasses, so that each shape
                    // covers the joint with the one before.
                    Solid(c, Palette.Wood, "M24 196 L70 150 L190 170 L226 128 L238 138 L202 186 V212 H190 V186 L80 168 L36 206 Z", 4);
                    Solid(c, Palette.Red, "M66 138 L196 160 L226 118 L236 126 L200 174 L62 152 Z", 4);
                    Stroke(c, new(0x4c, 0x78, 0x34), 7, "M110 120 L84 98 L66 118 M130 128 L112 152 L84 146 M156 84 L180 62 M146 126 L172 146");
                    Solid(c, new(0x7c, 0xb4, 0x50), "M86 126 C90 90 130 74 160 84 C190 94 190 130 166 142 C136 152 100 150 86 126 Z", 7);
                    Solid(c, new(0x94, 0xc8, 0x60), "M150 80 C148 50 184 36 204 52 C222 68 210 100 186 102 C166 104 152 96 150 80 Z", 6);
                    Stroke(c, new(0x4c, 0x78, 0x34), 5, "M176 46 Q170 22 156 18 M196 46 Q202 22 218 22");
                    Solid(c, Palette.Ink, "M162 66 H214 V78 C206 88 194 84 190 74 H184 C180 86 166 86 162 76 Z", 2);
                });
                Stroke(c, Palette.Ink, 4, "M180 92 q10 6 18 -2");
            });
        });
}
