/*
 * Checks the flat physics: how bodies move and bounce, how collider shapes follow their objects,
 * what rays and overlaps find, and whether a run can be repeated exactly. Most tests fill the
 * room's world through Add, advance it with room.Run in steps of 0.02 seconds and compare places,
 * speeds or the Story of touches a Touched has heard. Queries are asked between steps and must see
 * changes at once. Disposing the room ends a test and fails it if anything was logged. The
 * repeatability test disposes the room first and plays in worlds of its own.
 */
using ContentBuilder;

namespace Engine.Tests;

public sealed class Physics2DTests : IDisposable
{
    readonly Room room = new(flat: true);
    Physics2D Physics => room.World.Physics2D;

    public void Dispose() => room.Dispose();

    Touched Add(string name, Vector2 place, BodyKind? kind = null, bool trigger = false, bool box = false) =>
        room.Add(name, place.X, place.Y, kind, trigger, box);

    static Vector2 Place(Component c) => new(c.Transform.Position.X, c.Transform.Position.Y);

    // ---- motion ----

    [Fact]
    public void A_body_goes_to_a_place_in_one_step_and_keeps_its_own_speed()
    {
        Touched ball = Add("ball", default, BodyKind.Dynamic);
        Body2D body = ball.Get<Body2D>()!;
        room.Run(10);
        float fall = body.Velocity.Y;
        body.MoveTo(new(1, 1));
        room.Run(1);
        Assert.Equal(0, Vector2.Distance(new(1, 1), Place(ball)), 1e-4f);
        // One unit in a step of 0.02 seconds is a speed of 50.
        Assert.True(body.Velocity.X > 40); // what it took to get there
        room.Run(1);
        Assert.Equal(0, body.Velocity.X);
        // Two steps have passed since the fall was read, but only one step of gravity is added:
        // the step that carried out the move left the body's own speed alone.
        Assert.Equal(fall - 9.81f * 0.02f, body.Velocity.Y, 1e-3f);
    }

    [Fact]
    public void A_game_has_its_own_settings_and_puts_them_back()
    {
        PhysicsSettings2D host = Physics.Settings;
        Physics.Settings = host with { Gravity = new(0, 8), MaxMove = 10, UnitsPerMetre = 50, BounceThreshold = 0.001f };
        Touched soldier = Add("soldier", default, BodyKind.Dynamic), fast = Add("fast", new(0, 100), BodyKind.Kinematic);
        // Gravity 8 times 100 gives 800 units per second squared.
        soldier.Get<Body2D>()!.GravityScale = 100;
        room.Run(10);
        // Speed is raised before the place is moved, so n steps cover a * (n * dt) * ((n + 1) *
        // dt) / 2. For 10 steps of 0.02 that is 800 * 0.2 * 0.22 / 2 = 17.6.
        Assert.Equal(800 * 0.2f * 0.22f / 2, Place(soldier).Y, 0.1f);
        room.Run(50, () => fast.Get<Body2D>()!.MoveTo(new(10000, 100)));
        // MaxMove holds a body to 10 units a step, so 50 steps towards x = 10000 end at 500.
        Assert.Equal(500, Place(fast).X, 0.1f);
        // The same limit caps the speed at 10 / 0.02 = 500; 60 steps of gravity alone would have
        // made it 960.
        Assert.Equal(500, soldier.Get<Body2D>()!.Velocity.Y, 0.1f);

        Vector2 place = Place(soldier);
        Physics.Settings = host;
        soldier.Get<Body2D>()!.GravityScale = 0;
        soldier.Get<Body2D>()!.Velocity = new(50, 0);
        room.Run(1);
        // A speed of 50 over 0.02 seconds is one unit, with the gravity scale at 0 so that nothing
        // else moves it.
        Assert.Equal(0, Vector2.Distance(place + new Vector2(1, 0), Place(soldier)), 1e-3f);
    }

