/*
 * Sets off a swing animation once and reports enemies it touches through Strike. Nothing here
 * resets isStart, so later calls of TrapStart do nothing.
 */
namespace DovrikEnter;

/// <summary>A ball that swings once.</summary>
public class BobTrap : ITrap, IContactBegin
{
    public int Damage = 2000;

    [Runtime] public Animator? animator;
    [Runtime] public bool isStart;
    [Runtime] public Transform? pointTR;

    protected override void OnCreated() => (animator, pointTR) = (Get<Animator>(), Transform.Find("point"));

    /// <summary>
    /// Without a "point" child the origin is passed, which Strike's receivers take as upwards.
    /// </summary>
    public void OnContactBegin(Contact contact) =>
        Strike(contact, pointTR is { Alive: true } point ? point.Position : default, Damage, 10);

    public override void TrapStart()
    {
        if (isStart) return;
        isStart = true;
        if (animator is { Alive: true } moves) moves.SetTrigger("Start");
    }
}
