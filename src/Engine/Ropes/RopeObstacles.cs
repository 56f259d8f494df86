/*
 * Keeps ropes out of solid 3D colliders by standing in a plane for each collider near a point of a
 * rope. Gather comes first, as it fills the shapes that Find tests against the ropes; Find turns
 * them into touches, and Solve pushes particles out of those planes. Solve makes no collision
 * tests of its own, so it can run repeatedly on the same touches while the particles move.
 */
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>
/// What stands in the way of ropes: solid 3D colliders. For the length of a step each point that is near one has a plane to stay above.
/// </summary>
sealed class RopeObstacles
{
    struct Touch
    {
        public int Particle;
        public float Share; // how far the point lies on the way to the next particle
        public Vector4 Normal;
        public float Height, Friction;
    }

    readonly List<RigidBodyShape> shapes = [];
    Touch[] touches = new Touch[64];
    int count, lastState;

    /// <summary>Looks for colliders around the ropes. True if any of them came, went or moved since the last look.</summary>
    public bool Gather(ReadOnlySpan<Vector4> particles, float radius, int layerMask)
    {
        // Needs at least one particle, as the box grows from the first.
        Vector4 min = particles[0], max = min;
        foreach (Vector4 p in particles) (min, max) = (Vector4.Min(min, p), Vector4.Max(max, p));
        Bounds around = Bounds.FromCorners(min.AsVector3(), max.AsVector3());
        around.Expand(radius * 10);
        World.Current.Physics3D.FindSolid(around, layerMask, shapes);
        // Ids and poses are folded into one number, so a shape that stays but moves or turns
        // counts as a change too.
        HashCode state = new();
        foreach (RigidBodyShape shape in shapes)
        {
            state.Add(shape.ShapeId);
            state.Add(shape.RigidBody.Position);
            state.Add(shape.RigidBody.Orientation);
        }
        int now = state.ToHashCode();
        bool changed = now != lastState;
        lastState = now;
        return changed;
    }

    /// <param name="farthest">How far anything can come in a step.</param>
    public void Find(RopeSolver solver, float farthest)
    {
        count = 0;
        if (shapes.Count == 0) return;
        Vector4[] at = solver.Positions, speeds = solver.Velocities;
        foreach (RopeBody rope in solver.Ropes)
        {
            // Spacing 0.25 at radius 0.1 gives 2.5, rounded up to 3 points on each piece, at
            // shares 0, 1/3 and 2/3.
            int points = Math.Clamp((int)MathF.Ceiling(rope.Spacing / rope.Radius), 1, 4); // so that nothing thin slips in between
            for (int i = rope.First; i < rope.First + rope.ParticleCount; i++)
            {
                float reach = rope.Radius * 1.5f + MathF.Min(farthest, speeds[i].Length() * Clock.FixedStep);
                // No piece begins at the last particle; i + 1 would belong to another rope or to
                // none.
                bool isLast = i + 1 == rope.First + rope.ParticleCount;
                for (int n = 0; n < (isLast ? 1 : points); n++)
                {
                    float share = n / (float)points;
                    Vector3 place = (share == 0 ? at[i] : Vector4.Lerp(at[i], at[i + 1], share)).AsVector3();
                    foreach (RigidBodyShape shape in shapes) Meet(shape, place, reach, i, share, rope);
                }
            }
        }
    }

    void Meet(RigidBodyShape shape, Vector3 place, float reach, int particle, float share, RopeBody rope)
    {
        JBoundingBox box = shape.WorldBoundingBox;
        if (Vector3.Clamp(place, box.Min, box.Max) is var near && Vector3.DistanceSquared(near, place) > reach * reach) return;
        SupportPrimitives.Point point = SupportPrimitives.CreatePoint();
        if (!NarrowPhase.Collision(point, shape, JQuaternion.Identity, shape.RigidBody.Orientation, place, shape.RigidBody.Position,
                out _, out JVector onShape, out JVector normal, out float depth) || -depth > reach) return;
        if (count == touches.Length) Array.Resize(ref touches, count * 2);
        // The normal found points from the rope's point towards the shape; turned round, it shows
        // the way out.
        Vector3 up = -(Vector3)normal;
        // For a floor at y = 0 and radius 0.1, Height is 0.1: the plane holds the rope's middle,
        // not its skin.
        touches[count++] = new()
        {
            Particle = particle, Share = share, Normal = new(up, 0), Height = Vector3.Dot(up, onShape) + rope.Radius,
            Friction = (rope.Friction + Physics3D.OwnerOf(shape).Friction) * 0.5f,
        };
    }

    public void Solve(RopeSolver solver)
    {
        Vector4[] at = solver.Positions, before = solver.Before;
        float[] movable = solver.Movable;
        for (int n = 0; n < count; n++)
        {
            ref Touch touch = ref touches[n];
            int i = touch.Particle, next = touch.Share > 0 ? i + 1 : i;
            Vector4 place = Vector4.Lerp(at[i], at[next], touch.Share);
            float depth = touch.Height - Vector4.Dot(place, touch.Normal);
            // Squared shares make the point itself move by the whole depth: halfway between two
            // particles of movable 1 the weight is 0.5, so each moves by depth / 0.5 * 0.5.
            float weight = movable[i] * (1 - touch.Share) * (1 - touch.Share) + (next > i ? movable[next] * touch.Share * touch.Share : 0);
            if (depth <= 0 || weight < 1e-6f) continue;
            Vector4 slid = place - Vector4.Lerp(before[i], before[next], touch.Share);
            slid -= touch.Normal * Vector4.Dot(slid, touch.Normal);
            // At depth 0.06 and friction 0.5, up to 0.03 of the slide along the plane is taken
            // back; a shorter slide is undone entirely.
            float way = slid.Length(), held = depth * touch.Friction;
            Vector4 push = (touch.Normal * depth - (way <= held ? slid : slid * (held / way))) / weight;
            at[i] += push * (movable[i] * (1 - touch.Share));
            if (next > i) at[next] += push * (movable[next] * touch.Share);
        }
    }
}
