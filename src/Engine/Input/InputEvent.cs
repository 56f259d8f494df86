namespace Engine;

public enum InputKind : byte { Move, Press, Release, Wheel, KeyDown, KeyUp, Text, Compose, Shake }

/// <summary>One thing that a person did. Positions are in pixels from the bottom left of the picture.</summary>
public readonly record struct InputEvent
{
    public InputKind Kind { get; private init; }

    /// <summary>Which pointer: 0 is the mouse, which is also the first finger; others are further fingers.</summary>
    public int Finger { get; private init; }
    /// <summary>0 left, 1 right, 2 middle.</summary>
    public int Button { get; private init; }
    /// <summary>Where the pointer is; for the wheel, the steps it turned.</summary>
    public Vector2 Position { get; private init; }

    public KeyCode Key { get; private init; }
    /// <summary>A key-down that the system repeats because the key is held.</summary>
    public bool Repeat { get; private init; }

    /// <summary>What was typed, or what an input method is still composing.</summary>
    public string Text { get => field ?? ""; private init; }
    /// <summary>Where the caret stands inside the composed text, in characters.</summary>
    public int Caret { get; private init; }
    /// <summary>Whether a shake begins or ends.</summary>
    public bool On { get; private init; }

    public static InputEvent Move(Vector2 position, int finger = 0) =>
        new() { Kind = InputKind.Move, Position = position, Finger = finger };
    public static InputEvent Press(Vector2 position, int button = 0, int finger = 0) =>
        new() { Kind = InputKind.Press, Position = position, Button = button, Finger = finger };
    public static InputEvent Release(Vector2 position, int button = 0, int finger = 0) =>
        new() { Kind = InputKind.Release, Position = position, Button = button, Finger = finger };
    public static InputEvent Wheel(Vector2 steps) => new() { Kind = InputKind.Wheel, Position = steps };
    public static InputEvent KeyDown(KeyCode key, bool repeat = false) => new() { Kind = InputKind.KeyDown, Key = key, Repeat = repeat };
    public static InputEvent KeyUp(KeyCode key) => new() { Kind = InputKind.KeyUp, Key = key };
    public static InputEvent Type(string text) => new() { Kind = InputKind.Text, Text = text };
    public static InputEvent Compose(string text, int caret) => new() { Kind = InputKind.Compose, Text = text, Caret = caret };
    public static InputEvent Shake(bool on) => new() { Kind = InputKind.Shake, On = on };
}
