namespace Engine;

public enum CanvasMode
{
    /// <summary>On the screen itself, over everything that cameras draw; one unit of the world is a pixel.</summary>
    Overlay,
    /// <summary>In front of a camera, filling its view at a distance of its own.</summary>
    Camera,
    /// <summary>Placed in the world like any object.</summary>
    World,
}

/// <summary>
/// Shows the graphics below it, in the order of the tree. The outermost canvas decides where they appear; one inside another can give
/// its part a sorting order of its own. All of them stand in the same list as the world's renderers.
/// </summary>
public sealed class Canvas : Element, IDrawn
{
    [Authored] string sortingLayer = "Default";
    CanvasContent? content;
    CanvasScaler? scaler;

    [Authored] public CanvasMode Mode { get; set { field = value; Fit(); } }

    /// <summary>
    /// Which camera shows it, in <see cref="CanvasMode.Camera"/>; without one it lies over the screen. In the world: which one pointers
    /// look through.
    /// </summary>
    [Authored] public Camera? Camera { get; set { field = value; Fit(); } }

    /// <summary>From the camera, in units.</summary>
    [Authored] public float Distance { get; set { field = value; Fit(); } } = 100;

    /// <summary>Whether a canvas inside another one is sorted by its own layer and order.</summary>
    [Authored] public bool OwnSorting { get; set { field = value; ContentChanged(); } }

    /// <summary>The name of the sorting layer, from the content's settings.</summary>
    public string SortingLayer { get => sortingLayer; set => sortingLayer = value; }
    [Authored] public int SortingOrder { get; set; }

    internal int SortingLayerNumber => World.Current.Drawing.Layers.SortingNumber(sortingLayer);

    /// <summary>The outermost canvas around this one, or itself. While that is disabled, nothing inside it is seen.</summary>
    public Canvas Root
    {
        get
        {
            Canvas root = this;
            for (Transform? t = Transform.parent; t != null; t = t.parent)
                if (t.SceneObject.Get<Canvas>() is { Alive: true } outer) root = outer;
            return root;
        }
    }

    /// <summary>The nearest enabled canvas, from an object upwards.</summary>
    internal static Canvas? Around(Transform from)
    {
        for (Transform? t = from; t != null; t = t.parent)
            if (t.SceneObject.Get<Canvas>() is { Enabled: true } canvas) return canvas;
        return null;
    }

    public bool IsRoot => ReferenceEquals(Root, this);

    /// <summary>Whether it lies on the screen itself: so does one whose camera is missing.</summary>
    public bool OverScreen =>
        Root is var root && (root.Mode == CanvasMode.Overlay || root.Mode == CanvasMode.Camera && root.Camera == null);

    /// <summary>What pointers look through to find its graphics; none over the screen.</summary>
    public Camera? EventCamera => OverScreen ? null : Root.Camera is { dead: false } own ? own : Engine.Camera.Main;

    /// <summary>Pixels of the screen for one unit of its elements.</summary>
    public float ScaleFactor { get; private set; } = 1;

    /// <summary>The graphics that have this as their nearest canvas, in drawing order.</summary>
    public IReadOnlyList<Graphic> Graphics => Root.Content.Of(this);

    internal CanvasContent Content => content ??= new(this);
    internal void ContentChanged() => World.Current.Canvases.TreeChanged();

    protected internal override void OnEnabled()
    {
        World.Current.Canvases.Add(this);
        World.Current.Drawing.Add(this);
        ContentChanged();
        Fit();
    }

    protected internal override void OnDisabled()
    {
        World.Current.Canvases.Remove(this);
        World.Current.Drawing.Remove(this);
        ContentChanged();
    }

    /// <summary>
    /// Takes the size and the place that follow from the screen or the camera. Happens inside every call that changes the canvas or its
    /// scaler, and whenever the screen or the camera changed.
    /// </summary>
    internal void Fit()
    {
        if (SceneObject is not { activeInHierarchy: true } || !IsRoot || Transform is not LayoutRect rect) return;
        if (scaler is not { dead: false }) scaler = Get<CanvasScaler>();
        bool scaled = scaler is { Enabled: true };
        if (Mode == CanvasMode.World)
        {
            ScaleFactor = scaled ? scaler!.Sharpness : 1;
            return;
        }

        Vector2 pixels;
        Vector3 position;
        Quaternion rotation = Quaternion.Identity;
        float pixel = 1; // the size of one in the world
        if (OverScreen)
        {
            pixels = World.Current.Drawing.ScreenSize;
            position = new(pixels / 2, 0);
        }
        else
        {
            Camera camera = Camera!;
            pixels = camera.PixelArea.Size;
            float height = camera.Orthographic
                ? camera.OrthographicSize * 2
                : 2 * Distance * MathF.Tan(camera.FieldOfView * 0.5f * Angles.ToRadians);
            pixel = height / MathF.Max(1, pixels.Y);
            rotation = camera.Transform.SeenRotation;
            position = camera.Transform.SeenPosition + Vector3.Transform(Vector3.UnitZ, rotation) * Distance;
            if (rect.InMotion) // it hangs on what is seen elsewhere
                (rotation, position) = (rect.Rotation * Quaternion.Inverse(rect.SeenRotation) * rotation,
                    position + rect.Position - rect.SeenPosition);
        }
        ScaleFactor = scaled ? scaler!.ScaleFor(pixels) : 1;

        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0.5f);
        rect.SizeDelta = pixels / ScaleFactor;
        Vector3 above = rect.parent != null ? rect.parent.WorldScale : Vector3.One;
        float scale = ScaleFactor * pixel;
        Vector3 local = new(scale / NotZero(above.X), scale / NotZero(above.Y), scale / NotZero(above.Z));
        if (rect.LocalScale != local) rect.LocalScale = local;
        if (rect.Rotation != rotation) rect.Rotation = rotation;
        if (Vector3.DistanceSquared(rect.Position, position) > 1e-10f) rect.Position = position;

        static float NotZero(float f) => f == 0 ? 1 : f;
    }

    public void Draw(DrawList list)
    {
        if (!IsRoot) return;
        if (OverScreen ? !list.OverScreen : list.OverScreen || Mode == CanvasMode.Camera && !ReferenceEquals(list.Camera, Camera)) return;
        Content.Draw(list);
    }
}
