using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>A shape in the solver that knows its collider.</summary>
interface IPiece
{
    Collider3D Owner { get; }
}

/// <summary>A convex shape and its place in the body.</summary>
sealed class ConvexPiece(Collider3D owner, RigidBodyShape shape, Vector3 place, Quaternion turn)
    : TransformedShape(shape, place, JMatrix.CreateFromQuaternion(turn)), IPiece
{
    public Collider3D Owner { get; } = owner;
}

/// <summary>One triangle of a mesh. Things meet it from the side that its normal points to.</summary>
sealed class TrianglePiece(Collider3D owner, TriangleMesh mesh, int index) : TriangleShape(mesh, index), IPiece
{
    const float Edge = 1e-4f;

    public Collider3D Owner { get; } = owner;

    /// <summary>Its edges belong to it: the library lets a ray through that goes exactly between two triangles.</summary>
    public override bool LocalRayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        if (base.LocalRayCast(origin, direction, out normal, out lambda)) return true;
        TriangleMesh.Triangle t = Mesh.Indices[Index];
        float against = t.Normal * direction;
        if (against >= 0) return false;
        JVector a = Mesh.Vertices[t.IndexA], b = Mesh.Vertices[t.IndexB], c = Mesh.Vertices[t.IndexC];
        float way = t.Normal * (a - origin) / against;
        JVector at = origin + way * direction;
        if (way < 0 || Beyond(a, b) || Beyond(b, c) || Beyond(c, a)) return false;
        (normal, lambda) = (t.Normal, way);
        return true;

        bool Beyond(in JVector from, in JVector to) => (to - from) % (at - from) * t.Normal < -Edge * (to - from).Length();
    }
}
