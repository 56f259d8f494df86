namespace Engine;

/// <summary>How wide and of what colour a line is along its way, 0 at its start and 1 at its end, and how round.</summary>
[Authored]
public sealed class RibbonStyle
{
    public float width = 1;
    /// <summary>Multiplies the width; without keys it is the same everywhere.</summary>
    public Curve widthCurve = new();
    public Gradient gradient = new();
    /// <summary>How many units of the way one picture of the texture covers; 0 stretches one over the whole.</summary>
    public float tileLength;
    /// <summary>Points that round off each half of an end; 0 cuts it straight, 2 look round already.</summary>
    public int capVertices;
    /// <summary>Points that round off the outer side of a corner; without any it is pointed, unless it is very sharp.</summary>
    public int cornerVertices;

    internal float WidthAt(float t) => width * (widthCurve.Keys.Count == 0 ? 1 : widthCurve.Evaluate(t));
}

/// <summary>A band through points that turns its flat side to the camera.</summary>
static class Ribbon
{
    const float Straight = 0.993f; // a corner of less than 14 degrees looks round by itself
    const float Pointed = 0.5f; // one of more than 120 is cut off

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
        // points that lie on one another, as where strokes are joined, have no direction
        float least = MathF.Max(1e-12f, 1e-6f * style.width * style.width * scale * scale);
        while (closed && points.Length > 1 && Vector3.DistanceSquared(points[^1], points[0]) <= least) points = points[..^1];
        int count = closed ? points.Length + 1 : points.Length;
        float length = 0;
        for (int i = 1; i < count; i++) length += Vector3.Distance(points[i - 1], points[i % points.Length]);
        if (length <= 0) return;

        bool plain = style.gradient.keys.Count < 2;
        uint color = (style.gradient.Evaluate(0) * tint).ToBytes();
        Pen pen = new(to);
        Vector3 before = closed ? points[0] - points[^1] : default;
        float way = 0;
        for (int i = 0, next; i < count; i = next)
        {
            Vector3 p = points[i % points.Length], after = default;
            for (next = i + 1; next < count; next++)
            {
                after = points[next % points.Length] - p;
                if (after.LengthSquared() > least) break;
            }
            bool first = i == 0, last = next >= count;
            if (first && last) return; // no two points apart
            if (last && closed) after = points[1] - p;

            float t = MathF.Min(1, way / length), half = style.WidthAt(t) * scale * 0.5f;
            if (!plain) color = (style.gradient.Evaluate(t) * tint).ToBytes();
            pen.MoveTo(p, half, color, style.tileLength > 0 ? way / style.tileLength : t, orthographic ? eye : p - eye);
            // of a closed line's first corner only the last section counts: the corner itself is drawn at the end
            if (closed) pen.Corner(before, after, style.cornerVertices, !first);
            else if (first) pen.Cap(after, style.capVertices, -1, style.tileLength);
            else if (last) pen.Cap(before, style.capVertices, 1, style.tileLength);
            else pen.Corner(before, after, style.cornerVertices, true);

            way += after.Length();
            before = after;
        }
    }

    /// <summary>Goes along the way, sets one cross-section after the other, and fills what lies between them.</summary>
    ref struct Pen(Geometry to)
    {
        Vertex left, right;
        bool begun;
        Vector3 at, sight;
        float half, u;
        uint color;

        public void MoveTo(Vector3 at, float half, uint color, float u, Vector3 sight) =>
            (this.at, this.half, this.color, this.u, this.sight) = (at, half, color, u, sight);

        void Section(Vector3 toLeft, Vector3 toRight, bool fill = true, float vLeft = 1, float vRight = 0)
        {
            Vertex newLeft = new(at + toLeft, color, new(u, vLeft)), newRight = new(at + toRight, color, new(u, vRight));
            if (begun && fill) to.AddQuad(right, left, newLeft, newRight);
            (left, right, begun) = (newLeft, newRight, true);
        }

        /// <summary>To the right of a direction, as the camera sees it.</summary>
        readonly Vector3 Side(Vector3 along) => Unit(Vector3.Cross(along, sight));

        public void Corner(Vector3 before, Vector3 after, int vertices, bool fill)
        {
            Vector3 a = Unit(before), b = Unit(after), along = Unit(a + b);
            float slant = Vector3.Dot(along, a); // 1 goes straight on, 0 turns back
            if (slant > (vertices > 0 ? Straight : Pointed))
            {
                Vector3 reach = Side(along) * (half / slant);
                Section(-reach, reach, fill);
                return;
            }

            Vector3 side = Side(a), nextSide = Side(b), ahead = Unit(Vector3.Cross(sight, side));
            float turn = MathF.Atan2(-Vector3.Dot(nextSide, ahead), Vector3.Dot(side, nextSide));

            // the inner edges meet in one point, as far as they reach; the outer one goes round
            float deep = half / MathF.Max(0.01f, MathF.Cos(turn * 0.5f)),
                room = MathF.Sqrt(half * half + MathF.Min(before.LengthSquared(), after.LengthSquared()));
            Vector3 inner = Unit(side + nextSide) * (MathF.Min(deep, room) * MathF.Sign(turn));
            for (int i = 0; i <= vertices + 1; i++)
            {
                (float sin, float cos) = MathF.SinCos(turn * i / (vertices + 1));
                Vector3 outer = (side * cos - ahead * sin) * half;
                if (turn > 0) Section(-outer, inner, fill);
                else Section(inner, outer, fill);
            }
        }

        /// <param name="away">-1 at the start of the way, 1 at its end.</param>
        public void Cap(Vector3 along, int vertices, int away, float tileLength)
        {
            Vector3 side = Side(along), ahead = Unit(Vector3.Cross(sight, side)) * away;
            float end = u;
            for (int i = 0; i <= vertices + 1; i++)
            {
                if (vertices == 0 && i > 0) return;
                float part = vertices == 0 ? 0 : (away > 0 ? i : vertices + 1 - i) / (vertices + 1f);
                (float sin, float cos) = MathF.SinCos(part * MathF.PI * 0.5f);
                if (tileLength > 0) u = end + away * sin * half / tileLength;
                Section((ahead * sin - side * cos) * half, (ahead * sin + side * cos) * half, true, 0.5f + 0.5f * cos, 0.5f - 0.5f * cos);
            }
        }

        static Vector3 Unit(Vector3 v) => v.LengthSquared() is > 1e-20f and var squared ? v / MathF.Sqrt(squared) : default;
    }
}
