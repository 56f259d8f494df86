/*
 * Draws the frames and small signs for a battle's story: speech bubbles, a card, paper, an arrow,
 * a ring, a star and round emblems. Run does this through local functions that share its output.
 * Bubble and Sliced follow their picture with a Border text of the same name, which holds the
 * border and the pivot; the others are pictures alone.
 */
namespace Ostra.Battle.Art;

/// <summary>What is said in battles is written on these: bubbles, cards, the emblems of camps and buffs.</summary>
sealed class StoryPictures : Generator
{
    const string folder = "art/maps/battle/story/";

    public override void Run(GeneratorOutput output)
    {
        // Each bubble points to another corner; the sprite's pivot is the tip.
        Bubble("bubbleBottomLeft", false, false);
        Bubble("bubbleBottomRight", true, false);
        Bubble("bubbleTopLeft", false, true);
        Bubble("bubbleTopRight", true, true);
        // The rounded corners end at 32, inside the border of 40, so they keep their shape when
        // the middle is stretched.
        Sliced("card", 120, 40, static c => Outlined(c, 5, static c => Solid(c, Palette.Plum, Box(10, 10, 110, 110, 22), 6)));
        Sliced("paper", 80, 30, static c => c.DrawRoundRect(new(new(2, 2, 78, 78), 14), Fill(Palette.Cream)));
        output.Picture(folder + "next.png", 64, 64, static c => Outlined(c, 4, static c => Solid(c, Palette.Gold, "M12 20 L52 20 L32 50 Z")));

        output.Picture(folder + "ring.png", 320, 320, static c =>
        {
            // Wider than the gold that follows, so 6 of ink stay visible on either side.
            c.DrawCircle(160, 160, 132, Line(Palette.Ink, 26));
            c.DrawCircle(160, 160, 132, Line(Palette.Gold, 14));
        });
        output.Picture(folder + "star.png", 64, 64, static c => Outlined(c, 3, static c =>
            Shape(c, SKColors.White, "M32 6 L39 24 L58 25 L43 37 L48 56 L32 45 L16 56 L21 37 L6 25 L25 24 Z")));

        Emblem("sun", Palette.Apricot, "M32 12 L37 24 L50 18 L44 31 L56 36 L43 39 L47 52 L35 45 L29 56 L25 44 L12 48 L19 36 L8 30 L21 26 L17 14 L28 21 Z");
        Emblem("moon", Palette.Day, "M40 10 C22 12 16 30 24 42 C31 53 46 54 54 44 C40 46 30 36 32 24 C33 17 36 13 40 10 Z");
        Emblem("leaf", Palette.Green, "M50 12 C26 12 12 26 14 50 C38 52 52 38 50 12 Z");

        Emblem("burning", Palette.Red, "M32 8 C38 20 50 26 48 42 C46 54 36 58 32 58 C24 58 14 52 16 40 C17 32 24 30 24 20 C28 22 30 16 32 8 Z");
        Emblem("guarded", Palette.Steel, "M32 8 L52 16 C52 36 46 48 32 58 C18 48 12 36 12 16 Z");
        Emblem("strong", Palette.Gold, "M32 8 L54 32 L42 32 L42 56 L22 56 L22 32 L10 32 Z");
        Emblem("frozen", Palette.Day, "M32 6 L50 20 L46 46 L32 58 L18 46 L14 20 Z");
        Emblem("healing", Palette.Green, "M24 10 L40 10 L40 24 L54 24 L54 40 L40 40 L40 54 L24 54 L24 40 L10 40 L10 24 L24 24 Z");

        void Emblem(string name, SKColor color, string path) => output.Picture($"{folder}{name}.png", 64, 64, c =>
        {
            c.DrawCircle(32, 32, 31, Fill(Palette.Ink));
            c.DrawCircle(32, 32, 27, Fill(Darker(color, 0.45f)));
            // The paths fill the whole 64 square; shrunk about its middle they fit the disc. A
            // point at y 6, for one, comes to about 13.
            c.Scale(0.72f, 0.72f, 32, 32);
            Solid(c, Lighter(color, 0.2f), path, 4);
        });

        void Bubble(string name, bool right, bool top)
        {
            output.Picture($"{folder}{name}.png", 140, 130, c =>
            {
                // One drawing serves all four corners, mirrored about its middle: the tip at (14,
                // 120) moves to x 126 for right and to y 10 for top.
                c.Scale(right ? -1 : 1, top ? -1 : 1, 70, 65);
                Outlined(c, 5, static c =>
                {
                    Shape(c, Palette.Cream, Box(12, 10, 128, 92, 26));
                    // Its root overlaps the body from 78 to 92 in the same colour, so no seam
                    // shows.
                    Shape(c, Palette.Cream, "M26 78 L14 120 L62 88 Z");
                });
            });
            // 62 matches the root of the tail, which reaches x 62 or, mirrored, 78. The pivot's y
            // counts from the bottom, hence 0.06 for a tip that points down.
            Border(name, "62 46 62 46", (right ? 0.9f : 0.1f, top ? 0.94f : 0.06f));
        }

        void Sliced(string name, int size, int border, Action<SKCanvas> draw)
        {
            output.Picture($"{folder}{name}.png", size, size, draw);
            Border(name, $"{border} {border} {border} {border}", (0.5f, 0.5f));
        }

        // Invariant, so that 0.5 keeps its point where the culture would write a comma.
        void Border(string name, string border, (float X, float Y) pivot) => output.Text($"{folder}{name}.png.xml",
            FormattableString.Invariant($"""<Texture><sprite border="{border}" pivot="{pivot.X} {pivot.Y}"/></Texture>"""));
    }

    /// <summary>
    /// Goes clockwise from the top left, with each corner point as the control of its curve. The
    /// radius may be at most half the shorter side, or the straight edges would run backwards.
    /// </summary>
    static string Box(float left, float top, float right, float bottom, float radius) => FormattableString.Invariant(
        $"M{left + radius} {top} L{right - radius} {top} Q{right} {top} {right} {top + radius} L{right} {bottom - radius}")
        + FormattableString.Invariant($" Q{right} {bottom} {right - radius} {bottom} L{left + radius} {bottom}")
        + FormattableString.Invariant($" Q{left} {bottom} {left} {bottom - radius} L{left} {top + radius} Q{left} {top} {left + radius} {top} Z");
}
