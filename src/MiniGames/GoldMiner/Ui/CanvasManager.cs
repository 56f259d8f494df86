namespace Olmeth;

/// <summary>Makes its object a canvas that fits every screen and outlives the scenes.</summary>
public class CanvasManager : Component
{
    const int UiLayer = 5;

    protected override void OnCreated()
    {
        Canvas canvas = SceneObject.Add<Canvas>();
        (canvas.Mode, canvas.Distance) = (CanvasMode.Camera, 0);
        SceneObject.Layer = UiLayer;
        canvas.SortingOrder = SceneObject.Name switch { "AlertCanvas" => 99, "MainCanvas" => 9, _ => 0 };
        CanvasScaler scaler = SceneObject.Add<CanvasScaler>();
        (scaler.ReferenceSize, scaler.Match) = (new(1080, 2340), 1);
        SceneObject.Add<CanvasRayCaster>();
        SceneObject.KeepAcrossScenes();
    }

    /// <param name="camera">None for the main one.</param>
    public void SetCamera(Camera? camera)
    {
        if (Get<Canvas>() is { Alive: true } canvas) canvas.Camera = camera != null ? camera : Camera.Main;
    }
}
