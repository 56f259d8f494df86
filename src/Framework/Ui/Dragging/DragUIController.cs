/*
 * A press notes where the window and the pointer are in the parent's units, and each drag step
 * places the window afresh from these two, so rounding doesn't add up; release ends it.
 */
using System.Numerics;

namespace Ostra.UI;

/// <summary>Moves a window with the pointer and brings it to the front.</summary>
public class DragUIController : Component, IPointerDown, IDrag, IPointerUp
{
    /// <summary>The window; its own object unless it is set.</summary>
    public LayoutRect? targetObject;
    [Runtime] public Vector2 Local_Pointer_Position;
    [Runtime] public Vector3 Panel_Local_Position;
    [Runtime] public LayoutRect? parentPanelform;
    [Runtime] public LayoutRect? targetPanelform;
    [Runtime] public bool isEnter;

    protected override void OnStart()
    {
        if (!targetObject) targetObject = Layout;
        targetPanelform = targetObject;
        // Without a LayoutRect as parent there are no units to measure in: a press still raises
        // the window, but it can't be moved.
        parentPanelform = targetObject ? targetObject.Parent as LayoutRect : null;
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!targetPanelform) return;
        // A press that hit another object, such as a child, only raises the window.
        if (e.PressHit.Object == SceneObject && parentPanelform)
        {
            Panel_Local_Position = targetPanelform.LocalPosition;
            isEnter = parentPanelform.TryGetLocalPoint(e.PressPosition, e.PressCamera, out Local_Pointer_Position);
        }
        targetPanelform.MoveToEnd();
    }

    public void OnDrag(PointerEvent e)
    {
        // Window at (100, 50), pressed at (10, 10), pointer now at (25, 5): it goes to (115, 45),
        // its depth unchanged.
        if (isEnter && targetPanelform && parentPanelform && parentPanelform.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 place))
            targetPanelform.LocalPosition = Panel_Local_Position + new Vector3(place - Local_Pointer_Position, 0);
    }

    public void OnPointerUp(PointerEvent e) => isEnter = false;
}
