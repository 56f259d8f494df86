namespace Kestrin;

/// <summary>Goes to and fro between two heights, towards the smaller y at first.</summary>
public class PingPangMoveEffect : Component
{
    public bool playToogle = true;
    /// <summary>Units a second.</summary>
    public float speed;
    public Vector2 minVector, maxVector;
    [Runtime] public bool moveLeft;

    protected override void OnUpdate()
    {
        Vector3 place = Transform.LocalPosition;
        if (moveLeft && place.Y >= maxVector.Y) moveLeft = false;
        else if (!moveLeft && place.Y <= minVector.Y) moveLeft = true;
        place.Y += Clock.Delta * (moveLeft ? speed : -speed);
        Transform.LocalPosition = place;
    }
}
