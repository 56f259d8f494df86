/*
 * Decides which pairs of colliders touch, tells Touches when that begins and ends, and adds the
 * bounce. ListenToPairs puts ComeNear in front of the solver's own handler; it passes a pair on,
 * drops it or adds it to watches. The solver's pairs come back through BeginContact and
 * EndContact, the watched ones are tested again in WatchPairs. For bounces, PreSolve notes the
 * speeds of arrival and BounceBack makes up what is lacking. The solver counts in metres, so
 * results for the engine are multiplied by UnitsPerMetre.
 */
using System.Runtime.InteropServices;
using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Dynamics;
using SolverBody = nkast.Aether.Physics2D.Dynamics.Body;
using SolverContact = nkast.Aether.Physics2D.Dynamics.Contacts.Contact;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

/// <summary>
/// Who touches whom in the flat world. The solver only looks at solid pairs with a dynamic body; triggers, and pairs in which both sides
/// move by code, are watched here from the moment in which they come near each other.
/// </summary>
public sealed partial class Physics2D
{
    /// <summary>
    /// A pair that is tested by hand. Proxy numbers can be given out again, so the fixtures are
    /// kept too, to tell whether it is still the same pair.
    /// </summary>
    struct Watch
    {
        public Fixture A, B;
        public int ProxyA, ProxyB, ChildA, ChildB;
        public bool Touching;
    }

    /// <summary>A hit of a bouncy thing, and the speeds at which it came, at each of its one or two points.</summary>
    readonly record struct Hit(SolverContact Contact, Fixture A, Vector2 Speeds);

    readonly List<Watch> watches = [];
    readonly Dictionary<ulong, int> watchOf = []; // by the two proxies: the place in the list
    readonly List<Hit> bouncyHits = [];
    int bouncyColliders;
    BroadphaseDelegate addPair = null!;

    /// <summary>
    /// The solver's handler is stored before ComeNear takes its place. On a second call for the
    /// same solver, addPair would become ComeNear and call itself without end.
    /// </summary>
    void ListenToPairs()
    {
        ContactManager pairs = solver.ContactManager;
        addPair = pairs.OnBroadphaseCollision;
        pairs.OnBroadphaseCollision = ComeNear;
        pairs.BeginContact = BeginContact;
        pairs.EndContact = EndContact;
    }

    void ComeNear(int proxyA, int proxyB)
    {
        FixtureProxy a = solver.ContactManager.BroadPhase.GetProxy(proxyA), b = solver.ContactManager.BroadPhase.GetProxy(proxyB);
        (Collider2D x, Collider2D y) = ((Collider2D)a.Fixture.Tag, (Collider2D)b.Fixture.Tag);
        if (ReferenceEquals(a.Fixture.Body, b.Fixture.Body) || x.Moves == BodyKind.Fixed && y.Moves == BodyKind.Fixed) return;
        if (!Meet(x, y)) return;
        if (!x.Trigger && !y.Trigger && (x.Moves == BodyKind.Dynamic || y.Moves == BodyKind.Dynamic))
        {
            // Either side may be the chain, so both orders are asked. A thick line's piece for
            // circles is kept from polygons here, and its outline from circles.
            if (Fit(a.Fixture, b.Fixture) && Fit(b.Fixture, a.Fixture)) addPair(proxyA, proxyB);
            return;
        }
        // Watched pairs are tested with the line's full radius, so the outline would only count
        // the same line again.
        if (IsOutline(a.Fixture) || IsOutline(b.Fixture)) return;
        ref int place = ref CollectionsMarshal.GetValueRefOrAddDefault(watchOf, (ulong)proxyA << 32 | (uint)proxyB, out bool known);
        if (known && ReferenceEquals(watches[place].A, a.Fixture) && ReferenceEquals(watches[place].B, b.Fixture)) return;
        place = watches.Count; // an older one of the same numbers ends when the list is gone through
        watches.Add(new() { A = a.Fixture, B = b.Fixture, ProxyA = proxyA, ProxyB = proxyB, ChildA = a.ChildIndex, ChildB = b.ChildIndex });
    }

    /// <summary>
    /// For a thick line both comparisons must agree: Meets.Circles with a circle is true == true,
    /// Meets.Polygons with a box is false == false, and a mixed pair fails.
    /// </summary>
    static bool Fit(Fixture chain, Fixture other) => chain.Shape is not ChainLine line
        || line.Meets == Meets.All || line.Meets == Meets.Circles == (other.Shape.ShapeType == ShapeType.Circle);

    /// <summary>Only there for the solver: another piece stands for the whole line.</summary>
    static bool IsOutline(Fixture f) => f.Shape is ChainLine { Meets: Meets.Polygons };

