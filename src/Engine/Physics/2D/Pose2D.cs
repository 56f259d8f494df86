using Point = nkast.Aether.Physics2D.Common.Vector2;

namespace Engine;

/// <summary>Where something stands in the plane; the angle in radians.</summary>
readonly record struct Pose2D(Vector2 Position, float Angle)
{
    public static Pose2D Of(Transform t)
    {
        ref readonly Matrix4x4 m = ref t.ToWorld;
        Pose2D pose = new(new(m.M41, m.M42), MathF.Atan2(m.M12, m.M11));
        if (float.IsFinite(m.M41 + m.M42 + pose.Angle)) return pose;
        Log.Error($"{t.SceneObject.Path} stands at {t.Position}, which is no place: physics takes it for the origin");
        return default;
    }
}

/// <summary>How a collider's own coordinates lie in those of its body, in the solver's metres: scaled, turned and moved.</summary>
readonly record struct Placement2D(Vector2 X, Vector2 Y, Vector2 Origin)
{
    public static Placement2D Of(Transform t, Pose2D body, float unitsPerMetre)
    {
        ref readonly Matrix4x4 m = ref t.ToWorld;
        (float sin, float cos) = MathF.SinCos(-body.Angle);
        return new(Turn(new(m.M11, m.M12)), Turn(new(m.M21, m.M22)), Turn(new Vector2(m.M41, m.M42) - body.Position));

        Vector2 Turn(Vector2 v) => new Vector2(v.X * cos - v.Y * sin, v.X * sin + v.Y * cos) / unitsPerMetre;
    }

    public Vector2 Place(Vector2 p) => Origin + X * p.X + Y * p.Y;

    public Vector2[] Place(Vector2[] points, Vector2 offset)
    {
        Vector2[] placed = new Vector2[points.Length];
        for (int i = 0; i < points.Length; i++) placed[i] = Place(points[i] + offset);
        return placed;
    }

    /// <summary>How much longer lengths get; the larger number if that differs.</summary>
    public float Scale => MathF.Max(X.Length(), Y.Length());

    /// <summary>Equal but for the rounding of places far from the origin.</summary>
    public bool IsNear(in Placement2D o) =>
        Vector2.DistanceSquared(Origin, o.Origin) < 1e-6f
        && Vector2.DistanceSquared(X, o.X) <= 1e-8f * X.LengthSquared() && Vector2.DistanceSquared(Y, o.Y) <= 1e-8f * Y.LengthSquared();
}

static class SolverPoints
{
    public static Vector2 ToNumerics(this Point p) => new(p.X, p.Y);
    public static Point ToSolver(this Vector2 p) => new(p.X, p.Y);
    public static float Along(this Vector2 v, Vector2 direction) => MathF.Abs(Vector2.Dot(v, direction));
}
