/*
 * Lays out plants, roads, road blocks and road borders from the sizes and positions in their
 * fields. Plants, roads and borders do this at start, a block when Refresh is called. Plants and
 * borders go through WembricHelp.SetSprite, which runs their layout only if the renderer already
 * shows the picture named by the path; otherwise they stay as they are.
 */
namespace Kestrin;

// Pieces that only take the place and size that the level gives them.

public class WembricPlant : Component
{
    public SpriteRenderer? spriteRender;
    public string spritePath = "";
    public Vector2 size, pos;

    protected override void OnStart() => RefershSprite(null);

    /// <summary>
    /// A callback that is given takes the place of SetSpriteCallback, so sizing and placing are
    /// then left to it.
    /// </summary>
    public void RefershSprite(Action? callback) => WembricHelp.SetSprite(spriteRender, spritePath, callback ?? SetSpriteCallback);

    public void SetSpriteCallback()
    {
        WembricHelp.SetSpriteSizeAndCollider(spriteRender!.SceneObject, size);
        // pos.X is the left edge, while the collider outline is centred: width 4 at pos.X 1 puts
        // the middle at x 3.
        Transform.LocalPosition = new(size.X / 2 + pos.X, pos.Y, 0);
    }
}

public class WembricRoad : Component
{
    public SpriteRenderer? roadSprite;
    public Vector2 RoadSize;

    protected override void OnStart() => RefreshWay();

    public void RefreshWay()
    {
        roadSprite!.Size = RoadSize;
        // Raised by half its height, so that a centred picture stands on local y 0: height 10
        // gives y 5.
        roadSprite.Transform.LocalPosition = new(0, RoadSize.Y / 2, 0);
    }
}

public class WembricRoadBlock : Component
{
    public Vector2 pos;

    public void Refresh() => Transform.LocalPosition = new(pos, 0);
}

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
            if (side is not { Alive: true }) continue;
            side.SceneObject.Layer = layer;
            if (side.Get<ChainCollider2D>() is { Alive: true } edge) edge.Radius = EdgeRadius;
        }
        RefreshRoadSide();
    }

    public void RefreshRoadSide()
    {
        // The callback runs only for a living renderer, so it can use the field without a check.
        WembricHelp.SetSprite(roadSideLeftSprite, roadLeftSpritePath, () => SetRoadSide(roadSideLeftSprite!, false));
        WembricHelp.SetSprite(roadSideRightSprite, roadRightSpritePath, () => SetRoadSide(roadSideRightSprite!, true));
    }

    public void SetRoadSide(SpriteRenderer side, bool right)
    {
        // Half the road plus half the border makes them touch: a road 10 wide and a border 2 high
        // give 5 + 1 = 6.
        float height = side.Size.Y, away = roadSize.Y / 2 + height / 2;
        // Only the length is changed. The height read above is kept, so a repeated call gives the
        // same layout.
        WembricHelp.SetSpriteSizeAndCollider(side.SceneObject, new(roadSize.X, height));
        side.Transform.LocalPosition = new(roadSize.X / 2, right ? -away : away, 0);
    }
}
