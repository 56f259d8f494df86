/*
 * Drives a DragToRotation by posted pointer events, one to a frame, and reads the angle that its
 * target ends with.
 */
using ryxTessolin.RovoveRidor02.Scripts.Activity;

namespace MiniGames.Tests.BrainTeaser;

/// <summary>What turns and wipes in riddles.</summary>
public sealed class WipeTests : IDisposable
{
    readonly World world = new();

    /// <summary>
    /// Puts the middle of the screen at (200, 400), which the coordinates of the cases rely on.
    /// </summary>
    public WipeTests() => world.Drawing.ScreenSize = new(400, 800);

    public void Dispose() => world.Dispose();

    void Point(InputEvent e)
    {
        Input.Post(e);
        world.Step(0.02);
    }

    /// <summary>
    /// In each case 40 pixels across the radius turn by 20 degrees. Clockwise is negative, and -20
    /// reads as 340.
    /// </summary>
    [Theory]
    [InlineData(200, 700, 240, 700, 340)] // above the middle, to the right: clockwise
    [InlineData(200, 100, 240, 100, 20)]
    [InlineData(100, 400, 100, 440, 340)] // on the left, upwards: clockwise
    [InlineData(300, 400, 300, 440, 20)]
    public void A_drag_turns_its_target_like_a_wheel(float x, float y, float toX, float toY, float angle)
    {
        Camera camera = new SceneObject("camera").Add<Camera>();
        (camera.Orthographic, camera.Transform.Position) = (true, new(0, 0, -10));
        DragToRotation wheel = new SceneObject("wheel").Add<DragToRotation>();
        // Wide enough that the presses near the edges of the screen still hit it.
        wheel.SceneObject.Add<BoxCollider2D>().Size = new(20, 20);
        wheel.target = new SceneObject("target").Transform;
        Point(InputEvent.Move(new(x, y)));
        Point(InputEvent.Press(new(x, y)));
        Point(InputEvent.Move(new(toX, toY)));
        // A pointer at rest must add nothing, and neither may the way back after the release:
        // either would change the final angle.
        Point(InputEvent.Move(new(toX, toY))); // rests
        Point(InputEvent.Release(new(toX, toY)));
        Point(InputEvent.Move(new(x, y))); // let go
        Assert.Equal(angle, wheel.target.WorldAngles.Z, 0.01f);
    }
}
