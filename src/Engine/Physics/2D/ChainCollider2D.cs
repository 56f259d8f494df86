namespace Engine;

/// <summary>
/// A line that stops things on both sides: a ground, or with <see cref="Closed"/> the outline of something. As a trigger it notices what
/// lies on the line, not what it encloses.
/// </summary>
public sealed class ChainCollider2D : Collider2D
{
    [Authored] Vector2[] points = [new(-0.5f, 0), new(0.5f, 0)];
    [Authored] bool closed;
    [Authored] float radius;

    /// <summary>Set again to take effect. If the last point is the first one again, the chain is closed.</summary>
    public Vector2[] Points { get => points; set { points = value; Reshape(); } }
    public bool Closed { get => closed; set => Change(ref closed, value); }
    /// <summary>Half of the line's thickness.</summary>
    public float Radius { get => radius; set => Change(ref radius, value); }

    private protected override void Build(in Placement2D at) =>
        AddChain(at.Place(points, Offset), closed || points.Length > 2 && points[0] == points[^1], radius * at.Scale);
}
