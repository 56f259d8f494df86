namespace Ostra.UI;

/// <summary>Switches a camera on while a <see cref="ChildCountChecker"/> says that there is something for it.</summary>
public class CanvasWithMeshChecker : Component
{
    public SceneObject? uiCamera;

    public void OnHasExtraChild(bool hasChild)
    {
        if (uiCamera) uiCamera.Active = hasChild;
    }
}
