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

    readonly bool startsWithQuads;

    /// <param name="quads">See <see cref="Quads"/>.</param>
    public Geometry(bool quads = true, int capacity = 4)
    {
        Quads = startsWithQuads = quads;
        vertices = new Vertex[capacity];
    }

    /// <summary>
    /// All vertices come in fours, lower left, upper left, upper right, lower right (or any other way round), and need no indices.
    /// The first single vertex or triangle that is added ends that, until <see cref="Clear"/>.
    /// </summary>
    public bool Quads { get; private set; }
    public Span<Vertex> Vertices => vertices.AsSpan(0, vertexCount);
    public ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);
    public bool Empty => vertexCount == 0;

    /// <summary>The box around all vertices.</summary>
    internal Bounds Bounds
    {
        get
        {
            if (vertexCount == 0) return default;
            Vector3 min = vertices[0].Position, max = min;
            foreach (ref readonly Vertex v in Vertices[1..]) (min, max) = (Vector3.Min(min, v.Position), Vector3.Max(max, v.Position));
            return Bounds.FromCorners(min, max);
        }
    }

    public void Clear()
    {
        vertexCount = indexCount = 0;
        Quads = startsWithQuads;
    }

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
        if (!Quads) AddQuadIndices(vertexCount - 4);
    }

    void AddQuadIndices(int first)
    {
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    void EndQuads()
    {
        if (!Quads) return;
        Quads = false;
        for (int first = 0; first < vertexCount; first += 4) AddQuadIndices(first);
    }

    /// <summary>An upright rectangle of one colour.</summary>
    public void AddQuad(Rect area, Rect uv, uint color, float z = 0) => AddQuad(
        new Vertex(new(area.MinX, area.MinY, z), color, uv.Min),
        new Vertex(new(area.MinX, area.MaxY, z), color, new(uv.MinX, uv.MaxY)),
        new Vertex(new(area.MaxX, area.MaxY, z), color, uv.Max),
        new Vertex(new(area.MaxX, area.MinY, z), color, new(uv.MaxX, uv.MinY)));

    /// <summary>A corner for <see cref="AddTriangle"/>; returns its number.</summary>
    public int AddVertex(in Vertex vertex)
    {
        EndQuads();
        Extend(1)[0] = vertex;
        return vertexCount - 1;
    }

    /// <summary>Three numbers of vertices of this geometry. The device reads whatever memory others would name.</summary>
    public void AddTriangle(int a, int b, int c)
    {
        uint count = (uint)vertexCount;
        if ((uint)a >= count || (uint)b >= count || (uint)c >= count)
            throw new ArgumentOutOfRangeException(null, $"a triangle names the vertices {a}, {b} and {c} of {vertexCount}");
        EndQuads();
        if (indexCount + 3 > indices.Length) Array.Resize(ref indices, Math.Max(12, indices.Length * 2));
        (indices[indexCount], indices[indexCount + 1], indices[indexCount + 2]) = (a, b, c);
        indexCount += 3;
    }

    /// <summary>Adds everything that it holds some times more.</summary>
    public void Repeat(int times)
    {
        int vertexEnd = vertexCount, indexEnd = indexCount;
        for (int n = 1; n <= times; n++)
        {
            Span<Vertex> copy = Extend(vertexEnd);
            vertices.AsSpan(0, vertexEnd).CopyTo(copy);
            for (int i = 0; i < indexEnd; i += 3)
                AddTriangle(indices[i] + n * vertexEnd, indices[i + 1] + n * vertexEnd, indices[i + 2] + n * vertexEnd);
        }
    }

    /// <summary>Every triangle with corners of its own: six for a quad, 0 1 2 2 3 0.</summary>
    public void GetTriangles(List<Vertex> into)
    {
        into.Clear();
        if (Quads)
            for (int i = 0; i < vertexCount; i += 4)
                into.AddRange([vertices[i], vertices[i + 1], vertices[i + 2], vertices[i + 2], vertices[i + 3], vertices[i]]);
        else
            foreach (int i in Indices) into.Add(vertices[i]);
    }

    /// <summary>Replaces everything by such a list; sixes that form quads become quads again.</summary>
    public void SetTriangles(ReadOnlySpan<Vertex> corners)
    {
        Clear();
        for (int i = 0; i + 2 < corners.Length;)
        {
            if (i + 5 < corners.Length && corners[i] == corners[i + 5] && corners[i + 2] == corners[i + 3])
            {
                AddQuad(corners[i], corners[i + 1], corners[i + 2], corners[i + 4]);
                i += 6;
            }
            else
            {
                int first = AddVertex(corners[i++]);
                AddVertex(corners[i++]);
                AddVertex(corners[i++]);
                AddTriangle(first, first + 1, first + 2);
            }
        }
    }
}
