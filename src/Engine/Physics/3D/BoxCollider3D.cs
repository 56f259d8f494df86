/*
 * Gives the solver one box, its edges scaled with the object and none shorter than 0.001, even
 * when size is zero or negative.
 */
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

public sealed class BoxCollider3D : Collider3D
{
    [Authored] Vector3 size = Vector3.One;
    public Vector3 Size { get => size; set => Change(ref size, value); }

    private protected override void Build(in Placement3D at) =>
        Add(new BoxShape(Vector3.Max(Vector3.Abs(size) * at.Scale, new(0.001f))), at.Place(Offset), at.Turn);
}
