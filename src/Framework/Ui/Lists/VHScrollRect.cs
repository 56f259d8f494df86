using System.Numerics;

namespace Ostra.UI;

/// <summary>A scrolled area inside another one: each drag belongs to the one that scrolls that way.</summary>
public class VHScrollRect : ScrollArea
{
    public ScrollArea? parentScroll;
    /// <summary>Whether this one scrolls up and down; else to the sides.</summary>
    public bool isVertical;
    /// <summary>Whether the drag of now is this one's.</summary>
    [Runtime] public bool isSelf;

    bool IsOwn(Vector2 way) => isVertical ? MathF.Abs(way.X) < MathF.Abs(way.Y) : MathF.Abs(way.X) > MathF.Abs(way.Y);

    public override void OnPrepareDrag(PointerEvent e)
    {
        base.OnPrepareDrag(e);
        if (parentScroll) parentScroll.OnPrepareDrag(e);
    }

    public override void OnBeginDrag(PointerEvent e)
    {
        isSelf = IsOwn(e.Delta);
        if (isSelf) base.OnBeginDrag(e);
        else if (parentScroll) parentScroll.OnBeginDrag(e);
    }

    public override void OnDrag(PointerEvent e)
    {
        if (isSelf) base.OnDrag(e);
        else if (parentScroll) parentScroll.OnDrag(e);
    }

    public override void OnEndDrag(PointerEvent e)
    {
        if (isSelf) base.OnEndDrag(e);
        else if (parentScroll) parentScroll.OnEndDrag(e);
    }

    public override void OnScroll(PointerEvent e)
    {
        if (IsOwn(e.Scroll) || !parentScroll) base.OnScroll(e);
        else parentScroll.OnScroll(e);
    }
}
