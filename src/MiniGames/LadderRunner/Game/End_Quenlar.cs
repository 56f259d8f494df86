/*
 * Shows the result that BattleCtrl holds when the window opens. InitCtrl looks up the controls by
 * path, OnPreOpen fills them through RefreshUI, and InitMsg and ClearMsg attach and detach the
 * button handlers. Both buttons lead to BattleCtrl.Restart. Controls that weren't found are passed
 * over.
 */
namespace VelkorEnter;

/// <summary>How the run ended, and what it brought.</summary>
public class End_Quenlar : EndPanel
{
    [Runtime] public Text? txtTitle, txtRewardMul, txtGetCoin;
    [Runtime] public SceneObject? winPanel, losePanel;
    [Runtime] public Button? btnRestart, btnNext;
    [Runtime] public UIAnim? uiAnim;

    public override void InitCtrl()
    {
        txtTitle = Util.GetChildControl<Text>(SceneObject, "txtTitle");
        txtRewardMul = Util.GetChildControl<Text>(SceneObject, "Root/win/txtRewardMul");
        txtGetCoin = Util.GetChildControl<Text>(SceneObject, "Root/win/coin/Text");
        btnRestart = Util.GetChildControl<Button>(SceneObject, "Root/lose/btnRestart");
        btnNext = Util.GetChildControl<Button>(SceneObject, "Root/win/btnNext");
        uiAnim = Util.GetChildControl<UIAnim>(SceneObject, "Root");
        if (Transform.Find("Root/win") is { Alive: true } win) winPanel = win.SceneObject;
        if (Transform.Find("Root/lose") is { Alive: true } lose) losePanel = lose.SceneObject;
        if (uiAnim is not { Alive: true } anim || btnRestart is not { Alive: true } again) return;
        // The restart button's entry in the animation gets a time of 2 with adEnable and 0.5
        // without. The flag is read here, not at each opening.
        foreach (UIAnimData data in anim.dataList)
            if (data.target == again.Transform) data.time = BattleCtrl.Instance.adEnable ? 2 : 0.5f;
    }

    public override void OnPreOpen() => RefreshUI();

    public void RefreshUI()
    {
        BattleCtrl run = BattleCtrl.Instance;
        Util.SetText(txtTitle, run.battleSuccess ? "Mission Complete" : "Mission Fail");
        // The two panels take opposite values, so one of them shows at a time.
        if (winPanel is { Alive: true } win) win.Active = run.battleSuccess;
        if (losePanel is { Alive: true } lose) lose.Active = !run.battleSuccess;
        if (btnNext is { Alive: true } next) next.SceneObject.Active = run.battleSuccess;
        if (txtRewardMul is { Alive: true } times) times.text = run.rewardMul + "x";
        if (txtGetCoin is not { Alive: true } coins) return;
        // The whole reward, including the coins paid during the run: 20 coins at 3 times show 60,
        // though GameOver itself added 40.
        coins.text = (run.rewardMul * run.getCoin).ToString();
        // The text was found at coin/Text, so its parent exists and is the whole coin display; it
        // is hidden when nothing was collected.
        coins.Transform.Parent!.SceneObject.Active = run.getCoin > 0;
    }

    public override void InitMsg()
    {
        // ClearMsg removes these same handlers. Without that, a second InitMsg would make one
        // click restart twice.
        if (btnRestart is { Alive: true } again) again.OnClick.Add(OnRestartClick);
        if (btnNext is { Alive: true } next) next.OnClick.Add(OnNextClick);
    }

    public override void ClearMsg()
    {
        if (btnRestart is { Alive: true } again) again.OnClick.Remove(OnRestartClick);
        if (btnNext is { Alive: true } next) next.OnClick.Remove(OnNextClick);
    }

    void OnRestartClick() => OnNextClick(); // the level is only higher after a win

    void OnNextClick()
    {
        SoundMgr.Instance.PlaySound("click");
        // GameOver has already raised the level after a win, so a plain restart leads to the next
        // level, and after a loss to the same one.
        BattleCtrl.Instance.Restart();
    }
}
