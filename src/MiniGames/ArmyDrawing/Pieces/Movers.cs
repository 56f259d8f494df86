/*
 * Moves pieces of a level frame by frame. ZelmGear places itself once and gives the
 * PingPangMoveEffect on its Gear object the two heights between which that effect then swings by
 * itself. SelfRotationEffect turns its own object about z. WembricDogface works out a direction at
 * start and pushes its body that way in each update; ZelmPlayerDogface inherits this unchanged.
 */
namespace Kestrin;

/// <summary>A wheel that goes up and down in its slot.</summary>
public class ZelmGear : Component
{
    public Vector2 Pos, Size;
    public SceneObject? Gear;
    public SpriteRenderer? Bg;

    protected override void OnStart() => Refresh();

    public void Refresh()
    {
        Transform.Position = new(Pos, 0);
        Bg!.Size = new(Bg.Size.X, Size.Y);
        // Without a living effect on Gear, only the place and the background height are set.
        if (Gear!.Get<PingPangMoveEffect>() is not { Alive: true } effect) return;
        // With no height both limits are 0, and a wheel with speed would tremble about that point,
        // turning round each frame.
        if (Size.Y == 0) effect.speed = 0;
        // The limits lie evenly about the local origin: a height of 6 gives -3 and 3.
        effect.minVector = new(0, -Size.Y / 2);
        effect.maxVector = new(0, Size.Y / 2);
    }
}

/// <summary>Goes to and fro between two heights, towards the smaller y at first.</summary>
public class PingPangMoveEffect : Component
{
    public bool playToogle = true;
    /// <summary>Units a second.</summary>
    public float speed;
    public Vector2 minVector, maxVector;
    /// <summary>
    /// True while y grows, false while it shrinks.
    /// </summary>
    [Runtime] public bool moveLeft;

    protected override void OnUpdate()
    {
        Vector3 place = Transform.LocalPosition;
        // The turn is decided before the step, so a wheel may overshoot by one step: with a limit
        // of 3 and steps of 0.2 it goes from 2.9 to 3.1, then back to 2.9.
        if (moveLeft && place.Y >= maxVector.Y) moveLeft = false;
        else if (!moveLeft && place.Y <= minVector.Y) moveLeft = true;
        place.Y += Clock.Delta * (moveLeft ? speed : -speed);
        Transform.LocalPosition = place;
    }
}

public class SelfRotationEffect : Component
{
    public bool playToogle = true;
    /// <summary>Degrees a frame.</summary>
    public float rotationpeed = 2;

    protected override void OnUpdate()
    {
        if (playToogle) Transform.LocalAngles += new Vector3(0, 0, rotationpeed);
    }
}

/// <summary>A body that is pushed along x all the time.</summary>
public class WembricDogface : Component
{
    const float FarAway = 99999;

    public Body2D? body;
    public Vector2 forceVec2;
    public float speed = 1;
    public bool useForce = true;
    [Runtime] public Action<SceneObject, Collider>? TriggerEnterHandle;

    protected override void OnStart()
    {
        Vector2 here = Transform.Position.AsVector2();
        // Both points share the same y, so for an x below FarAway this is (1, 0), and speed alone
        // sets the strength.
        forceVec2 = Vector2.Normalize(new Vector2(FarAway, here.Y) - here);
    }

    protected override void OnUpdate()
    {
        if (useForce && body is { Alive: true }) body.AddForce(speed * forceVec2);
    }

    public void SetGravityScale(float scale)
    {
        if (body is { Alive: true }) body.GravityScale = scale;
    }

    /// <summary>
    /// Holds one handler: a later call replaces the earlier one.
    /// </summary>
    public void RegisterTriggerEnterHandle(Action<SceneObject, Collider> handle) => TriggerEnterHandle = handle;
}

public class ZelmPlayerDogface : WembricDogface
{
    public void Init() { }
}
