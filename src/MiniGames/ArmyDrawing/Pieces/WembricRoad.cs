/*
 * Sizes the road picture at start and lifts it by half its height: 10 gives y 5.
 */
namespace Kestrin;

public class WembricRoad : Component
{
    public SpriteRenderer? roadSprite;
    public Vector2 RoadSize;

    protected override void OnStart() => RefreshWay();

    public void RefreshWay()
    {
        roadSprite!.Size = RoadSize;
        roadSprite.Transform.LocalPosition = new(0, RoadSize.Y / 2, 0);
    }
}
