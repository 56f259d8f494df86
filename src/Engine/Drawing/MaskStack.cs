namespace Engine;

/// <summary>
/// The masks of one list. What is drawn inside a mask asks for it, wherever it stands in the list, and the stencil is brought there
/// with as few steps as it takes.
/// <para>Inside a mask the stencil counts one more than outside. It counts to 3; where masks lie deeper in each other, the pixels
/// inside all of them start again at 1, and the outer masks are drawn anew when they are next needed.</para>
/// </summary>
/// <param name="mark">Draws a mask's triangles into the stencil only.</param>
sealed class MaskStack(Action<int, StencilStep> mark)
{
    const int Most = 3;

    /// <summary>All sprite masks are one.</summary>
    public const int Sprites = 1;

    readonly List<(int Outer, int Depth)> masks = [(-1, 0), (0, 1)];
    int current; // the innermost mask in the stencil
    int merged; // how many masks around it are no longer told apart from "outside"

    public void Clear()
    {
        masks.RemoveRange(Sprites + 1, masks.Count - Sprites - 1);
        (current, merged) = (0, 0);
    }

    public int Add(int outer)
    {
        masks.Add((outer, masks[outer].Depth + 1));
        return masks.Count - 1;
    }

    int Level(int mask) => masks[mask].Depth - merged;

    /// <summary>
    /// Brings a mask into the stencil; returns the level that the stencil has inside it, or more where other masks lie in it.
    /// </summary>
    public int Enter(int mask)
    {
        int common = mask;
        for (int other = current; common != other;)
            if (masks[common].Depth >= masks[other].Depth) common = masks[common].Outer;
            else other = masks[other].Outer;
        if (merged > 0 && Level(common) < 1) common = 0;
        if (common != mask) Leave(common);
        Push(mask);
        return Level(mask);
    }

    /// <summary>Takes all masks inside one out of the stencil; 0 for all.</summary>
    public void Leave(int outer = 0)
    {
        if (current == outer) return;
        int last = Around(current, masks[outer].Depth + 1);
        if (outer == 0) merged = 0;
        mark(last, new(CompareFunction.LessEqual, Level(outer), StencilOperation.Replace, Most));
        current = outer;
    }

    int Around(int mask, int depth)
    {
        while (masks[mask].Depth > depth) mask = masks[mask].Outer;
        return mask;
    }

    void Push(int mask)
    {
        if (masks[mask].Depth <= masks[current].Depth) return;
        Push(masks[mask].Outer);
        if (Level(current) == Most)
        {
            int outermost = Around(current, 1);
            mark(outermost, new(CompareFunction.Greater, Most, StencilOperation.Zero, Most));
            mark(outermost, new(CompareFunction.Equal, Most, StencilOperation.Invert, Most ^ 1));
            merged = masks[current].Depth - 1;
        }
        int level = Level(current);
        mark(mask, new(CompareFunction.Equal, level, StencilOperation.Invert, level ^ level + 1)); // once, though its triangles overlap
        current = mask;
    }
}

/// <summary>What is done to the level of each pixel, if the given one compares so to it.</summary>
/// <param name="Write">The bits of the level that may change.</param>
readonly record struct StencilStep(CompareFunction Compare, int Level, StencilOperation Operation = StencilOperation.Keep, int Write = 0)
{
    const int One = StencilBits.Masks & -StencilBits.Masks;

    public RenderState On(RenderState state) => state with
    {
        Stencil = (byte)(Level * One), StencilRead = StencilBits.Masks, StencilWrite = (byte)(Write * One),
        StencilCompare = (byte)Compare, StencilOperation = (byte)Operation,
    };
}
