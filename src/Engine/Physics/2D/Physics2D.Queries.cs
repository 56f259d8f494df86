/*
 * Answers ray casts, overlaps and pointer rays in the flat world. A query calls Sync, turns its
 * input into metres and asks the solver's tree for proxies whose boxes are close; then HullOf and
 * the tests of Hull decide exactly. Trace and its callback Meet fill hits for the ray casts,
 * FindNear fills near for Overlap and Cast. These lists and ray are shared, so a query overwrites
 * what the one before left there, and two must not run at once.
 */
using System.Runtime.InteropServices;
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using nkast.Aether.Physics2D.Dynamics;
using Place = nkast.Aether.Physics2D.Common.Transform;
using Vector2 = System.Numerics.Vector2;
using Vector3 = System.Numerics.Vector3;

namespace Engine;

/// <summary>What a line meets.</summary>
public readonly record struct Hit2D(Collider2D Collider, Vector2 Point, Vector2 Normal, float Distance);

/// <summary>
/// Questions to the flat world. They see every move and change made before, triggers too, and only look at the layers of the mask.
/// Lines don't notice what they begin in.
/// </summary>
public sealed partial class Physics2D
{
    /// <summary>
    /// The default reach is infinity, and infinity times a direction of (1, 0) would make an end
    /// point that is no number.
    /// </summary>
    const float Farthest = 1e5f; // metres; how far a ray without an end is followed

    /// <summary>The ray that the tree of the solver is being asked about, in metres.</summary>
    (Vector2 From, Vector2 Direction, float Reach, int Mask, bool All) ray;
    readonly List<Hit2D> hits = [];
    readonly List<int> near = [];
    BroadPhaseRayCastCallback? meet;
    BroadPhaseQueryCallback? collect;

    /// <summary>The first collider on a ray.</summary>
    public bool RayCast(Vector2 from, Vector2 direction, out Hit2D hit, float reach = float.PositiveInfinity, int layerMask = -1)
    {
        Trace(from, direction, reach, layerMask, all: false);
        hit = default;
        // Hits come in the order of the tree, not of distance, so a nearer one can follow a
        // farther one.
        foreach (Hit2D h in hits)
            if (hit.Collider == null || h.Distance < hit.Distance) hit = h;
        return hits.Count > 0;
    }

    /// <summary>All colliders on a ray, the nearest first, into a list that is cleared before.</summary>
    public void RayCastAll(Vector2 from, Vector2 direction, List<Hit2D> into, float reach = float.PositiveInfinity, int layerMask = -1)
    {
        Trace(from, direction, reach, layerMask, all: true);
        into.Clear();
        into.AddRange(hits);
        into.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
    }

    /// <summary>The first collider between two points.</summary>
    public bool LineCast(Vector2 from, Vector2 to, out Hit2D hit, int layerMask = -1) =>
        RayCast(from, to - from, out hit, Vector2.Distance(from, to), layerMask);

    /// <summary>
    /// Two equal points give no direction, so the list comes back empty.
    /// </summary>
    public void LineCastAll(Vector2 from, Vector2 to, List<Hit2D> into, int layerMask = -1) =>
        RayCastAll(from, to - from, into, Vector2.Distance(from, to), layerMask);

    /// <summary>A collider at a point; of several the one with the smallest z, which a camera sees in front.</summary>
    public Collider2D? OverlapPoint(Vector2 point, int layerMask = -1) => OverlapCircle(point, 0, layerMask);
    public void OverlapPointAll(Vector2 point, List<Collider2D> into, int layerMask = -1) => OverlapCircleAll(point, 0, into, layerMask);

    /// <summary>The collider that comes nearest to the middle of a circle.</summary>
    public Collider2D? OverlapCircle(Vector2 center, float radius, int layerMask = -1) =>
        Overlap(new([center / UnitsPerMetre], radius / UnitsPerMetre), center, layerMask, null);

    /// <summary>
    /// Each collider is listed once, in no order of nearness.
    /// </summary>
    public void OverlapCircleAll(Vector2 center, float radius, List<Collider2D> into, int layerMask = -1) =>
        Overlap(new([center / UnitsPerMetre], radius / UnitsPerMetre), center, layerMask, into);

