/*
 * Gives the body a single circle at the placed offset, its radius scaled with the object.
 */
namespace Engine;

public sealed class CircleCollider2D : Collider2D
{
    [Authored] float radius = 0.5f;
    public float Radius { get => radius; set => Change(ref radius, value); }

    private protected override void Build(in Placement2D at) => AddCircle(at.Place(Offset), radius * at.Scale);
}
