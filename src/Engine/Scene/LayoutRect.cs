namespace Engine;

/// <summary>
/// The transform of a user-interface element: a rectangle placed by anchors inside its parent's rectangle.
/// Its size and position follow from the parent's at once, whatever changes.
/// </summary>
public sealed class LayoutRect : Transform
{
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchoredPosition, sizeDelta = new(100);
    Rect rect;
    bool unresolved = true; // like a stale matrix: below an unresolved rectangle every one is unresolved

    /// <summary>Differs from an earlier value when the rectangle's size changed since it was last read.</summary>
    public int SizeVersion { get; private set; }

    /// <summary>Differs from an earlier value when children came, went or changed places.</summary>
    public int ChildrenVersion { get; private set; }

    /// <summary>The corner of the parent (0 to 1) that the lower left corner keeps its distance from.</summary>
    public Vector2 AnchorMin { get => anchorMin; set => Change(ref anchorMin, value); }
    public Vector2 AnchorMax { get => anchorMax; set => Change(ref anchorMax, value); }

    /// <summary>The point of the rectangle (0 to 1) that stands at the position and that it turns about.</summary>
    public Vector2 Pivot { get => pivot; set => Change(ref pivot, value); }

    /// <summary>The pivot's place relative to the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set
        {
            if (MovesBetweenSteps()) motion!.Follow(Placement with { Position = LocalPosition + new Vector3(value - anchoredPosition, 0) });
            Change(ref anchoredPosition, value);
        }
    }

    /// <summary>How much larger than the distance of its anchors the rectangle is.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set => Change(ref sizeDelta, value); }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            Vector2 change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - pivot);
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            Vector2 change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * pivot;
        }
    }

    /// <summary>The rectangle in the element's own coordinates, whose origin is the pivot.</summary>
    public Rect LocalRect { get { ResolveLocal(); return rect; } }

    public Vector2 Size
    {
        get => LocalRect.Size;
        set => SizeDelta = value - ParentSize * (anchorMax - anchorMin);
    }

    Vector2 ParentSize => parent is LayoutRect p ? p.LocalRect.Size : default;

    /// <summary>Sets the size along one axis (0 is x), whatever the anchors.</summary>
    public void SetSize(int axis, float size)
    {
        Vector2 delta = sizeDelta;
        delta[axis] = size - ParentSize[axis] * (anchorMax[axis] - anchorMin[axis]);
        SizeDelta = delta;
    }

    /// <summary>Lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        Rect r = LocalRect;
        corners[0] = TransformPoint(new(r.MinX, r.MinY, 0));
        corners[1] = TransformPoint(new(r.MinX, r.MaxY, 0));
        corners[2] = TransformPoint(new(r.MaxX, r.MaxY, 0));
        corners[3] = TransformPoint(new(r.MaxX, r.MinY, 0));
    }

    void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        MarkUnresolved();
    }

    internal void MarkUnresolved()
    {
        MarkStale();
        if (unresolved) return;
        unresolved = true;
        foreach (Transform child in Children)
            if (child is LayoutRect r) r.MarkUnresolved();
    }

    private protected override void ResolveLocal()
    {
        if (!unresolved) return;
        Rect outer = parent is LayoutRect p ? p.LocalRect : default;
        unresolved = false;
        Vector2 size = outer.Size * (anchorMax - anchorMin) + sizeDelta;
        if (size != rect.Size) SizeVersion++;
        rect = new(-pivot * size, size);
        Vector2 place = Reference(outer) + anchoredPosition;
        localPosition = new(place, localPosition.Z);
    }

    Vector2 Reference(Rect outer) => outer.Min + outer.Size * (anchorMin + (anchorMax - anchorMin) * pivot);

    private protected override void SetLocalPosition(Vector3 value)
    {
        ResolveLocal();
        localPosition = value;
        anchoredPosition = new Vector2(value.X, value.Y) - Reference(parent is LayoutRect p ? p.LocalRect : default);
    }

    private protected override void ParentMoved() => MarkUnresolved();
    private protected override void ChildrenChanged()
    {
        base.ChildrenChanged();
        ChildrenVersion++;
    }

    internal override void SetFromCopy(Transform source)
    {
        base.SetFromCopy(source);
        if (source is not LayoutRect r) return;
        (anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta) = (r.anchorMin, r.anchorMax, r.pivot, r.anchoredPosition, r.sizeDelta);
    }
}
