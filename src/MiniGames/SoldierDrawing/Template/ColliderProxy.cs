namespace TraxenEnter;

/// <summary>Tells others what the object runs into.</summary>
public class ColliderProxy : Component, IContactBegin
{
    [Runtime] public Action<Contact>? colliderEnter;

    public void OnContactBegin(Contact contact) => colliderEnter?.Invoke(contact);
}
