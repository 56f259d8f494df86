namespace DovrikEnter;

/// <summary>A zone that a skill strikes while it is shown.</summary>
public class TriggerSkill : Component, ITriggerBegin
{
    public event Action<SceneObject>? TriggerStay;

    public void OnTriggerBegin(Collider other)
    {
        if (other is { Alive: true } struck && (struck.SceneObject.IsOn(Sides.Neutral) || struck.SceneObject.IsOn(Sides.Enemy)))
            TriggerStay?.Invoke(struck.BodyObject);
    }
}
