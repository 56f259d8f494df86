using System.Collections;

namespace Ostra.Battle;

/// <summary>Shows one copy of an effect from the pool until its particles are done. It runs beside the battle, on the field.</summary>
public abstract class EffectEpisode : TemplateEpisode
{
    public Particles? particle;
    /// <summary>When the copy appeared, in the game's time.</summary>
    public float playedTime;
    public float duration;
    public Routine? checkDestroyTask;

    protected override bool Shared => true;
    protected abstract PoolType Pool { get; }

    /// <summary>Plays a copy that stands in its place; one without particles on its root goes back at once.</summary>
    protected void Run(SceneObject copy)
    {
        particle = copy.Get<Particles>();
        if (particle == null)
        {
            GameObjectPool.ReleasePrefabPoolGameObject(Pool, copy);
            return;
        }
        particle.Play();
        (playedTime, duration) = (Clock.Now, particle.Duration);
        checkDestroyTask = player!.hub!.StartRoutine(CheckDestroy());
    }

    protected bool IsShowing => particle != null && particle.Playing && Clock.Now - playedTime < duration;

    public IEnumerator CheckDestroy()
    {
        while (IsShowing) yield return null;
        checkDestroyTask = null;
        GiveBack();
    }

    protected virtual void GiveBack()
    {
        if (particle != null)
        {
            particle.Clear();
            GameObjectPool.ReleasePrefabPoolGameObject(Pool, particle.SceneObject);
        }
        particle = null;
    }

    /// <summary>Nothing new comes out of it; what is there lives on.</summary>
    public override void Stop()
    {
        if (particle != null) particle.Stop();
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
