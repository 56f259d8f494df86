/*
 * Checks simulated ropes by what can be measured after a stretch of simulated time: heights,
 * lengths, half turns and whether the solver rests. The tests of loose ropes build them through
 * Add, which shares one solver within a test, switch them on themselves and advance the world
 * through Run in steps of 0.02 s. The tests with wound ropes leave building, moving and stepping
 * to Tangle, which takes 60 steps a second. Places belong to one rope while the solver's arrays
 * hold its ropes together, so SolverIndex has to translate between the two.
 */
namespace Engine.Tests;

public sealed class RopeTests : IDisposable
{
    readonly Room room = new(flat: false);
    World World => room.World;
    public void Dispose() => room.Dispose();

    RopeSolver? solver;

    /// <summary>
    /// Returns the rope switched off, so that callers can still add a pin, cursor or grip before
    /// they activate its object. The solver comes into being with the first rope and is the parent
    /// of later ones; xUnit makes a new instance of this class for each test, so none is carried
    /// over.
    /// </summary>
    RopeBody Add(Vector3 place, int particles, params List<Vector3> points)
    {
        if (solver == null) solver = new SceneObject("solver").Add<RopeSolver>();
        SceneObject o = new("rope", solver.Transform);
        o.Active = false;
        o.Transform.Position = place;
        RopeBody rope = o.Add<RopeBody>();
        (rope.points, rope.particles) = (points, particles);
        return rope;
    }

    void Run(float seconds)
    {
        // Rounds up to whole steps: 0.5 s gives 25 of them, and 0.02 s gives exactly one.
        for (int i = 0; i < seconds * 50; i++) World.Step(0.02);
    }

    static float Longest(RopeBody rope)
    {
        float sum = 0;
        for (int i = 1; i < rope.ParticleCount; i++) sum += Vector3.Distance(rope.Places[i], rope.Places[i - 1]);
        return sum;
    }

    // ---- tangles ----

    [Fact]
    public void Ropes_never_pass_through_each_other_however_their_ends_are_torn_about()
    {
        Tangle tangle = new(World, 6, wound: 2);
        Assert.Equal(4, Math.Abs(tangle.Turns[0, 1]));
        Random random = new(3);
        Stack<(int Rope, int From)> moves = [];
        for (int i = 0; i < 25; i++)
        {
            int rope = random.Next(6);
            // Six ropes on seven places leave one free. A move frees the place it came from, so
            // taking moves back in reverse order finds that place free again. With eight moves
            // open the next one must be a retreat; with none open, a retreat does nothing and the
            // turns are just measured again.
            if (moves.Count < 8 && random.Next(3) > 0) moves.Push((rope, tangle.Move(rope, tangle.FreePlace(random), rest: 0)));
            else if (moves.TryPop(out (int Rope, int From) last)) tangle.Move(last.Rope, last.From, rest: 0);
            // Open ropes give no whole numbers, hence the tolerance; at 0.9 it stays below half of
            // the 2 that a passage would add, so the two cannot be confused.
            for (int a = 0; a < 6; a++)
                for (int b = 0; b < a; b++) Assert.Equal(tangle.Turns[a, b], tangle.Wound(a, b), 0.9f); // passing through changes it by 2
        }
    }

    [Fact]
    public void A_wound_rope_stays_wound_and_comes_to_rest()
    {
        Tangle tangle = new(World, 3, wound: 1, particles: 40);
        tangle.Run(12);
        Assert.True(tangle.Solver.Resting);
        Vector4[] before = [.. tangle.Solver.Positions];
        tangle.Run(5);
        // Compared without tolerance: a resting solver must not move its particles at all, not
        // even by rounding.
        Assert.Equal(before, tangle.Solver.Positions);
        Assert.Equal(2, MathF.Abs(tangle.Wound(0, 1)), 0.3f);

        tangle.Solver.Velocities[tangle.Ropes[1].SolverIndex(20)].Z = 1; // whoever writes something wakes them
        tangle.Run(0.1f);
        Assert.False(tangle.Solver.Resting);
    }

    // ---- one rope ----

