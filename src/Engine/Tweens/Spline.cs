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
