using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The one place where presses, clicks, drags and the selection come from. Each frame it follows what the person did, in order,
/// and calls the handlers of the objects that it concerns.
/// <para>Enter and exit reach the object under the pointer and all its ancestors. A press goes to the nearest ancestor that handles it,
/// and so does its release: pointer up, then click or drop, then the end of a drag.</para>
/// </summary>
public sealed class Pointers
{
    const double ClickPause = 0.3; // seconds between presses that count as one series

    readonly List<RayCaster> casters = [];
    readonly List<RayHit> hits = [];
    readonly List<Finger> fingers = [new(0)];
    readonly PointerEvent selecting = new();
    readonly ColliderPointer colliders = new();
    bool changingSelection, left;
    Vector2 clicked, clickedOn; // where something was last pressed or let go, and the screen's size then

    /// <summary>The mouse, or a finger: where it is, what it is over, and what its buttons do.</summary>
    sealed class Finger(int id)
    {
        public readonly int Id = id;
        public readonly PointerEvent[] Buttons = id == 0
            ? [new(), new() { Id = -2, Button = PointerButton.Right }, new() { Id = -3, Button = PointerButton.Middle }]
            : [new() { Id = id }];
        public readonly List<SceneObject> Over = []; // innermost first
        public Vector2 Position;
        public RayHit Hit;
    }

    /// <summary>How many pixels a pressed pointer moves before that is a drag.</summary>
    public float DragThreshold { get; set; } = 10;

    /// <summary>
    /// Switched off, nobody hears of pointers and keys any more: what is pressed or dragged is let go without a click. Whoever does that
    /// has to switch them on again.
    /// </summary>
    public bool Enabled { get; set; } = true;

    /// <summary>
    /// What was seen goes, and something else takes its place: whatever is pressed is let go without a click, and nobody hears what else
    /// was done in this frame, for it was meant for what is gone. So was a press that follows at once where the last one was: the second
    /// of a double click.
    /// </summary>
    public void Leave()
    {
        left = true;
        Input.Leave(clicked, clickedOn);
    }

    /// <summary>The object that keys go to.</summary>
    public SceneObject? Selected { get; private set; }

    /// <summary>Where colliders are looked for.</summary>
    public List<IColliderSpace> Spaces { get; } = [];

    internal void Add(RayCaster caster) => casters.Add(caster);
    internal void Remove(RayCaster caster) => casters.Remove(caster);

    // ---- questions ----

    /// <summary>Whether a pointer is over anything that a ray caster finds.</summary>
    public bool IsOver(int id = 0) => Over(id).Object is { dead: false };

    /// <summary>The foremost thing under a pointer.</summary>
    public RayHit Over(int id = 0)
    {
        foreach (Finger f in fingers)
            foreach (PointerEvent e in f.Buttons)
                if (e.Id == id) return f.Hit;
        return default;
    }

    /// <summary>Everything under the event's position, foremost first.</summary>
    public void CastAll(PointerEvent e, List<RayHit> into)
    {
        into.Clear();
        for (int i = casters.Count - 1; i >= 0; i--) // of equal canvases the one enabled last is drawn last
        {
            if (i >= casters.Count) continue;
            RayCaster caster = casters[i];
            try { caster.Raycast(e, into); }
            catch (Exception error) { Log.Exception(error, caster); }
        }
        // Few things, nearly in order: what is equal keeps its place.
        Span<RayHit> all = CollectionsMarshal.AsSpan(into);
        for (int i = 0; i < all.Length; i++)
        {
            RayHit hit = all[i] with { Index = i };
            int to = i;
            for (; to > 0 && Compare(all[to - 1], hit) > 0; to--) all[to] = all[to - 1];
            all[to] = hit;
        }
    }

