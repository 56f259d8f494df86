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
    Body2D? body;
    SolverBody? ground;      // of a collider without a body
    Placement2D placement;
    int version;             // of the transform when the solver heard of it last
    bool bouncy;

    internal override PhysicsSpace Space => World.Current.Physics2D;
    internal List<Fixture> Pieces => pieces;
    internal int SolverLayer { get; private set; }
    internal BodyKind Moves => ReferenceEquals(body, null) ? BodyKind.Fixed : body.Kind;

    /// <summary>Half of the width, in metres: a step's way from which on it could miss something thin.</summary>
    internal float Thin { get; private set; }

    public Vector2 Offset { get => offset; set => Change(ref offset, value); }

    /// <summary>None when the collider stands by itself, or is switched off.</summary>
    public Body2D? Body
    {
        get
        {
            Space.Sync();
            return body;
        }
    }

    public override SceneObject BodyObject => ReferenceEquals(body, null) ? SceneObject : body.SceneObject;
    public override Bounds Bounds => World.Current.Physics2D.BoundsOf(this);

    /// <summary>Whether a point lies in or on it.</summary>
    public bool Contains(Vector2 point) => World.Current.Physics2D.Covers(this, point);

    /// <summary>Adds its pieces, in the body's coordinates.</summary>
    private protected abstract void Build(in Placement2D at);

    internal override void Refresh()
    {
        if (!Present)
        {
            Leave();
            return;
        }
        Physics2D physics = World.Current.Physics2D;
        Body2D? owner = Physics2D.FindBody(Transform);
        Pose2D pose = Pose2D.Of(owner != null ? owner.Transform : Transform);
        Placement2D now = Placement2D.Of(Transform, pose, physics.UnitsPerMetre);
        if (!reshaped && ReferenceEquals(owner, body) && SolverLayer == SceneObject.Layer && now.IsNear(placement))
        {
            if (ground is not null && Transform.Version != version) physics.Put(ground, pose);
            version = Transform.Version;
            return;
        }

        Leave();
        reshaped = false;
        (placement, version, SolverLayer, Thin) = (now, Transform.Version, SceneObject.Layer, float.MaxValue);
        body = owner;
        if (owner != null) owner.colliders.Add(this);
        else ground = physics.NewBody(pose);
        Build(now);
        bouncy = Bounce > 0;
        if (bouncy) physics.CountBouncy(1);
    }

    /// <summary>Takes it out of the solver.</summary>
    internal void Leave()
    {
        if (ground is not null) World.Current.Physics2D.RemoveBody(ground);
        if (!ReferenceEquals(body, null))
        {
            foreach (Fixture f in pieces) body.solid!.Remove(f);
            body.colliders.Remove(this);
            World.Current.Physics2D.Weigh(body);
        }
        if (bouncy) World.Current.Physics2D.CountBouncy(-1);
        pieces.Clear();
        (ground, body, bouncy, reshaped) = (null, null, false, true);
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
        foreach (ChainLine chain in ChainLine.Make(line, closed && line.Count > 2, radius)) Add(chain, chain.Radius);
    }

    void Add(Shape shape, float width)
    {
        Fixture piece = new(shape) { Tag = this, Friction = Friction };
        pieces.Add(piece);
        Thin = MathF.Min(Thin, width * 0.5f);
        if (ReferenceEquals(body, null)) ground!.Add(piece);
        else
        {
            body.solid!.Add(piece);
            World.Current.Physics2D.Weigh(body);
        }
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
        while (closed && clean.Count > 1 && Vector2.Distance(clean[^1].ToNumerics(), clean[0].ToNumerics()) <= Smallest) clean.RemoveAt(clean.Count - 1);
        return clean;
    }
}
