/*
 * Turns the drawn line into an army and follows it until nobody is left. AddSoldierCreatePos
 * gathers places, CreateSoldier makes a soldier at each in a coroutine, and gate messages add
 * copies or take soldiers out. Whoever falls leaves the count at once, but his object returns to
 * the pool later. The manager also raises the field number, holds the king and sends LevelOver
 * when the army is used up. Init subscribes and Clear unsubscribes; Refresh resets the state for a
 * level.
 */
namespace TraxenEnter;

/// <summary>Owns the player's soldiers: lets them come to be along the line, counts them, and knows in which field they fight.</summary>
public class SoldierMgr : Singleton<SoldierMgr>
{
    public const float CREATE_TIME = 0.06f;
    const float LEAVE_TIME = 1 / 60f; // between two who leave together
    const float APART = 0.7f; // two places on the line
    const float RING = 0.05f; // between copies made at one place: out of one point they would walk in single file
    const int MOST_BY_GATES = 200; // doubled again and again they would bring the game to a halt
    const float LIMP_TIME = 1.7f, EATEN_AFTER = 0.4f, VERDICT_AFTER = 1, ROBBED_AFTER = 0.5f;

    readonly List<SodierView> tempList = [], _itemList = []; // all whose objects aren't back in the pool; those who live
    readonly List<Vector3> soldierCreatePosList = [];
    /// <summary>
    /// Ordinal, counted from 1, to the length sent with the place; ClearLittleLine gets it when
    /// that soldier has been made.
    /// </summary>
    readonly Dictionary<int, int> posDic = [];
    SceneObject? soldierPrefab;
    int m_curSoldierCount;
    Routine? clearing;
    /// <summary>
    /// Once the final line has been started, an empty army leads to ExpectVerdict.
    /// </summary>
    bool isFinalDrawn, isRobbed;

    public Material? mtrArmy;
    public SceneObject? soldierBloodPrefab;

    public List<SodierView> ItemList => _itemList;
    public int Phase { get; set; }
    public int curPhase { get; set; }
    public KingItemView? KingItem { get; private set; }

    /// <summary>A line still turns into soldiers.</summary>
    public bool IsCreating { get; private set; }

    public int CurSoldierCount
    {
        get => m_curSoldierCount;
        set
        {
            m_curSoldierCount = value;
            Send.SendMsg(SendType.SoldierCountChange, value);
        }
    }

    static bool IsVariant => TraxenEnter.Instance.gameData == 112;

