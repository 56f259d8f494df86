namespace Ulvane;

/// <summary>Runs the routines of a game. It stands on the game's root and ends with it.</summary>
public abstract class CoDelegator<T> : SingletonComponent<T> where T : CoDelegator<T>
{
    readonly List<(IEnumerator Steps, Routine Handle)> started = [];

    public static Routine Coroutine(IEnumerator routine)
    {
        T host = Instance;
        host.started.RemoveAll(each => !each.Handle.Running);
        Routine handle = host.StartRoutine(routine);
        host.started.Add((routine, handle));
        return handle;
    }

    public static void StopCoroutineEx(Routine? _routine) => _routine?.Stop();
    public static void StopCoroutineEx(IEnumerator _routine) => Stop(steps => steps == _routine);

    /// <summary>Those of an iterator method of that name.</summary>
    public static void StopCoroutineEx(string _routine) => Stop(steps => steps.GetType().Name.StartsWith($"<{_routine}>"));

    static void Stop(Predicate<IEnumerator> which)
    {
        foreach ((IEnumerator steps, Routine handle) in Instance.started.ToArray())
            if (which(steps)) handle.Stop();
    }
}
