/*
 * Checks the picture taken of a hero, the track that flies it to a target, and the cameras that
 * glide and lean in. The constructor builds a small field with one hero at height -2 and another
 * at 2, and gives the first a frame mesh that sets the size of his picture. Snapshot hands out the
 * same picture while the hero's card stays the same, so a test and the track it plays share one
 * plane. Tests step the world by hand and compare positions, alpha and callbacks with worked
 * values.
 */
using ContentBuilder;
using Ostra.Base;

namespace Battle.Tests;

/// <summary>A hero's picture that flies to somebody else, and the camera that follows.</summary>
public sealed class FlightTests : IDisposable
{
    readonly World world = new();
    readonly SceneObject root;
    readonly BattleActorNode own, other;
    readonly Director director = new SceneObject("skill").Add<Director>();

    /// <summary>
    /// The frame is a rectangle of 3 by 2 units around the origin. Its corners give the picture its
    /// size and its texture coordinates.
    /// </summary>
    public FlightTests()
    {
        Config.EnableMoveAttackBehaviour = true;
        Effects.Layers(world);
        root = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object>
              <NodeSnapshotManager snapshotCamera="#camera"/>
              <object name="camera"><Camera orthographic="true"/></object>
              <object name="own" position="0 -2"><BattleActorNode Frame="#frame" snapshotManager="#/" torward="0 1 0"/></object>
              <object name="frame" position="0 -2" active="false"><MeshRenderer/></object>
              <object name="other" position="0 2"><BattleActorNode/></object>
            </object>
            """));
        (own, other) = (root.Transform.Find("own")!.Get<BattleActorNode>()!, root.Transform.Find("other")!.Get<BattleActorNode>()!);
        own.Frame!.Get<MeshRenderer>()!.SharedMesh = new()
        {
            Vertices = [new(-1.5f, -1, 0), new(-1.5f, 1, 0), new(1.5f, 1, 0), new(1.5f, -1, 0)], Triangles = [0, 1, 2, 2, 3, 0],
        };
        own.card = Effects.Hero(own);
    }

    /// <summary>
    /// The movement switch is static and would reach into other tests if it stayed on.
    /// </summary>
    public void Dispose()
    {
        Config.EnableMoveAttackBehaviour = false;
        world.Dispose();
    }

    /// <summary>
    /// Reading this takes a snapshot or returns the one that is held; it isn't a stored value.
    /// </summary>
    SnapshotInfo Picture => own.snapshotManager!.Snapshot(own, true)!;

    [Fact]
    public void A_picture_belongs_to_the_hero_who_was_there()
    {
        // A frame of 3 by 2 units gives 300 by 200 pixels, which is 100 pixels to a unit.
        SnapshotInfo first = Picture;
        Assert.Equal((300, 200), (first.renderTexture!.Width, first.renderTexture.Height));
        Assert.Equal([new(0, 0), new(0, 1), new(1, 1), new(1, 0)], first.mesh!.UV2);
        Assert.Equal([new(0, 0), new(0, 1), new(1, 1), new(1, 0)], first.mesh.UV);
        Assert.Same(first, Picture);
        // A new card makes the held picture outdated, so the next snapshot is another one. The
        // step lets the old plane leave the field, and a single plane remains.
        own.card = Effects.Hero(own);
        Assert.NotSame(first, Picture);
        world.Step(0.02);
        Assert.Single(Planes);
        own.snapshotManager!.Clear();
        world.Step(0.02);
        Assert.Empty(Planes);
    }

    SceneObject[] Planes => [.. root.Transform.Children.ToArray().Select(t => t.SceneObject).Where(o => o.Name == "frame(Clone)")];

    [Fact]
    public void Corners_are_found_however_the_triangles_are_written()
    {
        foreach (int[] triangles in (int[][])[[0, 1, 2, 2, 3, 0], [0, 1, 2, 0, 2, 3], [1, 2, 3, 3, 0, 1]])
        {
            Vector2[] found = NodeSnapshotManager.CornersOf(triangles);
            // Four different corners, with 0 to 1 and 1 to 2 exactly one side apart. Had two
            // opposite corners been mistaken for neighbours, the length would be about 1.41.
            Assert.Equal(4, found.Distinct().Count());
            Assert.Equal(1, (found[1] - found[0]).Length()); // whoever stands beside another does so in the picture
            Assert.Equal(1, (found[2] - found[1]).Length());
        }
    }

    [Fact]
    public void The_picture_flies_there_and_back_and_the_hero_is_seen_again_however_it_ends()
    {
        // The clip runs from 0.2 to 1.2. The curve is 0 at both ends and 1 in the middle, so the
        // picture is at -2 at time 0.2, at the target's 2 at time 0.7, and back at the end. The
        // alpha curve stays 0 and hides the hero himself meanwhile.
        MoveAttackClip clip = new() { start = 0.2, duration = 1, template = new() { moveAttackConfig = new() } };
        clip.template.moveAttackConfig!.moveCurve = new(new(0, 0), new(0.5f, 1), new(1, 0));
        clip.template.moveAttackConfig.innerAlphaCurve = new(new CurveKey(0, 0));
        MoveAttackTrack track = new() { clips = [clip], source = own, dest = [other], targetPosSet = [6] };
        director.Bind(track, own.Transform);
        director.Play(new() { tracks = [track] });
        SceneObject plane = Picture.displayGameObject!;
        Assert.Equal("- 1", Look()); // he still moves by himself
        Assert.Equal("-2 0", LookAt(0.2));
        Assert.Equal("2 0", LookAt(0.7));
        // Stopping in mid-flight has to undo the same things as the natural end does: the plane is
        // hidden and the hero's alpha is 1 again.
        director.Stop();
        Assert.Equal("- 1", Look());

        director.Play();
        Assert.Equal("2 0", LookAt(0.7));
        Assert.Equal("- 1", LookAt(2));

        // Steps until the time is reached or the director has ended, so asking for 2 stops soon
        // after 1.2. The small margin keeps rounding from adding a step.
        string LookAt(double time)
        {
            while (director.Playing && director.Time < time - 0.001) world.Step(0.1);
            return Look();
        }

        // Gives the height of the plane, or "-" while it is hidden, and then the alpha of the
        // hero's own sprite.
        string Look() => $"{(plane.Active ? $"{plane.Transform.Position.Y:0.#}" : "-")} {own.card!.sprites[0].Color.A}";
    }

    [Fact]
    public void A_camera_glides_in_real_time_and_calls_back_once()
    {
        Controller.CameraController camera = new SceneObject("camera").Add<Controller.CameraController>();
        List<string> heard = [];
        camera.SetPosition(0, 0, -10);
        Clock.Scale = 0;
        // The clock stands still, yet after one of two seconds the camera is halfway, at (5, 2.5).
        // The next move starts from there and replaces this one, whose callback is therefore not
        // heard. The depth of -10 is kept throughout.
        camera.MoveTo(10, 5, 2, () => heard.Add("never"));
        Step(1);
        Assert.Equal(new Vector3(5, 2.5f, -10), camera.Transform.Position);
        camera.MoveTo(5, 4.5f, 1, () => heard.Add("there"));
        Step(1);
        Assert.Equal(new Vector3(5, 4.5f, -10), camera.Transform.Position);
        // A duration of 0 moves the camera and calls back before MoveTo returns.
        camera.MoveTo(1, 2, 0, () => heard.Add("at once"));
        Assert.Equal(new Vector3(1, 2, -10), camera.Transform.Position);
        Assert.Equal(["there", "at once"], heard);
        Clock.Scale = 1;

        // An eighth of a second is exact in binary, so eight steps make exactly one second and
        // positions can be compared without tolerance.
        void Step(double seconds) { for (double t = 0; t < seconds; t += 0.125) world.Step(0.125); }
    }

    [Fact]
    public void The_camera_leans_in_while_the_bars_fade_and_is_home_again_after_the_battle()
    {
        world.Drawing.ScreenSize = new(720, 1280);
        SceneObject view = EngineObject.Copy(Markup.Make<SceneObject>("""
            <object>
              <BattleComponentHub battleCamera="#view/camera"/>
              <object name="view">
                <Controller.CameraController/><BattleCloseUp bars="#bars ElementGroup" zoom="1.25" way="0.5"/>
                <object name="camera" position="0 0 -50"><Camera orthographic="true"/></object>
              </object>
              <object name="bars"><Canvas/><ElementGroup/></object>
            </object>
            """));
        BattleComponentHub hub = view.Get<BattleComponentHub>()!;
        hub.Enabled = false;
        BattleCloseUp camera = hub.battleCamera!.GetInParents<BattleCloseUp>()!;
        camera.Far(0);
        // Half of 1280 pixels at 100 to a unit is 6.4.
        Assert.Equal("0 6.4 1", Look());
        camera.Near(other, 0.4f);
        for (int i = 0; i < 10; i++) world.Step(0.05);
        // Near goes half of the way to the hero at height 2, which is 1, and divides the size by
        // the zoom: 6.4 / 1.25 = 5.12. The bars have faded out.
        Assert.Equal("1 5.12 0", Look());
        camera.Far(0.4f);
        world.Step(0.2);
        // The battle ends while the camera is only halfway home; it must still arrive there, with
        // the bars visible again.
        hub.NotifyBattleEnd();
        for (int i = 0; i < 10; i++) world.Step(0.05);
        Assert.Equal("0 6.4 1", Look());

        string Look() => $"{hub.battleCamera!.Transform.Position.Y:0.##} {hub.battleCamera.OrthographicSize:0.##} {camera.bars!.Alpha:0.##}";
    }
}
