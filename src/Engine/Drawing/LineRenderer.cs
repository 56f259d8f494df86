/*
 * Keeps a list of points and, for each draw list that sees their box, builds a ribbon from them
 * for that list's viewpoint. Local points are first brought into the world, so the ribbon is built
 * from world points either way. Box and ribbon are worked out anew from the points when asked for,
 * so a changed point needs no notice.
 */
namespace Engine;

/// <summary>Shows a line through points, its flat side to the camera.</summary>
public sealed class LineRenderer : Renderer
{
    readonly Geometry geometry = new();
    Vector3[] placed = [];

    [Authored] List<Vector3> points = [];

    /// <summary>The points don't move with the object.</summary>
    [Authored] public bool InWorld { get; set; } = true;
    /// <summary>The last point leads back to the first.</summary>
    [Authored] public bool Closed { get; set; }
    [Authored] public RibbonStyle Style { get; set; } = new();

    public int PointCount
    {
        get => points.Count;
        // Points gained by a larger count hold whatever the list's storage had there, so set each
        // one afterwards.
        set => System.Runtime.InteropServices.CollectionsMarshal.SetCount(points, value);
    }

    public Vector3 GetPoint(int index) => points[index];
    public void SetPoint(int index, Vector3 place) => points[index] = place;

    [System.Runtime.CompilerServices.OverloadResolutionPriority(1)] // for lists that are written in place
    public void SetPoints(ReadOnlySpan<Vector3> places)
    {
        points.Clear();
        points.AddRange(places);
    }

    public void SetPoints(List<Vector3> places) => SetPoints(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(places));

    ReadOnlySpan<Vector3> Points => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(points);

    public override Bounds LocalBounds => InWorld ? Bounds.Transformed(Transform.ToLocal) : Around(Points);
    public override Bounds Bounds => InWorld ? Around(Points) : Around(Points).Transformed(Transform.ToWorld);

    Bounds Around(ReadOnlySpan<Vector3> all)
    {
        // Without points the box is empty but still lies at the object: local zero becomes its
        // position through ToWorld.
        if (all.Length == 0) return new(InWorld ? Transform.Position : default, default);
        Bounds box = new(all[0], default);
        foreach (Vector3 p in all) box.Encapsulate(p);
        box.Expand(Style.width);
        return box;
    }

    protected override void Draw(DrawList list)
    {
        if (points.Count < 2) return;
        Bounds bounds = Bounds;
        if (!list.Sees(bounds)) return;
        ReadOnlySpan<Vector3> way = Points;
        if (!InWorld)
        {
            // Only ever grows: after 5 points, a line of 3 leaves two old places at the end, which
            // the slice below cuts off.
            if (placed.Length < way.Length) placed = new Vector3[way.Length];
            for (int i = 0; i < way.Length; i++) placed[i] = Transform.TransformPoint(way[i]);
            way = placed.AsSpan(0, way.Length);
        }
        Ribbon.Build(geometry, way, Closed, Style, list.LooksFrom, list.Camera!.Orthographic);
        // No space is given because the ribbon's points are in the world already.
        ref DrawItem item = ref AddItem(list, bounds.Center);
        (item.Geometry, item.Space) = (geometry, null);
    }
}
