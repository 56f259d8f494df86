using System.Collections;

namespace Ostra.Battle;

/// <summary>
/// Lifts some roles above the dim plane, or puts them back. Who is lifted is known to the player, for all such episodes; when nobody is,
/// the plane goes.
/// </summary>
public class EpisodeDim : Episode
{
    public enum Operation { Unknown, Dim, Light }

    static readonly uint[] emptyTarget = [];

    public uint caster;
    public uint[] targetIdList = emptyTarget;
    public Operation operation;
    public DimPlaneRenderer? dimRenderer;
    /// <summary>What each operation does; scripts may change it.</summary>
    public Dictionary<Operation, Action<bool>> operationHandler;
    /// <summary>The canvases that this episode lifted: they are put back even if their roles have left.</summary>
    public Dictionary<uint, Canvas> hudCanvas = [];

    public EpisodeDim() => operationHandler = new()
    {
        [Operation.Unknown] = UnknonwHandler, [Operation.Dim] = SetTargetsDim, [Operation.Light] = SetTargetsLight,
    };

    public override void CollectLoadingTask(List<LoadingTask> taskList) => taskList.Add(this);

    public override void Play(bool main) => operationHandler.GetValueOrDefault(operation, UnknonwHandler)(false);

    public void UnknonwHandler(bool bImmediately) => Log.Warning("未正确设置 operation"); // scripts spell it so

    public void SetTargetsLight(bool bImmediately)
    {
        if (dimRenderer == null || !dimRenderer.SetDimPlaneActive(true, false, ResetCardSortingLayer)) return;
        foreach (uint id in targetIdList)
        {
            player!.lightTargetsSet.Add(id);
            SetHighLightCard(id);
        }
        dimRenderer.ResetSortingLayer(false); // in a field that is dark already no fade would lift what lies on them
    }

    public void SetTargetsDim(bool bImmediately)
    {
        if (player == null) return;
        player.lightTargetsSet.ExceptWith(targetIdList);
        BattleComponentHub? hub = player.hub;
        if (!bImmediately && hub != null && hub.SceneObject.ActiveInHierarchy) hub.StartRoutine(DelaySetTargetsDim());
        else
            foreach (uint id in targetIdList) SetDimCard(id);
    }

    /// <summary>Another episode of the same frame may lift them again.</summary>
    public IEnumerator DelaySetTargetsDim()
    {
        yield return Wait.EndOfFrame;
        if (player == null || dimRenderer == null) yield break;
        if (player.lightTargetsSet.Count == 0) dimRenderer.SetDimPlaneActive(false, false, ResetCardSortingLayer);
        if (dimRenderer.IsFading()) // it may be a fade that another one began
        {
            dimRenderer.AddAnimationCompleteAction(ResetCardSortingLayer);
            yield break;
        }
        PutBack();
        if (targetIdList.Length > 0) dimRenderer.ResetSortingLayer(false);
    }

    public void ResetCardSortingLayer()
    {
        PutBack();
        if (dimRenderer != null) dimRenderer.RemoveAnimationCompleteAction(ResetCardSortingLayer);
    }

    void PutBack()
    {
        foreach (uint id in targetIdList)
            if (player != null && !player.lightTargetsSet.Contains(id)) SetDimCard(id);
    }

    void SetHighLightCard(uint roleId)
    {
        GetCardByRole(roleId, out Card? card, out BattleHud? hud);
        if (card != null) card.SetupSortingLayerName("HeroLayer1");
        if (hud != null) SetHudCanvasActive(roleId, true, hud);
    }

    void SetDimCard(uint roleId)
    {
        GetCardByRole(roleId, out Card? card, out BattleHud? hud);
        if (card != null)
        {
            card.MarkResetting(CardResetting.SortingLayer);
            card.ResetSortingLayer();
        }
        if (hud != null) SetHudCanvasActive(roleId, false, hud);
        else if (hudCanvas.TryGetValue(roleId, out Canvas? lifted)) PutBack(lifted);
    }

    void GetCardByRole(uint roleId, out Card? card, out BattleHud? hud)
    {
        BattleActorNode? node = player!.roles.GetValueOrDefault(roleId)?.node;
        (card, hud) = node != null ? (node.card, node.Hud) : (null, null);
    }

    public Canvas? GetOrCreateHudCanvas(uint roleId, BattleHud hud, bool bCreate)
    {
        if (hudCanvas.TryGetValue(roleId, out Canvas? known) && known != null) return known;
        Canvas? canvas = hud.Get<Canvas>();
        if (canvas == null && bCreate)
        {
            canvas = hud.SceneObject.Add<Canvas>();
            canvas.OwnSorting = true;
        }
        if (canvas != null) hudCanvas[roleId] = canvas;
        return canvas;
    }

    public bool SetHudCanvasActive(uint roleId, bool bEnabled, BattleHud hud)
    {
        Canvas? canvas = GetOrCreateHudCanvas(roleId, hud, bEnabled);
        if (canvas == null) return false;
        canvas.Enabled = true;
        if (bEnabled) canvas.SortingLayer = "HudLayer1";
        else PutBack(canvas);
        return true;
    }

    static void PutBack(Canvas canvas)
    {
        if (canvas != null && canvas.SortingLayer != "Default") canvas.SortingLayer = "Hud";
    }

    /// <summary>Those whom it lit go back with the skill.</summary>
    public override void Stop()
    {
        if (operation != Operation.Dim) SetTargetsDim(false);
    }

    public override void Clear()
    {
        if (operation != Operation.Dim || dimRenderer != null && dimRenderer.IsFading()) SetTargetsDim(true);
        foreach (Canvas canvas in hudCanvas.Values) PutBack(canvas); // the roles may have lost their nodes by now
        if (dimRenderer != null) dimRenderer.RemoveAnimationCompleteAction(ResetCardSortingLayer);
        (caster, operation, targetIdList) = (0, Operation.Unknown, emptyTarget);
        hudCanvas.Clear();
        base.Clear();
    }
}
