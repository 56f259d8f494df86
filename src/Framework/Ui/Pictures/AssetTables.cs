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

/// <summary>Templates by name and by number.</summary>
public class PrefabAssets : DataAsset
{
    [Runtime] public Dictionary<string, SceneObject> m_PrefabMaps = [];
    public List<SceneObject>? m_PrefabList;

    protected override void OnEnabled() => m_PrefabMaps = AssetNames.Map(m_PrefabList,
        () => $"[{Name}]PrefabAssets中有Prefab为空！", name => $"[{Name}]PrefabAssets中已存在名叫[{name}]的Prefab！");

    /// <summary>They are found by number only.</summary>
    public void AddPrefabList(List<SceneObject> templates) => (m_PrefabList ??= []).AddRange(templates);

    public int GetPrefabCount() => m_PrefabList?.Count ?? 0;
    public SceneObject GetPrefabByIndex(int index) => m_PrefabList![index];
    public SceneObject? GetPrefabByName(string name) => m_PrefabMaps.GetValueOrDefault(name);
}

static class AssetNames
{
    /// <summary>Of several with one name the first is found; that, and empty places, are errors in the log.</summary>
    public static Dictionary<string, T> Map<T>(List<T>? assets, Func<string> empty, Func<string, string> twice) where T : EngineObject
    {
        Dictionary<string, T> map = new(assets?.Count ?? 0);
        foreach (T asset in assets ?? [])
            if (!asset) Log.Error(empty());
            else if (!map.TryAdd(asset.Name, asset)) Log.Error(twice(asset.Name));
        return map;
    }
}
