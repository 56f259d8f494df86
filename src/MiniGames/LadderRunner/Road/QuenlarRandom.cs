/*
 * Builds a level from its number with a limited count of rail pieces and a waiting time for items.
 * RandomLevel seeds the generator, lays the road through the inherited RandomRoad, which calls
 * AddLine and AddTurn here, and then fills it through AddItemList. For each item, GetItemIndex
 * picks among those that have cooled down and fit before the next rail piece, and AddItem then
 * lets the others cool. The road must be finished first, because splineList and the total length
 * are used for that fit.
 */
namespace VelkorEnter;

public class ItemCoolDown
{
    /// <summary>So many others come first.</summary>
    public int count;
}

/// <summary>Adds pieces with rails, on which no items lie, and lets no item come again soon.</summary>
public class QuenlarRandom : RandomLevelCtrl
{
    public int coolDownCount = 5;
    protected readonly Dictionary<int, ItemCoolDown> coolDownItemDic = [];
    /// <summary>
    /// Rail pieces still allowed; straight lines and turns draw on the same budget.
    /// </summary>
    public int trackCount;
    public List<string> trackLineList =
    [
        "Road_8_track", "Road_11_track_updown", "Road_12_track_updown", "Road_13_track", "Road_14_track", "Road_15_track", "Road_18_track",
        "Road_21_track", "Road_22_track", "Road_23_trackUp", "Road_24_trackDown",
    ];
    public List<string> trackLeftList = ["Road_9_trackLeft", "Road_17_trackRight", "Road_19_trackLeft"];
    public List<string> trackRightList = ["Road_10_trackRight", "Road_16_trackLeft", "Road_20_trackRight"];
    /// <summary>
    /// Ids that may not be the first item of a level.
    /// </summary>
    public List<int> limitItemList = [];
    protected List<Spline> splineList = [];
    public List<int> notCoolDownItemList = [26, 27, 28];
    public float itemOffsetZ;

    public override void Init()
    {
        base.Init();
        (gameType, itemCount) = (GameType.Quenlar, 40);
    }

    public override void RandomLevel(GameType type, int lv)
    {
        gameType = type;
        if (type == GameType.None) return;
        (curLv, lastTurn) = (lv, RoadTurnType.Line);
        roadList.Clear();
        itemList.Clear();
        coolDownItemDic.Clear();
        // Seeding precedes all draws; adding, removing or reordering a draw changes the levels
        // that follow from it.
        random.Seed((uint)lv);
        maxLenght = 400;
        int extra = RangeWithMax(0, 100), allowTurnCount = RangeWithMax(2, 4);
        // Both bounds are included, so this gives 3.
        trackCount = RangeWithMax(3, 3);
        RandomRoad(maxLenght + extra, allowTurnCount);
        splineList = GetSplineList(roadList);
        itemOffsetZ = RangeWithMax(15, 20);
        AddItemList(20);
    }

    public override void AddLine(bool start)
    {
        // The opening lines skip the draw; later ones become rails in one case of three while the
        // budget lasts.
        if (start || trackCount < 1 || RangeWithMax(0, 2) != 1)
        {
            AddPiece(lineRoad);
            return;
        }
        trackCount--;
        AddPiece(Any(trackLineList));
    }

    public override void AddTurn(RoadTurnType type)
    {
        bool track = trackCount > 0 && RangeWithMax(0, 2) == 1;
        if (track) trackCount--;
        AddPiece(Any(type == RoadTurnType.Left ? track ? trackLeftList : turnLeftRoadList : track ? trackRightList : turnRightRoadList));
    }

    public override void AddItem()
    {
        base.AddItem();
        // Extra gaps shrink by 5 per call: 17 adds 17, 12, 7 and 2, then stops. They also apply
        // when no item was chosen.
        if (itemOffsetZ > 0)
        {
            totalItemLength += itemOffsetZ;
            itemOffsetZ -= 5;
        }
        if (curSpawnItemID != 0) CoolDown(curSpawnItemID);
    }

    public override int GetItemIndex()
    {
        List<int> candidates = [];
        Spline? next = RoadCtrl.Instance.GetNextTrack(splineList, totalItemLength / roadTotalLength, out float startDis, out _);
        for (int id = 1; id <= itemCount; id++)
        {
            // The first-item limit holds only while the list is empty; the cooldown holds
            // throughout.
            if (itemList.Count == 0 && limitItemList.Contains(id) || coolDownItemDic.ContainsKey(id)) continue;
            if (GetItemData(itemName + GetItemIndexStr(id)) is not { } data) continue;
            // An item must end before the rails begin: at 100 with rails from 120, a length of 15
            // fits and 25 does not. On the rails themselves nothing fits.
            if (next != null && startDis < totalItemLength + data.length) continue;
            candidates.Add(id);
        }
        if (candidates.Count == 0)
        {
            // Moving on by 10 steps over rails bit by bit; 0 tells AddItem to place nothing.
            totalItemLength += 10;
            return 0;
        }
        int chosen = candidates[random.Range(0, candidates.Count)];
        if (!notCoolDownItemList.Contains(chosen)) coolDownItemDic[chosen] = new() { count = coolDownCount };
        return chosen;
    }

    public void CoolDown(int itemID)
    {
        // The item just placed does not count for itself, so with a count of 5 it can return after
        // five others.
        foreach ((int id, ItemCoolDown wait) in coolDownItemDic.ToArray())
            if (id != itemID && --wait.count < 1) coolDownItemDic.Remove(id);
    }
}
