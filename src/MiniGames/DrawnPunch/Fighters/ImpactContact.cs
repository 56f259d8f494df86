namespace DovrikEnter;

/// <summary>A part of a fighter that can be knocked out.</summary>
public class ImpactContact : Component, IContactBegin
{
    public TolmController? Tolm_Player;

    public void OnContactBegin(Contact contact)
    {
        if (Tolm_Player is { Alive: true } player) player.Hit(contact.Velocity.Length());
    }
}
