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

/// <summary>Elements one after the other.</summary>
public abstract class LineGroup(int along) : LayoutGroup
{
    [Authored] public float Spacing { get; set => Change(ref field, value); }

    /// <summary>Whether the elements get the sizes that they want, or keep their own.</summary>
    [Authored] public bool ControlWidth { get; set => Change(ref field, value); }
    [Authored] public bool ControlHeight { get; set => Change(ref field, value); }

    /// <summary>Whether the elements share the room that is left over, though they don't ask for it.</summary>
    [Authored] public bool ExpandWidth { get; set => Change(ref field, value); }
    [Authored] public bool ExpandHeight { get; set => Change(ref field, value); }

    /// <summary>Whether the last child comes first.</summary>
    [Authored] public bool Reverse { get; set => Change(ref field, value); }
    private protected override bool Backwards => Reverse;

    LayoutLengths Wish(LayoutRect child, int axis)
    {
        bool control = axis == 0 ? ControlWidth : ControlHeight, expand = axis == 0 ? ExpandWidth : ExpandHeight;
        float own = child.Size[axis];
        LayoutLengths wish = control ? LayoutSize.Of(child, axis) : new(own, own, 0);
        return expand ? wish with { Flexible = MathF.Max(1, wish.Flexible) } : wish;
    }

    private protected override LayoutLengths GetOwnLengths(int axis)
    {
        LayoutLengths all = new(0, 0, 0);
        foreach (LayoutRect child in elements)
        {
            LayoutLengths w = Wish(child, axis);
            all = axis == along ? new(all.Min + w.Min, all.Preferred + w.Preferred, all.Flexible + w.Flexible)
                : new(MathF.Max(all.Min, w.Min), MathF.Max(all.Preferred, w.Preferred), MathF.Max(all.Flexible, w.Flexible));
        }
        float around = Around(axis) + (axis == along ? Spacing * Math.Max(0, elements.Count - 1) : 0);
        return new(all.Min + around, all.Preferred + around, all.Flexible);
    }

    internal override void Arrange(int axis)
    {
        bool control = axis == 0 ? ControlWidth : ControlHeight;
        float room = Layout.Size[axis] - Around(axis);
        if (axis != along)
        {
            foreach (LayoutRect child in elements)
            {
                LayoutLengths w = Wish(child, axis);
                float size = Math.Clamp(room, w.Min, MathF.Max(w.Min, w.Flexible > 0 ? room : w.Preferred));
                if (!control) size = child.Size[axis];
                Place(child, axis, Before(axis) + (room - size) * Align(axis), control ? size : null);
            }
            return;
        }

        LayoutLengths all = GetOwnLengths(axis);
        float size1 = Layout.Size[axis], place = Before(axis), surplus = size1 - all.Preferred;
        if (surplus > 0 && all.Flexible == 0) place += surplus * Align(axis);
        float share = surplus > 0 && all.Flexible > 0 ? surplus / all.Flexible : 0;
        float wished = all.Preferred > all.Min ? Math.Clamp((size1 - all.Min) / (all.Preferred - all.Min), 0, 1) : 1;
        foreach (LayoutRect child in elements)
        {
            LayoutLengths w = Wish(child, axis);
            float size = w.Min + (w.Preferred - w.Min) * wished + w.Flexible * share;
            Place(child, axis, control ? place : place + (size - child.Size[axis]) * Align(axis), control ? size : null);
            place += size + Spacing;
        }
    }
}

public sealed class HorizontalGroup() : LineGroup(0);

public sealed class VerticalGroup() : LineGroup(1);

/// <summary>Elements of one size in rows, from the upper left.</summary>
public sealed class GridGroup : LayoutGroup
{
    [Authored] public Vector2 CellSize { get; set => Change(ref field, value); } = new(100);
    [Authored] public Vector2 Spacing { get; set => Change(ref field, value); }
    /// <summary>0: as many as the width holds.</summary>
    [Authored] public int Columns { get; set => Change(ref field, value); }
    /// <summary>Fills columns first, this many elements each; 0 fills rows.</summary>
    [Authored] public int Rows { get; set => Change(ref field, value); }

    int ColumnCount(float width) => Rows > 0 ? Math.Max(1, (elements.Count + Rows - 1) / Rows) : Columns > 0 ? Columns
        : Math.Max(1, (int)((width - Around(0) + Spacing.X + 0.001f) / MathF.Max(1e-3f, CellSize.X + Spacing.X)));

    float LengthOf(int cells, int axis) => cells * CellSize[axis] + Math.Max(0, cells - 1) * Spacing[axis];

    private protected override LayoutLengths GetOwnLengths(int axis)
    {
        int columns = ColumnCount(Layout.Size.X), rows = Rows > 0 ? Rows : (elements.Count + columns - 1) / columns;
        if (axis == 1) return new(LengthOf(rows, 1) + Around(1), LengthOf(rows, 1) + Around(1), 0);
        bool free = Rows == 0 && Columns == 0; // as square as possible, but content with one column
        int wished = free ? (int)MathF.Ceiling(MathF.Sqrt(elements.Count)) : columns;
        return new(LengthOf(free ? 1 : columns, 0) + Around(0), LengthOf(wished, 0) + Around(0), 0);
    }

    internal override void Arrange(int axis)
    {
        int columns = ColumnCount(Layout.Size.X), rows = Rows > 0 ? Rows : (elements.Count + columns - 1) / columns;
        int cells = axis == 0 ? Math.Min(columns, elements.Count) : Math.Min(rows, elements.Count);
        float start = Before(axis) + (Layout.Size[axis] - Around(axis) - LengthOf(cells, axis)) * Align(axis);
        for (int i = 0; i < elements.Count; i++)
        {
            int cell = Rows > 0 ? axis == 0 ? i / Rows : i % Rows : axis == 0 ? i % columns : i / columns;
            Place(elements[i], axis, start + cell * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }
}
