namespace VelkorEnter;

/// <summary>Turns all the time: coins, saws, wheels.</summary>
public class Turning : Component
{
    /// <summary>Degrees a second about each axis.</summary>
    public Vector3 speed = new(0, 120, 0);

    protected override void OnUpdate() => Transform.Rotate(speed * Clock.Delta);
}
