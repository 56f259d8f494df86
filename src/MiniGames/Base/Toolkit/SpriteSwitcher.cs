/*
 * Looks a sprite up by index or name through a Shelf and puts it on an Image, a SpriteRenderer or
 * both. OnCreated fetches whichever was not set before; a switch skips one that is missing or no
 * longer alive.
 */
namespace ryx.MiniGameBase;

/// <summary>Shows one of several sprites on the object's image and sprite renderer, whichever it has.</summary>
public class SpriteSwitcher : Component
{
    public List<Sprite> spriteList = [];
    public Image? image;
    public SpriteRenderer? sp;

    readonly Shelf<Sprite> spriteDic = new("找不到对应名字的Sprite: ");

    protected override void OnCreated()
    {
        if (image == null) image = Get<Image>();
        if (sp == null) sp = Get<SpriteRenderer>();
    }

    public Sprite? GetSpriteByIndex(int index) => spriteDic.At(spriteList, index);
    public Sprite? GetSpriteByName(string name) => spriteDic.Named(spriteList, name);

    public void SwitchByIndex(int index)
    {
        // Each target does its own lookup, so with both present a wrong index is logged twice.
        if (image is { Alive: true } i) i.Sprite = GetSpriteByIndex(index);
        if (sp is { Alive: true } s) s.Sprite = GetSpriteByIndex(index);
    }

    public void SwitchByName(string name)
    {
        if (image is { Alive: true } i) i.Sprite = GetSpriteByName(name);
        if (sp is { Alive: true } s) s.Sprite = GetSpriteByName(name);
    }
}
