/*
 * Generates a level as two lists of names, road pieces and items with distances, from a generator
 * seeded with the level number. RandomLevel first lays the road, then walks along it placing items
 * until totalItemLength reaches roadTotalLength, and adds straight pieces if the items run over
 * the end. Lengths are measured on prefabs and cached by name. Subclasses change the outcome by
 * overriding the choice of lines, turns and items.
 */
namespace VelkorEnter;

public enum RoadTurnType { Line, Left, Right }

public class RandomItemData
{
    public float length, addHeight, reduceHeight;
}

/// <summary>Makes a level of its number: always the same road, and the same things on it.</summary>
public class RandomLevelCtrl : SingletonComponent<RandomLevelCtrl>
{
    const float Least = 1; // what has no length must not keep a level from ending

    public GameType gameType;
    public int curLv = 1;
    public string lineRoad = "Road_1_line";
    public List<string> turnLeftRoadList = ["Road_2_left", "Road_4_left", "Road_6_left"];
    public List<string> turnRightRoadList = ["Road_3_right", "Road_5_right", "Road_7_Right"];
    public string checkPointName = "Item_point01", itemName = "ItemGroup_";
    public int itemCount = 50;
    [Runtime] public List<ItemData> itemList = [];
    public RoadTurnType lastTurn;
    public float roadTotalLength;
    [Runtime] public List<string> roadList = [];
    public float maxLenght = 300;
    protected readonly Dictionary<string, float> roadLengthDic = [];
    protected readonly Dictionary<string, RandomItemData> itemDataDic = [];
    public int curSpawnItemID;
    public float totalItemLength;
    public int checkPointCount, maxCheckPoint;
    public float checkDis = 100;
    protected readonly Dictionary<string, Spline> splineDic = [];

    /// <summary>Its own one: other draws of the game stay a surprise.</summary>
    protected readonly RandomSource random = new(0);

    /// <summary>
    /// Range leaves out its upper bound, so one is added to include it.
    /// </summary>
    protected int RangeWithMax(int from, int to) => random.Range(from, to + 1);

    public virtual void Init()
    {
        // The cache keys are bare names, while the prefab paths also contain the game type.
        roadLengthDic.Clear();
        itemDataDic.Clear();
        splineDic.Clear();
    }

    public virtual void RandomLevel(GameType type, int lv)
    {
        (gameType, curLv, lastTurn) = (type, lv, RoadTurnType.Line);
        roadList.Clear();
        itemList.Clear();
        random.Seed((uint)lv);
        // The road aims for 0 to 199 beyond maxLenght and gets 2 or 3 turns.
        int extra = random.Range(0, 200), allowTurnCount = random.Range(2, 4);
        RandomRoad(maxLenght + extra, allowTurnCount);
        (maxCheckPoint, checkDis) = (2, 100);
        AddItemList(20);
    }

    public virtual void RandomRoad(float maxLenght, int allowTurnCount)
    {
        roadTotalLength = 0;
        AddLine(true);
        AddLine(true);
        // AddPiece counts at least Least for each piece, so this ends even if a piece has no
        // length.
        while (roadTotalLength < maxLenght)
        {
            bool turn = RangeWithMax(0, 1) == 1;
            if (turn && allowTurnCount > 0)
            {
                NextTurn();
                allowTurnCount--;
            }
            else AddLine(false);
        }
        // Turns not drawn in time are appended, so the allowed number is used in full even if the
        // road grows past its target.
        for (; allowTurnCount > 0; allowTurnCount--) NextTurn();
    }

    void NextTurn()
    {
        // Only the first direction is drawn; after that left and right alternate.
        lastTurn = lastTurn switch
        {
            RoadTurnType.Left => RoadTurnType.Right,
            RoadTurnType.Right => RoadTurnType.Left,
            _ => RangeWithMax(0, 1) == 1 ? RoadTurnType.Left : RoadTurnType.Right,
        };
        AddTurn(lastTurn);
    }

