namespace Engine;

public enum BodyKind
{
    /// <summary>Falls, is pushed and pushes.</summary>
    Dynamic,
    /// <summary>Moves as code wants and pushes dynamic bodies out of its way.</summary>
    Kinematic,
    /// <summary>Stands still. A collider without any body does so too.</summary>
    Fixed,
}

/// <summary>
/// Moves its object, and with it all colliders of its world of physics on the object and below it, up to the next body.
/// Lengths are the world's units, angles degrees.
/// </summary>
public abstract class Body : PhysicsPart
{
    static readonly List<Collider> found = [];

    [Authored] BodyKind kind;
    [Authored] float mass = 1, gravityScale = 1, damping, angularDamping = 0.05f;
    [Authored] bool bullet, canSleep = true;

    internal readonly List<Collider> colliders = [];
    internal int place = -1; // in the world's list
    internal int depth; // how many objects are above it, if one of them has a body; else 0
    internal bool weigh; // the shapes changed: the mass has to be spread over them anew
    internal bool active; // was awake when the step began
    private protected int version; // of the transform when the solver heard of it last
    private protected bool retuned; // other properties than where it is
    private protected bool carried; // a kinematic body was moved by code: the step brings it there

    public BodyKind Kind { get => kind; set => Change(ref kind, value); }

    public float Mass
    {
        get => mass;
        set => Change(ref mass, value > 0 ? value
            : throw new ArgumentOutOfRangeException(nameof(value), value, $"{SceneObject.Path}: a mass is above 0"));
    }

    /// <summary>How strongly the world's gravity pulls it: 0 for not at all; below 0 it rises.</summary>
    public float GravityScale { get => gravityScale; set => Change(ref gravityScale, value); }
    /// <summary>The part of its speed that it loses in a second, for as long as that is small.</summary>
    public float Damping { get => damping; set => Change(ref damping, value); }
    public float AngularDamping { get => angularDamping; set => Change(ref angularDamping, value); }
    /// <summary>Meets whatever lies on its way, however thin that is and however fast it flies.</summary>
    public bool Bullet { get => bullet; set => Change(ref bullet, value); }
    /// <summary>Whether it may rest once it lies still. Sleeping bodies cost nothing, and whatever touches them wakes them.</summary>
    public bool CanSleep { get => canSleep; set => Change(ref canSleep, value); }

    public bool Sleeping
    {
        get
        {
            Space.Sync();
            return place >= 0 && !Awake;
        }
    }

    public abstract void WakeUp();

    /// <summary>Halts it where it is, in the air too, until something touches or moves it.</summary>
    public abstract void Sleep();

    /// <summary>What the solver thinks.</summary>
    internal abstract bool Awake { get; }

    private protected override void Changed()
    {
        retuned = true;
        if (Present) Note();
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        NoteColliders();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (SceneObject.ActiveInHierarchy) NoteColliders(); // they stand alone now
    }

    /// <summary>The colliders below belong to another body now.</summary>
    void NoteColliders()
    {
        found.Clear();
        SceneObject.GetAllInChildren(found);
        foreach (Collider c in found)
            if (c.Present) c.Note();
        found.Clear();
    }

    internal override void Refresh()
    {
        if (Present)
        {
            if (place >= 0 || !Idle) Settle();
        }
        else if (place >= 0)
        {
            Leave();
            Forget();
        }
    }

    void Settle()
    {
        bool isNew = place < 0;
        if (isNew)
        {
            Space.Add(this);
            Transform.watched = true;
        }
        Space.SetDepth(this, Space.FindBody(Transform.Parent) == null ? 0 : Depth(Transform));
        Enter(isNew);
        retuned = false;
        if (kind != BodyKind.Dynamic) Space.MayBeIdle(this);

        static int Depth(Transform t) => t.Parent == null ? 0 : Depth(t.Parent) + 1;
    }

    /// <summary>
    /// Whether the solver can do without it: nothing hangs on it, and it doesn't move by itself. Crowds have thousands of such bodies,
    /// the bones of animated figures that may go limp one day.
    /// </summary>
    private protected virtual bool Idle => false;

    internal override bool Follows => place >= 0 || !Idle;

    /// <summary>Something hangs on it now.</summary>
    internal void Rouse()
    {
        if (place < 0) Settle();
    }

    internal void LeaveIfIdle()
    {
        if (place >= 0 && Idle) Leave();
    }

    /// <summary>Takes it out of the solver; its colliders look for another body.</summary>
    internal void Leave()
    {
        foreach (Collider c in colliders.ToArray())
        {
            c.Leave();
            if (c.Present) c.Note();
        }
        Space.Remove(this);
        Exit();
    }

    /// <summary>Brings the solver's body in line with this one; makes it if it is new.</summary>
    private protected abstract void Enter(bool isNew);
    private protected abstract void Exit();

    /// <summary>Its speed is not to be found again when it is switched on.</summary>
    private protected abstract void Forget();

    /// <summary>Spreads the mass evenly over the solid shapes.</summary>
    internal abstract void Weigh();

    /// <summary>Speeds for the coming step. True if the body moves so far that it could pass through something thin.</summary>
    internal abstract bool Prepare(float seconds);

    /// <summary>Moves the object to where the solver brought the body.</summary>
    internal abstract void Follow();
}
