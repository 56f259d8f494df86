/*
 * Builds a standing figure out of bodies and driven joints for the physics tests, and measures it.
 * The static table describes the figure at rest, and the constructor turns each row into an object
 * with a collider, a body and a joint to its parent. Parts and Joints share the table's indices,
 * which the constants name, so the rows, the constants and the index checks in the code have to
 * change together. Stiffen and Slacken set how strongly the joints pull towards the stance, while
 * Gap and Momentum read the state after steps.
 */
using System.Numerics;
using Engine;

/// <summary>Fifteen driven bodies, 3 units tall and 12 heavy, that look along z with their feet on the ground.</summary>
sealed class Boxer
{
    public const int Hips = 0, Chest = 1, Head = 2, Foot = 11, RightHand = 13;

    /// <param name="Limit">Degrees of swing; elbows (14x) and knees (below 0) are hinges.</param>
    readonly record struct Part(int Parent, char Form, Vector3 Centre, Vector3 Size, float JointY, float Mass, float Limit, float Stance);

    /// <summary>
    /// A parent has to stand above its children, as the constructor connects to bodies already
    /// made; -1 is for the hips, which have none. Centres and JointY are heights in the standing
    /// figure, not relative to the parent. The form is b for a box, o for a ball with Size.Y as its
    /// diameter, and anything else for a capsule Size.X thick and Size.Y high.
    /// </summary>
    static readonly Part[] parts =
    [
        new(-1, 'b', new(0, 1.50f, 0), new(0.50f, 0.30f, 0.32f), 1.50f, 2.5f, 0, 0),
        new(0, 'b', new(0, 2.05f, 0), new(0.62f, 0.70f, 0.36f), 1.68f, 2.5f, 30, 0),
        new(1, 'o', new(0, 2.75f, 0), new(0.55f), 2.45f, 0.8f, 40, 0),
        new(1, 'c', new(0.42f, 2.02f, 0), new(0.20f, 0.56f, 0.20f), 2.28f, 0.4f, 110, 35),
        new(3, 'c', new(0.42f, 1.52f, 0), new(0.18f, 0.50f, 0.18f), 1.76f, 0.3f, 140, 90),
        new(1, 'c', new(-0.42f, 2.02f, 0), new(0.20f, 0.56f, 0.20f), 2.28f, 0.4f, 110, -35),
        new(5, 'c', new(-0.42f, 1.52f, 0), new(0.18f, 0.50f, 0.18f), 1.76f, 0.3f, 140, -90),
        new(0, 'c', new(0.17f, 1.08f, 0), new(0.24f, 0.64f, 0.24f), 1.38f, 0.9f, 80, -8),
        new(7, 'c', new(0.17f, 0.48f, 0), new(0.20f, 0.62f, 0.20f), 0.78f, 0.7f, -140, -14),
        new(0, 'c', new(-0.17f, 1.08f, 0), new(0.24f, 0.64f, 0.24f), 1.38f, 0.9f, 80, 22),
        new(9, 'c', new(-0.17f, 0.48f, 0), new(0.20f, 0.62f, 0.20f), 0.78f, 0.7f, -140, -12),
        new(8, 'b', new(0.17f, 0.09f, 0.08f), new(0.24f, 0.18f, 0.50f), 0.16f, 0.5f, 35, 22),
        new(10, 'b', new(-0.17f, 0.09f, 0.08f), new(0.24f, 0.18f, 0.50f), 0.16f, 0.5f, 35, -10),
        new(4, 'o', new(0.42f, 1.16f, 0), new(0.30f), 1.28f, 0.15f, 35, 0),
        new(6, 'o', new(-0.42f, 1.16f, 0), new(0.30f), 1.28f, 0.15f, 35, 0),
    ];

    public readonly Body3D[] Parts = new Body3D[parts.Length];
    public readonly DrivenJoint3D[] Joints = new DrivenJoint3D[parts.Length];

