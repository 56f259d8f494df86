/*
 * Plays drags on a Page by posting press, move and release, and checks where the items end up. The
 * constructor puts a and b into slots and a zone beside them; what getUserData returns is handed
 * to the onAccept of the target, and a target without onAccept takes nothing. Drag plays a whole
 * gesture, Take and LetGo its two halves, so that something can happen in between. The current
 * drag is static state of Draggable, so one that doesn't end properly could disturb the next.
 */
using System.Numerics;
using Engine;
using Engine.Tests;
using Ostra.UI;

namespace Framework.Tests.Ui;

/// <summary>Two slots with an item each, and a zone; all 100 by 100.</summary>
public sealed class DraggingTests : IDisposable
{
    /// <summary>
    /// Centres of the slots and the zone; nowhere lies over none of them.
    /// </summary>
    static readonly Vector2 atA = new(50, 150), atB = new(250, 150), atZone = new(450, 150), nowhere = new(250, 600);

    readonly Page page = new();
    readonly Draggable a, b;
    readonly DropZone zone;
    readonly List<string> told = [];

    public DraggingTests()
    {
        a = PutItem("a", atA);
        b = PutItem("b", atB);
        zone = page.Put<Image>("zone", new(atZone - new Vector2(50), new(100))).SceneObject.Add<DropZone>();
    }

    Draggable PutItem(string name, Vector2 at)
    {
        LayoutRect slot = page.Put<Image>("slot " + name, new(at - new Vector2(50), new(100))).Layout;
        slot.Pivot = new(0.5f);
        slot.AnchoredPosition = at;
        Draggable item = page.Put<Image>(name, new(0, 0, 80, 80), slot).SceneObject.Add<Draggable>();
        // Centred anchors and pivot make local position zero the item's resting place, which the
        // tests compare with.
        item.Layout!.AnchorMin = item.Layout.AnchorMax = item.Layout.Pivot = new(0.5f);
        item.getUserData = () => name;
        return item;
    }

    public void Dispose() => page.Dispose();

    string Places() => $"{a.Transform.Parent!.Name}, {b.Transform.Parent!.Name}";
    /// <summary>
    /// The stop halfway gives the drag a move before its end. From atA to atZone it is 250,150,
    /// right over slot b, so passing over a target must not drop the item.
    /// </summary>
    void Drag(Vector2 from, Vector2 to) => page.Drag(from, Vector2.Lerp(from, to, 0.5f), to);

    [Fact]
    public void An_item_goes_where_it_is_welcome_or_back()
    {
        // Nothing accepts yet, so these drags end back in the slot.
        Drag(atA, nowhere);
        Drag(atA, atB);
        Drag(atA, atZone);
        Assert.Equal("slot a, slot b", Places());
        Assert.Equal(default, a.Transform.LocalPosition);

        b.onAccept = data => data is "a";
        Drag(atA, atB);
        // The two change places: b goes to the slot that a left.
        Assert.Equal("slot b, slot a", Places());
        zone.onAccept = data => data is "a";
        // By now a lies at atB. The drag of b that follows is refused, as its data is "b".
        Drag(atB, atZone);
        Assert.Equal("zone, slot a", Places());
        Drag(atA, atZone);
        Assert.Equal("zone, slot a", Places());
        // The picture has to take the pointer again after its drags.
        Assert.True(a.Get<Image>()!.PointerTarget);
    }

    [Fact]
    public void A_drag_that_is_forbidden_or_cancelled_places_nothing()
    {
        b.onAccept = zone.onAccept = _ => true;
        a.onBeginDrag = () => told.Add("begin");
        a.onEndDrag = () => told.Add("end");
        // Refused at the start, so neither callback runs, though both targets would accept.
        a.getDragEnable = () => false;
        Drag(atA, atZone);
        Drag(atA, atB);
        Assert.Equal(("slot a, slot b", 0), (Places(), told.Count));

        a.getDragEnable = null;
        foreach (Vector2 end in (Vector2[])[atB, atZone])
        {
            Input.Post(InputEvent.Press(atA));
            Input.Post(InputEvent.Move(nowhere));
            page.Frames();
            Assert.Equal(a.Transform.Parent, page.Canvas.Transform);
            Assert.Equal(nowhere, new Vector2(a.Transform.Position.X, a.Transform.Position.Y));
            // Cancelling puts the item home at once; the move and release that follow over a
            // willing target must do nothing.
            Draggable.CancelDragging(null);
            Input.Post(InputEvent.Move(end));
            page.Frames();
            Assert.Equal(default, a.Transform.LocalPosition);
            Input.Post(InputEvent.Release(end));
            page.Frames();
            Assert.Equal("slot a, slot b", Places());
        }
        // The end is told once per drag, by the cancel and not again by the release.
        Assert.Equal(["begin", "end", "begin", "end"], told);
    }

