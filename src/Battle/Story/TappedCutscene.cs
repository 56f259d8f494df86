/*
 * Turns taps into a flag that a derived scene asks for: each tap sets signaled, and
 * CheckInput(true) reads and clears it, so several taps between two checks count as one.
 */
namespace Ostra.Battle;

/// <summary>A scene that goes on by taps.</summary>
public abstract class TappedCutscene : BattleCutscene
{
    [Runtime] public bool signaled, isPlaying;

    public override bool IsPlaying() => isPlaying;
    public override void CaptureInput(BattleInput input) => input.RegisterOnClickHandler(OnClick);
    public override void ReleaseInput(BattleInput input) => input.DeregisterOnClickHandler(OnClick);

    public bool OnClick(Vector2 position)
    {
        Signal();
        return true;
    }

    public void Signal() => signaled = true;

    /// <param name="reset">Uses the tap up.</param>
    public bool CheckInput(bool reset)
    {
        bool was = signaled;
        if (reset) signaled = false;
        return was;
    }

    /// <summary>
    /// A tap that wasn't used up stays signaled.
    /// </summary>
    protected void End()
    {
        StopAllRoutines();
        isPlaying = false;
    }
}
