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
        Vector2 half = size / 2, along = half.Y > half.X ? new(0, half.Y - half.X) : new(half.X - half.Y, 0);
        Vector2 across = half.Y > half.X ? new(half.X, 0) : new(0, half.Y);
        AddCircle(at.Place(Offset + along), MathF.Min(half.X, half.Y) * at.Scale);
        if (along == default) return;
        AddCircle(at.Place(Offset - along), MathF.Min(half.X, half.Y) * at.Scale);
        AddPolygon([at.Place(Offset - along - across), at.Place(Offset + along - across), at.Place(Offset + along + across), at.Place(Offset - along + across)]);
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
