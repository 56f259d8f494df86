/*
 * Puts objects from GameObjectPool on the field in answer to messages: CreatePoint makes a layout,
 * SetOnPoint and RefreshPoint mark its points taken or free, and ClearPoint gives everything back.
 * OnCreatePoint only adds, so ClearPoint has to come before the next CreatePoint, as in
 * StrokePaint when a line has vanished. Init must run first, because Place copies the templates
 * that it loads. The first level begins with two fixed layouts; otherwise places are drawn by
 * chance, with least distances between the things.
 */
namespace TraxenEnter;

/// <summary>Lays out what a stroke can cross: the two points that it joins, coins, and gates that change the number of soldiers.</summary>
public class PointMgr : Singleton<PointMgr>
{
    const int MOST_DRAWS = 300; // then the last place has to do: a small field may have no better one
    public const float GUIDE_DELAY = 0.2f;

    enum Kind { DrawPoint, Coin, Plus5, Plus10, Subtract10, Multiplication, Halve }

    /// <summary>
    /// Indexed by the number of a Kind, so the rows must stand in the order of that enum.
    /// </summary>
    static readonly (string Template, string Key, float Lift, Vector3 Angles)[] kinds =
    [
        ("DrawPoint", "Point", -0.1f, new(90, 0, 0)), ("Coin", "Coin", 0.35f, new(-90, 0, 0)), ("+5", "Plus5", 0.1f, new(90, 0, 0)),
        ("+10", "Plus10", 0.1f, new(90, 0, 0)), ("-10", "Subtract10", 0.1f, new(90, 0, 0)),
        ("X2", "Multiplication", 0.1f, new(90, 0, 0)), ("÷2", "Halve", 0.1f, new(90, 0, 0)),
    ];

    readonly SceneObject?[] templates = new SceneObject?[kinds.Length];
    readonly List<PointItemView> _itemList = [];
    /// <summary>
    /// allPointList holds the draw points and gates laid by chance, from which new gates keep away;
    /// coins and guided things are not in it.
    /// </summary>
    readonly List<SceneObject> coinList = [], plus5List = [], plus10List = [], subtract10List = [], allPointList = [];
    SceneObject? multiplication, halve;
    int coinCount = 2;
    readonly int multiplicationCount = 1, halveCount = 1, plus5MaxCount = 2, plus10MaxCount = 1, subtract10MaxCount = 1;
    bool isFisrt = true, isSecond; // the next layout of the first level is a guided one, once while the program runs

    public List<PointItemView> ItemList => _itemList;

    static int Level => LevelMgr.Instance.LogLevel;
    bool FirstGuide => Level == 1 && isFisrt;
    bool SecondGuide => Level == 1 && isSecond && !isFisrt && SoldierMgr.Instance.curPhase < 2;

    public void Init()
    {
        SetData();
        InitMsg();
    }

