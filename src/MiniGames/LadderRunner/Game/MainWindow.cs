/*
 * Hosts the main panel of the current game and turns a press on its touch area into the start of a
 * run. Opening it first checks for unspent chest keys and opens the chest window if there are
 * some. InitMsg and ClearMsg wrap the panel's own subscriptions, so both must call the base.
 */
namespace VelkorEnter;

/// <summary>Before a run: the first press anywhere begins it. Who has keys opens chests first.</summary>
public class MainWindow : PanelWindow<MainWindow, MainPanel>
{
    [Runtime] public PointerEvents? etCtrl;
    [Runtime] public Button? btnExit;

    protected override string Prefix => "/Main_";
    public MainPanel? curPanel => Panel;

    public override void InitCtrl()
    {
        etCtrl = Util.GetChildControl<PointerEvents>(SceneObject, "etCtrl");
        btnExit = Util.GetChildControl<Button>(SceneObject, "btnExit");
    }

    public override void InitMsg()
    {
        Send.RegisterMsg(SendType.SelectGame, SelectGame);
        if (etCtrl is { Alive: true } area) Util.AddListener(area, PointerKind.Down, PointerDown);
        base.InitMsg();
    }

    public override void ClearMsg()
    {
        Send.UnregisterMsg(SendType.SelectGame, SelectGame);
        if (etCtrl is { Alive: true } area) Util.RemoveListener(area, PointerKind.Down, PointerDown);
        base.ClearMsg();
    }

    public override void OnOpen()
    {
        base.OnOpen();
        LevelRewardMgr reward = LevelRewardMgr.Instance;
        if (!reward.IsKeyEnough()) return;
        // With nine chests counted as open there would be none left for the remaining keys, so the
        // counts go back to zero first.
        if (reward.IsOpenAllChest()) reward.ResetLevelReward();
        WindowMgr.Instance.OpenWindow<ChestWindow>();
    }

    void SelectGame(object[] _objs) => SetGameType();

    public void PointerDown(PointerEvent e)
    {
        GameStateMgr.Instance.SwitchState(GameState.Battle);
        Send.SendMsg(SendType.CtrlDown, e.Position);
    }

    public void OnExitClick()
    {
        SoundMgr.Instance.PlaySound("click");
        BattleCtrl.Instance.BackToSelect();
    }
}
