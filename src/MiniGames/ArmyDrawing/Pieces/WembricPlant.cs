namespace Kestrin;

// Pieces that only take the place and size that the level gives them.

public class WembricPlant : Component
{
    public SpriteRenderer? spriteRender;
    public string spritePath = "";
    public Vector2 size, pos;

    protected override void OnStart() => RefershSprite(null);

    public void RefershSprite(Action? callback) => WembricHelp.SetSprite(spriteRender, spritePath, callback ?? SetSpriteCallback);

    public void SetSpriteCallback()
    {
        WembricHelp.SetSpriteSizeAndCollider(spriteRender!.SceneObject, size);
        Transform.LocalPosition = new(size.X / 2 + pos.X, pos.Y, 0);
    }
}
