/*
 * Chooses which of a node's buffs is shown and runs that single effect. AddBuff and RemoveBuff
 * change the stacks, RefreshBuffFx picks the winner, and SwitchFx stops the old effect before
 * PlayFx takes a pooled copy for the new one. The fields playingFx, playingData and
 * dimRendererInfo describe the running effect, so they must change along with it.
 */
namespace Ostra.Battle;

/// <summary>All buffs of one node. The most important one is seen.</summary>
public class BuffFxController
{
    public Dictionary<int, BuffFxStack> stacks = []; // nothing is ever removed from it alone, so it keeps the order in which buffs came
    public ParticleBuff? playingFx;
    public BuffFxData? playingData;
    public BattleActorNode? node;
    public DimPlaneRenderer? dimRenderer;
    public DimPlaneRenderer.DimRendererInfo? dimRendererInfo;

    public void AddBuff(int id, int level, SceneObject template)
    {
        if (!stacks.TryGetValue(id, out BuffFxStack? stack)) stacks[id] = stack = new() { buffId = id };
        stack.AddBuff(level, template);
        RefreshBuffFx();
    }

    public void RemoveBuff(int id, int level)
    {
        if (!stacks.TryGetValue(id, out BuffFxStack? stack)) return;
        stack.RemoveBuff(level);
        RefreshBuffFx();
    }

    public void RefreshBuffFx()
    {
        BuffFxData? best = null;
        // Each stack offers its highest level only. The strict comparison lets the earlier buff
        // win a tie: priorities 2, 5, 5 give the second stack.
        foreach (BuffFxStack stack in stacks.Values)
            if (stack.GetHighestLevelData() is { } data && (best is null || data.priority > best.priority)) best = data;
        SwitchFx(best);
    }

    public void SwitchFx(BuffFxData? fxData)
    {
        // A winner with the same template leaves the effect running instead of restarting it.
        if (fxData is not null && playingFx != null && playingData?.template == fxData.template) return;
        if (playingFx != null) StopFx(playingFx);
        (playingFx, playingData) = (null, null);
        if (fxData?.template == null) return;
        (playingFx, playingData) = (PlayFx(fxData.template), fxData);
    }

    public ParticleBuff? PlayFx(SceneObject? template)
    {
        SceneObject? copy = template == null || node == null ? null
            : GameObjectPool.GetPrefabPoolGameObject(template, PoolType.BuffFx, node.Transform);
        // Without a copy playingFx stays null, so the next refresh tries again.
        if (copy == null) return null;
        copy.Active = true;
        copy.Transform.LocalPosition = Vector3.Zero;
        ParticleBuff buff = copy.GetOrAdd<ParticleBuff>(); // a copy may be older than its template's
        buff.Apply(node!);
        buff.Play();
        // Lighting goes by role id, so a node without a role gets no dim entry.
        if (node!.role is { } role)
        {
            dimRendererInfo = new()
            {
                rootObj = copy, roleId = role.id, dimSortingLayerName = "HeroLayer1", dimPlaneRenderer = dimRenderer,
            };
            if (dimRenderer != null) dimRenderer.AddDimObject(dimRendererInfo);
        }
        return buff;
    }

    public void StopFx(ParticleBuff fx)
    {
        if (fx == null) return;
        fx.Revert(node!);
        if (dimRenderer != null && dimRendererInfo?.rootObj is { Alive: true } root) dimRenderer.RemoveDimObject(root);
        dimRendererInfo = null;
        GameObjectPool.ReleasePrefabPoolGameObject(PoolType.BuffFx, fx.SceneObject);
    }

    public void Clear()
    {
        // Stopping comes first because StopFx still needs dimRenderer to take the copy off the
        // plane's set.
        if (playingFx != null) StopFx(playingFx);
        (playingFx, playingData, dimRenderer) = (null, null, null);
        stacks.Clear();
    }
}
