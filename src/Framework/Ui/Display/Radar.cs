using System.Numerics;
using Ostra.Base;

namespace Ostra.UI;

/// <summary>Values on spokes around a middle, as a filled shape with an edge.</summary>
public class Radar : Graphic
{
    const int Fewest = 5;

    public Color _edgeColor = Color.White;
    public float _edgeWidth = 1.6f;
    /// <summary>The middle, and the points an edge's width beyond the values; none before there are values.</summary>
    [Runtime] public Vector3[]? _calcPos;
    /// <summary>The middle, and the values' own points.</summary>
    [Runtime] public List<Vector3>? _calcInnerPos;
    [Runtime] public int[]? _triangleIndex;
    [Runtime] public Vector2[]? _uv;

    /// <param name="values">How far out each corner lies, the first one at the top, the others clockwise.</param>
    public void EasyRadar(float[]? values)
    {
        if (values is not { Length: >= Fewest })
        {
            GameObjectPool.PrintError("not less than 5 value!!!");
            return;
        }
        _calcPos = Points(values, _edgeWidth);
        _calcInnerPos = [.. Points(values, 0)];
        SetTriangles(values.Length, _calcPos);
        SetVerticesDirty();
        TestFunc();
    }

    static Vector3[] Points(float[] values, float further)
    {
        Vector3[] points = new Vector3[values.Length + 1];
        points[0] = new(0, 0, -1);
        for (int i = 0; i < values.Length; i++)
        {
            (double sin, double cos) = Math.SinCos(Math.Tau * i / values.Length);
            float distance = values[i] + further;
            points[i + 1] = new((float)sin * distance, (float)cos * distance, -1);
        }
        return points;
    }

    /// <summary>For scripts to replace.</summary>
    public void TestFunc() { }

    public void TestFunc2() => Log.Info("TestFunc2---------");

    /// <summary>Joins points to a fan around the first.</summary>
    public void SetTriangles(int edges, Vector3[] pos)
    {
        bool closed = edges >= Fewest;
        if (pos.Length != (closed ? edges + 1 : edges))
        {
            Log.Info("invalid arguments->edges != pos's length!!!");
            return;
        }
        _uv = new Vector2[pos.Length];
        for (int i = 0; i < pos.Length; i++) _uv[i] = i == 0 ? new(0.5f, 0) : new(i % 2, 1);
        _triangleIndex = new int[3 * edges];
        for (int i = 0; i < edges; i++) (_triangleIndex[3 * i + 1], _triangleIndex[3 * i + 2]) = (i + 1, i + 2);
        if (closed) _triangleIndex[^1] = 1;
    }

    protected override void OnPopulateMesh(Geometry mesh)
    {
        mesh.Clear();
        if (_calcPos == null || _calcInnerPos is not { } points || _triangleIndex == null || _uv == null) return;
        uint fill = Color.ToBytes(), edge = _edgeColor.ToBytes();
        // Scripts may have joined other points than these.
        for (int i = 0; i < points.Count; i++) mesh.AddVertex(new(points[i], fill, i < _uv.Length ? _uv[i] : default));
        foreach (int[] corners in _triangleIndex.Chunk(3))
            if (corners is [var a, var b, var c] && Array.TrueForAll(corners, corner => corner >= 0 && corner < points.Count))
                mesh.AddTriangle(a, b, c);

        int first = mesh.Vertices.Length;
        for (int i = 1; i < points.Count; i++) AddEdge(mesh, points[i], points[i % (points.Count - 1) + 1], edge);
        for (int corner = first; corner < mesh.Vertices.Length - 4; corner += 4)
        {
            mesh.AddTriangle(corner + 1, corner + 2, corner + 4);
            mesh.AddTriangle(corner + 1, corner + 2, corner + 7);
        }
    }

    void AddEdge(Geometry mesh, Vector3 from, Vector3 to, uint color)
    {
        Vector2 way = new(to.X - from.X, to.Y - from.Y);
        if (way == default) return; // two values at the middle
        Vector2 aside = new Vector2(-way.Y, way.X) * (_edgeWidth / 2 / way.Length());
        if (way.X <= 0) aside = -aside;
        int n = mesh.AddVertex(At(from, aside));
        mesh.AddVertex(At(to, aside));
        mesh.AddVertex(At(to, -aside));
        mesh.AddVertex(At(from, -aside));
        mesh.AddTriangle(n, n + 1, n + 2);
        mesh.AddTriangle(n + 2, n + 3, n);

        Vertex At(Vector3 p, Vector2 offset) => new(new(p.X + offset.X, p.Y + offset.Y, 0), color, default);
    }
}
