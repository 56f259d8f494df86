namespace DovrikEnter;

public enum BattleState { Wait, Game, Pause, GameOver }

/// <summary>Begins a battle, and tells the host how it ended.</summary>
public class BattleMgr : Singleton<BattleMgr>
{
    public BattleState state;
    /// <summary>Waits to tell the result, while what happened can still be seen.</summary>
    public Routine? coWait;

    public void Init()
    {
        Send.RegisterMsg(SendType.GameWin, OnGameWin);
        Send.RegisterMsg(SendType.GameLoss, OnGameLoss);
        Send.RegisterMsg(SendType.GameStart, OnGameStart);
        Send.RegisterMsg(SendType.RestartGame, OnRestartGame);
    }

    public void Clear()
    {
        Stop();
        Send.UnregisterMsg(SendType.GameWin, OnGameWin);
        Send.UnregisterMsg(SendType.GameLoss, OnGameLoss);
        Send.UnregisterMsg(SendType.GameStart, OnGameStart);
        Send.UnregisterMsg(SendType.RestartGame, OnRestartGame);
    }

    void Stop()
    {
        state = BattleState.Wait;
        coWait?.Stop();
        coWait = null;
    }

    public void StartBattle()
    {
        PlayerMgr.Instance.StartBattle();
        EnemyMgr.Instance.StartBattle();
        state = BattleState.Game;
        Send.SendMsg(SendType.GameBattleStart);
    }

    public void OnUpdate() { }

    void OnGameWin(object[] _objs)
    {
        if (state == BattleState.GameOver) return;
        state = BattleState.GameOver;
        Send.SendMsg(SendType.AddLevel);
        coWait = CoDelegator.Coroutine(End(true, 2));
    }

    void OnGameLoss(object[] _objs)
    {
        if (state == BattleState.GameOver) return;
        state = BattleState.GameOver;
        coWait = CoDelegator.Coroutine(End(false, 1));
    }

    static IEnumerator End(bool won, float seconds)
    {
        yield return Wait.Seconds(seconds);
        GameStateMgr.Instance.SwitchState(GameState.GameOver);
        if (GameOverWindow.Instance is { Alive: true } window) window.SetData(won);
        if (won) DovrikEnter.Instance.Finish();
        else DovrikEnter.Instance.Fail();
    }

    void OnGameStart(object[] _objs) { }

    /// <summary>The result of a battle that was left must not reach the next one.</summary>
    void OnRestartGame(object[] _objs) => Stop();
}
