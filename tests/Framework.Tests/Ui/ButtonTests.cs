/*
 * Drives buttons and toggles with posted input and checks which events they raise and how they
 * look. Put places the control at 100,100 with a size of 100 by 50, on a Page made anew for each
 * test. Handlers add words to told, and Told joins and clears them, so an assertion sees just what
 * happened since the one before. Tests run frames between posting input and checking its effect.
 */
using Engine;
using Engine.Tests;
using Ostra.Script;
using Ostra.UI;

namespace Framework.Tests;

using Utility = Ostra.Script.Utility; // here, because there is also a namespace of that name

/// <summary>Buttons under a finger, each with what it tells.</summary>
public sealed class ButtonTests : IDisposable
{
    readonly Page page = new();
    readonly List<string> told = [];
    /// <summary>
    /// Compared by identity, so one pixel is enough.
    /// </summary>
    readonly Sprite on = new(new Texture(1, 1)), off = new(new Texture(1, 1));

    public void Dispose() => page.Dispose();

    T Put<T>() where T : Control => page.PutControl<T>("button", new(100, 100, 100, 50));

    void Click() => page.Click(150, 120);

    string Told()
    {
        string text = string.Join(' ', told);
        told.Clear();
        return text;
    }

    [Fact]
    public void Press_and_release_are_told_apart()
    {
        PressButton button = Put<PressButton>();
        button.onPress.Add(() => told.Add("press"));
        button.onExit.Add(() => told.Add("exit"));
        Input.Post(InputEvent.Press(new(150, 120)));
        page.Frames(5);
        Assert.Equal("press", Told());
        // Let go outside the button, and the exit is still told.
        Input.Post(InputEvent.Release(new(0, 0)));
        page.Frames();
        Assert.Equal("exit", Told());

        page.Key(KeyCode.Return); // only shows
        Assert.Equal(("", ControlState.Selected), (Told(), button.State));
        page.Frames(2);
        // The tint fades: after two frames it is still between the pressed colour and 0.8, after
        // 20 more it is exactly the selected one.
        Assert.InRange(button.Target!.Tint.R, button.PressedColor.R, 0.8f);
        page.Frames(20);
        Assert.Equal(button.SelectedColor, button.Target!.Tint);

        Input.Post(InputEvent.Press(new(150, 120)));
        page.Frames();
        // Switched off between press and release, it tells no exit, and it isn't left pressed once
        // it is back on.
        button.Interactable = false;
        Input.Post(InputEvent.Release(new(150, 120)));
        page.Frames();
        button.Interactable = true;
        Assert.Equal(("press", ControlState.Selected), (Told(), button.State));
    }

    [Fact]
    public void One_click_is_known_after_a_moment_and_two_at_once()
    {
        DoubleClickButton button = Put<DoubleClickButton>();
        button.onClick.Add(() => told.Add("one"));
        button.onDoubleClick.Add(() => told.Add("two"));
        Click();
        // The first click is held back for a while, since a second could follow.
        page.Frames(9);
        Assert.Equal("", Told());
        page.Frames(5);
        Assert.Equal("one", Told());
        page.Frames(20);
        // The third click of a quick row adds neither another double click nor a late single one.
        for (int i = 0; i < 3; i++) Click();
        page.Frames(20);
        Assert.Equal("two", Told());
    }

    [Fact]
    public void Some_stay_on_and_some_act_on_the_press()
    {
        SelectButton sticky = Put<SelectButton>();
        (sticky.selectedSprite, sticky.unSelectedSprite) = (on, off);
        sticky.onSelect.Add(() => told.Add("on"));
        sticky.onUnSelect.Add(() => told.Add("off"));
        Click();
        Assert.Same(on, sticky.Image!.OverrideSprite);
        Click();
        Assert.Same(off, sticky.Image!.OverrideSprite);
        Assert.Equal("on off", Told());
        // The next button goes to the same place, so this one has to leave first.
        EngineObject.DestroyNow(sticky.SceneObject);

        ClickButton quick = Put<ClickButton>();
        quick.onClick.Add(() => told.Add("click"));
        Input.Post(InputEvent.Press(new(150, 120)));
        page.Frames();
        Assert.Equal("click", Told());
    }

