namespace Engine;

/// <summary>A rectangle of a texture, with what is needed to place it in the world.</summary>
/// <param name="area">In pixels, from the lower left corner of the texture.</param>
/// <param name="pivot">The point of the rectangle (0 to 1) that stands at the object's position.</param>
/// <param name="border">Left, bottom, right and top, in pixels: what a sliced picture doesn't stretch.</param>
public sealed class Sprite(Texture texture, Rect area, Vector2 pivot, float pixelsPerUnit = 100, Vector4 border = default) : EngineObject
{
    public Sprite(Texture texture) : this(texture, new(default, texture.Size), new(0.5f)) { }

    public Texture Texture { get; } = texture;
    public Rect Area { get; } = area;
    public Vector2 Pivot { get; } = pivot;
    public float PixelsPerUnit { get; } = pixelsPerUnit;
    public Vector4 Border { get; } = border;

    /// <summary>In pixels.</summary>
    public Vector2 Size => Area.Size;

    /// <summary>The rectangle in the texture's coordinates, 0 to 1.</summary>
    public Rect UV { get; } = new(area.Min / texture.Size, area.Size / texture.Size);

    /// <summary>In units, around the pivot.</summary>
    public Bounds Bounds => new(new((new Vector2(0.5f) - Pivot) * Size / PixelsPerUnit, 0), new(Size / PixelsPerUnit, 0.2f));

    /// <summary>The whole picture in white, in units around the pivot.</summary>
    internal Geometry Quad => quad ??= MakeQuad();
    Geometry? quad;

    Geometry MakeQuad()
    {
        Geometry g = new();
        Vector2 units = Size / PixelsPerUnit;
        g.AddQuad(new(-Pivot * units, units), UV, uint.MaxValue);
        return g;
    }
}
