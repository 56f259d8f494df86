/*
 * Digs in a block of earth by posting pointer events and compares what the colliders say with what
 * the picture's mask says. The constructor opens a level whose ground is 600 by 400 units around
 * (100, -50), so it covers x from -200 to 400 and y from -250 to 150. Drag turns points of the
 * level into input and then waits some steps, after which At reads the outlines and Pictured reads
 * the mask. Both are looked up anew at each use, because digging changes the number of outlines.
 */
using Clipper2Lib;
using Kestrin;

namespace MiniGames.Tests.ArmyDrawing;

/// <summary>Digging. A pixel of the screen is a unit of the level, whose camera stands on its head.</summary>
public sealed class GroundTests : IDisposable
{
    readonly Host host = new();
    readonly KestrinEnter game = new();

    public GroundTests()
    {
        // With a height of 1080 and an orthographic size of 540, a unit of the level is a pixel,
        // which OnScreen relies on.
        host.World.Drawing.ScreenSize = new(1920, 1080);
        host.Open(game, """
            <object name="Level">
              <WembricMain/><GrassGameController MainCamera="#camera"/>
              <object name="camera" rotation="0 0 180"><Camera orthographic="true" orthographicSize="540" near="-100"/></object>
              <object name="earth"><GrassInitDigHole/>
                <object name="ground" position="100 -50 0">
                  <GrassEntity Size="600 400" BigGrass="#earth/ground/picture" ColliderRoot="#earth/ground/edges" BrushRoot="#earth/ground/brush" GrassPrefab="#tuft"/>
                  <object name="picture"><SpriteRenderer/></object><object name="edges"/><object name="brush"/>
                </object>
              </object>
              <object name="tuft"/>
            </object>
            """);
        host.Step(4);
    }

    public void Dispose() => host.Dispose();

    GrassEntity Ground => game.gameObj!.GetInChildren<GrassEntity>()!;
    ChainCollider2D[] Outlines => Ground.GetAllInChildren<ChainCollider2D>();
    Texture Mask => Ground.BigGrass!.Get<SpriteRenderer>()!.Material!.GetTexture("_Mask")!;

    /// <summary>
    /// The half turn of the camera reverses both axes about the middle of the screen: (100, -50) in
    /// the level is the pixel (860, 590).
    /// </summary>
    static Vector2 OnScreen(Vector2 world) => new Vector2(960, 540) - world;

    /// <summary>
    /// With a single place it is a mere press and release. Otherwise each move gets a step of its
    /// own; tests that need several events within one step post them themselves.
    /// </summary>
    void Drag(params Vector2[] places)
    {
        Input.Post(InputEvent.Press(OnScreen(places[0])));
        host.Step();
        foreach (Vector2 place in places[1..])
        {
            Input.Post(InputEvent.Move(OnScreen(place)));
            host.Step();
        }
        Input.Post(InputEvent.Release(OnScreen(places[^1])));
        host.Step(10);
    }

    /// <summary>By the colliders: whether there is earth, and how far the nearest edge is.</summary>
    (bool Earth, float Edge) At(Vector2 world)
    {
        // The outline points are relative to the ground, which stands at (100, -50).
        Vector2 p = world - new Vector2(100, -50);
        bool inside = false;
        float edge = float.MaxValue;
        // Edges are taken only between neighbouring points, so a closed outline has to repeat its
        // first point at the end. That is why an untouched block counts 5 points and not 4.
        foreach (ChainCollider2D outline in Outlines)
            for (int i = 1; i < outline.Points.Length; i++)
            {
                Vector2 a = outline.Points[i - 1], b = outline.Points[i];
                // Even-odd rule over all outlines together: a point in a hole crosses the block's
                // edge and the hole's edge and ends up outside. Comparing with > on both ends
                // counts a shared corner once and skips level edges, which would divide by zero.
                if (a.Y > p.Y != b.Y > p.Y && p.X < a.X + (p.Y - a.Y) * (b.X - a.X) / (b.Y - a.Y)) inside = !inside;
                // Clamping keeps the nearest point on the segment itself, not on the line that
                // extends it.
                float t = Math.Clamp(Vector2.Dot(p - a, b - a) / (b - a).LengthSquared(), 0, 1);
                edge = MathF.Min(edge, Vector2.Distance(p, Vector2.Lerp(a, b, t)));
            }
        return (inside, edge);
    }

