using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The bones that move a vertex, by their number in <see cref="SkinnedMeshRenderer.bones"/>; the weights add up to 1.</summary>
[Authored]
public struct BoneWeight
{
    public int bone0, bone1, bone2, bone3;
    public float weight0, weight1, weight2, weight3;
}

/// <summary>
/// A body of triangles. Arrays beside <see cref="Vertices"/> have its length or are empty; a changed array is set again to take effect.
/// Front sides are those whose corners run clockwise.
/// </summary>
public sealed class Mesh : EngineObject
{
    [StructLayout(LayoutKind.Sequential)]
    struct Corner
    {
        public Vector3 Position, Normal;
        public Vector2 UV, UV2;
        public uint Color;
    }

    const int MostParts = 1000; // each is a draw call

    readonly List<int[]> parts = [[]];
    Geometry? geometry;
    Bounds? bounds;
    int version = 1, geometryVersion;

    /// <summary>Rises with every change of what is drawn.</summary>
    internal int Version => version;

    public Mesh() { }

    /// <summary>A copy whose arrays are its own.</summary>
    public Mesh(Mesh source)
    {
        Name = source.Name;
        (Vertices, Normals, UV, UV2, Colors) =
            ([.. source.Vertices], [.. source.Normals], [.. source.UV], [.. source.UV2], [.. source.Colors]);
        (BoneWeights, BindPoses) = ([.. source.BoneWeights], [.. source.BindPoses]);
        parts = [.. source.parts.Select(p => p.ToArray())];
        bounds = source.bounds;
    }

    public Vector3[] Vertices { get; set { field = value; bounds = null; version++; } } = [];
    public Vector3[] Normals { get; set { field = value; version++; } } = [];
    public Vector2[] UV { get; set { field = value; version++; } } = [];
    /// <summary>A second place on textures: baked light, or whatever a shader makes of it.</summary>
    public Vector2[] UV2 { get; set { field = value; version++; } } = [];
    public Color[] Colors { get; set { field = value; version++; } } = [];
    public BoneWeight[] BoneWeights { get; set; } = [];
    /// <summary>For each bone, from the mesh's coordinates to the bone's as they stood when the mesh was made.</summary>
    public Matrix4x4[] BindPoses { get; set; } = [];

    /// <summary>The corners of all triangles, three numbers of vertices each.</summary>
    public int[] Triangles
    {
        get => parts.Count == 1 ? parts[0] : [.. parts.SelectMany(p => p)];
        set
        {
            parts.Clear();
            parts.Add(value);
            version++;
        }
    }

    /// <summary>A mesh may fall into parts, each for a material of its own.</summary>
    public int PartCount => parts.Count;
    public int[] GetTriangles(int part) => parts[part];

