namespace Engine;

/// <summary>Stands on a spline and looks along it. It moves only when somebody sets <see cref="Distance"/>.</summary>
public sealed class SplineFollower : Component
{
    [Authored] Spline? spline;
    [Authored] float distance;

    /// <summary>The nearest one above, as long as none is given.</summary>
    public Spline? Spline
    {
        get => spline == null ? GetInParents<Spline>(includeInactive: true) : spline;
        set
        {
            spline = value;
            Stand();
        }
    }

    /// <summary>From the spline's beginning, in units of the world; beyond an end it stands at that end.</summary>
    public float Distance
    {
        get => distance;
        set
        {
            distance = value;
            Stand();
        }
    }

    protected internal override void OnCreated() => Stand();

    /// <summary>Takes its place anew, after the spline changed or moved.</summary>
    public void Stand()
    {
        if (Spline is not { Alive: true } way) return;
        SplinePoint p = way.Sample(distance);
        Transform.Position = p.Position;
        Transform.Rotation = p.Rotation;
    }
}
