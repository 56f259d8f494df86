using System.Runtime.InteropServices;
using K4os.Compression.LZ4;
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
    uint[]? pixels; // one byte each, red in the lowest; none for pictures that only the graphics device holds
    byte[]? resting; // the pixels, packed
    uint[][]? smaller; // copies, each of half the size, until the device has them
    DeviceTexture? device; // the picture on its own
    SharedSlot? slot; // the picture among others on one texture
    TextureWrap wrap = TextureWrap.Clamp;
    TextureFilter filter = TextureFilter.Linear;

    /// <summary>A clear picture.</summary>
    public Texture(int width, int height) : this(width, height, new uint[Area(width, height)]) { }

    internal Texture(int width, int height, uint[]? pixels) => (Width, Height, this.pixels) = (width, height, pixels);

    /// <summary>Of a picture that can be.</summary>
    internal static int Area(int width, int height) => width > 0 && height > 0 && (long)width * height <= 1 << 28 ? width * height
        : throw new ArgumentException($"no texture can be {width} by {height} pixels");

    /// <summary>Reads PNG, JPEG or WebP.</summary>
    /// <exception cref="InvalidDataException">Says what is wrong, with the name in front.</exception>
    public static Texture Load(ReadOnlySpan<byte> file, string name = "")
    {
        using SKData data = SKData.CreateCopy(file);
        using SKCodec codec = SKCodec.Create(data) ?? throw new InvalidDataException($"{name}: not a PNG, JPEG or WebP picture");
        SKImageInfo info = new(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        uint[] pixels = new uint[Area(info.Width, info.Height)];
        SKCodecResult result;
        unsafe
        {
            fixed (uint* p = pixels) result = codec.GetPixels(info, (nint)p);
        }
        if (result != SKCodecResult.Success) throw new InvalidDataException($"{name}: the picture is damaged ({result})");
        Flip(pixels, info.Width, info.Height);
        return new Texture(info.Width, info.Height, pixels) { Name = name };
    }

    /// <summary>A small picture of one colour, for shaders that miss a texture.</summary>
    internal static Texture Plain(string color) => color switch { "white" => White, "black" => black, _ => clear };

    internal static readonly Texture White = Filled("white", uint.MaxValue);
    static readonly Texture black = Filled("black", 0xff000000), clear = Filled("clear", 0);

    static Texture Filled(string name, uint color)
    {
        uint[] pixels = new uint[16];
        pixels.AsSpan().Fill(color);
        return new(4, 4, pixels) { Name = name };
    }

    public int Width { get; private protected set; }
    public int Height { get; private protected set; }
    public Vector2 Size => new(Width, Height);

    public TextureFilter Filter
    {
        get => filter;
        set { if (filter != value) { filter = value; LeaveShared(); } }
    }

    public TextureWrap Wrap
    {
        get => wrap;
        set { if (wrap != value) { wrap = value; LeaveShared(); } }
    }

    /// <summary>Smaller copies for surfaces seen from afar.</summary>
    public bool Mipmaps
    {
        get;
        set { if (field != value) { field = value; LeaveShared(); } }
    }

    /// <summary>Row by row from the lowest, a byte each for red (the lowest), green, blue and alpha.</summary>
    public ReadOnlySpan<uint> Pixels => Own;

    uint[] Own
    {
        get
        {
            if (resting is not null)
            {
                pixels = GC.AllocateUninitializedArray<uint>(Width * Height);
                LZ4Pickler.Unpickle(resting, MemoryMarshal.AsBytes(pixels.AsSpan()));
                resting = null;
            }
            return pixels
                ?? throw new InvalidOperationException($"'{Name}' is drawn to by the graphics device: copy it with RenderTexture.Read");
        }
    }

    /// <summary>
    /// For a picture that won't be seen for a while: it is packed small, and leaves the graphics device. Whoever needs it has it again.
    /// </summary>
    public void Rest()
    {
        if (pixels is null) return;
        resting = LZ4Pickler.Pickle(MemoryMarshal.AsBytes(pixels.AsSpan()));
        (pixels, smaller) = (null, null);
        LeaveShared();
        device?.Dispose();
        device = null;
    }

    /// <summary>All pixels, to write those of one rectangle.</summary>
    public Span<uint> Edit(int x, int y, int width, int height)
    {
        PixelArea area = new(Math.Max(x, 0), Math.Max(y, 0), Math.Min(x + width, Width), Math.Min(y + height, Height));
        if (!area.Empty)
        {
            smaller = null;
            device?.Touch(area);
            slot?.Touch(area);
        }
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

    /// <summary>
    /// Takes over the picture of another texture, its size included; whatever shows this one shows it from the next drawing on.
    /// </summary>
    public virtual void Replace(Texture by)
    {
        (pixels, resting, smaller) = ([.. by.Own], null, null);
        (Width, Height) = (by.Width, by.Height);
        LeaveShared();
        device?.Dispose();
        device = null;
    }

    internal override EngineObject CopyContent() =>
        new Texture(Width, Height, [.. Own]) { Filter = filter, Wrap = wrap, Mipmaps = Mipmaps };

    public byte[] ToPng()
    {
        using SKBitmap copy = new(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        Span<uint> to = MemoryMarshal.Cast<byte, uint>(copy.GetPixelSpan());
        Own.CopyTo(to);
        Flip(to, Width, Height);
        using SKData data = copy.Encode(SKEncodedImageFormat.Png, 100)
            ?? throw new InvalidOperationException($"'{Name}' can't be written as PNG");
        return data.ToArray();
    }

    /// <summary>
    /// Gives wholly clear pixels the colour of their neighbours: a smooth picture blends with them at its edges, and black ones would
    /// leave a dark seam.
    /// </summary>
    internal void ColorClearEdges()
    {
        uint[] all = Own;
        ReadOnlySpan<int> around = [-1, 1, -Width, Width, -Width - 1, -Width + 1, Width - 1, Width + 1];
        for (int i = 0; i < all.Length; i++)
        {
            if (all[i] != 0) continue;
            uint red = 0, green = 0, blue = 0, count = 0;
            foreach (int way in around)
            {
                int n = i + way;
                if ((uint)n >= (uint)all.Length || all[n] <= 0xffffff) continue; // those coloured here are clear, too
                (red, green, blue, count) = (red + (all[n] & 255), green + (all[n] >> 8 & 255), blue + (all[n] >> 16 & 255), count + 1);
            }
            if (count > 0) all[i] = red / count | green / count << 8 | blue / count << 16;
        }
    }

    /// <summary>Makes the smaller copies now, on whatever thread; the device would make them in the middle of a frame.</summary>
    internal unsafe void MakeSmaller()
    {
        List<uint[]> made = [];
        uint[] from = Own;
        for (SKImageInfo size = Info(Width, Height); size.Width > 1 || size.Height > 1;)
        {
            SKImageInfo half = Info(Math.Max(1, size.Width / 2), Math.Max(1, size.Height / 2));
            uint[] to = new uint[half.Width * half.Height];
            fixed (uint* all = from, fewer = to)
            {
                using SKPixmap source = new(size, (nint)all), target = new(half, (nint)fewer);
                source.ScalePixels(target, new SKSamplingOptions(SKFilterMode.Linear));
            }
            made.Add(to);
            (from, size) = (to, half);
        }
        smaller = [.. made];

        static SKImageInfo Info(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
    }

    static void Flip(Span<uint> pixels, int width, int height)
    {
        uint[] row = new uint[width];
        for (int y = 0; y < height / 2; y++)
        {
            Span<uint> a = pixels.Slice(y * width, width), b = pixels.Slice((height - 1 - y) * width, width);
            a.CopyTo(row);
            b.CopyTo(a);
            row.CopyTo(b);
        }
    }

    // ---- on the graphics device ----

    const int LargestShared = 512;

    internal bool CanShare => (pixels is not null || resting is not null) && wrap == TextureWrap.Clamp && !Mipmaps
        && (Width <= LargestShared && Height <= LargestShared || SharesAlways && Width <= 2 * LargestShared && Height <= 2 * LargestShared);

    /// <summary>Shared although it is large: letters stand between pictures everywhere.</summary>
    internal bool SharesAlways { get; init; }

    int refusedIn; // Graphics.Room

    /// <summary>Brings the picture to the device before it is first seen, while somebody waits for the game anyway.</summary>
    internal void Send(Graphics graphics)
    {
        if (!CanShare || Slot(graphics, loading: true) is null) OnDevice(graphics);
    }

    /// <summary>The picture's place among others, up to date; none while there is no room.</summary>
    internal SharedSlot? Slot(Graphics graphics, bool loading = false)
    {
        if (slot is null || slot.Owner.Graphics != graphics || slot.Owner.Name == 0)
        {
            if (refusedIn == graphics.Room && !loading) return null;
            slot = graphics.Share(this, loading);
            if (slot is null)
            {
                refusedIn = graphics.Room;
                return null;
            }
            device?.Dispose();
            device = null;
        }
        slot.Update(Own);
        return slot;
    }

    /// <summary>The picture as a texture of its own, up to date.</summary>
    internal virtual uint OnDevice(Graphics graphics)
    {
        if (device is null || device.Graphics != graphics) device = new(graphics, Width, Height);
        device.Update(Own, filter, wrap, Mipmaps, smaller);
        smaller = null;
        return device.Name;
    }

    void LeaveShared()
    {
        slot?.Free();
        slot = null;
    }

    internal override void TearDown()
    {
        LeaveShared();
        device?.Dispose();
        device = null;
        if (pixels is not null || resting is not null) // else whoever still holds what is left of it holds its picture, too
            (Width, Height, pixels, resting, smaller) = (1, 1, new uint[1], null, null);
        base.TearDown();
    }
}