    /// <summary>The collider that comes nearest to the middle of a box; its angle in degrees.</summary>
    public Collider2D? OverlapBox(Vector2 center, Vector2 size, float angle = 0, int layerMask = -1) =>
        Overlap(new(BoxCorners(center, size, angle, stackalloc Vector2[4]), 0), center, layerMask, null);

    public void OverlapBoxAll(Vector2 center, Vector2 size, List<Collider2D> into, float angle = 0, int layerMask = -1) =>
        Overlap(new(BoxCorners(center, size, angle, stackalloc Vector2[4]), 0), center, layerMask, into);

    /// <summary>
    /// Writes into corners, which needs four places, and goes around the box, since Hull takes
    /// neighbours for edges. Size (2, 1) at 90 degrees gives about x = (0, 1) and y = (-0.5, 0), so
    /// the first corner is the centre plus (0.5, -1).
    /// </summary>
    ReadOnlySpan<Vector2> BoxCorners(Vector2 center, Vector2 size, float angle, Span<Vector2> corners)
    {
        (float sin, float cos) = MathF.SinCos(angle * Angles.ToRadians);
        Vector2 x = new Vector2(cos, sin) * (size.X / 2), y = new Vector2(-sin, cos) * (size.Y / 2);
        (corners[0], corners[1], corners[2], corners[3]) = (center - x - y, center + x - y, center + x + y, center - x + y);
        foreach (ref Vector2 c in corners) c /= UnitsPerMetre;
        return corners;
    }

    /// <summary>
    /// Pointers look straight through the plane: each collider is met where the ray passes its own z, and sorted as its picture is.
    /// </summary>
    public override void Cast(in Ray ray, float reach, int layerMask, List<RayHit> hits)
    {
        Sync();
        Vector3 end = ray.Origin + ray.Direction * reach;
        Vector2 a = new(ray.Origin.X, ray.Origin.Y), b = new(end.X, end.Y);
        // A ray along the plane passes through no other z, and the division below would be by
        // zero.
        if (ray.Direction.Z == 0) return;
        FindNear(Vector2.Min(a, b) / UnitsPerMetre, Vector2.Max(a, b) / UnitsPerMetre);
        // The list may hold hits from elsewhere already, so Known only looks at those from here
        // on.
        int first = hits.Count;
        foreach (int proxy in near)
        {
            FixtureProxy p = solver.ContactManager.BroadPhase.GetProxy(proxy);
            Collider2D c = (Collider2D)p.Fixture.Tag;
            // Counted in lengths of the direction: from z = -10 with a direction of z = 0.5, a
            // collider at z = 0 is met at 20.
            float distance = (c.Transform.Position.Z - ray.Origin.Z) / ray.Direction.Z;
            // The shift brings the layer's bit to the lowest place: mask 8 holds layer 3, as 8 >>
            // 3 is 1.
            if ((layerMask >> c.SolverLayer & 1) == 0 || distance < 0 || distance > reach) continue;
            Vector3 point = ray.Origin + ray.Direction * distance;
            if (!Covers(p, new Vector2(point.X, point.Y) / UnitsPerMetre) || Known(hits, first, c.SceneObject)) continue;
            RayHit hit = new() { Object = c.SceneObject, Position = point, Normal = -ray.Direction, Distance = distance };
            if (PictureOf(c) is { Alive: true } picture)
                (hit.SortingLayer, hit.SortingOrder, hit.Depth) =
                    (picture.SortingLayerNumber, picture.SortingOrder, World.Current.Drawing.PlaceOf(picture));
            hits.Add(hit);
        }

        // what a person sees of it and touches
        static Renderer? PictureOf(Collider2D c) =>
            c.Get<Renderer>() is { Alive: true } own ? own
                : c.GetInChildren<Renderer>() is { Alive: true } below ? below : c.GetInParents<Renderer>();

        static bool Known(List<RayHit> hits, int first, SceneObject o)
        {
            for (int i = first; i < hits.Count; i++)
                if (ReferenceEquals(hits[i].Object, o)) return true;
            return false;
        }
    }

