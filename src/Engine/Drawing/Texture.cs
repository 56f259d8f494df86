using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine;

public enum TextureFilter { Point, Linear }
public enum TextureWrap { Repeat, Clamp }

/// <summary>
/// A picture that the program can read and write; row 0 is the lowest. What is written reads back exactly and reaches the screen
/// with the next drawing, the touched rectangle only. Works without a window too.
/// </summary>
public class Texture : EngineObject
{
    readonly uint[]? pixels; // one byte each, red in the lowest; none for pictures that only the graphics device holds
    Rectangle touched;

    internal record struct Rectangle(int X, int Y, int Right, int Top)
    {
        public readonly bool Empty => Right <= X || Top <= Y;
        public readonly Rectangle Union(Rectangle o) => Empty ? o : o.Empty ? this
            : new(Math.Min(X, o.X), Math.Min(Y, o.Y), Math.Max(Right, o.Right), Math.Max(Top, o.Top));
    }

    /// <summary>A clear picture.</summary>
    public Texture(int width, int height) : this(width, height, new uint[Area(width, height)]) { }

    internal Texture(int width, int height, uint[]? pixels) => (Width, Height, this.pixels) = (width, height, pixels);

    static int Area(int width, int height) => width > 0 && height > 0 && (long)width * height <= 1 << 28 ? width * height
        : throw new ArgumentException($"no texture can be {width} by {height} pixels");

    /// <summary>Reads PNG, JPEG or WebP.</summary>
    /// <exception cref="InvalidDataException">Says what is wrong, with the name in front.</exception>
    public static Texture Load(ReadOnlySpan<byte> file, string name = "")
    {
        using SKData data = SKData.CreateCopy(file);
        using SKCodec codec = SKCodec.Create(data) ?? throw new InvalidDataException($"{name}: not a PNG, JPEG or WebP picture");
        SKImageInfo info = new(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = new uint[Area(info.Width, info.Height)];
        SKCodecResult result;
        unsafe
        {
            fixed (uint* p = pixels) result = codec.GetPixels(info, (nint)p);
        }
        if (result != SKCodecResult.Success) throw new InvalidDataException($"{name}: the picture is damaged ({result})");
        Flip(pixels, info.Width, info.Height);
        return new Texture(info.Width, info.Height, pixels) { Name = name };
    }

    public int Width { get; }
    public int Height { get; }
    public Vector2 Size => new(Width, Height);
    public TextureFilter Filter { get; set; } = TextureFilter.Linear;
    public TextureWrap Wrap { get; set; } = TextureWrap.Clamp;

    /// <summary>Row by row from the lowest, a byte each for red (the lowest), green, blue and alpha.</summary>
    public ReadOnlySpan<uint> Pixels => Own;

    uint[] Own => pixels ?? throw new InvalidOperationException($"'{Name}' is drawn to by the graphics device: copy it with RenderTexture.Read");

    /// <summary>All pixels, to write those of one rectangle.</summary>
    public Span<uint> Edit(int x, int y, int width, int height)
    {
        Rectangle area = new(Math.Max(x, 0), Math.Max(y, 0), Math.Min(x + width, Width), Math.Min(y + height, Height));
        if (!area.Empty) touched = touched.Union(area);
        return Own;
    }

    public Span<uint> Edit() => Edit(0, 0, Width, Height);

    /// <summary>Places beyond the border read as the nearest pixel.</summary>
    public Color GetPixel(int x, int y)
    {
        uint p = Own[Math.Clamp(y, 0, Height - 1) * Width + Math.Clamp(x, 0, Width - 1)];
        return Color.FromBytes((byte)p, (byte)(p >> 8), (byte)(p >> 16), (byte)(p >> 24));
    }

    public void SetPixel(int x, int y, Color color)
    {
        if ((uint)x < (uint)Width && (uint)y < (uint)Height) Edit(x, y, 1, 1)[y * Width + x] = color.ToBytes();
    }

    public byte[] ToPng()
    {
        uint[] copy = [.. Own];
        Flip(copy, Width, Height);
        unsafe
        {
            fixed (uint* p = copy)
            {
                using SKPixmap map = new(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)p);
                using SKData data = map.Encode(SKEncodedImageFormat.Png, 100) ?? throw new InvalidOperationException($"'{Name}' can't be written as PNG");
                return data.ToArray();
            }
        }
    }

    static void Flip(Span<uint> pixels, int width, int height)
    {
        var row = new uint[width];
        for (int y = 0; y < height / 2; y++)
        {
            Span<uint> a = pixels.Slice(y * width, width), b = pixels.Slice((height - 1 - y) * width, width);
            a.CopyTo(row);
            b.CopyTo(a);
            row.CopyTo(b);
        }
    }
}
