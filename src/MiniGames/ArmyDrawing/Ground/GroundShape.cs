using Clipper2Lib;

namespace Kestrin;

/// <summary>What is left of a block of ground: closed outlines with whole numbers, those of holes among them.</summary>
static class GroundShape
{
    /// <summary>Takes a round hole out.</summary>
    public static Paths64 Cut(Paths64 ground, Vector2 center, int radius)
    {
        Path64 circle = Circle(center, radius);
        if (circle.Count < 3) return ground;
        Paths64 simple = [];
        foreach (Path64 path in Clipper.BooleanOp(ClipType.Difference, ground, [circle], FillRule.EvenOdd)) Split(path, simple);
        return simple;
    }

    /// <summary>43 corners for a radius of 80, and as many fewer as it is smaller.</summary>
    public static Path64 Circle(Vector2 center, int radius)
    {
        int count = radius * GrassGloabelSetting.DIG_SEGMENTS * 12 / (GrassGloabelSetting.DIG_RADIUS * 10);
        Path64 circle = new(count);
        for (int i = 0; i < count; i++)
        {
            (double sin, double cos) = Math.SinCos(i * 2 * Math.PI / count);
            circle.Add(new Point64((long)(float)(cos * radius + center.X), (long)(float)(sin * radius + center.Y)));
        }
        return circle;
    }

    /// <summary>An outline that meets itself in a corner becomes several that don't: each one is to be a line around something.</summary>
    public static void Split(Path64 path, Paths64 into)
    {
        Path64 open = new(path.Count);
        Dictionary<Point64, int> placeOf = new(path.Count);
        foreach (Point64 p in path)
        {
            if (placeOf.TryGetValue(p, out int start))
            {
                Close(open[start..]);
                for (int i = start + 1; i < open.Count; i++) placeOf.Remove(open[i]);
                open.RemoveRange(start + 1, open.Count - start - 1);
                continue;
            }
            placeOf[p] = open.Count;
            open.Add(p);
        }
        Close(open);

        void Close(IEnumerable<Point64> loop)
        {
            Path64 closed = [.. loop];
            if (closed.Count > 2 && Clipper.Area(closed) != 0) into.Add(closed);
        }
    }
}
