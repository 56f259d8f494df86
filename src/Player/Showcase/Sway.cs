using System.Numerics;
using Engine;

namespace Ostra.Player.Showcase;

/// <summary>Swings its object about the place where it was put.</summary>
public sealed class Sway : Component
{
    /// <summary>How far it goes to each side, and how far it turns, in degrees.</summary>
    public Vector3 way, turn;
    public float seconds = 4;
    /// <summary>Where in the swing it begins, from 0 to 1.</summary>
    public float begin;

    Vector3 position, angles;

    protected override void OnCreated() => (position, angles) = (Transform.LocalPosition, Transform.LocalAngles);

    protected override void OnUpdate()
    {
        float swing = MathF.Sin((Clock.Now / seconds + begin) * MathF.Tau);
        Transform.LocalPosition = position + way * swing;
        Transform.LocalAngles = angles + turn * swing;
    }
}
