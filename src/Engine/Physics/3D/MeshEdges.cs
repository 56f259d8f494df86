using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>
/// Lets things roll over the edges inside of a mesh. The library's own filter turns the contact at such an edge upright, but leaves it
/// beside the lowest point of a ball, where the ball's surface moves down and is thrown up. Here such a contact goes: the triangle
/// under the ball carries it. That holds for the seam between two meshes too.
/// </summary>
sealed class MeshEdges : INarrowPhaseFilter
{
    const float Upright = 0.99999f, RealEdge = 0.966f; // cosines of 0.3 and 15 degrees off the triangle's normal

    readonly TriangleEdgeCollisionFilter library = new();

    public bool Filter(RigidBodyShape a, RigidBodyShape b,
        ref JVector pointA, ref JVector pointB, ref JVector normal, ref float penetration)
    {
        JVector found = normal;
        if (!library.Filter(a, b, ref pointA, ref pointB, ref normal, ref penetration)) return false;
        if ((a as TriangleShape ?? b as TriangleShape) is not { } triangle) return true;
        JVector face = JVector.Transform(triangle.Mesh.Indices[triangle.Index].Normal, triangle.RigidBody.Orientation);
        return found * normal > Upright && MathF.Abs(found * face) is > Upright or < RealEdge;
    }
}