    [Fact]
    public void A_button_of_three_looks_puts_back_what_each_changed()
    {
        StateButton button = Put<StateButton>();
        Image image = button.Image!;
        (button.blankOpacity, button.pressedSize, button.selectedSprite) = (0.25f, 0.9f, on);
        (image.Sprite, image.Color) = (off, new(1, 1, 1, 0.8f));
        button.onClick.Add(() => told.Add("click"));

        button.SetState(2);
        Assert.Same(on, image.Sprite);
        button.SetState(0);
        // A second call with the same state must not take the faded 0.25 for the alpha to put
        // back; state 1 then returns to 0.8.
        button.SetState(0);
        Assert.Equal((0.25f, true), (image.Color.A, image.Sprite == off));
        button.SetState(1);
        Assert.Equal(0.8f, image.Color.A);

        // Interactable stops neither the shrinking nor the click of this button; Enabled, further
        // down, does.
        button.Interactable = false;
        Input.Post(InputEvent.Press(new(150, 120)));
        page.Frames();
        Assert.Equal(0.9f, button.Transform.LocalScale.X);
        Input.Post(InputEvent.Release(new(150, 120)));
        page.Frames();
        Assert.Equal(("click", 1), (Told(), button.Transform.LocalScale.X));

        button.Enabled = false;
        page.Click(150, 120);
        Assert.Equal("", Told());
    }

    [Fact]
    public void A_button_of_three_looks_is_clicked_where_it_is_let_go()
    {
        StateButton button = Put<StateButton>();
        page.Put<Image>("label", new(80, 0, 60, 20), button.Transform); // hangs out to the right
        button.pressedSize = 0.5f;
        button.onClick.Add(() => told.Add("click"));
        Vector2 middle = new(150, 120), edge = new(199, 149); // from which it shrinks away

        page.Drag(middle, middle + new Vector2(0, 400));
        Assert.Equal("", Told());
        page.Drag(middle, middle + new Vector2(0, 400), middle);
        Assert.Equal("click", Told());
        // At half size the picture no longer reaches 199,149, yet letting go there counts.
        page.Drag(edge, edge);
        Assert.Equal("click", Told());
        Input.Post(InputEvent.Press(middle));
        page.Frames();
        button.SceneObject.Active = false; // what it opened took its place
        Input.Post(InputEvent.Release(middle));
        page.Frames();
        button.SceneObject.Active = true;
        Assert.Equal(("", 1), (Told(), button.Transform.LocalScale.X));
        // Full size keeps the label at 180 to 240 across, so 220,110 lies on it and outside the
        // button's own area.
        button.pressedSize = 1;
        page.Drag(middle, new(220, 110));
        Assert.Equal("click", Told());
        Utility.ExecuteUIEvents(button.SceneObject, 4);
        Assert.Equal("click", Told());
    }

    [Fact]
    public void A_toggle_that_asks_first_waits_for_the_answer()
    {
        PreHeatToggle toggle = Put<PreHeatToggle>();
        toggle.onValueWillChanged.Add(wanted => told.Add(wanted.ToString()));
        toggle.graphic = page.Put<Image>("mark", new(0, 0, 10, 10));
        toggle.PlayEffect(true);
        Click();
        toggle.isOn = true; // without a knob it can't change
        Assert.Equal(("True", false), (Told(), toggle.isOn));

        toggle.switchImage = page.Put<Image>("knob", new(10, 300, 10, 10));
        float start = toggle.switchImage.Transform.Position.X;
        toggle.Set(true);
        // Setting the same value twice must move the knob by 37 once, not by 74.
        toggle.Set(true, false);
        page.Frames(10);
        Assert.Equal((start + 37, 1), (toggle.switchImage.Transform.Position.X, toggle.graphic.Tint.A));
        Click();
        toggle.isOn = false;
        // False alone in told shows that the click asked, while setting the value from code did
        // not.
        Assert.Equal(("False", start), (Told(), toggle.switchImage.Transform.Position.X));
    }

