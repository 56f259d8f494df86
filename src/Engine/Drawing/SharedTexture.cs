using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// Many small pictures on one texture, so that sprites of different pictures are one draw call. It grows upwards when it is full.
/// Each picture has a border of its own edge pixels around it, so that smooth sampling never meets a neighbour.
/// </summary>
sealed class SharedTexture(Graphics graphics, TextureFilter filter) : IDisposable
{
    const int Width = 2080, FirstHeight = 1040; // room for 4, 8, 16 ... pictures of 512, 256, 128 ... pixels side by side, with their borders

    /// <summary>A row of pictures of about the same height.</summary>
    internal sealed record Shelf(int Y, int Height)
    {
        public readonly List<(int X, int Width)> Free = [(0, Width)];
    }

    readonly List<Shelf> shelves = []; // from the lowest
    readonly GL gl = graphics.Gl;
    uint[] bordered = [];
    int height;

    public Graphics Graphics => graphics;
    public uint Name { get; private set; }

    /// <summary>One pixel in the texture's coordinates.</summary>
    public Vector2 Pixel { get; private set; }

    /// <summary>None when it is full and can't grow any more.</summary>
    public SharedSlot? Add(Texture texture)
    {
        int wide = texture.Width + 2, tall = texture.Height + 2;
        Shelf? best = null;
        foreach (Shelf s in shelves)
            if (s.Height >= tall && s.Height <= tall + tall / 4 + 4 && (best is null || s.Height < best.Height) && s.Free.Exists(f => f.Width >= wide))
                best = s;
        if (best is null)
        {
            int y = shelves.Count == 0 ? 0 : shelves[^1].Y + shelves[^1].Height;
            while (y + tall > height)
                if (!Grow()) return null;
            shelves.Add(best = new(y, tall));
        }
        int gap = best.Free.FindIndex(f => f.Width >= wide);
        (int x, int room) = best.Free[gap];
        if (room == wide) best.Free.RemoveAt(gap);
        else best.Free[gap] = (x + wide, room - wide);
        return new(this, best, x + 1, best.Y + 1, texture.Width, texture.Height);
    }

    public void Remove(SharedSlot slot)
    {
        List<(int X, int Width)> free = slot.Shelf.Free;
        int x = slot.X - 1, width = slot.Width + 2;
        int at = free.FindIndex(f => f.X > x);
        if (at < 0) at = free.Count;
        if (at < free.Count && free[at].X == x + width)
        {
            width += free[at].Width;
            free.RemoveAt(at);
        }
        if (at > 0 && free[at - 1] is var left && left.X + left.Width == x)
        {
            (x, width) = (left.X, width + left.Width);
            free.RemoveAt(--at);
        }
        free.Insert(at, (x, width));
        while (shelves.Count > 0 && shelves[^1].Free is [(0, Width)]) shelves.RemoveAt(shelves.Count - 1);
    }

    /// <summary>Doubles the height, as far as the device allows.</summary>
    unsafe bool Grow()
    {
        int before = height, wanted = Math.Max(FirstHeight, height * 2);
        if (wanted > Math.Min(gl.GetInteger(GetPName.MaxTextureSize), FirstHeight * 8)) return false;
        uint old = Name;
        (height, Pixel, Name) = (wanted, new(1f / Width, 1f / wanted), gl.GenTexture());
        graphics.BindForChange(Name);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, Width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        DeviceTexture.SetUp(gl, filter, TextureWrap.Clamp, false);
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
        fixed (uint* p = bordered)
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, slot.X + left, slot.Y + bottom, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
    }

    public void Dispose()
    {
        if (Name != 0) gl.DeleteTexture(Name);
    }
}

/// <summary>A picture's place on a <see cref="SharedTexture"/>.</summary>
sealed class SharedSlot(SharedTexture owner, SharedTexture.Shelf shelf, int x, int y, int width, int height)
{
    PixelArea touched = new(0, 0, width, height);

    public SharedTexture Owner => owner;
    public SharedTexture.Shelf Shelf => shelf;
    public int X => x;
    public int Y => y;
    public int Width => width;
    public int Height => height;

    /// <summary>From the picture's own coordinates to the shared texture's.</summary>
    public Vector2 Scale => new Vector2(width, height) * owner.Pixel;
    public Vector2 Offset => new Vector2(x, y) * owner.Pixel;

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