    /// <summary>
    /// Tests the watched pairs again and lets go of those no longer near. Such a pair has touching
    /// false, so its touch is ended before it is removed.
    /// </summary>
    void WatchPairs()
    {
        Span<Vector2> roomA = stackalloc Vector2[8], roomB = stackalloc Vector2[8];
        for (int i = 0; i < watches.Count; i++)
        {
            ref Watch w = ref CollectionsMarshal.AsSpan(watches)[i];
            bool near = IsStill(w.A, w.ChildA, w.ProxyA) && IsStill(w.B, w.ChildB, w.ProxyB)
                && solver.ContactManager.BroadPhase.TestOverlap(w.ProxyA, w.ProxyB);
            bool touching = near && HullOf(w.A, w.ChildA, roomA).Touches(HullOf(w.B, w.ChildB, roomB));
            if (touching != w.Touching)
            {
                w.Touching = touching;
                (Collider2D a, Collider2D b) = ((Collider2D)w.A.Tag, (Collider2D)w.B.Tag);
                if (touching) Touches.Begin(a, b, SpeedBetween(w.A.Body, w.B.Body));
                else Touches.End(a, b);
            }
            if (near) continue;

            // The key may by now belong to a newer entry with the same numbers, so it is only
            // removed if it still points here.
            ulong key = (ulong)w.ProxyA << 32 | (uint)w.ProxyB;
            if (watchOf.TryGetValue(key, out int place) && place == i) watchOf.Remove(key);
            // The last entry fills the gap. With three entries and i = 0, entry 2 goes to place 0,
            // its key changes from 2 to 0, and i-- makes the loop test it next.
            Watch last = watches[^1];
            watches.RemoveAt(watches.Count - 1);
            if (i == watches.Count) break;
            key = (ulong)last.ProxyA << 32 | (uint)last.ProxyB;
            if (watchOf.TryGetValue(key, out place) && place == watches.Count) watchOf[key] = i;
            watches[i--] = last;
        }

        static bool IsStill(Fixture f, int child, int proxy) => child < f.ProxyCount && f.Proxies[child].ProxyId == proxy;
    }

    // ---- the solver's own pairs; called while it works, or while parts are taken out ----

    bool BeginContact(SolverContact c)
    {
        SolverBody a = c.FixtureA.Body, b = c.FixtureB.Body;
        (Collider2D x, Collider2D y) = ((Collider2D)c.FixtureA.Tag, (Collider2D)c.FixtureB.Tag);
        Touches.Begin(x, y, SpeedBetween(a, b));
        return true;
    }

    void EndContact(SolverContact c) => Touches.End((Collider2D)c.FixtureA.Tag, (Collider2D)c.FixtureB.Tag);

    /// <summary>
    /// A collider calls it with 1 when it enters and -1 when it exits, so PreSolve is only hooked
    /// in while something bounces.
    /// </summary>
    internal void CountBouncy(int more)
    {
        bouncyColliders += more;
        solver.ContactManager.PreSolve = bouncyColliders > 0 ? PreSolve : null;
    }

    /// <summary>The solver's own bounce begins at a fixed speed, so it is told of none, and <see cref="BounceBack"/> does it.</summary>
    void PreSolve(SolverContact c, ref Manifold old)
    {
        if (c.Manifold.PointCount == 0 || BounceOf(c) <= 0) return;
        c.GetWorldManifold(out nkast.Aether.Physics2D.Common.Vector2 normal,
            out nkast.Aether.Physics2D.Common.FixedArray2<nkast.Aether.Physics2D.Common.Vector2> points);
        // Parting is positive when the bodies separate, so its negative is the speed of arrival.
        // It has to be read here, before the solver takes that speed away.
        Vector2 speeds = new(-Parting(c, normal.ToNumerics(), points[0].ToNumerics()),
            c.Manifold.PointCount > 1 ? -Parting(c, normal.ToNumerics(), points[1].ToNumerics()) : 0);
        if (MathF.Max(speeds.X, speeds.Y) > settings.BounceThreshold / UnitsPerMetre) bouncyHits.Add(new(c, c.FixtureA, speeds));
    }

    void BounceBack()
    {
        foreach (Hit hit in bouncyHits)
        {
            SolverContact c = hit.Contact;
            // The contact may have ended, or serve another pair, since PreSolve saw it.
            if (!ReferenceEquals(c.FixtureA, hit.A) || !c.IsTouching) continue;
            c.GetWorldManifold(out nkast.Aether.Physics2D.Common.Vector2 n,
                out nkast.Aether.Physics2D.Common.FixedArray2<nkast.Aether.Physics2D.Common.Vector2> points);
            Vector2 normal = n.ToNumerics();
            for (int i = 0; i < c.Manifold.PointCount; i++)
            {
                Vector2 point = points[i].ToNumerics();
                // With a bounce of 0.5 and an arrival at 4 m/s the bodies should part at 2. If
                // they part at 0 now, 2 are lacking. Against a fixed wall, a body of mass 2 hit in
                // line with its centre yields 0.5, so the impulse is 4 and adds 2 m/s. Speeds are
                // read anew for the second point, as the first impulse changes them.
                float lacking = BounceOf(c) * (i == 0 ? hit.Speeds.X : hit.Speeds.Y) - Parting(c, normal, point);
                if (lacking <= 0) continue;
                float yielding = Yielding(c.FixtureA.Body, normal, point) + Yielding(c.FixtureB.Body, normal, point);
                if (yielding == 0) continue;
                nkast.Aether.Physics2D.Common.Vector2 impulse = (normal * (lacking / yielding)).ToSolver();
                c.FixtureA.Body.ApplyLinearImpulse(-impulse, points[i]);
                c.FixtureB.Body.ApplyLinearImpulse(impulse, points[i]);
            }
        }
        bouncyHits.Clear();
    }