    [Fact]
    public void One_that_is_destroyed_on_the_way_holds_up_no_other()
    {
        Input.Post(InputEvent.Press(atA));
        Input.Post(InputEvent.Move(nowhere));
        page.Frames();
        // The drag loses its item midway; the next drag must still start and finish normally.
        EngineObject.DestroyNow(a.SceneObject);
        Input.Post(InputEvent.Release(nowhere));
        page.Frames();
        zone.onAccept = _ => true;
        Drag(atB, atZone);
        Assert.Equal("zone", b.Transform.Parent!.Name);
    }

    [Fact]
    public void Of_some_only_a_picture_moves()
    {
        DraggableImage item = page.Put<Image>("picture", new(0, 300, 100, 100)).SceneObject.Add<DraggableImage>();
        zone.onAccept = _ => told.Count == 0;
        Input.Post(InputEvent.Press(new(50, 350)));
        Input.Post(InputEvent.Move(nowhere));
        page.Frames();
        // What follows the pointer is an extra object with this name, not the item.
        SceneObject picture = SceneObject.Find("picture_drag_replace")!;
        Assert.Equal(nowhere, new Vector2(picture.Transform.Position.X, picture.Transform.Position.Y));
        // Switched off while its picture is on the way: the end of the drag switches the item on
        // again and destroys the picture.
        item.SceneObject.Active = false;
        Input.Post(InputEvent.Release(nowhere));
        page.Frames(2);
        Assert.Equal((true, false), (item.SceneObject.Active, (bool)picture));
    }

    void Take(Vector2 from)
    {
        Input.Post(InputEvent.Press(from));
        Input.Post(InputEvent.Move(nowhere));
        page.Frames();
    }

    void LetGo(Vector2 at)
    {
        Input.Post(InputEvent.Release(at));
        page.Frames(2);
    }

    [Fact]
    public void Neither_a_cancelled_picture_nor_one_of_a_closed_window_stays_behind()
    {
        LayoutRect window = page.Put<Image>("window", new(0, 300, 100, 100)).Layout;
        DraggableImage item = page.Put<Image>("picture", new(0, 0, 100, 100), window).SceneObject.Add<DraggableImage>();
        zone.onAccept = _ => true;
        // Two ways for a drag to end before the release: a cancel, and the closing of the window
        // that holds the item.
        Action[] ends = [() => Draggable.CancelDragging(null), () => window.SceneObject.Active = false];
        foreach (Action end in ends)
        {
            Take(new(50, 350));
            item.SceneObject.Active = false;
            end();
            LetGo(nowhere);
            Assert.Equal((null, true), (SceneObject.Find("picture_drag_replace"), item.SceneObject.Active));
            Assert.False(Draggable.curDraggable);
            window.SceneObject.Active = true;
        }
        Drag(new(50, 350), atZone);
        item._CancelDragging();
        Assert.Equal("window", item.Transform.Parent!.Name); // it never left
    }

