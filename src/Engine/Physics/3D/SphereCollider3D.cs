/*
 * Gives the solver a sphere centred on the collider's placed offset.
 */
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

public sealed class SphereCollider3D : Collider3D
{
    [Authored] float radius = 0.5f;
    public float Radius { get => radius; set => Change(ref radius, value); }

    private protected override void Build(in Placement3D at)
    {
        // A sphere can't stretch, so the largest axis counts: radius 0.5 at scale (1, 3, 2) gives
        // 1.5.
        Vector3 scale = at.Scale;
        float r = radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        Add(new SphereShape(MathF.Max(r, 0.001f)), at.Place(Offset), Quaternion.Identity);
    }
}
