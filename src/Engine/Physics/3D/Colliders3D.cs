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

public sealed class SphereCollider3D : Collider3D
{
    [Authored] float radius = 0.5f;
    public float Radius { get => radius; set => Change(ref radius, value); }

    private protected override void Build(in Placement3D at)
    {
        Vector3 scale = at.Scale;
        float r = radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        Add(new SphereShape(MathF.Max(r, 0.001f)), at.Place(Offset), Quaternion.Identity);
    }
}

/// <summary>Stands along the object's y; the height includes the round ends.</summary>
public sealed class CapsuleCollider3D : Collider3D
{
    [Authored] float radius = 0.5f, height = 2;
    public float Radius { get => radius; set => Change(ref radius, value); }
    public float Height { get => height; set => Change(ref height, value); }

    private protected override void Build(in Placement3D at)
    {
        Vector3 scale = at.Scale;
        float r = MathF.Max(radius * MathF.Max(scale.X, scale.Z), 0.001f), between = height * scale.Y - 2 * r;
        Add(between > 0.001f ? new CapsuleShape(r, between) : new SphereShape(r), at.Place(Offset), at.Turn);
    }
}

/// <summary>
/// The triangles of a mesh, each solid from its front: grounds and roads, on which balls roll without a bump. Dynamic bodies can't
/// carry that; for them, and where it is wanted, the mesh is wrapped into its convex hull.
/// </summary>
public sealed class MeshCollider3D : Collider3D
{
    [Authored] Mesh? mesh;
    [Authored] bool convex;

    /// <summary>If there is none, what the object's <see cref="MeshRenderer"/> shows.</summary>
    public Mesh? Mesh { get => mesh; set { mesh = value; Reshape(); } }
    public bool Convex { get => convex; set => Change(ref convex, value); }

    private protected override void Build(in Placement3D at)
    {
        Mesh? m = mesh;
        if (m == null && Get<MeshRenderer>() is { Alive: true } renderer) m = renderer.SharedMesh;
        if (m == null)
        {
            Log.Error($"{SceneObject.Path}: this MeshCollider3D has no mesh, and there is no MeshRenderer with one");
            return;
        }
        JVector[] corners = new JVector[m.Vertices.Length];
        for (int i = 0; i < corners.Length; i++) corners[i] = at.Place(m.Vertices[i] + Offset);
        int[] triangles = m.Triangles;
        if (at.Matrix.GetDeterminant() < 0) // mirrored: the fronts would look inwards
        {
            triangles = [.. triangles];
            for (int i = 0; i + 2 < triangles.Length; i += 3) (triangles[i + 1], triangles[i + 2]) = (triangles[i + 2], triangles[i + 1]);
        }
        if (!convex && Moves != BodyKind.Dynamic)
        {
            Add(new TriangleMesh(corners, triangles, ignoreDegenerated: true));
            return;
        }
        const int Enough = 60; // a cloud of more is thinned out to its outermost points
        PointCloudShape cloud = corners.Length > Enough ? new(ShapeHelper.SampleHull(corners)) : new(corners);
        Add(cloud, default, Quaternion.Identity);
    }
}
