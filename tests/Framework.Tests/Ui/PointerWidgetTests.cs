/*
 * Puts widgets on a page, plays pointer input against them and compares what their handlers
 * report. Handlers mostly append words to told, and Told joins and empties that list, so an
 * assertion sees what happened since the previous call. Rectangles are given as x, y, width and
 * height relative to the parent, with y growing upwards. Input goes through Page or Input.Post,
 * except where a test calls a widget's own methods to isolate its reckoning.
 */
using System.Numerics;
using Engine;
using Engine.Tests;
using Ostra.UI;

namespace Framework.Tests.Ui;

/// <summary>What widgets make of pointers: the screen has 540 by 960 pixels, a frame lasts 0.02 s.</summary>
public sealed class PointerWidgetTests : IDisposable
{
    readonly Page page = new();
    readonly List<string> told = [];

    public void Dispose()
    {
        // The flag is static and outlives the page, so a test that leaves it true would block the
        // raycasters of later tests.
        GRaycaster.BlockAll = false;
        page.Dispose();
    }

    string Told()
    {
        string text = string.Join(' ', told);
        told.Clear();
        return text;
    }

    Image Put(string name, Rect place, Transform? parent = null) => page.Put<Image>(name, place, parent);

    [Fact]
    public void A_listener_tells_of_everything_and_of_its_object()
    {
        SceneObject o = Put("o", new(100, 100, 100, 100)).SceneObject;
        EventTriggerListener listener = EventTriggerListener.Get(o);
        // Get adds a listener on first use and returns the same one afterwards, so handlers from
        // separate calls gather on one component.
        Assert.Same(listener, EventTriggerListener.Get(o));
        listener.onClick += go => told.Add("click " + go.Name);
        listener.onDown += _ => told.Add("down");
        listener.onUp += _ => told.Add("up");
        listener.onEnter += _ => told.Add("enter");
        listener.onExit += _ => told.Add("exit");
        listener.onSelect += _ => told.Add("select");
        page.Click(150, 150);
        // This click lies outside the square of 100 to 200; its one effect on the listener is the
        // exit at the end of the expected text.
        page.Click(10, 10);
        Assert.Equal("enter down up click o exit", Told());
        page.World.Pointers.Select(o);
        Assert.Equal("select", Told());
        listener.Enabled = false;
        page.Click(150, 150);
        Assert.Equal("", Told());
    }

    [Fact]
    public void A_hole_in_a_cover_lets_pointers_through_where_it_is_drawn()
    {
        LayoutRect room = Put("room", new(100, 100, 300, 300)).Layout;
        // Inside room, which starts at (100,100), the target covers x 150 to 230 and y 200 to 240
        // of the screen. The click at (170,220) therefore hits it, and the one at (140,220) passes
        // it on the left.
        Image target = Put("target", new(50, 100, 80, 40), room);
        EventTriggerListener.Get(target.SceneObject).onClick += _ => told.Add("target");
        UIMakeHole cover = page.Put<UIMakeHole>("cover", new(0, 0, 540, 960));
        EventTriggerListener.Get(cover.SceneObject).onClick += _ => told.Add("cover");
        page.Click(170, 220);
        cover.SetArrow(target.Layout);
        page.Frames(2);
        page.Click(170, 220);
        page.Click(140, 220);
        Assert.Equal("cover target cover", Told());
        // The hole is tested one pixel inside two opposite corners of the target, and the cover
        // one pixel to the left of it, so drawing and hit testing must agree on the same edge.
        Assert.DoesNotContain(Quads(cover.Mesh), q => q.Contains(new Vector2(151, 201)) || q.Contains(new Vector2(229, 239)));
        Assert.Contains(Quads(cover.Mesh), q => q.Contains(new Vector2(149, 220)));
        cover.RemoveArrow();
        page.Frames(2);
        page.Click(170, 220);
        Assert.Equal("cover", Told());
    }

    /// <summary>
    /// Takes four consecutive vertices as one quad and returns its bounding rectangle, which is
    /// exact as long as the quads are not rotated.
    /// </summary>
    static IEnumerable<Rect> Quads(Geometry mesh) =>
        mesh.Vertices.ToArray().Chunk(4).Select(q => new Rect(q.Min(v => v.Position.X), q.Min(v => v.Position.Y),
            q.Max(v => v.Position.X) - q.Min(v => v.Position.X), q.Max(v => v.Position.Y) - q.Min(v => v.Position.Y)));

