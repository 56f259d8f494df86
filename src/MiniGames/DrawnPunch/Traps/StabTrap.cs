/*
 * Raises and lowers spikes as its button is pressed and left, and reports enemies that touch them.
 * Unlike a trap that runs once, it can start again after each TrapEnd.
 */
namespace DovrikEnter;

/// <summary>Spikes that stand up while the hero is on their button.</summary>
public class StabTrap : ITrap, IContactBegin
{
    public int Damage = 2000;

    [Runtime] public Animator? animator;
    [Runtime] public bool isStart;

    protected override void OnCreated() => animator = Get<Animator>();

    public void OnContactBegin(Contact contact) => Strike(contact, default, Damage, 3.5f);

    public override void TrapStart() => Set(true, "Start");
    public override void TrapEnd() => Set(false, "Idle");

    void Set(bool up, string trigger)
    {
        // A second call for the same position must not set the trigger again.
        if (isStart == up) return;
        isStart = up;
        if (animator is { Alive: true } moves) moves.SetTrigger(trigger);
    }
}
