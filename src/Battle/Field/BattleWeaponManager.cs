namespace Ostra.Battle;

public class BattleWeaponManager : BattleComponent
{
    public BattleActorNode? leftWeapon, rightWeapon;
    [Runtime] public List<BattleActorNode> nodeList = [];

    /// <param name="pos">A weapon's id: 13 stands on the left.</param>
    public BattleActorNode? GetBattleWeaponNode(uint pos) => pos == 13 ? leftWeapon : rightWeapon;
}
