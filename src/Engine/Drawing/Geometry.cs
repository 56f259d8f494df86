using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A corner of what is made anew while the program runs: sprites, the user interface, lines, particles.</summary>
/// <param name="Color">One byte each, red in the lowest (<see cref="Engine.Color.ToBytes"/>), not multiplied by alpha.</param>
/// <param name="UV">0 to 1 over the texture, from its lower left corner.</param>
[StructLayout(LayoutKind.Sequential)]
public record struct Vertex(Vector3 Position, uint Color, Vector2 UV);

/// <summary>
/// Coloured, textured triangles that their owner fills and keeps. The draw list copies them into the batch of their neighbours
/// when the frame is drawn, so they must stay unchanged from <see cref="DrawList.Add"/> until then.
/// </summary>
public sealed class Geometry
{
    Vertex[] vertices;
    int[] indices = [];
    int vertexCount, indexCount;

    /// <param name="quads">
    /// All vertices come in fours, lower left, upper left, upper right, lower right (or any other way round), and need no indices.
    /// </param>
    public Geometry(bool quads = true, int capacity = 4)
    {
        Quads = quads;
        vertices = new Vertex[capacity];
    }

    public bool Quads { get; }
    public Span<Vertex> Vertices => vertices.AsSpan(0, vertexCount);
    public ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);
    public bool Empty => vertexCount == 0;

    public void Clear() => vertexCount = indexCount = 0;

    /// <summary>Room for more vertices, to be filled at once.</summary>
    public Span<Vertex> Extend(int count)
    {
        int from = vertexCount;
        vertexCount += count;
        if (vertexCount > vertices.Length) Array.Resize(ref vertices, Math.Max(vertexCount, vertices.Length * 2));
        return vertices.AsSpan(from, count);
    }

    public void AddQuad(in Vertex a, in Vertex b, in Vertex c, in Vertex d)
    {
        Span<Vertex> v = Extend(4);
        (v[0], v[1], v[2], v[3]) = (a, b, c, d);
    }

    /// <summary>An upright rectangle of one colour.</summary>
    public void AddQuad(Rect area, Rect uv, uint color, float z = 0) => AddQuad(
        new Vertex(new(area.MinX, area.MinY, z), color, uv.Min),
        new Vertex(new(area.MinX, area.MaxY, z), color, new(uv.MinX, uv.MaxY)),
        new Vertex(new(area.MaxX, area.MaxY, z), color, uv.Max),
        new Vertex(new(area.MaxX, area.MinY, z), color, new(uv.MaxX, uv.MinY)));

    /// <summary>Where <see cref="Quads"/> is off: three numbers of vertices of this geometry.</summary>
    public void AddTriangle(int a, int b, int c)
    {
        if (Quads) throw new InvalidOperationException("geometry made of quads takes no triangles");
        if (indexCount + 3 > indices.Length) Array.Resize(ref indices, Math.Max(12, indices.Length * 2));
        (indices[indexCount], indices[indexCount + 1], indices[indexCount + 2]) = (a, b, c);
        indexCount += 3;
    }
}
