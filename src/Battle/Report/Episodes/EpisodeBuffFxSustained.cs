/*
 * Has the hub's fxManager add or remove the effect of a buff, found by the hero's node, buffId and
 * buffLevel. The episode keeps no copy of the effect, so stopping or clearing it is no substitute
 * for a Remove. Add needs the loaded template and leaves playState at Play, by which OnLoaded
 * knows to repeat it; Remove needs no template and collects no loading task.
 */
namespace Ostra.Battle;

/// <summary>Begins or ends an effect that lasts as long as a buff.</summary>
public class EpisodeBuffFxSustained : TemplateEpisode
{
    public enum BuffOperation { Default, Add, Remove }

    public uint id;
    public int buffId, buffLevel;
    public BuffOperation operation;
    public EpisodePlayState playState = EpisodePlayState.Stop;
    public bool isMain;
    /// <summary>The bundle that it has or waits for.</summary>
    public string? ab => state == LoadingState.Unloaded || string.IsNullOrEmpty(res) ? null : res;

    public override void Load()
    {
        waitResourceLoad = false;
        base.Load();
    }

    /// <summary>Its turn may have come while it still loaded.</summary>
    protected override void OnLoaded()
    {
        if (playState == EpisodePlayState.Play && !ShouldWaitResourceLoad()) Play(isMain);
    }

    public override void Play(bool main)
    {
        isMain = main;
        // Only Add stays at Play. A removal is done at once, and OnLoaded must not run it a second
        // time.
        playState = operation == BuffOperation.Add ? EpisodePlayState.Play : EpisodePlayState.Stop;
        if (operation == BuffOperation.Add) AddBuff();
        else if (operation == BuffOperation.Remove) RemoveBuff();
    }

    public void AddBuff()
    {
        // While the template is missing, node stays null and nothing is added; OnLoaded brings the
        // call back later.
        BattleActorNode? node = objectTemplate != null ? player!.GetRole(id, true)?.node : null;
        BattleFxManager? manager = player!.hub != null ? player.hub.fxManager : null;
        if (node != null && manager != null) manager.AddBuffFx(node, buffId, buffLevel, objectTemplate!);
    }

    public void RemoveBuff()
    {
        BattleActorNode? node = player!.GetRole(id, true)?.node;
        BattleFxManager? manager = player.hub != null ? player.hub.fxManager : null;
        if (node != null && manager != null) manager.RemoveBuffFx(node, buffId, buffLevel);
    }

    bool StillLoads => !ShouldWaitResourceLoad() && state == LoadingState.Loading;

    /// <summary>
    /// The question has a side effect: once the load has timed out, asking reports that through
    /// TimeOutCallback and ends the wait.
    /// </summary>
    public override bool ShouldWait()
    {
        if (!StillLoads) return false;
        if (!IsLoadResourceTimeOut()) return true;
        TimeOutCallback(this, res);
        return false;
    }

    public override void Unload()
    {
        base.Unload();
        playState = EpisodePlayState.Stop;
    }

    /// <summary>
    /// A load that need not be waited for counts as loaded, so it holds up nobody who asks here.
    /// </summary>
    public override bool IsLoaded() => base.IsLoaded() || StillLoads;

    public override void CollectLoadingTask(List<LoadingTask> taskList)
    {
        if (operation == BuffOperation.Add && !string.IsNullOrEmpty(res)) base.CollectLoadingTask(taskList);
    }

    public override void Clear()
    {
        Unload();
        base.Clear();
    }
}
