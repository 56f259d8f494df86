/*
 * Turns the common enemy into a boss by overriding its numbers, blood, punches and death. Weapon
 * hits come through BossWeaponProxy and go on to ColliderEvent, from Init until ClearData. SetData
 * needs the weapons that Init found, to let them pass through other enemies.
 */
namespace DovrikEnter;

/// <summary>Bears more than all others together, with an axe in each hand. Who stands too close for them gets his fists.</summary>
public class EnemyBossItemView : EnemyItemView
{
    public const string COLOR_BOSS_ALIVE = "8D45F8FF";

    public BossWeaponProxy? bossWeaponProxy;
    public float BloodMul = 20;

    protected override string Alive => COLOR_BOSS_ALIVE;

    public override void Init(SceneObject item)
    {
        base.Init(item);
        bossWeaponProxy = item.Get<BossWeaponProxy>();
        // ClearData takes this off again; otherwise a second Init of this view on the same object
        // would count each hit twice.
        if (bossWeaponProxy is { Alive: true } weapons) weapons.playerEnter += OnPlayerEnter;
        (radius, totalAtkTime, Damage, MoveSpeed) = (2, 0.8f, 10, 1);
        defaultForce = 20; // whom he strikes often mustn't fly out of the ring each time
    }

    public override void AddListen() => Listen(controller!);

    public override void SetData(Transform spawn)
    {
        base.SetData(spawn);
        if (bossWeaponProxy is not { Alive: true } weapons) return;
        foreach (Transform weapon in weapons.weaponList)
            foreach (Collider3D blade in weapon.GetAllInChildren<Collider3D>(true))
                foreach (EnemyItemView enemy in EnemyMgr.Instance.GetActiveEnemy())
                    if (enemy.State != RoleState.Die)
                        foreach (Collider3D part in enemy.colliderList)
                            if (part.Alive && part != blade) blade.Ignore(part);
    }

    /// <summary>
    /// With BloodMul at 20, 100 becomes 2000 before the base gets it; a fraction is cut off.
    /// </summary>
    public override void SetBlood(int blood) => base.SetBlood((int)(blood * BloodMul));
    public override void SetWeapon(EnemyWeaponType weapon) => weaponType = weapon;
    public override void SetBloodHeigh() => PutBlood(4.2f);

    public override void TryPunch()
    {
        // One check covers both fists, so they strike together.
        if (!PlayerMgr.Instance.IsPlayerMove || State != RoleState.ATK || !IsDue(totalAtkTime)) return;
        Punch(PunchType.Right);
        Punch(PunchType.Left);
    }

    void OnPlayerEnter(SceneObject struck) => ColliderEvent(struck);

    public override void Death()
    {
        if (State is RoleState.None or RoleState.Idle or RoleState.Die) return;
        // Set before Fall, so that a repeated call ends at the check above.
        State = RoleState.Die;
        Fall();
    }

    public override void ClearData()
    {
        if (bossWeaponProxy is { Alive: true } weapons) weapons.playerEnter -= OnPlayerEnter;
        base.ClearData();
    }
}
