namespace DovrikEnter;

/// <summary>
/// Finds the pattern that a stroke is most like. Size and place don't count, but how it is turned does: a triangle on its tip is another
/// shape. It may be asked on any thread.
/// </summary>
public class GestureRecognizer : Component
{
    const int Points = 48, Starts = 24;
    const float Unlike = 0.95f; // that far off, in sizes of the shape, there is nothing in common
    const float Narrow = 0.35f; // flatter strokes are no shapes

    public List<GesturePattern> patterns = [];

    readonly List<(GesturePattern Pattern, Vector2[] Points)> known = [];

    protected override void OnCreated()
    {
        foreach (GesturePattern pattern in patterns)
        {
            List<Vector2> line = [.. pattern.line.points];
            if (line.Count < 2) continue;
            if (!pattern.line.closedLine)
            {
                known.Add((pattern, Fit(Spread(line), true)));
                continue;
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
    }

    /// <param name="normalizeScale">Strokes of any size are compared.</param>
    public RecognitionResult Recognize(GestureData data, bool normalizeScale = true)
    {
        if (data.lines.Count == 0 || data.LastLine.points.Count < 3) return RecognitionResult.Empty;
        Vector2[] drawn = Spread(data.LastLine.points);
        Vector2 min = drawn[0], max = drawn[0];
        foreach (Vector2 p in drawn) (min, max) = (Vector2.Min(min, p), Vector2.Max(max, p));
        Vector2 size = max - min;
        if (MathF.Min(size.X, size.Y) <= MathF.Max(size.X, size.Y) * Narrow) return RecognitionResult.Empty;
        drawn = Fit(drawn, normalizeScale);
        RecognitionResult best = default;
        foreach ((GesturePattern pattern, Vector2[] points) in known)
        {
            float sum = 0;
            for (int i = 0; i < Points; i++) sum += Vector2.Distance(drawn[i], points[i]);
            float score = MathF.Max(0, 1 - sum / Points / Unlike);
            if (score > best.score) best = new(pattern, score);
        }
        return best;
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

    /// <summary>Moved around the origin, and there as far from it as any other shape.</summary>
    static Vector2[] Fit(Vector2[] points, bool scale)
    {
        Vector2 middle = default;
        foreach (Vector2 p in points) middle += p / points.Length;
        float size = 0;
        foreach (Vector2 p in points) size += Vector2.Distance(p, middle) / points.Length;
        if (!scale || size <= 0) size = 1;
        return [.. points.Select(p => (p - middle) / size)];
    }
}
