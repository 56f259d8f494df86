/*
 * Turns a place from 0 to 1 into the anchors of a handle, and a pointer's position back into a
 * place. Presses beside the handle and drags go through Follow, which sets Value; its setter moves
 * the handle and then raises OnChange. ScrollArea listens to that event and writes Size and Value
 * back.
 */
namespace Engine;

/// <summary>Shows and chooses which part of something long is seen: a place from 0 to 1 and a handle of the part's size.</summary>
public class Scrollbar : Control, IPrepareDrag, IDrag
{
    /// <summary>
    /// From the handle's middle to where it was taken; zero after a press beside it, which aims the
    /// middle at the pointer.
    /// </summary>
    Vector2 grip;

    /// <summary>Moves and stretches inside its parent.</summary>
    [Authored] public LayoutRect? Handle { get; set { field = value; Arrange(); } }
    [Authored] public Direction Direction { get; set { field = value; Arrange(); } }
    [Authored] public SceneEvent<float> OnChange { get; set; } = new();

    /// <summary>The length of the handle, 0 to 1.</summary>
    [Authored] public float Size { get; set { field = Math.Clamp(value, 0, 1); Arrange(); } } = 0.2f;

    [Authored]
    public float Value
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (field == value) return;
            field = value;
            Arrange();
            OnChange.Invoke(value);
        }
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Arrange();
    }

    void Arrange()
    {
        if (SceneObject == null || Handle is not { dead: false } handle) return;
        int axis = Direction.Axis();
        // Only 1 - Size of the track is free: Size 0.2 and Value 0.5 give anchors 0.4 to 0.6.
        float start = (Direction.Reversed() ? 1 - Value : Value) * (1 - Size);
        Vector2 min = handle.AnchorMin, max = handle.AnchorMax;
        (min[axis], max[axis]) = (start, start + Size);
        (handle.AnchorMin, handle.AnchorMax) = (min, max);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (e.Button != PointerButton.Left || !CanUse || Handle is not { dead: false } handle) return;
        grip = default;
        if (handle.ContainsScreenPoint(e.PressPosition, e.PressCamera)
            && handle.TryGetLocalPoint(e.PressPosition, e.PressCamera, out Vector2 p)) grip = p - handle.LocalRect.Center;
        else Follow(e); // the handle jumps to the pointer
    }

    public void OnPrepareDrag(PointerEvent e) => e.UseThreshold = false;

    public void OnDrag(PointerEvent e)
    {
        if (e.Button == PointerButton.Left && CanUse) Follow(e);
    }

    void Follow(PointerEvent e)
    {
        // A handle as long as the track has no room to move, and 1 - Size below would be a
        // division by zero.
        if (Handle is not { Alive: true, parent: LayoutRect track } || Size >= 1
            || !track.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 p)) return;
        int axis = Direction.Axis();
        // Undoes Arrange: with Size 0.2, a pointer at half the track gives (0.5 - 0.1) / 0.8 =
        // 0.5. Past the ends, Value clamps.
        float place = ((p - grip - track.LocalRect.Min)[axis] / MathF.Max(1e-3f, track.Size[axis]) - Size / 2) / (1 - Size);
        Value = Direction.Reversed() ? 1 - place : place;
    }
}
