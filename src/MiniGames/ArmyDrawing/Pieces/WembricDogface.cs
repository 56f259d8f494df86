/*
 * Works out a direction once at start, then adds speed times that direction as a force in each
 * update, as long as useForce is set and the body is alive.
 */
namespace Kestrin;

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
        // The y is the same at both ends, so an x below FarAway gives (1, 0).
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

    public void RegisterTriggerEnterHandle(Action<SceneObject, Collider> handle) => TriggerEnterHandle = handle;
}
