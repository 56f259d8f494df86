/*
 * Checks how posted input events become the state that game code reads from Input, TextEntry and
 * back key listeners. Events go in through Frame, which posts them and steps the World once, and
 * the tests then read Input, so a check describes the frame just stepped. State carries over from
 * one frame to the next within a test, which makes the order of frames part of what is tested. The
 * recording test drives its frames through Play instead, with a replay posting and a recorder
 * listening. The World is made anew for each test and disposed after it.
 */
namespace Engine.Tests;

public sealed class InputTests : IDisposable
{
    readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Called without events it steps an empty frame, in which what was pressed, released or moved
    /// before has to fade.
    /// </summary>
    void Frame(params InputEvent[] events)
    {
        foreach (InputEvent e in events) Input.Post(e);
        world.Step(0.01);
    }

    /// <summary>
    /// The words come in a fixed order and Trim drops the space after the last one, so a key
    /// pressed in this frame reads "pressed held" and an idle one reads "".
    /// </summary>
    static string Keys(bool pressed, bool held, bool released) =>
        $"{(pressed ? "pressed " : "")}{(held ? "held " : "")}{(released ? "released" : "")}".Trim();
    static string Button() => Keys(Input.ButtonPressed(0), Input.ButtonHeld(0), Input.ButtonReleased(0));
    static string Key() => Keys(Input.KeyPressed(KeyCode.A), Input.KeyHeld(KeyCode.A), Input.KeyReleased(KeyCode.A));
    /// <summary>
    /// Shows X alone, and the delta only if it isn't zero: a finger that went from 10 to 30 reads
    /// "0 Moved 30 by 20".
    /// </summary>
    static string Fingers() =>
        string.Join(", ", Input.Touches.Select(t => $"{t.Id} {t.Phase} {t.Position.X}{(t.Delta.X == 0 ? "" : $" by {t.Delta.X}")}"));

    [Fact]
    public void A_press_lives_through_frames_however_short_it_is()
    {
        // The rows are one continuous story: each starts from the keys and fingers that the row
        // before left down, so rows can't be reordered or dropped alone.
        Vector2 a = new(10, 0), b = new(30, 0);
        InputEvent down = InputEvent.KeyDown(KeyCode.A), again = InputEvent.KeyDown(KeyCode.A, repeat: true),
            up = InputEvent.KeyUp(KeyCode.A);
        (string What, InputEvent[] Events, string State, string Touches)[] story =
        [
            ("down", [InputEvent.Press(a), down], "pressed held", "0 Began 10"),
            ("held", [again], "held", "0 Stationary 10"),
            ("moved", [InputEvent.Move(b)], "held", "0 Moved 30 by 20"),
            ("up", [InputEvent.Release(b), up], "released", "0 Ended 30"),
            ("nothing", [], "", ""),
            ("a tap within one frame", [InputEvent.Press(a), InputEvent.Release(a), down, up], "pressed held released", "0 Began 10"),
            ("its finger ends a frame later", [], "", "0 Ended 10"),
            ("held again", [InputEvent.Press(a), down], "pressed held", "0 Began 10"),
            ("let go and pressed within one frame", [InputEvent.Release(a), InputEvent.Press(b), up, down], "pressed held released",
            "0 Ended 10"),
            ("the new finger follows", [], "held", "0 Began 30"),
            ("a second finger", [InputEvent.Press(a, finger: 1)], "held", "0 Stationary 30, 1 Began 10"),
        ];
        foreach ((string what, InputEvent[] events, string state, string touches) in story)
        {
            Frame(events);
            // The same state is expected twice, for mouse button 0 and for key A, as both are
            // pressed and let go together. The row's name is in both tuples only to show up in a
            // failure.
            Assert.Equal((what, state, state, touches), (what, Button(), Key(), Fingers()));
        }
    }

    [Fact]
    public void Each_frame_sums_up_movement_wheel_and_axes()
    {
        // Puts the pointer at a known place first. The next frame's two moves end at 25, 0, so
        // their sum is 20, -5 however many moves there were.
        Frame(InputEvent.Move(new(5, 5)));
        Frame(InputEvent.Move(new(10, 0)), InputEvent.Move(new(25, 0)), InputEvent.Wheel(new(0, 1)), InputEvent.Wheel(new(0, 1)),
            InputEvent.KeyDown(KeyCode.LeftArrow));
        Assert.Equal((new Vector2(20, -5), new Vector2(0, 2), -1f, 0f),
            (Input.MouseDelta, Input.Wheel, Input.Axis("Horizontal"), Input.Axis("Vertical")));
        // Without events the movement and the wheel fall back to zero, while the axis stays at -1
        // because the arrow key is still down.
        Frame();
        Assert.Equal((Vector2.Zero, Vector2.Zero, -1f), (Input.MouseDelta, Input.Wheel, Input.Axis("Horizontal")));

        Frame(InputEvent.Shake(true));
        // Frame runs in the loop's last part, after the check, so 20 successive frames are looked
        // at, the first being the one that began the shake.
        for (int i = 0; i < 20; i++, Frame())
            Assert.True(Math.Max(Input.Acceleration.X, Math.Max(Input.Acceleration.Y, Input.Acceleration.Z)) > 2,
                "a shake is felt at every moment");
        Frame(InputEvent.Shake(false));
        Assert.Equal(new Vector3(0, -1, 0), Input.Acceleration);
    }

