/*
 * Shows a copy of the loaded template over a hero after a delay. Play ends what ran before and
 * starts DelayPlay on the hub; after delayTime that routine takes a copy from the pool, places it
 * by the hero's bounds and hands it to Run. delayPlayTask is held while the delay runs, so that
 * Stop, EndEffect or a new Play can call off a copy that hasn't appeared.
 */
using System.Collections;

namespace Ostra.Battle;

/// <summary>Celebrates a hero who wins again and again.</summary>
public class EpisodeWinningStreak : EffectEpisode
{
    const string Place = "UIRoot/CanvasBelowHUD";

    public string? assetPath { get => res; set => res = value; }
    public uint caster, targetId;
    public float delayTime, offsetX, offsetY;
    public Transform? winningStreakRootTrans;
    public Routine? delayPlayTask;

    protected override PoolType Pool => PoolType.WinningStreak;

    public override void Play(bool main)
    {
        EndEffect();
        if (objectTemplate != null && player!.hub != null && player.GetRole(caster, true) is not null)
            delayPlayTask = player.hub.StartRoutine(DelayPlay());
    }

    public IEnumerator DelayPlay()
    {
        yield return Wait.Seconds(delayTime);
        delayPlayTask = null;
        // Looked up again, as the hero may have gone during the delay.
        BattleActorNode? node = player!.GetRole(caster, true)?.node;
        if (objectTemplate == null || node == null) yield break;
        // Found once and kept until Clear; if the place is missing, null is passed as the parent.
        if (winningStreakRootTrans == null)
        {
            SceneObject? place = SceneObject.Find(Place);
            winningStreakRootTrans = place != null ? place.Transform : null;
        }
        SceneObject? copy = GameObjectPool.GetPrefabPoolGameObject(objectTemplate, Pool, winningStreakRootTrans);
        if (copy == null) yield break;
        copy.Active = true;
        Bounds bounds = node.aligmentBounds;
        // Seven eighths of the way up the hero: from a Min.Y of 2 and a height of 4 that is 5.5.
        copy.Transform.Position = new(bounds.Center.X, bounds.Min.Y + bounds.Size.Y * 0.875f, bounds.Max.Z);
        foreach (Renderer renderer in copy.GetAllInChildren<Renderer>())
            if (renderer.SortingLayer == "Hud") renderer.SortingLayer = "HudLayer1";
        Run(copy);
    }

    /// <summary>What hasn't appeared yet never does.</summary>
    public override void Stop()
    {
        delayPlayTask?.Stop();
        delayPlayTask = null;
        base.Stop();
    }

    protected override void EndEffect()
    {
        delayPlayTask?.Stop();
        delayPlayTask = null;
        base.EndEffect();
    }

    public override void Clear()
    {
        base.Clear();
        winningStreakRootTrans = null;
    }
}