    [Fact]
    public void Content_says_which_layers_pass_through_each_other()
    {
        room.World.Drawing.Layers = new() { names = ["Default", "Ball", "Square"] };
        LayerPairs pairs = Markup.Make<PhysicsDefaults>("<PhysicsDefaults passing='Ball Square; Square Square'/>").Layers;
        // A layer's number is its place in the names: Ball is 1 and Square 2. Naming Square twice
        // makes squares pass through one another, while balls still meet balls.
        Assert.Equal((true, false, false, true), (pairs.Collide(0, 1), pairs.Collide(1, 2), pairs.Collide(2, 2), pairs.Collide(1, 1)));
    }

    [Theory]
    [InlineData(1, 5, 4)] // a hit at 5 units a second comes back at 4
    [InlineData(1, 0.9f, 0)]
    [InlineData(0.001f, 0.1f, 0.08f)]
    [InlineData(10, 9, 0)]
    public void Hits_bounce_from_the_threshold_on(float threshold, float speed, float back)
    {
        Physics.Settings = Physics.Settings with { Gravity = default, BounceThreshold = threshold };
        // The wall's face is at 0.55 and the ball reaches to 0.5, which leaves a gap of 0.05 to
        // cross.
        Add("wall", new(1.05f, 0), box: true);
        Touched ball = Add("ball", default, BodyKind.Dynamic);
        ball.Get<Collider2D>()!.Bounce = 0.8f;
        ball.Get<Body2D>()!.Velocity = new(speed, 0);
        // The steps needed to cross the gap, and 5 more for the bounce. At speed 0.1 that is about
        // 25 + 5, at speed 5 the gap takes less than one step.
        room.Run((int)(0.05f / speed / 0.02f) + 5);
        Assert.Equal(-back, ball.Get<Body2D>()!.Velocity.X, 0.01f);
    }

    [Fact]
    public void Nothing_falls_through_thin_things()
    {
        SceneObject line = new("line");
        line.Add<ChainCollider2D>().Points = [new(-200, 0), new(200, 0)];
        List<Touched> balls = [];
        for (int i = 0; i < 20; i++)
        {
            Touched ball = Add($"{i}", new(i * 3 - 30, 5 + i * 0.37f), BodyKind.Dynamic, box: i % 2 == 0);
            // 1.9 units a step, more than the thing is wide, so a test of the end places alone
            // could miss the line. The differing start heights make them reach it at different
            // points within a step.
            ball.Get<Body2D>()!.Velocity = new(0, -95);
            balls.Add(ball);
        }
        room.Run(100);
        // Rest is at 0.5; the upper bound leaves room for a box that stands on a corner, about
        // 0.71 high.
        Assert.All(balls, b => Assert.InRange(Place(b).Y, 0.4f, 0.8f));
    }

    // ---- shapes ----

    [Theory]
    [InlineData(0, false)]
    [InlineData(3, false)] // a radius of 3 pixels
    [InlineData(20, false)]
    [InlineData(0, true)]
    [InlineData(3, true)]
    [InlineData(20, true)]
    public void A_closed_chain_carries_from_outside_and_holds_from_inside(float radius, bool boxes)
    {
        Physics.Settings = Physics.Settings with { Gravity = new(0, -400), UnitsPerMetre = 50 };
        SceneObject ring = new("ring");
        ChainCollider2D chain = ring.Add<ChainCollider2D>();
        // The last point repeats the first, which closes the chain. The extra point at (0, 100)
        // puts a seam in the top side, under the thing that lands at x = 10.
        chain.Points = [new(-200, -100), new(200, -100), new(200, 100), new(0, 100), new(-200, 100), new(-200, -100)];
        chain.Radius = radius;
        Touched Drop(string name, float y)
        {
            Touched t = Add(name, new(10, y), BodyKind.Dynamic, box: boxes);
            if (boxes) t.Get<BoxCollider2D>()!.Size = new(40, 40);
            else t.Get<CircleCollider2D>()!.Radius = 20;
            return t;
        }
        Touched inside = Drop("inside", 0), outside = Drop("outside", 150);
        room.Run(200);
        // The radius thickens the chain to both sides: the inner floor is at -100 + radius and the
        // thing's half height is 20. Outside, the same sum starts from 100.
        Assert.Equal(-80 + radius, Place(inside).Y, 1f);
        Assert.Equal(120 + radius, Place(outside).Y, 1f);
        Assert.True(inside.Get<Body2D>()!.Sleeping);
        // Crossing the seam must not show as a second begin.
        Assert.Equal("begin ring, stay ring", outside.Story);
    }

