using System.Collections;

namespace Morvane;

/// <summary>A scene object whose class has this is updated in each frame.</summary>
public interface IUpdate { void Update(); }

/// <summary>A scene object whose class has this hears the commands of its scene.</summary>
public interface INotify { void OnNotify(ICommand command); }

public interface ICommand { void Excute(); }

public interface IEventOperation
{
    void AddEvent(Type type, Action<BaseEvent> handler);
    void RemoveEvent(Type type, Action<BaseEvent> handler);
    /// <summary>Delivers at once.</summary>
    void SendEvent(BaseEvent evt);
    /// <summary>Delivers after the next updates. Callable from any thread.</summary>
    void PostEvent(BaseEvent evt);
}

public interface ICommandOperation
{
    /// <summary>Shows the command to all who hear commands, and runs it; then those that were posted before.</summary>
    void SendCmd(ICommand command);
    /// <summary>Keeps the command for the next <see cref="SendCmd"/> or <see cref="DispatchCmd"/>.</summary>
    void PostCmd(ICommand command);
    void DispatchCmd();
}

public interface IChainOperation
{
    /// <summary>Declares places for receivers that hear commands before the others, in this order.</summary>
    void InitChainPoints(IReadOnlyList<string>? names);
}

public interface ICoroutineManager
{
    Routine StartCoroutine(IEnumerator routine);
    void StopCoroutine(IEnumerator routine);
    void StopCoroutine(Routine? handle);
    /// <summary>Stops the routines of all objects of the current scene.</summary>
    void StopAllCoroutines();
}

public interface IMemoryDetector { void MemoryReport(string path); }

public interface ISceneObject
{
    bool IsDestroyed { get; }
    void Destroy();
    bool IsUpdateMode { get; }
    void SetUpdate();
    void ReleaseUpdate();
    string? ChainPoint { get; }
    void SetNotify();
    void SetNotify(string chainPoint);
    void ReleaseNotify();
    void ChangeChainPoint(string chainPoint);
    void SetTweenAutoDestory(Tween tween);
}

public interface IBaseScene
{
    string SceneName { get; }
    SceneCoroutineHost? SceneCoroutine { set; }
    void Init();
    void Destroy();
    /// <summary>What happens in each frame.</summary>
    void Update();
    void AddToUpdateController(SceneObject o);
    void RemoveFromUpdateController(SceneObject o);
    void AddToNotifyController(SceneObject o);
    void RemoveFromNotifyController(SceneObject o);
}

public interface ISceneController
{
    IBaseScene? CurScene { get; }
    T? GetScene<T>() where T : class, IBaseScene;
    void AttachScene(Type sceneClass);
    void LoadScene(string sceneName);
    void LoadScene(Type sceneClass);
    Operation LoadSceneAsync(Type sceneClass);
}

/// <summary>Counts game time and calls back when it is over.</summary>
public interface ITimer
{
    /// <summary>Calls again and again.</summary>
    void Start();
    /// <param name="destroySelf">Whether the timer ends with the call.</param>
    void StartOnce(bool destroySelf);
    void Pause();
    void Continue();
    void Restart();
    void Kill();
    bool IsRunning { get; }
    float DurationTime { get; }
    float CurTime { get; }
    /// <summary>Since the last restart.</summary>
    float AllTime { get; }
    int TriggerCount { get; }
    /// <summary>Whatever the one who made it wants to find in the call.</summary>
    object? custom { get; set; }
}
