/*
 * Records the events, routines, timers and tweens obtained on behalf of one owner, so that Release
 * can undo them together. Events and routines are requested here from the present scene, while
 * timers and tweens are made elsewhere and handed to Keep. The lists are created on first use and
 * stay null for an owner that never needs them.
 */
using System.Collections;
using Olmeth;

namespace Morvane;

/// <summary>
/// What somebody obtained through the framework, to be given back when he goes. What has ended by itself is forgotten with the next one
/// of its kind.
/// </summary>
sealed class Belongings
{
    readonly record struct EventNode(IEventOperation Scene, Type type, Action<BaseEvent> evt);

    List<(IEnumerator Steps, Routine Handle)>? coroutines;
    List<EventNode>? eventNodes;
    List<ITimer>? timers;
    List<Tween>? tweens;

    public void AddEvent(Type type, Action<BaseEvent> handler)
    {
        // Read once, so that the record names the very scene that got the handler, even if another
        // is present by the time it is removed.
        IEventOperation scene = SceneController.Present;
        scene.AddEvent(type, handler);
        (eventNodes ??= []).Add(new(scene, type, handler));
    }

    public void RemoveEvent(Type type, Action<BaseEvent> handler)
    {
        // The latest equal registration goes first, from the scene that holds it. A handler
        // without a record here is removed from the present scene.
        int i = eventNodes?.FindLastIndex(n => n.type == type && n.evt == handler) ?? -1;
        (i < 0 ? SceneController.Present : eventNodes![i].Scene).RemoveEvent(type, handler);
        if (i >= 0) eventNodes!.RemoveAt(i);
    }

    public ITimer Keep(ITimer timer)
    {
        (timers ??= []).RemoveAll(static t => t is SceneObject { IsDestroyed: true });
        timers.Add(timer);
        return timer;
    }

    public Routine StartCoroutine(IEnumerator steps)
    {
        Routine handle = SceneController.Present.StartCoroutine(steps);
        (coroutines ??= []).RemoveAll(static c => !c.Handle.Running);
        coroutines.Add((steps, handle));
        return handle;
    }

    public void Keep(Tween tween)
    {
        (tweens ??= []).RemoveAll(static t => !t.Alive);
        tweens.Add(tween);
    }

    public void Release()
    {
        coroutines?.ForEach(static c => c.Handle.Stop());
        eventNodes?.ForEach(static n => n.Scene.RemoveEvent(n.type, n.evt));
        // Works on a copy, because ForEach throws if its list changes while a timer is being
        // killed.
        timers?.ToList().ForEach(static t => t.Kill());
        tweens?.ForEach(static t => t.Kill());
        (coroutines, eventNodes, timers, tweens) = (null, null, null, null);
    }
}