    [Fact]
    public void Ground_that_is_dug_away_lets_things_fall()
    {
        ChainCollider2D ground = new SceneObject("ground").Add<ChainCollider2D>();
        ground.Points = [new(-5, 0), new(5, 0), new(5, -1), new(-5, -1), new(-5, 0)];
        Touched left = Add("left", new(-3, 0.5f), BodyKind.Dynamic), right = Add("right", new(3, 0.5f), BodyKind.Dynamic);
        room.Run(100);
        // Only the left half goes. The right one must not hear an end and a new begin, although
        // the whole shape was replaced under it.
        ground.Points = [new(0, 0), new(5, 0), new(5, -1), new(0, -1), new(0, 0)];
        room.Run(30);
        // 30 steps are 0.6 seconds, in which a free fall covers about 1.8 units, from 0.5 to below
        // -1.
        Assert.True(Place(left).Y < -1 && Place(right).Y > 0.45f);
        Assert.Equal(("begin ground, stay ground, end ground", "begin ground, stay ground"), (left.Story, right.Story));
    }

    [Fact]
    public void Shapes_follow_their_object()
    {
        SceneObject made = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object position="10 0" rotation="0 0 90" scale="-2 2 1">
              <BoxCollider2D size="4 1" offset="1 0"/>
              <object name="arm" position="3 0"><CapsuleCollider2D size="1 3"/></object>
              <object name="star" position="-3 0"><PolygonCollider2D points="-1 -1; 1 -1; 1 1; 0 0; -1 1"/></object>
            </object>
            """));
        // Mirrored, turned by a quarter and doubled: its x runs down.
        Assert.Equal("9 to 11, -6 to 2", Box(made.Get<Collider2D>()!));
        Assert.Equal("7 to 13, -7 to -5", Box(made.Transform.Child(0).Get<Collider2D>()!));
        Collider2D star = made.Transform.Child(1).Get<Collider2D>()!;
        Assert.Equal("8 to 12, 4 to 8", Box(star));
        // The quarter turn sends local up to the world's left, so the notch opens towards smaller
        // x: (9, 6) is in it, (10.5, 6) in the solid part.
        Assert.True(star.Contains(new(10.5f, 6)));
        Assert.False(star.Contains(new(9, 6))); // the notch
        made.Transform.LocalScale = Vector3.One;
        // The child now sits 3 units below its parent instead of 6 above, and the bounds follow
        // without a step.
        Assert.Equal("9 to 11, -4 to -2", Box(star));
        BoxCollider2D round = new SceneObject("round").Add<BoxCollider2D>();
        (round.Size, round.EdgeRadius) = (new(2, 2), 1);
        Assert.Equal("-2 to 2, -2 to 2", Box(round));
        // The rounded corner is a circle of radius 1 around (1, 1). The point at 1.6 is 0.85 from
        // there, the one at 1.8 is 1.13.
        Assert.Equal((true, false), (round.Contains(new(1.6f, 1.6f)), round.Contains(new(1.8f, 1.8f))));

        static string Box(Collider2D c) => $"{c.Bounds.Min.X:0} to {c.Bounds.Max.X:0}, {c.Bounds.Min.Y:0} to {c.Bounds.Max.Y:0}";
    }

    // ---- queries ----

    [Theory]
    [InlineData(-1, "ball 4.5, box 7.5, ring 9.7")]
    [InlineData(1 << 4, "box 7.5")]
    [InlineData(1 << 7, "")]
    public void A_ray_meets_what_is_on_its_layers_in_order(int mask, string expected)
    {
        // Contains the ray's origin and must not be reported.
        Add("start", default);
        SceneObject ring = new("ring");
        ring.Transform.Position = new(10, 0, 0);
        ring.Add<ChainCollider2D>().Points = [new(0, -3), new(0, 3), new(3, 3), new(3, -3), new(0, -3)];
        ring.Get<ChainCollider2D>()!.Radius = 0.3f;
        Add("box", new(8, 0), trigger: true, box: true).SceneObject.Layer = 4;
        Add("ball", new(5, 0), BodyKind.Dynamic);
        // Misses the ray by 0.01.
        Add("aside", new(5, 0.51f));
        Add("hidden", new(6, 0)).SceneObject.Active = false;

        List<Hit2D> hits = [];
        // The direction has length 3, but distances come in units: the ball's near side is at 5 -
        // 0.5 = 4.5. The ring is listed once, though the ray would cross its far side too.
        Physics.RayCastAll(default, new(3, 0), hits, layerMask: mask);
        Assert.Equal(expected, string.Join(", ", hits.Select(h => $"{h.Collider.Name} {h.Distance:0.0}")));
        Assert.All(hits, h => Assert.Equal((new Vector2(h.Distance, 0), new Vector2(-1, 0)), (h.Point, h.Normal)));
        Assert.Equal(hits.Count > 0, Physics.RayCast(default, new(3, 0), out Hit2D first, layerMask: mask));
        // Without a hit both are the default value.
        Assert.Equal(hits.FirstOrDefault(), first);
        Assert.Equal(expected.Contains("box"), Physics.LineCast(new(7, 0), new(7.6f, 0), out first, mask) && first.Distance < 0.51f);
        // Lies in the gap between the ball, which ends at 5.5, and the box, which begins at 7.5.
        // The hidden ball there doesn't count.
        Assert.False(Physics.LineCast(new(5.6f, 0), new(7.4f, 0), out _, mask));
    }

    [Fact]
    public void Overlaps_look_at_shapes_not_at_boxes_around_them()
    {
        Touched tilted = Add("tilted", default, box: true), ball = Add("ball", new(2, 0), BodyKind.Dynamic);
        tilted.Transform.LocalAngles = new(0, 0, 45);
        List<Collider2D> found = [];
        // Doesn't clear the list, so the counts hold only if a query replaces what an earlier one
        // found.
        int Count(Action ask)
        {
            ask();
            return found.Count;
        }
        // The point is 0.85 from the middle and the slanted face 0.5, so the gap is 0.35: a radius
        // of 0.3 falls short and 0.4 reaches. The box's bounds extend to 0.71 and would contain
        // the point.
        Assert.Equal(0, Count(() => Physics.OverlapCircleAll(new(0.6f, 0.6f), 0.3f, found)));
        Assert.Equal(1, Count(() => Physics.OverlapCircleAll(new(0.6f, 0.6f), 0.4f, found)));
        Assert.Equal(2, Count(() => Physics.OverlapCircleAll(new(1.1f, 0), 0.5f, found)));
        Assert.Equal(0, Count(() => Physics.OverlapBoxAll(new(0.6f, 0.6f), new(0.4f, 0.4f), found)));
        // Turned along the diagonal, the thin box reaches 0.4 towards the middle, to 0.45, and so
        // gets past the face at 0.5.
        Assert.Equal(1, Count(() => Physics.OverlapBoxAll(new(0.6f, 0.6f), new(0.8f, 0.1f), found, angle: 45)));
        Assert.Equal(2, Count(() => Physics.OverlapBoxAll(new(1, 0), new(3, 0.1f), found)));
        // Both things overlap this box; the one returned is the ball, whose middle is 0.5 from the
        // box's, against 1.5 for the other.
        Assert.Same(ball.Get<Collider2D>(), Physics.OverlapBox(new(1.5f, 0), new(3, 0.1f)));
        Assert.Null(Physics.OverlapPoint(new(0.45f, 0.45f)));

        ball.Transform.Position = new(50, 0, 0); // seen at once
        Assert.Same(ball.Get<Collider2D>(), Physics.OverlapPoint(new(50.4f, 0)));
        ball.Get<CircleCollider2D>()!.Radius = 0.1f;
        Assert.Null(Physics.OverlapPoint(new(50.4f, 0)));
    }

    sealed class Pressed : Component, IColliderPress
    {
        [Runtime] public int Count;
        public void OnColliderPress() => Count++;
    }

    [Theory]
    [InlineData(true, 3f)]
    [InlineData(false, 3f)]
    [InlineData(false, -5f)]
    public void Colliders_are_pressed_where_the_camera_shows_them(bool flat, float z)
    {
        Camera camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.Position = new(0, 0, -10);
        (camera.Orthographic, camera.OrthographicSize) = (flat, 5);
        Touched ball = Add("ball", new(0.5f, 1)), behind = Add("behind", new(0.5f, 1));
        ball.Transform.Position += new Vector3(0, 0, z);
        behind.Transform.Position += new Vector3(0, 0, 8);
        // Large enough to lie behind both presses even where the perspective camera spreads them:
        // with the ball at z = -5, the second press meets z = 8 about 4.2 units from this one's
        // middle.
        behind.Get<CircleCollider2D>()!.Radius = 5;
        Pressed a = ball.SceneObject.Add<Pressed>(), b = behind.SceneObject.Add<Pressed>();
        // The first press is just inside the ball's radius of 0.5, the second just outside, where
        // only the one behind is left.
        foreach (float aside in (float[])[0.45f, 0.55f])
        {
            Vector3 place = camera.WorldToScreen(ball.Transform.Position + new Vector3(aside, 0, 0));
            Input.Post(InputEvent.Press(new(place.X, place.Y)));
            room.World.Step(0.02);
            Input.Post(InputEvent.Release(new(place.X, place.Y)));
            room.World.Step(0.02);
        }
        // The ball covers the one behind, so the first press counts for the ball alone.
        Assert.Equal((1, 1), (a.Count, b.Count));
    }

    // ---- the same again ----

    [Fact]
    public void The_same_input_gives_the_same_bits()
    {
        // Play makes and disposes a world of its own, so the room's goes first and no two worlds
        // are alive together. The test's own end disposes the room a second time.
        room.Dispose();
        Assert.Equal(Play(), Play());
    }

    /// <summary>
    /// A heap of things that bounce, sleep, are kicked and vanish: where they end to the last bit, and how often they touched.
    /// </summary>
    static string Play()
    {
        using World world = new();
        SceneObject ground = new("ground");
        // A shallow trough with walls up to y = 20, which keeps the heap together.
        ground.Add<ChainCollider2D>().Points = [new(-8, 20), new(-8, 0), new(0, -1), new(8, 0), new(8, 20)];
        Touched told = ground.Add<Touched>();
        List<Body2D> bodies = [];
        for (int i = 0; i < 150; i++)
        {
            SceneObject o = new($"{i}");
            o.Transform.Position = new(i % 12 - 6 + i * 0.001f, i / 12 * 1.1f + 1, 0);
            Collider2D c = (i % 3) switch { 0 => o.Add<BoxCollider2D>(), 1 => o.Add<CircleCollider2D>(), _ => o.Add<CapsuleCollider2D>() };
            c.Bounce = i % 4 * 0.2f;
            bodies.Add(o.Add<Body2D>());
        }
        for (int i = 0; i < 400; i++)
        {
            if (i == 100) bodies[40].AddImpulse(new(60, 30));
            // Removes bodies 0, 10, 20 up to 70, one every 50 steps. Body 40 is kicked at step 100
            // and goes at step 200.
            if (i % 50 == 0) EngineObject.Destroy(bodies[i / 5].SceneObject);
            world.Step(0.02);
        }
        // HashCode is seeded anew in each process, so the sums can be compared within one run but
        // not stored as expected values.
        HashCode sum = new();
        foreach (Body2D b in bodies)
            if (b != null) sum.Add((b.Transform.Position, b.Transform.Rotation));
        return $"{sum.ToHashCode()} {told.Calls.Count}";
    }
}
