namespace ryxTessolin.Scripts.Level;

/// <summary>A thing that can be clicked. Whoever leaves it before letting go hasn't.</summary>
public class ClickBehavior : Component, IColliderPress, IColliderExit, IColliderRelease
{
    [Runtime] public Action<SceneObject>? CallBack;
    /// <summary>Its number in the riddle.</summary>
    public int id = -1;
    [Runtime] public bool isMouseDown;

    public void OnColliderPress() => isMouseDown = true;
    public void OnColliderExit() => isMouseDown = false;

    public void OnColliderRelease()
    {
        if (!isMouseDown) return;
        isMouseDown = false;
        CallBack?.Invoke(SceneObject);
    }
}
