/*
 * Shows a pooled copy of a loaded template at a hero's position. Play records its request in
 * playState and isMain before it looks for the template and the hero, so that OnLoaded can play it
 * again when the template comes late. ResetSortingLayer registers the copy with dimRenderer under
 * the hero's id, and GiveBack withdraws it before the base class takes the copy. While a load runs
 * that need not be waited for, the episode already counts as loaded, and as playing until the load
 * times out.
 */
namespace Ostra.Battle;

/// <summary>An effect that shows once on a hero. Rounds wait for it, skills don't.</summary>
public class EpisodeBuffFx : EffectEpisode
{
    public uint id;
    public EpisodePlayState playState = EpisodePlayState.Stop;
    public bool isMain;
    public DimPlaneRenderer? dimRenderer;
    public DimPlaneRenderer.DimRendererInfo? dimRendererInfo;

    protected override PoolType Pool => PoolType.BuffFx;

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
        EndEffect();
        (playState, isMain) = (EpisodePlayState.Play, main);
        // The request is stored by now, so a template that still loads only puts the effect off:
        // OnLoaded calls Play again.
        BattleActorNode? node = objectTemplate != null && player!.hub != null ? player.GetRole(id, true)?.node : null;
        if (node == null) return;
        SceneObject? copy = GameObjectPool.GetPrefabPoolGameObject(objectTemplate!, Pool, null);
        if (copy == null) return;
        copy.Active = true;
        copy.Transform.Position = node.Transform.Position;
        Run(copy);
        // Comes after Run, because ResetSortingLayer does nothing while shown is null.
        ResetSortingLayer(false);
    }

    /// <summary>While the hero is lit above the dim plane, so is the effect.</summary>
    public void ResetSortingLayer(bool forceDim)
    {
        if (shown == null || dimRenderer == null || player == null) return;
        if (forceDim)
        {
            dimRenderer.RemoveDimObject(shown);
            dimRendererInfo = null;
        }
        else if (dimRendererInfo is null)
        {
            // A dimRendererInfo that isn't null means the copy is registered, so repeated calls
            // with false add it only once.
            dimRendererInfo = new()
            {
                roleId = id, rootObj = shown, dimSortingLayerName = "HeroLayer1", dimPlaneRenderer = dimRenderer,
            };
            dimRenderer.AddDimObject(dimRendererInfo);
        }
    }

    protected override void GiveBack()
    {
        // Has to come first: the withdrawal needs shown, which the base class is about to give up.
        ResetSortingLayer(true);
        base.GiveBack();
    }

    bool StillLoads => !ShouldWaitResourceLoad() && state == LoadingState.Loading;

    public override bool IsPlaying()
    {
        if (!StillLoads) return IsShowing;
        if (!IsLoadResourceTimeOut()) return true;
        TimeOutCallback(this, res);
        return false;
    }

    /// <summary>
    /// With loading over, a child of an EpisodeAction gives false, and one without a parent gives
    /// true.
    /// </summary>
    public override bool ShouldWait() => StillLoads || parent is not EpisodeAction;

    public override double GetDuration()
    {
        // A duration above 0 is kept; at 0 it is read from the template's Particles and stored.
        // Clear sets it to 0, so the next template is read afresh.
        Particles? drawn = duration > 0 || objectTemplate == null ? null : objectTemplate.Get<Particles>();
        return drawn != null ? duration = drawn.Duration : duration;
    }

    public override void Stop()
    {
        // With this state OnLoaded won't start the effect if the template arrives after the stop.
        playState = EpisodePlayState.Stop;
        base.Stop();
    }

    public override void Unload()
    {
        base.Unload();
        playState = EpisodePlayState.Stop;
    }

    public override bool IsLoaded() => base.IsLoaded() || StillLoads;

    public override void Clear()
    {
        base.Clear();
        (playState, dimRendererInfo, duration) = (EpisodePlayState.Stop, null, 0);
    }
}
