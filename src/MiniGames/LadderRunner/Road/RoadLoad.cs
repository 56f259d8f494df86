/*
 * Builds a level under this component's transform and keeps its text form and its live objects
 * side by side. LoadRoad fetches piece names and items from QuenlarRandom or RoadLoadMgr, clears
 * the old road through Reset, then feeds AddRoadLine and AddItem. SaveRoad hands levelList and
 * itemInfoList back to RoadLoadMgr. Pieces have to be laid before items, because an item is placed
 * by its distance along roadList.
 */
namespace VelkorEnter;

public enum RoadLoadModel { Level, Item, Random }

/// <summary>An item that was laid while a level is made.</summary>
public class RoadItemInfo(SceneObject item, float progress)
{
    public readonly SceneObject item = item;
    /// <summary>Its distance along the road.</summary>
    public float progress = progress;
}

/// <summary>For making levels: lays one from its texts or by rule, without the first piece, changes it, and writes the texts.</summary>
public class RoadLoad : SingletonComponent<RoadLoad>
{
    public GameType curGameType = GameType.Quenlar;
    public List<Vector3> posList = [], splinePoints = [];
    public RoadLoadModel m_model;
    public string level = "";
    [Runtime] public List<string> levelList = [];
    [Runtime] public List<Spline> roadList = [];
    [Runtime] public List<RoadItemInfo> itemInfoList = [];
    /// <summary>
    /// The sum of the lengths of the pieces in roadList. Two pieces of 30 and 20 give 50, and
    /// taking the last away leaves 30.
    /// </summary>
    [Runtime] public float totalLength;

    string LevelName => "Level_" + level;

    public void LoadRoad()
    {
        List<string> pieces;
        List<ItemData> items;
        if (m_model == RoadLoadModel.Random)
        {
            // A random level needs Quenlar and a level text that is a whole number. Otherwise the
            // method returns before Reset, and the road that lies there stays.
            if (curGameType != GameType.Quenlar || !int.TryParse(level, out int number)) return;
            QuenlarRandom random = SceneObject.GetOrAdd<QuenlarRandom>();
            random.Init();
            random.RandomLevel(curGameType, number);
            (pieces, items) = ([.. random.roadList], [.. random.itemList]);
        }
        else
        {
            pieces = RoadLoadMgr.Instance.LoadLevel(curGameType.ToString(), LevelName);
            items = RoadLoadMgr.Instance.LoadItem(curGameType.ToString(), LevelName);
        }
        // Reset gives levelList a new empty list, so the names are assigned after it, not before.
        Reset();
        levelList = pieces;
        // The flag true keeps AddRoadLine from adding the name again. levelList is the very list
        // this loop runs over, so adding to it would make the loop throw.
        foreach (string piece in pieces)
            if (LocalAssetMgr.Instance.Load_Prefab("Quenlar/Roads/" + piece) is { Alive: true } template) AddRoadLine(template, true);
        foreach (ItemData item in items) AddItem(item.name, item.distance);
    }

    public void SaveRoad()
    {
        if (m_model == RoadLoadModel.Random) return;
        RoadLoadMgr.Instance.SaveLevel(curGameType.ToString(), LevelName, levelList);
        RoadLoadMgr.Instance.SaveItem(curGameType.ToString(), LevelName,
            [.. itemInfoList.Select(i => new ItemData(i.item.Name, i.progress))]);
    }

    /// <param name="isLoad">The piece is in the list already.</param>
    public void AddRoadLine(SceneObject template, bool isLoad)
    {
        if (EngineObject.Copy(template, Transform) is not { Alive: true } made) return;
        made.Name = template.Name;
        if (made.Get<Spline>() is not { Alive: true } spline)
        {
            EngineObject.DestroyNow(made);
            return;
        }
        // The new piece must be placed before it joins roadList, since PutBehind takes the last
        // entry as the piece to follow.
        RoadProxy.PutBehind(made.Transform, roadList);
        spline.Rebuild();
        made.Active = true;
        roadList.Add(spline);
        totalLength += spline.Length;
        if (!isLoad) levelList.Add(template.Name);
        if (made.Get<SplineProxy>() is { Alive: true } track) track.RefreshItem();
    }

    public void RemoveRoadLine()
    {
        if (levelList.Count == 0 || roadList.Count == 0) return;
        // The length is read while the spline still exists; the next line destroys it.
        totalLength -= roadList[^1].Length;
        EngineObject.DestroyNow(roadList[^1].SceneObject);
        levelList.RemoveAt(levelList.Count - 1);
        roadList.RemoveAt(roadList.Count - 1);
    }

    public void AddItem(string item, float distance)
    {
        SceneObject? template = LocalAssetMgr.Instance.Load_Prefab("Quenlar/Item/" + item);
        if (EngineObject.Copy(template, Transform) is not { Alive: true } made) return;
        made.Name = item;
        itemInfoList.Add(new(made, distance));
        ItemProxy proxy = made.GetOrAdd<ItemProxy>();
        proxy.Init();
        proxy.Reset();
        proxy.SetTotalProgress(roadList, distance);
        made.Active = true;
    }

    public void RemoveItem(SceneObject item)
    {
        // Looks the item up by object and not by name, since several items may share a name. An
        // object that is not in the list is left alone.
        if (itemInfoList.Find(each => each.item == item) is not { } info) return;
        itemInfoList.Remove(info);
        EngineObject.DestroyNow(item);
    }

    public void Reset()
    {
        posList.Clear();
        levelList = [];
        splinePoints = [default];
        // A piece that has been destroyed elsewhere is skipped, but its entry goes with the rest.
        foreach (Spline piece in roadList)
            if (piece.Alive) EngineObject.DestroyNow(piece.SceneObject);
        roadList.Clear();
        totalLength = 0;
        ResetItem();
    }

    public void ResetItem()
    {
        foreach (RoadItemInfo each in itemInfoList) EngineObject.DestroyNow(each.item);
        itemInfoList.Clear();
    }

    public void RefreshLevel() => splinePoints = [.. posList];
}
