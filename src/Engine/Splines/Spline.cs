using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A smooth line through points that belongs to an object and moves with it: a road, a rail, a flight.</summary>
public sealed class Spline : Component
{
    [Authored] List<Vector3> points = [];
    [Authored] bool closed = false;

    SplineShape? shape; // from the object's place, in units of the world
    Vector3 scale;
    int placement;

    /// <summary>Relative to the object.</summary>
    public IReadOnlyList<Vector3> Points => points;

    /// <summary>Leads from the last point back to the first.</summary>
    public bool Closed
    {
        get => closed;
        set
        {
            closed = value;
            shape = null;
        }
    }

    public void SetPoints(IReadOnlyList<Vector3> places, bool inWorld = false)
    {
        points = [.. places.Select(p => inWorld ? Transform.InverseTransformPoint(p) : p)];
        shape = null;
    }

    public Vector3[] GetWorldPoints() => [.. points.Select(Transform.TransformPoint)];

    /// <summary>In units of the world.</summary>
    public float Length => Shape.Length;

    /// <summary>The place at some distance from the beginning, in the world; before it and behind the end those themselves.</summary>
    public SplinePoint Sample(float distance)
    {
        SplinePoint p = Shape.Sample(distance);
        Quaternion turn = Transform.Rotation;
        return new(Transform.Position + Vector3.Transform(p.Position, turn), Vector3.Transform(p.Tangent, turn),
            Vector3.Transform(p.Up, turn));
    }

    /// <summary>
    /// Makes each <see cref="SplineMesh"/> along this spline anew, also while it is hidden. New points show only then: whoever lays many
    /// splines makes each mesh once.
    /// </summary>
    public void Rebuild()
    {
        foreach (SplineMesh m in GetAllInChildren<SplineMesh>(includeInactive: true))
            if (m.Spline == this) m.Rebuild();
    }

    /// <summary>In the object's own coordinates.</summary>
    internal SplineShape NewShape() => new(CollectionsMarshal.AsSpan(points), closed: closed);

    SplineShape Shape
    {
        get
        {
            if (shape is not null && placement == Transform.Version) return shape;
            _ = Transform.ToWorld; // a later change of it counts from here
            Vector3 now = Transform.WorldScale;
            if (shape is null || now != scale) shape = new([.. points.Select(p => p * now)], closed: closed);
            (scale, placement) = (now, Transform.Version);
            return shape;
        }
    }
}
