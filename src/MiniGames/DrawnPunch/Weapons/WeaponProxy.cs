namespace DovrikEnter;

/// <summary>Knows a fighter's weapon: what an enemy holds, or the hidden one that is copied when the hero takes one up.</summary>
public class WeaponProxy : Component
{
    public ColliderProxy? colliderProxy;
    public SceneObject? weaponGO;

    public void ReleaseWeapon()
    {
        if (colliderProxy is { Alive: true } held) Destroy(held.Get<FixedJoint3D>());
    }
}
