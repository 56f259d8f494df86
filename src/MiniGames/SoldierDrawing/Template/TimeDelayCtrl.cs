/*
 * Keeps a pool of delays and steps them on each update. AddDelay takes a free proxy or makes one,
 * and a null action is what marks it as free.
 */
namespace TraxenEnter;

public class TimeDelayCtrl : SingletonComponent<TimeDelayCtrl>
{
    readonly List<TimeDelayProxy> delayList = [];

    public TimeDelayProxy AddDelay(float time, Action action)
    {
        TimeDelayProxy delay = GetDelay();
        delay.SetData(time, action);
        return delay;
    }

    /// <summary>One that is free.</summary>
    public TimeDelayProxy GetDelay()
    {
        // Doesn't reserve the proxy: until its action is set, a second call returns the same one.
        TimeDelayProxy? free = delayList.Find(each => each.action is null);
        if (free is null) delayList.Add(free = new());
        return free;
    }

    public void StopDelay(TimeDelayProxy delay) => delay.Stop();

    protected override void OnUpdate()
    {
        // Goes by index because a delay added during a step may lengthen the list.
        for (int i = 0; i < delayList.Count; i++) delayList[i].m_Update();
    }
}
