namespace Ostra.UI;

/// <summary>Shows one picture of a list, by number or by name.</summary>
public class SpriteSwitcher : Component
{
    public Sprite[] SpriteList = [];
    /// <summary>The picture to begin with; -1 leaves what is there.</summary>
    public int UseIndex = -1;

    protected override void OnCreated() => Switch(UseIndex);

    /// <summary>A number that no picture has changes nothing.</summary>
    public void Switch(int index)
    {
        if (Use(index) && Get<Image>() is { Alive: true } image) image.Sprite = SpriteList[index];
    }

    /// <summary>Like <see cref="Switch"/>, for a picture in the world.</summary>
    public void SwitchSpriteRenderer(int index)
    {
        if (Use(index) && Get<SpriteRenderer>() is { Alive: true } renderer) renderer.Sprite = SpriteList[index];
    }

    public void SwitchSpriteByName(string name)
    {
        if (Get<Image>() is { Alive: true } image && Array.Find(SpriteList, s => s && s.Name == name) is { Alive: true } found)
            image.Sprite = found;
    }

    bool Use(int index)
    {
        if (index < 0 || index >= SpriteList.Length) return false;
        UseIndex = index;
        return true;
    }
}
