/*
 * Offers the bonuses in slots before a battle and starts it. InitCtrl collects the bonuses and
 * builds a view for each slot that gets one; OnPreOpen puts them back on offer and OnClose hides
 * them. A click in one view sends BeforeBattleBonus, which comes back here and closes the offer in
 * the others. Start sends GameStart and switches to the battle; back closes the window and fails
 * the game.
 */
namespace DovrikEnter;

/// <summary>Before a battle: the player takes one bonus, and starts.</summary>
public class MainWindow : BaseWindowWrapper<MainWindow>
{
    Button? btnStart, btnBack;
    Transform? upgradeRT;
    readonly List<BonusType> bonusList = [];
    readonly List<BonusItemView> bonusItemViewList = [];

    public override void InitCtrl()
    {
        btnStart = Util.GetChildControl<Button>(SceneObject, "Root/btnStart");
        btnBack = Util.GetChildControl<Button>(SceneObject, "Root/btnBack");
        upgradeRT = Transform.Find("Root/boosts/Upgrade");
        // Enum.GetValues sorts by number, so a bonus's number decides its slot.
        foreach (BonusType bonus in Enum.GetValues<BonusType>())
            if (bonus != BonusType.None) bonusList.Add(bonus);
        InitList();
    }

    /// <summary>Slots for which there is no bonus stay hidden.</summary>
    void InitList()
    {
        if (upgradeRT is not { Alive: true } slots) return;
        // Slots and bonuses are paired by index: with 4 slots and 3 bonuses, the last slot is
        // hidden.
        for (int i = 0; i < slots.ChildCount; i++)
            if (i < bonusList.Count) bonusItemViewList.Add(new(slots.Child(i).SceneObject, bonusList[i]));
            else slots.Child(i).SceneObject.Active = false;
    }

    public override void OnPreOpen() => bonusItemViewList.ForEach(view => view.SetData());

    public override void InitMsg()
    {
        if (btnBack) btnBack.OnClick.Add(OnBtnBackClick);
        if (btnStart) btnStart.OnClick.Add(OnBtnStartClick);
        Send.RegisterMsg(SendType.BeforeBattleBonus, OnBeforeBattleBonus);
    }

    public override void ClearMsg()
    {
        if (btnBack) btnBack.OnClick.Remove(OnBtnBackClick);
        if (btnStart) btnStart.OnClick.Remove(OnBtnStartClick);
        Send.UnregisterMsg(SendType.BeforeBattleBonus, OnBeforeBattleBonus);
    }

    void OnBtnStartClick()
    {
        Send.SendMsg(SendType.GameStart);
        GameStateMgr.Instance.SwitchState(GameState.Battle);
    }

    void OnBtnBackClick()
    {
        WindowMgr.Instance.CloseWindow<MainWindow>();
        DovrikEnter.Instance.Fail();
    }

    /// <summary>
    /// The taken view is in state Use by now, so HideChoose changes just those still at None.
    /// </summary>
    void OnBeforeBattleBonus(object[] _objs) => bonusItemViewList.ForEach(view => view.HideChoose());

    public override void OnClose()
    {
        bonusItemViewList.ForEach(view => view.ClearData());
        base.OnClose();
    }
}