    [Fact]
    public void Texts_are_composed_then_typed()
    {
        TextEntry.Open(default);
        Frame(InputEvent.Compose("ni hao", 2));
        Assert.Equal(("ni hao", 2), (TextEntry.Composition, TextEntry.CompositionCaret));
        // The frame has two events in the order they were posted, so index 1 is the typed text.
        Frame(InputEvent.Compose("", 0), InputEvent.Type("你好"));
        Assert.Equal(("", "你好"), (TextEntry.Composition, Input.Events[1].Text));
    }

    [Fact]
    public void A_recording_plays_back_the_same_events()
    {
        // Percentages in the replay are of this size: 50% 10% becomes 100, 10, which the Release
        // below looks for.
        world.Drawing.ScreenSize = new(200, 100);
        InputReplay replay = new("""
            # a comment
            0.1 tap 50% 10%   # the middle
            0.02 press 20 30 right
            0.03 move 5 6 finger 1
            0.04 wheel 0 -1
            0.05 keydown W
            0.06 type a  b 你
            0.07 compose 1 ni
            0.1 shake on
            0.3 drag 0 0 30 0 0.05
            """);
        StringWriter log = new();
        List<InputEvent> first = Play(replay, new InputRecorder(log));
        // Times count from the start and not from the line before: the press at 0.02 comes ahead
        // of the tap at 0.1, though it is written after it. By the same order the text typed at
        // 0.06 is the fifth event.
        Assert.Equal(InputEvent.Press(new(20, 30), 1), first[0]);
        Assert.Equal("a  b 你", first[4].Text);
        Assert.Contains(InputEvent.Release(new(100, 10)), first);
        Assert.Equal(InputEvent.Release(new(30, 0)), first[^1]);
        // Plays what was just recorded and expects an equal list, so the recorder must write times
        // and values that the replay reads back without loss.
        Assert.Equal(first, Play(new InputReplay(log.ToString()), new InputRecorder(TextWriter.Null)));
    }

    /// <summary>
    /// 50 frames of 0.01 reach 0.5 seconds, past the drag that ends at 0.35. The replay advances
    /// before the step so that its events belong to that frame, and the recorder after it, when
    /// Input.Events holds them.
    /// </summary>
    List<InputEvent> Play(InputReplay replay, InputRecorder recorder)
    {
        List<InputEvent> seen = [];
        for (int frame = 0; frame < 50; frame++)
        {
            replay.Advance(0.01);
            world.Step(0.01);
            recorder.Advance(0.01);
            seen.AddRange(Input.Events);
        }
        Assert.True(replay.Finished);
        return seen;
    }

    /// <summary>
    /// The object's name picks the behaviour: "broken" throws, "idle" stays open and declines the
    /// key, and others close themselves and take it.
    /// </summary>
    sealed class Window : Component, IBackKey
    {
        public bool OnBackKey()
        {
            if (Name == "broken") throw new InvalidOperationException();
            SceneObject.Active = Name == "idle";
            return Name != "idle";
        }
    }

    [Fact]
    public void The_back_key_closes_what_came_last_and_is_a_key_when_nothing_is_open()
    {
        SceneObject[] windows = [.. new[] { "broken", "old", "new", "idle" }.Select(static name => new SceneObject(name))];
        foreach (SceneObject window in windows) window.Add<Window>();
        // Gives the windows still open, and "; the game" if the key also got through as a plain
        // key. That is read before the second frame, which lets the key go.
        string Press()
        {
            Frame(InputEvent.KeyDown(KeyCode.Escape));
            bool heard = Input.KeyPressed(KeyCode.Escape);
            Frame(InputEvent.KeyUp(KeyCode.Escape));
            return $"{string.Join(' ', windows.Where(static w => w.Active).Select(static w => w.Name))}{(heard ? "; the game" : "")}";
        }
        // The last window is asked first: "idle" declines, so "new" closes, and "old" at the next
        // press. Then "broken" throws, which uses up the key but closes nothing. Only with
        // "broken" hidden does nobody take the key, and the game hears it.
        Assert.Equal("broken old idle", Press());
        Assert.Equal("broken idle", Press());
        Assert.Equal("broken idle", Press()); // it fails, and still nobody else is thrown out
        windows[0].Active = false;
        Assert.Equal("idle; the game", Press());
    }

    [Theory]
    [InlineData("0.1 tap 1 2\nsoon tap 1 2", "play.txt, line 2: the time in seconds is expected in place of \"soon\"")]
    [InlineData("1 tap 5", "play.txt, line 1: y is expected")]
    [InlineData("1 key 7", "play.txt, line 1: a key by its name is expected")]
    [InlineData("1 jump", "play.txt, line 1: \"jump\" is not known; there are move, press")]
    [InlineData("1 press 1 2 thumb", "play.txt, line 1: left, right, middle or finger N is expected in place of \"thumb\"")]
    public void A_wrong_line_says_what_was_expected(string text, string message) =>
        Assert.StartsWith(message, Assert.Throws<FormatException>(() => new InputReplay(text, "play.txt")).Message);
}
