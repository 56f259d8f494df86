using System.Globalization;

namespace Engine;

/// <summary>
/// A line of text that a person types, through the system's input method where the language needs one. It is edited while it is
/// selected; the return key or a press elsewhere ends that, Escape brings the old text back.
/// </summary>
public class InputField : Control, IDrag, IPrepareDrag, IUpdateSelected
{
    Caret? caret;
    string before = "";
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
            value = OneLine(value ?? "");
            if (Limit > 0 && value.Length > Limit) value = value[..Limit];
            if (field == value) return;
            field = value;
            (from, to) = (Math.Min(from, value.Length), Math.Min(to, value.Length));
            Show();
            OnChange.Invoke(value);
        }
    } = "";

    public bool IsEditing => editing;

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
        editing = composing = false;
        TextEntry.Close();
        Show();
        OnEndEdit.Invoke(Text);
    }

    public override void OnPointerDown(PointerEvent e)
    {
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
        to = CharacterAt(e);
        Show();
    }

    int CharacterAt(PointerEvent e)
    {
        if (Display is not { dead: false } display || !display.Layout.TryGetLocalPoint(e.Position, e.PressCamera, out Vector2 p)) return Text.Length;
        ReadOnlySpan<TextCharacter> all = Characters(display);
        for (int i = 0; i < Text.Length; i++)
            if (p.X < all[i].X + all[i].Width / 2) return i;
        return Text.Length;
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
        bool shift = Shift, command = With(KeyCode.LeftControl) || With(KeyCode.RightControl) || With(KeyCode.LeftCommand) || With(KeyCode.RightCommand);
        int low = Math.Min(from, to), high = Math.Max(from, to);
        switch (key)
        {
            case KeyCode.Return or KeyCode.KeypadEnter:
                World.Current.Pointers.Select(null);
                return;
            case KeyCode.Escape:
                Text = before;
                World.Current.Pointers.Select(null);
                return;
            case KeyCode.LeftArrow: Move(from != to && !shift ? low : Before(to)); break;
            case KeyCode.RightArrow: Move(from != to && !shift ? high : After(to)); break;
            case KeyCode.Home or KeyCode.UpArrow: Move(0); break;
            case KeyCode.End or KeyCode.DownArrow: Move(Text.Length); break;
            case KeyCode.Backspace:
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
            case KeyCode.V when command: Insert(Device.Clipboard); break;
        }
        Show();

        void Move(int place)
        {
            to = place;
            if (!shift) from = to;
        }
    }

    // What a reader takes for one character may be several in the text.
    int After(int i) => i + StringInfo.GetNextTextElementLength(Text.AsSpan(i));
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
        if (Limit > 0) typed = typed[..Math.Clamp(Limit - (Text.Length - (high - low)), 0, typed.Length)];
        if (typed.Length == 0 && low == high) return;
        string text = string.Concat(Text.AsSpan(0, low), typed, Text.AsSpan(high));
        from = to = low + typed.Length;
        Text = text;
        Show();
    }

    // ---- what is seen ----

    string Composition => editing ? TextEntry.Composition : "";

    ReadOnlySpan<TextCharacter> Characters(Text display)
    {
        display.Generator.Generate(display.text, display.GetSettings(display.Layout.Size));
        return display.Generator.Characters;
    }

    void Show()
    {
        if (SceneObject == null || Display is not { dead: false } display) return;
        (display.RichText, display.Wrap) = (false, false);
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
        int place = to + (Composition.Length > 0 ? Math.Clamp(TextEntry.CompositionCaret, 0, Composition.Length) : 0);
        TextCharacter at = all[Math.Min(place, all.Length - 1)];
        float line = display.Generator.Lines[0].Height;
        caret.Show(new(at.X, at.Top - line, 0, line),
            Composition.Length > 0 ? Between(all, to, to + Composition.Length) : Between(all, Math.Min(from, to), Math.Max(from, to)),
            Composition.Length > 0, SelectionColor);

        // The caret stays inside the display's own rectangle.
        Rect area = display.Layout.LocalRect;
        float x = at.X - scrolled, width = all[^1].X - all[0].X;
        if (x > area.MaxX) Scroll(display, scrolled + x - area.MaxX);
        else if (x < area.MinX) Scroll(display, scrolled + x - area.MinX);
        if (width <= area.Width) Scroll(display, 0);

        Vector3 low = display.Layout.TransformPoint(new(at.X, at.Top - line, 0)), high = display.Layout.TransformPoint(new(at.X + 1, at.Top, 0));
        if (display.Canvas is { Alive: true, EventCamera: { Alive: true } camera }) (low, high) = (camera.WorldToScreen(low), camera.WorldToScreen(high));
        TextEntry.Open(Rect.FromCorners(new(low.X, low.Y), new(high.X, high.Y)));

        static Rect Between(ReadOnlySpan<TextCharacter> all, int start, int end) => new(all[start].X, 0, all[end].X - all[start].X, 0);
    }

    float scrolled;

    void Scroll(Text display, float by)
    {
        if (by == scrolled) return;
        display.Layout.AnchoredPosition += new Vector2(scrolled - by, 0);
        scrolled = by;
    }

    /// <summary>The line at which is typed, the mark over what is selected, or the line under what is being composed.</summary>
    sealed class Caret : Graphic
    {
        const float Blink = 0.5f;

        Rect line, mark;
        bool under, visible = true;
        Color markColor;
        float shownAt;

        public static Caret Beside(Text display)
        {
            var o = new SceneObject("Caret", display.Transform, layout: true);
            (o.Layout!.AnchorMin, o.Layout.AnchorMax, o.Layout.Pivot, o.Layout.SizeDelta) = (default, Vector2.One, display.Layout.Pivot, default);
            Caret caret = o.Add<Caret>();
            caret.PointerTarget = false;
            return caret;
        }

        public void Show(Rect caretLine, Rect marked, bool underlined, Color color)
        {
            (line, mark, under, markColor, visible, shownAt) = (caretLine, marked, underlined, color, true, Clock.RealTime);
            SetVerticesDirty();
        }

        protected internal override void OnUpdate()
        {
            bool show = (Clock.RealTime - shownAt) % (Blink * 2) < Blink;
            if (show == visible) return;
            visible = show;
            SetVerticesDirty();
        }

        protected override void OnPopulateMesh(Geometry mesh)
        {
            Color color = Transform.parent!.SceneObject.Get<Text>() is { Alive: true } text ? text.Color : Color.White;
            float pixel = Canvas != null ? 1 / Canvas.Root.ScaleFactor : 1;
            if (mark.Width > 0) mesh.AddQuad(new(mark.MinX, line.MinY, mark.Width, under ? 2 * pixel : line.Height), default, (under ? color : markColor).ToBytes());
            if (visible) mesh.AddQuad(new(line.MinX - pixel, line.MinY, MathF.Max(2 * pixel, line.Height / 16), line.Height), default, color.ToBytes());
        }
    }
}
