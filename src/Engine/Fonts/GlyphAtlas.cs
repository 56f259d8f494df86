using SkiaSharp;

namespace Engine;

/// <summary>Where a glyph lies in the atlas, and its rectangle in pixels around the glyph's origin.</summary>
readonly record struct AtlasGlyph(Rect Box, Rect UV);

/// <summary>
/// One texture with every glyph that texts have shown so far, each drawn in the size in which it appears. When it is full it grows,
/// or starts anew; <see cref="Version"/> then tells all texts to ask again.
/// </summary>
public sealed class GlyphAtlas
{
    const int MaxSize = 4096, LargestGlyph = 256, LargestSteps = 32;

    readonly record struct Key(int Face, int Glyph, int Quarters, int Step);
    struct Shelf { public int Y, Height, Right; }

    readonly Dictionary<Key, AtlasGlyph> glyphs = [];
    readonly List<Shelf> shelves = [];
    readonly SKPaint paint = new() { Color = SKColors.White, IsAntialias = true };
    SKBitmap canvas = new();
    int top;

    public GlyphAtlas() => Start(1024);

    public Texture Texture { get; private set; } = null!;

    /// <summary>Grows when every place in the texture changed.</summary>
    public int Version { get; private set; }

    /// <summary>A point that is wholly white.</summary>
    internal Vector2 White => new Vector2(2) / Texture.Size;

    /// <summary>The size in pixels at which glyphs of a wanted size are kept: quarters of a pixel, up to a limit.</summary>
    internal static float RasterSize(float pixels) => Math.Clamp(MathF.Round(pixels * 4), 4, LargestGlyph * 4) / 4;

    /// <summary>
    /// Small letters are spaced evenly only if they can stand between two pixels: they are kept in four forms, a quarter further right
    /// each.
    /// The place, in pixels, becomes the whole pixel that the form belongs to.
    /// </summary>
    internal AtlasGlyph Get(FontFace face, int glyph, float size, ref float place)
    {
        int quarters = (int)MathF.Round(place * 4), step = size <= LargestSteps ? quarters & 3 : 0;
        place = size <= LargestSteps ? quarters >> 2 : MathF.Round(place);
        Key key = new(face.Id, glyph, (int)(size * 4), step);
        if (!glyphs.TryGetValue(key, out AtlasGlyph found)) glyphs[key] = found = Draw(face, glyph, size, step * 0.25f);
        return found;
    }

    AtlasGlyph Draw(FontFace face, int glyph, float size, float shift)
    {
        GlyphShape shape = face.ShapeOf(glyph);
        if (shape.Empty) return default;
        // One pixel around it stays clear, so that filtering blends with nothing else.
        int left = (int)MathF.Floor(shape.MinX * size + shift) - 1, right = (int)MathF.Ceiling(shape.MaxX * size + shift) + 1;
        int bottom = (int)MathF.Floor(shape.MinY * size) - 1, upper = (int)MathF.Ceiling(shape.MaxY * size) + 1;
        int width = right - left, height = upper - bottom;
        if (width > MaxSize / 2 || height > MaxSize / 2) return default;
        (int x, int y) = Allocate(width, height);

        if (canvas.Width < width || canvas.Height < height)
        {
            canvas.Dispose();
            canvas = new(new SKImageInfo(Math.Max(width, 64), Math.Max(height, 64), SKColorType.Rgba8888, SKAlphaType.Premul));
        }
        using (SKCanvas drawing = new(canvas))
        {
            drawing.Clear();
            face.Draw(drawing, glyph, size, new(shift - left, upper), paint);
        }
        Span<uint> pixels = Texture.Edit(x, y, width, height);
        ReadOnlySpan<uint> drawn = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(canvas.GetPixelSpan());
        for (int row = 0; row < height; row++)
            for (int column = 0; column < width; column++)
                pixels[(y + height - 1 - row) * Texture.Width + x + column] = Unpremultiply(drawn[row * canvas.Width + column]);

        return new(new(left, bottom, width, height), new(new Vector2(x, y) / Texture.Size, new Vector2(width, height) / Texture.Size));
    }

    static uint Unpremultiply(uint p)
    {
        uint a = p >> 24;
        if (a == 0) return 0xffffff; // white, so that the edges stay white where filtering mixes
        return a == 255 ? p : a << 24 | Math.Min((p >> 16 & 255) * 255 / a, 255) << 16 | Math.Min((p >> 8 & 255) * 255 / a, 255) << 8
            | Math.Min((p & 255) * 255 / a, 255);
    }

    /// <summary>Rows of glyphs of about the same height.</summary>
    (int X, int Y) Allocate(int width, int height)
    {
        for (int i = 0; i < shelves.Count; i++)
        {
            Shelf s = shelves[i];
            if (height > s.Height || height * 4 < s.Height * 3 || s.Right + width > Texture.Width) continue;
            shelves[i] = s with { Right = s.Right + width };
            return (s.Right, s.Y);
        }
        int room = height + height / 8;
        if (top + room > Texture.Height)
        {
            Start(Math.Min(Texture.Width * 2, MaxSize));
            return Allocate(width, height);
        }
        shelves.Add(new() { Y = top, Height = room, Right = width });
        top += room;
        return (0, top - room);
    }

    void Start(int size)
    {
        glyphs.Clear();
        shelves.Clear();
        if (Texture is { Alive: true } old) EngineObject.DestroyNow(old);
        Texture = new Texture(size, size) { Name = "glyphs", SharesAlways = true };
        Texture.Edit().Fill(0xffffff);
        Span<uint> pixels = Texture.Edit(0, 0, 4, 4);
        for (int y = 0; y < 4; y++) pixels.Slice(y * size, 4).Fill(uint.MaxValue);
        top = 5;
        Version++;
    }
}