    public void Init()
    {
        mtrArmy = LocalAssetMgr.Instance.Load_Material("Army");
        InitMsg();
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.AddSoldierCreatePos, OnAddSoldierCreatePos), (SendType.CreateSoldier, OnCreateSoldier),
        (SendType.ClearCreatePos, OnClearCreatePos), (SendType.SoldierDown, OnSoldierDown), (SendType.CreateTruncation, OnCreateTruncation),
        (SendType.ClearSoldier, OnClearSoldier), (SendType.KingExplored, OnKingExplored), (SendType.ToDouble, OnToDouble),
        (SendType.ToHalve, OnToHalve), (SendType.Plus, OnPlus), (SendType.NextPhase, OnNextPhase), (SendType.Subtract, OnSubtract),
        (SendType.ClearOneSoldier, OnClearOneSoldier),
    ];

    public void InitMsg() => Send.RegisterMsg(Heard);
    public void ClearMsg() => Send.UnregisterMsg(Heard);

    /// <summary>A level has been loaded.</summary>
    public void Refresh()
    {
        // Must stop first: it walks through the same list that is emptied below.
        clearing?.Stop();
        foreach (SodierView soldier in _itemList) Leave(soldier);
        _itemList.Clear();
        IsCreating = isFinalDrawn = isRobbed = false;

        // Levels 1 and 2 have two fields, later ones three.
        Phase = LevelMgr.Instance.Level > 2 ? 3 : 2;
        // Set before the king is made, since his constructor takes his place from it.
        curPhase = 1;
        KingItem?.tweener?.Kill();
        KingItem?.Clear();
        KingItem = null;
        if (LevelMgr.Instance.CurLevelInfo is { } level)
        {
            Transform king = level.Child("we/King"), other = level.Child("we/King112");
            (king.SceneObject.Active, other.SceneObject.Active) = (!IsVariant, IsVariant);
            KingItem = new((IsVariant ? other : king).SceneObject);
        }
        CurSoldierCount = 0;
        soldierCreatePosList.Clear();
        posDic.Clear();
    }

    public void Clear()
    {
        clearing?.Stop();
        KingItem?.Clear();
        KingItem = null;
        // Leave removes from tempList, so the loop needs a copy. This list also includes the
        // fallen who still wait for their delay.
        foreach (SodierView soldier in tempList.ToArray()) Leave(soldier);
        _itemList.Clear();
        tempList.Clear();
        soldierCreatePosList.Clear();
        posDic.Clear();
        IsCreating = false;
        ClearMsg();
    }

    public SodierView? GetItem(SceneObject item) => _itemList.Find(each => each.ItemGO == item);

    /// <summary>How long the line was at that soldier's place.</summary>
    public int GetLineIndex(int ordinal) => posDic.GetValueOrDefault(ordinal);

    // ---- places on the line ----

    public void OnAddSoldierCreatePos(object[] _objs)
    {
        Vector3 place = (Vector3)_objs[0];
        // A place too near to any earlier one is dropped and gets no ordinal, so ordinals match
        // positions in the list plus one.
        foreach (Vector3 other in soldierCreatePosList)
            if (Vector3.Distance(place, other) < APART) return;
        soldierCreatePosList.Add(place);
        int ordinal = soldierCreatePosList.Count;
        posDic.TryAdd(ordinal, (int)_objs[1]);
        Send.SendMsg(SendType.AddLinePoint, place, ordinal);
    }

    public void OnClearCreatePos(object[] _objs)
    {
        soldierCreatePosList.Clear();
        posDic.Clear();
    }

    public void OnCreateTruncation(object[] _objs)
    {
        int kept = (int)_objs[0], count = soldierCreatePosList.Count;
        // With 8 places and 5 kept the last 3 go; a number beyond the count changes nothing.
        if (kept < count) soldierCreatePosList.RemoveRange(kept, count - kept);
    }

    // ---- coming ----

    void Make(Vector3 place, bool isCopy)
    {
        if (!soldierPrefab) soldierPrefab = LocalAssetMgr.Instance.Load_Prefab(IsVariant ? "SoldierItem112" : "SoldierItem");
        if (soldierPrefab is not { Alive: true } template) return;
        SodierView soldier = new(GameObjectPool.Instance.CreateObject("Soldier", template, place, Quaternion.Identity), isCopy, place);
        _itemList.Add(soldier);
        tempList.Add(soldier);
    }

    /// <summary>
    /// Spreads count places evenly on a circle. The radius grows with the count so that neighbours
    /// stay about RING apart: 10 copies give 0.05 * 10 / 6.28, about 0.08. Up to 6 copies the
    /// radius is RING itself.
    /// </summary>
    static Vector3 OnRing(Vector3 middle, int which, int count)
    {
        (float sin, float cos) = MathF.SinCos(which * MathF.Tau / count);
        return middle + new Vector3(sin, 0, cos) * (RING * MathF.Max(1, count / MathF.Tau));
    }

    public void OnCreateSoldier(object[] _objs) => LevelTime.Run(CreateSoldiers());

    IEnumerator CreateSoldiers()
    {
        // Remembered for the whole run, as the range may become final while soldiers are still
        // being made.
        bool isFinal = DrawRangeContrl.Instance.IsFinal;
        IsCreating = true;
        isFinalDrawn = isFinal;
        Rhythm rhythm = new(CREATE_TIME);
        for (int i = 0; i < soldierCreatePosList.Count && !LevelMgr.Instance.IsOver; i++)
        {
            Make(soldierCreatePosList[i], false);
            // A variable of its own in each round: the delayed call would otherwise read i after
            // it has moved on.
            int ordinal = i + 1;
            LevelTime.After(EATEN_AFTER, () => Send.SendMsg(SendType.ClearLittleLine, GetLineIndex(ordinal)));
            CurSoldierCount = _itemList.Count;
            yield return rhythm.Next();
        }
        IsCreating = false;
        if (LevelMgr.Instance.IsOver) yield break;
        soldierCreatePosList.Clear();
        Send.SendMsg(SendType.ClearLine);
        if (isFinal)
        {
            Send.SendMsg(SendType.CreateFinalSoldierOver);
            if (_itemList.Count == 0) ExpectVerdict(); // gates took them all
            yield break;
        }
        Send.SendMsg(SendType.CreateOver);
        // The range became final during an ordinary line, so these soldiers are cleared away at
        // once.
        if (DrawRangeContrl.Instance.IsFinal) OnClearSoldier([]);
    }

    public void OnPlus(object[] _objs)
    {
        int count = (int)_objs[0];
        if (count < 1) return;
        for (int i = 0; i < count; i++) Copy((Vector3)_objs[1], i, count);
        CurSoldierCount = _itemList.Count;
    }

    void Copy(Vector3 place, int which, int count)
    {
        if (_itemList.Count < MOST_BY_GATES) Make(OnRing(place, which, count), true);
    }

    public void OnToDouble(object[] _objs)
    {
        // Fixed beforehand, because copies are added to the list being walked. 3 become 6, while
        // 150 stop at 200.
        int count = _itemList.Count;
        for (int k = 0; k < count; k++) Copy(_itemList[k].ItemGO.Transform.Position, k, count);
        CurSoldierCount = _itemList.Count;
    }

    // ---- going ----

    public void OnToHalve(object[] _objs) => LevelTime.Run(Remove(_itemList.Count / 2));
    public void OnSubtract(object[] _objs) => LevelTime.Run(Remove((int)_objs[0]));

    /// <summary>One after the other, the oldest first.</summary>
    IEnumerator Remove(int count)
    {
        Rhythm rhythm = new(LEAVE_TIME);
        // Taking one out closes the gap, so place moves on just past those already down or the end
        // of the list. Each round uses up one of count either way: asked for 10 with 4 there, it
        // takes 4 and then idles.
        for (int place = 0; count > 0; count--)
        {
            if (place < _itemList.Count && !_itemList[place].IsDown) TakeOut(_itemList[place]);
            else place++;
            yield return rhythm.Next();
        }
    }

    void TakeOut(SodierView soldier)
    {
        PlayFxProxy.Instance.PlayFx("SmokeClouds", soldier.ItemGO.Transform.Position, 0.3f);
        // Marks him before his object is given back, so a strike still pending or a late
        // SoldierDown has no effect on him.
        soldier.IsDown = true;
        Leave(soldier);
        Forget(soldier);
    }

    /// <summary>His object goes back to the pool.</summary>
    void Leave(SodierView soldier)
    {
        soldier.Clear();
        tempList.Remove(soldier);
    }

    void Forget(SodierView soldier)
    {
        _itemList.Remove(soldier);
        CurSoldierCount = _itemList.Count;
        // Not before the final line: earlier, an empty army doesn't end the level.
        if (CurSoldierCount == 0 && isFinalDrawn) ExpectVerdict();
    }

    public void OnClearOneSoldier(object[] _objs)
    {
        if (GetItem((SceneObject)_objs[0]) is { IsDown: false } soldier) TakeOut(soldier);
    }

    public void OnSoldierDown(object[] _objs)
    {
        SceneObject fallen = (SceneObject)_objs[0];
        // Comes first because Stands goes by this tag: nobody should strike at him any more. The
        // next soldier made from the pooled object gets his tag back in the constructor.
        fallen.Tag = "Dead";
        if (GetItem(fallen) is not { IsDown: false } soldier) return;
        soldier.IsDown = true;
        bool robs = soldier.State == SoldierState.Rob;
        // 0 for a robber, 0.3 for one who ran into the boss; whoever was struck lies for LIMP_TIME
        // instead.
        float seconds = soldier.LeavesIn;
        if (!robs && _objs[1] is SceneObject { Alive: true } attacker)
        {
            soldier.Dress(EnemyMgr.Instance.mtrDead);
            soldier.SetDoll(true, attacker);
            seconds = LIMP_TIME;
        }
        Forget(soldier);
        if (robs && CurSoldierCount == 0 && !isRobbed)
        {
            isRobbed = true; // two may come home together
            LevelTime.After(ROBBED_AFTER, () => Send.SendMsg(SendType.LevelOver));
        }
        CoDelegator.Coroutine(DelayProxy.Instance.CoDelay(() =>
        {
            // Stands the figure up again and puts it back on its layer before it is pooled, or the
            // next soldier would start out limp.
            if (soldier.ItemGO) soldier.SetDoll(false, null);
            Leave(soldier);
        }, seconds));
    }

    /// <summary>The battle with the boss is lost when a second later nobody is left, unless the door is broken.</summary>
    public void ExpectVerdict() => LevelTime.After(VERDICT_AFTER, () =>
    {
        // Looked at after the delay, not when it was asked for: soldiers may have come or the door
        // may have broken meanwhile. Several checks can be pending, and the test of IsOver lets
        // one of them decide.
        bool stillOpen = _itemList.Count == 0 && !IsCreating && EnemyMgr.Instance.DoorItem is not null;
        if (!stillOpen || LevelMgr.Instance.CurLevelInfo is not { IsOver: false } level) return;
        level.SetSucceed(IsVariant);
        level.IsOver = true;
        Send.SendMsg(SendType.LevelOver);
    });

    /// <summary>All leave, one after the other; then the boss comes, if it is time for him.</summary>
    public void OnClearSoldier(object[] _objs)
    {
        // A request during a running clearance is ignored, so the boss isn't called twice.
        if (clearing is not { Running: true }) clearing = LevelTime.Run(ClearSoldiers());
    }

    IEnumerator ClearSoldiers()
    {
        KingItem?.Clear();
        KingItem = null;
        Rhythm rhythm = new(LEAVE_TIME);
        for (int i = 0; i < _itemList.Count; i++)
        {
            PlayFxProxy.Instance.PlayFx("SmokeClouds", _itemList[i].ItemGO.Transform.Position, 0.3f);
            _itemList[i].IsDown = true;
            Leave(_itemList[i]);
            CurSoldierCount = _itemList.Count;
            yield return rhythm.Next();
        }
        // Emptied after the loop, not during it, so that i meets the next soldier in each round.
        _itemList.Clear();
        CurSoldierCount = 0;
        if (isFinalDrawn) ExpectVerdict(); // many take longer to leave than the boss's last hit waits
        DrawRangeContrl range = DrawRangeContrl.Instance;
        if (!range.IsFinal || !range.IsBoss) yield break;
        Send.SendMsg(IsVariant && LevelMgr.Instance.LogLevel >= 4 ? SendType.CreatePlusBoss : SendType.CreateBoss);
        // Used up here, so that a later clearance doesn't bring another boss.
        range.IsBoss = false;
    }

    // ---- fields ----

    public void OnNextPhase(object[] _objs)
    {
        // Many soldiers may find the field empty and ask. The first request for field 2 raises
        // curPhase to 2, and further ones for 2 end here.
        if ((int)_objs[0] == curPhase || LevelMgr.Instance.IsOver) return;
        // Raised before the message, since the king and the soldiers read it while handling
        // ToNextPhase.
        curPhase++;
        Send.SendMsg(SendType.ToNextPhase);
        if (LevelMgr.Instance.LogLevel == 1) Send.SendMsg(SendType.GuideOver);
    }

    public void OnKingExplored(object[] _objs)
    {
        KingItem?.Clear();
        KingItem = null;
    }
}
