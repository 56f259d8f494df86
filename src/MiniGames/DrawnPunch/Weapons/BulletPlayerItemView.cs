/*
 * Launches the hero's shot and reports whom it strikes as PlayerATK with the shooter's damage. The
 * shot ignores the shooter's own colliders, and ClearData lets go of him.
 */
namespace DovrikEnter;

/// <summary>Shot by the hero.</summary>
public class BulletPlayerItemView(SceneObject item, BulletType type) : BulletView(item, type)
{
    public PlayerItemView? itemView;

    public void SetData(Transform muzzle, Vector3 way, PlayerItemView shooter)
    {
        Load(muzzle);
        itemView = shooter;
        float far = 1, force = 2000;
        // At 40 units far is 2, so the push is 4000, or 1200 for a gun; without a live target far
        // stays 1.
        if (shooter.TargetTR is { Alive: true } target) far = Vector3.Distance(target.Position, shooter.BodyTR.Position) / 20;
        if (shooter.weaponType == EnemyWeaponType.Gun) (dir, force) = (way, 600);
        rb.AddForce(dir * (far * force));
        foreach (Collider3D part in shooter.colliderList)
            if (part.Alive) collider.Ignore(part);
    }

    protected override void Hit(Collider other)
    {
        if (!IsPart(other)) return;
        isHit = true;
        Send.SendMsg(SendType.PlayerATK, other.BodyObject, itemView?.Damage ?? 0);
    }

    public override void ClearData()
    {
        base.ClearData();
        itemView = null;
    }
}
