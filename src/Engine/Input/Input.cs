using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// What the person at the device does, as it stands in this frame. The window, a replay or a test posts events; each frame takes
/// in those that came since the last. Positions are in pixels from the bottom left.
/// </summary>
public static class Input
{
    const int Buttons = 3, Keys = 320;
    const float AxisPerPixel = 0.1f, AxisPerWheelStep = 0.1f;
    const float DoubleClick = 0.4f, LongestFrame = 0.1f; // seconds
    const float SamePlace = 0.05f; // of the screen's shorter side: fingers tremble

    static readonly List<InputEvent> posted = [], events = [];
    static readonly Switch[] buttons = new Switch[Buttons], keys = new Switch[Keys];
    static readonly List<int> touchedButtons = [], touchedKeys = []; // whose marks the next frame clears
    static readonly List<Finger> fingers = [];
    static readonly List<Touch> touches = [];
    static bool shaking;
    static float left; // seconds for which the second press of a double click may still come
    static Vector2 clicked, clickedOn; // where the first one was, and the screen's size then

    /// <summary>
    /// While pointers are told what happened in a frame, it is where that happened. In a frame in which the left button was released it
    /// is where that was.
    /// </summary>
    public static Vector2 MousePosition { get; internal set; }
    /// <summary>How far the mouse moved since the last frame.</summary>
    public static Vector2 MouseDelta { get; private set; }
    /// <summary>Hides the mouse's pointer and holds it where it is: only the movement counts, and no edge stops it.</summary>
    public static bool MouseLocked { get; set; }
    /// <summary>What the mouse's pointer looks like; none for the system's own.</summary>
    public static Texture? Pointer { get; private set; }
    /// <summary>The pixel of that picture that points, from its upper left corner.</summary>
    public static Vector2 PointerTip { get; private set; }

    public static void SetPointer(Texture? picture, Vector2 tip = default)
    {
        if (picture is { dead: false } && !CanPoint(picture))
            throw new ArgumentException($"'{picture.Name}' is no picture of at most {LargestPointer} pixels a side, as the pointer needs it");
        (Pointer, PointerTip) = (picture, tip);
    }

    const int LargestPointer = 256;

    /// <summary>The system ends programs that give it others.</summary>
    internal static bool CanPoint(Texture picture) =>
        picture is not RenderTexture && Math.Max(picture.Width, picture.Height) <= LargestPointer;

    /// <summary>Steps that the wheel turned in this frame: y away from the person, x to the right.</summary>
    public static Vector2 Wheel { get; private set; }

    /// <summary>All that happened since the last frame, in its order. Who needs more than the state reads this.</summary>
    public static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(events);

    /// <summary>
    /// The fingers on the screen, in the order of their ids, the one that was lifted in this frame included. A tap that is shorter
    /// than a frame still begins in one frame and ends in the next.
    /// </summary>
    public static IReadOnlyList<Touch> Touches => touches;

    /// <summary>0 left, 1 right, 2 middle. A click shorter than a frame is pressed, held and released in the same one.</summary>
    public static bool ButtonHeld(int button) => buttons[button].Held;
    public static bool ButtonPressed(int button) => buttons[button].Pressed;
    public static bool ButtonReleased(int button) => buttons[button].Released;

    public static bool KeyHeld(KeyCode key) => keys[(int)key].Held;
    public static bool KeyPressed(KeyCode key) => keys[(int)key].Pressed;
    public static bool KeyReleased(KeyCode key) => keys[(int)key].Released;

    /// <summary>Any key or button went down in this frame.</summary>
    public static bool AnyPressed { get; private set; }

    /// <summary>What the device feels, in units of gravity; at rest and upright, one unit downwards.</summary>
    public static Vector3 Acceleration => new Vector3(0, -1, 0) + Swing(8);

    /// <summary>How fast the device turns, in radians a second about each axis.</summary>
    public static Vector3 RotationRate => Swing(4);

