/*
 * Runs enumerators as routines that pause at what they yield and go on in a later pass. Routines
 * starts each one, advances it at once to its first wait and lists it only if it still runs; Run
 * then advances those that are due in the given phase. A routine holds its nested enumerators on a
 * stack, and an empty stack means that it has ended. Ended routines leave their owner's list at
 * once, but the common list only in the next Run.
 */
using System.Collections;
using System.Reflection;

namespace Engine;

/// <summary>
/// Work spread over frames. The part before the first wait runs inside <see cref="Component.StartRoutine(IEnumerator)"/>;
/// the rest ends with the object that carries it.
/// </summary>
public sealed class Routine : IWait
{
    readonly Stack<IEnumerator> steps = []; // the innermost wait is on top
    internal readonly Component owner;
    internal readonly string? method;
    internal WaitFor phase;
    IWait? wait;
    double due;
    bool dueInRealTime;
    int since; // the frame in which it began to wait
    /// <summary>
    /// Tells LeaveAll that the top step is inside MoveNext and must not be disposed yet.
    /// </summary>
    bool moving; // the innermost step runs at this moment

    internal Routine(Component owner, IEnumerator steps, string? method)
    {
        this.owner = owner;
        this.method = method;
        this.steps.Push(steps);
    }

    public bool Running => steps.Count > 0;
    bool IWait.Waiting => Running;

    /// <summary>Ends it where it waits; what its steps have in "finally" blocks still runs.</summary>
    public void Stop()
    {
        if (!Running) return;
        wait = null;
        owner.routines?.Remove(this);
        LeaveAll();
    }

    void LeaveAll()
    {
        // If the inner of two steps stops its own routine, it is popped undisposed, the outer one
        // is disposed at once, and Advance disposes the inner one when its MoveNext returns.
        while (steps.TryPop(out IEnumerator? step))
            if (moving) moving = false; // goes on to its next wait and is left there
            else Leave(step);
    }

    void Leave(IEnumerator step) => Nesting.Guard(owner, step, static s => (s as IDisposable)?.Dispose());

    /// <summary>
    /// A plain wait never ends in the frame in which it began, not even one of zero seconds; the
    /// other phases may come in that same frame. With no wait object and due at 0, time holds
    /// nothing back.
    /// </summary>
    internal bool Due => (phase != WaitFor.Frame || since != Clock.Frame)
        && (wait is { } w ? !w.Waiting : due <= (dueInRealTime ? Clock.ExactRealTime : Clock.ExactNow) + Clock.Slack);

    /// <summary>Runs to the next wait, or to the end.</summary>
    internal void Advance()
    {
        // Back to the defaults, which mean the next frame; null or an unknown yielded value leaves
        // them as they are.
        wait = null;
        due = 0;
        since = Clock.Frame;
        phase = WaitFor.Frame;
        try
        {
            while (steps.TryPeek(out IEnumerator? step))
            {
                moving = true;
                bool more = step.MoveNext();
                moving = false;
                if (!Running)
                {
                    Leave(step); // it stopped itself
                    return;
                }
                if (!more)
                {
                    steps.Pop();
                    if (Running) continue; // the outer steps go on at once
                    break;
                }
                switch (step.Current)
                {
                    // A wait that is already over costs no frame: the same step moves on at once.
                    case IWait w when !w.Waiting: continue;
                    case IWait w: wait = w; return;
                    case IEnumerator inner: steps.Push(inner); continue;
                    case WaitFor p: phase = p; return;
                    case WaitSeconds s:
                        dueInRealTime = s.Real;
                        due = (s.Real ? Clock.ExactRealTime : Clock.ExactNow) + s.Seconds;
                        return;
                    default: return;
                }
            }
        }
        catch (Exception e)
        {
            // The stack lists its top first, so the last entry is the outermost step, which names
            // a routine started without a method name.
            Log.Exception(new InvalidOperationException($"routine {method ?? steps.LastOrDefault()?.GetType().Name} ended: {e.Message}", e),
                owner);
            // The failed step is no longer running, so LeaveAll has to dispose it like the others.
            moving = false;
            LeaveAll();
        }
        owner.routines?.Remove(this);
    }
}

/// <summary>All running routines of a world.</summary>
sealed class Routines
{
    readonly List<Routine> all = [];

    public Routine Start(Component owner, IEnumerator steps, string? method = null)
    {
        Routine routine = new(owner, steps, method);
        if (owner.dead || !owner.SceneObject.activeInHierarchy)
        {
            string name = method ?? steps.GetType().Name;
            Log.Error($"{owner.SceneObject.Path} ({owner.GetType().Name}) is inactive: routine {name} can't start on it");
            routine.Stop();
            return routine;
        }
        (owner.routines ??= []).Add(routine);
        // The owner's list has it before this first part runs, so that stopping by owner or name
        // already reaches it.
        routine.Advance();
        if (routine.Running) all.Add(routine);
        return routine;
    }

    public Routine Start(Component owner, string method, object? argument)
    {
        // The parameter count that fits the argument is tried first, then the other: a lone
        // parameter can receive null, and a method without parameters ignores the argument.
        int given = argument is null ? 0 : 1;
        MethodInfo m = TypeModel.FindMethod(owner.GetType(), method, given) ?? TypeModel.FindMethod(owner.GetType(), method, 1 - given)
            ?? throw new MissingMethodException($"{owner.GetType().Name} has no routine '{method}' with one argument or none");
        return Start(owner, (IEnumerator)m.Invoke(owner, m.GetParameters().Length == 0 ? null : [argument])!, method);
    }

    public void Stop(Component owner, string method)
    {
        if (owner.routines is { } list)
            foreach (Routine r in list.Where(r => r.method == method).ToArray()) r.Stop();
    }

    public void StopAll(Component owner)
    {
        if (owner.routines is not { Count: > 0 } list) return;
        foreach (Routine r in list.ToArray()) r.Stop();
    }

    public void Run(WaitFor phase)
    {
        // Only those present at the start are advanced; kept never passes i, so moving entries
        // down overwrites none still to be read.
        int count = all.Count, kept = 0;
        for (int i = 0; i < count; i++)
        {
            Routine r = all[i];
            if (r.Running && r.phase == phase && IsDue(r)) r.Advance();
            if (r.Running) all[kept++] = r;
        }
        if (kept == count) return;
        for (int i = count; i < all.Count; i++) all[kept++] = all[i]; // started during this pass
        all.RemoveRange(kept, all.Count - kept);
    }

    static bool IsDue(Routine r)
    {
        // A wait's condition is foreign code; if it throws, the routine ends instead of failing
        // again in each pass.
        try { return r.Due; }
        catch (Exception e)
        {
            Log.Exception(e, r.owner);
            r.Stop();
            return false;
        }
    }
}
