using System.Numerics;

namespace Ostra.Common;

/// <summary>Tests on convex polygons. A polygon that is not convex gets an answer without meaning.</summary>
public static class MathUtil
{
    public static bool IsConvexCCW(List<Vector2> points)
    {
        var n = points.Count;
        if (n <= 2)
            return false;
        for (var i = 0; i < n; i++)
        {
            var next = points[(i + 1) % n] - points[i];
            var previous = points[(i - 1 + n) % n] - points[i];
            if (next.Cross(previous) > 0f)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Finds by halving the wedge at the first corner that holds the point, then tests the wedge's outer edge.
    /// The corners may run in either direction.
    /// </summary>
    public static bool IsInConvex(Vector2 point, List<Vector2> points)
    {
        var n = points.Count;
        if (n < 3)
            throw new ArgumentException("Convex length must be equal or greater than 3!");

        var origin = points[0];
        var first = points[1] - origin;
        var last = points[n - 1] - origin;
        var d = point - origin;
        var ccw = first.Cross(last) > 0f;
        if (ccw == d.Cross(first) > 0f || ccw == d.Cross(last) < 0f)
            return false;

        var low = 2;
        var high = n - 1;
        var found = 1;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            if (ccw != d.Cross(points[middle] - origin) <= 0f)
            {
                high = middle - 1;
                found = middle;
            }
            else
            {
                low = middle + 1;
            }
        }

        var a = points[found - 1];
        var b = points[found];
        return ccw == (point - a).Cross(b - a) < 0f;
    }
}
