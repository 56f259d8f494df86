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

    /// <summary>In units, with the pivot at 0.</summary>
    public Rect Place { get; } = new(-pivot * area.Size / pixelsPerUnit, area.Size / pixelsPerUnit);

    /// <summary>How far the picture reaches from its pivot, in units.</summary>
    internal float Reach { get; } = Vector2.Max(Vector2.Abs(pivot), Vector2.Abs(Vector2.One - pivot)).Length() * area.Size.Length()
        / pixelsPerUnit;

    public Bounds Bounds => new(new(Place.Center, 0), new(Place.Size, 0.2f));

    internal override EngineObject CopyContent() => new Sprite(Texture, Area, Pivot, PixelsPerUnit, Border);
}
