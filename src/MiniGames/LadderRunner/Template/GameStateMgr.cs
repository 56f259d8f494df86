/*
 * Sets the top bar for the Main and Battle states before the base class enters them, and starts
 * BattleMgr, with its player step, before BattleCtrl.
 */
namespace VelkorEnter;

public class GameStateMgr : GameStateMgr<GameStateMgr, GameState, VelkorEnter>
{
    protected override int Groups => 1;

    protected override void Enter(GameState state)
    {
        if (state is GameState.Main or GameState.Battle && TopWindow.Instance is { Alive: true } bar)
            bar.RefreshBtn(true, false, null); // the bar's button closes no window any more
        base.Enter(state);
    }

    protected override void StartBattle()
    {
        BattleMgr.Instance.StartBattle();
        BattleCtrl.Instance.StartBattle();
    }
}
