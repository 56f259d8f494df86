namespace Engine;

// What a component implements to be told of pointers. It is told while its object is active, disabled or not;
// drags that have begun go on even while the object is hidden.

public interface IPointerEnter { void OnPointerEnter(PointerEvent e); }
public interface IPointerExit { void OnPointerExit(PointerEvent e); }
public interface IPointerDown { void OnPointerDown(PointerEvent e); }
/// <summary>Goes to the object that took the press, wherever the pointer is by then.</summary>
public interface IPointerUp { void OnPointerUp(PointerEvent e); }
public interface IPointerClick { void OnPointerClick(PointerEvent e); }
public interface IScroll { void OnScroll(PointerEvent e); }

/// <summary>What makes an object draggable: the other calls of a drag come to objects that also have this.</summary>
public interface IDrag { void OnDrag(PointerEvent e); }
/// <summary>At the press, before anybody knows whether it becomes a drag.</summary>
public interface IPrepareDrag { void OnPrepareDrag(PointerEvent e); }
/// <summary>Setting <see cref="PointerEvent.Dragged"/> to none in here refuses the drag.</summary>
public interface IBeginDrag { void OnBeginDrag(PointerEvent e); }
public interface IEndDrag { void OnEndDrag(PointerEvent e); }
/// <summary>Something that was dragged is let go over this object.</summary>
public interface IDrop { void OnDrop(PointerEvent e); }

public interface ISelect { void OnSelect(); }
public interface IDeselect { void OnDeselect(); }
/// <summary>In every frame while the object is selected.</summary>
public interface IUpdateSelected { void OnUpdateSelected(); }
/// <summary>The return key, while the object is selected.</summary>
public interface ISubmit { void OnSubmit(); }

/// <summary>Each kind of call, for those who hand events on with <see cref="Pointers.Call{T}"/>.</summary>
public static class PointerCalls
{
    public static readonly Action<IPointerEnter, PointerEvent> Enter = static (h, e) => h.OnPointerEnter(e);
    public static readonly Action<IPointerExit, PointerEvent> Exit = static (h, e) => h.OnPointerExit(e);
    public static readonly Action<IPointerDown, PointerEvent> Down = static (h, e) => h.OnPointerDown(e);
    public static readonly Action<IPointerUp, PointerEvent> Up = static (h, e) => h.OnPointerUp(e);
    public static readonly Action<IPointerClick, PointerEvent> Click = static (h, e) => h.OnPointerClick(e);
    public static readonly Action<IScroll, PointerEvent> Scroll = static (h, e) => h.OnScroll(e);
    public static readonly Action<IPrepareDrag, PointerEvent> PrepareDrag = static (h, e) => h.OnPrepareDrag(e);
    public static readonly Action<IBeginDrag, PointerEvent> BeginDrag = static (h, e) => h.OnBeginDrag(e);
    public static readonly Action<IDrag, PointerEvent> Drag = static (h, e) => h.OnDrag(e);
    public static readonly Action<IEndDrag, PointerEvent> EndDrag = static (h, e) => h.OnEndDrag(e);
    public static readonly Action<IDrop, PointerEvent> Drop = static (h, e) => h.OnDrop(e);
    public static readonly Action<ISelect, PointerEvent> Select = static (h, _) => h.OnSelect();
    public static readonly Action<IDeselect, PointerEvent> Deselect = static (h, _) => h.OnDeselect();
    public static readonly Action<IUpdateSelected, PointerEvent> UpdateSelected = static (h, _) => h.OnUpdateSelected();
    public static readonly Action<ISubmit, PointerEvent> Submit = static (h, _) => h.OnSubmit();
}
