using System.Collections;

namespace Ostra.Battle;

/// <summary>Shows one copy of an effect from the pool until its particles are done. It runs beside the battle, on the field.</summary>
public abstract class EffectEpisode : TemplateEpisode
{
    /// <summary>On the copy's root, or the first below it.</summary>
    public Particles? particle;
    /// <summary>When the copy appeared, in the game's time.</summary>
    public float playedTime;
    public float duration;
    public Routine? checkDestroyTask;
    protected SceneObject? shown;
    Particles[] parts = [];

    protected override bool Shared => true;
    protected abstract PoolType Pool { get; }

    /// <summary>Plays a copy that stands in its place; one without particles goes back at once.</summary>
    protected void Run(SceneObject copy)
    {
        parts = copy.GetAllInChildren<Particles>();
        if (parts.Length == 0)
        {
            GameObjectPool.ReleasePrefabPoolGameObject(Pool, copy);
            return;
        }
        (shown, particle) = (copy, parts[0]);
        foreach (Particles part in parts) part.Play(false);
        playedTime = Clock.Now;
        duration = particle.SceneObject == copy ? particle.Duration : parts.Max(static part => part.Duration);
        checkDestroyTask = player!.hub!.StartRoutine(CheckDestroy());
    }

    protected bool IsShowing =>
        shown != null && Clock.Now - playedTime < duration && Array.Exists(parts, static part => part != null && part.Playing);

    public IEnumerator CheckDestroy()
    {
        while (IsShowing) yield return null;
        checkDestroyTask = null;
        GiveBack();
    }

    protected virtual void GiveBack()
    {
        if (shown != null)
        {
            Each(static part => part.Clear(false));
            GameObjectPool.ReleasePrefabPoolGameObject(Pool, shown);
        }
        (shown, particle, parts) = (null, null, []);
    }

    /// <summary>Nothing new comes out of it; what is there lives on.</summary>
    public override void Stop() => Each(static part => part.Stop(false));

    void Each(Action<Particles> act)
    {
        foreach (Particles part in parts)
            if (part != null) act(part);
    }

    public override void Clear()
    {
        EndEffect();
        base.Clear();
    }

    /// <summary>Also before it plays again: a copy still on the screen would be lost.</summary>
    protected virtual void EndEffect()
    {
        checkDestroyTask?.Stop();
        checkDestroyTask = null;
        GiveBack();
    }
}
