namespace ryxTessolin.Scripts.Common;

using ryxTessolin.RovoveRidor02.Scripts.Manager;

/// <summary>Gives an effect back to the pool when it has ended.</summary>
public class AutoRecover : Component, IParticlesEnd
{
    [Runtime] public Action<Particles>? Callback;

    public void OnParticlesEnd(Particles particles)
    {
        if (!ActiveAndEnabled) return;
        Callback?.Invoke(particles);
        Pool.Instance.Push(SceneObject);
        ParticleMgr.Instance.Remove(particles);
    }
}
