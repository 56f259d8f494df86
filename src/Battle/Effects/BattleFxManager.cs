/*
 * Routes buff effects to one BuffFxController per actor node, made at the node's first buff and
 * kept in buffFx for later ones. Adding a buff also looks up the current player's DimPlane and
 * hands it to the controller, which picks and plays the effect. A death clears one node, while
 * battle end, Reset and Clear empty all controllers.
 */
namespace Ostra.Battle;

/// <summary>Effects that last as long as buffs.</summary>
public class BattleFxManager : BattleComponent
{
    [Runtime] public Dictionary<BattleActorNode, BuffFxController> buffFx = [];
    DimPlaneRenderer? dimPlaneRenderer;

    protected override void OnStart() => InitializeDimPlane();

    /// <summary>Other players use the field after this one.</summary>
    public void InitializeDimPlane()
    {
        if (hub == null || hub.player == null) return;
        // A plane found earlier counts only while it is a child of the current player; otherwise
        // it is looked up again.
        if (dimPlaneRenderer != null && dimPlaneRenderer.Transform.Parent == hub.player.Transform) return;
        Transform? plane = hub.player.Transform.Find("DimPlane");
        if (plane == null)
        {
            Log.Error("BattleFxManager 在子节点中未找到 DimPlane 节点，请手动创建");
            return;
        }
        dimPlaneRenderer = plane.Get<DimPlaneRenderer>();
        if (dimPlaneRenderer == null) Log.Error("子节点 DimPlane 未找到 DimPlaneRenderer 组件");
    }

    public void AddBuffFx(BattleActorNode node, int id, int level, SceneObject template)
    {
        if (!buffFx.TryGetValue(node, out BuffFxController? controller)) buffFx[node] = controller = new() { node = node };
        InitializeDimPlane();
        // The controller forgets its plane when cleared, so the next buff after that gives it the
        // current one.
        if (controller.dimRenderer == null) controller.dimRenderer = dimPlaneRenderer;
        controller.AddBuff(id, level, template);
    }

    public void RemoveBuffFx(BattleActorNode node, int id, int level) => buffFx.GetValueOrDefault(node)?.RemoveBuff(id, level);
    public void ClearBuffFx(BattleActorNode node) => buffFx.GetValueOrDefault(node)?.Clear();

    public override void Clear()
    {
        foreach (BuffFxController controller in buffFx.Values) controller.Clear();
    }

    public override void Reset() => Clear();
    public override void NotifyBattleEnd() => Clear(); // whoever skips a battle doesn't see who it lets go

    public override void NotifyDead(Role role)
    {
        if (role.node != null) ClearBuffFx(role.node);
    }
}
