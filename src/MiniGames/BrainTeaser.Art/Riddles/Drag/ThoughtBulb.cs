/*
 * Builds a puzzle in which the bulb from a boy's thought bubble is put into a lamp, and also makes
 * the picture of the room with the light on. The scene starts with the dark group, and the lit
 * one, with the lamp's glow and the bright boy, is inactive. Room paints the room in daylight
 * colours; the riddle's callback sends it through InTheDark, while LitRoom saves it untinted under
 * the name "on_room". Both pictures therefore come from one drawing and match in every detail, as
 * long as both are saved at 750 by 1700.
 */
namespace ryxTessolin.Art;

/// <summary>The lamp has no bulb, and nobody has one. But somebody has an idea, and everybody knows what ideas look like.</summary>
static class ThoughtBulb
{
    const string Pictures = "casualgame/tessolin/riddles/thought/";

    public static readonly Riddle Riddle = new(52, "thought",
        new("好黑呀！谁有好主意？", "It's so dark! Any ideas?", "¡Qué oscuro! ¿Alguna idea?", "Que escuro! Alguma ideia?"),
        new("男孩已经有主意了。", "The boy has one already.", "El niño ya tiene una.", "O menino já tem uma."),
        new("真是个亮堂堂的好主意！", "What a bright idea!", "¡Qué idea tan brillante!", "Que ideia brilhante!"),
        "PS_Emotion03",
        $"""
        <object>
          <DragLevelBehavior3 targetController="#bulb" On="#lit" Off="#dark" Room="#room"/>
          <object name="room"><SpriteRenderer sprite="{Pictures}room.png" drawMode="Sliced" size="7.5 17" sortingLayer="Background" sortingOrder="1"/></object>
          {Stage.Still("lamp", "-1.4 1.9 0", Pictures + "lamp.png", 5)}
          <object name="dark">{Stage.Living("boy", "1.5 -4.6 0", Pictures + "boy.png", 5)}</object>
          <object name="lit" active="false">
            {Stage.Still("light", "-1.4 1 0", Pictures + "light.png", 4)}
            {Stage.Living("boy", "1.5 -4.6 0", Stage.Thing("boy"), 5)}</object>
          {Stage.Still("thought", "1.7 0.7 0", Pictures + "thought.png", 6)}
          {Stage.Place("socket", "-1.4 1.12 0")}
          {Drags.Fitting("bulb", "1.75 1 0", Pictures + "bulb.png", 8, "1.2 1.5", "#socket")}
          {Drags.Decoy("candle", "-2.5 -4.5 0", Pictures + "candle.png", 8, "1 1.4")}
          {Drags.Decoy("torch", "-0.7 -5.2 0", Pictures + "torch.png", 8, "1.9 1.1", "<Decoy/>")}
        </object>
        """,
        static painter =>
        {
            painter.Save("room", 750, 1700, static c => InTheDark(c, Room));
            painter.Save("boy", 266, 408, static c => InTheDark(c, static c =>
            {
                // The scale is set first, so it also shrinks the shift: 155 * 0.86 = 133, half the
                // width, and 467 * 0.86 = 402, some 6 pixels above the lower edge. The anchor
                // 0.017 of 408 is about the same height.
                c.Scale(0.86f);
                c.Translate(155, 467);
                People.Boy.Draw(c);
            }), "0.5 0.017");
            painter.Save("thought", 300, 330, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    // The space at the end of this string is needed. Without it, 100 and 292 would
                    // run together into one number and spoil the path.
                    Solid(c, Palette.Cream, "M50 200 C0 196 4 130 46 124 C30 70 96 40 130 66 C160 14 250 30 246 92 C296 100 "
                        + "292 176 246 182 C230 226 160 230 136 204 C110 226 70 224 50 200 Z", 9);
                    // The two dots shrink from 17 to 11 and lead down and to the left, towards the
                    // boy.
                    c.DrawCircle(176, 252, 17, Fill(Palette.Cream));
                    c.DrawCircle(158, 296, 11, Fill(Palette.Cream));
                });
            });
            painter.Save("bulb", 110, 150, static c =>
            {
                Outlined(c, 4, static c =>
                {
                    Solid(c, Palette.Gold, "M55 144 C8 140 6 84 36 60 Q40 54 40 42 H70 Q70 54 74 60 C104 84 102 140 55 144 Z", 8);
                    // The cap is at the top, because the bulb hangs from the lamp. It comes after
                    // the glass and covers the upper edge of its neck at y = 42.
                    Solid(c, Palette.Steel, "M40 10 C40 2 70 2 70 10 V42 H40 Z", 4);
                });
                Stroke(c, Palette.Amber, 4, "M46 46 V90 L55 80 L64 90 V46");
            });
            painter.Save("lamp", 260, 330, static c =>
            {
                Stroke(c, Palette.Plum, 7, "M130 0 V170");
                Outlined(c, 4.5f, static c =>
                {
                    Solid(c, Palette.Steel, "M112 200 H148 V262 H112 Z", 4);
                    // The shade comes last, hiding the cord's end at y = 170 and the holder down
                    // to 240. Only the holder's last 22 pixels show, where the bulb goes.
                    Solid(c, Palette.Red, "M100 150 H160 C206 170 236 206 244 240 H16 C24 206 54 170 100 150 Z", 9);
                });
            }, "0.5 0.25");
            painter.Save("light", 750, 750, static c => Glow(c, 375, 375, 370, Palette.Gold.WithAlpha(130)));
            painter.Save("candle", 110, 150, static c => Outlined(c, 4, static c =>
            {
                Stroke(c, Palette.Ink, 5, "M55 84 q-6 -10 2 -18");
                Solid(c, Palette.Cream, "M34 90 C44 82 66 82 76 90 V122 H34 Z", 4);
                Solid(c, Palette.Steel, "M12 116 H98 C96 136 80 142 55 142 C30 142 14 136 12 116 Z", 5);
            }));
            painter.Save("torch", 230, 130, static c =>
            {
                // The lens and its splinters share this colour. As it is a local, the lambda below
                // has to capture it and can't be static like the others.
                SKColor glass = new(0xcc, 0xe6, 0xf2);
                Outlined(c, 4, c =>
                {
                    Solid(c, Palette.Green, "M10 46 H108 V82 H10 Z", 6);
                    Solid(c, Palette.Steel, "M106 44 L152 16 V112 L106 84 Z", 6);
                    c.DrawOval(156, 64, 22, 50, Fill(glass));
                    Shape(c, glass, "M188 92 L204 84 L206 104 Z M192 122 L208 110 L222 122 Z");
                });
                Shape(c, Palette.Ink, "M150 26 L160 44 L172 40 L164 60 L176 70 L162 78 L164 102 L150 86 L140 92 L146 68 L138 54 L150 50 Z");
            });
        });

    /// <summary>
    /// Draws into a layer of its own and tints it as a whole when the layer is put back. Modulate
    /// multiplies the channels: white becomes (132, 128, 180), so blue keeps the most and the
    /// picture looks like night. Clear pixels stay clear. The callback must balance its own Save
    /// and Restore calls, or the Restore here would close the wrong one; its shifts and scales end
    /// with the layer.
    /// </summary>
    static void InTheDark(SKCanvas c, Action<SKCanvas> draw)
    {
        using SKPaint night = new() { ColorFilter = SKColorFilter.CreateBlendMode(new(0x84, 0x80, 0xb4), SKBlendMode.Modulate) };
        c.SaveLayer(night);
        draw(c);
        c.Restore();
    }

    /// <summary>Its floor begins at 1190.</summary>
    public static void Room(SKCanvas c)
    {
        Down(c, new(0, 0, 750, 1190), 0, 1190, new(0xf6, 0xe2, 0xc0), new(0xee, 0xd0, 0xa4));
        // Seven stripes from x = 40 to 700 in steps of 110. The last one ends at 700 + 50 = 750,
        // exactly at the wall's edge.
        for (int x = 40; x < 750; x += 110) Shape(c, SKColors.White.WithAlpha(70), $"M{x} 0 h50 V1190 h-50 Z");
        // The rectangle is given by its edges, so 1700 is the bottom and not the height. The two
        // numbers after it repeat top and bottom for the colour run.
        Down(c, new(0, 1190, 750, 1700), 1190, 1700, new(0xb8, 0x84, 0x5a), new(0x8e, 0x60, 0x42));
        // The skirting board spans 1164 to 1196 and so covers the seam between wall and floor at
        // 1190. It has to come after both.
        Shape(c, SKColors.White.WithAlpha(200), "M0 1164 H750 V1196 H0 Z");
        Oval(c, new(0xc4, 0x74, 0x7c), 380, 1400, 620, 150);
        Oval(c, new(0xe0, 0xa8, 0x9c), 380, 1400, 500, 110);
        // A picture, and a shelf with books.
        Shape(c, new(0xa0, 0x6c, 0x48), "M500 560 H690 V700 H500 Z M60 1010 H330 V1034 H60 Z");
        Shape(c, new(0x9c, 0xcc, 0xd8), "M516 576 H674 V684 H516 Z");
        Shape(c, new(0x88, 0xb4, 0x7c), "M516 684 L580 620 L620 660 L650 636 L674 660 V684 Z");
        SKColor[] books = [new(0xc8, 0x74, 0x6c), new(0x7c, 0xa4, 0x9c), new(0xd8, 0xb0, 0x70), new(0x8c, 0x84, 0xb4)];
        // The books stand on the shelf at 1010, 28 wide with gaps of 4, and the colours repeat
        // after four. The remainder varies the height: the tops are at 930, 923, 916, 909, 902,
        // 925 and 918. The last book ends at x = 300, before the shelf does at 330.
        for (int i = 0; i < 7; i++) Shape(c, books[i % 4], $"M{80 + i * 32} {930 - i * 37 % 30} h28 V1010 h-28 Z");
    }
}

/// <summary>The room in the light; the riddle's rules ask for it by this name.</summary>
sealed class LitRoom : Generator
{
    /// <summary>
    /// Passes Room without InTheDark. Size and drawing must stay the same as for "room" in the
    /// riddle, or the walls would jump when the light goes on.
    /// </summary>
    public override void Run(GeneratorOutput output) =>
        new RiddlePainter(output, "casualgame/tessolin/res/texture/").Save("on_room", 750, 1700, ThoughtBulb.Room);
}
