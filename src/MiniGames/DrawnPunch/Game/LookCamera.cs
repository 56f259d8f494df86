namespace DovrikEnter;

/// <summary>Keeps its flat side to the camera.</summary>
public class LookCamera : Component
{
    protected override void OnLateUpdate()
    {
        if (CameraMgr.Instance.cameraTR is { Alive: true } camera && Transform.Rotation != camera.Rotation)
            Transform.Rotation = camera.Rotation;
    }
}
