/*
 * Throws a box away from the hero part that touches it, plays its knock, and starts a two-second
 * wait before smoke replaces it. The fixed update hides it earlier if it has fallen to HIDE_HEIGH.
 */
namespace DovrikEnter;

/// <summary>A box that flies away when the hero hits it.</summary>
public class BoxProxy : Component, IContactBegin
{
    public const float HIDE_HEIGH = -1;
    const float Force = 50;

    [Runtime] public Body3D? rb;

    protected override void OnCreated() => rb = Get<Body3D>();

    public void OnContactBegin(Contact contact)
    {
        if (contact.Other is not { Alive: true } other || !other.SceneObject.IsOn(Sides.Hero)
            || other.SceneObject.Tag is not ("Player" or Sides.Tag or "Skill")) return;
        // A part directly below an object with "cannon" in its name doesn't set the box off.
        if (other.Transform.Parent is { Alive: true } above && above.Name.Contains("cannon")) return;
        if (rb is { Alive: true } body) body.AddImpulse(Sides.Way(other.Transform.Position, Transform.Position) * Force);
        if (Get<SoundSource>() is { Alive: true, Playing: false } knock) knock.Play();
        StartRoutine(Vanish());
    }

    IEnumerator Vanish()
    {
        yield return Wait.Seconds(2);
        ParticleMgr.Instance.CreateParticle(ParticleType.Smoke, Transform.Position);
        SceneObject.Active = false;
    }

    protected override void OnFixedUpdate()
    {
        if (Transform.Position.Y <= HIDE_HEIGH) SceneObject.Active = false;
    }
}
