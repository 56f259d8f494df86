using System.Numerics;

namespace Ostra.UI;

/// <summary>Takes clicks on its rectangle without being seen, and tells where they fell.</summary>
public class ClickedOnUI : Graphic, IPointerFilter, IPointerClick
{
    public delegate void OnMouseClickEventHandler(Vector2 mousePos);

    /// <summary>With the place in the rectangle, from its pivot on.</summary>
    public event OnMouseClickEventHandler? onMouseClick;

    protected override void OnPopulateMesh(Geometry mesh) => mesh.Clear();

    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera) => Layout.TryGetLocalPoint(screenPoint, camera, out _);

    public void OnPointerClick(PointerEvent e)
    {
        if (Layout.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 place)) onMouseClick?.Invoke(place);
    }
}
