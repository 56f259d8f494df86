namespace Engine;

/// <summary>
/// A rope's particles as flat meshes for shaders that make discs or balls of them: four vertices for each particle, all in its place in the
/// world, with the corners of a square as texture coordinates.
/// </summary>
public sealed class RopeSprites
{
    static readonly Vector2[] corners = [default, new(0, 1), Vector2.One, new(1, 0)];

    readonly List<Mesh> meshes = [];

    /// <summary>None before the first <see cref="Build"/>.</summary>
    public IReadOnlyList<Mesh> Meshes => meshes;

    public void Build(RopeBody rope)
    {
        ReadOnlySpan<Vector3> places = rope.Places;
        if (meshes.Count == 0) meshes.Add(new() { Name = "particles" });
        Mesh mesh = meshes[0];
        if (mesh.Vertices.Length != places.Length * 4)
        {
            (mesh.Vertices, mesh.UV) = (new Vector3[places.Length * 4], new Vector2[places.Length * 4]);
            for (int i = 0; i < mesh.UV.Length; i++) mesh.UV[i] = corners[i & 3];
            int[] square = [0, 1, 2, 2, 3, 0];
            mesh.Triangles = [.. Enumerable.Range(0, places.Length).SelectMany(i => square.Select(corner => i * 4 + corner))];
        }
        Vector3[] vertices = mesh.Vertices;
        for (int i = 0; i < vertices.Length; i++) vertices[i] = places[i >> 2];
        mesh.Vertices = vertices;
    }

    public void Clear()
    {
        foreach (Mesh mesh in meshes) EngineObject.DestroyNow(mesh);
        meshes.Clear();
    }
}