    [Fact]
    public void It_hangs_from_its_pin_as_long_as_it_is_and_falls_when_that_lets_go()
    {
        RopeBody rope = Add(new(0, 5, 0), 50, default, new(2, 0, 0));
        RopePin pin = rope.SceneObject.Add<RopePin>();
        rope.SceneObject.Active = true;
        Run(15);
        Assert.Equal(new(0, 5, 0), rope.Places[0]);
        // Pinned at height 5 and 2 long, so the free end belongs at 3.
        Assert.Equal(3, rope.Places[49].Y, 0.05f);
        Assert.Equal(2, rope.RestLength, 1e-3f);
        Assert.Equal(2 * (1 + rope.Stretch), Longest(rope), 0.01f);
        // The Z axis of a particle's orientation runs along the rope, so on a hanging one it
        // points straight down.
        Assert.Equal(-1, Vector3.Transform(Vector3.UnitZ, solver!.Orientations[rope.SolverIndex(25)]).Y, 0.01f);

        pin.Enabled = false;
        Run(0.5f);
        // Half a second of free fall is 9.81 * 0.5 * 0.5 / 2 = 1.23, which puts the upper end near
        // 3.77.
        Assert.Equal(5 - 9.81f * 0.125f, rope.Places[0].Y, 0.4f);
    }

    [Fact]
    public void It_lies_on_what_stands_in_its_way()
    {
        room.AddFloor();
        SceneObject peg = new("peg");
        peg.Transform.Position = new(0, 3, 0);
        peg.Transform.WorldAngles = new(90, 0, 0);
        (peg.Add<CapsuleCollider3D>().Height, peg.Get<CapsuleCollider3D>()!.Radius) = (4, 0.3f);
        RopeBody over = Add(new(0, 3.6f, 0), 40, new(-1.5f, 0, 0), new(1.5f, 0, 0)), down = Add(new(4, 1, 0), 20, default, new(1, 0, 0));
        over.SceneObject.Active = down.SceneObject.Active = true;
        Run(4);
        // The peg's axis at 3, its radius of 0.3 and 0.1 for the rope itself, the same 0.1 at
        // which the other rope lies above the floor.
        Assert.Equal(3.4f, over.Places[20].Y, 0.05f);
        Assert.All(down.Places.ToArray(), p => Assert.Equal(0.1f, p.Y, 0.02f));
        Run(10);
        Assert.True(solver!.Resting);
        // Nothing is written to the solver here: it has to notice by itself that its support is
        // gone, although it was resting.
        peg.Transform.Position = new(0, 3, 30);
        Run(2);
        Assert.All(over.Places.ToArray(), p => Assert.InRange(p.Y, 0.08f, 0.4f)); // parts of it on others
    }

    [Fact]
    public void A_cursor_takes_it_in_and_lets_it_out()
    {
        foreach (bool atEnd in (bool[])[false, true])
        {
            // For the far end the points are listed from the bottom up, so that pin and cursor sit
            // at the top in both rounds and the free end is particle 0 in the second. The other x
            // keeps it clear of the first round's rope, which still hangs there.
            RopeBody rope = Add(new(atEnd ? 3 : 0, 5, 0), 40, atEnd ? [new(0, -2, 0), default] : [default, new(0, -2, 0)]);
            RopeBody other = Add(new(9, 0, 0), 5, default, new(1, 0, 0));
            rope.SceneObject.Add<RopePin>().at = atEnd ? 1 : 0;
            RopeCursor cursor = rope.SceneObject.Add<RopeCursor>();
            cursor.atEnd = atEnd;
            rope.SceneObject.Active = other.SceneObject.Active = true;
            // A second rope in the same solver shows whether adding or removing particles disturbs
            // a neighbour; its index is looked up anew afterwards because it may shift.
            Vector4 neighbour = solver!.Positions[other.SolverIndex(3)];
            cursor.Length = 1.234f;
            Assert.Equal(1.234f, cursor.Length, 1e-4f);
            // 40 particles make 39 pieces of 2 / 39 = 0.0513. A length of 1.234 takes 24.06 of
            // them, so 25 or 26 particles, depending on how the small remainder is kept.
            Assert.InRange(rope.ParticleCount, 25, 26);
            Assert.Equal(neighbour, solver.Positions[other.SolverIndex(3)]);
            Run(10);
            Assert.Equal(5 - 1.234f, rope.Places[atEnd ? 0 : rope.ParticleCount - 1].Y, 0.05f);
            for (int i = 0; i < 60; i++)
            {
                cursor.Length += 0.03f;
                Run(0.02f);
            }
            // 1.234 + 60 * 0.03 = 3.034, which is more than the 2 it was made with.
            Assert.Equal(3.034f, rope.RestLength, 1e-3f);
            Run(5);
            Assert.Equal(5 - 3.034f, rope.Places[atEnd ? 0 : rope.ParticleCount - 1].Y, 0.1f);
            cursor.Length = 0;
            // Even with no length left two particles remain, and resetting brings back the full
            // length from the points.
            Assert.Equal((2, 0), (rope.ParticleCount, rope.RestLength));
            Run(0.1f);
            rope.ResetParticles();
            Assert.Equal(2, rope.RestLength, 1e-4f);
        }
    }

