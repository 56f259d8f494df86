/*
 * Checks which begin, stay and end calls two colliders get, as triggers or as solid things, and
 * what sleep, moves, layers and changes of kind do to them. Tests run in both the flat and the
 * spatial room, by the Worlds data or by a loop inside. They add Touched things, push or move
 * them, run steps of 0.02 seconds and then compare Story, in which repeated stays appear once, or
 * count the single calls. Disposing the room at the end also fails a test if anything was logged.
 */
namespace Engine.Tests;

/// <summary>Who is told of which touch: the same in the flat world of physics and in the spatial one.</summary>
public sealed class TouchTests
{
    /// <summary>
    /// The value is passed on as flat: true is the flat world, false the spatial one.
    /// </summary>
    public static TheoryData<bool> Worlds => [true, false];

    [Theory]
    [InlineData(BodyKind.Dynamic, false, null, true)]
    [InlineData(BodyKind.Dynamic, true, null, false)]
    [InlineData(BodyKind.Dynamic, true, BodyKind.Dynamic, false)]
    [InlineData(BodyKind.Dynamic, true, BodyKind.Kinematic, false)]
    [InlineData(BodyKind.Kinematic, false, null, false)] // none of these is dynamic
    [InlineData(BodyKind.Kinematic, false, BodyKind.Fixed, false)]
    [InlineData(BodyKind.Kinematic, false, BodyKind.Kinematic, false)]
    [InlineData(BodyKind.Kinematic, false, BodyKind.Kinematic, true)]
    [InlineData(BodyKind.Kinematic, true, null, false)]
    public void Both_sides_hear_of_a_passing(BodyKind mover, bool moverTriggers, BodyKind? pad, bool padTriggers)
    {
        foreach (bool flat in (bool[])[true, false])
        {
            using Room room = new Room(flat).WithoutGravity();
            // A pad without a kind has no body at all. The mover always gets past: either one of
            // the two is a trigger or none is dynamic, so nothing holds it up.
            Touched a = room.Add("mover", -2.01f, 0.1f, mover, moverTriggers), b = room.Add("pad", 0, 0, pad, padTriggers);
            room.Push(a, 5);
            room.Run(50); // 5 units: in touch from -1 to 1, which takes 20 steps
            string kind = moverTriggers || padTriggers ? "trigger " : "";
            Assert.Equal($"{kind}begin pad, {kind}stay pad, {kind}end pad", a.Story);
            Assert.Equal(a.Story.Replace("pad", "mover"), b.Story);
            // One of the about 20 steps in touch is the begin, and the small offset in height
            // shortens the touch a little.
            Assert.InRange(a.Count($"{kind}stay pad"), 18, 20);
        }
    }

    [Theory, MemberData(nameof(Worlds))]
    public void Two_fixed_ones_never_touch(bool flat)
    {
        using Room room = new(flat);
        // They lie in the same place and one is a trigger, but a collider without a body and a
        // fixed body are both immovable, so nobody is told.
        Touched a = room.Add("a", 0, 0), b = room.Add("b", 0, 0, BodyKind.Fixed, trigger: true);
        room.Run(3);
        Assert.Empty(a.Calls.Concat(b.Calls));
    }

    [Theory, MemberData(nameof(Worlds))]
    public void A_contact_tells_place_direction_and_the_speed_of_the_hit(bool flat)
    {
        using Room room = new Room(flat).WithoutGravity();
        Touched wall = room.Add("wall", 3, 0, box: true), ball = room.Add("ball", 0, 0, BodyKind.Dynamic);
        room.Push(ball, 20.1f);
        room.Run(20);
        // The velocity is that of the other side as seen by the one who is told, taken before the
        // hit changed it. The ball sees the wall come at -20.1.
        Assert.Equal((-20.1f, 20.1f), (ball.First.Velocity.X, wall.First.Velocity.X));
        // The normal points towards the one who is told, so the two sides get opposite ones.
        Assert.Equal((-1, 1), (ball.First.Normal.X, wall.First.Normal.X));
        // The wall's face is at 2.5, and the ball moves 0.4 a step, so it may be found that deep
        // inside.
        Assert.Equal(2.5f, ball.First.Point.X, 0.4f); // as deep as one step
    }

