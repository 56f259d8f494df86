/*
 * Toggles an object's Active every 0.8 seconds until a press clears the flag; the routine then
 * ends at its next check, and the object stays as the last toggle left it.
 */
namespace ryxTessolin.Scripts.Level;

/// <summary>Something blinks until this is pressed.</summary>
public class FindLevelTipBehavior : Component, IColliderPress
{
    public SceneObject? tip;
    /// <summary>It goes on.</summary>
    public bool off = true;

    protected override void OnStart()
    {
        if (tip is not { Alive: true }) return;
        tip.Active = true;
        StartRoutine(Blink());
    }

    IEnumerator Blink()
    {
        while (off && tip is { Alive: true })
        {
            tip.Active = !tip.Active;
            yield return Wait.Seconds(0.8f);
        }
    }

    public virtual void OnColliderPress() => off = false;
}
