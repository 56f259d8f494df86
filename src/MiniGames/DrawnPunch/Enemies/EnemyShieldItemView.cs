/*
 * Keeps an enemy behind a shield held up with both hands, and lets him punch and hurt only while
 * isWeaponBreak is set.
 */
namespace DovrikEnter;

/// <summary>Stands behind his shield, and never strikes.</summary>
public class EnemyShieldItemView : EnemyItemView
{
    const float Height = -0.2f;

    public override void SetWeapon(EnemyWeaponType weapon)
    {
        // Leaves radius as it is, so his reach stays the 1 of the base.
        weaponType = weapon;
        PutWeaponNotDown();
        Show(weapon);
    }

    public override void PutWeaponNotDown()
    {
        if (controller is not { Alive: true } fighter) return;
        fighter.PunchNotDown(PunchType.Right, Height);
        fighter.PunchNotDown(PunchType.Left, Height);
    }

    public override void PutWeaponDown()
    {
        if (controller is not { Alive: true } fighter) return;
        fighter.PunchDown(PunchType.Right);
        fighter.PunchDown(PunchType.Left);
    }

    public override void TryPunch()
    {
        // IsDue comes last, so the second between blows is counted only while the rest holds.
        if (PlayerMgr.Instance.IsPlayerMove && isWeaponBreak && State == RoleState.ATK && IsDue(totalAtkTime)) Punch(PunchType.Right);
    }

    public override void ColliderEvent(SceneObject struck)
    {
        if (isWeaponBreak) base.ColliderEvent(struck);
    }
}
