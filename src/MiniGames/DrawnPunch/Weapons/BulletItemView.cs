/*
 * Launches an enemy's shot from a muzzle and reports what it does to the hero. SetData picks
 * between a push that the physics carry on and a straight tween, then makes the shot ignore the
 * enemies' colliders; Hit sends the shooter's damage as EnemyATK.
 */
namespace DovrikEnter;

/// <summary>Shot by an enemy.</summary>
public class BulletItemView(SceneObject item, BulletType type) : BulletView(item, type)
{
    public EnemyItemView? enemyItemView;

    public void SetData(Transform muzzle, Vector3 way, EnemyItemView shooter)
    {
        Load(muzzle);
        enemyItemView = shooter;
        Vector3 target = shooter.TargetTR is { Alive: true } hero ? hero.Position : Trans.Position + dir * 10;
        float force = 2000;
        if (shooter.weaponType is EnemyWeaponType.Cannon or EnemyWeaponType.Gun) (dir, force) = (way, 800);
        // The push grows with distance: at 34 units the factor is 2, so a cannon or gun shot gets
        // 1600 and others 4000. A standing crossbow shooter uses the tween below instead.
        if (shooter.IsCanMove || shooter.weaponType != EnemyWeaponType.CrossBow)
            rb.AddForce(dir * (Vector3.Distance(target, Trans.Position) / 17 * force));
        else
        {
            Vector3 near = target + new Vector3(Off(), Off(), Off());
            Trans.LookAt(near);
            Tween.Move(Trans, near, 0.5f).Eased(Ease.Linear);
        }
        foreach (EnemyItemView enemy in EnemyMgr.Instance.EnemyItemViewList)
            if (enemy.State is not (RoleState.None or RoleState.Die))
                foreach (Collider3D part in enemy.colliderList)
                    if (part.Alive) collider.Ignore(part);

        static int Off() => ToolMgr.Instance.Range(-2, 2);
    }

    protected override void Hit(Collider other)
    {
        if (Type == BulletType.Cannon) ParticleMgr.Instance.CreateParticle(ParticleType.Fx_cannon, Trans.Position);
        if (IsPart(other) && other.SceneObject.IsOn(Sides.Hero))
        {
            isHit = true;
            Send.SendMsg(SendType.EnemyATK, enemyItemView?.Damage ?? 0);
        }
        else if (Type == BulletType.Cannon && !IsPart(other)) ClearData();
    }
}
