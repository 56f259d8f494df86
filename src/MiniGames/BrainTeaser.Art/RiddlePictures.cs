/*
 * Draws the pictures that belong to no single riddle: marks, buttons, what flies about at the end,
 * the wall and the glad bulb. Run hands them one after the other to a single painter, which saves
 * them under the given names in one folder, so names must not repeat. Drawing code works in units,
 * which the painter scales to texels. Small pictures are drawn on the spot, larger or repeated
 * ones by the methods below. Within a picture, what is drawn later covers what came before.
 */
namespace ryxTessolin.Art;

/// <summary>What all riddles and panels share.</summary>
sealed class RiddlePictures : Generator
{
    const string Folder = "casualgame/tessolin/art/";

    public override void Run(GeneratorOutput output)
    {
        RiddlePainter painter = new(output, Folder);
        painter.Save("cross", 120, 120, static c => Mark(c, Palette.Red, "M30 30 L90 90 M90 30 L30 90"));
        painter.Save("tick", 120, 120, static c => Mark(c, Palette.Green, "M24 64 L50 90 L98 32"));
        painter.Save("bulb", 110, 110, Bulb);
        painter.Save("star", 64, 64, static c => Outlined(c, 2.4f, static c =>
            Solid(c, Palette.Gold, "M32 6 L40 24 L59 26 L45 39 L49 58 L32 48 L15 58 L19 39 L5 26 L24 24 Z", 3)));
        // What flies about at a riddle's end. Those that are white are coloured there.
        painter.Save("petal", 64, 64, static c => Solid(c, SKColors.White, "M32 6 C54 16 58 40 32 58 C6 40 10 16 32 6 Z", 4));
        // Stem and beam come first and the two heads last. With everything in plain white, one
        // tint can colour the whole note.
        painter.Save("note", 64, 72, static c =>
        {
            Stroke(c, SKColors.White, 7, "M24 54 V14 L54 8 V46");
            Stroke(c, SKColors.White, 10, "M25 20 L53 14");
            c.DrawOval(17, 56, 11, 8.5f, Fill(SKColors.White));
            c.DrawOval(47, 48, 11, 8.5f, Fill(SKColors.White));
        });
        painter.Save("laugh", 96, 96, static c =>
        {
            Outlined(c, 3.4f, static c => Solid(c, new(0xff, 0xd8, 0x52), "M6 48 A42 42 0 1 1 90 48 A42 42 0 1 1 6 48 Z", 6));
            Stroke(c, Palette.Ink, 5, "M22 42 Q30 28 38 42 M58 42 Q66 28 74 42");
            Solid(c, Palette.Ink, "M24 54 C40 60 56 60 72 54 C70 84 26 84 24 54 Z", 0);
            Shape(c, Palette.Red, "M36 73 C42 66 54 66 60 73 C54 78 42 78 36 73 Z");
        });
        painter.Save("clover", 80, 80, static c => Outlined(c, 2.6f, static c =>
        {
            Stroke(c, Darker(Palette.Green, 0.7f), 6, "M40 42 Q46 62 58 72");
            // The leaves stand at 20, 110, 200 and 290 degrees and take two greens in turn. The
            // path starts and ends at 40 38, the point it is turned around, so the leaves meet
            // there.
            for (int i = 0; i < 4; i++)
            {
                c.Save();
                c.RotateDegrees(i * 90 + 20, 40, 38);
                Shape(c, i % 2 == 0 ? Palette.Green : Lighter(Palette.Green, 0.2f), "M40 38 C18 26 20 4 32 6 C37 7 40 12 40 14 C40 12 43 7 48 6 C60 4 62 26 40 38 Z");
                c.Restore();
            }
        }));
        painter.Save("spark", 32, 32, static c => Glow(c, 16, 16, 15, SKColors.White, SKColors.White, SKColors.White.WithAlpha(0)));
        // At 750 wide it reaches the painter's limit for pictures that may grow, so it stays
        // exactly 1080 by 2448 texels and may be cut at its edges.
        painter.Save("wall", 750, 1700, Wall);
        painter.Save("coin", 96, 96, static c =>
        {
            Outlined(c, 3.4f, static c => c.DrawCircle(48, 48, 42, Fill(Palette.Gold)));
            c.DrawCircle(48, 48, 31, Line(Palette.Amber, 5));
            Shape(c, Palette.Cream, "M48 28 L54 42 L69 43 L57 53 L61 68 L48 60 L35 68 L39 53 L27 43 L42 42 Z");
        });
        painter.Save("back", 64, 64, static c => Stroke(c, Palette.Plum, 9, "M54 32 H12 M30 12 L10 32 L30 52"));
        // The letters are strokes, so no font is needed. The lambda isn't static because it takes
        // in the letter.
        foreach ((string language, string letter) in ((string, string)[])[("zh", "M60 22 V36 M28 40 H92 M42 44 Q56 78 94 96 M78 44 Q64 78 26 96"), ("en", "M30 94 L60 24 L90 94 M42 70 H78")])
            painter.Save("speaks-" + language, 120, 150, c =>
            {
                Outlined(c, 4, static c => Solid(c, Palette.Cream, "M18 8 H102 q10 0 10 10 V102 q0 10 -10 10 H64 L40 140 V112 H18 q-10 0 -10 -10 V18 q0 -10 10 -10 Z", 6));
                Stroke(c, Palette.Plum, 9, letter);
            });
        painter.Save("home", 92, 92, static c =>
            Shape(c, Palette.Plum, "M46 10 L86 46 H74 V80 H56 V58 H36 V80 H18 V46 H6 Z"));
        painter.Save("again", 92, 92, static c =>
        {
            Stroke(c, Palette.Plum, 10, "M70 28 A32 32 0 1 0 78 50");
            Shape(c, Palette.Plum, "M82 8 V40 H50 Z");
        });
        painter.Save("yes", 92, 92, static c => Stroke(c, Palette.Plum, 13, "M16 48 L38 70 L78 24"));
        painter.Save("lock", 76, 88, static c =>
        {
            Stroke(c, Palette.Mauve, 11, "M20 44 V28 C20 2 56 2 56 28 V44");
            Solid(c, Palette.Mauve, "M16 38 H60 Q68 38 68 46 V74 Q68 82 60 82 H16 Q8 82 8 74 V46 Q8 38 16 38 Z", 4);
            Stroke(c, Palette.Cream, 8, "M38 56 V66");
        });
        painter.Save("genius", 380, 380, Genius);
        painter.Save("rays", 800, 800, static c =>
        {
            // Twelve wedges, one every 30 degrees. Each is 96 wide at a distance of 400, which is
            // about 14 degrees, so the gaps are a little wider than the rays.
            for (int i = 0; i < 12; i++)
            {
                c.Save();
                c.RotateDegrees(i * 30, 400, 400);
                // The light has faded out at y 30, before the wedge ends at y 0. So no hard edge
                // shows, even where the wedge's corners, 403 from the middle, turn past the
                // picture's edge.
                Light(c, "M400 400 L352 0 H448 Z", new(400, 400), new(400, 30), SKColors.White.WithAlpha(190), SKColors.White.WithAlpha(0));
                c.Restore();
            }
        });
    }

