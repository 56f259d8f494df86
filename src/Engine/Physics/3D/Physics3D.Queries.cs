using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>What a line meets.</summary>
public readonly record struct Hit3D(Collider3D Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>
/// Questions to the spatial world. They see every move and change made before, triggers too, and only look at the layers of the mask.
/// Lines don't notice what they begin in, nor the backs of meshes.
/// </summary>
public sealed partial class Physics3D
{
    readonly List<Hit3D> hits = [], underPointer = [];
    readonly List<IDynamicTreeProxy> near = [];
    int mask; // of the ray that is being followed
    DynamicTree.RayCastFilterPre? isSeen;
    DynamicTree.RayCastFilterPost? isFirst, collect;

    /// <summary>The first collider on a ray.</summary>
    public bool RayCast(Vector3 from, Vector3 direction, out Hit3D hit, float reach = float.PositiveInfinity, int layerMask = -1)
    {
        isFirst ??= IsFromOutside;
        bool met = Trace(from, ref direction, reach, layerMask, isFirst, out IDynamicTreeProxy? shape, out JVector normal,
            out float distance);
        hit = met ? new(OwnerOf(shape!), from + direction * distance, normal, distance) : default;
        return met;
    }

    /// <summary>All colliders on a ray, the nearest first, into a list that is cleared before.</summary>
    public void RayCastAll(Vector3 from, Vector3 direction, List<Hit3D> into, float reach = float.PositiveInfinity, int layerMask = -1)
    {
        hits.Clear();
        Trace(from, ref direction, reach, layerMask, collect ??= Collect, out _, out _, out _);
        into.Clear();
        foreach (Hit3D hit in hits) into.Add(hit with { Point = from + direction * hit.Distance });
        into.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));

        bool Collect(DynamicTree.RayCastResult result)
        {
            if (!IsFromOutside(result)) return false;
            Hit3D hit = new(OwnerOf(result.Entity!), default, result.Normal, result.Lambda);
            int known = 0; // a mesh may be met several times
            while (known < hits.Count && !ReferenceEquals(hits[known].Collider, hit.Collider)) known++;
            if (known == hits.Count) hits.Add(hit);
            else if (hit.Distance < hits[known].Distance) hits[known] = hit;
            return false; // refused, so that the search goes on behind it
        }
    }

    /// <summary>The first collider between two points.</summary>
    public bool LineCast(Vector3 from, Vector3 to, out Hit3D hit, int layerMask = -1) =>
        RayCast(from, to - from, out hit, Vector3.Distance(from, to), layerMask);

    public void LineCastAll(Vector3 from, Vector3 to, List<Hit3D> into, int layerMask = -1) =>
        RayCastAll(from, to - from, into, Vector3.Distance(from, to), layerMask);

    /// <summary>The collider that comes nearest to the middle of a sphere.</summary>
    public Collider3D? OverlapSphere(Vector3 center, float radius, int layerMask = -1) =>
        Overlap(SupportPrimitives.CreateSphere(radius), center, Quaternion.Identity, layerMask, null);

    public void OverlapSphereAll(Vector3 center, float radius, List<Collider3D> into, int layerMask = -1) =>
        Overlap(SupportPrimitives.CreateSphere(radius), center, Quaternion.Identity, layerMask, into);

    /// <summary>The collider that comes nearest to the middle of a box.</summary>
    public Collider3D? OverlapBox(Vector3 center, Vector3 size, Quaternion? rotation = null, int layerMask = -1) =>
        Overlap(SupportPrimitives.CreateBox(size / 2), center, rotation ?? Quaternion.Identity, layerMask, null);

    public void OverlapBoxAll(Vector3 center, Vector3 size, List<Collider3D> into, Quaternion? rotation = null, int layerMask = -1) =>
        Overlap(SupportPrimitives.CreateBox(size / 2), center, rotation ?? Quaternion.Identity, layerMask, into);

    public override void Cast(in Ray ray, float reach, int layerMask, List<RayHit> into)
    {
        RayCastAll(ray.Origin, ray.Direction, underPointer, reach, layerMask);
        foreach (Hit3D hit in underPointer)
            into.Add(new() { Object = hit.Collider.SceneObject, Position = hit.Point, Normal = hit.Normal, Distance = hit.Distance });
    }

    /// <summary>The shapes of all colliders in and around a box that let nothing through, into a list that is cleared before.</summary>
    internal void FindSolid(in Bounds box, int layerMask, List<RigidBodyShape> into)
    {
        Sync();
        into.Clear();
        near.Clear();
        solver.DynamicTree.Query(near, new JBoundingBox(box.Min, box.Max));
        foreach (IDynamicTreeProxy proxy in near)
            if (OwnerOf(proxy) is { Trigger: false } owner && (layerMask >> owner.SolverLayer & 1) != 0) into.Add((RigidBodyShape)proxy);
    }

    /// <summary>Whether an upright cylinder meets one of some shapes.</summary>
    internal static bool Obstruct(List<RigidBodyShape> shapes, Vector3 foot, float radius, float height)
    {
        SupportPrimitives.Cylinder form = SupportPrimitives.CreateCylinder(radius, height / 2);
        Vector3 middle = foot + new Vector3(0, height / 2, 0), reach = new(radius, height / 2, radius);
        JBoundingBox box = new(middle - reach, middle + reach);
        foreach (RigidBodyShape shape in shapes)
            if (!JBoundingBox.Disjoint(box, shape.WorldBoundingBox) && NarrowPhase.Overlap(form, shape, JQuaternion.Identity,
                shape.RigidBody.Orientation, middle, shape.RigidBody.Position)) return true;
        return false;
    }

    // ---- how they are answered ----

    bool Trace(Vector3 from, ref Vector3 direction, float reach, int layerMask, DynamicTree.RayCastFilterPost post,
        out IDynamicTreeProxy? shape, out JVector normal, out float distance)
    {
        Sync();
        (shape, normal, distance, mask) = (null, default, 0, layerMask);
        if (direction == default || reach <= 0) return false;
        direction = Vector3.Normalize(direction);
        return solver.DynamicTree.RayCast(from, direction, reach, isSeen ??= IsSeen, post, out shape, out normal, out distance);
    }

    bool IsSeen(IDynamicTreeProxy shape) => (mask >> OwnerOf(shape).SolverLayer & 1) != 0;

    static bool IsFromOutside(DynamicTree.RayCastResult hit) => hit.Normal != JVector.Zero;

    Collider3D? Overlap<T>(T form, Vector3 center, Quaternion rotation, int layerMask, List<Collider3D>? into) where T : ISupportMappable
    {
        Sync();
        into?.Clear();
        near.Clear();
        ShapeHelper.CalculateBoundingBox(form, rotation, center, out JBoundingBox box);
        solver.DynamicTree.Query(near, box);

        Collider3D? nearest = null;
        float least = float.MaxValue;
        foreach (IDynamicTreeProxy proxy in near)
        {
            RigidBodyShape shape = (RigidBodyShape)proxy;
            Collider3D c = OwnerOf(shape);
            if ((layerMask >> c.SolverLayer & 1) == 0
                || !NarrowPhase.Overlap(form, shape, rotation, shape.RigidBody.Orientation, center, shape.RigidBody.Position)) continue;
            if (into is not null)
            {
                if (!into.Contains(c)) into.Add(c);
                continue;
            }
            SupportPrimitives.Point middle = SupportPrimitives.CreatePoint();
            // it lies inside
            if (!shape.Distance(middle, JQuaternion.Identity, center, out _, out _, out _, out float distance)) distance = 0;
            if (distance < least) (least, nearest) = (distance, c);
        }
        return nearest;
    }

    internal static Bounds BoundsOf(RigidBody s) => s.Shapes.Count == 0 ? new(s.Position, default) : BoundsOf([.. s.Shapes]);

    internal static Bounds BoundsOf(List<RigidBodyShape> shapes)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (RigidBodyShape shape in shapes)
        {
            shape.CalculateBoundingBox(shape.RigidBody.Orientation, shape.RigidBody.Position, out JBoundingBox box);
            (min, max) = (Vector3.Min(min, box.Min), Vector3.Max(max, box.Max));
        }
        return Bounds.FromCorners(min, max);
    }
}
