/*
 * Checks the spatial physics: motion and forces, compound bodies, fast bullets, rolling over
 * meshes, and queries by ray and overlap. Tests place balls and boxes through Add, step the room
 * by 0.02 seconds at a time and read transforms, velocities or the touches that a Touched has
 * counted. Several switch gravity off so that the expected numbers follow from a single force or
 * speed. The last test leaves the room and compares two runs in worlds of their own.
 */
namespace Engine.Tests;

public sealed class Physics3DTests : IDisposable
{
    readonly Room room = new(flat: false);
    Physics3D Physics => room.World.Physics3D;

    public void Dispose() => room.Dispose();

    Touched Add(string name, Vector3 place, BodyKind? kind = null, bool trigger = false, bool box = false, Transform? parent = null)
    {
        Touched t = room.Add(name, place.X, place.Y, kind, trigger, box, parent);
        // The room places things at z = 0 only, so the full place is set afterwards. It is a place
        // in the world, also for a child.
        t.Transform.Position = place;
        return t;
    }

    // ---- motion ----

    [Fact]
    public void A_body_goes_to_a_place_in_one_step_and_keeps_its_own_speed()
    {
        Touched ball = Add("ball", default, BodyKind.Dynamic);
        Body3D body = ball.Get<Body3D>()!;
        room.Run(10);
        float fall = body.Velocity.Y;
        Assert.Equal(-9.81f * 0.2f, fall, 0.05f);
        body.MoveTo(new(1, 1, 1), Angles.ToRotation(0, 90, 0));
        room.Run(1);
        Assert.Equal(0, Vector3.Distance(new(1, 1, 1), ball.Transform.Position), 1e-3f);
        Assert.Equal(90, ball.Transform.WorldAngles.Y, 1f);
        room.Run(1);
        Assert.Equal(0, body.Velocity.X, 1e-3f);
        // Only one step of gravity is added over two steps, because the move replaced the body's
        // own motion during the first.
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
        // Acts for one step only: 100 * 0.02 / mass 2 = 1, and the speed is still 1 after 49 more
        // steps.
        pushed.AddForce(new(100, 0, 0));
        hit.AddImpulse(new(0, 2, 0));
        // An impulse changes the speed at once, before a step: 2 / mass 2 = 1.
        Assert.Equal(1, hit.Velocity.Y, 1e-4f);
        (frozen.FreezePosition, frozen.FreezeRotation) = (Axes.Y, Axes.All);
        // Strikes off the centre, so without the frozen axes it would lift and turn the box.
        frozen.AddImpulse(new(2, 2, 2), new(11, 1, 0));
        blown.AddExplosion(1000, new(15, -1.5f, 0), 2); // half of its radius away
        spun.AddImpulse(new(0, 0.1f, 0), new(20.5f, 0, 0));
        room.Run(1);
        Assert.Equal(1, pushed.Velocity.X, 1e-3f);
        room.Run(49);
        Assert.Equal(1, pushed.Velocity.X, 1e-3f);
        Assert.Equal((0, 0), (frozen.Transform.Position.Y, frozen.Transform.WorldAngles.Length()));
        Assert.Equal(1, frozen.Velocity.Z, 1e-3f);
        // The box's lower side is 1 unit from the centre of a blast with radius 2, so half of the
        // force acts: 500 * 0.02 / 2 = 5.
        Assert.Equal(new Vector3(0, 5, 0), blown.Velocity, Near);
        // Angular speed is in degrees per second. An impulse of 0.1 at an arm of 0.5 on a unit
        // cube of mass 2 gives 0.15 radians, about 8.6 degrees.
        Assert.True(spun.AngularVelocity.Z > 5);
    }

