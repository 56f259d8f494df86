/*
 * Logs repeated switches to one state as errors, and lets BattleMgr begin battles.
 */
namespace DovrikEnter;

public class GameStateMgr : GameStateMgr<GameStateMgr, GameState, DovrikEnter>
{
    protected override void SameState() => Log.Error("The Same State, Please Check Code");
    protected override void StartBattle() => BattleMgr.Instance.StartBattle();
}
