namespace ryxTessolin.RovoveRidor02.Scripts.Utils;

/// <summary>Lines that are drawn, and what they cut off. A rectangle is its middle (x, y) and its size (z, w).</summary>
public static class Utilities2D
{
    /// <summary>Lays a thing along a line.</summary>
    /// <param name="stdLength">How long the thing is by itself, standing upright.</param>
    public static void VectorStretch(Vector3 start, Vector3 end, Transform transform, float stdLength)
    {
        if (stdLength == 0)
        {
            Log.Error("length is zero");
            return;
        }
        transform.LocalScale = new(1, Vector3.Distance(start, end) / stdLength, 1);
        transform.WorldAngles = VectorRotate(end - start);
        transform.Position = (start + end) / 2;
    }

    /// <summary>The angles that turn what points upwards into this direction.</summary>
    public static Vector3 VectorRotate(Vector3 dir)
    {
        float angle = MathF.Acos(Math.Clamp(Utilities.Direction(dir).Y, -1, 1)) * Angles.ToDegrees;
        return new(0, 0, dir.X > 0 ? -angle : angle);
    }

    public static bool RectContains(Vector4 rect, Vector3 point) =>
        MathF.Abs(point.X - rect.X) <= rect.Z / 2 && MathF.Abs(point.Y - rect.Y) <= rect.W / 2;

    /// <summary>The area on one side of a cut through a rectangle: on the left, at the top, or next to the upper corner.</summary>
    /// <param name="intersectPos">Where the cut meets the edges.</param>
    /// <returns>0 if it doesn't go all the way through.</returns>
    public static float DividedRectArea(out Vector3[] intersectPos, Vector4 rect, Vector3 start, Vector3 end)
    {
        Vector3[] places = intersectPos = new Vector3[2];
        if (RectContains(rect, start) || RectContains(rect, end)) return 0;
        float width = rect.Z, height = rect.W, x = rect.X - width / 2, y = rect.Y - height / 2;
        Vector3 bottomLeft = new(x, y, 0), topLeft = new(x, y + height, 0), topRight = new(x + width, y + height, 0),
            bottomRight = new(x + width, y, 0);
        int count = 0;
        // Each with its distance from the edge's first corner.
        (bool left, float l) = Meet(bottomLeft, topLeft);
        (bool top, float t) = Meet(topLeft, topRight);
        (bool right, float r) = Meet(topRight, bottomRight);
        (bool bottom, float b) = Meet(bottomRight, bottomLeft);
        if (!left && !top && !right && !bottom) return 0;
        if (top) return bottom ? height * (t + width - b) / 2 : left ? t * (height - l) / 2 : r * (width - t) / 2;
        if (bottom) return width * height - (left ? l * (width - b) : b * (height - r)) / 2;
        return width * (r + height - l) / 2;

        (bool, float) Meet(Vector3 from, Vector3 to)
        {
            if (!Utilities.LineIntersect(out Vector3 place, start, end, from, to)) return (false, 0);
            // A corner belongs to two edges.
            if (count < 2 && places.All(known => Utilities.CompareDistance(known, place, 1e-5f))) places[count++] = place;
            return (true, Vector3.Distance(from, place));
        }
    }
}