    static bool Near(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 1e-2f;

    [Fact]
    public void Colliders_below_a_body_are_one_with_it()
    {
        room.AddFloor();
        SceneObject hammer = new("hammer");
        hammer.Transform.Position = new(0, 2, 0);
        Touched whole = hammer.Add<Touched>();
        hammer.Add<Body3D>();
        Touched handle = Add("handle", new(0, 2, 0), box: true, parent: hammer.Transform);
        Touched head = Add("head", new(2, 2, 0), box: true, parent: hammer.Transform);
        handle.Transform.LocalScale = new(4, 0.4f, 0.4f);
        // Mass goes by volume: the handle has 4 * 0.4 * 0.4 = 0.64 at x = 0 and the head has 1 at
        // x = 2.
        Assert.Equal(2 / 1.64f, hammer.Get<Body3D>()!.CenterOfMass.X, 0.01f);
        room.Run(200);
        Assert.InRange(head.Transform.Position.Y, 0.45f, 0.6f); // leans on its head
        Assert.True(handle.Transform.Position.Y < 0.5f);
        Assert.Equal(2, Vector3.Distance(head.Transform.Position, handle.Transform.Position), 1e-3f);
        Assert.Equal(1, head.Count("begin floor"));
        // The body hears the touches of both its colliders, the head just its own.
        Assert.True(whole.Count("begin floor") >= 2);

        head.Get<Collider3D>()!.Enabled = false;
        room.Run(100);
        // Without the head's collider the handle lies flat, at half its thickness of 0.4.
        Assert.InRange(handle.Transform.Position.Y, 0.15f, 0.25f);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void Bullets_meet_thin_walls(bool bullet, bool passes)
    {
        Physics.Gravity = default;
        // At 2 units a step the ball stands at -1.1 and then at 0.9, so it touches the wall, which
        // spans -0.1 to 0.1, at neither place. Another start could let a plain ball hit it.
        Touched wall = Add("wall", default, box: true), ball = Add("ball", new(-5.1f, 0, 0), BodyKind.Dynamic);
        wall.Transform.LocalScale = new(0.2f, 10, 10);
        ball.Get<SphereCollider3D>()!.Radius = 0.15f;
        (ball.Get<Body3D>()!.Bullet, ball.Get<Body3D>()!.Velocity) = (bullet, new(100, 0, 0));
        room.Run(20);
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
            // The vertices count z from the piece's own start, but their heights come from the
            // place along the whole road, so neighbouring pieces meet without a step.
            road.Add<MeshCollider3D>().Mesh = Road(i * Length / pieces, (int)Length / pieces, Height);
        }
        Touched ball = Add("ball", new(0.13f, Height(2) + Radius, 2), BodyKind.Dynamic);
        ball.Get<SphereCollider3D>()!.Radius = Radius;
        Body3D body = ball.Get<Body3D>()!;
        (body.AngularDamping, body.Velocity, body.AngularVelocity) = (0, new(0, 0, 20), new(20 / Radius * Angles.ToDegrees, 0, 0));
        float off = 0;
        // 230 steps at speed 20 cover 92 units from z = 2, which ends just before the road does at
        // 100.
        room.Run(230, () =>
        {
            Vector3 p = ball.Transform.Position;
            float slope = hill * 0.08f * MathF.Cos(p.Z * 0.08f);
            // On a slope the centre is the radius away from the surface at a right angle, which is
            // radius * sqrt(1 + slope²) measured straight up. The steepest slope, 1.5 * 0.08 =
            // 0.12, makes 0.7 into 0.705.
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
                // The last row and column have points but begin no square.
                if (z == length || x == 12) continue;
                // A row has 13 points, so b is the point one unit further along z. For z = 1, x =
                // 2 these are 15 and 28, with the triangles 15 28 29 and 15 29 16.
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
        room.Run(100); // all asleep
        List<Hit3D> hits = [];
        Vector3 from = new(-5, 0.5f, 0);
        // The mask is one bit per layer: 2 stands for layer 1, the boxes with odd numbers.
        Physics.RayCastAll(from, Vector3.UnitX, hits, layerMask: 2);
        Assert.Equal("1 3 5 7 9", string.Join(' ', hits.Select(h => h.Collider.Name)));
        Assert.True(Physics.RayCast(from, Vector3.UnitX, out Hit3D hit, 100, 2));
        // The turned box at x = 3 shows its edge at 3 - 0.71 = 2.29, which is 7.29 from the start.
        Assert.Equal(7.29f, hit.Distance, 0.01f);
        // Passes through box 0, which is on the other layer, and ends short of box 1.
        Assert.False(Physics.LineCast(from, new(2, 0.5f, 0), out _, 2));
        Assert.False(Physics.LineCast(new(3, 0.5f, 0), new(5, 0.5f, 0), out _)); // begins in a box

        // Sleeping bodies that are moved must be found at their new places before the next step.
        boxes[1].Transform.Position = new(0, 20, 0);
        boxes[3].Transform.Position = new(-2, 0.5f, 0);
        Assert.True(Physics.RayCast(from, Vector3.UnitX, out hit, 100, 2) && hit.Collider.Name == "3");
        Assert.Equal("1", Physics.OverlapSphere(new(0, 20, 0), 0.1f, 2)!.Name);

        List<Collider3D> found = [];
        Physics.OverlapSphereAll(new(0.6f, 0.5f, 0.6f), 0.2f, found); // inside the box's bounds, but beside its slanted face
        // The face is 0.35 away from the point, between the two radii tried.
        Assert.Empty(found);
        Physics.OverlapSphereAll(new(0.6f, 0.5f, 0.6f), 0.4f, found);
        Assert.Single(found);
        Physics.OverlapBoxAll(new(13.5f, 0.5f, 0), new(28, 1, 0.5f), found);
        // The box spans x from -0.5 to 27.5. Of the ten, 1 is high above and 3 has moved to x =
        // -2.
        Assert.Equal(8, found.Count);
    }

    // ---- the same again ----

    [Fact]
    public void The_same_input_gives_the_same_bits()
    {
        room.Dispose();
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
            // Layers of 5 by 5 with gaps of 0.01 to 0.02 between neighbours, so that the bodies
            // soon meet.
            o.Transform.Position = new(i % 5 * 1.01f, i / 25 * 1.1f + 1, i / 5 % 5 * 1.02f);
            Collider3D c = (i % 3) switch { 0 => o.Add<BoxCollider3D>(), 1 => o.Add<SphereCollider3D>(), _ => o.Add<CapsuleCollider3D>() };
            c.Bounce = i % 4 * 0.2f;
            bodies.Add(o.Add<Body3D>());
        }
        for (int i = 0; i < 300; i++)
        {
            if (i == 100) bodies[60].AddImpulse(new(60, 30, 10));
            // Takes away bodies 0, 10 up to 50, one every 50 steps; the kicked body 60 stays.
            if (i % 50 == 0) EngineObject.Destroy(bodies[i / 5].SceneObject);
            world.Step(0.02);
        }
        HashCode sum = new();
        foreach (Body3D b in bodies)
            if (b != null) sum.Add((b.Transform.Position, b.Transform.Rotation));
        return $"{sum.ToHashCode()}";
    }
}
