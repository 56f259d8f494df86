/*
 * Lines up elements on the axis given as along, 0 for the width or 1 for the height, and fits each
 * to the room on the other. Wish turns a child into lengths; GetOwnLengths adds them up along the
 * line and takes the largest across it. Arrange calls GetOwnLengths again and divides the actual
 * size by the same wishes, so measuring and placing must agree on gaps and padding.
 */
namespace Engine;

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

    /// <summary>
    /// A child that isn't controlled wants exactly the size it has, so its slot can't shrink;
    /// expanding raises its share to at least 1.
    /// </summary>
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
                // The upper bound is kept from falling below Min, because Math.Clamp throws when
                // its bounds cross.
                float size = Math.Clamp(room, w.Min, MathF.Max(w.Min, w.Flexible > 0 ? room : w.Preferred));
                if (!control) size = child.Size[axis];
                Place(child, axis, Before(axis) + (room - size) * Align(axis), control ? size : null);
            }
            return;
        }

        // These totals include padding and gaps, so they are compared with the whole size and not
        // with the room inside.
        LayoutLengths all = GetOwnLengths(axis);
        float size1 = Layout.Size[axis], place = Before(axis), surplus = size1 - all.Preferred;
        if (surplus > 0 && all.Flexible == 0) place += surplus * Align(axis);
        float share = surplus > 0 && all.Flexible > 0 ? surplus / all.Flexible : 0;
        // How far each element gets from Min to Preferred: totals of 100 and 200 in a size of 150
        // give 0.5. Below the total Min it stays 0, and the line runs past the room.
        float wished = all.Preferred > all.Min ? Math.Clamp((size1 - all.Min) / (all.Preferred - all.Min), 0, 1) : 1;
        foreach (LayoutRect child in elements)
        {
            LayoutLengths w = Wish(child, axis);
            float size = w.Min + (w.Preferred - w.Min) * wished + w.Flexible * share;
            // An element that keeps its size is aligned within its slot, which a share of the
            // surplus may have made longer.
            Place(child, axis, control ? place : place + (size - child.Size[axis]) * Align(axis), control ? size : null);
            place += size + Spacing;
        }
    }
}
