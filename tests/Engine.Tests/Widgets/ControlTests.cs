/*
 * Tests the controls a user works with: button, toggle, slider, scroll area and bar, pointer
 * events and input field, and last how text follows the scale of its canvas. Each test places a
 * control on its own page, feeds it input through the page's helpers or Input.Post, runs frames
 * and checks state, position and the calls heard. Posted input is handled when frames run, whereas
 * properties set from code are mostly checked at once. Positions are screen pixels from the lower
 * left, so expected values follow from the rectangles given.
 */
using ContentBuilder;

namespace Engine.Tests;

/// <summary>
/// Records what is called on it. The markup in the pointer events test names Press and Note as
/// text, so renaming either breaks that test at run time, not when compiling.
/// </summary>
public sealed class Hearer : Component
{
    public readonly List<string> Heard = [];
    void Press(PointerEvent e) => Heard.Add($"press {e.Position.X}");
    void Note(string word) => Heard.Add(word);
}

public sealed class ControlTests : IDisposable
{
    readonly Page page = new();
    public void Dispose() => page.Dispose();

    [Fact]
    public void A_button_answers_clicks_and_the_return_key_while_it_can_be_used()
    {
        int clicks = 0;
        Button button = page.PutControl<Button>("button", new(100, 100, 100, 50));
        button.OnClick.Add(() => clicks++);
        // Without a fade the tint has its final colour at once, so it can be compared right after
        // a change.
        button.FadeSeconds = 0;
        page.Click(150, 120);
        Assert.Equal((1, ControlState.Selected), (clicks, button.State));
        // The click left the button selected, and the return key goes to what is selected.
        page.Key(KeyCode.Return);
        Assert.Equal(2, clicks);

        button.Interactable = false;
        page.Click(150, 120);
        Assert.Equal(button.DisabledColor, button.Target!.Tint);
        button.Interactable = true;
        // A group that isn't interactable disables the button just as its own property does, tint
        // included.
        ElementGroup group = button.SceneObject.Add<ElementGroup>();
        group.Interactable = false;
        Assert.Equal(button.DisabledColor, button.Target!.Tint);
        page.Click(150, 120);
        group.Interactable = true;
        button.Enabled = false;
        page.Click(150, 120);
        // Three clicks were made in vain: on the button switched off, under the group switched
        // off, and on the disabled component.
        Assert.Equal(2, clicks);

        button.Enabled = true;
        Input.Post(InputEvent.Press(new(150, 120)));
        page.Frames();
        Assert.Equal((ControlState.Pressed, button.PressedColor), (button.State, button.Target!.Tint));
        // Hidden while still held and without a release, the button must not come back pressed.
        button.SceneObject.Active = false;
        button.SceneObject.Active = true;
        Assert.Equal(ControlState.Normal, button.State);
    }

    [Fact]
    public void A_toggle_tells_of_every_change()
    {
        Toggle toggle = page.PutControl<Toggle>("toggle", new(0, 0, 50, 50));
        toggle.CheckMark = page.Put<Image>("mark", new(10, 10, 30, 30), toggle.Transform);
        // The click at (20, 20) falls within the mark, which spans 10 to 40, so the mark must
        // leave the hit to the toggle.
        toggle.CheckMark.PointerTarget = false;
        List<bool> told = [];
        toggle.OnChange.Add(told.Add);
        page.Click(20, 20);
        toggle.IsOn = false;
        // Setting the value it already has tells nobody, so four changes asked for give three
        // calls.
        toggle.IsOn = false;
        toggle.IsOn = true;
        Assert.Equal([true, false, true], told);
        // The mark fades in, so its alpha is checked only after some frames.
        page.Frames(10);
        Assert.Equal(1, toggle.CheckMark.Tint.A);
    }