    [Fact]
    public void An_item_goes_with_its_window_and_keeps_still_when_it_is_switched_off()
    {
        zone.onAccept = _ => true;
        b.Enabled = false;
        Drag(atB, atZone);
        Assert.Equal("slot a, slot b", Places());
        b.Enabled = true;
        Take(atB);
        // Disabling the item midway sends it home at once, and the later release over the zone is
        // ignored.
        b.Enabled = false;
        Assert.Equal("slot a, slot b", Places());
        LetGo(atZone);
        Assert.Equal("slot a, slot b", Places());

        Take(atA);
        // A dragged item hangs on the canvas, so destroying its slot doesn't take it along as a
        // child; it must be gone all the same.
        EngineObject.DestroyNow(SceneObject.Find("slot a"));
        LetGo(nowhere);
        Assert.False(a);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)] // a canvas whose units are two pixels
    public void A_handle_follows_the_pointer_as_far_as_it_may(float scale)
    {
        page.Canvas.SceneObject.Add<CanvasScaler>().WithScreen = false;
        page.Canvas.Get<CanvasScaler>()!.Scale = scale;
        // Divided by the scale, sizes and places are the same in pixels for both rows.
        LayoutRect ring = page.Put<Image>("ring", new(200 / scale, 400 / scale, 100 / scale, 100 / scale)).Layout;
        ring.Pivot = new(0.5f);
        DragOnScreen handle = page.Put<Image>("handle", new(0, 0, 50 / scale, 50 / scale), ring).SceneObject.Add<DragOnScreen>();
        handle.Layout!.AnchorMin = handle.Layout.AnchorMax = handle.Layout.Pivot = new(0.5f);
        handle.radius = 0.2f;
        Vector2 rest = new(ring.Position.X, ring.Position.Y);
        Input.Post(InputEvent.Press(rest));
        Input.Post(InputEvent.Move(rest + new Vector2(0, 60)));
        page.Frames();
        Assert.Equal(rest.Y + 60, handle.Transform.Position.Y, 0.1f);
        Input.Post(InputEvent.Move(rest + new Vector2(0, 300)));
        page.Frames();
        // The 300 are cut to 108 pixels, at either canvas scale.
        Assert.Equal(rest.Y + 108, handle.Transform.Position.Y, 0.1f);
        Input.Post(InputEvent.Release(rest));
        page.Frames();
        Assert.Equal(rest.Y, handle.Transform.Position.Y, 0.1f);
    }

    [Fact]
    public void A_stick_walks_runs_and_goes_on_running()
    {
        Image ring = page.Put<Image>("ring", new(100, 400, 200, 200));
        ring.Layout.Pivot = new(0.5f);
        ring.Layout.AnchoredPosition = new(200, 500);
        Image thumb = page.Put<Image>("thumb", new(0, 0, 40, 40), ring.Layout);
        thumb.Layout.AnchorMin = thumb.Layout.AnchorMax = thumb.Layout.Pivot = new(0.5f);
        Joystick stick = ring.SceneObject.Add<Joystick>();
        (stick.walkImage, stick.thumbImage, stick.progressImage) = (ring, thumb, page.Put<Image>("charge", new(0, 900, 10, 10)));
        (stick.lockTime, stick.walkRadiusBase, stick.runRadiusBase) = (0.2f, 0.5f, 0.8f);
        string now = "";
        stick.onWalk.Add(way => now = $"walk {way.X:0.###},{way.Y:0.###}");
        stick.onRun.Add(way => now = $"run {way.X:0.###},{way.Y:0.###}");
        stick.onEndMove.Add(() => now = "end");
        page.Frames();

        Input.Post(InputEvent.Press(new(200, 500)));
        // 100 pixels from the centre, 30 degrees up, is still a walk.
        Go(new(200 + 50 * MathF.Sqrt(3), 550));
        Assert.Equal("walk 0.857,0.514", now);
        // 10 pixels are too little for a direction: onWalk is called with zero.
        Go(new(210, 500));
        Assert.Equal("walk 0,0", now);
        Go(new(200, 100)); // down: no further than the ring
        // The thumb stops at 100, which is the ring's width of 200 times walkRadiusBase 0.5.
        Assert.Equal((-100, "walk 0,-1"), (thumb.Transform.LocalPosition.Y, now));
        Go(new(200, 900));
        Go(new(200, 901));
        // Upwards the thumb may go to 160, which is 200 times runRadiusBase 0.8, and the stick
        // runs.
        Assert.Equal((160, "run 0,1"), (thumb.Transform.LocalPosition.Y, now));
        // Held up there long enough for lockTime, the run goes on after the release, and onRun is
        // still called in later frames.
        page.Frames(12);
        Input.Post(InputEvent.Release(new(200, 900)));
        page.Frames();
        now = "";
        page.Frames(5);
        Assert.Equal("run 0,1", now);
        // A new touch ends the run and brings the thumb home.
        page.Click(200, 500);
        page.Frames(5);
        Assert.Equal(("end", default), (now, thumb.Transform.LocalPosition));

        void Go(Vector2 to)
        {
            Input.Post(InputEvent.Move(to));
            page.Frames(2);
        }
    }
}
