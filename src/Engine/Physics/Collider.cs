namespace Engine;

/// <summary>
/// A shape that things touch, of the flat or the spatial world of physics. It moves with the nearest body on its object or above;
/// without one it stands where its object is.
/// </summary>
public abstract class Collider : PhysicsPart
{
    [Authored] bool trigger;
    [Authored] float friction = 0.4f, bounce;

    internal Body? mover; // the body that the solver has it on
    internal bool known; // to the solver
    internal bool reshaped = true; // its shape has to be made anew
    internal bool apart; // takes part in an excluded pair
    internal TouchCalls heard; // what its objects listen to, as of the step with this number
    internal int heardAt;

    /// <summary>Lets everything through and only notices it.</summary>
    public bool Trigger { get => trigger; set => Change(ref trigger, value); }

    /// <summary>0 for ice, 1 for rubber. Of two colliders the mean counts, which is 0 if one of them is ice.</summary>
    public float Friction { get => friction; set => Change(ref friction, value); }

    /// <summary>The part of the speed that a hit gives back, 0 to 1. The bouncier one of two colliders counts.</summary>
    public float Bounce { get => bounce; set => Change(ref bounce, value); }

    /// <summary>The object of the body that moves this collider; its own if there is none.</summary>
    public SceneObject BodyObject => ReferenceEquals(mover, null) ? SceneObject : mover.SceneObject;

    /// <summary>The upright box around it in the world; empty while it is switched off.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Lets this collider and another one pass through each other, or ends that.</summary>
    public void Ignore(Collider other, bool ignore = true) => Space.SetApart(this, other, ignore);

    internal BodyKind Moves => ReferenceEquals(mover, null) ? BodyKind.Fixed : mover.Kind;
    internal int SolverLayer { get; private set; }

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

    internal override void Refresh()
    {
        if (!Present)
        {
            Leave();
            return;
        }
        Body? owner = Space.FindBody(Transform);
        if (known && !reshaped && ReferenceEquals(owner, mover) && SolverLayer == SceneObject.Layer && Stays()) return;
        Leave();
        (known, reshaped, mover, SolverLayer) = (true, false, owner, SceneObject.Layer);
        if (owner != null)
        {
            owner.Rouse();
            owner.colliders.Add(this);
            Space.Weigh(owner);
        }
        Enter();
    }

    /// <summary>Takes it out of the solver.</summary>
    internal void Leave()
    {
        if (!known) return;
        Exit();
        if (!ReferenceEquals(mover, null))
        {
            mover.colliders.Remove(this);
            Space.Weigh(mover);
        }
        (known, mover) = (false, null);
    }

    /// <summary>Whether it still stands in its body as the solver knows it; one without a body is moved there.</summary>
    private protected abstract bool Stays();
    private protected abstract void Enter();
    private protected abstract void Exit();
}
