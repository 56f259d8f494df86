/*
 * Turns a collider into solver shapes and keeps them in line with its object. Enter takes the
 * mover's solver body, or makes a static one, lets the subclass's Build fill the list of pieces
 * and attaches them. Stays tells whether those pieces still fit, and Exit takes them off again.
 * Body and Bounds sync the space before they read this state.
 */
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;

namespace Engine;

/// <summary>A solid shape, moved by the nearest <see cref="Body3D"/>. The object's scale counts too.</summary>
public abstract class Collider3D : Collider
{
    [Authored] Vector3 offset;

    readonly List<RigidBodyShape> pieces = [];
    RigidBody? solid; // the body's, or an own one that stands still
    Placement3D placement;
    int version; // of the transform when the solver heard of it last

    internal override PhysicsSpace Space => World.Current.Physics3D;
    internal List<RigidBodyShape> Pieces => pieces;

    public Vector3 Offset { get => offset; set => Change(ref offset, value); }

    /// <summary>None when the collider stands by itself, or is switched off.</summary>
    public Body3D? Body
    {
        get
        {
            Space.Sync();
            return (Body3D?)mover;
        }
    }

    public override Bounds Bounds
    {
        get
        {
            Space.Sync();
            return pieces.Count == 0 ? new(Transform.Position, default) : Physics3D.BoundsOf(pieces);
        }
    }

    /// <summary>Makes its pieces, in the body's coordinates.</summary>
    private protected abstract void Build(in Placement3D at);

    private protected void Add(RigidBodyShape shape, Vector3 place, Quaternion turn) =>
        pieces.Add(new ConvexPiece(this, shape, place, turn));

    private protected void Add(TriangleMesh mesh)
    {
        for (int i = 0; i < mesh.Indices.Length; i++) pieces.Add(new TrianglePiece(this, mesh, i));
    }

    /// <summary>Those who walk have to know what stands on their ground, or is it.</summary>
    void NoteGround()
    {
        if (World.Current.Paths.Grounds.Count > 0 && ReferenceEquals(mover, null) && pieces.Count > 0)
            World.Current.Paths.Note(Physics3D.BoundsOf(pieces));
    }

    Pose3D PoseOfBody => Pose3D.Of(ReferenceEquals(mover, null) ? Transform : mover.Transform);

    private protected override bool Stays()
    {
        Pose3D pose = PoseOfBody;
        // Compared relative to the body, so a collider that moves along with its mover keeps its
        // pieces; a changed scale or a shift against the body returns false.
        if (!Placement3D.Of(Transform, pose).IsNear(placement)) return false;
        // Without a mover, the static body is carried along and nothing is rebuilt. The ground is
        // noted twice, at the bounds it leaves and at those it reaches.
        if (ReferenceEquals(mover, null) && Transform.Version != version)
        {
            NoteGround();
            solid!.Data.Orientation = pose.Rotation;
            solid.Position = pose.Position;
            NoteGround();
        }
        version = Transform.Version;
        return true;
    }

    private protected override void Enter()
    {
        Pose3D pose = PoseOfBody;
        (placement, version) = (Placement3D.Of(Transform, pose), Transform.Version);
        Physics3D physics = World.Current.Physics3D;
        if (ReferenceEquals(mover, null))
        {
            solid = physics.NewBody(pose);
            solid.MotionType = MotionType.Static;
        }
        else
        {
            Body3D body = (Body3D)mover;
            solid = body.InSolver;
            if (body.figure != null) body.figure.Since = physics.StepNumber;
        }
        Build(placement);
        Vector3 center = ReferenceEquals(mover, null) ? default : ((Body3D)mover).Center;
        foreach (RigidBodyShape shape in pieces)
        {
            // Build places pieces from the body object's origin, while the solver's body has its
            // origin at Center: with Center (0, 1, 0), a piece at (0, 1, 0) ends up at zero.
            if (shape is ConvexPiece piece) piece.Translation -= center;
            // Preserve keeps the body's mass and inertia as they are, whatever shapes come or go.
            solid.AddShape(shape, MassInertiaUpdateMode.Preserve);
        }
        NoteGround();
    }

    private protected override void Exit()
    {
        // Has to come before the pieces are cleared, since their bounds say which ground is lost.
        NoteGround();
        // An own static body goes as a whole; a mover's body stays and loses only these pieces.
        if (ReferenceEquals(mover, null)) World.Current.Physics3D.RemoveBody(solid!);
        else solid!.RemoveShapes(pieces, MassInertiaUpdateMode.Preserve);
        pieces.Clear();
        solid = null;
    }
}
