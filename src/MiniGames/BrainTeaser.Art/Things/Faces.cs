/*
 * Holds the moods and the face that people and animals have in common, with helpers that draw one
 * side's path on both sides. A figure draws its body first and then calls Eyes and Mouth with the
 * same mood and a height for each, as neither knows where the head is. Nothing is kept between
 * calls.
 */
namespace ryxTessolin.Art;

/// <summary>
/// Glad and Calm differ in the mouth alone; Puzzled, Sad and Cross also get brows, Sad a tear, and
/// Asleep a curved line for each eye.
/// </summary>
enum Mood { Glad, Calm, Puzzled, Sad, Cross, Asleep }

/// <summary>What people and animals share. All face us and stand at the origin, so y is negative above the ground.</summary>
static class Faces
{
    /// <summary>
    /// Width of the outline around a whole figure. Eyes and Mouth write out their own 4.5, scaled
    /// by size, and don't follow a change here.
    /// </summary>
    public const float Ink = 4.5f;

    /// <summary>The same shape on the other side.</summary>
    public static string Mirrored(string path)
    {
        using SKPath shape = SKPath.ParseSvgPathData(path);
        shape.Transform(SKMatrix.CreateScale(-1, 1));
        return shape.ToSvgPathData();
    }

    /// <summary>A shape on both sides, each in the same light.</summary>
    public static void Pair(SKCanvas c, SKColor color, string path, float depth = 6)
    {
        Solid(c, color, path, depth);
        Solid(c, color, Mirrored(path), depth);
    }

    public static void PairOfLines(SKCanvas c, SKColor color, float width, string path)
    {
        Stroke(c, color, width, path);
        Stroke(c, color, width, Mirrored(path));
    }

    /// <summary>Eyes and cheeks.</summary>
    public static void Eyes(SKCanvas c, Mood mood, float y, float apart, float size = 1)
    {
        // The cheeks come before the check for sleep, so a sleeper keeps them. Offsets with side
        // are mirrored; the glint's aren't, so it sits at the upper left in both eyes.
        foreach (int side in (int[])[-1, 1])
        {
            float x = side * apart;
            c.DrawOval(x + side * 22 * size, y + 28 * size, 14 * size, 9 * size, Fill(Palette.Rose.WithAlpha(90)));
            if (mood == Mood.Asleep)
            {
                Stroke(c, Palette.Ink, 4.5f * size, FormattableString.Invariant($"M{x - 12 * size} {y} q{12 * size} {11 * size} {24 * size} 0"));
                continue;
            }
            c.DrawOval(x, y, 9 * size, 12 * size, Fill(Palette.Ink));
            c.DrawCircle(x - 3 * size, y - 4.5f * size, 3.4f * size, Fill(SKColors.White));
            if (mood is Mood.Puzzled or Mood.Sad or Mood.Cross)
            {
                // Heights of the brow's ends; the inner one is higher unless cross. With y -284,
                // apart 34 and size 1, a sad right brow runs from (22, -311) to (46, -301).
                float inner = mood == Mood.Cross ? -16 : -27, outer = mood == Mood.Cross ? -27 : -17;
                Stroke(c, Palette.Ink, 4.5f * size,
                    FormattableString.Invariant($"M{x - side * 12 * size} {y + inner * size} L{x + side * 12 * size} {y + outer * size}"));
            }
            if (mood == Mood.Sad && side > 0) Solid(c, new(0x8f, 0xd4, 0xff),
                FormattableString.Invariant($"M{x + 8 * size} {y + 16 * size} q{-14 * size} {24 * size} 0 {26 * size} q{14 * size} {-2 * size} 0 {-26 * size} Z"), 2);
        }
    }

    public static void Mouth(SKCanvas c, Mood mood, float y, float size = 1)
    {
        string line = mood switch
        {
            Mood.Glad => "",
            Mood.Sad or Mood.Cross => $"M{-16 * size} {y + 10 * size} q{16 * size} {-16 * size} {32 * size} 0",
            Mood.Puzzled or Mood.Asleep => $"M{-8 * size} {y + 4 * size} h{16 * size}",
            _ => $"M{-14 * size} {y} q{14 * size} {12 * size} {28 * size} 0",
        };
        // Glad has an empty line, which is what lets it through to the open mouth with a tongue.
        if (line.Length > 0)
        {
            Stroke(c, Palette.Ink, 4.5f * size, line);
            return;
        }
        Shape(c, Palette.Ink, $"M{-22 * size} {y - 3 * size} h{44 * size} q{-3 * size} {25 * size} {-22 * size} {25 * size} q{-19 * size} 0 {-22 * size} {-25 * size} Z");
        Shape(c, Palette.Red, $"M{-12 * size} {y + 15 * size} q{12 * size} {-10 * size} {24 * size} 0 q{-12 * size} {10 * size} {-24 * size} 0 Z");
    }
}
