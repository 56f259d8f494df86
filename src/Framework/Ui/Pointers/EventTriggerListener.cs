namespace Ostra.UI;

/// <summary>Tells scripts what pointers and the selection do to its object.</summary>
public class EventTriggerListener : Component, IPointerClick, IPointerDown, IPointerEnter, IPointerExit, IPointerUp, ISelect,
    IUpdateSelected
{
    public delegate void VoidDelegate(SceneObject go);

    public event VoidDelegate? onClick, onDown, onEnter, onExit, onUp, onSelect, onUpdateSelect;

    /// <summary>The object's own listener, made if there is none.</summary>
    public static EventTriggerListener Get(SceneObject go) => go.GetOrAdd<EventTriggerListener>();

    public void OnPointerClick(PointerEvent e) => Tell(onClick);
    public void OnPointerDown(PointerEvent e) => Tell(onDown);
    public void OnPointerEnter(PointerEvent e) => Tell(onEnter);
    public void OnPointerExit(PointerEvent e) => Tell(onExit);
    public void OnPointerUp(PointerEvent e) => Tell(onUp);
    public void OnSelect() => Tell(onSelect);
    public void OnUpdateSelected() => Tell(onUpdateSelect);

    /// <summary>One that is switched off keeps still.</summary>
    void Tell(VoidDelegate? listeners)
    {
        if (Enabled) listeners?.Invoke(SceneObject);
    }
}
