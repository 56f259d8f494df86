/*
 * Draws short texts as stroked SVG paths on a Skia canvas. Letters goes through the text twice:
 * first it sums the widths to find where the centred text begins, then it parses, places and
 * strokes one path after another with Line. A character that the table lacks, a space included,
 * throws in the first pass, before anything is drawn.
 */
using SkiaSharp;

namespace ContentBuilder;

// A font's letters would be others on each machine, and so would the pictures. Add what you write.
public static partial class Painting
{
    /// <summary>Widths, and lines that stand on 0 and are ten high.</summary>
    static readonly Dictionary<char, (float Width, string Lines)> letters = new()
    {
        ['0'] = (6, "M3 -10 C-1 -10 -1 0 3 0 S7 -10 3 -10 Z"),
        ['1'] = (3, "M0 -7.6 L3 -10 V0"),
        ['2'] = (6, "M0 -7.5 C0 -11 6 -11 6 -7 C6 -4.5 2 -2 0 0 H6"),
        ['3'] = (6, "M0.3 -8.6 C1.5 -10.6 6 -10.5 5.8 -7.6 C5.7 -5.8 4 -5.3 2.5 -5.3 C4.5 -5.3 6.2 -4.5 6.2 -2.6 C6.2 0.8 1.2 0.7 0 -1.6"),
        ['4'] = (6, "M4.5 0 V-10 L0 -3 H6.2"),
        ['5'] = (6, "M5.6 -10 H1 L0.5 -5.6 C3 -7 6.2 -5.8 6.2 -3 C6.2 0.7 1.3 0.8 0 -1.5"),
        ['6'] = (6, "M5 -10 C2 -8.5 0 -6 0 -3 C0 1 6 1 6 -3 C6 -6.5 1.5 -6.5 0.3 -3.8"),
        ['7'] = (6, "M0 -10 H6 L2 0"),
        ['8'] = (6, "M3 -5.4 C0 -5.9 0 -10 3 -10 S6 -5.9 3 -5.4 C-1 -4.9 -1 0 3 0 S7 -4.9 3 -5.4 Z"),
        ['9'] = (6, "M1 0 C4 -1.5 6 -4 6 -7 C6 -11 0 -11 0 -7 C0 -3.5 4.5 -3.5 5.7 -6.2"),
        ['×'] = (5, "M0 -6.5 L5 -1.5 M5 -6.5 L0 -1.5"),
        ['E'] = (5.5f, "M5.5 -10 H0 V0 H5.5 M0 -5.2 H4.5"),
        ['N'] = (6, "M0 0 V-10 L6 0 V-10"),
        ['S'] = (6, "M5.8 -8.2 C5 -10.7 0.3 -10.6 0.3 -7.6 C0.3 -4.4 6 -5.8 6 -2.6 C6 0.7 0.8 0.7 0 -2"),
        ['W'] = (9, "M0 -10 L2.2 0 L4.5 -7 L6.8 0 L9 -10"),
        ['f'] = (4, "M4 -9.8 C2.6 -10.4 1.5 -9.8 1.5 -8 V0 M0 -6.3 H3.8"),
        ['h'] = (5, "M0 -10 V0 M0 -4 C0.8 -7.4 5 -7.6 5 -4 V0"),
        ['i'] = (0, "M0 -6.5 V0 M0 -9.7 V-9.6"),
        ['t'] = (4, "M1.5 -9 V-2 C1.5 0 2.8 0.3 4 -0.3 M0 -6.5 H3.8"),
    };

    /// <param name="width">Of the lines.</param>
    /// <param name="x">The text's middle.</param>
    /// <param name="y">What it stands on.</param>
    /// <param name="height">Of capitals.</param>
    public static void Letters(SKCanvas c, SKColor color, float width, string text, float x, float y, float height)
    {
        // The gap grows with the stroke, since round ends reach half its width past the path on
        // either side.
        float size = height / 10, gap = width + size * 1.2f;
        // A gap is counted for every letter and the last one taken off again. For "10" at height
        // 10 and width 2 that is 3 + 3.2 + 6 = 12.2, so the text starts 6.1 left of x.
        float at = x - (text.Sum(letter => letters[letter].Width * size + gap) - gap) / 2;
        foreach (char letter in text)
        {
            using SKPath lines = SKPath.ParseSvgPathData(letters[letter].Lines);
            // Scales the path and not the canvas, so the stroke keeps its width at any height.
            lines.Transform(new(size, 0, at, 0, size, y, 0, 0, 1));
            c.DrawPath(lines, Line(color, width));
            at += letters[letter].Width * size + gap;
        }
    }
}
