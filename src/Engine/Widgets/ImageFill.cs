namespace Engine;

public enum FillMethod { Horizontal, Vertical, Radial90, Radial180, Radial360 }

/// <summary>Where filling begins. For a quarter of a circle: the corner that follows clockwise.</summary>
public enum FillOrigin { Bottom, Left, Top, Right }

/// <summary>The part of a rectangle that a fill covers.</summary>
static class ImageFill
{
    public static void Add(Geometry mesh, Rect area, Rect uv, uint color, FillMethod method, FillOrigin origin, float amount,
        bool clockwise)
    {
        if (amount <= 0) return;
        if (amount >= 1)
        {
            mesh.AddQuad(area, uv, color);
            return;
        }
        if (method <= FillMethod.Vertical)
        {
            bool fromEnd = origin == (method == FillMethod.Horizontal ? FillOrigin.Right : FillOrigin.Top);
            Vector2 part = method == FillMethod.Horizontal ? new(amount, 1) : new(1, amount);
            Vector2 start = fromEnd ? Vector2.One - part : default;
            mesh.AddQuad(new(area.Min + start * area.Size, part * area.Size), new(uv.Min + start * uv.Size, part * uv.Size), color);
            return;
        }

        // The rectangle is seen as one square, or for half circles as two: a quarter of the way round always ends at a corner.
        // Angles are clockwise from up, around a point of that space.
        float quarter = (int)origin * 90;
        Vector2 space = method != FillMethod.Radial180 ? Vector2.One : origin is FillOrigin.Bottom or FillOrigin.Top
            ? new(2, 1)
            : new(1, 2);
        (Vector2 eye, float from, float whole) = method switch
        {
            FillMethod.Radial360 => (new Vector2(0.5f), 180 + quarter, 360f),
            FillMethod.Radial180 => (Edge(origin) * space, quarter - 90, 180f),
            _ => (Corner(origin), quarter, 90f),
        };
        if (!clockwise) from += whole * (1 - amount);
        float to = from + whole * amount;

        Span<(float Angle, Vector2 Point)> corners = stackalloc (float, Vector2)[4];
        int between = 0;
        for (FillOrigin o = 0; (int)o < 4; o++)
        {
            Vector2 corner = Corner(o) * space;
            if (corner == eye) continue;
            float angle = MathF.Atan2(corner.X - eye.X, corner.Y - eye.Y) / Angles.ToRadians;
            while (angle <= from + 0.01f) angle += 360;
            if (angle < to - 0.01f) corners[between++] = (angle, corner);
        }
        corners[..between].Sort(static (a, b) => a.Angle.CompareTo(b.Angle));
        Span<Vector2> border = stackalloc Vector2[between + 2];
        border[0] = Border(eye, space, from);
        for (int i = 0; i < between; i++) border[i + 1] = corners[i].Point;
        border[^1] = Border(eye, space, to);

        // A fan of triangles, two to a quad.
        for (int i = 0; i + 1 < border.Length; i += 2)
            mesh.AddQuad(At(eye), At(border[i]), At(border[i + 1]), At(border[Math.Min(i + 2, border.Length - 1)]));

        Vertex At(Vector2 p) => new(new(area.Min + p / space * area.Size, 0), color, uv.Min + p / space * uv.Size);
    }

    static Vector2 Corner(FillOrigin origin) => origin switch
    {
        FillOrigin.Bottom => new(0, 0),
        FillOrigin.Left => new(0, 1),
        FillOrigin.Top => new(1, 1),
        _ => new(1, 0),
    };

    static Vector2 Edge(FillOrigin origin) => origin switch
    {
        FillOrigin.Bottom => new(0.5f, 0),
        FillOrigin.Left => new(0, 0.5f),
        FillOrigin.Top => new(0.5f, 1),
        _ => new(1, 0.5f),
    };

    /// <summary>Where a line from a point leaves the space.</summary>
    static Vector2 Border(Vector2 eye, Vector2 space, float degrees)
    {
        (float dx, float dy) = MathF.SinCos(degrees * Angles.ToRadians);
        float x = dx > 1e-6f ? (space.X - eye.X) / dx : dx < -1e-6f ? -eye.X / dx : float.MaxValue;
        float y = dy > 1e-6f ? (space.Y - eye.Y) / dy : dy < -1e-6f ? -eye.Y / dy : float.MaxValue;
        return Vector2.Clamp(eye + new Vector2(dx, dy) * MathF.Min(x, y), Vector2.Zero, space);
    }
}
