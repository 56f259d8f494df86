using System.Numerics;

namespace Ostra.Common;

/// <summary>Tests on convex polygons. A polygon that is not convex gets an answer without meaning.</summary>
public static class MathUtil
{
    public static bool IsConvexCCW(List<Vector2> points)
    {
        int n = points.Count;
        if (n <= 2) return false;
        for (int i = 0; i < n; i++)
        {
            Vector2 next = points[(i + 1) % n] - points[i];
            Vector2 previous = points[(i - 1 + n) % n] - points[i];
            if (next.Cross(previous) > 0f) return true;
        }
        return false;
    }

    /// <summary>
    /// Finds by halving the wedge at the first corner that holds the point, then tests the wedge's outer edge.
    /// The corners may run in either direction.
    /// </summary>
    public static bool IsInConvex(Vector2 point, List<Vector2> points)
    {
        int n = points.Count;
        if (n < 3) throw new ArgumentException("Convex length must be equal or greater than 3!");

        Vector2 origin = points[0];
        Vector2 first = points[1] - origin;
        Vector2 last = points[n - 1] - origin;
        Vector2 d = point - origin;
        bool ccw = first.Cross(last) > 0f;
        if (ccw == d.Cross(first) > 0f || ccw == d.Cross(last) < 0f) return false;

        int low = 2;
        int high = n - 1;
        int found = 1;
        while (low <= high)
        {
            int middle = (low + high) / 2;
            if (ccw != d.Cross(points[middle] - origin) <= 0f)
            {
                high = middle - 1;
                found = middle;
            }
            else low = middle + 1;
        }

        Vector2 a = points[found - 1];
        Vector2 b = points[found];
        return ccw == (point - a).Cross(b - a) < 0f;
    }
}
