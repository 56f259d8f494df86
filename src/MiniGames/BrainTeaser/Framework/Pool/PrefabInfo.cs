namespace ryxTessolin.Plugins.Corvane.VemCore.Pool;

/// <summary>Tells which pool an object belongs to, and lets its effects begin anew each time.</summary>
public class PrefabInfo : Component, IPoolItem
{
    public string prefabName = "";

    Particles[] effects = [];
    TrailRenderer[] trails = [];

    protected override void OnCreated() =>
        (effects, trails) = (GetAllInChildren<Particles>(includeInactive: true), GetAllInChildren<TrailRenderer>(includeInactive: true));

    public void OnSpawnFromPool()
    {
        foreach (Particles each in effects)
            if (each) each.Play();
    }

    public void OnRecoverToPool()
    {
        foreach (Particles each in effects)
            if (each) each.Stop();
        foreach (TrailRenderer each in trails)
            if (each) each.Clear();
    }
}
