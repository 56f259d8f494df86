/*
 * Runs the frame of a scene and passes its events, commands and routines on to the parts that
 * handle them. In Update, waiting objects first join the update container, then the objects are
 * updated, and last the queue of posted events is drained. SendEvent and SendCmd bypass that queue
 * and act within the call. Routines run on SceneCoroutine, which has to be set before the first
 * one starts; Destroy stops them before OnDestroy is called.
 */
using System.Collections;

namespace Morvane;

/// <summary>What one scene of the engine holds of the game's objects: their updates, events and commands.</summary>
public abstract class BaseScene : IBaseScene, IEventOperation, ICommandOperation, IChainOperation, ICoroutineManager, IMemoryDetector
{
    readonly List<SceneObject> preContainer = []; // join with the next frame
    readonly UpdateContainer updateContainer = new();
    readonly NotifyController notifyController = new();
    readonly EventLoop loop = new();
    /// <summary>
    /// Pairs the steps with their handle, so that a routine can also be stopped by the enumerator
    /// it was started with.
    /// </summary>
    readonly List<(IEnumerator Steps, Routine Handle)> running = [];

    /// <summary>
    /// The name of the concrete class, not BaseScene.
    /// </summary>
    protected BaseScene() => SceneName = GetType().Name;

    public string SceneName { get; }
    public SceneCoroutineHost? SceneCoroutine { get; set; }

    /// <summary>The engine's scene is there.</summary>
    public virtual void Init() { }

    /// <summary>The scene ends; its routines have been stopped.</summary>
    protected virtual void OnDestroy() { }

    public void Destroy()
    {
        StopAllCoroutines();
        OnDestroy();
    }

    public void Update()
    {
        for (int i = 0; i < preContainer.Count; i++)
            if (!preContainer[i].IsDestroyed) updateContainer.Add(preContainer[i]);
        // An object added during the updates or events below lands in the emptied list and so gets
        // its first update in the next frame.
        preContainer.Clear();
        foreach (SceneObject o in updateContainer)
            try { ((IUpdate)o).Update(); }
            catch (Exception e) { Engine.Log.Exception(e); } // what fails must not halt the others
        // An event posted by a receiver during this loop is still delivered in the same frame.
        while (loop.GetEvent() is { } evt)
            try { loop.SendEvent(evt); }
            catch (MorvaneFrameworkException e) { Engine.Log.Exception(e.InnerException ?? e); }
    }

    public void AddToUpdateController(SceneObject o)
    {
        // Set at once, although the object gets its slot only when the next frame begins.
        o.updatedBy = this;
        preContainer.Add(o);
    }

    public void RemoveFromUpdateController(SceneObject o)
    {
        // -1 means that the object holds no slot; the container would use it as an array index.
        if (o.m_innerUpdateIndex == -1) return;
        updateContainer.Remove(o);
        (o.m_innerUpdateIndex, o.updatedBy) = (-1, null);
    }

    public void AddToNotifyController(SceneObject o)
    {
        o.notifiedBy = this;
        notifyController.Add(o);
    }

    public void RemoveFromNotifyController(SceneObject o) => notifyController.Remove(o);

    public void AddEvent(Type type, Action<BaseEvent> handler) => loop.AddEvent(type, handler);
    public void RemoveEvent(Type type, Action<BaseEvent> handler) => loop.RemoveEvent(type, handler);
    public void SendEvent(BaseEvent evt) => loop.SendEvent(evt);
    public void PostEvent(BaseEvent evt) => loop.PostEvent(evt);

    public void InitChainPoints(IReadOnlyList<string>? names) => notifyController.InitChainPoints(names);
    public void SendCmd(ICommand command) => notifyController.SendCmd(command);
    public void PostCmd(ICommand command) => notifyController.PostCmd(command);
    public void DispatchCmd() => notifyController.DispatchCmd();

    /// <exception cref="MorvaneFrameworkException">Nobody gave the scene a <see cref="SceneCoroutine"/>.</exception>
    public Routine StartCoroutine(IEnumerator routine)
    {
        if (SceneCoroutine == null) throw new MorvaneFrameworkException($"{SceneName} has nobody to run its routines");
        Routine handle = SceneCoroutine.StartRoutine(routine);
        // Ended routines are forgotten here, not when they end, so the list may hold finished
        // handles until the next start.
        running.RemoveAll(static r => !r.Handle.Running);
        running.Add((routine, handle));
        return handle;
    }

    /// <summary>
    /// Compares by reference. Without a match, Find gives the default pair, whose Handle is null,
    /// and nothing happens.
    /// </summary>
    public void StopCoroutine(IEnumerator routine) => running.Find(r => ReferenceEquals(r.Steps, routine)).Handle?.Stop();
    public void StopCoroutine(Routine? handle) => handle?.Stop();

    public void StopAllCoroutines()
    {
        // A scene that was never given a host has started no routines, so Destroy works without
        // one.
        if (SceneCoroutine != null) SceneCoroutine.StopAllRoutines();
    }

    public void MemoryReport(string path) => new MemoryDetector(preContainer, updateContainer, loop).MemoryReport(path);
}
