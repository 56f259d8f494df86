/*
 * Passes trigger contacts on to triggerAction together with this object's own tag and the touched
 * object, after dropping dead colliders, wheels, road and whatever is named human or model.
 */
namespace VelkorEnter;

public enum TriggerState { Enter, Stay, Exit }

/// <summary>Tells what the wheels touch.</summary>
public class TriggerProxy : Component, ITriggerBegin, ITriggerStay
{
    [Runtime] public Action<TriggerState, string, SceneObject>? triggerAction;

    public void OnTriggerBegin(Collider other) => Tell(TriggerState.Enter, other);
    public void OnTriggerStay(Collider other) => Tell(TriggerState.Stay, other);

    void Tell(TriggerState state, Collider other)
    {
        if (!other.Alive || other.SceneObject.Tag is "Wheel" or "Road" || other.Name is "human" or "model") return;
        triggerAction?.Invoke(state, SceneObject.Tag, other.SceneObject);
    }
}
