/*
 * Assembles a playable level from road pieces, items and a finish. CreateRoad takes the names
 * either from loaded level data or from randomLevel, which Init must have set up, then adds the
 * pieces, the items and the finish in that order. Reset hands the finish back to the pool.
 */
namespace VelkorEnter;

/// <summary>The road of a level: the first 21 are read, the others follow from their numbers.</summary>
public class QuenlarRoad : RoadProxy
{
    public const int Written = 21;

    [Runtime] public SceneObject? final;
    [Runtime] public QuenlarRandom randomLevel = null!;

    public override void Init()
    {
        base.Init();
        randomLevel = SceneObject.GetOrAdd<QuenlarRandom>();
        randomLevel.Init();
    }

    public override void CreateRoad()
    {
        base.CreateRoad();
        int lv = GradeMgr.Instance.GetLv(GameType.Quenlar);
        List<string> pieces;
        List<ItemData> items;
        // Level 21 is still loaded; 22 is the first one generated.
        if (lv > Written)
        {
            randomLevel.RandomLevel(GameType.Quenlar, lv);
            (pieces, items) = (randomLevel.roadList, randomLevel.itemList);
        }
        else
        {
            pieces = RoadLoadMgr.Instance.LoadLevel("Quenlar", "Level_" + lv);
            items = RoadLoadMgr.Instance.LoadItem("Quenlar", "Level_" + lv);
        }

        AddRoadLine("Quenlar/Roads/Road_0_start");
        foreach (string piece in pieces) AddRoadLine("Quenlar/Roads/" + piece);
        // Without any piece there is no start length to measure from, so items and finish are left
        // out.
        if (roadList.Count == 0) return;
        // Item distances exclude the start piece: with a start of 30, an item at 20 is spawned at
        // 50.
        float start = roadList[0].Length;
        foreach (ItemData item in items) SpawnItem(item.name, start + item.distance);
        SpawnFinal();
        foreach (ItemProxy item in itemList) item.RefreshSpline();
    }

    void SpawnFinal()
    {
        if (ObjectPool.Instance.GetObj("final") is not { Alive: true } made) return;
        final = made;
        PutBehind(made.Transform, roadList);
        made.Active = true;
    }

    public override void Reset()
    {
        base.Reset();
        if (final is { Alive: true } finish) ObjectPool.Instance.Reclaim(finish, false);
        // Forgetting it keeps a second Reset from returning the same object twice.
        final = null;
    }

    public override void AddRoadLine(string path) => base.AddRoadLine(path);
}