    bool Pictured(Vector2 world)
    {
        // The mask's origin is a corner of the block, hence half the size is added: the centre
        // (100, -50) becomes pixel (300, 200). Alpha 0 means earth, and places beyond the mask
        // count as air.
        Vector2 pixel = world - new Vector2(100, -50) + new Vector2(300, 200);
        return pixel.X >= 0 && pixel.X < 600 && pixel.Y >= 0 && pixel.Y < 400 && Mask.GetPixel((int)pixel.X, (int)pixel.Y).A == 0;
    }

    [Fact]
    public void The_picture_and_the_outlines_show_the_same_ground()
    {
        Drag(new Vector2(90, -300), new(90, -250), new(95, -150), new(60, -60), new(-30, -20), new(-120, 40), new(-260, 60));
        Drag(new Vector2(280, 60));
        int earth = 0, air = 0;
        for (int y = -249; y < 150; y += 3)
            for (int x = -199; x < 400; x += 3)
            {
                (bool expected, float edge) = At(new(x, y));
                // Within 2 units of an edge, whole pixels and straight outline pieces may
                // disagree, so such points are not compared.
                if (edge < 2) continue;
                Assert.True(expected == Pictured(new(x, y)),
                    $"at {x} {y}, {edge:0.0} from the edge, there is {(expected ? "earth" : "air")} but the picture shows none");
                if (expected) earth++;
                else air++;
            }
        // Makes sure that the loop has compared plenty of both kinds and has not skipped its way
        // to success.
        Assert.True(earth > 5000 && air > 2000);
        Assert.Equal(3, Outlines.Length); // both sides of the channel, and the hole
    }

    [Fact]
    public void Only_what_the_finger_reaches_is_dug()
    {
        // The block ends at x = 400.
        Drag(new Vector2(481, 0));
        Assert.Equal(5, Outlines[0].Points.Length);
        Drag(new Vector2(479, 0));
        Assert.True(Outlines[0].Points.Length > 5);

        // Quickly: all of the way, to where it is let go.
        Input.Post(InputEvent.Press(OnScreen(new(-150, 0))));
        host.Step();
        // The move and the release arrive in the same step, at different places. The points
        // checked lie 60 beside the way, so digging only round the three posted places would fail:
        // x = -80 is 92 away from the nearest of them.
        Input.Post(InputEvent.Move(OnScreen(new(0, 0))));
        Input.Post(InputEvent.Release(OnScreen(new(50, 0))));
        host.Step(10);
        for (int x = -150; x <= 50; x += 10) Assert.False(Pictured(new(x, 60)), $"at {x}");

        // Slowly, a pixel a frame.
        Assert.True(Pictured(new(200, 100)));
        // Runs from y = -10 to 49. The point at y = 100 is out of reach at the start and 51 away
        // at the end, so very small moves have to count as well.
        Drag([.. Enumerable.Range(0, 60).Select(i => new Vector2(200, i - 10))]);
        Assert.False(Pictured(new(200, 100)));

        // Round a corner that no picture showed.
        Assert.True(Pictured(new(380, -230)));
        // Press, corner and release come within one step. A short cut from start to end would
        // leave the corner standing and would dig (120, -120), which is about 70 from that line
        // but 120 from the true way.
        Input.Post(InputEvent.Press(OnScreen(new(-190, -240))));
        Input.Post(InputEvent.Move(OnScreen(new(390, -240))));
        Input.Post(InputEvent.Release(OnScreen(new(390, 140))));
        host.Step(10);
        Assert.False(Pictured(new(380, -230)));
        Assert.True(Pictured(new(120, -120)));
    }

