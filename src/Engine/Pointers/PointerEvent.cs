namespace Engine;

public enum PointerButton { Left, Right, Middle }

/// <summary>
/// What one button of a pointer is doing. The same record serves from press to release and after, so handlers that need a value
/// later copy it. Positions are in pixels from the bottom left.
/// </summary>
public sealed class PointerEvent
{
    /// <summary>
    /// 0 for the left mouse button and the first finger, 1 and up for further fingers, -2 and -3 for the right and middle buttons.
    /// </summary>
    public int Id { get; init; }
    public PointerButton Button { get; init; }

    public Vector2 Position { get; set; }
    /// <summary>The way since the last event.</summary>
    public Vector2 Delta { get; set; }
    public Vector2 PressPosition { get; set; }
    /// <summary>Steps that the wheel turned.</summary>
    public Vector2 Scroll { get; set; }
    /// <summary>2 for the second of two presses on one object that follow each other quickly, and so on.</summary>
    public int ClickCount { get; set; }

    /// <summary>The foremost thing under the pointer now, and when the button went down.</summary>
    public RayHit Hit { get; set; }
    public RayHit PressHit { get; set; }

    /// <summary>What sees the pointer now, and saw the press; none over interfaces that lie on the screen itself.</summary>
    public Camera? Camera => Hit.Caster != null ? Hit.Caster.EventCamera : null;
    public Camera? PressCamera => PressHit.Caster != null ? PressHit.Caster.EventCamera : null;

    /// <summary>The object that took the press: the one that was hit, or an ancestor.</summary>
    public SceneObject? Pressed { get; set; }
    /// <summary>The object that can be, or is being, dragged.</summary>
    public SceneObject? Dragged { get; set; }
    public bool Dragging { get; set; }
    /// <summary>What was pressed is let go without a click: it was hidden, or nobody lifted the finger.</summary>
    public bool Cancelled { get; internal set; }
    /// <summary>Whether a drag begins only after some pixels; a handler may switch that off when it prepares for a drag.</summary>
    public bool UseThreshold { get; set; } = true;

    /// <summary>
    /// Whether a release means what was pressed: no drag came of it, and the finger is still there. One that code makes up has no place.
    /// </summary>
    public bool ClicksOn(Transform pressed) => !Dragging && !Cancelled && (Pressed == null
        || Hit.Object is { dead: false } hit && hit.Transform.IsChildOf(pressed)
        || pressed is LayoutRect rect && rect.ContainsScreenPoint(Position, PressCamera)); // it may have shrunk away from under the finger

    internal bool Held;
    internal SceneObject? ClickTarget;
    internal double PressTime = double.NegativeInfinity;
    internal SceneObject? LastPressed;

    /// <summary>What was pressed last may have led on: all that it refers to would stay in memory until the next press.</summary>
    internal void ForgetDestroyed()
    {
        if (LastPressed is { dead: true }) LastPressed = null;
        if (!Held && PressHit.Object is { dead: true }) PressHit = default;
    }
}
