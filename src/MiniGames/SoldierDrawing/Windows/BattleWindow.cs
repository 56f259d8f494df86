namespace TraxenEnter;

/// <summary>Shows in a battle how many fight on each side, how the king fares, and the hand that guides the first strokes.</summary>
public class BattleWindow : BaseWindowWrapper<BattleWindow>
{
    const float HAND_TIME = 1.5f, LONG_TIME = 4.5f, DEPTH = 100, ANGLE = 60;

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
        if (btnClose is { Alive: true } close) close.OnClick.Add(OnBtnCloseClick);
        Send.RegisterMsg(Heard);
    }

    public override void ClearMsg()
    {
        Send.UnregisterMsg(Heard);
        if (btnClose is { Alive: true } close) close.OnClick.Remove(OnBtnCloseClick);
        OnClearHand([]);
    }

    public override void OnOpen()
    {
        Show(true, true);
        Write(txtEnemyCount, EnemyMgr.Instance.CurEnemyCount);
        Write(txtSoldierCount, SoldierMgr.Instance.CurSoldierCount);
        Write(txtGold, 0);
        Fill(1);
    }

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
    public void OnKingHPChange(object[] _objs) => Fill(Convert.ToSingle(_objs[0]));
    public void OnGoldChange(object[] _objs) => Write(txtGold, _objs[1]);
    public void OnToNextPhase(object[] _objs) => Show(false, false);
    public void OnHideUI(object[] _objs) => Show(false, false);

    public void OnMoveOver(object[] _objs)
    {
        Show(kingHPGO is { Active: true }, true);
        Write(txtEnemyCount, EnemyMgr.Instance.ItemList.Count);
    }

    public void OnShowKingHP(object[] _objs)
    {
        if (kingHPGO is { Alive: true } bar) bar.Active = true;
    }

    public void OnBtnCloseClick() => TraxenEnter.Instance.Fail();

    // ---- the guide's hand ----

    public void OnHandMove(object[] _objs)
    {
        if (_objs[0] is 2) SecondHandMove();
        else if (_objs[0] is 1) FirstHandMove();
    }

    public void FirstHandMove() => MoveHand(1, HAND_TIME, new(-1, -2.6f), new(1.7f, -1.4f));

    /// <summary>In many turns: the boss and the door need more soldiers than a short line brings.</summary>
    public void SecondHandMove() => MoveHand(2, LONG_TIME, new(-1, -1.2f), new(1.7f, -1.2f), new(-1.7f, -1.8f), new(1, -2),
        new(-1.6f, -2.7f), new(0.8f, -3.4f), new(1.7f, -2.4f));

    void MoveHand(int step, float seconds, params ReadOnlySpan<Vector2> way)
    {
        if (handGO is not { Alive: true } hand) return;
        moveTweener?.Kill();
        hand.Active = true;
        // on narrow screens the camera sees more than the angle for which these places are right
        float size = LevelMgr.Instance.camera is { Alive: true } camera
            ? MathF.Tan(ANGLE / 2 * Angles.ToRadians) / MathF.Tan(camera.FieldOfView / 2 * Angles.ToRadians) : 1;
        Vector3[] places = new Vector3[way.Length];
        for (int i = 0; i < way.Length; i++) places[i] = new(way[i] * size, DEPTH);
        hand.Transform.Position = places[0];
        moveTweener = Tween.MoveAlong(hand, places[1..], seconds)
            .Eased(Ease.InOutSine).RealTime().OnDone(() => Send.SendMsg(SendType.GuideReplay, step));
    }

    public void OnClearHand(object[] _objs)
    {
        if (handGO is { Alive: true } hand) hand.Active = false;
        moveTweener?.Kill();
    }
}
