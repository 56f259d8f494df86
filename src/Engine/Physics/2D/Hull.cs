namespace Engine;

/// <summary>
/// A convex shape as its corners and a radius around them: one corner makes a circle, two make a rounded line, more a polygon.
/// The solver's own tests make garbage; these don't.
/// </summary>
readonly ref struct Hull(ReadOnlySpan<Vector2> corners, float radius)
{
    public readonly ReadOnlySpan<Vector2> Corners = corners;
    public readonly float Radius = radius;

    /// <summary>A polygon has as many edges as corners, a line one, a point one of no length.</summary>
    int EdgeCount => Corners.Length > 2 ? Corners.Length : 1;
    Vector2 End(int edge) => Corners[edge + 1 < Corners.Length ? edge + 1 : 0];

    public bool Touches(in Hull other) => Distance(other, out _, out _) <= Radius + other.Radius;

    /// <summary>Between the corners' outlines, without the radii; 0 if they cross. Tells the two nearest points too.</summary>
    public float Distance(in Hull other, out Vector2 here, out Vector2 there)
    {
        here = Corners[0];
        there = other.Corners[0];
        if (Corners.Length + other.Corners.Length == 2) return Vector2.Distance(here, there);
        if (Surrounds(there)) { here = there; return 0; }
        if (other.Surrounds(here)) { there = here; return 0; }

        float best = float.MaxValue;
        for (int i = 0; i < EdgeCount; i++)
        {
            Vector2 a = Corners[i], b = End(i);
            for (int j = 0; j < other.EdgeCount; j++)
            {
                Vector2 c = other.Corners[j], d = other.End(j);
                if (Cross(b - a, c - a) * Cross(b - a, d - a) < 0 && Cross(d - c, a - c) * Cross(d - c, b - c) < 0)
                {
                    here = there = Nearest(a, b, c); // they cross
                    return 0;
                }
                // Two lines apart are nearest at an end of one of them. Every end is the beginning of some edge, but for a mere line.
                Try(a, Nearest(c, d, a), ref here, ref there, ref best);
                Try(Nearest(a, b, c), c, ref here, ref there, ref best);
                if (Corners.Length == 2) Try(b, Nearest(c, d, b), ref here, ref there, ref best);
                if (other.Corners.Length == 2) Try(Nearest(a, b, d), d, ref here, ref there, ref best);
            }
        }
        return MathF.Sqrt(best);

        static void Try(Vector2 p, Vector2 q, ref Vector2 here, ref Vector2 there, ref float best)
        {
            float d = Vector2.DistanceSquared(p, q);
            if (d < best) (best, here, there) = (d, p, q);
        }
    }

    /// <summary>Whether a point lies within the corners of a polygon.</summary>
    bool Surrounds(Vector2 p)
    {
        if (Corners.Length < 3) return false;
        float side = 0;
        for (int i = 0; i < Corners.Length; i++)
        {
            float s = Cross(End(i) - Corners[i], p - Corners[i]);
            if (s * side < 0) return false;
            if (s != 0) side = s;
        }
        return true;
    }

    /// <summary>How far along a ray from outside it is entered, and the surface's direction there.</summary>
    public bool Enters(Vector2 from, Vector2 direction, out float distance, out Vector2 normal)
    {
        distance = float.MaxValue;
        normal = default;
        float least = float.MaxValue, most = float.MinValue; // how far the corners lie beside the ray's line
        foreach (Vector2 c in Corners)
        {
            float aside = Cross(direction, c - from);
            (least, most) = (MathF.Min(least, aside), MathF.Max(most, aside));
        }
        if (least > Radius || most < -Radius || Touches(new([from], 0))) return false;
        for (int i = 0; i < EdgeCount; i++)
        {
            Vector2 a = Corners[i], b = End(i);
            if (Radius > 0) EnterCorner(a, from, direction, ref distance, ref normal);
            if (Radius > 0 && Corners.Length == 2) EnterCorner(b, from, direction, ref distance, ref normal);
            if (a == b) continue;
            Vector2 side = Vector2.Normalize(new Vector2(b.Y - a.Y, a.X - b.X));
            if (Vector2.Dot(side, direction) > 0) side = -side; // the one that faces the ray
            Vector2 start = a + side * Radius, along = b - a;
            float turn = Cross(direction, along);
            if (turn == 0) continue;
            float t = Cross(start - from, along) / turn, u = Cross(start - from, direction) / turn;
            if (t >= 0 && t < distance && u is >= 0 and <= 1) (distance, normal) = (t, side);
        }
        return distance < float.MaxValue;
    }

    void EnterCorner(Vector2 corner, Vector2 from, Vector2 direction, ref float distance, ref Vector2 normal)
    {
        Vector2 away = from - corner;
        float back = Vector2.Dot(away, direction), root = back * back - away.LengthSquared() + Radius * Radius;
        if (root < 0 || back >= 0) return;
        float t = -back - MathF.Sqrt(root);
        if (t >= 0 && t < distance) (distance, normal) = (t, Vector2.Normalize(away + direction * t));
    }

    static Vector2 Nearest(Vector2 a, Vector2 b, Vector2 p)
    {
        Vector2 way = b - a;
        float length = way.LengthSquared();
        return length == 0 ? a : a + way * Math.Clamp(Vector2.Dot(p - a, way) / length, 0, 1);
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
