namespace Engine;

/// <summary>
/// Places the elements directly below it. Inactive ones, and those whose <see cref="LayoutSize"/> says so, are left alone.
/// </summary>
public abstract class LayoutGroup : LayoutController, ILayoutSize
{
    private protected readonly List<LayoutRect> elements = [];
    readonly LayoutLengths[] lengths = new LayoutLengths[2];

    /// <summary>Kept free inside the rectangle: left, bottom, right, top.</summary>
    [Authored] public Vector4 Padding { get; set => Change(ref field, value); }

    /// <summary>Where the elements stand when there is room to spare.</summary>
    [Authored] public TextAlignment Alignment { get; set => Change(ref field, value); }

    LayoutLengths ILayoutSize.GetLengths(int axis) => lengths[axis];

    private protected float Before(int axis) => axis == 0 ? Padding.X : Padding.W;
    private protected float Around(int axis) => axis == 0 ? Padding.X + Padding.Z : Padding.Y + Padding.W;

    /// <summary>0 at the left or upper end, 1 at the other.</summary>
    private protected float Align(int axis) => (axis == 0 ? (int)Alignment % 3 : (int)Alignment / 3) * 0.5f;

    private protected override int State()
    {
        int state = base.State();
        foreach (Transform child in Transform.Children)
            if (child is LayoutRect { SceneObject.activeSelf: true } rect)
            {
                _ = rect.LocalRect;
                state = HashCode.Combine(state, rect.Id, rect.SizeVersion);
            }
        return state;
    }

    /// <summary>Gathers what the element wants along an axis; its children have done so already.</summary>
    internal void Measure(int axis)
    {
        if (axis == 0)
        {
            elements.Clear();
            foreach (Transform child in Transform.Children)
                if (child is LayoutRect { SceneObject.activeSelf: true } rect && rect.SceneObject.Get<LayoutSize>() is not { Ignore: true })
                    elements.Add(rect);
            if (Backwards) elements.Reverse();
        }
        lengths[axis] = GetOwnLengths(axis);
    }

    private protected virtual bool Backwards => false;
    private protected abstract LayoutLengths GetOwnLengths(int axis);

    /// <param name="place">From the left or upper edge.</param>
    private protected static void Place(LayoutRect child, int axis, float place, float? size)
    {
        Vector2 min = child.AnchorMin, max = child.AnchorMax, at = child.AnchoredPosition;
        min[axis] = max[axis] = axis;
        child.AnchorMin = min;
        child.AnchorMax = max;
        if (size is { } length)
        {
            Vector2 delta = child.SizeDelta;
            delta[axis] = length;
            child.SizeDelta = delta;
        }
        float own = child.SizeDelta[axis], pivot = child.Pivot[axis];
        at[axis] = axis == 0 ? place + own * pivot : -place - own * (1 - pivot);
        child.AnchoredPosition = at;
    }
}
