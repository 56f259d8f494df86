/*
 * Checks a surface laid along a spline by its effects: a ball rolls on it, rays hit it, and its
 * triangles are summed up to a volume. Lay puts the spline, the outline mesh, a renderer and a
 * collider on one object. Changed points reach mesh and collider through Rebuild, so the tests
 * change first and rebuild before they look. The last test places followers on a bare spline.
 */
namespace Engine.Tests;

public sealed class SplineMeshTests : IDisposable
{
    readonly Room room = new(false);
    Physics3D Physics => room.World.Physics3D;

    public void Dispose() => room.Dispose();

    static SplineMesh Lay(SceneObject on, ReadOnlySpan<Vector2> outline, bool closed, params Vector3[] points)
    {
        on.Add<Spline>().SetPoints(points);
        SplineMesh mesh = on.Add<SplineMesh>();
        mesh.SetOutline(outline, closed);
        on.Add<MeshRenderer>();
        on.Add<MeshCollider3D>();
        return mesh;
    }

    /// <summary>It reaches the end only if the gutter is whole, its front inside.</summary>
    [Fact]
    public void A_ball_rolls_down_a_bent_gutter()
    {
        SceneObject road = new("road") { Active = false };
        road.Transform.Position = new(5, 3, 1);
        road.Transform.LocalAngles = new(0, 70, 0);
        road.Transform.LocalScale = new(1.5f);
        // A floor 1.8 wide between two steep walls, open above. The scale of 1.5 makes it 2.7,
        // wide enough for a ball 1 across.
        Lay(road, [new(-1, 1), new(-0.9f, 0), new(0.9f, 0), new(1, 1)], closed: false,
            new(0, 0, 0), new(0, -1, 8), new(6, -2.5f, 14), new(14, -4, 12), new(18, -6, 4));
        road.Active = true;
        Spline way = road.Get<Spline>()!;
        road.Get<SplineMesh>()!.Rebuild();

        SceneObject ball = new("ball");
        ball.Transform.Position = way.Sample(1).Position + new Vector3(0, 0.6f, 0);
        ball.Add<SphereCollider3D>().Radius = 0.5f;
        ball.Add<Body3D>();
        float passed = 0;
        for (int i = 0; i < 1500 && passed < way.Length - 1; i++)
        {
            room.Run(1);
            // Finds how far along the way the ball is: tries a point at each quarter of a unit and
            // takes the nearest.
            float at = Enumerable.Range(0, (int)(way.Length * 4)).Select(n => n / 4f)
                .MinBy(d => Vector3.DistanceSquared(way.Sample(d).Position, ball.Transform.Position));
            // A ball that falls through or flies off leaves these limits. Its place may lie 0.5
            // behind the furthest so far or 2 ahead of it, and its centre, 0.5 above the floor
            // while it rolls, keeps 0.3 to 1.6 from the line.
            Assert.InRange(at, passed - 0.5f, passed + 2);
            Assert.InRange(Vector3.Distance(way.Sample(at).Position, ball.Transform.Position), 0.3f, 1.6f);
            passed = MathF.Max(passed, at);
        }
        Assert.True(passed >= way.Length - 1, $"{passed} of {way.Length}");
    }

    /// <summary>Sums up what the triangles enclose: right only if none is missing and all fronts look outwards.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_closed_outline_makes_a_whole_body(bool clockwise, bool ring)
    {
        // A square of 0.4 × 0.4 less a notch of 0.4 × 0.2 / 2: 0.16 - 0.04 = 0.12, the area that
        // the volume is checked against below.
        Vector2[] shape = [new(-0.2f, -0.2f), new(0.2f, -0.2f), new(0.2f, 0.2f), new(0, 0), new(-0.2f, 0.2f)]; // with a notch
        if (clockwise) Array.Reverse(shape);
        SceneObject rail = new("rail") { Active = false };
        Vector3[] points = [new(0, 0, 0), new(0, 0, 10), new(10, 2, 20), new(20, 2, 10)];
        SplineMesh made = Lay(rail, shape, closed: true, points);
        Spline way = rail.Get<Spline>()!;
        way.Closed = ring;
        made.PieceLength = 0.25f;
        way.Rebuild();
        Mesh mesh = made.Mesh!;
        float volume = 0;
        int[] t = mesh.Triangles;
        for (int i = 0; i < t.Length; i += 3)
        {
            (Vector3 a, Vector3 b, Vector3 c) = (mesh.Vertices[t[i]], mesh.Vertices[t[i + 1]], mesh.Vertices[t[i + 2]]);
            // The signed volume of the pyramid from the origin to this triangle: positive if its
            // front looks away from the origin, negative if towards it, so what lies outside the
            // body cancels out.
            volume += Vector3.Dot(a, Vector3.Cross(b, c)) / 6;
            Vector3 front = Vector3.Normalize(Vector3.Cross(b - a, c - a));
            // 0.8 allows about 37 degrees between a face and its normals. Normals averaged over a
            // right-angled corner would be 45 degrees off and give 0.71, so such edges must stay
            // sharp.
            for (int n = 0; n < 3; n++) Assert.InRange(Vector3.Dot(front, mesh.Normals[t[i + n]]), 0.8f, 1.001f);
        }
        Assert.Equal(0.12f * way.Length, volume, 0.02f * way.Length);
        Assert.Same(mesh, rail.Get<MeshRenderer>()!.SharedMesh);
    }

