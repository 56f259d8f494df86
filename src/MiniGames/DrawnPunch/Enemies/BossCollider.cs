/*
 * Passes on each reported contact with something tagged Sides.Tag, naming the body's object rather
 * than the part touched.
 */
namespace DovrikEnter;

/// <summary>One of the boss's weapons.</summary>
public class BossCollider : Component, IContactStay
{
    public event Action<SceneObject>? playerEnter;

    public void OnContactStay(Contact contact)
    {
        if (contact.Other is { Alive: true } other && other.SceneObject.Tag == Sides.Tag) playerEnter?.Invoke(other.BodyObject);
    }
}
