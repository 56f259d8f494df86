namespace Engine;

/// <summary>
/// Something that shows itself: a renderer of the world, a canvas. Joins with <see cref="Drawing.Add"/> while it is enabled;
/// is then asked once for each camera, and once for the layer over the whole screen (<see cref="DrawList.OverScreen"/>).
/// </summary>
public interface IDrawn
{
    void Draw(DrawList list);
}

/// <summary>One thing to draw. All that matters for its place stands at the top.</summary>
public struct DrawItem
{
    /// <summary>From <see cref="Layers.SortingNumber"/>; the highest is drawn last.</summary>
    public int SortingLayer;
    public int SortingOrder;
    /// <summary>From the camera (<see cref="DrawList.DistanceTo"/>); the farthest is drawn first. Items of equal place keep the order in which they were added.</summary>
    public float Distance;

    /// <summary>None: the plain one for sprites and interfaces. Its queue decides between equal sorting orders.</summary>
    public Material? Material;
    /// <summary>What the shader knows as "_MainTex"; none: the material's, or white.</summary>
    public Texture? Texture;
    public PropertyBlock? Properties;

    /// <summary>What is drawn: triangles that join a batch, or else a mesh that is drawn on its own.</summary>
    public Geometry? Geometry;
    public Mesh? Mesh;
    /// <summary>The part of the mesh that this material covers; -1 for all.</summary>
    public int SubMesh;
    /// <summary>Whose coordinates the triangles are given in; none: the world's.</summary>
    public Transform? Space;
    /// <summary>Multiplies the colours of the vertices.</summary>
    public Color Tint;
    /// <summary>From <see cref="DrawList.Clip"/>; 0 for none.</summary>
    public int Clip;
}

/// <summary>
/// Everything that one camera sees, sorted as one: world renderers and canvases alike. After all cameras, a list without a camera
/// takes the canvases that lie over the screen.
/// </summary>
public sealed class DrawList
{
    DrawItem[] items = new DrawItem[256];
    int count;
    readonly List<Rect> clips = [default];

    /// <summary>None for the list over the whole screen, whose world is measured in pixels from the lower left corner.</summary>
    public Camera? Camera { get; private set; }
    public bool OverScreen => Camera is null;

    /// <summary>The part of the target that is drawn to, in pixels.</summary>
    public Rect Area { get; private set; }
    public Matrix4x4 View { get; private set; }
    public Matrix4x4 ViewProjection { get; private set; }

    /// <summary>Whether the camera shows objects on this layer.</summary>
    public bool Sees(int layer) => Camera is null || (Camera.LayerMask & 1 << layer) != 0;

    /// <summary>How far a point of the world lies before the camera, as the list sorts it.</summary>
    public float DistanceTo(Vector3 point) => Vector3.Transform(point, View).Z;

    /// <summary>A new item at the end of its place, to be filled before the next one is added.</summary>
    public ref DrawItem Add()
    {
        if (count == items.Length) Array.Resize(ref items, count * 2);
        ref DrawItem item = ref items[count++];
        item = default;
        item.Tint = Color.White;
        item.SubMesh = -1;
        return ref item;
    }

    /// <summary>
    /// Draws only inside a rectangle (of the screen, also where the element is turned), and inside an outer one if that is given.
    /// The result serves <see cref="DrawItem.Clip"/> of this list.
    /// </summary>
    public int Clip(LayoutRect area, int within = 0)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        area.GetWorldCorners(corners);
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (Vector3 corner in corners)
        {
            Vector2 p = ToPixel(corner);
            min = Vector2.Min(min, p);
            max = Vector2.Max(max, p);
        }
        Rect rect = Rect.FromCorners(min, max).Intersect(within == 0 ? Area : clips[within]);
        clips.Add(rect);
        return clips.Count - 1;
    }

    Vector2 ToPixel(Vector3 world)
    {
        Vector4 p = Vector4.Transform(new Vector4(world, 1), ViewProjection);
        float w = MathF.Max(p.W, 1e-6f);
        return Area.Min + (new Vector2(p.X, p.Y) / w + Vector2.One) * 0.5f * Area.Size;
    }

    internal ReadOnlySpan<DrawItem> Items => items.AsSpan(0, count);

    internal void Begin(Camera? camera, Rect area, in Matrix4x4 view, in Matrix4x4 projection)
    {
        (Camera, Area, View, ViewProjection) = (camera, area, view, view * projection);
        count = 0;
        clips.RemoveRange(1, clips.Count - 1);
    }
}
