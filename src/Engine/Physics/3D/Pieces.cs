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
    public Collider3D Owner { get; } = owner;
}
