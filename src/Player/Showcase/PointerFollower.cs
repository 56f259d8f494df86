using System.Numerics;
using Engine;

namespace Ostra.Player.Showcase;

/// <summary>
/// Flies to where the pointer is, at a distance before the camera, and leans into its way. A click makes it roll.
/// Until there is a pointer, it flies about.
/// </summary>
public sealed class PointerFollower : Component
{
    public float distance = 10;
    /// <summary>Seconds in which it makes up most of the way.</summary>
    public float delay = 0.5f;
    public float lean = 3;
    public float rollSeconds = 0.7f;

    Vector3 velocity;
    float rolled = 1;
    bool led;

    protected override void OnUpdate()
    {
        if (Camera.Main is not { Alive: true } camera) return;
        led |= Input.MouseDelta != default;
        Vector2 alone = new(0.5f + 0.3f * MathF.Sin(Clock.Now * 0.7f), 0.55f + 0.12f * MathF.Sin(Clock.Now * 1.1f));
        Vector3 goal = led ? camera.ScreenToWorld(new(Input.MousePosition, distance)) : camera.ViewportToWorld(new(alone, distance));
        float stiffness = 4 / (delay * delay), damping = 4 / delay;
        velocity += ((goal - Transform.Position) * stiffness - velocity * damping) * MathF.Min(Clock.Delta, delay / 4);
        Transform.Position += velocity * Clock.Delta;

        if (Input.ButtonPressed(0)) rolled = 0;
        rolled = MathF.Min(1, rolled + Clock.Delta / rollSeconds);
        float roll = rolled * rolled * (3 - 2 * rolled) * 360;
        Transform.LocalAngles = new(0, velocity.X < 0 ? 180 : 0, Math.Clamp(velocity.Y * lean, -50, 50) + roll);
    }
}
