/*
 * Keeps timed method calls, each resolved by name to a delegate when added and compared with game
 * time in Run. Cancelling only marks an entry as over, so positions hold while a pass walks the
 * list. Run drops marked entries at its end.
 */
using System.Reflection;

namespace Engine;

/// <summary>Methods that components asked to be called later, by name. They go on while the object is inactive.</summary>
sealed class DelayedCalls
{
    sealed class Call(Component owner, string method, Action run, float interval)
    {
        public readonly Component Owner = owner;
        public readonly Action Run = run;
        public readonly float Interval = interval;
        public double Due;
        public bool Over;

        public bool Is(Component owner, string? name) => !Over && ReferenceEquals(Owner, owner) && (name is null || method == name);
    }

    readonly List<Call> calls = [];

    public void Add(Component owner, string method, float seconds, float interval)
    {
        MethodInfo m = TypeModel.FindMethod(owner.GetType(), method, 0)
            ?? throw new MissingMethodException($"{owner.GetType().Name} has no method '{method}' without arguments to call later");
        // A method that returns something doesn't fit Action, so it goes through reflection and
        // its result is dropped; the flag keeps its exceptions unwrapped.
        Action run = m.ReturnType == typeof(void)
            ? m.CreateDelegate<Action>(owner)
            : () => m.Invoke(owner, BindingFlags.DoNotWrapExceptions, null, null, null);
        calls.Add(new(owner, method, run, interval) { Due = Clock.ExactNow + seconds });
    }

    public bool Has(Component owner, string? method)
    {
        foreach (Call c in calls)
            if (c.Is(owner, method)) return true;
        return false;
    }

    public void Cancel(Component owner, string? method)
    {
        foreach (Call c in calls)
            if (c.Is(owner, method)) c.Over = true;
    }

    public void Run()
    {
        int kept = 0;
        for (int i = 0, count = calls.Count; i < count; i++) // what is added meanwhile waits for the next frame
        {
            Call c = calls[i];
            if (c.Over || c.Due > Clock.ExactNow + Clock.Slack) continue;
            // Settled before the call, so a single call no longer counts as waiting while it runs.
            // A repeat catches up once a pass: due at 1.0 with interval 0.1 and run at 1.35, it is
            // next due at 1.1.
            if (c.Interval > 0) c.Due += c.Interval;
            else c.Over = true;
            Nesting.Guard(c.Owner, c, static c => c.Run());
        }
        for (int i = 0; i < calls.Count; i++)
            if (!calls[i].Over) calls[kept++] = calls[i];
        calls.RemoveRange(kept, calls.Count - kept);
    }
}
