namespace DovrikEnter;

/// <summary>Passes on what its object runs into.</summary>
public class ColliderCheck : Component, IContactBegin
{
    [Runtime] public Action<Contact>? colliderEvent;

    public void OnContactBegin(Contact contact) => colliderEvent?.Invoke(contact);
}
