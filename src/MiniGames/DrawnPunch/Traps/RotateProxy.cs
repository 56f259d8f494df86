namespace DovrikEnter;

/// <summary>Turns and turns.</summary>
public class RotateProxy : Component
{
    /// <summary>Degrees a second.</summary>
    public float speed;

    protected override void OnUpdate() => Transform.Rotate(new(0, 0, speed * Clock.Delta));
}