    void SetData()
    {
        for (int i = 0; i < kinds.Length; i++) templates[i] = LocalAssetMgr.Instance.Load_Prefab(kinds[i].Template);
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.CreatePoint, OnCreatePoint), (SendType.SetOnPoint, OnSetOnPoint), (SendType.RefreshPoint, OnRefreshPoint),
        (SendType.ClearPoint, OnClearPoint),
    ];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    /// <summary>
    /// Only forgets the objects and doesn't give them back to the pool; OnClearPoint does that.
    /// </summary>
    public void Clear()
    {
        _itemList.Clear();
        foreach (List<SceneObject> list in (ReadOnlySpan<List<SceneObject>>)[coinList, plus5List, plus10List, subtract10List, allPointList])
            list.Clear();
        (multiplication, halve) = (null, null);
        ClearMsg();
    }

    public void Refresh() => coinCount = 2;

    /// <summary>
    /// Null for an object that is no point of the present layout; StrokePaint then refuses to take
    /// it.
    /// </summary>
    public PointItemView? GetItemView(SceneObject item) => _itemList.Find(each => each.ItemGO == item);

    // ---- placing ----

    SceneObject? Place(Kind kind, Vector3? at = null)
    {
        (string _, string key, float lift, Vector3 angles) = kinds[(int)kind];
        if (templates[(int)kind] is not { Alive: true } template) return null;
        if (kind == Kind.Coin) angles.Z = RandomSource.Shared.Range(0f, 360);
        // The lift is added only to a random position; a given one is used as it is, so guided
        // places contain their own height.
        Vector3 place = at ?? DrawRangeContrl.Instance.GetRandomPos() + new Vector3(0, lift, 0);
        return GameObjectPool.Instance.CreateObject(key, template, place, Angles.ToRotation(angles));
    }

    /// <summary>By chance, but where it fits.</summary>
    SceneObject? PlaceWhere(Kind kind, Predicate<Vector3> fits)
    {
        // Each candidate is really made, measured, and given back to the pool if it doesn't fit.
        // The one at MOST_DRAWS is kept without asking, so the loop ends.
        for (int draw = 1; ; draw++)
        {
            if (Place(kind) is not { Alive: true } made) return null;
            if (draw == MOST_DRAWS || fits(made.Transform.Position)) return made;
            GameObjectPool.Instance.CollectObject(made);
        }
    }

    static bool IsApart(Vector3 place, IEnumerable<SceneObject> from, float distance) =>
        !from.Any(each => Vector3.Distance(each.Transform.Position, place) < distance);

    /// <summary>
    /// The points come first, because coins and gates are measured against them.
    /// </summary>
    public void OnCreatePoint(object[] _objs)
    {
        CreatePoint();
        CreateCoin();
        CreateFivePlus();
        if (Level is 52 or 56 or 60 or 64) return;
        if (SoldierMgr.Instance.curPhase >= 2) CreateTenPlus();
        // The question before the choice is gameData == 112 and Level > 8 together. If both hold,
        // each fourth level is left out: 12 % 4 = 0 makes no call, 13 % 4 = 1 makes one. Otherwise
        // the levels from 2 on make the call.
        if (TraxenEnter.Instance.gameData == 112 && Level > 8 ? Level % 4 != 0 : Level >= 2) CreateMultiplication();
        if (Level >= 3) CreateTenSub();
        if (Level >= 4) CreateHalve();
    }

    void CreatePoint()
    {
        if (FirstGuide)
        {
            Guided(new(-2, 2.3f, -22), new(3, 2.3f, -19.5f));
            // The flags change only after the delay, so CreateCoin and CreateFivePlus, which run
            // in the same OnCreatePoint, still see this guide and leave nothing to chance.
            LevelTime.After(GUIDE_DELAY, () =>
            {
                Send.SendMsg(SendType.FirstGuide);
                (isFisrt, isSecond) = (false, true);
            });
            return;
        }
        if (SecondGuide)
        {
            Guided(new(-2, 2.3f, -20), new(2.5f, 2.3f, -22));
            LevelTime.After(GUIDE_DELAY, () =>
            {
                Send.SendMsg(SendType.SecondGuide);
                isSecond = false;
            });
            return;
        }
        if (Place(Kind.DrawPoint) is not { Alive: true } first) return;
        Add(first);
        Add(PlaceWhere(Kind.DrawPoint, place => Vector3.Distance(place, first.Transform.Position) > 3)!);

        void Add(SceneObject made)
        {
            _itemList.Add(new(made));
            allPointList.Add(made);
        }

        void Guided(Vector3 from, Vector3 to)
        {
            foreach (Vector3 at in (ReadOnlySpan<Vector3>)[from, to])
                if (Place(Kind.DrawPoint, at) is { Alive: true } made) _itemList.Add(new(made));
        }
    }

    void CreateCoin()
    {
        if (FirstGuide) Lay(new(-0.3f, 2.6f, -21), new(1.5f, 2.6f, -20.3f));
        else if (SecondGuide) Lay(new(-1, 2.6f, -22.2f), new(0, 2.6f, -23));
        else
        {
            // The 4 stays for later layouts, too, until Refresh sets it back to 2.
            if (DrawRangeContrl.Instance.IsFinal) coinCount = 4;
            for (int i = 0; i < coinCount; i++)
                if (PlaceWhere(Kind.Coin, place => IsApart(place, _itemList.Take(2).Select(each => each.ItemGO), 1.5f)
                    && IsApart(place, coinList, 3)) is { Alive: true } coin) coinList.Add(coin);
            foreach (SceneObject coin in coinList) coin.GetOrAdd<ModelRotate>();
        }

        void Lay(Vector3 first, Vector3 second)
        {
            foreach (Vector3 at in (ReadOnlySpan<Vector3>)[first, second])
                if (Place(Kind.Coin, at) is { Alive: true } coin) coinList.Add(coin);
        }
    }

    /// <summary>Apart from points and other gates.</summary>
    SceneObject? CreateGate(Kind kind, List<SceneObject>? list = null)
    {
        if (PlaceWhere(kind, place => IsApart(place, allPointList, 1.5f)) is not { Alive: true } gate) return null;
        allPointList.Add(gate);
        list?.Add(gate);
        return gate;
    }

    void CreateSome(Kind kind, List<SceneObject> list, int least, int most)
    {
        if (FirstGuide) return;
        int count = RandomSource.Shared.Range(least, most + 1);
        for (int i = 0; i < count; i++) CreateGate(kind, list);
    }

    void CreateFivePlus()
    {
        if (!SecondGuide) CreateSome(Kind.Plus5, plus5List, 1, plus5MaxCount);
        else if (Place(Kind.Plus5, new(1, 2.3f, -23.5f)) is { Alive: true } gate) plus5List.Add(gate);
    }

    void CreateTenPlus() => CreateSome(Kind.Plus10, plus10List, 0, plus10MaxCount);
    void CreateTenSub() => CreateSome(Kind.Subtract10, subtract10List, 0, subtract10MaxCount);

    void CreateMultiplication()
    {
        // Only a draw of 0 goes on to make a gate, so a layout may have none.
        if (RandomSource.Shared.Range(0, 3) != 0 || FirstGuide) return;
        // The field holds a single gate, which is enough while the count is 1; with more,
        // OnClearPoint would give back only the last.
        for (int i = 0; i < multiplicationCount; i++) multiplication = CreateGate(Kind.Multiplication);
    }

    void CreateHalve()
    {
        if (FirstGuide) return;
        for (int i = 0; i < halveCount; i++) halve = CreateGate(Kind.Halve);
    }

    // ---- clearing and marking ----

    public void OnClearPoint(object[] _objs)
    {
        // allPointList is only emptied further down, as its objects are also in _itemList, a gate
        // list or one of the two single fields.
        foreach (PointItemView point in _itemList) Collect(point.ItemGO);
        foreach (List<SceneObject> list in (ReadOnlySpan<List<SceneObject>>)[coinList, plus5List, plus10List, subtract10List])
        {
            foreach (SceneObject each in list) Collect(each);
            list.Clear();
        }
        Collect(multiplication);
        Collect(halve);
        _itemList.Clear();
        allPointList.Clear();

        static void Collect(SceneObject? item)
        {
            if (item is { Alive: true } there) GameObjectPool.Instance.CollectObject(there);
        }
    }

    /// <summary>
    /// Frees the points again after a stroke that didn't join them, so that the next can begin at
    /// either.
    /// </summary>
    public void OnRefreshPoint(object[] _objs)
    {
        foreach (PointItemView point in _itemList) point.SetOnPoint(false);
    }

    /// <summary>
    /// Expects the point's object and then a bool; an object that isn't a point of this layout
    /// changes nothing.
    /// </summary>
    public void OnSetOnPoint(object[] _objs)
    {
        foreach (PointItemView point in _itemList)
            if (point.ItemGO == (SceneObject)_objs[0]) point.SetOnPoint((bool)_objs[1]);
    }
}
