/*
 * Describes a click riddle whose right item is the door itself, with three keys as wrong ones. The
 * scene holds the door in two states, and the painter draws both on the same frame, so that the
 * open picture fits exactly over the shut one. Frame paints the light behind the door, and each
 * leaf drawn after it decides how much of that light is left. Key ties a key's object to the
 * picture saved under its colour.
 */
namespace ryxTessolin.Art;

/// <summary>Three keys lie there, and one fits the lock. But a slit of light shows that nobody has locked the door.</summary>
static class OpenDoor
{
    const string Pictures = "casualgame/tessolin/riddles/door/";

    /// <summary>
    /// Static fields are set in the order they are written, so these colours are ready before
    /// Riddle is built.
    /// </summary>
    static readonly SKColor wood = new(0x9a, 0x5e, 0x3c), lamp = new(0xff, 0xd4, 0x4a);

    public static readonly Riddle Riddle = new(14, "door",
        new("怎么打开这扇门？", "How does this door open?", "¿Cómo se abre esta puerta?", "Como se abre esta porta?"),
        new("门缝里怎么有光？", "Why is there light beside the door?", "¿Por qué se ve luz junto a la puerta?", "Por que há luz ao lado da porta?"),
        new("门根本没锁！", "Nobody had locked it!", "¡No estaba cerrada con llave!", "Ninguém tinha trancado!"),
        "PS_Emotion01",
        $"""
        <object>
          <ClickLevelBehavior0 MainItem="#door" OtherItems="#key-red; #key-blue; #key-green"/>
          {Stage.Backdrop("room")}
          <object name="door" position="0 0.35 0"><ClickBehavior/><TouchSound/><BoxCollider2D size="3.4 6.8"/>
            <object name="shut"><SpriteRenderer sprite="{Pictures}shut.png" sortingOrder="3"/></object>
            <object name="Done" active="false"><SpriteRenderer sprite="{Pictures}open.png" sortingOrder="4"/>
              {Stage.Living("dog", "0.2 -2.9 0", Stage.Thing("dog"), 5, size: 0.62f)}</object></object>
          {Key("red", "-2.2 -4.5 0")}
          {Key("blue", "0 -4.5 0")}
          {Key("green", "2.2 -4.5 0")}
        </object>
        """,
        static painter =>
        {
            painter.Save("shut", 420, 720, static c =>
            {
                // The frame goes first, because the leaf must cover its light. The opening runs to
                // x = 362 and the leaf ends at 340, which leaves a slit of 22.
                Frame(c);
                Outlined(c, 4, static c => Solid(c, wood, "M62 54 H340 V690 H62 Z", 9)); // a hand's breadth is missing to the right
                Outlined(c, 3, static c => Solid(c, Lighter(wood, 0.12f), "M94 96 H308 V320 H94 Z M94 420 H308 V650 H94 Z", -6));
                Outlined(c, 4, static c => Solid(c, Palette.Steel, "M284 338 H330 V424 H284 Z", 4));
                // An arc that ends where it starts draws nothing, so this one stops 0.1 short and
                // Z closes the circle. It reaches down to 384 and overlaps the slot from 378,
                // making one keyhole.
                Shape(c, Palette.Ink, "M307 362 A11 11 0 1 1 306.9 362 Z M301 378 H313 L317 408 H297 Z");
            });
            painter.Save("open", 420, 720, static c =>
            {
                Frame(c);
                // The leaf now ends at 150, and the opening from there to 362 is free for the dog.
                Outlined(c, 4, static c => Solid(c, wood, "M62 54 L150 96 V650 L62 690 Z", 9));
            });
            // Each name is both file name and the part after "key-" in the scene, so "red" belongs
            // to #key-red.
            foreach ((string name, SKColor color, string bit) in ((string, SKColor, string)[])
            [
                ("red", Palette.Red, "M132 58 H150 V92 H132 Z M160 58 H178 V84 H160 Z"),
                ("blue", Palette.Blue, "M124 58 H178 V76 H166 V92 H150 V76 H124 Z"),
                ("green", Palette.Green, "M142 58 H178 V96 H142 Z"),
            ])
                painter.Save(name, 200, 110, c => Outlined(c, 4, c =>
                {
                    Solid(c, color, bit, 3);
                    // The shaft overlaps the bit above it and the ring beside it, so the three
                    // parts join into one key.
                    Solid(c, color, "M70 46 H184 V62 H70 Z", 4);
                    c.DrawCircle(46, 54, 26, Line(color, 15));
                }));
        });

    static string Key(string name, string place) =>
        Stage.Touchable("key-" + name, place, "BoxCollider2D size=\"2 1.2\"", $"{Pictures}{name}.png", 6, moves: "breathing");

    static void Frame(SKCanvas c)
    {
        Outlined(c, 4, static c => Solid(c, Palette.Cream, "M14 10 H406 V706 H14 Z", 10));
        Light(c, "M62 54 H362 V706 H62 Z", new(140, 0), new(362, 0), SKColors.White, lamp);
        Stroke(c, Palette.Ink, 4, "M62 706 V54 H362 V706");
    }
}
