/*
 * Edits one line of text while the field is selected. OnSelect starts editing and OnDeselect ends
 * it; between them OnUpdateSelected feeds the frame's input events to Insert and Press, which
 * change Text and the selection. The selection is the pair from and to, indices into Text that
 * CharacterAt, Beside and Outer find by the caret positions of the laid out characters. Show then
 * brings the display, placeholder, caret, scrolling and the system's text entry in line with that
 * state, so it has to run after each change of it.
 */
using System.Globalization;

namespace Engine;

/// <summary>
/// A line of text that a person types, through the system's input method where the language needs one. It is edited while it is
/// selected; the return key or a press elsewhere ends that, Escape brings the old text back.
/// </summary>
public class InputField : Control, IDrag, IPrepareDrag, IUpdateSelected
{
    /// <summary>
    /// Made by the first Show while editing, then kept and switched off between edits.
    /// </summary>
    Caret? caret;
    /// <summary>
    /// The text at the start of editing, which Escape puts back.
    /// </summary>
    string before = "";
    /// <summary>
    /// Both stay within 0 and Text.Length but may be in either order, so code that cuts the text
    /// sorts them first.
    /// </summary>
    int from, to; // the selection: where it began, and where the caret is
    bool editing, composing;

    [Authored] public Text? Display { get; set; }
    /// <summary>Seen while there is no text.</summary>
    [Authored] public Graphic? Placeholder { get; set; }
    /// <summary>The most characters that it takes; 0 for any number.</summary>
    [Authored] public int Limit { get; set; }
    [Authored] public Color SelectionColor { get; set; } = new(0.4f, 0.65f, 1, 0.45f);

    [Authored] public SceneEvent<string> OnChange { get; set; } = new();
    /// <summary>With the text, once it is done.</summary>
    [Authored] public SceneEvent<string> OnEndEdit { get; set; } = new();

    [Authored]
    public string Text
    {
        get;
        set
        {
            // Cleaning comes before cutting, as it can shorten the text: with a Limit of 5,
            // "a\r\nbcdef" becomes "a bcdef" and then "a bcd".
            value = OneLine(value ?? "");
            if (Limit > 0 && value.Length > Limit) value = value[..Limit];
            if (field == value) return;
            field = value;
            (from, to) = (Math.Min(from, value.Length), Math.Min(to, value.Length));
            // The selection was cut to the new length just before, because Show uses it as
            // indices. Listeners are called last and find the field up to date.
            Show();
            OnChange.Invoke(value);
        }
    } = "";

    public bool IsEditing => editing;

    /// <summary>
    /// The pair \r\n is replaced first, or it would become two spaces.
    /// </summary>
    static string OneLine(string text) => text.Replace("\r\n", " ").Replace('\n', ' ').Replace('\r', ' ').Replace('\t', ' ');

    protected internal override void OnCreated() => SceneObject.GetOrAdd<ClipArea>(); // a long text is moved behind the field's edges

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    // ---- selection and pointers ----

    public override void OnSelect()
    {
        base.OnSelect();
        // A field that can't be used may be selected without being edited.
        if (!CanUse || editing) return;
        editing = true;
        before = Text;
        (from, to) = (0, Text.Length);
        Show();
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        if (!editing) return;
        // Cleared before Close and Show: Composition is empty from here on, and Show takes its
        // branch for a field at rest.
        editing = composing = false;
        TextEntry.Close();
        Show();
        OnEndEdit.Invoke(Text);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        // Read before the base call, which selects the field and may start editing. A press that
        // starts editing places the caret and drops the selection of the whole text, even with
        // shift held; a later one with shift extends the selection.
        bool already = editing;
        base.OnPointerDown(e);
        if (!editing || e.Button != PointerButton.Left) return;
        to = CharacterAt(e);
        if (!already || !Shift) from = to;
        Show();
    }

    public void OnPrepareDrag(PointerEvent e) => e.UseThreshold = false;

    public void OnDrag(PointerEvent e)
    {
        if (!editing || e.Button != PointerButton.Left) return;
        // Only the caret end moves; the selection still begins where the press left it.
        to = CharacterAt(e);
        Show();
    }

