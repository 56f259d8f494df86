namespace Engine;

/// <summary>Shows what is below it only where the graphic beside it is opaque. For rectangles <see cref="ClipArea"/> is cheaper.</summary>
public class Mask : Element, IPointerFilter
{
    /// <summary>Whether the graphic itself is seen too.</summary>
    [Authored] public bool ShowGraphic
    {
        get;
        set
        {
            field = value;
            if (SceneObject != null) World.Current.Canvases.TreeChanged();
        }
    } = true;

    protected internal override void OnEnabled() => World.Current.Canvases.TreeChanged();
    protected internal override void OnDisabled() => World.Current.Canvases.TreeChanged();

    public virtual bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera) => Layout.ContainsScreenPoint(screenPoint, camera);
}
