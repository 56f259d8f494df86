using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine;

/// <summary>
/// Something that shows itself: a renderer of the world, a canvas. Joins with <see cref="Drawing.Add(IDrawn)"/> while it is enabled;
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
    /// <summary>
    /// From the camera (<see cref="DrawList.DistanceTo"/>); the farthest is drawn first. Items of equal place keep the order in which they
    /// were added.
    /// </summary>
    public float Distance;

    /// <summary>None: the plain one for sprites and interfaces.</summary>
    public Material? Material;
    /// <summary>Decides between equal sorting orders; 0: the material's own.</summary>
    public int Queue;
    /// <summary>What the shader knows as "_MainTex"; none: the material's, or white.</summary>
    public Texture? Texture;
    public PropertyBlock? Properties;

    /// <summary>What is drawn: triangles that join a batch, or else a mesh that is drawn on its own.</summary>
    public Geometry? Geometry;
    public Mesh? Mesh;
    /// <summary>The part of the mesh that this material covers; -1 for all.</summary>
    public int MeshPart;
    /// <summary>Whose coordinates the triangles are given in; none: the world's.</summary>
    public Transform? Space;
    /// <summary>Multiplies the colours of the geometry's vertices.</summary>
    public Color Tint;
    /// <summary>From <see cref="DrawList.Clip"/>; 0 for none.</summary>
    public int Clip;
    /// <summary>From <see cref="DrawList.Mask"/>; 0 for none.</summary>
    public int Within;
    /// <summary>What sprite masks do to it, where it is within no other.</summary>
    public MaskInteraction Mask;
    internal int Marks; // the mask that it is a part of: nothing is seen of it
}

/// <summary>
/// Everything that one camera sees, sorted as one: world renderers and canvases alike. After all cameras, a list without a camera
/// takes the canvases that lie over the screen.
/// </summary>
public sealed class DrawList
{
    readonly Batches batches;
    readonly List<(Rect Area, Edges Edges)> clips = [default];
    readonly DrawItem[] waiting = new DrawItem[64]; // taken in by groups, while what they speak of is still at hand in the processor
    int count;
    // The planes that bound the view, one number of each in every vector; the last two are always passed.
    Vector256<float> planeX, planeY, planeZ, planeDistance;
    Vector4 depthOf; // what sizes are divided by, of a point
    float pixelsPerUnit; // where that is 1
    Vector3 forward;
    float forwardDistance;

    /// <summary>The planes in the world that a clip's four edges are seen as; inside is above 0.</summary>
    readonly record struct Edges(Vector128<float> X, Vector128<float> Y, Vector128<float> Z, Vector128<float> Distance);

    internal DrawList(Graphics graphics) => batches = new(graphics);

    /// <summary>None for the list over the whole screen, whose world is measured in pixels from the lower left corner.</summary>
    public Camera? Camera { get; private set; }
    public bool OverScreen => Camera is null;

    /// <summary>The part of the target that is drawn to, in pixels.</summary>
    public Rect Area { get; private set; }
    public Matrix4x4 ViewProjection { get; private set; }

    /// <summary>Where the camera stands.</summary>
    public Vector3 Eye { get; private set; }

    /// <summary>What flat things turn to: the camera's place, or for orthographic ones its direction.</summary>
    internal Vector3 LooksFrom => Camera is { Orthographic: true } ? forward : Eye;

    internal bool SeesAllLayers { get; private set; }

    /// <summary>Whether the camera shows objects on this layer.</summary>
    public bool Sees(int layer) => Camera is null || (Camera.LayerMask & 1 << layer) != 0;

    /// <summary>Whether anything of a ball may be in view.</summary>
    public bool Sees(Vector3 center, float radius)
    {
        Vector256<float> inside = planeX * center.X + planeY * center.Y + planeZ * center.Z + planeDistance;
        return Vector256.GreaterThanOrEqualAll(inside, Vector256.Create(-radius));
    }

    public bool Sees(in Bounds bounds) => Sees(bounds.Center, bounds.Extents.Length());

    /// <summary>Whether a box in the world is so far away that nobody would miss what is in it.</summary>
    internal bool IsSpeck(in Bounds bounds)
    {
        const float most = 4; // pixels across the ball around it
        float depth = Vector4.Dot(new(bounds.Center, 1), depthOf);
        return bounds.Extents.Length() * pixelsPerUnit < depth * most / 2;
    }

    /// <summary>How far a point of the world lies before the camera, as the list sorts it.</summary>
    public float DistanceTo(Vector3 point) => Vector3.Dot(point, forward) + forwardDistance;

    /// <summary>A new item at the end of its place, to be filled before the next one is added.</summary>
    public ref DrawItem Add()
    {
        if (count == waiting.Length) TakeIn();
        ref DrawItem item = ref waiting[count++];
        item = default;
        item.Tint = Color.White;
        item.MeshPart = -1;
        return ref item;
    }

    /// <summary>A sprite's whole picture, without the detour over an item.</summary>
    internal void Add(Sprite sprite, in Matrix4x4 place, Color tint, Material? material, PropertyBlock? properties, MaskInteraction mask,
        int layer, int order)
    {
        if (count > 0) TakeIn();
        batches.Add(sprite, place, tint, material, properties, mask, layer, order, DistanceTo(place.Translation));
    }

