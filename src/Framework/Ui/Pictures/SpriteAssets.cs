namespace Ostra.UI;

/// <summary>Pictures by name and by number.</summary>
public class SpriteAssets : DataAsset
{
    [Runtime] public Dictionary<string, Sprite> m_SpriteMaps = [];
    public List<Sprite>? m_SpriteList;

    protected override void OnEnabled() => m_SpriteMaps = AssetNames.Map(m_SpriteList,
        () => $"[{Name}]SpriteAsset中有Sprite为空！", name => $"[{Name}]SpriteAsset中已存在名叫[{name}]的Sprite！");

    /// <summary>They are found by number only.</summary>
    public void AddSpriteList(List<Sprite> sprites) => (m_SpriteList ??= []).AddRange(sprites);

    public int GetSpriteCount() => m_SpriteList?.Count ?? 0;
    public Sprite GetSpriteByIndex(int index) => m_SpriteList![index];
    public Sprite? GetSpriteByName(string name) => m_SpriteMaps.GetValueOrDefault(name);
}
