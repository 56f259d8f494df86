namespace Ostra.Battle;

/// <summary>The twelve places of a battle, 0 to 5 below and 6 to 11 above, and the nodes that show them.</summary>
public class BattleActorManager : BattleComponent
{
    public List<BattleActorNode> nodeList = [];
    [Runtime] public Dictionary<int, BattleActorNode> nodes = [];
    [Runtime] public List<BattleActorNode> upNodes = [], downNodes = [];
    [Runtime] public int renderOrderBase;
    public Ostra.UI.PrefabAssets? backgrounds;
    /// <summary>Effects on the whole field aim here.</summary>
    public Transform? center;
    [Runtime] public Bounds sceneBounds;
    [Runtime] public BattleLayoutDescriptor? descriptor;

    public void RemapNodePosition(bool[] layout) => throw new NotImplementedException();
    public BattleActorNode? GetBattleActionNode(int pos) => nodes.GetValueOrDefault(pos);
    public BattleActorNode? GetNodeAtPosition(float x, float y) => throw new NotImplementedException();
    public List<BattleActorNode>? GetFriendNodes(BattleActorNode node) => throw new NotImplementedException();
    public List<BattleActorNode>? GetEnemyNodes(BattleActorNode node) => throw new NotImplementedException();
    public void ResolveCardSortingOrder() => throw new NotImplementedException();
}
