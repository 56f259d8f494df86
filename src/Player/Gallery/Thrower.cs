/*
 * A press on the picture sends a ray from the main camera into the scene and throws a copy of the
 * ball along it, aimed higher to make up for gravity.
 */
using System.Numerics;
using Engine;

namespace Ostra.Player.Gallery;

/// <summary>Throws a ball at whatever is touched behind its picture.</summary>
public sealed class Thrower : Component, IPointerDown
{
    public SceneObject? ball;
    public Toggle? slow;
    public float speed = 30;

    protected override void OnStart() => slow!.OnChange.Add(on => Clock.Scale = on ? 0.1f : 1);

    protected override void OnDestroyed() => Clock.Scale = 1;

    public void OnPointerDown(PointerEvent e)
    {
        Ray ray = Camera.Main!.ScreenToRay(e.Position);
        Physics3D physics = World.Current.Physics3D;
        float far = physics.RayCast(ray.Origin, ray.Direction, out Hit3D hit) ? hit.Distance : 20;
        SceneObject thrown = Copy(ball!, ray.Origin + ray.Direction * 1.5f, Quaternion.Identity);
        // The flight takes t = far / speed, and half of gravity times t cancels the drop: 15 away
        // at speed 30 gives t = 0.5, so a quarter of gravity is added upwards.
        thrown.Get<Body3D>()!.Velocity = ray.Direction * speed - physics.Gravity * (far / speed / 2); // it falls on its way
        Destroy(thrown, 10);
    }
}
