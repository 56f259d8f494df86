using Clipper2Lib;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Common.PolygonManipulation;
using nkast.Aether.Physics2D.Dynamics;
using SolverBody = nkast.Aether.Physics2D.Dynamics.Body;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

/// <summary>A flat shape, moved by the nearest <see cref="Body2D"/>. The object's scale and mirroring shape it too.</summary>
public abstract class Collider2D : Collider
{
    [Authored] Vector2 offset;

    readonly List<Fixture> pieces = [];
    SolverBody? solid; // the body's, or an own one that stands still
    Placement2D placement;
    int version; // of the transform when the solver heard of it last
    bool bouncy;

    internal override PhysicsSpace Space => World.Current.Physics2D;
    internal List<Fixture> Pieces => pieces;

    /// <summary>A way in one step, in metres, from which on it could miss something thin.</summary>
    internal float Thin { get; private set; }

    public Vector2 Offset { get => offset; set => Change(ref offset, value); }

    /// <summary>None when the collider stands by itself, or is switched off.</summary>
    public Body2D? Body
    {
        get
        {
            Space.Sync();
            return (Body2D?)mover;
        }
    }

    public override Bounds Bounds => World.Current.Physics2D.BoundsOf(this);

    /// <summary>Whether a point lies in or on it.</summary>
    public bool Contains(Vector2 point) => World.Current.Physics2D.Covers(this, point);

    /// <summary>Adds its pieces, in the body's coordinates.</summary>
    private protected abstract void Build(in Placement2D at);

    Pose2D PoseOfBody => Pose2D.Of(ReferenceEquals(mover, null) ? Transform : mover.Transform);

    private protected override bool Stays()
    {
        Pose2D pose = PoseOfBody;
        if (!Placement2D.Of(Transform, pose, World.Current.Physics2D.UnitsPerMetre).IsNear(placement)) return false;
        if (ReferenceEquals(mover, null) && Transform.Version != version) World.Current.Physics2D.Put(solid!, pose);
        version = Transform.Version;
        return true;
    }

    private protected override void Enter()
    {
        Physics2D physics = World.Current.Physics2D;
        Pose2D pose = PoseOfBody;
        (placement, version, Thin) = (Placement2D.Of(Transform, pose, physics.UnitsPerMetre), Transform.Version, float.MaxValue);
        solid = ReferenceEquals(mover, null) ? physics.NewBody(pose) : ((Body2D)mover).InSolver;
        Build(placement);
        bouncy = Bounce > 0;
        if (bouncy) physics.CountBouncy(1);
    }

    private protected override void Exit()
    {
        Physics2D physics = World.Current.Physics2D;
        if (ReferenceEquals(mover, null)) physics.RemoveBody(solid!);
        else
            foreach (Fixture f in pieces) solid!.Remove(f);
        if (bouncy) physics.CountBouncy(-1);
        pieces.Clear();
        solid = null;
    }

    // ---- pieces ----

    private protected void AddCircle(Vector2 center, float radius)
    {
        if (radius < Smallest) return;
        Add(new CircleShape(radius, Density) { Position = center.ToSolver() }, radius);
    }

    /// <summary>Any outline that doesn't cross itself.</summary>
    private protected void AddPolygon(ReadOnlySpan<Vector2> corners)
    {
        Vertices outline = Clean(corners, closed: true);
        if (outline.Count < 3 || MathF.Abs(outline.GetSignedArea()) < Smallest * Smallest) return;
        outline.ForceCounterClockWise();
        if (outline.Count <= nkast.Aether.Physics2D.Settings.MaxPolygonVertices && outline.IsConvex())
        {
            AddConvex(outline);
            return;
        }
        PathD path = [.. outline.Select(p => new PointD(p.X, p.Y))];
        if (Clipper.Triangulate([path], 4, out PathsD triangles) != TriangulateResult.success)
        {
            Log.Error($"{SceneObject.Path}: the outline of this collider crosses itself");
            return;
        }
        List<Vertices> parts = [.. triangles.Select(t => new Vertices(t.Select(p => new Vector2((float)p.x, (float)p.y).ToSolver())))];
        foreach (Vertices part in SimpleCombiner.PolygonizeTriangles(parts)) AddConvex(part);
    }

    void AddConvex(Vertices corners)
    {
        PolygonShape shape = new(corners, 1);
        float width = float.MaxValue;
        for (int i = 0; i < shape.Vertices.Count; i++)
            width = MathF.Min(width, (shape.MassData.Centroid - shape.Vertices[i]).ToNumerics().Along(shape.Normals[i].ToNumerics()));
        shape.Density = Density;
        Add(shape, width);
    }

    /// <summary>A line along the points that stops things on both sides.</summary>
    private protected void AddChain(ReadOnlySpan<Vector2> points, bool closed, float radius)
    {
        Vertices line = Clean(points, closed);
        if (line.Count < 2) return;
        foreach (ChainLine chain in ChainLine.Make(line, closed && line.Count > 2, radius))
            if (!Trigger || chain.Meets != Meets.Polygons) Add(chain, chain.Radius);
    }

    void Add(Shape shape, float width)
    {
        Fixture piece = new(shape) { Tag = this, Friction = Friction };
        pieces.Add(piece);
        Thin = MathF.Min(Thin, width * 0.9f);
        World.Current.Physics2D.Add(solid!, piece, standing: ReferenceEquals(mover, null));
    }

    /// <summary>Metres; the solver can't tell smaller things from none.</summary>
    const float Smallest = 0.005f;

    /// <summary>A trigger has no part in the body's weight.</summary>
    float Density => Trigger ? 0 : 1;

    /// <summary>Without points that lie upon the one before.</summary>
    static Vertices Clean(ReadOnlySpan<Vector2> points, bool closed)
    {
        Vertices clean = new(points.Length);
        foreach (Vector2 p in points)
            if (clean.Count == 0 || Vector2.Distance(clean[^1].ToNumerics(), p) > Smallest) clean.Add(p.ToSolver());
        while (closed && clean.Count > 1 && Vector2.Distance(clean[^1].ToNumerics(), clean[0].ToNumerics()) <= Smallest)
            clean.RemoveAt(clean.Count - 1);
        return clean;
    }
}
