/*
 * Drives the pointer handling through posted input and checks which handlers are called, in which
 * order. Small components nested in the class write "name.what" into one shared log; a test posts
 * events, steps the world so that they are handled, and compares the log with the expected text.
 * Boxes and Discs stand in for real graphics and colliders, so that hits follow from plain
 * arithmetic. Most tests write their input as a sequence for Play, while those about colliders
 * post events relative to the middle of the screen.
 */
using System.Runtime.CompilerServices;

namespace Engine.Tests;

/// <summary>
/// A row of objects, each 100 wide, on a panel: a button, an item that can be dragged and clicked, a target for drops, and nothing.
/// A sequence is written as steps, one a frame, or several with "+": p press, m move, r release, each with its x and perhaps the finger
/// or button; or a word with an object's name.
/// </summary>
public sealed class PointerTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so world, panel and log start
    /// fresh and Dispose ends the world after each.
    /// </summary>
    readonly World world = new();
    readonly SceneObject panel = new("panel");
    readonly List<string> log = [];

    public PointerTests()
    {
        panel.Add<Boxes>();
        Add<Press>(0, "button");
        Add<Press>(1, "item");
        // The item carries two logging components, Press and Draggable. Both write to the same
        // list, so the log shows how clicks and drags interleave.
        panel.Transform.Find("item")!.SceneObject.Add<Draggable>().log = log;
        Add<Target>(2, "target");
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The position is the left edge of the box that Boxes tests: place 2 covers x from 200 to 300.
    /// The log must be handed over here, or the component would write to a list of its own.
    /// </summary>
    void Add<T>(int place, string name) where T : Logging
    {
        SceneObject o = new(name, panel.Transform);
        o.Transform.LocalPosition = new(place * 100, 0, 0);
        o.Add<T>().log = log;
    }

    /// <summary>
    /// Steps joined by "+" are posted before the same world step and so share a frame. A word such
    /// as "hide-item" takes a frame too, and "wait" steps 0.5 by itself before the usual 0.1, 0.6
    /// in all.
    /// </summary>
    void Play(string sequence)
    {
        foreach (string frame in sequence.Split(' '))
        {
            foreach (string step in frame.Split('+')) Do(step);
            world.Step(0.1);
        }
    }

    /// <summary>
    /// The words are tested before the letters, since "refuse-item" would otherwise be read as a
    /// release. An unknown first letter counts as a move.
    /// </summary>
    void Do(string step)
    {
        // Cuts the command off the step: "hide-item" finds "item". The object must be there, or
        // this throws.
        SceneObject Named(string word) => panel.Transform.Find(step[word.Length..])!.SceneObject;
        if (step.StartsWith("hide-")) Named("hide-").Active = false;
        else if (step.StartsWith("kill-")) EngineObject.DestroyNow(Named("kill-"));
        else if (step.StartsWith("refuse-")) Named("refuse-").Get<Draggable>()!.refuse = true;
        else if (step == "wait") world.Step(0.5);
        else if (step == "wheel") Input.Post(InputEvent.Wheel(new(0, 1)));
        else
        {
            // "p110,right" gives x 110, button 1 and finger 0; "p10,second" gives button 0 and
            // finger 1. The patterns want exactly two parts, so a step can name a button or a
            // finger, not both. The height of 50 is the middle of the boxes.
            string[] parts = step[1..].Split(',');
            Vector2 at = new(float.Parse(parts[0]), 50);
            int button = parts is [_, "right"] ? 1 : 0, finger = parts is [_, "second"] ? 1 : 0;
            Input.Post(step[0] switch { 'p' => InputEvent.Press(at, button, finger), 'r' => InputEvent.Release(at, button, finger),
                _ => InputEvent.Move(at, finger) });
        }
    }

    /// <summary>
    /// The number after "drag" is the way in x since the last drag call: from 110 to 150 is 40,
    /// then to 250 is 100. When press, move and release share a frame, one call covers all 140.
    /// Moving by 5 is still a click, moving by 40 is a drag. The number after "down" counts clicks:
    /// a second press soon after gives 2, and after a wait it is 1 again.
    /// </summary>
    [Theory]
    // taps
    [InlineData("p10 r10", "button.down1 button.up button.click")]
    [InlineData("p10+r10", "button.down1 button.up button.click")] // shorter than a frame
    [InlineData("p10 r10 p12 r12 wait p10 r10",
    "button.down1 button.up button.click button.down2 button.up button.click button.down1 button.up button.click")]
    [InlineData("p10 r10 p110 r110", "button.down1 button.up button.click item.down1 item.prepare item.up item.click")]
    [InlineData("p10,right r10,right", "button.down1(right) button.up(right) button.click(right)")]
    [InlineData("p10 r350", "button.down1 button.up")] // released outside
    [InlineData("p350 r10", "")]
    [InlineData("p10 r110", "button.down1 button.up")] // released on another object
    [InlineData("p10 m50 m10 r10", "button.down1 button.up button.click")] // nothing there can be dragged
    // drags
    [InlineData("p110 m115 r115", "item.down1 item.prepare item.up item.click")] // too short for a drag
    [InlineData("p110 m150 m250 r250", "item.down1 item.prepare item.begin item.drag40 item.drag100 item.up target.drop(item) item.end")]
    [InlineData("p110+m150+r250", "item.down1 item.prepare item.begin item.drag140 item.up target.drop(item) item.end")]
    [InlineData("p110 m350 r350", "item.down1 item.prepare item.begin item.drag240 item.up item.end")]
    [InlineData("refuse-item p110 m150 m250 r250", "item.down1 item.prepare item.begin item.up")]
    [InlineData("p110 m150 hide-item m250 r250",
        "item.down1 item.prepare item.begin item.drag40 item.drag100 item.up(cancelled) target.drop(item) item.end")]
    [InlineData("p110 hide-item m250 r250", "item.down1 item.prepare item.up(cancelled)")] // hidden before it began
    [InlineData("p110 m150 kill-item m250 r250", "item.down1 item.prepare item.begin item.drag40 target.drop()")]
    [InlineData("p10 kill-button r10", "button.down1")]
    [InlineData("p10 hide-button r10", "button.down1 button.up(cancelled)")]
    // a second finger does its own things
    [InlineData("p110 m150 p10,second r10,second m250 r250",
        "item.down1 item.prepare item.begin item.drag40 button.down1 button.up button.click item.drag100 item.up target.drop(item) "
            + "item.end")]
    public void A_sequence_calls(string sequence, string expected)
    {
        Play(sequence);
        // An empty log joins to an empty text, which is how a row expects that nothing is called.
        Assert.Equal(expected, string.Join(' ', log));
    }

    [Fact]
    public void A_drag_ends_the_press_of_what_lies_inside_the_dragged_object()
    {
        // The button cannot be dragged, so the search for a drag handler goes up to the panel.
        // Once the panel's drag begins the button gets its up, and no click follows at the release
        // although the pointer is still over it. The drags are 50 - 10 = 40 and 20 - 50 = -30.
        panel.Add<Draggable>().log = log;
        Play("p10 m50 m20 r20"); // a button in a list
        Assert.Equal("button.down1 panel.prepare panel.begin button.up panel.drag40 panel.drag-30 panel.end", string.Join(' ', log));
    }

    [Fact]
    public void Enter_and_exit_reach_the_ancestors_once()
    {
        panel.Add<Hover>().log = log;
        foreach (string name in (string[])["button", "item", "target"]) panel.Transform.Find(name)!.SceneObject.Add<Hover>().log = log;
        // The icon sits at the item's own position, so both boxes contain x 110, and the icon wins
        // by its longer path. The panel is entered with the button and not again when the pointer
        // passes to the icon. Hidden objects hear no exit, but the panel, still active, does.
        new SceneObject("icon", panel.Transform.Find("item")).Add<Hover>().log = log;
        Play("m10 m12 m110 hide-item m110 m350");
        Assert.Equal("button.enter panel.enter button.exit icon.enter item.enter panel.exit", string.Join(' ', log));
        Assert.False(world.Pointers.IsOver());
    }

    [Fact]
    public void The_selection_follows_presses_and_takes_keys()
    {
        SceneObject a = panel.Transform.Find("button")!.SceneObject;
        a.Add<Selecting>().log = log;
        world.Pointers.Select(a);
        // Posted before Play, so the key arrives in the first frame, while the button is selected
        // by code and nothing has been pressed. The later press on the button, already selected,
        // brings no second select; the press at 350, on nothing, deselects it.
        Input.Post(InputEvent.KeyDown(KeyCode.Return));
        Play("m350 p10 r10 p350 r350");
        // "deselect" contains "select", so this keeps both and drops the presses and clicks.
        log.RemoveAll(l => !l.Contains("select") && !l.Contains("submit"));
        Assert.Equal("button.select button.submit button.deselect", string.Join(' ', log));
        Assert.True(world.Pointers.Selected == null);
    }

    [Fact]
    public void A_failing_handler_stops_nobody_and_events_can_be_handed_on()
    {
        SceneObject item = panel.Transform.Find("item")!.SceneObject;
        item.Add<Failing>();
        // Added after Failing, so that one Press stands before the failing handler and one behind
        // it. Two clicks in the log prove that the exception did not end the round.
        item.Add<Press>().log = log;
        // The count is static and may already have risen, so only the difference is compared.
        int errors = Log.ErrorCount;
        Play("p110 r110");
        Assert.Equal(errors + 1, Log.ErrorCount);
        Assert.Equal(2, log.Count(l => l == "item.click"));

        log.Clear();
        // Hands the click straight to the button, with no input and no world step; true says that
        // a handler was there. The new event has the default button, so the log shows no suffix.
        Assert.True(Pointers.Call(panel.Transform.Find("button")!.SceneObject, new PointerEvent(), PointerCalls.Click));
        Assert.Equal(["button.click"], log);
        Assert.Same(item, Pointers.FindHandler<IDrag>(item));
    }

    [Fact]
    public void Colliders_are_pressed_where_no_interface_covers_them()
    {
        Camera camera = new SceneObject("camera").Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize) = (true, world.Drawing.ScreenSize.Y / 2); // a unit is a pixel, from the middle
        world.Pointers.Spaces.Add(new Discs());
        // This is the nested Touched, which hides the class of the same name in the namespace.
        // Discs finds its targets by this component.
        new SceneObject("disc").Add<Touched>().log = log;
        Vector2 middle = world.Drawing.ScreenSize / 2;
        void Do(params InputEvent[] all)
        {
            foreach (InputEvent e in all) Input.Post(e);
            world.Step(0.1);
        }

        Do(InputEvent.Move(middle));
        Do(InputEvent.Press(middle));
        // 100 is outside the disc's radius of 50, so it is exited, yet it still hears the release
        // because the press began on it.
        Do(InputEvent.Move(middle + new Vector2(100, 0)));
        Do(InputEvent.Release(middle + new Vector2(100, 0)));
        Assert.Equal("disc.enter disc.over disc.press disc.over disc.hold disc.exit disc.release", string.Join(' ', log));
        log.Clear();
        Do(InputEvent.Press(middle), InputEvent.Release(middle));
        Assert.Equal("disc.enter disc.press disc.over disc.release", string.Join(' ', log)); // what it was let go over is known by then
        // Leaves the disc before the log is cleared, so that the covered press starts with the
        // pointer away from it.
        Do(InputEvent.Move(middle + new Vector2(100, 0)));

        log.Clear();
        Canvas canvas = new SceneObject("canvas", layout: true).Add<Canvas>();
        canvas.SceneObject.Add<CanvasRayCaster>();
        new SceneObject("cover", canvas.Transform, layout: true).Add<Image>();
        // The image lies over the middle and takes the pointer, so the disc behind it hears
        // neither enter nor press.
        Do(InputEvent.Press(middle));
        Do(InputEvent.Release(middle));
        Assert.Empty(log);

        // With a ray caster on the camera they are dragged like graphics.
        canvas.SceneObject.Active = false;
        camera.SceneObject.Add<CameraRayCaster>();
        SceneObject.Find("disc")!.Add<Draggable>().log = log;
        Do(InputEvent.Press(middle));
        // The 40 upwards make the way long enough for a drag; 5 alone would be too short. The log
        // shows only x, so it reads 5, then -5 as the release goes back to the middle.
        Do(InputEvent.Move(middle + new Vector2(5, 40)));
        Do(InputEvent.Release(middle));
        log.RemoveAll(l => !l.Contains("begin") && !l.Contains("drag") && !l.Contains("end"));
        Assert.Equal("disc.begin disc.drag5 disc.drag-5 disc.end", string.Join(' ', log));
    }

    [Fact]
    public void A_collider_learns_the_whole_way_however_few_pictures_show_it()
    {
        Camera camera = new SceneObject("camera").Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize) = (true, world.Drawing.ScreenSize.Y / 2);
        world.Pointers.Spaces.Add(new Discs());
        SceneObject disc = new("disc");
        // Discs only hits objects with a Touched, so the disc needs one. It gets a list of its own
        // to keep its calls out of the log that is compared.
        disc.Add<Touched>().log = [];
        disc.Add<Way>().log = log;
        void Do(params InputEvent[] all)
        {
            foreach (InputEvent e in all) Input.Post(e);
            world.Step(0.1);
        }

        Do(InputEvent.Press(At(5)), InputEvent.Move(At(20)));
        // The release closes what this frame handles: the position stays at 40, and the move to 90
        // waits for the next frame, which the empty Do below runs.
        Do(InputEvent.Move(At(30)), InputEvent.Release(At(40)), InputEvent.Move(At(90)));
        Assert.Equal(["press 5", "hold 20", "hold 30", "hold 40", "release 40"], log);
        Assert.Equal(At(40), Input.MousePosition); // also for those who look only when the frame's events are over
        Do();
        Assert.Equal(At(90), Input.MousePosition);

        Vector2 At(float x) => world.Drawing.ScreenSize / 2 + new Vector2(x, 0);
    }

    [Fact]
    public void Of_pieces_at_one_depth_the_one_drawn_in_front_is_touched()
    {
        Camera camera = new SceneObject("camera").Add<Camera>();
        (camera.Orthographic, camera.Transform.Position) = (true, new(0, 0, -10));
        // The four circles share one place, so only the sorting order of the picture below each
        // can tell them apart. At equal order the one made later is in front, which is why two
        // have order 1.
        foreach ((string name, int order) in ((string, int)[])[("low", 0), ("high", 2), ("middle", 1), ("middle, later", 1)])
        {
            SceneObject o = new(name);
            o.Add<CircleCollider2D>();
            o.Add<Touched>().log = log;
            new SceneObject("picture", o.Transform).Add<SpriteRenderer>().SortingOrder = order;
        }
        foreach (string front in (string[])["high", "middle, later", "middle", "low"])
        {
            log.Clear();
            Input.Post(InputEvent.Press(world.Drawing.ScreenSize / 2));
            Input.Post(InputEvent.Release(world.Drawing.ScreenSize / 2));
            world.Step(0.1);
            Assert.Equal(front + ".press", Assert.Single(log, l => l.EndsWith("press")));
            // Takes the front one away, so that the next round reaches the piece behind it.
            SceneObject.Find(front)!.Active = false;
        }
    }

    [Fact]
    public void Switched_off_pointers_let_go_of_everything()
    {
        // A move of 20 is enough to begin the drag, so the pointers hold something when they are
        // switched off.
        Play("p110 m130");
        Assert.Contains("item.begin", log);
        log.Clear();
        world.Pointers.Enabled = false;
        // The switching off cancels the press and ends the drag without a drop. The two presses
        // made meanwhile must leave no trace.
        Play("m140 r140 p10 p20,second");
        Assert.Equal("item.up(cancelled) item.end", string.Join(' ', log.Where(l => !l.Contains("exit"))));
        Assert.False(world.Pointers.IsOver());

        log.Clear();
        world.Pointers.Enabled = true;
        // The first two releases belong to presses made while the pointers were off and must click
        // nothing. Only the full press and release afterwards counts, hence a single click.
        Play("r10 r20,second p10 r10");
        Assert.Single(log, l => l == "button.click");
    }

    [Fact]
    public void What_was_pressed_leaves_the_memory_when_it_is_destroyed()
    {
        // Only a weak reference may stay here, since a strong one in a local would keep the button
        // alive. The log does not hold it either, as it contains only text.
        WeakReference button = Named();
        Play("p10 r10 kill-button wait");
        GC.Collect();
        Assert.False(button.IsAlive);

        // Without inlining, the strong reference lives only in this method's own frame, which is
        // gone before the collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Named() => new(panel.Transform.Find("button")!.SceneObject);
    }

    [Fact]
    public void What_is_done_in_the_frame_in_which_a_screen_goes_was_meant_for_it()
    {
        SceneObject button = panel.Transform.Find("button")!.SceneObject;
        // Added after Press, whose click is therefore logged before this one calls Leave. The
        // second finger lets go of the item in the same frame, and its press is cancelled instead
        // of becoming a click.
        button.Add<Leaving>();
        Play("p10+p110,second r10+r110,second");
        Assert.Equal("button.down1 item.down1 item.prepare button.up button.click item.up(cancelled)", string.Join(' ', log));

        // Removed so that later clicks on the button do not leave again.
        EngineObject.DestroyNow(button.Get<Leaving>());
        log.Clear();
        Play("p12 r12"); // the second half of a double click
        Assert.Empty(log);
        // The item is far from where the last click was, so it answers at once, while the press at
        // 12 was ignored.
        Play("p110 r110");
        Assert.Contains("item.click", log);

        log.Clear();
        button.Add<Leaving>();
        Play("wait p10 r10");
        // Swapping width and height turns the screen. Places before and after can no longer be
        // compared, so even the item's press is ignored until the two waits, 1.2 in all, have
        // passed.
        world.Drawing.ScreenSize = new(world.Drawing.ScreenSize.Y, world.Drawing.ScreenSize.X);
        Play("p110 r110"); // it has turned: that may be the same place
        Assert.DoesNotContain("item.down1", log);
        Play("wait wait p110 r110");
        Assert.Contains("item.click", log);
    }

    sealed class Leaving : Component, IPointerClick
    {
        public void OnPointerClick(PointerEvent e) => World.Current.Pointers.Leave();
    }

    sealed class Discs : IColliderSpace
    {
        /// <summary>
        /// Each Touched counts as a disc of radius 50 about the world's origin, wherever its object
        /// is; a ray at exactly 50 misses. Reach and layer mask play no part.
        /// </summary>
        public void Cast(in Ray ray, float reach, int layerMask, List<RayHit> hits)
        {
            foreach (Touched t in SceneObject.FindAll<Touched>())
                if (new Vector2(ray.Origin.X, ray.Origin.Y).Length() < 50) hits.Add(new() { Object = t.SceneObject, Distance = 1 });
        }
    }

    sealed class Touched : Logging, IColliderEnter, IColliderExit, IColliderOver, IColliderPress, IColliderHold, IColliderRelease
    {
        public void OnColliderEnter() => Say("enter");
        public void OnColliderExit() => Say("exit");
        public void OnColliderOver() => Say("over");
        public void OnColliderPress() => Say("press");
        public void OnColliderHold() => Say("hold");
        public void OnColliderRelease() => Say("release");
    }

    /// <summary>Notes where the pointer is, from the middle.</summary>
    sealed class Way : Component, IColliderPress, IColliderHold, IColliderRelease
    {
        [Runtime] public List<string> log = [];
        /// <summary>
        /// Takes off half the screen's width, so a pointer 20 right of the middle reads "hold 20".
        /// </summary>
        void Note(string what) => log.Add($"{what} {Input.MousePosition.X - Screen.Size.X / 2}");
        public void OnColliderPress() => Note("press");
        public void OnColliderHold() => Note("hold");
        public void OnColliderRelease() => Note("release");
    }

    sealed class Boxes : RayCaster
    {
        public override void Raycast(PointerEvent e, List<RayHit> hits)
        {
            // An object with two logging components is reported twice. The panel itself is left
            // out, since tests put logging components on it too and it has no box. The path's
            // length serves as the order, so a child lies in front of its parent.
            foreach (Component c in SceneObject.GetAllInChildren<Logging>())
                if (c.SceneObject != SceneObject && new Rect(c.Transform.Position.X, 0, 100, 100).Contains(e.Position))
                    hits.Add(new() { Object = c.SceneObject, Caster = this, SortingOrder = c.SceneObject.Path.Length });
        }
    }

    class Logging : Component
    {
        [Runtime] public List<string> log = [];
        /// <summary>
        /// Only buttons above 0 are named, giving "button.down1(right)". Without an event the
        /// comparison with null is false, and no suffix is added.
        /// </summary>
        protected void Say(string what, PointerEvent? e = null) =>
            log.Add($"{Name}.{what}" + (e?.Button > 0 ? $"({e.Button.ToString().ToLower()})" : ""));
    }

    sealed class Press : Logging, IPointerDown, IPointerUp, IPointerClick
    {
        public void OnPointerDown(PointerEvent e) => Say("down" + e.ClickCount, e);
        public void OnPointerUp(PointerEvent e) => Say(e.Cancelled ? "up(cancelled)" : "up", e);
        public void OnPointerClick(PointerEvent e) => Say("click", e);
    }

    sealed class Draggable : Logging, IPrepareDrag, IBeginDrag, IDrag, IEndDrag
    {
        [Runtime] public bool refuse;
        public void OnPrepareDrag(PointerEvent e) => Say("prepare", e);
        public void OnDrag(PointerEvent e) => Say("drag" + e.Delta.X, e);
        public void OnEndDrag(PointerEvent e) => Say("end", e);
        public void OnBeginDrag(PointerEvent e)
        {
            Say("begin", e);
            // Clearing Dragged while the drag begins calls it off: no drag, drop or end follows,
            // and no click either.
            if (refuse) e.Dragged = null;
        }
    }

    sealed class Target : Logging, IDrop
    {
        /// <summary>
        /// A dragged object destroyed on the way compares equal to null, and the log then reads
        /// "target.drop()".
        /// </summary>
        public void OnDrop(PointerEvent e) => Say($"drop({(e.Dragged == null ? "" : e.Dragged!.Name)})");
    }

    sealed class Hover : Logging, IPointerEnter, IPointerExit
    {
        public void OnPointerEnter(PointerEvent e) => Say("enter");
        public void OnPointerExit(PointerEvent e) => Say("exit");
    }

    sealed class Selecting : Logging, ISelect, IDeselect, ISubmit
    {
        public void OnSelect() => Say("select");
        public void OnDeselect() => Say("deselect");
        public void OnSubmit() => Say("submit");
    }

    sealed class Failing : Component, IPointerClick
    {
        public void OnPointerClick(PointerEvent e) => throw new InvalidOperationException("on purpose");
    }
}
