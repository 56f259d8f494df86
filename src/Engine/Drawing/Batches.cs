using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// Turns a sorted list into few draw calls: the triangles of neighbours that are drawn alike go into one buffer, in world space,
/// and are one call. Meshes on the device are a call each.
/// </summary>
sealed unsafe class Batches : IDisposable
{
    [StructLayout(LayoutKind.Sequential)]
    struct Corner
    {
        public Vector3 Position;
        public uint Color;
        public Vector2 UV;
        public float Layer;
    }

    struct Call
    {
        public Material Material;
        public PropertyBlock? Properties;
        public Texture? Texture;        // none: the shared ones
        public SharedTextures? Shared;
        public int Clip, First, Count, MeshPart;
        public MaskInteraction Mask;
        public Mesh? Mesh;
        public Transform? Space;
    }

    readonly Graphics graphics;
    readonly GL gl;
    readonly uint array, cornerBuffer, indexBuffer;
    Corner[] corners = GC.AllocateUninitializedArray<Corner>(4096, pinned: true);
    uint[] indices = GC.AllocateUninitializedArray<uint>(6144, pinned: true);
    int cornerCount, indexCount;
    Call[] calls = new Call[64];
    int callCount;

    public Batches(Graphics graphics)
    {
        this.graphics = graphics;
        gl = graphics.Gl;
        (array, cornerBuffer, indexBuffer) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        graphics.BindArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, cornerBuffer);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indexBuffer);
        uint size = (uint)sizeof(Corner);
        Attribute(0, 3, VertexAttribPointerType.Float, 0);
        Attribute(1, 4, VertexAttribPointerType.UnsignedByte, 12);
        Attribute(2, 2, VertexAttribPointerType.Float, 16);
        Attribute(3, 1, VertexAttribPointerType.Float, 24);

        void Attribute(uint index, int parts, VertexAttribPointerType type, int offset)
        {
            gl.EnableVertexAttribArray(index);
            gl.VertexAttribPointer(index, parts, type, type == VertexAttribPointerType.UnsignedByte, size, (void*)offset);
        }
    }

    public void Draw(DrawList list)
    {
        cornerCount = indexCount = callCount = 0;
        foreach (int i in list.Order) Add(list.Items[i]);
        if (indexCount > 0)
        {
            graphics.BindArray(array);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, cornerBuffer);
            fixed (Corner* p = corners) gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(cornerCount * sizeof(Corner)), p, BufferUsageARB.StreamDraw);
            fixed (uint* p = indices) gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(indexCount * sizeof(uint)), p, BufferUsageARB.StreamDraw);
        }
        for (int i = 0; i < callCount; i++) Run(list, calls[i]);
        calls.AsSpan(0, callCount).Clear(); // holds no object longer than it lives
    }

    void Add(in DrawItem item)
    {
        Material material = item.Material!;
        Texture texture = item.Texture ?? material.OwnTexture ?? Texture.White;
        if (texture.dead) texture = Texture.White;
        if (item.Mesh is { } mesh)
        {
            int own = NewCall(); // may replace the array
            calls[own] = new Call
            {
                Material = material, Properties = item.Properties, Texture = texture, Clip = item.Clip, Mask = item.Mask,
                Mesh = mesh, MeshPart = item.MeshPart, Space = item.Space,
            };
            return;
        }
        if (item.Geometry is not { Empty: false } geometry) return;

        SharedSlot? slot = texture.CanShare && material.Shares ? texture.Slot(graphics) : null;
        if (slot is not null) texture = null!;
        ref Call last = ref calls[Math.Max(0, callCount - 1)];
        if (callCount == 0 || last.Mesh is not null || last.Clip != item.Clip || last.Mask != item.Mask
            || !ReferenceEquals(last.Texture, texture) || !ReferenceEquals(last.Shared, slot?.Owner)
            || !ReferenceEquals(last.Properties, item.Properties) || !last.Material.DrawsLike(material) || material.Shader.PassCount > 1)
        {
            int call = NewCall(); // may replace the array
            last = ref calls[call];
            last = new Call
            {
                Material = material, Properties = item.Properties, Texture = texture, Shared = slot?.Owner,
                Clip = item.Clip, Mask = item.Mask, First = indexCount,
            };
        }
        last.Count += Write(geometry, item.Space, item.Tint, slot);
    }

    int NewCall()
    {
        if (callCount == calls.Length) Array.Resize(ref calls, callCount * 2);
        return callCount++;
    }

    /// <summary>Writes triangles in world coordinates behind the others; returns how many indices they took.</summary>
    int Write(Geometry geometry, Transform? space, Color tint, SharedSlot? slot)
    {
        ReadOnlySpan<Vertex> vertices = geometry.Vertices;
        int indexed = geometry.Quads ? vertices.Length / 4 * 6 : geometry.Indices.Length;
        if (cornerCount + vertices.Length + 1 > corners.Length) Enlarge(ref corners, cornerCount + vertices.Length + 1);
        if (indexCount + indexed > indices.Length) Enlarge(ref indices, indexCount + indexed);

        uint first = (uint)cornerCount;
        Vector2 scale = slot?.Scale ?? Vector2.One, offset = slot?.Offset ?? default;
        float layer = slot?.Layer ?? 0;
        bool tinted = tint != Color.White;
        Matrix4x4 m = space is null ? Matrix4x4.Identity : space.ToWorld;
        Vector128<float> x = m.X.AsVector128(), y = m.Y.AsVector128(), z = m.Z.AsVector128(), w = m.W.AsVector128();
        ref Corner to = ref corners[cornerCount];
        foreach (ref readonly Vertex v in vertices)
        {
            Vector128<float> p = w + x * v.Position.X + y * v.Position.Y + z * v.Position.Z;
            p.StoreUnsafe(ref to.Position.X); // its fourth number falls on the colour, which comes next
            to.Color = tinted ? Multiply(v.Color, tint) : v.Color;
            to.UV = v.UV * scale + offset;
            to.Layer = layer;
            to = ref System.Runtime.CompilerServices.Unsafe.Add(ref to, 1);
        }
        cornerCount += vertices.Length;

        Span<uint> into = indices.AsSpan(indexCount, indexed);
        if (geometry.Quads)
            for (int i = 0; i + 5 < into.Length; i += 6, first += 4)
            {
                into[i + 5] = first;
                into[i] = first;
                into[i + 1] = first + 1;
                into[i + 2] = into[i + 3] = first + 2;
                into[i + 4] = first + 3;
            }
        else
        {
            ReadOnlySpan<int> from = geometry.Indices;
            for (int i = 0; i < into.Length; i++) into[i] = first + (uint)from[i];
        }
        indexCount += indexed;
        return indexed;
    }

    static uint Multiply(uint color, Color tint) =>
        Color.FromVector(new Vector4(color & 255, color >> 8 & 255, color >> 16 & 255, color >> 24) * (1 / 255f) * tint.ToVector()).ToBytes();

    static void Enlarge<T>(ref T[] array, int needed) where T : unmanaged
    {
        T[] larger = GC.AllocateUninitializedArray<T>(Math.Max(needed, array.Length * 2), pinned: true);
        array.CopyTo(larger, 0);
        array = larger;
    }

    void Run(DrawList list, in Call call)
    {
        if (call.Clip != 0)
        {
            Rect clip = list.ClipArea(call.Clip);
            if (clip.Width <= 0 || clip.Height <= 0) return;
            graphics.Clip(clip);
        }
        else graphics.Clip(list.Area);

        Shader shader = call.Material.Shader;
        Matrix4x4 toWorld = call.Mesh is null || call.Space is null ? Matrix4x4.Identity : call.Space.ToWorld;
        RenderState state = call.Material.State;
        if (call.Mask != MaskInteraction.None)
            state = state with
            {
                Stencil = SpriteMask.Bit, StencilRead = SpriteMask.Bit,
                StencilCompare = (byte)(call.Mask == MaskInteraction.VisibleInside ? CompareFunction.Equal : CompareFunction.NotEqual),
            };
        for (int pass = 0; pass < shader.PassCount; pass++)
        {
            if (call.Shared is not null) graphics.BindShared(call.Shared);
            else graphics.BindTexture(0, call.Texture);
            shader.Program(graphics, pass, call.Material.KeywordMask, call.Shared is not null)
                .Use(call.Material, call.Properties, call.Texture, list.ViewProjection, toWorld, list.Eye);
            graphics.Apply(state, call.Mesh is not null && toWorld.GetDeterminant() < 0);
            graphics.DrawCalls++;
            if (call.Mesh is not null) call.Mesh.DrawOnDevice(graphics, call.MeshPart);
            else
            {
                graphics.BindArray(array);
                gl.DrawElements(PrimitiveType.Triangles, (uint)call.Count, DrawElementsType.UnsignedInt, (void*)(call.First * sizeof(uint)));
            }
        }
    }

    public void Dispose()
    {
        gl.DeleteVertexArray(array);
        gl.DeleteBuffer(cornerBuffer);
        gl.DeleteBuffer(indexBuffer);
    }
}
