namespace Engine;

/// <summary>What there is to see in a world: cameras, and all that shows itself to them. Exists without a window too.</summary>
public sealed class Drawing
{
    readonly List<IDrawn> drawn = [];
    readonly List<Camera> cameras = [];

    /// <summary>Layers and sorting layers by name.</summary>
    public Layers Layers { get; set; } = new();

    /// <summary>In pixels; the window sets it.</summary>
    public Vector2 ScreenSize { get; set; } = new(720, 1280);

    /// <summary>All that are enabled, in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras => cameras;

    /// <summary>The first enabled camera on an object tagged "MainCamera".</summary>
    public Camera? MainCamera
    {
        get
        {
            foreach (Camera c in cameras)
                if (c.SceneObject.Tag == "MainCamera") return c;
            return null;
        }
    }

    public void Add(IDrawn shown) => drawn.Add(shown);
    public void Remove(IDrawn shown) => drawn.Remove(shown);

    internal void Add(Camera camera) => cameras.Add(camera);
    internal void Remove(Camera camera) => cameras.Remove(camera);
}