    /// <summary>From -1 to 1 for keys; the mouse's axes have no limit.</summary>
    public static float Axis(string name) => name switch
    {
        "Horizontal" => Pair(KeyCode.LeftArrow, KeyCode.A, KeyCode.RightArrow, KeyCode.D),
        "Vertical" => Pair(KeyCode.DownArrow, KeyCode.S, KeyCode.UpArrow, KeyCode.W),
        "Mouse X" => MouseDelta.X * AxisPerPixel,
        "Mouse Y" => MouseDelta.Y * AxisPerPixel,
        "Mouse ScrollWheel" => Wheel.Y * AxisPerWheelStep,
        "Jump" => KeyHeld(KeyCode.Space) ? 1 : 0,
        "Fire1" => KeyHeld(KeyCode.LeftControl) || ButtonHeld(0) ? 1 : 0,
        "Fire2" => KeyHeld(KeyCode.LeftAlt) || ButtonHeld(1) ? 1 : 0,
        "Fire3" => KeyHeld(KeyCode.LeftCommand) || ButtonHeld(2) ? 1 : 0,
        _ =>
            throw new ArgumentException(
                $"there is no input axis \"{name}\"; there are Horizontal, Vertical, Mouse X, Mouse Y, Mouse ScrollWheel, Jump, Fire1, Fire2, Fire3"),
    };

    /// <summary>Hands over something that happened; the next frame shows it.</summary>
    public static void Post(in InputEvent e)
    {
        bool possible = (uint)e.Button < Buttons && (uint)e.Key < Keys && float.IsFinite(e.Position.X) && float.IsFinite(e.Position.Y);
        if (!possible) throw new ArgumentOutOfRangeException(nameof(e), e, "there is no such button, key or place");
        posted.Add(e);
    }

    internal static void Reset()
    {
        posted.Clear();
        events.Clear();
        fingers.Clear();
        touches.Clear();
        touchedButtons.Clear();
        touchedKeys.Clear();
        Array.Clear(buttons);
        Array.Clear(keys);
        MousePosition = MouseDelta = Wheel = default;
        AnyPressed = shaking = MouseLocked = false;
        left = 0;
        SetPointer(null);
        TextEntry.Reset();
    }

    /// <summary>Who presses the same place again at once still means what was seen until now.</summary>
    /// <param name="place">Where the click was.</param>
    /// <param name="screen">The screen's size then.</param>
    internal static void Leave(Vector2 place, Vector2 screen) => (left, clicked, clickedOn) = (DoubleClick, place, screen);

    /// <summary>If the window has turned meanwhile, nobody knows which place is the same.</summary>
    static bool IsClickedAgain(Vector2 place) => Screen.Size != clickedOn
        || Vector2.Distance(place, clicked) <= SamePlace * Math.Min(clickedOn.X, clickedOn.Y);

    internal static void BeginFrame()
    {
        events.Clear();
        int count = Due();
        events.AddRange(CollectionsMarshal.AsSpan(posted)[..count]);
        posted.RemoveRange(0, count);
        if (left > 0)
        {
            events.RemoveAll(static e => e.Kind == InputKind.Press && IsClickedAgain(e.Position)); // nobody minds a release without one
            left -= Math.Min(Clock.UnscaledDelta, LongestFrame); // while a long one lasts nothing new is seen
        }

        foreach (int i in touchedButtons) buttons[i].NextFrame();
        foreach (int i in touchedKeys) keys[i].NextFrame();
        touchedButtons.Clear();
        touchedKeys.Clear();
        Wheel = default;
        AnyPressed = false;

        Vector2 before = MousePosition;
        foreach (ref readonly InputEvent e in Events) Take(e);
        MouseDelta = MousePosition - before;

        touches.Clear();
        for (int i = 0; i < fingers.Count; i++)
            if (fingers[i].NextFrame(out Touch touch)) touches.Add(touch);
    }

    /// <summary>Where the mouse goes after a release is for the next frame: many look only at its end where that was.</summary>
    static int Due()
    {
        int count = posted.Count;
        while (count > 0 && posted[count - 1] is { Kind: InputKind.Move, Finger: 0 }) count--;
        return count > 0 && posted[count - 1] is { Kind: InputKind.Release, Finger: 0, Button: 0 } ? count : posted.Count;
    }

