/*
 * Draws a sprite in one of two ways. An unflipped simple sprite goes straight to the draw list
 * with its own shape; any other form gets geometry of its own, which Rebuild makes when it is
 * about to be drawn. Setters that affect the shape go through Change, which marks that geometry as
 * outdated.
 */
namespace Engine;

public enum SpriteDrawMode { Simple, Sliced, Tiled }

/// <summary>Whether sprite masks hide a sprite outside or inside of them.</summary>
public enum MaskInteraction { None, VisibleInside, VisibleOutside }

/// <summary>Shows a sprite in the world.</summary>
public sealed class SpriteRenderer : Renderer
{
    [Authored] Sprite? sprite;
    [Authored] Color color = Color.White;
    [Authored] bool flipX, flipY;
    [Authored] SpriteDrawMode drawMode;
    [Authored] Vector2 size;

    Geometry? geometry; // of all but the plain form, which is the sprite's own
    /// <summary>
    /// Set from the start, so that the first draw that needs geometry builds it.
    /// </summary>
    bool changed = true;

    public Sprite? Sprite { get => sprite; set => Change(ref sprite, value); }
    /// <summary>
    /// Not part of the geometry, whose vertices are white; it is applied as a tint, so a new color
    /// needs no rebuild.
    /// </summary>
    public Color Color { get => color; set => color = value; }
    public bool FlipX { get => flipX; set => Change(ref flipX, value); }
    public bool FlipY { get => flipY; set => Change(ref flipY, value); }

    /// <summary>Sliced stretches the middle and keeps the border, tiled repeats the middle; both fill <see cref="Size"/>.</summary>
    public SpriteDrawMode DrawMode { get => drawMode; set => Change(ref drawMode, value); }

    /// <summary>In units, before the object's scale. Simple sprites have the size of their picture.</summary>
    public Vector2 Size
    {
        // An unset size also means the picture's: 200 by 100 pixels at 100 per unit give 2 by 1.
        get => drawMode == SpriteDrawMode.Simple || size == default ? sprite is null ? default : sprite.Size / sprite.PixelsPerUnit : size;
        set => Change(ref size, value);
    }

    [Authored] public MaskInteraction MaskInteraction { get; set; }

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        changed = true;
    }

    public override Bounds LocalBounds
    {
        get
        {
            if (sprite is not { dead: false }) return default;
            // The pivot is at 0, so a pivot of (0, 0) and a size of 2 by 1 put the center at (1,
            // 0.5). Flipping mirrors about the pivot and moves it to (-1, 0.5).
            Vector2 s = Size, center = (new Vector2(0.5f) - sprite.Pivot) * s;
            return new(new(flipX ? -center.X : center.X, flipY ? -center.Y : center.Y, 0), new(s, 0.2f));
        }
    }

    protected override void Draw(DrawList list)
    {
        if (sprite is not { dead: false } s || color.A <= 0) return;
        ref readonly Matrix4x4 place = ref Transform.ToWorld;
        bool plain = drawMode == SpriteDrawMode.Simple && !flipX && !flipY;
        // Radius of a circle around the pivot that holds the sprite: the way to its center plus
        // half its diagonal.
        float reach = plain ? s.Reach : LocalBounds.Center.Length() + Size.Length() * 0.5f;
        // The larger of the two axes' scales, so the circle is wide enough when they differ:
        // scales of 3 and 2 give 3.
        float grown = MathF.Sqrt(MathF.Max(place.X.LengthSquared(), place.Y.LengthSquared()));
        if (!list.Sees(place.Translation, reach * grown)) return;

        if (plain)
        {
            NoteDrawn();
            list.Add(s, place, color, SharedMaterial, CurrentProperties, MaskInteraction, SortingLayerNumber, SortingOrder);
            return;
        }
        // Comes after the visibility test, so changes to an unseen sprite cost nothing until it is
        // seen.
        if (changed) Rebuild(s);
        ref DrawItem item = ref AddItem(list, place.Translation);
        item.Texture = s.Texture;
        item.Geometry = geometry;
        item.Tint = color;
        item.Mask = MaskInteraction;
    }

    void Rebuild(Sprite s)
    {
        changed = false;
        geometry ??= new();
        geometry.Clear();
        Vector2 extent = Size;
        // Places the rectangle so that the pivot is at 0, which the flip below relies on.
        Rect area = new(-s.Pivot * extent, extent);
        const uint white = uint.MaxValue;
        switch (drawMode)
        {
            case SpriteDrawMode.Simple: geometry.AddQuad(area, s.UV, white); break;
            case SpriteDrawMode.Sliced: NinePieces.AddSliced(geometry, s, area, 1 / s.PixelsPerUnit, white); break;
            default: NinePieces.AddTiled(geometry, s, area, 1 / s.PixelsPerUnit, white); break;
        }
        if (!flipX && !flipY) return;
        Vector3 flip = new(flipX ? -1 : 1, flipY ? -1 : 1, 1);
        // Only positions are mirrored; the texture coordinates stay with their vertices, and so
        // the picture turns around.
        foreach (ref Vertex v in geometry.Vertices) v.Position *= flip;
    }
}
