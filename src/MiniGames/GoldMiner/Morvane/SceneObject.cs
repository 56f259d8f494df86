using System.Collections;
using System.Runtime.CompilerServices;
using Olmeth;

namespace Morvane;

/// <summary>
/// Base of the game's objects that are no components. What its class can do (<see cref="IUpdate"/>, <see cref="INotify"/>) registers it
/// with the scene that is current when it is made, and its end releases all that it obtained. A destroyed one equals none.
/// </summary>
public abstract class SceneObject : ISceneObject, IEventOperation, ICoroutineManager
{
    readonly Belongings belongings = new();
    bool m_destroyed;
    internal int m_innerUpdateIndex = -1, m_innerObserverIndex = -1;
    internal string? m_chainpoint;
    internal LinkNode<SceneObject>? m_node;
    internal IBaseScene? updatedBy, notifiedBy; // which may no longer be the current one

    protected SceneObject()
    {
        if (this is IUpdate) SetUpdate();
        if (this is INotify) SetNotify();
    }

    protected SceneObject(string chainPoint)
    {
        if (this is not INotify) throw new MorvaneFrameworkException();
        if (this is IUpdate) SetUpdate();
        SetNotify(chainPoint);
    }

    public bool IsDestroyed => m_destroyed;

    /// <summary>Runs once, when all that the object obtained has been released.</summary>
    protected virtual void OnDestroy() { }

    public virtual void Destroy() => Destroy(this);

    public static void Destroy(SceneObject? o)
    {
        if (o is null || o.m_destroyed) return;
        o.ReleaseUpdate();
        o.ReleaseNotify();
        o.belongings.Release();
        o.OnDestroy();
        o.m_destroyed = true;
    }

    // ---- updates and commands ----

    /// <summary>In the scene's list; not while it waits to join it with the next frame.</summary>
    public bool IsUpdateMode => m_innerUpdateIndex != -1;

    public void SetUpdate()
    {
        if (updatedBy is not null) return;
        if (this is not IUpdate) throw new MorvaneFrameworkException();
        SceneController.Present.AddToUpdateController(this);
    }

    public void ReleaseUpdate() => updatedBy?.RemoveFromUpdateController(this);

    public string? ChainPoint => m_chainpoint;

    public void SetNotify() => SetNotifyAt(null);
    public void SetNotify(string chainPoint) => SetNotifyAt(chainPoint);

    void SetNotifyAt(string? chainPoint)
    {
        if (m_innerObserverIndex != -1 || m_chainpoint is not null) return;
        if (this is not INotify) throw new MorvaneFrameworkException();
        m_chainpoint = chainPoint;
        SceneController.Present.AddToNotifyController(this);
    }

    public void ReleaseNotify() => notifiedBy?.RemoveFromNotifyController(this);

    public void ChangeChainPoint(string chainPoint)
    {
        ReleaseNotify();
        SetNotify(chainPoint);
    }

    // ---- what ends with the object ----

    public void AddEvent(Type type, Action<BaseEvent> handler) => belongings.AddEvent(type, handler);
    public void RemoveEvent(Type type, Action<BaseEvent> handler) => belongings.RemoveEvent(type, handler);
    public void SendEvent(BaseEvent evt) => SceneController.Present.SendEvent(evt);
    public void PostEvent(BaseEvent evt) => SceneController.Present.PostEvent(evt);

    public ITimer CreateTimer(Action<ITimer>? callback, float duration, object? custom = null) =>
        belongings.Keep(GI.TimerMgr.CreateTimer(callback, duration, custom));

    public ITimer StartTimer(Action<ITimer>? callback, float duration, object? custom = null) =>
        belongings.Keep(GI.TimerMgr.StartTimer(callback, duration, custom));

    public ITimer StartOnceTimer(Action<ITimer>? callback, float duration, object? custom = null) =>
        belongings.Keep(GI.TimerMgr.StartOnceTimer(callback, duration, custom));

    public ITimer StartOnceTimer(Action<ITimer>? callback, Action<ITimer>? callbackFrame, float duration, object? custom = null) =>
        belongings.Keep(GI.TimerMgr.StartOnceTimer(callback, callbackFrame, duration, custom));

    public Routine StartCoroutine(IEnumerator routine) => belongings.StartCoroutine(routine);
    public void StopCoroutine(IEnumerator routine) => SceneController.Present.StopCoroutine(routine);
    public void StopCoroutine(Routine? handle) => handle?.Stop();
    public void StopAllCoroutines() => SceneController.Present.StopAllCoroutines();

    public void SetTweenAutoDestory(Tween tween) => belongings.Keep(tween);

    // ---- a destroyed one equals none ----

    public static bool CompareBase(SceneObject? a, SceneObject? b) =>
        a is null or { m_destroyed: true } ? b is null or { m_destroyed: true } : ReferenceEquals(a, b);

    public static bool operator ==(SceneObject? a, SceneObject? b) => CompareBase(a, b);
    public static bool operator !=(SceneObject? a, SceneObject? b) => !CompareBase(a, b);
    public override bool Equals(object? other) => other is null or SceneObject && CompareBase(this, other as SceneObject);
    public override int GetHashCode() => RuntimeHelpers.GetHashCode(this);
}
