/*
 * Places elements in cells of one fixed size, so what the elements themselves want is not asked.
 * LayoutBuilder measures and arranges the width before the height, and both steps take the columns
 * from ColumnCount at the current width. The height therefore relies on a width that is already
 * set.
 */
namespace Engine;

/// <summary>Elements of one size in rows, from the upper left.</summary>
public sealed class GridGroup : LayoutGroup
{
    [Authored] public Vector2 CellSize { get; set => Change(ref field, value); } = new(100);
    [Authored] public Vector2 Spacing { get; set => Change(ref field, value); }
    /// <summary>0: as many as the width holds.</summary>
    [Authored] public int Columns { get; set => Change(ref field, value); }
    /// <summary>Fills columns first, this many elements each; 0 fills rows.</summary>
    [Authored] public int Rows { get; set => Change(ref field, value); }

    /// <summary>
    /// A row of n cells has n - 1 gaps, so one Spacing is added to the room: 320 wide with cells of
    /// 100 and gaps of 10 gives 330 / 110 = 3. The 0.001 absorbs rounding.
    /// </summary>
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
        // Counts only cells in use, so 2 elements in 5 columns are aligned as a block of 2.
        int cells = axis == 0 ? Math.Min(columns, elements.Count) : Math.Min(rows, elements.Count);
        float start = Before(axis) + (Layout.Size[axis] - Around(axis) - LengthOf(cells, axis)) * Align(axis);
        for (int i = 0; i < elements.Count; i++)
        {
            // With Rows = 2, element 5 stands in column 2 and row 1, both counted from 0.
            int cell = Rows > 0 ? axis == 0 ? i / Rows : i % Rows : axis == 0 ? i % columns : i / columns;
            Place(elements[i], axis, start + cell * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }
}
