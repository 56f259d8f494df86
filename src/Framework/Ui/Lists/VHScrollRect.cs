using System.Numerics;
using System.Runtime.CompilerServices;

namespace Ostra.UI;

/// <summary>A scrolled area inside another one: each drag belongs to the one that scrolls that way.</summary>
public class VHScrollRect : ScrollArea
{
    public ScrollArea? parentScroll;
    /// <summary>Whether this one scrolls up and down; else to the sides.</summary>
    public bool isVertical;
    /// <summary>Whether the drag of now is this one's.</summary>
    [Runtime] public bool isSelf;

    /// <summary>The area around this one. A script may have tied areas into a ring.</summary>
    ScrollArea? Outer
    {
        get
        {
            RuntimeHelpers.EnsureSufficientExecutionStack();
            return parentScroll;
        }
    }

    bool IsOwn(Vector2 way) => isVertical ? MathF.Abs(way.X) < MathF.Abs(way.Y) : MathF.Abs(way.X) > MathF.Abs(way.Y);

    public override void OnPrepareDrag(PointerEvent e)
    {
        base.OnPrepareDrag(e);
        if (Outer is { Alive: true } outer) outer.OnPrepareDrag(e);
    }

    public override void OnBeginDrag(PointerEvent e)
    {
        isSelf = IsOwn(e.Delta);
        if (isSelf) base.OnBeginDrag(e);
        else if (Outer is { Alive: true } outer) outer.OnBeginDrag(e);
    }

    public override void OnDrag(PointerEvent e)
    {
        if (isSelf) base.OnDrag(e);
        else if (Outer is { Alive: true } outer) outer.OnDrag(e);
    }

    public override void OnEndDrag(PointerEvent e)
    {
        if (isSelf) base.OnEndDrag(e);
        else if (Outer is { Alive: true } outer) outer.OnEndDrag(e);
    }

    public override void OnScroll(PointerEvent e)
    {
        if (!IsOwn(e.Scroll) && Outer is { Alive: true } outer) outer.OnScroll(e);
        else base.OnScroll(e);
    }
}
