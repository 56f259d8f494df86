/*
 * Lets path agents walk over a floor that a wall at z = 0 cuts in two, with a doorway as the way
 * through. The constructor builds the scene for a test; the test places agents at negative z,
 * gives them a Destination beyond the wall and calls Run, which steps the world 60 times a second.
 * The checks read where the agents ended, mostly through Away, which leaves height out.
 */
namespace Engine.Tests;

public sealed class PathTests : IDisposable
{
    readonly World world = new();
    readonly PathGround ground;

    public PathTests()
    {
        // The floor's upper side is at y = 0. The path ground is added before the walls exist, yet
        // the ways must lead round them, and round a door that comes and goes later.
        ground = Box("floor", new(0, -0.5f, 0), new(20, 1, 20)).Add<PathGround>();
        Box("left", new(-5.5f, 1, 0), new(9, 2, 0.5f));
        Box("right", new(5.5f, 1, 0), new(9, 2, 0.5f)); // a door of 2 units is between them
        Box("lintel", new(0, 2.5f, 0), new(20, 1, 0.5f));
    }

    public void Dispose() => world.Dispose();

    static SceneObject Box(string name, Vector3 at, Vector3 size)
    {
        SceneObject o = new(name);
        o.Transform.Position = at;
        o.Add<BoxCollider3D>().Size = size;
        return o;
    }

    /// <param name="body">None: the agent moves its object itself.</param>
    static PathAgent Agent(Vector3 at, BodyKind? body = null)
    {
        SceneObject o = new("agent");
        o.Transform.Position = at;
        if (body is { } kind)
        {
            // The capsule's middle lies 0.5 above the object, so an agent that stands on the floor
            // has its own position at about y = 0.
            CapsuleCollider3D shape = o.Add<CapsuleCollider3D>();
            (shape.Radius, shape.Height, shape.Offset, shape.Friction) = (0.28f, 1, new(0, 0.5f, 0), 0);
            Body3D b = o.Add<Body3D>();
            (b.Kind, b.FreezeRotation) = (kind, Axes.All);
        }
        return o.Add<PathAgent>();
    }

    void Run(float seconds)
    {
        for (int i = 0; i < seconds * 60; i++) world.Step(1 / 60.0);
    }

    static float Away(PathAgent a, Vector3 from) =>
        new Vector2(a.Transform.Position.X - from.X, a.Transform.Position.Z - from.Z).Length();

    [Theory]
    [InlineData(null)]
    [InlineData(BodyKind.Kinematic)]
    [InlineData(BodyKind.Dynamic)]
    public void An_agent_walks_round_a_wall_at_its_speed(BodyKind? kind)
    {
        PathAgent a = Agent(new(-7, 0, -6), kind);
        (a.Speed, a.Destination) = (5, new(-7, 0, 6));
        Run(1);
        Assert.InRange(Vector3.Distance(a.Transform.Position, new(-7, 0, -6)), 4.2f, 5.1f);
        Run(3); // the straight way leads through the wall, the one through the door is some 18 units long
        // Four seconds at speed 5 make 20 units, just enough for the way through the door.
        Assert.True(a.Arrived, $"{a.Transform.Position}");
        Assert.InRange(Away(a, new(-7, 0, 6)), 0, 0.1f);
        Assert.InRange(a.Transform.Position.Y, -0.1f, 0.1f);
    }

    [Fact]
    public void A_closed_door_leads_as_near_as_can_be_until_it_opens()
    {
        SceneObject door = Box("door", new(0, 1, 0), new(2, 2, 0.5f));
        PathAgent a = Agent(new(0, 0, -6)), late = Agent(new(3, 0, -6));
        a.Destination = new(0, 0, 3);
        late.Enabled = false;
        Run(3);
        Assert.True(a.Arrived);
        // The door's near face is at z = -0.25. The agent counts as arrived in front of it, though
        // its destination is at z = 3.
        Assert.InRange(a.Transform.Position.Z, -1, -0.5f);

        door.Active = false;
        late.Enabled = true;
        a.Destination = late.Destination = new(0, 0, 3);
        Run(1);
        late.Enabled = false; // lets go, and forgets
        Vector3 left = late.Transform.Position;
        late.Enabled = true;
        Run(3);
        Assert.InRange(Away(a, new(0, 0, 3)), 0, 0.1f);
        // Enabling it again doesn't resume the walk: the destination went with the disabling.
        Assert.Equal(left, late.Transform.Position);
        Assert.Null(late.Destination);
    }

    [Theory]
    [InlineData(null)]
    [InlineData(BodyKind.Dynamic)]
    public void A_hundred_get_through_a_door(BodyKind? kind)
    {
        List<PathAgent> all = [];
        for (int i = 0; i < 100; i++)
        {
            PathAgent a = Agent(new(i % 10 * 0.8f - 4, 0, i / 10 * 0.8f - 9), kind);
            // Ten rows of ten, 0.8 apart, each agent sent 10.5 units straight ahead: the first
            // from z = -9 to 1.5, the last from -1.8 to 8.7.
            a.Destination = new(i % 10 * 0.8f - 4, 0, i / 10 * 0.8f + 1.5f);
            all.Add(a);
        }
        float closest = float.MaxValue;
        // Ends early once all are there, at the latest after 400 rounds of 0.1 seconds.
        for (int i = 0; i < 400 && !all.TrueForAll(IsThere); i++)
        {
            Run(0.1f);
            foreach (PathAgent a in all)
                foreach (PathAgent b in all)
                    if (a != b) closest = MathF.Min(closest, Away(a, b.Transform.Position));
        }
        Assert.True(all.TrueForAll(IsThere));
        // Two capsules of radius 0.28 touch at 0.56, so 0.4 leaves room for some overlap in the
        // crush.
        Assert.InRange(closest, kind == null ? 0 : 0.4f, 0.9f); // bodies don't stand in one another

        // Reads the destination of agents that arrived long ago, so it must stay set after
        // arrival.
        static bool IsThere(PathAgent a) => Away(a, a.Destination!.Value) < 0.5f;
    }
}
