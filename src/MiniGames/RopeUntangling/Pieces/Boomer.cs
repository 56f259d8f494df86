/*
 * Shows a rope's remaining moves and ends in one of two ways. Init ties it to the rope's countdown
 * event; then BoomerJump lets it fall when the rope is free, or Explosion plays the effect. It
 * doesn't end the level, which SnarvelGame does a second later.
 */
namespace SnarvelMiniGame;

/// <summary>A bomb on a rope. It goes off when the rope was moved too often and is still caught.</summary>
public sealed class Boomer : Component
{
    const float ExplosionSeconds = 0.5f;

    public Rope? rope;
    /// <summary>Shows the moves that are left.</summary>
    public Text? text;
    public SceneObject? boomPartical, sparkPartical, boomerRope;
    public Body3D? rig;

    public void Init(int stepCount)
    {
        OnRopeMove(stepCount);
        // No gravity while it hangs on the rope; BoomerJump turns it on.
        if (rig != null) rig.GravityScale = 0;
        if (sparkPartical != null) sparkPartical.Active = true;
        if (rope == null) return;
        // Removed before it is added, so a repeated Init leaves one subscription.
        rope.OnChangeCurrentExplosionCountdown -= OnRopeMove;
        rope.OnChangeCurrentExplosionCountdown += OnRopeMove;
    }

    protected override void OnDestroyed()
    {
        if (rope != null) rope.OnChangeCurrentExplosionCountdown -= OnRopeMove;
    }

    public void OnRopeMove(int remainStep)
    {
        if (text != null) text.text = remainStep.ToString();
    }

    /// <summary>Its rope came free: it drops off.</summary>
    public void BoomerJump()
    {
        if (boomerRope != null) boomerRope.Active = false;
        if (sparkPartical != null) sparkPartical.Active = false;
        // The rider is switched off before the body gets its push, so that the two don't both move
        // the bomb.
        if (Get<RopeRider>() is { Alive: true } rider) rider.Enabled = false;
        if (rig == null || !SceneObject.ActiveInHierarchy) return;
        rig.GravityScale = 1;
        rig.Velocity += new Vector3(0, 2, 2);
    }

    public void Explosion()
    {
        if (sparkPartical != null) sparkPartical.Active = false;
        if (boomPartical == null) Log.Warning("No Particle");
        else
        {
            SnarvelEnter.PlaySound("explosion_slime");
            // The copy goes under the root, because the bomb itself is deactivated below and would
            // hide an effect among its children.
            SceneObject effect = Copy(boomPartical, Transform.Position + new Vector3(0, 0, -1), Quaternion.Identity, Transform.Root);
            effect.Active = true;
            Tween.After(ExplosionSeconds, () => Destroy(effect)).For(effect);
        }
        Log.Info("Boomwent");
        SceneObject.Active = false;
    }
}
