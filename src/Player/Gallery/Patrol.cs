using Engine;

namespace Ostra.Player.Gallery;

/// <summary>Walks along the spline of its <see cref="SplineFollower"/> to the end, and begins anew.</summary>
public sealed class Patrol : Component
{
    public float speed = 1;

    protected override void OnFixedUpdate()
    {
        SplineFollower follower = Get<SplineFollower>()!;
        follower.Distance = (follower.Distance + speed * Clock.Delta) % follower.Spline!.Length;
    }
}
