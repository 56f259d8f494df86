namespace Engine;

/// <summary>
/// A body or a collider. What changes about it is only noted; the solver hears of it before the next step or query, so that
/// hooks and handlers may change anything at any time.
/// </summary>
public abstract class PhysicsPart : Component
{
    internal bool noted;

    internal abstract PhysicsSpace Space { get; }

    /// <summary>Between OnEnabled and OnDisabled: when the solver has to know this part.</summary>
    internal bool Present => (state & ComponentState.Running) != 0;

    protected internal override void OnEnabled()
    {
        Transform.watched = true;
        Note();
    }

    protected internal override void OnDisabled() => Note();

    internal void Note() => Space.Note(this);

    /// <summary>Whether the solver has to hear of it when the object moves.</summary>
    internal virtual bool Follows => true;

    /// <summary>Brings the solver in line with this part.</summary>
    internal abstract void Refresh();

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Changed();
    }

    private protected abstract void Changed();
}
