/*
 * Sends one bullet message per barrel on every start, with no guard against repeats.
 */
namespace DovrikEnter;

/// <summary>Shoots from all its barrels, each time.</summary>
public class CannonTrap : ITrap
{
    public int Damage = 2000;

    [Runtime] public List<TrapBulletProxy> trapList = [];

    /// <summary>
    /// Barrels are gathered once, so one added later doesn't shoot.
    /// </summary>
    protected override void OnCreated() => trapList = [.. GetAllInChildren<TrapBulletProxy>()];

    public override void TrapStart()
    {
        foreach (TrapBulletProxy barrel in trapList)
            Send.SendMsg(SendType.CreateTrapCannonBullet, BulletType.Cannon, barrel.Transform, Damage);
    }
}
