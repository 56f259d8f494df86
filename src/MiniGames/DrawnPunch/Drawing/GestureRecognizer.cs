namespace DovrikEnter;

/// <summary>
/// Finds the pattern that a stroke is most like. Size, place and width to height don't count, nor do ends that miss or cross each other a
/// little; but how it is turned does: a triangle on its tip is another shape. It may be asked on any thread.
/// </summary>
public class GestureRecognizer : Component
{
    const int Points = 48, Starts = 24;
    const int Tilts = 2; // hands draw aslant: patterns are known turned to both sides, too, in as many steps
    const float Tilt = 8; // degrees of a step
    const float Unlike = 0.95f; // that far off, in sizes of the shape, there is nothing in common
    const float Narrow = 0.35f; // flatter strokes are no shapes
    const float Gap = 0.4f; // ends that near, in sizes of the stroke, are meant to meet

    public List<GesturePattern> patterns = [];

    readonly List<(GesturePattern Pattern, Vector2[] Points)> known = [];

    protected override void OnCreated()
    {
        foreach (GesturePattern pattern in patterns)
        {
            if (pattern.line.points.Count < 2) continue;
            for (int tilt = -Tilts; tilt <= Tilts; tilt++)
            {
                Matrix3x2 turn = Matrix3x2.CreateRotation(tilt * Tilt * Angles.ToRadians);
                Learn(pattern, [.. pattern.line.points.Select(p => Vector2.Transform(p, turn))]);
            }
        }
    }

    void Learn(GesturePattern pattern, List<Vector2> line)
    {
        if (!pattern.line.closedLine)
        {
            known.Add((pattern, Fit(Spread(line), true)));
            return;
        }
        line.Add(line[0]);
        Vector2[] round = Spread(line, Points * Starts); // fine enough to begin anywhere
        for (int start = 0; start < Starts; start++)
            foreach (int way in (ReadOnlySpan<int>)[1, -1])
            {
                Vector2[] from = new Vector2[Points];
                for (int i = 0; i < Points; i++)
                {
                    int at = start * Points + way * (int)(i * (round.Length - 1f) / (Points - 1));
                    from[i] = round[(at % round.Length + round.Length) % round.Length];
                }
                known.Add((pattern, Fit(from, true)));
            }
    }

    /// <param name="normalizeScale">Strokes of any size are compared.</param>
    public RecognitionResult Recognize(GestureData data, bool normalizeScale = true)
    {
        if (data.lines.Count == 0 || data.LastLine.points.Count < 3) return RecognitionResult.Empty;
        Vector2[] open = Spread(data.LastLine.points), closed = Close(open);
        if (IsFlat(open) || IsFlat(closed)) return RecognitionResult.Empty;
        (open, closed) = (Fit(open, normalizeScale), Fit(closed, normalizeScale));
        RecognitionResult best = default;
        foreach ((GesturePattern pattern, Vector2[] points) in known)
        {
            Vector2[] drawn = pattern.line.closedLine ? closed : open;
            float sum = 0;
            for (int i = 0; i < Points; i++) sum += Vector2.Distance(drawn[i], points[i]);
            float score = MathF.Max(0, 1 - sum / Points / Unlike);
            if (score > best.score) best = new(pattern, score);
        }
        return best;
    }

    /// <summary>The stroke with its ends brought together where they come nearest, if they were meant to meet.</summary>
    static Vector2[] Close(Vector2[] drawn)
    {
        (int first, int last, float least) = (0, 0, float.MaxValue);
        for (int i = 0; i <= Points / 12; i++)
            for (int j = Points * 4 / 5; j < Points; j++)
                if (Vector2.Distance(drawn[i], drawn[j]) is var far && far < least) (first, last, least) = (i, j, far);
        Vector2 size = Size(drawn);
        return least < Gap * MathF.Max(size.X, size.Y) ? Spread([.. drawn[first..(last + 1)], drawn[first]]) : drawn;
    }

    static Vector2 Size(Vector2[] points)
    {
        Vector2 min = points[0], max = points[0];
        foreach (Vector2 p in points) (min, max) = (Vector2.Min(min, p), Vector2.Max(max, p));
        return max - min;
    }

    static bool IsFlat(Vector2[] points)
    {
        Vector2 size = Size(points);
        return !(MathF.Min(size.X, size.Y) > MathF.Max(size.X, size.Y) * Narrow);
    }

    /// <summary>Points in equal distances along a line.</summary>
    static Vector2[] Spread(List<Vector2> line, int count = Points)
    {
        float length = 0, passed = 0;
        for (int i = 1; i < line.Count; i++) length += Vector2.Distance(line[i - 1], line[i]);
        Vector2[] spread = new Vector2[count];
        int to = 1;
        for (int i = 0; i < count; i++)
        {
            float at = length * i / (count - 1);
            while (to < line.Count - 1 && passed + Vector2.Distance(line[to - 1], line[to]) < at)
                passed += Vector2.Distance(line[to - 1], line[to++]);
            float part = Vector2.Distance(line[to - 1], line[to]);
            spread[i] = part > 0 ? Vector2.Lerp(line[to - 1], line[to], Math.Clamp((at - passed) / part, 0, 1)) : line[to];
        }
        return spread;
    }

    /// <summary>Moved around the origin, and as wide, as high and as far from it as any other shape.</summary>
    static Vector2[] Fit(Vector2[] points, bool scale)
    {
        Vector2 middle = default, unit = scale ? Vector2.Max(Size(points), new(1e-6f)) : Vector2.One;
        foreach (Vector2 p in points) middle += p / points.Length;
        float size = 0;
        foreach (Vector2 p in points) size += ((p - middle) / unit).Length() / points.Length;
        if (!scale || size <= 0) size = 1;
        return [.. points.Select(p => (p - middle) / unit / size)];
    }
}