    static float BounceOf(SolverContact c) => MathF.Max(((Collider2D)c.FixtureA.Tag).Bounce, ((Collider2D)c.FixtureB.Tag).Bounce);

    /// <summary>How fast two bodies move apart at a point.</summary>
    static float Parting(SolverContact c, Vector2 normal, Vector2 point)
    {
        nkast.Aether.Physics2D.Common.Vector2 a = c.FixtureA.Body.GetLinearVelocityFromWorldPoint(point.ToSolver());
        nkast.Aether.Physics2D.Common.Vector2 b = c.FixtureB.Body.GetLinearVelocityFromWorldPoint(point.ToSolver());
        return Vector2.Dot(normal, (b - a).ToNumerics());
    }

    /// <summary>The speed that an impulse of 1 gives to a point of a body.</summary>
    static float Yielding(SolverBody b, Vector2 normal, Vector2 point)
    {
        if (b.BodyType != BodyType.Dynamic) return 0;
        Vector2 arm = point - b.WorldCenter.ToNumerics();
        // The solver tells the inertia around the body's origin. Taking off mass times squared
        // distance gives that around the centre of mass, from which the lever is measured.
        float lever = arm.X * normal.Y - arm.Y * normal.X, inertia = b.Inertia - b.Mass * b.LocalCenter.LengthSquared();
        return 1 / b.Mass + (inertia > 1e-9f && !b.FixedRotation ? lever * lever / inertia : 0);
    }

    // ---- where they touch ----

    internal override void Measure(ref Contact contact)
    {
        (Collider2D own, Collider2D other) = ((Collider2D)contact.Own, (Collider2D)contact.Other);
        if (own.Pieces.Count == 0 || other.Pieces.Count == 0) return;
        Collider2D mover = own.Moves == BodyKind.Dynamic ? own : other; // has the shorter list: grounds touch many
        for (nkast.Aether.Physics2D.Dynamics.Contacts.ContactEdge edge = mover.Pieces[0].Body.ContactList; edge is not null;
            edge = edge.Next)
        {
            SolverContact c = edge.Contact;
            object a = c.FixtureA.Tag, b = c.FixtureB.Tag;
            bool straight = ReferenceEquals(a, own) && ReferenceEquals(b, other);
            bool turned = ReferenceEquals(a, other) && ReferenceEquals(b, own);
            if (!c.IsTouching || c.Manifold.PointCount == 0 || !straight && !turned) continue;
            // from a to b
            c.GetWorldManifold(out nkast.Aether.Physics2D.Common.Vector2 normal,
                out nkast.Aether.Physics2D.Common.FixedArray2<nkast.Aether.Physics2D.Common.Vector2> points);
            Vector3 away = new(normal.X, normal.Y, 0);
            // The solver's normal runs from a to b; it is turned where needed to point from the
            // other collider to the own one.
            contact = contact with { Point = ToWorld(points[0].ToNumerics(), own), Normal = turned ? away : -away };
            return;
        }
        MeasureWatched(ref contact, own, other);
    }

    /// <summary>
    /// Goes through the pairs of pieces and keeps the smallest gap, which is below zero where round
    /// shapes overlap: circles of radius 0.5 with centres 0.8 apart give -0.2.
    /// </summary>
    void MeasureWatched(ref Contact contact, Collider2D own, Collider2D other)
    {
        Span<Vector2> roomA = stackalloc Vector2[8], roomB = stackalloc Vector2[8];
        float least = float.MaxValue;
        foreach (Fixture f in own.Pieces)
            for (int i = 0; i < f.ProxyCount; i++)
                foreach (Fixture g in other.Pieces)
                    for (int j = 0; j < g.ProxyCount; j++)
                    {
                        Hull a = HullOf(f, i, roomA), b = HullOf(g, j, roomB);
                        float gap = a.Distance(b, out Vector2 here, out Vector2 there) - a.Radius - b.Radius;
                        if (gap >= least) continue;
                        least = gap;
                        // Where outlines overlap, the nearest points are one and give no
                        // direction. The bodies' centres of mass give it then, and up if these
                        // coincide too.
                        Vector2 way = here == there ? (f.Body.WorldCenter - g.Body.WorldCenter).ToNumerics() : here - there;
                        Vector2 normal = way == default ? Vector2.UnitY : Vector2.Normalize(way);
                        contact = contact with { Point = ToWorld(there + normal * b.Radius, own), Normal = new(normal, 0) };
                    }
    }

    /// <summary>
    /// Speed of b as seen from a, in world units; turning is not counted.
    /// </summary>
    Vector3 SpeedBetween(SolverBody a, SolverBody b) => new((b.LinearVelocity - a.LinearVelocity).ToNumerics() * UnitsPerMetre, 0);
}
