namespace Ostra.UI;

/// <summary>Tells scripts what pointers and the selection do to its object.</summary>
public class EventTriggerListener : Component, IPointerClick, IPointerDown, IPointerEnter, IPointerExit, IPointerUp, ISelect,
    IUpdateSelected
{
    public delegate void VoidDelegate(SceneObject go);

    public event VoidDelegate? onClick, onDown, onEnter, onExit, onUp, onSelect, onUpdateSelect;

    /// <summary>The object's own listener, made if there is none.</summary>
    public static EventTriggerListener Get(SceneObject go) => go.GetOrAdd<EventTriggerListener>();

    public void OnPointerClick(PointerEvent e) => onClick?.Invoke(SceneObject);
    public void OnPointerDown(PointerEvent e) => onDown?.Invoke(SceneObject);
    public void OnPointerEnter(PointerEvent e) => onEnter?.Invoke(SceneObject);
    public void OnPointerExit(PointerEvent e) => onExit?.Invoke(SceneObject);
    public void OnPointerUp(PointerEvent e) => onUp?.Invoke(SceneObject);
    public void OnSelect() => onSelect?.Invoke(SceneObject);
    public void OnUpdateSelected() => onUpdateSelect?.Invoke(SceneObject);
}
