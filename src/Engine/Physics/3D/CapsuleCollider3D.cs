/*
 * Builds one capsule along y, or a sphere when the height leaves no straight part between the
 * round ends.
 */
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>Stands along the object's y; the height includes the round ends.</summary>
public sealed class CapsuleCollider3D : Collider3D
{
    [Authored] float radius = 0.5f, height = 2;
    public float Radius { get => radius; set => Change(ref radius, value); }
    public float Height { get => height; set => Change(ref height, value); }

    private protected override void Build(in Placement3D at)
    {
        Vector3 scale = at.Scale;
        // Radius 0.5 and height 2 at scale 1 leave 1 between the ends; height 1 leaves 0, hence a
        // sphere.
        float r = MathF.Max(radius * MathF.Max(scale.X, scale.Z), 0.001f), between = height * scale.Y - 2 * r;
        Add(between > 0.001f ? new CapsuleShape(r, between) : new SphereShape(r), at.Place(Offset), at.Turn);
    }
}
