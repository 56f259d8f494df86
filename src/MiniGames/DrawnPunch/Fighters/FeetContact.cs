namespace DovrikEnter;

/// <summary>A fighter's foot tells that it came down after a jump.</summary>
public class FeetContact : Component, IContactBegin
{
    public TolmController? Tolm_Player;

    public void OnContactBegin(Contact contact)
    {
        if (Tolm_Player is { Alive: true } player && contact.Other is { Alive: true } other
            && World.Current.Drawing.Layers.NameOf(other.SceneObject.Layer) == "Water") player.Land();
    }
}
