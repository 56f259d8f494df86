/*
 * Packs bordered pictures into rows, called shelves, on equally large layers of one texture array.
 * Add finds or opens a shelf, takes a stretch of it and returns a slot; no pixels move until the
 * slot's Update hands its touched area to Write. Free returns the stretch through Remove, which
 * joins gaps and takes down empty top shelves. Grow replaces the device texture when a layer is
 * needed beyond those allocated, so Name can change with any Add, while slots keep their layer and
 * position.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// Many small pictures in the layers of one texture array, so that sprites of different pictures are one draw call.
/// Each has a border of its own edge pixels around it, so that smooth sampling never meets a neighbour.
/// </summary>
sealed class SharedTextures(Graphics graphics, TextureFilter filter) : IDisposable
{
    /// <summary>
    /// Eight pictures of 128 pixels take 8 * 130 = 1040, the whole width.
    /// </summary>
    const int Size = 1040; // room for 2, 4, 8 ... pictures of 512, 256, 128 ... pixels with their borders

    /// <summary>A row of pictures of about the same height.</summary>
    sealed record Shelf(int Layer, int Y, int Height)
    {
        /// <summary>
        /// Gaps are sorted by X and never touch each other; Remove relies on this to find the
        /// neighbours to join.
        /// </summary>
        public readonly List<(int X, int Width)> Free = [(0, Size)];
    }

    /// <summary>
    /// Shelves of one layer stand here from bottom to top, because new ones are appended; Remove
    /// finds the topmost by searching from the end.
    /// </summary>
    readonly List<Shelf> shelves = [];
    readonly List<int> used = []; // height of each layer's shelves
    readonly GL gl = graphics.Gl;
    uint[] bordered = [];
    /// <summary>
    /// Layers allocated on the device, which can be more than the layers begun in used, since Grow
    /// doubles them.
    /// </summary>
    int layers;

    public Graphics Graphics => graphics;
    public uint Name { get; private set; }

    /// <summary>
    /// Expects a picture of at most 1038 pixels each way, so that it fits a layer with its border.
    /// </summary>
    public SharedSlot Add(Texture texture)
    {
        int width = texture.Width + 2, height = texture.Height + 2;
        Shelf? best = null;
        int bestGap = -1;
        foreach (Shelf s in shelves)
        {
            // A shelf may be only somewhat too high, which limits wasted rows: a picture 32 high
            // needs 34 and accepts shelves of 34 to 46. The lowest one with a wide enough gap
            // wins.
            bool fits = s.Height >= height && s.Height <= height + height / 4 + 4 && (best is null || s.Height < best.Height);
            if (fits && s.Free.FindIndex(f => f.Width >= width) is >= 0 and var gap) (best, bestGap) = (s, gap);
        }
        if (best is null)
        {
            int layer = used.FindIndex(h => h + height <= Size);
            if (layer < 0)
            {
                layer = used.Count;
                used.Add(0);
                if (layer == layers) Grow();
            }
            shelves.Add(best = new(layer, used[layer], height));
            used[layer] += height;
            bestGap = 0;
        }
        (int x, int room) = best.Free[bestGap];
        // A gap that is used up must go; otherwise the remainder stays at the same index, which
        // keeps the order by X.
        if (room == width) best.Free.RemoveAt(bestGap);
        else best.Free[bestGap] = (x + width, room - width);
        return new(this, best, best.Layer, x + 1, best.Y + 1, texture.Width, texture.Height, Size);
    }

    public void Remove(SharedSlot slot)
    {
        var shelf = (Shelf)slot.Shelf;
        // Back from the picture to its bordered stretch.
        int x = slot.X - 1, width = slot.Width + 2;
        int at = shelf.Free.FindIndex(f => f.X > x);
        if (at < 0) at = shelf.Free.Count;
        // With gaps (0, 34) and (68, 972), returning 34 pixels at 34 first joins the right gap to
        // (34, 1006), then the left to (0, 1040): the shelf is empty again.
        if (at < shelf.Free.Count && shelf.Free[at].X == x + width)
        {
            width += shelf.Free[at].Width;
            shelf.Free.RemoveAt(at);
        }
        if (at > 0 && shelf.Free[at - 1] is var left && left.X + left.Width == x)
        {
            (x, width) = (left.X, width + left.Width);
            shelf.Free.RemoveAt(--at);
        }
        shelf.Free.Insert(at, (x, width));

        // Empty shelves at the top of a layer make room for others.
        while (shelves.FindLast(s => s.Layer == shelf.Layer) is { } top && top.Free is [(0, Size)])
        {
            shelves.Remove(top);
            used[top.Layer] -= top.Height;
        }
    }

    /// <summary>Doubles the number of layers.</summary>
    unsafe void Grow()
    {
        // The old texture must outlive the copy below, because the slots' pixels are not written
        // again.
        uint old = Name;
        int before = layers;
        layers = Math.Max(1, layers * 2);
        Name = gl.GenTexture();
        graphics.BindForChange(TextureTarget.Texture2DArray, Name);
        gl.TexImage3D(TextureTarget.Texture2DArray, 0, InternalFormat.Rgba8, Size, Size, (uint)layers, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        DeviceTexture.SetUp(gl, TextureTarget.Texture2DArray, filter, TextureWrap.Clamp, false);
        if (old == 0) return;

        uint source = gl.GenFramebuffer();
        graphics.ReadFrom(source);
        for (int layer = 0; layer < before; layer++)
        {
            // The copy reads from the framebuffer and writes to the bound texture, which is the
            // new array.
            gl.FramebufferTextureLayer(FramebufferTarget.ReadFramebuffer, FramebufferAttachment.ColorAttachment0, old, 0, layer);
            gl.CopyTexSubImage3D(TextureTarget.Texture2DArray, 0, 0, 0, layer, 0, 0, Size, Size);
        }
        gl.DeleteFramebuffer(source);
        gl.DeleteTexture(old);
        graphics.ForgetBindings();
    }

    /// <summary>Writes a part of a picture, and of its border where the part touches it.</summary>
    internal unsafe void Write(SharedSlot slot, uint[] pixels, PixelArea area)
    {
        // Where the area touches the picture's edge it is widened by the border: columns 0 to 4 of
        // a picture 16 wide become -1 to 4, five pixels per row.
        int left = area.X == 0 ? -1 : area.X, bottom = area.Y == 0 ? -1 : area.Y;
        int right = area.Right == slot.Width ? area.Right + 1 : area.Right, top = area.Top == slot.Height ? area.Top + 1 : area.Top;
        int width = right - left, height = top - bottom;
        if (bordered.Length < width * height) bordered = new uint[width * height];
        for (int y = bottom; y < top; y++)
        {
            Span<uint> to = bordered.AsSpan((y - bottom) * width, width);
            // Rows -1 and Height lie outside the picture and repeat its first and last row,
            // corners included.
            ReadOnlySpan<uint> row = pixels.AsSpan(Math.Clamp(y, 0, slot.Height - 1) * slot.Width, slot.Width);
            row[area.X..area.Right].CopyTo(to[(area.X - left)..]);
            if (left < area.X) to[0] = row[0];
            if (right > area.Right) to[^1] = row[^1];
        }
        graphics.BindForChange(TextureTarget.Texture2DArray, Name);
        // The buffer is kept between calls and may be longer than needed; only the first width *
        // height pixels are uploaded.
        fixed (uint* p = bordered)
            gl.TexSubImage3D(TextureTarget.Texture2DArray, 0, slot.X + left, slot.Y + bottom, slot.Layer, (uint)width, (uint)height, 1,
                PixelFormat.Rgba, PixelType.UnsignedByte, p);
    }

    public void Dispose()
    {
        if (Name != 0) gl.DeleteTexture(Name);
    }
}

/// <summary>A picture's place in <see cref="SharedTextures"/>.</summary>
sealed class SharedSlot(SharedTextures owner, object shelf, int layer, int x, int y, int width, int height, float size)
{
    /// <summary>
    /// Starts as the whole picture, so the first Update writes everything.
    /// </summary>
    PixelArea touched = new(0, 0, width, height);

    public SharedTextures Owner => owner;
    /// <summary>
    /// Typed as object because the shelf's type is private to the owner, which casts it back.
    /// </summary>
    public object Shelf => shelf;
    public int Layer => layer;
    public int X => x;
    public int Y => y;
    public int Width => width;
    public int Height => height;

    /// <summary>From the picture's own coordinates to the array's.</summary>
    public readonly Vector2 Scale = new(width / size, height / size), Offset = new(x / size, y / size);

    public void Touch(PixelArea area) => touched = touched.Union(area);

    public void Update(uint[] pixels)
    {
        if (touched.Empty) return;
        owner.Write(this, pixels, touched);
        touched = default;
    }

    public void Free()
    {
        // Without this the finalizer would hand in the same stretch a second time.
        GC.SuppressFinalize(this);
        owner.Remove(this);
    }

    /// <summary>
    /// Finalizers run on a thread of their own, so the slot is passed to the graphics instead of
    /// changing the owner's shelves here.
    /// </summary>
    ~SharedSlot() => owner.Graphics.Discard(this);
}
