using System.Numerics;

namespace Ostra.Common;

/// <summary>Flat geometry on vectors; angles in degrees, counter-clockwise.</summary>
public static class Vector2Extension
{
    const float DegreesToRadians = MathF.PI / 180f;

    public static Vector2 Rotate(this Vector2 vector, float degrees)
    {
        (float sin, float cos) = MathF.SinCos(degrees * DegreesToRadians);
        return new(vector.X * cos - vector.Y * sin, vector.X * sin + vector.Y * cos);
    }

    public static float Cross(this Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    public static bool SameLine(this Vector2 a, Vector2 b) => MathF.Abs(Cross(a, b)) < 0.00001f;

    public static bool SameDirection(this Vector2 a, Vector2 b) => SameLine(a, b) && Vector2.Dot(a, b) > 0f;

    /// <summary>Lays the vector on the ground plane.</summary>
    public static Vector3 GetVector3(this Vector2 vector) => new(vector.X, 0f, vector.Y);

    /// <summary>
    /// Whether the segments a1-a2 and b1-b2 cross. Segments that share an end point don't.
    /// <paramref name="intersection"/> can hold a point also when the answer is no.
    /// </summary>
    public static bool Intersects(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2, out Vector2 intersection)
    {
        const float samePoint = 1e-10f;
        intersection = Vector2.Zero;
        if (Vector2.DistanceSquared(b1, a1) < samePoint || Vector2.DistanceSquared(b1, a2) < samePoint ||
            Vector2.DistanceSquared(b2, a1) < samePoint || Vector2.DistanceSquared(b2, a2) < samePoint) return false;

        Vector2 da = a2 - a1;
        Vector2 db = b2 - b1;
        float d = Cross(da, db);
        if (!(MathF.Abs(d) > float.Epsilon)) return false;
        if (SameSide(a1, a2, b1, b2) || SameSide(b1, b2, a1, a2)) return false;

        double t = Cross(b1 - a1, db) / (double)d;
        intersection = new((float)(a1.X + t * da.X), (float)(a1.Y + t * da.Y));
        if (t is > 1 or < -1) return false;
        float length = db.LengthSquared();
        return Vector2.DistanceSquared(intersection, b1) <= length && Vector2.DistanceSquared(intersection, b2) <= length;
    }

    // The product of two cross products leaves 32 bits as soon as the points are screen coordinates.
    static bool SameSide(Vector2 from, Vector2 to, Vector2 p1, Vector2 p2) =>
        (long)__GetCross(from, to, p1) * __GetCross(from, to, p2) > 0;

    // Truncated on purpose: a point within one unit of area of the line counts as lying on it.
    static int __GetCross(Vector2 p, Vector2 p1, Vector2 p2) => (int)Cross(p1 - p, p2 - p);
}
