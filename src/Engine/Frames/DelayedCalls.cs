using System.Reflection;

namespace Engine;

/// <summary>Methods that components asked to be called later, by name. They go on while the object is inactive.</summary>
sealed class DelayedCalls
{
    sealed record Call(Component Owner, string Method, Action Run, float Interval) { public double Due; }

    readonly List<Call> calls = [];

    public void Add(Component owner, string method, float seconds, float interval)
    {
        MethodInfo m = owner.GetType().GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])
            ?? throw new MissingMethodException($"{owner.GetType().Name} has no method '{method}' without arguments to call later");
        Action run = m.ReturnType == typeof(void) ? m.CreateDelegate<Action>(owner) : () => m.Invoke(owner, null);
        calls.Add(new(owner, method, run, interval) { Due = Clock.ExactNow + seconds });
    }

    public bool Has(Component owner, string? method) => calls.Exists(c => c.Owner == owner && (method is null || c.Method == method));

    public void Cancel(Component owner, string? method)
    {
        if (calls.Count > 0) calls.RemoveAll(c => ReferenceEquals(c.Owner, owner) && (method is null || c.Method == method));
    }

    public void Run()
    {
        if (calls.Count == 0) return;
        foreach (Call call in calls.Where(c => c.Due <= Clock.ExactNow + Clock.Slack).ToArray())
        {
            if (!calls.Contains(call)) continue; // cancelled by one before it
            if (call.Interval > 0) call.Due += call.Interval;
            else calls.Remove(call);
            Lifecycle.Guard(call.Owner, call, static c => c.Run());
        }
    }
}