    /// <summary>
    /// Draws only inside an element's rectangle (upright on the screen, also where the element is turned), and inside an outer one
    /// if that is given. The result serves <see cref="DrawItem.Clip"/> of this list.
    /// </summary>
    public int Clip(LayoutRect area, int within = 0)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        area.GetWorldCorners(corners);
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (Vector3 corner in corners)
        {
            Vector2 p = ToPixel(corner);
            (min, max) = (Vector2.Min(min, p), Vector2.Max(max, p));
        }
        AddClip(Rect.FromCorners(min, max).Intersect(within == 0 ? Area : clips[within].Area));
        return clips.Count - 1;
    }

    void AddClip(Rect clip)
    {
        Vector2 slack = new(2); // texts are moved by less than a pixel, and edges are rounded
        Vector2 low = (clip.Min - slack - Area.Min) / Area.Size * 2 - Vector2.One,
            high = (clip.Max + slack - Area.Min) / Area.Size * 2 - Vector2.One;
        Matrix4x4 m = ViewProjection;
        clips.Add((clip, new(Of(m.M11, m.M12, m.M14), Of(m.M21, m.M22, m.M24), Of(m.M31, m.M32, m.M34), Of(m.M41, m.M42, m.M44))));

        Vector128<float> Of(float x, float y, float w) => Vector128.Create(x - low.X * w, high.X * w - x, y - low.Y * w, high.Y * w - y);
    }

    /// <summary>Whether anything of a box in the world may be in view and inside a clip.</summary>
    internal bool Sees(in Bounds bounds, int clip)
    {
        ref readonly (Rect Area, Edges Edges) c = ref CollectionsMarshal.AsSpan(clips)[clip];
        if (c.Area.Width <= 0 || c.Area.Height <= 0) return false;
        Vector3 center = bounds.Center, reach = bounds.Extents;
        Vector128<float> inside = c.Edges.X * center.X + c.Edges.Y * center.Y + c.Edges.Z * center.Z + c.Edges.Distance
            + Vector128.Abs(c.Edges.X) * reach.X + Vector128.Abs(c.Edges.Y) * reach.Y + Vector128.Abs(c.Edges.Z) * reach.Z;
        return Vector128.GreaterThanOrEqualAll(inside, Vector128<float>.Zero);
    }

    /// <summary>
    /// Draws only where these triangles are opaque, and inside an outer mask if that is given. The result serves
    /// <see cref="DrawItem.Within"/>
    /// of this list, at any place in it.
    /// </summary>
    public int Mask(Geometry shape, Texture? texture, Transform? space, int clip = 0, int within = 0)
    {
        int mask = batches.Masks.Add(within);
        Mark(mask, shape, texture, space).Clip = clip;
        return mask;
    }

    internal void AddSpriteMask(Geometry shape, Texture? texture, Transform space, PropertyBlock values) =>
        Mark(MaskStack.Sprites, shape, texture, space).Properties = values;

    ref DrawItem Mark(int mask, Geometry shape, Texture? texture, Transform? space)
    {
        ref DrawItem item = ref Add();
        (item.Marks, item.Geometry, item.Texture, item.Space, item.Material) = (mask, shape, texture, space, maskMaterial);
        (item.SortingLayer, item.SortingOrder) = (int.MinValue, int.MinValue + mask); // side by side
        return ref item;
    }

    static readonly Material maskMaterial = new(Shader.BuiltIn("SpriteMask"));

    Vector2 ToPixel(Vector3 world)
    {
        Vector4 p = Vector4.Transform(new Vector4(world, 1), ViewProjection);
        return Area.Min + (new Vector2(p.X, p.Y) / MathF.Max(p.W, 1e-6f) + Vector2.One) * 0.5f * Area.Size;
    }

    internal Rect ClipArea(int clip) => clips[clip].Area;

    internal void Begin(Camera? camera, Rect area, in Matrix4x4 view, in Matrix4x4 projection)
    {
        (Camera, Area, ViewProjection) = (camera, area, view * projection);
        SeesAllLayers = camera is null || camera.LayerMask == -1;
        Eye = camera is null ? default : camera.Transform.Position;
        (forward, forwardDistance) = (new(view.M13, view.M23, view.M33), view.M43);
        clips.Clear();
        AddClip(area);
        batches.Masks.Clear();

        Matrix4x4 m = ViewProjection;
        (depthOf, pixelsPerUnit) = (new(m.M14, m.M24, m.M34, m.M44), new Vector3(m.M12, m.M22, m.M32).Length() * area.Height / 2);
        Vector4 x = new(m.M11, m.M21, m.M31, m.M41), y = new(m.M12, m.M22, m.M32, m.M42);
        Vector4 z = new(m.M13, m.M23, m.M33, m.M43), w = new(m.M14, m.M24, m.M34, m.M44);
        ReadOnlySpan<Vector4> planes = [Plane(w + x), Plane(w - x), Plane(w + y), Plane(w - y), Plane(w + z), Plane(w - z), new(0, 0, 0, 1),
            new(0, 0, 0, 1)];
        for (int i = 0; i < planes.Length; i++)
        {
            planeX = planeX.WithElement(i, planes[i].X);
            planeY = planeY.WithElement(i, planes[i].Y);
            planeZ = planeZ.WithElement(i, planes[i].Z);
            planeDistance = planeDistance.WithElement(i, planes[i].W);
        }

        static Vector4 Plane(Vector4 p) => p / MathF.Max(1e-9f, new Vector3(p.X, p.Y, p.Z).Length());
    }

    void TakeIn()
    {
        batches.Add(waiting.AsSpan(0, count));
        Array.Clear(waiting, 0, count); // nothing lives longer for having been drawn
        count = 0;
    }

    internal void End()
    {
        TakeIn();
        batches.Draw(this);
        Camera = null;
    }

    internal void Dispose() => batches.Dispose();
}
