/*
 * Adds 100 degrees per second to a Y angle read once at the start, overwriting other changes to
 * the rotation.
 */
namespace Ostra.Render;

/// <summary>Turns its object round.</summary>
public class Rotate : Component
{
    const float DegreesPerSecond = 100;

    [Runtime] public System.Numerics.Vector3 angle;

    protected override void OnStart() => angle = Transform.WorldAngles;

    protected override void OnUpdate()
    {
        angle.Y += DegreesPerSecond * Clock.Delta;
        Transform.WorldAngles = angle;
    }
}
