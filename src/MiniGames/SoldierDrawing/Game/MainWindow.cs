namespace TraxenEnter;

public class MainWindow : BaseWindowWrapper<MainWindow>
{
    /// <summary>For the start button.</summary>
    public void StartGame() => GameStateMgr.Instance.SwitchState(GameState.Battle);

    /// <summary>For the close button: the level is given up.</summary>
    public void GiveUp() => TraxenEnter.Instance.Fail();
}