    /// <summary>Below 0 if the first lies in front.</summary>
    internal static int Compare(in RayHit a, in RayHit b)
    {
        if (!ReferenceEquals(a.Caster, b.Caster) && a.Caster != null && b.Caster != null)
        {
            Camera? first = a.Caster.EventCamera, second = b.Caster.EventCamera;
            if (!ReferenceEquals(first, second))
            {
                if (first == null || second == null) return first == null ? -1 : 1;
                if (first.Depth != second.Depth) return second.Depth.CompareTo(first.Depth);
                foreach (Camera c in World.Current.Drawing.Cameras) // of equal ones, the one enabled later draws later
                    if (ReferenceEquals(c, first)) return 1;
                    else if (ReferenceEquals(c, second)) return -1;
            }
            int priority = b.Caster.SortOrderPriority.CompareTo(a.Caster.SortOrderPriority);
            if (priority == 0) priority = b.Caster.RenderOrderPriority.CompareTo(a.Caster.RenderOrderPriority);
            if (priority != 0) return priority;
        }
        int place = b.SortingLayer.CompareTo(a.SortingLayer);
        if (place == 0) place = b.SortingOrder.CompareTo(a.SortingOrder);
        if (place == 0 && (a.Canvas == null || !ReferenceEquals(a.Canvas, b.Canvas))) place = a.Distance.CompareTo(b.Distance);
        return place != 0 || a.Canvas != b.Canvas ? place : b.Depth.CompareTo(a.Depth);
    }

    // ---- calls by hand ----

    /// <summary>Runs one kind of call on an object's own components. False if none of them handles it.</summary>
    public static bool Call<T>(SceneObject? target, PointerEvent e, Action<T, PointerEvent> call) where T : class =>
        Call(target, e, call, false);

    static bool Call<T>(SceneObject? target, PointerEvent e, Action<T, PointerEvent> call, bool hiddenToo) where T : class
    {
        if (target is not { dead: false }) return false;
        bool handled = false;
        Component[] components = target.components;
        int count = target.componentCount;
        for (int i = 1; i < count; i++)
        {
            Component c = components[i];
            if (c is not T handler || c.dead || !hiddenToo && !target.activeInHierarchy) continue;
            handled = true;
            Nesting.Guard(c, (call, handler, e), static a => a.call(a.handler, a.e));
        }
        return handled;
    }

    /// <summary>Runs one kind of call on the nearest object, upwards from here, that handles it; tells which that was.</summary>
    public static SceneObject? CallNearest<T>(SceneObject? from, PointerEvent e, Action<T, PointerEvent> call) where T : class
    {
        SceneObject? target = FindHandler<T>(from);
        Call(target, e, call);
        return target;
    }

    /// <summary>The nearest object, upwards from here, with a component that handles one kind of call.</summary>
    public static SceneObject? FindHandler<T>(SceneObject? from) where T : class
    {
        if (from is not { activeInHierarchy: true }) return null;
        for (Transform? t = from.Transform; t != null; t = t.parent)
            foreach (Component c in t.SceneObject.Components)
                if (c is T && !c.dead && (c is not PointerEvents events || events.Takes(typeof(T)))) return t.SceneObject;
        return null;
    }

    // ---- the selection ----

    public void Select(SceneObject? target)
    {
        if (target is { dead: true }) target = null;
        if (changingSelection || ReferenceEquals(target, Selected)) return;
        changingSelection = true;
        Call(Selected, selecting, PointerCalls.Deselect, hiddenToo: true); // hiding is one way to lose the selection
        Selected = target;
        Call(Selected, selecting, PointerCalls.Select);
        changingSelection = false;
    }

    // ---- a frame ----

