namespace Engine;

public enum ScrollLimit
{
    /// <summary>Can be pulled past its ends and comes back.</summary>
    Elastic,
    /// <summary>Stops at its ends.</summary>
    Clamped,
    /// <summary>Goes anywhere.</summary>
    None,
}

/// <summary>
/// Moves a large content behind a small window, by dragging, by the wheel and by scroll bars; let go in motion, it runs on and
/// slows down. What lies outside of the window is hidden by a <see cref="ClipArea"/> there.
/// </summary>
public class ScrollArea : Element, IPrepareDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    const float Stretch = 0.55f; // how hard it is to pull past an end

    Vector2 grabbed, contentAtGrab, before, lastPlace;
    bool dragging, updatingBars;

    [Authored] public LayoutRect? Content { get; set; }
    /// <summary>The window; the area's own rectangle unless it is set.</summary>
    [Authored] public LayoutRect? Viewport { get => field is { dead: false } ? field : Layout; set; }
    [Authored] public bool Horizontal { get; set; } = true;
    [Authored] public bool Vertical { get; set; } = true;
    [Authored] public ScrollLimit Limit { get; set; }
    /// <summary>Seconds until about half of the way back from past an end is done.</summary>
    [Authored] public float Elasticity { get; set; } = 0.1f;
    [Authored] public bool Inertia { get; set; } = true;
    /// <summary>The share of its speed that is left after a second.</summary>
    [Authored] public float Deceleration { get; set; } = 0.135f;
    /// <summary>Units for a step of the wheel; 0 for some three lines of a text on this canvas.</summary>
    [Authored] public float WheelStep { get; set; }
    [Authored] public Scrollbar? HorizontalBar { get; set; }
    [Authored] public Scrollbar? VerticalBar { get; set; }
    /// <summary>With <see cref="Place"/>, whenever the content moved.</summary>
    [Authored] public SceneEvent<Vector2> OnChange { get; set; } = new();

    /// <summary>Units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Which part is seen: from the lower left end, 0, to the upper right, 1.</summary>
    public Vector2 Place
    {
        get
        {
            if (Content is not { dead: false }) return default;
            (Rect view, Rect content) = Bounds();
            Vector2 room = content.Size - view.Size, place = default;
            for (int axis = 0; axis < 2; axis++)
                // all is seen: its beginning too
                place[axis] = room[axis] > 0.01f ? (view.Min[axis] - content.Min[axis]) / room[axis] : axis;
            return place;
        }
        set
        {
            SetPlace(value.X, 0);
            SetPlace(value.Y, 1);
        }
    }

    public void SetPlace(float place, int axis)
    {
        if (Content is not { dead: false } content) return;
        (Rect view, Rect area) = Bounds();
        float room = area.Size[axis] - view.Size[axis];
        if (room <= 0.01f) return;
        Vector2 at = content.AnchoredPosition;
        at[axis] += view.Min[axis] - place * room - area.Min[axis];
        content.AnchoredPosition = at;
        Vector2 v = Velocity;
        v[axis] = 0;
        Velocity = v;
    }

    /// <summary>Moves the content in the directions that are allowed.</summary>
    public virtual void SetContentPosition(Vector2 position)
    {
        if (Content is not { dead: false } content) return;
        Vector2 now = content.AnchoredPosition;
        content.AnchoredPosition = new(Horizontal ? position.X : now.X, Vertical ? position.Y : now.Y);
    }

    public void StopMovement() => Velocity = default;

    protected internal override void OnEnabled()
    {
        if (HorizontalBar is { dead: false } h) h.OnChange.Add(ScrollHorizontally);
        if (VerticalBar is { dead: false } v) v.OnChange.Add(ScrollVertically);
        lastPlace = Place;
        UpdateBars();
    }

    protected internal override void OnDisabled()
    {
        if (HorizontalBar != null) HorizontalBar.OnChange.Remove(ScrollHorizontally);
        if (VerticalBar != null) VerticalBar.OnChange.Remove(ScrollVertically);
        dragging = false;
        Velocity = default;
    }

    void ScrollHorizontally(float place) { if (!updatingBars) SetPlace(place, 0); }
    void ScrollVertically(float place) { if (!updatingBars) SetPlace(place, 1); }

    /// <summary>The window and the content, both in the window's coordinates.</summary>
    (Rect View, Rect Content) Bounds()
    {
        LayoutRect view = Viewport!, content = Content!;
        Span<Vector3> corners = stackalloc Vector3[4];
        content.GetWorldCorners(corners);
        Matrix4x4 toView = view.ToLocal;
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (Vector3 corner in corners)
        {
            Vector3 p = Vector3.Transform(corner, toView);
            (min, max) = (Vector3.Min(min, p), Vector3.Max(max, p));
        }
        // A content smaller than the window counts as large as that: it stays at the side of its pivot.
        Vector2 size = new(max.X - min.X, max.Y - min.Y), missing = Vector2.Max(view.Size - size, default);
        return (view.LocalRect, new(new Vector2(min.X, min.Y) - missing * content.Pivot, size + missing));
    }

    /// <summary>How far a move leaves the content's end inside the window; to be subtracted.</summary>
    Vector2 Excess(Vector2 move)
    {
        if (Limit == ScrollLimit.None) return default;
        (Rect view, Rect content) = Bounds();
        Vector2 excess = default;
        for (int axis = 0; axis < 2; axis++)
        {
            if (!(axis == 0 ? Horizontal : Vertical)) continue;
            float low = content.Min[axis] + move[axis] - view.Min[axis], high = content.Max[axis] + move[axis] - view.Max[axis];
            if (low > 0) excess[axis] = low;
            else if (high < 0) excess[axis] = high;
        }
        return excess;
    }

    public virtual void OnPrepareDrag(PointerEvent e)
    {
        if (e.Button == PointerButton.Left) Velocity = default;
    }

    public virtual void OnBeginDrag(PointerEvent e)
    {
        if (e.Button != PointerButton.Left || !ActiveAndEnabled || Content is not { dead: false } content) return;
        dragging = Viewport!.TryGetLocalPoint(e.Position, e.PressCamera, out grabbed);
        contentAtGrab = content.AnchoredPosition;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (!dragging || e.Button != PointerButton.Left || Content is not { dead: false } content) return;
        if (!Viewport!.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 p)) return;
        Vector2 position = contentAtGrab + p - grabbed, excess = Excess(position - content.AnchoredPosition);
        position -= excess;
        if (Limit == ScrollLimit.Elastic)
            for (int axis = 0; axis < 2; axis++) position[axis] += Resist(excess[axis], Viewport!.Size[axis]);
        SetContentPosition(position);
    }

    static float Resist(float pull, float size) =>
        size <= 0 ? 0 : (1 - 1 / (MathF.Abs(pull) * Stretch / size + 1)) * size * MathF.Sign(pull);

    public virtual void OnEndDrag(PointerEvent e)
    {
        if (e.Button == PointerButton.Left) dragging = false;
    }

    public virtual void OnScroll(PointerEvent e)
    {
        if (!ActiveAndEnabled || Content is not { dead: false } content) return;
        Vector2 wheel = new(e.Scroll.X, -e.Scroll.Y);
        if (!Vertical && wheel.X == 0) wheel = new(wheel.Y, 0);
        else if (!Horizontal && wheel.Y == 0) wheel = new(0, wheel.X);
        Vector2 position = content.AnchoredPosition + wheel * (WheelStep > 0 ? WheelStep : ThreeLines);
        SetContentPosition(position - Excess(position - content.AnchoredPosition));
        Velocity = default;
    }

    float ThreeLines => GetInParents<Canvas>() is { dead: false } canvas ? MathF.Max(canvas.Layout!.Size.Y / 16, 40) : 40;

    protected internal override void OnLateUpdate()
    {
        if (Content is not { dead: false } content) return;
        float time = Clock.UnscaledDelta;
        if (time > 0)
        {
            if (dragging)
            {
                if (Inertia) Velocity = Vector2.Lerp(Velocity, (content.AnchoredPosition - before) / time, MathF.Min(1, time * 10));
            }
            else Run(content, time);
        }
        before = content.AnchoredPosition;

        Vector2 place = Place;
        UpdateBars();
        if (Vector2.DistanceSquared(place, lastPlace) < 1e-12f) return;
        lastPlace = place;
        OnChange.Invoke(place);
    }

    void Run(LayoutRect content, float time)
    {
        Vector2 position = content.AnchoredPosition, velocity = Velocity, excess = Excess(default);
        for (int axis = 0; axis < 2; axis++)
        {
            if (Limit == ScrollLimit.Elastic && MathF.Abs(excess[axis]) > 0.01f)
            {
                // Back to the end, as a spring without swinging.
                float left = excess[axis] * MathF.Exp(-time / MathF.Max(1e-3f, Elasticity) * 0.7f);
                if (MathF.Abs(left) < 0.5f) left = 0;
                position[axis] -= excess[axis] - left;
                velocity[axis] = 0;
            }
            else if (Inertia && velocity[axis] != 0)
            {
                velocity[axis] *= MathF.Pow(Deceleration, time);
                if (MathF.Abs(velocity[axis]) < 1) velocity[axis] = 0;
                position[axis] += velocity[axis] * time;
            }
            else velocity[axis] = 0;
        }
        Velocity = velocity;
        if (position == content.AnchoredPosition) return;
        if (Limit == ScrollLimit.Clamped) position -= Excess(position - content.AnchoredPosition);
        SetContentPosition(position);
    }

    void UpdateBars()
    {
        if (Content is not { dead: false } || HorizontalBar == null && VerticalBar == null) return;
        (Rect view, Rect content) = Bounds();
        Vector2 place = Place;
        updatingBars = true;
        Show(HorizontalBar, 0);
        Show(VerticalBar, 1);
        updatingBars = false;

        void Show(Scrollbar? bar, int axis)
        {
            if (bar is not { dead: false }) return;
            bar.Size = content.Size[axis] > 0 ? view.Size[axis] / content.Size[axis] : 1;
            bar.Value = place[axis];
        }
    }
}
