using nkast.Aether.Physics2D.Collision;
using nkast.Aether.Physics2D.Collision.Shapes;
using nkast.Aether.Physics2D.Common;
using Place = nkast.Aether.Physics2D.Common.Transform;
using Vector2 = System.Numerics.Vector2;

namespace Engine;

enum Meets { All, Circles, Polygons }

/// <summary>
/// The solver's chain, mended: the solver forgets a chain's radius when it looks for what is near, and when a polygon touches it.
/// So a thick line is there twice, with its radius for circles, and as a thin outline for polygons.
/// </summary>
sealed class ChainLine : ChainShape
{
    public Meets Meets { get; }

    ChainLine(Vertices points, bool closed, float radius, Meets meets) : base(points, closed) => (Radius, Meets) = (radius, meets);

    public static IEnumerable<ChainLine> Make(Vertices points, bool closed, float radius)
    {
        const float Thin = nkast.Aether.Physics2D.Settings.PolygonRadius;
        yield return new(points, closed, MathF.Max(radius, Thin), radius > Thin ? Meets.Circles : Meets.All);
        if (radius <= Thin) yield break;
        float side = radius - Thin;
        if (closed)
        {
            yield return new(Beside(points, true, side), true, Thin, Meets.Polygons);
            yield return new(Beside(points, true, -side), true, Thin, Meets.Polygons);
            yield break;
        }
        Vertices outline = Beside(points, false, side), back = Beside(points, false, -side);
        back.Reverse();
        outline.AddRange(back);
        yield return new(outline, true, Thin, Meets.Polygons);
    }

    /// <summary>A line that runs beside another one, to its left; an open one begins and ends that much further out.</summary>
    static Vertices Beside(Vertices points, bool closed, float distance)
    {
        Vertices beside = new(points.Count);
        for (int i = 0; i < points.Count; i++)
        {
            Vector2 here = points[i].ToNumerics();
            bool first = !closed && i == 0, last = !closed && i == points.Count - 1;
            Vector2 after = last ? default : Vector2.Normalize(points[(i + 1) % points.Count].ToNumerics() - here);
            Vector2 before = first ? after : Vector2.Normalize(here - points[(i + points.Count - 1) % points.Count].ToNumerics());
            if (last) after = before;
            Vector2 corner = Left(before) + Left(after); // longer the sharper the corner, up to twice the distance
            Vector2 place = here + corner * (distance / MathF.Max(1 + Vector2.Dot(before, after), 0.5f));
            if (first) place -= after * MathF.Abs(distance);
            if (last) place += before * MathF.Abs(distance);
            beside.Add(place.ToSolver());
        }
        return beside;

        static Vector2 Left(Vector2 v) => new(-v.Y, v.X);
    }

    public override void ComputeAABB(out AABB box, ref Place place, int child)
    {
        base.ComputeAABB(out box, ref place, child);
        box.LowerBound -= new nkast.Aether.Physics2D.Common.Vector2(Radius);
        box.UpperBound += new nkast.Aether.Physics2D.Common.Vector2(Radius);
    }

    public override Shape Clone() => this; // the solver copies what it is given; nobody else has this one
}
