namespace Engine;

/// <summary>A place on a spline.</summary>
public readonly record struct SplinePoint(Vector3 Position, Vector3 Tangent, Vector3 Up)
{
    /// <summary>Looks along the spline.</summary>
    public Quaternion Rotation => Angles.Looking(Tangent, Up);
}

/// <summary>A smooth line through points, or straight ones from each to the next, asked by the length of the way along it.</summary>
public sealed class SplineShape
{
    const int Pieces = 16; // that a curved stretch is measured in

    readonly record struct Stretch(Vector3 From, Vector3 To, Vector3 Leaving, Vector3 Arriving); // the ends and the slopes there

    readonly Stretch[] stretches;
    readonly float[] lengths; // of the way up to each piece's end, with a 0 before them
    readonly int pieces;

    /// <param name="closed">Leads from the last point back to the first.</param>
    public SplineShape(ReadOnlySpan<Vector3> points, bool curved = true, bool closed = false)
    {
        List<Vector3> p = [];
        foreach (Vector3 point in points)
            if (p.Count == 0 || p[^1] != point) p.Add(point); // two in one place have no direction between them
        closed &= p.Count > 2;
        if (closed && p[0] == p[^1]) p.RemoveAt(p.Count - 1);
        if (p.Count == 0) p.Add(default);

        int count = closed ? p.Count : Math.Max(p.Count - 1, 1);
        stretches = new Stretch[count];
        for (int i = 0; i < count; i++)
        {
            Vector3 a = At(i), b = At(i + 1);
            stretches[i] = curved ? Curved(At(i - 1), a, b, At(i + 2)) : new(a, b, b - a, b - a);
        }
        pieces = curved ? Pieces : 1;
        lengths = new float[count * pieces + 1];
        for (int i = 1; i < lengths.Length; i++) lengths[i] = lengths[i - 1] + Vector3.Distance(Place(i - 1), Place(i));

        Vector3 At(int i)
        {
            if (closed) return p[(i + p.Count) % p.Count];
            if (p.Count == 1) return p[0];
            return i < 0 ? 2 * p[0] - p[1] : i >= p.Count ? 2 * p[^1] - p[^2] : p[i]; // it goes on straight beyond its ends
        }

        Vector3 Place(int piece) =>
            piece == count * pieces ? stretches[^1].To : Position(stretches[piece / pieces], piece % pieces / (float)pieces);
    }

    public float Length => lengths[^1];

    public SplinePoint Sample(float distance)
    {
        int i = Array.BinarySearch(lengths, distance);
        i = Math.Clamp(i < 0 ? ~i - 1 : i, 0, lengths.Length - 2);
        float piece = lengths[i + 1] - lengths[i], within = piece > 0 ? Math.Clamp((distance - lengths[i]) / piece, 0, 1) : 0;
        Stretch s = stretches[i / pieces];
        float t = (i % pieces + within) / pieces;
        Vector3 slope = Slope(s, t), tangent = slope == default ? Vector3.UnitZ : Vector3.Normalize(slope);
        return new(t >= 1 ? s.To : Position(s, t), tangent, Vector3.Transform(Vector3.UnitY, Angles.Looking(tangent, Vector3.UnitY)));
    }

    /// <summary>Slopes by the roots of the distances: even where points stand unevenly, the line makes no loops.</summary>
    static Stretch Curved(Vector3 before, Vector3 a, Vector3 b, Vector3 behind)
    {
        float first = Root(before, a), middle = Root(a, b), last = Root(b, behind);
        if (middle == 0) return new(a, b, default, default);
        Vector3 leaving = (a - before) / first - (b - before) / (first + middle) + (b - a) / middle;
        Vector3 arriving = (b - a) / middle - (behind - a) / (middle + last) + (behind - b) / last;
        return new(a, b, leaving * middle, arriving * middle);

        static float Root(Vector3 p, Vector3 q) => MathF.Sqrt(Vector3.Distance(p, q));
    }

    static Vector3 Position(in Stretch s, float t)
    {
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * s.From + (t3 - 2 * t2 + t) * s.Leaving + (3 * t2 - 2 * t3) * s.To + (t3 - t2) * s.Arriving;
    }

    static Vector3 Slope(in Stretch s, float t)
    {
        float t2 = t * t;
        return 6 * (t2 - t) * (s.From - s.To) + (3 * t2 - 4 * t + 1) * s.Leaving + (3 * t2 - 2 * t) * s.Arriving;
    }
}
