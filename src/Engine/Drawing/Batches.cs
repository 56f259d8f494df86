/*
 * Collects draw items during a frame and sends them to the device as one sorted run. The Add
 * methods choose a state, write world-space corners and give the sorter one key for one piece.
 * Draw then corrects texture coordinates, lets Order sort the pieces and merge neighbours into
 * calls, uploads both buffers and submits. Masks reaches back through Mark, which draws the mask
 * calls out of the same list while Draw is running. Draw ends by resetting the counters, so state
 * and piece numbers hold only from the first Add to the next Draw.
 */
using System.Runtime.CompilerServices;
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
    /// <summary>
    /// In indices. The device starts on one part while the processor still prepares the next: worth a sixth of a frame in software.
    /// </summary>
    const int LongestCall = 2000 * 6;

    /// <summary>
    /// 24 bytes, in the order the vertex attributes expect: position at 0, colour at 12, UV at 16.
    /// Positions are stored as four floats, so Color has to stay right behind Position and be
    /// written with or after it.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Corner
    {
        public Vector3 Position;
        public uint Color;
        public Vector2 UV;
    }

    /// <summary>Four at once: the processor copies them without a loop.</summary>
    [InlineArray(4)]
    struct Quad
    {
        Corner first;
    }

    /// <summary>All that has to be equal for triangles to be one call.</summary>
    struct State
    {
        public Material Material;
        public PropertyBlock? Properties;
        public Texture? Texture; // none: the shared ones
        public SharedTexture? Shared;
        public float SharedPixel; // its height when the corners were written, as the share that one pixel has
        /// <summary>
        /// 0 means no clip of its own; the list's whole area is used then.
        /// </summary>
        public int Clip;
        public int Within; // a mask; below 0 outside of it
        /// <summary>
        /// The number of the mask that these triangles form, 0 for ordinary ones. Draw passes over
        /// marked calls, and only Mark submits them.
        /// </summary>
        public int Marks;
        public Mesh? Mesh;
        public int MeshPart;
        public Transform? Space; // of the mesh

        /// <summary>
        /// A quick test by identity, used while the list fills. Mesh states never match, so a mesh
        /// gets a state of its own.
        /// </summary>
        public readonly bool Refers(in State o) =>
            ReferenceEquals(Material, o.Material) && ReferenceEquals(Texture, o.Texture) && ReferenceEquals(Shared, o.Shared)
            && SharedPixel == o.SharedPixel && ReferenceEquals(Properties, o.Properties) && Clip == o.Clip && Within == o.Within
            && Marks == o.Marks && Mesh is null && o.Mesh is null;

        /// <summary>
        /// The looser test by content, used after sorting: two materials or property blocks may
        /// differ as objects and still merge. SharedPixel is left out because FollowGrowth has
        /// evened out the heights by then. Shaders with several passes don't merge, since pass 0 of
        /// all triangles would come before pass 1 of any, which changes how overlapping pieces
        /// cover each other.
        /// </summary>
        public readonly bool Continues(in State o) =>
            Material.Shader.PassCount == 1 && Mesh is null && o.Mesh is null && ReferenceEquals(Texture, o.Texture)
                && ReferenceEquals(Shared, o.Shared)
            && Clip == o.Clip && Within == o.Within && Marks == o.Marks && Material.DrawsLike(o.Material)
            && (ReferenceEquals(Properties, o.Properties) || Properties is not null && o.Properties is not null
            && Properties.SameAs(o.Properties));
    }

    /// <summary>What one item left in the buffers.</summary>
    struct Piece
    {
        public int State, FirstCorner, Corners;
        public int FirstIndex, Indices; // none for quads
    }

    struct Call
    {
        /// <summary>
        /// First and Count are in indices, not bytes or triangles; both stay without use for a
        /// mesh.
        /// </summary>
        public int State, First, Count;
    }

    static readonly Matrix4x4 identity = Matrix4x4.Identity;

    readonly Graphics graphics;
    readonly GL gl;
    /// <summary>
    /// It isn't told piece numbers, yet its keys carry them, so there must be exactly one
    /// sorter.Add for one NewPiece, in the same sequence.
    /// </summary>
    readonly DrawSorter sorter = new();
    readonly uint array, cornerBuffer, indexBuffer;
    Corner[] corners = GC.AllocateUninitializedArray<Corner>(4096, pinned: true);
    Corner[] sorted = []; // the same in drawing order
    uint[] indices = GC.AllocateUninitializedArray<uint>(6144, pinned: true);
    int[] ownIndices = []; // of items that are not made of quads, before sorting
    State[] states = new State[64];
    Piece[] pieces = new Piece[256];
    Call[] calls = new Call[64];
    (Material? Material, Texture? Texture, PropertyBlock? Properties, int Clip, int Within, int Marks) asked;
    (int State, int Queue, Vector2 Scale, Vector2 Offset) chosen = (-1, 0, default, default); // what that came to
    int cornerCount, ownIndexCount, stateCount, pieceCount, callCount;
    DrawList? drawing;

    public MaskStack Masks { get; }

    public Batches(Graphics graphics)
    {
        this.graphics = graphics;
        Masks = new(Mark);
        gl = graphics.Gl;
        (array, cornerBuffer, indexBuffer) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        // The vertex array remembers the index buffer bound while it is current, so it has to be
        // bound first. Later draws then need only the array.
        graphics.BindArray(array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, cornerBuffer);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indexBuffer);
        uint size = (uint)sizeof(Corner);
        Attribute(0, 3, VertexAttribPointerType.Float, 0);
        Attribute(1, 4, VertexAttribPointerType.UnsignedByte, 12);
        Attribute(2, 2, VertexAttribPointerType.Float, 16);

        void Attribute(uint index, int parts, VertexAttribPointerType type, int offset)
        {
            gl.EnableVertexAttribArray(index);
            // Bytes are normalized, so a colour byte of 255 reaches the shader as 1; floats pass
            // as they are.
            gl.VertexAttribPointer(index, parts, type, type == VertexAttribPointerType.UnsignedByte, size, (void*)offset);
        }
    }

    /// <summary>Takes in what a list was given, in that order: its corners in world coordinates, and its place among all.</summary>
    public void Add(ReadOnlySpan<DrawItem> items)
    {
        foreach (ref readonly DrawItem item in items)
        {
            // Items that would leave no triangles are dropped before they take a piece: no
            // geometry, empty geometry, or neither quads nor indices. Meshes pass unchecked.
            if (item.Mesh is null && (item.Geometry is not { Empty: false } g || !g.Quads && g.Indices.Length == 0)) continue;
            ref Piece piece = ref NewPiece();
            if (item.Mesh is null)
            {
                // A mask given by number wins over the general sprite mask setting.
                int within = item.Within != 0 ? item.Within : Heeding(item.Mask);
                Choose(item.Material, item.Texture, item.Properties, item.Clip, within, item.Marks);
                // Coordinates outside 0 to 1 would show a neighbour's picture in a shared texture,
                // so such geometry chooses again with its own texture. This must happen before
                // Write, which uses the chosen scale and offset.
                if (states[chosen.State].Shared is not null && !WithinPicture(item.Geometry!))
                    Choose(item.Material, item.Texture, item.Properties, item.Clip, within, item.Marks, share: false);
                piece.State = chosen.State;
                Write(item.Geometry!, item.Space, item.Tint, ref piece);
            }
            else piece.State = AddMesh(item);
            sorter.Add(item.SortingLayer, item.SortingOrder, item.Queue != 0 ? item.Queue : chosen.Queue, item.Distance);
        }
    }

    /// <summary>A sprite's whole picture: what most worlds are full of, so it takes the shortest way.</summary>
    public void Add(Sprite sprite, in Matrix4x4 place, Color tint, Material? material, PropertyBlock? properties, MaskInteraction mask,
        int layer, int order, float distance)
    {
        Choose(material, sprite.Texture, properties, 0, Heeding(mask), 0);
        sorter.Add(layer, order, chosen.Queue, distance);
        // NewPiece notes cornerCount as the first corner, so it has to run before the count moves
        // on.
        ref Piece piece = ref NewPiece();
        (piece.State, piece.Corners) = (chosen.State, 4);
        if (cornerCount + 4 > corners.Length) Enlarge(ref corners, cornerCount, cornerCount + 4);
        ref Corner to = ref corners[cornerCount];
        cornerCount += 4;

        Rect area = sprite.Place, uv = sprite.UV;
        // Maps the sprite's UV into its slot. With scale (0.5, 0.25) and offset (0.5, 0), a UV
        // area from 0 to 1 becomes (0.5, 0) to (1, 0.25).
        Vector2 low = uv.Min * chosen.Scale + chosen.Offset, high = low + uv.Size * chosen.Scale;
        // A sprite is flat, so the matrix's Z row plays no part: two edge vectors and one corner
        // give all four places without a full transform.
        Vector128<float> right = place.X.AsVector128() * area.Size.X, up = place.Y.AsVector128() * area.Size.Y;
        Vector128<float> corner = place.W.AsVector128() + place.X.AsVector128() * area.Min.X + place.Y.AsVector128() * area.Min.Y;
        float color = BitConverter.UInt32BitsToSingle(tint.ToBytes()); // travels as the position's fourth number, where it belongs
        // Lower left, upper left, upper right, lower right: Order's index pattern for quads relies
        // on going round the edge like this.
        Put(ref to, corner, low);
        Put(ref Unsafe.Add(ref to, 1), corner + up, new(low.X, high.Y));
        Put(ref Unsafe.Add(ref to, 2), corner + up + right, high);
        Put(ref Unsafe.Add(ref to, 3), corner + right, new(high.X, low.Y));

        void Put(ref Corner to, Vector128<float> position, Vector2 uv)
        {
            position.WithElement(3, color).StoreUnsafe(ref to.Position.X);
            to.UV = uv;
        }
    }

    /// <summary>
    /// The sign carries the side: positive draws inside the sprite masks, negative outside, 0
    /// ignores them.
    /// </summary>
    static int Heeding(MaskInteraction mask) => mask switch
    {
        MaskInteraction.VisibleInside => MaskStack.Sprites, MaskInteraction.VisibleOutside => -MaskStack.Sprites, _ => 0,
    };

    ref Piece NewPiece()
    {
        if (pieceCount == pieces.Length) Array.Resize(ref pieces, pieceCount * 2);
        ref Piece piece = ref pieces[pieceCount++];
        // The array is reused from list to list, so old values must go; a leftover Indices count
        // would make quads look like indexed geometry. The returned reference is good only until
        // the next NewPiece, which may replace the array.
        piece = default;
        piece.FirstCorner = cornerCount;
        return ref piece;
    }

    /// <summary>Finds out how triangles are to be drawn; neighbours mostly ask for the same.</summary>
    void Choose(Material? material, Texture? texture, PropertyBlock? properties, int clip, int within, int marks, bool share = true)
    {
        // The same question as last time keeps the last answer. A negative State means there is
        // none, as after a mesh or a Draw.
        if (share && ReferenceEquals(material, asked.Material) && ReferenceEquals(texture, asked.Texture)
            && ReferenceEquals(properties, asked.Properties)
            && clip == asked.Clip && within == asked.Within && marks == asked.Marks && chosen.State >= 0) return;
        asked = (material, texture, properties, share ? clip : -1, within, marks); // no question is like one that mustn't share
        // Missing or dead materials fall back to the default one; textures fall back to the
        // material's own, then to white.
        if (material is not { dead: false }) material = World.Current.Drawing.DefaultMaterial;
        texture ??= material.OwnTexture ?? Texture.White;
        if (texture.dead) texture = Texture.White;
        // Sharing needs consent from the caller, the texture and the material. Without a slot the
        // scale is 1 and the offset 0, so UVs stay as they are.
        SharedSlot? slot = share && texture.CanShare && material.Shares ? texture.Slot(graphics) : null;
        State state = new()
        {
            Material = material, Properties = properties, Texture = slot is null ? texture : null, Shared = slot?.Owner,
                SharedPixel = slot?.Owner.Pixel.Y ?? 0,
            Clip = clip, Within = within, Marks = marks,
        };
        chosen = (NumberOf(state), material.Queue, slot?.Scale ?? Vector2.One, slot?.Offset ?? default);
    }

    /// <summary>Past its edge a picture that shares a texture has neighbours.</summary>
    static bool WithinPicture(Geometry geometry)
    {
        const float slack = 1e-4f;
        // Starting from 0 and 1 makes the result show only what sticks out. A coordinate of
        // 1.00005 still passes, 1.001 doesn't.
        Vector2 min = default, max = Vector2.One;
        foreach (ref readonly Vertex v in geometry.Vertices) (min, max) = (Vector2.Min(min, v.UV), Vector2.Max(max, v.UV));
        return MathF.Min(min.X, min.Y) >= -slack && MathF.Max(max.X, max.Y) <= 1 + slack;
    }

    /// <summary>
    /// Writes no corners, so the piece adds no indices in Order and the mesh is drawn from its own
    /// device buffers.
    /// </summary>
    int AddMesh(in DrawItem item)
    {
        Material material = item.Material is { dead: false } m ? m : World.Current.Drawing.DefaultMaterial;
        State state = new()
        {
            Material = material, Properties = item.Properties, Texture = item.Texture ?? material.OwnTexture, Clip = item.Clip,
            Within = item.Within != 0 ? item.Within : Heeding(item.Mask),
            Mesh = item.Mesh, MeshPart = item.MeshPart, Space = item.Space,
        };
        // Only the queue is of use to Add here. The -1 keeps the next Choose from taking this for
        // an answer to its question.
        chosen = (-1, material.Queue, default, default);
        return NumberOf(state);
    }

    int NumberOf(in State state)
    {
        // Looking back no further than four keeps this cheap. A repeat that is missed becomes a
        // second state, and Continues can still merge the two.
        for (int i = stateCount - 1; i >= 0 && i >= stateCount - 4; i--) // neighbours mostly repeat one of the last
            if (state.Refers(states[i])) return i;
        if (stateCount == states.Length) Array.Resize(ref states, stateCount * 2);
        states[stateCount] = state;
        return stateCount++;
    }

    void Write(Geometry geometry, Transform? space, Color tint, ref Piece piece)
    {
        ReadOnlySpan<Vertex> vertices = geometry.Vertices;
        // The extra place keeps the moving reference inside the array after the last vertex.
        if (cornerCount + vertices.Length + 1 > corners.Length) Enlarge(ref corners, cornerCount, cornerCount + vertices.Length + 1);
        Vector2 scale = chosen.Scale, offset = chosen.Offset;
        uint tintOfWhite = tint.ToBytes();
        ref readonly Matrix4x4 m = ref space is null ? ref identity : ref space.ToWorld;
        Vector128<float> x = m.X.AsVector128(), y = m.Y.AsVector128(), z = m.Z.AsVector128(), w = m.W.AsVector128();
        ref Corner to = ref corners[cornerCount];
        foreach (ref readonly Vertex v in vertices)
        {
            Vector128<float> p = w + x * v.Position.X + y * v.Position.Y + z * v.Position.Z;
            p.StoreUnsafe(ref to.Position.X); // its fourth number falls on the colour, which comes next
            // White on either side needs no multiplication. This has to follow the position's
            // store, which spills its fourth number over the colour.
            to.Color = v.Color == uint.MaxValue ? tintOfWhite : tintOfWhite == uint.MaxValue ? v.Color : Multiply(v.Color, tint);
            to.UV = v.UV * scale + offset;
            to = ref Unsafe.Add(ref to, 1);
        }
        piece.Corners = vertices.Length;
        cornerCount += vertices.Length;
        if (geometry.Quads) return;

        ReadOnlySpan<int> own = geometry.Indices;
        if (ownIndexCount + own.Length > ownIndices.Length)
            Array.Resize(ref ownIndices, Math.Max(ownIndexCount + own.Length, ownIndices.Length * 2));
        // These still count from the geometry's own first vertex; Order shifts them once the
        // corners have their final place.
        own.CopyTo(ownIndices.AsSpan(ownIndexCount));
        (piece.FirstIndex, piece.Indices) = (ownIndexCount, own.Length);
        ownIndexCount += own.Length;
    }

    /// <summary>Draws all that was added, in its order, and forgets it.</summary>
    public void Draw(DrawList list)
    {
        if (pieceCount == 0) return;
        // Must come before Order, which copies the corners and merges states without looking at
        // their heights.
        FollowGrowth();
        int indexCount = Order();
        // A list of meshes alone has nothing to upload.
        if (cornerCount > 0)
        {
            graphics.BindArray(array);
            gl.BindBuffer(BufferTargetARB.ArrayBuffer, cornerBuffer);
            fixed (Corner* p = sorted)
                gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(cornerCount * sizeof(Corner)), p, BufferUsageARB.StreamDraw);
            fixed (uint* p = indices)
                gl.BufferData(BufferTargetARB.ElementArrayBuffer, (nuint)(indexCount * sizeof(uint)), p, BufferUsageARB.StreamDraw);
        }
        // Submit reads the list from here, because Mark is called through Masks and gets no list
        // handed over. It is let go only after Masks.Leave.
        drawing = list;
        foreach (ref readonly Call call in calls.AsSpan(0, callCount))
            if (states[call.State].Marks == 0) Run(call);
        Masks.Leave();
        drawing = null;
        Array.Clear(states, 0, stateCount); // holds no object longer than it lives
        (asked, chosen.State) = (default, -1);
        cornerCount = ownIndexCount = stateCount = pieceCount = callCount = 0;
        sorter.Clear();
    }

    /// <summary>
    /// A shared texture that grew while the list was filled has its pictures at other heights than the first corners say.
    /// </summary>
    void FollowGrowth()
    {
        for (int i = 0; i < stateCount; i++)
        {
            ref State s = ref states[i];
            if (s.Shared is null || s.SharedPixel == s.Shared.Pixel.Y) continue;
            // If the texture grew from 1024 to 2048 pixels, one pixel's share halves: change is
            // 0.5, and a corner at 0.5 moves to 0.25, the same pixel row as before.
            float change = s.Shared.Pixel.Y / s.SharedPixel;
            foreach (ref readonly Piece piece in pieces.AsSpan(0, pieceCount))
                if (piece.State == i)
                    foreach (ref Corner corner in corners.AsSpan(piece.FirstCorner, piece.Corners)) corner.UV.Y *= change;
        }
    }

    /// <summary>Brings corners and indices into drawing order and finds the calls; returns the number of indices.</summary>
    int Order()
    {
        // An upper bound: corners of indexed geometry are counted as if they were quads too. Two
        // quads plus 20 corners with 30 indices reserve 28 / 4 * 6 + 30 = 72, though 42 are used.
        int most = cornerCount / 4 * 6 + ownIndexCount, to = 0, last = -1;
        if (most > indices.Length) Enlarge(ref indices, 0, most);
        // Grows to the size of corners, not just to the need, so that it doesn't grow again with
        // every slightly longer list. Old content is worthless, hence 0 used.
        if (sorted.Length < cornerCount) Enlarge(ref sorted, 0, corners.Length);
        int sortedCount = 0;
        foreach (ref readonly DrawSorter.Key key in sorter.Sort())
        {
            ref readonly Piece piece = ref pieces[key.Piece];
            // The first piece has last at -1 and opens a call before states[last] is read. After a
            // mesh or a shader with several passes a new call starts even for the same state.
            if (piece.State != last && (last < 0 || !states[piece.State].Continues(states[last])) || states[last].Mesh is not null
                || states[last].Material.Shader.PassCount > 1)
            {
                if (callCount == calls.Length) Array.Resize(ref calls, callCount * 2);
                calls[callCount++] = new Call { State = piece.State, First = to };
            }
            // A piece is compared with its direct neighbour, while the call keeps the state of its
            // first piece.
            last = piece.State;
            int start = to;
            uint first = (uint)sortedCount;
            if (piece.Corners == 4)
                Unsafe.As<Corner, Quad>(ref sorted[sortedCount]) = Unsafe.As<Corner, Quad>(ref corners[piece.FirstCorner]);
            else corners.AsSpan(piece.FirstCorner, piece.Corners).CopyTo(sorted.AsSpan(sortedCount));
            sortedCount += piece.Corners;
            if (piece.Indices > 0)
                foreach (int i in ownIndices.AsSpan(piece.FirstIndex, piece.Indices)) indices[to++] = first + (uint)i;
            else
                for (int quads = piece.Corners / 4; quads > 0; quads--, first += 4, to += 6)
                {
                    Span<uint> q = indices.AsSpan(to, 6);
                    // Two triangles that share a diagonal: with first at 8 they are 8, 9, 10 and
                    // 10, 11, 8.
                    q[5] = q[0] = first;
                    q[1] = first + 1;
                    q[2] = q[3] = first + 2;
                    q[4] = first + 3;
                }
            // Merged pieces lengthen the call that is open; a mesh adds 0.
            calls[callCount - 1].Count += to - start;
        }
        return to;
    }

    /// <summary>
    /// The lowest byte is the vector's X. A byte of 128 under a tint of 0.5 gives about 0.25.
    /// </summary>
    static uint Multiply(uint color, Color tint) =>
        Color.FromVector(new Vector4(color & 255, color >> 8 & 255, color >> 16 & 255, color >> 24) * (1 / 255f) * tint.ToVector())
            .ToBytes();

    /// <summary>
    /// At least doubles, so 4096 entries with 4100 needed become 8192. Only the used part is
    /// copied; the rest holds arbitrary data until written.
    /// </summary>
    static void Enlarge<T>(ref T[] array, int used, int needed) where T : unmanaged
    {
        T[] larger = GC.AllocateUninitializedArray<T>(Math.Max(needed, array.Length * 2), pinned: true);
        array.AsSpan(0, used).CopyTo(larger);
        array = larger;
    }

    /// <summary>Draws a mask into the stencil.</summary>
    void Mark(int mask, StencilStep step)
    {
        foreach (ref readonly Call call in calls.AsSpan(0, callCount))
        {
            ref readonly State s = ref states[call.State];
            // Relies on marked calls leading the list in rising order. For marks 1, 2, 2, 3, 0 and
            // mask 2 it passes over the 1, draws both 2s and stops at the 3.
            if (s.Marks == mask) Submit(call, step.On(s.Material.State));
            else if (s.Marks == 0 || s.Marks > mask) return; // masks come first, in the order of their numbers
        }
    }

    void Run(in Call call)
    {
        ref readonly State s = ref states[call.State];
        RenderState state = s.Material.State;
        // Enter supplies the reference value and must come before Submit, as the stencil has to
        // hold the mask by then. LessEqual and Greater are exact opposites, so no pixel counts as
        // both inside and outside.
        if (s.Within > 0) state = new StencilStep(CompareFunction.LessEqual, Masks.Enter(s.Within)).On(state);
        else if (s.Within < 0) state = new StencilStep(CompareFunction.Greater, Masks.Enter(-s.Within)).On(state);
        Submit(call, state);
    }

    void Submit(in Call call, RenderState state)
    {
        ref readonly State s = ref states[call.State];
        DrawList list = drawing!;
        if (s.Clip != 0)
        {
            Rect clip = list.ClipArea(s.Clip);
            // An empty clip area hides everything, so nothing is bound or counted.
            if (clip.Width <= 0 || clip.Height <= 0) return;
            graphics.Clip(clip);
        }
        else graphics.Clip(list.Area);

        Shader shader = s.Material.Shader;
        // Buffered corners are in world space already; only meshes still need their transform,
        // read now and not when they were added.
        Matrix4x4 toWorld = s.Mesh is null || s.Space is null ? Matrix4x4.Identity : s.Space.ToWorld;
        ShaderForm form = state.FormFor(s.Texture);

        for (int pass = 0; pass < shader.PassCount; pass++)
        {
            if (s.Shared is not null) graphics.BindTexture(0, s.Shared.Name);
            else graphics.BindTexture(0, s.Texture);
            // A program that can't be used skips its pass, and the other passes still get their
            // turn.
            if (!shader.Program(graphics, pass, s.Material.KeywordMask, form)
                .Use(s.Material, s.Properties, s.Texture, list.ViewProjection, toWorld, list.Eye)) continue;
            // A mirrored mesh, such as one scaled by -1 along one axis, has a negative determinant
            // and its triangles wind the other way, which Apply is told.
            graphics.Apply(shader.Source.On(pass, state.With(form)), s.Mesh is not null && toWorld.GetDeterminant() < 0);
            graphics.DrawCalls++;
            if (s.Mesh is not null) s.Mesh.DrawOnDevice(graphics, s.MeshPart);
            else
            {
                graphics.BindArray(array);
                // A count of 30000 goes out as 12000, 12000 and 6000, with a flush between.
                // LongestCall is a multiple of 3, so no triangle is cut.
                for (int done = 0; done < call.Count; done += LongestCall)
                {
                    if (done > 0) gl.Flush();
                    gl.DrawElements(PrimitiveType.Triangles, (uint)Math.Min(LongestCall, call.Count - done), DrawElementsType.UnsignedInt,
                        (void*)((call.First + done) * sizeof(uint)));
                }
            }
        }
    }

    /// <summary>
    /// Deletes at once, so the graphics context must be current on the calling thread.
    /// </summary>
    public void Dispose()
    {
        gl.DeleteVertexArray(array);
        gl.DeleteBuffer(cornerBuffer);
        gl.DeleteBuffer(indexBuffer);
    }
}
