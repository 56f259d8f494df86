namespace Engine;

/// <summary>Runs what content binds here when something comes into the object's empty trigger, and when the last thing has left it.</summary>
public sealed class TriggerEvents : Component, ITriggerBegin, ITriggerEnd
{
    int inside;

    public SceneEvent onFilled = new(), onEmptied = new();

    public void OnTriggerBegin(Collider other)
    {
        if (inside++ == 0) onFilled.Invoke();
    }

    public void OnTriggerEnd(Collider other)
    {
        if (--inside == 0) onEmptied.Invoke();
    }
}
