namespace VelkorEnter;

public class GameStateMgr : GameStateMgr<GameStateMgr, GameState>
{
    protected override void CloseWindows() => WindowMgr.Instance.CloseGroupWindow(0);

    protected override void Enter(GameState state)
    {
        switch (state)
        {
            case GameState.None or GameState.GameOver: break;
            case GameState.Loading: WindowMgr.Instance.OpenWindow<LoadingWindow>(); break;
            case GameState.Main:
                ClearTopBar();
                WindowMgr.Instance.OpenWindow<MainWindow>();
                break;
            case GameState.Battle:
                ClearTopBar();
                WindowMgr.Instance.OpenWindow<BattleWindow>();
                BattleMgr.Instance.StartBattle();
                BattleCtrl.Instance.StartBattle();
                break;
            default: Log.Error($"Undefined:{state}"); break;
        }
    }

    /// <summary>The top bar's button closes no window any more.</summary>
    static void ClearTopBar()
    {
        if (TopWindow.Instance is { Alive: true } bar) bar.RefreshBtn(true, false, null);
    }
}
