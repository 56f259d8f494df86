using Ostra.UI;

namespace Ostra.Battle;

/// <summary>The twelve places of a battle, 0 to 5 below and 6 to 11 above, and the nodes that show them.</summary>
public class BattleActorManager : BattleComponent
{
    const int positions = 12, rowLength = 3;

    public List<BattleActorNode> nodeList = [];
    [Runtime] public Dictionary<int, BattleActorNode> nodes = [];
    [Runtime] public List<BattleActorNode> upNodes = [], downNodes = [];
    [Runtime] public int renderOrderBase;
    public PrefabAssets? backgrounds;
    /// <summary>Effects on the whole field aim here.</summary>
    public Transform? center;
    [Runtime] public Bounds sceneBounds;
    [Runtime] public BattleLayoutDescriptor? descriptor;

    protected override void OnCreated()
    {
        base.OnCreated();
        descriptor = Get<BattleLayoutDescriptor>();
        downNodes = [.. nodeList.Take(positions / 2)];
        upNodes = [.. nodeList.Skip(positions / 2).Take(positions / 2)];
        for (int i = 0; i < nodeList.Count; i++)
        {
            if (nodeList[i] == null) continue;
            nodes[i] = nodeList[i];
            nodeList[i].Position = i;
        }
    }

    /// <summary>
    /// Gives each position its node as the layout says. One who stands where the layout has no node borrows a free one of his row.
    /// </summary>
    /// <param name="layout">Which of the twelve positions are taken.</param>
    public void RemapNodePosition(bool[] layout)
    {
        if (descriptor == null) return;
        BattleActorNode?[] at = new BattleActorNode?[positions];
        for (int i = 0; i < positions && i < descriptor.nodeMap.Length; i++) at[i] = nodeList.ElementAtOrDefault(descriptor.nodeMap[i]);
        for (int row = 0; row < positions; row += rowLength)
        {
            int without = -1, free = -1;
            for (int i = row; i < row + rowLength; i++)
            {
                if (at[i] == null && layout[i]) without = i;
                if (at[i] != null && !layout[i]) free = i;
            }
            if (without >= 0 && free >= 0) (at[without], at[free]) = (at[free], null);
        }

        nodes.Clear();
        foreach (BattleActorNode node in nodeList)
            if (node != null) node.Position = -1;
        for (int i = 0; i < positions; i++)
        {
            if (at[i] is not { Alive: true } node) continue;
            nodes[i] = node;
            // Where one row serves as front and back, a node may stand for two positions: the one that is taken counts.
            if (layout[i] || node.Position < 0 || !layout[node.Position]) node.Position = i;
        }
    }

    public override void InitializeAfterLoad()
    {
        sceneBounds = new(Transform.Position, default);
        foreach (BattleActorNode node in nodeList)
        {
            if (node == null) continue;
            sceneBounds.Encapsulate(node.gridBounds);
            node.JoinBattleSounds();
        }
    }

    public override void Clear()
    {
        foreach (BattleActorNode node in nodes.Values) node.Clear();
        renderOrderBase = 0;
    }

    public override void NotifyDead(Role role) { if (role.node != null) role.node.NotifyDead(); }
    public override void NotifyRevive(Role role) { if (role.node != null) role.node.NotifyRevive(); }

    /// <summary>After the cells moved.</summary>
    internal void CaptureCells()
    {
        foreach (BattleActorNode node in nodeList)
            if (node != null && node.SceneObject.ActiveInHierarchy) node.CaptureCell(); // a layout hides those that it has no use for
    }

    public BattleActorNode? GetBattleActionNode(int pos) => nodes.GetValueOrDefault(pos);

    /// <summary>By a point of the world.</summary>
    public BattleActorNode? GetNodeAtPosition(float x, float y) => nodeList.Find(node => node != null && node.Intersect(x, y));

    public List<BattleActorNode>? GetFriendNodes(BattleActorNode node) =>
        node.Position < 0 ? null : node.Position < positions / 2 ? downNodes : upNodes;

    public List<BattleActorNode>? GetEnemyNodes(BattleActorNode node) =>
        node.Position < 0 ? null : node.Position < positions / 2 ? upNodes : downNodes;

    /// <summary>The first one if there is no name.</summary>
    public SceneObject? GetBackground(string? name) => backgrounds == null ? null
        : !string.IsNullOrEmpty(name) ? backgrounds.GetPrefabByName(name)
        : backgrounds.GetPrefabCount() > 0 ? backgrounds.GetPrefabByIndex(0) : null;

    /// <summary>A band of the drawing order for whoever asks.</summary>
    public int AssignRenderOrder(int window) => renderOrderBase += window;

    /// <summary>Draws all heroes anew one over another, by the order of their nodes.</summary>
    public void ResolveCardSortingOrder()
    {
        foreach (BattleActorNode node in nodeList.Where(static node => node != null).OrderBy(static node => node.order))
            node.AutoAssignRenderOrder();
    }
}
