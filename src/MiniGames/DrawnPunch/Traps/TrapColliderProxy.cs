namespace DovrikEnter;

/// <summary>A part of a trap that strikes.</summary>
public class TrapColliderProxy : Component, IContactBegin
{
    [Runtime] public Action<Contact>? collierEnter;

    public void OnContactBegin(Contact contact) => collierEnter?.Invoke(contact);
}