    [Fact]
    public void Who_stands_in_a_hole_stays_there_however_long_the_first_picture_takes()
    {
        SceneObject level = EngineObject.Copy(Host.Make("""
            <object name="level" position="0 2000 0"><GrassInitDigHole/>
              <object name="hole"><GrassHoleConfig Radius="200"/></object>
              <object name="ground">
                <GrassEntity Size="600 400" BigGrass="#ground/picture" ColliderRoot="#ground/edges" BrushRoot="#ground/brush"/>
                <object name="picture"><SpriteRenderer/></object><object name="edges"/><object name="brush"/>
              </object>
              <object name="soldier" position="0 75 0"><Body2D gravityScale="100"/><CircleCollider2D radius="15"/></object>
            </object>
            """, game))!;
        // One long first step of 0.3 s gives the soldier time to fall before the hole has its
        // edges. As y runs down, falling through would take him far beyond 90.
        host.World.Step(0.3);
        host.Step(50);
        Assert.InRange(level.Transform.Find("soldier")!.LocalPosition.Y, 75, 90);
    }

    [Fact]
    public void A_press_on_a_button_digs_nothing_however_far_it_is_dragged()
    {
        // The button takes up 100 by 100 pixels in the middle of the screen, which is the point
        // (0, 0) of the level. The first drag starts on it and leaves it; the second starts at x =
        // 100, outside, and digs.
        SceneObject screen = new("screen");
        screen.Add<Canvas>();
        screen.Add<CanvasRayCaster>();
        SceneObject button = new("button", screen.Transform, layout: true);
        button.Layout!.Size = new(100, 100);
        button.Add<Image>();
        host.Step(2);
        Drag(new Vector2(0, 0), new(100, 0), new(200, 0), new(300, 0));
        Assert.Equal(5, Outlines[0].Points.Length);
        Drag(new Vector2(100, 0), new(200, 0), new(300, 0));
        // The channel reaches from x = 20 to 380 and touches no side of the block, so it adds one
        // outline to the block's own.
        Assert.Equal(2, Outlines.Length);
    }

    [Fact]
    public void Grass_grows_along_what_was_dug_and_outlives_its_ground()
    {
        Transform edges = Ground.ColliderRoot!.Transform;
        List<Transform> Tufts() => [.. edges.Children.ToArray().Where(c => c.SceneObject.Name == "tuft(Clone)")];
        Assert.Empty(Tufts());
        Drag(new Vector2(100, -50));
        Vector3[] places = [.. Tufts().Select(t => t.LocalPosition)];
        Assert.True(places.Length > 5);
        // Neighbouring tufts keep more than 40 units apart; the check relies on the children being
        // in the order in which they grew.
        for (int i = 1; i < places.Length; i++) Assert.True(Vector3.Distance(places[i - 1], places[i]) > 40);

        SceneObject tuft = Tufts()[0].SceneObject;
        // Tufts hang below the ground's edges, yet destroying the ground must not leave dead ones
        // in the pool. Asking 200 times goes through whatever it still holds.
        EngineObject.DestroyNow(Ground.SceneObject);
        for (int i = 0; i < 200; i++) Assert.True(GrassObjectPool.Me.GetObj("tuft")!.Alive);
    }

    [Fact]
    public void A_ground_that_is_dug_away_is_no_obstacle()
    {
        // Presses 60 apart leave no point further than about 42 from one of them, well within the
        // reach of 80, so nothing of the block can remain.
        for (int y = -230; y <= 140; y += 60)
            for (int x = -180; x <= 390; x += 60) Drag(new Vector2(x, y));
        Assert.Empty(Outlines);
        Assert.False(host.World.Physics2D.LineCast(new(-300, -50), new(500, -50), out _));
    }

    [Fact]
    public void An_outline_that_meets_itself_is_split()
    {
        Assert.Equal((43, 27), (GroundShape.Circle(default, 80).Count, GroundShape.Circle(default, 50).Count));
        // Two squares that share a corner, in one path.
        Paths64 loops = [];
        // The path comes through (10, 10) twice, and there it must be cut into two loops of four
        // points.
        GroundShape.Split([new(0, 0), new(10, 0), new(10, 10), new(20, 10), new(20, 20), new(10, 20), new(10, 10), new(0, 10)], loops);
        Assert.Equal([4, 4], loops.Select(l => l.Count));
        // The sign of Clipper's area depends on the direction of the loop, so only its size is
        // compared: 10 * 10.
        Assert.All(loops, l => Assert.Equal(100, Math.Abs(Clipper.Area(l))));
    }
}
