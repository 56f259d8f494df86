/*
 * Keeps up to four rings in vectors of the material and overwrites them in turn, so a fifth click
 * replaces the first. Each holds x, z and the time of the click.
 */
using System.Numerics;
using Engine;

namespace Ostra.Player.Showcase;

/// <summary>Sends rings over the water beside it where somebody touches it.</summary>
public sealed class WaterRings : Component
{
    static readonly string[] names = ["_Ring0", "_Ring1", "_Ring2", "_Ring3"];
    int next;

    protected override void OnCreated()
    {
        foreach (string name in names) Get<MeshRenderer>()!.Material!.SetVector(name, new(0, 0, -100, 0));
    }

    protected override void OnUpdate()
    {
        if (!Input.ButtonPressed(0) || Camera.Main is not { Alive: true } camera) return;
        Ray ray = camera.ScreenToRay(Input.MousePosition);
        if (ray.Direction.Y >= -0.001f) return; // the sky
        // Finds where the ray meets height 0: from height 10 with direction -0.5 the factor is 20.
        Vector3 hit = ray.At(-ray.Origin.Y / ray.Direction.Y);
        Get<MeshRenderer>()!.Material!.SetVector(names[next], new(hit.X, hit.Z, Clock.Now, 1));
        next = (next + 1) % names.Length;
    }
}
