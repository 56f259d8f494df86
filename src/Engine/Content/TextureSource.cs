namespace Engine;

/// <summary>
/// What the side file of a picture says of it (<c>button.png.xml</c> beside <c>button.png</c>, with the root <c>&lt;Texture&gt;</c>).
/// A picture without one is a single sprite.
/// </summary>
[Authored]
public sealed class TextureSource
{
    public TextureFilter filter = TextureFilter.Linear;
    public TextureWrap wrap = TextureWrap.Clamp;
    /// <summary>Smaller copies for surfaces seen from afar or aslant, which would shimmer otherwise.</summary>
    public bool mipmaps;
    public List<SpriteSource> sprites = [new()];

    /// <summary>Packed are the side file with its length in front, and then the picture's own file.</summary>
    internal static object Prepare(ReadOnlyMemory<byte> bytes, BundleEntry entry)
    {
        PackedReader r = new(bytes.Span);
        int length = r.Int(), start = r.Position;
        r.Bytes(length);
        TextureSource source = length == 0 ? new() : new PackedTree(bytes.Slice(start, length), entry.Path).MakeRecord<TextureSource>();
        Texture texture = Texture.Load(bytes.Span[r.Position..], entry.Name);
        (texture.Filter, texture.Wrap, texture.Mipmaps) = (source.filter, source.wrap, source.mipmaps);
        if (source.filter == TextureFilter.Linear) texture.ColorClearEdges();
        if (source.mipmaps) texture.MakeSmaller();
        return (EngineObject[])[texture, .. source.sprites.Select(s => s.Make(texture))];
    }
}

/// <summary>A rectangle cut out of a picture.</summary>
[Authored]
public sealed class SpriteSource
{
    /// <summary>The picture's name if none is given.</summary>
    public string name = "";

    /// <summary>x, y, width and height in pixels from the lower left corner; all 0 for the whole picture.</summary>
    public Rect area;
    public Vector2 pivot = new(0.5f);
    [Between(0.0001, 1000000)] public float pixelsPerUnit = 100;

    /// <summary>Left, bottom, right and top, in pixels: what a sliced picture doesn't stretch.</summary>
    public Vector4 border;

    internal Sprite Make(Texture texture) =>
        new(texture, area == default ? new(default, texture.Size) : area, pivot, pixelsPerUnit, border)
        {
            Name = name.Length > 0 ? name : texture.Name,
        };
}