    internal void Step()
    {
        left = false;
        Vector2 wheel = default;
        foreach (InputEvent e in Input.Events)
        {
            if (e.Kind is InputKind.Move or InputKind.Press or InputKind.Release && e.Finger == 0) Input.MousePosition = e.Position;
            if (left) continue;
            if (e.Kind is InputKind.Press or InputKind.Release) (clicked, clickedOn) = (e.Position, Screen.Size);
            if (!Enabled) continue;
            switch (e.Kind)
            {
                case InputKind.Move:
                    if (Find(e.Finger) is { } moved) moved.Position = e.Position;
                    if (e.Finger == 0) colliders.Move(e.Position);
                    break;
                case InputKind.Press or InputKind.Release:
                    // one that was pressed while pointers were off is unknown
                    if ((Find(e.Finger) ?? (e.Kind == InputKind.Press ? Begin(e.Finger) : null)) is not { } finger) break;
                    finger.Position = e.Position;
                    if (e.Button >= finger.Buttons.Length) break;
                    Follow(finger);
                    bool first = finger.Id == 0 && e.Button == 0;
                    if (e.Kind == InputKind.Press)
                    {
                        Press(finger, finger.Buttons[e.Button]);
                        if (first) colliders.Press();
                    }
                    else
                    {
                        if (first) colliders.Release();
                        Release(finger, finger.Buttons[e.Button]);
                    }
                    break;
                case InputKind.Wheel:
                    wheel += e.Position;
                    break;
                case InputKind.KeyDown when e.Key is KeyCode.Return or KeyCode.KeypadEnter && !e.Repeat:
                    Call(Selected, selecting, PointerCalls.Submit);
                    break;
            }
        }
        if (left || !Enabled)
        {
            LetGo();
            return;
        }

        for (int i = 0; i < fingers.Count; i++) Follow(fingers[i]);
        foreach (Finger f in fingers)
            foreach (PointerEvent e in f.Buttons) e.ForgetDestroyed();
        colliders.EndFrame();
        if (wheel != default)
        {
            PointerEvent mouse = fingers[0].Buttons[0];
            mouse.Scroll = wheel;
            CallNearest(fingers[0].Hit.Object, mouse, PointerCalls.Scroll);
            mouse.Scroll = default;
        }
        if (Selected is { dead: true }) Selected = null;
        Call(Selected, selecting, PointerCalls.UpdateSelected);
    }

    void LetGo()
    {
        foreach (InputEvent e in Input.Events)
            if (e.Kind is InputKind.Move or InputKind.Press or InputKind.Release && Find(e.Finger) is { } moved)
                moved.Position = e.Position;
        for (int i = fingers.Count - 1; i >= 0; i--)
        {
            Finger finger = fingers[i];
            finger.Hit = default;
            foreach (PointerEvent e in finger.Buttons)
            {
                e.Hit = default;
                e.ClickTarget = null;
                Release(finger, e, cancelled: true);
            }
            Hover(finger, null);
        }
        colliders.LetGo();
    }

    Finger? Find(int id)
    {
        foreach (Finger f in fingers)
            if (f.Id == id) return f;
        return null;
    }

    Finger Begin(int id)
    {
        fingers.Add(new(id));
        return fingers[^1];
    }

    /// <summary>Looks what the pointer is over by now, and moves what it drags.</summary>
    void Follow(Finger finger)
    {
        foreach (PointerEvent e in finger.Buttons)
        {
            e.Delta = finger.Position - e.Position;
            e.Position = finger.Position;
        }
        CastAll(finger.Buttons[0], hits);
        finger.Hit = hits.Count > 0 ? hits[0] : default;
        foreach (PointerEvent e in finger.Buttons) e.Hit = finger.Hit;
        Hover(finger, finger.Hit.Object);
        if (finger.Id == 0) colliders.Follow(finger.Position, finger.Hit.Canvas != null);
        foreach (PointerEvent e in finger.Buttons)
            if (e.Held && e.Delta != default) Drag(e);
    }