    // ---- how they are answered ----

    void Trace(Vector2 from, Vector2 direction, float reach, int layerMask, bool all)
    {
        Sync();
        hits.Clear();
        // A zero direction can't be normalized; hits is already empty, so the caller finds
        // nothing.
        if (direction == default) return;
        ray = (from / UnitsPerMetre, Vector2.Normalize(direction), MathF.Min(reach / UnitsPerMetre, Farthest), layerMask, all);
        Vector2 end = ray.From + ray.Direction * ray.Reach;
        RayCastInput input = new() { Point1 = ray.From.ToSolver(), Point2 = end.ToSolver(), MaxFraction = 1 };
        if (ray.Reach > 0) boxes.RayCast(meet ??= Meet, input, layerMask);
    }

    /// <summary>Answers how much of the ray is still of interest.</summary>
    float Meet(ref RayCastInput input, int proxy)
    {
        FixtureProxy p = solver.ContactManager.BroadPhase.GetProxy(proxy);
        Collider2D c = (Collider2D)p.Fixture.Tag;
        // Handing back MaxFraction leaves the ray as long as it was.
        if ((ray.Mask >> c.SolverLayer & 1) == 0 || IsOutline(p.Fixture)) return input.MaxFraction;
        Hull hull = HullOf(p.Fixture, p.ChildIndex, stackalloc Vector2[8]);
        if (!hull.Enters(ray.From, ray.Direction, out float distance, out Vector2 normal) || distance > ray.Reach * input.MaxFraction)
            return input.MaxFraction;
        // A shape of several pieces has seams inside. A ray that begins in one piece would meet
        // the next at the seam, so a start within any piece rules out the whole collider. Chains
        // are excepted: their pieces are lines, and another part may well lie ahead.
        bool fromOtherPiece = c.Pieces.Count > 1 && c is not ChainCollider2D && Covers(c, ray.From * UnitsPerMetre);
        if (fromOtherPiece) return input.MaxFraction;

        Hit2D hit = new(c, (ray.From + ray.Direction * distance) * UnitsPerMetre, normal, distance * UnitsPerMetre);
        int known = 0; // a chain may be met several times
        while (known < hits.Count && !ReferenceEquals(hits[known].Collider, c)) known++;
        if (known == hits.Count) hits.Add(hit);
        else if (hit.Distance < hits[known].Distance) hits[known] = hit;
        // When only the first hit counts, the ray is cut there: a hit at 4 of 10 metres gives 0.4,
        // and boxes beyond are skipped. It stays above 0 because the solver takes 0 as the order
        // to stop.
        return ray.All ? input.MaxFraction : MathF.Max(distance / ray.Reach, float.Epsilon);
    }

    /// <summary>
    /// The form is in metres, but center in world units. With a list it collects the colliders that
    /// touch and returns null; without one it returns the best.
    /// </summary>
    Collider2D? Overlap(in Hull form, Vector2 center, int layerMask, List<Collider2D>? into)
    {
        Sync();
        into?.Clear();
        Vector2 min = form.Corners[0], max = min;
        foreach (Vector2 c in form.Corners) (min, max) = (Vector2.Min(min, c), Vector2.Max(max, c));
        FindNear(min - new Vector2(form.Radius), max + new Vector2(form.Radius));

        Collider2D? nearest = null;
        (float, float) least = default;
        Hull middle = new([center / UnitsPerMetre], 0);
        Span<Vector2> room = stackalloc Vector2[8];
        foreach (int proxy in near)
        {
            FixtureProxy p = solver.ContactManager.BroadPhase.GetProxy(proxy);
            Collider2D c = (Collider2D)p.Fixture.Tag;
            if ((layerMask >> c.SolverLayer & 1) == 0) continue;
            Hull hull = HullOf(p.Fixture, p.ChildIndex, room);
            if (!hull.Touches(form)) continue;
            if (into is not null)
            {
                if (!into.Contains(c)) into.Add(c);
                continue;
            }
            (float, float Z) rank = (MathF.Max(hull.Distance(middle, out _, out _) - hull.Radius, 0), c.Transform.Position.Z);
            // Tuples compare the distance first, then z. Colliders that hold the middle count as
            // 0, so among them the smallest z wins.
            if (nearest == null || rank.CompareTo(least) < 0) (nearest, least) = (c, rank);
        }
        return nearest;
    }

