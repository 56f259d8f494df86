/*
 * Turns a few points into a denser curve that runs through them. GetTrackPoint adds a control
 * point at each end and lets Interp sample the result in even steps of t. It needs at least two
 * points.
 */
namespace TraxenEnter;

/// <summary>Smooth tracks through points.</summary>
public static class MyBezier
{
    /// <summary>Samples for each point.</summary>
    public static int baseCount = 10;

    public static List<Vector3> GetTrackPoint(List<Vector3> points)
    {
        List<Vector3> controls = PathControlPointGenerator(points), track = [];
        int count = points.Count * baseCount;
        // j / count stays below 1, so the exact last point is put in afterwards.
        for (int j = 0; j < count; j++) track.Add(Interp(controls, (float)j / count));
        (track[0], track[^1]) = (points[0], points[^1]);
        return track;
    }

    /// <summary>The points with one more at each end; a closed track's are taken from its other end.</summary>
    public static List<Vector3> PathControlPointGenerator(List<Vector3> points)
    {
        bool closed = points[0] == points[^1];
        Vector3 before = closed ? points[^2] : points[0] + (points[0] - points[1]);
        Vector3 behind = closed ? points[1] : points[^1] + (points[^1] - points[^2]);
        return [before, .. points, behind];
    }

    public static Vector3 Interp(List<Vector3> controls, float t)
    {
        // For 3 points there are 5 controls and 2 sections: t = 0.5 gives i = 1 and u = 0, which
        // is the second point. The limit keeps t = 1 in the last section.
        int sections = controls.Count - 3, i = Math.Min((int)MathF.Floor(t * sections), sections - 1);
        float u = t * sections - i;
        Vector3 a = controls[i], b = controls[i + 1], d = controls[i + 2], e = controls[i + 3];
        return 0.5f * ((-a + 3 * b - 3 * d + e) * (u * u * u) + (2 * a - 5 * b + 4 * d - e) * (u * u) + (-a + d) * u + 2 * b);
    }
}
