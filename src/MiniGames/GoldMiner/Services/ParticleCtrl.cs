namespace Olmeth;

/// <summary>Lets the particles beside it run once, and tells when they have ended.</summary>
public class ParticleCtrl : Component, IParticlesEnd
{
    [Runtime] public Action<object?>? stopCallBack;
    [Runtime] public object? param;

    protected override void OnStart()
    {
        if (Get<Particles>() is { Alive: true } particles) particles.Loop = false;
    }

    public void OnParticlesEnd(Particles particles) => stopCallBack?.Invoke(param);
}
