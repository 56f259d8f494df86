/*
 * Builds a drag puzzle in which night must fall so that a cat can sleep. The Riddle field joins
 * the texts, the scene markup and a callback that paints the pictures. The markup finds them by
 * name, so "sun" saved in the callback has to match "sun.png" in the scene. The scene has two
 * states at the same spot: Before with the waking cat, and Done with the sleeping one under a
 * night veil.
 */
namespace ryxTessolin.Art;

/// <summary>Milk and a pillow don't make it dark. But when the moon rises, the sun has to go, and the other way round.</summary>
static class MoonRise
{
    const string Pictures = "casualgame/tessolin/riddles/moonrise/";

    /// <summary>
    /// Sun (2) and moon (3) sort below the hill (4), so the hill covers whatever part of them is
    /// behind it. In Done the veil has 20, above cat and decoys, and the bright moon has 21, so the
    /// veil doesn't dim it. That moon stands at the coordinates of "high", the place given to the
    /// moon that is dragged.
    /// </summary>
    public static readonly Riddle Riddle = new(48, "moonrise",
        new("太亮了，小猫睡不着！", "It's too bright to sleep!", "¡Hay demasiada luz para dormir!", "Está claro demais para dormir!"),
        new("太阳下山时，谁会出来？", "Who comes when the sun goes?", "¿Quién sale cuando el sol se va?", "Quem aparece quando o sol se vai?"),
        new("晚安，小猫！", "Good night, cat!", "¡Buenas noches, gatito!", "Boa noite, gatinho!"),
        "PS_Emotion03",
        $"""
        <object>
          <DragLevelBehavior0 blank="#sun" moveTargetOfBlank="#down"/>
          {Stage.Backdrop("meadow")}
          {Stage.Place("down", "-1.7 -1.6 0")}
          {Stage.Place("behind", "-1.7 -2 0")}
          {Stage.Place("high", "1.9 2.6 0")}
          {Stage.Still("hill", "0 0.1 0", Pictures + "hill.png", 4)}
          <object name="Before">
            {Drags.Stuck("moon", "2.3 -0.35 0", Pictures + "moon.png", 3, "1.5 1.5", "#high")}
            {Stage.Living("cat", "0 -4.9 0", Stage.Thing("cat"), 6, size: 0.8f)}</object>
          {Drags.Fitting("sun", "-1.7 1.7 0", Pictures + "sun.png", 2, "1.7 1.7", "#behind")}
          <object name="Done" active="false">{Stage.Living("cat", "0 -4.9 0", Stage.Thing("cat-asleep"), 6, size: 0.8f)}
            {Stage.Still("night", "0 0 0", Pictures + "night.png", 20)}
            {Stage.Living("bright", "1.9 2.6 0", Pictures + "moon.png", 21)}</object>
          {Drags.Decoy("milk", "-2.5 -4.2 0", Pictures + "milk.png", 8, "1 1.4")}
          {Drags.Decoy("pillow", "2.3 -3.9 0", Stage.Thing("pillow"), 8, "1.7 1.2")}
        </object>
        """,
        static painter =>
        {
            painter.Save("sun", 300, 300, static c =>
            {
                Glow(c, 150, 150, 148, Palette.Gold.WithAlpha(120));
                for (int i = 0; i < 12; i++)
                {
                    // Without Save and Restore the turns would add up to 0, 30, 90, 180 degrees
                    // instead of 0, 30, 60, 90, and the twelve rays would not stand evenly.
                    c.Save();
                    c.RotateDegrees(i * 30, 150, 150);
                    Shape(c, Palette.Amber, "M138 62 L150 24 L162 62 Z");
                    c.Restore();
                }
                // The arc ends 0.1 beside its start, because an arc with equal end points draws
                // nothing. The result is a nearly full circle of radius 74 around (150, 150), the
                // point the rays turn about.
                Outlined(c, 4.5f, static c => Solid(c, Palette.Gold, "M150 76 a74 74 0 1 0 0.1 0 Z", 9));
                c.Translate(150, 144);
                Faces.Eyes(c, Mood.Glad, 0, 26, 0.9f);
                Faces.Mouth(c, Mood.Glad, 30, 0.8f);
            });
            painter.Save("moon", 160, 160, static c =>
            {
                Outlined(c, 4.5f, static c => Solid(c, new(0xf6, 0xf2, 0xdc), "M80 8 a72 72 0 1 0 0.1 0 Z", 9));
                foreach ((int x, int y, int r) in ((int, int, int)[])[(46, 44, 9), (116, 110, 12), (118, 46, 7)])
                    c.DrawCircle(x, y, r, Fill(new(0xde, 0xd6, 0xbc)));
                c.Translate(80, 74);
                Faces.Eyes(c, Mood.Calm, 0, 24, 0.8f);
                Faces.Mouth(c, Mood.Calm, 28, 0.8f);
            });
            painter.Save("hill", 760, 420, static c =>
                Light(c, "M0 110 C130 40 260 60 380 90 C500 40 640 30 760 100 V420 H0 Z", new(0, 60), new(0, 400),
                    new(0x8c, 0xc8, 0x70), new(0x72, 0xb4, 0x54)), "0.5 1");
            painter.Save("night", 760, 1700, static c =>
            {
                c.DrawRect(0, 0, 760, 1700, Fill(new SKColor(0x1c, 0x1c, 0x4c).WithAlpha(150)));
                // The fixed seed gives the same stars on each run. A star takes three draws, x, y
                // and radius, so one more draw in the loop would move the stars after it.
                Random random = new(3);
                for (int i = 0; i < 40; i++)
                    c.DrawCircle(random.NextSingle() * 760, random.NextSingle() * 840, 1.5f + random.NextSingle() * 3, Fill(Palette.Cream));
            });
            painter.Save("milk", 110, 150, static c => Outlined(c, 4, static c =>
            {
                Solid(c, new(0xcc, 0xe6, 0xf2), "M16 10 H94 L84 142 H26 Z", 5);
                Solid(c, SKColors.White, "M22 50 H88 L80 134 H30 Z", 5);
            }));
        });
}
