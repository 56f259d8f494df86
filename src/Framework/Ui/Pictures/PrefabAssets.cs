namespace Ostra.UI;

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
