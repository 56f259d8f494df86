namespace Engine;

/// <summary>How wide and of what colour a line is along its way, 0 at its start and 1 at its end.</summary>
[Authored]
public sealed class RibbonStyle
{
    public float width = 1;
    /// <summary>Multiplies the width; without keys it is the same everywhere.</summary>
    public Curve widthCurve = new();
    public Gradient gradient = new();
    /// <summary>How many units of the way one picture of the texture covers; 0 stretches one over the whole.</summary>
    public float tileLength;

    internal float WidthAt(float t) => width * (widthCurve.Keys.Count == 0 ? 1 : widthCurve.Evaluate(t));
}

/// <summary>A band through points that turns its flat side to the camera.</summary>
static class Ribbon
{
    public static void Build(Geometry to, ReadOnlySpan<Vector3> points, bool closed, RibbonStyle style, Vector3 eye, bool orthographic)
    {
        to.Clear();
        Add(to, points, closed, style, eye, orthographic, 1, Color.White);
    }

    /// <param name="eye">Where the camera stands; for orthographic ones, where it looks.</param>
    /// <param name="scale">Multiplies the style's width, as <paramref name="tint"/> does its colours.</param>
    public static void Add(Geometry to, ReadOnlySpan<Vector3> points, bool closed, RibbonStyle style, Vector3 eye, bool orthographic,
        float scale, Color tint)
    {
        const float sharpest = 2; // corners grow by this factor at most

        if (points.Length < 2) return;
        int count = closed ? points.Length + 1 : points.Length;
        float length = 0, way = 0;
        for (int i = 1; i < count; i++) length += Vector3.Distance(points[i - 1], points[i % points.Length]);
        if (length <= 0) return;

        Vertex lastLeft = default, lastRight = default;
        for (int i = 0; i < count; i++)
        {
            Vector3 p = points[i % points.Length];
            Vector3 before = i > 0 ? p - points[i - 1] : closed ? p - points[^1] : default;
            Vector3 after = i + 1 < count ? points[(i + 1) % points.Length] - p : closed ? points[1] - p : default;
            if (i > 0) way += before.Length();
            Vector3 a = Direction(before, after), b = Direction(after, before), along = Direction(a + b, a);
            Vector3 side = Vector3.Cross(along, orthographic ? eye : p - eye);
            side = side.LengthSquared() < 1e-12f ? default : Vector3.Normalize(side);
            float corner = MathF.Min(sharpest, 1 / MathF.Max(0.1f, Vector3.Dot(along, a)));
            float t = way / length, u = style.tileLength > 0 ? way / style.tileLength : t;
            uint color = (style.gradient.Evaluate(t) * tint).ToBytes();
            Vector3 half = side * (style.WidthAt(t) * scale * corner * 0.5f);
            Vertex left = new(p - half, color, new(u, 1)), right = new(p + half, color, new(u, 0));
            if (i > 0) to.AddQuad(lastRight, lastLeft, left, right);
            (lastLeft, lastRight) = (left, right);
        }

        static Vector3 Direction(Vector3 v, Vector3 otherwise) =>
            v.LengthSquared() > 1e-12f ? Vector3.Normalize(v) : otherwise.LengthSquared() > 1e-12f ? Vector3.Normalize(otherwise) : default;
    }
}