    public virtual void AddLine(bool start) => AddPiece(lineRoad);

    public virtual void AddTurn(RoadTurnType type) => AddPiece(Any(type == RoadTurnType.Left ? turnLeftRoadList : turnRightRoadList));

    protected string Any(List<string> names) => names[random.Range(0, names.Count)];

    protected void AddPiece(string piece)
    {
        roadList.Add(piece);
        roadTotalLength += MathF.Max(GetRoadLength(piece), Least);
    }

    public virtual void AddItemList(float startDis)
    {
        (totalItemLength, checkPointCount) = (startDis, 0);
        while (totalItemLength < roadTotalLength)
        {
            float before = totalItemLength;
            AddItem();
            // AddItem may place nothing, so the position is pushed on by at least Least.
            totalItemLength = MathF.Max(totalItemLength, before + Least);
        }
        // Items at 430 on a road of 400 with lines of 20 need 1.5 more lines, rounded up to 2.
        int more = (int)MathF.Ceiling((totalItemLength - roadTotalLength) / MathF.Max(GetRoadLength(lineRoad), Least));
        for (int i = 0; i < more; i++) AddPiece(lineRoad);
    }

    public virtual void AddItem()
    {
        curSpawnItemID = GetItemIndex();
        // 0 means no item; an override of GetItemIndex may return it.
        if (curSpawnItemID == 0) return;
        string name = itemName + GetItemIndexStr(curSpawnItemID);
        if (GetItemData(name) is not { } data) return;
        itemList.Add(new(name, totalItemLength));
        totalItemLength += data.length;
        // One checkpoint is due per checkDis: with 100, an item ending at 110 is followed by the
        // first, and the second waits until 200 is reached. A single item brings at most one.
        if (checkPointCount >= maxCheckPoint || totalItemLength < checkDis * (checkPointCount + 1)) return;
        checkPointCount++;
        itemList.Add(new(checkPointName, totalItemLength));
        totalItemLength += GetItemData(checkPointName)?.length ?? 0;
    }

    public virtual int GetItemIndex() => RangeWithMax(1, itemCount);

    public static string GetItemIndexStr(int index) => index.ToString("000");

    public float GetRoadLength(string name)
    {
        if (roadLengthDic.TryGetValue(name, out float known)) return known;
        // Only found lengths are cached; a missing piece is looked up and logged again on each
        // call.
        if (GetSpline(name) is { Alive: true } spline) return roadLengthDic[name] = spline.Length;
        Log.Error($"the road has no piece '{name}' with a length");
        return 0;
    }

    public RandomItemData? GetItemData(string name)
    {
        if (itemDataDic.TryGetValue(name, out RandomItemData? known)) return known;
        if (ObjectPool.Instance.GetPrefab($"{gameType}/Item/{name}") is not { Alive: true } template) return null;
        // The component is put on the prefab itself, so the item is measured without making an
        // instance.
        ItemProxy item = template.GetOrAdd<ItemProxy>();
        item.GetData();
        // A missing length is logged but still cached, so the message comes once per name until
        // the cache is cleared.
        if (item.length <= 0) Log.Error($"the road's item '{name}' has no length");
        return itemDataDic[name] = new() { length = item.length, addHeight = item.addHeight, reduceHeight = item.reduceHeight };
    }

    /// <summary>
    /// Names without a spline are dropped, so the result can be shorter than the input.
    /// </summary>
    public List<Spline> GetSplineList(List<string> names) => [.. names.Select(GetSpline).OfType<Spline>()];

    Spline? GetSpline(string name)
    {
        if (splineDic.TryGetValue(name, out Spline? known)) return known;
        Spline? found = ObjectPool.Instance.GetPrefab($"{gameType}/Roads/{name}") is { Alive: true } piece ? piece.Get<Spline>() : null;
        return found is { Alive: true } spline ? splineDic[name] = spline : null;
    }
}
