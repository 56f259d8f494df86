namespace TraxenEnter;

/// <summary>
/// What the level in play has begun and what isn't over yet: calls that come later, routines, moves. All of it ends with the level, which
/// can be begun again at any moment. Only corpses and effects wait elsewhere (<see cref="DelayProxy"/>): they go back to the pool.
/// </summary>
public static class LevelTime
{
    static readonly List<Routine> routines = [];
    static readonly List<Tween> tweens = [];

    /// <summary>Calls it after some seconds; after 0 in the next frame.</summary>
    public static void After(float seconds, Action call) => Run(DelayProxy.Instance.CoDelay(call, seconds));

    public static Routine Run(IEnumerator steps)
    {
        routines.RemoveAll(static r => !r.Running);
        Routine handle = CoDelegator.Coroutine(steps);
        routines.Add(handle);
        return handle;
    }

    public static Tween Keep(Tween tween)
    {
        tweens.RemoveAll(static t => !t.Alive);
        tweens.Add(tween);
        return tween;
    }

    public static void End()
    {
        foreach (Routine routine in routines.ToArray()) routine.Stop();
        foreach (Tween tween in tweens) tween.Kill();
        routines.Clear();
        tweens.Clear();
    }
}
