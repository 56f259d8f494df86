using System.Numerics;

namespace Ostra.UI;

/// <summary>An image that pointers find only inside the outline of the polygon collider beside it.</summary>
public class IrregularImage : Image, IPointerFilter
{
    const string RootCanvas = "UIRoot/Canvas";

    [Runtime] public PolygonCollider2D? polygon;
    [Runtime] public Vector2 referenceRes;
    /// <summary>What a unit of the canvas is in the polygon's.</summary>
    public float invScale = 1;

    protected override void OnStart()
    {
        polygon = Get<PolygonCollider2D>();
        referenceRes = Screen.Size;
        if (SceneObject.Find(RootCanvas) is not { Alive: true } root || root.Get<CanvasScaler>() is not { Alive: true } scaler) return;
        referenceRes = scaler.ReferenceSize;
        invScale = 1 / scaler.ReferencePixelsPerUnit;
    }

    /// <summary>The outline alone decides, not how opaque the picture is.</summary>
    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera) =>
        polygon && Layout.TryGetLocalPoint(screenPoint, camera, out Vector2 p) && IsPointInPolygon(p * invScale, polygon.Points);

    /// <summary>Counts the edges to the right of the point.</summary>
    public bool IsPointInPolygon(Vector2 pt, Vector2[] pts)
    {
        bool inside = false;
        for (int i = 0; i < pts.Length; i++)
        {
            Vector2 a = pts[i], b = pts[(i + 1) % pts.Length];
            if (pt.Y < MathF.Min(a.Y, b.Y) || pt.Y >= MathF.Max(a.Y, b.Y)) continue;
            if (a.X + (pt.Y - a.Y) * (b.X - a.X) / (b.Y - a.Y) > pt.X) inside = !inside;
        }
        return inside;
    }
}
