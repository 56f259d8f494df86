using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// Many small pictures on one texture, so that sprites of different pictures are one draw call. It can grow upwards.
/// Each picture has a border of its own edge pixels around it, so that smooth sampling never meets a neighbour.
/// </summary>
sealed class SharedTexture(Graphics graphics, TextureFilter filter) : IDisposable
{
    // room for 4, 8, 16 ... pictures of 512, 256, 128 ... pixels side by side, with their borders
    const int Width = 2080;
    const int LongestKept = 512 * 512; // pixels
    public const int FirstHeight = 1040, FirstArea = Width * FirstHeight;

    /// <summary>A part of the texture: free, or a picture's, or divided in two.</summary>
    internal sealed class Part(int x, int y, int width, int height)
    {
        public int X => x;
        public int Y => y;
        public int Width => width;
        public int Height => height;
        public Part? Whole, Sibling;
        public bool Free;
    }

    readonly List<Part> free = [];
    Part? all;
    readonly GL gl = graphics.Gl;
    uint[] bordered = [];
    int height;

    /// <summary>The rows that it has on the device; tests read it.</summary>
    public int Height => height;

    /// <summary>In pixels, what its pictures take.</summary>
    public int Taken => Width * height - free.Sum(p => p.Width * p.Height);

    public Graphics Graphics => graphics;
    /// <summary>0 once it is gone.</summary>
    public uint Name { get; private set; }

    /// <summary>One pixel in the texture's coordinates.</summary>
    public Vector2 Pixel { get; private set; }

    /// <summary>None when it has no room.</summary>
    public SharedSlot? Add(Texture texture)
    {
        int wide = texture.Width + 2, tall = texture.Height + 2;
        Part? best = null;
        foreach (Part p in free)
            if (p.Width >= wide && p.Height >= tall && (best is null || p.Width * p.Height < best.Width * best.Height)) best = p;
        if (best is null) return null;
        Take(best);
        while (best.Width > wide || best.Height > tall)
        {
            // The cut that leaves the larger remainder comes first.
            bool beside = (best.Width - wide) * best.Height > (best.Height - tall) * best.Width;
            Part rest = beside ? new(best.X + wide, best.Y, best.Width - wide, best.Height)
                : new(best.X, best.Y + tall, best.Width, best.Height - tall);
            Part kept = beside ? new(best.X, best.Y, wide, best.Height) : new(best.X, best.Y, best.Width, tall);
            Join(best, kept, rest);
            Release(rest);
            best = kept;
        }
        return new(this, best, texture.Width, texture.Height);
    }

    public void Remove(SharedSlot slot)
    {
        Release(slot.Part);
        graphics.RoomChanged();
    }

    static void Join(Part whole, Part a, Part b) => (a.Whole, a.Sibling, b.Whole, b.Sibling) = (whole, b, whole, a);

    void Take(Part part)
    {
        part.Free = false;
        free.Remove(part);
    }

    /// <summary>Free parts that were cut from one become one again.</summary>
    void Release(Part part)
    {
        while (part is { Whole: { } whole, Sibling: { Free: true } sibling })
        {
            Take(sibling);
            part = whole;
        }
        part.Free = true;
        free.Add(part);
    }

    /// <summary>Doubles the height, as far as the device allows.</summary>
    public unsafe bool Grow()
    {
        int before = height, wanted = Math.Max(FirstHeight, height * 2);
        if (wanted > Math.Min(gl.GetInteger(GetPName.MaxTextureSize), FirstHeight * 8)) return false;
        uint old = Name;
        (height, Pixel, Name) = (wanted, new(1f / Width, 1f / wanted), gl.GenTexture());
        graphics.BindForChange(Name);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, Width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte,
            null);
        DeviceTexture.SetUp(gl, filter, TextureWrap.Clamp, false);
        Part added = new(0, before, Width, wanted - before);
        Part? lower = all;
        all = lower is null ? added : new(0, 0, Width, wanted);
        if (lower is not null) Join(all, lower, added);
        Release(added);
        graphics.RoomChanged();
        if (old == 0) return true;

        uint source = gl.GenFramebuffer();
        graphics.ReadFrom(source);
        gl.FramebufferTexture2D(FramebufferTarget.ReadFramebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, old, 0);
        gl.CopyTexSubImage2D(TextureTarget.Texture2D, 0, 0, 0, 0, 0, Width, (uint)before);
        gl.DeleteFramebuffer(source);
        gl.DeleteTexture(old);
        graphics.ForgetBindings();
        return true;
    }

    /// <summary>Writes a part of a picture, and of its border where the part touches it.</summary>
    internal unsafe void Write(SharedSlot slot, uint[] pixels, PixelArea area)
    {
        int left = area.X == 0 ? -1 : area.X, bottom = area.Y == 0 ? -1 : area.Y;
        int right = area.Right == slot.Width ? area.Right + 1 : area.Right, top = area.Top == slot.Height ? area.Top + 1 : area.Top;
        int width = right - left, height = top - bottom;
        if (bordered.Length < width * height) bordered = new uint[width * height];
        for (int y = bottom; y < top; y++)
        {
            Span<uint> to = bordered.AsSpan((y - bottom) * width, width);
            ReadOnlySpan<uint> row = pixels.AsSpan(Math.Clamp(y, 0, slot.Height - 1) * slot.Width, slot.Width);
            row[area.X..area.Right].CopyTo(to[(area.X - left)..]);
            if (left < area.X) to[0] = row[0];
            if (right > area.Right) to[^1] = row[^1];
        }
        graphics.BindForChange(Name);
        fixed (uint* p = bordered.AsSpan(0, width * height))
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, slot.X + left, slot.Y + bottom, (uint)width, (uint)height, PixelFormat.Rgba,
                PixelType.UnsignedByte, p);
        if (bordered.Length > LongestKept) bordered = [];
    }

    public void Dispose()
    {
        if (Name != 0) gl.DeleteTexture(Name);
        Name = 0;
    }
}

/// <summary>A picture's place on a <see cref="SharedTexture"/>.</summary>
sealed class SharedSlot(SharedTexture owner, SharedTexture.Part part, int width, int height)
{
    PixelArea touched = new(0, 0, width, height);

    public SharedTexture Owner => owner;
    public SharedTexture.Part Part => part;
    public int X => part.X + 1;
    public int Y => part.Y + 1;
    public int Width => width;
    public int Height => height;

    /// <summary>From the picture's own coordinates to the shared texture's.</summary>
    public Vector2 Scale => new Vector2(width, height) * owner.Pixel;
    public Vector2 Offset => new Vector2(X, Y) * owner.Pixel;

    public void Touch(PixelArea area) => touched = touched.Union(area);

    public void Update(uint[] pixels)
    {
        if (touched.Empty) return;
        owner.Write(this, pixels, touched);
        touched = default;
    }

    public void Free()
    {
        GC.SuppressFinalize(this);
        owner.Remove(this);
    }

    ~SharedSlot() => owner.Graphics.Discard(this);
}
