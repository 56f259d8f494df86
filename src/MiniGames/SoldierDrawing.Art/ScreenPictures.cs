/*
 * Paints the game's icons, health bar parts, pointing hand and poster in code. Run is the entry:
 * it gives the output a name and a drawing callback for each picture, with a size for all but the
 * poster. Hand and Head draw in their own fixed coordinates and are reused, Hand for its own
 * picture and again inside the poster. Painting goes from back to front, so the order of the calls
 * decides what covers what.
 */
namespace TraxenEnter.Art;

/// <summary>What lies on the screen before the game, and what the home screen shows of it.</summary>
sealed class ScreenPictures : Generator
{
    /// <summary>
    /// The finger points up with its tip near (75, 20); the poster places the hand by that point,
    /// so a changed outline needs a new shift there.
    /// </summary>
    const string palm = "M62 100 L62 34 C62 16 88 16 88 34 L88 82 C92 74 108 76 110 88 C116 80 132 84 132 96 C140 92 150 98 150 110 "
        + "L150 130 C150 160 132 176 104 176 C80 176 70 164 58 146 L34 116 C26 104 40 92 52 102 Z";

    public override void Run(GeneratorOutput output)
    {
        output.Picture(Kit.Folder + "hand.png", 160, 190, static c => Outlined(c, 9, Hand));
        output.Poster("soldiers", Poster);
        Icon("friend", static c => Head(c, Palette.Skin, Palette.Steel, Palette.Blue, false));
        Icon("foe", static c => Head(c, new(0x7c, 0xb8, 0x4a), Darker(Palette.Stone, 0.7f), Palette.Red, true));
        Icon("crown", static c =>
        {
            Solid(c, Palette.Gold, "M18 98 L12 42 L40 64 L64 24 L88 64 L116 42 L110 98 Z", 7);
            foreach ((float x, float y) in ((float, float)[])[(12, 40), (64, 22), (116, 40)]) c.DrawCircle(x, y, 9, Fill(Palette.Cream));
            c.DrawCircle(64, 80, 9, Fill(Palette.Red));
        });
        output.Picture(Kit.Folder + "bar.png", 320, 40, static c =>
        {
            c.DrawRoundRect(6, 6, 308, 28, 14, 14, Fill(new(0xc8, 0xc8, 0xc8)));
            // White covers the upper 21 of the 28 units and leaves a grey strip of 7 below as
            // shade.
            c.DrawRoundRect(6, 6, 308, 21, 12, 12, Fill(SKColors.White));
        });
        // The canvas has the bar's size, so both can lie on each other. A line of 7 around a box
        // at 4 covers 0.5 to 7.5 and with it the bar's edge at 6.
        output.Picture(Kit.Folder + "bar-frame.png", 320, 40, static c => c.DrawRoundRect(4, 4, 312, 32, 16, 16, Line(Palette.Ink, 7)));

        void Icon(string name, Action<SKCanvas> draw) => output.Picture($"{Kit.Folder}{name}.png", 128, 128, c => Outlined(c, 6, draw));
    }

    static void Hand(SKCanvas c) => Solid(c, Palette.Cream, palm, 6);

    /// <summary>
    /// Friend and foe share this face, drawn for a square of 128. Horns or plume come before the
    /// helmet, which hides their lower ends.
    /// </summary>
    static void Head(SKCanvas c, SKColor skin, SKColor helmet, SKColor cloth, bool horns)
    {
        Solid(c, cloth, "M34 118 Q36 94 64 94 Q92 94 94 118 Z", 4);
        if (horns) Solid(c, Palette.Bone, "M26 52 Q4 44 8 16 Q20 34 40 36 Z M102 52 Q124 44 120 16 Q108 34 88 36 Z", 4);
        else Solid(c, Palette.Red, "M56 26 Q52 6 70 6 Q84 8 74 28 Z", 4);
        Solid(c, skin, "M24 66 Q24 34 64 34 Q104 34 104 66 Q104 102 64 102 Q24 102 24 66 Z", 6);
        Solid(c, helmet, "M20 62 Q20 20 64 20 Q108 20 108 62 Q64 48 20 62 Z", 7);
        foreach (int side in (ReadOnlySpan<int>)[-1, 1])
        {
            Oval(c, Palette.Ink, 64 + side * 18, 74, 11, 15);
            // The brows fall toward the nose, from 60 to 67, which makes the foe look angry; the
            // right one mirrors the left.
            if (horns) Stroke(c, Palette.Ink, 5, side < 0 ? "M34 60 L52 67" : "M94 60 L76 67");
        }
        if (horns) Solid(c, SKColors.White, "M50 90 L56 80 L62 90 Z M66 90 L72 80 L78 90 Z", 0);
        else Stroke(c, Palette.Ink, 4, "M56 88 Q64 94 72 88");
    }

