/*
 * Builds a capsule from a circle at each end and a box between them, all in the body's
 * coordinates.
 */
namespace Engine;

/// <summary>A box with round caps on its shorter sides, inside of its size.</summary>
public sealed class CapsuleCollider2D : Collider2D
{
    [Authored] Vector2 size = new(1, 2);
    public Vector2 Size { get => size; set => Change(ref size, value); }

    private protected override void Build(in Placement2D at)
    {
        float radius = MathF.Min(size.X, size.Y) / 2;
        // Half the way between the caps' middles: size (1, 2) gives radius 0.5 and along (0, 0.5).
        Vector2 along = size.Y > size.X ? new(0, size.Y / 2 - radius) : new(size.X / 2 - radius, 0);
        Vector2 across = size.Y > size.X ? new(radius, 0) : new(0, radius), a = Offset - along, b = Offset + along;
        AddCircle(at.Place(b), radius * at.Scale);
        // Equal sides need only one circle.
        if (along == default) return;
        AddCircle(at.Place(a), radius * at.Scale);
        AddPolygon([at.Place(a - across), at.Place(b - across), at.Place(b + across), at.Place(a + across)]);
    }
}
