/*
 * Serves as an invisible click area: hit test and click handler both convert the screen point to a
 * local one, and a click for which that succeeds goes to the listeners of onMouseClick.
 */
using System.Numerics;

namespace Ostra.Hotfix;

/// <summary>Draws nothing, takes clicks, and tells where inside its rectangle they fell.</summary>
public class HotfixUI1 : Graphic, IPointerClick, IPointerFilter
{
    public class UIEvent : SceneEvent<Vector2>;

    [Runtime] public UIEvent onMouseClick = new();

    protected override void OnPopulateMesh(Geometry mesh) => mesh.Clear();

    public void OnPointerClick(PointerEvent e)
    {
        if (Layout.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 point)) onMouseClick?.Invoke(point);
    }

    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera) => Layout.TryGetLocalPoint(screenPoint, camera, out _);
}
