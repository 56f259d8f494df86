/*
 * Passes the pointer's position at each phase of a drag to the subscribed handlers, and holds the
 * scroll area of its object so that SkinWindow can switch it off while paging.
 */
namespace VelkorEnter;

/// <summary>Tells of drags on its scroll area.</summary>
public class ScrollProxy : Component, IBeginDrag, IDrag, IEndDrag
{
    [Runtime] public ScrollArea? scrollRect;
    [Runtime] public Action<Vector2>? beginDragAction, dragAction, endDragAction;

    protected override void OnCreated() => scrollRect = Get<ScrollArea>();

    public void OnBeginDrag(PointerEvent e) => beginDragAction?.Invoke(e.Position);
    public void OnDrag(PointerEvent e) => dragAction?.Invoke(e.Position);
    public void OnEndDrag(PointerEvent e) => endDragAction?.Invoke(e.Position);
}
