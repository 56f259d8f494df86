/*
 * Collects the direct children of one scenery node anew on each Init, which finds none unless
 * LevelMgr has set EnvTF by then.
 */
namespace TraxenEnter;

/// <summary>Knows the houses that soldiers rob.</summary>
public class HouseMgr : Singleton<HouseMgr>
{
    readonly List<SceneObject> houseList = [];
    public List<SceneObject> HouseList => houseList;

    public void Init()
    {
        houseList.Clear();
        if (LevelMgr.Instance.EnvTF is not { Alive: true } scenery) return;
        foreach (Transform house in scenery.Find("building-2/house")!.Children) houseList.Add(house.SceneObject);
    }

    public void Clear() => houseList.Clear();
}
