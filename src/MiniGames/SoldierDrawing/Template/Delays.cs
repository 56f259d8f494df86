namespace TraxenEnter;

/// <summary>Routines that wait, for <see cref="CoDelegator"/>.</summary>
public class DelayProxy : Singleton<DelayProxy>
{
    public IEnumerator CoDelay(Action action, float time)
    {
        yield return Wait.Seconds(time);
        action();
    }

    public IEnumerator DelayHide(SceneObject go, float time)
    {
        yield return Wait.Seconds(time);
        if (go) GameObjectPool.Instance.CollectObject(go);
    }
}

/// <summary>A call that comes after some seconds; free for the next when it has been made.</summary>
public class TimeDelayProxy
{
    public float curTime, maxTime;
    public Action? action;

    public void SetData(float time, Action action) => (curTime, maxTime, this.action) = (0, time, action);
    public void Stop() => (curTime, action) = (0, null);

    public void m_Update()
    {
        if (action is not { } call) return;
        curTime += Clock.Delta;
        if (maxTime > curTime) return;
        Stop(); // first: the call may use this very delay again
        call();
    }
}
