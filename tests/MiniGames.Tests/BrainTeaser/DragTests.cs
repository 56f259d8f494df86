/*
 * Drives dragging through posted pointer events and checks where things end up, then tests the
 * hand animation, the line geometry and the deep copy. The constructor sets up a camera with a
 * known scale and two listeners that write to log, so a test can compare the order of events as
 * well as positions. Press, Move and Release go through Point, which turns world units into pixels
 * and steps one frame. Dispose forgets the listeners before it ends the world.
 */
using ryxTessolin.RovoveRidor02.Scripts.Utils;
using ryxTessolin.Scripts.Common;
using ryxTessolin.Scripts.Level;
using Kit = ryxTessolin.RovoveRidor02.Scripts.Manager;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>What is dragged, where it glides to, and the geometry behind lines that are drawn.</summary>
public sealed class DragTests : IDisposable
{
    readonly World world = new();
    readonly Camera camera;
    readonly List<string> log = [];

    public DragTests()
    {
        world.Drawing.ScreenSize = new(400, 600); // 40 pixels are a unit
        SceneObject eye = new("camera") { Tag = "MainCamera" };
        eye.Transform.Position = new(0, 0, -10);
        // Half the visible height is 7.5 units, so 15 units fill 600 pixels, 40 each. The view
        // reaches from -5 to 5 across and from -7.5 to 7.5 upwards.
        camera = eye.Add<Camera>();
        (camera.Orthographic, camera.OrthographicSize) = (true, 7.5f);
        Kit.EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, piece => log.Add($"on {piece.id}"));
        Kit.EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.RESTART_TARGET_MOVE, piece => log.Add($"off {piece.id}"));
    }

    public void Dispose()
    {
        Kit.EventManager.Forget();
        world.Dispose();
    }

    void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++) world.Step(0.05);
    }

    /// <summary>
    /// The event is posted first and handled in the step that follows, so each pointer action also
    /// lets 0.05 s pass for whatever glides.
    /// </summary>
    void Point(Func<Vector2, InputEvent> what, float x, float y)
    {
        Input.Post(what(camera.WorldToScreen(new(x, y, 0)).AsVector2()));
        Step();
    }

    void Press(float x, float y) => Point(static p => InputEvent.Press(p), x, y);
    void Move(float x, float y) => Point(static p => InputEvent.Move(p), x, y);
    void Release(float x, float y) => Point(static p => InputEvent.Release(p), x, y);

    /// <summary>
    /// The collider is one unit wide, so a press hits within 0.5 of the centre. T is added last and
    /// finds the renderer and the collider already there.
    /// </summary>
    static T Piece<T>(float x, float y, float z = 0) where T : Component, new()
    {
        SceneObject o = new("piece");
        o.Transform.Position = new(x, y, z);
        o.Add<SpriteRenderer>().Sprite = new(new Texture(100, 100));
        o.Add<BoxCollider2D>().Size = new(1);
        return o.Add<T>();
    }

    static void Near(Vector3 wanted, Vector3 found) => Assert.InRange(Vector3.Distance(wanted, found), 0, 0.01f);

    [Fact]
    public void A_thing_follows_the_pointer_and_tells_where_it_was_let_go()
    {
        DragBehavior2 thing = Piece<DragBehavior2>(1, 1, 2);
        thing.id = 7;
        (thing.OnMouseUpCallBack, thing.OnMouseUpCallBack_Int) = (() => log.Add("up"), id => log.Add($"up {id}"));
        Press(1.2f, 1);
        Step(3);
        Release(1.2f, 1);
        Assert.Empty(log); // it was only touched
        Near(new(1, 1, 2), thing.Transform.Position);

        Press(1.2f, 1);
        Move(-1.8f, 3);
        Release(-1.8f, 3);
        // The distance at which it was seized is kept: pressed 0.2 to the right of its centre and
        // moved to -1.8, the thing lies at -2. Its depth goes from 2 to 0, whereas a mere touch
        // left it at 2.
        Near(new(-2, 3, 0), thing.Transform.Position);
        Assert.Equal(["up", "up 7"], log);

        MoveToTarget flight = thing.SceneObject.Add<MoveToTarget>();
        (flight.Target, flight.Speed) = (new SceneObject("far").Transform, 2);
        flight.Target.Position = new(-2, 0, 0);
        Press(-2, 2.9f);
        Move(2, 2);
        Assert.Equal(-2, thing.Transform.Position.X, 2); // what flies can't be seized
        Step(40);
        // The flight of 3 units at speed 2 is over after 1.5 s, and the pointer is still down. A
        // press refused during the flight must not become a drag afterwards, nor may its release
        // call back.
        Move(3, 2);
        Near(new(-2, 0, 0), thing.Transform.Position);
        Release(3, 2);
        Assert.Equal(2, log.Count);
    }

    [Fact]
    public void A_piece_glides_onto_the_first_slot_near_it_and_leaves_it_again()
    {
        TargetController piece = Piece<TargetController>(-3, 0);
        SceneObject hand = new("hand");
        piece.hand = hand;
        piece.Info.id = 4;
        piece.moveSpeed = 30; // one step leads beyond the slot
        foreach (float x in (float[])[3, 2, 1])
        {
            SceneObject slot = new($"slot {x}");
            slot.Transform.Position = new(x, 0, 0);
            piece.targetPoses.Add(slot.Transform);
        }
        // The destroyed slot stays in the list as its first entry and has to be passed over.
        EngineObject.DestroyNow(piece.targetPoses[0].SceneObject);
        piece.NotTargetBack = _ => log.Add("missed");
        Press(-3, 0);
        Assert.False(hand.Active);
        Move(0, 3);
        Release(0, 3);
        Step(5);
        Near(new(0, 3, 0), piece.Transform.Position);
        Press(0, 3);
        // From (1.1, 0.3) the slot at 1 is 0.32 away and the one at 2 is 0.95, yet the piece goes
        // to 2: the order in the list decides, not the distance.
        Move(1.1f, 0.3f);
        Release(1.1f, 0.3f);
        Step(3);
        Near(new(2, 0, 0), piece.Transform.Position);
        Assert.Equal(["missed", "on 4"], log);

        // Now a step covers 0.5 * 0.05 = 0.025 units, so the way back of 0.8 takes 32 steps and
        // the next press falls into it.
        piece.moveSpeed = 0.5f;
        Press(2, 0);
        Move(2.8f, 0);
        Release(2.8f, 0);
        Press(2.8f, 0); // too late: it glides
        Move(0, 0);
        Step(30);
        Near(new(2, 0, 0), piece.Transform.Position);
        Release(0, 0);
        Assert.Equal(["missed", "on 4", "off 4", "on 4"], log);
    }

    [Fact]
    public void A_hand_slides_fades_and_begins_again()
    {
        SceneObject o = new("hand");
        SpriteRenderer picture = o.Add<SpriteRenderer>();
        HandBehavior hand = o.Add<HandBehavior>();
        (hand.targetPos, hand.isLoop, hand.isMoving) = (new SceneObject("there").Transform, true, true);
        hand.targetPos.Position = new(2, 0, 0);
        Step(20);
        Assert.Equal((new Vector3(2, 0, 0), false), (o.Transform.Position, hand.isMoving));
        Step(8);
        Assert.InRange(picture.Color.A, 0.2f, 0.8f);
        // Waits for the new round without fixing the length of the pause; the limit of 80 frames
        // turns a hand that stays still into a failed assertion, not an endless loop.
        for (int i = 0; !hand.isMoving && i < 80; i++) Step();
        Step(2);
        Assert.Equal(1, picture.Color.A);
        Assert.InRange(o.Transform.Position.X, 0.01f, 1);
    }

    /// <summary>
    /// The areas are those above the cut in a square from -1 to 1. From (-1.5, 0) to (0, 1.5) the
    /// cut takes off the upper left corner with sides of 0.5, hence 0.125; cutting off a lower
    /// corner leaves 3.875. The last two cases give 0: one cut ends inside, the other passes by.
    /// The test doubles heights, and so areas.
    /// </summary>
    [Theory]
    [InlineData(-2, 0, 2, 0, 2)]
    [InlineData(0, -2, 0, 2, 2)]
    [InlineData(-1.5f, 0, 0, 1.5f, 0.125f)]
    [InlineData(1.5f, 0, 0, 1.5f, 0.125f)]
    [InlineData(-1.5f, 0, 0, -1.5f, 3.875f)]
    [InlineData(1.5f, 0, 0, -1.5f, 3.875f)]
    [InlineData(-2, -2, 2, 2, 2)]
    [InlineData(-2, 0, 0.5f, 0, 0)]
    [InlineData(-2, 2, 2, 2, 0)]
    public void A_cut_divides_a_rectangle(float x1, float y1, float x2, float y2, float area)
    {
        // Not in the middle of the world, and tall.
        Vector3 middle = new(3, -1, 0);
        Assert.Equal(area * 2, Utilities2D.DividedRectArea(out Vector3[] places, new(3, -1, 2, 4), middle + new Vector3(x1, y1 * 2, 0),
            middle + new Vector3(x2, y2 * 2, 0)), 3);
        // The rectangle is a little larger here, because rounding may put a crossing just outside
        // the edge.
        if (area > 0) Assert.All(places, place => Assert.True(Utilities2D.RectContains(new(3, -1, 2.001f, 4.001f), place)));
    }

    [Fact]
    public void A_thing_is_laid_along_a_line()
    {
        Transform line = new SceneObject("line").Transform;
        Utilities2D.VectorStretch(new(1, 1, 0), new(4, 5, 0), line, 2);
        Near(new(4, 5, 0), Vector3.Transform(new(0, 1, 0), line.ToWorld));
        // The same transform is used again, so the turn and stretch of the first call must not add
        // to the second. Both ends are 5 units from (1, 1).
        Utilities2D.VectorStretch(new(1, 1, 0), new(-2, -3, 0), line, 2);
        Near(new(-2, -3, 0), Vector3.Transform(new(0, 1, 0), line.ToWorld));
    }

    sealed class Family
    {
        public string Name = "";
        public int[]? Years;
        public Family? Child, Parent;
        public SceneObject? House;
    }

    [Fact]
    public void A_copy_has_copies_of_its_parts()
    {
        Family old = new() { Name = "Ann", Years = [1], House = new("house"), Child = new() { Name = "Bo" } };
        old.Child.Parent = old;
        Family copy = Utilities.DeepCopy(old);
        // Nested objects are copied, but the array comes out as null and the scene object is
        // shared with the old one.
        Assert.Equal(("Ann", "Bo", null, old.House), (copy.Name, copy.Child!.Name, copy.Years, copy.House));
        Assert.NotSame(old.Child, copy.Child);
        // The child points back at its parent, so the copy must recognise objects it has already
        // met or it would go round without end.
        Assert.Same(copy, copy.Child.Parent);
        // Each round wraps the last object in a new one. A copy that deep must end in an exception
        // that can be caught, since a real stack overflow would end the test process.
        for (int i = 0; i < 200_000; i++) old = new() { Child = old };
        Assert.Throws<InsufficientExecutionStackException>(() => Utilities.DeepCopy(old));
    }
}
