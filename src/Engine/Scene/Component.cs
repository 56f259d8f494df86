using System.Collections;

namespace Engine;

/// <summary>Marks components that only make sense on a <see cref="LayoutRect"/>; adding one gives the object such a transform.</summary>
public interface INeedsLayout;

/// <summary>
/// Gives a scene object behaviour. All hooks are optional; a type that does not override a per-frame hook costs nothing per frame.
/// Public fields, and members marked <see cref="AuthoredAttribute"/>, are what content fills and copies carry.
/// </summary>
public abstract class Component : EngineObject
{
    internal TypeModel model = null!;
    internal ComponentState state;
    internal int fixedSlot = -1, updateSlot = -1, lateSlot = -1; // places in the world's hook lists
    internal List<Routine>? routines;
    bool enabled = true;

    public SceneObject SceneObject { get; internal set; } = null!;
    public Transform Transform { get; internal set; } = null!; // at hand, because it is what everybody asks for
    public LayoutRect? Layout => SceneObject.Transform as LayoutRect;

    /// <summary>A component bears the name of its object.</summary>
    public override string Name { get => SceneObject.Name; set => SceneObject.Name = value; }

    private protected override void LeaveName(EngineObject rest) => ((Component)rest).SceneObject = (SceneObject)SceneObject.Remains();

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (dead || !SceneObject.activeInHierarchy) return;
            if (value) Lifecycle.Start(this);
            else Lifecycle.Stop(this);
        }
    }

    /// <summary>Enabled, on an object that is active with all its ancestors.</summary>
    public bool ActiveAndEnabled => enabled && !dead && SceneObject.activeInHierarchy;

    // ---- hooks, in the order of a life ----

    /// <summary>Once, inside the call that makes, copies or first shows the object.</summary>
    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }
    /// <summary>Once, before the first fixed or frame update.</summary>
    protected internal virtual void OnStart() { }
    protected internal virtual void OnFixedUpdate() { }
    protected internal virtual void OnUpdate() { }
    protected internal virtual void OnLateUpdate() { }
    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }
    protected internal virtual void OnAppPause(bool paused) { }
    protected internal virtual void OnAppFocus(bool focused) { }
    protected internal virtual void OnAppQuit() { }

    // ---- short ways to the object's own searches ----

    public T? Get<T>() where T : class => SceneObject.Get<T>();
    public T[] GetAll<T>() where T : class => SceneObject.GetAll<T>();
    public T? GetInChildren<T>(bool includeInactive = false) where T : class => SceneObject.GetInChildren<T>(includeInactive);
    public T[] GetAllInChildren<T>(bool includeInactive = false) where T : class => SceneObject.GetAllInChildren<T>(includeInactive);
    public T? GetInParents<T>(bool includeInactive = false) where T : class => SceneObject.GetInParents<T>(includeInactive);

    // ---- work over time ----

    /// <summary>Starts a routine; the part before its first wait runs inside this call. It ends with the object's activity.</summary>
    public Routine StartRoutine(IEnumerator steps) => World.Current.Routines.Start(this, steps);

    /// <summary>Starts the routine method of that name, so that <see cref="StopRoutine(string)"/> finds it.</summary>
    public Routine StartRoutine(string method, object? argument = null) => World.Current.Routines.Start(this, method, argument);

    public void StopRoutine(Routine? routine) => routine?.Stop();
    public void StopRoutine(string method) => World.Current.Routines.Stop(this, method);
    public void StopAllRoutines() => World.Current.Routines.StopAll(this);

    /// <summary>
    /// Calls a method without arguments by name later, also while the object is inactive; again and again if an interval is given.
    /// </summary>
    public void CallLater(string method, float seconds, float thenEvery = 0) =>
        World.Current.DelayedCalls.Add(this, method, seconds, thenEvery);

    /// <summary>Forgets the delayed calls of one method, or of all.</summary>
    public void CancelCalls(string? method = null) => World.Current.DelayedCalls.Cancel(this, method);
    public bool HasCall(string? method = null) => World.Current.DelayedCalls.Has(this, method);

    internal void SetEnabledFromCopy(bool value) => enabled = value;
    internal override void TearDown() => Lifecycle.TearDown(this);
}

[Flags]
enum ComponentState : byte
{
    Created = 1, // OnCreated was called
    Running = 2, // OnEnabled was called, OnDisabled not yet
    Started = 4, // OnStart was called
    StartQueued = 8, // waits in the world's list of starts
    TearingDown = 16,
}
