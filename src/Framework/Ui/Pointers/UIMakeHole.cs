using System.Numerics;

namespace Ostra.UI;

/// <summary>Covers everything but a hole over another element; only there pointers reach what lies behind.</summary>
public class UIMakeHole : Graphic, IPointerFilter
{
    /// <summary>What the hole is over.</summary>
    public LayoutRect? arrow;
    // The hole, in the graphic's own coordinates.
    [Runtime] public Vector2 center, size;

    public void SetArrow(LayoutRect? value) => arrow = value;
    public void RemoveArrow() => arrow = null;

    protected override void OnLateUpdate() => DoUpdate();

    public void DoUpdate()
    {
        Rect hole = Hole();
        if (hole.Center == center && hole.Size == size) return;
        (center, size) = (hole.Center, hole.Size);
        SetAllDirty();
    }

    /// <summary>The box around the element, as far as it lies in front of this one.</summary>
    Rect Hole()
    {
        if (!arrow) return default;
        Span<Vector3> corners = stackalloc Vector3[4];
        arrow.GetWorldCorners(corners);
        Matrix4x4 toLocal = Layout.ToLocal;
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (Vector3 corner in corners)
        {
            Vector3 p = Vector3.Transform(corner, toLocal);
            (min, max) = (Vector2.Min(min, new(p.X, p.Y)), Vector2.Max(max, new(p.X, p.Y)));
        }
        Rect own = Layout.LocalRect;
        (min, max) = (Vector2.Clamp(min, own.Min, own.Max), Vector2.Clamp(max, own.Min, own.Max));
        return new(min, max - min);
    }

    protected override void OnPopulateMesh(Geometry mesh)
    {
        Rect all = Layout.LocalRect, hole = new(center - size / 2, size);
        uint color = Color.ToBytes();
        mesh.Clear();
        Add(all.MinX, all.MinY, hole.MinX, all.MaxY);
        Add(hole.MinX, hole.MaxY, hole.MaxX, all.MaxY);
        Add(hole.MaxX, all.MinY, all.MaxX, all.MaxY);
        Add(hole.MinX, all.MinY, hole.MaxX, hole.MinY);

        void Add(float x0, float y0, float x1, float y1) => mesh.AddQuad(new(x0, y0, x1 - x0, y1 - y0), new(0, 0, 1, 1), color);
    }

    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera) => !arrow || !arrow.ContainsScreenPoint(screenPoint, camera);
}