    public Boxer(Vector3 place)
    {
        for (int i = 0; i < parts.Length; i++)
        {
            Part p = parts[i];
            SceneObject o = new("part" + i);
            o.Transform.Position = p.Centre + place;
            Collider3D shape;
            if (p.Form == 'b') (shape = o.Add<BoxCollider3D>()).Get<BoxCollider3D>()!.Size = p.Size;
            else if (p.Form == 'o') (shape = o.Add<SphereCollider3D>()).Get<SphereCollider3D>()!.Radius = p.Size.Y / 2;
            else
            {
                CapsuleCollider3D capsule = o.Add<CapsuleCollider3D>();
                (shape, capsule.Radius, capsule.Height) = (capsule, p.Size.X / 2, p.Size.Y);
            }
            shape.Friction = 0.6f;
            Body3D body = Parts[i] = o.Add<Body3D>();
            (body.Mass, body.Damping, body.AngularDamping, body.CanSleep) = (p.Mass, 0.5f, 1.5f, false);
            DrivenJoint3D joint = Joints[i] = o.Add<DrivenJoint3D>();
            if (p.Parent >= 0) joint.Connected = Parts[p.Parent];
            // The joint in the part's own space. For a foot that is 0.16 - 0.09 = 0.07 up and 0.08
            // back, under the shin, since the foot's centre lies in front of it.
            joint.Anchor = new(0, p.JointY - p.Centre.Y, -p.Centre.Z);
            // A limit of 140 either way marks elbows and knees.
            joint.Hinge = MathF.Abs(p.Limit) == 140;
            // The sign says which way it bends: an elbow from -140 to 5, a knee from -5 to 140.
            // The 5 degrees are slack beyond straight.
            joint.Bend = p.Limit > 0 ? new(-p.Limit, 5) : new(-5, -p.Limit);
            (joint.Swing, joint.Twist, joint.Response) = (p.Limit, new(-40, 40), i == 0 ? 0.2f : 0.1f);
            // The left arm's axes are turned half about z, so that the same numbers with the sign of x changed mirror the right one's.
            if (i is 5 or 6 or 14) joint.Frame = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);
            // A turn by Stance degrees about x, as a quaternion that isn't of unit length: the
            // tangent of half the angle over a w of 1. For 90 degrees it is 1, 0, 0, 1.
            joint.Target = new(MathF.Tan(p.Stance * MathF.PI / 360), 0, 0, 1);
        }
        Stiffen();
    }

    public void Stiffen() => Drive(5000, 500);
    public void Slacken() => Drive(25, 25);

    void Drive(float hips, float limbs)
    {
        // The chest at 1500 and the hands at 500 keep their strength whatever is passed in, so a
        // slackened figure goes weak only in the hips, neck, arms and legs.
        for (int i = 0; i < Joints.Length; i++) Joints[i].Drive = new(i switch { 0 => hips, 1 => 1500, > 12 => 500, _ => limbs });
    }

    /// <summary>How far the worst joint is pulled apart.</summary>
    public float Gap
    {
        get
        {
            float gap = 0;
            for (int i = 1; i < parts.Length; i++)
            {
                Part own = parts[i], other = parts[own.Parent];
                // The resting figure isn't turned, so the joint's place minus a part's centre is
                // its place in that part. Seen from the part and from its parent it should be the
                // same point in the world; the distance is the gap.
                Vector3 joint = new(own.Centre.X, own.JointY, 0), here = Parts[i].Transform.TransformPoint(joint - own.Centre);
                gap = MathF.Max(gap, Vector3.Distance(here, Parts[own.Parent].Transform.TransformPoint(joint - other.Centre)));
            }
            return gap;
        }
    }

    public Vector3 Momentum
    {
        get
        {
            Vector3 sum = default;
            foreach (Body3D part in Parts) sum += part.Velocity * part.Mass;
            return sum;
        }
    }
}
