/*
 * Keeps a number between Min and Max and places a fill and a handle at its share of that range.
 * Changes of the number, by code or by pointer, end in the setter of Value, which rounds, clamps,
 * arranges and then raises OnChange. Follow turns a pointer's position along the track into a
 * share. The direction helpers serve Scrollbar too.
 */
namespace Engine;

/// <summary>Which way a value grows.</summary>
public enum Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

static class Directions
{
    /// <summary>
    /// Relies on the order of the enum, where the two horizontal directions come first.
    /// </summary>
    public static int Axis(this Direction d) => d < Direction.BottomToTop ? 0 : 1;
    public static bool Reversed(this Direction d) => d is Direction.RightToLeft or Direction.TopToBottom;
}

/// <summary>A number between two others, chosen along a line. The event comes with every change, whoever made it.</summary>
public class Slider : Control, IPrepareDrag, IDrag
{
    float grip; // from the handle's middle to where it was taken

    /// <summary>Stretched from the beginning to the value, inside its parent.</summary>
    [Authored] public LayoutRect? Fill { get; set { field = value; Arrange(); } }
    /// <summary>Moved to the value, inside its parent.</summary>
    [Authored] public LayoutRect? Handle { get; set { field = value; Arrange(); } }
    [Authored] public Direction Direction { get; set { field = value; Arrange(); } }
    /// <summary>
    /// Setting the value to itself brings it into the new range, which can change it and raise the
    /// event.
    /// </summary>
    [Authored] public float Min { get; set { field = value; Value = Value; } }
    [Authored] public float Max { get; set { field = value; Value = Value; } } = 1;
    [Authored] public bool Whole { get; set { field = value; Value = Value; } }
    [Authored] public SceneEvent<float> OnChange { get; set; } = new();

    [Authored]
    public float Value
    {
        get;
        set
        {
            // Clamps after rounding, so the bounds have the last word. Halves round to the even
            // number: 2.5 becomes 2. While Min is above Max the value is Min, where Clamp alone
            // would throw.
            value = Math.Clamp(Whole ? MathF.Round(value) : value, Min, MathF.Max(Min, Max));
            if (field == value) return;
            field = value;
            Arrange();
            OnChange.Invoke(value);
        }
    }

    /// <summary>0 at <see cref="Min"/>, 1 at <see cref="Max"/>.</summary>
    public float Share { get => Max > Min ? (Value - Min) / (Max - Min) : 0; set => Value = Min + (Max - Min) * value; }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Arrange();
    }

    void Arrange()
    {
        if (SceneObject == null) return;
        int axis = Direction.Axis();
        float place = Direction.Reversed() ? 1 - Share : Share;
        if (Fill is { dead: false } fill)
        {
            // A reversed fill grows from the far end: a share of 0.3 covers 0.7 to 1 instead of 0
            // to 0.3.
            Vector2 min = fill.AnchorMin, max = fill.AnchorMax;
            (min[axis], max[axis]) = Direction.Reversed() ? (place, 1f) : (0f, place);
            (fill.AnchorMin, fill.AnchorMax) = (min, max);
        }
        if (Handle is { dead: false } handle)
        {
            Vector2 min = handle.AnchorMin, max = handle.AnchorMax;
            // Both anchors meet in one point, so the handle keeps its own length along the axis.
            min[axis] = max[axis] = place;
            (handle.AnchorMin, handle.AnchorMax) = (min, max);
        }
    }

    /// <summary>What the value moves in.</summary>
    LayoutRect Track =>
        Handle is { Alive: true, parent: LayoutRect ofHandle } ? ofHandle : Fill is { Alive: true, parent: LayoutRect ofFill }
            ? ofFill
            : Layout;

    void Follow(PointerEvent e)
    {
        LayoutRect track = Track;
        int axis = Direction.Axis();
        if (!track.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 p) || track.Size[axis] <= 0) return;
        // On a track that begins at -50 and is 200 long, a pointer at 10 without grip gives 60 /
        // 200 = 0.3.
        float share = Math.Clamp((p[axis] - grip - track.LocalRect.Min[axis]) / track.Size[axis], 0, 1);
        Share = Direction.Reversed() ? 1 - share : share;
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (e.Button != PointerButton.Left || !CanUse) return;
        grip = 0;
        // Taken on the handle, the value stays until a drag; the grip, in the track's coordinates,
        // keeps the handle from jumping to the pointer then.
        if (Handle is { dead: false } handle && handle.ContainsScreenPoint(e.PressPosition, e.PressCamera)
            && Track.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 p))
            grip = p[Direction.Axis()] - handle.LocalPosition[Direction.Axis()];
        else Follow(e);
    }

    public void OnPrepareDrag(PointerEvent e) => e.UseThreshold = false;

    public void OnDrag(PointerEvent e)
    {
        // Asked at each move, so a slider that becomes unusable during a drag stops following.
        if (e.Button == PointerButton.Left && CanUse) Follow(e);
    }
}
