using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// A picture that cameras and image passes draw into, with depth and stencil. <see cref="Rent"/> takes one for a short time.
/// On the device its colours are multiplied by their alpha, since only so half-clear things can be drawn over each other.
/// </summary>
public sealed class RenderTexture : Texture
{
    Graphics? owner; // the device on which it exists
    uint color, depth;
    (TextureFilter, TextureWrap, bool) setting;
    bool mipmapsStale;

    const int Longest = 8192; // a side; some drivers take no more, and others fail in their own way

    public RenderTexture(int width, int height) : base(width, height, null)
    {
        Area(width, height);
        CheckLength();
    }

    void CheckLength()
    {
        if (Math.Max(Width, Height) > Longest)
            throw new ArgumentException($"no picture can be drawn to that is {Width} by {Height} pixels: {Longest} are the most");
    }

    /// <summary>The picture of the window.</summary>
    internal RenderTexture(Graphics screen) : base(screen.Width, screen.Height, null) => (owner, IsScreen, Name) = (screen, true, "screen");

    internal bool IsScreen { get; }
    internal uint Framebuffer { get; private set; }
    internal void SetSize(int width, int height) => (Width, Height) = (width, height);

    /// <summary>A picture from the pool, whose content is left over from earlier. Give it back with <see cref="Release"/>.</summary>
    public static RenderTexture Rent(int width, int height) => World.Current.Drawing.RenderTextures.Rent(width, height);

    /// <summary>Gives it to the pool for the next who asks for this size.</summary>
    public void Release() => World.Current.Drawing.RenderTextures.Return(this);

    /// <summary>
    /// Copies the pixels into a picture that the program can read, whose colours aren't multiplied by alpha. Clear without a graphics
    /// device.
    /// </summary>
    public Texture Read()
    {
        Texture copy = new(Width, Height) { Name = Name };
        ReadTo(copy);
        return copy;
    }

    public override void Replace(Texture by) =>
        throw new InvalidOperationException($"'{Name}' is drawn to by the graphics device: copy into it with Graphics.Copy");

    public unsafe void ReadTo(Texture copy)
    {
        if (copy.Width != Width || copy.Height != Height)
            throw new ArgumentException($"'{copy.Name}' has {copy.Width} by {copy.Height} pixels, '{Name}' {Width} by {Height}");
        if (World.Current.Graphics is not { } graphics) return;
        Prepare(graphics);
        graphics.ReadFrom(Framebuffer);
        (int x, int y) = ((int)graphics.OffsetOf(this).X, (int)graphics.OffsetOf(this).Y);
        Span<uint> pixels = copy.Edit()[..(Width * Height)];
        fixed (uint* p = pixels)
            graphics.Gl.ReadPixels(x, y, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        foreach (ref uint p in pixels)
            if (p < 0xff000000) p = IsScreen ? p | 0xff000000 : Unmultiply(p);

        static uint Unmultiply(uint p)
        {
            uint red = p & 255, green = p >> 8 & 255, blue = p >> 16 & 255;
            uint alpha = Math.Max(p >> 24, Math.Max(red, Math.Max(green, blue))); // light that fell on nothing covers as much as it shines
            return alpha == 0 ? 0 : Part(red) | Part(green) << 8 | Part(blue) << 16 | alpha << 24;

            uint Part(uint color) => (color * 255 + alpha / 2) / alpha;
        }
    }

    /// <summary>Makes the picture on the device if it isn't there yet, and counts as a change of it.</summary>
    internal unsafe void Prepare(Graphics graphics)
    {
        mipmapsStale = true;
        if (owner == graphics) return;
        CheckLength();
        GL gl = graphics.Gl;
        owner = graphics;
        color = gl.GenTexture();
        graphics.BindForChange(color);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)Width, (uint)Height, 0, PixelFormat.Rgba,
            PixelType.UnsignedByte, null);
        DeviceTexture.SetUp(gl, Filter, Wrap, Mipmaps);
        setting = (Filter, Wrap, Mipmaps);
        depth = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.Depth24Stencil8, (uint)Width, (uint)Height);
        Framebuffer = gl.GenFramebuffer();
        graphics.BindFramebuffer(Framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, color, 0);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment,
            RenderbufferTarget.Renderbuffer, depth);
        graphics.ClearAll(Color.Clear);
    }

    internal override uint OnDevice(Graphics graphics)
    {
        if (IsScreen) throw new InvalidOperationException("the window's own picture can't be drawn as a texture");
        if (owner != graphics) Prepare(graphics);
        if (setting != (Filter, Wrap, Mipmaps) || Mipmaps && mipmapsStale)
        {
            graphics.BindForChange(color);
            DeviceTexture.SetUp(graphics.Gl, Filter, Wrap, Mipmaps);
            if (Mipmaps) graphics.Gl.GenerateMipmap(TextureTarget.Texture2D);
            (setting, mipmapsStale) = ((Filter, Wrap, Mipmaps), false);
        }
        return color;
    }

    internal override void TearDown()
    {
        FreeDevice();
        base.TearDown();
    }

    void FreeDevice()
    {
        if (IsScreen || owner is null) return;
        owner.Discard(DeviceObject.Framebuffer, Framebuffer);
        owner.Discard(DeviceObject.Renderbuffer, depth);
        owner.Discard(DeviceObject.Texture, color);
        owner = null;
    }

    ~RenderTexture() => FreeDevice();
}

/// <summary>Pictures that are lent for a moment; those that nobody asks for any more are freed.</summary>
sealed class RenderTexturePool
{
    const int KeptFrames = 120;

    readonly List<(RenderTexture Texture, int Frame)> free = [];

    public RenderTexture Rent(int width, int height)
    {
        for (int i = free.Count - 1; i >= 0; i--)
            if (free[i].Texture is var t && t.Width == width && t.Height == height)
            {
                free.RemoveAt(i);
                return t;
            }
        return new(width, height);
    }

    public void Return(RenderTexture texture)
    {
        if (texture.dead || texture.IsScreen || free.Exists(f => ReferenceEquals(f.Texture, texture))) return;
        (texture.Filter, texture.Wrap, texture.Mipmaps) = (TextureFilter.Linear, TextureWrap.Clamp, false);
        free.Add((texture, Clock.Frame));
    }

    public void Tidy()
    {
        for (int i = free.Count - 1; i >= 0; i--)
            if (Clock.Frame - free[i].Frame > KeptFrames)
            {
                EngineObject.DestroyNow(free[i].Texture);
                free.RemoveAt(i);
            }
    }
}
