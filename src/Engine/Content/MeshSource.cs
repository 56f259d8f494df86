namespace Engine;

/// <summary>The written form of a <see cref="Mesh"/>; generators write most of them.</summary>
public sealed class MeshSource : AssetSource<Mesh>
{
    public Vector3[] vertices = [];
    /// <summary>Worked out from the triangles if there are none.</summary>
    public Vector3[] normals = [];
    public Vector2[] uv = [], uv2 = [];
    public Color[] colors = [];
    public BoneWeight[] boneWeights = [];
    public Matrix4x4[] bindPoses = [];
    public int[] triangles = [];

    /// <summary>More parts, each for a material of its own, behind the one of <see cref="triangles"/>.</summary>
    public List<Part> parts = [];

    [Authored] public sealed class Part { public int[] triangles = []; }

    protected override Mesh Make()
    {
        Mesh mesh = new()
        {
            Vertices = vertices, Normals = normals, UV = uv, UV2 = uv2, Colors = colors,
            BoneWeights = boneWeights, BindPoses = bindPoses, Triangles = triangles,
        };
        for (int i = 0; i < parts.Count; i++) mesh.SetTriangles(parts[i].triangles, i + 1);
        foreach (int corner in mesh.Triangles)
            if ((uint)corner >= (uint)vertices.Length)
                throw new InvalidDataException($"a triangle has the corner {corner}, but there are {vertices.Length} vertices");
        if (normals.Length == 0) mesh.ComputeNormals();
        return mesh;
    }
}