    static void Mark(SKCanvas c, SKColor color, string path)
    {
        // The white stroke is 26 wide and the coloured one 17, which leaves a white rim of 4.5 on
        // both sides.
        Outlined(c, 5, c => Stroke(c, SKColors.White, 26, path));
        Stroke(c, color, 17, path);
    }

    static void Bulb(SKCanvas c)
    {
        // The disc reaches from 6 to 104 of 110, which leaves room for its outline inside the
        // picture.
        Outlined(c, 3.4f, static c => c.DrawCircle(55, 55, 49, Fill(Palette.Cream)));
        Glow(c, 55, 46, 42, Palette.Gold.WithAlpha(150));
        Outlined(c, 3, static c =>
        {
            Solid(c, Palette.Gold, "M55 16 C82 16 88 46 74 60 C68 66 67 70 67 74 H43 C43 70 42 66 36 60 C22 46 28 16 55 16 Z", 5);
            Solid(c, Palette.Steel, "M43 76 H67 V86 C67 94 43 94 43 86 Z", 3);
        });
        Stroke(c, Palette.Amber, 3.4f, "M48 72 V52 L55 58 L62 52 V72");
    }

    /// <summary>The bulb, glad about an idea.</summary>
    static void Genius(SKCanvas c)
    {
        // The glow's radius equals its distance from the top edge, 170, and it ends fully
        // transparent, so it isn't cut there.
        Glow(c, 190, 170, 170, Palette.Gold.WithAlpha(190), Palette.Gold.WithAlpha(0));
        Outlined(c, 6, static c =>
        {
            // Arms and hands mirror each other around x 190: 46 and 334 add up to 380, the width.
            // Move one side and the other has to follow.
            foreach (string arm in (string[])["M104 214 Q56 206 46 142", "M276 214 Q324 206 334 142"]) Limb(c, Palette.Gold, 24, arm);
            foreach (int x in (int[])[46, 334]) c.DrawCircle(x, 132, 21, Fill(Palette.Cream));
            // The cap starts at 274 but the glass, drawn after it, reaches down to 280 and so
            // hides the seam.
            Solid(c, Palette.Steel, "M146 274 H234 V322 C234 360 146 360 146 322 Z", 7);
            Solid(c, Palette.Gold, "M190 54 C284 54 306 152 258 208 C238 232 236 250 234 280 H146 C144 250 142 232 122 208 C74 152 96 54 190 54 Z", 13);
        });
        Stroke(c, Darker(Palette.Steel, 0.75f), 6, "M150 300 H230 M152 324 H228");
        c.Save();
        // Eyes is given a height but no x, so the canvas is moved to the bulb's middle first. The
        // mouth below uses the picture's own coordinates again and needs the Restore.
        c.Translate(190, 0);
        Faces.Eyes(c, Mood.Glad, 156, 38, 1.4f);
        c.Restore();
        Shape(c, Palette.Ink, "M164 186 C178 192 202 192 216 186 C214 222 166 222 164 186 Z");
        Stroke(c, SKColors.White.WithAlpha(200), 11, "M118 136 Q118 98 146 84");
        Stroke(c, Palette.Amber, 10, "M190 36 V12 M108 58 L94 38 M272 58 L286 38");
    }

    /// <summary>Questions, as on the paper of a wall.</summary>
    static void Wall(SKCanvas c)
    {
        Down(c, new(0, 0, 750, 1700), 0, 1700, new(0xb8, 0xe6, 0xd8), new(0x8c, 0xcc, 0xc4));
        for (int row = 0; row < 12; row++)
            for (int column = 0; column < 5; column++)
            {
                c.Save();
                // Odd rows are shifted by 85, half a column. Their last mark stands at x 755, so
                // the right edge cuts it, which a backdrop may do.
                c.Translate(column * 170 + (row & 1) * 85 - 10, row * 150 + 40);
                // The remainder gives 0 to 6 and thus tilts from -24 to 24 degrees in steps of 8.
                // Row 1, column 2: 13 % 7 is 6, so 24. It looks random but is the same at each
                // run.
                c.RotateDegrees((row * 3 + column * 5) % 7 * 8 - 24);
                // The dot is a line just one unit long, which the stroke's width of 13 turns into
                // a spot.
                Stroke(c, SKColors.White.WithAlpha(56), 13, "M-20 -24 C-16 -52 26 -48 22 -20 C20 -4 0 -4 0 16 M0 38 V39");
                c.Restore();
            }
    }
}
