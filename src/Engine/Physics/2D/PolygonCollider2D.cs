namespace Engine;

/// <summary>Any outline that doesn't cross itself.</summary>
public sealed class PolygonCollider2D : Collider2D
{
    [Authored] Vector2[] points = [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0, 0.5f)];

    /// <summary>Set again to take effect.</summary>
    public Vector2[] Points { get => points; set { points = value; Reshape(); } }

    private protected override void Build(in Placement2D at) => AddPolygon(at.Place(points, Offset));
}
