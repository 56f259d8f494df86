namespace DovrikEnter;

public class GameStateMgr : GameStateMgr<GameStateMgr, GameState>
{
    protected override void SameState() => Log.Error("The Same State, Please Check Code");

    protected override void CloseWindows()
    {
        for (int group = 0; group <= (int)GameState.GameOver; group++) WindowMgr.Instance.CloseGroupWindow(group);
    }

    protected override void Enter(GameState state)
    {
        switch (state)
        {
            case GameState.None or GameState.GameOver: break;
            case GameState.Loading: WindowMgr.Instance.OpenWindow<LoadingWindow>(); break;
            case GameState.Main: WindowMgr.Instance.OpenWindow<MainWindow>(); break;
            case GameState.Battle:
                WindowMgr.Instance.OpenWindow<BattleWindow>();
                BattleMgr.Instance.StartBattle();
                break;
            default: Log.Error($"Undefined:{state}"); break;
        }
    }
}