    [Fact]
    public void The_selected_look_is_reached_exactly()
    {
        ImageSelectAnimation picture = page.Put<ImageSelectAnimation>("picture", new(0, 0, 10, 10));
        (picture.m_PosOffset, picture.m_ScaleFactor) = (new(0, 20, 0), new(2, 2, 1));
        page.Frames();
        picture.Select();
        // Two frames are partway; ten more must land on the exact offset and factor, as the
        // equality has no tolerance.
        page.Frames(2);
        Assert.InRange(picture.Transform.LocalPosition.Y, 1, 19);
        page.Frames(10);
        Assert.Equal((new(0, 20, 0), new(2, 2, 1)), (picture.Transform.LocalPosition, picture.Transform.LocalScale));
        picture.UnSelect();
        page.Frames(10);
        Assert.Equal((default, new(1, 1, 1)), (picture.Transform.LocalPosition, picture.Transform.LocalScale));
    }

    [Theory]
    [InlineData(-1, "click")]
    [InlineData(2, "press")]
    [InlineData(3, "exit")]
    [InlineData(4, "")]
    [InlineData(1, "")]
    public void Scripts_can_be_the_finger(int type, string expected)
    {
        PressButton button = Put<PressButton>();
        button.onPress.Add(() => told.Add("press"));
        button.onExit.Add(() => told.Add("exit"));
        // A Button on the same object hears the -1, while 2 and 3 reach the PressButton.
        button.SceneObject.Add<Button>().OnClick.Add(() => told.Add("click"));
        Utility.ExecuteUIEvents(button.SceneObject, type);
        // A null object is passed over without an exception or an event.
        Utility.ExecuteUIEvents(null, type);
        Assert.Equal(expected, Told());
    }

    [Theory]
    [InlineData(0.5, 0, new[] { 10, 10.3, 10.6 }, new[] { 10, 10.6 })]
    [InlineData(1, 0.2, new[] { 0.3 }, new[] { 0.3 })] // never called before
    [InlineData(10, 3, new[] { 5, 6.0 }, new[] { 6.0 })] // "never" was four seconds before the start
    public void Clicks_that_come_too_soon_are_ignored(double interval, double bound, double[] clicks, double[] accepted)
    {
        List<double> heard = [];
        void Heard() => heard.Add(Math.Round(Clock.ExactRealTime, 2));
        // Steps the world by what is left up to the given time, so the times of a row have to
        // rise.
        void Until(double time) => page.World.Step(time - Clock.ExactRealTime);

        Button button = Put<Button>();
        Until(bound);
        button.OnClick.AddIntervalListener(Heard, (float)interval);
        // A listener can be bound once at a time, even if the interval differs.
        Assert.Throws<ArgumentException>(() => button.OnClick.AddIntervalListener(Heard, 1));
        // With an interval of 0.5, click 10.3 is dropped and 10.6 counts, since the wait runs from
        // the accepted 10 and not from the dropped click. With 10, click 5 comes 9 seconds after
        // -4 and is dropped, while click 6 comes 10 after it and counts.
        foreach (double time in clicks)
        {
            Until(time);
            button.OnClick.Invoke();
        }
        Assert.Equal(accepted, heard);

        button.OnClick.RemoveIntervalListener(Heard);
        // A hundred seconds exceed the intervals used here, so the silence comes from the removal.
        Until(clicks[^1] + 100);
        button.OnClick.Invoke();
        Assert.Equal(accepted, heard);
        button.OnClick.AddIntervalListener(Heard, (float)interval); // and again
        button.OnClick.Invoke();
        Assert.Equal(accepted.Length + 1, heard.Count);
        button.OnClick.RemoveAllListeners();
        // Removing a listener that is already gone must not throw.
        button.OnClick.RemoveIntervalListener(Heard);
    }
}
