/*
 * Puts both borders on the "Default" layer at start, then lays them along the road's long edges.
 * RefreshRoadSide can be called again after roadSize changes; a border whose renderer doesn't show
 * the picture of its path is left alone.
 */
namespace Kestrin;

/// <summary>The two borders along a road.</summary>
public class WembricRoadSide : Component
{
    const float EdgeRadius = 3;

    public SpriteRenderer? roadSideLeftSprite, roadSideRightSprite;
    public string roadLeftSpritePath = "", roadRightSpritePath = "";
    public Vector2 roadSize, roadCenter;

    protected override void OnStart()
    {
        int layer = World.Current.Drawing.Layers.Number("Default");
        SceneObject.Layer = layer;
        foreach (SpriteRenderer? side in (ReadOnlySpan<SpriteRenderer?>)[roadSideLeftSprite, roadSideRightSprite])
        {
            // One border may be missing; the other is still set up.
            if (side is not { Alive: true }) continue;
            side.SceneObject.Layer = layer;
            if (side.Get<ChainCollider2D>() is { Alive: true } edge) edge.Radius = EdgeRadius;
        }
        RefreshRoadSide();
    }

    public void RefreshRoadSide()
    {
        WembricHelp.SetSprite(roadSideLeftSprite, roadLeftSpritePath, () => SetRoadSide(roadSideLeftSprite!, false));
        WembricHelp.SetSprite(roadSideRightSprite, roadRightSpritePath, () => SetRoadSide(roadSideRightSprite!, true));
    }

    public void SetRoadSide(SpriteRenderer side, bool right)
    {
        // From the road's middle line to the border's: width 10 and border height 2 give 5 + 1 =
        // 6, up for the left one and down for the right.
        float height = side.Size.Y, away = roadSize.Y / 2 + height / 2;
        // Stretches the length to the road's and keeps the height, so that repeated calls agree.
        WembricHelp.SetSpriteSizeAndCollider(side.SceneObject, new(roadSize.X, height));
        side.Transform.LocalPosition = new(roadSize.X / 2, right ? -away : away, 0);
    }
}