    /// <summary>
    /// Exit goes to what the pointer left, enter to what it came to, the innermost objects first; what holds both hears neither.
    /// </summary>
    static void Hover(Finger finger, SceneObject? now)
    {
        List<SceneObject> over = finger.Over;
        if (Same(over, now)) return;
        PointerEvent e = finger.Buttons[0];
        for (int i = 0; i < over.Count; i++)
        {
            SceneObject old = over[i];
            if (!old.dead && now != null && now.Transform.IsChildOf(old.Transform)) continue;
            over.RemoveAt(i--);
            Call(old, e, PointerCalls.Exit);
        }
        int place = 0;
        for (Transform? t = now != null ? now.Transform : null; t != null; t = t.parent)
        {
            if (over.Contains(t.SceneObject)) continue;
            over.Insert(place++, t.SceneObject);
            Call(t.SceneObject, e, PointerCalls.Enter);
        }

        static bool Same(List<SceneObject> over, SceneObject? now)
        {
            int i = 0;
            for (Transform? t = now != null ? now.Transform : null; t != null; t = t.parent)
                if (i == over.Count || !ReferenceEquals(over[i++], t.SceneObject)) return false;
            return i == over.Count;
        }
    }

    void Press(Finger finger, PointerEvent e)
    {
        if (e.Held) return;
        SceneObject? target = finger.Hit.Object;
        e.Held = true;
        e.Delta = default;
        e.PressPosition = e.Position;
        e.PressHit = e.Hit;
        e.UseThreshold = true;
        if (Selected != null && !ReferenceEquals(FindHandler<ISelect>(target), Selected)) Select(null);

        e.ClickTarget = FindHandler<IPointerClick>(target);
        SceneObject? taker = FindHandler<IPointerDown>(target);
        if (taker == null) taker = e.ClickTarget;
        bool again = taker != null && ReferenceEquals(taker, e.LastPressed) && Clock.RealTime - e.PressTime < ClickPause;
        e.ClickCount = again ? e.ClickCount + 1 : 1;
        e.PressTime = Clock.RealTime;
        e.Pressed = e.LastPressed = taker;
        e.Dragged = FindHandler<IDrag>(target);
        Call(taker, e, PointerCalls.Down);
        Call(e.Dragged, e, PointerCalls.PrepareDrag);
    }

    void Drag(PointerEvent e)
    {
        if (e.Dragged is not { dead: false }) return;
        if (!e.Dragging)
        {
            if (e.UseThreshold && Vector2.Distance(e.Position, e.PressPosition) < DragThreshold) return;
            // hidden before it could begin
            if (!Call(e.Dragged, e, PointerCalls.BeginDrag) && !e.Dragged.activeInHierarchy) e.Dragged = null;
            if (e.Dragged == null) return;
            e.Dragging = true;
            if (!ReferenceEquals(e.Pressed, e.Dragged)) // a button in a list that is being scrolled
            {
                Call(e.Pressed, e, PointerCalls.Up, hiddenToo: true);
                e.Pressed = e.ClickTarget = null;
            }
        }
        Call(e.Dragged, e, PointerCalls.Drag, hiddenToo: true);
    }

    void Release(Finger finger, PointerEvent e, bool cancelled = false)
    {
        if (!e.Held) return;
        e.Held = false;
        SceneObject? target = finger.Hit.Object;
        e.Cancelled = cancelled || e.Pressed is { activeInHierarchy: false }; // what was hidden meanwhile has to look released
        Call(e.Pressed, e, PointerCalls.Up, hiddenToo: true);
        e.Cancelled = cancelled;
        if (e.ClickTarget is { dead: false } && ReferenceEquals(FindHandler<IPointerClick>(target), e.ClickTarget))
            Call(e.ClickTarget, e, PointerCalls.Click);
        else if (e.Dragging && !cancelled) CallNearest(target, e, PointerCalls.Drop);
        if (e.Dragging) Call(e.Dragged, e, PointerCalls.EndDrag, hiddenToo: true);
        e.Dragging = e.Cancelled = false;
        e.Pressed = e.Dragged = e.ClickTarget = null;

        if (finger.Id == 0) return; // a mouse stays where it is; a finger is gone
        Hover(finger, null);
        fingers.Remove(finger);
    }
}