    [Fact]
    public void A_changed_spline_is_seen_and_touched_on_request_also_while_hidden()
    {
        SceneObject road = new("road");
        SplineMesh mesh = Lay(new SceneObject("surface", road.Transform), [new(-1, 0), new(1, 0)], false, default, new(0, 0, 10));
        Spline way = mesh.Get<Spline>()!;
        way.Rebuild();
        Assert.Equal(4, mesh.Mesh!.Vertices.Length); // a straight stretch is one piece
        Assert.Equal((true, false), (Solid(5), Solid(15)));

        road.Active = false;
        // New points alone change neither mesh nor collider, not even when the object is shown
        // again. That takes Rebuild, which also works while it is hidden.
        way.SetPoints([new(0, 0, 10), new(0, 0, 20)]);
        road.Active = true;
        Assert.Equal((true, false), (Solid(5), Solid(15)));
        road.Active = false;
        way.Rebuild();
        Assert.Equal((false, false), (Solid(5), Solid(15)));
        Assert.Equal(15, mesh.Mesh.Bounds.Center.Z);
        road.Active = true;
        Assert.Equal((false, true), (Solid(5), Solid(15)));

        SceneObject copy = EngineObject.Copy(mesh.SceneObject)!; // has a mesh of its own
        copy.Transform.Position = new(50, 0, 0);
        EngineObject.DestroyNow(road);
        Assert.Equal((false, true), (Solid(15), Solid(15, 50)));
        Assert.True(copy.Get<MeshRenderer>()!.SharedMesh is { Alive: true });

        // The ray starts 5 above the ground and goes 10 down, so it crosses the strip, which lies
        // at height 0.
        bool Solid(float z, float x = 0) => Physics.RayCast(new(x, 5, z), -Vector3.UnitY, out _, 10);
    }

    [Fact]
    public void A_follower_stands_at_any_distance()
    {
        SceneObject road = new("road"), rider = new("rider", new SceneObject("group").Transform);
        road.Transform.Position = new(0, 1, 0);
        road.Transform.LocalAngles = new(0, 90, 0); // leads to the right
        Spline way = road.Add<Spline>();
        way.SetPoints([default, new(0, 0, 10)]);
        rider.Transform.Parent!.Position = new(7, 7, 7);
        SplineFollower follower = rider.Add<SplineFollower>();
        follower.Distance = 4;
        follower.Spline = way;
        // Distances beyond the way stop at its ends: -3 gives 0 and 30 gives 10. The road is
        // turned by 90 degrees, so the distance along it is x in the world.
        foreach ((float distance, float x) in ((float, float)[])[(4, 4), (7.5f, 7.5f), (-3, 0), (30, 10)])
        {
            follower.Distance = distance;
            Assert.Equal(0, Vector3.Distance(new(x, 1, 0), rider.Transform.Position), 1e-4f);
            Assert.Equal(0, Vector3.Distance(Vector3.UnitX, rider.Transform.Forward), 1e-4f);
        }
        road.Transform.Position = new(0, 2, 0);
        room.Run(2);
        Assert.Equal(1, rider.Transform.Position.Y, 1e-4f); // nobody told it
        follower.Stand();
        Assert.Equal(2, rider.Transform.Position.Y, 1e-4f);

        SplineFollower rung = new SceneObject("rung", road.Transform).Add<SplineFollower>(); // on the one above it
        rung.Distance = 6;
        Assert.Equal(0, Vector3.Distance(new(6, 2, 0), rung.Transform.Position), 1e-4f);
    }
}
