namespace ryxTessolin.Plugins.Corvane.VemCore.Utils;

/// <summary>Sums over the triangles of a mesh.</summary>
public static class MeshUtil
{
    /// <summary>Of the tetrahedron between the origin and a triangle; negative if that shows it its back.</summary>
    public static float CalculateVolume(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 scale) =>
        Vector3.Dot(p0 * scale, Vector3.Cross(p1 * scale, p2 * scale)) / 6;

    public static Vector3 GetTetrahedronCenter(Vector3 a, Vector3 b, Vector3 c) => (a + b + c) * 0.25f;

    public static float CalculateArea(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 scale)
    {
        float a = ((p1 - p0) * scale).Length(), b = ((p2 - p1) * scale).Length(), c = ((p0 - p2) * scale).Length(), s = (a + b + c) * 0.5f;
        return MathF.Sqrt(Math.Max(s * (s - a) * (s - b) * (s - c), 0));
    }

    /// <summary>Of a closed mesh.</summary>
    /// <param name="centerOfMass">In the mesh's own measure.</param>
    public static float CalculateSumVolume(Mesh mesh, Vector3 scale, out Vector3 centerOfMass)
    {
        float total = 0;
        centerOfMass = default;
        foreach ((Vector3 p0, Vector3 p1, Vector3 p2) in Triangles(mesh))
        {
            float volume = CalculateVolume(p0, p1, p2, scale);
            centerOfMass += GetTetrahedronCenter(p0, p1, p2) * volume;
            total += volume;
        }
        centerOfMass /= total;
        return total;
    }

    public static float CalculateSumArea(Mesh mesh, Vector3 scale) => Triangles(mesh).Sum(t => CalculateArea(t.P0, t.P1, t.P2, scale));

    static IEnumerable<(Vector3 P0, Vector3 P1, Vector3 P2)> Triangles(Mesh mesh)
    {
        Vector3[] points = mesh.Vertices;
        for (int part = 0; part < mesh.PartCount; part++)
        {
            int[] corners = mesh.GetTriangles(part);
            for (int i = 0; i < corners.Length; i += 3) yield return (points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]);
        }
    }
}
