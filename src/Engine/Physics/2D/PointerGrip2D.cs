namespace Engine;

/// <summary>Lets the pointer take a dynamic body by its collider, pull it along and throw it.</summary>
public sealed class PointerGrip2D : Component, IColliderPress, IColliderRelease
{
    const float Stiffness = 200, Drag = 20; // per mass; much more would swing up within the length of a step

    Vector3 grip; // in the object's coordinates
    bool held;

    public void OnColliderPress()
    {
        if (World.Current.Drawing.MainCamera is not { Alive: true } camera) return;
        grip = Transform.InverseTransformPoint(Under(camera));
        held = true;
    }

    public void OnColliderRelease() => held = false;

    protected internal override void OnFixedUpdate()
    {
        if (!held || World.Current.Drawing.MainCamera is not { Alive: true } camera) return;
        if (GetInParents<Body2D>() is not { Alive: true } body) return;
        Vector3 at = Transform.TransformPoint(grip), way = Under(camera) - at, arm = at - body.Transform.Position;
        Vector2 speed = body.Velocity + new Vector2(-arm.Y, arm.X) * (body.AngularVelocity * Angles.ToRadians);
        body.AddForce((new Vector2(way.X, way.Y) * Stiffness - speed * Drag) * body.Mass, new(at.X, at.Y));
    }

    /// <summary>The point under the pointer, as far away as the object.</summary>
    Vector3 Under(Camera camera) => camera.ScreenToWorld(new(Input.MousePosition, camera.WorldToScreen(Transform.Position).Z));
}
