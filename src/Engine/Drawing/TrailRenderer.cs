using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Draws a band along the way that its object took.</summary>
public sealed class TrailRenderer : Renderer
{
    readonly Geometry geometry = new();
    readonly List<Vector3> points = []; // the newest last
    readonly List<float> times = []; // when each was passed
    int first; // those before have faded

    /// <summary>How long a place of the way is shown, in seconds.</summary>
    [Authored] public float Time { get; set; } = 5;
    /// <summary>A new point is set after this way.</summary>
    [Authored] public float MinDistance { get; set; } = 0.1f;
    /// <summary>The end at the object is the start of the style's curves.</summary>
    [Authored] public RibbonStyle Style { get; set; } = new();
    [Authored] public bool Emitting { get; set; } = true;
    /// <summary>Destroys the object once nothing of the trail is left.</summary>
    [Authored] public bool DestroyAtEnd { get; set; }

    public int PointCount => points.Count - first;

    /// <summary>Forgets the way so far, as after a jump.</summary>
    public void Clear()
    {
        points.Clear();
        times.Clear();
        first = 0;
    }

    public override Bounds LocalBounds => Bounds.Transformed(Transform.ToLocal);

    public override Bounds Bounds
    {
        get
        {
            Bounds box = new(Transform.Position, default);
            for (int i = first; i < points.Count; i++) box.Encapsulate(points[i]);
            box.Expand(Style.width);
            return box;
        }
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Clear();
    }

    protected internal override void OnLateUpdate()
    {
        float now = Clock.Now;
        Vector3 here = Transform.SeenPosition;
        if (Emitting && (first == points.Count || Vector3.Distance(points[^1], here) >= MinDistance))
        {
            points.Add(here);
            times.Add(now);
        }
        while (first < points.Count && now - times[first] > Time) first++;
        if (first > 64 && first * 2 > points.Count)
        {
            points.RemoveRange(0, first);
            times.RemoveRange(0, first);
            first = 0;
        }
        if (first == points.Count && points.Count > 0 && DestroyAtEnd) Destroy(SceneObject);
    }

    protected override void Draw(DrawList list)
    {
        if (PointCount == 0 || !list.Sees(Bounds)) return;
        Span<Vector3> way = CollectionsMarshal.AsSpan(points)[first..];
        Vector3[] newestFirst = System.Buffers.ArrayPool<Vector3>.Shared.Rent(way.Length + 1);
        int count = 0;
        if (Emitting) newestFirst[count++] = Transform.Position; // the band reaches up to the object, wherever the last point was set
        for (int i = way.Length - 1; i >= 0; i--) newestFirst[count++] = way[i];
        Ribbon.Build(geometry, newestFirst.AsSpan(0, count), false, Style, list.LooksFrom, list.Camera!.Orthographic);
        System.Buffers.ArrayPool<Vector3>.Shared.Return(newestFirst);
        ref DrawItem item = ref AddItem(list, Bounds.Center);
        (item.Geometry, item.Space) = (geometry, null);
    }
}
