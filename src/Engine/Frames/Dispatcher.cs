using System.Collections;

namespace Engine;

/// <summary>The one way from other threads to the main thread, and a place to run routines that belong to no scene.</summary>
public static class Dispatcher
{
    static readonly Lock gate = new();
    static List<Action> posted = [], running = [];
    static Component? carrier;

    /// <summary>
    /// Runs the action on the main thread, once, after the components' updates; in posting order. Callable from any thread, at any time.
    /// </summary>
    public static void Post(Action action)
    {
        ArgumentNullException.ThrowIfNull(action);
        lock (gate) posted.Add(action);
    }

    /// <summary>Starts a routine that survives scene loads. Main thread only.</summary>
    public static Routine Run(IEnumerator steps)
    {
        if (!carrier)
        {
            SceneObject o = new("Dispatcher");
            o.KeepAcrossScenes();
            carrier = o.Add<RoutineCarrier>();
        }
        return carrier!.StartRoutine(steps);
    }

    internal static void Open() => carrier = null;
    internal static void Close() => carrier = null;

    internal static void RunPosted()
    {
        lock (gate)
        {
            if (posted.Count == 0) return;
            (posted, running) = (running, posted);
        }
        foreach (Action action in running)
        {
            try { action(); }
            catch (Exception e) { Log.Exception(e); }
        }
        running.Clear();
    }

    sealed class RoutineCarrier : Component;
}
