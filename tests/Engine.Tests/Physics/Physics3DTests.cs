namespace Engine.Tests;

public sealed class Physics3DTests : IDisposable
{
    readonly World world = new();
    readonly List<string> errors = [];

    public Physics3DTests() => Log.Message += Note;

    public void Dispose()
    {
        world.Dispose();
        Log.Message -= Note;
        Assert.Empty(errors);
    }

    void Note(LogMessage m) => errors.Add(m.Text);

    Physics3D Physics => world.Physics3D;

    /// <summary>A ball of radius 0.5, or a box with sides of 1.</summary>
    Touched Add(string name, Vector3 place, BodyKind? kind = null, bool trigger = false, bool box = false, Transform? parent = null)
    {
        SceneObject o = new(name, parent);
        o.Transform.Position = place;
        Collider3D c = box ? o.Add<BoxCollider3D>() : o.Add<SphereCollider3D>();
        c.Trigger = trigger;
        if (kind is { } k) o.Add<Body3D>().Kind = k;
        return o.Add<Touched>();
    }

    Touched AddFloor()
    {
        SceneObject o = new("floor");
        o.Transform.Position = new(0, -0.5f, 0);
        o.Add<BoxCollider3D>().Size = new(100, 1, 100);
        return o.Add<Touched>();
    }

    void Run(int steps, Action? each = null)
    {
        for (int i = 0; i < steps; i++)
        {
            each?.Invoke();
            world.Step(0.02);
        }
    }

    // ---- touches ----

    [Theory]
    [InlineData(BodyKind.Dynamic, false, null, true)]
    [InlineData(BodyKind.Dynamic, true, null, false)]
    [InlineData(BodyKind.Dynamic, true, BodyKind.Dynamic, false)]
    [InlineData(BodyKind.Kinematic, false, null, false)]              // none of these is dynamic
    [InlineData(BodyKind.Kinematic, false, BodyKind.Kinematic, false)]
    [InlineData(BodyKind.Kinematic, true, BodyKind.Fixed, false)]
    public void Both_sides_hear_of_a_passing(BodyKind mover, bool moverTriggers, BodyKind? pad, bool padTriggers)
    {
        Physics.Gravity = default;
        Touched a = Add("mover", new(-2.01f, 0.1f, 0), mover, moverTriggers), b = Add("pad", default, pad, padTriggers);
        a.Get<Body3D>()!.Velocity = new(5, 0, 0);
        Run(50); // 5 units: in touch from -1 to 1, which takes 20 steps
        string kind = moverTriggers || padTriggers ? "trigger " : "";
        Assert.Equal($"{kind}begin pad, {kind}stay pad, {kind}end pad", a.Story);
        Assert.Equal(a.Story.Replace("pad", "mover"), b.Story);
        Assert.InRange(a.Count($"{kind}stay pad"), 18, 20);
    }

    [Fact]
    public void A_contact_tells_place_direction_and_the_speed_of_the_hit()
    {
        Physics.Gravity = default;
        Touched wall = Add("wall", new(3, 0, 0), box: true), ball = Add("ball", default, BodyKind.Dynamic);
        ball.Get<Body3D>()!.Velocity = new(20.1f, 0, 0);
        Run(20);
        Assert.Equal("begin wall", ball.Calls[0]);
        Assert.Equal(-20.1f, ball.First.Velocity.X, 0.01f);
        Assert.Equal(20.1f, wall.First.Velocity.X, 0.01f);
        Assert.Equal(-1, ball.First.Normal.X, 0.01f);
        Assert.Equal(2.5f, ball.First.Point.X, 0.5f);
    }

    [Fact]
    public void Stay_goes_on_in_sleep_and_a_lost_support_wakes()
    {
        Touched floor = AddFloor(), zone = Add("zone", new(0, 0.5f, 0), trigger: true, box: true), box = Add("box", new(0, 0.5f, 0), BodyKind.Dynamic, box: true);
        Run(200);
        Assert.True(box.Get<Body3D>()!.Sleeping);
        Assert.InRange(zone.Count("trigger stay box"), 198, 199);
        Assert.InRange(floor.Count("stay box"), 195, 199);
        zone.Transform.Position = new(5, 0.5f, 0);
        Run(2);
        Assert.Equal("trigger end box", zone.Calls[^1]);

        floor.SceneObject.Active = false;
        Run(20);
        Assert.InRange(box.Transform.Position.Y, -2, 0);
        Assert.Equal(1, box.Count("end floor"));
    }

