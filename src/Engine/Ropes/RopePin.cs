namespace Engine;

/// <summary>Holds a point of a rope where this object is, and takes it along. Switched off, it lets go of the rope.</summary>
public sealed class RopePin : Component
{
    /// <summary>None: the one on this object or above.</summary>
    public RopeBody? rope;
    /// <summary>0 for the rope's start, 1 for its end.</summary>
    public float at;
    /// <summary>0 holds fast. Otherwise it pulls like a spring: at this distance with the rope's whole weight.</summary>
    public float softness;

    internal int Particle; // in the solver
    internal Vector4 From, Goal, GoalAtRest;
    RopeBody? held;

    internal bool Holds => softness <= 0;

    internal int NumberInRope => (int)MathF.Round(Math.Clamp(at, 0, 1) * (held!.ParticleCount - 1));

    protected internal override void OnEnabled()
    {
        held = rope == null ? GetInParents<RopeBody>(true) : rope;
        if (held == null) Log.Error($"{SceneObject.Path}: there is no rope that this RopePin could hold");
        else held.Pins.Add(this);
    }

    protected internal override void OnDisabled()
    {
        if (held == null) return;
        held.Pins.Remove(this);
        if (held.Solver != null) held.Solver.Wake();
    }
}
