namespace Kestrin;

/// <summary>Digs the holes that are marked below it, before the first step: soldiers in them would fall into the ground.</summary>
public class GrassInitDigHole : Component
{
    protected override void OnStart()
    {
        GrassHoleConfig[] holes = GetAllInChildren<GrassHoleConfig>();
        Vector2[] positions = [.. holes.Select(h => h.Transform.Position.AsVector2())];
        int[] radii = [.. holes.Select(h => h.Radius)];
        foreach (GrassHoleConfig hole in holes) hole.SceneObject.Active = false;
        foreach (GrassEntity ground in GetAllInChildren<GrassEntity>()) ground.InitHoleData(positions, radii);
    }
}
