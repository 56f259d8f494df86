namespace Engine;

/// <summary>Runs what content binds here when the first thing comes into the object's trigger, and when the last one has left it.</summary>
public sealed class TriggerEvents : Component, ITriggerBegin, ITriggerEnd
{
    int inside;
    bool wasHidden; // hidden objects don't hear what leaves them

    public SceneEvent onFilled = new(), onEmptied = new();

    public void OnTriggerBegin(Collider other)
    {
        if (inside++ == 0) onFilled.Invoke();
    }

    public void OnTriggerEnd(Collider other)
    {
        if (--inside == 0) onEmptied.Invoke();
    }

    protected internal override void OnDisabled() => wasHidden = !SceneObject.ActiveInHierarchy;

    protected internal override void OnEnabled()
    {
        if (!wasHidden || inside == 0) return;
        inside = 0;
        onEmptied.Invoke();
    }
}