    /// <summary>
    /// Takes metres. The tree's boxes are larger than the shapes, so near is only a first choice
    /// that callers must test.
    /// </summary>
    void FindNear(Vector2 min, Vector2 max)
    {
        near.Clear();
        AABB box = new(min.ToSolver(), max.ToSolver());
        // Collect is made into a delegate once and kept, so it may use fields but no locals of
        // FindNear.
        solver.ContactManager.BroadPhase.Query(collect ??= Collect, ref box);

        bool Collect(int proxy)
        {
            if (!IsOutline(solver.ContactManager.BroadPhase.GetProxy(proxy).Fixture)) near.Add(proxy);
            return true;
        }
    }

    // ---- shapes ----

    /// <summary>One convex piece of a shape where it stands now, in metres.</summary>
    static Hull HullOf(Fixture f, int child, Span<Vector2> room)
    {
        // The corners are written into room and the hull only looks at them there. So room needs a
        // place for each corner, and filling it again changes an older hull.
        Place at = f.Body.GetTransform();
        switch (f.Shape)
        {
            case CircleShape circle:
                room[0] = Place.Multiply(circle.Position, ref at).ToNumerics();
                return new(room[..1], circle.Radius);
            case ChainShape chain:
                room[0] = Place.Multiply(chain.Vertices[child], ref at).ToNumerics();
                // A chain has one child fewer than points, so this point exists for the last child
                // too.
                room[1] = Place.Multiply(chain.Vertices[child + 1], ref at).ToNumerics();
                return new(room[..2], chain.Radius);
            default:
                Vertices corners = ((PolygonShape)f.Shape).Vertices;
                for (int i = 0; i < corners.Count; i++) room[i] = Place.Multiply(corners[i], ref at).ToNumerics();
                // The solver's thin skin around polygons is not counted.
                return new(room[..corners.Count], 0);
        }
    }

    /// <summary>
    /// Takes world units, the overload below metres. A point on the edge counts, as Touches
    /// includes equality.
    /// </summary>
    internal bool Covers(Collider2D c, Vector2 point)
    {
        Sync();
        foreach (Fixture f in c.Pieces)
            for (int i = 0; i < f.ProxyCount; i++)
                if (Covers(f.Proxies[i], point / UnitsPerMetre)) return true;
        return false;
    }

    static bool Covers(in FixtureProxy p, Vector2 point) => HullOf(p.Fixture, p.ChildIndex, stackalloc Vector2[8]).Touches(new([point], 0));

    /// <summary>
    /// Brings the world up to date first; BoxAround takes the shapes as they stand.
    /// </summary>
    internal Bounds BoundsOf(Collider2D c)
    {
        Sync();
        return BoxAround(c);
    }

    internal Bounds BoxAround(Collider2D c)
    {
        // Begins inside out, so that the first corner sets both.
        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        Span<Vector2> room = stackalloc Vector2[8];
        foreach (Fixture f in c.Pieces)
            for (int i = 0; i < f.ProxyCount && !IsOutline(f); i++)
            {
                Hull hull = HullOf(f, i, room);
                Vector2 radius = new(hull.Radius);
                foreach (Vector2 p in hull.Corners) (min, max) = (Vector2.Min(min, p - radius), Vector2.Max(max, p + radius));
            }
        // Without pieces min and max are still inside out, so the box is a mere point.
        if (c.Pieces.Count == 0) return new(c.Transform.Position, default);
        float z = c.Transform.Position.Z;
        return Bounds.FromCorners(new(min * UnitsPerMetre, z), new(max * UnitsPerMetre, z));
    }

    /// <summary>
    /// The plane has no depth, so z is taken from the collider.
    /// </summary>
    static Vector3 ToWorld(Vector2 point, Collider2D at) => new(point * World.Current.Physics2D.UnitsPerMetre, at.Transform.Position.Z);
}