    [Fact]
    public void Its_state_can_be_read_and_written_back_particle_by_particle()
    {
        Tangle tangle = new(World, 2, wound: 1, particles: 30);
        tangle.Run(1);
        RopeSolver from = tangle.Solver;
        (Vector4, Vector4, Quaternion, Vector4)[] state = [.. Enumerable.Range(0, from.ParticleCount)
            .Select(i => (from.Positions[i], from.Velocities[i], from.Orientations[i], from.AngularVelocities[i]))];
        tangle.Run(0.5f);
        Vector3[] then = tangle.Ropes[1].Places.ToArray();
        for (int i = 0; i < state.Length; i++)
            (from.Positions[i], from.Velocities[i], from.Orientations[i], from.AngularVelocities[i]) = state[i];
        // Brings the written positions into Places without a step, so the next line compares them
        // before anything moves.
        tangle.Ropes[1].ShowNow();
        Assert.Equal(from.Positions[tangle.Ropes[1].SolverIndex(9)].AsVector3(), tangle.Ropes[1].Places[9]);
        tangle.Run(0.5f);
        for (int i = 0; i < then.Length; i++) Assert.Equal(0, Vector3.Distance(then[i], tangle.Ropes[1].Places[i]), 0.05f);
    }

    [Fact]
    public void Ropes_may_come_and_go_and_move_with_their_objects()
    {
        RopeBody first = Add(default, 10, default, new(1, 0, 0)), second = Add(new(0, 3, 0), 12, default, new(1, 0, 0));
        first.SceneObject.Active = second.SceneObject.Active = true;
        second.SceneObject.Add<RopePin>();
        // Destroys the rope from within its own notification, in the middle of a frame. The solver
        // must close the gap: the 12 particles of the second rope then start at index 0 instead of
        // 10.
        first.Shown += r => EngineObject.DestroyNow(r.SceneObject);
        Run(0.02f);
        Assert.Equal((12, 0), (solver!.ParticleCount, second.SolverIndex(0)));
        second.Transform.Position = new(0.3f, 3, 0);
        Run(0.02f);
        Assert.Equal(0.3f, second.Places[0].X, 1e-4f);
        second.SceneObject.Active = false;
        Assert.Equal((0, 0), (solver.ParticleCount, second.ParticleCount));
        second.SceneObject.Active = true;
        Assert.Equal(new(0.3f, 3, 0), second.Places[0]);
    }

    [Fact]
    public void The_pointer_pulls_it()
    {
        Camera camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new(0, 0, -10);
        RopeBody rope = Add(new(0, 3, 0), 40, default, new(0, -3, 0));
        rope.SceneObject.Add<RopePin>();
        rope.SceneObject.Add<RopeGrip>();
        rope.SceneObject.Active = true;
        Run(0.1f);
        // The rope's lower end hangs at the origin, so this press lands just beside particle 39.
        // Frames run before the pointer moves, so that the grip takes hold there first.
        Input.Post(InputEvent.Press(Seen(0.05f, 0)));
        Run(0.1f);
        // The target is 2.83 from the pin at (0, 3), within reach of a rope 3 long.
        Input.Post(InputEvent.Move(Seen(2, 1)));
        Run(3);
        Vector3 end = rope.Places[39];
        Assert.True(Vector3.Distance(new(2, 1, 0), end) < 0.3f, $"{end}");
        Input.Post(InputEvent.Release(Seen(2, 1)));
        Run(8);
        Assert.Equal(0, rope.Places[39].X, 0.1f);

        // The pattern matches whatever comes; it only names the result so that its depth can be
        // dropped.
        Vector2 Seen(float x, float y) => camera.WorldToScreen(new(x, y, 0)) is var p ? new(p.X, p.Y) : default;
    }
}
