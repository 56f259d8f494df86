/*
 * Builds a chain of scene objects from a table of bones and, if asked, gives each a box, a body
 * and a joint to its parent's body. The boxes start disabled and the bodies kinematic, so Animate
 * can turn the bones freely; GoLimp hands them to the physics and takes them back. Gap then
 * measures how well the joints hold. GoLimp needs a figure built with bodies.
 */
using System.Numerics;
using Engine;

/// <summary>An animated figure of ten bones, whose physics sleeps until it goes limp.</summary>
sealed class Trooper
{
    /// <param name="Place">Below its parent.</param>
    readonly record struct Bone(int Parent, Vector3 Place, Vector3 Way, float Width, float Swing, bool Hinge = false);

    /// <summary>
    /// A parent must stand above its children, because the constructor looks it up in Bones while
    /// filling it; -1 hangs the root on the figure itself. A bone's box is Way without signs, grown
    /// by Width and centred half way along: the fifth row gives 0.55 by 0.05 by 0.05, centred at x
    /// 0.25.
    /// </summary>
    static readonly Bone[] bones =
    [
        new(-1, new(0, 0.95f, 0), new(0, 0.1f, 0), 0.15f, 0),
        new(0, new(0, 0.15f, 0), new(0, 0.4f, 0), 0.16f, 25),
        new(1, new(0, 0.45f, 0), new(0, 0.1f, 0), 0.06f, 30),
        new(2, new(0, 0.1f, 0), new(0, 0.25f, 0), 0.12f, 30),
        new(1, new(0.22f, 0.38f, 0), new(0.5f, 0, 0), 0.05f, 90),
        new(1, new(-0.22f, 0.38f, 0), new(-0.5f, 0, 0), 0.05f, 90),
        new(0, new(0.1f, -0.05f, 0), new(0, -0.42f, 0), 0.07f, 60),
        new(0, new(-0.1f, -0.05f, 0), new(0, -0.42f, 0), 0.07f, 60),
        new(6, new(0, -0.45f, 0), new(0, -0.42f, 0), 0.06f, 0, true),
        new(7, new(0, -0.45f, 0), new(0, -0.42f, 0), 0.06f, 0, true),
    ];

    public readonly SceneObject Object = new("trooper");
    public readonly Transform[] Bones = new Transform[bones.Length];
    public readonly Vector3[] Homes = [.. bones.Select(b => b.Place)];
    readonly DrivenJoint3D[] joints = new DrivenJoint3D[bones.Length];

    public Trooper(Vector3 place, bool withBodies = true, float scale = 1)
    {
        Object.Transform.Position = place;
        for (int i = 0; i < bones.Length; i++)
        {
            Bone b = bones[i];
            SceneObject o = new("bone" + i, b.Parent < 0 ? Object.Transform : Bones[b.Parent]);
            (Bones[i], o.Transform.LocalPosition) = (o.Transform, b.Place);
            if (!withBodies) continue;
            // A capsule along y would lie across the arms: their bones are boxes.
            BoxCollider3D shape = o.Add<BoxCollider3D>();
            (shape.Size, shape.Offset) = (Vector3.Abs(b.Way) + new Vector3(b.Width), b.Way / 2);
            Body3D body = o.Add<Body3D>();
            (body.Kind, body.Mass, body.AngularDamping) = (BodyKind.Kinematic, 1, 1);
            DrivenJoint3D joint = joints[i] = o.Add<DrivenJoint3D>();
            if (b.Parent >= 0) joint.Connected = Bones[b.Parent].Get<Body3D>();
            (joint.Hinge, joint.Bend, joint.Swing, joint.Twist, joint.Drive) = (b.Hinge, new(0, 130), b.Swing, new(-20, 20), new(0, 0.5f));
            shape.Enabled = false;
        }
        // Scaled last, so that the whole finished chain, bodies and joints included, takes the
        // scale from its top.
        Object.Transform.LocalScale = new(scale);
    }

    /// <summary>What clips do.</summary>
    public void Animate(float time)
    {
        // Set from the time alone, so nothing adds up between calls; i shifts the wave from bone
        // to bone, within 0.4 radians either way.
        for (int i = 0; i < Bones.Length; i++)
            Bones[i].LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, 0.4f * MathF.Sin(time * 6 + i));
    }

    public void GoLimp(bool limp, Vector3 push = default)
    {
        foreach (DrivenJoint3D joint in joints)
        {
            Body3D body = joint.Get<Body3D>()!;
            joint.Collide = limp;
            joint.Get<BoxCollider3D>()!.Enabled = limp;
            body.Kind = limp ? BodyKind.Dynamic : BodyKind.Kinematic;
            body.Velocity = default;
        }
        // Pushed only after the loop, which clears the velocities and makes the bodies dynamic.
        if (push != default) Bones[2].Get<Body3D>()!.AddForce(push);
    }

    /// <summary>How far the worst joint is pulled apart.</summary>
    public float Gap
    {
        get
        {
            float gap = 0;
            // Compares with the Place in the table, not the current local position, which would
            // follow the bone and hide a gap. The root has no parent, so counting starts at 1.
            for (int i = 1; i < bones.Length; i++)
                gap = MathF.Max(gap, Vector3.Distance(Bones[i].Position, Bones[bones[i].Parent].TransformPoint(bones[i].Place)));
            return gap;
        }
    }
}
