using System.Numerics;

namespace Ostra.UI;

/// <summary>Tells scripts where a pointer drags on its object, in pixels.</summary>
public class Drag : Component, IBeginDrag, IDrag, IEndDrag, IDrop
{
    public delegate void OnBeginDragCall(Vector2 vtPos);
    public delegate void OnDragCall(Vector2 vtPos);
    public delegate void OnEndDragCall(Vector2 vtPos);
    public delegate void OnDropCall(Vector2 vtPos);

    [Runtime] public OnBeginDragCall? onBeginDrag;
    [Runtime] public OnDragCall? onDrag;
    [Runtime] public OnEndDragCall? onEndDrag;
    /// <summary>Something was let go over this object.</summary>
    [Runtime] public OnDropCall? onDrop;

    public void OnBeginDrag(PointerEvent e) => onBeginDrag?.Invoke(e.Position);
    public void OnDrag(PointerEvent e) => onDrag?.Invoke(e.Position);
    public void OnEndDrag(PointerEvent e) => onEndDrag?.Invoke(e.Position);
    public void OnDrop(PointerEvent e) => onDrop?.Invoke(e.Position);
}
