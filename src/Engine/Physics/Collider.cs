namespace Engine;

/// <summary>
/// A shape that things touch, of the flat or the spatial world. It moves with the nearest body among its object and the ancestors;
/// without one it stands where its object is.
/// </summary>
public abstract class Collider : PhysicsPart
{
    [Authored] bool trigger;
    [Authored] float friction = 0.4f, bounce;

    internal bool reshaped = true;  // its shape has to be made anew
    internal bool apart;            // takes part in an excluded pair
    internal TouchCalls heard;      // what its objects listen to, as of the step with this number
    internal int heardAt;

    /// <summary>Lets everything through and only notices it.</summary>
    public bool Trigger { get => trigger; set => Change(ref trigger, value); }

    /// <summary>0 for ice, 1 for rubber.</summary>
    public float Friction { get => friction; set => Change(ref friction, value); }

    /// <summary>The part of the speed that a hit gives back, 0 to 1. The bouncier one of two colliders counts.</summary>
    public float Bounce { get => bounce; set => Change(ref bounce, value); }

    /// <summary>The object of the body that moves this collider; its own if there is none.</summary>
    public abstract SceneObject BodyObject { get; }

    /// <summary>The upright box around it in the world; empty while it is switched off.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Lets this collider and another one pass through each other, or ends that.</summary>
    public void Ignore(Collider other, bool ignore = true) => Space.SetApart(this, other, ignore);

    protected internal override void OnDestroyed()
    {
        if (apart) Space.ForgetApart(this);
    }

    private protected override void Changed() => Reshape();

    internal void Reshape()
    {
        reshaped = true;
        if (Present) Note();
    }
}
