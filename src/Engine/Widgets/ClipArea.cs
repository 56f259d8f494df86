namespace Engine;

/// <summary>Shows what is below it only inside its rectangle, upright on the screen.</summary>
public sealed class ClipArea : Element, IPointerFilter
{
    protected internal override void OnEnabled() => World.Current.Canvases.TreeChanged();
    protected internal override void OnDisabled() => World.Current.Canvases.TreeChanged();

    public bool IsRaycastLocationValid(Vector2 screenPoint, Camera? camera) => Layout.ContainsScreenPoint(screenPoint, camera);
}
