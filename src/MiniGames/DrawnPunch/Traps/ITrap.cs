namespace DovrikEnter;

/// <summary>Something that the hero turns against his enemies by stepping on its <see cref="TrapButton"/>.</summary>
public abstract class ITrap : Component
{
    public abstract void TrapStart();
    public virtual void TrapEnd() { }

    /// <summary>Tells of an enemy who was struck, whether the trap moves or rests.</summary>
    /// <param name="from">He flies towards there; the origin stands for upwards.</param>
    protected static void Strike(Contact contact, Vector3 from, int damage, float force)
    {
        if (contact.Other is { Alive: true } other && other.SceneObject.Tag == Sides.Tag && other.SceneObject.IsOn(Sides.Enemy))
            Send.SendMsg(SendType.PlayerTrapATK, other.BodyObject, from, damage, force);
    }
}
