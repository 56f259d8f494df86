/*
 * Shows the counts of soldiers and enemies, the gold and the king's health during a battle, and
 * moves the guide's hand. InitCtrl finds the controls, InitMsg registers the handlers listed in
 * Heard, and OnOpen sets the first values; after that, messages change what is shown. HandMove
 * starts the hand's way between two points, at whose end GuideReplay is sent. ClearMsg undoes
 * InitMsg and stops the hand.
 */
namespace TraxenEnter;

/// <summary>Shows in a battle how many fight on each side, how the king fares, and the hand that guides the first strokes.</summary>
public class BattleWindow : BaseWindowWrapper<BattleWindow>
{
    const float HAND_TIME = 1.5f, LONG_TIME = 5, DEPTH = 100;
    const int TURNS = 3; // of a long line

    /// <summary>
    /// Null where the window has no such part; the methods below check before use, so a missing
    /// part is left out without an error.
    /// </summary>
    SceneObject? handGO, enemyCountGO, soldierCountGO, kingHPGO;
    Text? txtSoldierCount, txtEnemyCount, txtGold;
    Image? imgKingHP;
    Tween? moveTweener;
    Button? btnClose;

    public override void InitCtrl()
    {
        (handGO, enemyCountGO, soldierCountGO, kingHPGO) = (Part("hand"), Part("imgEnemy"), Part("imgSoldier"), Part("imgKingHP"));
        txtSoldierCount = Util.GetChildControl<Text>(SceneObject, "imgSoldier/txtSoldierCount");
        txtEnemyCount = Util.GetChildControl<Text>(SceneObject, "imgEnemy/txtEnemyCount");
        txtGold = Util.GetChildControl<Text>(SceneObject, "fraction/txtGold");
        imgKingHP = Util.GetChildControl<Image>(SceneObject, "imgKingHP");
        btnClose = Util.GetChildControl<Button>(SceneObject, "btnClose");

        SceneObject? Part(string path) => Transform.Find(path) is { Alive: true } part ? part.SceneObject : null;
    }

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.EnemyCountChange, OnEnemyCountChange), (SendType.SoldierCountChange, OnSoldierCountChange),
        (SendType.KingHPChange, OnKingHPChange), (SendType.HideUI, OnHideUI), (SendType.GoldChange, OnGoldChange),
        (SendType.HandMove, OnHandMove), (SendType.ClearHand, OnClearHand), (SendType.ToNextPhase, OnToNextPhase),
        (SendType.MoveOver, OnMoveOver), (SendType.ShowKingHP, OnShowKingHP),
    ];

    public override void InitMsg()
    {
        // Added here and removed in ClearMsg, so that one click isn't handled twice after the
        // window registers again.
        if (btnClose is { Alive: true } close) close.OnClick.Add(OnBtnCloseClick);
        Send.RegisterMsg(Heard);
    }

    public override void ClearMsg()
    {
        Send.UnregisterMsg(Heard);
        if (btnClose is { Alive: true } close) close.OnClick.Remove(OnBtnCloseClick);
        // Hides the hand and kills its tween, which would otherwise run on after the window has
        // stopped listening.
        OnClearHand([]);
    }

    public override void OnOpen()
    {
        Show(true, true);
        // Asked of the managers directly, since a count sent before InitMsg never reached this
        // window.
        Write(txtEnemyCount, EnemyMgr.Instance.CurEnemyCount);
        Write(txtSoldierCount, SoldierMgr.Instance.CurSoldierCount);
        Write(txtGold, 0);
        Fill(1);
    }

    /// <summary>
    /// Takes an object so that a message's value can be written as it came, whatever its number
    /// type.
    /// </summary>
    static void Write(Text? text, object number)
    {
        if (text is { Alive: true } shown) shown.text = $"{number}";
    }

    void Fill(float share)
    {
        if (imgKingHP is { Alive: true } bar) bar.FillAmount = share;
    }

    void Show(bool king, bool counters)
    {
        if (kingHPGO is { Alive: true } bar) bar.Active = king;
        if (soldierCountGO is { Alive: true } soldiers) soldiers.Active = counters;
        if (enemyCountGO is { Alive: true } enemies) enemies.Active = counters;
    }

    public void OnEnemyCountChange(object[] _objs) => Write(txtEnemyCount, _objs[0]);
    public void OnSoldierCountChange(object[] _objs) => Write(txtSoldierCount, _objs[0]);
    /// <summary>
    /// Convert accepts any boxed number; a plain cast to float would throw on a boxed int.
    /// </summary>
    public void OnKingHPChange(object[] _objs) => Fill(Convert.ToSingle(_objs[0]));
    /// <summary>
    /// Shows the second object, so GoldChange has to carry at least two.
    /// </summary>
    public void OnGoldChange(object[] _objs) => Write(txtGold, _objs[1]);
    public void OnToNextPhase(object[] _objs) => Show(false, false);
    public void OnHideUI(object[] _objs) => Show(false, false);

    public void OnMoveOver(object[] _objs)
    {
        // Brings the counters back but leaves the king's bar as it is: once ToNextPhase has hidden
        // it, only ShowKingHP or a new OnOpen shows it.
        Show(kingHPGO is { Active: true }, true);
        Write(txtEnemyCount, EnemyMgr.Instance.ItemList.Count);
    }

    public void OnShowKingHP(object[] _objs)
    {
        if (kingHPGO is { Alive: true } bar) bar.Active = true;
    }

    /// <summary>
    /// Doesn't close the window itself but leaves the rest to the game's Fail.
    /// </summary>
    public void OnBtnCloseClick() => TraxenEnter.Instance.Fail();

    // ---- the guide's hand ----

    public void OnHandMove(object[] _objs)
    {
        // Matches a boxed int only: a 2 sent as another type, or any other number, moves nothing.
        if (_objs[0] is 2) SecondHandMove();
        else if (_objs[0] is 1) FirstHandMove();
    }

    /// <summary>
    /// Passes no turns, so the hand goes straight from the first point to the second.
    /// </summary>
    public void FirstHandMove() => MoveHand(1, HAND_TIME);

    /// <summary>In many turns: the boss and the door need more soldiers than a short line brings.</summary>
    public void SecondHandMove()
    {
        List<Vector3> turns = [];
        // Every second row runs backwards, which makes one unbroken zigzag. PlaceAt gets (0, 0),
        // (1, 0), then (1, 0.25), (0, 0.25), then (0, 0.5), (1, 0.5): six turns.
        for (int i = 0; i < TURNS; i++)
            foreach (float x in (ReadOnlySpan<float>)[0, 1]) turns.Add(DrawRangeContrl.Instance.PlaceAt(i % 2 == 0 ? x : 1 - x, i * 0.25f));
        MoveHand(2, LONG_TIME, [.. turns]);
    }

    /// <summary>From one point to the other.</summary>
    void MoveHand(int step, float seconds, params ReadOnlySpan<Vector3> turns)
    {
        // The list has to hold exactly two points, neither of them null, and both cameras have to
        // be there. Otherwise nothing changes, and a tween already running goes on.
        if (handGO is not { Alive: true } hand || PointMgr.Instance.ItemList is not [{ } from, { } to]
            || LevelMgr.Instance.camera is not { Alive: true } field
            || SceneObject.GetInParents<Canvas>() is not { Alive: true, Root.EventCamera: { Alive: true } screen }) return;
        // Stops the earlier move first, so that two tweens don't pull at the same hand.
        moveTweener?.Kill();
        hand.Active = true;
        Vector3[] way = [from.ItemGO.Transform.Position, .. turns, to.ItemGO.Transform.Position];
        // Level and window have different cameras. Each place goes through the level's camera to
        // the screen and from there, with Z set to DEPTH, through the window's camera back to a
        // world position, so the hand appears over the point it means.
        for (int i = 0; i < way.Length; i++) way[i] = screen.ScreenToWorld(field.WorldToScreen(way[i]) with { Z = DEPTH });
        hand.Transform.Position = way[0];
        // Cleared after the jump to the start, or the trail would draw a streak from the hand's
        // last place.
        if (hand.Get<TrailRenderer>() is { Alive: true } line) line.Clear();
        // The hand already stands at way[0], so the tween gets the rest: with six turns that is
        // seven of eight places. At the end, step tells listeners which guide, 1 or 2, has played.
        moveTweener = Tween.MoveAlong(hand, way[1..], seconds)
            .Eased(Ease.InOutSine).RealTime().OnDone(() => Send.SendMsg(SendType.GuideReplay, step));
    }

    public void OnClearHand(object[] _objs)
    {
        if (handGO is { Alive: true } hand) hand.Active = false;
        moveTweener?.Kill();
    }
}
