/*
 * Draws the main menu's figures, signs and icons as vector pictures and saves them through one
 * RiddlePainter. Run hands the painter a name, a size and a callback for each picture, and the
 * callback's coordinates are measured in that size. Within a callback, what is drawn later covers
 * what came before, so the order of the calls is part of the picture. Bulb and Sign hold the
 * drawings that are worth sharing or that differ only in colour and outline.
 */
namespace ryxTessolin.Art;

/// <summary>What the menus show: who waits in the main menu, its sign, and pictures in place of words.</summary>
sealed class MenuPictures : Generator
{
    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, "casualgame/tessolin/art/");
        painter.Save("strong", 400, 400, static c => At(c, 200, 390, 1, static c => People.Strong(c, Mood.Glad)));
        painter.Save("strong-proud", 400, 400, static c => At(c, 200, 390, 1, static c =>
        {
            People.Strong(c, Mood.Glad);
            // Measured from the figure's foot point at 200 390: the middle stroke ends at -388,
            // which is y 2 of the picture, so there is no room left above.
            Stroke(c, Palette.Gold, 9, "M-110 -366 L-128 -386 M110 -366 L128 -386 M0 -376 V-388");
        }));
        painter.Save("barbell", 520, 150, static c => Outlined(c, Faces.Ink, static c =>
        {
            Limb(c, Palette.Steel, 15, "M24 75 H496");
            // The plates mirror each other about the middle, x 260: 56 and 464, 88 and 432. Each
            // is 28 wide and reaches half up and down from the bar at y 75, so the red ones span
            // 11 to 139 of the 150.
            foreach ((int x, int half, SKColor color) in ((int, int, SKColor)[])
                [(56, 46, Palette.Blue), (88, 64, Palette.Red), (432, 64, Palette.Red), (464, 46, Palette.Blue)])
                Solid(c, color, FormattableString.Invariant($"M{x - 14} {75 - half} H{x + 14} V{75 + half} H{x - 14} Z"), 6);
        }));
        painter.Save("sign", 620, 210, static c => Sign(c, Palette.Wood, "M16 70 Q16 50 36 48 L580 40 Q604 40 604 62 V166 Q604 188 582 188 L40 194 Q16 194 16 172 Z"));
        painter.Save("sign-zh", 620, 210, static c => Sign(c, Palette.Red, "M40 44 H580 L604 66 V170 L580 192 H40 L16 170 V66 Z"));
        painter.Save("ray-wheel", 240, 240, static c =>
        {
            // Ten rays, 36 degrees apart, fill the circle. Save and Restore around each turn keep
            // the angles from adding up.
            for (int i = 0; i < 10; i++)
            {
                c.Save();
                c.RotateDegrees(i * 36, 120, 120);
                Light(c, "M120 120 L100 6 H140 Z", new(120, 120), new(120, 6), SKColors.White.WithAlpha(230), SKColors.White.WithAlpha(0));
                c.Restore();
            }
        });

        painter.Save("gear", 92, 92, static c =>
        {
            for (int i = 0; i < 8; i++)
            {
                c.Save();
                c.RotateDegrees(i * 45, 46, 46);
                Shape(c, Palette.Plum, "M37 6 H55 L58 26 H34 Z");
                c.Restore();
            }
            // The ring is 15 wide around radius 21, so it covers 13.5 to 28.5. The teeth start at
            // radius 20 and are rooted in it; the middle stays open.
            c.DrawCircle(46, 46, 21, Line(Palette.Plum, 15));
        });
        painter.Save("close", 92, 92, static c => Stroke(c, Palette.Plum, 13, "M24 24 L68 68 M68 24 L24 68"));
        painter.Save("film", 92, 92, static c => Outlined(c, 3, static c =>
        {
            Solid(c, Palette.Blue, "M18 16 H74 Q84 16 84 26 V66 Q84 76 74 76 H18 Q8 76 8 66 V26 Q8 16 18 16 Z", 5);
            Shape(c, SKColors.White, "M36 30 L62 46 L36 62 Z");
        }));
        painter.Save("news", 60, 60, static c =>
        {
            Outlined(c, 3, static c => c.DrawCircle(30, 30, 24, Fill(Palette.Red)));
            Stroke(c, SKColors.White, 8, "M30 17 V32 M30 43 V43.5");
        });

        painter.Save("levels", 150, 150, static c => Outlined(c, 4, static c =>
        {
            SKColor[] tiles = [Palette.Blue, Palette.Blue, Palette.Gold, Palette.Stone];
            // Two rows of two: i 3 lands at 107 107. Tiles are 56 wide and 64 apart, which leaves
            // gaps of 8. The inner callback captures i itself, so it has to run before the loop
            // moves on.
            for (int i = 0; i < 4; i++)
                At(c, 43 + i % 2 * 64, 43 + i / 2 * 64, 1, c => Solid(c, tiles[i], "M-18 -28 H18 Q28 -28 28 -18 V18 Q28 28 18 28 H-18 Q-28 28 -28 18 V-18 Q-28 -28 -18 -28 Z", 6));
            // Ticks for the two upper tiles only; the second is the first moved by 64, the
            // distance of the tiles.
            Stroke(c, SKColors.White, 8, "M30 44 L40 54 L57 34 M94 44 L104 54 L121 34");
        }));
        painter.Save("gift", 150, 150, static c =>
        {
            Outlined(c, 4, static c =>
            {
                Solid(c, Palette.Green, "M24 74 H126 V130 Q126 140 116 140 H34 Q24 140 24 130 Z", 7);
                Solid(c, Lighter(Palette.Green, 0.2f), "M14 50 H136 V78 H14 Z", 5);
                Solid(c, Palette.Red, "M64 50 H86 V140 H64 Z", 3);
                foreach (string bow in (string[])["M75 50 C40 54 26 40 36 22 C50 2 72 30 75 50 Z", "M75 50 C110 54 124 40 114 22 C100 2 78 30 75 50 Z"])
                    Solid(c, Palette.Red, bow, 5);
            });
        });
        painter.Save("shop", 150, 150, static c =>
        {
            Outlined(c, 4, static c =>
            {
                // Drawn before the bag, whose top edge at 52 hides the ends of the handle at 58.
                Stroke(c, Palette.Wood, 10, "M48 58 C44 0 106 0 102 58");
                Solid(c, new(0xf0, 0x8a, 0x4b), "M22 52 H128 L136 130 Q136 142 124 142 H26 Q14 142 14 130 Z", 8);
            });
            // Stays outside the Outlined call above because Bulb brings its own outline.
            At(c, 75, 104, 0.72f, Bulb);
        });

        painter.Save("music", 110, 110, static c => Outlined(c, 4, static c =>
        {
            Stroke(c, Palette.Plum, 10, "M42 82 V24 L88 16 V74");
            foreach ((int x, int y) in ((int, int)[])[(30, 84), (76, 76)]) c.DrawOval(x, y, 17, 13, Fill(Palette.Plum));
        }));
        painter.Save("speaker", 110, 110, static c => Outlined(c, 4, static c =>
        {
            Solid(c, Palette.Plum, "M12 40 H34 L60 18 V92 L34 70 H12 Z", 5);
            Stroke(c, Palette.Plum, 9, "M74 40 Q84 55 74 70 M88 26 Q106 55 88 84");
        }));
        painter.Save("party", 110, 110, static c =>
        {
            Outlined(c, 4, static c => Solid(c, Palette.Gold, "M14 98 L36 38 L72 74 Z", 5));
            foreach ((string line, SKColor color) in ((string, SKColor)[])
                [("M50 36 Q40 20 54 10", Palette.Red), ("M64 46 Q76 40 74 24", Palette.Blue), ("M74 60 Q92 58 96 42", Palette.Green),
                (  "M76 78 Q88 70 100 78", Palette.Red), ("M96 16 L97 17", Palette.Gold), ("M30 18 L31 19", Palette.Blue)])
                Stroke(c, color, 9, line);
        });
    }

    /// <summary>
    /// Drawn around 0 0, so that callers place and scale it with At.
    /// </summary>
    public static void Bulb(SKCanvas c) => Outlined(c, 3, static c =>
    {
        Solid(c, Palette.Gold, "M0 -48 C32 -48 40 -12 22 4 C15 11 14 16 14 20 H-14 C-14 16 -15 11 -22 4 C-40 -12 -32 -48 0 -48 Z", 5);
        Solid(c, Palette.Steel, "M-14 22 H14 V34 C14 42 -14 42 -14 34 Z", 3);
    });

    /// <summary>It hangs on two ropes.</summary>
    static void Sign(SKCanvas c, SKColor color, string board)
    {
        // The ropes come first and end at y 60, behind the board, whose upper edge is at 40 to 48.
        // The pins below use the same x, 110 and 510, so a new board shape has to cover both
        // points.
        Stroke(c, Darker(Palette.Wood, 0.7f), 9, "M110 0 V60 M510 0 V60");
        Outlined(c, 5, c => Solid(c, color, board, 11));
        Stroke(c, Darker(color, 0.85f), 5, "M60 96 H210 M330 150 H540 M420 82 H560");
        foreach (int x in (int[])[110, 510]) c.DrawCircle(x, 66, 9, Fill(Palette.Gold));
    }
}
