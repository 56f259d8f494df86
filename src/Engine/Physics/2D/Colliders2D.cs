namespace Engine;

public sealed class CircleCollider2D : Collider2D
{
    [Authored] float radius = 0.5f;
    public float Radius { get => radius; set => Change(ref radius, value); }

    private protected override void Build(in Placement2D at) => AddCircle(at.Place(Offset), radius * at.Scale);
}

public sealed class BoxCollider2D : Collider2D
{
    [Authored] Vector2 size = Vector2.One;
    public Vector2 Size { get => size; set => Change(ref size, value); }

    private protected override void Build(in Placement2D at)
    {
        Vector2 a = Offset - size / 2, b = Offset + size / 2;
        AddPolygon([at.Place(a), at.Place(new(b.X, a.Y)), at.Place(b), at.Place(new(a.X, b.Y))]);
    }
}

/// <summary>A box with round caps on its shorter sides, inside of its size.</summary>
public sealed class CapsuleCollider2D : Collider2D
{
    [Authored] Vector2 size = new(1, 2);
    public Vector2 Size { get => size; set => Change(ref size, value); }

    private protected override void Build(in Placement2D at)
    {
        float radius = MathF.Min(size.X, size.Y) / 2;
        Vector2 along = size.Y > size.X ? new(0, size.Y / 2 - radius) : new(size.X / 2 - radius, 0);
        Vector2 across = size.Y > size.X ? new(radius, 0) : new(0, radius), a = Offset - along, b = Offset + along;
        AddCircle(at.Place(b), radius * at.Scale);
        if (along == default) return;
        AddCircle(at.Place(a), radius * at.Scale);
        AddPolygon([at.Place(a - across), at.Place(b - across), at.Place(b + across), at.Place(a + across)]);
    }
}

/// <summary>Any outline that doesn't cross itself.</summary>
public sealed class PolygonCollider2D : Collider2D
{
    [Authored] Vector2[] points = [new(-0.5f, -0.5f), new(0.5f, -0.5f), new(0, 0.5f)];

    /// <summary>Set again to take effect.</summary>
    public Vector2[] Points { get => points; set { points = value; Reshape(); } }

    private protected override void Build(in Placement2D at) => AddPolygon(at.Place(points, Offset));
}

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
