namespace DovrikEnter;

/// <summary>Plays an effect and gives its object back to the pool when the last particle is gone.</summary>
public class RecycleParticle : Component
{
    [Runtime] public Particles? ps;
    Routine? end;

    protected override void OnCreated() => ps = Get<Particles>();
    protected override void OnEnabled() => Stop();
    protected override void OnDisabled() => Stop();

    void Stop()
    {
        if (ps is { Alive: true } effect) effect.Stop();
    }

    public void Play()
    {
        if (ps is not { Alive: true } effect) return;
        effect.Play();
        end?.Stop(); // of the play before
        end = CoDelegator.Coroutine(Wait(effect.Duration + effect.Life.To));
    }

    IEnumerator Wait(float seconds)
    {
        yield return Engine.Wait.Seconds(seconds);
        if (Alive) Recycle();
    }

    public void Recycle() => ObjectPool.Instance.Recycle(SceneObject, true);
    public void OnRecyclePaticle(object[] _objs) => Recycle();
}
