namespace ryxTessolin.Scripts.Level;

/// <summary>Tells others what the pointer does to this object, which need no class of their own on it then.</summary>
public class MouseCB : Component,
    IColliderEnter, IColliderOver, IColliderExit, IColliderPress, IColliderHold, IColliderRelease
{
    /// <summary><see cref="Over"/> and <see cref="Drag"/> are told in every frame.</summary>
    [Runtime] public Action<SceneObject>? Enter, Over, Exit, Down, Drag, Up;

    public void OnColliderEnter() => Enter?.Invoke(SceneObject);
    public void OnColliderOver() => Over?.Invoke(SceneObject);
    public void OnColliderExit() => Exit?.Invoke(SceneObject);
    public void OnColliderPress() => Down?.Invoke(SceneObject);
    public void OnColliderHold() => Drag?.Invoke(SceneObject);
    public void OnColliderRelease() => Up?.Invoke(SceneObject);
}