    /// <summary>
    /// The caret place nearest to the pointer, stepping by whole text elements so that it never
    /// lands inside one. With places at 0, 10 and 22 and the pointer at 15, the gaps are 15, 5 and
    /// 7, so the result is 1. Without a display or a local point it is the end of the text.
    /// </summary>
    int CharacterAt(PointerEvent e)
    {
        if (Display is not { dead: false } display || !display.Layout.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 p))
            return Text.Length;
        ReadOnlySpan<TextCharacter> all = Characters(display);
        int nearest = 0;
        for (int i = 0; i < Text.Length;)
        {
            i = After(i);
            if (MathF.Abs(all[i].Caret - p.X) < MathF.Abs(all[nearest].Caret - p.X)) nearest = i;
        }
        return nearest;
    }

    // ---- keys ----

    public virtual void OnUpdateSelected()
    {
        if (!editing) return;
        if (!CanUse)
        {
            World.Current.Pointers.Select(null);
            return;
        }
        foreach (InputEvent e in Input.Events)
        {
            // An earlier event of the same frame, such as the return key, may have ended the
            // editing; the rest is not typed then.
            if (!editing) return;
            if (e.Kind == InputKind.Text)
            {
                composing = false;
                Insert(e.Text);
            }
            else if (e.Kind == InputKind.Compose)
            {
                composing = e.Text.Length > 0;
                if (composing) Insert(""); // what is selected gives way
                Show();
            }
            else if (e.Kind == InputKind.KeyDown && !composing) Press(e.Key); // while composing, keys belong to the input method
        }
    }

    static bool Shift => With(KeyCode.LeftShift) || With(KeyCode.RightShift);

    /// <summary>Fast hands let go of both keys within a frame.</summary>
    static bool With(KeyCode key) => Input.KeyHeld(key) || Input.KeyReleased(key);

    void Press(KeyCode key)
    {
        // Control and Command count alike, on either side of the keyboard.
        bool shift = Shift, command = With(KeyCode.LeftControl) || With(KeyCode.RightControl) || With(KeyCode.LeftCommand)
            || With(KeyCode.RightCommand);
        int low = Math.Min(from, to), high = Math.Max(from, to);
        switch (key)
        {
            case KeyCode.Return or KeyCode.KeypadEnter:
                World.Current.Pointers.Select(null);
                return;
            case KeyCode.Escape:
                // The old text is put back before deselecting, so OnEndEdit receives it and not
                // the discarded one.
                Text = before;
                World.Current.Pointers.Select(null);
                return;
            // Without shift, an arrow key on a selection goes to that end of it and doesn't step
            // further.
            case KeyCode.LeftArrow: Move(from != to && !shift ? Outer(-1) : Beside(-1)); break;
            case KeyCode.RightArrow: Move(from != to && !shift ? Outer(1) : Beside(1)); break;
            case KeyCode.Home or KeyCode.UpArrow: Move(0); break;
            case KeyCode.End or KeyCode.DownArrow: Move(Text.Length); break;
            case KeyCode.Backspace:
                // With nothing selected, the element before the caret is selected and then removed
                // by Insert. At the start Before gives 0, the selection stays empty and Insert
                // does nothing.
                if (from == to) from = Before(to);
                Insert("");
                break;
            case KeyCode.Delete:
                if (from == to) from = After(to);
                Insert("");
                break;
            case KeyCode.A when command: (from, to) = (0, Text.Length); break;
            case KeyCode.C when command && low < high: Device.Clipboard = Text[low..high]; break;
            case KeyCode.X when command && low < high:
                Device.Clipboard = Text[low..high];
                Insert("");
                break;
            // Pasted text passes through Insert, so line breaks and Limit are dealt with there.
            case KeyCode.V when command: Insert(Device.Clipboard); break;
        }
        Show();

        void Move(int place)
        {
            to = place;
            if (!shift) from = to;
        }
    }

    /// <summary>The next place of the caret to the left (-1) or right (1), which may be the one before in the text.</summary>
    int Beside(int side)
    {
        // Without a display there are no positions to compare, so the order in the text decides.
        if (Display is not { dead: false } display) return side < 0 ? Before(to) : After(to);
        ReadOnlySpan<TextCharacter> all = Characters(display);
        int best = to;
        float way = float.MaxValue;
        // Looks through all places, the one after the last character included, for the closest on
        // the wanted side. With carets at 0, 10, 20 a step right from 1 gives 2; in right-to-left
        // text with carets at 20, 10, 0 it gives 0. If nothing lies on that side, the caret stays.
        for (int i = 0; ; i = After(i))
        {
            float gap = (all[i].Caret - all[to].Caret) * side;
            if (gap > 0.01f && gap < way) (best, way) = (i, gap);
            if (i == Text.Length) return best;
        }
    }

    /// <summary>The end of the selection on one side.</summary>
    int Outer(int side)
    {
        if (Display is not { dead: false } display) return side < 0 ? Math.Min(from, to) : Math.Max(from, to);
        ReadOnlySpan<TextCharacter> all = Characters(display);
        // Compares where the ends are seen, not their indices. With from at 0, to at 20 and side
        // -1, (0 - 20) * -1 is above 0, so from is the left end.
        return (all[from].Caret - all[to].Caret) * side > 0 ? from : to;
    }

    // What a reader takes for one character may be several in the text.
    int After(int i) => i + StringInfo.GetNextTextElementLength(Text.AsSpan(i));
    /// <summary>
    /// Walks from the start, since elements are measured forwards. For "a", "e" and a combining
    /// accent, Before(3) passes 1 and stops at 3, giving 1, so Backspace takes the letter with its
    /// accent.
    /// </summary>
    int Before(int i)
    {
        int start = 0;
        for (int next = After(0); next < i; next = After(next)) start = next;
        return i == 0 ? 0 : start;
    }

    /// <summary>Puts a text in the place of the selection.</summary>
    void Insert(string typed)
    {
        int low = Math.Min(from, to), high = Math.Max(from, to);
        typed = OneLine(typed);
        // What is selected frees room. With Limit 5, four characters of which two are selected,
        // and "wxyz" typed, 5 - (4 - 2) leaves 3: "wxy" goes in.
        if (Limit > 0) typed = typed[..Math.Clamp(Limit - (Text.Length - (high - low)), 0, typed.Length)];
        if (typed.Length == 0 && low == high) return;
        string text = string.Concat(Text.AsSpan(0, low), typed, Text.AsSpan(high));
        // Set before Text, whose setter already shows the field and calls listeners.
        from = to = low + typed.Length;
        Text = text;
        // Needed where the text comes out the same, as when "b" is typed over a selected "b": the
        // setter returns early, yet the caret moved.
        Show();
    }

    // ---- what is seen ----

    string Composition => editing ? TextEntry.Composition : "";

    /// <summary>
    /// Lays out the display's current text anew, which includes a composition while there is one.
    /// The indices match Text only without it.
    /// </summary>
    ReadOnlySpan<TextCharacter> Characters(Text display)
    {
        display.Generator.Generate(display.text, display.GetSettings(display.Layout.Size));
        return display.Generator.Characters;
    }

    void Show()
    {
        // Text can be set before there is an object or a display; Show does nothing then.
        if (SceneObject == null || Display is not { dead: false } display) return;
        (display.RichText, display.Wrap) = (false, false);
        // The composition is put in at the caret for display only; Text stays as it is until the
        // input method delivers a text event.
        display.text = Composition.Length > 0 ? Text.Insert(to, Composition) : Text;
        if (Placeholder is { dead: false } placeholder) placeholder.Enabled = display.text.Length == 0;
        if (!editing)
        {
            if (caret is { dead: false }) caret.Enabled = false;
            Scroll(display, 0);
            return;
        }
        if (caret is not { dead: false }) caret = Caret.Beside(display);
        caret.Enabled = true;

        ReadOnlySpan<TextCharacter> all = Characters(display);
        // While composing, the caret stands within the composition, so its offset there is added
        // to the place in the text.
        int place = to + (Composition.Length > 0 ? Math.Clamp(TextEntry.CompositionCaret, 0, Composition.Length) : 0);
        TextCharacter at = all[Math.Min(place, all.Length - 1)];
        float line = display.Generator.Lines[0].Height;
        caret.Show(new(at.Caret, at.Top - line, 0, line),
            Composition.Length > 0 ? all.Slice(to, Composition.Length) : all[Math.Min(from, to)..Math.Max(from, to)],
            Composition.Length > 0, SelectionColor);

        // The caret stays inside the display's own rectangle.
        Rect area = display.Layout.LocalRect;
        // The caret as seen after scrolling. With edges at 0 and 100, a caret at 130 scrolls by
        // 30; if it then goes to 20, x is -10 and the scroll falls to 20. A text that fits returns
        // to 0.
        float x = at.Caret - scrolled, width = 0;
        foreach (TextCharacter c in all) width += c.Width;
        if (x > area.MaxX) Scroll(display, scrolled + x - area.MaxX);
        else if (x < area.MinX) Scroll(display, scrolled + x - area.MinX);
        if (width <= area.Width) Scroll(display, 0);

        // Tells the system's text entry where the caret is on the screen, as a strip one unit
        // wide.
        Vector3 low = display.Layout.TransformPoint(new(at.Caret, at.Top - line, 0)),
            high = display.Layout.TransformPoint(new(at.Caret + 1, at.Top, 0));
        if (display.Canvas is { Alive: true, EventCamera: { Alive: true } camera })
            (low, high) = (camera.WorldToScreen(low), camera.WorldToScreen(high));
        TextEntry.Open(Rect.FromCorners(new(low.X, low.Y), new(high.X, high.Y)));
    }

    /// <summary>
    /// How far the display is moved to the left of its own place.
    /// </summary>
    float scrolled;

    void Scroll(Text display, float by)
    {
        if (by == scrolled) return;
        // Adds just the difference, so the position given to the display is kept: from 30 to 20 it
        // moves 10 to the right.
        display.Layout.AnchoredPosition += new Vector2(scrolled - by, 0);
        scrolled = by;
    }

    /// <summary>The line at which is typed, the mark over what is selected, or the line under what is being composed.</summary>
    sealed class Caret : Graphic
    {
        const float Blink = 0.5f;

        readonly List<(float Left, float Right)> marks = []; // several where directions mix
        Rect line;
        bool under, visible = true;
        Color markColor;
        float shownAt;

        public static Caret Beside(Text display)
        {
            if (display.SceneObject.GetInChildren<Caret>(true) is { Alive: true } copied) return copied; // with the field
            // A child stretched over the display with the same pivot, so character positions can
            // be used in its mesh unchanged and it scrolls along.
            SceneObject o = new("Caret", display.Transform, layout: true);
            (o.Layout!.AnchorMin, o.Layout.AnchorMax, o.Layout.Pivot, o.Layout.SizeDelta) =
                (default, Vector2.One, display.Layout.Pivot, default);
            Caret caret = o.Add<Caret>();
            // Keeps the caret out of the ray caster's hits.
            caret.PointerTarget = false;
            return caret;
        }

        /// <summary>
        /// Restarts the blinking with the line visible, so the caret doesn't vanish while someone
        /// types.
        /// </summary>
        public void Show(Rect caretLine, ReadOnlySpan<TextCharacter> marked, bool underlined, Color color)
        {
            (line, under, markColor, visible, shownAt) = (caretLine, underlined, color, true, Clock.RealTime);
            // Characters that touch are joined into one mark, on either side: 0 to 10 and 10 to 15
            // give 0 to 15, and right-to-left 20 to 30 and 10 to 20 give 10 to 30. Those without
            // width are skipped.
            marks.Clear();
            foreach (TextCharacter c in marked)
                if (c.Width == 0) continue;
                else if (marks.Count > 0 && MathF.Abs(marks[^1].Right - c.X) < 0.01f) marks[^1] = (marks[^1].Left, c.X + c.Width);
                else if (marks.Count > 0 && MathF.Abs(marks[^1].Left - c.X - c.Width) < 0.01f) marks[^1] = (c.X, marks[^1].Right);
                else marks.Add((c.X, c.X + c.Width));
            SetVerticesDirty();
        }

        protected internal override void OnUpdate()
        {
            bool show = (Clock.RealTime - shownAt) % (Blink * 2) < Blink;
            // The mesh is rebuilt only when the line appears or vanishes, not in each frame.
            if (show == visible) return;
            visible = show;
            SetVerticesDirty();
        }

        protected override void OnPopulateMesh(Geometry mesh)
        {
            Color color = Transform.parent!.SceneObject.Get<Text>() is { Alive: true } text ? text.Color : Color.White;
            // One screen pixel in canvas units: at a scale factor of 2 it is 0.5, so a thickness
            // of 2 * pixel is 1 unit.
            float pixel = Canvas != null ? 1 / Canvas.Root.ScaleFactor : 1;
            foreach ((float left, float right) in marks)
                mesh.AddQuad(new(left, line.MinY, right - left, under ? 2 * pixel : line.Height), default,
                    (under ? color : markColor).ToBytes());
            // The line is a sixteenth of its height wide, but at least two pixels, so it stays
            // visible with small text.
            if (visible)
                mesh.AddQuad(new(line.MinX - pixel, line.MinY, MathF.Max(2 * pixel, line.Height / 16), line.Height), default,
                    color.ToBytes());
        }
    }
}