    [Fact]
    public void A_click_is_handed_on_to_all_that_lies_below()
    {
        foreach (string name in (string[])["a", "b", "top"])
            EventTriggerListener.Get(Put(name, new(100, 100, 100, 100)).SceneObject).onClick += go => told.Add(go.Name);
        UIEventPass pass = SceneObject.Find("/Canvas/top")!.Add<UIEventPass>();
        // The exception must not escape PassEvent, and the failed pass must leave nothing behind
        // that keeps the two clicks after it from being handed on.
        pass.PassEvent<IPointerClick>(new() { Position = new(150, 150) }, (_, _) => throw new InvalidOperationException("on purpose"));
        page.Click(150, 150);
        page.Click(150, 150);
        Assert.Equal("top b a top b a", Told());
    }

    [Fact]
    public void Shapes_decide_what_is_hit()
    {
        IrregularImage image = page.Put<IrregularImage>("triangle", new(100, 100, 200, 200));
        // With the pivot in the middle at (200,200), the collider's points become screen corners
        // (100,100), (300,100) and (200,300).
        image.Layout.Pivot = new(0.5f);
        image.Layout.AnchoredPosition = new(200, 200);
        image.SceneObject.Add<PolygonCollider2D>().Points = [new(-100, -100), new(100, -100), new(0, 100)];
        EventTriggerListener.Get(image.SceneObject).onClick += _ => told.Add("triangle");
        page.Frames();
        // The first and third points hit: at y = 110 the right side lies at x = 295, so 290 is
        // still inside. The other two lie in the image's rectangle but outside the triangle.
        foreach ((float x, float y) in ((float, float)[])[(200, 200), (110, 290), (290, 110), (290, 290)]) page.Click(x, y);
        Assert.Equal("triangle triangle", Told());

        Vector2[] square = [new(-50, -50), new(50, -50), new(50, 50), new(-50, 50)];
        // The left edge counts as inside and the right edge does not, so a point on a border
        // between two neighbouring squares belongs to one of them.
        Assert.Equal([true, false, true], ((Vector2[])[default, new(50, 0), new(-50, 0)]).Select(p => image.IsPointInPolygon(p, square)));

        ClickedOnUI catcher = page.Put<ClickedOnUI>("catcher", new(300, 400, 100, 100));
        catcher.onMouseClick += p => told.Add($"{p.X},{p.Y}");
        page.Click(330, 440);
        Assert.Equal("30,40", Told());
        EngineObject.DestroyNow(page.Canvas.Get<CanvasRayCaster>());
        // With GRaycaster in place of the canvas's own caster, the first click arrives and the
        // second is stopped by BlockAll, which leaves a single 30,40.
        page.Canvas.SceneObject.Add<GRaycaster>();
        page.Click(330, 440);
        GRaycaster.BlockAll = true;
        page.Click(330, 440);
        Assert.Equal("30,40", Told());
    }

    [Fact]
    public void Taps_and_swipes_beside_the_interface()
    {
        Put("ui", new(300, 0, 240, 200));
        SceneObject o = new("screen");
        o.Add<ClickedOnScreen>().onClick.Add(p => told.Add($"tap {p.X}"));
        SwipeOnScreen swipe = o.Add<SwipeOnScreen>();
        swipe.onMove.Add(way => told.Add($"{way.X:0.#},{way.Y:0.#}"));
        swipe.onMoveEnd.Add(_ => told.Add("end"));
        page.Drag(new(200, 500), new(254, 500), new(100, 554)); // 54 pixels are a tenth of the screen
        // Both axes are divided by 54, a tenth of the width: the second move of (-154, 54) gives
        // -2.9 and 1. The tap is told although the press turns into a swipe.
        Assert.Equal("tap 200 1,0 -2.9,1 end", Told());
        page.Drag(new(100, 500), new(400, 500)); // from the edge
        page.Drag(new(400, 100), new(400, 500)); // from the interface
        // The press near the edge still counts as a tap but starts no swipe; the press on the
        // interface gives neither.
        Assert.Equal("tap 100", Told());

        new SceneObject("overlay").Add<AnyTouch>();
        // This point lies on the interface, yet the touch must still remove the overlay.
        page.Click(400, 100);
        Assert.Null(SceneObject.Find("overlay"));
    }