    /// <summary>A finger draws a line, and soldiers spring up on it.</summary>
    static void Poster(SKCanvas c)
    {
        Landscape look = Landscape.All[0];
        // The sky ends at 130 and the ground begins at 118, so they overlap and no gap can show at
        // the horizon.
        Down(c, new(0, 0, 800, 130), 0, 130, Palette.Day, Lighter(Palette.Day, 0.6f));
        Cloud(c, SKColors.White.WithAlpha(220), 120, 56, 1.5f);
        Cloud(c, SKColors.White.WithAlpha(220), 690, 44, 1.8f);
        Shape(c, Mix(look.Shade, Palette.Day, 0.35f), "M0 118 Q110 60 220 112 Q330 70 420 108 Q560 56 680 112 Q750 84 800 106 V200 H0 Z");
        Down(c, new(0, 118, 800, 480), 118, 480, Mix(look.Ground, look.Shade, 0.25f), look.Ground);
        Shape(c, Darker(look.Soil, 0.86f), "M352 118 H448 L560 200 H240 Z");
        Shape(c, look.Soil, "M360 118 H440 L540 200 H260 Z");
        Outlined(c, 5, static c =>
        {
            Solid(c, Palette.Stone, "M170 74 H186 V64 H206 V74 H226 V64 H246 V74 H266 V64 H286 V74 H514 V64 H534 V74 H554 V64 H574 V74 H594 V64 H614 V74 H630 V124 H170 Z", 5);
            Solid(c, Palette.Wood, "M352 126 V88 Q400 50 448 88 V126 Z", 5);
            Solid(c, Lighter(Palette.Stone, 0.2f), "M296 130 V46 H350 V130 Z M450 130 V46 H504 V130 Z", 6);
            Solid(c, Palette.Red, "M284 50 L323 -4 L362 50 Z M438 50 L477 -4 L516 50 Z", 6);
        });
        Figure(262, 176, 0.62f, Figures.Enemy, Figures.Idle, 0, true);
        Figure(548, 178, 0.62f, Figures.Enemy, Figures.Idle, 2);
        Figure(600, 166, 0.55f, Figures.Enemy, Figures.Idle, 1);
        Figure(212, 164, 0.55f, Figures.Enemy, Figures.Idle, 3, true);

        // the field lies in perspective: eight squares across, their rows closer together the farther they are
        Shape(c, Palette.Plum.WithAlpha(70), "M196 206 H604 L806 520 H-6 Z");
        Shape(c, Palette.Cream, "M206 196 H594 L786 500 H14 Z");
        for (int row = 0; row < 7; row++)
            for (int column = 0; column < 8; column++)
            {
                SKPoint a = At(column, row), b = At(column + 1, row), d = At(column + 1, row + 1), e = At(column, row + 1);
                SKColor tone = (row + column) % 2 == 0 ? new(0xf6, 0xe2, 0xb8) : new(0xec, 0xd4, 0xa4);
                // Invariant formatting writes a decimal point under any culture. A decimal comma
                // would be read as a separator and tear one number into two.
                Shape(c, tone, FormattableString.Invariant($"M{a.X} {a.Y} L{b.X} {b.Y} L{d.X} {d.Y} L{e.X} {e.Y} Z"));
            }

        const string line = "M170 410 C300 470 330 270 430 300 C520 326 520 400 640 330";
        // The pad lies on the line's first point and is painted before it, so the line seems to
        // start on top of the pad.
        Pad(170, 410, 1.1f);
        // The same path is stroked three times, 30, 22 and 5 wide, which gives a dark rim, the
        // body and a gleam.
        Stroke(c, Darker(Palette.Blue, 0.7f), 30, line);
        Stroke(c, Palette.Blue, 22, line);
        Stroke(c, Lighter(Palette.Blue, 0.5f), 5, line);
        Figure(395, 310, 0.95f, Figures.Soldier, Figures.Cheer, 2);
        Figure(328, 362, 1.1f, Figures.Soldier, Figures.Cheer, 4);
        Figure(478, 330, 1, Figures.Soldier, Figures.Run, 2);
        Figure(250, 428, 1.25f, Figures.Soldier, Figures.Run, 0);
        c.Save();
        // With this shift and the scale of 0.95 the fingertip lands at about (643, 339), close to
        // the line's end at (640, 330). The hand comes last so that nothing covers it.
        c.Translate(572, 320);
        c.Scale(0.95f);
        Outlined(c, 9, Hand);
        c.Restore();

        static SKPoint At(float column, float row)
        {
            // The squared part of the share makes rows grow toward the viewer: the first runs from
            // 206 to 231, the last from 434 to 490. The half width grows evenly with y, from 184
            // to 372, so the columns stay straight lines.
            float down = row / 7, y = float.Lerp(206, 490, down * (down * 0.45f + 0.55f)), half = float.Lerp(184, 372, (y - 206) / 284);
            return new(400 + (column / 4 - 1) * half, y);
        }

        void Pad(float x, float y, float size)
        {
            c.Save();
            c.Translate(x, y);
            // Squeezing the height to 0.6 lays the disc on the ground, and the ink circle set 8
            // lower gives it thickness.
            c.Scale(size, size * 0.6f);
            c.DrawCircle(0, 8, 54, Fill(Palette.Ink));
            c.DrawCircle(0, 0, 54, Fill(Palette.Ink));
            c.DrawCircle(0, 0, 48, Fill(Palette.Cream));
            c.DrawCircle(0, 0, 40, Fill(Palette.Gold));
            c.Restore();
        }

        // The drawing's point (64, 118) lands on x and y, so a figure is scaled and mirrored about
        // the spot where it stands. The shadow is drawn before the scale and therefore multiplies
        // by size itself.
        void Figure(float x, float y, float size, Figures.Look who, Action<SKCanvas, Figures.Look, int> draw, int step, bool left = false)
        {
            c.Save();
            c.Translate(x, y);
            c.DrawOval(0, 0, 34 * size, 10 * size, Fill(Palette.Plum.WithAlpha(90)));
            c.Scale(left ? -size : size, size);
            c.Translate(-64, -118);
            draw(c, who, step);
            c.Restore();
        }
    }
}
