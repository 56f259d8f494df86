namespace Olmeth;

public interface ISpriteManager
{
    SpriteAtlas? LoadAtlas(string bundleName, string path);
    void RemoveAtlas(string path);
    void RemoveAtlas(string bundleName, string path);
    Sprite? LoadSprite(string bundleName, string path);
    void RemoveSprite(string key);
    void RemoveAllSprites();
    Sprite? GetSprite(string key);
}

/// <summary>Sprites by name, of the atlases that were loaded.</summary>
public class SpriteManager : ISpriteManager
{
    const string prefixResources = "Resources:", prefixAssetBundle = "AssetBundle:";

    public static SpriteManager Instance { get; } = new();

    readonly Dictionary<string, SpriteAtlas> atlasDic = [];
    readonly Dictionary<string, Sprite?> spriteDic = [];

    /// <exception cref="Exception">A sprite of that name is there already.</exception>
    public SpriteAtlas? LoadAtlas(string bundleName, string path)
    {
        string key = prefixAssetBundle + bundleName + path;
        if (atlasDic.TryGetValue(key, out SpriteAtlas? known) && known.Alive) return known;
        if (GI.AssetMgr.GetItem(bundleName, path) is not SpriteAtlas atlas) return null;
        foreach (Sprite sprite in atlas.sprites)
        {
            string name = NameOf(sprite);
            if (spriteDic.GetValueOrDefault(name) != null) throw new Exception("精灵重名" + name);
            spriteDic[name] = sprite;
        }
        return atlasDic[key] = atlas;
    }

    public void RemoveAtlas(string path) => Remove(prefixResources + path);
    public void RemoveAtlas(string bundleName, string path) => Remove(prefixAssetBundle + bundleName + path);

    void Remove(string key)
    {
        if (!atlasDic.Remove(key, out SpriteAtlas? atlas)) return;
        foreach (Sprite sprite in atlas.sprites) spriteDic.Remove(NameOf(sprite));
    }

    static string NameOf(Sprite sprite) => sprite.Name.Replace("(Clone)", "");

    public Sprite? LoadSprite(string bundleName, string path)
    {
        string key = Morvane.Utility.Path.Last(path)!;
        if (spriteDic.GetValueOrDefault(key) is { Alive: true } known) return known;
        return spriteDic[key] = GI.AssetMgr.GetItem(bundleName, path) as Sprite;
    }

    public void RemoveSprite(string key) => spriteDic.Remove(key);
    public void RemoveAllSprites() => spriteDic.Clear();
    public Sprite? GetSprite(string key) => spriteDic.GetValueOrDefault(key);
}
