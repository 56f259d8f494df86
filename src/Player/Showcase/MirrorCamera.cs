using System.Numerics;
using Engine;

namespace Ostra.Player.Showcase;

/// <summary>Sees what the main camera would see in a still surface at the height 0; the water's shader turns the picture over.</summary>
public sealed class MirrorCamera : Component
{
    protected override void OnLateUpdate()
    {
        if (Camera.Main is not { Alive: true } main || Get<Camera>() is not { Alive: true } mirror) return;
        Vector3 place = main.Transform.Position, angles = main.Transform.WorldAngles;
        Transform.Position = place with { Y = -place.Y };
        Transform.WorldAngles = new(-angles.X, angles.Y, -angles.Z);
        (mirror.FieldOfView, mirror.Aspect) = (main.FieldOfView, main.Aspect);
    }
}
