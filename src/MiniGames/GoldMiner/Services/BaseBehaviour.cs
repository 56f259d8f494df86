/*
 * Gives game components events, timers, routines, tweens and commands that are released when the
 * component is destroyed. What a component obtains through the base class is registered in its
 * Belongings, and OnDestroyed releases that together with the command adaptor. Commands arrive
 * only after SetNotify: it creates a CmdAdaptor, which passes each command to the component's
 * OnNotify.
 */
using System.Collections;

namespace Olmeth;

public interface IBaseBehaviour
{
    Component Behaviour { get; }
    void SetTweenAutoDestory(Tween tween);
    void SetNotify();
    void SetNotify(string chainPoint);
    void ReleaseNotify();
}

public interface ICmdAdaptor;

/// <summary>Hears commands for a component.</summary>
public class CmdAdaptor : Morvane.SceneObject, ICmdAdaptor, INotify
{
    readonly BaseBehaviour owner;

    public CmdAdaptor(BaseBehaviour owner) => this.owner = owner;
    public CmdAdaptor(BaseBehaviour owner, string chainPoint) : base(chainPoint) => this.owner = owner;

    public void OnNotify(ICommand command) => owner.OnNotify(command);
}

/// <summary>Base of the game's components: the events, timers, routines and tweens that one obtains through it end with it.</summary>
public abstract class BaseBehaviour : Component, IBaseBehaviour, IEventOperation, ICoroutineManager, INotify
{
    readonly Belongings belongings = new();
    /// <summary>
    /// Null while the component hears no commands; SetNotify relies on this to refuse a second
    /// adaptor.
    /// </summary>
    CmdAdaptor? cmdAdaptor;

    Component IBaseBehaviour.Behaviour => this;

    /// <summary>Releases everything; whoever overrides it calls it.</summary>
    protected override void OnDestroyed()
    {
        // The adaptor is an object of its own and not among the belongings, so it has to be ended
        // separately, or commands could still reach this component.
        ReleaseNotify();
        belongings.Release();
    }

    public void AddEvent(Type type, Action<BaseEvent> handler) => belongings.AddEvent(type, handler);
    public void RemoveEvent(Type type, Action<BaseEvent> handler) => belongings.RemoveEvent(type, handler);
    /// <summary>
    /// Sending leaves nothing to release, so it bypasses the belongings; without an event
    /// controller the event is dropped silently.
    /// </summary>
    public void SendEvent(BaseEvent evt) => GI.EventCtrl?.SendEvent(evt);
    public void PostEvent(BaseEvent evt) => GI.EventCtrl?.PostEvent(evt);

    /// <summary>
    /// Keep registers the timer and hands it back, so the caller can use it while its release is
    /// already arranged.
    /// </summary>
    public ITimer CreateTimer(Action<ITimer>? callback, float duration, object? custom = null) =>
        belongings.Keep(GI.TimerMgr.CreateTimer(callback, duration, custom));

    public ITimer StartTimer(Action<ITimer>? callback, float duration, object? custom = null) =>
        belongings.Keep(GI.TimerMgr.StartTimer(callback, duration, custom));

    public ITimer StartOnceTimer(Action<ITimer>? callback, float duration, object? custom = null) =>
        belongings.Keep(GI.TimerMgr.StartOnceTimer(callback, duration, custom));

    public ITimer StartOnceTimer(Action<ITimer>? callback, Action<ITimer>? callbackFrame, float duration, object? custom = null) =>
        belongings.Keep(GI.TimerMgr.StartOnceTimer(callback, callbackFrame, duration, custom));

    /// <summary>Runs on the scene, so it goes on while this object is hidden.</summary>
    public Routine StartCoroutine(IEnumerator routine) => belongings.StartCoroutine(routine);
    /// <summary>
    /// Goes to the game's routine manager instead of the belongings, as StopAllCoroutines does; a
    /// Routine is stopped through its own handle.
    /// </summary>
    public void StopCoroutine(IEnumerator routine) => GI.CoroutineMgr?.StopCoroutine(routine);
    public void StopCoroutine(Routine? handle) => handle?.Stop();
    public void StopAllCoroutines() => GI.CoroutineMgr?.StopAllCoroutines();

    public void SetTweenAutoDestory(Tween tween) => belongings.Keep(tween);

    /// <exception cref="MorvaneFrameworkException">It hears commands already.</exception>
    public void SetNotify() => cmdAdaptor = cmdAdaptor is null ? new(this) : throw new MorvaneFrameworkException();
    /// <summary>
    /// To move to another chain point, call ReleaseNotify first; a second call without it throws
    /// and keeps the present adaptor.
    /// </summary>
    public void SetNotify(string chainPoint) =>
        cmdAdaptor = cmdAdaptor is null ? new(this, chainPoint) : throw new MorvaneFrameworkException();

    public void ReleaseNotify()
    {
        cmdAdaptor?.Destroy();
        // Allows SetNotify again, and makes a repeated release do nothing, such as the one in
        // OnDestroyed after an earlier call.
        cmdAdaptor = null;
    }

    /// <summary>
    /// Empty, so that only components that call SetNotify need to override it.
    /// </summary>
    public virtual void OnNotify(ICommand command) { }
}
