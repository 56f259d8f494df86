namespace DovrikEnter;

public enum BattleState { Wait, Game, Pause, GameOver }

/// <summary>Begins a battle, and tells the host how it ended.</summary>
public class BattleMgr : Singleton<BattleMgr>
{
    public BattleState state;
    /// <summary>The last enemy fell while the hero stood. Nothing changes that any more; it is told after the cheers.</summary>
    public bool isWon;
    bool goesOn;
    /// <summary>Waits to tell the result, while what happened can still be seen.</summary>
    public Routine? coWait;

    (SendType, BroadcastCallBack)[] Heard =>
    [
        (SendType.GameWin, OnGameWin), (SendType.GameLoss, OnGameLoss), (SendType.GameStart, OnGameStart),
        (SendType.RestartGame, OnRestartGame),
    ];

    public void Init() => Send.RegisterMsg(Heard);

    public void Clear()
    {
        Stop();
        Send.UnregisterMsg(Heard);
    }

    void Stop()
    {
        (state, isWon, goesOn) = (BattleState.Wait, false, false);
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
        GoOn();
        coWait = CoDelegator.Coroutine(End(true, 2));
    }

    /// <summary>From a won battle a new beginning leads to the next level.</summary>
    internal void GoOn()
    {
        if (goesOn) return;
        goesOn = true;
        Send.SendMsg(SendType.AddLevel);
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