    [Theory]
    [InlineData("disable collider")]
    [InlineData("disable body")]
    [InlineData("hide")]
    [InlineData("destroy")]
    [InlineData("destroy now")]
    [InlineData("move away")]
    [InlineData("re-parent")]
    public void A_handler_may_do_anything_and_the_partner_hears_the_end(string deed)
    {
        Physics.Gravity = default;
        Touched mover = Add("mover", new(-2, 0, 0), BodyKind.Dynamic), pad = Add("pad", default, trigger: true);
        mover.OnBegin = _ =>
        {
            switch (deed)
            {
                case "disable collider": mover.Get<Collider3D>()!.Enabled = false; break;
                case "disable body": mover.Get<Body3D>()!.Enabled = false; break;
                case "hide": mover.SceneObject.Active = false; break;
                case "destroy": EngineObject.Destroy(mover.SceneObject); break;
                case "destroy now": EngineObject.DestroyNow(mover.SceneObject); break;
                case "move away": mover.Transform.Position = new(0, 50, 0); break;
                case "re-parent":
                    SceneObject far = new("far");
                    far.Transform.Position = new(50, 0, 0);
                    mover.Transform.SetParent(far.Transform, false);
                    break;
            }
        };
        mover.Get<Body3D>()!.Velocity = new(5, 0, 0);
        Run(15);
        Assert.Equal(("trigger begin mover", "trigger end mover"), (pad.Calls[0], pad.Calls[^1]));
    }

    [Fact]
    public void Becoming_a_trigger_or_another_kind_of_body_is_told_once()
    {
        Physics.Gravity = default;
        Touched a = Add("a", default, BodyKind.Dynamic), b = Add("b", new(0.99f, 0, 0), BodyKind.Kinematic);
        a.Get<Body3D>()!.FreezePosition = Axes.All;
        Run(2);
        a.Get<Body3D>()!.Kind = BodyKind.Kinematic; // the pair is no longer the solver's
        Run(2);
        a.Get<Collider3D>()!.Friction = 0.5f;
        Run(2);
        Assert.Equal("begin a, stay a", b.Story);
        a.Get<Collider3D>()!.Trigger = true;
        Run(2);
        Assert.Equal("begin a, stay a, end a, trigger begin a, trigger stay a", b.Story);
    }

    [Fact]
    public void Pairs_and_layers_can_pass_through_each_other()
    {
        Touched floor = AddFloor(), box = Add("box", new(0, 0.5f, 0), BodyKind.Dynamic, box: true), ball = Add("ball", new(3, 0.5f, 0), BodyKind.Dynamic),
            third = Add("third", new(6, 0.5f, 0), BodyKind.Dynamic);
        ball.SceneObject.Layer = 5;
        Run(100);
        box.Get<Collider3D>()!.Ignore(floor.Get<Collider3D>()!);
        PhysicsSettings3D before = Physics.Settings;
        Physics.SetLayersCollide(5, 0, false);
        Run(30);
        Assert.True(box.Transform.Position.Y < -1 && ball.Transform.Position.Y < -1 && third.Transform.Position.Y > 0.4f);
        Physics.Settings = before;
        Assert.True(Physics.LayersCollide(0, 5));
    }

    // ---- motion ----

    [Fact]
    public void Code_moves_bodies_and_kinematic_ones_push()
    {
        AddFloor();
        Touched pusher = Add("pusher", new(-1.2f, 0.5f, 0), BodyKind.Kinematic, box: true), box = Add("box", new(0, 0.5f, 0), BodyKind.Dynamic, box: true);
        Run(50, () => pusher.Transform.Position += new Vector3(0.2f, 0, 0));
        Assert.Equal(8.8f, pusher.Transform.Position.X, 1e-3f);
        Assert.True(box.Transform.Position.X > 9.7f);

        pusher.Transform.Position = new(50, 0.5f, 0); // too far for a step: it jumps there and pushes nothing
        Run(200);
        Assert.InRange(box.Transform.Position.X, 9.7f, 24);
        box.Transform.Position = new(5, 3, 0);
        Run(100);
        Assert.InRange(box.Transform.Position.Y, 0.47f, 0.52f);
        Assert.Equal(5, box.Transform.Position.X, 0.05f);
    }

    [Fact]
    public void A_body_goes_to_a_place_in_one_step_and_keeps_its_own_speed()
    {
        Touched ball = Add("ball", default, BodyKind.Dynamic);
        Body3D body = ball.Get<Body3D>()!;
        Run(10);
        float fall = body.Velocity.Y;
        Assert.Equal(-9.81f * 0.2f, fall, 0.05f);
        body.MoveTo(new(1, 1, 1), Angles.ToRotation(0, 90, 0));
        Run(1);
        Assert.Equal(0, Vector3.Distance(new(1, 1, 1), ball.Transform.Position), 1e-3f);
        Assert.Equal(90, ball.Transform.WorldAngles.Y, 1f);
        Run(1);
        Assert.Equal(0, body.Velocity.X, 1e-3f);
        Assert.Equal(fall - 9.81f * 0.02f, body.Velocity.Y, 0.05f);
    }

