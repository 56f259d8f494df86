using System.Numerics;
using Engine;

namespace Ostra.Player.Gallery;

/// <summary>Puts a body that fell off its page, or lies still, back to where it began.</summary>
public sealed class ComeBack : Component
{
    public float lowest = -10;
    public float patience = 3;
    Vector3 home;
    float still;

    protected override void OnCreated() => home = Transform.Position;

    protected override void OnFixedUpdate()
    {
        Body3D body = Get<Body3D>()!;
        still = body.Velocity.Length() < 0.1f ? still + Clock.Delta : 0;
        if (Transform.Position.Y > lowest && still < patience) return;
        (Transform.Position, body.Velocity, body.AngularVelocity, still) = (home, default, default, 0);
    }
}
