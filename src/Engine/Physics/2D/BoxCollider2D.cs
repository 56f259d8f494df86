namespace Engine;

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
