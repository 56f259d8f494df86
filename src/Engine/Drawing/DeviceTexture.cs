/*
 * Keeps one picture's pixels and sampling settings in step with a texture on the device. Touch
 * gathers changed areas into one rectangle, and Update uploads that rectangle, with mipmaps if
 * wanted, then empties it. The first Update also reserves the storage. Dispose and the finalizer
 * both hand the name to Graphics.Discard.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Whole pixels of a picture; the upper right corner lies outside.</summary>
record struct PixelArea(int X, int Y, int Right, int Top)
{
    public readonly int Width => Right - X;
    public readonly int Height => Top - Y;
    public readonly bool Empty => Right <= X || Top <= Y;
    /// <summary>
    /// Empty areas are left out, or the default one at 0, 0 would stretch every union to the lower
    /// left corner.
    /// </summary>
    public readonly PixelArea Union(PixelArea o) => Empty ? o : o.Empty ? this
        : new(Math.Min(X, o.X), Math.Min(Y, o.Y), Math.Max(Right, o.Right), Math.Max(Top, o.Top));
}

/// <summary>A picture's texture on the graphics device; takes over only what was touched since the last drawing.</summary>
sealed class DeviceTexture : IDisposable
{
    readonly int width, height;
    PixelArea touched;
    (TextureFilter, TextureWrap, bool)? setting;
    bool reserved;

    public DeviceTexture(Graphics graphics, int width, int height)
    {
        (Graphics, this.width, this.height, Name) = (graphics, width, height, graphics.Gl.GenTexture());
        // The whole picture counts as touched, so the first Update fills everything.
        touched = new(0, 0, width, height);
    }

    public Graphics Graphics { get; }
    public uint Name { get; }

    public void Touch(PixelArea area) => touched = touched.Union(area);

    /// <param name="smaller">The mipmaps, if somebody has them ready.</param>
    public unsafe void Update(uint[] pixels, TextureFilter filter, TextureWrap wrap, bool mipmaps, uint[][]? smaller)
    {
        if (touched.Empty && setting == (filter, wrap, mipmaps)) return;
        GL gl = Graphics.Gl;
        Graphics.BindForChange(Name);
        if (!reserved)
        {
            // Passing null only reserves memory; the pixels follow below.
            gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba,
                PixelType.UnsignedByte, null);
            reserved = true;
        }
        if (setting != (filter, wrap, mipmaps))
        {
            setting = (filter, wrap, mipmaps);
            SetUp(gl, filter, wrap, mipmaps);
            // New settings with mipmaps upload everything again, since the smaller levels are made
            // only after an upload.
            if (mipmaps) touched = new(0, 0, width, height);
        }
        if (touched.Empty) return;
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, width);
        // Runs from the first touched pixel to the last. At width 100, the area 10, 20 to 30, 25
        // starts at 2010 and spans 4 * 100 + 20 = 420; the row length set above skips the pixels
        // between rows.
        fixed (uint* p = pixels.AsSpan(touched.Y * width + touched.X, (touched.Height - 1) * width + touched.Width))
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, touched.X, touched.Y, (uint)touched.Width, (uint)touched.Height, PixelFormat.Rgba,
                PixelType.UnsignedByte, p);
        // This setting belongs to the context, so left alone it would skew later uploads, the
        // tightly packed mipmaps below included.
        gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
        touched = default;
        if (!mipmaps) return;
        if (smaller is null) gl.GenerateMipmap(TextureTarget.Texture2D);
        else
            for (int level = 1; level <= smaller.Length; level++)
                fixed (uint* p = smaller[level - 1])
                    gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8, (uint)Math.Max(1, width >> level),
                        (uint)Math.Max(1, height >> level), 0, PixelFormat.Rgba, PixelType.UnsignedByte, p);
    }

    /// <summary>For the texture that is bound.</summary>
    public static void SetUp(GL gl, TextureFilter filter, TextureWrap wrap, bool mipmaps)
    {
        bool linear = filter == TextureFilter.Linear;
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)(linear ? GLEnum.Linear : GLEnum.Nearest));
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter,
            (int)(mipmaps ? linear ? GLEnum.LinearMipmapLinear : GLEnum.NearestMipmapNearest : linear ? GLEnum.Linear : GLEnum.Nearest));
        int edge = (int)(wrap == TextureWrap.Repeat ? GLEnum.Repeat : GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, edge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, edge);
    }

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        Graphics.Discard(DeviceObject.Texture, Name);
    }

    /// <summary>
    /// Finalizers run on a thread of their own, where the graphics context isn't current, so the
    /// name is only handed over.
    /// </summary>
    ~DeviceTexture() => Graphics.Discard(DeviceObject.Texture, Name);
}
