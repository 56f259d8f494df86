using System.Numerics;
using Engine;

namespace Ostra.Player.Showcase;

/// <summary>Turns its object steadily.</summary>
public sealed class Spin : Component
{
    /// <summary>Degrees a second about each axis.</summary>
    public Vector3 speed;

    protected override void OnUpdate() => Transform.Rotate(speed * Clock.Delta);
}
