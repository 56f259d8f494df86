namespace TraxenEnter;

/// <summary>Turns its object, in degrees a second about the object's own axes.</summary>
public class ModelRotate : Component
{
    public Vector3 speed = new(0, 0, 30);

    protected override void OnUpdate() => Transform.Rotate(speed * Clock.Delta);
}
