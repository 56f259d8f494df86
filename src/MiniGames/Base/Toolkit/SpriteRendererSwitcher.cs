/*
 * Looks a sprite up in the list through a Shelf and puts it on the renderer, which is fetched at
 * the first switch unless it was set before.
 */
namespace ryx.MiniGameBase;

/// <summary>Shows one of several sprites on a sprite renderer.</summary>
public class SpriteRendererSwitcher : Component
{
    public List<Sprite> spriteList = [];
    public SpriteRenderer? image;

    readonly Shelf<Sprite> spriteDic = new("找不到对应名字的Sprite: ");

    public Sprite? GetSpriteByIndex(int index) => spriteDic.At(spriteList, index);
    public Sprite? GetSpriteByName(string name) => spriteDic.Named(spriteList, name);

    public void SwitchByIndex(int index) => Show(GetSpriteByIndex(index));
    public void SwitchByName(string name) => Show(GetSpriteByName(name));

    void Show(Sprite? sprite)
    {
        if (image == null) image = Get<SpriteRenderer>();
        // A failed lookup gives null, which still replaces the sprite shown.
        if (image is { Alive: true } target) target.Sprite = sprite;
    }
}
