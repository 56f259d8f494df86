namespace Ostra.Battle;

/// <summary>Where weapons stand, and all who have no figure: one node for each side.</summary>
public class BattleWeaponManager : BattleComponent
{
    public BattleActorNode? leftWeapon, rightWeapon;
    [Runtime] public List<BattleActorNode?> nodeList = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        nodeList = [leftWeapon, rightWeapon];
    }

    public override void InitializeAfterLoad()
    {
        foreach (BattleActorNode? node in nodeList)
            if (node != null) node.JoinBattleSounds();
    }

    /// <param name="pos">A weapon's id: 13 stands on the left.</param>
    public BattleActorNode? GetBattleWeaponNode(uint pos) => pos == 13 ? leftWeapon : rightWeapon;
}
