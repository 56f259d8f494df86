#if !GAME_TRACKS
namespace Ostra.Hotfix;
#endif

/// <summary>Holds one copy of an effect for a timeline's clip, from the pool and back.</summary>
public class ParticleSystemDriver
{
    const float FineEnd = 2f / 3; // seconds before the wanted time that are simulated step by step

    public Particles? particleSystem;
    public SceneObject? instance;
    public AnimatorHub? animatorHub;
    DimPlaneRenderer? plane;

    public ParticleSystemDriver(SceneObject? template)
    {
        if (template == null) return;
        instance = GameObjectPool.GetPrefabPoolGameObject(template, PoolType.ParticleSystemDriver, null);
        if (instance == null) return;
        instance.Active = true;
        particleSystem = instance.Get<Particles>();
        if (particleSystem != null)
        {
            particleSystem.Stop();
            particleSystem.Clear();
            ParticleConfig? config = instance.Get<ParticleConfig>();
            if (config != null) config.Reset();
        }
        animatorHub = instance.Get<AnimatorHub>();
        if (animatorHub != null) animatorHub.SetSpeed(0);
    }

    /// <summary>The effect lasts at least so long.</summary>
    public void PrepareParticleSystem(float duration)
    {
        if (particleSystem != null && duration > particleSystem.Duration) particleSystem.Duration = duration;
    }

    public void Attach(Transform transform, Vector3 offset)
    {
        if (particleSystem == null || transform == null || instance == null) return;
        particleSystem.Transform.SetParent(transform, false);
        (particleSystem.Transform.LocalPosition, particleSystem.Transform.LocalScale) = (offset, Vector3.One);
        particleSystem.Stop();
        Ostra.Script.Utility.SetLayer(instance, transform.SceneObject.Layer);
        RiseWith(transform.SceneObject.GetInParents<BattleActorNode>());
    }

    /// <param name="isMain">The first of several that fly at once.</param>
    public void Attach(BattleActorNode source, BattleActorNode dest, bool isMain)
    {
        ParticleConfig? config = particleSystem != null ? particleSystem.Get<ParticleConfig>() : null;
        if (config == null) return;
        config.Initialize(isMain);
        config.Tweak(source, dest);
        RiseWith(source);
    }

    public void Attach(BattleActorNode node)
    {
        if (instance == null || node == null) return;
        Transform place = instance.Transform;
        place.SetParent(node.Transform, false);
        (place.LocalPosition, place.LocalRotation, place.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        ParticleUtility.ReplaceMeshForNode(instance, node);
        RiseWith(node);
    }

    /// <summary>A field that darkens behind a hero doesn't darken what he does.</summary>
    void RiseWith(BattleActorNode? node)
    {
        if (node == null || node.role is not { player: { Alive: true } player } role) return;
        plane = player.dimPlaneRenderer;
        if (plane == null) return;
        plane.AddDimObject(new() { roleId = role.id, rootObj = instance, dimSortingLayerName = "HeroLayer1", dimPlaneRenderer = plane });
    }

    public void Play()
    {
        if (particleSystem != null) particleSystem.Play();
        if (animatorHub != null) animatorHub.SetSpeed(1);
    }

    /// <summary>
    /// Shows the particles as they are at a moment of the clip, where somebody looks at a timeline that stands still. While the game plays,
    /// they have a clock of their own.
    /// </summary>
    public void Simulate(float time, float duration)
    {
        if (!TimelinePreview.Active || particleSystem == null) return;
        if (!particleSystem.Playing) PrepareParticleSystem(duration);
        float now = particleSystem.Time, step = Math.Max(0.1f, 2 * Clock.FixedStep);
        if (time < now || time > now + 0.2f) ResetSimulation(time);
        else if (time > now + step) particleSystem.Simulate(time - now, true, false);
        else if (time > now + 1f / 240) particleSystem.Simulate(time - now, true, false, false);
    }

    public void ResetSimulation(float time)
    {
        if (particleSystem == null) return;
        if (time < FineEnd)
        {
            particleSystem.Simulate(time);
            return;
        }
        particleSystem.Simulate(time - FineEnd, true, true, false);
        particleSystem.Simulate(FineEnd, true, false);
    }

    public virtual void Clear()
    {
        if (particleSystem != null) particleSystem.Clear();
    }

    public virtual void Destroy()
    {
        if (plane != null && instance != null) plane.RemoveDimObject(instance);
        if (instance != null) GameObjectPool.ReleasePrefabPoolGameObject(PoolType.ParticleSystemDriver, instance);
        instance = null;
    }
}
