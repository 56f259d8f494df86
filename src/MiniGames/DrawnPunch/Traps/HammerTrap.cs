/*
 * Sets off a falling animation once and reports enemies that its head touches. The contacts come
 * from a collider proxy on a child, whose event leads to OnStrike and on to Strike.
 */
namespace DovrikEnter;

/// <summary>Falls once.</summary>
public class HammerTrap : ITrap
{
    public int Damage = 2000;

    [Runtime] public Animator? animator;
    [Runtime] public TrapColliderProxy? trapColliderProxy;
    [Runtime] public bool isStart;
    [Runtime] public Transform? pointTR;

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        pointTR = Transform.Find("Point");
        // Found by name: if the child is renamed, the hammer still falls but strikes nobody.
        trapColliderProxy = Util.GetChildControl<TrapColliderProxy>(SceneObject, "Object001 (1)");
        if (trapColliderProxy is { Alive: true } head) head.collierEnter += OnStrike;
    }

    void OnStrike(Contact contact) => Strike(contact, pointTR is { Alive: true } point ? point.Position : default, Damage, 6.5f);

    public override void TrapStart()
    {
        if (isStart) return;
        isStart = true;
        if (animator is { Alive: true } moves) moves.SetTrigger("Start");
    }
}
