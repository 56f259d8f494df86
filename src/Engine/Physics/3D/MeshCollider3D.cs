using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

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