    [Fact]
    public void A_slider_follows_the_pointer_and_the_code()
    {
        Slider slider = page.PutControl<Slider>("slider", new(100, 100, 200, 20));
        slider.Handle = page.Put<Image>("handle", new(-10, 0, 20, 20), slider.Transform).Layout;
        // With the pivot in the middle, the handle's position is that of its centre: 100 stands
        // for half of the 200 wide slider.
        slider.Handle.Pivot = new(0.5f, 0);
        slider.Handle.AnchoredPosition = default;
        (slider.Max, slider.Whole) = (10, true);
        List<float> told = [];
        slider.OnChange.Add(told.Add);
        // (200 - 100) / 200 * 10 = 5.
        page.Click(200, 110);
        Assert.Equal((5, 100), (slider.Value, slider.Handle.LocalPosition.X));
        page.Drag(new(204, 110), new(225, 110), new(500, 300)); // taken beside the handle's middle
        // Code can't leave the range either: -3 becomes 0. The drag before it told 6 at x = 225,
        // rounded to a whole number, and 10 at x = 500, beyond the end. Taking hold at 204 told
        // nothing, as the value stayed 5.
        slider.Value = -3;
        Assert.Equal([5, 6, 10, 0], told);
        slider.Direction = Direction.RightToLeft;
        // Counted from the right end: (300 - 280) / 200 * 10 = 1.
        page.Click(280, 110);
        Assert.Equal(1, slider.Value);
    }

    /// <summary>
    /// Makes a window 400 high with content hung from its upper left corner. The content's anchored
    /// y is therefore the distance scrolled: 0 at the beginning, height - 400 at the end, which is
    /// 600 for the default height.
    /// </summary>
    ScrollArea List(out LayoutRect content, float height = 1000)
    {
        ScrollArea area = page.Put<Image>("list", new(100, 100, 200, 400)).SceneObject.Add<ScrollArea>();
        content = page.Put<Image>("content", new(0, 0, 200, height), area.Transform).Layout;
        (content.AnchorMin, content.AnchorMax, content.Pivot, content.AnchoredPosition) = (new(0, 1), new(0, 1), new(0, 1), default);
        area.Content = content;
        area.Horizontal = false;
        return area;
    }

