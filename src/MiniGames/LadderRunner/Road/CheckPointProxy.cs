/*
 * Looks up its Effect child once, hides it on every enabling so that a reused checkpoint starts
 * unlit, and shows it when the touching collider or its body is tagged Wheel.
 */
namespace VelkorEnter;

/// <summary>Shows its effect when the wheels pass.</summary>
public class CheckPointProxy : Component, ITriggerBegin
{
    [Runtime] public SceneObject? effect;

    protected override void OnCreated() => effect = Transform.Find("Effect") is { Alive: true } found ? found.SceneObject : null;
    protected override void OnEnabled() => Show(false);

    public void OnTriggerBegin(Collider other)
    {
        if (other.SceneObject.Tag == "Wheel" || other.BodyObject.Tag == "Wheel") Show(true);
    }

    void Show(bool shown)
    {
        if (effect is { Alive: true } light) light.Active = shown;
    }
}