    [Fact]
    public void Forces_impulses_and_frozen_axes()
    {
        Physics.Gravity = default;
        Body3D Make(float x)
        {
            Body3D b = Add("b", new(x, 0, 0), BodyKind.Dynamic, box: true).Get<Body3D>()!;
            (b.Mass, b.AngularDamping) = (2, 0);
            return b;
        }
        Body3D pushed = Make(0), hit = Make(5), frozen = Make(10), blown = Make(15), spun = Make(20);
        pushed.AddForce(new(100, 0, 0));
        hit.AddImpulse(new(0, 2, 0));
        Assert.Equal(1, hit.Velocity.Y, 1e-4f);
        (frozen.FreezePosition, frozen.FreezeRotation) = (Axes.Y, Axes.All);
        frozen.AddImpulse(new(2, 2, 2), new(11, 1, 0));
        blown.AddExplosion(1000, new(15, -1.5f, 0), 2); // half of its radius away
        spun.AddImpulse(new(0, 0.1f, 0), new(20.5f, 0, 0));
        Run(1);
        Assert.Equal(1, pushed.Velocity.X, 1e-3f);
        Run(49);
        Assert.Equal(1, pushed.Velocity.X, 1e-3f);
        Assert.Equal((0, 0), (frozen.Transform.Position.Y, frozen.Transform.WorldAngles.Length()));
        Assert.Equal(1, frozen.Velocity.Z, 1e-3f);
        Assert.Equal(new Vector3(0, 5, 0), blown.Velocity, Near);
        Assert.True(spun.AngularVelocity.Z > 5);
    }