    [Fact]
    public void A_list_scrolls_runs_on_and_comes_back()
    {
        ScrollArea area = List(out LayoutRect content);
        // Place runs the other way from the anchored position: 1 is the top, 0 the bottom.
        Assert.Equal(1, area.Place.Y);
        page.Drag(new(150, 200), new(150, 215), new(150, 230), new(150, 245), new(150, 260));
        float let = content.AnchoredPosition.Y;
        // The pointer moved 60, but the content less, because the way to the point where the drag
        // began isn't made up for.
        Assert.InRange(let, 45, 55); // from where it became a drag
        Assert.Equal(0, content.AnchoredPosition.X);
        page.Frames(20);
        // After the release the list runs on by itself, and it must later stop at a velocity of
        // exactly zero, not just a small one.
        Assert.True(content.AnchoredPosition.Y > let + 20);
        page.Frames(400);
        Assert.Equal(default, area.Velocity);

        area.Place = new(0, 0);
        Assert.Equal(600, content.AnchoredPosition.Y, 0.01f);
        area.Place = new(0, 1);
        page.Drag(new(150, 450), new(150, 430), new(150, 200)); // past the upper end, against a growing resistance
        // The pointer moved 250 downwards; the resistance holds the content to at most 200 past
        // its beginning.
        Assert.InRange(content.AnchoredPosition.Y, -200, -50);
        page.Frames(60);
        Assert.Equal(0, content.AnchoredPosition.Y, 0.01f);

        Input.Post(InputEvent.Move(new(150, 200)));
        Input.Post(InputEvent.Wheel(new(0, -2)));
        page.Frames();
        // Two notches of three lines make six lines, so a line is 20 here.
        Assert.Equal(120, content.AnchoredPosition.Y, 0.01f); // three lines each
        // The wheel stops at the end of the content, unlike a drag, which can pull past it.
        Input.Post(InputEvent.Wheel(new(0, -200)));
        page.Frames();
        Assert.Equal(600, content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void Pointer_events_bound_by_content_and_code_take_no_others()
    {
        ScrollArea area = List(out LayoutRect content);
        // The item fills 180 by 180 at the content's upper left corner, so the points near (150,
        // 450) lie on it.
        SceneObject item = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object size="180 180" anchors="0 1" pivot="0 1"><Image/><Hearer/>
              <PointerEvents><entry kind="Down" calls="#/ Hearer.Press"/><entry kind="Click" calls="#/ Hearer.Note 'a'; #/ Hearer.Note 'b'"/></PointerEvents>
            </object>
            """), content);
        List<string> heard = item.Get<Hearer>()!.Heard;
        PointerEvents events = item.Get<PointerEvents>()!;
        void Up(PointerEvent e) => heard.Add("up");
        events.Add(PointerKind.Up, Up);
        events.Add(PointerKind.Down, _ => heard.Add("down"));
        // Down was already bound by the markup, so its new listener joins that entry. Only Up
        // needs a third.
        Assert.Equal(3, events.entries.Count);
        page.Click(150, 450);
        // Calls bound in content come before those added from code for the same kind, and the
        // release is heard before the click.
        Assert.Equal(["press 150", "down", "up", "a", "b"], heard);
        page.Drag(new(150, 420), new(150, 440), new(150, 490));
        Assert.NotEqual(0, content.AnchoredPosition.Y); // the list scrolls by what lies in it

        area.Place = new(0, 1);
        // The earlier clicks and drags have filled the list; emptying it leaves the drag events
        // alone to be compared.
        heard.Clear();
        events.entries.Clear();
        events.Add(PointerKind.Drag, e => heard.Add($"drag {e.Delta.Y}"));
        page.Drag(new(150, 420), new(150, 440), new(150, 490));
        Assert.Equal(["drag 20", "drag 50"], heard);
        // With an entry for Drag the item takes the drag itself, so the list behind it no longer
        // moves.
        Assert.Equal(0, content.AnchoredPosition.Y, 0.01f);
        events.Add(PointerKind.Up, Up);
        // Removal works because both delegates are made from the same local function and compare
        // equal. Two separate lambdas with the same body wouldn't.
        events.Remove(PointerKind.Up, Up);
        page.Click(150, 450);
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void A_scroll_bar_and_its_list_agree()
    {
        ScrollArea area = List(out LayoutRect content);
        Scrollbar bar = page.PutControl<Scrollbar>("bar", new(310, 100, 20, 400));
        bar.Handle = page.Put<Image>("handle", new(0, 0, 20, 0), bar.Transform).Layout;
        (bar.Direction, area.VerticalBar) = (Direction.BottomToTop, bar);
        (area.Enabled, area.Enabled) = (false, true);
        page.Frames();
        // The window shows 400 of 1000, hence 0.4. The handle is then 0.4 * 400 = 160 high and has
        // 240 left to move in, all of it below at value 1.
        Assert.Equal((0.4f, 1f), (bar.Size, bar.Value));
        Assert.Equal((240, 160), (MathF.Round(bar.Handle.LocalPosition.Y), MathF.Round(bar.Handle.Size.Y)));
        page.Drag(new(320, 400), new(320, 280));
        // Dragging by 120 of the 240 free pixels is half the way, and half of 600 is 300.
        Assert.Equal(300, content.AnchoredPosition.Y, 0.1f);
        page.Click(320, 110);
        Assert.Equal(600, content.AnchoredPosition.Y, 0.1f);
        area.Place = new(0, 0.5f);
        page.Frames();
        Assert.Equal(0.5f, bar.Value, 0.001f);
    }

    [Fact]
    public void A_list_shorter_than_its_window_stays_at_its_beginning()
    {
        List(out LayoutRect content, 100);
        // Content of 100 in a window of 400 has nowhere to scroll, so after any pull it returns to
        // the beginning.
        page.Drag(new(150, 450), new(150, 430), new(150, 300));
        page.Frames(100);
        Assert.Equal(0, content.AnchoredPosition.Y, 0.01f);
    }

    [Fact]
    public void A_text_is_typed_composed_and_edited()
    {
        InputField field = page.PutControl<InputField>("field", new(100, 100, 200, 40));
        field.Display = page.Put<Text>("text", new(5, 0, 190, 40), field.Transform);
        field.Display.FontSize = 20;
        List<string> ended = [];
        field.OnEndEdit.Add(ended.Add);
        void Type(string text) { Input.Post(InputEvent.Type(text)); page.Frames(); }

        // No field is being edited yet, so this text goes nowhere; the field later holds only
        // "ab".
        Type("lost");
        page.Click(110, 110);
        Assert.True(TextEntry.IsOpen);
        Type("ab");
        // Text being composed is shown at the caret but isn't part of the field's text until it is
        // typed.
        Input.Post(InputEvent.Compose("ni", 2));
        page.Frames();
        Assert.Equal(("ab", "abni"), (field.Text, field.Display.text));
        page.Key(KeyCode.Backspace); // belongs to the input method
        // An empty composition ends it. Only then does the input method deliver the finished
        // characters as typed text.
        Input.Post(InputEvent.Compose("", 0));
        Type("你好");
        Assert.Equal(("ab你好", "ab你好"), (field.Text, field.Display.text));
        page.Key(KeyCode.LeftArrow);
        // The caret stands between the two Chinese characters, so the first of them goes.
        page.Key(KeyCode.Backspace);
        Assert.Equal("ab好", field.Text);
        page.Key(KeyCode.Home);
        page.Key(KeyCode.RightArrow, KeyCode.LeftShift);
        // Cutting takes the selected "a" to the clipboard. It stays there and is pasted again
        // further down.
        page.Key(KeyCode.X, KeyCode.LeftControl);
        page.Key(KeyCode.End);
        page.Key(KeyCode.V, KeyCode.LeftControl);
        Assert.Equal("b好a", field.Text);
        field.Limit = 4;
        // Three characters are in the field, so a limit of 4 leaves room for one: the e enters,
        // the combining accent and the rest don't.
        Type("e\u0301xyz");
        Assert.Equal("b好ae", field.Text);
        page.Drag(new(105, 110), new(160, 110)); // selects all
        Type("é");
        Assert.Equal("é", field.Text);
        page.Key(KeyCode.Return);
        Assert.Equal(["é"], ended);
        Assert.False(TextEntry.IsOpen);

        page.Click(110, 110);
        // The click at 110 is in the left half of the one letter, which starts at 105, so x goes
        // before it.
        Type("x");
        Input.Post(InputEvent.KeyDown(KeyCode.LeftControl));
        page.Frames();
        // fast hands
        foreach (InputEvent e in new[] { InputEvent.KeyDown(KeyCode.V), InputEvent.KeyUp(KeyCode.LeftControl) }) Input.Post(e);
        // V goes down and control up within one frame. The paste must go by the keys held when V
        // went down, not at the end of the frame.
        page.Frames();
        Assert.Equal("xaé", field.Text);

        foreach (bool meant in new[] { false, true }) // the first one ends the typing, only the next is the game's
        {
            Input.Post(InputEvent.KeyDown(KeyCode.Escape));
            page.Frames();
            Assert.Equal(meant, Input.KeyPressed(KeyCode.Escape));
            Input.Post(InputEvent.KeyUp(KeyCode.Escape));
        }
        // Escape brings back the text from before the typing, and still counts as an end of
        // editing.
        Assert.Equal(("é", 2), (field.Text, ended.Count));
    }

    [Fact]
    public void Typing_ends_with_the_field_that_is_hidden_or_destroyed()
    {
        foreach (Action<InputField> end in new Action<InputField>[]
            { f => f.SceneObject.Active = false, f => EngineObject.DestroyNow(f.SceneObject), f => f.Enabled = false })
        {
            InputField field = page.PutControl<InputField>("field", new(100, 100, 100, 40));
            field.Display = page.Put<Text>("text", new(5, 0, 90, 40), field.Transform);
            int ended = 0;
            field.OnEndEdit.Add(_ => ended++);
            field.Select();
            Assert.True(TextEntry.IsOpen);
            // No frame runs after this, so closing the entry, telling the listener once and
            // clearing the selection must all happen within the call.
            end(field);
            Assert.Equal((false, 1, null), (TextEntry.IsOpen, ended, page.World.Pointers.Selected));
            Assert.False(field.IsEditing);
        }
    }

    [Fact]
    public void A_long_text_moves_behind_the_field()
    {
        InputField field = page.PutControl<InputField>("field", new(100, 100, 100, 40));
        field.Display = page.Put<Text>("text", new(5, 0, 90, 40), field.Transform);
        field.Display.FontSize = 20;
        field.Select();
        Input.Post(InputEvent.Type("一二三四五六七八九十"));
        page.Frames();
        // Ten characters of 20 make 200, which is 110 more than the 90 wide display. The text
        // moves left by that much to keep the caret at its end in view.
        Assert.Equal(5 - 110, field.Display.Layout.AnchoredPosition.X, 0.1f);
        page.Key(KeyCode.Home);
        Assert.Equal(5, field.Display.Layout.AnchoredPosition.X, 0.1f);
    }

    [Fact]
    public void Caret_and_selection_follow_words_from_right_to_left()
    {
        InputField field = page.PutControl<InputField>("field", new(100, 100, 300, 40));
        field.Display = page.Put<Text>("text", new(0, 0, 300, 40), field.Transform);
        field.Display.FontSize = 20;
        field.Text = "ab \u05d0\u05d1\u05d2";
        field.Select();
        page.Frames();
        TextCharacter[] places = field.Display.Generator.Characters.ToArray();
        // Makes the caret's place visible: types a bar where the action left it, reads the text,
        // then restores the old text for the next check.
        string Typed(Action go)
        {
            string before = field.Text;
            go();
            Input.Post(InputEvent.Type("|"));
            page.Frames();
            string found = field.Text;
            field.Text = before;
            return found;
        }
        Assert.Equal("ab \u05d0|\u05d1\u05d2", Typed(() => page.Click(100 + places[3].X, 120))); // left of the first Hebrew letter
        // The arrow moves as seen on screen, so left goes one letter further on in a word read
        // from right to left.
        Assert.Equal("ab \u05d0\u05d1|\u05d2", Typed(() =>
        {
            page.Click(100 + places[3].X, 120);
            page.Key(KeyCode.LeftArrow);
        }));
        // A click right of everything means the end of the text, although the last letter in
        // reading order stands at the left of its word.
        Assert.Equal("ab \u05d0\u05d1\u05d2|", Typed(() => page.Click(390, 120)));
        // From the left end to between the first two Hebrew letters: what is marked stands in two pieces.
        page.Drag(new(100, 120), new(100 + places[3].X, 120));
        Graphic caret = field.Display.SceneObject.Transform.Children[0].SceneObject.Get<Graphic>()!;
        // Four vertices make one marked piece; the first and third are opposite corners, so their
        // difference in x is its width.
        float[] marks = [.. caret.Mesh.Vertices.ToArray().Chunk(4).Select(v => v[2].Position.X - v[0].Position.X)];
        // Selected are "ab " and the first Hebrew letter, at the right end of its word. The other
        // two letters lie between the pieces, so their widths are taken off the first.
        Assert.Equal((places[3].X - places[0].X - places[4].Width - places[5].Width, places[3].Width),
            (MathF.Abs(marks[0]), MathF.Abs(marks[1])));

        field.Text = "\U0001f600a";
        page.Frames();
        places = field.Display.Generator.Characters.ToArray();
        // The emoji takes two chars. Past its middle the caret must go behind both and never
        // between them.
        Assert.Equal("\U0001f600|a", Typed(() => page.Click(100 + places[0].Width * 0.8f, 120)));
    }

    [Fact]
    public void Texts_are_drawn_anew_in_the_pixels_of_a_canvas_that_changed_its_scale()
    {
        Text text = page.Put<Text>("text", new(0, 0, 300, 40));
        text.text = "中";
        CanvasScaler scaler = page.Canvas.SceneObject.Add<CanvasScaler>();
        scaler.WithScreen = false;
        // Gives the width of the glyph in the texture's pixels: UVs are fractions of the texture,
        // so the difference is multiplied by its width.
        float Width()
        {
            page.Frames();
            return (text.Mesh.Vertices[1].UV.X - text.Mesh.Vertices[0].UV.X) * page.World.Glyphs.Texture.Width;
        }
        float plain = Width();
        scaler.Scale = 2;
        // About twice the pixels for twice the scale shows that the glyph was drawn anew and not
        // stretched.
        Assert.InRange(Width(), plain * 1.7f, plain * 2);
        int made = Graphic.Rebuilds;
        page.Frames(3);
        // One change of scale must not go on causing rebuilds in later frames.
        Assert.Equal(made, Graphic.Rebuilds);
    }
}
