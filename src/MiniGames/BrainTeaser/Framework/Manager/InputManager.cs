/*
 * Turns the engine's key and touch events into delegates for the game. Each update with touches
 * first records them in ClickMap, then tells the listeners, and last checks whether fingers 0 and
 * 1 together pinch or turn. Whether a finger belongs to the interface is settled when it goes down
 * and holds until it goes down again. SetInputEnabled(false) stops all of this along with the
 * engine's pointers, and destruction switches the pointers on again if they were left off.
 */
namespace ryxTessolin.Plugins.Corvane.VemCore.Manager;

/// <summary>What fingers do, told apart by whether they began over the interface, and what two of them do together.</summary>
public class InputManager : BaseManager<InputManager>
{
    public class ClickStatus
    {
        public bool IsDown, IsMove, IsOverUI;
        public Vector2 Position, Delta;
    }

    public delegate void ClickEvent(int fingerId, ClickStatus status);
    public delegate void WheelEvent(float amount);
    public delegate void KeyCodeEvent(KeyCode key);

    public const int MAX_SUPPORT_FINGERID = 10;
    /// <summary>
    /// Compared with the cosine between two directions: 0.95 is about 18 degrees to either side of
    /// the line between the fingers.
    /// </summary>
    const float Along = 0.95f; // a finger that moves so much towards the other pinches, else it turns

    /// <summary>Degrees, and pixels by which the fingers part.</summary>
    [Runtime] public WheelEvent? onRotateEvent, onWheelEvent;
    [Runtime] public KeyCodeEvent? onkeyCodeDownEvent, onKeyCodeUpEvent;
    [Runtime] public ClickEvent? onDown, onUp, onDrag, onDownScene, onUpScene, onDragScene, onDownUI, onUpUI, onDragUI;

    public Dictionary<int, ClickStatus> ClickMap { get; } =
        Enumerable.Range(0, MAX_SUPPORT_FINGERID + 1).ToDictionary(id => id, _ => new ClickStatus());

    bool touchEnabled = true;

    public bool GetInputEnabled() => touchEnabled;

    /// <summary>The interface's pointers, too.</summary>
    public void SetInputEnabled(bool enabled)
    {
        touchEnabled = World.Current.Pointers.Enabled = enabled;
        foreach (ClickStatus status in ClickMap.Values) status.IsDown = false; // whoever lifts a finger meanwhile isn't heard
    }

    protected override void OnDestroyed()
    {
        if (!touchEnabled) World.Current.Pointers.Enabled = true; // the host's
        base.OnDestroyed();
    }

    public bool IsOverGUI() => IsOverGUI(0);
    static bool IsOverGUI(int finger) => World.Current.Pointers.IsOver(finger);

    /// <summary>What lies there in the plane.</summary>
    public SceneObject? DetectHit(float screenX, float screenY)
    {
        Camera? camera = Camera.Main;
        if (!camera) return null;
        Vector2 place = camera!.ScreenToWorld(new(screenX, screenY, 0)).AsVector2();
        Collider2D? hit = World.Current.Physics2D.OverlapPoint(place);
        return hit ? hit!.SceneObject : null;
    }

    protected override void OnUpdate()
    {
        if (!touchEnabled) return;
        foreach (InputEvent e in Input.Events)
        {
            if (e.Kind == InputKind.KeyDown && !e.Repeat) onkeyCodeDownEvent?.Invoke(e.Key);
            if (e.Kind == InputKind.KeyUp) onKeyCodeUpEvent?.Invoke(e.Key);
        }
        if (Input.Touches.Count == 0) return;
        Touch[] touches = [.. Input.Touches.Where(touch => touch.Id < MAX_SUPPORT_FINGERID)];
        // All are noted before any is told, so that a listener finds this frame's state of the
        // other fingers, too.
        foreach (Touch touch in touches) Note(touch, ClickMap[touch.Id]);
        foreach (Touch touch in touches) Tell(touch, ClickMap[touch.Id]);
        ClickStatus a = ClickMap[0], b = ClickMap[1];
        if (a.IsDown && b.IsDown && !a.IsOverUI && !b.IsOverUI && (a.IsMove || b.IsMove)) Together(a, b);
    }

    static void Note(Touch touch, ClickStatus status)
    {
        status.IsMove = touch.Phase == TouchPhase.Moved;
        if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled)
        {
            // Position and delta stay as last noted, and so does IsOverUI, so the release is told
            // to the side where the finger went down.
            status.IsDown = false;
            return;
        }
        (status.Position, status.Delta) = (touch.Position, status.IsMove ? touch.Delta : default);
        if (touch.Phase == TouchPhase.Began) (status.IsDown, status.IsOverUI) = (true, IsOverGUI(touch.Id));
    }

    /// <summary>
    /// A drag reaches the interface or scene listeners only while IsDown holds: if a finger stays
    /// on the screen while input is switched off and on, its drags go to onDrag alone. A cancelled
    /// touch is told to none.
    /// </summary>
    void Tell(Touch touch, ClickStatus status)
    {
        (ClickEvent? any, ClickEvent? ui, ClickEvent? scene) = touch.Phase switch
        {
            TouchPhase.Began => (onDown, onDownUI, onDownScene),
            TouchPhase.Moved => (onDrag, status.IsDown ? onDragUI : null, status.IsDown ? onDragScene : null),
            TouchPhase.Ended => (onUp, onUpUI, onUpScene),
            _ => default,
        };
        any?.Invoke(touch.Id, status);
        (status.IsOverUI ? ui : scene)?.Invoke(touch.Id, status);
    }

    void Together(ClickStatus a, ClickStatus b)
    {
        Vector2 between = a.Position - b.Position, way = Vector2.Normalize(a.IsMove ? a.Delta : b.Delta);
        if (MathF.Abs(Vector2.Dot(Vector2.Normalize(between), way)) > Along)
        {
            // Takes the moved finger's step back: with b at (0, 0) and a come from (280, 0) to
            // (300, 0), the lengths are 300 and 280, and the event gets 20. Closing in gives a
            // negative number.
            Vector2 before = a.IsMove ? between - a.Delta : between + b.Delta;
            onWheelEvent?.Invoke(between.Length() - before.Length());
            return;
        }
        Vector2 former = between - a.Delta + b.Delta;
        // Whole degrees only; a turn of less than half a degree rounds to 0 and isn't told.
        float turn = MathF.Round(Angles.Difference(Direction(former), Direction(between)));
        if (turn != 0) onRotateEvent?.Invoke(turn);
    }

    static float Direction(Vector2 v) => MathF.Atan2(v.Y, v.X) * Angles.ToDegrees;
}