    static bool Near(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 1e-2f;

    [Fact]
    public void Colliders_below_a_body_are_one_with_it()
    {
        AddFloor();
        SceneObject hammer = new("hammer");
        hammer.Transform.Position = new(0, 2, 0);
        Touched whole = hammer.Add<Touched>();
        hammer.Add<Body3D>();
        Touched handle = Add("handle", new(0, 2, 0), box: true, parent: hammer.Transform), head = Add("head", new(2, 2, 0), box: true, parent: hammer.Transform);
        handle.Transform.LocalScale = new(4, 0.4f, 0.4f);
        Assert.Equal(2 / 1.64f, hammer.Get<Body3D>()!.CenterOfMass.X, 0.01f);
        Run(200);
        Assert.InRange(head.Transform.Position.Y, 0.45f, 0.6f);    // leans on its head
        Assert.True(handle.Transform.Position.Y < 0.5f);
        Assert.Equal(2, Vector3.Distance(head.Transform.Position, handle.Transform.Position), 1e-3f);
        Assert.Equal(1, head.Count("begin floor"));
        Assert.True(whole.Count("begin floor") >= 2);

        head.Get<Collider3D>()!.Enabled = false;
        Run(100);
        Assert.InRange(handle.Transform.Position.Y, 0.15f, 0.25f);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Bullets_meet_thin_walls(bool bullet, bool passes)
    {
        Physics.Gravity = default;
        Touched wall = Add("wall", default, box: true), ball = Add("ball", new(-5.1f, 0, 0), BodyKind.Dynamic);
        wall.Transform.LocalScale = new(0.2f, 10, 10);
        ball.Get<SphereCollider3D>()!.Radius = 0.15f;
        (ball.Get<Body3D>()!.Bullet, ball.Get<Body3D>()!.Velocity) = (bullet, new(100, 0, 0));
        Run(20);
        Assert.Equal(passes, ball.Transform.Position.X > 1);
        Assert.Equal(passes ? 0 : 1, wall.Count("begin ball"));
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(1, 1.5f)]
    [InlineData(20, 0)]
    [InlineData(20, 1.5f)]
    public void A_ball_rolls_over_the_seams_of_meshes(int pieces, float hill)
    {
        const float Radius = 0.7f, Length = 100;
        float Height(float z) => hill * MathF.Sin(z * 0.08f);
        for (int i = 0; i < pieces; i++)
        {
            SceneObject road = new("road");
            road.Transform.Position = new(0, 0, i * Length / pieces);
            road.Add<MeshCollider3D>().Mesh = Road(i * Length / pieces, (int)Length / pieces, Height);
        }
        Touched ball = Add("ball", new(0.13f, Height(2) + Radius, 2), BodyKind.Dynamic);
        ball.Get<SphereCollider3D>()!.Radius = Radius;
        Body3D body = ball.Get<Body3D>()!;
        (body.AngularDamping, body.Velocity, body.AngularVelocity) = (0, new(0, 0, 20), new(20 / Radius * Angles.ToDegrees, 0, 0));
        float off = 0;
        Run(230, () =>
        {
            Vector3 p = ball.Transform.Position;
            float slope = hill * 0.08f * MathF.Cos(p.Z * 0.08f);
            off = MathF.Max(off, MathF.Abs(p.Y - Height(p.Z) - Radius * MathF.Sqrt(1 + slope * slope)));
        });
        Assert.True(ball.Transform.Position.Z > 85, $"{ball.Transform.Position}");
        Assert.InRange(off, 0, 0.05f);
        Assert.InRange(ball.Transform.Position.X, -0.4f, 0.6f);
    }

    /// <summary>Twelve units wide, of triangles of one unit, seen clockwise from above.</summary>
    static Mesh Road(float from, int length, Func<float, float> height)
    {
        List<Vector3> points = [];
        List<int> triangles = [];
        for (int z = 0; z <= length; z++)
            for (int x = 0; x <= 12; x++)
            {
                points.Add(new(x - 6, height(from + z), z));
                if (z == length || x == 12) continue;
                int a = z * 13 + x, b = a + 13;
                triangles.AddRange([a, b, b + 1, a, b + 1, a + 1]);
            }
        return new() { Vertices = [.. points], Triangles = [.. triangles] };
    }

    // ---- queries ----

    [Fact]
    public void Rays_and_overlaps_see_layers_and_moves_at_once()
    {
        Touched[] boxes = [.. Enumerable.Range(0, 10).Select(i => Add($"{i}", new(3 * i, 0.5f, 0), BodyKind.Dynamic, box: true))];
        for (int i = 0; i < 10; i++)
        {
            boxes[i].SceneObject.Layer = i % 2;
            boxes[i].Transform.WorldAngles = new(0, 45, 0);
        }
        Physics.Gravity = default;
        Run(100); // all asleep
        List<Hit3D> hits = [];
        Vector3 from = new(-5, 0.5f, 0);
        Physics.RayCastAll(from, Vector3.UnitX, hits, layerMask: 2);
        Assert.Equal("1 3 5 7 9", string.Join(' ', hits.Select(h => h.Collider.Name)));
        Assert.True(Physics.RayCast(from, Vector3.UnitX, out Hit3D hit, 100, 2));
        Assert.Equal(7.29f, hit.Distance, 0.01f);
        Assert.False(Physics.LineCast(from, new(2, 0.5f, 0), out _, 2));
        Assert.False(Physics.LineCast(new(3, 0.5f, 0), new(5, 0.5f, 0), out _)); // begins in a box

        boxes[1].Transform.Position = new(0, 20, 0);
        boxes[3].Transform.Position = new(-2, 0.5f, 0);
        Assert.True(Physics.RayCast(from, Vector3.UnitX, out hit, 100, 2) && hit.Collider.Name == "3");
        Assert.Equal("1", Physics.OverlapSphere(new(0, 20, 0), 0.1f, 2)!.Name);

        List<Collider3D> found = [];
        Physics.OverlapSphereAll(new(0.6f, 0.5f, 0.6f), 0.2f, found); // inside the box's bounds, but beside its slanted face
        Assert.Empty(found);
        Physics.OverlapSphereAll(new(0.6f, 0.5f, 0.6f), 0.4f, found);
        Assert.Single(found);
        Physics.OverlapBoxAll(new(13.5f, 0.5f, 0), new(28, 1, 0.5f), found);
        Assert.Equal(8, found.Count);
    }

    // ---- the same again ----

    [Fact]
    public void The_same_input_gives_the_same_bits()
    {
        world.Dispose();
        Assert.Equal(Play(), Play());
    }

    static string Play()
    {
        using World world = new();
        new SceneObject("ground").Add<BoxCollider3D>().Size = new(40, 1, 40);
        List<Body3D> bodies = [];
        for (int i = 0; i < 120; i++)
        {
            SceneObject o = new($"{i}");
            o.Transform.Position = new(i % 5 * 1.01f, i / 25 * 1.1f + 1, i / 5 % 5 * 1.02f);
            Collider3D c = (i % 3) switch { 0 => o.Add<BoxCollider3D>(), 1 => o.Add<SphereCollider3D>(), _ => o.Add<CapsuleCollider3D>() };
            c.Bounce = i % 4 * 0.2f;
            bodies.Add(o.Add<Body3D>());
        }
        for (int i = 0; i < 300; i++)
        {
            if (i == 100) bodies[60].AddImpulse(new(60, 30, 10));
            if (i % 50 == 0) EngineObject.Destroy(bodies[i / 5].SceneObject);
            world.Step(0.02);
        }
        HashCode sum = new();
        foreach (Body3D b in bodies)
            if (b != null) sum.Add((b.Transform.Position, b.Transform.Rotation));
        return $"{sum.ToHashCode()}";
    }
}