    public void SetTriangles(int[] triangles, int part)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(part, MostParts);
        while (parts.Count <= part) parts.Add([]);
        parts[part] = triangles;
        version++;
    }

    public Bounds Bounds
    {
        get => bounds ??= Around(Vertices);
        set => bounds = value;
    }

    static Bounds Around(Vector3[] points)
    {
        if (points.Length == 0) return default;
        Vector3 min = points[0], max = points[0];
        foreach (Vector3 p in points) (min, max) = (Vector3.Min(min, p), Vector3.Max(max, p));
        return Bounds.FromCorners(min, max);
    }

    /// <summary>Smooth normals from the triangles that meet at each vertex.</summary>
    public void ComputeNormals()
    {
        Vector3[] normals = new Vector3[Vertices.Length];
        foreach (int[] part in parts)
            for (int i = 0; i + 2 < part.Length; i += 3)
            {
                int a = part[i], b = part[i + 1], c = part[i + 2];
                Vector3 normal = Vector3.Cross(Vertices[b] - Vertices[a], Vertices[c] - Vertices[a]); // larger triangles count more
                (normals[a], normals[b], normals[c]) = (normals[a] + normal, normals[b] + normal, normals[c] + normal);
            }
        foreach (ref Vector3 n in normals.AsSpan()) n = n == default ? Vector3.UnitY : Vector3.Normalize(n);
        Normals = normals;
    }

    public void Clear()
    {
        (Vertices, Normals, UV, UV2, Colors, BoneWeights, BindPoses, Triangles) = ([], [], [], [], [], [], [], []);
    }

    // ---- drawing ----

    const int LargestBatched = 300;

    /// <summary>The triangles as the device may have them: none may name a vertex that doesn't exist.</summary>
    int[] SoundTriangles
    {
        get
        {
            int[] all = Triangles;
            int wrong = Array.FindIndex(all, t => (uint)t >= (uint)Vertices.Length);
            if (wrong < 0) return all;
            Log.Error($"mesh '{Name}': a triangle names vertex {all[wrong]} of {Vertices.Length}; nothing of it is drawn");
            return new int[all.Length];
        }
    }

    /// <summary>Small meshes travel in batches with sprites; none for large ones.</summary>
    internal Geometry? AsGeometry() => Vertices.Length > LargestBatched || parts.Count > 1 ? null : ToGeometry();

    /// <summary>All parts together, whatever their size.</summary>
    internal Geometry ToGeometry()
    {
        if (geometryVersion == version) return geometry!;
        geometryVersion = version;
        geometry ??= new(quads: false);
        geometry.Clear();
        Span<Vertex> to = geometry.Extend(Vertices.Length);
        for (int i = 0; i < to.Length; i++)
            to[i] = new(Vertices[i], i < Colors.Length ? Colors[i].ToBytes() : uint.MaxValue, i < UV.Length ? UV[i] : default);
        int[] t = SoundTriangles;
        for (int i = 0; i + 2 < t.Length; i += 3) geometry.AddTriangle(t[i], t[i + 1], t[i + 2]);
        return geometry;
    }

    Graphics? owner;
    uint array, cornerBuffer, indexBuffer;
    int deviceVersion;

    internal unsafe void DrawOnDevice(Graphics graphics, int part)
    {
        GL gl = graphics.Gl;
        if (owner != graphics)
        {
            (owner, deviceVersion) = (graphics, 0);
            (array, cornerBuffer, indexBuffer) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
            graphics.BindArray(array);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, cornerBuffer);
            gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indexBuffer);
            Attribute(0, 3, 0);
            Attribute(4, 3, 12);
            Attribute(2, 2, 24);
            Attribute(5, 2, 32);
            gl.EnableVertexAttribArray(1);
            gl.VertexAttribPointer(1, 4, VertexAttribPointerType.UnsignedByte, true, (uint)sizeof(Corner), (void*)40);
        }
        graphics.BindArray(array);
        if (deviceVersion != version) Upload(gl);
        int first = 0, count = 0;
        for (int i = 0; i < parts.Count; i++)
        {
            if (i < part) first += parts[i].Length;
            else if (part < 0 || i == part) count += parts[i].Length;
        }
        if (count > 0) gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * sizeof(int)));

        void Attribute(uint index, int parts, int offset)
        {
            gl.EnableVertexAttribArray(index);
            gl.VertexAttribPointer(index, parts, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), (void*)offset);
        }
    }

    unsafe void Upload(GL gl)
    {
        deviceVersion = version;
        Corner[] corners = System.Buffers.ArrayPool<Corner>.Shared.Rent(Math.Max(1, Vertices.Length));
        for (int i = 0; i < Vertices.Length; i++)
            corners[i] = new Corner
            {
                Position = Vertices[i],
                Normal = i < Normals.Length ? Normals[i] : -Vector3.UnitZ,
                UV = i < UV.Length ? UV[i] : default,
                UV2 = i < UV2.Length ? UV2[i] : default,
                Color = i < Colors.Length ? Colors[i].ToBytes() : uint.MaxValue,
            };
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, cornerBuffer);
        fixed (Corner* p = corners)
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(Vertices.Length * sizeof(Corner)), p, BufferUsageARB.DynamicDraw);
        System.Buffers.ArrayPool<Corner>.Shared.Return(corners);
        int[] triangles = SoundTriangles;
        fixed (int* p = triangles)
            gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(triangles.Length * sizeof(int)), p, BufferUsageARB.DynamicDraw);
    }

    internal override void TearDown()
    {
        FreeDevice();
        base.TearDown();
    }

    void FreeDevice()
    {
        if (owner is null) return;
        owner.Discard(DeviceObject.Array, array);
        owner.Discard(DeviceObject.Buffer, cornerBuffer);
        owner.Discard(DeviceObject.Buffer, indexBuffer);
        owner = null;
    }

    ~Mesh() => FreeDevice();
}
