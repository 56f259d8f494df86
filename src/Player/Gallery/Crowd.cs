using System.Numerics;
using Engine;

namespace Ostra.Player.Gallery;

/// <summary>Leads the figures right below it: they move together, fall as if something hit them, and stand up again.</summary>
public sealed class Crowd : Component
{
    /// <summary>The speed at which a falling figure is thrown, as it looks; the blow meets its neck.</summary>
    public Vector3 push = new(0, 3, -3.5f);

    /// <summary>Switches a bool of all animators, in place of the one before.</summary>
    public void Move(string name)
    {
        foreach (Animator animator in GetAllInChildren<Animator>())
        {
            if (animator.Controller == null) continue;
            foreach (AnimatorParameter p in animator.Controller.bools) animator.SetBool(p.name, p.name == name);
        }
    }

    public void Fall() => GoLimp(true);
    public void Rise() => GoLimp(false);

    void GoLimp(bool limp)
    {
        foreach (Animator animator in GetAllInChildren<Animator>())
        {
            DrivenJoint3D[] joints = animator.GetAllInChildren<DrivenJoint3D>();
            if (joints.Length == 0 && animator.Controller != null && animator.Controller.bools.Exists(b => b.name == "Die"))
                animator.SetBool("Die", limp); // who has no bodies plays it
            if (joints.Length == 0 || animator.Enabled != limp) continue;
            animator.Enabled = !limp;
            float mass = 0;
            foreach (DrivenJoint3D joint in joints)
            {
                Body3D body = joint.Get<Body3D>()!;
                joint.Collide = limp;
                joint.Get<Collider3D>()!.Enabled = limp;
                body.Kind = limp ? BodyKind.Dynamic : BodyKind.Kinematic;
                body.Velocity = default;
                mass += body.Mass;
            }
            if (!limp) continue;
            Vector3 force = Vector3.Transform(push, animator.Transform.Rotation) * mass / Clock.FixedStep;
            animator.GetBone(BodyPart.Head)!.Get<Body3D>()!.AddForce(force);
        }
    }

    public void Slow(bool on) => Clock.Scale = on ? 0.1f : 1;

    protected override void OnDestroyed() => Clock.Scale = 1;
}