    /// <summary>Only if nobody uses it as the back key, Escape is a key like any other.</summary>
    internal static void OfferBackKey()
    {
        if (!KeyPressed(KeyCode.Escape)) return;
        foreach (Component open in SceneObject.FindAll<IBackKey>().Cast<Component>().OrderByDescending(static c => c.Id))
        {
            bool used = true; // also when it fails
            Nesting.Guard(open, (IBackKey)open, window => used = window.OnBackKey());
            if (!used) continue;
            keys[(int)KeyCode.Escape].Forget();
            return;
        }
    }

    static void Take(in InputEvent e)
    {
        switch (e.Kind)
        {
            case InputKind.Move or InputKind.Press or InputKind.Release:
                if (e.Finger == 0) MousePosition = e.Position;
                if (e.Kind == InputKind.Move) FingerOf(e.Finger).MoveTo(e.Position);
                else
                {
                    bool down = e.Kind == InputKind.Press;
                    if (e.Finger == 0) Turn(buttons, touchedButtons, e.Button, down);
                    if (e.Button == 0) FingerOf(e.Finger).Put(e.Position, down);
                }
                break;
            case InputKind.Wheel: Wheel += e.Position; break;
            case InputKind.KeyDown when e.Repeat || e.Key == KeyCode.Escape && TextEntry.IsOpen: break;
            case InputKind.KeyDown: Turn(keys, touchedKeys, (int)e.Key, true); break;
            case InputKind.KeyUp: Turn(keys, touchedKeys, (int)e.Key, false); break;
            case InputKind.Text or InputKind.Compose: TextEntry.Take(e); break;
            case InputKind.Shake: shaking = e.On; break;
        }
    }

    static void Turn(Switch[] switches, List<int> touched, int index, bool down)
    {
        if (down) AnyPressed = true;
        switches[index].Turn(down);
        touched.Add(index);
    }

    static Finger FingerOf(int id)
    {
        int i = 0;
        while (i < fingers.Count && fingers[i].Id < id) i++;
        if (i == fingers.Count || fingers[i].Id != id) fingers.Insert(i, new(id));
        return fingers[i];
    }

    static float Pair(KeyCode low, KeyCode low2, KeyCode high, KeyCode high2) =>
        (KeyHeld(high) || KeyHeld(high2) ? 1 : 0) - (KeyHeld(low) || KeyHeld(low2) ? 1 : 0);

    /// <summary>A shake goes round in such a way that at each moment one axis feels at least half its strength.</summary>
    static Vector3 Swing(float strength)
    {
        if (!shaking) return default;
        float angle = Clock.UnscaledNow * 30;
        return new Vector3(MathF.Cos(angle), MathF.Cos(angle + MathF.Tau / 3), MathF.Cos(angle - MathF.Tau / 3)) * strength;
    }

    /// <summary>A key or a button.</summary>
    struct Switch
    {
        bool down;

        public bool Pressed { get; private set; }
        public bool Released { get; private set; }
        public readonly bool Held => down || Pressed;

        public void Turn(bool to)
        {
            if (to == down) return;
            down = to;
            if (to) Pressed = true;
            else Released = true;
        }

        public void NextFrame() => Pressed = Released = false;
        public void Forget() => Pressed = false;
    }

    /// <summary>Gives a finger one phase a frame, however fast it taps.</summary>
    sealed class Finger(int id)
    {
        readonly Queue<(bool Down, Vector2 Position)> changes = [];
        bool down;
        Vector2 position, target;

        public int Id => id;

        public void MoveTo(Vector2 to) => target = to;

        public void Put(Vector2 at, bool isDown)
        {
            target = at;
            changes.Enqueue((isDown, at));
        }

        public bool NextFrame(out Touch touch)
        {
            touch = default;
            while (changes.TryDequeue(out (bool Down, Vector2 Position) change))
            {
                if (change.Down == down) continue;
                down = change.Down;
                touch = new(id, down ? TouchPhase.Began : TouchPhase.Ended, change.Position, down ? default : change.Position - position);
                position = change.Position;
                return true;
            }
            if (!down) return false;
            Vector2 delta = target - position;
            position = target;
            touch = new(id, delta == default ? TouchPhase.Stationary : TouchPhase.Moved, position, delta);
            return true;
        }
    }
}
