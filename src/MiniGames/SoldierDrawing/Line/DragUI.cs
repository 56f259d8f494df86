namespace TraxenEnter;

/// <summary>Lets the player drag an element about.</summary>
public class DragUI : Component, IPointerDown, IDrag
{
    public LayoutRect? parentRTF;
    [Runtime] public Vector3 vec;

    public void OnPointerDown(PointerEvent e)
    {
        if (parentRTF is { Alive: true } plane && Under(e, plane) is { } point) vec = Transform.Position - point;
    }

    public void OnDrag(PointerEvent e)
    {
        if (Transform.Parent is LayoutRect { Alive: true } plane && Under(e, plane) is { } point) Transform.Position = point + vec;
    }

    /// <summary>The pointer's place on a rectangle, which may lie anywhere in the world.</summary>
    static Vector3? Under(PointerEvent e, LayoutRect plane)
    {
        if (e.PressCamera is not { Alive: true } camera) return new(e.Position, 0);
        Ray ray = camera.ScreenToRay(e.Position);
        Vector3 facing = plane.Forward;
        float slope = Vector3.Dot(ray.Direction, facing);
        return MathF.Abs(slope) < 1e-6f ? null : ray.At(Vector3.Dot(plane.Position - ray.Origin, facing) / slope);
    }
}
