/*
 * Switches a list of effect objects on or off together. SetActive restarts the clock, and m_Update
 * adds a fixed step per call until the delay is reached, then switches them off; with a delay of 0
 * they stay as set.
 */
namespace VelkorEnter;

/// <summary>Shows effects for a moment.</summary>
public class RollerStickWheelFxProxy
{
    public readonly List<SceneObject> fxList = [];
    public float curTime, delayTime;

    public void Add(SceneObject? go)
    {
        if (go is { Alive: true } fx && !fxList.Contains(fx)) fxList.Add(fx);
    }

    public void SetActive(bool active, float delay)
    {
        (curTime, delayTime) = (0, delay);
        foreach (SceneObject fx in fxList)
            if (fx.Alive) fx.Active = active;
    }

    public void m_Update()
    {
        if (delayTime == 0) return;
        curTime += Clock.FixedStep;
        if (curTime >= delayTime) SetActive(false, 0);
    }
}