    [Fact]
    public void Wheel_and_two_fingers_zoom()
    {
        Zoomer zoomer = Put("map", new(100, 100, 300, 300)).SceneObject.Add<Zoomer>();
        zoomer.onZoom = (place, step) => told.Add($"{place.X:0},{place.Y:0}:{step:0.#}");
        Input.Post(InputEvent.Move(new(150, 160)));
        Input.Post(InputEvent.Wheel(new(0, -2)));
        page.Frames(2);
        // The place is relative to the map's corner at (100,100), and the wheel's -2 is passed on
        // as the step.
        Assert.Equal("50,60:-2", Told());
        Input.Post(InputEvent.Press(new(200, 200)));
        Input.Post(InputEvent.Press(new(300, 200), finger: 1));
        page.Frames(2);
        Input.Post(InputEvent.Move(new(354, 200), 1));
        page.Frames(2);
        // The place is the middle between the fingers, (277,200) on the screen and (177,100) on
        // the map; 54 pixels of added distance are told as 2.
        Assert.Equal("177,100:2", Told());
    }

    [Fact]
    public void A_drag_in_nested_areas_belongs_to_the_one_that_goes_its_way()
    {
        ScrollArea outer = Put("outer", new(0, 0, 400, 400)).SceneObject.Add<ScrollArea>();
        // Rows of height 1000 at -600 in an area of 400 have their top at the area's top, so
        // dragging upwards raises y from -600.
        outer.Content = Put("rows", new(0, -600, 400, 1000), outer.Layout).Layout;
        VHScrollRect inner = Put("inner", new(0, 700, 400, 200), outer.Content).SceneObject.Add<VHScrollRect>();
        inner.Content = Put("cards", new(0, 0, 1000, 200), inner.Layout).Layout;
        (outer.Horizontal, inner.Vertical, inner.parentScroll) = (false, false, outer);
        page.Frames();
        // The first move goes 50 sideways and 10 up, so the inner area takes the drag and the
        // outer one must not move at all.
        page.Drag(new(200, 150), new(150, 160), new(100, 160));
        Assert.Equal((false, true), (outer.Content.AnchoredPosition.Y != -600, inner.Content.AnchoredPosition.X < -20));
        float x = inner.Content.AnchoredPosition.X;
        // Without this, speed left from the first drag could carry the cards on and spoil the
        // comparison with x.
        inner.Velocity = default;
        page.Drag(new(200, 150), new(200, 200), new(210, 250));
        Assert.Equal((true, x), (outer.Content.AnchoredPosition.Y > -580, inner.Content.AnchoredPosition.X));
    }

    /// <summary>
    /// The first three answers are multiples of 103. From -150 a drag to the left leads on to -206
    /// and one to the right back to -103; a drag that ends exactly on -206 goes on to -309. No
    /// movement gives 0.
    /// </summary>
    [Theory]
    [InlineData(-100, -150, -206)]
    [InlineData(-200, -150, -103)]
    [InlineData(-100, -206, -309)]
    [InlineData(80, 50, -3)]
    [InlineData(-150, -150, 0)]
    public void A_drag_of_pages_tells_which_one_comes_next(float from, float to, float page)
    {
        CScrollRect area = Put("pages", new(0, 0, 400, 400)).SceneObject.Add<CScrollRect>();
        area.Content = Put("content", new(0, 0, 5000, 400), area.Layout).Layout;
        (float At, float Page) answer = default;
        area.onEndDrag = (_, at, end) => answer = (at, end);
        PointerEvent e = new();
        // Positions are set directly around begin and end, so the answer depends on the content
        // and not on where the pointer event lies.
        area.SetContentAnchoredPosition(from);
        area.OnBeginDrag(e);
        area.SetContentAnchoredPosition(to);
        area.OnEndDrag(e);
        Assert.Equal((to, page), answer);
    }
}
