using System.Collections;

namespace Kestrin;

/// <summary>Digs the holes that are marked below it, out of one block of ground after the other.</summary>
public class GrassInitDigHole : Component
{
    protected override void OnStart() => StartRoutine(Dig());

    IEnumerator Dig()
    {
        GrassHoleConfig[] holes = GetAllInChildren<GrassHoleConfig>();
        Vector2[] positions = [.. holes.Select(h => h.Transform.Position.AsVector2())];
        int[] radii = [.. holes.Select(h => h.Radius)];
        foreach (GrassHoleConfig hole in holes) hole.SceneObject.Active = false;
        World.Current.Drawing.Hold(); // nobody sees the ground without its holes
        yield return Wait.EndOfFrame;
        foreach (GrassEntity ground in GetAllInChildren<GrassEntity>().OrderBy(g => g.Transform.Position.X))
        {
            ground.InitHoleData(positions, radii);
            World.Current.Drawing.Hold();
            yield return Wait.EndOfFrame;
        }
    }
}
