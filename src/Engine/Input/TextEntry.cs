namespace Engine;

/// <summary>
/// The system's text entry, for the one input field that has it. While it is open, typed texts arrive as <see cref="Input.Events"/>
/// of the kind <see cref="InputKind.Text"/>, and input methods (Chinese and others) compose before they type.
/// </summary>
public static class TextEntry
{
    public static bool IsOpen { get; private set; }

    /// <summary>Where the text is being written, in pixels from the bottom left; the window of candidates opens beside it.</summary>
    public static Rect Place { get; private set; }

    /// <summary>What an input method is composing: to be shown at the caret, underlined, but not yet part of the text.</summary>
    public static string Composition { get; private set; } = "";
    /// <summary>The caret inside <see cref="Composition"/>, in characters.</summary>
    public static int CompositionCaret { get; private set; }

    /// <summary>Opens the entry, or moves the place of an open one.</summary>
    public static void Open(Rect place)
    {
        IsOpen = true;
        Place = place;
    }

    public static void Close() => Reset();

    internal static void Reset()
    {
        IsOpen = false;
        Composition = "";
        CompositionCaret = 0;
    }

    internal static void Take(in InputEvent e)
    {
        bool composing = e.Kind == InputKind.Compose;
        Composition = composing ? e.Text : "";
        CompositionCaret = composing ? e.Caret : 0;
    }
}
