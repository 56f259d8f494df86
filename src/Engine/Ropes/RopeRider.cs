namespace Engine;

/// <summary>Keeps its object on a rope, upright, wherever that point of the rope goes.</summary>
public sealed class RopeRider : Component
{
    /// <summary>None: the one above this object.</summary>
    public RopeBody? rope;
    /// <summary>0 for the rope's start, 1 for its end.</summary>
    public float at = 0.5f;
    /// <summary>Beside the rope, in the world's directions.</summary>
    public Vector3 offset;

    RopeBody? ridden;

    protected internal override void OnEnabled()
    {
        ridden = rope == null ? GetInParents<RopeBody>(true) : rope;
        if (ridden == null)
        {
            Log.Error($"{SceneObject.Path}: there is no rope that this RopeRider could stay on");
            return;
        }
        ridden.Shown += Follow;
        if (ridden.ParticleCount > 0) Follow(ridden);
    }

    protected internal override void OnDisabled()
    {
        if (ridden != null) ridden.Shown -= Follow;
    }

    void Follow(RopeBody body)
    {
        float place = Math.Clamp(at, 0, 1) * (body.ParticleCount - 1);
        int before = Math.Min((int)place, body.ParticleCount - 2);
        Transform.Position = Vector3.Lerp(body.Places[before], body.Places[before + 1], place - before) + offset;
    }
}
