namespace Engine;

/// <summary>How a canvas of a given design size meets a screen of another shape. The numbers are kept.</summary>
public enum ScreenMatch
{
    /// <summary>Between width and height, as <see cref="CanvasScaler.Match"/> says.</summary>
    WidthOrHeight,
    /// <summary>Never smaller than the design: the canvas grows where the screen has more room.</summary>
    Expand,
    /// <summary>Never larger than the design.</summary>
    Shrink,
}

/// <summary>Gives the canvas on its object units of its own, so that one design fits every screen.</summary>
public sealed class CanvasScaler : Component
{
    /// <summary>Whether the canvas is measured by <see cref="ReferenceSize"/>, or by <see cref="Scale"/> alone.</summary>
    [Authored] public bool WithScreen { get; set { field = value; Changed(); } } = true;
    [Authored] public Vector2 ReferenceSize { get; set { field = value; Changed(); } } = new(1080, 1920);
    [Authored] public ScreenMatch ScreenMatch { get; set { field = value; Changed(); } }
    /// <summary>0 keeps the design's width, 1 its height.</summary>
    [Authored] public float Match { get; set { field = value; Changed(); } }

    /// <summary>Pixels for one unit where the canvas doesn't scale with the screen.</summary>
    [Authored] public float Scale { get; set { field = value; Changed(); } } = 1;

    /// <summary>How many pixels of a sprite, of 100 to the unit, make one unit of the canvas.</summary>
    [Authored] public float ReferencePixelsPerUnit { get; set; } = 100;

    /// <summary>How finely texts are drawn on a canvas in the world, in pixels for one unit.</summary>
    [Authored] public float Sharpness { get; set { field = value; Changed(); } } = 1;

    protected internal override void OnEnabled() => Changed();
    protected internal override void OnDisabled() => Changed();

    void Changed()
    {
        if (SceneObject != null && Get<Canvas>() is { Alive: true } canvas) canvas.Fit();
    }

    internal float ScaleFor(Vector2 pixels)
    {
        if (!WithScreen) return MathF.Max(Scale, 0.01f);
        Vector2 ratio = Vector2.Max(pixels, Vector2.One) / Vector2.Max(ReferenceSize, Vector2.One);
        return ScreenMatch switch
        {
            ScreenMatch.Expand => MathF.Min(ratio.X, ratio.Y),
            ScreenMatch.Shrink => MathF.Max(ratio.X, ratio.Y),
            // The mean of the two exponents, so that half as wide and twice as high cancel out.
            _ => MathF.Pow(ratio.X, 1 - Match) * MathF.Pow(ratio.Y, Match),
        };
    }
}
