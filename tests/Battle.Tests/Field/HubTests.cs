/*
 * Checks that camera size, rows, click areas and bars fit the screen's shape, and that nothing
 * adds up when the field is used again. The markup holds one position on the upper side and one on
 * the lower, each with a node, a mask cell and a bar. Tests set the screen size, and Look steps
 * one frame so that the hub can react, then writes down the heights. HasNotchScreen is static and
 * has to be reset after each test.
 */
using ContentBuilder;

namespace Battle.Tests;

/// <summary>A field with a row on each side and a bar for each, on screens of many shapes.</summary>
public sealed class HubTests : IDisposable
{
    /// <summary>
    /// The mask is turned by 180 degrees, so its cells carry the opposite sign: a cell at -1 lies
    /// at 1 in the world, right over node 6. Bars are placed in pixels, and 200 of them match the
    /// height of 2 units of their row.
    /// </summary>
    const string markup = """
        <object>
          <BattleComponentHub battleCamera="#Camera" actorManager="#/" hudManager="#CanvasHud"/>
          <BattleActorManager nodeList="#Node/down/0; #Node/up/6"/>
          <object name="Camera"><Camera orthographic="true"/></object>
          <object name="Mask" rotation="0 180 0">
            <object name="up" position="0 2"><object name="6" position="-1 0" rotation="0 180 0"><MeshRenderer/></object></object>
            <object name="down" position="0 -2"><object name="0" position="1 0" rotation="0 180 0"><MeshRenderer/></object></object>
          </object>
          <object name="Node">
            <object name="up" position="0 2"><object name="6" position="1 0"><BattleActorNode Mask="#Mask/up/6"/></object></object>
            <object name="down" position="0 -2"><object name="0" position="-1 0"><BattleActorNode Mask="#Mask/down/0"/></object></object>
            <object name="middle" position="3 0"/>
          </object>
          <object name="CanvasHud">
            <Canvas mode="Camera" camera="#Camera"/><CanvasScaler referenceSize="720 1280"/>
            <BattleHudManager><style><BattleHudStyle/></style></BattleHudManager>
            <object name="6" position="100 200"><BattleHud/></object>
            <object name="0" position="-100 -200"><BattleHud/></object>
          </object>
          <object name="CanvasTalkingBubble"><Canvas/></object>
        </object>
        """;

    readonly World world = new();
    readonly BattleComponentHub hub;

    /// <summary>
    /// The bars' own updates are switched off, as they have no images to draw. The cells get a
    /// square that reaches one unit to each side, which is the area where a node is found.
    /// </summary>
    public HubTests()
    {
        hub = EngineObject.Copy(Markup.Make<SceneObject>(markup)).Get<BattleComponentHub>()!;
        foreach (BattleHud hud in hub.hudManager!.huds) hud.Enabled = false; // there are no bars
        Mesh square = new() { Vertices = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)], Triangles = [0, 1, 2, 0, 2, 3] };
        foreach (MeshRenderer cell in hub.GetAllInChildren<MeshRenderer>()) cell.SharedMesh = square;
    }

    public void Dispose()
    {
        Ostra.Base.UtilityTool.HasNotchScreen = null;
        world.Dispose();
    }

    /// <summary>The camera's size, the heights of the upper, lower and middle row, and of the bars.</summary>
    string Look()
    {
        world.Step(0.02);
        float[] rows = [.. hub.Transform.Find("Node")!.Children.ToArray().Select(row => row.Position.Y)];
        float[] bars = [.. hub.hudManager!.huds.Select(hud => hud.Transform.Position.Y)];
        // The mask's rows must move along with the nodes' rows, otherwise a click would find the
        // wrong place.
        Assert.Equal(rows[..2], hub.Transform.Find("Mask")!.Children.ToArray().Select(row => row.Position.Y));
        // The node is found by its cell, which ends 1 above the row's centre: 0.9 is inside, 1.1
        // is outside. It answers with 1, its place in nodeList, although its object is named 6.
        Assert.Equal(1, hub.actorManager!.GetNodeAtPosition(1, rows[0] + 0.9f)!.Position);
        Assert.Null(hub.actorManager.GetNodeAtPosition(1, rows[0] + 1.1f));
        return $"{hub.battleCamera!.OrthographicSize:0.##} | {Written(rows)} | {Written(bars)}";

        static string Written(float[] heights) => string.Join(' ', heights.Select(static y => $"{y:0.##}"));
    }

    [Fact]
    public void Rows_and_bars_follow_the_screen_and_come_back()
    {
        (Vector2 Screen, bool Notch, string Expected)[] table =
        [
            (new(720, 1280), false, "6.4 | 2 -2 0 | 2 -2"),
            (new(720, 1440), false, "7.2 | 2.8 -2.8 -0.8 | 2.8 -2.8"),
            (new(360, 1280), false, "12.8 | 8.4 -8.4 -6.4 | 8.4 -8.4"),
            (new(1280, 720), false, "6.4 | 2 -2 0 | 2 -2"),
            (new(720, 1280), true, "6.4 | 1.5 -2 0 | 1.5 -2"),
            (new(720, 1280), false, "6.4 | 2 -2 0 | 2 -2"),
        ];
        // The width of 720 pixels must stay visible, so a narrower screen needs a larger size: 3.6
        // * 1280 / 360 = 12.8. What exceeds 6.4 is added to the upper row and taken from the
        // others, so 2 becomes 8.4 and 0 becomes -6.4. A wider screen stays at 6.4, and a notch
        // lowers the upper row by 0.5. The last entry repeats the first to show that shifts don't
        // pile up.
        foreach ((Vector2 screen, bool notch, string expected) in table)
        {
            Ostra.Base.UtilityTool.HasNotchScreen = () => notch;
            world.Drawing.ScreenSize = screen;
            hub.SceneObject.Active = false; // as the pool does it between battles
            hub.SceneObject.Active = true;
            Assert.Equal(expected, Look());
            // Twice the size has the same shape, so the expected text holds without activating the
            // hub again.
            world.Drawing.ScreenSize = screen * 2; // the window grows while it plays
            Assert.Equal(expected, Look());
        }
    }

    [Fact]
    public void A_skill_that_moved_a_bar_while_the_window_changed_leaves_it_in_its_place()
    {
        world.Drawing.ScreenSize = new(720, 1280);
        Look();
        Role role = new(null) { director = new SceneObject("hero").Add<Director>() };
        hub.player = new SceneObject("player").Add<BattlePlayer>();
        hub.player.roles[1] = role;
        // The timeline lasts a second and the frames below take far less, so the hero counts as
        // busy until he is stopped.
        role.director.Play(new Timeline { duration = 1 });
        Vector3 before = hub.hudManager!.huds[0].Transform.LocalPosition;
        world.Drawing.ScreenSize = new(720, 1440);
        Assert.EndsWith("| 2.8 -2.8", Look());
        // The old place is written back after the hub has already moved the bar. While the
        // director plays, the hub leaves it there, at 2; once all directors have stopped, the bar
        // returns to 2.8.
        hub.hudManager.huds[0].Transform.LocalPosition = before; // as tracks do
        Assert.EndsWith("| 2 -2.8", Look());
        role.StopAllDirector();
        Assert.EndsWith("| 2.8 -2.8", Look());
    }
}
