/*
 * Passes on a hand's contacts with things tagged CanBeGrabbed, and for a fighter under control
 * binds the hand to the thing by a joint, which OnUpdate lets go when the axis is released.
 */
namespace DovrikEnter;

/// <summary>A fighter's hand tells what it touches. Moved by the keys, it also takes hold of things.</summary>
public class HandContact : Component, IContactStay
{
    public TolmController? Tolm_Player;
    public bool Left;

    [Runtime] public bool hasJoint;
    public event Action<Contact>? ColliderStay;

    FixedJoint3D? grip;

    bool Reaches => Tolm_Player is { Alive: true, useControls: true } player
        && (Left ? player.reachLeftAxisUsed : player.reachRightAxisUsed);

    public void OnContactStay(Contact contact)
    {
        if (contact.Other is not { Alive: true } other || other.SceneObject.Tag != "CanBeGrabbed") return;
        // Told before the tests for a grip, so touches by fighters without controls are reported
        // too.
        ColliderStay?.Invoke(contact);
        if (hasJoint || !Reaches || World.Current.Drawing.Layers.NameOf(other.SceneObject.Layer) == Tolm_Player!.thisPlayerLayer) return;
        if (Left ? Tolm_Player.punchingLeft : Tolm_Player.punchingRight) return;
        if (other.BodyObject.Get<Body3D>() is not { Alive: true } body) return;
        grip = SceneObject.Add<FixedJoint3D>();
        (grip.Connected, grip.Collide, hasJoint) = (body, true, true);
    }

    protected override void OnUpdate()
    {
        if (!hasJoint) return;
        // The joint may be gone by itself; the flag has to follow, or the hand could not grip
        // again.
        if (grip is not { Alive: true } held) hasJoint = false;
        else if (!Reaches) (held.BreakForce, hasJoint) = (0, false);
    }
}