    [Theory, MemberData(nameof(Worlds))]
    public void The_body_hears_for_all_colliders_below_it(bool flat)
    {
        using Room room = new Room(flat).WithoutGravity();
        SceneObject car = new("car");
        Touched whole = car.Add<Touched>();
        room.AddBody(car).Kind = BodyKind.Kinematic;
        Touched left = room.Add("left", -1, 0, parent: car.Transform), right = room.Add("right", 1, 0, parent: car.Transform);
        Touched pad = room.Add("pad", 5, 0, trigger: true);
        room.Push(whole, 10);
        room.Run(60);
        // The body counts one begin for each of its two colliders.
        Assert.Equal((2, 1, 1), (whole.Count("trigger begin pad"), left.Count("trigger begin pad"), right.Count("trigger end pad")));
        // The pad hears of the colliders by name, not of the car. They are 2 units apart and a
        // touch lasts 2 units of way, so the right one has left when the left one arrives.
        Assert.Equal("trigger begin right, trigger stay right, trigger end right, "
            + "trigger begin left, trigger stay left, trigger end left", pad.Story);
    }

    [Theory, MemberData(nameof(Worlds))]
    public void What_is_put_to_sleep_hangs_in_the_air_until_it_is_hit(bool flat)
    {
        using Room room = new(flat);
        Touched ball = room.Add("ball", 0, 20, BodyKind.Dynamic);
        room.Push(ball, 3);
        room.Run(20);
        ball.Get<Body>()!.Sleep();
        Vector3 place = ball.Transform.Position;
        Touched stone = room.Add("stone", place.X, place.Y + 4, BodyKind.Dynamic);
        // The stone has 3 units to fall before the balls touch. In 30 steps it covers about 1.8,
        // so the ball must still hang where it was put to sleep; the next 60 bring the hit.
        room.Run(30);
        Assert.Equal(place, ball.Transform.Position);
        room.Run(60);
        Assert.True(ball.Count("begin stone") > 0 && ball.Transform.Position.Y < place.Y - 1);
    }

