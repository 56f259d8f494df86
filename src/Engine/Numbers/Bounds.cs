/*
 * Keeps a box as its centre and half its size, from which size and corners are derived, so moving
 * Center moves the whole box.
 */
namespace Engine;

/// <summary>A box along the axes. Boxes that touch intersect.</summary>
public struct Bounds(Vector3 center, Vector3 size)
{
    public Vector3 Center = center, Extents = size * 0.5f;

    public Vector3 Size { readonly get => Extents * 2; set => Extents = value * 0.5f; }
    public readonly Vector3 Min => Center - Extents;
    public readonly Vector3 Max => Center + Extents;

    public static Bounds FromCorners(Vector3 min, Vector3 max) => new((min + max) * 0.5f, max - min);

    /// <summary>
    /// The larger of distance and extent equals the extent only if no axis lies outside; a point on
    /// the border is inside.
    /// </summary>
    public readonly bool Contains(Vector3 p) => Vector3.Max(Vector3.Abs(p - Center), Extents) == Extents;

    public readonly bool Intersects(Bounds o)
    {
        Vector3 distance = Vector3.Abs(Center - o.Center), reach = Extents + o.Extents;
        return distance.X <= reach.X && distance.Y <= reach.Y && distance.Z <= reach.Z;
    }

    /// <summary>
    /// A default box is the point at the origin, which therefore stays inside whatever is added.
    /// </summary>
    public void Encapsulate(Vector3 p) => this = FromCorners(Vector3.Min(Min, p), Vector3.Max(Max, p));
    public void Encapsulate(Bounds o) => this = FromCorners(Vector3.Min(Min, o.Min), Vector3.Max(Max, o.Max));
    /// <summary>
    /// The amount is for the whole size: 2 moves each side out by 1.
    /// </summary>
    public void Expand(float amount) => Extents += new Vector3(amount * 0.5f);

    public readonly Vector3 ClosestPoint(Vector3 p) => Vector3.Clamp(p, Min, Max);

    /// <summary>The box around this one after a placement.</summary>
    public readonly Bounds Transformed(in Matrix4x4 m)
    {
        // Absolute values add up the farthest reach on each axis: extents (2, 1, 1) after a
        // quarter turn about z become (1, 2, 1).
        Vector3 e = Vector3.Abs(new Vector3(m.M11, m.M12, m.M13)) * Extents.X
            + Vector3.Abs(new Vector3(m.M21, m.M22, m.M23)) * Extents.Y
            + Vector3.Abs(new Vector3(m.M31, m.M32, m.M33)) * Extents.Z;
        return new(Vector3.Transform(Center, m), e * 2);
    }
}
