/*
 * Takes its local place from pos, but only when Refresh is called.
 */
namespace Kestrin;

public class WembricRoadBlock : Component
{
    public Vector2 pos;

    public void Refresh() => Transform.LocalPosition = new(pos, 0);
}