    [Theory, MemberData(nameof(Worlds))]
    public void Stay_goes_on_in_sleep_and_a_lost_support_wakes(bool flat)
    {
        using Room room = new(flat);
        Touched floor = room.AddFloor();
        Touched zone = room.Add("zone", 0, 0.5f, trigger: true, box: true);
        Touched box = room.Add("box", 0, 0.5f, BodyKind.Dynamic, box: true);
        room.Run(200);
        Assert.True(box.Get<Body>()!.Sleeping);
        // 200 steps are one begin and then stays, which go on while the box sleeps.
        Assert.InRange(zone.Count("trigger stay box"), 198, 199);
        Assert.InRange(floor.Count("stay box"), 195, 199);

        // The box is asleep, so it is the moved zone alone that has to bring about the end, and
        // the second begin after its return.
        zone.Transform.Position = new(5, 0.5f, 0);
        room.Run(2);
        Assert.Equal("trigger end box", zone.Calls[^1]);
        zone.Transform.Position = new(0, 0.5f, 0);
        room.Run(2);
        Assert.Equal(2, zone.Count("trigger begin box"));

        room.Run(100);
        floor.SceneObject.Active = false;
        room.Run(20);
        // 20 steps are a fall of about 0.8 from 0.5. The box is woken by the floor's vanishing.
        Assert.InRange(box.Transform.Position.Y, -2, 0);
        Assert.Equal(1, box.Count("end floor"));
        Assert.DoesNotContain("end box", floor.Calls); // hidden objects hear nothing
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
        foreach (bool flat in (bool[])[true, false])
        {
            using Room room = new Room(flat).WithoutGravity();
            Touched mover = room.Add("mover", -2, 0, BodyKind.Dynamic);
            Touched pad = room.Add("pad", 0, 0, trigger: true);
            // In the same place as the pad, so one of the two may not have been told yet when the
            // mover's handler does its deed.
            Touched other = room.Add("other", 0, 0, trigger: true);
            mover.OnBegin = _ => Do(deed, mover);
            room.Push(mover, 5);
            // The touch begins after 10 steps, and an undisturbed mover would still be inside
            // after 15, at about x = -0.5. An end can therefore come only from the deed.
            room.Run(15);
            Assert.Equal(("trigger begin mover", "trigger end mover"), (pad.Calls[0], pad.Calls[^1]));
            Assert.Equal(pad.Calls, other.Calls); // both were touched in the same step
        }

        static void Do(string deed, Touched mover)
        {
            switch (deed)
            {
                case "disable collider": mover.Get<Collider>()!.Enabled = false; break;
                case "disable body": mover.Get<Body>()!.Enabled = false; break;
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
        }
    }

    [Theory, MemberData(nameof(Worlds))]
    public void Becoming_a_trigger_or_another_kind_of_body_is_told_once(bool flat)
    {
        using Room room = new Room(flat).WithoutGravity();
        // At a distance of 0.99 the two overlap by only 0.01.
        Touched a = room.Add("a", 0, 0, BodyKind.Dynamic), b = room.Add("b", 0.99f, 0, BodyKind.Kinematic);
        a.Get<Body>()!.Mass = 1e6f;
        room.Run(2);
        a.Get<Body>()!.Kind = BodyKind.Kinematic; // the pair is no longer the solver's
        room.Run(2);
        a.Get<Collider>()!.Friction = 0.5f;
        room.Run(2);
        // Neither the change of kind nor the new friction may show as an end and a second begin.
        Assert.Equal("begin a, stay a", b.Story);
        a.Get<Collider>()!.Trigger = true;
        room.Run(2);
        // Turning into a trigger does end the solid touch, and a trigger touch begins in its
        // place.
        Assert.Equal("begin a, stay a, end a, trigger begin a, trigger stay a", b.Story);
    }

    [Theory, MemberData(nameof(Worlds))]
    public void Pairs_and_layers_can_pass_through_each_other(bool flat)
    {
        using Room room = new(flat);
        Touched floor = room.AddFloor();
        Touched[] boxes = [.. Enumerable.Range(0, 3).Select(i => room.Add($"{i}", i * 3, 0.5f, BodyKind.Dynamic, box: true))];
        string Fallen() => string.Join(' ', boxes.Where(b => b.Transform.Position.Y < -1).Select(b => b.Name));
        boxes[1].SceneObject.Layer = 5;
        room.Run(100); // asleep
        // Both ways of letting things pass must also wake boxes that already sleep on the floor.
        boxes[0].Get<Collider>()!.Ignore(floor.Get<Collider>()!);
        LayerPairs before = room.Space.Layers;
        room.Space.SetLayersCollide(5, 0, false);
        room.Run(30);
        // 30 steps are a fall of about 1.8, from 0.5 to below -1. Box 2 shares layer 0 with the
        // floor and stays.
        Assert.Equal("0 1", Fallen());

        // Works only because the pairs read earlier were not altered by SetLayersCollide.
        room.Space.Layers = before;
        boxes[0].Get<Collider>()!.Ignore(floor.Get<Collider>()!, false);
        foreach (Touched b in boxes)
        {
            // Takes away the speed of the fall before the box is put back, half a unit above its
            // place of rest.
            room.Push(b, 0);
            b.Transform.Position += new Vector3(0, 1 - b.Transform.Position.Y, 0);
        }
        room.Run(100);
        Assert.Equal("", Fallen());
        room.Space.SetLayersCollide(0, 5, false);
        // Here the layer changes after the pair was set, and on a box at rest; the order of the
        // two numbers, 0 and 5, makes no difference.
        boxes[2].SceneObject.Layer = 5;
        room.Run(30);
        Assert.Equal("1 2", Fallen());
    }

    [Theory, MemberData(nameof(Worlds))]
    public void Code_moves_bodies_and_kinematic_ones_push(bool flat)
    {
        using Room room = new(flat);
        room.AddFloor();
        Touched pusher = room.Add("pusher", -1.1f, 0.5f, BodyKind.Kinematic, box: true);
        Touched box = room.Add("box", 0, 0.5f, BodyKind.Dynamic, box: true);
        room.Run(25, () => pusher.Transform.Position += new Vector3(0.1f, 0, 0));
        Assert.Equal(1.4f, pusher.Transform.Position.X, 1e-4f);
        // The pusher ends at 1.4, so touching boxes of side 1 puts the other at 2.4. It may slide
        // on a little.
        Assert.InRange(box.Transform.Position.X, 2.35f, 2.6f);

        pusher.Transform.Position = new(100, 0.5f, 0); // too far for a step: it jumps there and pushes nothing
        room.Run(200);
        Assert.InRange(box.Transform.Position.X, 2.35f, 7);
        Assert.True(box.Get<Body>()!.Sleeping);
        // Placing a sleeping body in the air must wake it, so that it falls back to the floor.
        box.Transform.Position = new(5, 3, 0);
        room.Run(100);
        Assert.InRange(box.Transform.Position.Y, 0.47f, 0.52f);
    }

    [Theory, MemberData(nameof(Worlds))]
    public void A_body_that_is_under_way_may_become_any_other_kind(bool flat)
    {
        using Room room = new Room(flat).WithoutGravity();
        foreach (BodyKind from in Enum.GetValues<BodyKind>())
            foreach (BodyKind to in Enum.GetValues<BodyKind>())
            {
                Body body = room.Add($"{from} to {to}", 0, 0, from).Get<Body>()!;
                room.Run(1);
                body.Transform.Position = new(0.1f, 0, 0);
                if (body is Body2D b) b.MoveTo(new(0.2f, 0));
                else ((Body3D)body).MoveTo(new Vector3(0.2f, 0, 0));
                // The kind changes while a set place and a MoveTo still wait for the next step.
                body.Kind = to;
                room.Run(3);
                // A body that becomes fixed keeps the place it was given and drops the waiting
                // move to 0.2. For the other pairs the test is that nothing is logged or thrown.
                if (to == BodyKind.Fixed && from != to) Assert.Equal(0.1f, body.Transform.Position.X, 1e-4f);
                // Goes at once, since the next pair of kinds starts in the same place.
                EngineObject.DestroyNow(body.SceneObject);
            }
    }

    [Theory, MemberData(nameof(Worlds))]
    public void Bodies_below_bodies_move_by_themselves(bool flat)
    {
        using Room room = new(flat);
        Touched upper = room.Add("upper", 0, 0, BodyKind.Dynamic);
        Touched lower = room.Add("lower", 3, 0, BodyKind.Dynamic, parent: upper.Transform),
            rider = room.Add("rider", -3, 0, BodyKind.Kinematic, parent: upper.Transform);
        lower.Get<Body>()!.GravityScale = 0;
        room.Run(20);
        Assert.True(upper.Transform.Position.Y < -0.5f);
        // A dynamic body doesn't follow its parent: without gravity it stays while the upper one
        // falls.
        Assert.Equal(0, Vector3.Distance(new(3, 0, 0), lower.Transform.Position), 1e-4f);
        // A kinematic child is carried along at its parent's height.
        Assert.Equal(upper.Transform.Position.Y, rider.Transform.Position.Y, 1e-4f);
    }
}
