/*
 * Builds a puzzle in which a lion calms down once a thorn is pulled from its paw. The cross lion
 * and the two roars are in Before, and the calm lion is in Done at the same position, order and
 * size, so the change shows only in its face and pose. The thorn is stuck with "#off" as its
 * place, while meat and wool are decoys. The callback paints the cross lion itself; the calm one
 * is a shared picture fetched through Stage.
 */
namespace ryxTessolin.Art;

/// <summary>Whoever roars must be hungry. But this one has a meal before it, and something else in its paw.</summary>
static class Thorn
{
    const string Pictures = "casualgame/tessolin/riddles/thorn/";

    /// <summary>
    /// One roar picture serves both sides: it opens to the right, and flipX mirrors it for the
    /// left. The rules name both by path, "#Before/left" and "#Before/right".
    /// </summary>
    public static readonly Riddle Riddle = new(50, "thorn",
        new("狮子发脾气了，让它安静！", "Calm the lion!", "¡Calma al león!", "Acalme o leão!"),
        new("它不饿。看看它的脚！", "It isn't hungry. Look at its paws!", "No tiene hambre. ¡Mírale las patas!", "Ele não está com fome. Olhe as patas!"),
        new("刺拔掉了，多了个朋友！", "One thorn less, one friend more!", "¡Una espina menos, un amigo más!", "Um espinho a menos, um amigo a mais!"),
        "PS_Emotion02",
        $"""
        <object>
          <DragLevelBehavior1 bg_k="#Before/left" find="#Before/right"/>
          {Stage.Backdrop("desert")}
          <object name="Before">
            {Stage.Living("lion", "0 -4.6 0", Pictures + "lion.png", 4, """<TouchSound/><BoxCollider2D size="3 3.4" offset="0 2"/>""", 1.1f)}
            <object name="left" position="-2.2 -1.6 0" scale="0.8 0.8 1"><SpriteRenderer sprite="{Pictures}roar.png" flipX="true" sortingOrder="3"/></object>
            <object name="right" position="2.2 -1.6 0" scale="0.8 0.8 1"><SpriteRenderer sprite="{Pictures}roar.png" sortingOrder="3"/></object>
          </object>
          <object name="Done" active="false">{Stage.Living("lion", "0 -4.6 0", Stage.Thing("lion"), 4, size: 1.1f)}</object>
          {Drags.Stuck("thorn", "-0.55 -4.3 0", Pictures + "thorn.png", 9, "0.8 0.8", "#off")}
          {Stage.Place("off", "-2.7 -5.4 0")}
          {Drags.Decoy("meat", "2.4 -4.7 0", Pictures + "meat.png", 8, "1.7 1.3")}
          {Drags.Decoy("wool", "-2.6 0.9 0", Pictures + "wool.png", 8, "1.3 1.3")}
        </object>
        """,
        static painter =>
        {
            painter.Save("lion", 390, 405, static c =>
            {
                // Moves the origin to the middle of the width (390 / 2) and 8 pixels above the
                // lower edge. The anchor 0.02 of 405 is the same 8 pixels, so the lion's own
                // origin lands on its scene position. The "with" below makes a copy, so the shared
                // lion keeps its mood.
                c.Translate(195, 397);
                (Animals.Lion with { Mood = Mood.Cross }).Draw(c);
            }, "0.5 0.02");
            // The three arcs are centred on y = 130, half the height, so the mirrored copy lines
            // up with this one.
            painter.Save("roar", 170, 260, static c => Outlined(c, 4, static c =>
                Stroke(c, Palette.Red, 15, "M20 90 Q40 130 20 170 M66 60 Q100 130 66 200 M112 30 Q160 130 112 230")));
            // Wide and empty, so that it counts as pulled out wherever it is let go.
            painter.Save("thorn", 190, 190, static c => Outlined(c, 3.5f, static c =>
                Solid(c, Palette.Green, "M88 128 L76 62 L92 74 L108 50 L104 80 L122 84 L104 96 Z", 4)));
            painter.Save("meat", 180, 140, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // The bone comes first, so that the meat covers its lower end and it seems to
                    // stick out.
                    Solid(c, Palette.Bone, "M120 60 L160 30 C170 20 178 34 168 42 C182 44 176 60 164 54 L134 84 Z", 5);
                    Solid(c, new(0xc8, 0x5a, 0x4c), "M20 90 C4 50 60 10 110 34 C150 54 140 110 100 124 C64 136 32 124 20 90 Z", 9);
                });
                Stroke(c, Palette.Cream, 6, "M40 82 C46 56 74 46 98 56");
            });
            painter.Save("wool", 140, 140, static c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Blue, "M70 10 a60 60 0 1 0 0.1 0 Z", 9));
                // The threads end within the ball's radius of 60 around (70, 70), so none hangs
                // over the edge.
                Stroke(c, Lighter(Palette.Blue, 0.5f), 5, "M24 50 Q70 90 120 44 M18 80 Q70 120 124 72 M40 24 Q30 80 70 126 M84 14 Q70 70 108 112");
            });
        });
}
