using System.Numerics;

namespace Ostra.UI;

static class ScreenWays
{
    /// <summary>A way between two points of the screen in an element's own units.</summary>
    public static Vector2 ToLocal(LayoutRect rect, Vector2 from, Vector2 to, Camera? camera)
    {
        rect.TryGetLocalPoint(from, camera, out Vector2 a);
        rect.TryGetLocalPoint(to, camera, out Vector2 b);
        return b - a;
    }

    public static Vector2 Limit(Vector2 way, float most) => way.Length() > most ? Vector2.Normalize(way) * most : way;
}
