using System.Numerics;

/// <summary>Shrinks the particle effects below its object on screens narrower than 9 to 16, as the rest of the picture there.</summary>
public class UIParticleScale : Component
{
    public class ScaleData
    {
        public Transform? transform;
        public Vector3 beginScale = Vector3.One;
    }

    const float FullWidth = 9f / 16;

    [Runtime] public List<ScaleData> scaleDatas = [];

    protected override void OnCreated()
    {
        foreach (Particles particles in GetAllInChildren<Particles>(includeInactive: true))
            scaleDatas.Add(new() { transform = particles.Transform, beginScale = particles.Transform.LocalScale });
    }

    protected override void OnStart()
    {
        float scale = MathF.Min(1, Screen.Size.X / Screen.Size.Y / FullWidth);
        foreach (ScaleData data in scaleDatas)
            if (data.transform) data.transform.LocalScale = data.beginScale * scale;
    }
}
