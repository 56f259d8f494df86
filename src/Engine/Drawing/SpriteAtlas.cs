namespace Engine;

/// <summary>Sprites that belong together, found by name.</summary>
public sealed class SpriteAtlas : DataAsset
{
    public List<Sprite> sprites = [];

    public Sprite? GetSprite(string name) => sprites.Find(s => s.Name == name);
}
