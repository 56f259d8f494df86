/*
 * Builds a rectangle centred on Offset from one polygon, or, with an edge radius, from two crossed
 * polygons and four corner circles.
 */
namespace Engine;

public sealed class BoxCollider2D : Collider2D
{
    [Authored] Vector2 size = Vector2.One;
    [Authored] float edgeRadius;

    public Vector2 Size { get => size; set => Change(ref size, value); }
    /// <summary>How far it reaches beyond the box, with round corners.</summary>
    public float EdgeRadius { get => edgeRadius; set => Change(ref edgeRadius, value); }

    private protected override void Build(in Placement2D at)
    {
        Vector2 a = Offset - size / 2, b = Offset + size / 2;
        if (edgeRadius <= 0)
        {
            AddBox(at, a, b);
            return;
        }
        Vector2 x = new(edgeRadius, 0), y = new(0, edgeRadius);
        // Size 1 by 1 with radius 0.25 gives boxes of 1.5 by 1 and 1 by 1.5, leaving gaps only at
        // the corners.
        AddBox(at, a - x, b + x);
        AddBox(at, a - y, b + y);
        // The radius doesn't pass through Place, so it is scaled separately.
        foreach (Vector2 corner in (ReadOnlySpan<Vector2>)[a, new(b.X, a.Y), b, new(a.X, b.Y)])
            AddCircle(at.Place(corner), edgeRadius * at.Scale);
    }

    void AddBox(in Placement2D at, Vector2 a, Vector2 b) =>
        AddPolygon([at.Place(a), at.Place(new(b.X, a.Y)), at.Place(b), at.Place(new(a.X, b.Y))]);
}
