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

    bool handingOn;

    /// <summary>Gives an event to the area around this one. A script may have tied areas into a ring.</summary>
    void HandOn(PointerEvent e, Action<ScrollArea, PointerEvent> call)
    {
        if (parentScroll is not { Alive: true } outer) return;
        if (handingOn) throw new InvalidOperationException($"{SceneObject.Path} scrolls inside of itself");
        handingOn = true;
        try { call(outer, e); }
        finally { handingOn = false; }
    }

    bool IsOwn(Vector2 way) => isVertical ? MathF.Abs(way.X) < MathF.Abs(way.Y) : MathF.Abs(way.X) > MathF.Abs(way.Y);

    public override void OnPrepareDrag(PointerEvent e)
    {
        base.OnPrepareDrag(e);
        HandOn(e, static (outer, e) => outer.OnPrepareDrag(e));
    }

    public override void OnBeginDrag(PointerEvent e)
    {
        isSelf = IsOwn(e.Delta);
        if (isSelf) base.OnBeginDrag(e);
        else HandOn(e, static (outer, e) => outer.OnBeginDrag(e));
    }

    public override void OnDrag(PointerEvent e)
    {
        if (isSelf) base.OnDrag(e);
        else HandOn(e, static (outer, e) => outer.OnDrag(e));
    }

    public override void OnEndDrag(PointerEvent e)
    {
        if (isSelf) base.OnEndDrag(e);
        else HandOn(e, static (outer, e) => outer.OnEndDrag(e));
    }

    public override void OnScroll(PointerEvent e)
    {
        if (IsOwn(e.Scroll) || parentScroll is not { Alive: true }) base.OnScroll(e);
        else HandOn(e, static (outer, e) => outer.OnScroll(e));
    }
}
